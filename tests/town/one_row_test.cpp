/*
 * Appends single rows to the content tables and checks what the running game makes of them: a hat,
 * a drink, a setting, two motions on keys, and five faulty rows that must stop the start. In these
 * tests a TestWorld comes first, then OwnContent, then the rows, and only after that is anything
 * loaded or shown that depends on them. A row added later could miss the moment at which its table
 * is read. Most checks go through what a player would notice, such as an object in the hand, a
 * label or a motion.
 */
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/whole_text.hpp"
#include "save/chosen.hpp"
#include "save/setting_manager.hpp"
#include "tests/own_content.hpp"
#include "tests/test_world.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

// Append mode puts the row behind those already there, so the table has to end with a line break
// or the new row would run on from the last one. The stream is a temporary that closes at the end
// of the statement, so the text is written out before the caller goes on.
static void addRow(const char* table, const std::string& row) { std::ofstream(std::filesystem::path(CONTENT_FOLDER) / table, std::ios::app) << row << '\n'; }

TEST(OneRow, MakesAHatThatPeopleWear) {
    TestWorld  town;
    OwnContent content;
    // Cells are parted by tabs. The 34 is the number by which the two checks below ask for the
    // hat, first as an index into the names and then as the argument of ChangeHairAcce.
    addRow("looks/wardrobe.tsv", "hair accessory\t34\tObj/PaperCrown\tPaper crown");
    // One call may add several lines: the inner line break parts the two, and addRow supplies the
    // last one.
    addRow("things/wear.txt", "thing Obj/PaperCrown\nuse Obj/Crown2 0 0 0");
    EXPECT_EQ(LookData::HairAcceNames[34], "Paper crown");
    auto girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    EXPECT_TRUE(Dressing::ChangeHairAcce(girl, 34));
    auto worn = girl->inChildren<HairAcceScript>();
    ASSERT_TRUE(worn);
    // The position is taken into the head bone's own space, so the result does not depend on where
    // the girl stands or which way she faces.
    EXPECT_GT(girl->get<Animator>()->bone(Bone::Head)->toLocal(worn->object()->position()).y, .1f) << "on the head, not inside";
}

TEST(OneRow, MakesADrinkThatDoesSomething) {
    TestWorld  town;
    OwnContent content;
    // The last cell, RecoverUp, is the effect that the wait for TimeCharmRecoverUp looks for
    // further down.
    addRow("things/goods.tsv", "LuckySoda\tkind:ColaCan\tDrink\t200\t5\t18000\tDrink\tRecoverUp");
    addRow("Text/LocalizeWord.tsv", "LuckySoda\tLucky soda\tラッキーソーダ\t幸运汽水");
    Scenes::load("Hollowmere");
    town.run(1);
    auto& me = *TownPlayer::now().m_CharacterStatus;
    // Emptied first, so that the soda is the one thing she carries when the list opens.
    me.items.clear();
    me.items.add(ItemManager::Instance->Named({"LuckySoda"})[0]);
    ItemListManager::Instance->ShowCharacterItem(ItemAction::Use, true);
    // The choice is written straight into the field instead of being clicked; the frames that
    // follow give the game time to act on it.
    TownTalk::now().ChoiceSentakusi = 1;
    // Looks below the hand afresh at each call, so the same test serves for the can appearing and
    // for it vanishing.
    auto held = [&] { return bool(me.HandRtrm->inChildren<ItemSub>()); };
    town.frames(3);
    EXPECT_TRUE(held());
    // The order of the checks matters. The can must have been seen in the hand before, or the wait
    // for an empty hand would succeed at once without anything having been drunk.
    EXPECT_TRUE(town.runUntil([&] { return me.TimeCharmRecoverUp > 0; }, 10));
    EXPECT_TRUE(town.runUntil([&] { return !held(); }, 3)) << "the can is empty";
}

struct WrongRow {
    const char *table, *row, *reason;
    // GoogleTest finds this function by its name and prints the reason for a failed case, where it
    // would otherwise show the raw contents of the struct.
    friend void PrintTo(const WrongRow& it, std::ostream* out) { *out << it.reason; }
};
class OneWrongRow : public testing::TestWithParam<WrongRow> {};

TEST_P(OneWrongRow, StopsTheStartWithFileRowAndReason) {
    auto& [table, row, reason] = GetParam();
    TestWorld  town;
    OwnContent content;
    addRow(table, row);
    auto start = Scenes::load("Hollowmere");
    // The result of the wait is not needed: if no failure comes in time, the text stays empty,
    // both searches below find nothing and the test fails there.
    town.runUntil([&] { return !start->failure().empty(); }, 10);
    // For the first case the message must contain "looks/wardrobe.tsv:" with the colon right
    // behind the path, and also "twice". Both parts are made std::string because the elements of a
    // braced list in such a loop must share one type.
    for (auto part : {table + std::string(":"), std::string(reason)}) EXPECT_NE(start->failure().find(part), std::string::npos) << start->failure();
}
// In the last four cases the reason is a piece of the row itself, so the message has to quote the
// cell at fault. A new case needs a word that would not turn up in the message for some other
// mistake.
INSTANTIATE_TEST_SUITE_P(, OneWrongRow, testing::Values(
    WrongRow{"looks/wardrobe.tsv", "hair accessory\t1\tObj/Crown2\tPaper crown", "twice"},
    WrongRow{"looks/wardrobe.tsv", "hair accessory\t34\tObj/Crown99\tPaper crown", "Obj/Crown99"},
    WrongRow{"things/goods.tsv", "LuckySoda\tObj/LuckySoda\tDrink\t200\t5\t\tDrink\t", "Obj/LuckySoda"},
    WrongRow{"things/trophies.tsv", "Sandwich\thidden\tno such icon\t\t\t", "no such icon"},
    WrongRow{"town/counters.tsv", "Stall\t0 0 0\t\tOnigiri|LuckySoda", "LuckySoda"}));

