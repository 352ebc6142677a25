#include "music/stage_lamp.hpp"

#include "music/beat_player.hpp"
#include "music/live_music_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "town/town_music.hpp"

static const Register<StageLamp> type("StageLamp", [](Fields<StageLamp>& it) {
    it.field("Group", &StageLamp::Group);
    it.field("Whole", &StageLamp::Whole);
    it.field("Split", &StageLamp::Split);
});

void StageLamp::onWake() {
    for (auto& shape : object()->allInChildren<Shape>(true)) shape->shared = {std::make_shared<Material>()};
}

/// How much is seen of a beam: nobody who looks out of it, or right past it, is dazzled.
static float seenOf(const Object& beam, float radius) {
    constexpr float reaches = 4.3f, soft = 1.2f;       // metres
    auto camera = Camera::main();
    if (!camera) return 1;
    Vec3  lens = beam.toLocal(camera->object()->position());
    float along = clamp01(-lens.y / reaches), beyond = std::max({lens.y, -lens.y - reaches, 0.f});
    return clamp01((length(flat(lens)) - radius * along + beyond) / soft);
}

static void show(const Ref<Object>& beam, bool on, float width, Colour colour, float radius) {
    if (!beam) return;
    beam->setActive(on);
    if (!on) return;
    beam->setLocalScale({width, 1, width});
    colour.a *= seenOf(*beam, radius);
    if (auto shape = beam->get<Shape>()) shape->material()->setColour(colour);
}

void StageLamp::onStep() {
    constexpr float swing = 14;                        // degrees to each side, there and back in eight beats
    constexpr float flash = 0.6f;                      // more light on the beat itself
    auto town = TownMusic::here();
    auto live = town ? town->mLiveMusicManager : nullptr;
    if (!live) return;
    const Material& light = *live->LightMates.at(static_cast<size_t>(Group));
    bool plays = live->enabled() && live->m_Music;
    if (!plays && shown_ == light.version) return;
    shown_ = plays ? ~0u : light.version;

    float beat = plays ? live->m_Music->Beat() : 0;
    float power = light.number("_TexPower"), pulse = plays ? flash * std::exp(-4 * (beat - std::floor(beat))) : 0;
    bool  on = plays && power > 0, split = light.number("_DividePower") > 0;
    Colour colour = light.colour();
    show(Whole, on && !split, 1 + 8 * light.number("_ConeWidth"), colour, .75f);
    show(Split, on && split, 1 + 8 * light.number("_ConeWidth"), colour, 1.4f);
    if (auto lamp = object()->inChildren<Light>(true)) {
        lamp->setEnabled(on);
        lamp->colour = colour;
        lamp->intensity = power * (1 + pulse);
    }
    object()->setLocalAngles({swing * std::sin(beat * 0.7853982f), object()->localAngles().y, 0});
}
