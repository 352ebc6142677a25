// From the map to the phone, and from there to a friend who comes: as a player does it.
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/club.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "save/save_game_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/test_world.hpp"
#include "town/quarter.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/map_camera.hpp"

#include <map>

// Clicks the button at a path. The later checks count on World::find giving nothing for a closed
// page, so a press also proves that its page is open. ASSERT_TRUE leaves this helper alone on
// failure; the calling test goes on.
static void press(const std::string& path) {
    auto control = World::find(path);
    ASSERT_TRUE(control) << path;
    control->get<Button>()->click();
}

// Opens the map through its key. The key goes down for two frames and is let go for two more, so
// that the next call is a fresh press and not one long hold. Callers close the map or leave it by
// one of its buttons before they call this again.
static void openMap(TestWorld& town) {
    TouchControls::keyDown("M");
    town.frames(2);
    TouchControls::keyUp("M");
    town.frames(2);
}

// Gathers the active siblings of CallButtonBase, in child order, as the entries now listed.
// Inactive children are left out, so after another tab is chosen the result has to be fetched
// anew.
static std::vector<Ref<Object>> contacts() {
    std::vector<Ref<Object>> all;
    for (auto& one : CanvasCallFriendManager::Instance->CallButtonBase->parent()->children())
        if (one->activeSelf()) all.push_back(one);
    return all;
}

