#pragma once
#include "platform/component.hpp"

class CharacterAI;
class CharacterStatus;

enum class TriggerType { Small, Middle, Big, Other };

/// A further range around a character, on a child of its own. The player's first visit uses it up.
class CharacterAI_SubTrigger : public Component {
public:
    TriggerType          triggerType = TriggerType::Small;
    Ref<CharacterAI>     m_CharacterAI;

    void onWake() override;
    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;
};
