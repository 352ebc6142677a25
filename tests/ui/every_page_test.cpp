// Every page of the running town, opened as a player opens it: each of its controls is pressed, each of its labels measured.
#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "core/localize_ui.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/wear_photos.hpp"
#include "online/adverts.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/device.hpp"
#include "platform/log.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/interface_walk.hpp"
#include "platform/ui/keys.hpp"
#include "platform/ui/scroll_view.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "save/setting_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/cafe_order.hpp"
#include "talk/shopping_trigger.hpp"
#include "tests/platform/ui_picture.hpp"
#include "tests/test_world.hpp"
#include "town/system_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/canvas_help_manager.hpp"
#include "ui/map_camera.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <map>
#include <optional>
#include <set>

namespace {
// A page counts as open when World::find gives something for its path. The opener is a plain
// function pointer, so the lambdas below can capture nothing and get the game handed in.
struct Page {
    const char* path;
    void (*open)(SystemManager& game);
};

void press(const char* path) {
    // A path that leads nowhere is passed over in silence; it shows later, when the page that it
    // should have opened is not found.
    auto control = World::find(path);
    auto tab = control ? control->get<Toggle>() : Ref<Toggle>();
    // Switched on rather than clicked, so that pressing a tab which is already open does not turn
    // it off.
    if (tab) tab->set(true);
    else if (control) control->get<Button>()->click();
}
void openFromMenu(SystemManager& game, const char* button) {
    game.ShowGameSetting();
    press((std::string("/Screens/Menu/Page/Paper/Buttons/") + button).c_str());
}

/// An empty one does not open.
void openBag(SystemManager& game) {
    if (game.m_CharacterStatus->items.empty()) {
        auto lunch = makeObject("Onigiri")->add<ItemSub>();
        // It exists only for the list of what she carries and must not lie about in the town.
        lunch->object()->setActive(false);
        lunch->Name = lunch->name();
        lunch->type = ItemType::Eat;
        lunch->objType = DeskObjType::Onigiri;
        game.m_CharacterStatus->items.add(lunch);
    }
    ItemListManager::Instance->ShowCharacterItem(ItemAction::Use, true);
}

// Where a page lies behind another, the way there is part of its row: Numbers needs the menu, then
// Pose, then the tab Body, then its button, in this order, because a button is pressed by its path
// and has to be there already.
const Page pages[] = {
    {"/Screens/Menu", [](SystemManager& game) { game.ShowGameSetting(); }},
    {"/Screens/Settings", [](SystemManager& game) { game.ShowSystemSetting(); }},
    {"/Screens/Map", [](SystemManager&) { MapCamera::Instance->Show(true); }},
    {"/Screens/Places/CanvasPlaces", [](SystemManager&) { MapCamera::Instance->Show(true); press("/Screens/Map/Places"); }},
    {"/Screens/Phone", [](SystemManager&) { MapCamera::Instance->Show(true); press("/Screens/Map/Call"); }},
    {"/Screens/Help", [](SystemManager&) { CanvasHelpManager::Instance->Show(); }},
    {"/Screens/Trophies", [](SystemManager&) { CanvasTrophyManager::Instance->Show(); }},
    {"/Screens/Items", [](SystemManager& game) { openBag(game); }},
    {"/Screens/SaveSlots", [](SystemManager& game) { game.m_CanvasSelectSaveSlot->setActive(true); }},
    {"/Screens/BackToTitle", [](SystemManager& game) { openFromMenu(game, "Title"); }},
    {"/Screens/Wardrobe", [](SystemManager&) { ChangeClothCanvasManager::Instance->Show(true); }},
    {"/Screens/Pose", [](SystemManager& game) { openFromMenu(game, "Pose"); }},
    {"/Screens/Numbers", [](SystemManager& game) { openFromMenu(game, "Pose"); press("/Screens/Pose/Page/Tabs/Body"); press("/Screens/Pose/Page/Paper/Main/Body/Numbers"); }},
    {"/Screens/Props", [](SystemManager& game) { openFromMenu(game, "Props"); }},
    {"/Screens/Weather", [](SystemManager& game) { openFromMenu(game, "Weather"); }},
    {"/Screens/Status", [](SystemManager& game) { openFromMenu(game, "Status"); }},
};

/// Leaving the town would end the test, and whoever saves waits for the disk.
bool leaves(const std::string& call) {
    // Any of these pieces anywhere in the call is enough. Such a button is still checked for
    // having a call, it just is not clicked.
    for (const char* one : {"ButtonSetting.ButtonTitle", "CharaChange", "SavePage", "SaveSlotPage", "Upload", "Send", "ButtonStart", "VideoAd"})
        if (call.find(one) != call.npos) return true;
    return false;
}

// The same form that World::find takes, built from the root down, such as /Screens/Map/Places.
// Siblings of the same name share one path.
std::string pathOf(const Object& object) {
    auto parent = object.parent();
    return (parent ? pathOf(*parent) : "") + "/" + object.name();
}

void speak(LanguageKey language) {
    // The language is set first, because the three refreshes write the words anew from it.
    Localize::CurrentLanguageKey = language;
    Localize::RefreshLocalizeUIs();
    Localize::RefreshLocalizeDics();
    Localize::RefreshLocalizeStrs();
}

struct Town {
    TestWorld          world{"12:30"};
    Ref<SystemManager> game;

