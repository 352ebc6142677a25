#pragma once
#include "platform/component.hpp"

#include <vector>

class CharacterStatus;

/// While it rains, everybody near the player who stands or walks in the open holds up an umbrella, whatever they do.
class Umbrellas : public Component {
public:
    void onStep() override;

private:
    struct Held {
        Ref<CharacterStatus> who;
        Ref<Object>          umbrella;
    };
    void lookAfter(CharacterStatus& who);

    std::vector<Held> held_;
    size_t            next_ = 0;                       // of everybody
};
