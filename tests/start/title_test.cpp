/*
 * Plays the way from the title into the town and back by clicking the buttons a player clicks, and
 * checks what is carried across: the character made, money, likings, the day and the settings.
 * Each test begins on the title, after the start-up code has run. Scenes take time to arrive, so
 * comesTo has to succeed before anything in the next one is looked up. The managers reached
 * through Instance hold the state that the screens share, which makes the order of the clicks
 * matter.
 */
#include "looks/chara_make_tpc_manager.hpp"
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/camera_controller.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "shapes/person_objects.hpp"
#include "start/load_game_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "start/start_screens.hpp"
#include "start/title_manager.hpp"
#include "tests/test_world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

/// The game as a player finds it.
struct Title : testing::Test {
    TestWorld world;

    void SetUp() override {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        arriveAt("Title");
    }
    // Waits for the scene with a limit of 20, then gives it one more second to settle. Callers
    // assert on the result, because the objects they look up next are used without a check for
    // null.
    bool comesTo(const std::string& scene) {
        if (!world.runUntil([&] { return Scenes::isLoaded(scene); }, 20)) return false;
        world.run(1);
        return true;
    }
    void arriveAt(const std::string& scene) {
        Scenes::load(scene);
        world.frames(10);
    }
    // Leaves traces that must not survive the way back to the title. 75,000 seconds are 20:50,
    // late enough for the lamps, and standing where the park's music plays makes its track the
    // main one.
    void spendTheEveningInThePark() {
        TownHours::now().GameTime = 75'000;
        TownPlayer::now().m_Character->setPosition(World::find("ParkMusic")->position());
        TownCamera::now().m_CameraController->ImmediatePosition();
        world.run(3);
        EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::Yuenchi);
        EXPECT_GT(Surroundings::now().lamps, 0);
    }
    // Personality and mood are set first, so that the outcome does not hang on how she happens to
    // feel. Entry 8 of Likability is the one that AddLike(8, ...) fills in the test below.
    void sayAKindWordTo(CharacterStatus& her) {
        constexpr int chat = 6, first = 1;
        her.isPersonality = Personality::Futu;
        her.isMood = 5;
        int before = her.Likability[8];
        TownPlayer::now().m_CharacterStatus->GiveChara = her.object();
        TownTalk::now().ShowTalk();
        // Both choices go through the same field: 6 opens the chat, then 1 takes the first answer.
        // The two frames between let the menu take up one before the next overwrites it.
        for (int choice : {chat, first}) {
            TownTalk::now().ChoiceSentakusi = choice;
            world.frames(2);
        }
        EXPECT_GT(her.Likability[8], before);
    }
    static void press(const std::string& button) { World::find(button)->get<Button>()->click(); }
};

TEST_F(Title, ANewGameLeadsIntoTheTownAndContinueBackToIt) {
    EXPECT_FALSE(TitleManager::Instance->LoadButton->active());        // nobody has a game to go on with
    press("CanvasTitle/New");
    press("CanvasJoystick/Page/Paper/Stick");                          // which a first game asks for
    ASSERT_TRUE(comesTo("CharaMake"));                                 // somebody is made first
    press("CanvasMaker/Page/Paper/Wear/Outfits/Content/8");
    auto name = World::find("CanvasMaker/Page/Paper/Name")->get<TextField>();
    // The field is opened, filled and finished like one typed into, and the name is looked for
    // again on the girl in the town.
    name->onClick();
    name->text = "Mio";
    name->finish();
    press("CanvasMaker/Page/Paper/Close");
    ASSERT_TRUE(comesTo("Hollowmere"));
    EXPECT_TRUE(TownButtons::now().TouchRig_LookJoyStick->active());

    auto girl = World::first<CameraController>()->Character();
    ASSERT_TRUE(girl);
    EXPECT_TRUE(girl->active());
    EXPECT_EQ(girl->get<PersonLooks>()->look.outfit, "CharaPlayerGirl/MobGirl_Pajama01(Player");
    EXPECT_EQ(girl->get<CharacterStatus>()->Name, "Mio");
    EXPECT_EQ(girl->scene(), Scenes::find("Hollowmere"));              // she goes when the town does
    EXPECT_EQ(World::findTagged("Player").size(), 1u);                 // and no stand-in is left
    EXPECT_FALSE(LoadGameManager::Instance()->LoadFlag);

    girl->get<CharacterStatus>()->Money = 4321;
    world.run(9);                                                      // the last class arrives
    std::vector<int> friends;
    // Everybody gets a number of their own, 30 + ID, so number 5 gets 35. One common value would
    // hide likings that were mixed up between two people on loading.
    for (auto& person : World::all<CharacterStatus>())
        if (person->ID > 0 && person->ID != 8 && person->ID != 48) {
            person->AddLike(8, 30 + person->ID);
            friends.push_back(person->ID);
        }
    EXPECT_GT(friends.size(), 90u);
    TownHours::now().day = 3;
    SettingManager::Instance->HideAttackButton = true;
    // Saved before the evening in the park, so loading has to bring the morning back: the track
    // expected then is main_Morning and not the park's.
    SaveGameManager::Instance->Save(true);
    world.run(.5f);
    spendTheEveningInThePark();
    auto question = CanvasBackToTitle::Instance->object();
    TownMenus::now().m_CanvasGameSetting->find("Page/Paper/Buttons/Title")->get<Button>()->click();
    world.run(1);
    // The question alone must not leave yet: the town's menus are still there until Leave is
    // clicked.
    ASSERT_TRUE(question->active() && TownMenus::here());
    question->find("Page/Paper/Leave")->get<Button>()->click();
    ASSERT_TRUE(comesTo("Title"));
    EXPECT_FALSE(TownMenus::here());
    EXPECT_EQ(Surroundings::now().lamps, 0);                           // the night stays behind, too
    // A freshly made Surroundings is the yardstick, so the tint has to be back at its starting
    // value and not merely different from the night's.
    EXPECT_EQ(Surroundings::now().skyTint.r, Surroundings().skyTint.r);
    // The slot's text shows the money, so finding 4321 proves that the title has read the game
    // just saved.
    EXPECT_NE(TitleManager::Instance->SlotStatusText[0]->text.find("4321"), std::string::npos);
    ASSERT_TRUE(TitleManager::Instance->LoadButton->active());
    press("CanvasTitle/Load");
    ASSERT_TRUE(comesTo("Hollowmere"));
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, 4321);
    EXPECT_EQ(TownHours::now().day, 3);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::main_Morning);
    EXPECT_EQ(TownCamera::now().mainCamera->farPlane, 140);            // as the settings say
    EXPECT_FALSE(TownButtons::now().TouchRig_ButtonFire->active());
    world.run(9);
    // IDs were kept instead of references, since the town was left and loaded anew in between and
    // its people have to be fetched again.
    for (int id : friends) {
        auto person = SaveGameManager::Instance->GetCharacterStatusFromID(id, false);
        ASSERT_TRUE(person) << id;
        EXPECT_EQ(person->Likability[8], 30 + id) << person->name();
    }
    sayAKindWordTo(*SaveGameManager::Instance->GetCharacterStatusFromID(friends[0], false));
}

