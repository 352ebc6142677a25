#include "events/mission.hpp"

#include "core/localize.hpp"
#include "events/collection_manager.hpp"
#include "events/event_guest.hpp"
#include "music/sound_manager.hpp"
#include "town/town_memory.hpp"
#include "town/town_messages.hpp"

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
    for (auto& one : all) ::sendAway(one);
    all.clear();
    if (auto town = TownMemory::here()) town->FreeMemoryFlag = true;
}
