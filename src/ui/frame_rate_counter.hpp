#pragma once
#include "platform/component.hpp"

class Text;

/// Measures how many frames a second the game draws.
class FrameRateCounter : public Component {
public:
    bool      ON = true;                               ///< and shows it
    Ref<Text> m_text;

    void onStep() override;

private:
    int   frames = 0;
    float time = 0;
};
