#pragma once
#include "inventory/trophy_id.hpp"
#include "platform/component.hpp"

/// Honours whoever finds this place, or gets the better of the one it sits on.
class EventTrophy : public Component {
public:
    TrophyID m_trophy = TrophyID::None;

    void Win();

    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;
};
