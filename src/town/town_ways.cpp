#include "town/town_ways.hpp"

#include "platform/files.hpp"
#include "platform/navigation.hpp"

static const Register<TownWays> type("TownWays");

static std::string ownFile() {
    auto folder = files::cacheFolder();
    return folder.empty() ? "" : (folder / "ways").string();
}

// Still behind the loading screen: what was made while building serves from the first start on, what has changed since is made
// here, once. The file is read while the town wakes, in a frame before.
void TownWays::onWake() {
    if (std::string own = ownFile(); own.empty() || !Navigation::load(own)) Navigation::load((files::cacheFromBuilding() / "ways").string());
}

void TownWays::onStart() {
    Navigation::build();
    std::string own = ownFile();
    if (own.empty()) return;
    std::filesystem::create_directories(files::cacheFolder());
    Navigation::save(own);
}