    Town() {
        // Before the scene, as its name asks; the manager is picked up last, when the scene has
        // had sixty frames to start.
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        world.frames(60);
        game = SystemManager::Instance;
    }

    Ref<Object> open(const Page& page) {
        // A page that is still open is used as it stands. Otherwise the menus are closed first, so
        // that the opener begins from the play screen. The result is null if the page did not
        // come, which the callers check.
        if (auto shown = World::find(page.path)) return shown;
        game->SettingBack();
        page.open(*game);
        world.frames(2);
        auto shown = World::find(page.path);
        bool scrolls = shown && shown->inChildren<ScrollView>(true);
        // Reads as: if the page scrolls, a finger may move at least 25 before a press becomes a
        // drag. Without that, presses on a list would be taken for scrolling.
        EXPECT_TRUE(!scrolls || Touches::dragThreshold() >= 25) << page.path << ": no thumb lies quite still on a list";
        return shown;
    }
    void close(const Page& page) {
        auto shown = World::find(page.path);
        auto way = shown ? shown->find("Page/Paper/Close") : Ref<Object>();
        // Its own button comes first, so that whatever the page does on leaving happens as it
        // would for a player. Only a page without one is simply hidden.
        if (way && way->active()) way->get<Button>()->click();
        else if (shown) shown->setActive(false);
        // Places and Phone are opened from the map, which can still stand behind them when they
        // have gone.
        if (MapCamera::Instance->object()->active()) MapCamera::Instance->Show(false);
        game->SettingBack();
        world.frames(1);
    }
};

/// What went wrong since then, by the console's own words.
size_t complaints() {
    size_t count = 0;
    // A line that matches both ways still counts once. The sum covers the whole log so far, so
    // callers compare it before and after a press.
    for (auto& line : loggedLines()) count += line.starts_with("Error") || line.find("Not built yet") != line.npos;
    return count;
}

bool use(Control& control) {
    if (auto toggle = dynamic_cast<Toggle*>(&control)) {
        toggle->onClick();
        bool chooses = pathOf(*toggle->object()).find("/CameraMode/") != std::string::npos;    // what the button beside it colours
        // A toggle passes if somebody listens to it, if it has a mark to show, or if it is one of
        // the camera modes.
        return !toggle->changed.empty() || toggle->mark || chooses;
    }
    if (auto slider = dynamic_cast<Slider*>(&control)) {
        float before = slider->value();
        // A bar without a knob cannot be dragged: it only shows something and is left alone.
        if (!slider->knob) return true;
        // To both ends and then back, so that the page is left with the value it had.
        slider->set(slider->high);
        slider->set(slider->low);
        slider->set(before);
        return !slider->changed.empty();
    }
    if (auto button = dynamic_cast<Button*>(&control)) {
        // A button with no call behind it is what this looks for.
        if (button->press.empty()) return false;
        if (!leaves(button->press)) button->click();
    }
    return true;
}
}

/// Presses what the page shows now and has not been pressed yet. Some controls close the page: it is opened again.
static int useAll(Town& town, const Page& page, int tab, std::set<std::string>& done) {
    int pressed = 0;
    // Goes round until a pass finds nothing new. A press may close the page or bring up further
    // controls, so the list is taken afresh each time; done makes sure that each path is pressed
    // once, which also brings the loop to its end.
    for (bool more = true; more;) {
        more = false;
        auto shown = town.open(page);
        EXPECT_TRUE(shown) << page.path << " opens again";
        if (!shown) return pressed;
        auto binding = shown->find("Page/Tabs");
        // Chosen again in each pass, since a page opened anew need not show the same tab. A tab of
        // -1 stands for a page without any.
        if (binding && tab >= 0) binding->allInChildren<Toggle>(false)[static_cast<size_t>(tab)]->set(true);
        town.world.frames(1);
        for (auto& control : shown->allInChildren<Control>(false)) {
            // The list was made before the presses, so a control in it may have vanished or gone
            // dead since.
            if (!control || !control->object()->active() || !control->usable()) continue;
            std::string path = pathOf(*control->object());
            // The insertion comes after the check above: a control that cannot be used now is not
            // noted and gets its turn in a later pass. The tabs themselves are left to the caller.
            if (path.find("/Page/Tabs/") != path.npos || !done.insert(path).second) continue;
            size_t before = complaints();
            EXPECT_TRUE(use(*control)) << path << " does nothing";
            EXPECT_EQ(complaints(), before) << path << ": " << loggedLines().back();
            pressed++;
            more = true;
            // The rest of the list belonged to the page that has just closed. more is set, so the
            // next pass opens it again.
            if (!World::find(page.path)) break;
        }
    }
    return pressed;
}

