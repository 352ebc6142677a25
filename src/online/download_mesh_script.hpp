#pragma once
#include "platform/component.hpp"

/// Marks an outfit whose looks come from the server.
class DownloadMeshScript : public Component {
public:
    /// When they are there, SystemManager::ChangeClothPlayer puts the outfit on that wearer.
    void StartLoadAssetMesh(Ref<Object> wearer);
};
