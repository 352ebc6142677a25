#include "people/abilities/sit.hpp"

#include "effects/anime_rotate.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/seated_feet.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/lying.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/eat_trigger.hpp"
#include "town/picture_quality.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "vehicles/place_beside.hpp"

// Sitting down and getting up. Whatever a seat changes on the body is put back when it is left.

struct SitRegistration {
    static void describe(Fields<Sit>& it) {
        it.field("CharacterHeightType", &Sit::CharacterHeightType);
        it.field("m_MountDistance", &Sit::m_MountDistance);
        it.field("m_MinMoveToTargetSpeed", &Sit::m_MinMoveToTargetSpeed);
        it.handler("AnimeOFFInvoke", &Sit::AnimeOFFInvoke);
        it.handler("isSatON", &Sit::isSatON);
        it.handler("isSatON_Mob", &Sit::isSatON_Mob);
        it.handler("SetParentNull", &Sit::SetParentNull);
        it.handler("MeetSeatAgain", &Sit::MeetSeatAgain);
        it.handler("AddTorque", &Sit::AddTorque);
    }
};
static const Register<Sit, Ability> type("Sit", SitRegistration::describe);

void Sit::onWake() {
    Ability::onWake();
    if (!m_SitLayer) m_SitLayer = layerMask({"Sit"});
    CharacterHeightOriginal = HeightOriginal = CharacterHeightType;
}

void Sit::SetSitObject(Ref<SitObject> sitObj) { m_SitObject = m_SitEventObject = sitObj; }

void Sit::SetHeight(CharacterHeightTypeID tID, bool ChangeOriginal) {
    CharacterHeightType = tID;
    if (ChangeOriginal) HeightOriginal = tID;
}

void Sit::SetSmall(bool on) {
    if (on) CharacterHeightOriginal = CharacterHeightType;
    CharacterHeightType = on ? CharacterHeightTypeID::CatButler : CharacterHeightOriginal;
}

void Sit::AddTorque(float t) {
    if (m_SitObject && m_SitObject->SisoPose && Sitting == 0) m_SitObject->object()->send("AddTorque", t);
}

// ---- Which seat ----

Ref<Object> Sit::Target() const {
    auto seat = SeatToTake();
    return seat ? seat->object() : nullptr;
}

void Sit::SetTarget(const Ref<Object>& seat) { SetSitObject(seat ? seat->get<SitObject>() : nullptr); }

bool Sit::CanStartAbility() {
    auto seat = SeatToTake();
    return seat && !someoneLiesOn(*seat->object(), *object());
}

/// The one that it was offered. The player also looks for one in front.
Ref<SitObject> Sit::SeatToTake() const {
    constexpr float near = 4;                  // metres: zones do not always tell that somebody has left
    bool player = object()->tag() == "Player";
    bool offered = m_SitEventObject && (!player || distance(m_SitEventObject->object()->position(), object()->position()) < near);
    if (offered && m_SitEventObject->CanSit()) return m_SitEventObject;
    if (!player || !enabled()) return {};
    if (auto fly = object()->get<Fly>(); fly && fly->m_Active) return {};
    auto seat = SeatAhead();
    return seat && seat->CanSit() ? seat : nullptr;
}

/// The one in front, or else one's own beside one, or the nearest of those at hand: a ray misses the zone that it begins in, and a thumb
/// misses chairs.
Ref<SitObject> Sit::SeatAhead() const {
    RayHit hit;
    if (Physics::ray(object()->position() + object()->up() * 0.1f, object()->forward(), &hit, m_MountDistance, m_SitLayer, Triggers::Count, object()))
        return hit.collider->object()->get<SitObject>();
    constexpr float beside = 1.4f;             // metres
    Vec3 at = object()->position();
    auto who = object()->get<CharacterStatus>();
    if (who && who->MySeat && who->MySeat->CanSit() && distance(who->MySeat->object()->position(), at) < beside) return who->MySeat;
    std::array<Ref<Collider>, 8> found;
    Ref<SitObject> best;
    int  count = Physics::overlap(at + Up * 0.4f + object()->forward() * 0.4f, 0.4f, found, m_SitLayer, Triggers::Count, object());
    for (int i = 0; i < count; i++) {
        auto seat = found[static_cast<size_t>(i)]->object()->get<SitObject>();
        if (seat && seat->CanSit() && (!best || distance(seat->object()->position(), at) < distance(best->object()->position(), at))) best = seat;
    }
    return best;
}

