#pragma once
#include "platform/component.hpp"

class Object;

enum class TonguePose { Down, DownPhysics, UpDown, LeftRight, Up, Left, Right, UpDownSpeed2 };

/// A tongue stuck out: four joints from root to tip, held, swinging or hanging loose.
class TongueScript : public Component {
public:
    TonguePose  typenum = TonguePose::Down;            ///< from the first moment on
    Ref<Object> bone1, bone2, bone3, bone4;

    void ChangePose(TonguePose pose);
    void Reset();
    void SetDownPose();

    void onWake() override { ChangePose(typenum); }

private:
    void moveBy(bool clips, bool sway);
    void bend(float root, float tip, float aside);
    void swing(const char* clip, float speed);
};
