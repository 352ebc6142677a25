#pragma once
#include "platform/ui/controls.hpp"

#include <optional>

/// What the player steers with, by name. Keys stand in for all of it, as `content/interface/keys.txt` tells.
/// Hidden controls read as not pressed. A key whose button is on no screen, as that of a motion, counts wherever one walks.
class TouchControls {
public:
    static bool  pressed(const std::string& button);      ///< in this frame
    static bool  held(const std::string& button);
    static bool  released(const std::string& button);     ///< in this frame
    static float axis(const std::string& name);           ///< of a button: 1 while it is held
    static float scale(const std::string& axis);
    static void  setScale(const std::string& axis, float scale);

    static void keepFaint(bool on);                       ///< thumb buttons, also while they are used

    static void keyDown(const std::string& key);          ///< "Space", "W", "Left"
    static void keyUp(const std::string& key);

private:
    friend class Fingers;
    static void roll(float steps);                        ///< the mouse's wheel, as the axis "Mouse ScrollWheel"
    static void update(float realStep);                   ///< once a frame, after the touches
};

/// One button of the play screen.
class TouchButton : public Control {
public:
    std::string button;
    bool        rests = false;                            ///< fades while nobody touches the screen
    bool        taps = false;                             ///< only a tap counts, not a finger that looks round from there

    TouchButton();
    ~TouchButton() override;
    void onEnable() override;
    void onDisable() override;
    void onPress(const Finger&) override { down_ = !taps; }
    void onClick() override { down_ |= taps; }
    void onRelease(const Finger&) override { up_ = true; }
    bool keepsFinger() const override { return true; }
    void arrange(Spot& spot) override;

private:
    friend class TouchControls;
    bool down_ = false, up_ = false;                      // since the last frame
    bool pressed_ = false, held_ = false, released_ = false;
};

/// Gives two axes from -1 to 1.
class TouchStick : public Control {
public:
    std::string across, upright;                          ///< the axes' names
    float       speed = 0;                                ///< above 0 it acts like a trackpad, this many units a second

    void onEnable() override;
    void onDisable() override;
    void onPress(const Finger& finger) override { onDrag(finger); }
    void onDrag(const Finger& finger) override;
    void onRelease(const Finger&) override { tilt_ = {}; }
    bool keepsFinger() const override { return true; }
    void arrange(Spot& spot) override;
    void paintOver(Painter& painter, const Spot& spot) override;

private:
    friend class TouchControls;
    Vec2 tilt_;
};

/// A steering wheel: turned with a finger, or pulled to a side from its middle, it gives one axis from -1 to 1. Let go it turns back.
class TouchWheel : public Control {
public:
    static inline bool FollowsTilt = false;               ///< let go it turns as the device is tilted

    std::string across;
    float       most = 270;                               ///< degrees either way
    float       back = 1000;                              ///< degrees a second

    float angle() const { return angle_; }                ///< positive to the right

    void onEnable() override;
    void onDisable() override;
    void onPress(const Finger& finger) override;
    void onDrag(const Finger& finger) override;
    bool keepsFinger() const override { return true; }
    void arrange(Spot& spot) override;

private:
    friend class TouchControls;
    Vec2  fromMiddle(const Finger& finger) const;
    float angle_ = 0, last_ = 0;
    std::optional<float> pulledFrom_;                     // across its middle, where the finger began
};

/// Gives two axes: the way that a finger went in this frame, in units.
class Trackpad : public Control {
public:
    std::string across, upright;

    void onEnable() override;
    void onDisable() override;
    void onPress(const Finger& finger) override { last_ = finger.at; }
    void onDrag(const Finger& finger) override;
    bool keepsFinger() const override { return true; }
    bool isGround() const override { return true; }

private:
    friend class TouchControls;
    Vec2 way_, last_;
};
