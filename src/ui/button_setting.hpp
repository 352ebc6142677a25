#pragma once
#include "platform/component.hpp"

class Text;

/// Stands on the game's buttons. What each of them does is a row of a table of `Calls`, see ui/calls.hpp.
class ButtonSetting : public Component {
public:
    Ref<Text>   m_text;                                ///< shows the value just changed
    Ref<Object> trm;                                   ///< where a warp button leads
    int         num = 0;                               ///< an item's number, a friend's id

    static void PlayButtonSound();
    static void PlayButtonSoundEnter();                ///< it takes effect at once
    static void PlayButtonSoundBu();                   ///< refused

    static void PlayAs(int character);                 ///< the playable slot; closes the menu
    void        CloseThisWindow();                     ///< the canvas that it stands in
};
