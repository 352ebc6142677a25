#pragma once
#include "platform/component.hpp"

#include <vector>

/// Moves its object from point to point.
class ObjectMovePoint : public Component {
public:
    std::vector<Ref<Object>> MovePoints;
    int   pnum = 0;                                    ///< the point that it goes to
    float speed = 1;                                   ///< metres a second, and a twentieth of it radians
    int   SkipFrame = 10;                              ///< physics steps between two looks at whether it is there
    bool  Loop = false, LookAtNextPoint = false;

    void MoveStart();

    void onPhysicsStep() override;

private:
    int stepCounter_ = 0;
};
