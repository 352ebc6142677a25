#pragma once
#include "platform/component.hpp"

#include <vector>

/// Named points of the world.
class PointManager : public Component {
public:
    static inline Ref<PointManager> Instance;

    Ref<Object> Tonneru_Tonarimachi;                   ///< the tunnel to the next town, where robbers leave
    std::vector<Ref<Object>> YouchienRun2guys;

    void onWake() override { Instance = this; }
};
