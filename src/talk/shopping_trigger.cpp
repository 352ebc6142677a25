#include "talk/shopping_trigger.hpp"

#include "combat/condition.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_scenery.hpp"
#include "town/town_talk.hpp"

// ---- Counters ----

static const Register<ShoppingTrigger> counter("ShoppingTrigger", [](Fields<ShoppingTrigger>& it) {
    it.property("Goods", &ShoppingTrigger::goods, &ShoppingTrigger::setGoods);
    it.field("itemsub", &ShoppingTrigger::itemsub);
    it.field("ShopCharacter", &ShoppingTrigger::ShopCharacter);
});

static constexpr float BehindTheCounter = 36, BetweenTables = 625;     // squared metres: the castle's hall is long

void ShoppingTrigger::onWake() {
    if (!ShopCharacter && object()->get<ChatEvent>()) ShopCharacter = object();
}

void ShoppingTrigger::setGoods(const std::vector<std::string>& names) { goods_ = Good::allKnown(names); }

void ShoppingTrigger::onStart() {
    if (auto goods = ItemManager::Instance; goods && itemsub.empty()) itemsub = goods->Named(goods_);
}

bool ShoppingTrigger::IsServed() const {
    if (!ShopCharacter) return true;
    Vec3 way = ShopCharacter->position() - object()->position();
    return ShopCharacter->active() && !knockedOut(ShopCharacter) && dot(way, way) < (object()->get<CafeOrder>() ? BetweenTables : BehindTheCounter);
}

bool ShoppingTrigger::invites(const Object& visitor) const {
    auto sit = visitor.get<Sit>();
    return IsServed() && (!object()->get<CafeOrder>() || (sit && sit->IsActive()));
}

void ShoppingTrigger::onTriggerEnter(const Contact& visitor) {
    auto town = TownButtons::here();
    if (!town || !isPlayer(visitor) || !invites(*visitor.other->object())) return;
    town->TouchRig_ChangeButtonVisible_Buy(true);
    TownTalk::now().m_ShoppingTrigger = this;
}

/// Clerks come and go while one waits.
void ShoppingTrigger::onTriggerStay(const Contact& visitor) {
    auto town = TownTalk::here();
    if (!town || !isPlayer(visitor)) return;
    bool open = town->m_ShoppingTrigger == this;
    if (open && !invites(*visitor.other->object())) ReleaseShopCounter();
    else if (!open && !town->m_ShoppingTrigger) onTriggerEnter(visitor);
}

void ShoppingTrigger::onTriggerLeave(const Contact& visitor) {
    if (isPlayer(visitor)) ReleaseShopCounter();
}

void ShoppingTrigger::ReleaseShopCounter() {
    auto town = TownTalk::here();
    if (!town || town->m_ShoppingTrigger != this) return;
    TownButtons::now().TouchRig_ChangeButtonVisible_Buy(false);
    town->m_ShoppingTrigger = {};
}

void ShoppingTrigger::ShoppingCanvasShow() {
    if (auto table = object()->get<CafeOrder>()) return table->OrderStart();
    auto menu = ShoppingSentakuManager::Instance;
    if (!menu || !IsServed()) return;
    Time::setScale(0);
    TownCamera::now().SetDragThreshold_ScrollView();
    menu->UpdateSentakusiCanvas(itemsub);
}

// ---- Doors, and what can be broken ----

static const Register<ShopEnterTrigger> door("ShopEnterTrigger", [](Fields<ShopEnterTrigger>& it) { it.field("Enter", &ShopEnterTrigger::Enter); });
static const Register<ShopDestroyTrigger, Health> showcase("ShopDestroyTrigger", [](Fields<ShopDestroyTrigger>& it) {
    it.field("Clerk", &ShopDestroyTrigger::Clerk);
});

void ShopEnterTrigger::onTriggerEnter(const Contact& visitor) {
    if (visitor.other && visitor.other->object()->tag() == "Player") Enter = true;
}
void ShopEnterTrigger::onTriggerLeave(const Contact& visitor) {
    if (visitor.other && visitor.other->object()->tag() == "Player") Enter = false;
}

void ShopDestroyTrigger::Damage(float, Vec3, Vec3, float, Ref<Object> attacker, Ref<Object>) {
    if (!enabled()) return;
    setEnabled(false);
    auto them = attacker ? attacker->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (!them) return;
    for (auto& clerk : Clerk) {
        auto who = clerk ? clerk->get<CharacterStatus>() : Ref<CharacterStatus>();
        if (!who) continue;
        if (auto mind = clerk->get<CharacterAI>()) mind->AttackerAdd(attacker);
        who->AddLike(them->ID, -100);
        if (auto town = TownScenery::here()) town->HumanConveniRunaway = true;
    }
}
