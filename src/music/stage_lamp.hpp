#pragma once
#include "platform/component.hpp"

/// A lamp over a stage and its beam. It shines as the show wants its group to, brighter on each beat, and swings along.
class StageLamp : public Component {
public:
    int         Group = 0;
    Ref<Object> Whole, Split;                          ///< its beam, and the same in three

    void onWake() override;
    void onStep() override;

private:
    uint32_t shown_ = ~0u;                             // the light's version that it shows
};
