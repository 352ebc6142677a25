#pragma once
#include "platform/component.hpp"

#include <vector>

class AnimeRotate;

/// Makes a ride faster or slower.
class YuenchiSwitchSpeedTrigger : public Component {
public:
    std::vector<Ref<AnimeRotate>> m_AnimeRotate;       ///< all that turns with it
    int   NowSpeedNum = 1, Min = 0, Max = 5;
    float Value = 5;                                   ///< of speed that each step above the first adds
    bool  Minus = false;                               ///< it turns the other way

    void SpeedUp() { Change(1); }
    void SpeedDown() { Change(-1); }
    int  GetSpeed() const { return NowSpeedNum; }
    int  GetMax() const { return Max; }

    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    void Change(int steps);
    std::vector<float> defaults_;                      // as fast as each turns at the first step
};
