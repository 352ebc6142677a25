#include "core/native_request_bridge.hpp"

#include "platform/world.hpp"

#include <mutex>
#include <vector>

std::function<void(int)> NativeRequestBridge::pendingCallback;

static std::mutex       lock;
static std::vector<int> posted;

// The main thread looks in once a frame.
static void deliver(float) {
    std::vector<int> arrived;
    {
        std::lock_guard hold(lock);
        arrived.swap(posted);
    }
    for (int status : arrived)
        if (auto callback = std::exchange(NativeRequestBridge::pendingCallback, nullptr)) callback(status);
}
static const bool joined = (World::join(World::Stage::Input, deliver), true);

void NativeRequestBridge::Request(const std::function<void(int)>& callback) { callback(0); }

void NativeRequestBridge::OnRequestComplete(int status) {
    if (!pendingCallback) return;
    std::lock_guard hold(lock);
    posted.push_back(status);
}