// ---- Down ----

template<class Does> static void forSeatColliders(const SitObject& seat, Does does) {
    auto all = seat.object()->allInChildren<Collider>();
    if (seat.ChairParent)
        for (auto& one : seat.ChairParent->allInChildren<Collider>()) all.push_back(one);
    for (auto& one : all) does(*one);
}

static bool isLikeAChair(const SitObject& seat) {
    bool otherwise = seat.FreeFallPose || seat.SeizaPose || seat.DrivePassengerSeatPose || seat.SisoPose || seat.TaiikuZuwariPoze || seat.HorsePose ||
                     seat.FuroLie || seat.sitObjType != SitObject::SitObjType::None;
    return !otherwise;
}

/// Seats without a place for somebody's height are made for 1.56 m: others sit as much lower or higher as their hips are,
/// and in a deep one as much further forward as their thighs are shorter.
static Vec3 fitted(const SitObject& seat, Ref<Object> place, const Sit& sitter) {
    constexpr float standard = 1.56f, hips = 0.26f, thighs = 0.29f;      // of the body's height, when it sits
    constexpr float higher = 0.075f;                     // than the 35 cm of the pose are the town's chairs
    auto capsule = sitter.m_Controller->m_CapsuleCollider;
    if (seat.HasPlaceFor(sitter.CharacterHeightType) || !capsule) return place->position();
    float shorter = standard - capsule->height() * sitter.object()->scale().y;
    return place->position() + Up * ((isLikeAChair(seat) ? higher : 0) + shorter * hips) + place->forward() * (seat.Deep ? std::max(shorter, 0.f) * thighs : 0);
}

void Sit::AbilityStarted() {
    if (seat_) ChangeSeat();
    if (auto free = SeatToTake()) m_SitObject = free;
    if (!m_SitObject || !m_SitObject->CanSit()) return Ability::AbilityStopped();      // somebody was quicker
    stop(rising_);
    seat_ = m_SitObject;
    SitObject& seat = *m_SitObject;
    Object&    body = *object();
    bool       player = body.tag() == "Player";
    auto       ik = body.get<CharacterIK>();
    CIK_ON = ik && ik->enabled();
    if (ik) ik->setEnabled(false);
    m_RideID = 0;
    m_Controller->m_ForceRootMotion = true;
    m_Controller->TryStopAbility(m_Controller->m_Fly, true);
    m_Controller->TryStopAbility(m_Controller->m_Fall, true);

    if (left_ == m_SitObject) cancel("MeetSeatAgain");
    MeetSeat(seat, false);
    if (seat.ScaleReset) Cscale = body.localScale();
    if (seat.isKotatsu) seat.KotatsuONOFF(true);
    player ? PlayerSitsDown(seat) : OtherSitsDown(seat);

    Ref<Object> place = place_ = seat.GetSitPosition(CharacterHeightType, true, true, body.position());
    Sitting = seat.GetSittingNum();
    auto view = viewOf(body);
    bool atOnce = seat.MoveInstant || (view && !view->isRendered);
    Vec3 at = fitted(seat, place, *this);
    MoveToTarget(at, place->rotation(), m_MinMoveToTargetSpeed, [this] { InPosition(); }, atOnce);
    if (atOnce) {
        m_Controller->SetPosition(at);
        m_Controller->SetRotation(place->rotation());
    }

    FallON = seat.FallON;
    if (auto action = body.get<GenericAction>(); action && seat.ActionType != GenericActionType::None && action->type == GenericActionType::None) {
        action->type = seat.ActionType;
        action->StopOnSitEnd = true;
    }
    if (!FallON && m_Controller->m_Fall) m_Controller->m_Fall->setEnabled(false);
    FriendsSitToo(seat);
    if (auto limbs = m_Controller->m_RagdollGenerater) limbs->Rises.end();
    Ability::AbilityStarted();
}

/// It was set on another one without getting up first.
void Sit::ChangeSeat() {
    auto next = m_SitEventObject ? m_SitEventObject : m_SitObject;
    AbilityStopped();
    m_Active = true;
    SetSitObject(next);
}

void Sit::PlayerSitsDown(SitObject& seat) {
    auto town = TownOutfits::here();
    if (town && seat.HairPhysicsOFF) town->HairPhysicsONOFF(false, true);
    if (seat.SitEventInstantON) seat.SitEventStart();
    if (town) town->BlobShadowONOFF(false);
    ServeDish(seat);
}

