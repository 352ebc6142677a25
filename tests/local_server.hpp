#pragma once
#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class TestWorld;

/// Frames of the game at the pace of the real clock, in which an answer travels; false if it never came.
bool waitFor(TestWorld& world, const std::function<bool()>& done);

/// A server of the test's own on this machine. It takes one request after the other, remembers it, and sends the next answer;
/// an empty one never comes. The game takes 127.0.0.2 for somebody else's machine.
class LocalServer {
public:
    explicit LocalServer(std::deque<std::string> answers, const char* host = "127.0.0.1");     ///< as they go over the wire
    ~LocalServer();

    static std::string page(const std::string& body, const std::string& status = "200 OK");

    std::string              address;                          ///< with a slash at its end
    std::vector<std::string> requests() const;                 ///< so far

private:
    void serve();
    void answer(int guest);
    long hear(int guest, char* piece, size_t most) const;      // 0 once the guest or the test has ended

    int                      door_;
    std::atomic<bool>        ends_ = false;
    std::deque<std::string>  answers_;
    std::vector<std::string> requests_;
    mutable std::mutex       mutex_;
    std::thread              work_;
};
