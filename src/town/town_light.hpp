#pragma once
#include "platform/component.hpp"

/// Shows the central manager's light, sky and lamps in the picture, and moves the sun across the sky.
class TownLight : public Component {
public:
    static void ShowNightFog(bool on);                 ///< black, and so near that streets end in it

    void onStart() override;
    void onLateStep() override;

private:
    void  FindStreetLamps();
    void  BeginAtNight();
    Quat  SunTurned() const;
    void  MoveSun();
    void  ShowLight();
    float LampsWanted() const;
    void  LightEarly();
    float shownAt = -1;                                // GameTime of the last move
    bool  inRoom_ = false;                             // whose light fades in or out
    bool  early_ = false;                              // the weather has the lamps on before the evening
    Quat  byTheClock_, turned_;                        // how the scene has its sun, and how it is turned now
};
