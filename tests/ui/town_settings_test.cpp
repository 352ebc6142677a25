/*
 * Works the settings page as a player would and checks the town itself, not just the page. Apart
 * from one case, which stores its settings before the scene loads, the tests start from a running
 * town, add SettingManager, open the page with ShowSystemSetting and press rows found by their
 * path; many then close it with SettingBack and run a few frames before looking. The state lies in
 * singletons such as SettingManager, TownMenus and TownPlaces, so the order of presses matters: a
 * switch flips whatever it finds, and the next step starts from what the last one left.
 */
#include "core/localize.hpp"
#include "effects/effect_ends.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "save/setting_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/events/visit.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_weather_manager.hpp"
#include "ui/setting_controls.hpp"

// In the running town each group goes and comes back, and the page tells the same whenever it opens.
TEST(TownSettings, LeaveGroupsOut) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    town.add<Localize>();
    auto& menus = TownMenus::now();
    auto& places = TownPlaces::now();
    menus.ShowSystemSetting();
    auto sheet = menus.m_CanvasSystemSetting->find("Page/Paper/Town");
    auto words = [&](const char* name) { return sheet->find("Rows/Content")->find(name)->find("Text")->get<Text>()->text; };
    auto press = [&](const char* name) { sheet->find("Rows/Content")->find(name)->get<Button>()->click(); };

    // name is the row's object name, which need not match the words on it: the Enemy row reads
    // Rivals. The groups are held by reference from the start, so they can still be asked once
    // they are hidden.
    struct { const char* name; Ref<Object> group; std::string on, off; } const groups[] = {
        {"Boys", places.CharacterBoys, "Boys: ON", "Boys: OFF"},
        {"Girls", places.CharacterGirls, "Girls: ON", "Girls: OFF"},
        {"Teachers", places.CharacterTeachers, "Teachers: ON", "Teachers: OFF"},
        {"Shop staff", places.CharacterClerks, "Shop staff: ON", "Shop staff: OFF"},
        {"Police", places.CharacterPolices, "Police: ON", "Police: OFF"},
        {"Passerby", places.CharacterPasserby, "Passers-by: ON", "Passers-by: OFF"},
        {"Enemy", places.CharacterEnemy, "Rivals: ON", "Rivals: OFF"},
        {"Cars", places.CarObjs, "Cars: ON", "Cars: OFF"},
    };
    for (auto& [name, group, on, off] : groups) {
        ASSERT_TRUE(group && group->active()) << name;
        EXPECT_EQ(words(name), on);
        press(name);
        EXPECT_FALSE(group->active()) << name;
        EXPECT_EQ(words(name), off);
    }
    // This flag counts the other way from the words on the row: it is true while the rivals are
    // gone.
    EXPECT_TRUE(SettingManager::Instance->EnemyOFF);
    menus.SettingBack();
    town.run(2);                                           // the town does without them
    menus.ShowSystemSetting();
    for (auto& [name, group, on, off] : groups) {
        // Read before the press: the page was closed in between and has to show the stored state
        // when it opens again.
        EXPECT_EQ(words(name), off);
        press(name);
        EXPECT_TRUE(group->active()) << name;
        EXPECT_EQ(words(name), on);
    }
    EXPECT_FALSE(SettingManager::Instance->EnemyOFF);

    auto& volume = SoundManager::Instance()->volume;
    struct { const char* slider; float SoundVolume::*kind; } const volumes[] = {{"Music", &SoundVolume::bgm}, {"Effects", &SoundVolume::se}, {"Voices", &SoundVolume::voice}};
    float wanted = .1f;
    for (auto& [name, kind] : volumes) {
        auto slider = menus.m_CanvasSystemSetting->find("Page/Paper/Basics/Sound")->find(name)->find("Slider")->get<Slider>();
        EXPECT_EQ(slider->value(), volume.*kind) << name;
        // wanted grows before it is set, so the three get .2, .3 and .4; different values show up
        // a slider tied to the wrong field.
        slider->set(wanted += .1f);
        EXPECT_EQ(volume.*kind, wanted) << name;
    }
    // Looked at together once more, as a later slider could have changed an earlier field. The
    // extra parentheses keep the commas within the braces from splitting the macro's arguments.
    EXPECT_EQ((std::array{volume.bgm, volume.se, volume.voice}), (std::array{.2f, .3f, .4f}));

    // One group is off before the language changes, so both parts of the text are put to the test:
    // the name, which is translated, and the state, which must survive.
    press("Girls");
    auto languages = menus.m_CanvasSystemSetting->find("Page/Paper/Basics/Sound/Language");
    languages->find("Japanese")->get<Toggle>()->onClick();
    EXPECT_EQ(words("Boys"), "男子：ON");
    EXPECT_EQ(words("Girls"), "女子：OFF");
    languages->find("English")->get<Toggle>()->onClick();
    EXPECT_EQ(words("Girls"), "Girls: OFF");

    sheet->find("Everybody")->get<Button>()->click();
    EXPECT_FALSE(menus.m_CanvasSystemSetting->active());
    // One press has closed the page and cleared these three, which were on a moment ago; the shop
    // staff stay.
    EXPECT_FALSE(places.CharacterBoys->active() || places.CharacterPasserby->active() || places.CarObjs->active());
    EXPECT_TRUE(places.CharacterClerks->active());
    town.run(1);
}

