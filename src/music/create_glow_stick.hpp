#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// A stick of light whose form is made when it starts. It turns its flat side to the camera.
class CreateGlowStick : public Component {
public:
    float  height = 0.75f, width = 0.35f;              ///< half its body's length and width; a cap is as long as half the width
    Colour color;

    void onStart() override;
    void onLateStep() override;

private:
    Ref<Object> stick_;
};
