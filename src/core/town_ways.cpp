#include "core/town_ways.hpp"

#include "platform/files.hpp"
#include "platform/navigation.hpp"

static const Register<TownWays> type("TownWays");

// Still behind the loading screen: the first run takes some seconds here, later ones hardly any.
void TownWays::onStart() {
    auto folder = files::cacheFolder();
    auto file = (folder / "ways").string();
    if (!folder.empty()) Navigation::load(file);
    Navigation::build();
    if (folder.empty()) return;
    std::filesystem::create_directories(folder);
    Navigation::save(file);
}
