/*
 * Fills in the report page and the fault dialog as a player would, and compares what the player is
 * told with what reached a local server. The page picks a saved file by kind, slot and person,
 * packs it and sends it with the comment; the dialog sends its own text in the address. Both read
 * their target from static fields of URLManager, which the tests set before they send. Sending
 * takes several frames, so each round waits for the dialog to change before it looks at anything.
 */
#include "core/localize.hpp"
#include "online/canvas_bug_report_data_manager.hpp"
#include "online/ovrel_web.hpp"
#include "online/url_manager.hpp"
#include "platform/device.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "tests/local_server.hpp"
#include "tests/test_world.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

// Whoever lost something tells of it, and the file goes along. What could not be sent stays written.
TEST(Report, SendsTheFileThatItIsAbout) {
    TestWorld world;
    device().online = [] { return true; };
    world.make<Localize>("Localize");
    world.managers();
    // One file for each kind of report, with different contents, so that a mix-up shows. Their
    // names fix the slot as 1 and the person as 0, which the expected comments repeat.
    files::write("CharacterStatusAll_Slot1.txt", "everybody");
    files::write("_Chara0_Slot1Costume.txt", "a scarf");
    files::write("ItemProps1", "a shelf");
    auto page = copy(Resources::object("Interface/Report"), nullptr);
    auto paper = page->find("Page/Paper");
    auto dialog = CanvasSerihuLongManager::Instance;
    auto press = [&](const std::string& name) { paper->find(name)->get<Button>()->click(); };

    using enum LanguageKey;
    // A null answer means that the page must turn the text down itself, without a request. 04 is a
    // refusal by the server: the request goes out, but the page stays open with the text in it.
    // 12345 counts as received.
    struct { const char *kind, *text, *answer, *file, *comment; bool sent; LanguageKey language; const char* told; } cases[] = {
        {"People", "oops", nullptr, "", "", false, English, "Please tell us as much as you can."},         // too short to be of help
        {"People", "うさ", nullptr, "", "", false, Japanese, "できるだけくわしく書いてね。"},
        {"People", "Hana forgot me", "04", "everybody", "Hana forgot me:Slot1", false, English, ""},
        {"People", "Hana forgot me", "12345", "everybody", "Hana forgot me:Slot1", true, English, "Thank you for your report."},
        {"Clothes", "no scarf", "12345", "a scarf", "no scarf:Slot1 Cnum0", true, Japanese, "送ってくれてありがとう！"},
        {"Props", "The shelf is gone", "12345", "a shelf", "The shelf is gone:Slot1", true, ChineseS, "感谢您的反馈。"},
    };
    for (auto& it : cases) {
        Localize::CurrentLanguageKey = it.language;
        LocalServer server({it.answer ? LocalServer::page(it.answer) : ""});
        URLManager::BugReportDataBase = server.address;
        CanvasBugReportDataManager::Instance->Show();
        CanvasBugReportDataManager::Instance->ChangeSlot(0);
        // One step back and one forward; after them the slot has to be 1, as in the names of the
        // files.
        press("Slot/Steps/Less");
        press("Slot/Steps/More");
        paper->find(std::string("Kinds/") + it.kind)->get<Toggle>()->set(true);
        // Not every kind asks whose it is. For clothes the boy is person 0, hence Cnum0 in the
        // comment and _Chara0 in the file name.
        if (paper->find("Who")->active()) paper->find("Who/Boy")->get<Toggle>()->set(true);
        auto field = paper->find("What")->get<TextField>();
        field->text = it.text;
        press("Send");
        // The second press comes while the first is still under way and must not send again: one
        // request is counted below.
        press("Send");
        ASSERT_TRUE(waitFor(world, [&] { return dialog->object()->active(); })) << it.text;
        EXPECT_TRUE(dialog->Schat->text.starts_with(it.told)) << dialog->Schat->text;
        dialog->object()->setActive(false);
        EXPECT_EQ(page->active(), !it.sent) << it.text;
        EXPECT_EQ(field->text, it.sent ? "" : it.text);
        auto requests = server.requests();
        // Stops the test if the count is wrong, since the lines below read the first request.
        ASSERT_EQ(requests.size(), it.answer ? 1u : 0u) << it.text;
        if (!it.answer) continue;
        // The line break shows that the comment ends there, with nothing after the slot or the
        // person.
        EXPECT_NE(requests[0].find(it.comment + std::string("\r\n")), std::string::npos) << requests[0];
        size_t data = requests[0].find("\r\n\r\n", requests[0].find("filename=\"data.dat\"")) + 4;
        EXPECT_EQ(GZipCompressor::DecompressByte(requests[0].substr(data, requests[0].find("\r\n--", data) - data)), it.file);
    }

    // The last round left Props chosen, so Show has to move the choice to People by itself.
    CanvasBugReportDataManager::Instance->dtype = BugDataType::Cstatus;        // as whoever opens it anew asks for
    CanvasBugReportDataManager::Instance->Show();
    EXPECT_TRUE(paper->find("Kinds/People")->get<Toggle>()->isOn());
    EXPECT_FALSE(paper->find("Kinds/Props")->get<Toggle>()->isOn());
}

