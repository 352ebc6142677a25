#pragma once
#include "platform/component.hpp"

#include <vector>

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
    size_t      currentIndex = 0;                      ///< their number: all are behind the racer

    void Activate(size_t index);
    void Passed(const Checkpoint& gate, const Object& by);

    void onStart() override;
    void onLateStep() override;
    void onDestroy() override;
};
