#pragma once
#include "platform/component.hpp"
#include "platform/picture.hpp"

// Things whose colours or snow change by themselves.

enum class MaterialAnimeType { RainbowChange, Blinking, TreeBlink };

/// Runs colours through all things of a material: rainbows, blinking signs, or three lamps that take turns.
class MaterialAnimation : public Component {
public:
    std::vector<MaterialRef> _material;
    MaterialAnimeType animeType = MaterialAnimeType::RainbowChange;
    float   Spd = 0.06f;                               ///< a second
    float   HSV_H = 0, HSV_S = 0.85f, HSV_V = 1;       ///< hue, saturation and brightness, 0 to 1
    bool    Reverse = false, Rising = false;           ///< it fades in again instead of starting anew; it does so now
    float   Vmax = 1, Vmin = 0;
    uint8_t CntMaxNum = 6;                             ///< three lamps: turns until it begins again

    void onStart() override;
    void onPhysicsStep() override;

private:
    void paint(size_t material);
    void fade(float by);
    void takeTurns(float by);

    uint8_t turn_ = 0;
};

/// How much it snows here, and how deep the snow lies.
class SnowControl : public Component {
public:
    Ref<Object>    _surfaceSnow;
    MaterialRef    _meshSnow1, _meshSnow2;             ///< of what gets white
    Ref<Particles> _particle;
    float          _value = 0;                         ///< 0 to 1

    void Value(float amount);

    void onStart() override { Value(_value); }
};
