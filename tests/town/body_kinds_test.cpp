/*
 * Puts real bodies from the town's resources before BodyKinds under one meaningless name, so that
 * only what they are made of can give the answer, and checks how it cuts text out between two
 * markers.
 */
#include "people/character_status.hpp"
#include "tests/test_world.hpp"
#include "town/body_kinds.hpp"

TEST(BodyKinds, AreToldByTheBodyWhateverItIsCalled) {
    // The number and the three answers are separate things: the baby and the bear have number 1
    // like the girls, yet are neither boy, girl nor child.
    struct { const char* path; int kind; bool boy, girl, child; } cases[] = {
        {"CharaPlayerBoy/Boku_Uniform1(Player", 0, true, false, false},
        {"CharaPlayerGirl/vovuziItokoBody(Player", 1, false, true, false},
        {"CharaPlayerChildGirl/GirlChild1_Dress(Player", 2, false, false, true},
        {"Character/nekoSituji(Player", 3, false, false, false},
        {"CharaPlayerBoy/BabyBody1(Player", 1, false, false, false},
        {"Enemy/TeddyBearSS_Evil", 1, false, false, false},
        {"Cast/2", 0, true, false, false},                     // Haruto, a pupil
        {"Cast/8", 1, false, true, false},
        {"Cast/100", 2, false, false, true},
    };
    TestWorld town;
    for (auto [path, kind, boy, girl, child] : cases) {
        auto body = copy(Resources::object(path));
        // Renamed before the first question, so that the name in the path cannot help.
        body->setName("Somebody");
        EXPECT_EQ(BodyKinds::GetCharaNum(body), kind) << path;
        EXPECT_EQ(BodyKinds::isBoy(body), boy) << path;
        EXPECT_EQ(BodyKinds::isGirl(body), girl) << path;
        EXPECT_EQ(BodyKinds::isChild(body), child) << path;
    }
}

// The end is looked for after the beginning, so "a>b<c" gives nothing, and the first end counts,
// so "<b>c>" gives "b". A missing marker gives an empty text, just as "<>" does.
TEST(BodyKinds, TextBetweenMarkers) {
    struct { const char *text, *between; } cases[] = {
        {"a<b>c", "b"}, {"a<b", ""}, {"a>b<c", ""}, {"<>", ""}, {"", ""}, {"<b>c>", "b"},
    };
    for (auto [text, between] : cases) EXPECT_EQ(BodyKinds::GetBetweenString("<", ">", text), between) << text;
}
