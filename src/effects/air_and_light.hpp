#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

// Zones that change how far one sees, and lamps that scenes bring along.

/// Smoke or mist round the camera, in caves and dark rooms.
class ChangeFogDistance : public Component {
public:
    float  StartDis = -15, EndDis = 140;               ///< metres
    bool   AutoMinusStart = false;                     ///< the farther the camera sees, the farther away it begins
    bool   SetEndDisCameraFarClipPlane = false;        ///< it ends where the camera's view does
    Colour _color;

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;
    void onDisable() override;

private:
    void clear();
    bool inside_ = false;
};

/// It gets dark and murky around whoever walks or drives in: tunnels. All such zones share one darkness.
class FogTrigger : public Component {
public:
    static inline bool fogActive = false;              ///< it is wanted

    bool  FogON = false;                               ///< entering brings it; else entering ends it
    bool  OffOnExit = false;                           ///< entering brings it, and leaving ends it
    float EndDis = 70;                                 ///< metres that one still sees

    void onStep() override;                            ///< only while the fog changes
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
    void onDestroy() override;

private:
    void want(bool fog);
};

/// Rooms are lit at night while the camera is in here.
class RoomLightTrigger : public Component {
public:
    bool Force = true;                                 ///< though the player wants no light in rooms

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;
    void onDisable() override;

private:
    bool forcing_ = false;
};

/// A lamp that burns with those of the streets.
class AddNightLight : public Component {
public:
    void onStart() override;
};
