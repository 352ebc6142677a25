/*
 * Builds a template for each good when the scene wakes and finds templates by name later.
 * ItemManager::onWake makes a switched-off child object per good, fills its ItemSub through
 * Describe and lists it in itemsubs, which Named and GetObj then search. Two names are in use:
 * Named compares the object's name, GetObj the word key in Name.
 */
#include "inventory/item_sub.hpp"

#include "inventory/goods.hpp"
#include "inventory/unlock_item_shopping.hpp"
#include "looks/look_data.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/unlock_type.hpp"

#include <algorithm>

static const Register<ItemSub> item("ItemSub", [](Fields<ItemSub>& it) {
    it.field("Name", &ItemSub::Name);
    it.field("Amount", &ItemSub::Amount);
    it.field("Recovery", &ItemSub::Recovery);
    it.field("type", &ItemSub::type);
    it.field("value", &ItemSub::value);
    it.field("CoverObj", &ItemSub::CoverObj);
    it.field("OnlyOne", &ItemSub::OnlyOne);
    it.field("objType", &ItemSub::objType);
});
static const Register<ItemManager> manager("ItemManager", [](Fields<ItemManager>& it) {
    it.field("itemsubs", &ItemManager::itemsubs);
});

void ItemSub::RemoveCover() {
    if (CoverObj) CoverObj->setActive(false);
}

// Without a cover it must stop here, or every part would differ from the empty reference and be
// hidden.
void ItemSub::RemoveNoneCover() {
    if (!CoverObj) return;
    for (auto& part : object()->children())
        if (part != CoverObj) part->setActive(false);
}

// Undoes both removals by switching on all direct children, even one that was off for another
// reason.
void ItemSub::ResetCover() {
    if (!CoverObj) return;
    for (auto& part : object()->children()) part->setActive(true);
}

// The cover is left out because it is a part of the other object; this one keeps its own. A new
// field has to be added here by hand.
void ItemSub::DeepCopy(Ref<ItemSub> other) {
    Name = other->Name;
    Amount = other->Amount;
    Recovery = other->Recovery;
    type = other->type;
    value = other->value;
    OnlyOne = other->OnlyOne;
    objType = other->objType;
}

// OnlyOne and CoverObj are not touched and keep the values they had.
void ItemSub::Describe(const Good& good) {
    Name = good.word;
    type = good.type;
    value = good.price;
    Recovery = good.health;
    Amount = good.amount;
    objType = good.kind;
}

void ItemManager::onWake() {
    Instance = this;
    for (auto& good : Good::all()) {
        auto thing = makeObject(good.name, object());
        thing->setActive(false);
        auto item = thing->add<ItemSub>();
        item->Describe(good);
        itemsubs.push_back(item);
        // Only masks get an unlock entry. Its number is looked up by the object name, so that name
        // has to match the one in MaskResStrs.
        if (good.type != ItemType::Mask) continue;
        auto unlocks = thing->add<UnLockItemShopping>();
        unlocks->unlockType = UnlockType::Mask;
        unlocks->UnlockNum = LookData::MaskResStrs.find(good.name);
    }
}

// Keeps the order asked for and repeats duplicates. An unknown name is logged and skipped, so the
// result can be shorter than the request.
List<Ref<ItemSub>> ItemManager::Named(const std::vector<std::string>& objects) const {
    List<Ref<ItemSub>> found;
    for (auto& name : objects) {
        auto item = std::ranges::find_if(itemsubs, [&](auto& one) { return one && one->name() == name; });
        if (item != itemsubs.end()) found.add(*item);
        else logError("nobody sells \"" + name + "\": content/things/goods.tsv");
    }
    return found;
}

// The first template with the same word key wins. The item must not be null.
Ref<Object> ItemManager::GetObj(Ref<ItemSub> item) const {
    for (auto& one : itemsubs)
        if (one && one->Name == item->Name) return one->object();
    return {};
}
