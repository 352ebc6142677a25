/*
 * Plays the sharing of layouts against small local servers whose answers are written out
 * beforehand. A test hands a request to ask, which points the editor at the server, empties the
 * dialog, sends, and waits until the connecting sign is gone and nothing is loading. Afterwards
 * the words in the dialog, the requests that arrived and the number of things standing show what
 * the answer did. Counters, addresses and account data are static or live in the editor, so tests
 * set them anew before they send.
 */
#include "platform/ui/letters.hpp"
#include "platform/ui/text_field.hpp"

#include "tests/editor/building.hpp"

#include "core/localize.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/layout_file.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "platform/files.hpp"
#include "save/setting_manager.hpp"
#include "tests/local_server.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

namespace {
/// Somebody who has built three things, and a friend's garden on a server.
struct Sharing : testing::Test, Meadow {
    Ref<Object> sign = makeObject("Connecting"), page = makeObject("List");
    Ref<Text>   told;

    Sharing() {
        device().online = [] { return true; };
        town.make<Localize>("Localize");
        auto dialog = town.add<CanvasSerihuLongManager>("Dialog");
        dialog->Sname = makeObject("Title")->add<Text>();
        dialog->Schat = told = makeObject("Words")->add<Text>();
        SettingManager::ConnectWait = 0;
        editor->SharePropsNowConnectingWindow = sign;
        // One toggle serves for all three questions, so turning it on once answers yes to
        // agreeing, editing and the open list.
        editor->SharePropsAgreeToggle = editor->SharePropsCanEditToggle = editor->SharePropsOpenListToggle = makeObject("Yes")->add<Toggle>();
        editor->SharePropsAgreeToggle->setSilently(true);
        editor->NowDLPropsTitleText = makeObject("Title")->add<Text>();
        editor->NowDLPropsAuthorText = makeObject("Author")->add<Text>();
        sign->setActive(false);
        town.frames(1);
        for (int i = 0; i < 3; i++) put(Chair, {2.f * i, 0, 0});
        // The accent is there on purpose: the upload test looks for this title, letter for letter,
        // in the request.
        editor->PropsTitles[0] = "Café";
        editor->ItemPropsSaveLoad(true, true);
        told->text = "";
    }
    /// Until nobody is asked any more and nothing is being put up.
    void wait() {
        // Asking and building are two stages with a flag each, and a download goes through both.
        // The checks below report a wait that ended with one of them still set.
        waitFor(town, [&] { return !sign->active() && !editor->isLoading; });
        EXPECT_FALSE(sign->active());
        EXPECT_FALSE(editor->isLoading);
    }
    void ask(LocalServer& server, const std::function<void()>& request) {
        URLManager::SharePropsBaseURL = server.address;
        // Emptied first, so that words found afterwards belong to this request and not to the one
        // before.
        told->text = "";
        request();
        wait();
    }
    int visited() const { return static_cast<int>(editor->SharePropsParent->children().size()); }
};

// Makes an answer the way a real layout comes about: it is saved under a slot's key, read back as
// bytes, removed again and compressed. The things stand at x = 0, 1, 2 and so on with z = 9, so
// five of them end at x = 4.
std::string garden(int things, int slot = 7) {
    Layout layout;
    layout.title = "Garden";
    for (int i = 0; i < things; i++) {
        PlacedThing cube;
        cube.item = Cube;
        cube.place.position = {static_cast<float>(i), 0, 9};
        layout.things.push_back(cube);
    }
    layout.save(Layout::key(slot));
    std::string bytes = files::read(Layout::key(slot));
    files::remove(Layout::key(slot));
    return LocalServer::page(GZipCompressor::Compress(bytes));
}
}

