#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"

#include <vector>

class BoxCollider;
class Shape;
class VehicleController;

/// Dents where a car was hit, bumpers and doors that hang loose, and a way back to as good as new.
class VehicleDamage : public Component {
public:
    float minVelocity = 1, multiplier = 1;             ///< metres a second that leave no dent
    float damageRadius = 1, maxDisplacement = .5f;     ///< metres
    float maxVertexFracture = .1f;                     ///< metres: how uneven a dent is
    float vertexRepairRate = .1f;                      ///< metres a second
    float strength = 100;                              ///< how many metres a second of hard bumps it bears before it is a wreck

    void  Repair();
    bool  isRepairing() const { return repairing_; }
    float damage() const { return damage_; }
    float deepestDent() const;

    void onEnable() override;
    void onDisable() override;
    void onStep() override;
    void OnVehicleImpact(float speed);

private:
    using Plate = std::vector<uint32_t>;               // corners of a mesh
    struct Panel {
        Ref<Shape>         shape;
        MeshRef            whole, farWhole;
        std::vector<Plate> plates;                     // that come loose instead of bending
    };
    struct Solid {
        Ref<BoxCollider> box;
        Bounds           whole;
    };
    void TakeApart();
    void Press(Vec3 at, Vec3 push);

    std::vector<Panel> panels_;
    std::vector<Solid> solids_;                        // what it bumps with
    bool   repairing_ = false;
    float  damage_ = 0;
    double nextRepair_ = 0;
};
