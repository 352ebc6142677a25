// Moves the player to a far place at once.
#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "characters/yure_manager.hpp"
#include "combat/hit_triggers.hpp"
#include "combat/ragdoll_generater.hpp"
#include "core/fade_manager.hpp"
#include "music/music_areas.hpp"
#include "platform/animation.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/camera_controller.hpp"
#include "player/health.hpp"
#include "player/nav_mesh_agent_bridge.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/sleep.hpp"
#include "player/swim_and_dive.hpp"
#include "save/setting_manager.hpp"
#include "vehicles/riding_abilities.hpp"

constexpr float Settled = .1f, MemoryDelay = .01f, CloneBeside = .2f, WipeSeconds = 1;

template<class... Abilities> static void leave(Object& who) {
    auto stop = [](Ref<Ability> one) {
        if (one && one->IsActive()) one->StopAbility(true);
    };
    (stop(who.get<Abilities>()), ...);
}

// Hair and skirts would whip across the whole way.
static void sway(const Ref<Object>& who, bool on) {
    for (auto& cloth : who->allInChildren<YureManager>(true)) cloth->setEnabled(on);
}

void TownWarps::Warp(Ref<Object> marker) {
    auto& town = this->town();
    if (!marker || !town.m_Character || !town.m_CharacterController) return;
    auto& player = *town.m_Character;
    town.TouchRig_ChangeButtonVisible_Buy(false);
    leave<Sleep, DriveOmbraVehicle, SegwayRide, Ride, RideBike, RideHeli, Swim, Dive>(player);
    player.setParent({});
    if (auto body = player.get<Body>()) body->setKinematic(false);
    if (town.LightChanged) town.LightReset(1);
    if (town.isCharacterSitting) town.m_CharacterController->TryStopAllAbilities(true);
    if (town.m_CameraBehind && town.m_CameraBehind->active()) town.CameraResetFromBehind();
    sway(town.m_Character, false);

    town.m_CharacterController->SetPosition(marker->position());
    town.m_CharacterController->SetRotation(marker->rotation());
    if (town.m_Camera) town.m_Camera->object()->setPosition(marker->position());
    if (town.m_CameraController) town.m_CameraController->ImmediatePosition();

    if (auto touched = player.inChildren<EnemyHitTrigger>(true)) touched->DeleteAll();
    town.FogOFF();
    town.HideTunnelEnemies();
    if (auto agent = player.get<NavAgent>()) agent->setEnabled(false);
    if (auto bridge = player.get<NavMeshAgentBridge>()) bridge->setEnabled(false);
    auto health = player.get<Health>();
    auto limp = player.get<RagdollGenerater>();
    if (health && health->m_CurrentHealth > 0 && !(limp && limp->isRagDoll)) {
        town.m_CharacterController->setEnabled(true);
        if (auto animator = player.get<Animator>()) animator->setEnabled(true);
    }
    if (town.BunshinObj) {
        town.BunshinObj->setPosition(player.position());
        town.BunshinObj->setLocalPosition(town.BunshinObj->localPosition() + Right * CloneBeside);
    }
    town.later("EnableClothAfterWarp", Settled);
    town.later("FreeMemoryAfterWarp", Settled);
    if (auto settings = SettingManager::Instance; !settings || settings->TransitionEffect)
        if (auto fader = FadeManager::Instance()) fader->StartFadeCircle(true, WipeSeconds);
    if (marker->name().find("Yuenchi") == std::string::npos && BGM_Trigger_Yuenchi::count > 0) {
        BGM_Trigger_Yuenchi::count = 0;
        town.Play_BGM_Main(true);
    }
}

void TownWarps::EnableClothAfterWarp() {
    if (town().m_Character) sway(town().m_Character, true);
}

void TownWarps::FreeMemoryAfterWarp() {
    if (town().FreeMemoryFlag) town().later("MemoryFreeInvoke", MemoryDelay);
}