/// What stands ready in front of the seat.
void Sit::ServeDish(SitObject& seat) {
    auto dish = seat.object()->inChildren<EatTrigger>(true);
    if (!dish) return;
    if (auto zone = dish->object()->get<Collider>()) zone->setEnabled(true);
    if (auto action = object()->get<GenericAction>()) action->DisableObject = dish->object();
}

void Sit::OtherSitsDown(SitObject& seat) {
    if (auto behaviour = object()->get<CharacterAI>(); behaviour && behaviour->MySeatObj == &seat) behaviour->KabanOku();
    bool meant = (seat.SitEventNPC && object()->tag() == "Character 1") || (seat.SitEventEnemy && object()->tag() == "Enemy");
    if (meant && seat.SitEventInstantON) seat.SitEventStart();
}

/// Nothing moves it but the way to its place, and magic that makes it tiny or huge. The player also leaves a chair by walking off, though
/// not with a mouthful.
bool Sit::Move() {
    constexpr float meant = 0.5f;
    if (float now = object()->scale().y; SatOnFlag && seat_ && place_ && std::exchange(size_, now) != now) m_Controller->SetPosition(fitted(*seat_, place_, *this));
    Vec3 push = m_Controller->RelativeInputVector();
    auto action = object()->get<GenericAction>();
    bool busy = action && action->m_Active && push.z > 0;
    bool pushed = length(busy ? Vec3{push.x, 0, 0} : push) > meant;
    if (!isSat) stickRested_ = false;
    else if (!pushed) stickRested_ = true;
    else if (stickRested_ && seat_ && seat_->ColliderON && object()->tag() == "Player") StopAbility();
    return false;
}

/// Poles and bars turn with whoever holds on to them.
static void spin(const SitObject& seat, bool on) {
    using Kind = SitObject::SitObjType;
    if (seat.sitObjType != Kind::Pole && seat.sitObjType != Kind::Tetsubou) return;
    if (auto turns = seat.SitPosition_ ? seat.SitPosition_->inParents<AnimeRotate>(true) : nullptr) turns->setEnabled(on);
}

void Sit::InPosition() {
    SitObject& seat = *seat_;
    bool       player = object()->tag() == "Player";
    if (!m_Animator->enabled()) {
        m_Animator->setEnabled(true);
        later("AnimeOFFInvoke", 5);
    }
    m_RideID = 1;
    m_AnimatorMonitor->DetermineStates();
    SatOnFlag = true;
    size_ = object()->scale().y;
    if (auto town = TownPlayer::here(); town && player) town->isCharacterSitting = true;
    if (player && TrophyManager::Instance) TrophyManager::Instance->SatOn(seat);
    if (player) PutBagDown(seat);
    later(player ? "isSatON" : "isSatON_Mob", player ? 0.6f : 1);
    PlaceAnimal(seat);
    if (isLikeAChair(seat) && !seat.ParentSet_SitPosition) bringFeetDown(*object(), seat.object());

    settleBody(*object());
    m_Controller->m_Rigidbody->setVelocity({});
    ParentBU = object()->parent();
    if (seat.ParentSet) object()->setParent(seat.object());
    if (seat.ParentSet_SitPosition) object()->setParent(seat.SitPosition_);
    spin(seat, true);
}

void Sit::AnimeOFFInvoke() {
    if (auto view = viewOf(*object()); view && !view->isRendered) m_Animator->setEnabled(false);
}

void Sit::isSatON() {
    if (!SatOnFlag) return;
    isSat = true;
    if (auto town = TownPlayer::here()) town->isCharacterSat = true;
    if (!seat_ || !seat_->SitEventON) return;
    if (seat_->object()->inChildren<EatTrigger>(true)) ServeDish(*seat_);
    else seat_->SitEventStart();
}

void Sit::isSatON_Mob() {
    if (!SatOnFlag || !seat_) return;
    isSat = true;
    const std::string& tag = object()->tag();
    if ((seat_->SitEventNPC && tag == "Character 1") || (seat_->SitEventEnemy && tag == "Enemy")) seat_->SitEventStart();
}

// ---- Up ----