TEST(EveryPage, EachControlDoesSomethingInEveryLanguage) {
    Town town;
    for (auto language : {LanguageKey::English, LanguageKey::Japanese, LanguageKey::ChineseS})
        for (auto& page : pages) {
            // For each page anew, so that nothing pressed on the page before leaves it in another
            // language.
            speak(language);
            auto shown = town.open(page);
            EXPECT_TRUE(shown) << page.path;
            if (!shown) continue;
            auto binding = shown->find("Page/Tabs");
            int  tabs = binding ? static_cast<int>(binding->allInChildren<Toggle>(false).size()) : 0;
            std::set<std::string> done;
            int  pressed = 0;
            // With three tabs this runs 0, 1, 2. With none it runs once, with -1. done is shared
            // between the tabs, so what shows on all of them is pressed once.
            for (int tab = tabs ? 0 : -1; tab < tabs; tab++) pressed += useAll(town, page, tab, done);
            EXPECT_GT(pressed, 0) << page.path;
            town.close(page);
        }
}

/// The last number in a text: how much it is of something.
static std::optional<float> amountIn(const std::string& words) {
    // In "Size 12.5 cm" the last digit is the 5 and the blank before the 1 ends the search
    // backwards, so strtof starts at the 1, stops at the next blank and gives 12.5. In "3/10" it
    // is 10. Without a digit there is no amount.
    auto end = words.find_last_of("0123456789");
    if (end == words.npos) return {};
    auto begin = words.find_last_not_of("0123456789.-", end);
    return std::strtof(words.c_str() + (begin == words.npos ? 0 : begin + 1), nullptr);
}

TEST(EveryPage, PlusUndoesWhatMinusDoesAndWhatOneTypesCounts) {
    // The name of a button that takes away, and of the one beside it that adds. Both must lie
    // under the same parent; a button without its partner is passed over.
    const std::map<std::string, std::string> opposites{{"Less", "More"}, {"Previous", "Next"}, {"Slower", "Faster"}};
    Town town;
    std::set<std::string> done;
    for (auto& page : pages) {
        auto shown = town.open(page);
        // Begins with one round for pages without tabs; the first round puts in the real number
        // where there are some.
        for (size_t tab = 0, tabs = 1; shown && tab < tabs; tab++) {
            if (auto binding = shown->find("Page/Tabs")) {
                auto all = binding->allInChildren<Toggle>(false);
                tabs = all.size();
                all[tab]->set(true);
                town.world.frames(1);
            }
            for (auto& less : shown->allInChildren<Button>(false)) {
                auto way = opposites.find(less->name());
                auto steps = less->object()->parent(), more = way == opposites.end() ? nullptr : steps->find(way->second);
                if (!more || !less->object()->active() || !done.insert(pathOf(*less->object())).second) continue;
                auto field = steps->inChildren<TextField>();
                // Clicks and then reads what stands there: the typed field if there is one,
                // otherwise all the words between the buttons, joined. What the step shows must
                // therefore change at once, without a frame in between.
                auto press = [&](const Ref<Object>& button) {
                    button->get<Button>()->click();
                    if (field) return field->text;
                    std::string words;
                    for (auto& text : steps->allInChildren<Text>(false)) words += text->text;
                    return words;
                };
                // At the top, More could do nothing. From 5 the presses go to 4, to 3, which is
                // before, then up to 4 and down to 3 again. From 1 with an end at 0 they go 0, 0,
                // 1, 0, which holds as well.
                press(less->object());                 // away from the top
                auto before = press(less->object());
                if (field) {                           // or a number that one types
                    field->onClick();
                    // The typed number takes the place of before, so one step up and one down must
                    // lead back to exactly 1.1. finish() is what hands it in.
                    field->text = before = "1.1";
                    field->finish();
                }
                auto greater = press(more), again = press(less->object());
                // Back where it was, and changed in between. Steps that show no words at all, only
                // a picture perhaps, have nothing to compare and pass.
                EXPECT_TRUE(again == before && (greater != before || before.empty())) << pathOf(*steps) << ": " << before << " + " << greater << " - " << again;
                bool counts = less->name() != "Previous" && !field && amountIn(before) && amountIn(greater);       // what one types also moves as one sees it
                // Catches a pair whose directions are swapped: it would undo itself just as well.
                // Previous and Next are left out, as their numbers need not grow.
                EXPECT_TRUE(!counts || amountIn(greater) > amountIn(before)) << pathOf(*steps) << ": more than " << before << " is " << greater;
            }
        }
        town.close(page);
    }
    // If the buttons were renamed, the loops above would find nothing and pass; this notices it.
    EXPECT_GT(done.size(), 20u);
}

