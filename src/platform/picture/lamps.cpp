#include "platform/picture/lamps.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/roof.hpp"
#include "platform/sight/effects.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

#include <unordered_map>

constexpr float Outdoors = 1.4f;               // share of its range: a street lamp's pool ends softly

static std::vector<Lamp> lamps;

const std::vector<Lamp>& lampsNow() { return lamps; }

static Vec3 rgb(Colour colour, float strength) { return Vec3{colour.r, colour.g, colour.b} * strength; }

Vec3 warmthAt(Vec3 lamp) { return lerp(Vec3{1, 1, .97f}, Vec3{1.16f, .90f, .60f}, .5f + .5f * std::sin(lamp.x * .23f + lamp.z * .19f)); }

float Lamp::share(Vec3 point) const {
    if (edge <= -1) return 1;
    float ahead = dot(normalised(point - at), towards), soft = (1 - edge) * .35f;
    return clamp01((ahead - edge) / soft);
}

/// A head lamp shines along the street, one over a stage down onto it: its light lies where the ground is.
static float floorUnder(Vec3 lamp, Vec3 towards, float reach) {
    RayHit ground;
    if (Physics::ray(lamp, towards.y < -.5f ? towards : -Up, &ground, reach)) return ground.point.y;
    return lamp.y - 1;
}

/// Looked for again only where a lamp has moved.
struct Roof {
    Ref<const Object> lamp;
    Vec3              from;
    bool              found;
};
static std::unordered_map<const Object*, Roof> roofs;

static bool isInside(const Object& lamp, Vec3 at) {
    Roof& roof = roofs[&lamp];
    if (roof.lamp != &lamp || distance(roof.from, at) > 1) roof = {&lamp, at, underRoof(at)};
    return roof.found;
}

static Lamp lampOf(const Light& light) {
    auto [at, turn] = light.object()->drawn();
    Lamp lamp{at, rgb(light.colour, light.intensity), std::max(light.range, .1f)};
    lamp.inside = isInside(*light.object(), at);
    if (!lamp.inside && light.kind == Light::Lamp) lamp.reach *= Outdoors;
    if (light.kind == Light::Spot) {
        lamp.towards = turn * Forward;
        lamp.edge = std::cos(radians(light.angle) / 2);
        lamp.floor = floorUnder(at, lamp.towards, lamp.reach);
    }
    return lamp;
}

void gatherLamps() {
    lamps.clear();
    if (Time::frame() % 300 == 0) std::erase_if(roofs, [](auto& one) { return !one.second.lamp; });
    for (const Light* light : Present<Light>::all())
        if (light->kind != Light::Sun) lamps.push_back(lampOf(*light));
    for (const Particles* one : Present<Particles>::all()) {
        const Effect* effect = one->playing() ? one->described() : nullptr;
        if (!effect || effect->reach <= 0) continue;
        float flicker = .85f + .1f * std::sin(static_cast<float>(Time::now()) * 11) + .05f * std::sin(static_cast<float>(Time::now()) * 27);
        lamps.push_back({one->object()->drawn().at, rgb(effect->light, flicker), effect->reach * one->size});
    }
}