// What one sees follows at once, and the sun stands where one wants it until it goes with the clock again.
TEST(TownSettings, ChangeWhatOneSees) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    auto& menus = TownMenus::now();
    menus.ShowSystemSetting();
    auto row = [&](const char* path) { return menus.m_CanvasSystemSetting->find("Page/Paper")->find(path); };

    row("Town/Rows/Content/Frames/Switch")->get<Toggle>()->onClick();
    menus.SettingBack();
    auto frames = World::find("/Play/Counts/Frames");
    ASSERT_TRUE(frames);
    town.run(1);
    EXPECT_GT(std::stoi(frames->find("Text")->get<Text>()->text), 0);

    menus.ShowSystemSetting();
    ASSERT_TRUE(World::find("Obj_PeluneTreeNew"));
    // Both flips happen with the page open and no frame between, so the trees have to go and
    // return within the click itself.
    row("Town/Rows/Content/Trees/Switch")->get<Toggle>()->onClick();
    EXPECT_FALSE(World::find("Obj_PeluneTreeNew"));
    row("Town/Rows/Content/Trees/Switch")->get<Toggle>()->onClick();
    EXPECT_TRUE(World::find("Obj_PeluneTreeNew"));

    auto& toy = *TownButtons::now().TouchRig_ButtonFire;
    // The switch says Hide, so the first press takes the button away and the second brings it
    // back.
    for (bool there : {false, true}) {
        row("Play/Rows/Content/HideAttackButton/Switch")->get<Toggle>()->onClick();
        EXPECT_EQ(toy.activeSelf(), there);
    }

    auto bubble = TownTalk::now().ChatBubbles[0]->ChatText;
    float usual = bubble->size;
    row("People/Rows/Content/ChatSize/Steps/More")->get<Button>()->click();
    EXPECT_GT(bubble->size, usual);
    row("People/Rows/Content/Usual words")->get<Button>()->click();
    EXPECT_FLOAT_EQ(bubble->size, usual);
    EXPECT_EQ(row("People/Rows/Content/ChatSize/Steps/Text")->get<Text>()->text, "20");
    auto apart = row("People/Rows/Content/FollowDistance/Steps/More")->get<Button>();
    // A step is .1 and 10 the limit. From 9.95 it would reach 10.05, so the value stays as it is
    // and is not cut to 10; from 9.9 it lands on 10.
    SettingManager::Instance->FollowDistance = 9.95f;
    apart->click();
    EXPECT_FLOAT_EQ(SettingManager::Instance->FollowDistance, 9.95f) << "a step too far is none";
    SettingManager::Instance->FollowDistance = 9.9f;
    apart->click();
    EXPECT_FLOAT_EQ(SettingManager::Instance->FollowDistance, 10);
    menus.SettingBack();

    menus.ShowSystemSetting();
    auto hides = row("Town/Rows/Content/Hidden/Switch")->get<Toggle>();
    hides->onClick();
    menus.SettingBack();
    town.frames(1);
    auto menu = World::find("/Play/Buttons/Setting")->get<TouchButton>();
    EXPECT_LT(menu->spot().strength, .004f) << "unseen";
    // The button has to be faded, not switched off, or no touch would land on it. The y is flipped
    // because interfaceAt counts it from the other edge.
    Vec2 middle = menu->spot().frame.toScreen(menu->spot().size / 2);
    auto under = interfaceAt({middle.x, static_cast<float>(Screen::height()) - middle.y});
    EXPECT_TRUE(!under.empty() && under[0]->isBelow(menu->object())) << "but a thumb still finds it";
    menus.MenuPressed();
    EXPECT_EQ(menu->spot().strength, 1);
    EXPECT_FALSE(isShown(menus.m_CanvasGameSetting)) << "it gives the buttons back, as one was told";

    auto player = TownPlayer::now().m_Character, ami = World::find("Ami Hanamura");
    ami->get<RigidbodyCharacterController>()->SetPosition(player->position() + player->right());
    town.frames(2);
    auto eyes = player->get<LookAtIK>();
    auto looks = row("People/Rows/Content/LookAtNearCharacter/Switch")->get<Toggle>();
    looks->onClick();
    EXPECT_TRUE(eyes->enabled() && eyes->target && eyes->target->isBelow(ami.get()));
    looks->onClick();
    EXPECT_FALSE(eyes->enabled());
    menus.SettingBack();
    auto hers = ami->get<LookAtIK>();
    ami->get<ChatEvent>()->LookAtPlayer(true);
    EXPECT_GT(hers->target->position().y, player->position().y + 1) << "she looks at feet";
    ami->get<ChatEvent>()->Chat("Good morning, how are you today?", 10);
    town.run(.5f);
    constexpr int mouth = 6;
    EXPECT_TRUE(ami->get<Animator>()->is("MouthTalk", mouth)) << "she talks with her mouth shut";
    menus.ShowSystemSetting();

    // Changes sign on each call, so {12, 8} is dragged as {-12, -8} first and as {12, 8} next. One
    // turn roughly undoes the other.
    float back = 1;
    auto  turned = [&](Vec2 drag) {                     // by a thumb on the right half of the screen
        menus.SettingBack();
        town.frames(2);
        Vec2 from{Screen::width() * .6f, Screen::height() * .6f};
        Vec3 before = Camera::main()->object()->angles();
        drag = drag * (back = -back);                  // it neither looks into the sky nor at her feet
        // Five moves of equal length, one a frame, make the whole drag 60 by 40 for {12, 8}.
        Touches::begin(1, from);
        for (int i = 1; i <= 5; i++) {
            Touches::move(1, from + drag * static_cast<float>(i));
            town.frames(1);
        }
        Touches::end(1);
        town.run(.2f);
        Vec3 after = Camera::main()->object()->angles();
        // The page is left open again, because faster() presses rows on it right after.
        menus.ShowSystemSetting();
        // Angles wrap at 360, so the plain difference would mislead: from 10 to 350 it is 340,
        // which remainder turns into -20 and abs into 20. A drag along x shows in angles().y, so
        // the two are swapped to match the drag.
        return Vec2{std::abs(std::remainder(after.y - before.y, 360.f)), std::abs(std::remainder(after.x - before.x, 360.f))};
    };
    auto faster = [&](bool upright, int steps) {
        auto more = row(upright ? "Play/Rows/Content/CameraSpeedY/Steps/More" : "Play/Rows/Content/CameraSpeedX/Steps/More");
        while (steps-- > 0) more->get<Button>()->click();
    };
    faster(false, 1);
    // The result is dropped on purpose: what is measured below starts with a camera that has been
    // turned once already.
    turned({12, 8});
    for (bool upright : {false, true}) {
        Vec2 slow = turned({12, 8});
        faster(upright, 6);
        Vec2 fast = turned({12, 8});
        // Ratios serve here because nobody has to know how many degrees a drag makes. Six steps
        // must add more than a fifth one way, and may shift the other by no more than .08.
        EXPECT_GT(upright ? fast.y / slow.y : fast.x / slow.x, 1.2f);
        EXPECT_NEAR(upright ? fast.x / slow.x : fast.y / slow.y, 1, .08f) << "the other way stays as it was";
    }

    CanvasWeatherManager::Instance->Show();
    auto steps = World::find("/Screens/Weather/Page/Paper/Sun/Low/Direction/Steps");
    auto sun = [&] { town.frames(2); return Surroundings::now().sunDirection; };
    Vec3 noon = sun();
    steps->find("More")->get<Button>()->click();
    Vec3 chosen = sun();
    EXPECT_GT(angleBetween(noon, chosen), 20);
    // An hour goes by on the clock, yet a sun set by hand must not move with it.
    TownHours::now().GameTime += 3600;
    EXPECT_LT(angleBetween(chosen, sun()), 1);
    // One step back brings the setting to 0, where the clock leads again. So the sun ends up near
    // where it stood at first, but not on the same spot.
    steps->find("Less")->get<Button>()->click();
    EXPECT_EQ(steps->find("Text")->get<Text>()->text, "0");
    EXPECT_LT(angleBetween(noon, sun()), 20);
    EXPECT_GT(angleBetween(noon, sun()), 1) << "an hour has passed";
}

