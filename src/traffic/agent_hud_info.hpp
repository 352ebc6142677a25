#pragma once
#include "platform/ui/widget.hpp"

class AgentRaceManager;

/// What a racer reads while she drives: her lap, her place and her speed.
class AgentHUDInfo : public Component {
public:
    Ref<AgentRaceManager> raceManager;

    void onStep() override;
    void onDisable() override;

private:
    void ShowCarSpeed(bool on) const;
    void Write(const char* part, const std::string& text) const;
};

/// Turns what lies below it about its middle.
class SpeedNeedle : public Widget {
public:
    float minAngle = -120, maxAngle = 120;             ///< degrees clockwise from the top: at rest, and at full speed
    float share = 0;                                   ///< of the full speed; the needle follows softly

    void onEnable() override { angle_ = minAngle; }
    void onStep() override;
    void arrange(Spot& spot) override;

private:
    float angle_ = 0;
};
