#pragma once
#include "zones/door_open.hpp"

/// The school's gate: open all day, and at night for whoever comes.
class KoumonGateManager : public Component {
public:
    static inline Ref<KoumonGateManager> Instance;

    Ref<Object>  DoorL, DoorR;                         ///< its leaves
    DoorOpenType openType = DoorOpenType::Slide;
    DoorAxis     moveXYZ = DoorAxis::X;
    float        SlideLimit = 1, RotateLimit = 95;     ///< metres, degrees
    float        Speed = 1.6f;                         ///< metres a second; it swings 200 degrees for each
    bool         Open = false, isOpen = false, isClose = true;         ///< what it should be, and what it is

    void Watch();

    void onWake() override { Instance = this; }
    void onStart() override;
    void onStep() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    struct Leaf {
        Vec3 at;
        Quat turn;
    };
    void  move(float by);
    void place(const Ref<Object>& leaf, const Leaf& rest, float way) const;

    Leaf  left_, right_;                               // closed
    float gone_ = 0;                                   // metres or degrees
    std::vector<Ref<Object>> guests_;
};
