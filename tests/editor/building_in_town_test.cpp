// A room, as a child builds it: from the menu to the next day.
#include "combat/health.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/files.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/save/played_game.hpp"
#include "things/color_changed_script.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_music.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

namespace {
const std::string page = "/Screens/Props/Page/";

void press(const std::string& path) {
    auto control = World::find(path);
    ASSERT_TRUE(control) << path;
    ASSERT_TRUE(control->active()) << path;
    if (auto toggle = control->get<Toggle>()) toggle->onClick();
    else control->get<Button>()->click();
}

/// The tile with that name on it.
void put(const std::string& name) {
    for (auto& tile : World::find(page + "Paper/Catalogue/Things/Content")->children())
        if (auto words = tile->find("Text"); words && words->get<Text>()->text == name) return tile->get<Button>()->click();
    FAIL() << name << " is not on offer";
}
}

TEST(BuildingInTown, ARoomIsBuiltUsedKeptAndThereAgain) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto& things = CanvasCharaEditManager::Instance->PropslistObjs;
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(.5f);

    put("Blue sofa");
    town.run(.5f);
    ASSERT_EQ(things.size(), 1);
    auto sofa = things[0];
    Vec3 at = sofa->position();
    press(page + "Tabs/Move");
    press(page + "Paper/Move/Low/Pad/Left");
    EXPECT_NEAR(length(sofa->position() - at), .1f, .01f);
    press(page + "Tabs/Color");
    press(page + "Paper/Color/Palette/Content/12");
    at = sofa->position();

    press(page + "Tabs/Save");
    press(page + "Paper/Save/Low/Save here");
    press("/Screens/SaveLayout/Page/Paper/Save");
    auto reads = [](const char* part) { return World::find(page + "Paper/Save/Low/Card/" + part)->get<Text>()->text; };
    auto title = reads("Title");
    EXPECT_EQ(reads("Number"), "0");
    press(page + "Paper/Save/Low/Previous");
    EXPECT_EQ(reads("Number"), "100") << "slots go round";
    EXPECT_EQ(reads("Title"), "---");
    press(page + "Paper/Save/Low/Next");
    EXPECT_EQ(reads("Title"), title);
    EXPECT_NE(title, "---") << "one sees what is saved there";
    press(page + "Paper/Close");
    town.run(1);
    EXPECT_FALSE(CanvasCharaEditManager::isActive);
    EXPECT_TRUE(sofa->inChildren<SitObject>()) << "whoever passes may sit on it";
    EXPECT_TRUE(town.runUntil([&] {
        Vec3 free = at;
        return Navigation::ready() && Navigation::nearest(at, 3, &free) && length(flat(free - at)) > .3f;
    }, 10)) << "and walks round it";

    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    press(page + "Paper/Placed/Nearest");
    press("/Screens/Props/Remove");
    town.run(.2f);
    EXPECT_TRUE(things.empty());
    press(page + "Paper/Save/Low/Load");
    town.frames(30);
    ASSERT_EQ(things.size(), 1);
    EXPECT_LT(length(things[0]->position() - at), .01f);
    EXPECT_TRUE(things[0]->inChildren<Shape>()->enabled()) << "in sight at once, not when the picture has merged it";
    for (int answer : {2, 1}) {
        press(page + "Paper/Save/Low/Clear all");
        TownTalk::now().ChoiceSentakusi = answer;
        town.frames(3);
        EXPECT_EQ(things.empty(), answer == 1) << "only whoever says yes clears all";
    }
}

