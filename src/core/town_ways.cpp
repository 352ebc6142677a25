#include "core/town_ways.hpp"

#include "platform/files.hpp"
#include "platform/navigation.hpp"

static const Register<TownWays> type("TownWays");

// Still behind the loading screen: what was made while building serves from the first start on, what has changed since is made
// here, once.
void TownWays::onStart() {
    auto folder = files::cacheFolder();
    auto own = (folder / "ways").string();
    if (folder.empty() || !Navigation::load(own)) Navigation::load((files::cacheFromBuilding() / "ways").string());
    Navigation::build();
    if (folder.empty()) return;
    std::filesystem::create_directories(folder);
    Navigation::save(own);
}