TEST_F(Title, BodiesThatCannotBeBuiltLeadBackToTheTitle) {
    // Bodies is found through the manager's object, so it has to go before the manager does. Both
    // are gone before New is clicked.
    CharaMakeTPCManager::Instance->object()->find("Bodies")->destroyNow();
    CharaMakeTPCManager::Instance->destroyNow();
    press("CanvasTitle/New");
    press("CanvasJoystick/Page/Paper/Slide");
    // Starts as false, so that an entry missing from the file fails the check as well.
    bool answered = false;
    TaggedFile::LoadIfThere(answered, "Started");
    EXPECT_TRUE(answered) << "or the next start asks again";
    ASSERT_TRUE(comesTo("CharaMake"));
    press("CanvasMaker/Page/Paper/Close");
    ASSERT_TRUE(world.runUntil([] { return Scenes::isLoaded("LoadGameLaunch"); }, 5));
    // Two seconds pass with nobody touching the dialog, and it must still be open. Only the
    // closing below opens the way to the title.
    world.run(2);
    auto dialog = CanvasSerihuLongManager::Instance;
    ASSERT_TRUE(dialog->active());                                     // stays until the player has read it
    dialog->object()->setActive(false);
    EXPECT_TRUE(world.runUntil([] { return Scenes::isLoaded("Title"); }, 5));
}

TEST_F(Title, ASlotIsChosenAndRemembered) {
    // Slot 1 counts as saved and slot 2 does not, so the Load button has to follow the slot chosen
    // and not whether there is a saved game at all.
    SettingManager::Instance->Saved[1] = true;
    TitleManager::Instance->SlotToggles[1]->set(true);
    EXPECT_EQ(SettingManager::Instance->Slot, 1);
    EXPECT_TRUE(TitleManager::Instance->LoadButton->active());
    TitleManager::Instance->SlotToggles[2]->set(true);
    EXPECT_FALSE(TitleManager::Instance->LoadButton->active());
}

TEST_F(Title, AWeakPhoneGetsFewerCars) {
    press("CanvasTitle/Settings");
    auto& settings = *SettingManager::Instance;
    auto  page = TitleManager::Instance->CanvasSystem;
    page->find("Page/Paper/Memory/Cars")->get<Button>()->click();
    auto window = TitleManager::Instance->CanvasMemorySaveSetting;
    ASSERT_TRUE(window->active());
    // The rows run from the strongest saving to none. Lot and Some differ in the patrol car alone,
    // Some and Little in the number of students alone, so a preset wired to its neighbour's values
    // is noticed.
    struct { const char* preset; bool saves, compact, minivan, patrol; StudentDensity students; } cases[] = {
        {"Lot", true, true, false, false, StudentDensity::VeryLittle},
        {"Some", true, true, false, true, StudentDensity::VeryLittle},
        {"Little", true, true, false, true, StudentDensity::Normal},
        {"Nothing", false, true, true, true, StudentDensity::Max},
    };
    for (auto& it : cases) {
        // All presets work on the same settings, one after another, so each has to overwrite what
        // the one before has left.
        window->find(std::string("Page/Paper/Presets/") + it.preset)->get<Button>()->click();
        EXPECT_EQ(settings.MemorySave, it.saves) << it.preset;
        EXPECT_EQ(settings.LoadCar_CompactMyCar, it.compact) << it.preset;
        EXPECT_EQ(settings.LoadCar_MinivanPatrol, it.minivan) << it.preset;
        EXPECT_EQ(settings.LoadCar_PatoCar, it.patrol) << it.preset;
        EXPECT_EQ(settings.NumberOfStudents, it.students) << it.preset;
    }
    // The click switches the ambulance off and stores that. The field is then set the other way in
    // memory alone, so it can be false at the end just if the stored choice was read back.
    window->find("Page/Paper/Vehicles/Ambulance")->get<Toggle>()->onClick();
    settings.LoadCar_Kyukyusya = true;
    EXPECT_TRUE(settings.LoadMemorySaveModelSetting());
    EXPECT_FALSE(settings.LoadCar_Kyukyusya);          // as it was chosen, in the next run too
}
