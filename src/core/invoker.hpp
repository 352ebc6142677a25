#pragma once
#include "platform/component.hpp"

#include <functional>
#include <vector>

using SimpleCallback = std::function<void()>;

/// Runs callbacks after a delay in real time: also while the game is paused.
class Invoker : public Component {
public:
    static Ref<Invoker> Instance();                            ///< made on first use, gone with its scene
    static void  InvokeDelayed(SimpleCallback callback, float delay);
    float        RealDeltaTime() const { return realDeltaTime; }

    void onStep() override;

private:
    struct Entry {
        SimpleCallback callback;
        double         dueTime;
    };
    static Ref<Invoker> instance;
    std::vector<Entry>  pending, additions;
    double              lastRealTime = 0;
    float               realDeltaTime = 0;
};