TEST_F(Sharing, OnlyANumberFromTheServerMeansThatALayoutIsShared) {
    // Success takes a number followed by ",ok". Words that begin with "Error:" are passed on as
    // they are, a complete answer of another kind gets a general message, and one that breaks off
    // before its announced 500 bytes counts as not reached.
    struct { std::string answer, says; } cases[] = {
        {LocalServer::page("20000000012345,ok"), "Sent! This is the number of your layout:"},
        {LocalServer::page("Error: the name is rude"), "Error: the name is rude"},
        {LocalServer::page("<html>Welcome to the hotel's network</html>"), "The server could not do that. Please try again later."},
        {"HTTP/1.1 200 OK\r\nContent-Length: 500\r\n\r\n2000", "Could not reach the server."},
        {LocalServer::page("2000"), "The server could not do that. Please try again later."},
    };
    for (auto& it : cases) {
        editor->SharePropsUpCnt = 0;
        LocalServer server({it.answer});
        ask(server, [&] { editor->ItemPropsUploadStart(); });
        EXPECT_EQ(told->text, it.says) << it.answer;
        EXPECT_NE(server.requests().at(0).find("Café"), std::string::npos);
        // SharePropsUpCnt is not set back before this second try, so nothing may be sent, whatever
        // the first answer was.
        ask(server, [&] { editor->ItemPropsUploadStart(); });
        EXPECT_EQ(server.requests().size(), 1u) << "nobody shares twice at once";
    }
}

TEST_F(Sharing, WhatIsNoLayoutTouchesNothing) {
    auto packed = [](const std::string& bytes) { return LocalServer::page(GZipCompressor::Compress(bytes)); };
    // Among these are a layout of 400 things cut off after 700 bytes, a name that climbs out of
    // its folder, 100 MiB of one letter that pack into very little, and a layout with nothing in
    // it.
    for (const std::string& answer : {LocalServer::page("Error: gone"), LocalServer::page("<html></html>"), LocalServer::page(""), LocalServer::page("05"),
                                      garden(400).substr(0, 700), packed("ItemProps../../x"), packed(std::string(100 << 20, 'x')), garden(0), std::string("HTTP/1.1 500 Oh\r\n\r\n")}) {
        LocalServer server({answer});
        ask(server, [&] { editor->ItemPropsDownloadStart(42, "../SystemData", "Hina"); });
        EXPECT_NE(told->text, "") << answer.substr(0, 60);
        EXPECT_FALSE(editor->Waiting);
        EXPECT_EQ(count(), 3);
        EXPECT_TRUE(editor->NowCanEdit);
    }
}

TEST_F(Sharing, ThePlayerDecidesWhatBecomesOfTheirOwnThings) {
    // Option 3 keeps the three own things and drops the rest, 2 adds the five to make 8, and 1
    // puts the five in their place.
    struct { int option, own; } cases[] = {{3, 3}, {2, 8}, {1, 5}};
    for (auto& it : cases) {
        LocalServer server({garden(5)});
        ask(server, [&] { editor->ItemPropsDownloadStart(42, "", "Hina"); });
        EXPECT_EQ(count(), 3) << "before anybody has answered";
        editor->PropsAllEdit = true;                   // and everything was being moved about
        // The parent is shifted by 50 to show that new things do not inherit it: the last cube
        // must still stand at x = 4 in the world.
        editor->PropsParent->setPosition({50, 0, 0});
        editor->AnswerLoad(it.option);
        wait();
        EXPECT_EQ(count(), it.own);
        if (it.option < 3) {
            EXPECT_LT(distance(editor->PropslistObjs[it.own - 1]->position(), {4, 0, 9}), .001f) << "where its builder put it";
        }
        editor->DestroyItemProps(true, true);
        for (int i = 0; i < 3; i++) put(Chair);
    }
    EXPECT_EQ(editor->NowDLPropsAuthorText->text, "Hina");
}

TEST_F(Sharing, WhatMayOnlyBeLookedAtStandsApart) {
    // The slot's key is what marks this layout as one to look at. Its five things go under
    // SharePropsParent and are not counted among the player's three.
    LocalServer server({garden(5, Layout::NonEditable)});
    editor->DLSharePropsPanels = {makeObject("Theirs")};
    ask(server, [&] { editor->ItemPropsDownloadStart(42, "", ""); });
    editor->AnswerLoad(2);
    wait();
    EXPECT_EQ(std::pair(count(), visited()), std::pair(3, 5));
    editor->AddToBookmark();
    editor->ItemPropsSaveLoad(true, true);
    editor->ItemPropsSaveLoad(false, true);
    wait();
    editor->DestroyItemProps(true, false);
    EXPECT_EQ(editor->NowPID, 42) << "it can still be taken away when one's own things are gone";
    for (int i = 0; i < 3; i++) put(Chair);
    editor->SharePropsLockReset();
    // Frames have to pass before the children of SharePropsParent are counted again.
    town.frames(2);
    EXPECT_EQ(std::pair(count(), visited()), std::pair(3, 0));
    EXPECT_TRUE(editor->NowCanEdit);
}

