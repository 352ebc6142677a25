#pragma once
#include "core/singleton_component.hpp"

/// Tells the main scene whether to continue a saved game.
class LoadGameManager : public SingletonComponent<LoadGameManager> {
public:
    bool LoadFlag = false;

    void onWake() override;
};
