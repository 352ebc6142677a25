#pragma once
#include "platform/component.hpp"

/// Named points of the world.
class PointManager : public Component {
public:
    static inline Ref<PointManager> Instance;

    Ref<Object> Tonneru_Tonarimachi;                   ///< the tunnel to the next town, where robbers leave

    void onWake() override { Instance = this; }
};
