/*
 * Checks what becomes of things that are eaten or given away. Each test puts items into a fresh
 * test world, places them in a character's hand and directly calls the method that ends the
 * action, such as EatEnd or GiveEnd. A few frames then pass before it asks whether the item still
 * exists, since a reference to a destroyed item turns false.
 */
#include "inventory/item_sub.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "talk/eat_trigger.hpp"
#include "tests/people/person.hpp"
#include "tests/talk/speech.hpp"

#include <set>

namespace {
Ref<ItemSub> thing(TestWorld& town, const char* name, DeskObjType kind = DeskObjType::None) {
    auto made = town.add<ItemSub>(name);
    made->objType = kind;
    return made;
}
}

TEST(Meals, AreJudgedOnce) {
    TestWorld town;
    auto      who = somebody(5);
    // Each round needs a new item, as the one before is gone by its end. The mood is read after
    // both meals, so -1 is the result of two bad skewers together.
    for (int bite = 0; bite < 2; bite++) {
        auto food = thing(town, "Skewer", DeskObjType::Matsuri_Yakitori_Choco);
        who->SetDeleteItem(food->object());
        who->EatEnd();
        town.frames(2);
        EXPECT_FALSE(food);
    }
    EXPECT_EQ(who->isMood, -1);
}

TEST(Meals, ArePraisedIfTheyTasteWell) {
    Speech town;
    town.town.add<ChatManager>();
    for (auto& [food, good] : {std::pair{DeskObjType::Matsuri_Yakitori_Choco, false}, {DeskObjType::Onigiri, true}}) {
        auto who = town.speaker("Guest");
        auto voice = who->add<ChatEvent>();
        auto& status = *who->get<CharacterStatus>();
        status.m_ChatEvent = voice;
        status.SetDeleteItem(thing(town.town, "Food", food)->object());
        status.OnEatChat();
        town.town.frames(1);
        std::set<std::string> praise;
        // One call yields one line, so forty calls gather the lines that may come. The set matches
        // whole strings, and the added bar gives them the form in which said() returns a single
        // remark.
        for (int i = 0; i < 40; i++) praise.insert(ChatManager::GetEatGood(status.Sex) + "|");
        EXPECT_EQ(praise.contains(town.said(who)), good) << town.said(who);
    }
}

TEST(Presents, LeaveTheHandAlsoAfterABouquet) {
    TestWorld town;
    auto      giver = somebody(5), friendly = somebody(6);
    // The type is set through the giver's hand before GiveEnd acts on it. GiveItem is read again
    // afterwards, so the caller holds the very item that changed hands.
    auto      give = [&](const char* name, ItemType type) {
        giver->GiveChara = friendly->object();
        giver->GiveItem = thing(town, name);
        giver->GiveItem->type = type;
        giver->GiveEnd();
        return giver->GiveItem;
    };
    auto flowers = give("Tulips", ItemType::Bouquet);
    EXPECT_EQ(friendly->GiveItem, flowers);
    friendly->GiveChara = giver->object();
    friendly->GiveEnd();                               // hands over money
    EXPECT_FALSE(giver->Bouquet) << "a present is not given back";
    town.run(61);
    EXPECT_FALSE(flowers) << "withered";

    // The bun is given first and the cake follows without a frame between, so the cake must push
    // the bun out of the same hand.
    auto bun = give("Bun", ItemType::Eat), cake = give("Cake", ItemType::Eat);
    town.frames(2);
    EXPECT_FALSE(bun) << "a hand holds one present";
    EXPECT_TRUE(cake);
    friendly->DeleteGetItem();
    town.frames(2);
    EXPECT_FALSE(cake);
}

TEST(Meals, AreEatenWithWhatLayBesideThem) {
    TestWorld town;
    auto      dish = town.add<EatTrigger>("Noodles");
    auto      chopsticks = dish->HashiSpoonFork = makeObject("Chopsticks", dish->object());
    dish->Begin();
    EXPECT_FALSE(chopsticks->active()) << "they are in a hand";
}
