/*
 * Lets a seated player order at the tables around them. On start the names of goods become the
 * items of the card, unless it already holds some. OrderStart turns back whoever has no seat or an
 * uneaten dish, finds the clerk and hands him to TownTalk, then opens one of two menus: the chef's
 * question or the shopping list. The answer to the chef is left to his ChatEvent, which waits once
 * isWaitSentaku is set.
 */
#include "talk/cafe_order.hpp"

#include "core/localize.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_sub.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/susiya_manager.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

static const Register<CafeOrder> type("CafeOrder", [](Fields<CafeOrder>& it) {
    it.property("Goods", &CafeOrder::goods, &CafeOrder::setGoods);
    it.field("itemsub", &CafeOrder::itemsub);
    it.field("ShopCharacter", &CafeOrder::ShopCharacter);
    it.field("ctype", &CafeOrder::ctype);
});

namespace {
constexpr int   CafeKeeper = 9, SushiChef = 6;         // their places among the clerks
// GetDistancePlayer is compared with this as a square, so 300 reaches a little over 17 metres.
constexpr float CounterReach = 300;                    // squared metres

Ref<SitObject> seatOfPlayer() {
    auto town = TownPlayer::here();
    auto sit = town && town->m_Character ? town->m_Character->get<Sit>() : Ref<Sit>();
    return sit && sit->IsActive() ? sit->m_SitObject : Ref<SitObject>();
}
}

void CafeOrder::setGoods(const std::vector<std::string>& names) { goods_ = Good::allKnown(names); }

void CafeOrder::onStart() {
    if (auto goods = ItemManager::Instance; goods && itemsub.empty()) itemsub = goods->Named(goods_);
}

Ref<CafeOrder> CafeOrder::At(const Object& seat) {
    for (auto& tables : World::all<CafeOrder>()) {
        // A seat belongs to the tables whose sphere holds it. Where two spheres overlap, the first
        // one listed wins.
        auto room = tables->object()->get<SphereCollider>();
        if (room && distance(tables->object()->position(), seat.position()) < room->radius()) return tables;
    }
    return {};
}

void CafeOrder::OrderStart() {
    auto& town = TownMessages::now();
    auto  seat = seatOfPlayer();
    if (!seat) return town.MessageAdd(Localize::FindShop("先にお席をお取りください。"), 3);
    // A dish bars the next order while its collider is on and it is not eaten.
    if (auto dish = seat->object()->inChildren<EatTrigger>(true)) {
        auto zone = dish->object()->get<Collider>();
        if (zone && zone->enabled() && !dish->Ate) return town.MessageAdd(Localize::FindShop("Eat first"), 3);
    }
    // Looked up once, then kept. A cafe takes clerks[9], so ten clerks must be there; with fewer,
    // or in a shop of another kind, ShopCharacter stays empty.
    if (!ShopCharacter && StudentManager::Instance) {
        auto& clerks = StudentManager::Instance->Clerks;
        int   keeper = ctype == CafeKind::Cafe ? CafeKeeper : ctype == CafeKind::Sushiya ? SushiChef : -1;
        if (keeper >= 0 && keeper < static_cast<int>(clerks.size())) ShopCharacter = clerks[keeper];
    }
    TownTalk::now().m_ShopCharacter = ShopCharacter;
    if (!ordersSushi()) ShoppingCanvasShow();
}

void CafeOrder::ShoppingCanvasShow() {
    if (auto menu = ShoppingSentakuManager::Instance) menu->UpdateSentakusiCanvas(itemsub);
}

/// At the counter the chef asks himself. His card has three plates and a surprise.
bool CafeOrder::ordersSushi() {
    auto& town = TownPlayer::now();
    auto  shop = SusiyaManager::Instance;
    if (ctype != CafeKind::Sushiya || !shop || !ShopCharacter || !town.InSusiya() || town.GetDistancePlayer(ShopCharacter->position()) >= CounterReach)
        return false;
    shop->m_ChatEvent = ShopCharacter->get<ChatEvent>();
    shop->ItemSubs = itemsub;
    // OrderStart has already turned back whoever has no seat, so there is one to take here.
    shop->ChairTrm = seatOfPlayer()->object();
    std::vector<std::string> plates;
    // The surprise comes after the plates: with two goods it is choice 2, with three or more it is
    // choice 3.
    for (int i = 0; i < 3 && i < itemsub.size(); i++) plates.push_back(Localize::FindKey(itemsub[i]->Name) + "  ￥" + std::to_string(itemsub[i]->value));
    plates.push_back(Localize::FindKey("おまかせ ￥時価"));
    TownTalk::now().ShowSentakusi(Localize::FindChat("何にいたしましょう？"), plates, {}, {}, SentakuKind::Sushiya);
    if (shop->m_ChatEvent) shop->m_ChatEvent->isWaitSentaku = true;
    return true;
}
