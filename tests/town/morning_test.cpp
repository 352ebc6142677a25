// What a newcomer sees of the true town in the first hour.
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/test_world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_clock.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

#include <set>

namespace {
void press(TestWorld& town, const char* key) {
    TouchControls::keyDown(key);
    town.frames(2);
    TouchControls::keyUp(key);
    town.frames(2);
}

/// Kana and Chinese characters for who reads English, nothing but English words for who does not.
bool isForeign(const std::string& text, LanguageKey reader) {
    // Counts the small letters in a row; any other byte sets it back to 0.
    int  small = 0;
    bool eastern = false, words = false;
    for (unsigned char letter : text) {
        // These are the first bytes of UTF-8 characters from U+3000 to U+9FFF. The bytes that
        // follow a first one lie between 0x80 and 0xbf, so they are not mistaken for it.
        eastern = eastern || (letter >= 0xe3 && letter <= 0xe9);
        // Three small letters in a row make a word: "Open" counts, "HP" and "Lv" do not.
        small = std::islower(letter) ? small + 1 : 0;
        words = words || small >= 3;
    }
    // For the Japanese reader, a text that mixes English words with kana passes.
    return reader == LanguageKey::English ? eastern : words && !eastern;
}

// The set keeps a text once, however often its page is read.
void readAll(std::set<std::string>& foreign) {
    for (auto& canvas : Canvas::all())
        for (auto& words : canvas->object()->allInChildren<Text>())
            if (isForeign(words->text, Localize::CurrentLanguageKey)) foreign.insert(words->name() + ": " + words->text);
}

// Gives an empty reference while nobody of that class sits, so that runUntil() can ask again and
// again.
Ref<Object> classmateAtADesk() {
    for (auto& who : World::find("People")->allInChildren<CharacterAI>())
        if (auto sit = who->object()->get<Sit>(); sit && sit->isSat && who->m_CharacterStatus->ClassRoom == 11) return who->object();
    return {};
}

// Measured along the other's own sideways axis, so a negative distance would lead to the other
// side.
void stepBeside(Object& who, float metres) {
    auto& player = *TownPlayer::now().m_Character;
    player.setPosition(who.position() + who.rotation() * Vec3{metres, 0, 0});
    player.lookAt(who.position());
    player.setAngles({0, player.angles().y + 40, 0});          // nobody faces others exactly
}
}

TEST(Morning, IsReadInOnesOwnLanguage) {
    for (auto language : {LanguageKey::English, LanguageKey::Japanese}) {
        TestWorld town("08:40");
        RuntimeInitializer::InitializeBeforeSceneLoad();
        // Set before the scene loads, so that texts filled in during loading come in this language
        // too.
        Localize::CurrentLanguageKey = language;
        Scenes::load("Hollowmere");
        town.frames(5);
        std::set<std::string> foreign;
        for (const char* place : {"RotateKyodan_1_1", "Warp_Shops", "Warp_Beach"}) {
            TownPlayer::now().m_Character->setPosition(World::find(place)->position());
            // Reads six times, half a second apart, to catch texts that show only for a while.
            for (int i = 0; i < 6; i++) {
                town.run(0.5f);
                readAll(foreign);
            }
            for (const char* page : {"Escape", "F1", "F2", "F5", "M"}) {
                press(town, page);
                readAll(foreign);
                // Whatever the key opened is closed here. If the Escape after it found nothing to
                // close and brought up the menu, one more closes that, so the next key starts from
                // the bare town.
                TownMenus::now().SettingBack();
                press(town, "Escape");
                if (TownMenus::now().m_CanvasGameSetting->active()) press(town, "Escape");
            }
            TownClock::now().NextTime();
        }
        // Reported after the whole round, one failure for each text, so one run shows them all.
        for (auto& text : foreign) ADD_FAILURE() << (language == LanguageKey::English ? "English" : "Japanese") << " players read " << text;
    }
}

TEST(Morning, EveryBagHangsAtItsOwnersDesk) {
    TestWorld town("08:40");
    Scenes::load("Hollowmere");
    town.run(15);
    int bags = 0;
    for (auto& who : World::find("People")->allInChildren<CharacterAI>()) {
        if (who->m_CharacterStatus->ID < 1 || who->m_CharacterStatus->ID > 96 || !who->KabanTrm || !who->object()->active()) continue;
        auto desk = who->m_CharacterStatus->MySeat;
        bags++;
        EXPECT_TRUE(who->KabanTrm->active()) << who->name();
        EXPECT_LT(distance(who->KabanTrm->position(), desk->object()->position()), 1) << who->name() << " " << who->AItitle << " " << who->KabanTrm->isBelow(who->object());
    }
    // Without this the test would pass if the loop skipped everybody.
    EXPECT_GT(bags, 50);
}

TEST(Morning, AClassmateAtADeskCanBeTalkedTo) {
    TestWorld town("08:50");
    Scenes::load("Hollowmere");
    town.frames(2);
    ASSERT_TRUE(town.runUntil([] { return classmateAtADesk() != nullptr; }, 20));
    auto mate = classmateAtADesk();
    stepBeside(*mate, 0.9f);
    ASSERT_TRUE(town.runUntil([&] { return TownButtons::now().TouchRig_ButtonTalk->active(); }, 2));
    // The player may have been offered somebody else nearby, so the checks below go by this
    // partner and not by `mate`.
    auto partner = TownPlayer::now().m_CharacterStatus->GiveChara;
    ASSERT_TRUE(partner);
    press(town, "T");
    EXPECT_TRUE(TownTalk::now().m_CanvasTalk->active());
    EXPECT_EQ(TownTalk::now().m_CanvasTalk->find("Page/Paper/Title")->get<Text>()->text, StatusManager::GetName(partner->get<CharacterStatus>()));

    auto  page = TownTalk::now().m_CanvasTalk->find("Page")->get<Place>()->spot();
    auto  camera = Camera::main();
    // The head has to be in front of the camera, right of the screen's left edge and left of where
    // the page begins.
    Vec3  face = camera->toScreen(partner->get<Animator>()->bone(Bone::Head)->position());
    EXPECT_GT(face.z, 0);
    EXPECT_GT(face.x, 0);
    EXPECT_LT(face.x, page.frame.toScreen({}).x) << "the page hides them";
}
