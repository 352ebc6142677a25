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
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_long_setting.hpp"
#include "talk/chat_manager.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/susiya_manager.hpp"
#include "talk/talk_manager.hpp"

static const Register<CafeOrder> cafeOrderType("CafeOrder", [](Fields<CafeOrder>& it) {
    it.field("itemsub", &CafeOrder::itemsub); it.field("ShopCharacter", &CafeOrder::ShopCharacter);
    it.field("ctype", &CafeOrder::ctype);
});
static const Register<ChatChange> chatChangeType("ChatChange", [](Fields<ChatChange>& it) {
    it.field("ForTime", &ChatChange::ForTime); it.field("ForChild", &ChatChange::ForChild); it.field("ForCat", &ChatChange::ForCat);
    it.field("ForRich", &ChatChange::ForRich); it.field("ForConversation", &ChatChange::ForConversation);
    it.field("MultipleAutoChange", &ChatChange::MultipleAutoChange); it.field("ChangeTime", &ChatChange::ChangeTime);
    it.field("strChangeTimeAisatu", &ChatChange::strChangeTimeAisatu); it.field("MultipleChat", &ChatChange::MultipleChat);
    it.field("strAisatuForChild", &ChatChange::strAisatuForChild); it.field("strAisatuForCat", &ChatChange::strAisatuForCat);
    it.field("strManyMoneyA", &ChatChange::strManyMoneyA); it.field("strManyMoneyB", &ChatChange::strManyMoneyB);
    it.field("MultipleIndex", &ChatChange::MultipleIndex); it.field("ConvMemberNum", &ChatChange::ConvMemberNum);
    it.field("ConvLine", &ChatChange::ConvLine); it.field("ctype", &ChatChange::ctype); it.field("ConvStart", &ChatChange::ConvStart);
    it.field("m_ChatEvent", &ChatChange::m_ChatEvent);
});
static const Register<ChatEvent> chatEventType("ChatEvent", [](Fields<ChatEvent>& it) {
    it.field("str_Aisatu", &ChatEvent::str_Aisatu); it.field("DefaultAisatu", &ChatEvent::DefaultAisatu);
    it.field("str_Thankyou", &ChatEvent::str_Thankyou); it.field("str_SitNearTalk", &ChatEvent::str_SitNearTalk);
    it.field("str_NGPlaceNear", &ChatEvent::str_NGPlaceNear); it.field("str_HatePlayer", &ChatEvent::str_HatePlayer);
    it.field("str_SentakuTitie", &ChatEvent::str_SentakuTitie); it.field("TalkOther", &ChatEvent::TalkOther);
    it.field("str_Damage", &ChatEvent::str_Damage); it.field("str_DamageHot", &ChatEvent::str_DamageHot);
    it.field("str_Attack", &ChatEvent::str_Attack); it.field("str_Die", &ChatEvent::str_Die);
    it.field("str_Info", &ChatEvent::str_Info); it.field("str_Sentaku", &ChatEvent::str_Sentaku);
    it.field("Like1OverAisatu", &ChatEvent::Like1OverAisatu); it.field("ForCatAtSchool", &ChatEvent::ForCatAtSchool);
    it.field("ForChildAtSchool", &ChatEvent::ForChildAtSchool); it.field("ForCat", &ChatEvent::ForCat);
    it.field("ForChild", &ChatEvent::ForChild); it.field("ForTime", &ChatEvent::ForTime);
    it.field("ShopMember", &ChatEvent::ShopMember); it.field("isIsya", &ChatEvent::isIsya);
    it.field("ComeNearTalk", &ChatEvent::ComeNearTalk); it.field("SitNearTalk", &ChatEvent::SitNearTalk);
    it.field("SitNearOrder", &ChatEvent::SitNearOrder); it.field("AllowAddOrder", &ChatEvent::AllowAddOrder);
    it.field("isCharacterSitSaw", &ChatEvent::isCharacterSitSaw); it.field("isWaitSentaku", &ChatEvent::isWaitSentaku);
    it.field("isDamaged", &ChatEvent::isDamaged); it.field("isDied", &ChatEvent::isDied); it.field("isSaw", &ChatEvent::isSaw);
    it.field("isOrdered", &ChatEvent::isOrdered); it.field("ChatOffsetY", &ChatEvent::ChatOffsetY);
    it.field("distance", &ChatEvent::distance); it.field("AisatuWait", &ChatEvent::AisatuWait);
    it.field("ShopEnterINPoint", &ChatEvent::ShopEnterINPoint); it.field("ShopEnterOUTPoint", &ChatEvent::ShopEnterOUTPoint);
    it.field("ChatTrm", &ChatEvent::ChatTrm); it.field("m_LookAtIK", &ChatEvent::m_LookAtIK);
    it.field("m_CharacterAI", &ChatEvent::m_CharacterAI); it.field("m_ChatChange", &ChatEvent::m_ChatChange);
});
static const Register<ChatLongSetting> chatLongSettingType("ChatLongSetting");
static const Register<ChatManager> chatManagerType("ChatManager", [](Fields<ChatManager>& it) {
    it.field("Jimaku", &ChatManager::Jimaku);
});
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

