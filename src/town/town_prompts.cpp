// The offers to whoever is played, and what the Action button does with the one that it has chosen.
#include "town/system_manager.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/wardrobe_zones.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "vehicles/item_ik.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/elevator.hpp"
#include "zones/household.hpp"
#include "zones/park.hpp"
#include "zones/switches.hpp"

constexpr int   Offering = 100;                // yen
constexpr float DressDelay = .05f, DressPause = 1;
const Vec3      TowardsShrine{0, -90, 0};

// ---- The list ----

void offerAction(Component& owner, const Contact& guest, ActionDeed deed) {
    if (auto town = TownPrompts::here(); town && isPlayer(guest)) town->Offer({&owner, guest.otherObject, deed});
}

void offerAction(Component& owner, const Contact& guest, ActionSwitchType kind) {
    if (auto town = TownPrompts::here(); town && isPlayer(guest)) town->Offer({&owner, guest.otherObject, ActionDeed::Switch, kind});
}

void withdrawAction(const Component& owner, const Contact& guest) {
    if (auto town = TownPrompts::here(); town && isPlayer(guest)) town->Withdraw(owner, guest.otherObject);
}

void withdrawAction(const Component& owner) {
    if (auto town = TownPrompts::here()) town->Withdraw(owner);
}

void TownPrompts::Offer(const ActionOffer& offer) {
    auto known = std::ranges::find_if(offers_, [&](auto& one) { return one.owner == offer.owner && one.guest == offer.guest; });
    if (known != offers_.end() && *known == offer) return;
    if (known != offers_.end()) offers_.erase(known);
    offers_.insert(std::ranges::upper_bound(offers_, offer.deed, {}, &ActionOffer::deed), offer);
}

void TownPrompts::Withdraw(const Component& owner, const Ref<Object>& guest) {
    std::erase_if(offers_, [&](auto& one) { return one.owner == &owner && (!guest || one.guest == guest); });
}

void TownPrompts::ActionCancel() {
    std::erase(offers_, chosen_);
    grace_ = 0;
}

void TownPrompts::ChangeClothFlagOFF() {
    std::erase_if(offers_, [](auto& one) { return one.deed == ActionDeed::ChangeCloth; });
    VisibleObjChangeCloth = {};
}

// ---- The one that is chosen ----

/// Nobody who lies about, talks or looks into the wardrobe does anything else.
static bool free(const Object& body) {
    auto steers = body.get<ControllerHandler>();
    auto wardrobe = ChangeClothCanvasManager::Instance;
    return !isFallen(body) && (!steers || steers->AllowGameplayInput) && !(wardrobe && wardrobe->object()->active());
}

/// The strongest that the button could end, or start. Its invitation may be older than the last step past its zone.
static Ref<Ability> abilityOf(const Ref<RigidbodyCharacterController>& motor, bool onFoot) {
    auto could = [&](Ability& one) { return one.m_Active ? one.m_StopType == AbilityStopType::ButtonToggle : onFoot && one.m_ShowIndicator && one.CanStartAbility(); };
    if (motor)
        for (auto& one : motor->m_Abilities)
            if (one && one->m_InputName == "Action" && could(*one)) return one;
    return {};
}

static bool does(const Ref<RigidbodyCharacterController>& motor) {
    return motor && std::ranges::any_of(motor->m_Abilities, [](auto& one) {
        return one && one->m_Active && one->m_InputName == "Action" && one->m_StopType == AbilityStopType::ButtonToggle && one->EndsFirst();
    });
}

