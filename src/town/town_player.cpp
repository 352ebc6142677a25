/*
 * Hands the player's control from one body to another and answers questions about the one steered
 * now. ChangeSelectCharacter is the way in: with full set, SwitchPlayerCharacter lets LeaveBody
 * return the old body to its own life and TakeBody connect input, camera and buttons to the new
 * one, after which the remaining steps refresh what depends on the body. The component references
 * are shared by all of this and must match m_Character, so both halves refill them through
 * FindBodyParts. A few steps run later, called by name through the hub, and look up the current
 * body again.
 */
#include "town/town_player.hpp"

#include "combat/condition.hpp"
#include "combat/respawner.hpp"
#include "combat/weapons.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "events/gangs.hpp"
#include "events/shows.hpp"
#include "inventory/inventory.hpp"
#include "looks/markers.hpp"
#include "music/live_music_manager.hpp"
#include "npc/fight_side.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/nav_mesh_agent_bridge.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/lip_sync_script.hpp"
#include "platform/events.hpp"
#include "platform/ik.hpp"
#include "platform/log.hpp"
#include "platform/navigation.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/controller_handler.hpp"
#include "player/health_monitor.hpp"
#include "save/setting_manager.hpp"
#include "start/fade_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_outfits.hpp"
#include "town/town_places.hpp"
#include "town/town_popularity.hpp"
#include "town/town_sky.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// The player steers one body at a time. Here it hands over to another one, and answers what others ask about it.

static const EndsWithScene waters(TownPlayer::SwimModeNow, TownPlayer::DiveModeNow, TownPlayer::SwimModeCancel);

// A body without the component is skipped, so callers need not check for it first.
template<class T> static void enable(Object& body, bool on) {
    if (auto part = body.get<T>()) part->setEnabled(on);
}
// Gives the ability only while it is active and an empty Ref otherwise, so the result serves both
// as a yes or no and as a way to the ability itself.
template<class T> static Ref<T> doing(Object& body) {
    auto ability = body.get<T>();
    return ability && ability->IsActive() ? ability : Ref<T>();
}
static bool resting(Object& body) { return doing<Sit>(body) || doing<Sleep>(body); }

/// Only the player's feet search the ground: now, or as soon as that body gets up.
static void steadyFeet(Object& body, bool on) {
    // For a body that sits or sleeps the component stays off, and the wish is only noted in CIK_ON
    // of both abilities.
    enable<CharacterIK>(body, on && !resting(body));
    if (auto sit = body.get<Sit>()) sit->CIK_ON = on;
    if (auto sleep = body.get<Sleep>()) sleep->CIK_ON = on;
}

static void letWalkByItself(Object& body, bool on) {
    enable<NavAgent>(body, on);
    if (auto mind = body.get<CharacterAI>()) settleCarrier(*mind);
}
static void refreshFists(Object& body) {
    for (auto& weapon : body.allInChildren<MeleeWeapon>(true)) weapon->SetFistZoomONOFF();
}

// ---- Taking another body ----

/// Zones treat the player in their own way: one that holds this body must learn what it is now.
static void changeRole(Object& body, const char* tag) {
    for (auto& one : body.all<Collider>()) one->meetAnew();
    body.setTag(tag);
}

