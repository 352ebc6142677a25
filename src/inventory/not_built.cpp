// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "inventory/collection_manager.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_obj_make_trigger.hpp"
#include "inventory/pickup_item_active_manager.hpp"
#include "inventory/point_manager.hpp"
#include "inventory/unlock_item_shopping.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

// These objects register their types while statics are initialised, without any call from
// elsewhere. Each text stands for the member beside it, so renaming a member does not change the
// name that data uses, but changing the text does.
static const Register<CollectionManager> collectionManagerType("CollectionManager", [](Fields<CollectionManager>& it) {
    it.field("CollectionObj", &CollectionManager::CollectionObj);
});
// Code makes this component too: offerAgain in item_list_use.cpp adds one to a bouquet that was
// put down and switches Indicator on, so the fields need defaults that work without data.
static const Register<ItemGetTrigger> itemGetTriggerType("ItemGetTrigger", [](Fields<ItemGetTrigger>& it) {
    it.field("ON", &ItemGetTrigger::ON); it.field("type", &ItemGetTrigger::type); it.field("amount", &ItemGetTrigger::amount);
    it.field("TagPlayer", &ItemGetTrigger::TagPlayer); it.field("TagCharacter1", &ItemGetTrigger::TagCharacter1);
    it.field("TagEnemy", &ItemGetTrigger::TagEnemy); it.field("CharacterTrigger", &ItemGetTrigger::CharacterTrigger);
    it.field("Got", &ItemGetTrigger::Got); it.field("Pickup", &ItemGetTrigger::Pickup);
    it.field("Indicator", &ItemGetTrigger::Indicator); it.field("TrophyID", &ItemGetTrigger::TrophyID);
    it.field("isEquipTrm", &ItemGetTrigger::isEquipTrm); it.field("bodyBones", &ItemGetTrigger::bodyBones);
});
static const Register<ItemObjMakeTrigger, SwitchSelectTrigger> itemObjMakeTriggerType("ItemObjMakeTrigger", [](Fields<ItemObjMakeTrigger>& it) {
    it.field("Maked", &ItemObjMakeTrigger::Maked); it.field("AutoSize", &ItemObjMakeTrigger::AutoSize);
    it.field("makedObjs", &ItemObjMakeTrigger::makedObjs);
});
static const Register<PickupItemActiveManager> pickupItemActiveManagerType("PickupItemActiveManager", [](Fields<PickupItemActiveManager>& it) {
    it.field("Items", &PickupItemActiveManager::Items); it.field("ItemFlag", &PickupItemActiveManager::ItemFlag);
});
static const Register<MoneyActiveManager> moneyActiveManagerType("MoneyActiveManager", [](Fields<MoneyActiveManager>& it) {
    it.field("Moneys", &MoneyActiveManager::Moneys); it.field("MoneyFlag", &MoneyActiveManager::MoneyFlag);
});
static const Register<PointManager> pointManagerType("PointManager", [](Fields<PointManager>& it) {
    it.field("Tonneru_Tonarimachi", &PointManager::Tonneru_Tonarimachi); it.field("YouchienRun2guys", &PointManager::YouchienRun2guys);
});
// Only UnlockNum is a named field. ItemManager::onWake also sets unlockType, which is not listed
// here and so has to come from code.
static const Register<UnLockItemShopping> unLockItemShoppingType("UnLockItemShopping", [](Fields<UnLockItemShopping>& it) {
    it.field("UnlockNum", &UnLockItemShopping::UnlockNum);
});

// The parameters have no names because the body reads none of them. The text given to notBuilt is
// written by hand and has to follow if the method is renamed.
void CollectionManager::Show(const std::string&, int, int) { notBuilt("CollectionManager::Show"); }
void CollectionManager::Hide() { notBuilt("CollectionManager::Hide"); }

void ItemObjMakeTrigger::StartMake() { notBuilt("ItemObjMakeTrigger::StartMake"); }
void ItemObjMakeTrigger::StartRemove() { notBuilt("ItemObjMakeTrigger::StartRemove"); }

void PickupItemActiveManager::Save() { notBuilt("PickupItemActiveManager::Save"); }
bool PickupItemActiveManager::Load() { return notBuilt("PickupItemActiveManager::Load"); }
void PickupItemActiveManager::CheckItemVisible() { notBuilt("PickupItemActiveManager::CheckItemVisible"); }

void MoneyActiveManager::Save() { notBuilt("MoneyActiveManager::Save"); }
bool MoneyActiveManager::Load() { return notBuilt("MoneyActiveManager::Load"); }
void MoneyActiveManager::CheckMoneyVisible() { notBuilt("MoneyActiveManager::CheckMoneyVisible"); }