/// Whoever rides, sits or sleeps gets off first, and whoever holds a hand lets go of it. Then it is the nearest thing ahead of the
/// first kind that is offered, or what one can do by oneself with something still nearer.
ActionOffer TownPrompts::Choose() const {
    auto& town = TownPlayer::now();
    Ref<Object> body = town.m_Character;
    if (!free(*body)) return {};
    auto motor = town.m_CharacterController;
    bool onFoot = RidingAbility::OnFoot(*body);
    ActionOffer able{abilityOf(motor, onFoot), body, ActionDeed::Ability};
    if (!onFoot || does(motor)) return able.owner ? able : ActionOffer();
    auto settings = SettingManager::Instance;
    if (town.m_CharacterAI && town.m_CharacterAI->isHoldHands && (!settings || settings->ActionHoldHandsEnd)) return {town.m_CharacterAI, body, ActionDeed::EndHoldHands};

    constexpr float steady = .3f;                      // metres by which the last one seems nearer
    ActionOffer best;
    float       nearest = 0;
    auto        compare = [&](const ActionOffer& one) {
        float away = Away(one) - (one == chosen_ ? steady : 0);
        if (best.owner && away >= nearest) return;
        best = one;
        nearest = away;
    };
    for (auto& one : offers_) {
        if (best.owner && best.deed != one.deed) break;
        if (one.owner && one.guest == body && Possible(one)) compare(one);
    }
    if (able.owner) compare(able);
    return best;
}

/// Whatever is done already can only end.
static Ref<Object> thingOf(const ActionOffer& offer) {
    if (offer.deed == ActionDeed::EndHoldHands) return {};
    if (offer.deed != ActionDeed::Ability) return offer.owner->object();
    auto& able = static_cast<Ability&>(*offer.owner);
    return able.m_Active ? Ref<Object>() : able.Target();
}

/// One has read its words and presses while one walks on: that thing is still meant.
ActionOffer TownPrompts::ChooseInTime(bool pressed) {
    auto now = Choose();
    if (now.owner) {
        last_ = now;
        with_ = thingOf(now);
        grace_ = Grace;
    } else if (grace_ > 0) {
        grace_ -= Time::step();
        if (pressed && JustPassed()) return last_;
    }
    return now;
}

bool TownPrompts::JustPassed() const {
    constexpr float near = 7;                          // metres: not from where one was brought since
    auto& body = TownPlayer::now().m_Character;
    return last_.owner && last_.guest == body && with_ && with_->active() && distance(with_->position(), body->position()) < near && free(*body) &&
           RidingAbility::OnFoot(*body) && Possible(last_);
}

/// Whoever is taken away in the middle of a step never leaves, as far as zones know.
static bool isThere(const ActionOffer& offer) {
    constexpr float gone = 5;                          // metres from its edge
    auto  zone = offer.owner->object()->get<Collider>();
    auto  box = zone ? zone->bounds() : Bounds();
    Vec3  at = offer.guest->position(), nearest{std::clamp(at.x, box.low.x, std::max(box.low.x, box.high.x)), at.y, std::clamp(at.z, box.low.z, std::max(box.low.z, box.high.z))};
    return box.empty() || zone->object()->isBelow(offer.guest.get()) || distance(nearest, at) < gone;
}

bool TownPrompts::Possible(const ActionOffer& offer) const {
    auto thing = offer.owner->object();
    if (!thing->active() || !isThere(offer)) return false;
    if (offer.deed == ActionDeed::Saisen) return TownPlayer::now().m_CharacterStatus->Money >= Offering;
    return offer.deed != ActionDeed::Switch || worksAtSwitch(offer.kind, *thing);
}

/// Of a long zone, as a bed's, the nearest part counts; of others their middle, as one stands in them.
static Vec3 placeIn(const Bounds& zone, Vec3 from) {
    constexpr float edge = .75f;                       // metres
    auto along = [](float low, float high, float at) {
        float rest = std::max(0.f, (high - low) / 2 - edge), middle = (low + high) / 2;
        return std::clamp(at, middle - rest, middle + rest);
    };
    return {along(zone.low.x, zone.high.x, from.x), from.y, along(zone.low.z, zone.high.z, from.z)};
}

