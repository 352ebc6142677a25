/*
 * Takes people out of their daily round to dance or cheer, and gives them back to it. canBeGuest
 * picks who may go, letDance switches their CharacterAI off and has the body's controller play a
 * clip, and leaveDance and backToTheirDay end that clip. The switched-off AI is the mark of a
 * guest: canBeGuest refuses whoever has it, and backToTheirDay touches nobody else.
 */
#include "music/guests.hpp"

#include "combat/condition.hpp"
#include "music/dance_trigger.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/riding_abilities.hpp"

/// Whoever has brought an instrument plays it, though a gesture may come between.
static bool makesMusic(const CharacterAI& who) {
    static const char* const instruments[] = {"guitarEquip", "BassEquip", "DrumStick", "Mic"};
    bool holds = false;
    who.object()->visit([&](const Object& part) {
        // Or-ed, so that a later part without a match cannot clear what an earlier one has set.
        holds |= std::ranges::any_of(instruments, [&](auto* name) { return contains(part.name(), name); });
        return !holds;
    });
    return holds;
}

bool canBeGuest(const CharacterAI& who) {
    const Object& body = *who.object();
    // letDance uses m_RigidbodyCC and m_Animator without asking, so both must be there before
    // anybody is let in.
    return who.enabled() && who.m_RigidbodyCC && who.m_Animator && body.tag() != "Player" && !knockedOut(who) &&
           !does<Sit>(body) && !does<Sleep>(body) && !does<SegwayRide>(body) && !who.isAttacker() && !makesMusic(who);
}

void letDance(CharacterAI& who, const std::string& motion, int floor) {
    Object& body = *who.object();
    auto animal = body.inParents<DanceGeneric>();
    if (animal) animal->ChangeHumanoid();
    who.BackUpAI();
    who.StopMove(true);
    who.m_RigidbodyCC->TryStopAllAbilities();
    who.setEnabled(false);
    // leaveDance compares this number with the id of the present floor's object.
    who.SetDanceTriggerID(floor);
    if (auto solid = animal ? animal->object()->get<Collider>() : nullptr) solid->setEnabled(true);
    who.VisibleMesh(true);                             // who comes from afar was hidden there
    if (who.m_IsRendered && !who.m_IsRendered->isRendered) who.CharaView(true);
    who.Plays = who.m_RigidbodyCC->play(Motion::whole(motion));
    who.m_Animator->setEnabled(true);
    if (auto ik = body.get<CharacterIK>()) ik->setEnabled(false);
    if (!who.m_IsRendered) return;
    who.m_IsRendered->setEnabled(false);               // else it would rest as soon as nobody looks
    who.m_IsRendered->isDancing = true;
}

void leaveDance(CharacterAI& who) {
    who.m_IsRendered->setEnabled(true);
    who.m_Animator->Speed = 1;
    who.Plays.end();
    who.DestroyObjHandR("Obj_GlowStickLight");
    auto floor = DanceTrigger::Instance;
    // Ends the dance only for a guest of this very floor; one who danced on another leaves it
    // running.
    if (floor && static_cast<int>(floor->object()->id()) == who.DanceTriggerID) floor->DanceEnd();
}

void backToTheirDay(Object& who) {
    auto mind = who.get<CharacterAI>();
    if (!mind || mind->enabled()) return;
    mind->Plays.end();
    mind->DanceEnd_AIActive();
}
