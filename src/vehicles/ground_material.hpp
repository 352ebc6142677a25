#pragma once
#include "people/body/ground_below.hpp"
#include "platform/component.hpp"

#include <vector>

class TireMarksRenderer;
class TireParticleEmitter;

enum class SurfaceType { Hard, Soft };

/// What a kind of ground does to tyres, and they to it.
struct GroundMaterial {
    GroundKind  physicMaterial = GroundKind::Hard;
    float       grip = 1, drag = .1f;                  ///< share of the usual grip; how much it swallows of the way
    SurfaceType surfaceType = SurfaceType::Hard;       ///< soft ones are torn up and do not squeal
    Ref<TireMarksRenderer>   marksRenderer;            ///< none: it keeps no marks
    Ref<TireParticleEmitter> particleEmitter;          ///< none: no smoke, no dust
};

/// The scene's table of grounds.
class GroundMaterialManager : public Component {
public:
    static inline Ref<GroundMaterialManager> Instance;

    std::vector<GroundMaterial> groundMaterials;

    /// None if there is no table, or nothing about that ground in it.
    static const GroundMaterial* GetGroundMaterial(GroundKind ground);
    static bool isSoft(GroundKind ground);

    void onWake() override;
};
