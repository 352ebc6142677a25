/*
 * Exercises what depends on the player's machine: clipboard, adverts, browser and the store for
 * secrets, also when the machine refuses or never answers. The secrets tests work in a SaveFolder
 * and call startWith to play a new start of the game, after which recall has to find what keep
 * stored before. They change settings of the whole process, such as the umask and the limit on
 * file sizes.
 */
#include "platform/device.hpp"
#include "platform/secrets.hpp"
#include "platform/world.hpp"
#include "tests/local_server.hpp"
#include "tests/save_folder.hpp"

#include <csignal>
#include <fstream>
#include <future>
#include <set>

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

TEST(Device, CallersSurviveWhatIsNotThere) {
    EXPECT_FALSE(device().copy("PID:1234"));
    EXPECT_EQ(device().paste(), "");
    EXPECT_FALSE(device().playAdvert([](AdvertNews) {}));
    // Both copy and paste missed the clipboard, yet the log has one line about it.
    EXPECT_EQ(timesLogged("Clipboard: not available"), 1);
}

TEST(Device, OnlyWebAddressesReachTheBrowser) {
    std::string opened;
    // Stands in for the real browser, so the test sees which address would have been opened.
    device().browser = [&](const std::string& address) { opened = address; return true; };
    for (const char* address : {"file:///bin/sh", "--help", "javascript:alert(1)", "http://example.org/review", ""})
        EXPECT_FALSE(openInBrowser(address)) << address;
    EXPECT_EQ(opened, "");
    EXPECT_TRUE(openInBrowser("https://example.org/review"));
    EXPECT_EQ(opened, "https://example.org/review");
}

namespace {
std::string recalled(const std::string& name) {
    std::string value;
    // The value stays empty if nothing is handed over, so "" means no secret as well as an empty
    // one.
    secrets::recall(name, [&](const std::string& kept) { value = kept; });
    return value;
}

// Every file of the game's folder that holds this text, or that others may read.
std::set<std::string> filesWith(const std::string& text) {
    std::set<std::string> found;
    for (auto& entry : std::filesystem::recursive_directory_iterator(files::folder())) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        std::string   bytes(std::istreambuf_iterator<char>(file), {});
        // 077 are the rights of group and others; a file is its owner's own if none of them is
        // set.
        bool          own = (entry.status().permissions() & std::filesystem::perms(077)) == std::filesystem::perms::none;
        if (!own || bytes.find(text) != bytes.npos) found.insert(entry.path().filename().string() + (own ? "" : " (for everybody)"));
    }
    return found;
}
}

TEST(Secrets, OutliveTheGameInAFileOfTheirOwnersAlone) {
    SaveFolder folder;
    // With no mask, new files are open to everybody unless the code narrows their rights itself.
    umask(0);
    // Made with open rights on purpose: the exact set expected below has no entry for it, so by
    // then others may no longer read it.
    std::ofstream(files::folder() / "SystemSave.txt.damaged") << "from an earlier game";
    EXPECT_EQ(recalled("pasu"), "");
    secrets::keep("pasu", "はな123");
    secrets::startWith(false);
    secrets::keep("pasu", "");                         // whoever has not asked for it does not throw it away
    EXPECT_EQ(recalled("pasu"), "はな123");
    EXPECT_EQ(filesWith("はな123"), (std::set<std::string>{"Account", "Account.1", "Account.2"}));
    // Now that the secret has been recalled, the same empty text does erase it, in both copies
    // too.
    secrets::keep("pasu", "");
    EXPECT_TRUE(filesWith("はな123").empty());
    secrets::startWith(false);
    EXPECT_EQ(recalled("pasu"), "");
}

TEST(Secrets, AreWrittenAsSoonAsThereIsRoom) {
    SaveFolder folder;
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // No file may grow beyond one byte. With SIGXFSZ ignored, a longer write fails with an error
    // instead of killing the process.
    rlimit full{1, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_THROW(secrets::keep("pasu", "はな123"), std::exception);
    {
        files::Together save("Slot");
        // Inside a Together the failure shows up at save.keep(), not here.
        secrets::keep("pasu", "はな123");
        EXPECT_THROW(save.keep(), std::exception);
    }
    setrlimit(RLIMIT_FSIZE, &before);
    files::Together save("Slot");
    // The same text once more: the failed attempts must not make it count as already stored.
    secrets::keep("pasu", "はな123");
    save.keep();
    secrets::startWith(false);
    EXPECT_EQ(recalled("pasu"), "はな123");
}

// A bus that takes calls and never answers. Whoever waits for it waits until it hangs up.
TEST(Secrets, NobodyWaitsForASilentService) {
    constexpr auto patience = std::chrono::minutes(1);
    SaveFolder  folder;
    auto        silent = std::make_unique<LocalServer>(std::deque<std::string>{""});
    // The address ends in the port and a slash; the slash is dropped two lines further down.
    std::string port = silent->address.substr(silent->address.rfind(':') + 1);
    setenv("DBUS_SESSION_BUS_ADDRESS", ("tcp:host=127.0.0.1,port=" + port.substr(0, port.size() - 1)).c_str(), 1);
    secrets::startWith(true);
    std::promise<void> goesOn;
    // Hangs up when the main thread is through or after a minute at the latest, so a game that
    // does wait is released and the test fails instead of hanging.
    auto hungUp = std::async(std::launch::async, [&, on = goesOn.get_future()] {
        bool waits = on.wait_for(patience) == std::future_status::timeout;
        silent = nullptr;
        return waits;
    });
    EXPECT_EQ(recalled("pasu"), "");
    secrets::keep("pasu", "はな123");
    // 30 frames of 0.03 make 0.9 seconds of game time.
    for (int i = 0; i < 30; i++) World::frame(.03f);
    goesOn.set_value();
    EXPECT_FALSE(hungUp.get()) << "the game stood still";
    secrets::startWith(false);
    EXPECT_EQ(recalled("pasu"), "はな123");
}
