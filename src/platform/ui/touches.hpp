#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <vector>

class Control;
class Object;

/// One finger on the screen; the mouse is one, too. Pixels from the screen's lower left, as cameras tell them.
struct Finger {
    int    id;
    Vec2   at, before, start;                  ///< now, a frame ago, when it came down
    double since;                              ///< real time of that
    bool   began = true, ended = false;        ///< in this frame
};

/// Touches come as plain events from a window or a test and act at the start of the next frame.
class Touches {
public:
    static void begin(int finger, Vec2 pixel);
    static void move(int finger, Vec2 pixel);
    static void end(int finger);
    static void scroll(Vec2 pixel, float steps);          ///< the mouse's wheel, up is positive

    static const std::vector<Finger>& now();              ///< in the order they came down; the first is the raw first touch
    static double idleSeconds();                          ///< real ones since the last touch

    /// Pixels that a finger may stray before it drags instead of pressing.
    static void  setDragThreshold(float pixels);
    static float dragThreshold();

    /// What was pressed last, until a finger comes down elsewhere.
    static Ref<Control> selected();
};