/// Metres, and more for what lies behind one's back. What one wears comes last: it can wait.
float TownPrompts::Away(const ActionOffer& offer) const {
    constexpr float behind = .5f, worn = 100, here = .1f;
    auto& body = *offer.guest;
    auto  thing = offer.deed == ActionDeed::Ability ? static_cast<Ability&>(*offer.owner).Target() : Ref<Object>(offer.owner->object());
    if (!thing) return 0;
    if (thing->isBelow(&body)) return worn;
    auto  shape = thing->get<Collider>();
    if (auto body = shape && shape->isTrigger() ? shape->body() : nullptr)
        if (auto solid = body->object()->get<Collider>()) shape = solid;       // a vehicle's reach is wide
    Vec3  place = !shape ? thing->position() : shape->isTrigger() ? placeIn(shape->bounds(), body.position()) : shape->closestPoint(body.position());
    Vec3  way = flat(place - body.position());
    float away = length(way);
    return away < here ? away : away + behind * (1 - dot(way, flat(body.forward())) / away);
}

/// For all who ask what the button does, and for the choices that it opens.
void TownPrompts::Tell(const ActionOffer& now) {
    bool same = now == chosen_;
    chosen_ = now;
    auto is = [&](ActionDeed deed) { return now.owner && now.deed == deed; };
    Action_ChangeClothON = is(ActionDeed::ChangeCloth);
    Action_GetItemON = is(ActionDeed::GetItem);
    Action_SwitchSelectON = is(ActionDeed::Switch);
    if (same) return;
    if (Action_ChangeClothON) static_cast<ChangeClothTrigger&>(*now.owner).LayOut();
    if (Action_GetItemON) GetItemObj = now.owner->object();
    if (!Action_SwitchSelectON) return;
    auto& thing = *(SwitchTrigger = now.owner->object());
    actionSwitchType = now.kind;
    m_VehicleTrigger = thing.get<VehicleTrigger>();
    m_SpeedSwitchTrigger = thing.get<YuenchiSwitchSpeedTrigger>();
    m_CurtainOpen = thing.get<CurtainOpen>();
    ev = thing.get<EV>();
    evDoor = thing.get<EVdoor>();
    danro = thing.get<DanroActionTrigger>();
    mItemIK = thing.get<ItemIK>();
}

std::string TownPrompts::Words() const {
    if (!chosen_.owner) return {};
    auto action = [](const char* what) { return Localize::FindKey("Action:") + Localize::FindKey(what); };
    switch (chosen_.deed) {
    case ActionDeed::Saisen: return action("賽銭を入れる");
    case ActionDeed::ChangeCloth: return ChangeClothCooldown > 0 ? "" : action("着替える");
    case ActionDeed::GetItem: return action("拾う");
    case ActionDeed::Switch: return wordsAtSwitch(actionSwitchType, *SwitchTrigger);
    case ActionDeed::Ability: return Localize::FindKey(static_cast<Ability&>(*chosen_.owner).Prompt());
    case ActionDeed::EndHoldHands: return Localize::FindKey("Action:Let go");
    }
    return {};
}

/// Between the shelves of the store one hears where it sells.
static const char* nothingHere(Vec3 at) {
    return TownPlaces::here() && TownPlaces::now().NowPlace(at, true, false) == CharaPlace::Convenience ? "Sold at the counter" : "Nothing in reach";
}

bool TownPrompts::ActionPrompts() {
    auto& town = this->town();
    if (!town.m_Character || !town.m_CharacterStatus) return true;
    if (ChangeClothCooldown > 0) ChangeClothCooldown -= Time::step();
    if (town.isWaitingSentaku) return true;            // the last press has asked something
    std::erase_if(offers_, [](auto& one) { return !one.owner || !one.guest || !one.owner->object()->active(); });
    bool pressed = TouchControls::pressed("Action");
    Tell(ChooseInTime(pressed));
    auto words = Words();
    if (auto hand = town.TouchRig_ButtonAction ? town.TouchRig_ButtonAction->get<Image>() : Ref<Image>()) hand->sprite = words.empty() || town.DriveModeNow ? "round" : "now";        // nobody at a wheel has to press it
    if (AbilityIndicatorShare) {
        AbilityIndicatorShare->setActive(!words.empty());
        if (auto line = words.empty() ? Ref<Text>() : AbilityIndicatorShare->inChildren<Text>(true)) line->text = words;
    }
    if (!pressed) return true;
    if (!words.empty()) return Act();
    if (chosen_.owner || !free(*town.m_Character) || !RidingAbility::OnFoot(*town.m_Character)) return true;
    if (town.m_ShoppingTrigger) town.m_ShoppingTrigger->ShoppingCanvasShow();
    else town.MessageAdd(Localize::FindKey(nothingHere(town.m_Character->position())), 3);
    return true;
}

