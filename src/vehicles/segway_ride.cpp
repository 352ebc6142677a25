#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_prompts.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/switches.hpp"

// Riding, pushing and playing on props: whoever gets on is held in its place, and stands free and upright again afterwards.

static const Register<SegwayRide, RidingAbility> type("SegwayRide", [](Fields<SegwayRide>& it) {
    it.handler("ChangeAnimeState", &SegwayRide::ChangeAnimeState);
    it.handler("StopAllowInvoke", &SegwayRide::StopAllowInvoke);
});

std::string SegwayRide::Prompt() const { return on_ ? wordsToGetOff(on_->astype) : ""; }

bool SegwayRide::CanStartAbility() {
    constexpr float fits = .1f;
    auto who = object()->get<CharacterStatus>();
    if (who && std::abs(who->OriginalSize - object()->localScale().y) > fits) return false;          // whom magic has made another size
    bool leaps = object()->tag() == "Player" && !m_Controller->m_Grounded;
    return OnFoot(*object()) && !leaps && m_VehicleBaseController && !m_VehicleBaseController->RidingCharacter;
}

void SegwayRide::AbilityStarted() {
    bool comes = object()->tag() == "Player" && m_VehicleBaseController && m_VehicleBaseController->Travels();
    comes ? WalkUpTo(*m_VehicleBaseController->object(), [this] { TakeIt(); }) : TakeIt();
}

void SegwayRide::TakeIt() {
    constexpr float firmly = 0.5f;                     // seconds in which one does not get off by the same touch
    if (!m_VehicleBaseController || m_VehicleBaseController->RidingCharacter) return Ability::AbilityStopped();       // somebody was quicker
    on_ = m_VehicleBaseController;
    m_StopType = AbilityStopType::ButtonToggle;
    if (auto view = viewOf(*object())) view->segwayRide = this;            // who is seen again sits where they sat
    m_Controller->TryStopAbility(m_Controller->m_Fly, true);
    m_Controller->TryStopAbility(m_Controller->m_Fall, true);
    m_Controller->StopMovement();
    auto ik = object()->get<CharacterIK>();
    feet_ = ik && ik->enabled();
    if (feet_) ik->setEnabled(false);
    LayDownLoad();
    PassThrough(true);
    on_->setEnabled(true);
    on_->SetRidingCharacter(object());
    on_->RideStart(true);
    place_ = object()->localPosition();
    HoldOn(true);
    FriendsComeAlong(true);
    m_CanStopAbility = false;
    later("StopAllowInvoke", firmly);
    if (object()->tag() == "Player") PlayerRides(true);
    Ability::AbilityStarted();
}

/// Nothing moves it but what it is on. Whoever was pushed off is off.
bool SegwayRide::Move() {
    constexpr float pushed = 0.5f, wantsAway = 0.1f;
    if (!on_ && m_MoveToTargetRoutine) return false;
    if (!on_) {
        StopAbility(true);
        return true;
    }
    if ((invites_ -= Time::step()) <= 0) {
        invites_ = 1;
        FriendsComeAlong(true);
    }
    if (on_->Travels()) {
        if (!on_->Saddle) object()->setLocalPose(place_, {});
        MoveLegs();
        return false;
    }
    Vec3 away = object()->localPosition() - place_;
    bool leaves = on_->astype == ActionSwitchType::BonDance && m_CanStopAbility && object()->tag() == "Player" &&
                  (TouchControls::axis("Vertical") < -wantsAway || std::abs(TouchControls::axis("Horizontal")) > wantsAway);     // from the dance, by walking
    if (leaves || std::max(std::abs(away.x), std::abs(away.z)) > pushed) StopAbility(true);
    return !on_ || on_->AllowCharacterWalk;
}

void SegwayRide::AbilityStopped() {
    constexpr float pause = 0.1f;
    Ability::AbilityStopped();
    m_CanStartAbility = false;
    later("AllowAbilityStart", pause);
    m_Animator->Speed = 1;
    if (feet_)
        if (auto ik = object()->get<CharacterIK>()) ik->setEnabled(true);
    if (object()->tag() == "Player") PlayerRides(false);
    if (on_) {
        Ref<Object> place = on_->RidePoint ? on_->RidePoint : Ref<Object>(on_->object());
        std::optional<Vec3> to;
        if (on_->Travels()) {
            if (!on_->SitCarryChara) LetFriendsOff(*on_->object());
            to = placeBeside(*object(), *on_->object());
        }
        on_->RideStart(false);
        on_->setEnabled(false);
        if (!to && !on_->GetOffPoint) to = roomBeside(*object(), *place);
        if (to) m_Controller->SetPosition(*to);
        PassThrough(false);
    } else if (object()->parent())
        object()->setParent({});
    on_ = nullptr;
    HoldOn(false);
    m_Controller->SetRotation(Quat::angles(0, object()->angles().y, 0));
    if (auto body = m_Controller->m_Rigidbody) body->setVelocity({});
    FriendsComeAlong(false);
}

void SegwayRide::ThrowOff() {
    constexpr float lies = 5, lift = 10;
    if (!IsActive()) return;
    StopAbility(true);
    auto limp = object()->get<RagdollGenerater>();
    if (!limp) return;
    limp->RagdollON(lies, false);
    if (auto body = object()->get<Body>(); body && limp->isRagDoll && !body->isKinematic()) body->push(Up * lift, Body::Push::Impulse);
}