// With full set the body in slot index is taken over. Without it m_Character stays, only its
// surroundings are refreshed, and index merely tells whether the slot is the same.
void TownPlayer::ChangeSelectCharacter(int index, bool full) {
    auto& buttons = TownButtons::now();
    auto& menus = TownMenus::now();
    auto& music = TownMusic::now();
    // Must be read before the switch, which overwrites m_CharaNum.
    bool sameSlot = index == m_CharaNum;
    // An empty or impossible slot ends the call before anything has been changed.
    if (full && (index < 0 || index >= static_cast<int>(ChangeCharacter.size()) || !ChangeCharacter[index]))
        return logWarning("Nobody stands in the playable slot " + std::to_string(index));

    // These references still point to the old body. Its inputs are set to zero first, as otherwise
    // the last stick position could keep it moving after the hand-over.
    if (m_CharacterAnimatorMonitor) {
        m_CharacterAnimatorMonitor->SetForwardInputValue(0);
        m_CharacterAnimatorMonitor->SetHorizontalInputValue(0);
        m_CharacterAnimatorMonitor->SetYawValue(0);
    }
    DelBunshin();
    if (full) SwitchPlayerCharacter(index);
    // Without full there may be no body yet; everything below needs one.
    if (!m_Character) return;
    Object& body = *m_Character;

    // A knocked-out body gets only the matching buttons; its animator and controller are left as
    // they are.
    if (knockedOut(body)) buttons.TouchRig_HideButtonOnDie();
    else {
        enable<Animator>(body, true);
        enable<RigidbodyCharacterController>(body, true);
        menus.SousaCanvasActive(true);
    }
    TownPopularity::now().PopCalcBegin();
    music.BattleCntAdd({}, true);
    LookRoundAfterChange();

    enable<SphereCollider>(body, true);
    if (auto ragdoll = body.get<RagdollGenerater>()) ragdoll->IsNAN_and_IsInfinityReset();
    show(buttons.TouchRig_ButtonPut, bool(body.inChildren<Kaban>(true)));
    show(buttons.TouchRig_Boost, bool(doing<Fly>(body)));
    quit<DamageVisualization>(body);

    // A slowed or stopped clock does not carry over to the new body.
    Time::setScale(1);
    buttons.AliceButtonVisible();
    buttons.PoliceButtonVisible();
    buttons.BunshinButtonVisible();
    buttons.CarryButtonVisible();
    if (m_CharacterAI && BodyKinds::isCatButler(m_Character)) m_CharacterAI->ResetAim();
    if (auto editor = CanvasCharaEditManager::Instance; editor && CanvasCharaEditManager::isActive) {
        editor->Leave();                               // the picture was of somebody else
        editor->Show(true, editor->OpenPage());
    }

    // After a full switch TakeBody has done this already; without full it is done only here.
    letWalkByItself(body, false);
    if (!resting(body)) enable<CharacterIK>(body, true);
    if (SettingManager::Instance && SettingManager::Instance->HideUIFlag) menus.HideUI(true);
    show(buttons.TouchRig_ChangePose, PlaysWithPoses());
    if (music.mLiveMusicManager && music.mLiveMusicManager->enabled())
        if (auto lips = body.get<LipSyncScript>()) lips->destroy();
    // The same slot means the same person in a new body, so a load in the arms has to be settled
    // again.
    if (sameSlot) PickUpCarriedAgain();
}

/// What depends on where the new body stands.
void TownPlayer::LookRoundAfterChange() {
    auto& sky = TownSky::now();
    // The world is searched only if the light was changed at all, and the light is reset only when
    // the show has really been seen.
    if (auto show = sky.LightChanged ? World::first<Event_TeddyShowBegin>(true) : Ref<Event_TeddyShowBegin>(); show && show->TeddyShowed)
        if (auto way = World::first<Event_TeddyShowExitLightReset>(true)) way->LightReset();

    Vec3 at = m_Character->position();
    // Height counts too: somebody at the same x and z but at y 0 is below the office and does not
    // make its people respawn.
    bool inGangOffice = at.x > -44.012f && at.x < -4.75f && at.y > 4.23f && at.y < 13.55f && at.z > 163.549f && at.z < 176.5f;
    if (inGangOffice && YakuzaEventManager::Instance) YakuzaEventManager::Instance->WeaponYakuzaRespawn();

    if (!sky.isMidnightOn) sky.FogOFF();
    TownPlaces::now().HideTunnelEnemies();
    TownMessages::now().LessonTold = 0;                // somebody else has another class
}

