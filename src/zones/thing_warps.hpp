#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

/// Things stand elsewhere while the camera is inside.
class EnterTriggerObjWarp : public Component {
public:
    std::vector<Ref<Object>> Obj, MoveTrm, ReturnTrm;  ///< each thing, its place meanwhile, and its place afterwards
    std::vector<Vec3>        MovePos, MoveRotation;    ///< for those without such a place
    bool ResetScale = true, ReturnOnExit = false;      ///< they become as big as their place says; they go back

    void onTriggerEnter(const Contact& eye) override;
    void onTriggerLeave(const Contact& eye) override;

private:
    void put(size_t i, const Ref<Object>& place);
};

/// As soon as nobody looks at this, something else stands here.
class WarpObjOnVisibleDummy : public Component {
public:
    Ref<Object> WarpObj;

    void onUnseen() override;
};
