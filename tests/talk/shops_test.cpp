#include "characters/character_status.hpp"
#include "core/localize.hpp"
#include "core/system_manager.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "platform/physics.hpp"
#include "player/generic_action.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/sit.hpp"
#include "player/sit_object.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/shopping_trigger.hpp"
#include "tests/test_world.hpp"

namespace {
Ref<Object> counter(const char* name) {
    auto here = World::find("Counters")->find(name);
    return here ? here : World::find("Tables")->find(name);
}

/// The town before lunch, with the player at one of its counters.
struct Shopping {
    TestWorld          town;
    Ref<SystemManager> game;
    Ref<CharacterStatus> me;

    explicit Shopping(const char* shop, float hour = 11) {
        Scenes::load("Hollowmere");
        town.run(.5f);
        game = SystemManager::Instance;
        game->GameTime = hour * 3600;
        town.run(20);
        me = game->m_CharacterStatus;
        me->Money = 10'000;
        standAt(counter(shop)->position() - Up * .8f);
    }
    void standAt(Vec3 at) {
        game->m_Character->get<RigidbodyCharacterController>()->SetPosition(at);
        town.run(1);
    }
    bool open() const { return Time::scale() == 0 && ShoppingSentakuManager::Instance->object()->active(); }
    void buy(int option) {
        game->m_ShoppingTrigger->ShoppingCanvasShow();
        town.frames(1);
        ASSERT_TRUE(open());
        game->ChoiceSentakusi = option;
        town.frames(2);
        EXPECT_FALSE(open());
        EXPECT_EQ(Time::scale(), 1);
    }
};
}

TEST(Shops, AreAllServedInTheMorning) {
    Shopping street("Convenience store");
    for (const char* folder : {"Counters", "Tables"})
        for (auto& place : World::find(folder)->children()) {
            auto shop = place->get<ShoppingTrigger>();
            auto table = place->get<CafeOrder>();
            auto& goods = table ? table->itemsub : shop->itemsub;
            EXPECT_TRUE(shop->ShopCharacter) << place->name();
            EXPECT_TRUE(shop->IsServed()) << place->name();
            auto clerk = shop->ShopCharacter->get<ChatEvent>();
            EXPECT_TRUE(clerk->ShopMember && clerk->str_Thankyou != "" && clerk->DefaultAisatu != "") << place->name();
            EXPECT_GT(goods.size(), 2) << place->name();
            EXPECT_LE(goods.size(), 12) << place->name() << ": the page has twelve tiles";
            for (auto& good : goods) EXPECT_NE(Localize::FindKey(good->Name), "") << good->name();
        }
}

TEST(Shops, HandOverFirstAndArePaidThen) {
    Shopping store("Convenience store");
    ASSERT_TRUE(store.game->m_ShoppingTrigger);
    int had = store.me->items.size();
    store.buy(1);
    EXPECT_EQ(store.me->items.size(), had + 1);
    EXPECT_EQ(store.me->Money, 10'000 - 110);

    store.buy(0);                                          // only looking
    EXPECT_EQ(store.me->Money, 10'000 - 110);

    store.me->Money = 109;
    store.buy(1);
    EXPECT_EQ(store.me->items.size(), had + 1) << "bought without money";
    EXPECT_EQ(store.me->Money, 109);

    store.me->Money = 10'000;
    for (int i = store.me->items.size(); i < 12; i++) store.buy(1);
    EXPECT_EQ(store.me->items.size(), 10);
    EXPECT_EQ(store.me->Money, 10'000 - 110 * (9 - had)) << "paid for what found no room";

    auto clerk = store.game->m_ShoppingTrigger->ShopCharacter;
    clerk->setActive(false);
    store.town.run(.5f);
    EXPECT_FALSE(store.game->m_ShoppingTrigger) << "nobody serves";
}

TEST(Shops, ServeWhoSitsAtATable) {
    Shopping cafe("Café");
    auto table = counter("Café")->get<CafeOrder>();
    table->OrderStart();
    cafe.town.frames(1);
    EXPECT_FALSE(cafe.open()) << "standing";

    Ref<SitObject> seat;
    float nearest = 100;
    for (auto& one : World::all<SitObject>()) {
        Vec3 way = one->object()->position() - table->object()->position();
        if (one->CanSit() && dot(way, way) < nearest) nearest = dot(way, way), seat = one;
    }
    ASSERT_TRUE(seat);
    cafe.standAt(seat->object()->position() + Up * .1f);
    auto sit = cafe.game->m_Character->get<Sit>();
    sit->m_SitObject = seat;
    sit->StartAbility();
    cafe.town.run(3);
    ASSERT_TRUE(sit->IsActive());
    ASSERT_TRUE(cafe.game->m_ShoppingTrigger);
    cafe.buy(1);
    EXPECT_EQ(cafe.me->Money, 10'000 - 480);
    auto dish = seat->object()->inChildren<EatTrigger>(true);
    ASSERT_TRUE(dish) << "nothing on the table";
    auto action = cafe.game->m_Character->get<GenericAction>();
    EXPECT_EQ(action->type, GenericActionType::EatFork);
    EXPECT_EQ(action->DisableObject, dish->object());
    action->StartAbility();
    cafe.town.run(1);
    EXPECT_TRUE(action->IsActive());
}
