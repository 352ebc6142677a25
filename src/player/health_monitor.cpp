#include "player/health_monitor.hpp"

#include "combat/health.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "town/town_player.hpp"

static const Register<HealthMonitor> type("HealthMonitor", [](Fields<HealthMonitor>& it) {
    it.field("m_Slider", &HealthMonitor::m_Slider);
    it.field("m_ShieldSlider", &HealthMonitor::m_ShieldSlider);
    it.handler("ShowBars", &HealthMonitor::ShowBars);
});

void HealthMonitor::AttachCharacter(Ref<Object> character) {
    m_Health = character ? character->get<Health>() : Ref<Health>();
    if (m_Health) {
        auto& events = m_Health->object()->events();
        events.listen("OnHealthAmountChange", this, "ShowBars");
        events.listen("OnHealthShieldAmountChange", this, "ShowBars");
        events.listen("OnHealthDamageDetails", this, "ShowBars");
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
