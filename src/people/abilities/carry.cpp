/*
 * One character lifts another, holds them in a posed clip and sets them down again. AbilityStarted
 * settles whom and hands them to Hold, Move keeps the pose going at each step, and AbilityStopped
 * ends in PutDown and LetGo. Hold returns the load's former parent, which has to reach LetGo
 * later, or the load can't go back to its place in the hierarchy. A load already in m_CarryObject
 * counts as chosen and is not asked; one found through CharacterStatus is.
 */
#include "people/abilities/carry.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"

static const Register<Carry, Ability> type("Carry", [](Fields<Carry>& it) { it.field("AnimeNum", &Carry::AnimeNum); });

std::string Carry::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::UpperLayerIndex) return {};
    return AnimeNum ? "Move.CarryOnShoulder" : "Move.CarryOnArms";
}

/// Whoever was chosen, or who lies knocked out before the player.
Ref<Object> Carry::Target() const {
    // The knocked-out test is repeated at each call, so somebody who has got up since RagdollChara
    // was set no longer counts, and CanStartAbility turns false with it.
    if (m_CarryObject) return m_CarryObject;
    auto who = object()->get<CharacterStatus>();
    auto found = who ? who->RagdollChara : Ref<Object>();
    return knockedOut(found) ? found : Ref<Object>();
}

// This goes into the status, not into m_CarryObject, so such a target must still be knocked out
// and still gets asked.
void Carry::SetTarget(const Ref<Object>& who) {
    if (auto mine = object()->get<CharacterStatus>()) mine->RagdollChara = who;
}

static const char* poseOf(int style) { return style ? "Move.CarriedOnShoulder" : "Move.CarriedOnArms"; }

static Playing pose(Object& load, const char* clip) {
    auto motor = load.get<RigidbodyCharacterController>();
    return motor ? motor->play(Motion::whole(clip)) : Playing();
}

/// Only who says yes: whoever has been beaten by that very person rather sits.
static bool agrees(const Object& carrier, const Object& tired) {
    constexpr float hearing = 6;
    auto me = carrier.get<CharacterStatus>(), who = tired.get<CharacterStatus>();
    auto mind = tired.get<CharacterAI>();
    // A liking of 0 is enough for a yes, -1 is not. If either side has no CharacterStatus there is
    // nothing to weigh, and the answer is yes.
    bool yes = !me || !who || (who->Likes(me->ID) >= 0 && !(mind && mind->GetAttacker() == &carrier));
    if (auto asks = carrier.get<ChatEvent>()) asks->Chat(Localize::FindChat("Shall I carry you?"), hearing);
    if (auto answer = tired.get<ChatEvent>()) answer->Chat(Localize::FindChat(yes ? "Yes, carry me!" : "No, let me sit."), hearing);
    return yes;
}

void Carry::AbilityStarted() {
    shown_ = AnimeNum;
    // Has to be read before the next line, which fills m_CarryObject in both cases.
    bool chosen = m_CarryObject.alive();               // by talking, and that is a question, too
    m_CarryObject = Target();
    // After a no the ability still starts, with an empty m_CarryObject; the next Move finds that
    // and stops it.
    if (m_CarryObject && !chosen && !agrees(*object(), *m_CarryObject)) m_CarryObject = nullptr;
    if (m_CarryObject) parentBefore_ = Hold(*m_CarryObject, object(), poseOf(AnimeNum));       // at the carrier's own place: the clip lifts them
    Ability::AbilityStarted();
    if (TownPlayer::Steers(*object())) TownButtons::now().CarryButtonVisible();
}

// The order matters: the old parent is read before it is replaced, the local pose is cleared once
// the new parent is set, since it is relative to that, and the clip comes last, after the load's
// own abilities have been stopped.
Ref<Object> Carry::Hold(Object& load, Ref<Object> by, const char* clip) {
    if (auto ragdoll = load.get<RagdollGenerater>(); ragdoll && ragdoll->isRagDoll) {
        ragdoll->RagdollOFF();                 // who is knocked out stays limp, but something holds them now
        ragdoll->RagdollFreeze();
        ragdoll->HipReset();
    }
    if (auto motor = load.get<RigidbodyCharacterController>()) motor->TryStopAllAbilities();
    holdBody(load, by, {.pushed = false, .solid = false});
    auto before = load.parent();
    load.setParent(by);
    load.setLocalPose({}, {});
    pose(load, clip);
    return before;
}

// Returns true throughout, so the motor still does its own moving and the carrier can walk; this
// stage only serves as a check at each step.
bool Carry::Move() {
    if (!m_CarryObject) {
        StopAbility(true);
        return true;
    }
    // When AnimeNum goes from 0 to 1 under way, both bodies must change: the load gets a new clip,
    // and the carrier's states are determined anew. A clip that merely ended concerns the load
    // alone.
    bool changes = shown_ != AnimeNum;
    shown_ = AnimeNum;
    if (changes || !pose_.goesOn()) pose_ = pose(*m_CarryObject, poseOf(AnimeNum));        // who waves or laughs up there would stand inside the carrier
    if (changes) m_AnimatorMonitor->DetermineStates();
    return true;
}

void Carry::AbilityStopped() {
    Ability::AbilityStopped();
    if (TownPlayer::Steers(*object())) TownButtons::now().CarryButtonVisible();
    // Emptied before the load is put down, so that the next start doesn't take the old load for a
    // chosen one.
    if (auto load = std::exchange(m_CarryObject, nullptr)) PutDown(*load);
}

/// In front of the carrier, or where there is room.
void Carry::PutDown(Object& load) {
    constexpr float room = 0.25f, away = 0.6f;
    Vec3 at = object()->position();
    // Ahead, then either side, then behind: the first way in which a ball of 0.25 gets 0.6 far
    // without a hit is taken. If all four are blocked, the load is left at the carrier's own
    // position.
    for (float angle : {0.f, 90.f, -90.f, 180.f}) {
        Vec3 way = object()->rotation() * (Quat::angles(0, angle, 0) * Forward);
        if (Physics::sphere(object()->position() + Up * 0.8f, room, way, nullptr, away, QueryLayers, Triggers::Ignore, object())) continue;
        at += way * away;
        break;
    }
    LetGo(load, parentBefore_, at, object()->rotation());
}

// The holder is read from the load's present parent, so this must run before anything else
// reparents it. Position and turn are set after the parent changes, and whoever is still knocked
// out goes limp again at the end, once the clip is over.
void Carry::LetGo(Object& load, Ref<Object> parent, Vec3 at, Quat turn) {
    if (auto by = load.parent()) letGoOfBody(load, *by);
    load.setParent(parent);
    load.setPose(at, turn);
    if (auto motor = load.get<RigidbodyCharacterController>()) motor->endMotion();
    if (auto ragdoll = load.get<RagdollGenerater>(); ragdoll && knockedOut(load)) ragdoll->RagdollON(0, false);
}