TEST(EveryPage, EachTabOfTheWardrobeHasItsOwnThings) {
    Town town;
    ChangeClothCanvasManager::Instance->Show(true);
    auto page = World::find("/Screens/Wardrobe/Page");
    for (auto [tab, part] : {std::pair("Hats", EditType::HairAcce), {"Glasses", EditType::Glasses}, {"Masks", EditType::Mask}, {"Hair", EditType::Hair}, {"Outfits", EditType::Cloth}}) {
        // The frame after the switch gives the page time to lay out the new pictures before they
        // are counted.
        page->find("Tabs")->find(tab)->get<Toggle>()->set(true);
        town.world.frames(1);
        auto pictures = page->find("Paper")->allInChildren<WearPicture>(false);
        EXPECT_GT(pictures.size(), 3u) << tab;
        for (auto& picture : pictures) EXPECT_TRUE(picture->shown.what == part || picture->object()->parent()->name() == "0") << tab;        // that is nothing at all
    }
}

TEST(EveryPage, LeavesThePlayScreenAsItWas) {
    Town town;
    // The names of all controls that show, in their order, in one string: one that appears,
    // vanishes or changes places makes it differ.
    auto buttons = [] {
        std::string all;
        for (auto& button : World::find("/Play")->allInChildren<Control>(false)) all += button->name() + " ";
        return all;
    };
    auto drive = TownPlayer::now().m_Character->get<DriveOmbraVehicle>();
    // Which car she is to get into at the end of the first round.
    drive->m_VehicleController = World::find("CompactCar (White")->get<VehicleController>();
    // The first round ends by getting in, the second finds her driving. What the screen should
    // look like is taken anew in each, since the wheel brings other buttons than walking.
    for (const char* how : {"on foot", "at the wheel"}) {
        auto before = buttons();
        for (auto& page : pages) {
            town.open(page);
            town.close(page);
            EXPECT_EQ(buttons(), before) << page.path << " " << how;
        }
        if (drive->IsActive()) {
            // Painting the car can be reached only from the wheel. It has no row in the table, so
            // it is opened and closed here by hand.
            CanvasCharaEditManager::Instance->ShowCar();
            press("/Screens/Pose/Page/Paper/Close");
            EXPECT_EQ(buttons(), before) << "a fresh coat";
        } else {
            // Beside the car in its own directions, so it holds whichever way the car is parked.
            // Half a second lets her settle before she tries the door.
            TownPlayer::now().m_CharacterController->SetPosition(drive->m_VehicleController->object()->toWorld({1.6f, 0, 0}));
            town.world.run(.5f);
            ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drive));
            town.world.run(1);
        }
    }
}

// ---- Words ----