TEST_F(Sharing, TheListSkipsWhatDoesNotReadAndTurnsItsPages) {
    editor->SharePropsListWindow = page;
    editor->SharePropsButtonLeft = makeObject("Previous");
    editor->SharePropsButtonRight = makeObject("Next");
    editor->SharePropsListScroll = makeObject("Rows")->add<InfiniteScroll>();
    std::string rows = R"({"pid":"1","title":"Error 404, the game","name":"Aoi","PropsCnt":12})";
    // Row 5 breaks off and is skipped. That leaves 30 of 31, yet 29 are listed and Next is lit,
    // which fits a page of 30 whose extra row merely tells that more follows. The word Error
    // inside the first title must not be taken for a refusal.
    for (int i = 2; i <= 31; i++) rows += i == 5 ? "<split>{\"pid\":" : "<split>{\"pid\":" + std::to_string(i) + ",\"title\":\"Room\"}";
    LocalServer server({LocalServer::page(rows), LocalServer::page("<html></html>"), LocalServer::page("Error: closed")});
    ask(server, [&] { editor->ShowSharePropsList(PropsSharing::OpenList); });
    EXPECT_EQ(editor->SharePropsListScroll->Count(), 29);
    EXPECT_TRUE(editor->SharePropsButtonRight->activeSelf());
    EXPECT_FALSE(editor->SharePropsButtonLeft->activeSelf());
    ask(server, [&] { editor->SharePropsGetList(0); });
    EXPECT_EQ(editor->SharePropsListScroll->Count(), 0);
    EXPECT_EQ(told->text, "The server could not do that. Please try again later.");
    ask(server, [&] { editor->SharePropsGetList(0); });
    EXPECT_EQ(told->text, "Error: closed");
}

TEST_F(Sharing, EachRowOffersWhatOneMayDoWithIt) {
    town.make<SettingManager>("SettingManager")->PropsVerInt = 5;
    editor->SharePropsListScroll = makeObject("Rows")->add<InfiniteScroll>();
    // A layout of version 6 is newer than the game's 5 and offers Update instead of Copy and
    // Download. The rows with a date and openlist can be deleted, and openlist decides whether
    // Listed shows.
    struct { const char* row; std::string shown; } cases[] = {
        {R"({"pid":1,"ver":5,"title":"Room","name":"Aoi","filename":"a"})", "Heart Copy Download "},
        {R"({"pid":2,"ver":6,"title":"Room","name":"Aoi","filename":"b"})", "Heart Update "},
        {R"({"pid":3,"ver":1,"title":"Room","date":"2027-01-01","openlist":true})", "Listed Heart Copy Delete Download "},
        {R"({"pid":20000000012345,"ver":1,"title":"Room","date":"2027-01-01","openlist":false})", "Heart Copy Delete Download "},
    };
    std::string rows;
    for (auto& it : cases) rows += (rows.empty() ? "" : "<split>") + std::string(it.row);
    LocalServer server({LocalServer::page(rows)});
    ask(server, [&] { editor->SharePropsGetList(0); });
    ASSERT_EQ(editor->SharePropsListScroll->Count(), 4);
    auto row = copy(Resources::object("Interface/SharedRow"), nullptr);
    for (int i = 0; i < 4; i++) {
        // The same row object is filled four times, as happens in scrolling, so Fill also has to
        // hide what the row before had shown.
        editor->SharePropsListScroll->Fill(i, *row);
        std::string shown;
        for (const char* part : {"Listed", "Heart", "Copy", "Delete", "Download", "Update"})
            if (row->find(part)->activeSelf()) shown += part + std::string(" ");
        EXPECT_EQ(shown, cases[i].shown) << cases[i].row;
    }
    // The row still holds the fourth layout, whose number is shown in groups of four digits.
    row->get<Button>()->click();
    EXPECT_EQ(CanvasSerihuLongManager::Instance->Sname->text, "2000 0000 0123 45");
    EXPECT_TRUE(CanvasSerihuLongManager::Instance->CopyMode);

    // W is a wide letter, and 3000 of them fit nowhere. Each text must be shortened to the width
    // of its place without becoming empty.
    std::string  endless(3000, 'W');
    LocalServer rude({LocalServer::page(R"({"pid":5,"title":")" + endless + R"(","name":"a\nb)" + endless + R"(","date":")" + endless + R"(","PropsCnt":")" + endless + "\"}")});
    ask(rude, [&] { editor->SharePropsGetList(0); });
    ASSERT_EQ(editor->SharePropsListScroll->Count(), 1);
    editor->SharePropsListScroll->Fill(0, *row);
    for (const char* place : {"Name", "Author", "Date", "Count"}) {
        auto words = row->find(place)->get<Text>();
        EXPECT_FALSE(words->text.empty()) << place;
        EXPECT_LE(letters::width(words->text, 14, words->bold), row->find(place)->get<Place>()->size.x) << place << ": " << words->text;
    }
}

