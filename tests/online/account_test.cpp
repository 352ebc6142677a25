/*
 * Drives the account page through its own buttons and fields, with a local server giving prepared
 * answers and a replaced clipboard. The fixture connects the page to its manager. A test fills
 * fields, presses a button, waits for the dialog's text and compares the four account values,
 * which are static in SettingManager. The number of requests shows which presses were refused
 * before sending.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "tests/local_server.hpp"
#include "tests/test_world.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

// Somebody makes an account, takes it along to another device, and renames it, on the page that the game shows.
namespace {
struct Account : testing::Test {
    TestWorld   world;
    Ref<Object> page;
    std::string clipboard;

    Account() {
        device().online = [] { return true; };
        // Both hooks use the clipboard member, so what the page copies is what it later pastes,
        // and a test can put its own text there.
        device().copy = [this](const std::string& text) { clipboard = text; return true; };
        device().paste = [this] { return clipboard; };
        world.make<SettingManager>("SettingManager");
        world.make<Localize>("Localize");
        world.managers();
        page = copy(Resources::object("Interface/Account"), nullptr);
        page->setName("Account");
        auto canvas = world.add<CanvasCharaEditManager>();
        auto paper = page->find("Page/Paper");
        canvas->LoginWindow = page;
        canvas->PanelLogin = paper->find("Login");
        canvas->PanelMakeLoginID = paper->find("Make");
        canvas->PanelChangeNameLoginID = paper->find("Mine");
        canvas->IDInput = field("Login/ID");
        canvas->PassInput = field("Login/Password");
        canvas->InputHandleNameF = field("Make/Name");
        canvas->InputHandleName = field("Mine/Name");
        canvas->IDCheckText = paper->find("Mine/ID")->get<Text>();
        canvas->PassCheckText = paper->find("Mine/Password")->get<Text>();
        world.frames(2);
    }
    Ref<TextField> field(const std::string& name) { return page->find("Page/Paper/" + name + "/Field")->get<TextField>(); }
    // The page is opened first, since an earlier step may have closed it, as Log out does.
    void press(const std::string& name) {
        page->setActive(true);
        page->find("Page/Paper/" + name)->get<Button>()->click();
    }
    std::string shown(const std::string& name) { return page->find("Page/Paper/" + name)->get<Text>()->text; }

    /// What the dialog says once the server has answered.
    std::string told(const std::string& answer) {
        auto dialog = CanvasSerihuLongManager::Instance;
        EXPECT_TRUE(waitFor(world, [&] { return dialog->object()->active(); })) << answer;
        dialog->object()->setActive(false);
        return dialog->Schat->text;
    }
    std::string told(LocalServer& server, const std::string& button) {
        URLManager::LoginBaseURL = URLManager::SharePropsBaseURL = server.address;
        press(button);
        return told(button);
    }
    std::string account() {
        return SettingManager::yuaidhi + "," + SettingManager::opnyuaidhi + "," + SettingManager::pasu + "," + SettingManager::handlename;
    }
};
}

TEST_F(Account, IsMadeRenamedAndTakenAlong) {
    // Three answers are enough for four tries, as the second Change comes too soon and is refused
    // without a request. The line ends in the answers must not become part of the values.
    LocalServer server({LocalServer::page("ok,mio00001,open1,kaede-51\r\n"), LocalServer::page("OK\n"), LocalServer::page("ok,open1,Error Mio")});
    field("Make/Name")->text = "Mio";
    EXPECT_EQ(told(server, "Make/Make it"), "Your account is ready.");
    EXPECT_EQ(account(), "mio00001,open1,kaede-51,Mio");
    EXPECT_EQ(shown("Mine/Password"), "••••••••");
    press("Mine/Show");
    EXPECT_EQ(shown("Mine/Password"), "kaede-51");

    field("Mine/Name")->text = "Mio!";
    EXPECT_EQ(told(server, "Mine/Change"), "Your name has been changed.");
    EXPECT_EQ(told(server, "Mine/Change"), "That was quick! Please wait a moment.");
    EXPECT_EQ(server.requests().size(), 2u);

    // Copy has to come before Log out, which empties three of the four values and leaves the name.
    // The answer to the login holds neither the ID nor the password, so both must come from the
    // pasted fields.
    press("Mine/Copy");
    press("Mine/Log out");
    EXPECT_EQ(account(), ",,,Mio!");
    press("Login/Paste");
    EXPECT_EQ(told(server, "Login/Log in"), "You are logged in.");
    // The name begins with Error but the answer with ok, so a name must not be taken for a
    // failure.
    EXPECT_EQ(account(), "mio00001,open1,kaede-51,Error Mio");
    EXPECT_EQ(world.logged().find("kaede-51"), std::string::npos);
}

TEST_F(Account, IsKeptEvenIfThePageIsClosedBeforeTheAnswer) {
    LocalServer server({LocalServer::page("ok,mio00001,open1,kaede-51")});
    URLManager::LoginBaseURL = URLManager::SharePropsBaseURL = server.address;
    field("Make/Name")->text = "Mio";
    press("Make/Make it");
    // The second press falls while the first request is still waiting and must not send another,
    // hence the single request below.
    press("Make/Make it");
    page->setActive(false);
    EXPECT_EQ(told("closed"), "Your account is ready.");
    EXPECT_EQ(account(), "mio00001,open1,kaede-51,Mio");
    EXPECT_EQ(server.requests().size(), 1u);

    // The button goes by the state at each click: Mine while there is an account, Login once it is
    // gone. Log out must also close the page, which press has just opened.
    auto account = copy(Resources::object("Interface/Layouts"), nullptr)->find("Page/Account")->get<Button>();
    for (const char* opens : {"Mine", "Login"}) {                      // the same button, before and after logging out
        account->click();
        for (const char* panel : {"Mine", "Login", "Make"}) EXPECT_EQ(page->find(std::string("Page/Paper/") + panel)->get<Canvas>()->enabled(), panel == std::string(opens)) << panel;
        press("Mine/Log out");
        EXPECT_FALSE(page->active());
    }
}

TEST_F(Account, StaysAsItWasWhenAnythingGoesWrong) {
    // A value from before lets each case show that a failed answer changes nothing, and that the
    // name typed into the page is not stored either.
    SettingManager::yuaidhi = "old";
    struct { const char *button, *answer, *says; } cases[] = {
        {"Make/Make it", "isMente", "The server is having its fur brushed. Please come back later."},
        {"Make/Make it", "03", "The server could not do that. Please try again later."},
        {"Make/Make it", "ok,half", "This data can’t be read."},
        {"Login/Log in", "ErrorNoSuchUser", "ErrorNoSuchUser"},
        {"Login/Log in", "ok,short", "This data can’t be read."},
        {"Login/Log in", "02", "The server could not do that. Please try again later."},
    };
    for (auto& it : cases) {
        field("Make/Name")->text = "Mio";
        field("Login/ID")->text = "mio00001";
        field("Login/Password")->text = "kaede-51";
        LocalServer server({LocalServer::page(it.answer)});
        EXPECT_EQ(told(server, it.button), it.says) << it.answer;
        EXPECT_EQ(account(), "old,,,") << it.answer;
    }
    clipboard = "ID&PASS:half of one";
    press("Login/Paste");
    // An incomplete text must leave the field as the last case filled it.
    EXPECT_EQ(field("Login/ID")->text, "mio00001");
    field("Login/ID")->text = "short";
    LocalServer server({});
    EXPECT_EQ(told(server, "Login/Log in"), "Please check what you typed.");
    URLManager::SharePropsBaseURL = "";
    // Pressed directly, because the form of told that takes a server would set both addresses
    // again. Neither this try nor the one before may reach the server.
    press("Login/Log in");
    EXPECT_EQ(told("no service"), "This version of the game can’t send or fetch anything.");
    EXPECT_TRUE(server.requests().empty());
}
