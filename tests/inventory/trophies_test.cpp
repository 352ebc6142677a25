/*
 * Checks trophies from two sides: the first three tests call the trophy table directly, and the
 * last three win lesson trophies, or fail to, by moving a player about. MissionClear returns true
 * and pays the prize for a new win, while MissionCheck asks whether a trophy is won. The list, the
 * banner and the saved file have to agree with the same table. In the lesson tests the clock, the
 * seat or the outfit decides whether being in the right place counts.
 */
#include "core/localize.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "inventory/trophy_triggers.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/ui/icons.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"

namespace {
struct Trophies : SmallTown {
    Ref<CharacterStatus> me;

    Trophies() : SmallTown("", "CharaPlayerGirl/vovuziItokoBody(Player") {
        // The status that worth() reads is the one TownPlayer points at, so a prize given to the
        // current player shows up in it.
        me = player->get<CharacterStatus>();
        TownPlayer::now().m_CharacterStatus = me;
        add<Localize>();
        for (auto page : {"Trophies", "TrophyBanner"}) copy(Resources::object(std::string("Interface/") + page));
        frames(2);
    }
    TrophyManager& table() { return *TrophyManager::Instance; }
    /// What the prizes change.
    std::array<float, 4> worth() const { return {static_cast<float>(me->Money), me->ArmStrength, me->LegStrength, static_cast<float>(me->Intelligence)}; }
};
}

TEST(Trophies, EachHasWordsAPictureAndAPrizeThatIsGivenOnce) {
    Trophies town;
    auto&    all = town.table().trophys;
    ASSERT_EQ(all.size(), EnumNames<TrophyID>::all().size() - 1) << "each but Reserved24 has a row";
    for (size_t i = 0; i < all.size(); i++) {
        // A copy, so what is compared below stays as it was before the win.
        auto        trophy = all[i];
        std::string id = enumName(trophy.tID);
        SCOPED_TRACE(id);
        // Reserved rows need no words, but they still go through the picture and prize checks.
        if (!id.starts_with("Reserved"))
            for (auto language : {LanguageKey::English, LanguageKey::Japanese, LanguageKey::ChineseS}) {
                Localize::CurrentLanguageKey = language;
                // A result equal to the key is taken to mean that no text was found for it.
                EXPECT_NE(Localize::FindKey(id), id);
                for (const char* words : {"Text", "Hint"}) EXPECT_NE(Localize::FindMessage(id + words), id + words);
            }
        EXPECT_FALSE(drawIcon(trophy.Picture, 32).solid.empty()) << trophy.Picture;

        auto before = town.worth();
        EXPECT_TRUE(town.table().MissionClear(trophy.tID));
        auto gain = town.worth();
        // With Gives at 2, kind 1 (ArmStrength) must rise by Amount and the other three by 0. A
        // Gives that matches no kind must leave all four as they were.
        for (size_t kind = 0; kind < gain.size(); kind++)
            EXPECT_NEAR(gain[kind] - before[kind], static_cast<size_t>(trophy.Gives) == kind + 1 ? trophy.Amount : 0, .01f);
        EXPECT_FALSE(town.table().MissionClear(trophy.tID));
        // Compared exactly, since a refused win must not touch the numbers and there is no
        // rounding to allow for.
        EXPECT_EQ(town.worth(), gain);
    }
}

