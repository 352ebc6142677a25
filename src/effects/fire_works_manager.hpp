#pragma once
#include "platform/component.hpp"

#include <vector>

class Particles;

/// A box of fireworks: a minute of shells over the town, then it is gone.
class FireWorksManager : public Component {
public:
    std::vector<Ref<Object>> FirePoints;               ///< where shells rise from, in turn; none: from the box

    void StartFire(bool);
    void StopFire(bool);

private:
    Routine LaunchRoutine();
    void    Launch(size_t shell);

    std::vector<Ref<Particles>> Hanabis;               // one of each shell, used again
};
