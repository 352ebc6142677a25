/*
 * Starts the timed charms, moves them on to a new day and announces their end. Each charm has a
 * field with the second of the game's day at which it ends, and 0 means it isn't running; CharmDay
 * is the day those seconds count from. Starting a charm and the regular check in onLateStep both
 * go through TimeMinusCharm.
 */
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_prompts.hpp"

// Charms work for some hours of the game's clock. Health and likings look at them by themselves.

namespace {
// 18,000 seconds are five hours of a day of 86,400.
constexpr int CharmDuration = 18'000, DaySeconds = 86'400;

struct Charm {
    int CharacterStatus::* ends;
    const char*            name;
};
constexpr Charm Charms[] = {                           // as CharmType counts them
    {&CharacterStatus::TimeCharmRecoverUp, "お守り(回復量増加)"},
    {&CharacterStatus::TimeCharmDamageDown, "お守り(ダメージ減)"},
    {&CharacterStatus::TimeCharmLikabilityUp, "お守り(好感度増加)"},
    {&CharacterStatus::TimeCharmBarrier, "バリア"},
};
}

void CharacterStatus::TimeCharmStart(CharmType kind, int duration) {
    auto town = TownHours::here();
    if (!town) return;
    TimeMinusCharm();                                  // the others may mean yesterday's clock
    TimeCharmON = true;
    // A charm started again runs afresh and doesn't add up. Begun at 80,000 for 18,000 it ends at
    // 98,000, past midnight.
    this->*at(Charms, static_cast<int>(kind)).ends = duration + static_cast<int>(town->GameTime);
    CharmDay = town->day;
    setEnabled(true);
    if (ParticleManager::Instance) ParticleManager::Instance->MakeParticle(object(), ParticleKind::Charm, true, false);
}

void CharacterStatus::TimeBarrierStart() {
    auto town = TownPrompts::here();
    if (!town || town->SaisenNG) return;
    TimeCharmStart(CharmType::Barrier, CharmDuration);
    town->SaisenNG = true;                             // once a day
    TownMessages::now().ShowEventNotice(Localize::FindKey("バリア"));
}

void CharacterStatus::TimeMinusCharm() {
    auto town = TownHours::here();
    if (!town) return;
    // A clock set back to an earlier day counts as no day passed.
    int days = std::max(0, town->day - CharmDay);
    CharmDay = town->day;
    TimeCharmON = false;
    for (auto& [ends, name] : Charms) {
        int& end = this->*ends;
        if (end == 0) continue;
        // After one day 98,000 becomes 11,600. An end at 20,000 would fall below 0 and is held at
        // 1, as 0 means no charm; its notice follows once the clock is past 1.
        if (days) end = std::max(1, end - days * DaySeconds);          // the clock began again at 0
        if (end < static_cast<int>(town->GameTime)) {
            end = 0;
            TownMessages::now().ShowEventNotice(Localize::FindKey(name) + "\n" + Localize::FindKey("の効果が切れた！"));
        }
        TimeCharmON |= end != 0;
    }
}
