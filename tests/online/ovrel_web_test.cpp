/*
 * Sends requests to a local server and checks how the answer is sorted into done, error and
 * timeout, what an upload looks like on the wire, and when nothing may be sent at all. A request
 * is a routine, so it needs a component to run on and a world whose frames move it along; finish
 * does both and returns once the routine has ended. After that the test reads the result from the
 * OvrelWeb object and the raw request from the server.
 */
#include "online/ovrel_web.hpp"
#include "platform/world.hpp"
#include "tests/local_server.hpp"
#include "tests/test_world.hpp"

#include <thread>

namespace {
// Has no behaviour of its own; it is there to carry the routines.
struct Caller : Component {};
const Register<Caller> type("Caller");

struct OvrelWebTest : testing::Test {
    TestWorld   world;
    Ref<Caller> caller = world.add<Caller>();

    void finish(Routine request) {
        auto running = caller->start(std::move(request));
        while (running.running()) {
            world.frames(1);
            // Frames of the test world can pass faster than real time, so the pause gives the
            // server a chance to answer.
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};
}

TEST_F(OvrelWebTest, TellsAnswersFromRefusals) {
    // A body that is exactly 05 is an error code, while the same with a space behind it is an
    // ordinary answer. A bad status, a redirect and a body of 4 bytes where 50 were promised all
    // end as error 00, whatever the text says.
    struct { std::string wire; bool done, error, timeout; const char* code; } cases[] = {
        {LocalServer::page("OK"), true, false, false, ""},
        {LocalServer::page("05"), true, true, false, "05"},
        {LocalServer::page("05 "), true, false, false, ""},
        {LocalServer::page("fine", "404 Not Found"), true, true, false, "00"},
        {LocalServer::page("fine", "302 Found\r\nLocation: /elsewhere"), true, true, false, "00"},
        {"HTTP/1.1 200 OK\r\nContent-Length: 50\r\n\r\nhalf", true, true, false, "00"},
        {"", false, false, true, ""},
    };
    for (auto& it : cases) {
        LocalServer server({it.wire});
        OvrelWeb    web(server.address + "uid/");
        // Short where the timeout is what is waited for, long elsewhere, so that a slow machine
        // does not turn an answer into a timeout.
        web.timeOut = it.timeout ? .2f : 20;
        finish(web.Login("", "", "somebody", "wordword"));
        EXPECT_EQ(std::tuple(web.isDone, web.isError, web.isTimeout, web.errorCode), std::tuple(it.done, it.error, it.timeout, std::string(it.code))) << it.wire;
    }
}

TEST_F(OvrelWebTest, PacksALayoutAndCutsItsTitle) {
    files::write("ItemProps7", "a chair");
    std::string title;
    for (int i = 0; i < 33; i++) title += "🌸";         // two units each
    LocalServer server({LocalServer::page("123,ok")});
    OvrelWeb    web(server.address + "Props/");
    web.timeOut = 20;
    finish(web.UploadFileProps("ItemProps7", true, title, 103, "me", 1, true, "Japanese", 5, true));
    EXPECT_EQ(web.text(), "123,ok");
    std::string sent = server.requests().at(0);
    // 33 flowers are 66 units; 32 of them, 64 units, are left. Each takes 4 bytes in UTF-8, so the
    // line must end after 128 bytes, and no flower is cut in half.
    EXPECT_NE(sent.find("\r\n\r\n" + title.substr(0, 32 * 4) + "\r\n"), sent.npos);
    EXPECT_LT(sent.find("name=\"filename\""), sent.find("name=\"mode\""));
    // The name is sent twice, once before the mode and once more after the title, which is why
    // this looks from the end.
    EXPECT_GT(sent.rfind("name=\"filename\""), sent.find("name=\"title\""));
    // The packed data starts after the blank line that closes the part's header, 4 bytes long, and
    // ends before the next boundary.
    size_t data = sent.find("\r\n\r\n", sent.find("filename=\"data.dat\"")) + 4;
    EXPECT_EQ(GZipCompressor::DecompressByte(sent.substr(data, sent.find("\r\n--", data) - data)), "a chair");

    // This layout was never written, so the upload fails before anything is sent and the server
    // still counts one request.
    OvrelWeb missing(server.address + "Props/");
    finish(missing.UploadFileProps("ItemProps8", true, "", 1, "", 1, false, "", 0, false));
    EXPECT_TRUE(missing.isError && !missing.isDone && !missing.error.empty());
    EXPECT_EQ(server.requests().size(), 1u);
}

TEST_F(OvrelWebTest, NeverSendsAPasswordInTheClear) {
    LocalServer listener({LocalServer::page("ok,open1,Mio")}, "127.0.0.2");
    for (const std::string& address : {std::string(), listener.address + "uid/"}) {
        OvrelWeb web(address);
        finish(web.Login("", "", "somebody", "wordword"));
        EXPECT_TRUE(web.isError) << address;
        EXPECT_EQ(web.errorCode, "00");
    }
    // The message is built only when the check fails, so the first request is not read from an
    // empty list.
    EXPECT_TRUE(listener.requests().empty()) << listener.requests()[0];
}
