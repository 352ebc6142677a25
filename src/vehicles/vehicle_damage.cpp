/*
 * Bends a car's meshes and draws in its boxes where it was hit, and later brings both back. An
 * impact event reaches OnVehicleImpact, which has TakeApart record the unhurt state, has Press
 * move the box faces, and gives each shape a newly bent mesh. Repair only starts the way back:
 * onStep walks it and at its end clears panels_ and solids_. Dents, their limit and the repair are
 * all measured from the recorded state, so it has to be taken before anything bends.
 */
#include "vehicles/vehicle_damage.hpp"

#include "combat/health.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <algorithm>
#include <map>
#include <numeric>

static const Register<VehicleDamage> type("VehicleDamage", [](Fields<VehicleDamage>& it) {
    it.field("minVelocity", &VehicleDamage::minVelocity);
    it.field("multiplier", &VehicleDamage::multiplier);
    it.field("damageRadius", &VehicleDamage::damageRadius);
    it.field("maxDisplacement", &VehicleDamage::maxDisplacement);
    it.field("maxVertexFracture", &VehicleDamage::maxVertexFracture);
    it.field("vertexRepairRate", &VehicleDamage::vertexRepairRate);
    it.field("strength", &VehicleDamage::strength);
    it.handler("Repair", &VehicleDamage::Repair);
    it.handler("OnVehicleImpact", &VehicleDamage::OnVehicleImpact);
});

void VehicleDamage::onEnable() { object()->events().listen("OnVehicleImpact", this, "OnVehicleImpact"); }
void VehicleDamage::onDisable() { object()->events().ignore("OnVehicleImpact", this, "OnVehicleImpact"); }

/// Bumpers, doors and number plates: thin, upright, and joined to nothing else.
static std::vector<std::vector<uint32_t>> platesOf(const Mesh& mesh) {
    constexpr float thin = .13f;
    // Union-find: joined[i] leads to the corner that stands for i's whole part, and first()
    // shortens that way while following it.
    std::vector<uint32_t> joined(mesh.vertices.size());
    std::iota(joined.begin(), joined.end(), 0);
    auto first = [&](uint32_t corner) {
        while (joined[corner] != corner) corner = joined[corner] = joined[joined[corner]];
        return corner;
    };
    // Corners at exactly the same place count as one. A mesh can repeat a corner for each face
    // that meets there, and by triangles alone such faces would be parts of their own.
    std::map<std::array<float, 3>, uint32_t> places;
    for (uint32_t i = 0; i < joined.size(); i++) {
        Vec3 at = mesh.vertices[i].at;
        joined[first(i)] = first(places.try_emplace({at.x, at.y, at.z}, i).first->second);
    }
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
        for (size_t other : {i + 1, i + 2}) joined[first(mesh.indices[other])] = first(mesh.indices[i]);

    std::map<uint32_t, std::vector<uint32_t>> parts;
    for (uint32_t i = 0; i < joined.size(); i++) parts[first(i)].push_back(i);
    std::vector<std::vector<uint32_t>> plates;
    for (auto& [_, corners] : parts) {
        Bounds size;
        for (uint32_t corner : corners) size.add(mesh.vertices[corner].at);
        // Height is not tested: a bumper 1.6 wide, .3 high and .1 deep passes by its depth, a flat
        // roof piece does not.
        if (std::min(size.size().x, size.size().z) < thin) plates.push_back(std::move(corners));
    }
    return plates;
}

/// Meshes are shared by all cars of a kind: whoever is dented gets its own.
void VehicleDamage::TakeApart() {
    // Filled panels mean the car is dented already; recording it again now would make the dents
    // the state that a repair returns to.
    if (!panels_.empty()) return;
    if (auto body = object()->get<Shape>()) panels_.push_back({body, body->mesh, body->farMesh, platesOf(*body->mesh)});
    for (const char* name : {"HeadLamp", "TailLamp", "TailLight", "BrakeLamp"})
        if (auto lamp = object()->find(name); lamp && lamp->get<Shape>()) panels_.push_back({lamp->get<Shape>(), lamp->get<Shape>()->mesh, lamp->get<Shape>()->farMesh, {}});
    for (auto part : {Ref<Object>(object()), object()->find("Cabin")})
        if (auto box = part ? part->get<BoxCollider>() : nullptr) solids_.push_back({box, {box->center() - box->size() * .5f, box->center() + box->size() * .5f}});
}

