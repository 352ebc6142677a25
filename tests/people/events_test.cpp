#include "inventory/item_sub.hpp"
#include "tests/people/person.hpp"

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
    for (int bite = 0; bite < 2; bite++) {
        auto food = thing(town, "Skewer", DeskObjType::Matsuri_Yakitori_Choco);
        who->SetDeleteItem(food->object());
        who->EatEnd();
        town.frames(2);
        EXPECT_FALSE(food);
    }
    EXPECT_EQ(who->isMood, -1);
}

TEST(Presents, LeaveTheHandAlsoAfterABouquet) {
    TestWorld town;
    auto      giver = somebody(5), friendly = somebody(6);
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

    auto cake = give("Cake", ItemType::Eat);
    friendly->DeleteGetItem();
    town.frames(2);
    EXPECT_FALSE(cake);
}
