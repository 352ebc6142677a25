#include "player/ability_monitor.hpp"

#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "town/frame_slots.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<AbilityMonitor> type("AbilityMonitor", [](Fields<AbilityMonitor>& it) {
    it.field("m_Prompt", &AbilityMonitor::m_Prompt);
    it.field("m_Text", &AbilityMonitor::m_Text);
    it.field("m_AimMark", &AbilityMonitor::m_AimMark);
    it.handler("OnControllerAim", &AbilityMonitor::OnControllerAim);
    it.handler("ShowPrompt", &AbilityMonitor::ShowPrompt);
});

constexpr int LooksAgain = 10;                 // frames, for what nobody announces

void AbilityMonitor::AttachCharacter(Ref<Object> character) {
    if (m_Controller) m_Controller->object()->events().ignore("OnControllerAim", this, "OnControllerAim");
    m_Controller = character ? character->get<RigidbodyCharacterController>() : Ref<RigidbodyCharacterController>();
    if (m_Controller) {
        auto& events = m_Controller->object()->events();
        events.listen("OnControllerAim", this, "OnControllerAim");
        events.listen("OnControllerStartAim", this, "ShowPrompt");
        events.listen("OnAbilityStart", this, "ShowPrompt");
        events.listen("OnControllerAbilityChange", this, "ShowPrompt");
    }
    OnControllerAim(m_Controller && m_Controller->m_Aim);
}

void AbilityMonitor::OnControllerAim(bool aims) {
    if (m_AimMark) m_AimMark->setActive(aims);
}

void AbilityMonitor::onStep() {
    auto town = TownPlayer::here();
    auto player = town ? town->m_Character : Ref<Object>();
    if (player != (m_Controller ? Ref<Object>(m_Controller->object()) : Ref<Object>())) AttachCharacter(player);
    if (FrameSlots::FrameCnt % LooksAgain == 0) ShowPrompt();
    bool did = std::exchange(offered_, Offers());
    if (!did && !offered_ && TouchControls::pressed("Action") && TownMessages::here())
        TownMessages::now().MessageAdd(Localize::FindKey("Nothing in reach"), 3);
}

bool AbilityMonitor::Offers() const {
    auto town = TownPlayer::here();
    if (!m_Controller || !town || TownVehicles::now().DriveModeNow || isShown(m_Prompt) || isShown(TownPrompts::now().AbilityIndicatorShare)) return true;
    if (town->m_CharacterAI && town->m_CharacterAI->isHoldHands) return true;
    return std::ranges::any_of(m_Controller->m_Abilities, [](auto& one) { return one && one->m_Active && one->m_InputName == "Action"; });
}

/// One press ends or starts the strongest that it can: its words are the ones to read.
void AbilityMonitor::ShowPrompt() {
    std::string words;
    bool onFoot = m_Controller && RidingAbility::OnFoot(*m_Controller->object());
    if (m_Controller)
        for (auto& one : m_Controller->m_Abilities)
            if (one && words.empty() && (one->m_Active ? one->m_StopType == AbilityStopType::ButtonToggle : onFoot && one->m_ShowIndicator)) words = one->Prompt();
    if (m_Prompt) m_Prompt->setActive(!words.empty());
    if (m_Text && !words.empty()) m_Text->text = Localize::FindKey(words);
}
