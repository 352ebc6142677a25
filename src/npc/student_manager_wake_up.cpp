// Who wakes again on the next morning, everybody's pocket money, friends who are phoned, and the crowd loaded on the way.
#include "npc/student_manager.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/respawner.hpp"
#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/ways.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/pose_set.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/frame_slots.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "vehicles/car_attack.hpp"

// ---- Waking ----

void StudentManager::AddWakeUpObj(Ref<CharacterAI> who) {
    // standUpAgain uses the respawner without a test, so nobody without one may enter the list.
    if (!who || !who->object()->get<CharacterRespawner>()) return;
    auto& clock = TownHours::now();
    // With a wake-up time of 6:00, somebody added at 22:00 on day 3 gets day 4, and so does
    // somebody added at 2:00 on day 4.
    who->WakeupDay = clock.GameTime < who->WakeupTime ? clock.day : clock.day + 1;
    WakeUp.add(who);
}

void StudentManager::RemoveWakeUpObj(Ref<CharacterAI> who) {
    // Repeats until nothing is found, so that somebody who was added twice is gone as well.
    while (WakeUp.remove(who)) {}
}

// Numbers the nights by the day on which they end: at 4:59 on day 3 the result is still 2, from
// 5:00 on it is 3.
int StudentManager::nightBefore(const TownHours& clock) {
    constexpr float end = 5 * 3'600;
    return clock.GameTime >= end ? clock.day : clock.day - 1;
}

/// Whoever did not get to bed begins the new day with all others, unless somebody leads them about.
void StudentManager::callNightOwls() {
    for (auto& day : World::all<CharacterAI_Time>()) {
        auto who = day->object()->get<CharacterAI>();
        bool played = who && who->isPlayerChara && (TownPlayer::Steers(*who->object()) || !who->enabled());   // or left waiting somewhere
        // Those with isSleepDiss are passed over, as are those who accompany somebody and those
        // without entries to begin.
        if (who && !played && !who->isSleepDiss && !who->DefendHuman && !day->nextMove.empty()) AddWakeUpObj(who);
    }
}

/// Small children whom nobody plays or takes along are in bed by half past eight. They go when nobody looks; when a game
/// begins at night, the clock jumps or one becomes somebody else, they have gone.
void StudentManager::sendChildrenToBed() {
    constexpr float bedtime = 20.5f * 3'600, morning = 5 * 3'600, inSight = 25, atHand = 3, jump = 600, day = 86'400;
    constexpr int   slot = 7;
    float now = TownHours::now().GameTime;
    if (!TownPlayer::here()) return;
    int   played = TownPlayer::now().m_CharaNum;
    // The remainder measures round midnight: from 23:59 to 0:01 is 120 seconds, not nearly a day,
    // and so no jump. playedThen_ starts at -1, so the player that a game begins with counts as a
    // change too. The exchange is skipped when the clock has jumped; a change of player is then
    // noticed on the next call.
    bool  lateAlready = std::abs(std::remainder(now - childrenSeenAt_, day)) > jump || std::exchange(playedThen_, played) != played;
    // In ordinary time one frame slot does the work. The time is noted after this test, so it is
    // the time of the last real look that the next one is compared with.
    if (FrameSlots::FrameCnt != slot && !lateAlready) return;
    childrenSeenAt_ = now;
    if (now >= morning && now < bedtime) return;
    for (auto& body : TownPlayer::now().ChangeCharacter) {
        auto mind = body && body->active() && body->tag() != "Player" && FairPlay::isSmallChild(*body) ? body->get<CharacterAI>() : nullptr;
        if (!mind || mind->DefendHuman || mind->isRiding || mind->isCarDrive) continue;
        float away = distance(body->position(), TownPlayer::now().cPos);
        bool  seen = mind->m_IsRendered && mind->m_IsRendered->isRendered;
        // A child in view goes from 25 away, one out of view from 3 away, and after a jump at any
        // distance.
        if (!lateAlready && away < (seen ? inSight : atHand)) continue;
        // Marks the child as asleep, which keeps SetNumberOfStudents from showing it again before
        // it wakes.
        mind->isSleepDiss = true;
        body->setActive(false);
        AddWakeUpObj(mind);
    }
}

