#pragma once
#include <functional>

/// Brings the answer of a device's own code from whatever thread it comes on to the main one.
struct NativeRequestBridge {
    static std::function<void(int)> pendingCallback;

    static void Request(const std::function<void(int)>& callback);   ///< without a device it is answered at once, with 0
    static void OnRequestComplete(int status);                       ///< from any thread
};
