/*
 * Brings things and people back after their end. A plain Respawner keeps its pose from waking,
 * hears OnDeath, and after m_RespawnTime puts the object back and switches it on. For people
 * Spawn, SpawnThere and SpawnStartPosition differ only in the place they choose; all three end in
 * SpawnLocal. That one stops what the body was doing, places it, raises OnRespawn, wakes its parts
 * and places it again. Timers started there end the player's protection and repeat the end of the
 * limp state for some children.
 */
#include "combat/respawner.hpp"

#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "talk/chat_event.hpp"
#include "town/town_buttons.hpp"
#include "town/town_menus.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "vehicles/riding_abilities.hpp"

// Coming back after a knock-out.

struct RespawnerRegistration {
    static void any(Fields<Respawner>& it) {
        it.field("m_RespawnTime", &Respawner::m_RespawnTime);
        // Spawn is virtual, so a call through this pointer reaches the override of a
        // CharacterRespawner as well.
        it.handler("Spawn", &Respawner::Spawn);
        it.handler("OnDeath", &Respawner::OnDeath);
    }
    static void character(Fields<CharacterRespawner>& it) {
        it.handler("HealthStart", &CharacterRespawner::HealthStart);
        // The handler is private; this struct may take its address because it is declared a
        // friend.
        it.handler("RagdollOFFInvoke", &CharacterRespawner::RagdollOFFInvoke);
    }
};
static const Register<Respawner> any("Respawner", RespawnerRegistration::any);
static const Register<CharacterRespawner, Respawner> character("CharacterRespawner", RespawnerRegistration::character);
static const Register<SpawnPoint> point("SpawnPoint");

void Respawner::onWake() {
    // The pose at waking is the one to return to, wherever the object moves later.
    m_StartPosition = object()->position();
    m_StartRotation = object()->rotation();
    object()->events().listen("OnDeath", this, "OnDeath");
}

void Respawner::OnDeath() {
    // With 0 no timer is set, and the object stays away until Spawn is called by other means.
    if (m_RespawnTime > 0) later("Spawn", m_RespawnTime);
}

void Respawner::Spawn() {
    // Placed before it is switched on and before the event, so whoever hears OnRespawn finds it at
    // its start.
    object()->setPose(m_StartPosition, m_StartRotation);
    object()->setActive(true);
    object()->events().raise("OnRespawn");
}

// ---- People ----

void CharacterRespawner::Spawn() {
    // Looks for the place nearest to where the body is now; at equal distance the first stays.
    // Without any SpawnPoint it goes back to where it woke.
    Ref<SpawnPoint> best;
    Vec3 at = object()->position();
    for (auto& one : World::all<SpawnPoint>())
        if (!best || distance(one->object()->position(), at) < distance(best->object()->position(), at)) best = one;
    best ? SpawnLocal(best->object()->position(), best->object()->rotation()) : SpawnStartPosition();
}

/// Whoever was thrown lies away from where the blow fell.
void CharacterRespawner::SpawnThere() {
    // Must come before the position is read below, since a limp body's object may not be where the
    // body lies.
    if (auto ragdoll = object()->get<RagdollGenerater>(); ragdoll && ragdoll->isRagDoll) ragdoll->ResetTransform();
    // Keeps only the turn about the upright axis: angles of 80, 45, 10 become 0, 45, 0, so nobody
    // comes back tilted.
    SpawnLocal(object()->position(), Quat::angles(0, object()->angles().y, 0));
}
void CharacterRespawner::SpawnStartPosition() { SpawnLocal(m_StartPosition, m_StartRotation); }

// Ends whatever ties the body to another place, before SpawnLocal moves it.
static void endWhatItDid(Object& body) {
    if (auto ride = body.get<Ride>()) ride->ResetRideID();
    auto town = TownPlayer::here();
    auto carrier = town && town->m_Character ? town->m_Character->get<Carry>() : nullptr;
    // The player's load is dropped only if it is this very body; carrying anybody else goes on.
    if (carrier && carrier->m_Active && carrier->m_CarryObject == &body) carrier->StopAbility();
    if (auto sleep = body.get<Sleep>()) sleep->StopAbility(true);
    if (auto sit = body.get<Sit>()) {
        sit->StopAbility(true);
        sit->m_SitObject = nullptr;
    }
}

