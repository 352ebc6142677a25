/*
 * Checks who gets a speech bubble, where it may hang and when it goes, and how typed text is
 * cleaned. The speech tests let people speak through the Speech fixture, run the town so that the
 * bubbles are laid out, and then compare words or rectangles. Overlap tests also count the visible
 * bubbles, since hiding them would otherwise satisfy every check. The two tests of typed text need
 * no bubbles and work on the input code directly.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/input_manager.hpp"
#include "tests/talk/speech.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"

// Bubbles belong to the person and not to the name, so equal or empty names must not mix. A
// speaker's new line replaces the old one, hence "Bye|" and not "Hello|Bye|".
TEST(Speech, NamesakesSpeakForThemselves) {
    Speech talk;
    auto one = talk.speaker("Mio"), other = talk.speaker("Mio"), nameless = talk.speaker("");
    talk.say(one, "Hello");
    talk.say(other, "Hi");
    talk.say(nameless, "...");
    talk.say(one, "Bye");
    talk.town.frames(2);
    EXPECT_EQ(talk.said(one), "Bye|");
    EXPECT_EQ(talk.said(other), "Hi|");
    EXPECT_EQ(talk.said(nameless), "...|");
    TownTalk::now().HideChatFromCharacter(other);
    EXPECT_EQ(talk.said(other), "");
    // Long enough for a line to run out by itself.
    talk.town.run(6);
    EXPECT_EQ(talk.said(one), "");
}

TEST(Speech, WhoIsNearButOutOfViewIsReadBelow) {
    Speech talk;
    auto subtitle = copy(Resources::object("Interface/Hud"))->find("Subtitle");
    // All bubbles share one subtitle, so it does not matter which of them takes the line.
    for (auto& bubble : TownTalk::now().ChatBubbles) bubble->Jimaku = subtitle;
    auto who = talk.speaker("Mio");
    who->get<IsRendered>()->isRendered = false;
    talk.say(who, "Behind you!");
    talk.town.frames(2);
    EXPECT_EQ(subtitle->inChildren<Text>()->text, "Mio: Behind you!");
    // Above zero the subtitle is on the screen; below, it has slid out.
    EXPECT_GT(subtitle->get<Place>()->at.y, 0);
    talk.town.run(6);
    EXPECT_LT(subtitle->get<Place>()->at.y, 0);
}

TEST(Speech, BubblesOfACrowdNeitherMeetNorLeaveTheScreen) {
    Speech talk;
    for (int i = 0; i < 8; i++) {                          // two rows, the second right behind the first, the outer ones half in view
        auto who = talk.speaker(("Pupil " + std::to_string(i)).c_str());
        // Columns stand at -1.95, -0.65, 0.65 and 1.95, with the second row half a unit behind.
        who->setPosition({static_cast<float>(i % 4) * 1.3f - 1.95f, 0, i < 4 ? 0.f : 0.5f});
        talk.say(who, i % 2 ? "Hello!" : "I forgot my homework again, and the teacher has noticed.");
    }
    // Pixels divided by the canvas unit, so that the screen is measured like the places of the
    // bubbles.
    Vec2 screen = Camera::main()->size() / Canvas::unit();
    auto prompt = talk.with(&TownPrompts::AbilityIndicatorShare)->get<Place>();
    // With anchors and pivot at zero, at is the lower left corner, which the box below relies on.
    prompt->low = prompt->high = prompt->pivot = {};
    prompt->at = screen * .5f;
    prompt->size = {160, 44};
    talk.town.run(1);

    struct Box { Vec2 low, high; };
    // Starts with the prompt, so bubbles have to keep clear of it as well as of each other.
    std::vector<Box> seen{{prompt->at, prompt->at + prompt->size}};
    for (auto& bubble : TownTalk::now().ChatBubbles) {
        if (!bubble->m_All_UI->active()) continue;
        auto panel = bubble->m_All_UI->get<Place>();
        Vec2 low = bubble->object()->get<Place>()->at + panel->at, high = low + panel->measured();
        for (auto& other : seen)
            EXPECT_FALSE(low.x < other.high.x && other.low.x < high.x && low.y < other.high.y && other.low.y < high.y) << bubble->NameText->text;
        EXPECT_GE(std::min(low.x, low.y), 0);
        EXPECT_LE(high.x, screen.x);
        EXPECT_LE(high.y, screen.y);
        float head = Camera::main()->toScreen(bubble->m_Character->position()).x / Canvas::unit();
        bool points = bubble->m_All_UI->get<Image>()->sprite == "bubble";
        EXPECT_TRUE(low.x < head + 40 && high.x > head - 40) << "it hangs over somebody else";
        // Only the "bubble" picture has a tail to judge; a panel with another one just has to be
        // near its speaker.
        EXPECT_TRUE(!points || std::abs(bubble->object()->get<Place>()->at.x - head) < 60) << "its tail points at somebody else";
        seen.push_back({low, high});
    }
    EXPECT_GE(seen.size(), 3u);                            // the prompt is one of them
    // Prompt included, so two or three of the eight speakers are shown.
    EXPECT_LE(seen.size(), 4u) << "nobody reads that many";
}

TEST(Speech, NobodysWordsLieBelowTheCountsOrAQuestion) {
    Speech street;
    auto strip = copy(Resources::object("Interface/Counts"), copy(Resources::object("Interface/Hud")))->find("Strip")->get<Place>();
    auto question = TownTalk::now().m_CanvasCommand = copy(Resources::object("Interface/Question"));
    question->setActive(true);
    auto who = street.speaker("Pupil");
    auto area = [](const Place& place) {
        // Corners are taken on the screen, because the bubbles and the question lie on different
        // canvases and their own coordinates cannot be compared.
        Spot spot = place.spot();
        return std::pair{spot.frame.toScreen({}), spot.frame.toScreen(spot.size)};
    };
    int seen = 0;
    // Six steps across and eight up make 48 positions. Steps of .5 and .25 are exact in a float,
    // so none is lost to rounding.
    for (float x = 0; x < 3; x += .5f)
        for (float y = 0; y < 2; y += .25f) {
            who->setPosition({x, y, 0});
            street.say(who, "Hello!");
            street.town.run(.2f);
            for (auto& bubble : TownTalk::now().ChatBubbles) {
                if (!bubble->m_All_UI->active()) continue;
                auto [low, high] = area(*bubble->m_All_UI->get<Place>());
                for (auto& taken : {strip, question->find("Page")->get<Place>()}) {
                    auto [left, right] = area(*taken);
                    EXPECT_FALSE(low.x < right.x && left.x < high.x && low.y < right.y && left.y < high.y) << x << " " << y;
                }
                seen++;
            }
        }
    // Bubbles may be hidden at some positions, but not at so many that the check above means
    // little.
    EXPECT_GT(seen, 20);
}

TEST(Speech, NobodysLineHangsOverTheFaceOfWhoeverStandsBeside) {
    Speech talk;
    // Every layer counts, so the silent one's collider is found whichever layer it is on.
    TownTalk::now().PlayerLayerMask = ~0u;
    auto silent = talk.speaker("Didez");
    silent->setPosition({.9f, 0, 1});
    silent->add<SphereCollider>()->setRadius(.3f);
    silent->get<CharacterStatus>()->Headtrm = makeObject("Head", silent);
    silent->get<CharacterStatus>()->Headtrm->setLocalPosition({0, 1.3f, 0});
    for (auto [name, x] : {std::pair{"Zezi", -.3f}, {"Rez", 0.f}}) {
        auto who = talk.speaker(name);
        who->setPosition({x, 0, 1});
        talk.say(who, "I made up today's song. It has one line so far.");
    }
    talk.town.run(1);
    // The middle of the face, in canvas units like the panels below.
    Vec2 face = Vec2{Camera::main()->toScreen({.9f, 1.4f, 1}).x, Camera::main()->toScreen({.9f, 1.4f, 1}).y} / Canvas::unit();
    int  seen = 0;
    for (auto& bubble : TownTalk::now().ChatBubbles) {
        if (!bubble->m_All_UI->active()) continue;
        auto panel = bubble->m_All_UI->get<Place>();
        Vec2 low = bubble->object()->get<Place>()->at + panel->at, high = low + panel->measured();
        EXPECT_FALSE(face.x > low.x && face.x < high.x && face.y > low.y && face.y < high.y) << bubble->NameText->text;
        seen++;
    }
    // Both lines must be shown, so hiding one is no way to keep the face free.
    EXPECT_EQ(seen, 2);
}

TEST(TypedText, TitlesCarryNoHiddenFields) {
    TestWorld town;
    auto editor = town.add<CanvasCharaEditManager>();
    editor->PropsTitles = {"", ""};
    editor->SaveSlotNum = 1;
    auto field = makeObject("Field");
    // Taking out "<split>" once would join the rest into a new "<split>", so removal has to go on
    // until none is left. The line break and the control character go too.
    field->add<TextField>()->text = "My\nroom<sp<split>lit>\x01!";
    field->add<InputManager>()->InputPropsSaveTitleName();
    EXPECT_EQ(editor->PropsTitles[1], "Myroom!");
}

// Blanks around the number and a leading plus are accepted, but the whole text has to be a number:
// "3m" and "1,5" are refused rather than read as 3 and 1. Ten thousand is still a place, 10,001 is
// not.
TEST(TypedText, OnlyNumbersThatAPlaceCanHaveCount) {
    struct { const char* typed; std::optional<float> read; } cases[] = {
        {"1.5", 1.5f}, {" +12 ", 12.f}, {"-0.25", -0.25f}, {"10000", 10000.f}, {"10001", {}}, {"-1e30", {}}, {"1e999", {}},
        {"NaN", {}},   {"Infinity", {}}, {"-inf", {}},     {"", {}},           {" ", {}},     {"3m", {}},    {"1,5", {}},
    };
    for (auto& [typed, read] : cases) EXPECT_EQ(InputManager::NumberIn(typed), read) << typed;
}

// Ten guests stand in a line from z = 3 to z = 12, and the last one is talking with the player.
// When the neighbour needs a bubble, that last guest is passed over and the next furthest, at z =
// 11, loses theirs.
TEST(Speech, TheFurthestGivesWayAndWhoTalksWithThePlayerKeepsTheirs) {
    Speech hall;
    std::vector<Ref<Object>> crowd;
    for (int i = 0; i < 10; i++) {
        crowd.push_back(hall.speaker("Guest"));
        crowd[static_cast<size_t>(i)]->setPosition({0, 0, 3.f + static_cast<float>(i)});
        hall.say(crowd[static_cast<size_t>(i)], "Hello");
    }
    TownPlayer::now().m_CharacterStatus->GiveChara = crowd[9];
    auto stranger = hall.speaker("Stranger"), neighbour = hall.speaker("Neighbour");
    // Too far off to be read, so this line must not get a bubble at all.
    stranger->setPosition({0, 0, 200});
    neighbour->setPosition({0, 0, 1});
    hall.say(stranger, "Can you hear me?");
    EXPECT_EQ(hall.said(stranger), "") << "nobody could read it";
    hall.say(neighbour, "Hi");
    EXPECT_EQ(hall.said(neighbour), "Hi|");
    EXPECT_EQ(hall.said(crowd[8]), "") << "the furthest";
    EXPECT_EQ(hall.said(crowd[9]), "Hello|") << "who talks with the player";
}
