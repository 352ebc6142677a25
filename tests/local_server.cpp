/*
 * Serves canned HTTP answers from one worker thread while the test thread keeps the game running
 * in waitFor. serve accepts connections one at a time, and answer records the request and sends
 * the next text in the queue. mutex_ guards the queue and the record, and the atomic ends_ tells
 * the worker to stop.
 */
#include "tests/local_server.hpp"
#include "tests/test_world.hpp"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

// done is asked again after it has returned true, so it must still hold on a second call.
bool waitFor(TestWorld& world, const std::function<bool()>& done) {
    for (int i = 0; i < 30'000 && !done(); i++) {
        world.frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
}

LocalServer::LocalServer(std::deque<std::string> answers, const char* host) : door_(socket(AF_INET, SOCK_STREAM, 0)), answers_(std::move(answers)) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = inet_addr(host);
    socklen_t size = sizeof place;
    // The port is still 0, so the system picks a free one, and getsockname has to follow to learn
    // it.
    bind(door_, reinterpret_cast<sockaddr*>(&place), size);
    listen(door_, 8);
    getsockname(door_, reinterpret_cast<sockaddr*>(&place), &size);
    address = "http://" + std::string(host) + ":" + std::to_string(ntohs(place.sin_port)) + "/";
    work_ = std::thread([this] { serve(); });
}

LocalServer::~LocalServer() {
    // The flag ends a wait in hear within about 20 ms, and shutdown is there to wake accept. The
    // socket is closed after the join, when the worker no longer uses it.
    ends_ = true;
    shutdown(door_, SHUT_RDWR);
    work_.join();
    close(door_);
}

std::string LocalServer::page(const std::string& body, const std::string& status) {
    return "HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

std::vector<std::string> LocalServer::requests() const {
    std::lock_guard lock(mutex_);
    return requests_;
}

void LocalServer::serve() {
    for (int guest; (guest = accept(door_, nullptr, nullptr)) >= 0; close(guest)) answer(guest);
}

static bool complete(const std::string& request) {
    // With the blank line at 100 and a length of 20, the request is complete at 100 + 4 + 20 = 124
    // bytes.
    size_t head = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
    return head != request.npos && (length == request.npos || request.size() >= head + 4 + std::stoul(request.substr(length + 16)));
}

long LocalServer::hear(int guest, char* piece, size_t most) const {
    pollfd line{guest, POLLIN, 0};
    while (!ends_)
        if (poll(&line, 1, 20) > 0) return read(guest, piece, most);
    return 0;
}

void LocalServer::answer(int guest) {
    std::string request;
    char        piece[4096];
    for (ssize_t count = 1; count > 0 && !complete(request);)
        if ((count = hear(guest, piece, sizeof piece)) > 0) request.append(piece, static_cast<size_t>(count));
    std::string next;
    {
        std::lock_guard lock(mutex_);
        // Recorded before the answer goes out, so a test that has the answer also finds the
        // request.
        requests_.push_back(request);
        if (!answers_.empty()) {
            next = answers_.front();
            answers_.pop_front();
        }
    }
    if (next.empty()) while (hear(guest, piece, sizeof piece) > 0) {}      // until the other side gives up
    else if (send(guest, next.data(), next.size(), MSG_NOSIGNAL) < 0) return;
}
