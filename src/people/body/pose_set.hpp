#pragma once
#include "platform/component.hpp"

class RagdollGenerater;

enum class PoseType { Drive };

/// A fixed pose, such as a driver's, taken in the first frame.
class PoseSet : public Component {
public:
    PoseType              mType = PoseType::Drive;
    Ref<RagdollGenerater> ragdoll;

    void onStart() override;
    void onStep() override;
};
