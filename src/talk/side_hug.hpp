#pragma once
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"

class Animator;

/// Two pals side by side, an arm around each other: over the shoulders of the smaller one, across the back of the taller.
/// It sits on the one on the left and lasts as long as both play along.
class SideHug : public Component {
public:
    static constexpr float Lasts = 2.6f;               // seconds

    /// How far apart they stand, shoulder to shoulder.
    static float Apart(Object& left, Object& right);
    static void  Start(Object& left, Object& right);

    void onLateStep() override;
    void onDestroy() override { meet(true); }

private:
    void meet(bool on);                                ///< whether they bump into each other

    Ref<Animator> left_, right_;
    Playing       leftPlays_, rightPlays_;
    float         since_ = 0;
};
