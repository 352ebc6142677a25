#include "maker/chara_make_manager.hpp"
#include "npc/is_rendered.hpp"
#include "platform/picture.hpp"
#include "platform/ui/text_field.hpp"
#include "player/chat_hp_ui.hpp"
#include "player/input_manager.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "tests/player/player_half.hpp"

struct Speech : PlayerHalf {
    Speech() {
        auto canvas = copy(Resources::object("Interface/Hud"));
        for (auto& bubble : game->ChatBubbles) bubble = copy(Resources::object("Interface/ChatBubble"), canvas)->get<ChatHP_UI>();
        auto eye = makeObject("Eye");
        eye->setTag("MainCamera");
        eye->setPosition({0, 1, -3});
        eye->add<Camera>();
    }
    Ref<Object> speaker(const char* name) {
        auto who = body(name);
        who->add<IsRendered>()->isRendered = true;
        return who;
    }
    void say(Ref<Object> who, const char* text) { game->ChatNewText(who, text, 0.2f, 8, 5, {}); }
    std::string said(Ref<Object> who) {
        std::string all;
        for (auto& bubble : game->ChatBubbles)
            if (bubble->m_Character == who) all += bubble->ChatText->text + "|";
        return all;
    }
};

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
    talk.game->HideChatFromCharacter(other);
    EXPECT_EQ(talk.said(other), "");
    talk.town.run(6);
    EXPECT_EQ(talk.said(one), "");
}

TEST(Speech, WhoIsNearButOutOfViewIsReadBelow) {
    Speech talk;
    auto subtitle = copy(Resources::object("Interface/Hud"))->find("Subtitle");
    for (auto& bubble : talk.game->ChatBubbles) bubble->Jimaku = subtitle;
    auto who = talk.speaker("Mio");
    who->get<IsRendered>()->isRendered = false;
    talk.say(who, "Behind you!");
    talk.town.frames(2);
    EXPECT_EQ(subtitle->inChildren<Text>()->text, "Behind you!");
    EXPECT_GT(subtitle->get<Place>()->at.y, 0);
    talk.town.run(6);
    EXPECT_LT(subtitle->get<Place>()->at.y, 0);
}

TEST(TypedText, TitlesCarryNoHiddenFields) {
    TestWorld town;
    auto editor = town.add<CanvasCharaEditManager>();
    editor->PropsTitles = {"", ""};
    editor->SaveSlotNum = 1;
    auto field = makeObject("Field");
    field->add<TextField>()->text = "My\nroom<sp<split>lit>\x01!";
    field->add<InputManager>()->InputPropsSaveTitleName();
    EXPECT_EQ(editor->PropsTitles[1], "Myroom!");
}
