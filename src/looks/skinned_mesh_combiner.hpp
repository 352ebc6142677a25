#pragma once
#include "platform/component.hpp"

#include <memory>
#include <vector>

struct Material;
class SkinnedShape;

/// Makes one shape of all the skinned ones of somebody, so that they are drawn in one go. Bones and faces move as before.
class SkinnedMeshCombiner : public Component {
public:
    std::vector<Ref<SkinnedShape>>         smRenderers;        ///< none: all that are shown below it, its own too
    std::vector<std::shared_ptr<Material>> randomMaterials;    ///< one of them is taken; none: that of the first shape
    bool ignoreBlendshapes = false, doRestoreBindPose = false;
    bool combineOnAwake = true;                                ///< else in its first frame

    void Combine();

    void onWake() override;
    void onStart() override;
};
