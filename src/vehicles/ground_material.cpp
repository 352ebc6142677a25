/*
 * Makes the ground enums, the material record and the manager known by name, so that scene data
 * can fill them, and looks up the material for a kind of ground. The manager that woke last is the
 * table that lookups read; before one has woken they find nothing.
 */
#include "vehicles/ground_material.hpp"

#include "platform/object.hpp"
#include "vehicles/tire_marks_renderer.hpp"
#include "vehicles/tire_particle_emitter.hpp"

static const RegisterEnum<GroundKind>  kinds({{"Hard", GroundKind::Hard}, {"Grass", GroundKind::Grass}, {"Sand", GroundKind::Sand}});
static const RegisterEnum<SurfaceType> surfaces({{"Hard", SurfaceType::Hard}, {"Soft", SurfaceType::Soft}});
static const RegisterRecord<GroundMaterial> entry([](Fields<GroundMaterial>& it) {
    it.field("physicMaterial", &GroundMaterial::physicMaterial);
    it.field("grip", &GroundMaterial::grip);
    it.field("drag", &GroundMaterial::drag);
    it.field("surfaceType", &GroundMaterial::surfaceType);
    it.field("marksRenderer", &GroundMaterial::marksRenderer);
    it.field("particleEmitter", &GroundMaterial::particleEmitter);
});
static const Register<GroundMaterialManager> type("GroundMaterialManager", [](Fields<GroundMaterialManager>& it) {
    it.field("groundMaterials", &GroundMaterialManager::groundMaterials);
});

void GroundMaterialManager::onWake() { Instance = this; }

const GroundMaterial* GroundMaterialManager::GetGroundMaterial(GroundKind ground) {
    if (!Instance) return nullptr;
    // The first entry for a kind wins, a duplicate further down is not reached. The pointer leads
    // into the vector itself and holds only until that changes.
    for (auto& one : Instance->groundMaterials)
        if (one.physicMaterial == ground) return &one;
    return nullptr;
}

bool GroundMaterialManager::isSoft(GroundKind ground) {
    auto material = GetGroundMaterial(ground);
    // Ground without an entry counts as hard.
    return material && material->surfaceType == SurfaceType::Soft;
}