namespace {
struct Label {
    std::string path, text;
    Area        area;                                  // pixels
};

/// Where the words themselves lie, as far as a list that scrolls shows them.
Area wordsIn(const Text& text, const Spot& spot, const TextBlock& block) {
    Vec2  size = block.extent();
    // The room left over, times 0, a half or 1. In a box 200 wide, words of 80 begin at 0, 60 or
    // 120. The same goes for the height.
    float x = text.across == Across::Left ? 0 : (spot.size.x - size.x) * (text.across == Across::Centre ? .5f : 1);
    float y = text.upright == Upright::Top ? 0 : (spot.size.y - size.y) * (text.upright == Upright::Middle ? .5f : 1);
    // Two opposite corners are turned into pixels and the size is taken from them, so the scale of
    // the canvas is in it. Words scrolled out of the clip end up with no area.
    Vec2  low = spot.frame.toScreen({x, y}), high = spot.frame.toScreen({x + size.x, y + size.y});
    return common(spot.clip, {low.x, low.y, high.x - low.x, high.y - low.y});
}

bool isWritten(const LocalizeDic& label) {
    // A key made of digits reads the same in every language and needs no entry. An empty key
    // passes here too.
    bool number = label.Key.find_first_not_of("0123456789") == std::string::npos;
    return number || std::ranges::any_of(Localize::Instance->Table(label.lctype), [&](auto& word) { return word.Key == label.Key; });
}

// Four things: every key has a translation, no text is larger than its box, none is shrunk too
// far, and no two that show lie over each other. where goes into each message, since the same page
// is measured many times.
void measure(const Ref<Object>& page, const std::string& where) {
    for (auto& label : page->allInChildren<LocalizeDic>(false)) EXPECT_TRUE(isWritten(*label)) << where << " has no translation of \"" << label->Key << '"';
    std::vector<Label> labels;
    auto enter = [&](const Object& object, const Spot& spot) {
        auto text = object.get<Text>();
        // Text with TextFit::Spill may run over its box, so its size says nothing.
        if (!text || !text->enabled() || text->text.empty() || text->fit == TextFit::Spill) return;
        auto block = fitText(text->text, text->size, text->bold, text->fit, spot.size);
        Vec2 extent = block.extent();
        std::string path = pathOf(object);
        // A pixel in width and three in height are let pass.
        EXPECT_TRUE(extent.x <= spot.size.x + 1 && extent.y <= spot.size.y + 3)
            << where << " " << path << " is cut: \"" << text->text << "\" takes " << extent.x << " x " << extent.y << " of " << spot.size.x << " x " << spot.size.y;
        // fitText may shrink words to make them fit, and this is the floor: 14, with a little
        // slack for rounding.
        EXPECT_GE(block.size, 13.9f) << where << " " << path;
        // What a list hides just now can cover nothing, so it stays out of the comparison.
        if (Area seen = wordsIn(*text, spot, block); seen.w > 0 && seen.h > 0) labels.push_back({path, text->text, seen});
    };
    for (auto& canvas : page->allInChildren<Canvas>(false))
        if (canvas->enabled()) walkInterface(*canvas, enter, [](const Object&, const Spot&) {});
    EXPECT_FALSE(labels.empty()) << where;
    // Boxes may share less than three pixels: one that ends at 102 is still apart from one that
    // begins at 100, one that ends at 103 is not.
    constexpr float touching = 3;
    for (size_t i = 0; i < labels.size(); i++)
        for (size_t k = i + 1; k < labels.size(); k++) {
            auto &a = labels[i].area, &b = labels[k].area;
            bool apart = a.x + a.w < b.x + touching || b.x + b.w < a.x + touching || a.y + a.h < b.y + touching || b.y + b.h < a.y + touching;
            EXPECT_TRUE(apart) << where << " \"" << labels[i].text << "\" lies over \"" << labels[k].text << "\": " << labels[i].path << ", " << labels[k].path;
        }
}
}

/// With each of its tabs open.
static void measureAll(TestWorld& world, const Ref<Object>& page, const std::string& where) {
    // The offer gets something to offer first, so that its labels are measured with words in them.
    if (auto offer = page->get<CanvasAdsUnlockManager>()) offer->SetUnlockItem(AdsUnlockKind::Hair, 1, {}, UnlockType::None);
    auto binding = page->find("Page/Tabs");
    auto tabs = binding ? binding->allInChildren<Toggle>(false) : std::vector<Ref<Toggle>>();
    // Without tabs the page is measured once, as it stands.
    if (tabs.empty()) measure(page, where);
    for (auto& tab : tabs) {
        tab->set(true);
        world.frames(1);
        measure(page, where + " " + tab->name());
    }
}

// Calls does six times: three languages on each of two screens, one long and narrow, one about 4
// to 3. Size and language stay as the last round left them, so a test that needs others has to set
// them.
template<class Does> static void onPhoneAndTablet(Does does) {
    struct { const char* name; int width, height; } screens[] = {{"phone", 1950, 900}, {"tablet", 1950, 1462}};
    // In the order of LanguageKey, because the index is cast to it below. These names serve the
    // messages only.
    const char* languages[] = {"English", "Japanese", "Chinese"};
    for (auto& [device, width, height] : screens) {
        Screen::setSize(width, height);
        for (int language = 0; language < 3; language++) {
            speak(static_cast<LanguageKey>(language));
            does(std::string(device) + " " + languages[language]);
        }
    }
}

TEST(EveryPage, NoLabelIsCutOrLiesOverAnotherOnPhoneAndTablet) {
    Town town;
    onPhoneAndTablet([&](const std::string& where) {
        for (auto& page : pages) {
            auto shown = town.open(page);
            EXPECT_TRUE(shown) << page.path;
            if (!shown) continue;
            measureAll(town.world, shown, where);
            town.close(page);
        }
        // Windows that the game brings up by itself, at some event. They are switched on directly,
        // without what would lead to them.
        for (const char* asks : {"Talk", "Report", "KnockedOut", "FriendlyFire", "Unlock", "SaveLayout", "Upload", "Account", "Layouts", "Numbers"}) {
            auto window = World::find("/Screens")->find(asks);
            TownTalk::now().ChoiceSentakusi = -1;          // nobody has answered yet
            window->setActive(true);
            town.world.frames(1);
            measureAll(town.world, window, where);
            window->setActive(false);
        }
    });
}

