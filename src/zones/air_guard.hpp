#pragma once
#include "platform/component.hpp"
#include "platform/ref.hpp"

#include <vector>

class Collider;

/// The air over a fence: whoever climbs, jumps or is thrown that high slides down on their own side, and cars do, too.
/// Whoever flies passes, and so do balls. Its object has two boxes: one that holds people back, and a zone around it.
class AirGuard : public Component {
public:
    void onWake() override;
    void onStep() override;                            ///< only while somebody is near: they may take off there
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    Ref<Collider>              wall_;
    std::vector<Ref<Collider>> near_;
};
