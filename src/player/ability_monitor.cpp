#include "player/ability_monitor.hpp"

#include "core/localize.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "player/ability.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/town_player.hpp"

static const Register<AbilityMonitor> type("AbilityMonitor", [](Fields<AbilityMonitor>& it) {
    it.field("m_Prompt", &AbilityMonitor::m_Prompt);
    it.field("m_Text", &AbilityMonitor::m_Text);
    it.field("m_AimMark", &AbilityMonitor::m_AimMark);
    it.handler("OnControllerAim", &AbilityMonitor::OnControllerAim);
});

void AbilityMonitor::AttachCharacter(Ref<Object> character) {
    static const char* const aim = "OnControllerAim";
    if (m_Controller) m_Controller->object()->events().ignore(aim, this, aim);
    m_Controller = character ? character->get<RigidbodyCharacterController>() : Ref<RigidbodyCharacterController>();
    if (m_Controller) m_Controller->object()->events().listen(aim, this, aim);
    OnControllerAim(m_Controller && m_Controller->m_Aim);
}

void AbilityMonitor::OnControllerAim(bool aims) {
    if (m_AimMark) m_AimMark->setActive(aims);
}

void AbilityMonitor::onStep() {
    auto town = TownPlayer::here();
    auto player = town ? town->m_Character : Ref<Object>();
    if (player != (m_Controller ? Ref<Object>(m_Controller->object()) : Ref<Object>())) AttachCharacter(player);
    ShowPrompt();
}

/// One press ends or starts the strongest that it can: its words are the ones to read.
void AbilityMonitor::ShowPrompt() {
    std::string words;
    if (m_Controller)
        for (auto& one : m_Controller->m_Abilities)
            if (one && words.empty() && (one->m_Active ? one->m_StopType == AbilityStopType::ButtonToggle : one->m_ShowIndicator)) words = one->Prompt();
    if (m_Prompt) m_Prompt->setActive(!words.empty());
    if (m_Text && !words.empty()) m_Text->text = Localize::FindKey(words);
}