/// Lighter or darker than what they are written on.
TEST(EveryPage, WordsStandOutFromTheirPaper) {
    constexpr float least = .25f;                          // of black to white
    Town town;
    // Half the phone's width and height, so a quarter of its pixels to look through.
    Screen::setSize(975, 450);
    int words = 0;
    for (auto& page : pages) {
        auto shown = town.open(page);
        if (!shown) continue;
        town.world.frames(20);                             // it has slid in
        Painting  now = paintInterface();
        // The interface is painted over one plain colour in place of the town, so what lies behind
        // a page is the same in each run.
        UiPicture picture(now.triangles, now.texture, Screen::width(), Screen::height(), {.5f, .6f, .5f, 1});
        auto enter = [&](const Object& object, const Spot& spot) {
            auto text = object.get<Text>();
            // What is still faint or meant to be is not judged.
            if (!text || !text->enabled() || text->text.empty() || spot.strength < 1) return;
            // Cut to the screen, so that no pixel outside the picture is asked for.
            Area  area = common(wordsIn(*text, spot, fitText(text->text, text->size, text->bold, text->fit, spot.size)), {0, 0, 975, 450});
            // The wrong way round on purpose: the first pixel sets both. The difference is the
            // largest contrast within the words' area, paper included.
            float dark = 1, light = 0;
            for (int y = static_cast<int>(area.y); y < static_cast<int>(area.y + area.h); y++)
                for (int x = static_cast<int>(area.x); x < static_cast<int>(area.x + area.w); x++) {
                    Colour seen = picture.at(x, y);
                    // How bright the eye finds each colour. The weights add up to 1, so white
                    // gives 1 and black 0.
                    float  bright = .3f * seen.r + .59f * seen.g + .11f * seen.b;
                    dark = std::min(dark, bright);
                    light = std::max(light, bright);
                }
            // A sliver at the edge of a list may show paper and no letter. This also catches an
            // area without pixels, where the difference would be -1.
            if (area.w < 6 || area.h < 6) return;
            EXPECT_GT(light - dark, least) << page.path << " " << pathOf(object) << ": \"" << text->text << '"';
            words++;
        };
        for (auto& canvas : shown->allInChildren<Canvas>(false))
            if (canvas->enabled()) walkInterface(*canvas, enter, [](const Object&, const Spot&) {});
        town.close(page);
    }
    // So that the test cannot pass by skipping nearly everything.
    EXPECT_GT(words, 200);
}

TEST(EveryPage, NoPageOfTheHelpIsCut) {
    Town town;
    auto help = CanvasHelpManager::Instance;
    help->Show();
    onPhoneAndTablet([&](const std::string& where) {
        // The index only counts and names the page in messages; it is NextPage that turns it, so
        // the two have to go together.
        for (size_t page = 0; page < help->Pages.size(); page++, help->NextPage()) {
            town.world.frames(1);
            measure(help->object(), where + " " + std::to_string(page + 1));
        }
    });
}

/// All that lie upstairs in the Suiren-gumi's house.
static int takeToys(Town& town) {
    auto toys = World::find("Toys")->children();
    // They are brought to her rather than she to them; the second after that lets her pick them
    // up. The list is taken beforehand, so the count holds even if they leave the house.
    for (auto& toy : toys) toy->setPosition(TownPlayer::now().m_Character->position());
    town.world.run(1);
    return static_cast<int>(toys.size());
}

TEST(EveryPage, CountersNameTheirGoodsInFull) {
    Town town;
    // 11 times 3600 seconds.
    constexpr float elevenInTheMorning = 39'600;           // when all are open
    TownHours::now().GameTime = elevenInTheMorning;
    town.world.run(20);                                    // and the clerks there
    // The goods are shown anew for each screen and language, measured, and then the question is
    // answered with 0, so that the next round starts with none open.
    auto expectFullNames = [&](const std::string& house, auto open) {
        onPhoneAndTablet([&](const std::string& where) {
            ShoppingSentakuManager::Instance->setEnabled(false);           // as a talk leaves it
            open();
            town.world.frames(1);
            auto page = World::find("/Screens/Shop");
            ASSERT_TRUE(page) << house;
            measure(page, where + " " + house);
            TownTalk::now().ChoiceSentakusi = 0;
            town.world.frames(2);
        });
    };
    // At the café tables the order itself shows the list, and nobody needs to stand there.
    for (auto& table : World::find("Tables")->children())
        expectFullNames(table->name(), [&] { table->get<CafeOrder>()->ShoppingCanvasShow(); });
    for (const char* shop : {"Convenience store", "Flower shop", "Ice cream stand", "Cake shop", "Octopus dumplings", "Sakuma’s", "Suiren-gumi gear"}) {
        auto counter = World::find("Counters")->find(shop);
        // At a counter she has to stand there first: being near is what sets m_ShoppingTrigger,
        // which is asserted before it is used.
        TownPlayer::now().m_Character->get<RigidbodyCharacterController>()->SetPosition(counter->position() - Up * .8f);
        town.world.run(1);
        ASSERT_TRUE(TownTalk::now().m_ShoppingTrigger) << shop;
        expectFullNames(shop, [&] { TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow(); });
        // Compared as a string, since two const char* would compare addresses. The gear shop comes
        // after this one in the list, so the toys are in her bag by then.
        if (shop == std::string("Sakuma’s")) takeToys(town);               // the next has refills for who has one
    }
}