// The dialog that tells of a fault can send it, too, and thanks only for what arrived.
TEST(Report, OfAFaultGoesToTheDeveloper) {
    TestWorld world;
    world.make<Localize>("Localize");
    world.managers();
    auto dialog = CanvasSerihuLongManager::Instance;
    // The address is shared by the whole process, so it is put back at the end.
    std::string before = URLManager::BugReportURL;
    // The first case gets no further than the game, so the 500 answers the second and the next
    // page the third. The last page is for the lamp.
    LocalServer server({LocalServer::page("", "500 Internal Server Error"), LocalServer::page(""), LocalServer::page("")});
    struct { std::string address; LanguageKey language; std::string says; } cases[] = {
        {"", LanguageKey::English, "This version of the game can’t send or fetch anything."},
        {server.address, LanguageKey::English, "The server could not do that. Please try again later."},
        {server.address, LanguageKey::Japanese, "送ってくれてありがとう！"}};
    for (auto& it : cases) {
        Localize::CurrentLanguageKey = it.language;
        URLManager::BugReportURL = it.address + "report?gname=";
        dialog->Show("Error", "A shelf fell", true, false);
        dialog->Copy();
        // The dialog shows the fault itself until the outcome replaces it, so a changed text marks
        // the end of the sending.
        waitFor(world, [&] { return dialog->Schat->text != "A shelf fell"; });
        EXPECT_EQ(dialog->Schat->text, it.says);
    }
    dialog->Show("Error", "A lamp fell", true, false);
    dialog->Copy();
    // Closing the dialog does not call the report back; it must still arrive as the third request.
    dialog->object()->setActive(false);                // the player has no time for it
    // Another message now stands in the same dialog, and the late answer to the lamp must not
    // write its thanks over it.
    dialog->Show("", "Timeout", false, false);
    waitFor(world, [&] { return server.requests().size() == 3; });
    // Counts 100 calls of the condition, which gives the answer time to come in after the request
    // was seen.
    waitFor(world, [frames = 0]() mutable { return ++frames == 100; });
    EXPECT_EQ(dialog->Schat->text, "Timeout");
    URLManager::BugReportURL = before;
    auto requests = server.requests();
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_NE(requests[2].find("A%20lamp%20fell"), std::string::npos) << requests[2];
    // The language goes along as eng for English but as the full name for Japanese.
    EXPECT_NE(requests[0].find("&lang=eng&w=1 "), std::string::npos) << requests[0];
    EXPECT_NE(requests[1].find("&lang=Japanese&w=1 "), std::string::npos) << requests[1];
}