// Reads m_Character without a check, so call it only when there is a body. The answer is yes only
// during a SegwayRide whose controller has entries in ChangeAnimeState.
bool TownPlayer::PlaysWithPoses() const {
    auto ride = doing<SegwayRide>(*m_Character);
    return ride && ride->m_VehicleBaseController && !ride->m_VehicleBaseController->ChangeAnimeState.empty();
}

// A new outfit is a new body: whoever lies in the player's arms must lie in the new ones.
void TownPlayer::PickUpCarriedAgain() {
    auto carry = doing<Carry>(*m_Character);
    auto load = carry ? carry->m_CarryObject : Ref<Object>();
    // Only a knocked-out load needs this. Its controller is switched on and its motion ended
    // before the ragdoll is switched off; the animator follows in two delayed steps.
    if (!knockedOut(load)) return;
    enable<RigidbodyCharacterController>(*load, true);
    if (auto motor = load->get<RigidbodyCharacterController>()) motor->endMotion();
    if (auto ragdoll = load->get<RagdollGenerater>()) ragdoll->RagdollOFF();
    hub().later("CarriedAnimatorOff", 1);
}

// The delayed steps ask here again instead of keeping a reference, because the load may have been
// put down or the body changed in the meantime.
static Ref<Animator> carriedBody(const Ref<Object>& player) {
    auto carry = player ? doing<Carry>(*player) : Ref<Carry>();
    return carry && carry->m_CarryObject ? carry->m_CarryObject->get<Animator>() : Ref<Animator>();
}

// First half of an animator restart: off now, on again and rebound 0.1 later.
void TownPlayer::CarriedAnimatorOff() {
    if (auto body = carriedBody(m_Character)) {
        body->setEnabled(false);
        hub().later("CarriedAnimatorRebind", 0.1f);
    }
}

void TownPlayer::CarriedAnimatorRebind() {
    if (auto body = carriedBody(m_Character)) {
        body->setEnabled(true);
        body->rebind();
    }
}

// ---- The hand-over ----

void TownPlayer::SwitchPlayerCharacter(int index) {
    // The order matters. LeaveBody reads its parts through m_Character and so needs the old one
    // still in place, while TakeBody needs the new one. m_CharaNum is also set before TakeBody,
    // since MarkOwnSeat uses it to choose the mark.
    if (index < 0 || index >= static_cast<int>(ChangeCharacter.size()) || !ChangeCharacter[index]) return;
    auto next = ChangeCharacter[index];
    if (m_Character) LeaveBody(*m_Character, next);
    m_CharaNum = index;
    m_Character = m_Charactertransform = next;
    TakeBody(*next);
    // The fader stays empty when there are no settings or TransitionEffect is off, and then the
    // change happens without the circle.
    if (auto fader = SettingManager::Instance && SettingManager::Instance->TransitionEffect ? FadeManager::Instance() : Ref<FadeManager>())
        fader->StartFadeCircle(true, 1);
}

// Needs a valid m_Character. A component the body lacks leaves its reference empty, replacing the
// one of the former body, so users have to check each before use.
void TownPlayer::FindBodyParts() {
    Object& body = *m_Character;
    m_CharacterStatus = body.get<CharacterStatus>();
    m_CharacterAI = body.get<CharacterAI>();
    m_CharacterController = body.get<RigidbodyCharacterController>();
    m_CharacterInventory = body.get<Inventory>();
    m_CharacterAnimatorMonitor = body.get<AnimatorMonitor>();
    m_Fly = body.get<Fly>();
    m_Sleep = body.get<Sleep>();
    m_Ride = body.get<Ride>();
    m_Sit = body.get<Sit>();
}

