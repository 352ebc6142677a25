/*
 * Runs a table of link buttons with the browser replaced by a function that records what it is
 * asked to open. Each row sets the links in URLManager, sends the button its message by name and
 * compares the record. The dialog has to show exactly when nothing was opened.
 */
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "tests/test_world.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

TEST(WebLinks, LeadToWhatTheDeploymentNamesOrSayThatItNamesNothing) {
    TestWorld   world;
    std::string opened;
    device().browser = [&](const std::string& address) { opened = address; return true; };
    auto dialog = copy(Resources::object("ErrorDialog"))->get<CanvasSerihuLongManager>();
    auto button = world.add<ButtonSetting>()->object();
    struct { const char *call, *review, *reports, *opens; } cases[] = {
        {"ButtonReview", "https://example.org/say", "", "https://example.org/say"},
        {"ButtonReview", "", "", ""},
        {"ButtonReview", "file:///bin/sh", "", ""},
        {"ButtonOpenURLBugReport", "", "https://example.org/", "https://example.org/huguairepos.php?gname=hollowmere&ver=1.0.0&free=free&lang=English"},
        {"ButtonOpenURLBugReport", "", "", ""},
    };
    for (auto& it : cases) {
        // The checks below read the record and the dialog, so both are cleared first; what an
        // earlier row left would decide this one.
        opened.clear();
        dialog->object()->setActive(false);
        URLManager::ReviewAndroidURL = it.review;
        URLManager::BaseURL = it.reports;
        URLManager::BugReportURL = std::string(it.reports) + "huguairepos.php?gname=";
        button->send(it.call);
        EXPECT_EQ(opened, it.opens) << it.call;
        EXPECT_EQ(dialog->object()->active(), opened.empty()) << it.call << ": the player hears why";
    }
}
