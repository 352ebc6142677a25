/*
 * Changes material colours on physics steps and sets the amount of snow. MaterialAnimation keeps
 * its colour as hue, saturation and brightness; a step paints the present values first and then
 * moves them on for the next. SnowControl spreads one amount over falling snow, whitened materials
 * and the layer on the ground, at the start and whenever Value is called.
 */
#include "effects/materials.hpp"

#include "platform/enum_members.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

static const RegisterMembers<MaterialAnimeType> ways;
static const Register<MaterialAnimation> colours("MaterialAnimation", [](Fields<MaterialAnimation>& it) {
    it.field("_material", &MaterialAnimation::_material); it.field("animeType", &MaterialAnimation::animeType);
    it.field("Spd", &MaterialAnimation::Spd); it.field("HSV_H", &MaterialAnimation::HSV_H); it.field("HSV_S", &MaterialAnimation::HSV_S);
    it.field("HSV_V", &MaterialAnimation::HSV_V); it.field("Reverse", &MaterialAnimation::Reverse); it.field("Rising", &MaterialAnimation::Rising);
    it.field("Vmax", &MaterialAnimation::Vmax); it.field("Vmin", &MaterialAnimation::Vmin); it.field("CntMaxNum", &MaterialAnimation::CntMaxNum);
});
static const Register<SnowControl> snow("SnowControl", [](Fields<SnowControl>& it) {
    it.field("_surfaceSnow", &SnowControl::_surfaceSnow); it.field("_meshSnow1", &SnowControl::_meshSnow1);
    it.field("_meshSnow2", &SnowControl::_meshSnow2); it.field("_particle", &SnowControl::_particle);
    it.field("_value", &SnowControl::_value);
    it.handler("Value", &SnowControl::Value);
});

// ---- Colours ----

static Colour tint(float hue, float saturation, float brightness) {
    // For hue 0, saturation 0.85 and brightness 1, red is 3 away and gets 1, while green and blue
    // are 1 away and get 0.15.
    auto share = [&](float shifted) {
        float away = std::abs(std::fmod(hue + shifted, 1.f) * 6 - 3);      // 3 where it is strongest
        return brightness * (1 - saturation + saturation * std::clamp(away - 1, 0.f, 1.f));
    };
    return {share(0), share(2 / 3.f), share(1 / 3.f), 1};
}

void MaterialAnimation::onStart() {
    if (!_material.empty()) return;
    logError("Material : Not Found");
    setEnabled(false);
}

void MaterialAnimation::paint(size_t material) {
    // Missing materials are skipped, so three lamps may take turns with fewer than three set.
    if (material >= _material.size() || !_material[material]) return;
    _material[material]->setColour(tint(HSV_H, HSV_S, HSV_V));
    _material[material]->version++;
}

void MaterialAnimation::onPhysicsStep() {
    float by = Spd * Time::physicsStep();
    switch (animeType) {
        case MaterialAnimeType::RainbowChange:
            paint(0);
            // At 0.06 a second the hue needs about 17 seconds to go round.
            if ((HSV_H += by) > 1) HSV_H = 0;
            break;
        case MaterialAnimeType::Blinking:
            paint(0);
            fade(by);
            break;
        case MaterialAnimeType::TreeBlink: takeTurns(by); break;
    }
}

void MaterialAnimation::fade(float by) {
    HSV_V += Reverse && Rising ? by : -by;
    // Without Reverse the brightness jumps back to Vmax; with it, it climbs again until it passes
    // Vmax.
    if (HSV_V < Vmin) Reverse ? Rising = true : HSV_V = Vmax;
    if (HSV_V > Vmax) Rising = false;
}

/// The three lamps one after the other and back, then all of them together.
void MaterialAnimation::takeTurns(float by) {
    static constexpr size_t alone[]{0, 1, 2, 1, 0};
    if (turn_ < std::size(alone)) paint(alone[turn_]);
    else
        for (size_t i = 0; i < 3; i++) paint(i);
    HSV_V = std::clamp(HSV_V + (Rising ? by : -by), Vmin, Vmax);
    if (HSV_V <= Vmin) Rising = true;
    // A turn ends at full brightness, so the next lamp starts bright, dims and comes back.
    if (HSV_V < Vmax || !Rising) return;
    Rising = false;
    // CntMaxNum is the last turn, counted from 0: with 6 there are five turns of single lamps and
    // two of all three.
    turn_ = turn_ < CntMaxNum ? turn_ + 1 : 0;
}

// ---- Snow ----

void SnowControl::Value(float amount) {
    constexpr float deep = 0.05f;              // metres when it snows hardest
    _value = amount;
    if (_particle) {
        _particle->rate = amount;
        amount > 0 ? _particle->play() : _particle->stop();
    }
    // An amount of 0 gives the materials -1.5, an amount of 1 gives -0.5.
    for (auto& one : {_meshSnow1, _meshSnow2})
        if (one) one->setNumber("_SnowLevel", amount - 1.5f);
    if (!_surfaceSnow) return;
    // Hidden at 0, where its height would be nothing; at 0.5 it is scaled to 0.025.
    _surfaceSnow->setActive(amount > 0);
    _surfaceSnow->setLocalScale({1, amount * deep, 1});
}
