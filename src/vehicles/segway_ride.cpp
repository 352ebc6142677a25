#include "characters/character_status.hpp"
#include "core/system_manager.hpp"
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/animator_monitor.hpp"
#include "player/camera_controller.hpp"
#include "player/character_ik.hpp"
#include "player/fly.hpp"
#include "player/jump_and_fall.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/room_beside.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// Riding and playing on props: whoever gets on is held in its place, and stands free and upright again afterwards.

static const Register<SegwayRide, RidingAbility> type("SegwayRide", [](Fields<SegwayRide>& it) {
    it.handler("ChangeAnimeState", &SegwayRide::ChangeAnimeState);
    it.handler("StopAllowInvoke", &SegwayRide::StopAllowInvoke);
});

static void show(const Ref<Object>& thing, bool on) {
    if (thing) thing->setActive(on);
}

bool SegwayRide::CanStartAbility() { return m_CanStartAbility && m_VehicleBaseController && !m_VehicleBaseController->RidingCharacter; }

void SegwayRide::AbilityStarted() {
    constexpr float firmly = 0.5f;                     // seconds in which one does not get off by the same touch
    if (!m_VehicleBaseController || m_VehicleBaseController->RidingCharacter) return Ability::AbilityStopped();       // somebody was quicker
    on_ = m_VehicleBaseController;
    m_Controller->TryStopAbility(m_Controller->m_Fly);
    m_Controller->TryStopAbility(m_Controller->m_Fall, true);
    m_Controller->StopMovement();
    auto ik = object()->get<CharacterIK>();
    feet_ = ik && ik->enabled();
    if (feet_) ik->setEnabled(false);
    FriendsComeAlong(true);
    on_->setEnabled(true);
    on_->SetRidingCharacter(object());
    on_->RideStart(true);
    place_ = object()->localPosition();
    m_CanStopAbility = false;
    later("StopAllowInvoke", firmly);
    if (object()->tag() == "Player") PlayerRides(true);
    Ability::AbilityStarted();
}

/// Nothing moves it but what it is on. Whoever was pushed off is off.
bool SegwayRide::Move() {
    constexpr float pushed = 0.5f;
    if (!on_) {
        StopAbility(true);
        return true;
    }
    if ((invites_ -= Time::step()) <= 0) {
        invites_ = 1;
        FriendsComeAlong(true);
    }
    Vec3 away = object()->localPosition() - place_;
    if (std::max(std::abs(away.x), std::abs(away.z)) > pushed) StopAbility(true);
    return !on_ || on_->AllowCharacterWalk;
}

void SegwayRide::AbilityStopped() {
    constexpr float pause = 0.1f;
    Ability::AbilityStopped();
    auto prop = std::exchange(on_, nullptr);
    m_CanStartAbility = false;
    later("AllowAbilityStart", pause);
    m_Animator->Speed = 1;
    if (feet_)
        if (auto ik = object()->get<CharacterIK>()) ik->setEnabled(true);
    if (object()->tag() == "Player") PlayerRides(false);
    if (prop) {
        Ref<Object> place = prop->RidePoint ? prop->RidePoint : Ref<Object>(prop->object());
        bool        placed = prop->GetOffPoint.alive();
        prop->RideStart(false);
        prop->setEnabled(false);
        auto to = placed ? std::nullopt : roomBeside(*object(), *place);
        if (to) m_Controller->SetPosition(*to);
    } else if (object()->parent())
        object()->setParent({});
    m_Controller->SetRotation(Quat::angles(0, object()->angles().y, 0));
    if (auto body = m_Controller->m_Rigidbody) {
        body->setKinematic(false);
        body->setFreeze(Body::Rotation);
        body->setVelocity({});
    }
    FriendsComeAlong(false);
}

/// Companions look for something to ride or play on too, and get off together with their leader.
void SegwayRide::FriendsComeAlong(bool on) {
    auto who = object()->get<CharacterStatus>();
    if (!who) return;
    for (auto& one : who->DefenderChara) {
        auto mate = one ? one->get<CharacterAI>() : nullptr;
        if (!mate) continue;
        mate->isDefendCharaVehicle = on;
        auto ride = one->get<SegwayRide>();
        if (!on && ride && ride->IsActive()) ride->StopAbility(true);
    }
}

void SegwayRide::PlayerRides(bool on) {
    auto town = SystemManager::Instance;
    if (!town) return;
    town->m_VehicleBase = on ? on_ : nullptr;
    show(town->TouchRig_ChangePose, on && !on_->ChangeAnimeState.empty());
    town->ResetAbilityIndicatorShare();                // the next words tell how to get off, or on
    if (!on) town->CameraStateReset();
}

// ---- What its body plays ----

std::string SegwayRide::GetDestinationState(int layer) {
    bool base = layer == AnimatorMonitor::BaseLayerIndex, upper = layer == AnimatorMonitor::UpperLayerIndex;
    if (!on_ || (!base && !upper)) return {};
    const std::string& state = on_->AnimeState;
    if (base && state.find("micstand_hand") != std::string::npos) return "micstand04";     // only the arms have their own way
    return upper || on_->AnimeBase ? state : std::string();
}

void SegwayRide::ChangeAnimeState(bool next) {
    if (!on_ || on_->ChangeAnimeState.empty()) return;
    auto& poses = on_->ChangeAnimeState;
    if (next) on_->ChangeAnimeStateCnt = (on_->ChangeAnimeStateCnt + 1) % static_cast<int>(poses.size());
    on_->AnimeState = poses[static_cast<size_t>(on_->ChangeAnimeStateCnt)];
    float speed = m_Animator->Speed;
    m_AnimatorMonitor->DetermineStates();
    m_Animator->Speed = speed;
}