void VehicleDamage::OnVehicleImpact(float speed) {
    constexpr float sags = .12f;               // metres, the loose end of a plate
    auto car = object()->get<VehicleController>();
    if (!car || speed < minVelocity) return;
    // A hit during a repair ends it, and the new dent adds to what is still bent.
    repairing_ = false;
    damage_ += speed;
    auto& hit = car->lastImpact();
    // With strength 100 a bump of 25 asks for a quarter of m_MaxHealth.
    if (auto health = object()->get<Health>(); health && car->enabled())       // a parked car is weakened by who hits it, and only once
        health->Damage(speed / strength * health->m_MaxHealth, object()->toWorld(hit.at), {});
    // Against hit.velocity, two centimetres for each metre a second: 10 of them make a push of .2
    // m at multiplier 1.
    Vec3  push = hit.velocity * (-.02f * multiplier);
    TakeApart();
    Press(hit.at, push);
    for (auto& panel : panels_) {
        auto  dented = std::make_shared<Mesh>(*panel.shape->mesh);
        auto& corners = dented->vertices;
        auto  near = [&](uint32_t corner) { return 1 - distance(corners[corner].at, hit.at) / damageRadius; };
        std::vector<Vec3> moves(corners.size());
        for (uint32_t i = 0; i < corners.size(); i++) {
            // diceAt gets a corner's resting place, not its index, so that corners sharing a place
            // move alike and no seam opens between them.
            Vec3 rest = panel.whole->vertices[i].at, uneven = Vec3{diceAt(rest) - .5f, diceAt(rest + Up) - .5f, diceAt(rest + Right) - .5f} * maxVertexFracture;
            moves[i] = (push + uneven) * std::max(near(i), 0.f);
        }
        for (auto& plate : panel.plates) {             // the end that was hit hangs down, the other one still holds
            Bounds reach;
            for (uint32_t i : plate) reach.add(corners[i].at);
            // Measured to the box round the plate: a long bumper hit in the middle may have no
            // corner within damageRadius.
            Vec3  nearest{std::clamp(hit.at.x, reach.low.x, reach.high.x), std::clamp(hit.at.y, reach.low.y, reach.high.y), std::clamp(hit.at.z, reach.low.z, reach.high.z)};
            float share = std::max(1 - distance(nearest, hit.at) / damageRadius, 0.f);
            auto  [far, close] = std::ranges::minmax(plate, {}, near);
            float length = distance(corners[far].at, corners[close].at);
            // Replaces the bending move set above. With a push of .2 m and share 1 the closest
            // corner goes .1 m along it and sags .12 m, while the far end stays. The .01 avoids a
            // division by zero.
            for (uint32_t i : plate) moves[i] = (push * .5f - Up * sags) * (share * distance(corners[i].at, corners[far].at) / std::max(length, .01f));
        }
        for (uint32_t i = 0; i < corners.size(); i++) {
            // The limit holds for the whole way from rest, not for one hit: .4 m out and pushed .2
            // m further makes .6, cut to .5.
            Vec3 rest = panel.whole->vertices[i].at, moved = corners[i].at + moves[i] - rest;
            corners[i].at = rest + (length(moved) > maxDisplacement ? normalised(moved) * maxDisplacement : moved);
        }
        panel.shape->mesh = panel.shape->farMesh = dented;
    }
}

/// A car with its nose pressed in stands closer to the wall.
void VehicleDamage::Press(Vec3 at, Vec3 push) {
    constexpr float reach = .4f, share = .5f;  // most of that side still stands
    for (auto& solid : solids_) {
        Vec3 low = solid.box->center() - solid.box->size() * .5f, high = low + solid.box->size();
        for (float Vec3::*way : {&Vec3::x, &Vec3::z}) {
            // Only a face near the hit gives, and height stays as it is. A push of -.2 along z, at
            // most .4 m behind the high face, draws that face in by .1 m; all hits together take
            // no more than maxDisplacement.
            float gives = push.*way * share;
            if (gives < 0 && at.*way > high.*way - reach) high.*way = std::max(high.*way + gives, solid.whole.high.*way - maxDisplacement);
            if (gives > 0 && at.*way < low.*way + reach) low.*way = std::min(low.*way + gives, solid.whole.low.*way + maxDisplacement);
        }
        solid.box->setCenter((low + high) * .5f);
        solid.box->setSize(high - low);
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
            // At .1 m a second this is .01 m a round, so a dent of .5 m takes fifty rounds, about
            // five seconds. The test for done is exact and counts on moveTowards landing on its
            // target.
            at = moveTowards(at, panel.whole->vertices[i].at, vertexRepairRate * every);
            done = done && at == panel.whole->vertices[i].at;
        }
        panel.shape->mesh = panel.shape->farMesh = better;
    }
    if (!done) return;
    repairing_ = false;
    for (auto& solid : solids_) {
        solid.box->setCenter(solid.whole.middle());
        solid.box->setSize(solid.whole.size());
    }
    solids_.clear();
    auto colours = [](const Vertex& a, const Vertex& b) { return a.colour == b.colour; };
    for (auto& panel : panels_) {
        // A painted panel keeps its own mesh, which has its old shape again by now; the recorded
        // one would bring the old colours back.
        if (!std::ranges::equal(panel.shape->mesh->vertices, panel.whole->vertices, colours)) continue;      // it was painted since
        panel.shape->mesh = panel.whole;
        panel.shape->farMesh = panel.farWhole;
    }
    panels_.clear();
}
