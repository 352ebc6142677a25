// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "platform/ik.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/susiya_manager.hpp"
#include "talk/talk_manager.hpp"

// The fields are registered under the names given as strings, apart from the C++ names, so
// renaming a member leaves the string to be kept as it is or changed on purpose.
static const Register<CafeOrder> cafeOrderType("CafeOrder", [](Fields<CafeOrder>& it) {
    it.field("itemsub", &CafeOrder::itemsub); it.field("ShopCharacter", &CafeOrder::ShopCharacter);
    it.field("ctype", &CafeOrder::ctype);
});
// Only the field is registered here; GetConversation, GetConvLength and SetGesture of this class
// have their bodies in overheard.cpp.
static const Register<ChatManager> chatManagerType("ChatManager", [](Fields<ChatManager>& it) {
    it.field("Jimaku", &ChatManager::Jimaku);
});
// Ate is not among the registered fields: it tells that somebody has begun, and a new EatTrigger
// starts with it false.
static const Register<EatTrigger> eatTriggerType("EatTrigger", [](Fields<EatTrigger>& it) {
    it.field("type", &EatTrigger::type); it.field("HashiSpoonFork", &EatTrigger::HashiSpoonFork); it.field("OnSit", &EatTrigger::OnSit);
});
static const Register<ShoppingTrigger> shoppingTriggerType("ShoppingTrigger", [](Fields<ShoppingTrigger>& it) {
    it.field("itemsub", &ShoppingTrigger::itemsub); it.field("ShopCharacter", &ShoppingTrigger::ShopCharacter);
});
static const Register<ShoppingSentakuManager> shoppingSentakuManagerType("ShoppingSentakuManager", [](Fields<ShoppingSentakuManager>& it) {
    it.field("itemsub", &ShoppingSentakuManager::itemsub);
});
static const Register<ShopEnterTrigger> shopEnterTriggerType("ShopEnterTrigger", [](Fields<ShopEnterTrigger>& it) {
    it.field("Enter", &ShopEnterTrigger::Enter);
});
static const Register<SusiyaManager> susiyaManagerType("SusiyaManager", [](Fields<SusiyaManager>& it) {
    it.field("IppeiObj", &SusiyaManager::IppeiObj); it.field("ClosedPlate", &SusiyaManager::ClosedPlate);
    it.field("ChairTrm", &SusiyaManager::ChairTrm); it.field("SusiSetAll", &SusiyaManager::SusiSetAll);
    it.field("DoorTrigger", &SusiyaManager::DoorTrigger); it.field("Open", &SusiyaManager::Open);
    it.field("ItemSubs", &SusiyaManager::ItemSubs); it.field("m_ChatEvent", &SusiyaManager::m_ChatEvent);
});

// Each body from here on hands its own qualified name to notBuilt, so a method that is renamed
// needs its string changed with it.
void CafeOrder::OrderStart() { notBuilt("CafeOrder::OrderStart"); }
void CafeOrder::ShoppingCanvasShow() { notBuilt("CafeOrder::ShoppingCanvasShow"); }

void ShoppingTrigger::ShoppingCanvasShow() { notBuilt("ShoppingTrigger::ShoppingCanvasShow"); }

// The parameter stays unnamed because the body does not use it; the type must still match the
// declaration.
void ShoppingSentakuManager::UpdateSentakusiCanvas(List<Ref<ItemSub>>) { notBuilt("ShoppingSentakuManager::UpdateSentakusiCanvas"); }
void ShoppingSentakuManager::RestoreControls() { notBuilt("ShoppingSentakuManager::RestoreControls"); }

void SusiyaManager::OpenShop() { notBuilt("SusiyaManager::OpenShop"); }
void SusiyaManager::CloseShop() { notBuilt("SusiyaManager::CloseShop"); }
void SusiyaManager::DoorOpen() { notBuilt("SusiyaManager::DoorOpen"); }
void SusiyaManager::IppeiVisible() { notBuilt("SusiyaManager::IppeiVisible"); }
// SentakuManager::Act calls this with the number of the chosen option when the menu was of the
// kind Sushiya, and does nothing more itself, so whatever follows from that choice belongs here.
void SusiyaManager::EventSusiSet(int) { notBuilt("SusiyaManager::EventSusiSet"); }
void SusiyaManager::RestoreControls() { notBuilt("SusiyaManager::RestoreControls"); }