TEST(Trophies, TheListShowsWhatIsWonAndWhatThereIsToWin) {
    Trophies town;
    auto&    all = town.table().trophys;
    auto     news = town.add<TrophyCheckMark>();
    auto     page = CanvasTrophyManager::Instance;
    town.frames(2);
    EXPECT_TRUE(news->object()->active()) << "there is a list that nobody has seen";
    EXPECT_FALSE(page->object()->active());

    // Rows are expected in table order, so the index of a trophy in the table is also the index of
    // its row. An id that is not in the table would give an index past the last row.
    auto place = [&](TrophyID id) { return std::ranges::find(all, id, &Trophy::tID) - all.begin(); };
    auto row = [&](TrophyID id) { return page->Rows->children()[static_cast<size_t>(place(id))]; };
    auto shows = [&](TrophyID id, const char* part) { return row(id)->find(part)->get<Text>()->text; };
    page->Show();
    EXPECT_EQ(page->Rows->children().size(), all.size());
    // A reserved trophy keeps a row that is merely hidden, which is why the counts match and the
    // indices do not shift.
    EXPECT_FALSE(row(TrophyID::Reserved21)->active());
    // Two kinds of unwon row: one hides its name behind question marks, the other shows its name
    // and a hint.
    EXPECT_EQ(shows(TrophyID::FindRizivZiva, "Name"), " ? ? ? ");
    EXPECT_EQ(shows(TrophyID::SitMySeat, "Name"), "My Very Own Seat");
    EXPECT_EQ(shows(TrophyID::SitMySeat, "About"), Localize::FindMessage("SitMySeatHint"));
    EXPECT_FALSE(row(TrophyID::SitMySeat)->find("Mark")->active());
    page->Close();
    EXPECT_FALSE(news->object()->active());

    auto banner = CanvasTrophyMessageManager::Instance;
    // The wins come two seconds apart. Two seconds after the second one the banner must be up with
    // the second name, and 1.2 seconds later it must be gone.
    town.table().MissionClear(TrophyID::SitMySeat);
    town.run(2);
    town.table().MissionClear(TrophyID::FindRizivZiva);
    town.run(2);
    EXPECT_TRUE(banner->object()->active());
    EXPECT_NE(banner->textMes->text.find(Localize::FindKey("FindRizivZiva")), std::string::npos);
    town.run(1.2f);
    EXPECT_FALSE(banner->object()->active());
    page->Show();
    EXPECT_TRUE(row(TrophyID::SitMySeat)->find("Mark")->active());
    EXPECT_EQ(shows(TrophyID::FindRizivZiva, "Name"), Localize::FindKey("FindRizivZiva"));
    // The text begins with the number won and has the total from position 4 on. If the total were
    // 50, the bar would stand at 2 / 50 = 0.04. The offsets hold while the number won has one
    // digit.
    EXPECT_EQ(page->Count->text.substr(0, 2), "2 ");
    EXPECT_NEAR(page->Level->fill, 2 / std::stof(page->Count->text.substr(4)), .001f) << "the bar fills with what is won";
}

TEST(Trophies, AreWonOnceAGame) {
    Trophies town;
    auto&    all = town.table().trophys;
    town.add<SettingManager>();
    town.table().MissionClear(TrophyID::Car230kmh);
    town.table().Save();
    all.resize(all.size() - 5);                        // an older game knew fewer
    // The flags are made wrong on purpose: row 0 is won and the others are not. Load has to take
    // the win from row 0 and give Car230kmh back.
    for (auto& trophy : all) trophy.Clear = false;
    all[0].Clear = true;
    town.table().Load();
    EXPECT_FALSE(all[0].Clear);
    EXPECT_TRUE(town.table().MissionCheck(TrophyID::Car230kmh));
    // The vehicles keep a flag of their own for this trophy, which loading has to set as well.
    EXPECT_TRUE(TownVehicles::now().TrophyCar230Clear);
    EXPECT_FALSE(town.table().MissionClear(TrophyID::Car230kmh));
    EXPECT_FALSE(town.table().MissionClear(TrophyID::Reserved24)) << "it has no row";
}

TEST(Trophies, LessonsCountForWhoeverSatThereBeforeTheyBegan) {
    TestWorld town("08:05");
    Scenes::load("Hollowmere");
    town.run(1);
    auto& player = TownPlayer::now();
    auto  seat = player.m_CharacterStatus->MySeat;
    player.m_CharacterController->SetPosition(seat->object()->position());
    town.run(.5f);
    player.m_Sit->SetSitObject(seat);
    ASSERT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sit));
    town.run(3);
    // Three seconds on the seat before the lesson win nothing.
    EXPECT_FALSE(TrophyManager::Instance->MissionCheck(TrophyID::Jugyou_Kokugo));
    // Seconds since midnight: 8 * 3600 + 41 * 60 = 31,260. The player is already seated when the
    // clock jumps, so the win cannot depend on the moment of sitting down.
    TownHours::now().GameTime = 31'260;                // 8:41
    EXPECT_TRUE(town.runUntil([] { return TrophyManager::Instance->MissionCheck(TrophyID::Jugyou_Kokugo); }, 30));
}

