/*
 * Runs queued work on a fixed set of threads: add appends under the lock and wakes one, help takes
 * from the front.
 */
#include "platform/helpers.hpp"

#include <algorithm>

Helpers::Helpers() {
    // Counting starts at 1: 4 cores give 3 threads, an unknown number (0) gives 1, 64 give 8.
    for (unsigned i = 1; i < std::clamp(std::thread::hardware_concurrency(), 2u, 9u); i++) threads_.emplace_back([this](std::stop_token stop) { help(stop); });
}

void Helpers::add(std::function<void()> work) {
    {
        std::lock_guard guard(lock_);
        waiting_.push_back(std::move(work));
    }
    more_.notify_one();
}

void Helpers::help(std::stop_token stop) {
    // Once a stop is requested, wait still returns true while work is left, so the queue empties
    // before the threads end.
    for (std::unique_lock guard(lock_); more_.wait(guard, stop, [this] { return !waiting_.empty(); }); guard.lock()) {
        auto work = std::move(waiting_.front());
        waiting_.pop_front();
        guard.unlock();
        work();
    }
}
