#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"

/// Moves a playable character onto another body: in new clothes, or at the start onto the one that the maker has built.
class CharaMakeDummy : public Component {
public:
    int  CharaNum = 0;

    /// False if the new body is not whole: then it goes, and all stays as it was.
    bool ChangeStart(Ref<Object> newBody);
    void LoadFaceInvoke();                             ///< gives both playable bodies a face if they lack one

    void onWake() override;
};
