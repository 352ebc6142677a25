#include "inventory/item_sub.hpp"

#include "platform/object.hpp"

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

void ItemSub::RemoveNoneCover() {
    if (!CoverObj) return;
    for (auto& part : object()->children())
        if (part != CoverObj) part->setActive(false);
}

void ItemSub::ResetCover() {
    if (!CoverObj) return;
    for (auto& part : object()->children()) part->setActive(true);
}

void ItemSub::DeepCopy(Ref<ItemSub> other) {
    Name = other->Name;
    Amount = other->Amount;
    Recovery = other->Recovery;
    type = other->type;
    value = other->value;
    OnlyOne = other->OnlyOne;
    objType = other->objType;
}

Ref<Object> ItemManager::GetObj(Ref<ItemSub> item) const {
    for (auto& one : itemsubs)
        if (one && one->Name == item->Name) return one->object();
    return {};
}
