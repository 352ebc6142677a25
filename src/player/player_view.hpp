#pragma once
#include "platform/ref.hpp"
#include "player/camera_state.hpp"

#include <vector>

class Object;

/// How somebody is seen: what the camera looks at, from how far and through which lens. It is worked out in every frame from what
/// they are doing and how large they are. So nobody sets any of it, and nobody has to put it back.
struct PlayerView {
    CameraState preset;                ///< of content/objects/Camera.json, but never nearer than a whole body needs
    Ref<Object> anchor;                ///< the body itself, one of its bones, or what it rides on
    float       above = 0;             ///< metres from there to the shoulders
    Ref<Object> carrier;               ///< what takes them along, or they themselves: never in the way
    bool        lies = false;
    bool        sits = false;          ///< one looks over whoever sits behind them, until one looks about
    float       fromAbove = 0;         ///< degrees, at least: for whoever lies or sits on the ground
    bool        follows = false;       ///< it stays behind them, wherever the player has looked
    bool        performs = false;      ///< on a stage or before others: one looks at them from there, until one looks about
    float       closer = 0, beside = 0;        ///< for whoever aims: degrees, and metres past the own head
    Ref<Object> eyes;                  ///< of a vehicle's driver, if it is seen through them

    PlayerView() = default;
    PlayerView(Object& body, const std::vector<CameraState>& presets);

    static bool onWildRide(const Object& body);        ///< which has a camera of its own, that turns over with its rider
};
