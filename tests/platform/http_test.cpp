#include "platform/http.hpp"

#include <chrono>
#include <thread>

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {
// Takes one request, remembers it, and sends its answer, or none.
class Server {
public:
    explicit Server(std::string answer) : answer(std::move(answer)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(door, reinterpret_cast<sockaddr*>(&place), size);
        listen(door, 1);
        getsockname(door, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + "/uid/";
        work = std::thread([this] { serve(); });
    }
    ~Server() {
        shutdown(door, SHUT_RDWR);
        close(door);
        work.join();
    }

    std::string address, request;

private:
    void serve() {
        int guest = accept(door, nullptr, nullptr);
        if (guest < 0)
            return;
        char piece[4096];
        for (ssize_t count = 1; count > 0 && !complete();)
            if ((count = read(guest, piece, sizeof piece)) > 0)
                request.append(piece, count);
        if (answer.empty())
            while (read(guest, piece, sizeof piece) > 0) {}
        else
            EXPECT_GT(write(guest, answer.data(), answer.size()), 0);
        close(guest);
    }
    bool complete() const {
        size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        return head != request.npos && (length == request.npos || request.size() >= head + 4 + std::stoul(request.substr(length + 16)));
    }

    int         door = socket(AF_INET, SOCK_STREAM, 0);
    std::string answer;
    std::thread work;
};

HttpState finish(HttpRequest& request) {
    while (request.state() == HttpState::Waiting)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return request.state();
}
}

TEST(Http, SendsTextsAsOneLineInTheirOrder) {
    Server      server("HTTP/1.1 500 Broken\r\nContent-Length: 2\r\n\r\n05");
    HttpRequest request(server.address, {{"gname", "a b&c"}, {"name", "はな"}, {"gname", ""}}, 5);
    EXPECT_EQ(finish(request), HttpState::Answered);
    EXPECT_EQ(request.answer(), "05");
    EXPECT_EQ(request.status(), 500);
    EXPECT_TRUE(server.request.starts_with("POST /uid/ "));
    EXPECT_TRUE(server.request.ends_with("\r\n\r\ngname=a%20b%26c&name=%E3%81%AF%E3%81%AA&gname=")) << server.request;
}

TEST(Http, SendsBytesAsAFile) {
    Server      server("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nOK");
    HttpRequest request(server.address, {{"mode", "upload"}, {"data", std::string("a\0b", 3), true}}, 5);
    EXPECT_EQ(finish(request), HttpState::Answered);
    EXPECT_NE(server.request.find("name=\"data\"; filename=\"data.dat\""), std::string::npos);
    EXPECT_NE(server.request.find(std::string("\r\n\r\na\0b\r\n", 9)), std::string::npos);
}

TEST(Http, GivesUpAndSaysWhy) {
    Server silent("");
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
