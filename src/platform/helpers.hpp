#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

/// A few threads for much small work, in the order in which it was asked for: a thread takes longer to make than most of it.
class Helpers {
public:
    Helpers();
    template<class Work> auto ask(Work work) {
        auto task = std::make_shared<std::packaged_task<decltype(work())()>>(std::move(work));
        auto done = task->get_future();
        add([task] { (*task)(); });
        return done;
    }

private:
    void add(std::function<void()> work);
    void help(std::stop_token stop);

    std::mutex                        lock_;
    std::condition_variable_any       more_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::jthread>         threads_;
};
