#pragma once
#include "platform/component.hpp"

/// Moves a singer's lips.
class LipSyncScript : public Component {};

/// A fixed pose, such as a driver's, taken in the first frame.
enum class PoseType { Drive };
class PoseSet : public Component {
public:
    PoseType mType = PoseType::Drive;

    void onStep() override;
};

/// Destroys a model's own materials with it.
class AutoDestroyMaterials : public Component {
public:
    bool DestroyON = true;
};
