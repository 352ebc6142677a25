/*
 * Makes more of what is already there, in two separate ways. Placed things are remembered as
 * references, and putting them down makes new things of the same number, carries over what the
 * player changed and then arranges and selects the result. What the edited person holds is handed
 * to friends nearby, and the place it went to is remembered so that the same place can be emptied
 * later. Both rely on the manager for making, equipping and refreshing.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/worn_item.hpp"
#include "effects/anime_rotate.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "things/prop_shape.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "zones/household.hpp"

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("ButtonPutCopy", &CanvasCharaEditManager::ButtonPutCopy);
    // The string must equal the one given to `later` below, since the delayed call finds its
    // handler by name.
    it.handler("SetSameItemPosemodeInvoke", &CanvasCharaEditManager::SetSameItemPosemodeInvoke);
    return true;
}();

/// From then on a tap does so.
void PropsCopies::AskToPick() const {
    if (auto& byTouch = editor().toggleTouchSelectSwitch) byTouch->set(true);
    if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage("Tap the thing first."), 3);
}

void PropsCopies::DuplicatePropsItem() {
    auto chosen = editor().Selected();
    if (chosen.empty()) return AskToPick();
    PropsCopyBuffer.clear();
    // The things themselves are remembered, not their state. Whatever is changed on an original
    // before the copy is put down shows up in the copy.
    for (auto& prop : chosen) PropsCopyBuffer.add(prop);
    if (!ButtonPutCopy) return;
    if (auto label = ButtonPutCopy->inChildren<Text>(true))
        label->text = Localize::FindKey(chosen[0]->get<ItemSub>()->Name) + "\n (" + Localize::FindButton("Copy") + ") " + std::to_string(chosen.size());
    ButtonPutCopy->setActive(true);
}

/// All that a player can change about a thing.
static void takeAfter(CanvasCharaEditManager& editor, Object& made, const Object& original) {
    // `made` must be of the same number as `original`, because many parts are expected on both
    // without a test, and it must already be in `PropslistObjs`, where its index is looked up.
    made.setLocalScale(original.scale());
    if (auto from = original.get<ColorChanged2Script>()) {
        auto to = made.get<ColorChanged2Script>();
        to->Changed = from->Changed;
        to->color = from->color;
        to->hasColor2 = from->hasColor2;
        to->color2 = from->color2;
        to->MateChanged = from->MateChanged;
        to->mateType = from->mateType;
        to->Tiling = from->Tiling;
        to->Offset = from->Offset;
    }
    if (auto bent = original.get<PropShape>()) made.add<PropShape>()->weight = bent->weight;
    // Letters take their colour directly. Everything else is repainted, which has to come after
    // colour, material and bend have been copied.
    if (auto text = original.inChildren<PlacedText>(true)) {
        auto copied = made.inChildren<PlacedText>(true);
        copied->setText(text->text());
        copied->setColour(text->colour());
        copied->setOutlined(text->outlined());
    } else PropsMaterials::Repaint(made);
    if (auto head = original.inChildren<RotateHeadScript>(true))
        if (auto copied = made.inChildren<RotateHeadScript>(true)) copied->object()->setLocalRotation(head->object()->localRotation());
    auto record = original.get<ItemSub>(), copiedRecord = made.get<ItemSub>();
    // Copied before the call below, which is given a step of 0 and the index of the new thing, as
    // that need not be the current one.
    copiedRecord->Recovery = record->Recovery;
    editor.ChangeItemPropsObjType(0, editor.PropslistObjs.indexOf(Ref<Object>(&made)));
    if (auto spin = made.inChildren<AnimeRotate>(true)) spin->speed = original.inChildren<AnimeRotate>(true)->speed;
    if (auto moves = made.get<Animator>()) moves->Speed = original.get<Animator>()->Speed;
    // Only a closed original needs work: a new curtain is taken to be open.
    if (auto curtain = made.get<CurtainOpen>(); curtain && !original.get<CurtainOpen>()->Open) curtain->CloseInstant();
    if (record->CoverObj && copiedRecord->CoverObj) copiedRecord->CoverObj->setActive(record->CoverObj->activeSelf());

    // Notes whether there are solid parts and zones at all, and whether at least one of each is
    // enabled. With two solid parts of which one is on, `solidOn` is true and collision is left
    // alone; only when all are off is it switched off on the copy.
    bool solid = false, solidOn = false, zones = false, zonesOn = false;
    for (auto& one : original.allInChildren<Collider>()) {
        (one->isTrigger() ? zones : solid) = true;
        (one->isTrigger() ? zonesOn : solidOn) |= one->enabled();
    }
    // `&made` is passed each time, since an empty reference would make these switches act on the
    // current thing.
    if (auto body = original.get<Body>()) editor.SetItemPropsPhysics(!body->isKinematic(), &made);
    if (made.layer() != original.layer()) editor.SetItemPropsHitCamera(original.layer() != layerNamed("Props"), &made);        // a car stays one
    if (solid && !solidOn) editor.SetItemPropsCollision(false, &made);
    if (zones && !zonesOn) editor.SetItemPropsActionTriggerONOFF(false, &made);
}

void PropsCopies::PutPropsCopy() {
    auto& it = editor();
    std::vector<Ref<Object>> originals;
    for (auto& prop : PropsCopyBuffer)
        if (prop) originals.push_back(prop);           // what is gone cannot be copied any more
    if (originals.empty()) return;
    // Counts what is left, not what was copied: of three originals with two gone, the last is
    // treated as a single thing.
    bool several = originals.size() > 1;
    if (it.NowMultiSelect) it.ResetMultiSelectProps(false, true);
    std::vector<Ref<Object>> made;
    for (auto& original : originals) {
        auto prop = it.MakeProp(original->get<ItemSub>()->value, false);
        if (!prop) break;                              // no room for more, as the player was told
        takeAfter(it, *prop, *original);
        prop->setRotation(original->rotation());
        // A single copy stays where `MakeProp` put it unless the same position is wanted. A group
        // always takes the old positions first, so its arrangement is there when `PutBefore` moves
        // it.
        if (CopyPropsSamePosition || several) prop->setPosition(original->position());
        made.push_back(prop);
    }
    if (made.empty()) return;
    if (auto town = TownPlayer::here(); several && !CopyPropsSamePosition && town && town->m_Character) it.PutBefore(*town->m_Character, made);
    // The new things become the group, so that the next move applies to them and not to the
    // originals.
    if (several && it.NowMultiSelect) {
        it.ResetMultiSelectProps(false, true);
        for (auto& prop : made) it.SetSelectedProps(it.PropslistObjs.indexOf(prop), false, true);
    }
    // Done once the final positions are set, as ways depend on where things stand.
    for (auto& prop : made) it.WaysChange(*prop);
    it.RefreshPropsDetailPanels();
    it.RefreshPropsList();
    if (it.iScroll) it.iScroll->ScrollTo(1);
}

// ---- Friends hold the same ----

void PropsCopies::SetSameItemPosemodeInvokeStart() {
    // Friends first give back from the place used last time. The item may be in another place now,
    // and `given_` is overwritten when giving.
    SetSameItemPosemode(false);
    editor().later("SetSameItemPosemodeInvoke", .01f);
}

void PropsCopies::SetSameItemPosemodeInvoke() { SetSameItemPosemode(true); }

void PropsCopies::SetSameItemPosemode(bool give) {
    auto& it = editor();
    if (it.EditChara) SameItemFriends(it.EditChara, give, static_cast<float>(it.SamePoseFriendDistance), "Player");
}

/// What friends are to hold, too: what was edited last, unless that stands in the town. Else what a hand holds.
ItemParentType PropsCopies::shared() const {
    auto& it = editor();
    if (it.itemParentType != ItemParentType::Props && WornItem::on(it.EditChara, it.itemParentType)) return it.itemParentType;
    // The left hand is the answer even if it is empty; `SameItemFriends` then finds nothing and
    // says so.
    return WornItem::on(it.EditChara, ItemParentType::WristR) ? ItemParentType::WristR : ItemParentType::WristL;
}

void PropsCopies::SameItemFriends(Ref<Object> centre, bool give, float radius, const std::string& layer) {
    auto& it = editor();
    auto  town = TownPlayer::here();
    if (!town) return;
    if (give) given_ = shared();                       // and that is what they give back
    auto item = WornItem::on(it.EditChara, given_);
    if (give && !item) return it.NobodyJoins(Localize::FindMessage("Take something in hand first."));
    auto look = item ? item->object()->get<ColorChanged2Script>() : Ref<ColorChanged2Script>();
    // Taking back uses the same path as giving, with number 0, which empties the place.
    int  number = give ? item->object()->get<ItemSub>()->value : 0;
    it.EachFriend(centre, radius, layer, [&](CharacterStatus& who) {
        auto& friendly = *who.object();
        who.MovedFlag = true;
        if (give) it.AddActor(who);
        if (auto animal = give ? friendly.get<DanceGeneric>() : Ref<DanceGeneric>()) animal->ChangeHumanoid();
        // A friend without a spot for a table is passed over.
        if (given_ == ItemParentType::Table && !WornItem::placeOn(&friendly, given_)) return;
        it.Equip(&friendly, number, given_);
        auto theirs = give ? WornItem::on(&friendly, given_) : Ref<ItemEquipPosemode>();
        if (!theirs) return;
        if (look && look->Changed) {
            auto record = theirs->object()->add<ColorChanged2Script>();
            record->Changed = true;
            record->color = look->color;
            PropsMaterials::Repaint(*theirs->object());
        }
        // `item` exists here: `theirs` is only filled when giving, and giving without an item has
        // returned above.
        PropsMoving::SetItemSameScale(*item, *theirs);
    });
}