// The same page gives things to hold, and all its sheets are about what was touched last.
TEST(BuildingInTown, EverySheetIsAboutWhatWasPickedLast) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto& editor = *CanvasCharaEditManager::Instance;
    auto  isThere = [](const std::string& path) { auto part = World::find(page + path); return part && part->active(); };
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(.5f);
    put("Blue sofa");
    auto sofa = editor.PropslistObjs[0];
    press(page + "Tabs/Details");
    EXPECT_TRUE(isThere("Paper/Details/Rows/Content/SetItemPropsPhysics"));
    press(page + "Tabs/Catalogue");
    press(page + "Paper/Catalogue/Groups/Content/WristR");
    put("Umbrella");
    press(page + "Tabs/Details");
    EXPECT_FALSE(isThere("Paper/Details/Rows/Content/SetItemPropsPhysics")) << "an umbrella in hand falls nowhere, and the sofa is not meant";

    press(page + "Tabs/Placed");
    press(page + "Paper/Placed/Nearest");
    press(page + "Tabs/Move");
    Vec3 at = sofa->position();
    press(page + "Paper/Move/Low/Pad/Left");
    EXPECT_NEAR(length(sofa->position() - at), .1f, .01f);

    auto& clothes = TownOutfits::now();
    clothes.ClothObjFileName = List<std::string>(4);
    clothes.ClothObjFileName[TownPlayer::now().m_CharaNum] = "CharaPlayerGirl/MobGirl_Pajama01(Player";
    auto before = TownPlayer::now().m_Character;
    clothes.ChangeClothPlayer(before, false, false, {});
    ASSERT_TRUE(town.runUntil([&] { return TownPlayer::now().m_Character != before; }, 5));
    EXPECT_TRUE(isThere("Paper/Move")) << "in other clothes one builds on";
}

// Whoever saves the game has saved what they built: each slot its own.
TEST(BuildingInTown, TheSavedGameHasWhatWasBuilt) {
    PlayedGame game;
    auto things = []() -> List<Ref<Object>>& { return CanvasCharaEditManager::Instance->PropslistObjs; };
    auto build = [&](const char* thing) {
        TownMenus::now().ShowGameSetting();
        press("/Screens/Menu/Page/Paper/Buttons/Props");
        game.run(.5f);
        put(thing);
        press(page + "Paper/Close");
        game.run(.5f);
    };
    auto goOn = [&](int slot) {
        World::find(std::string("CanvasTitle/Slots/") + (slot ? "Leaf" : "Flower"))->get<Toggle>()->set(true);
        game.enter("Load");
    };
    game.enter("New");
    build("Blue sofa");
    Vec3 at = things()[0]->position();
    game.saveAndLeave();

    World::find("CanvasTitle/New")->get<Button>()->click();
    press("/CanvasHajimekara/Page/Paper/Start");
    ASSERT_TRUE(game.runUntil([] { return Scenes::isLoaded("Hollowmere"); }, 20));
    game.run(3);
    EXPECT_TRUE(things().empty()) << "a new game begins on an empty meadow";
    SaveGameManager::Instance->SaveInto(1);
    game.run(.5f);
    game.saveAndLeave();
    EXPECT_FALSE(files::exists("ItemProps_Slot1"));
    files::write("ItemProps_Slot1", "This is a letter to my aunt.");
    goOn(1);
    EXPECT_TRUE(things().empty()) << "a broken file costs nothing but its things";
    game.saveAndLeave();

    goOn(0);
    EXPECT_FALSE(CanvasCharaEditManager::isActive);
    EXPECT_EQ(Time::scale(), 1);
    ASSERT_EQ(things().size(), 1);
    auto sofa = things()[0];
    EXPECT_LT(distance(sofa->position(), at), .01f);
    EXPECT_TRUE(game.runUntil([&] {
        Vec3 free = at;
        return Navigation::ready() && Navigation::nearest(at, 3, &free) && length(flat(free - at)) > .3f;
    }, 10)) << "people walk round it";
    auto sit = TownPlayer::now().m_Sit;
    sit->SetSitObject(sofa->inChildren<SitObject>());
    sit->StartAbility();
    game.run(2);
    EXPECT_TRUE(sit->IsActive());
    EXPECT_LT(distance(sit->object()->position(), at), 1) << "one can sit on it";

    CanvasCharaEditManager::Instance->DestroyItemProps(true, false);
    game.saveAndLeave();
    EXPECT_FALSE(files::exists("ItemProps_Slot0")) << "what was cleared away stays away";
}

