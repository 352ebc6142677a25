/*
 * Puts a worn item on a character and takes it off again. Init removes what the upper body wore,
 * marks the item, hangs it on the body, gives the wearer a component that leads hands and feet,
 * starts the animation and offers the taking off; End undoes the hold, the offer and the
 * animation. The reference to that component also tells whether an End is still due when the item
 * is destroyed.
 */
#include "vehicles/item_ik.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/added_abilities.hpp"
#include "town/town_prompts.hpp"
#include "vehicles/float_ukiwa.hpp"

static const Register<ItemIK> worn("ItemIK", [](Fields<ItemIK>& it) {
    it.field("vtype", &ItemIK::vtype); it.field("IKPoints", &ItemIK::IKPoints); it.field("trigger", &ItemIK::trigger);
    it.field("AnimeState", &ItemIK::AnimeState); it.field("AnimeBase", &ItemIK::AnimeBase); it.field("AnimeUpper", &ItemIK::AnimeUpper);
    it.field("AnimeArmL", &ItemIK::AnimeArmL); it.field("AnimeArmR", &ItemIK::AnimeArmR);
    it.field("ParentUpperBody", &ItemIK::ParentUpperBody); it.field("ParentLowerBody", &ItemIK::ParentLowerBody);
});

namespace {
// Adds the ability if the wearer lacks it. Without a character controller there is nothing to add
// it to, and the result is none.
Ref<Swim> swimmer(Object& wearer) {
    if (auto swim = wearer.get<Swim>()) return swim;
    if (auto motor = wearer.get<RigidbodyCharacterController>())
        AddedAbilities::AddAbility(motor, "Swim", "", AbilityStartType::Manual, AbilityStopType::Manual);
    return wearer.get<Swim>();
}

// Makes room on the upper body: a prop that has an ItemIK is let go and stays in the world,
// anything else is destroyed.
void takeOffOther(Object& wearer) {
    auto worn = wearer.inChildren<ItemEquipUpperBody>(true);
    if (!worn) return;
    auto hold = worn->object()->get<ItemIK>();
    if (worn->ByProps && hold) hold->End(false);
    else worn->object()->destroy();
}
}

// ---- Offered to who comes near ----

void ItemIK::onTriggerEnter(const Contact& who) {
    if (trigger && enabled()) offerAction(*this, who, vtype);
}

/// Whoever wears it can always take it off.
void ItemIK::onTriggerLeave(const Contact& who) {
    if (!worn()) withdrawAction(*this, who);
}

// RidingCharacter is kept after End, so only its place below that character tells whether the item
// is still worn.
bool ItemIK::worn() const { return RidingCharacter && object()->isBelow(RidingCharacter.get()); }

// ---- Worn ----

void ItemIK::Init(Ref<Object> wearer, bool) {
    if (!wearer) return;
    RidingCharacter = wearer;
    // Must come before this item is marked and hung on the wearer, or the search could find the
    // new item itself.
    takeOffOther(*wearer);

    auto marker = object()->get<ItemEquipUpperBody>();
    if (!marker) {
        auto plain = object()->get<ItemEquipPosemode>();
        // An original size of 0 in x counts as unset, and the present scale is taken. Size and
        // origin are read before the old marker is destroyed.
        Vec3 size = plain && plain->OriginalSize.x != 0 ? plain->OriginalSize : object()->localScale();
        bool byProps = plain && plain->ByProps;
        if (plain) plain->destroyNow();
        marker = object()->add<ItemEquipUpperBody>();
        marker->OriginalSize = size;
        marker->ByProps = byProps;
    }
    if (DeskObjManager::Instance) marker->otype = DeskObjManager::Instance->GetObjType(object());
    // Worn, it must neither collide with its wearer nor be moved by physics.
    solid(false);

    riderStatus = wearer->get<CharacterStatus>();
    if (riderStatus && ParentUpperBody) {
        object()->setParent(riderStatus->GetChestTrm(), Object::Keep::Local);
        Dressing::SetUpperBodytItemPos(wearer);
    }
    // With both flags set the lower body wins, being the last parent.
    if (riderStatus && ParentLowerBody) {
        object()->setParent(riderStatus->GetLowerBodyTrm(), Object::Keep::Local);
        Dressing::SetLowerBodytItemPos(wearer);
    }
    riderIK = wearer->add<VehicleBaseIK>();
    riderIK->IKPoints = IKPoints;
    riderIK->ikActive = true;
    if (auto ring = object()->get<FloatUkiwa>()) ring->SetCharaTrm(wearer, swimmer(*wearer), true);
    PlayAnime(wearer);
    // Offered directly, since the item's own colliders, triggers included, are now off and will
    // not announce the wearer.
    if (auto town = TownPrompts::here()) town->Offer({this, wearer, ActionDeed::Switch, vtype});
}

void ItemIK::solid(bool on) {
    for (auto& collider : object()->allInChildren<Collider>(true)) collider->setEnabled(on);
    if (auto body = object()->get<Body>()) body->setKinematic(!on);
}

void ItemIK::PlayAnime(Ref<Object> wearer) {
    auto motor = wearer->get<RigidbodyCharacterController>();
    if (!motor || AnimeState.empty()) return;
    // The same state goes to each layer whose flag is set.
    auto on = [&](bool layer) { return layer ? AnimeState : std::string(); };
    plays_ = motor->play({.base = on(AnimeBase), .upper = on(AnimeUpper), .rightArm = on(AnimeArmR), .leftArm = on(AnimeArmL),
                          .walks = true, .keepsItem = true});
}

void ItemIK::LayDown() {
    constexpr float step = .6f;
    // Needs a wearer, so Init must have run before. The step is measured first and made once End
    // has taken the item off.
    Vec3 ahead = RidingCharacter->forward() * step;
    End(false);
    object()->move(ahead);
}

void ItemIK::End(bool keepParent) {
    withdrawAction(*this);
    solid(true);
    // When the item is being destroyed it keeps its parent. Otherwise a prop goes back to where
    // the editor keeps props, if there is an editor, and anything else is left without a parent.
    if (!keepParent) {
        auto marker = object()->get<ItemEquipPosemode>();
        if (marker && marker->ByProps && CanvasCharaEditManager::Instance) CanvasCharaEditManager::Instance->SetParentPropsParent(object());
        else object()->setParent({});
    }
    plays_.end();
    if (riderIK) riderIK->destroy();
    // Cleared so that destroying the item later does not run End a second time.
    riderIK = {};
    if (auto ring = object()->get<FloatUkiwa>()) ring->ResetCharaTrm();
}

void ItemIK::onDestroy() {
    if (riderIK) End(true);
}
