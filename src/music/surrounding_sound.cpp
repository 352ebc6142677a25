#include "music/surrounding_sound.hpp"

#include "music/sound_manager.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "town/town_hours.hpp"
#include "ui/canvas_weather_manager.hpp"

static const Register<SurroundingSound> type("SurroundingSound", [](Fields<SurroundingSound>& it) {
    it.field("low", &SurroundingSound::low);
    it.field("high", &SurroundingSound::high);
    it.field("from", &SurroundingSound::from);
    it.field("until", &SurroundingSound::until);
    it.field("volume", &SurroundingSound::volume);
    it.field("dry", &SurroundingSound::dry);
    it.field("wet", &SurroundingSound::wet);
    it.field("SchoolDays", &SurroundingSound::SchoolDays);
});

constexpr float Fade = 3;                      // seconds from nothing to full
constexpr float Roof = 12, UnderRoof = 0.3f;   // what is so many metres above leaves that share of it

/// Several of them ask in each frame.
static bool isIndoors(Vec3 ear) {
    static int  frame = -1;
    static bool roof = false;
    if (std::exchange(frame, Time::frame()) != Time::frame()) roof = Physics::ray(ear, Up, nullptr, Roof);
    return roof;
}

void SurroundingSound::onStep() {
    auto sounds = SoundManager::Instance();
    auto camera = Camera::main();
    auto source = object()->get<SoundSource>();
    if (!sounds || !camera || !source) return;

    Vec3 ear = camera->object()->position();
    if (low != high) object()->setPosition({std::clamp(ear.x, low.x, high.x), std::clamp(ear.y, low.y, high.y), std::clamp(ear.z, low.z, high.z)});

    constexpr float morning = 9;                       // before the town's clock runs, at the title
    auto  clock = TownHours::here();
    float hour = clock ? clock->GameTime / 3600 : morning, wanted = 0;
    auto  weather = CanvasWeatherManager::Instance;
    bool  rains = weather && weather->RainObj, free = SchoolDays && clock && clock->week == 0;
    if (!free && (from < until ? hour >= from && hour < until : hour >= from || hour < until))
        wanted = volume * (rains ? wet : dry) * (!SchoolDays && isIndoors(ear) ? UnderRoof : 1);
    float most = Time::realStep() / Fade * volume;
    source->volume += std::clamp(wanted - source->volume, -most, most);
    source->mute = sounds->volume.mute;
}
