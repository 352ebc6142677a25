#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

class Animator;

/// Plays what a body without abilities does: it steps as fast as something moves it, and strikes, winces and falls when that happens.
class CreatureMotions : public Component {
public:
    void Strike();                                     ///< a shot has left it
    void Wince();
    void Fall();
    void Rise();
    void PleaseItself();                               ///< now and then, while it stands about

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    void step(float speed);
    Ref<Animator> animator_;
    Vec3  before_;
    float speed_ = 0, input_ = 0;
    bool  fallen_ = false;
};