// Whatever a switch names is there or stronger when it is on, and gone or weaker when it is off, as often as one changes one's mind.
TEST(TownSettings, AreOnWhenTheySaySo) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    auto& buttons = TownButtons::now();
    auto& menus = TownMenus::now();
    auto& player = TownPlayer::now();
    auto  ami = World::find("Ami Hanamura");
    // Gives 1 or 0, with an empty reference as 0, so that presence can be compared like any other
    // strength.
    auto  there = [](const Ref<Object>& one) { return static_cast<float>(one && one->active()); };
    auto  count = [](auto&& all, auto&& which) { return static_cast<float>(std::ranges::count_if(all, which)); };
    auto  bubble = TownTalk::now().ChatBubbles[0]->object();
    TownPopularity::now().BestFriendObj[static_cast<size_t>(player.m_CharaNum)].Objects.add(ami);
    // One probe for each setting, and a greater number has to mean on. Where on takes something
    // away the number is negated: HideAttackButton gives 0 with the button gone and -1 with it
    // there, and 0 is the greater.
    const std::map<std::string, std::function<float()>> seen{
        {"HelpButton", [&] { return there(buttons.TouchRig_ButtonHelp); }},
        {"CameraButton", [&] { return there(buttons.TouchRig_ButtonCamera); }},
        {"RadarButton", [&] { return there(buttons.TouchRig_ButtonRadar); }},
        {"SaveButton", [&] { return there(buttons.TouchRig_ButtonSave); }},
        {"HideAttackButton", [&] { return -there(buttons.TouchRig_ButtonFire); }},
        {"SmallAttackButton", [&] { return -buttons.TouchRig_ButtonFire->localScale().x; }},
        {"LookStick", [&] { return there(buttons.TouchRig_LookJoyStick); }},
        {"UITransparent", [&] {
             auto jump = buttons.TouchRig_ButtonJump->get<TouchButton>();
             TouchControls::keyDown("Up");             // nobody rests
             town.run(.7f);
             TouchControls::keyUp("Up");
             Spot glass = jump->spot();
             jump->arrange(glass);
             return glass.rest;
         }},
        {"HideUI", [&] { return -buttons.TouchRig_ButtonJump->get<TouchButton>()->spot().strength; }},
        {"FrameRate", [&] { return there(World::find("/Play/Counts/Frames")); }},
        {"Trees", [&] { return there(World::find("Obj_PeluneTreeNew")); }},
        {"Shadow", [&] { return count(World::all<Light>(), [](auto& one) { return one->shadows; }); }},
        {"CharaOutline", [&] { return player.m_Character->inChildren<SkinnedShape>()->outline; }},
        {"SmoothFaces", [&] { return static_cast<float>(TownWear::now().softFaces); }},
        {"HairPhysics", [&] { return count(World::all<YureManager>(), [](auto& one) { return one->enabled(); }); }},
        {"Fps30limit", [&] { return -static_cast<float>(Time::wantedRate()); }},
        {"LifeBar", [&] {
             bubble->setActive(true);
             return count(bubble->allInChildren<LifeBarFindScript>(true), [](auto& one) { return one->object()->activeSelf(); });
         }},
        {"EventNotice", [&] {
             auto& plate = TownMessages::now().m_CanvasEventNotice;
             // The plate is put away first; otherwise one left up by an earlier round would pass
             // for a new one.
             show(plate, false);
             TownMessages::now().ShowEventNotice("The festival begins", true);
             return there(plate);
         }},
        {"Blush", [&] {
             ami->get<CharacterAI>()->MakeBlush(false);            // and who does already stops
             return static_cast<float>(bool(ami->inChildren<BlushFace>()));
         }},
    };
    std::map<std::string, Ref<Toggle>> switches;
    // A switch without a setting name goes by its row, which is its parent: one at Trees/Switch
    // would be filed under Trees.
    for (auto& one : menus.m_CanvasSystemSetting->allInChildren<SettingSwitch>(true))
        switches[one->setting.empty() ? one->object()->parent()->name() : one->setting] = one->object()->get<Toggle>();
    for (auto& [setting, look] : seen) {
        std::map<bool, float> much;
        // Three presses show one of the two states twice: from on it goes off, on, off, and the
        // third look must equal the first. An odd number also leaves the setting flipped for those
        // that follow in the map.
        for (int time = 0; time < 3; time++) {
            menus.ShowSystemSetting();
            // operator[] makes an empty entry for an unknown name, and this stops the test before
            // such an entry is used.
            ASSERT_TRUE(switches[setting]) << setting;
            switches[setting]->onClick();
            bool on = switches[setting]->isOn();
            menus.SettingBack();
            town.frames(2);
            float now = look();
            // try_emplace stores the first look at a state and later leaves it alone, but hands
            // back the stored one in either case. So the first time a value meets itself, and the
            // repeat is compared for real. The match is exact: a probe must give the same number
            // whenever the state is the same.
            EXPECT_EQ(much.try_emplace(on, now).first->second, now) << setting;
        }
        EXPECT_GT(much[true], much[false]) << setting;
    }
}

