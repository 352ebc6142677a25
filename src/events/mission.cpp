/*
 * Gives the missions their common means: texts, sounds, a counter, clearing away, and an arrow to
 * the next target. Texts, sounds and the counter do nothing while the service behind them is
 * absent, so callers need no check of their own.
 */
#include "events/mission.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/collection_manager.hpp"
#include "events/event_guest.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "town/town_memory.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "traffic/checkpoint.hpp"

void mission::say(const std::string& key, float seconds, const std::string& after) {
    if (auto town = TownMessages::here()) town->MessageAdd(Localize::FindKey(key) + after, seconds);
}

void mission::sound(const char* name) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(name);
}

void mission::count(const std::string& title, int done, int most) {
    if (auto counter = CollectionManager::Instance) counter->Show(Localize::FindKey(title), done, most);
}

void mission::endCount() {
    if (auto counter = CollectionManager::Instance) counter->Hide();
}

void mission::sendAway(std::vector<Ref<Object>>& all) {
    // The leading :: names the global function for one object, not this one for a list.
    for (auto& one : all) ::sendAway(one);
    all.clear();
    if (auto town = TownMemory::here()) town->FreeMemoryFlag = true;
}

void mission::WayTo::show(const std::vector<Ref<Object>>& all) {
    constexpr float above = 2.2f, size = .45f, here = 3;               // metres, and of a racer's
    Ref<Object> nearest, player = TownPlayer::here() ? TownPlayer::now().m_Character : nullptr;
    auto away = [&](const Ref<Object>& one) { return distance(one->position(), player->position()); };
    for (auto& one : all)
        if (player && one && one->active() && !knockedOut(*one) && (!nearest || away(one) < away(nearest))) nearest = one;
    bool points = nearest && away(nearest) > here;
    // The arrow is made when there is first something to point at, then only shown or hidden: at
    // 2.9 metres it is hidden, at 3.1 it shows.
    if (!arrow_ && points) {
        arrow_ = copy(Resources::object("Race/Arrow"));
        arrow_->setName("Way of the mission");
        arrow_->setLocalScale(Ones * size);
    }
    if (!arrow_) return;
    arrow_->setActive(points);
    if (points) pointFrom(*arrow_, player->position() + Up * above, nearest->position());
}
