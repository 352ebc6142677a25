#include "platform/device.hpp"
#include "platform/secrets.hpp"

#include <gtest/gtest.h>

TEST(Device, CallersSurviveWhatIsNotThere) {
    EXPECT_FALSE(device().copy("PID:1234"));
    EXPECT_EQ(device().paste(), "");
    EXPECT_FALSE(device().playAdvert([](AdvertNews) {}));
    EXPECT_EQ(timesLogged("Clipboard: not available"), 1);
}

TEST(Device, OnlyWebAddressesReachTheBrowser) {
    std::string opened;
    device().browser = [&](const std::string& address) { opened = address; return true; };
    for (const char* address : {"file:///bin/sh", "--help", "javascript:alert(1)", "http://example.org/review", ""})
        EXPECT_FALSE(openInBrowser(address)) << address;
    EXPECT_EQ(opened, "");
    EXPECT_TRUE(openInBrowser("https://example.org/review"));
    EXPECT_EQ(opened, "https://example.org/review");
}

TEST(Secrets, LastForThisRunWithoutAService) {
    unsetenv("DBUS_SESSION_BUS_ADDRESS");
    unsetenv("XDG_RUNTIME_DIR");
    EXPECT_EQ(secrets::recall("pasu"), "");
    EXPECT_FALSE(secrets::keep("pasu", "はな123"));
    EXPECT_EQ(secrets::recall("pasu"), "はな123");
    EXPECT_EQ(timesLogged("this run only"), 1);
}