TEST(BuildingInTown, APicnicOfTwentyThingsIsThereTheNextDay) {
    PlayedGame game;
    game.enter("New");
    auto things = []() -> List<Ref<Object>>& { return CanvasCharaEditManager::Instance->PropslistObjs; };
    auto boxOf = [](const Object& thing) {
        Bounds box;
        for (auto& part : thing.allInChildren<Renderer>()) box.add(part->bounds());
        return box;
    };
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    game.run(.5f);
    put("Quilt");
    press(page + "Paper/Catalogue/Groups/Content/Food");
    game.frames(2);
    for (const char* food : {"Apple", "Apple", "Apple", "Christmas cake", "Watermelon", "Watermelon", "Roast turkey", "Chicken legs", "Bowl of mandarins", "Apple",
                             "Grape juice bottle", "Grape juice bottle", "New Year feast", "Apple", "Apple", "Fresh sandwich", "Fresh sandwich", "Fresh rice ball", "Fresh rice ball"})
        put(food);
    ASSERT_EQ(things().size(), 20);

    constexpr float touch = .06f;                      // metres
    Bounds quilt = boxOf(*things()[0]);
    int    onIt = 0;
    for (int i = 1; i < things().size(); i++) {
        Bounds box = boxOf(*things()[i]);
        onIt += std::abs(box.low.y - quilt.high.y) < touch;
        for (int k = 1; k < i; k++) {
            Bounds other = boxOf(*things()[k]);
            Vec3   into{std::min(box.high.x, other.high.x) - std::max(box.low.x, other.low.x), std::min(box.high.y, other.high.y) - std::max(box.low.y, other.low.y),
                        std::min(box.high.z, other.high.z) - std::max(box.low.z, other.low.z)};
            EXPECT_LT(std::min({into.x, into.y, into.z}), touch) << things()[i]->name() << " lies in " << things()[k]->name();
        }
    }
    EXPECT_GE(onIt, 5) << "one lays a blanket to put something on it";
    Vec3 last = things()[19]->position();

    press(page + "Paper/Close");
    game.saveAndLeave();
    game.enter("Load");
    TownHours::now().GameTime = 23 * 3600 + 3595;
    game.run(3);
    EXPECT_LT(TownHours::now().GameTime, 3600) << "the next day has begun";
    ASSERT_EQ(things().size(), 20);
    EXPECT_LT(distance(things()[19]->position(), last), .01f);
    CanvasCharaEditManager::Instance->DestroyItemProps(true, false);
    game.saveAndLeave();
}

// Only what is picked is marked in the list, and a group may begin while everything moves together.
TEST(BuildingInTown, TheListShowsWhatIsPicked) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(.5f);
    put("Blue sofa");
    put("Blue sofa");
    town.run(.2f);
    auto& it = *CanvasCharaEditManager::Instance;
    auto  row = [&](const char* name) { return it.iScroll->object()->find(name)->get<Toggle>(); };
    EXPECT_TRUE(row("1")->isOn());
    row("0")->onClick();
    EXPECT_EQ(it.SelectedPropsNum.items(), std::vector<int16_t>{0});
    EXPECT_FALSE(row("1")->isOn());

    it.TogglePropsAllEdit->set(true);
    it.SetItemScaleXYZ(-1, true, false, {});
    it.toggleMultiSwitch->set(true);
    EXPECT_TRUE(it.NowMultiSelect);
    row("1")->onClick();
    EXPECT_EQ(it.SelectedPropsNum.items(), (std::vector<int16_t>{0, 1}));
    it.toggleMultiSwitch->set(false);

    it.TogglePropsAllEdit->set(true);
    it.SetItemScaleXYZ(-1, true, false, {});
    put("Blue sofa");
    EXPECT_NEAR(it.PropslistObjs[2]->scale().x, 1, .001f) << "new things come in their own size";
}

TEST(BuildingInTown, ATableIsLaidForWhoSitsAtIt) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto& it = *CanvasCharaEditManager::Instance;
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(.5f);
    put("Dining table for 4");
    put("Dining table for 4");
    town.run(.5f);
    ASSERT_EQ(it.PropslistObjs.size(), 2);
    EXPECT_GT(distance(it.PropslistObjs[0]->position(), it.PropslistObjs[1]->position()), 1) << "nothing appears inside another";

    press(page + "Paper/Catalogue/Groups/Content/Table");
    put("Grilled fish");
    EXPECT_FALSE(it.GetItemEquip({})) << "nobody sits yet";
    auto chair = it.PropslistObjs[0]->inChildren<SitObject>();
    auto sit = it.EditChara->get<Sit>();
    sit->SetSitObject(chair);
    sit->StartAbility();
    town.run(2);
    put("Grilled fish");
    town.run(.2f);
    auto dish = it.GetItemEquip({});
    ASSERT_TRUE(dish);
    float high = dish->object()->position().y - it.PropslistObjs[0]->position().y;
    EXPECT_GT(high, .6f) << "on the table, not in the lap";
    EXPECT_LT(high, .9f);

    Vec3 stood = dish->object()->position();
    it.ItemPropsSaveLoad(true, true);
    sit->StopAbility();
    it.ItemPropsSaveLoad(false, true);
    town.frames(40);
    ASSERT_EQ(it.PropslistObjs.size(), 2);
    auto again = it.PropslistObjs[0]->inChildren<ItemEquipTable>(true);
    ASSERT_TRUE(again) << "it is still laid when the layout comes back";
    EXPECT_LT(distance(again->object()->position(), stood), .02f);

    sit->SetSitObject(it.PropslistObjs[0]->inChildren<SitObject>());
    sit->StartAbility();
    town.run(2);
    ASSERT_TRUE(sit->IsActive());
    it.ResetMultiSelectProps(false, false);
    it.SetSelectedProps(0, false, true);
    it.DestroyItemProps(false, false);
    town.run(.5f);
    EXPECT_FALSE(sit->IsActive()) << "nobody sits on air";
}

