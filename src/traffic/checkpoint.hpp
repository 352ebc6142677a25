#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <vector>

/// Lets an arrow float there and point to a place, leaning so that whoever looks from behind sees more than its edge.
void pointFrom(Object& arrow, Vec3 at, Vec3 to);

/// A gate across the course.
class Checkpoint : public Component {
public:
    void onTriggerEnter(const Contact& visitor) override;
};

/// Shows a racer one gate after the other, and an arrow that points to it.
class CheckpointController : public Component {
public:
    std::vector<Ref<Checkpoint>> CheckpointsList;
    Ref<Object> Arrow, Racer;                          ///< over whom it floats, and who has to pass
    std::optional<Vec3> By;                            ///< on the way to the next one, where that is not straight ahead
    size_t      currentIndex = 0;                      ///< their number: all are behind the racer

    void Activate(size_t index);
    void Passed(const Checkpoint& gate, const Object& by);

    void onStart() override;
    void onLateStep() override;
    void onDestroy() override;
};