// Puts the parts of a body back to work one by one. Each is optional, so the same steps serve the
// player and everybody else.
static void wakeBody(Object& body) {
    if (auto motor = body.get<RigidbodyCharacterController>()) {
        motor->endMotion();                    // before it gets up: that is one, too
        motor->SetAim(false);
    }
    if (auto ragdoll = body.get<RagdollGenerater>()) ragdoll->RagdollOFF();
    if (auto monitor = body.get<AnimatorMonitor>()) monitor->setEnabled(true);
    if (auto status = body.get<CharacterStatus>()) status->SetShapeReset(true);
    if (auto behaviour = body.get<CharacterAI>()) {
        behaviour->ResetAI(true);
        behaviour->VisibleMesh(true);
        // Only for the player, and after ResetAI, so the reset comes first and the switching off
        // has the last word.
        if (body.tag() == "Player") behaviour->NavMeshOFF();
    }
    if (auto speech = body.get<ChatEvent>()) {             // its last word was not the last
        speech->Reset();
        speech->Chat("");
    }
    settleBody(body);
    for (auto& weapon : body.allInChildren<ShootableWeapon>(true)) weapon->EndUse();
    if (auto inventory = body.get<Inventory>()) inventory->RestartEvent();
}

void CharacterRespawner::SpawnLocal(Vec3 position, Quat rotation) {
    Object& body = *object();
    bool    player = body.tag() == "Player";
    endWhatItDid(body);
    // A return asked for by hand may come before the timed one; left running, the timer would move
    // the body a second time.
    cancel("Spawn");
    // Already placed here, so that listeners to OnRespawn see the new position.
    put(body, position, rotation);
    body.events().raise("OnRespawn");
    wakeBody(body);
    put(body, position, rotation);             // it got up where it lay

    auto town = TownButtons::here();
    if (player) {
        if (town) {
            TownMenus::now().SousaCanvasActive(true);          // the menu may have been opened meanwhile
            town->TouchRig_ChangeButtonVisible_Adventure();
            town->TouchRig_ChangeButtonVisible_Buy(false);
            TownTalk::now().HideSentakusi();
            town->hub().later("SettingBackRecheck", 0.1f);                   // the menu offered the knocked out no way to steer
        }
        if (auto motor = body.get<RigidbodyCharacterController>()) motor->setEnabled(true);
        if (auto ragdoll = body.get<RagdollGenerater>()) ragdoll->IsNAN_and_IsInfinityReset();
        // Protects the player for the two seconds until HealthStart decides whether it ends.
        if (auto health = body.get<Health>()) health->m_Invincible = true;
        later("HealthStart", 2);
    } else if (auto relay = body.get<ControllerHandler>()) relay->setEnabled(false);

    // A child who is the player goes through the change of clothes, if there is a town; any other
    // child gets RagdollOFF once more after half a second.
    if (auto status = body.get<CharacterStatus>(); status && status->isChild) {
        if (player && town) TownOutfits::now().ChangeClothPlayer(&body, true, false, {});
        else later("RagdollOFFInvoke", 0.5f);
    }
    // Happens on anybody's return, not just the player's.
    if (town && town->TouchRig_ButtonTalk) town->TouchRig_ButtonTalk->setActive(false);
}

/// Small children stay safe.
void CharacterRespawner::HealthStart() {
    auto status = object()->get<CharacterStatus>();
    // Being a child protects only those who are not the player; the other three states protect the
    // player, too. Somebody without a CharacterStatus counts as not protected.
    bool safe = status && (status->isBaby || status->isInfant || status->isPregnant || (status->isChild && object()->tag() != "Player"));
    if (auto health = object()->get<Health>(); health && !safe) health->m_Invincible = false;
}

void CharacterRespawner::RagdollOFFInvoke() {
    if (auto ragdoll = object()->get<RagdollGenerater>()) ragdoll->RagdollOFF();
}