void CafeOrder::OrderStart() { notBuilt("CafeOrder::OrderStart"); }
void CafeOrder::ShoppingCanvasShow() { notBuilt("CafeOrder::ShoppingCanvasShow"); }

std::string ChatChange::CheckChange(Ref<Collider>) { return notBuilt("ChatChange::CheckChange"); }
std::string ChatChange::GetChatConvString(Ref<CharacterStatus>) { return notBuilt("ChatChange::GetChatConvString"); }
void ChatChange::EndChatConv() { notBuilt("ChatChange::EndChatConv"); }

void ChatEvent::Aisatu(Ref<Collider>) { notBuilt("ChatEvent::Aisatu"); }
void ChatEvent::OnSitNear() { notBuilt("ChatEvent::OnSitNear"); }
void ChatEvent::OnDamage(Ref<Object>, float, int) { notBuilt("ChatEvent::OnDamage"); }
void ChatEvent::OnDie(Ref<Object>) { notBuilt("ChatEvent::OnDie"); }
void ChatEvent::LookAtFadeOutInvoke() { notBuilt("ChatEvent::LookAtFadeOutInvoke"); }
void ChatEvent::DeepCopy(Ref<ChatEvent>) { notBuilt("ChatEvent::DeepCopy"); }
std::string ChatEvent::GetChatZatudan(int, int) { return notBuilt("ChatEvent::GetChatZatudan"); }
int ChatEvent::GetChatZatudanMax() { return notBuilt("ChatEvent::GetChatZatudanMax"); }
std::string ChatEvent::GetChatHitorigoto(int) { return notBuilt("ChatEvent::GetChatHitorigoto"); }
int ChatEvent::GetChatHitorigotoMax() { return notBuilt("ChatEvent::GetChatHitorigotoMax"); }

bool ChatLongSetting::Chat() { return notBuilt("ChatLongSetting::Chat"); }

std::string ChatManager::GetEatGood(int) { return notBuilt("ChatManager::GetEatGood"); }
std::string ChatManager::GetEatBad(int) { return notBuilt("ChatManager::GetEatBad"); }
std::string ChatManager::GetEatNotBad(int) { return notBuilt("ChatManager::GetEatNotBad"); }
std::string ChatManager::GetDrinkGood(int) { return notBuilt("ChatManager::GetDrinkGood"); }
std::string ChatManager::GetAisatuCat(int) const { return notBuilt("ChatManager::GetAisatuCat"); }
std::string ChatManager::GetAisatuChild(int) const { return notBuilt("ChatManager::GetAisatuChild"); }
std::string ChatManager::GetConversation(ConversationKind, int, int) const { return notBuilt("ChatManager::GetConversation"); }
int ChatManager::GetConvLength(ConversationKind) const { return notBuilt("ChatManager::GetConvLength"); }
void ChatManager::SetGesture(Ref<Object>, ConversationKind, int, int) { notBuilt("ChatManager::SetGesture"); }

void ShoppingTrigger::ShoppingCanvasShow() { notBuilt("ShoppingTrigger::ShoppingCanvasShow"); }

void ShoppingSentakuManager::UpdateSentakusiCanvas(List<Ref<ItemSub>>) { notBuilt("ShoppingSentakuManager::UpdateSentakusiCanvas"); }
void ShoppingSentakuManager::RestoreControls() { notBuilt("ShoppingSentakuManager::RestoreControls"); }

void SusiyaManager::OpenShop() { notBuilt("SusiyaManager::OpenShop"); }
void SusiyaManager::CloseShop() { notBuilt("SusiyaManager::CloseShop"); }
void SusiyaManager::DoorOpen() { notBuilt("SusiyaManager::DoorOpen"); }
void SusiyaManager::IppeiVisible() { notBuilt("SusiyaManager::IppeiVisible"); }
void SusiyaManager::EventSusiSet(int) { notBuilt("SusiyaManager::EventSusiSet"); }
void SusiyaManager::RestoreControls() { notBuilt("SusiyaManager::RestoreControls"); }