// ---- On what rolls ----

/// It does not push away who stands in the middle of it, nor does the friend on the rack, until they have got off.
void SegwayRide::PassThrough(bool on) {
    if (!on_->Travels()) return;
    auto solids = on_->object()->allInChildren<Collider>();
    if (auto who = object()->get<CharacterStatus>(); who && !on)
        for (auto& mate : who->DefenderChara)
            if (auto body = mate ? mate->get<CapsuleCollider>() : nullptr) solids.push_back(body);
    for (auto& solid : solids)
        for (auto& own : object()->allInChildren<Collider>(true))
            if (own != solid && !own->isTrigger() && !solid->isTrigger()) own->ignore(solid, on);
    if (auto mind = object()->get<CharacterAI>()) mind->isRiding = on;
    if (m_Controller->m_Fall) m_Controller->m_Fall->isRiding = on;
    if (auto jump = object()->get<Jump>()) jump->isRiding = on;
}

/// Who was carried in the arms is pushed from now on.
void SegwayRide::LayDownLoad() {
    auto arms = object()->get<Carry>();
    auto seat = on_->SitCarryChara && arms && arms->IsActive() ? on_->object()->get<SitObject>() : nullptr;
    auto load = seat && seat->CanSit() ? arms->m_CarryObject : nullptr;
    auto sit = load ? load->get<Sit>() : nullptr;
    if (!sit) return;
    arms->StopAbility(true);
    auto mind = load->get<CharacterAI>();
    if (mind && !knockedOut(*mind)) mind->DefendStart(object(), true, true);
    sit->SetSitObject(seat);
    sit->m_Controller->TryStartAbility(sit);
}

/// Who sings with the hands too lets go of the microphone's stand with them.
static VehicleBaseIK::IKPointsClass gripsOf(const VehicleBaseController& prop) {
    auto grips = prop.IKPoints;
    if (prop.AnimeState.find("micstand_hand") == std::string::npos) return grips;
    char pose = prop.AnimeState.back();
    if (pose == '2') return {};
    (pose == '6' || pose == '7' ? grips.leftHand : grips.rightHand) = {};
    return grips;
}

/// Hands to the grips, feet to the pedals, and down on the saddle.
void SegwayRide::HoldOn(bool on) {
    auto hands = object()->get<VehicleBaseIK>();
    if (!on && hands) hands->destroyNow();
    if (!on || (!on_->Travels() && !on_->IKPoints.leftHand)) return;
    if (!hands) hands = object()->add<VehicleBaseIK>();
    hands->Cushion = on_->Saddle;
    hands->IKPoints = gripsOf(*on_);
    hands->ikActive = true;
}

/// Who pushes walks as fast as it rolls. Others' legs only tell where they want to go.
void SegwayRide::MoveLegs() {
    constexpr float run = 2.6f;                        // metres a second of a full stick
    if (auto hands = object()->get<VehicleBaseIK>()) hands->IKPoints = on_->IKPoints;
    if (object()->tag() != "Player") {
        m_AnimatorMonitor->SetHorizontalInputValue(m_Controller->m_InputVector.x);
        m_AnimatorMonitor->SetForwardInputValue(m_Controller->m_InputVector.z);
    } else if (!on_->AnimeBase) {
        m_AnimatorMonitor->SetHorizontalInputValue(0);
        m_AnimatorMonitor->SetForwardInputValue(clamp01(length(flat(on_->velocity)) / run));
    }
}

/// Companions take the free seat, or look for something to ride or play on too, and get off together with their leader.
void SegwayRide::FriendsComeAlong(bool on) {
    auto who = object()->get<CharacterStatus>();
    if (!who) return;
    auto seat = on && on_->SitFriendIfIRide ? on_->object()->get<SitObject>() : nullptr;
    bool room = seat && seat->CanSit();
    for (auto& one : who->DefenderChara) {
        auto mate = one ? one->get<CharacterAI>() : nullptr;
        if (!mate) continue;
        bool sits = on && one->isBelow(on_->object());
        mate->isDefendCharaDrive = on && room && !sits;
        mate->isDefendCharaVehicle = on && !room && !sits;
        room = false;                                  // the others find something of their own
        auto ride = one->get<SegwayRide>();
        if (!on && ride && ride->IsActive()) ride->StopAbility(true);
    }
}

// ---- What the player's screen shows ----

void SegwayRide::PlayerRides(bool on) {
    auto town = TownVehicles::here();
    if (!town) return;
    town->m_VehicleBase = on ? on_ : nullptr;
    show(TownButtons::now().TouchRig_ChangePose, on && !on_->ChangeAnimeState.empty());
    SetBellButton();
}

void SegwayRide::SetBellButton() {
    auto town = TownVehicles::here();
    auto bicycle = town && town->m_VehicleBase ? town->m_VehicleBase->object()->get<BicycleController>() : nullptr;
    if (town) show(TownButtons::now().TouchRig_ButtonSiren, bicycle && bicycle->HasBellSound());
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
    HoldOn(true);
    float speed = m_Animator->Speed;
    m_AnimatorMonitor->DetermineStates();
    m_Animator->Speed = speed;
}