TEST(EveryPage, EachToyIsOfferedByNameAndCanBeHeld) {
    Town town;
    // One more for the launcher that the next line hands her.
    int  toys = takeToys(town) + 1;
    TownPlayer::now().m_Character->get<Inventory>()->PickupItem(WeaponManager::Instance->BeamLauncher->m_ID, 1, false, true);          // the tower's prize
    // In two halves: the call itself opens the choice, and what it returns gives the answer. The
    // page can so be measured in between. option is captured by value, because the answer is used
    // after this has returned.
    auto choose = [&](int option) {
        auto button = World::find("/Play/Buttons/Weapon")->get<TouchButton>();
        button->onPress({});
        town.world.frames(2);
        button->onRelease({});
        return [&town, option] {
            TownTalk::now().ChoiceSentakusi = option;
            town.world.frames(3);
        };
    };
    onPhoneAndTablet([&](const std::string& where) {
        // 0 for the rounds that only measure.
        auto answer = choose(0);
        auto page = World::find("/Screens/Choice");
        ASSERT_TRUE(page) << where;
        measure(page, where + " toys");
        answer();
    });
    std::set<std::string> held;
    for (int option = 1; option <= toys; option++) {           // another each time: the one in hand is not offered
        choose(option)();
        auto bag = TownPlayer::now().m_Character->get<Inventory>();
        if (auto toy = bag->GetCurrentItem(Inventory::Kind::Primary)) held.insert(toy->m_ItemName);
    }
    // As many different names as toys: none is missing, and no two go by the same one.
    EXPECT_EQ(std::ssize(held), toys);
}

// ---- The play screen ----

/// With its own picture, and the key that presses it.
TEST(EveryPage, TheHelpNamesEveryButtonOfAWalk) {
    Town town;
    std::map<std::string, TouchButton*> known;             // by picture
    for (auto& button : World::find("/Play/Buttons")->allInChildren<TouchButton>(true))
        if (auto sign = button->object()->inChildren<Icon>(true)) known.emplace(sign->icon, button.get());       // else only a key finds it
    // A picture shared by two buttons keeps the first of them, as emplace does not overwrite.
    CanvasHelpManager::Instance->Show();
    std::set<std::string> told;
    for (size_t page = 0; page < CanvasHelpManager::Instance->Pages.size(); page++, CanvasHelpManager::Instance->NextPage())
        for (auto& round : CanvasHelpManager::Instance->Pages[page]->allInChildren<Icon>(false)) {
            // The key's label hangs two levels above the picture, beside the round button. A row
            // without it names no key and is only counted as told.
            auto key = round->object()->parent()->parent()->find("Key");
            auto button = known.find(round->icon);
            if (button != known.end()) told.insert(round->icon);
            if (!key || button == known.end()) continue;
            // A fresh keyboard for each row, so that just this one key is down.
            KeyBoard keys;
            keys.down(key->get<Text>()->text);
            EXPECT_TRUE(keys.pressed(button->second->button)) << round->icon << " is not " << key->get<Text>()->text;
        }
    for (auto& [picture, button] : known)
        EXPECT_TRUE(told.contains(picture) || !button->object()->activeSelf() || picture == "help") << picture;
}

TEST(EveryPage, TheHelpNamesNoKeysWhereThereAreOnlyFingers) {
    // Set before the town is built, so that the pages are made for a device without keys.
    device().keyboard = false;
    Town town;
    CanvasHelpManager::Instance->Show();
    for (auto& page : CanvasHelpManager::Instance->Pages) {
        for (auto& text : page->allInChildren<Text>(false)) EXPECT_NE(text->object()->name(), "Key") << text->text;
        CanvasHelpManager::Instance->NextPage();
    }
}

