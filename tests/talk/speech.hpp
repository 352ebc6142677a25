/*
 * Gives the speech tests bubbles to write into and a camera to see them with. Speakers come from
 * speaker, speak through say and are read back with said.
 */
#pragma once
#include "people/body/is_rendered.hpp"
#include "platform/picture.hpp"
#include "talk/chat_hp_ui.hpp"
#include "tests/town/player_half.hpp"
#include "town/town_talk.hpp"

/// People whose bubbles can be read.
struct Speech : PlayerHalf {
    Speech() {
        auto canvas = copy(Resources::object("Interface/Hud"));
        for (auto& bubble : TownTalk::now().ChatBubbles) bubble = copy(Resources::object("Interface/ChatBubble"), canvas)->get<ChatHP_UI>();
        auto eye = makeObject("Eye");
        eye->setTag("MainCamera");
        eye->setPosition({0, 1, -3});
        eye->add<Camera>();
    }
    Ref<Object> speaker(const char* name) {
        auto who = body(name);
        // Marked as in view by hand; a test clears this to put somebody out of sight.
        who->add<IsRendered>()->isRendered = true;
        return who;
    }
    void say(Ref<Object> who, const char* text) { TownTalk::now().ChatNewText(who, text, 0.2f, 8, 5, {}); }
    std::string said(Ref<Object> who) {
        std::string all;
        for (auto& bubble : TownTalk::now().ChatBubbles)
            if (bubble->m_Character == who) all += bubble->ChatText->text + "|";
        return all;
    }
};