void StudentManager::onStep() {
    if (TownHours::here()) sendChildrenToBed();
    // The exchange stores the new number in any case, but the owls are called just when it has
    // grown, not when the clock was set back.
    if (auto clock = TownHours::here())
        if (int night = nightBefore(*clock); night > std::exchange(night_, night)) callNightOwls();
    if (WakeUp.empty() || !TownHours::here()) return;
    // Held at zero, which makes the exact comparison below reliable.
    WakeUpTimer = std::max(WakeUpTimer - Time::step(), 0.f);
    if (WakeUpTimer == 0) wakeUpOne();
}

/// Looks at one of those who wait.
void StudentManager::wakeUpOne() {
    // RemoveWakeUpObj may have shortened the list since the last look.
    if (WakeUpCursor >= WakeUp.size()) WakeUpCursor = 0;
    auto  who = WakeUp[WakeUpCursor];
    auto& clock = TownHours::now();
    if (!who) {
        // Somebody who no longer exists costs no pause: the timer stays at zero, and the next step
        // looks at the next one.
        WakeUp.removeAt(WakeUpCursor);
        return;
    }
    // Both must hold: on a day after WakeupDay it still takes until the hour of waking.
    if (clock.day >= who->WakeupDay && who->WakeupTime < clock.GameTime) {
        WakeUp.removeAt(WakeUpCursor);
        getUp(*who);
    }
    WakeUpCursor = WakeUpCursor + 1 < WakeUp.size() ? WakeUpCursor + 1 : 0;
    // One look every tenth of a second, so a full list does not wake in a single frame.
    WakeUpTimer = 0.1f;
}

static void standUpAgain(CharacterAI& who) {
    Ref<Object> body = who.object();
    body->get<CharacterRespawner>()->SpawnLocal(who.WakeupPos, {});
    who.setEnabled(true);
    if (who.m_RigidbodyCC) who.m_RigidbodyCC->setEnabled(true);
    for (auto& part : {who.Mesh, who.Root, body})
        if (part) part->setActive(true);
    if (who.m_RagdollGenerater) who.m_RagdollGenerater->ResetRootPosition();
}

// Puts the body in its place and shows it before abilities, talk, behaviour and timetable are
// reset. The school day begins after these resets, so they cannot undo it. Hiding comes last
// because both branches have shown the body, whatever the density.
void StudentManager::getUp(CharacterAI& who) {
    auto body = who.object();
    auto status = body->get<CharacterStatus>();
    auto day = body->get<CharacterAI_Time>();
    bool pupil = status && GetClassroomFromID(status->ID) > 0;
    if (knockedOut(who)) standUpAgain(who);
    else {
        put(who, who.WakeupPos);
        body->setActive(true);
    }
    if (who.m_RigidbodyCC) who.m_RigidbodyCC->TryStopAllAbilities();
    if (who.m_chatEvent) who.m_chatEvent->Reset();
    who.ResetAI(true);
    if (day) day->ResetState();
    if (pupil) ReStartAI_School(body);
    if (pupil && !isShown(*status)) body->setActive(false);            // the player wants fewer pupils about
}

// ---- Pocket money, once a day ----

static void topUp(const Ref<Object>& body, int amount, int cap) {
    if (auto who = body ? body->get<CharacterStatus>() : nullptr) who->AddMoney(amount, cap);
}