TEST(MapAndPhone, TheMapShowsFriendsAndFoesAndAFriendWhoIsCalledComes) {
    TestWorld town("12:30");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(3);
    auto& me = *TownPlayer::now().m_CharacterStatus;
    auto  friendly = SaveGameManager::Instance->GetCharacterStatusFromID(20, true), cool = SaveGameManager::Instance->GetCharacterStatusFromID(21, true);
    ASSERT_TRUE(friendly && cool);
    // Regard is kept in both directions. The player gives both 30; the first gives back 70, the
    // second 29. The call list below has to hold number 20 and not 21, so one side's liking is not
    // enough.
    me.Likability[20] = me.Likability[21] = 30;
    friendly->Likability[me.ID] = 70;
    cool->Likability[me.ID] = 29;                      // likes less than it is liked
    // Both are references into the player's own slot, picked by m_CharaNum, so what is cleared or
    // added through them later in the test changes the live lists.
    auto& foes = TownMusic::now().BattleObj[static_cast<size_t>(TownPlayer::now().m_CharaNum)].Objects;
    auto& best = TownPopularity::now().BestFriendObj[static_cast<size_t>(TownPlayer::now().m_CharaNum)].Objects;
    best.clear();
    best.add(friendly->object());
    auto foe = makeObject("Foe"), gone = makeObject("Gone");
    foe->setPosition({-510, 0, 405});                  // far from the player's quarter
    TownMusic::now().EnemyObjs.add(gone);
    TownMusic::now().EnemyObjs.add(foe);
    // Destroyed after it was added, so that the list still has an entry for something that no
    // longer exists. Two entries must then give a single mark.
    gone->destroy();
    town.frames(2);

    auto& player = *TownPlayer::now().m_Character;
    // The turn comes before the map opens, because time stands still while it is open. At 130
    // degrees a mark left in its unturned position would miss the one degree allowed.
    TownPlayer::now().m_CharacterController->SetRotation(Quat::angles(0, 130, 0));
    openMap(town);
    auto& map = *MapCamera::Instance;
    EXPECT_LT(angleBetween(map.MarkGreen->rotation(), player.rotation()), 1) << "it shows where one looks";
    EXPECT_TRUE(map.object()->active() && World::find("/Screens/Map"));
    EXPECT_EQ(Time::scale(), 0);
    ASSERT_EQ(map.BestFriendMarks.size(), 1);
    // The particle effect tells one kind of mark from another, so two marks are the same sign if
    // their effects are equal.
    auto sign = [](const Ref<Object>& mark) { return mark->inChildren<Particles>(true)->effect; };
    EXPECT_EQ(sign(map.BestFriendMarks[0]), sign(map.MarkHeart));
    ASSERT_EQ(map.RunawayMarks.size(), 1) << "who is gone has no mark";
    // A mark keeps x and z of what it stands for and lies at height 80: {-510, 0, 405} gives
    // {-510, 80, 405}.
    EXPECT_LT(distance(map.RunawayMarks[0]->position(), {-510, 80, 405}), 0.01f);
    auto lens = map.object()->inChildren<Camera>(true);
    // The foe is far off, so the view has to be wide enough for both. A point is on the map if its
    // screen position lies strictly between zero and the lens size.
    for (Vec3 at : {TownPlayer::now().m_Character->position(), foe->position()}) {
        Vec3 spot = lens->toScreen(at);
        EXPECT_TRUE(spot.x > 0 && spot.y > 0 && spot.x < lens->size().x && spot.y < lens->size().y) << "both are on it";
    }
    EXPECT_LT(distance(map.object()->position(), TownPlayer::now().m_Character->position() + Up * 100), 0.01f);
    press("/Screens/Map/Close");
    EXPECT_FALSE(map.object()->active());
    EXPECT_EQ(Time::scale(), 1);
    // The foe itself lives on; only the lists are emptied. The next opening must therefore drop
    // the mark it made before.
    foes.clear();
    TownMusic::now().EnemyObjs.clear();

    openMap(town);
    EXPECT_TRUE(map.RunawayMarks.empty());
    press("/Screens/Map/Places");
    press("/Screens/Places/CanvasPlaces/Page/Paper/Cards/Beach");
    town.frames(90);
    EXPECT_FALSE(World::find("/Screens/Places/CanvasPlaces"));
    EXPECT_LT(distance(TownPlayer::now().m_Character->position(), World::find("Warp_Beach")->position()), 5);

    openMap(town);
    press("/Screens/Map/Call");
    // Checked without a frame in between: calling from the map has to give time back at once, or
    // the friend could not come.
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_FALSE(World::find("/Screens/Map")) << "it has made way";
    auto listed = contacts();
    ASSERT_EQ(listed.size(), 1u);
    EXPECT_EQ(listed[0]->get<ButtonSetting>()->num, 20);
    listed[0]->get<Button>()->click();
    EXPECT_NE(CanvasCallFriendManager::Instance->callText->text, "");
    // The answer swells to 1.1 on the click and is back at 1 after the frames below, so this has
    // to be read before they run.
    EXPECT_FLOAT_EQ(CanvasCallFriendManager::Instance->callText->object()->localScale().x, 1.1f);
    town.frames(90);
    EXPECT_FLOAT_EQ(CanvasCallFriendManager::Instance->callText->object()->localScale().x, 1);
    EXPECT_LT(distance(friendly->object()->position(), TownPlayer::now().m_Character->position()), 12);
    EXPECT_TRUE(me.DefenderChara.holds(friendly->object()));

    World::find("/Screens/Phone/Page/Paper/Tabs/Followers")->get<Toggle>()->onClick();
    EXPECT_EQ(contacts().size(), 1u);
    EXPECT_FALSE(World::find("/Screens/Phone/Page/Paper/Answer")) << "nobody has said anything yet";
    // Now the player's side is at 0 while number 20 still gives 70, and the friends' tab must be
    // empty. The one who came stays in DefenderChara.
    me.Likability[20] = me.Likability[21] = 0;
    World::find("/Screens/Phone/Page/Paper/Tabs/Friends")->get<Toggle>()->onClick();
    EXPECT_TRUE(contacts().empty());
    press("/Screens/Phone/Page/Paper/Close");
    openMap(town);
    press("/Screens/Map/Call");
    EXPECT_EQ(contacts().size(), 1u) << "without friends it opens on the companions";
    press("/Screens/Phone/Page/Paper/Close");
    // Takes the companions out and leaves an empty list, then one friend is given back. Either tab
    // would show one entry, so it is the emptiness of the other that proves which one was opened.
    // The companions are put back afterwards.
    auto companions = std::exchange(me.DefenderChara.items(), {});
    me.Likability[20] = 30;
    openMap(town);
    press("/Screens/Map/Call");
    EXPECT_EQ(contacts().size(), 1u) << "and without companions on the friends";
    press("/Screens/Phone/Page/Paper/Close");
    me.DefenderChara.items() = companions;

    auto& corner = *MapCameraEvent::Instance;          // a mission's own map goes along
    foes.add(foe);
    corner.Show(true);
    EXPECT_TRUE(World::find("/Screens/MissionMap/Frame/Town"));
    // Moved after the map is shown, so the mark has to follow: it is expected at {20, 80, 5}, not
    // above the old spot.
    foe->setPosition({20, 0, 5});
    town.frames(3);
    ASSERT_EQ(corner.EnemyMarks.size(), 1);
    EXPECT_LT(distance(corner.EnemyMarks[0]->position(), {20, 80, 5}), 0.01f);
    corner.Show(false);
    EXPECT_FALSE(World::find("/Screens/MissionMap"));
}

/// Whatever the list and the menu call the same is the same place, and it lies where the map has that name.
TEST(MapAndPhone, EachPlaceLeadsWhereTheMapHasItsName) {
    TestWorld town("12:30");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(1);
    // The pages are closed at this point, so they are reached from their active parent, whose find
    // also gives inactive children.
    auto names = World::find("/Screens")->find("Map/Names"), list = World::find("/Screens")->find("Places/CanvasPlaces"), menu = World::find("/Screens")->find("Menu");
    std::map<std::string, Vec3> places;
    // Opens the page the button belongs to and closes the other, clicks, and gives back where the
    // player stands two frames later.
    auto arriveBy = [&](const Ref<Object>& button) {
        for (auto& page : {list, menu}) page->setActive(button->isBelow(page.get()));
        button->get<Button>()->click();
        town.frames(2);
        return TownPlayer::now().m_Character->position();
    };
    for (auto& card : list->find("Page/Paper/Cards")->allInChildren<ButtonSetting>(true)) {
        Vec3 at = arriveBy(card->object());
        // Each card is held against those before it, which covers every pair once. Two cards that
        // end within 2 of each other fail.
        for (auto& [other, there] : places) EXPECT_GT(distance(at, there), 2) << card->name() << " leads to " << other;
        places[card->name()] = at;
        float quarter = card->name() == "Lake" ? 400 : 70;             // metres
        // A card without a name on the map counts as distance 0 and passes; the others are
        // measured from the name's At.
        auto  name = names->find(card->name());
        EXPECT_LT(name ? length(flat(at - name->get<MapName>()->At)) : 0, quarter) << card->name();
    }
    // Guards the loop above, which would pass without a single check if no cards were found.
    EXPECT_GT(places.size(), 20u);
    // Menu buttons that share no name with a card are passed over.
    for (auto& button : menu->find("Page/Paper/Buttons")->allInChildren<ButtonSetting>(true))
        if (auto same = places.find(button->name()); same != places.end()) {
            EXPECT_LT(distance(arriveBy(button->object()), same->second), 1) << button->name();
        }
}