TEST_F(Sharing, ThePasswordGoesToNobodyElse) {
    SettingManager::pasu = "kaede-51";
    LocalServer server({LocalServer::page("OK"), LocalServer::page("05")});
    ask(server, [&] { editor->SharePropsLike(); });
    ask(server, [&] { editor->SharePropsLike(); });
    // The listener sits at another loopback address than the first server. The request must not
    // even be sent there, since the password would be in it.
    LocalServer listener({LocalServer::page("OK")}, "127.0.0.2");
    ask(listener, [&] { editor->SharePropsLike(); });
    // The message is put together only on failure, so requests()[0] is not touched while the list
    // is empty.
    EXPECT_TRUE(listener.requests().empty()) << listener.requests()[0];
    EXPECT_EQ(town.logged().find("kaede"), std::string::npos);
    EXPECT_EQ(told->text, "Could not reach the server.");
}

// Each request gets each of these, and the player hears what is the matter. What stands stays, and so does the account.
TEST_F(Sharing, NoAnswerDoesAnyHarm) {
    auto settings = town.make<SettingManager>("SettingManager");
    editor->IDInput = makeObject("Id")->add<TextField>();
    editor->PassInput = makeObject("Password")->add<TextField>();
    editor->SharePropsListScroll = makeObject("Rows")->add<InfiniteScroll>();
    editor->IDInput->text = editor->PassInput->text = "12345678";
    std::string nested, chance;
    for (int i = 0; i < 200'000; i++) nested += "[";
    for (int i = 0; i < 300; i++) chance += static_cast<char>(Chance::range(1, 256));
    const std::string far = "Could not reach the server.", odd = "The server could not do that. Please try again later.", broken = "This data can’t be read.";
    // Each answer comes with the messages that are allowed for it. Several carry "ok" or the
    // number typed in above, so a loose search for either would take them for success.
    struct { const char* what; std::string answer; std::set<std::string> says; } answers[] = {
        {"endless", "HTTP/1.1 200 OK\r\n\r\n" + std::string(8 << 20, 'O'), {far}},
        {"half", "HTTP/1.1 200 OK\r\nContent-Length: 500\r\n\r\nok,12345678,open1,12345678", {far}},
        {"elsewhere", LocalServer::page("ok,12345678,open1,12345678", "302 Found\r\nLocation: https://example.org/"), {far}},
        {"nested", LocalServer::page(R"({"pid":7,"title":)" + nested), {far, odd, broken}},
        {"chance", LocalServer::page(chance), {odd, broken}},
        {"friendly", LocalServer::page("<html>OK, you, are, online!<split>1<split>2<split></html>"), {odd, broken}},
        {"polite", LocalServer::page("Welcome, dear guest, to the LOOKOUT, our hotel"), {odd, broken}},
        {"late", "", {"The server took too long to answer."}},
    };
    // The keys are pointers and are sorted by address, so the order of requests is not fixed. That
    // is why an entry sets back the counter or wait that would hold it up.
    std::map<const char*, std::function<void()>> requests{
        {"upload", [&] { editor->SharePropsUpCnt = 0; editor->ItemPropsUploadStart(); }},
        {"list", [&] { SettingManager::ConnectWait = 0; editor->SharePropsGetList(0); }},
        {"check", [&] { editor->ItemPropsDLCheck(12345678, 1); }},
        {"download", [&] { editor->ItemPropsDownloadStart(42, "", "Hina"); }},
        {"like", [&] { editor->SharePropsLike(); }},
        {"delete", [&] { editor->SharePropsDeleteMyProps(); }},
        {"account", [&] { settings->start(settings->MakeLoginID("Mio", "English")); }},
        {"name", [&] { settings->LoginNameChangeCnt = 0; settings->start(settings->ChangeNameID("Mio", "English")); }},
        {"login", [&] { settings->start(settings->Login()); }},
    };
    SettingManager::yuaidhi = "mine", SettingManager::pasu = "kaede-51", SettingManager::handlename = "Hana";
    for (auto& it : answers)
        for (auto& [request, send] : requests) {
            if (it.what == std::string("polite") && request == std::string("delete")) continue;        // any words will do there
            LocalServer server({it.answer});
            // ask sets the address for layouts alone, while the account requests go by this one.
            URLManager::LoginBaseURL = server.address;
            // The empty answer stands for a server that stays silent. A wait of 0.2 seconds keeps
            // those rounds short, and 20 leaves the large answers time to arrive.
            OvrelWeb::LongestWait = it.answer.empty() ? .2f : 20;
            ask(server, send);
            EXPECT_TRUE(it.says.contains(told->text)) << request << ", " << it.what << ": " << told->text;
            EXPECT_EQ(SettingManager::yuaidhi + SettingManager::pasu + SettingManager::handlename, "minekaede-51Hana") << request << ", " << it.what;
            EXPECT_EQ(count(), 3) << request << ", " << it.what;
        }
    // The wait is static and would otherwise stay at its last value for later tests.
    OvrelWeb::LongestWait = 7;
}

TEST_F(Sharing, WhatIsDeletedIsGoneWhateverTheServerCallsIt) {
    // Anything but an error counts as deleted, even an empty answer. The list is then fetched
    // again, which makes the second request, and its empty page must not raise a message.
    for (auto [answer, gone] : {std::pair("deleted 42\n", true), std::pair("", true), std::pair("Error: This is not your layout.", false)}) {
        LocalServer server({LocalServer::page(answer), LocalServer::page("")});
        ask(server, [&] { editor->SharePropsDeleteMyProps(); });
        EXPECT_EQ(server.requests().size(), gone ? 2u : 1u) << answer << ": the list comes anew";
        EXPECT_EQ(told->text.empty(), gone) << told->text;
    }
}

TEST_F(Sharing, BookmarksAreOneForEachLayoutAndOutliveTheGame) {
    auto settings = town.make<SettingManager>("SettingManager");
    editor->SharePropsListScroll = makeObject("Rows")->add<InfiniteScroll>();
    // 12 is added twice but kept once, so deleting it a single time leaves 11 and 13.
    for (int64_t id : {11, 12, 12, 13}) {
        editor->NowPID = id;
        editor->AddToBookmark();
    }
    PropsSharing::DeletePID = 12;
    editor->SharePropsDeleteBookmark();
    EXPECT_EQ(PropsSharing::PropsBookMarkNum.items(), (std::vector<int64_t>{11, 13}));
    // Memory is emptied before loading, so what comes back can only have been saved by the calls
    // above.
    PropsSharing::PropsBookMarkNum.clear();
    settings->LoadSystem();
    // Two numbers now face one title. The list shows the one complete pair and does not read past
    // the shorter side.
    PropsSharing::PropsBookMarkTitle.removeAt(0);      // as half a file would have it
    editor->RefreshBookmarkList();
    EXPECT_EQ(editor->SharePropsListScroll->Count(), 1);
}
