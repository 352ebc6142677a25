#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>

/// Work that waits: a coroutine of a component, resumed at most once a frame.
/// Keep its arguments by value, and never make a capturing lambda one. What is given to `until` may capture only
/// plain values and `this`: this compiler destroys anything else twice. Wait frame by frame instead.
///
///     Routine StreetLamp::flicker() {
///         Bulb->setEnabled(false);
///         co_await seconds(0.3f);
///         Bulb->setEnabled(true);
///     }
class Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();

private:
    friend struct promise_type;
    friend class Routines;
    explicit Routine(Coroutine coroutine) : coroutine_(coroutine) {}
    Coroutine coroutine_;
};

/// A running routine. Empty or ended ones can be asked and stopped harmlessly.
class RoutineHandle {
public:
    bool running() const;
    explicit operator bool() const { return running(); }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    uint64_t number_ = 0;
};

/// What a routine can wait for.
struct Wait {
    enum Kind : uint8_t { Frame, PhysicsStep, Seconds, RealSeconds, Other, Condition };
    Kind                  kind = Frame;
    float                 seconds = 0;
    RoutineHandle         routine;
    std::function<bool()> done;

    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Coroutine coroutine);
    void await_resume() const noexcept {}
};

Wait nextFrame();
Wait nextPhysicsStep();
Wait seconds(float gameSeconds);
Wait realSeconds(float seconds);
Wait end(RoutineHandle routine);                         ///< of another routine
Wait until(std::function<bool()> done);                  ///< asked once a frame; an operation's end, for one

struct Routine::promise_type {
    Wait               wait;
    std::exception_ptr failure;

    Routine            get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void               return_void() {}
    void               unhandled_exception() { failure = std::current_exception(); }
};
