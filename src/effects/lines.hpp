#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

// Lines of light.

/// A laser along its object's z axis: it swells and shrinks, and dashes run along it.
class LaserPulse : public Component {
public:
    float m_ScrollSpeed = -0.5f;                       ///< of the picture on it, lengths a second
    float m_MinWidth = 0.3f, m_MaxWidth = 0.7f;        ///< shares of its shape
    float m_PulseSpeed = 0.5f;

    void onStep() override;
};

/// The trail of something that flies. It fades where it is once that has gone.
class TrailFadeOut : public Component {
public:
    float forrowRate = 0;                              ///< share of its speed with which it drifts on
    float fadeTime = 1;                                ///< seconds

    /// What carries trails will be hidden and used again: they stay behind, and it gets new ones.
    static void LetGo(Object& carrier);

    void onStart() override;
    void onStep() override;

private:
    Routine FadeOut(Vec3 velocity);

    Vec3 last_;
    bool fades_ = false;
};
