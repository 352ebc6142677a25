#include "player/ability_monitor.hpp"

#include "core/localize.hpp"
#include "core/system_manager.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "player/ability.hpp"
#include "player/rigidbody_character_controller.hpp"

static const Register<AbilityMonitor> type("AbilityMonitor", [](Fields<AbilityMonitor>& it) {
    it.field("m_Prompt", &AbilityMonitor::m_Prompt);
    it.field("m_Text", &AbilityMonitor::m_Text);
    it.field("m_AimMark", &AbilityMonitor::m_AimMark);
    it.handler("OnControllerAim", &AbilityMonitor::OnControllerAim);
    it.handler("OnControllerAbilityChange", &AbilityMonitor::OnControllerAbilityChange);
});

void AbilityMonitor::AttachCharacter(Ref<Object> character) {
    static const char* const heard[] = {"OnControllerAbilityChange", "OnControllerAim"};
    for (auto event : heard)
        if (m_Controller) m_Controller->object()->events().ignore(event, this, event);
    m_Controller = character ? character->get<RigidbodyCharacterController>() : Ref<RigidbodyCharacterController>();
    for (auto event : heard)
        if (m_Controller) m_Controller->object()->events().listen(event, this, event);
    OnControllerAbilityChange();
    OnControllerAim(m_Controller && m_Controller->m_Aim);
}

void AbilityMonitor::OnControllerAim(bool aims) {
    if (m_AimMark) m_AimMark->setActive(aims);
}

/// One press starts the strongest that can: its words are the ones to read.
void AbilityMonitor::OnControllerAbilityChange() {
    std::string words;
    if (m_Controller)
        for (auto& one : m_Controller->m_Abilities)
            if (one && one->m_ShowIndicator && words.empty()) words = one->Prompt();
    if (m_Prompt) m_Prompt->setActive(!words.empty());
    if (m_Text && !words.empty()) m_Text->text = Localize::FindKey(words);
}

void AbilityMonitor::onStep() {
    auto town = SystemManager::Instance;
    auto player = town ? town->m_Character : Ref<Object>();
    if (player != (m_Controller ? Ref<Object>(m_Controller->object()) : Ref<Object>())) AttachCharacter(player);
}
