// Moves the player and their friends to a far place at once.
#include "town/town_warps.hpp"

#include "combat/condition.hpp"
#include "combat/hit_triggers.hpp"
#include "music/music_areas.hpp"
#include "npc/character_ai.hpp"
#include "npc/waiting.hpp"
#include "npc/ways.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/camera_controller.hpp"
#include "save/setting_manager.hpp"
#include "start/fade_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_memory.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_sky.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/riding_abilities.hpp"

// All in seconds but CloneBeside, which is a distance.
constexpr float Settled = .1f, MemoryDelay = .01f, CloneBeside = .2f, WipeSeconds = 1;

// Hair and skirts would whip across the whole way.
static void sway(const Ref<Object>& who, bool on) {
    for (auto& cloth : who->allInChildren<YureManager>(true)) cloth->setEnabled(on);
}

/// What they were saying belongs to where they were.
static void hush(const Object& who) {
    if (auto voice = who.get<ChatEvent>()) voice->Chat("");
}

/// Whoever comes along stands beside the player, or gets up there. Who is to wait somewhere, or has been knocked out, stays.
static void bringFriends(const Object& player) {
    // The loop runs over a copy, so it holds even if a call inside changes the leader's list. A
    // player without a CharacterStatus brings nobody.
    auto leader = player.get<CharacterStatus>();
    for (auto& companion : leader ? leader->DefenderChara.copy() : List<Ref<Object>>()) {
        auto mind = companion ? companion->get<CharacterAI>() : nullptr;
        if (!mind || !mind->DefendHuman || waits(*mind) || knockedOut(*mind)) continue;
        quit<Sit, Sleep, DriveOmbraVehicle, CarRide, SegwayRide, Ride, RideBike, RideHeli, Swim, Dive, Jump, Fall>(*companion);
        mind->m_RigidbodyCC->endMotion();
        hush(*companion);
        // First onto the player's own spot, then beside: placeBeside is asked only after the first
        // move, when the companion is no longer at the old place.
        place(*mind, player.position(), player.rotation());
        place(*mind, placeBeside(*companion, player), player.rotation());
    }
}

// First ends whatever ties the player to the old place, then moves player, friends and camera in
// that order, and leaves cloth and memory to delayed calls. If the marker, the character or its
// controller is missing, nothing at all is changed.
void TownWarps::Warp(Ref<Object> marker) {
    auto& hero = TownPlayer::now();
    auto& sky = TownSky::now();
    auto& view = TownCamera::now();
    if (!marker || !hero.m_Character || !hero.m_CharacterController) return;
    auto& player = *hero.m_Character;
    TownButtons::now().TouchRig_ChangeButtonVisible_Buy(false);
    // Sit is not in this list: a sitting player is got up further down, by TryStopAllAbilities.
    quit<Sleep, DriveOmbraVehicle, CarRide, SegwayRide, Ride, RideBike, RideHeli, Swim, Dive, Jump, Fall>(player);
    hero.m_CharacterController->endMotion();
    // Whatever carried the player would otherwise go on moving them along with it.
    player.setParent({});
    hush(player);
    if (sky.LightChanged) sky.LightReset(1);
    if (hero.isCharacterSitting) hero.m_CharacterController->TryStopAllAbilities(true);
    view.FollowWildRide();
    // Off before the jump in position; EnableClothAfterWarp switches it on again once the player
    // has stood at the new place for a moment.
    sway(hero.m_Character, false);

    hero.m_CharacterController->SetPosition(marker->position());
    hero.m_CharacterController->SetRotation(marker->rotation());
    // Only after the player has been moved, since the friends are placed by the player's position
    // and rotation.
    bringFriends(player);
    if (view.m_Camera) view.m_Camera->object()->setPosition(marker->position());
    if (view.m_CameraController) view.m_CameraController->ImmediatePosition();

    if (auto touched = player.inChildren<EnemyHitTrigger>(true)) touched->DeleteAll();
    sky.FogOFF();
    TownPlaces::now().HideTunnelEnemies();
    if (auto agent = player.get<NavAgent>()) agent->setEnabled(false);
    // A fallen player keeps controller and animator as they are, so that the warp alone doesn't
    // put them back on their feet.
    if (!isFallen(player)) {
        hero.m_CharacterController->setEnabled(true);
        if (auto animator = player.get<Animator>()) animator->setEnabled(true);
    }
    if (hero.BunshinObj) {
        // The offset is added to the local position, so it runs along the axes of the clone's
        // parent and not of the world.
        hero.BunshinObj->setPosition(player.position());
        hero.BunshinObj->setLocalPosition(hero.BunshinObj->localPosition() + Right * CloneBeside);
    }
    // Both are called by name, so renaming the methods means changing these strings as well.
    hub().later("EnableClothAfterWarp", Settled);
    hub().later("FreeMemoryAfterWarp", Settled);
    // Without a setting manager the effect plays; only a setting that is there and off prevents
    // it.
    if (auto settings = SettingManager::Instance; !settings || settings->TransitionEffect)
        if (auto fader = FadeManager::Instance()) fader->StartFadeCircle(true, WipeSeconds);
    // With a count of 0 the music goes on untouched; otherwise the count is cleared before the
    // main music starts.
    if (!contains(marker->name(), "Yuenchi") && BGM_Trigger_Yuenchi::count > 0) {
        BGM_Trigger_Yuenchi::count = 0;
        TownMusic::now().Play_BGM_Main(true);
    }
}

void TownWarps::EnableClothAfterWarp() {
    // The player is looked up afresh, as the character may be gone by the time the delay is over.
    if (TownPlayer::now().m_Character) sway(TownPlayer::now().m_Character, true);
}

void TownWarps::FreeMemoryAfterWarp() {
    // The flag is read when the delay is over, not at the warp itself; freeing then follows about
    // .11 seconds after the warp.
    if (TownMemory::now().FreeMemoryFlag) hub().later("MemoryFreeInvoke", MemoryDelay);
}
