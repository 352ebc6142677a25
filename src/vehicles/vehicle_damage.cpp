#include "vehicles/vehicle_damage.hpp"

#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "player/health.hpp"
#include "platform/world.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<VehicleDamage> type("VehicleDamage", [](Fields<VehicleDamage>& it) {
    it.field("minVelocity", &VehicleDamage::minVelocity);
    it.field("multiplier", &VehicleDamage::multiplier);
    it.field("damageRadius", &VehicleDamage::damageRadius);
    it.field("maxDisplacement", &VehicleDamage::maxDisplacement);
    it.field("strength", &VehicleDamage::strength);
    it.handler("Repair", &VehicleDamage::Repair);
    it.handler("OnVehicleImpact", &VehicleDamage::OnVehicleImpact);
});

void VehicleDamage::onEnable() { object()->events().listen("OnVehicleImpact", this, "OnVehicleImpact"); }
void VehicleDamage::onDisable() { object()->events().ignore("OnVehicleImpact", this, "OnVehicleImpact"); }

/// Meshes are shared by all cars of a kind: whoever is dented gets its own.
void VehicleDamage::OnVehicleImpact(float speed) {
    auto car = object()->get<VehicleController>();
    if (!car || speed < minVelocity) return;
    repairing_ = false;
    damage_ += speed;
    auto& hit = car->lastImpact();
    if (auto health = object()->get<Health>()) health->Damage(speed / strength * health->m_MaxHealth, object()->toWorld(hit.at), {});
    Vec3  push = hit.velocity * (-.02f * multiplier);
    if (panels_.empty())
        if (auto body = object()->get<Shape>()) panels_.push_back({body, body->mesh, body->farMesh});
    for (auto& panel : panels_) {
        auto dented = std::make_shared<Mesh>(*panel.shape->mesh);
        for (size_t i = 0; i < dented->vertices.size(); i++) {
            Vec3& at = dented->vertices[i].at;
            float near = 1 - distance(at, hit.at) / damageRadius;
            if (near <= 0) continue;
            Vec3 rest = panel.whole->vertices[i].at, uneven = Vec3{diceAt(rest) - .5f, diceAt(rest + Up) - .5f, diceAt(rest + Right) - .5f} * .06f;
            Vec3 moved = at + (push + uneven) * near - rest;
            at = rest + (length(moved) > maxDisplacement ? normalised(moved) * maxDisplacement : moved);
        }
        panel.shape->mesh = panel.shape->farMesh = dented;
    }
}

float VehicleDamage::deepestDent() const {
    float deepest = 0;
    for (auto& panel : panels_)
        for (size_t i = 0; i < panel.whole->vertices.size(); i++)
            deepest = std::max(deepest, distance(panel.shape->mesh->vertices[i].at, panel.whole->vertices[i].at));
    return deepest;
}

void VehicleDamage::Repair() {
    damage_ = 0;
    if (auto car = object()->get<VehicleController>()) car->BrokenFlag = false;
    repairing_ = !panels_.empty();
}

/// Dents go out before one's eyes, a little ten times a second.
void VehicleDamage::onStep() {
    constexpr float every = .1f;
    if (!repairing_ || Time::now() < nextRepair_) return;
    nextRepair_ = Time::now() + every;
    bool done = true;
    for (auto& panel : panels_) {
        auto better = std::make_shared<Mesh>(*panel.shape->mesh);
        for (size_t i = 0; i < better->vertices.size(); i++) {
            Vec3& at = better->vertices[i].at;
            at = moveTowards(at, panel.whole->vertices[i].at, vertexRepairRate * every);
            done = done && at == panel.whole->vertices[i].at;
        }
        panel.shape->mesh = panel.shape->farMesh = better;
    }
    if (!done) return;
    repairing_ = false;
    auto colours = [](const Vertex& a, const Vertex& b) { return a.colour == b.colour; };
    for (auto& panel : panels_) {
        if (!std::ranges::equal(panel.shape->mesh->vertices, panel.whole->vertices, colours)) continue;      // it was painted since
        panel.shape->mesh = panel.whole;
        panel.shape->farMesh = panel.farWhole;
    }
    panels_.clear();
}