TEST(MapAndPhone, TheMapHoldsTheWholeQuarterItsNamesAndWhatIsOn) {
    TestWorld town("9:00");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.run(1);
    openMap(town);                                     // the first look, from the street before the gate
    for (auto name : {"School", "Your class"}) EXPECT_TRUE(World::find("/Screens/Map/Names")->find(name)->active()) << name;
    EXPECT_EQ(World::find("/Screens/Map/Names/Your class")->inChildren<Text>()->text, "Your class\n1-1: first floor, left");
    EXPECT_FALSE(World::find("/Screens/Map/Names")->find("Your club")->active()) << "she is in none";
    press("/Screens/Map/Close");
    TownPlayer::now().m_CharacterController->SetRotation(Quat::angles(0, 90, 0));
    town.frames(2);
    openMap(town);
    EXPECT_TRUE(World::find("/Screens/Map/Names/School")->active()) << "she has only turned aside";
    press("/Screens/Map/Close");
    TownPlayer::now().m_CharacterController->SetRotation({});
    town.frames(2);
    // For each club, a spot its name on the map must point to, within 1.
    struct { Club club; Vec3 near; } clubs[] = {
        {Club::Swim, World::find("Pool_Edge_1")->position()}, {Club::Kyudo, World::find("Kyudo_Line_3")->position()}};
    for (auto& [club, near] : clubs) {
        // Set while the map is closed, since the name is expected to be right on the next opening.
        TownPlayer::now().m_CharacterStatus->JoinedClub = club;
        openMap(town);
        auto name = World::find("/Screens/Map/Names")->find("Your club");
        ASSERT_TRUE(name->active()) << enumName(club);
        EXPECT_LT(distance(name->get<MapName>()->place(), near), 1) << enumName(club);
        press("/Screens/Map/Close");
        town.frames(2);
    }
    TownPlayer::now().m_CharacterStatus->JoinedClub = Club::None;
    // Where she stands, a name that must show there, something that is on at nine and something
    // that is not. A null third entry means that nothing is asked of it.
    struct { const char *place, *name; const char* on; const char* over; } cases[] = {
        {"Warp_SchoolDoor", "Gym", "Now Lessons", "Now Clubs"}, {"Warp_School", "Pool", "Now Lessons", "Now Clubs"}, {"School_CrossingLook", "Pool", "Now Lessons", "Now Clubs"}, {"Warp_PoliceBox", "Hospital", "Now Sushi", "Now Barbecue"}, {"Warp_Promenade", "Live house", nullptr, "Now Saucers"}};
    for (auto [place, name, on, over] : cases) {
        SCOPED_TRACE(place);
        auto& me = *TownPlayer::now().m_Character;
        // Moves her without turning her, so each case looks the same way and the quarter is the
        // one 15 ahead of her, not always the one underfoot.
        me.get<RigidbodyCharacterController>()->SetPosition(World::find(place)->position());
        town.run(0.3f);
        auto quarter = quarterAt(me.position() + me.forward() * 15);              // at the crossing she looks at the school
        ASSERT_TRUE(quarter);
        openMap(town);
        auto lens = MapCamera::Instance->object()->find("Lens")->get<Camera>();
        // Two opposite corners stand for the whole quarter. They are flat points, so corner.y goes
        // in as the world's z, with her own height between.
        for (Vec2 corner : {quarter->low, quarter->high}) {
            Vec3 seen = lens->toScreen({corner.x, me.position().y, corner.y});
            EXPECT_TRUE(seen.x > 0 && seen.y > 0 && seen.x < lens->size().x && seen.y < lens->size().y) << seen.x << ' ' << seen.y;
        }
        auto names = World::find("/Screens/Map/Names");
        EXPECT_TRUE(names->find(name)->active());
        // Demanded at Warp_SchoolDoor alone; elsewhere the name may be hidden. The std::string
        // makes this compare the text and not two pointers.
        EXPECT_TRUE(names->find("Your class")->active() || place != std::string("Warp_SchoolDoor")) << "it makes way for the player's mark";
        // The null test has to come first, as it keeps find from being called with a null name.
        EXPECT_TRUE(!on || names->find(on)->active());
        EXPECT_FALSE(names->find(over)->active());
        press("/Screens/Map/Close");
        town.frames(2);
    }
}
