#pragma once
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "town/town_talk.hpp"

#include <gtest/gtest.h>

/// The button of that answer, as a question, a counter or the bag offers it. None if it is not offered.
inline Ref<Button> answerNumber(int option) {
    for (auto& menu : World::all<SentakusiCommandManager>())
        if (option >= 1 && option <= std::ssize(menu->Sentakusi))
            if (auto& button = menu->Sentakusi[static_cast<size_t>(option - 1)]; button->object()->active()) return button;
    return {};
}

/// As a finger does. 0 leaves the question, and so does what is not offered.
inline void tapAnswer(int option) {
    if (auto button = answerNumber(option)) button->click();
    else TownTalk::now().ChoiceSentakusi = 0;
}

/// What one says to somebody, or does with them, stands on the button: "Wait here".
inline void tapInTalk(const std::string& tile) {
    auto button = TownTalk::now().m_CanvasTalk->findBelow(tile);
    ASSERT_TRUE(button && button->active()) << tile << " is not offered";
    button->get<Button>()->click();
}
