#pragma once
#include "platform/component.hpp"

#include <string>

class Shape;

/// A part of an outfit whose shape comes from far away.
class DownloadMeshScript : public Component {
public:
    std::string meshAssetName;
    bool        hasMesh = false, nowhere = false;      ///< it has come, or nobody has it
    Ref<Shape>  meshRenderer;

    /// Then SystemManager::ChangeClothPlayer puts the outfit that it belongs to on that wearer. Until then the old one stays.
    void StartLoadAssetMesh(Ref<Object> wearer);
    void Ask();                                        ///< fetches it, and no more

    void onWake() override;

private:
    Routine LoadAssetsMesh();                          ///< for somebody who wears it already
};