namespace {
/// What a player could notice: words and pages, the view, and what the body does.
struct Noticed {
    // All words that show under /Screens, so a page that opens or closes changes them too.
    std::string words;
    float       view = Camera::main()->fieldOfView;
    Vec3        right, left;

    Noticed() {
        for (auto& text : World::find("/Screens")->allInChildren<Text>(false)) words += text->text + "\n";
        auto body = TownPlayer::now().m_Character;
        auto bones = body->get<CharacterStatus>()->m_Animator;
        // Measured from the body, so carrying her along changes nothing by itself; lifting or
        // swinging an arm does.
        right = bones->bone(Bone::RightHand)->position() - body->position();
        left = bones->bone(Bone::LeftHand)->position() - body->position();
    }
    bool operator==(const Noticed& other) const {
        constexpr float sways = .1f;                       // metres, of who only stands there
        // Words and view must be the same exactly. The hands get ten centimetres, or breathing
        // would pass for an answer to the button.
        return words == other.words && view == other.view && distance(right, other.right) < sways && distance(left, other.left) < sways;
    }
};
}

TEST(EveryPage, ButtonsOfThePlayScreenDoSomethingOrSayWhyNot) {
    Town town;
    TownMessages::now().MessageClose();
    // Stands in for the device: the picture is reported as taken at once, under a made-up name.
    device().shareScreenshot = [] {
        device().onScreenshot("street.png");
        return true;
    };
    auto buttons = World::find("/Play/Buttons")->allInChildren<TouchButton>(false);
    EXPECT_GT(buttons.size(), 10u);
    // The others keep their order among themselves.
    std::ranges::stable_partition(buttons, [](auto& one) { return one->name() == "Talk"; });       // while somebody stands there
    for (auto& button : buttons) {
        Noticed before;
        bool    seen = false;
        button->onPress({});
        if (button->button == "Fire1") TouchControls::keyDown("J");        // it acts while it is held
        // Held for five frames, then watched for the rest of forty. seen collects, so something
        // that shows for one frame and goes again counts as well.
        for (int frame = 0; frame < 40; frame++) {
            if (frame == 5) button->onRelease({}), TouchControls::keyUp("J");
            town.world.frames(1);
            seen |= !(Noticed() == before);
        }
        EXPECT_TRUE(seen) << button->name();
        town.world.frames(2);
        // Clears up for the next button: an open question is answered, pages, map and message are
        // closed, and ten frames let them go. What stayed open would be in the next button's first
        // look.
        if (TownTalk::now().isWaitingSentaku) TownTalk::now().ChoiceSentakusi = 0;
        for (auto& page : World::find("/Screens")->children())
            if (page->activeSelf() && page->find("Page/Paper/Close")) page->setActive(false);
        if (MapCamera::Instance->object()->active()) MapCamera::Instance->Show(false);
        town.game->SettingBack();
        TownMessages::now().MessageClose();
        town.world.frames(10);
    }
}

/// What stands before the town: each of its windows is opened over the others.
struct BeforeTheTown : testing::TestWithParam<const char*> {
    TestWorld                world;
    std::vector<Ref<Object>> windows;

    // The parameter is the name of the scene, so the test below runs once for the title and once
    // for the making of a character.
    void SetUp() override {
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load(GetParam());
        world.frames(30);
        for (auto& root : World::roots())
            if (root->name() == "CanvasTitle" || (root->get<Canvas>() && root->name() != "CanvasSerihuLong" && root->find("Page/Paper"))) windows.push_back(root);
    }
};
INSTANTIATE_TEST_SUITE_P(EveryPage, BeforeTheTown, testing::Values("Title", "CharaMake"));

TEST_P(BeforeTheTown, LabelsFitAndControlsWork) {
    auto openAlone = [&](const Ref<Object>& window, auto does) {
        bool was = window->activeSelf();
        window->setActive(true);
        world.frames(1);
        does();
        // Back to what it was, so that a window which shows from the start is not hidden for those
        // after it.
        window->setActive(was);
    };
    onPhoneAndTablet([&](const std::string& where) {
        for (auto& window : windows) openAlone(window, [&] { measureAll(world, window, where); });
    });
    // Pressing comes after all the measuring, since a press can change what the windows say.
    for (auto& window : windows)
        openAlone(window, [&] {
            for (auto& control : window->allInChildren<Control>(false)) {
                if (!control || !control->object()->active() || !control->usable()) continue;
                size_t before = complaints();
                // Taken before the press, which may do away with the control.
                std::string path = pathOf(*control->object());
                EXPECT_TRUE(use(*control)) << path << " does nothing";
                EXPECT_EQ(complaints(), before) << path << ": " << loggedLines().back();
                // A press may have closed the window, and the controls still to come would then
                // count as inactive and be passed over.
                window->setActive(true);
            }
        });
}