/// Whoever is left in the air stands below it, where there is a way on.
static void setDown(Object& body) {
    constexpr float hop = 0.5f, sky = 1000, near = 1, shore = 60;      // metres
    auto motor = body.get<RigidbodyCharacterController>();
    // Left alone are bodies that stand, rest, swim or hang below another object; moving those
    // would tear them from what holds them.
    if (!motor || motor->m_Grounded || resting(body) || doing<Swim>(body) || body.parent()) return;
    quit<Fly>(body);
    RayHit ground;
    Vec3   at = body.position(), way;
    // The ray starts 0.2 above the feet so that ground right at the soles is still hit, and that
    // 0.2 counts in the distance. A body 0.2 above the ground measures 0.4 and stays; at 0.4 it
    // measures 0.6 and is set down.
    if (!Physics::ray(at + Up * 0.2f, -Up, &ground, sky, QueryLayers, Triggers::Ignore, &body) || ground.distance < hop) return;
    quit<Fall>(body);
    // A way within 1 m is preferred; failing that the search widens to 60 m, for instance from
    // open water to the shore. If both find nothing, the point that was hit has to do.
    bool walkable = Navigation::nearest(ground.point, near, &way) || Navigation::nearest(ground.point, shore, &way);
    motor->SetPosition(walkable ? way : ground.point);
    // Ends the remaining speed, so that the body does not go on falling or flying from its new
    // place.
    motor->StopMovement();
}

/// From now on it lives its own life, unless that is switched off.
void TownPlayer::LeaveBody(Object& old, Ref<Object> next) {
    // The parts are read afresh, as old is still m_Character here and its components may have
    // changed since it was taken.
    FindBodyParts();
    // Riding is noted before the rides are ended below, because the choice about the AI still
    // depends on it.
    bool lives = !knockedOut(old), riding = m_Ride && m_Ride->IsActive();
    if (riding && m_Ride->m_RideableObject) m_Ride->m_RideableObject->PlayerInput(false);
    if (auto hands = HandIKManager::Instance; hands && m_CharacterAI && m_CharacterAI->isHoldHands) hands->EndHoldHands();
    quit<RideBike>(old);
    quit<RideHeli>(old);
    quit<DriveOmbraVehicle>(old);
    quit<CarRide>(old);
    TownVehicles::now().m_Vehicle = {};
    // A kick that was under way must not go on hitting once the player has left.
    if (m_CharacterStatus)
        for (auto& foot : {m_CharacterStatus->KickColliderL, m_CharacterStatus->KickColliderR})
            if (foot) foot->setEnabled(false);

    if (lives) {
        // Comes before the navigation agent is switched on, so that the agent starts from the
        // ground and not in mid-air.
        setDown(old);
        if (ChangeCharaAION) letWalkByItself(old, true);
        // The AI takes over only if ChangeCharaAION allows it and the body was not riding.
        // Otherwise it is stopped and reset before being switched off, so no half-finished walk
        // remains.
        if (m_CharacterAI && ChangeCharaAION && !riding) m_CharacterAI->setEnabled(true);
        else if (m_CharacterAI) {
            m_CharacterAI->StopMove(true);
            m_CharacterAI->ResetAI(false);
            m_CharacterAI->setEnabled(false);
        }
    }
    old.events().raise("OnAllowGameplayInput", {false});
    enable<PlayerInput>(old, false);
    enable<ControllerHandler>(old, false);
    enable<InventoryHandler>(old, false);
    // The opposite of TakeBody: AIAgent is on for a body left behind and off for the one steered.
    enable<AIAgent>(old, true);
    if (auto steps = old.get<CharacterFootsteps>()) {
        steps->ActiveTrigger(false);
        steps->setEnabled(false);
    }
    if (auto animator = old.get<Animator>()) animator->UpdateWhenUnseen = false;
    changeRole(old, "Character 1");
    FightSide::endFightsWith(old);                     // nobody beats whom the player has left behind
    if (auto look = old.get<LookAtIK>(); look && m_CharacterStatus && m_CharacterStatus->LookAt) {
        look->setEnabled(true);
        look->eyesWeight = 0.1f;
    }

    bool pupil = m_CharacterStatus && StudentManager::GetClassroomFromID(m_CharacterStatus->ID) >= 0;
    // Takes back what was switched on above: a body on a wild ride stays there, and so does one
    // that sits. The exception is a seated pupil while ChangeCharaAION is set, who keeps the AI
    // and can go on with the day.
    if (PlayerView::onWildRide(old) || (doing<Sit>(old) && !(pupil && ChangeCharaAION))) {
        if (m_CharacterAI) m_CharacterAI->setEnabled(false);
        letWalkByItself(old, false);
    }
    // Stands after the block above because it asks whether the AI is still enabled. A pupil who
    // defends somebody or is not on foot does not take up the day.
    if (pupil && StudentManager::Instance && m_CharacterAI && m_CharacterAI->enabled() && !m_CharacterAI->DefendHuman && RidingAbility::OnFoot(old)) StudentManager::Instance->TakeUpDay(old);
    // Children have Muteki set while nobody steers them; TakeBody clears it.
    if (m_CharacterStatus && BodyKinds::isChild(&old)) m_CharacterStatus->SetMuteki(true);
    auto seen = old.inChildren<IsRendered>(true);
    if (seen && m_Sleep && !m_Sleep->IsActive()) seen->StartBecame();
    // If the old body carries the very one the player changes to, it must let go first, or the
    // player would steer somebody lying in another's arms.
    if (auto carry = doing<Carry>(old); carry && carry->m_CarryObject == next) carry->StopAbility(true);
    // On such a vehicle the rider's animator has to keep running even out of sight.
    if (auto ride = doing<SegwayRide>(old); ride && ride->m_VehicleBaseController && ride->m_VehicleBaseController->AnimatorONonInVisible) {
        if (seen) seen->AnimatorStop = false;
        enable<Animator>(old, true);
    }
    // A body that is attacking keeps its ground search; for all others it is switched off.
    if (!m_CharacterAI || m_CharacterAI->isMoveMode != MoveMode::Attack) steadyFeet(old, false);
    refreshFists(old);
}

