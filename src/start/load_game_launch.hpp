#pragma once
#include "platform/component.hpp"

/// Between the title and the town: dresses the playable characters, one step a frame.
class LoadGameLaunch : public Component {
public:
    void onStep() override;

private:
    void Step();
    int  launchStep = 0;
    bool failed = false;                               ///< waits until the player has read why
};