void Sit::AbilityStopped() {
    Ability::AbilityStopped();
    auto left = std::exchange(seat_, nullptr);
    if (!left) return;
    SitObject& seat = *left;
    bool       player = object()->tag() == "Player";
    if (auto ik = object()->get<CharacterIK>(); ik && CIK_ON) ik->setEnabled(true);
    m_Controller->m_ForceRootMotion = false;
    m_RideID = 0;
    bringFeetDown(*object(), nullptr);
    if (auto feet = object()->get<CharacterFootsteps>(); feet && player) feet->ActiveTrigger(true);
    spin(seat, false);
    auto vehicle = seat.ParentSet ? seat.object()->inParents<Body>(true) : nullptr;
    if (seat.ParentSet || seat.ParentSet_SitPosition) LeaveParent();
    if (vehicle) m_Controller->SetPosition(placeBeside(*object(), *vehicle->object()));    // awake or not, nobody is left in it
    m_Controller->SetPhysicMaterialMaxFriction();

    if (auto dish = std::exchange(DisableObject, nullptr)) dish->destroy();
    m_Controller->endMotion();
    if (auto behaviour = object()->get<CharacterAI>()) behaviour->WillDestroyObjReset();
    if (auto action = object()->get<GenericAction>(); action && action->StopOnSitEnd && (seat.ActionType != GenericActionType::None || action->IsActive())) {
        action->StopAbility();
        action->type = GenericActionType::None;
        action->StopOnSitEnd = false;
    }
    left_ = left;
    MeetSeatAgain();
    m_SitEventObject = nullptr;
    if (!FallON && m_Controller->m_Fall) m_Controller->m_Fall->setEnabled(true);
    SatOnFlag = isSat = false;
    if (player) PlayerGetsUp(seat);

    seat.ResetSittingNum(Sitting);
    Sitting = -1;
    if (seat.isKotatsu) seat.KotatsuONOFF(false);
    m_Controller->SetRotation(Quat::angles(0, object()->angles().y, 0));
    RestoreBody(seat);
    if (seat.ColliderON) StepAway();
}

/// Out of the chair, so that nobody stands in it: at once if nobody looks, else while it straightens up.
void Sit::StepAway() {
    auto to = place_ ? roomBeside(*object(), *place_) : std::nullopt;
    if (!to) return;
    auto view = viewOf(*object());
    if (!view || view->isRendered) rising_ = start(Rise(*to));
    else m_Controller->SetPosition(*to);
}

Routine Sit::Rise(Vec3 to) {
    constexpr int   steps = 18;                // physics steps
    constexpr float pushed = 0.2f;             // metres: somebody else has put it elsewhere
    Vec3 step = (to - object()->position()) / steps, last = object()->position();
    for (int i = 0; i < steps; i++) {
        co_await nextPhysicsStep();
        if (distance(object()->position(), last) > pushed) co_return;
        m_Controller->SetPosition(last = object()->position() + step);
    }
}

void Sit::PlayerGetsUp(SitObject& seat) {
    if (!TownPlayer::here()) return;
    TownPlayer::now().isCharacterSitting = TownPlayer::now().isCharacterSat = false;
    if (seat.HairPhysicsOFF) TownOutfits::now().HairPhysicsONOFF(true, true);
    TownOutfits::now().BlobShadowONOFF(PictureQuality::ShadowCircle);
}

void Sit::LeaveParent() {
    if (ParentBU) object()->setParent(ParentBU);
    else if (object()->active()) object()->setParent(nullptr);
    else later("SetParentNull", 0.01f);
}

void Sit::SetParentNull() {
    object()->setParent(nullptr);
    object()->setLocalAngles({0, object()->localAngles().y, 0});
    if (left_ && left_->ScaleReset) object()->setLocalScale(Cscale);
}

void Sit::MeetSeat(const SitObject& seat, bool on) {
    auto mine = object()->allInChildren<Collider>(true);
    forSeatColliders(seat, [&](Collider& part) {
        for (auto& own : mine) part.ignore(own, !on);
    });
}

/// Whoever stands in the chair walks out of it first: it would be pushed through the floor.
void Sit::MeetSeatAgain() {
    if (!left_) return;
    Vec3  middle = object()->position() + Up * 0.5f;
    float room = m_Controller->m_CapsuleCollider ? m_Controller->m_CapsuleCollider->radius() * object()->scale().x : 0.25f;
    bool  inside = false;
    forSeatColliders(*left_, [&](Collider& part) { inside = inside || (!part.isTrigger() && distance(part.closestPoint(middle), middle) < room); });
    if (inside) return later("MeetSeatAgain", 0.1f);
    MeetSeat(*left_, true);
}
