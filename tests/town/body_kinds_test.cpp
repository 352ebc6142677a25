#include "people/character_status.hpp"
#include "tests/test_world.hpp"
#include "town/body_kinds.hpp"

TEST(BodyKinds, AreReadFromNames) {
    struct { const char* name; int kind; bool boy, girl, child; } cases[] = {
        {"Boku_Body(Player", 0, true, false, false},
        {"MobMan_Uniform1(Clone)", 0, true, false, false},
        {"MobGirl_SeihukuA", 1, false, true, false},
        {"ChildGirl_Yukata", 2, false, false, true},
        {"BokuGirl", 0, true, true, false},
        {"2_Summer", 1, false, true, false},
        {"Body2_Summer", 1, false, false, false},
        {"nekoSitsuji", 3, false, false, false},
        {"NEKOSitsuji", 1, false, false, false},
    };
    TestWorld town;
    for (auto [name, kind, boy, girl, child] : cases) {
        auto body = makeObject(name);
        EXPECT_EQ(BodyKinds::GetCharaNum(body), kind) << name;
        EXPECT_EQ(BodyKinds::isBoy(body), boy) << name;
        EXPECT_EQ(BodyKinds::isGirl(body), girl) << name;
        EXPECT_EQ(BodyKinds::isChild(body), child) << name;
    }
}

TEST(BodyKinds, TheTownsSmallChildrenAreNoPupils) {
    TestWorld town;
    for (auto [id, child] : {std::pair{100, true}, {101, true}, {8, false}}) EXPECT_EQ(BodyKinds::isChild(copy(Resources::object("Cast/" + std::to_string(id)))), child) << id;
}

TEST(BodyKinds, TextBetweenMarkers) {
    struct { const char *text, *between; } cases[] = {
        {"a<b>c", "b"}, {"a<b", ""}, {"a>b<c", ""}, {"<>", ""}, {"", ""}, {"<b>c>", "b"},
    };
    for (auto [text, between] : cases) EXPECT_EQ(BodyKinds::GetBetweenString("<", ">", text), between) << text;
}
