#include "platform/picture/lamps.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/sight/effects.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

static std::vector<Lamp> lamps;

const std::vector<Lamp>& lampsNow() { return lamps; }

static Vec3 rgb(Colour colour, float strength) { return Vec3{colour.r, colour.g, colour.b} * strength; }

void gatherLamps() {
    lamps.clear();
    for (const Light* light : Present<Light>::all())
        if (light->kind != Light::Sun) lamps.push_back({light->object()->drawn().at, rgb(light->colour, light->intensity), std::max(light->range, .1f)});
    for (const Particles* one : Present<Particles>::all()) {
        const Effect* effect = one->playing() ? one->described() : nullptr;
        if (!effect || effect->reach <= 0) continue;
        float flicker = .85f + .1f * std::sin(static_cast<float>(Time::now()) * 11) + .05f * std::sin(static_cast<float>(Time::now()) * 27);
        lamps.push_back({one->object()->drawn().at, rgb(effect->light, flicker), effect->reach * one->size});
    }
}
