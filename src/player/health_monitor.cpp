#include "player/health_monitor.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

static const Register<HealthMonitor> type("HealthMonitor", [](Fields<HealthMonitor>& it) {
    it.field("m_Slider", &HealthMonitor::m_Slider);
    it.field("m_ShieldSlider", &HealthMonitor::m_ShieldSlider);
    it.handler("ShowBars", &HealthMonitor::ShowBars);
    it.handler("IsBeaten", &HealthMonitor::IsBeaten);
    it.handler("GetsUp", &HealthMonitor::GetsUp);
});

void HealthMonitor::AttachCharacter(Ref<Object> character) {
    m_Health = character ? character->get<Health>() : Ref<Health>();
    if (m_Health) {
        auto& events = m_Health->object()->events();
        events.listen("OnHealthAmountChange", this, "ShowBars");
        events.listen("OnHealthShieldAmountChange", this, "ShowBars");
        events.listen("OnHealthDamageDetails", this, "ShowBars");
        events.listen("OnDeathDetails", this, "IsBeaten");
        events.listen("OnRespawn", this, "GetsUp");
    }
    ShowBars();
}

static void show(const Ref<Slider>& bar, float most, float now) {
    if (!bar) return;
    bar->high = most > 0 ? most : 1;
    bar->setSilently(now);
}

void HealthMonitor::onStep() {
    if (!m_Health && TownPlayer::here()) AttachCharacter(TownPlayer::now().m_Character);
}

void HealthMonitor::ShowBars() {
    if (!m_Health) return;
    show(m_Slider, m_Health->m_MaxHealth, m_Health->m_CurrentHealth);
    show(m_ShieldSlider, m_Health->m_MaxShield, m_Health->m_CurrentShield);
    if (m_ShieldSlider) m_ShieldSlider->object()->setActive(m_Health->m_CurrentShield > 0);
}

void HealthMonitor::IsBeaten(Ref<Object> by) { lost_ = by && by->get<CharacterAI>() && m_Health && !m_Health->IsAlive(); }

void HealthMonitor::GetsUp() {
    constexpr float seconds = 8;
    auto saves = SaveGameManager::Instance;
    if (!std::exchange(lost_, false) || told_ || (saves && saves->CheckWeaponShop())) return;
    told_ = true;
    TownMessages::now().MessageAdd(Localize::FindMessage("強力なアイテムが必要なら【睡蓮組】に行こう！  [MENU]→[場所移動]"), seconds);
}