// A body counts as active only if everything above it is active too. The walk goes upwards,
// switching on parents that are off, and stops as soon as the body is really active.
static void wakeWithParents(Object& body) {
    body.setActive(true);
    for (auto above = body.parent(); above && !body.active(); above = above->parent())
        if (!above->activeSelf()) above->setActive(true);
}

void TownPlayer::TakeBody(Object& body) {
    auto& view = TownCamera::now();
    auto& buttons = TownButtons::now();
    bool lives = !knockedOut(body);
    wakeWithParents(body);
    FindBodyParts();
    bool sits = m_Sit && m_Sit->IsActive();
    isCharacterSitting = isCharacterSat = sits;
    changeRole(body, "Player");

    if (m_CharacterAI) {
        if (auto school = StudentManager::Instance) school->RemoveWakeUpObj(m_CharacterAI);            // out of bed before the morning
        m_CharacterAI->isSleepDiss = false;
        m_CharacterAI->NavMeshOFF();
        m_CharacterAI->setEnabled(false);
        m_CharacterAI->isDucking = false;
        m_CharacterAI->WillDestroyObjReset();          // pencils and books of the lesson
        m_CharacterAI->VisibleMesh(true);
    }
    if (m_CharacterController) m_CharacterController->endMotion();
    letWalkByItself(body, false);
    enable<NavObstacle>(body, true);                   // others walk round it
    if (auto ranges = body.find("Ranges")) ranges->setActive(true);    // asleep while it was far away
    enable<AIAgent>(body, false);
    // Switched off with a delay and by name; PlayerLookAtIKOff then acts on whichever body is
    // steered at that moment.
    if (body.get<LookAtIK>()) hub().later("PlayerLookAtIKOff", 0.1f);
    if (auto steps = body.get<CharacterFootsteps>()) {
        steps->setEnabled(true);
        steps->ActiveTrigger(true);
    }

    // A knocked-out body is taken over as well, with camera and handlers, but these two are not
    // switched on for it.
    if (lives) {
        enable<AnimatorMonitor>(body, true);
        enable<PlayerInput>(body, true);
    }
    // Bodies that were never steered may lack the handler, so it is added once and only switched
    // on and off afterwards.
    if (!body.get<ControllerHandler>()) body.add<ControllerHandler>();
    enable<ControllerHandler>(body, true);
    enable<InventoryHandler>(body, true);
    body.events().raise("OnAllowGameplayInput", {true});

    auto animator = body.get<Animator>();
    if (animator) animator->UpdateWhenUnseen = true;
    if (view.m_CameraController) view.m_CameraController->SetCharacter(&body);
    if (m_HealthMonitor) m_HealthMonitor->AttachCharacter(&body);

    DiveModeNow = lives && doing<Dive>(body);
    // A swimming body gets the swim buttons. Otherwise the normal ones return if the last body
    // swam or the fire button is hidden. A knocked-out body changes neither buttons nor
    // SwimModeNow.
    if (lives && doing<Swim>(body)) {
        buttons.TouchRig_ChangeButtonVisible_Swim();
        SwimModeNow = true;
    } else if (lives && (SwimModeNow || (buttons.TouchRig_ButtonFire && !buttons.TouchRig_ButtonFire->activeSelf()))) {
        buttons.TouchRig_ChangeButtonVisible_Adventure();
        SwimModeNow = false;
    }
    view.FollowWildRide();

    if (BlobShadow) {
        // There is one shadow for the player, passed from body to body. Keeping the local
        // placement puts it at the same offset under the new one.
        BlobShadow->setParent(&body, Object::Keep::Local);
        if (sits) TownOutfits::now().BlobShadowONOFF(false);
    }
    auto ride = doing<SegwayRide>(body);
    // Emptied when the new body rides nothing, so that the vehicle of the last body is not
    // remembered.
    TownVehicles::now().m_VehicleBase = ride ? ride->m_VehicleBaseController : Ref<VehicleBaseController>();
    SegwayRide::SetBellButton();
    show(buttons.TouchRig_ButtonBuy, false);
    if (m_Ride && m_Ride->IsActive() && m_Ride->m_RideableObject) m_Ride->m_RideableObject->PlayerInput(true);
    if (m_CharacterStatus && BodyKinds::isChild(&body)) m_CharacterStatus->SetMuteki(false);
    // An index of -1 means no item. If either index names one, the equip state is reset before the
    // item is put away.
    if (m_CharacterInventory && (m_CharacterInventory->m_EquipIndex != -1 || m_CharacterInventory->m_UnequipIndex != -1)) {
        m_CharacterInventory->ResetEquipStatus();
        UnequipPlayerItem();
    }
    quit<Fall>(body);
    MarkOwnSeat();
    if (auto seen = body.inChildren<IsRendered>(true)) seen->StopBecame();

    TownVehicles::now().Attack_CarON = false;
    // On a SegwayRide the feet belong to the vehicle, so the ground search is switched off instead
    // of on.
    if (BodyKinds::isCatButler(&body)) UnequipPlayerItem();
    else if (ride) enable<CharacterIK>(body, false);
    else steadyFeet(body, true);
    refreshFists(body);
}

