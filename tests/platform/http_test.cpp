/*
 * Runs HttpRequest against a small server in the same process and checks both what arrives there
 * and what state the request ends in. A request works by itself once it is made, so the tests poll
 * it through finish before they read answer, status or error. The last test checks isPrivate,
 * which needs no network.
 */
#include "platform/http.hpp"

#include "tests/local_server.hpp"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

namespace {
HttpState finish(HttpRequest& request) {
    while (request.state() == HttpState::Waiting) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request.state();
}
}

TEST(Http, SendsTextsAsOneLineInTheirOrder) {
    LocalServer server({LocalServer::page("05", "500 Broken")});
    HttpRequest request(server.address, {{"gname", "a b&c"}, {"name", "はな"}, {"gname", ""}}, 5);
    // A status of 500 is still an answer; Failed is for requests that got none.
    EXPECT_EQ(finish(request), HttpState::Answered);
    EXPECT_EQ(request.answer(), "05");
    EXPECT_EQ(request.status(), 500);
    EXPECT_TRUE(server.requests()[0].starts_with("POST / "));
    // The repeated gname stays where it was, the empty one too, and the name goes out as
    // percent-coded UTF-8.
    EXPECT_TRUE(server.requests()[0].ends_with("\r\n\r\ngname=a%20b%26c&name=%E3%81%AF%E3%81%AA&gname=")) << server.requests()[0];
}

TEST(Http, SendsBytesAsAFile) {
    LocalServer server({LocalServer::page("OK")});
    // The third value, true, marks the bytes as a file, and the request then goes out in several
    // parts.
    HttpRequest request(server.address, {{"mode", "upload"}, {"data", std::string("a\0b", 3), true}}, 5);
    EXPECT_EQ(finish(request), HttpState::Answered);
    EXPECT_NE(server.requests()[0].find("name=\"data\"; filename=\"data.dat\""), std::string::npos);
    // Nine bytes: four for the blank line, three of data with a zero among them, two for the line
    // end.
    EXPECT_NE(server.requests()[0].find(std::string("\r\n\r\na\0b\r\n", 9)), std::string::npos);
}

TEST(Http, GivesUpAndSaysWhy) {
    // Takes the call and never answers, so the 0.2 seconds below run out.
    LocalServer silent({""});
    struct { std::string address; HttpState state; } cases[] = {
        {silent.address, HttpState::TimedOut},
        {"http://127.0.0.1:1/", HttpState::Failed},
        {"uid/", HttpState::Failed},
        {"file:///etc/hostname", HttpState::Failed},
    };
    for (auto& [address, state] : cases) {
        HttpRequest request(address, {}, .2);
        EXPECT_EQ(finish(request), state) << address;
        EXPECT_NE(request.error(), "") << address;
        EXPECT_EQ(request.answer(), "") << address;
    }
}

TEST(Http, KnowsWhereASecretMayGo) {
    struct { const char* address; bool good; } cases[] = {
        {"https://example.org/uid/", true},   {"http://127.0.0.1:8080/uid/", true},      {"http://localhost/uid/", true},
        {"http://example.org/uid/", false},   {"http://127.0.0.1.example.org/", false},  {"http://localhost:1@example.org/", false},
        {"http://localhost\\@example.org/", false}, {"ftp://localhost/", false},         {"", false},
    };
    for (auto& [address, good] : cases) EXPECT_EQ(isPrivate(address), good) << address;
}
