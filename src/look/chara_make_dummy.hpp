#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"

/// Moves a playable character onto another body: in the town at once onto the one that the maker has built.
class CharaMakeDummy : public Component {
public:
    int  CharaNum = 0;
    bool Started = false;
    Bone HeadBone = Bone::Head;

    void ChangeStart(Ref<Object> newBody);
    void LoadFaceInvoke();

    void onWake() override;
};
