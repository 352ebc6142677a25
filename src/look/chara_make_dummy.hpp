#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"

/// Moves a playable character onto another body.
class CharaMakeDummy : public Component {
public:
    int  CharaNum = 0;
    bool Started = false;
    Bone HeadBone = Bone::Head;

    void ChangeStart(Ref<Object> newBody);
    void LoadFaceInvoke();
};
