/*
 * Fills in a race display each step: lap, place and speed as text, and the share of full speed for
 * a needle below it. AgentHUDInfo sets that share, while SpeedNeedle eases its angle towards it
 * and turns by it when arranged. The ordinary speed board is hidden meanwhile and returns when the
 * display is disabled during driving.
 */
#include "traffic/agent_hud_info.hpp"

#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/town_menus.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_race_manager.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<AgentHUDInfo> hud("AgentHUDInfo");
static const Register<SpeedNeedle, Widget> needle("SpeedNeedle", [](Fields<SpeedNeedle>& it) {
    it.field("minAngle", &SpeedNeedle::minAngle);
    it.field("maxAngle", &SpeedNeedle::maxAngle);
});

void AgentHUDInfo::Write(const char* part, const std::string& text) const {
    if (auto found = object()->findBelow(part)) found->get<Text>()->text = text;
}

/// The car's own number would say the same again.
void AgentHUDInfo::ShowCarSpeed(bool on) const {
    if (auto menus = TownMenus::here(); menus && menus->m_CanvasCarSpeed && menus->m_CanvasCarSpeed->activeSelf() != on) menus->m_CanvasCarSpeed->setActive(on);
}

void AgentHUDInfo::onDisable() {
    if (auto town = TownVehicles::here(); town && town->DriveModeNow && town->m_Vehicle) ShowCarSpeed(true);
}

void AgentHUDInfo::onStep() {
    constexpr float kmh = 3.6f;
    auto town = TownVehicles::here();
    if (!raceManager || !town || !town->m_Vehicle) return;
    ShowCarSpeed(false);
    auto of = [](int one, int all) { return std::to_string(one) + "/" + std::to_string(all); };
    Write("Lap", Localize::FindKey("LAP - ") + of(raceManager->GetTheLapNumber(), raceManager->HowManyLaps()));
    Write("Position", Localize::FindKey("POSITION - ") + of(raceManager->GetPositionInRaceHierarchy(), raceManager->HowManyRacing()));
    float speed = std::abs(town->m_Vehicle->speed);
    Write("Speed", std::to_string(std::lround(speed * kmh)) + Localize::FindKey(" KM/h"));
    // A top speed below 1 counts as 1, which avoids dividing by zero. At 15 of 30 the share is .5,
    // halfway between -120 and 120, so the needle points straight up.
    if (auto hand = object()->inChildren<SpeedNeedle>()) hand->share = clamp01(speed / std::max(town->m_Vehicle->maxSpeedForward, 1.f));
}

void SpeedNeedle::onStep() {
    constexpr float follows = 5;
    // Each step covers part of what is left: a tenth at .02 seconds. The clamp keeps a long step
    // from overshooting.
    angle_ = lerp(angle_, lerp(minAngle, maxAngle, share), clamp01(follows * Time::step()));
}

void SpeedNeedle::arrange(Spot& spot) { spot.turnAbout(spot.area().middle(), angle_); }