/// From the first moment on, not only after the menu.
TEST(TownSettings, HiddenButtonsLeaveNeitherGapNorPlate) {
    TestWorld town("12:30");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    auto& settings = *SettingManager::Instance;
    settings.RadarButton = settings.CameraButton = settings.SaveButton = false;
    // Stored before the scene loads, so the play screen has to heed the settings when it is first
    // laid out, with no press on the page to help.
    settings.SaveSystem(true);
    Scenes::load("Hollowmere");
    town.run(2);
    auto plate = [](const char* name) { return TownMenus::now().TPC_Canvas->findBelow(name); };
    auto place = [](const Ref<Object>& one) { return one->get<Place>(); };
    EXPECT_FALSE(plate("RightStrip")->activeSelf());
    EXPECT_LT(place(World::find("/Play/Buttons/Trophy"))->at.x, 110) << "where the map's button was";
    EXPECT_LT(place(plate("LeftStrip"))->size.x, 120);
}

TEST(TownSettings, SpaceTwoWhoHug) {
    Visit town;
    town.add<SettingManager>();
    town.run(1);
    auto player = TownPlayer::now().m_Character, ami = World::find("Ami Hanamura");
    ami->get<CharacterStatus>()->Likability[TownPlayer::now().m_CharacterStatus->ID] = 80;
    TownPlayer::now().m_CharacterStatus->Likability[ami->get<CharacterStatus>()->ID] = 80;
    // Measures the gap of a fresh hug. Ami is put back 1.5 ahead each time, so both measurements
    // begin from the same distance, and flat leaves height out of it.
    auto apart = [&] {
        ami->get<RigidbodyCharacterController>()->SetPosition(player->position() + player->forward() * 1.5f);
        town.ask(ami, "Hug");
        EXPECT_GT(dot(ami->forward(), player->forward()), .9f) << "side by side, not back to front";
        return length(flat(ami->position() - player->position()));
    };
    float usual = apart();
    // Time for the first hug to end, so that the second one is placed anew.
    town.run(10);
    TownMenus::now().ShowSystemSetting();
    auto more = TownMenus::now().m_CanvasSystemSetting->find("Page/Paper/People/Rows/Content/HugDistance/Steps/More")->get<Button>();
    for (int i = 0; i < 20; i++) more->click();
    TownMenus::now().SettingBack();
    town.run(1);
    // Twenty presses should add about .2; a gain from .15 to .25 passes.
    EXPECT_NEAR(apart() - usual, .2f, .05f);
}

