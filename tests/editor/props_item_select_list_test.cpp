/*
 * Asks the item list what it offers for each place on the body or in the room, and looks every row
 * up by its number among the items that can be made. The number, the kind's name and the words
 * shown must agree.
 */
#include "core/localize.hpp"
#include "editor/made_item.hpp"
#include "editor/props_item_select_list.hpp"
#include "platform/registry.hpp"
#include "tests/test_world.hpp"

#include <set>

using Target = ItemParentType;
using Group = PropsType;

// What a child sees in the list can be made, has a name in every language, and stands there once.
TEST(PropsCatalogue, EverythingOfferedCanBeMade) {
    TestWorld town;
    town.make<Localize>("Localize");
    auto list = town.add<PropsItemSelectList>();
    // The counts are exact, so whoever adds or removes an item has to change them here as well.
    struct { Target target; size_t count; bool (MadeItem::*belongs)() const; } cases[] = {
        {Target::Head, 26, &MadeItem::isWorn},   {Target::WristL, 36, &MadeItem::isHeld}, {Target::WristR, 57, &MadeItem::isHeld},
        {Target::Table, 38, &MadeItem::isDish},  {Target::Props, 372, &MadeItem::isProp},
    };
    for (auto [target, count, belongs] : cases) {
        std::set<DeskObjType> kinds;
        auto rows = list->Offered(target, Group::All);
        EXPECT_EQ(rows.size(), count) << enumName(target);
        for (auto row : rows) {
            auto item = MadeItem::of(row->Num);
            ASSERT_TRUE(item) << row->Name;
            EXPECT_TRUE((item->*belongs)()) << row->Name;
            EXPECT_EQ(enumName(item->kind), row->Name);
            // Kinds are gathered for Props alone, because the left side is already true for the
            // other targets and insert is not reached.
            EXPECT_TRUE(target != Target::Props || kinds.insert(item->kind).second) << row->Name << " is there twice";
            for (auto language : {LanguageKey::English, LanguageKey::Japanese, LanguageKey::ChineseS}) {
                Localize::CurrentLanguageKey = language;
                // An underscore is taken as the sign of a bare name, such as Obj_Cube, where words
                // should stand.
                EXPECT_FALSE(Localize::Find(row->LocalizeDataType, row->Name).find('_') != std::string::npos) << row->Name;
            }
        }
    }
    Localize::CurrentLanguageKey = LanguageKey::English;
}

TEST(PropsCatalogue, GroupsShowOnlyTheirOwn) {
    TestWorld town;
    auto list = town.add<PropsItemSelectList>();
    size_t inGroups = 0;
    // All is left out because it would count everything a second time. An item in no group makes
    // the sum too small, one in two groups too large.
    for (auto& [name, group] : EnumNames<Group>::all())
        if (group != Group::All) inGroups += list->Offered(Target::Props, group).size();
    EXPECT_EQ(inGroups, list->Offered(Target::Props, Group::All).size());
    EXPECT_TRUE(list->Offered(Target::Props, Group::Hide).empty());
    EXPECT_TRUE(list->Offered(Target::Neck, Group::All).empty());

    list->itemSelectListProps = {{}, {"Obj_Cube", 10076}, {"Obj_Cone", 10079}};
    list->itemSelectListProps[1].isActive = false;
    auto rows = list->Offered(Target::Props, Group::All);
    ASSERT_EQ(rows.size(), 1u) << "neither rows without a name nor those put to sleep";
    EXPECT_EQ(rows[0]->Num, 10079);
}
