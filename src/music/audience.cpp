/*
 * Gathers a crowd before a singer and keeps it until it is sent home. Gather finds the standing
 * places, lets whoever is in the hall cheer at once and queues free people from farther away; Fill
 * then brings these in one at a time, at places the camera does not see. Guests end up in people_
 * through Cheer, and the speed, calls and applause work on that list. GoHome gives them back to
 * their day and empties everything, so a new Gather starts with it.
 */
#include "music/audience.hpp"

#include "music/guests.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "town/body_kinds.hpp"

constexpr size_t Guests = 14;                          // in the hall at once

static float tallness(const Object& singer) { return singer.scale().y * 1.5f; }

/// Rows before the stage, the nearest first, wherever there is floor to stand on and nothing in the way.
static std::vector<Vec3> placesBefore(const Object& singer) {
    // The middle column comes first, and Fill takes the first unseen place, so the crowd grows
    // from the front and the middle. Three rows of five give 15 places at most.
    constexpr float rows[] = {3.2f, 4.5f, 5.8f}, columns[] = {0, -1.3f, 1.3f, -2.6f, 2.6f};
    constexpr float highest = 2;                       // metres that a stage may be high
    std::vector<Vec3> places;
    for (float row : rows)
        for (float column : columns) {
            // The row at 4.5 is shifted by half the distance between columns: it stands at 0.65,
            // -0.65, 1.95 and so on, in the gaps of the row before it.
            Vec3   at = singer.position() + singer.forward() * row + singer.right() * (column + (row > 4 && row < 5 ? 0.65f : 0));
            RayHit floor;
            // The ray starts above the singer's level and reaches 2 metres below it, so the floor
            // before a raised stage is found. A normal under 0.9 means a slope of more than about
            // 26 degrees.
            if (!Physics::ray(at + Up, -Up, &floor, highest + 1) || floor.normal.y < 0.9f) continue;
            // Tested at 0.9 above the floor with a reach of 0.35, so the floor itself does not
            // count as an obstacle.
            if (!Physics::touches(floor.point + Up * 0.9f, 0.35f)) places.push_back(floor.point);
        }
    return places;
}

/// Out and about, with nothing that would miss them.
static bool isFree(const CharacterAI& who) {
    using enum MoveMode;
    if (who.isPurposeMode != PurposeMode::Student && who.isPurposeMode != PurposeMode::People) return false;
    switch (who.isMoveMode) {
    // A mode missing from this list counts as free, so a new one that must not be interrupted has
    // to be added here.
    case Sleep: case Die: case Chase: case Attack: case Defend: case Itagaki: case SitMySeat: case SitClubSeat: case Runaway: case Pannic: return false;
    default: return true;
    }
}

void Audience::Gather(Object& singer) {
    constexpr float hall = 12, around = 250;           // metres
    // Must come before singer_ is set, since it clears it, and Cheer needs the singer to turn
    // people round.
    GoHome();
    singer_ = &singer;
    places_ = placesBefore(singer);
    std::vector<std::pair<float, Ref<CharacterAI>>> free;
    for (auto& who : World::all<CharacterAI>()) {
        float away = distance(who->object()->position(), singer.position());
        if (away > around || who->DefendHuman || !canBeGuest(*who)) continue;
        // Those already in the hall join whatever they are doing and without regard to the limit
        // of Guests; that limit holds back Fill alone.
        if (away < hall) Cheer(*who);
        else if (who->object()->tag() == "Character 1" && isFree(*who))
            free.push_back({away, who});
    }
    std::sort(free.begin(), free.end(), [](auto& a, auto& b) { return a.first > b.first; });       // the nearest comes first, from the end
    for (auto& one : free) coming_.push_back(one.second);
}

void Audience::Fill() {
    auto camera = Camera::main();
    if (!camera || !singer_ || coming_.empty() || people_.size() >= Guests) return;
    // The box is one metre wide and as high as the singer, so a place counts as unseen only if a
    // whole body there would be out of view.
    auto unseen = std::find_if(places_.begin(), places_.end(), [&](Vec3 at) {
        Bounds body;
        body.add(at - Vec3{0.5f, 0, 0.5f});
        body.add(at + Vec3{0.5f, tallness(*singer_), 0.5f});
        return !camera->sees(body);
    });
    if (unseen == places_.end()) return;
    auto who = coming_.back();
    // Taken off the queue before the checks: who is gone, unfit or on screen just now is passed
    // over until the next Gather, while the place stays free for the next in line.
    coming_.pop_back();
    if (!who || !canBeGuest(*who) || (who->m_IsRendered && who->m_IsRendered->isRendered)) return;
    who->MoveWithNavMesh(*unseen);
    places_.erase(unseen);
    Cheer(*who);
}

void Audience::CallOut() {
    constexpr float shortest = 2.5f, longest = 7;      // seconds between two of them
    if (people_.empty() || Time::now() < nextCall_) return;
    // The pause is set before anybody is chosen, so drawing someone who no longer exists costs a
    // turn and nobody calls.
    nextCall_ = Time::now() + Chance::range(shortest, longest);
    auto& who = people_[static_cast<size_t>(Chance::range(0, static_cast<int>(people_.size())))];
    auto  sounds = SoundManager::Instance();
    if (sounds && who) sounds->PlayVoiceAtPoint(BodyKinds::isGirl(who->object()) ? "Cheer.Girl" : "Cheer.Boy", who->object()->position());
}

void Audience::Cheer(CharacterAI& who) {
    // Two of three wave a glow stick: guests 0 and 1 wave, 2 cheers, 3 and 4 wave, 5 cheers.
    bool waves = people_.size() % 3 != 2;
    letDance(who, waves ? "live_wave" : "live_cheer", 0);
    if (waves) who.MakeObjHandR("Obj_GlowStickLight");
    Vec3 way = singer_->position() - who.object()->position();
    // Height is left out, so guests stay upright before a high stage. 57.29578 turns radians into
    // degrees: a singer straight along x gives 90.
    who.m_RigidbodyCC->SetRotation(Quat::angles(0, std::atan2(way.x, way.z) * 57.29578f, 0));
    who.m_Animator->Speed = speed_;
    people_.push_back(&who);
}

void Audience::SetSpeed(float speed) {
    // Kept for those who come in later, as Cheer gives them this speed.
    speed_ = speed;
    for (auto& who : people_)
        if (who && !who->enabled() && who->m_Animator) who->m_Animator->Speed = speed;       // who was struck has left
}

void Audience::Applaud() {
    for (auto& who : people_) {
        // A guest's mind is switched off while they listen; one that is enabled has gone back to
        // its own life and is left alone.
        if (!who || who->enabled() || !who->m_RigidbodyCC || !who->m_Animator) continue;
        who->DestroyObjHandR("Obj_GlowStickLight");
        who->Plays = who->m_RigidbodyCC->play(Motion::whole("applause01_boy"));
        // Slightly different speeds keep the clapping from falling into step.
        who->m_Animator->Speed = Chance::range(0.85f, 1.15f);
    }
}

void Audience::GoHome() {
    speed_ = 1;
    // The list is emptied before the loop, so a second call finds nobody to send home twice.
    for (auto& who : std::exchange(people_, {}))
        if (who) backToTheirDay(*who->object());
    coming_.clear();
    places_.clear();
    singer_ = nullptr;
}