// Some are paid twice: the pupil in seat 5 of 1-1 gets 500 and then 5,000, the clerk at index 11
// gets 1,000 and then 5,000. The second payment has the higher cap of 100,000 for the pupil as
// well.
void StudentManager::MoneyRecovery() {
    constexpr int mostOfPupils = 50'000, most = 100'000, richPupil = 5;
    constexpr size_t trader = 11;
    for (int number = 0; number < Classes; number++)
        for (auto& student : students(number)) topUp(student, 500, mostOfPupils);
    for (auto& teacher : Teachers) topUp(teacher, 1'000, most);
    for (auto* others : {&Clerks, &Polices, &MobOthers})
        for (auto& one : *others) topUp(one, 1'000, most);
    for (auto& one : MobResources) {
        auto who = one ? one->get<CharacterStatus>() : nullptr;
        bool pupil = who && GetClassroomFromID(who->ID) >= 0;          // who is not in town just now
        // An entry that is empty or has no status takes the second branch, where topUp ignores it.
        pupil ? topUp(one, 500, mostOfPupils) : topUp(one, 5'000, most);
    }
    topUp(at(Students1_1, richPupil), 5'000, most);
    if (Clerks.size() > trader) topUp(Clerks[trader], 5'000, most);
}

// ---- Phoning a friend, who then stands behind the camera ----

static void answer(const char* line, Colour colour, const char* sound) {
    if (auto window = CanvasCallFriendManager::Instance) window->SetText(Localize::FindEvent(line), colour);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(sound);
}

// Whoever is in view already does not answer, nor does anybody knocked out. A hidden body can, so
// a friend who is asleep may be called.
static bool picksUp(const Ref<CharacterStatus>& who) {
    if (!who || !who->m_IsRendered || knockedOut(*who->object())) return false;
    return !(who->m_IsRendered->isRendered && who->m_IsRendered->object()->active() && who->object()->active());
}

static void leaveVehicle(Object& driver) {
    auto pose = driver.get<PoseSet>();
    if (!pose || pose->mType != PoseType::Drive) return;
    // The vehicle is found through the parents, so its attacker has to be cleared before the body
    // is taken out of it.
    if (auto vehicle = driver.inParents<CarAttack>(true)) vehicle->SetAttacker({});
    driver.setParent({});
    pose->destroy();
}

static Vec3 behindCamera(const Object& camera, Object& who) {
    Vec3 place = camera.position() - camera.forward() * 2;
    // Looks for ground up to 2.5 below the spot, leaving out the friend's own body. Where there is
    // none, as beyond a ledge, the camera's own position serves.
    bool ground = Physics::ray(place, -who.up(), nullptr, 2.5f, QueryLayers, Triggers::Ignore, Ref<Object>(&who));
    return ground ? place : camera.position();
}

void StudentManager::CallFriend(int id) {
    auto who = SaveGameManager::Instance->GetCharacterStatusFromID(id, true);
    if (!picksUp(who)) return answer("電話に出てくれない…", Colour::hex("#a9e6bd"), "FX75");

    auto& body = *who->object();
    // Comes before the move, as the body would otherwise still hang on the vehicle.
    leaveVehicle(body);
    RemoveWakeUpObj(who->m_CharacterAI);               // else the next morning would take it away again
    who->m_CharacterAI->isSleepDiss = false;
    body.setActive(true);
    quit<Sit, Sleep>(body);                            // else it would stand beside its chair again
    place(*who->m_CharacterAI, behindCamera(*TownCamera::now().mainCamera->object(), body), body.rotation());
    who->m_CharacterAI->DefendStart(TownPlayer::now().m_Character, true, true);
    who->m_CharacterAI->NavMeshWarp();
    answer("「待ってて。今行く。」", {}, "FX10");
}

// ---- The crowd loaded on the way ----

void StudentManager::AddLoadedMob(Ref<Object> body) {
    // A name that contains a known one counts as loaded, so with "Mob1" in the list "Mob1(Clone)"
    // is not added. It does not work the other way round.
    if (!CheckLoadedMob(body->name())) LoadedMob.add(body);
    // Bodies that are gone are cleared out just here, which is why CheckLoadedMob tests each entry
    // first.
    std::erase(LoadedMob.items(), nullptr);
}

bool StudentManager::CheckLoadedMob(const std::string& name) const {
    return std::ranges::any_of(LoadedMob, [&](auto& known) { return known && contains(name, known->name()); });
}
