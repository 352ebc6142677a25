/*
 * Turns a group of rotating things faster or slower in whole steps from 0 up to Max, reckoning
 * each new speed from the speeds noted at the start.
 */
#include "effects/anime_rotate.hpp"
#include "platform/object.hpp"
#include "town/action_offers.hpp"
#include "zones/park.hpp"

using Lever = YuenchiSwitchSpeedTrigger;

static const Register<Lever> type("YuenchiSwitchSpeedTrigger", [](Fields<Lever>& it) {
    it.field("m_AnimeRotate", &Lever::m_AnimeRotate); it.field("NowSpeedNum", &Lever::NowSpeedNum); it.field("Min", &Lever::Min);
    it.field("Max", &Lever::Max); it.field("Value", &Lever::Value); it.field("Minus", &Lever::Minus);
});

void Lever::onStart() {
    // A missing one gets a 0, so both lists keep the same indexes.
    for (auto& one : m_AnimeRotate) defaults_.push_back(one ? one->speed : 0);
}

void Lever::Change(int steps) {
    NowSpeedNum = std::clamp(NowSpeedNum + steps, 0, Max);
    // Step 1 is the noted speed itself; with a Value of 0.5, step 3 adds 1.5.
    float more = NowSpeedNum > 1 ? Value * static_cast<float>(NowSpeedNum) : 0;
    for (size_t i = 0; i < defaults_.size(); i++)
        if (auto& one = m_AnimeRotate[i]) one->speed = NowSpeedNum == 0 ? 0 : defaults_[i] + (Minus ? -more : more);
}

void Lever::onTriggerEnter(const Contact& guest) { offerAction(*this, guest, ActionSwitchType::SpeedChange); }
void Lever::onTriggerLeave(const Contact& guest) { withdrawAction(*this, guest); }