TEST(BuildingInTown, AShowerShowersWhoeverStandsUnderIt) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    TownMenus::now().ShowGameSetting();
    press("/Screens/Menu/Page/Paper/Buttons/Props");
    town.run(.5f);
    constexpr int number = 10133;                      // of the list, which is long
    CanvasCharaEditManager::Instance->SetItemObj(number, false);
    town.run(.5f);
    auto shower = CanvasCharaEditManager::Instance->PropslistObjs[0];
    press(page + "Tabs/Color");
    press(page + "Paper/Color/Palette/Content/12");
    press(page + "Paper/Close");
    town.run(.5f);

    auto& player = TownPlayer::now();
    float ground = player.m_Character->position().y;
    auto  stand = [&](float before) {
        Vec3 at = shower->position() + shower->forward() * before;
        player.m_CharacterController->SetPosition({at.x, ground, at.z});
        town.run(1);
    };
    auto water = [&] { return shower->inChildren<Particles>(); };
    stand(.35f);
    ASSERT_TRUE(water() && water()->playing());
    EXPECT_EQ(water()->colour, shower->get<ColorChangedScript>()->color);
    EXPECT_NEAR(water()->object()->position().y, ground, .05f) << "it falls to the floor";
    auto washes = [&] { return player.m_Character->get<Animator>()->is("shower_otoko", Animator::UpperBody); };
    EXPECT_TRUE(washes());
    stand(3);
    EXPECT_FALSE(water()->playing() || washes());
}

/// They wait until the page is closed, and the music ends with the last of them.
TEST(BuildingInTown, EnemiesComeAfterTheirBuilder) {
    TestWorld town("11:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto& things = CanvasCharaEditManager::Instance->PropslistObjs;
    auto  me = TownPlayer::now().m_Character;
    auto  build = [&] {
        TownMenus::now().ShowGameSetting();
        press("/Screens/Menu/Page/Paper/Buttons/Props");
        town.run(1);
    };
    struct { const char* name; int item; } const enemies[] = {{"Red walker", 10214}, {"Grumpy watermelon", 10169}};
    for (auto [name, item] : enemies) {
        build();
        CanvasCharaEditManager::Instance->SetItemObj(item, 0);
        ASSERT_EQ(things.size(), 1) << name;
        Vec3 at = things[0]->position();
        town.run(2);
        EXPECT_LT(distance(things[0]->position(), at), .1f) << name;
        press(page + "Paper/Close");
        TownPlayer::now().m_CharacterController->SetPosition(me->position() - me->forward() * 12);
        float before = me->get<Health>()->m_CurrentHealth;
        EXPECT_TRUE(town.runUntil([&] { return distance(things[0]->position(), at) > 3; }, 10)) << name << " walks";
        EXPECT_TRUE(town.runUntil([&] { return me->get<Health>()->m_CurrentHealth < before; }, 20)) << name << " fights";
        EXPECT_TRUE(TownMusic::now().BattleMode) << name;
        TownPlayer::now().m_CharacterController->SetPosition(things[0]->position() + Vec3{1.2f, 0, 0});
        build();
        press(page + "Tabs/Placed");
        press(page + "Paper/Placed/Nearest");
        press("/Screens/Props/Remove");
        press(page + "Paper/Close");
        EXPECT_TRUE(town.runUntil([&] { return !TownMusic::now().BattleMode; }, 5)) << name;
        EXPECT_TRUE(things.empty());
    }
}