TEST(OneRow, MakesASettingThatLasts) {
    TestWorld  town;
    OwnContent content;
    addRow("interface/settings/play.tsv", "FastSwings\tSwings go faster\t1");
    addRow("interface/settings/people-steps.tsv", "Patience\tPatience\t0|9\t3\ts\t\t6");
    // Stands for a fresh start of the game: the old manager goes at once, a new one takes its
    // place, and only then is the page copied. On the first call there may be no manager yet,
    // hence the check.
    auto showPage = [&] {
        if (SettingManager::Instance) SettingManager::Instance->object()->destroyNow();
        town.make<SettingManager>("SettingManager");
        return copy(Resources::object("Interface/SystemSettings"));
    };
    auto page = showPage();
    auto swings = page->find("Page/Paper/Play/Rows/Content/FastSwings");
    ASSERT_TRUE(swings);
    EXPECT_EQ(swings->find("Text")->get<Text>()->text, "Swings go faster");
    EXPECT_TRUE(swings->find("Switch")->get<Toggle>()->isOn());
    // The switch was just seen to be on, so one click must turn the setting off.
    swings->find("Switch")->get<Toggle>()->onClick();
    EXPECT_FALSE(chosen("FastSwings"));
    page->find("Page/Paper/People/Rows/Content/Patience/Steps/More")->get<Button>()->click();
    EXPECT_EQ(chosen("Patience"), 9);

    // Both values are set to something other than what was last chosen, on and 6 instead of off
    // and 9. The new page can then show off and "9s" only if the choices were kept somewhere
    // outside these two values.
    chosen("FastSwings") = 1;                          // as before the game was closed
    chosen("Patience") = 6;
    page->destroyNow();
    page = showPage();
    EXPECT_FALSE(page->find("Page/Paper/Play/Rows/Content/FastSwings/Switch")->get<Toggle>()->isOn());
    EXPECT_EQ(page->find("Page/Paper/People/Rows/Content/Patience/Steps/Text")->get<Text>()->text, "9s");
}

/// It begins where one stands, and ends as soon as one walks.
TEST(OneRow, PutsAMotionOnAKey) {
    TestWorld  town;
    OwnContent content;
    addRow("interface/keys.txt", "N Cheer\n8 Wave");
    auto bodies = std::filesystem::path(CONTENT_FOLDER) / "people/body.json";
    std::string text = wholeText(bodies), before = "\"PlayerInput\",";
    // Puts the two motions in front of the "PlayerInput" entry and writes that entry back behind
    // them. Their m_InputName must match the names given to N and 8 in the key table. Should the
    // entry not be found, replace throws std::out_of_range and the test fails here.
    text.replace(text.find(before), before.size(), R"({ "+Generic": { "m_InputName": "Cheer", "m_BaseStateName": "banzai" } }, { "+Generic": { "m_InputName": "Wave", "m_UpperBodyStateName": "live_wave" } }, )" + before);
    OwnContent::write("people/body.json", text);
    Scenes::load("Hollowmere");
    town.run(3);
    auto&  player = *TownPlayer::now().m_Character->get<Animator>();
    auto   cheers = [&] { return player.is("banzai"); };
    // The world runs while the key is down, and no time passes after it is let go. Checks made
    // right after a tap therefore see the state at the end of the press.
    auto   tap = [&](const char* key, float seconds) {
        TouchControls::keyDown(key);
        town.run(seconds);
        TouchControls::keyUp(key);
    };
    tap("N", .5f);
    EXPECT_TRUE(cheers());
    town.run(3);
    EXPECT_FALSE(cheers()) << "once";
    // Cheers a second time, since the first has run out by now and walking could not cut it short.
    tap("N", .5f);
    tap("W", .5f);
    EXPECT_FALSE(cheers());
    // Height is left out, so a fall or a step up does not count as walking.
    auto walks = [&] { return length(flat(TownPlayer::now().m_CharacterController->m_Velocity)) > .5f; };
    EXPECT_TRUE(walks());

    // W stays down to the end of the test, so both checks below find her walking, during the wave
    // and after it.
    TouchControls::keyDown("W");
    tap("8", 1);
    EXPECT_TRUE(walks() && player.is("live_wave", Animator::UpperBody)) << "arms leave the legs free";
    town.run(2);
    EXPECT_TRUE(walks() && !player.is("live_wave", Animator::UpperBody));
}
