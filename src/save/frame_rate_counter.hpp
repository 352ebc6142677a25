#pragma once
#include "platform/component.hpp"

class Text;

/// Measures how many steps a second the game makes.
class FrameRateCounter : public Component {
public:
    bool      ON = true;                               ///< and shows it
    Ref<Text> m_text;

    void onPhysicsStep() override;

private:
    int   steps = 0;
    float time = 0;
};