void TownPlayer::PlayerLookAtIKOff() {
    if (m_Character) enable<LookAtIK>(*m_Character, false);
}

// SwimModeCancel is a request that is used up here: it is cleared in any case, but the buttons
// change only if the player neither swims nor dives.
void TownPlayer::SwimCancelCheck() {
    if (!SwimModeCancel) return;
    if (!SwimModeNow && !DiveModeNow) TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
    SwimModeCancel = false;
}

// Distances are squared, heights are not. A seat 10 m away and 1 m higher gives 101, below 144,
// and is marked; one 2 m or more above or below is not, nor is the seat the player is sitting on.
void TownPlayer::MarkOwnSeat() {
    constexpr float near = 12 * 12, on = 1, above = .85f, storey = 2;  // squared metres, twice; metres: just over its back
    auto seat = m_CharacterStatus && m_CharacterStatus->object()->active() ? m_CharacterStatus->MySeat : Ref<SitObject>();
    Vec3 desk = seat ? seat->object()->position() : Vec3{};
    float away = GetDistancePlayer(desk);
    bool looked = seat && away < near && std::abs(desk.y - cPos.y) < storey && !(isCharacterSat && away < on);
    // There are two marks, one for each of the first two slots. Only the one of the current slot
    // can show, so a switch also hides the mark of the other; from slot 2 on neither shows.
    for (int slot = 0; slot < 2; slot++) {
        auto& mark = CanvasMark_MySeat[slot];
        if (looked && mark) mark->setPosition(desk + Up * above);
        show(mark, looked && slot == m_CharaNum);
    }
}