TEST(Trophies, LessonsCountForWhoeverSitsDownInThem) {
    TestWorld town("09:50");
    Scenes::load("Hollowmere");
    town.run(14);                                      // the classes come one after the other
    auto& school = *StudentManager::Instance;
    auto  sit = TownPlayer::now().m_Character->get<Sit>();
    // Sits for six seconds and gets up again, so that the next call starts from standing. A failed
    // ASSERT leaves only this lambda, and the test goes on.
    auto  sitsOn = [&](Ref<SitObject> seat) {
        ASSERT_TRUE(seat);
        TownPlayer::now().m_CharacterController->SetPosition(seat->object()->position());
        town.run(0.5f);
        sit->SetSitObject(seat);
        ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(sit));
        town.run(6);
        TownPlayer::now().m_CharacterController->TryStopAbility(sit);
        town.run(1.5f);
    };
    auto freeSeatNear = [](Vec3 teacher) {
        Ref<SitObject> nearest;
        auto away = [&](const Ref<SitObject>& seat) { return distance(seat->object()->position(), teacher); };
        // The null check comes first, so that the distance of an empty nearest is not asked for.
        // With no free seat the result stays null, which sitsOn reports.
        for (auto& seat : World::all<SitObject>())
            if (seat->CanSit() && (!nearest || away(seat) < away(nearest))) nearest = seat;
        return nearest;
    };
    // Becomes true once a seat found by the search is the player's own, and stays so because a
    // trophy stays won.
    bool own = false;
    for (auto [lesson, teacher] : {std::pair{TrophyID::Jugyou_Kokugo, school.Teacher_Kokugo}, {TrophyID::Jugyou_Eigo, school.Teacher_Eigo},
                                   {TrophyID::Jugyou_Kateika_Ankou, school.Teacher_Kateika}}) {
        auto seat = freeSeatNear(teacher->position());
        own |= seat == TownPlayer::now().m_CharacterStatus->MySeat;
        sitsOn(seat);
        EXPECT_TRUE(TrophyManager::Instance->MissionCheck(lesson)) << enumName(lesson);
        EXPECT_EQ(TrophyManager::Instance->MissionCheck(TrophyID::SitMySeat), own) << "only one's own seat counts as that";
    }
    sitsOn(TownPlayer::now().m_CharacterStatus->MySeat);
    EXPECT_TRUE(TrophyManager::Instance->MissionCheck(TrophyID::SitMySeat));
}

TEST(Trophies, SportsCountForWhoeverIsDressedForThem) {
    // The losing marathon cases each differ from the winning one in a single thing: the hour, the
    // clothes or the driving.
    struct { const char* clothes; TrophyID lesson; float hour; bool counts, drives = false; } cases[] = {
        {"vovuziItokoGymCloth(Player", TrophyID::Jugyou_Taiiku_Marathon, 9, true},   {"vovuziItokoGymCloth(Player", TrophyID::Jugyou_Taiiku_Marathon, 8, false},
        {"vovuziItokoBody(Player", TrophyID::Jugyou_Taiiku_Marathon, 9, false},      {"MobGirl_Hakutyou(Player", TrophyID::Jugyou_Taiiku_Ballet, 9, true},
        {"vovuziItoko_Mizugi(Player", TrophyID::Jugyou_Taiiku_Swim, 9, true},
        {"vovuziItokoGymCloth(Player", TrophyID::Jugyou_Taiiku_Marathon, 9, false, true},
    };
    for (auto& it : cases) {
        // A new town for each case, so that a win cannot carry over into the next.
        Trophies town;
        town.ground();
        town.at(it.hour * 3600);
        TownVehicles::now().DriveModeNow = it.drives;
        town.player->get<PersonLooks>()->look.outfit = std::string("CharaPlayerGirl/") + it.clothes;
        // Three units away, so the player starts outside the trigger and has to be moved into it.
        auto place = town.add<BoxCollider>("Lesson", town.player->position() + Right * 3);
        place->setTrigger(true);
        // Swimming is tried with a different trigger class from the other lessons. m_trophy is set
        // before the next frame runs.
        if (it.lesson == TrophyID::Jugyou_Taiiku_Swim) place->object()->add<TaiikuRunTrophyTrigger>()->m_trophy = it.lesson;
        else place->object()->add<TrophyTrigger>()->m_trophy = it.lesson;
        town.run(.2f);
        EXPECT_FALSE(town.table().MissionCheck(it.lesson));
        town.player->setPosition(place->object()->position());
        town.run(.3f);
        EXPECT_EQ(town.table().MissionCheck(it.lesson), it.counts) << it.clothes << it.hour;
    }
}
