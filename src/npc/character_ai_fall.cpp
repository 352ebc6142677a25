#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/content/records.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/rows.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <optional>

// Whoever falls through the ground is put back on it.

constexpr uint32_t Ground = 671'078'377;       // layers on which people and cars can stand: no water, no people, no effects
constexpr float    Sky = 280;                  // nothing stands higher

namespace {
struct Floor {
    float left, right, near, far, below;
    std::optional<float> height;               // none: this ground is as it should be
};

const std::vector<Floor>& floors() {
    static const std::vector<Floor> all = [] {
        std::vector<Floor> read;
        eachRow(CONTENT_FOLDER "/people/floors.txt", [&](std::istringstream& row, const std::string& where) {
            Floor       one{};
            std::string height;
            if (!(row >> one.left >> one.right >> one.near >> one.far >> one.below >> height))
                throw std::invalid_argument(where + ": four bounds, a height and a floor are wanted");
            if (height != "-") one.height = toFloat(height);
            read.push_back(one);
        });
        return read;
    }();
    return all;
}

const ReadAtStart table([] { floors(); });

std::optional<float> floorBelow(Vec3 at) {
    for (auto& one : floors())
        if (at.x > one.left && at.x <= one.right && at.z > one.near && at.z <= one.far && at.y < one.below) return one.height;
    return {};
}

/// Indoors the storey counts and not the roof; out of doors a hill may be higher than the floor that the table names.
void putBack(Object& fallen, float floor, float above) {
    constexpr float headroom = 1.8f, high = 100;
    Vec3   at = fallen.position();
    RayHit ground;
    bool   found = Physics::ray({at.x, floor + headroom, at.z}, -Up, &ground, 2 * headroom, Ground, Triggers::Ignore, &fallen) ||
                 Physics::ray(at + Up * high, -Up, &ground, 2 * high, Ground, Triggers::Ignore, &fallen);
    put(fallen, found ? ground.point + Up * above : Vec3{at.x, floor, at.z}, {});
}

bool putVehicleBack(Object& driver, float floor) {
    if (auto car = driver.get<DriveOmbraVehicle>(); car && car->IsActive()) {
        if (!car->m_VehicleController) return false;
        putBack(*car->m_VehicleController->object(), floor, 0);
        return true;
    }
    auto bike = driver.get<RideBike>();
    if (!bike || !bike->IsActive()) return false;
    bool there = bike->m_BikeController.alive();
    if (there) putBack(*bike->m_BikeController->object(), floor, 0);
    bike->StopAbility(true);
    return there;
}
}

bool Wayfarer::FallOverCheck(Ref<Object> body, bool vehicleToo) {
    Vec3 at = body->position();
    auto floor = floorBelow(at);
    if (!floor) {
        if (at.y > Sky) body->setPose({at.x, Sky, at.z}, {});
        return false;
    }
    auto town = TownVehicles::here();
    if (vehicleToo && town && town->DriveModeNow) return putVehicleBack(*body, *floor);
    putBack(*body, *floor, 0.01f);
    return true;
}

/// Enemies who were buried east of the town come up through what lies above them.
void Wayfarer::UnderCheckRaycast() {
    constexpr float east = 235, high = 100, cave = -1, surface = 70;
    Vec3   at = object()->position();
    RayHit above;
    if (object()->tag() != "Enemy" || at.x <= east) return;
    if (!Physics::ray(at + Up, Up, &above, high, Ground, Triggers::Ignore, object())) return;
    Vec3 up = above.point.y < cave ? Vec3{above.point.x, surface, above.point.z} : above.point;
    if (m_Agent) m_Agent->warp(up);
    put(*this, up);
    if (m_RagdollGenerater && !m_RagdollGenerater->isRagDoll) m_RagdollGenerater->HipReset();
}