// Emptying the reference makes a second call harmless, and ChangeSelectCharacter calls this on
// every accepted change.
void TownPlayer::DelBunshin() {
    if (!BunshinObj) return;
    BunshinObj->setActive(false);
    BunshinObj->destroy();
    BunshinObj = {};
}

// ---- The body that is steered now ----

void TownPlayer::SkinnedMeshRendererVisible(bool on) {
    if (auto body = m_Character ? m_Character->get<Animator>() : Ref<Animator>()) body->UpdateWhenUnseen = on;
}

void TownPlayer::CharacterUnVisible(Ref<Object> character) { show(character, false); }

void TownPlayer::UnequipPlayerItem() {
    if (m_CharacterInventory) m_CharacterInventory->UnequipCurrentItem();
}

// The buttons go back to normal even if the body has no Respawner.
void TownPlayer::RespawnPlayer() {
    if (auto respawner = m_Character ? m_Character->get<Respawner>() : Ref<Respawner>()) respawner->Spawn();
    TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
}

// ---- Questions about the player ----

Ref<Object> TownPlayer::GetCharacterObjFromID(int id) {
    // Slots may be empty and bodies may lack a status; both are passed over. The first match
    // counts, and an unknown id gives an empty Ref.
    for (auto& body : ChangeCharacter)
        if (auto status = body ? body->get<CharacterStatus>() : Ref<CharacterStatus>(); status && status->ID == id) return body;
    return {};
}

// Static, so it can be asked at any time: here() is tested before now() is used. It compares the
// object itself, not its name.
bool TownPlayer::Steers(const Object& body) { return here() && now().m_Character == &body; }

bool TownPlayer::CanSteer(const Object& body) {
    return here() && std::ranges::any_of(now().ChangeCharacter, [&](auto& one) { return one == &body; });
}

// Compares names, not objects, so another body of the same name finds the same slot. An empty
// character or an unknown name gives 5, which must not be used as an index without a check.
int TownPlayer::GetPlayerNum(Ref<Object> character) {
    for (size_t slot = 0; slot < ChangeCharacter.size(); slot++)
        if (character && ChangeCharacter[slot] && ChangeCharacter[slot]->name() == character->name()) return static_cast<int>(slot);
    return 5;
}

int TownPlayer::GetPlayerNum() { return GetPlayerNum(m_Character); }

// The result is squared: 3 m along x and 4 m along z give 25, not 5. Compare it with squared
// limits, as MarkOwnSeat does.
float TownPlayer::GetDistancePlayer(Vec3 point) const { return dot(cPos - point, cPos - point); }

bool TownPlayer::InSusiya() const {
    auto within = [this](Vec3 low, Vec3 high) {
        return Mx >= low.x && Mx <= high.x && My >= low.y && My <= high.y && Mz >= low.z && Mz <= high.z;
    };
    // Two boxes form an angled room. They overlap between x 104.125 and 104.27, so there is no gap
    // in the passage, and positions exactly on an edge count as inside.
    return within({93.57f, 0, -30.54f}, {104.27f, 3.35f, -21.15f}) || within({104.125f, 0, -27.175f}, {107.19f, 3.35f, -21.295f});
}

