/*
 * Checks that what a player sets is still there after the game is started again. A start is played
 * either by nextStart, which replaces the SettingManager within the same process, or by a forked
 * game whose memory is lost when it ends. Many settings are static, so the tests spoil them before
 * a restart to prove that the value comes from the disk, and put them back afterwards. The tests
 * cover single values, the account, damaged and early files, weak devices, locks and jobs, then
 * whole settings pages and the look of the town.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/look_data.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "people/body/yure_manager.hpp"
#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/named_call.hpp"
#include "platform/ui/touch_controls.hpp"
#include "save/chosen.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/test_world.hpp"
#include "tests/town/resting_town.hpp"
#include "town/picture_quality.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/resolution_manager.hpp"
#include "ui/setting_controls.hpp"
#include "ui/toggle_setting.hpp"

#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
const char* const File = "SystemSave.txt";

// Throws the present manager away at once and makes a new one, which reads the files again. The
// four texts are static and would survive the old manager, so they are blanked first. Other static
// settings keep their values, and a test has to spoil those itself.
Ref<SettingManager> nextStart(TestWorld& town) {
    if (SettingManager::Instance) SettingManager::Instance->object()->destroyNow();
    SettingManager::yuaidhi = SettingManager::pasu = SettingManager::opnyuaidhi = SettingManager::handlename = "";
    return town.make<SettingManager>("SettingManager");
}

// Its switches leave nothing in this one but what lies on the disk.
void inAGameOfItsOwn(const std::function<void()>& play) {
    pid_t game = fork();
    if (game == 0) {
        play();
        _exit(testing::Test::HasFailure());
    }
    // Starts as a failure: if the fork did not succeed, waitpid leaves it untouched and the check
    // below reports it.
    int state = 1;
    waitpid(game, &state, 0);
    EXPECT_EQ(state, 0) << "the other game failed";
}

// Searches the raw text of the file, so a value is found under whatever tag it stands.
bool isInFile(const std::string& text) { return TaggedFile::LoadRaw(File).find(text) != std::string::npos; }
}

TEST(Settings, AreAsThePlayerLeftThem) {
    TestWorld town;
    auto      settings = nextStart(town);
    EXPECT_TRUE(settings->LipSync);
    settings->LipSync = false;
    settings->NumberOfStudents = StudentDensity::Few;
    SaveGameManager::CameraSpeedX = .3f;
    settings->CharaOutline = true;
    settings->SmoothCameraTurn = .09f;
    settings->handlename = "Mio";
    // Turned round from whatever they are, so the stored value differs from the one at the start.
    CanvasCharaEditManager::PropsSelectEffectLoop = !CanvasCharaEditManager::PropsSelectEffectLoop;
    CanvasCharaEditManager::PropsSelectEffectShow = !CanvasCharaEditManager::PropsSelectEffectShow;
    auto marks = std::pair(CanvasCharaEditManager::PropsSelectEffectLoop, CanvasCharaEditManager::PropsSelectEffectShow);
    settings->SaveSystem(true);
    settings->CharaOutline = false;
    // The second save is made with another slot and a changed outline. The slot must be stored as
    // 2, but the outline has to stay true as in the first save.
    settings->Slot = 2;
    settings->SaveSystem(false);                       // a slot was chosen: the outline stays as it is stored

    // Away from the stored values again, as these are static and nextStart does not reset them.
    SaveGameManager::CameraSpeedX = .14f;
    CanvasCharaEditManager::PropsSelectEffectLoop = !marks.first;
    CanvasCharaEditManager::PropsSelectEffectShow = !marks.second;
    settings = nextStart(town);
    EXPECT_EQ(settings->SmoothCameraTurn, .09f);
    // Compares and blanks in one step, so the name does not pass into later tests.
    EXPECT_EQ(std::exchange(settings->handlename, ""), "Mio");
    EXPECT_EQ(std::pair(CanvasCharaEditManager::PropsSelectEffectLoop, CanvasCharaEditManager::PropsSelectEffectShow), marks);
    EXPECT_FALSE(settings->LipSync);
    EXPECT_EQ(settings->NumberOfStudents, StudentDensity::Few);
    EXPECT_EQ(SaveGameManager::CameraSpeedX, .3f);
    EXPECT_TRUE(settings->CharaOutline);
    EXPECT_EQ(settings->GetKeyOption(4), "_Chara4_Slot2");
    SaveGameManager::CameraSpeedX = .14f;
}

TEST(Settings, KeepTheAccountOutOfTheFile) {
    TestWorld town;
    {
        // A file as an early version wrote it, with the account in readable text beside the other
        // settings.
        TaggedFileWriter early(File);
        early.Write("open sesame", "pasu");
        early.Write("private-17", "yuaidhi");
        early.Write("public-17", "opnyuaidhi");
        early.Save();
    }
    auto settings = nextStart(town);
    EXPECT_EQ(settings->pasu, "open sesame");
    EXPECT_EQ(settings->yuaidhi, "private-17");
    // The next save has to take the two private texts out of the file, while the public one stays.
    settings->SaveSystem(false);
    EXPECT_TRUE(isInFile("public-17"));
    EXPECT_FALSE(isInFile("open sesame"));

    // With the file rid of them and the static texts blank, the account can come back only from
    // the place where secrets are kept.
    SettingManager::yuaidhi = SettingManager::pasu = "";
    secrets::startWith(false);
    settings = nextStart(town);
    EXPECT_EQ(settings->yuaidhi + settings->pasu, "private-17open sesame");

    // Blank texts have to be stored as well. If they were taken for nothing to save, the old
    // account would return at the next start.
    settings->yuaidhi = settings->pasu = "";           // logged out, and so it stays
    settings->SaveSystem(false);
    secrets::startWith(false);
    settings = nextStart(town);
    EXPECT_EQ(settings->yuaidhi + settings->pasu, "");
}

// The account is in an early version's file, and there is no room to take it out.
TEST(Settings, LoggingOutLastsEvenIfTheStartMetAFullDisk) {
    TestWorld town;
    {
        TaggedFileWriter early(File);
        early.Write("open sesame", "pasu");
        early.Write("private-17", "yuaidhi");
        early.Save();
    }
    // Writing past the size limit would otherwise end the process with this signal. Ignored, it
    // becomes an ordinary write error that the game has to cope with.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // No file may grow beyond one byte. The hard limit stays as it was, so the soft one can be
    // raised again.
    rlimit full{1, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    auto settings = nextStart(town);
    // Lifted right after the start, so just the start meets the full disk. The account must be
    // known all the same, read from the early file.
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(settings->yuaidhi + settings->pasu, "private-17open sesame");

    settings->yuaidhi = settings->pasu = "";
    // This save has room again. It must remove the account from the file which the start could not
    // clean, or the next start would take it from there once more.
    settings->SaveSystem(false);
    EXPECT_FALSE(isInFile("open sesame"));
    secrets::startWith(false);
    settings = nextStart(town);
    EXPECT_EQ(settings->yuaidhi + settings->pasu, "");
}

TEST(Settings, OneThatDoesNotReadCostsOnlyItself) {
    TestWorld town;
    {
        TaggedFileWriter file(File);
        // A text where a switch is expected. Shadow keeps its default, and Blush beside it is
        // still read.
        file.Write("much", "Shadow");
        file.Write(false, "Blush");
        // Lists of unequal length: three numbers but two titles. The lists are cut to two, so that
        // one index fits them together.
        file.WriteList(std::vector<int64_t>{1, 2, 3}, "PropsBookMarkNum");
        for (auto* tag : {"PropsBookMarkTitle", "PropsBookMarkAuthor"})
            file.WriteList(std::vector<std::string>{"Castle", "Pond"}, tag);
        file.WriteList(std::vector<bool>{true, true, true}, "PropsBookMarkEditable");
        file.WriteList(std::vector<int16_t>{5, 6, 7}, "PropsBookMarkPropsCnt");
        file.Save();
    }
    auto settings = nextStart(town);
    EXPECT_TRUE(settings->Shadow);
    EXPECT_FALSE(settings->Blush);
    EXPECT_EQ(CanvasCharaEditManager::PropsBookMarkNum.size(), 2);     // no bookmark without a title
    EXPECT_EQ(CanvasCharaEditManager::PropsBookMarkPropsCnt.size(), 2);
    // The list is static and would show its bookmarks in later tests.
    CanvasCharaEditManager::PropsBookMarkNum.clear();
}

TEST(Settings, OfTheFirstVersionsEachHadAFileOfItsOwn) {
    TestWorld town;
    // Some of these names carry the slot and some do not; both kinds have to be found.
    TaggedFile::Save(210.f, "DisplayDistance_Slot0");
    TaggedFile::Save(StudentDensity::Few, "NumberOfStudents_Slot0");
    TaggedFile::Save(false, "WeaponColorChange_Slot0");
    TaggedFile::Save(false, "LipSync");
    TaggedFile::Save("much", "SmoothCamera");          // a damaged one costs itself
    auto settings = nextStart(town);
    EXPECT_EQ(PictureQuality::DisplayDistance, 210);
    EXPECT_EQ(settings->NumberOfStudents, StudentDensity::Few);
    EXPECT_FALSE(settings->LipSync);
    EXPECT_FALSE(settings->SmoothCamera);
    // The old false for this one is not taken over.
    EXPECT_TRUE(SaveGameManager::WeaponColorChange);
    PictureQuality::DisplayDistance = 140;
}

TEST(Settings, ThePlayerHearsOfADamagedFile) {
    struct { const char* what; std::function<void()> damage; const char* told; } cases[] = {
        {"with a copy", [] { resize_file(files::folder() / File, 20); }, "all is as it was saved on "},
        {"without one", [] { files::write(File, files::read(File) + "rubbish"); }, "Part of it could not be read."},
    };
    for (auto& [what, damage, told] : cases) {
        TestWorld town;
        auto      settings = nextStart(town);
        settings->LipSync = false;
        settings->SaveSystem(true);
        damage();
        // Makes the file layer look at the damaged folder as at a start. In both cases the stored
        // LipSync has to survive.
        files::setFolder(files::folder());
        EXPECT_FALSE(nextStart(town)->LipSync) << what;
        // The news must wait until there is a dialog to show it, and not be lost in these frames.
        town.frames(3);                                // no screen yet
        restingTown(town);
        auto dialog = town.make<CanvasSerihuLongManager>("ErrorDialog");
        town.frames(2);
        ASSERT_TRUE(dialog->active()) << what;
        EXPECT_NE(dialog->Schat->text.find(told), std::string::npos) << dialog->Schat->text;
        EXPECT_FALSE(dialog->ButtonCopy->active());
        // Closed by hand, so a second telling would open it again.
        dialog->object()->setActive(false);
        town.frames(2);
        EXPECT_FALSE(dialog->active()) << "told once";
    }
}

// What a device reports, what the player has chosen before, and how the game starts.
TEST(Settings, AWeakDeviceIsSpared) {
    // One row for each device: its memory, its graphics, an earlier choice of MemorySave if there
    // is one, and what the start should make of them. The third row has as little memory as the
    // second, but the player's false wins; the picture quality is lowered all the same.
    struct { int memory; const char* graphics; std::optional<bool> chosen; bool saves; ResolutionQuality quality; float sight; } cases[] = {
        {8000, "", {}, false, ResolutionQuality::High, 140},
        {2560, "", {}, true, ResolutionQuality::Middle, 140},
        {2560, "", false, false, ResolutionQuality::Middle, 140},
        {2048, "", {}, true, ResolutionQuality::Middle, 100},
        {8000, "Mali-T760 MP4", {}, true, ResolutionQuality::High, 100},
        {8000, "Adreno (TM) 306", {}, true, ResolutionQuality::High, 70},
    };
    auto before = std::pair(device().memory, device().graphics);
    for (auto& it : cases) {
        TestWorld town;
        device().memory = it.memory;
        device().graphics = it.graphics;
        // Static, and lowered by some rows, so each row begins at 140.
        PictureQuality::DisplayDistance = 140;
        // Stored before the start, as a choice from an earlier run. Without a file the device
        // decides.
        if (it.chosen) TaggedFile::Save(*it.chosen, "MemorySave");
        auto settings = nextStart(town);
        town.frames(2);
        std::string what = it.graphics + std::to_string(it.memory);
        EXPECT_EQ(settings->MemorySave, it.saves) << what;
        EXPECT_EQ(settings->TextureHalf, it.saves) << what;
        EXPECT_EQ(settings->mResolutionQuality, it.quality) << what;
        EXPECT_EQ(PictureQuality::DisplayDistance, it.sight) << what;
        // Few pupils are for the weakest devices: the row with 2048 of memory and the row whose
        // sight falls to 70. A sight of 100 alone does not bring it about.
        EXPECT_EQ(settings->NumberOfStudents == StudentDensity::VeryLittle, it.memory == 2048 || it.sight == 70) << what;
    }
    std::tie(device().memory, device().graphics) = before;
    PictureQuality::DisplayDistance = 140;
}

TEST(Settings, LocksOpenAndStayOpen) {
    TestWorld town;
    auto      settings = nextStart(town);
    // In these tables false means open, so this counts what the player may use.
    auto      openOnes = [](const std::vector<bool>& locks) { return std::ranges::count(locks, false); };
    EXPECT_EQ(openOnes(SettingManager::LockClothingGirl), 10);
    EXPECT_EQ(openOnes(SettingManager::LockEars), 0);

    SettingManager::LockHairAcce[12] = false;
    // Three entries with one open. The repair has to fill the table up to LockArrayNum with closed
    // locks and open one more, which makes two.
    SettingManager::LockTail = {true, true, false};    // a short table from a file
    SettingManager::LoadUnLockRepair();
    EXPECT_FALSE(SettingManager::LockEquipItem[5]);
    EXPECT_EQ(SettingManager::LockTail.size(), SettingManager::LockArrayNum);
    EXPECT_EQ(openOnes(SettingManager::LockTail), 2);

    // The open locks have to outlast this call: what the player has won must not be closed again.
    SettingManager::UnLockCostumeInit(5);
    EXPECT_EQ(openOnes(SettingManager::LockHairAcce), 1);
    EXPECT_EQ(openOnes(SettingManager::LockTail), 2);

    SettingManager::LockGlasses[40] = false;
    LookData::SaveUnlock();
    settings = nextStart(town);
    EXPECT_EQ(openOnes(SettingManager::LockGlasses), 2);

    // Here true means open, the other way round than in the Lock tables. Three entries are stored,
    // and the third has to arrive.
    TaggedFile::SaveArray(std::vector<bool>{true, true, true}, "Unlock_Chara_Slot0");
    settings->LoadUnlockChara();
    EXPECT_TRUE(SaveGameManager::Unlock_Chara[2]);
    SaveGameManager::Unlock_Chara = {true, true};
}

TEST(Settings, DownloadsAndJobsAreRemembered) {
    TestWorld town;
    auto      settings = nextStart(town);
    SettingManager::loadedAssets = {{"Bike", true}, {"LiveHouse", true}, {"Bike", true}};
    // Takes out one entry for each call. Of Bike, LiveHouse, Bike the first goes, so two are left
    // and LiveHouse leads.
    settings->RemoveLoadedFlagAssets("Bike");
    settings->SaveLoadedAssets();
    SettingManager::loadedAssets.clear();
    settings = nextStart(town);
    ASSERT_EQ(SettingManager::loadedAssets.size(), 2);
    EXPECT_EQ(SettingManager::loadedAssets[0].key, "LiveHouse");
    SettingManager::loadedAssets.clear();
}

TEST(Settings, AJobPaysLessWithoutItsVideo) {
    // The money starts at 500. A watched video brings the full 2500, so 3000; without it there are
    // 200, so 700.
    for (auto [watched, money] : {std::pair(true, 3000), std::pair(false, 700)}) {
        TestWorld town;
        auto      settings = nextStart(town);
        restingTown(town);
        TownPlayer::now().m_CharacterStatus = town.add<CharacterStatus>();
        settings->adsType = UnlockType::Cloth;
        settings->AdsPlayComplete(watched);            // outfits are given when the video starts
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, 500);
        settings->adsType = UnlockType::RepairShopPartTimeJob;
        settings->AdsEventChara = makeObject("Mechanic");
        settings->AdsMissionMoney = 2500;
        settings->AdsPlayComplete(watched);
        // The same job reported a second time must not pay again.
        settings->AdsPlayComplete(watched);
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, money);
    }
}

// Every row of the settings page is changed by hand, in a game that then ends. The next one shows the same page.
TEST(Settings, ARestartKeepsEachOfThem) {
    TestWorld town;
    // A fresh start, a town around it and a new copy of the page, so nothing is left from an
    // earlier page.
    auto      showPage = [&] {
        nextStart(town);
        restingTown(town);
        SettingManager::Instance->LoadSystemExe();
        return copy(Resources::object("Interface/SystemSettings"));
    };
    // Reads the page as the player would see it: each row is refreshed by onEnable and its switch
    // or text taken under the setting's name. The map sorts by that name, so two pages can be
    // compared line by line.
    auto shown = [](Ref<Object> page) {
        std::map<std::string, std::string> rows;
        for (auto& one : page->allInChildren<SettingSwitch>(true)) {
            one->onEnable();
            rows[one->setting] = one->object()->get<Toggle>()->isOn() ? "on" : "off";
        }
        for (auto& one : page->allInChildren<SettingStepper>(true)) {
            one->onEnable();
            rows[one->setting] = one->object()->find("Text")->get<Text>()->text;
        }
        return rows;
    };
    const std::string other = "The next game";
    // The changes are made in the child, so this process still has the old values in memory and
    // can learn the new ones only from the disk.
    inAGameOfItsOwn([&] {
        auto page = showPage();
        auto first = shown(page);
        for (auto& one : page->allInChildren<SettingSwitch>(true)) one->object()->get<Toggle>()->onClick();
        for (int time = 0; time < 2; ++time)
            for (auto& one : page->allInChildren<SettingStepper>(true)) one->Less();
        std::vector<std::string> lines;
        auto                     changed = shown(page);
        for (auto& [setting, value] : changed) {
            // A row that did not change would pass the comparison after the restart without
            // proving anything.
            EXPECT_NE(value, first[setting]) << setting;
            lines.push_back(setting + "=" + value);
        }
        TaggedFile::SaveArray(lines, other);
    });
    // The child wrote the files, so the file layer here has to look at the folder again before it
    // reads them.
    files::setFolder(files::folder());
    std::vector<std::string> now;
    for (auto& [setting, value] : shown(showPage())) now.push_back(setting + "=" + value);
    // Guards against two empty pages, which would be equal as well.
    EXPECT_GT(now.size(), 25u);
    EXPECT_EQ(now, TaggedFile::LoadArray<std::string>(other));
}

/// What one sees of the settings in the town itself.
static std::vector<std::string> shownInTown(TestWorld& town) {
    std::vector<std::string> all;
    // Rounded to whole hundredths, so .144 becomes 14 and tiny differences between two runs do not
    // count.
    auto tell = [&](const std::string& what, float value) { all.push_back(what + " " + std::to_string(std::lround(value * 100))); };
    auto player = TownPlayer::now().m_Character;
    // Holding a turning key and reading the axis shows the camera's speed as the player feels it.
    // The key is let go before the next one, or both would act together.
    for (auto [axis, key] : {std::pair("Mouse X", "Right"), {"Mouse Y", "Up"}}) {
        TouchControls::keyDown(key);
        town.run(.3f);                                 // and no button rests
        tell(axis, TouchControls::axis(axis));
        TouchControls::keyUp(key);
    }
    for (auto& one : World::find("/Play")->allInChildren<TouchButton>(false)) {
        Vec2 corner = one->spot().frame.toScreen({});
        // Size and place go into one number, so a change to either of them shows.
        if (one->name() != "Talk") tell(one->name(), one->spot().size.x + corner.x + corner.y / 10);
        Spot glass = one->spot();
        // arrange works on a copy of the button's spot, and the resting value is read from that
        // copy.
        one->arrange(glass);
        if (one->name() == "Jump") tell("clear glass", glass.rest);
    }
    float shadows = 0, hair = 0, outline = 0;
    // Sums over the scene: one light, one head of hair or one shape that differs is enough to
    // change the number.
    for (auto& one : World::all<Light>()) shadows += one->shadows;
    for (auto& one : World::all<YureManager>()) hair += one->enabled();
    for (auto& one : player->allInChildren<SkinnedShape>()) outline += one->outline;
    tell("shadows", shadows);
    tell("hair that sways", hair);
    tell("outline", outline);
    tell("soft faces", TownWear::now().softFaces);
    tell("round shadow", TownPlayer::now().BlobShadow->activeSelf());
    tell("frames a second", static_cast<float>(Time::wantedRate()));
    tell("coarse pictures", static_cast<float>(Screen::textureLimit()));
    tell("sight", Camera::main()->farPlane);
    tell("bubbles", TownTalk::now().ChatBubbles[0]->ChatText->size);
    return all;
}

// As if each switch had just been touched.
TEST(Settings, TheNextTownLooksAsTheyLeftThisOne) {
    TestWorld town("12:30");
    // The whole way into the town as at a real start, then two seconds for it to settle.
    auto      enter = [&] {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        town.run(2);
    };
    const std::string other = "The other town";
    inAGameOfItsOwn([&] {
        enter();
        auto before = shownInTown(town);
        TownMenus::now().ShowSystemSetting();
        for (auto& one : TownMenus::now().m_CanvasSystemSetting->allInChildren<SettingSwitch>(true)) {
            auto row = one->object()->parent()->name();
            // Only switches that are kept are touched, since the next town could not show the
            // others. HideAttackButton is left alone because Fire, which is compared below, would
            // vanish with it.
            bool lasts = keptSwitch(row) || row == "SmoothFaces", hidesAnother = row == "HideAttackButton";
            if (lasts && !hidesAnother) one->object()->get<Toggle>()->onClick();
        }
        for (auto& one : TownMenus::now().m_CanvasSystemSetting->allInChildren<SettingStepper>(true)) one->Less();
        TownMenus::now().SettingBack();
        town.run(2);
        auto now = shownInTown(town);
        // Each name has to be the beginning of a line that shownInTown tells, as the search takes
        // the first match without asking whether there is one.
        for (std::string what : {"Mouse X", "Fire", "clear glass", "shadows", "hair that sways", "outline", "soft faces", "round shadow", "frames a second", "sight", "bubbles"}) {
            auto of = [&](auto& all) { return *std::ranges::find_if(all, [&](auto& one) { return one.starts_with(what); }); };
            EXPECT_NE(of(before), of(now)) << "it follows at once";
        }
        TaggedFile::SaveArray(now, other);
    });
    files::setFolder(files::folder());
    enter();
    // Compares the full list, so both towns must also tell their lines in the same order.
    EXPECT_EQ(shownInTown(town), TaggedFile::LoadArray<std::string>(other));
}

// What has switches elsewhere.
TEST(Settings, ARestartKeepsTheTitlesToo) {
    TestWorld town;
    inAGameOfItsOwn([&] {
        nextStart(town);
        Localize::CurrentLanguageKey = LanguageKey::ChineseS;
        Localize::SaveCurrentLanguage();
        // Called by its name, as the page does it. False for the full size means halved pictures,
        // which is what TextureHalf shows after the restart.
        callNamed(*town.add<ToggleSetting>(), "ToggleSetting.TexutureImageSizeSetFull", false);
        SettingManager::Instance->ChatSize = 30;
        // A height of 800 counts as the Low quality checked below.
        town.add<ResolutionManager>()->SetResolution(800);
        SettingManager::Instance->SaveSystem(true);
        SettingManager::LockMask[7] = false;
        LookData::SaveUnlock();
        SettingManager::Instance->UnlockChara(3);
        auto sounds = town.add<SoundManager>();
        sounds->volume.bgm = .1f;
        sounds->volume.se = .2f;
        sounds->volume.voice = .3f;
        sounds->SaveVolumeAll();
    });
    RuntimeInitializer::InitializeBeforeSceneLoad();
    // The title comes first, because the stored volume has to be in force there already and not
    // just in the town.
    Scenes::load("Title");
    town.frames(10);
    auto& volume = SoundManager::Instance()->volume;
    EXPECT_EQ((std::array{volume.bgm, volume.se, volume.voice}), (std::array{.1f, .2f, .3f}));
    Scenes::load("Hollowmere");
    town.run(.5f);
    EXPECT_TRUE(SettingManager::Instance->TextureHalf);
    EXPECT_EQ(SettingManager::Instance->mResolutionQuality, ResolutionQuality::Low);
    EXPECT_EQ(Localize::CurrentLanguageKey, LanguageKey::ChineseS);
    EXPECT_FALSE(LookData::GetisLockMask(7));
    EXPECT_TRUE(SaveGameManager::Unlock_Chara[3]);
    // The letters are not as large as the setting says: a ChatSize of 30 gives a text of 27 here.
    EXPECT_EQ(TownTalk::now().ChatBubbles[0]->ChatText->size, 27);
}

TEST(Settings, ASwitchChangesOneForGood) {
    TestWorld town;
    nextStart(town);
    auto page = copy(Resources::object("Interface/SystemSettings"));
    auto rows = page->find("Page/Paper/People/Rows/Content");
    auto toggle = rows->find("BestFriendFollowMe/Switch")->get<Toggle>();
    EXPECT_TRUE(toggle->isOn());
    // No save is called in this test: touching the switch has to store it by itself.
    toggle->onClick();
    auto distance = rows->find("FollowDistance/Steps");
    distance->find("More")->get<Button>()->click();
    EXPECT_EQ(distance->find("Text")->get<Text>()->text, "1.6m");

    page->find("Page/Paper/Basics/Rows/Content/DisplayDistance/Steps/Less")->get<Button>()->click();
    // One step down from 140. The static value is then set back, so the 100 after the restart
    // comes from the file.
    EXPECT_EQ(PictureQuality::DisplayDistance, 100);
    PictureQuality::DisplayDistance = 140;
    EXPECT_FALSE(nextStart(town)->BestFriendFollowMe);
    EXPECT_EQ(PictureQuality::DisplayDistance, 100);
    PictureQuality::DisplayDistance = 140;
}
