#pragma once
#include "people/person_body.hpp"

/// Tiny, giant, or with a balloon for a head.
class PersonSize : public PersonBody {
public:
    bool  SmallFlag = false, BigFlag = false, BigFaceFlag = false;     ///< what it is becoming
    float TargetSize = 0, TargetFaceSize = 0, OriginalSize = 1, OriginalFaceSize = 1;
    bool  DeepCopiedSize = false;                      ///< the original sizes are those of an earlier body

    void ChangeSizeSmall();
    void ChangeSizeBig(bool keepFromCurrent);
    void SmallCompleted(bool isTarget, bool restoreScale);
    void BigCompleted(bool isTarget, bool restoreScale);
    void BigFaceStart();
    void ShrinkStep();
    void GrowStep();
    void BigFaceStep();

protected:
    void takeSize(const PersonSize& before, bool wasSmall, bool wasBig);       ///< in other clothes
};