// ---- What it does ----

static void pray(SystemManager& town) {
    town.MoneyAddPay(-Offering, false);
    town.m_Character->setAngles(TowardsShrine);
    town.m_CharacterController->play({.base = "jinja_omairi_otoko"});
    town.ActionCancel();
}

static void changeClothes(SystemManager& town) {
    playSwitchSound("se_shield2");
    if (!town.ClothObjFileName.empty()) town.later("ChangeClothPlayerLater", DressDelay);
    else if (auto wardrobe = ChangeClothCanvasManager::Instance) wardrobe->Show(true);
    town.ChangeClothCooldown = DressPause;
}

/// False when something ends by it: the frame's step ends with that.
bool TownPrompts::Act() {
    auto& town = this->town();
    bool  passed = std::exchange(grace_, 0) < Grace;
    switch (chosen_.deed) {
    case ActionDeed::Saisen: pray(town); break;
    case ActionDeed::ChangeCloth: changeClothes(town); break;
    case ActionDeed::GetItem:
        PickItemUp();
        ActionCancel();
        break;
    case ActionDeed::Switch: pressedAtSwitch(town); break;
    case ActionDeed::EndHoldHands:
        if (auto hands = HandIKManager::Instance) hands->EndHoldHands();
        break;
    case ActionDeed::Ability:
        Ref<Ability> ability = static_cast<Ability*>(chosen_.owner.get());
        if (ability->m_Active) {
            town.m_CharacterController->TryStopAbility(ability);
            return false;
        }
        if (passed) ability->SetTarget(with_);
        if (!town.m_CharacterController->TryStartAbility(ability) && passed) ability->SetTarget({});       // somebody was quicker
    }
    return true;
}

// ---- Picking up ----

static Ref<Object> boneToWearOn(const CharacterStatus& who, const ItemGetTrigger* pickup, Animator& body) {
    if (pickup && pickup->isEquipTrm)
        for (Bone bone : {Bone::LeftHand, Bone::RightShoulder, Bone::LeftShoulder})
            if (pickup->bodyBones == bone) return body.bone(bone);
    return who.HandRtrm;
}

static void stopFalling(Object& thing) {
    auto body = thing.get<Body>();
    if (!body) return;
    for (auto& collider : thing.all<Collider>())
        if (!collider->isTrigger()) collider->destroy();
    body->destroy();
}

void TownPrompts::PickItemUp() {
    auto& town = this->town();
    auto thing = GetItemObj;
    auto item = thing->get<ItemSub>();
    auto pickup = thing->get<ItemGetTrigger>();
    auto type = pickup ? pickup->type : item ? item->type : ItemType::None;

    if (type == ItemType::Kaban) {                 // worn on the body
        if (town.m_CharacterStatus->HasEquipSubItem()) town.m_CharacterStatus->Put(true);
        auto bone = boneToWearOn(*town.m_CharacterStatus, pickup.get(), *town.m_CharacterStatus->m_Animator);
        stopFalling(*thing);
        auto kind = item ? item->objType : DeskObjType::None;
        if (auto things = DeskObjManager::Instance) things->GetObj(bone, kind, true, town.m_CharacterStatus->Sex, thing);
        if (town.TouchRig_ButtonPut) town.TouchRig_ButtonPut->setActive(true);
        if (auto ball = thing->get<SphereCollider>()) ball->setEnabled(false);
        return;
    }
    if (!item || !town.m_CharacterStatus->AddItem(item)) return;            // a full box leaves it where it lies
    for (auto& ball : thing->allInChildren<SphereCollider>(true)) ball->setEnabled(false);
    stopFalling(*thing);
    if (pickup) pickup->destroy();
    thing->setParent({});                      // the box holds a part of it: it must live on, unseen
    thing->setActive(false);
}
