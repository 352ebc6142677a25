#pragma once
#include "platform/component.hpp"

class Animator;

/// One pose serves all chairs: the knees give way until the feet stand on the floor, or hang where legs are too short.
class SeatedFeet : public Component {
public:
    float over = 0;                                    ///< metres between the soles of the pose and the floor

    void onLateStep() override;

private:
    Ref<Animator> animator_;
    float         now_ = 0;
};

/// For whoever sits on that seat from now on; none: they got up.
void bringFeetDown(Object& sitter, const Object* seat);