TEST(TownSettings, MarkWhoIsAsleep) {
    TestWorld town("10:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    town.lookWithCameras();
    auto& player = TownPlayer::now();
    auto  me = player.m_Character, officer = World::find("Rin Tomaru");
    ASSERT_TRUE(town.runUntil([&] { return does<Sleep>(*officer); }, 30)) << "after the night's duty";
    town.run(1);
    // Flips the switch rather than setting it, so the calls below alternate: the first turns the
    // marks on, the second off, the third on again.
    auto change = [] {
        TownMenus::now().ShowSystemSetting();
        TownMenus::now().m_CanvasSystemSetting->find("Page/Paper/People/Rows/Content/ZZZVisible/Switch")->get<Toggle>()->onClick();
        TownMenus::now().SettingBack();
    };
    auto marked = [](const Ref<Object>& who) { return bool(who->get<CharacterStatus>()->Headtrm->inChildren<ParticleRemoverOnActiveFalse>()); };
    change();
    // She was asleep before the marks were turned on, so the mark has to come late, once the
    // player is near. The player stands 1.5 along +x from her, and the rotation looks along -x,
    // back at her.
    player.m_CharacterController->SetPosition(officer->position() + Vec3{1.5f, .2f, 0});
    player.m_CharacterController->SetRotation(Quat::looking({-1, 0, 0}));
    town.run(4);
    EXPECT_TRUE(marked(officer)) << "who fell asleep while nobody looked";
    change();
    EXPECT_FALSE(marked(officer));

    change();
    auto bed = copy(Resources::object("Obj/Bed1"), me->position() + Vec3{1, 0, 0}, Quat{})->inChildren<SleepObject>();
    // The ability is told of its bed before it starts. The mark is then expected at once, with no
    // frame run, whereas waking up is given half a second to clear it.
    player.m_Sleep->SetSleepObject(bed);
    ASSERT_TRUE(player.m_CharacterController->TryStartAbility(player.m_Sleep));
    EXPECT_TRUE(marked(me));
    player.m_Sleep->StopAbility(true);
    town.run(.5f);
    EXPECT_FALSE(marked(me));
}

// Whoever already comes along takes the new place at once.
TEST(TownSettings, LetCompanionsFallIntoLine) {
    TestWorld town("12:30");
    Scenes::load("Hollowmere");
    town.run(.5f);
    town.add<SettingManager>();
    auto player = TownPlayer::now().m_Character;
    std::vector<Ref<CharacterAI>> friends;
    // The order counts: in line, the first follows the player and the second follows the first, so
    // the checks below rely on Ami being friends[0].
    for (auto name : {"Ami Hanamura", "Kurumi Satoyoshi"}) {
        friends.push_back(World::find(name)->get<CharacterAI>());
        friends.back()->DefendStart(player, true, true);
    }
    TownMenus::now().ShowSystemSetting();
    auto walk = TownMenus::now().m_CanvasSystemSetting->find("Page/Paper/People/Rows/Content/FollowType/Steps");
    EXPECT_EQ(walk->find("Text")->get<Text>()->text, "Freely");
    // One step down from Freely is In line, and both targets change within the click; no frame
    // runs before they are read.
    walk->find("Less")->get<Button>()->click();
    EXPECT_EQ(walk->find("Text")->get<Text>()->text, "In line");
    EXPECT_EQ(friends[0]->Agent_Target, player);
    EXPECT_EQ(friends[1]->Agent_Target, friends[0]->object());
    walk->find("More")->get<Button>()->click();
    EXPECT_EQ(friends[1]->Agent_Target, player);
    // Index 0 is the speed and 1 the distance, so which picks the value a row should change and 1
    // - which the one it must leave alone.
    auto now = [&] { return std::array{friends[0]->Speed, friends[0]->stopDistance}; };
    for (auto [row, which] : {std::pair("FollowSpeed", 0u), {"FollowDistance", 1u}}) {
        // walk is the Steps of its own row, so two parents up lies the list that holds the other
        // rows.
        auto steps = walk->parent()->parent()->find(row)->find("Steps");
        // Down first, then up: More changes nothing at the upper limit, but after Less there is
        // room for it.
        steps->find("Less")->get<Button>()->click();
        auto less = now();
        steps->find("More")->get<Button>()->click();
        EXPECT_GT(now()[which], less[which]) << row;
        EXPECT_EQ(now()[1 - which], less[1 - which]) << row << " changes nothing else";
    }
}
