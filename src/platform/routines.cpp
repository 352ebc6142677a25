#include "platform/routine.hpp"

#include "platform/stillness.hpp"
#include "platform/world_parts.hpp"

// Routines of all components, resumed in the order of their starts.

class Routines {
public:
    struct Running {
        uint64_t       number;
        Ref<Component> who;
        Routine        routine;
        double         readyAt = 0;
        int            resumedIn = -1;         // frame
        bool           ended = false;
    };
    static std::vector<std::unique_ptr<Running>> all;
    static uint64_t                              count;

    static Running* find(RoutineHandle handle) {
        for (auto& one : all)
            if (one->number == handle.number_) return one->ended ? nullptr : one.get();
        return nullptr;
    }
    static RoutineHandle handleOf(const Running& running) {
        RoutineHandle handle;
        handle.number_ = running.number;
        return handle;
    }

    static bool ready(Running& one, bool afterPhysicsStep) {
        Wait& wait = one.routine.coroutine_.promise().wait;
        if ((wait.kind == Wait::PhysicsStep) != afterPhysicsStep) return false;
        if (!afterPhysicsStep && one.resumedIn == Time::frame()) return false;
        switch (wait.kind) {
        case Wait::Seconds: return WorldParts::gameTime >= one.readyAt;
        case Wait::RealSeconds: return Time::real() >= one.readyAt;
        case Wait::Other: return !wait.routine.running();
        case Wait::Condition: return wait.done();
        default: return true;
        }
    }

    static void resume(Running& one) {
        auto coroutine = one.routine.coroutine_;
        one.resumedIn = Time::frame();
        Ref<Component> who = one.who;
        coroutine.resume();
        if (coroutine.done()) {
            one.ended = true;
            if (auto failure = std::exchange(coroutine.promise().failure, nullptr); failure && who)
                World::guard(*who, "routine", [&] { std::rethrow_exception(failure); });
            return;
        }
        const Wait& wait = coroutine.promise().wait;
        one.readyAt = (wait.kind == Wait::RealSeconds ? Time::real() : WorldParts::gameTime) + wait.seconds;
    }

    static void run(bool afterPhysicsStep) {
        for (size_t i = 0, most = all.size(); i < most; i++) {
            Running& one = *all[i];
            if (one.ended || (one.who && isStill(*one.who->object()))) continue;
            bool now = false;
            World::guard(*one.who, "routine", [&] { now = ready(one, afterPhysicsStep); });
            if (now) resume(one);
        }
        if (!afterPhysicsStep) std::erase_if(all, [](auto& one) { return one->ended; });
    }
};
std::vector<std::unique_ptr<Routines::Running>> Routines::all;
uint64_t                                        Routines::count = 0;

void WorldParts::runRoutines(bool afterPhysicsStep) { Routines::run(afterPhysicsStep); }

RoutineHandle Component::start(Routine routine) {
    auto& one = Routines::all.emplace_back(new Routines::Running{++Routines::count, this, std::move(routine)});
    Routines::Running& running = *one;
    routines_++;
    Routines::resume(running);
    return Routines::handleOf(running);
}

void Component::stop(RoutineHandle routine) {
    if (auto running = Routines::find(routine)) running->ended = true;
}

void Component::stopRoutines() { WorldParts::endRoutines(*this); }

void WorldParts::endRoutines(Component& component) {
    if (component.routines_ == 0) return;
    component.routines_ = 0;
    for (auto& one : Routines::all)
        if (one->who == &component) one->ended = true;
}

void WorldParts::forget(Component& component) {
    component.cancelAll();
    endRoutines(component);
}

bool RoutineHandle::running() const { return Routines::find(*this); }

Routine::~Routine() {
    if (coroutine_) coroutine_.destroy();
}

Routine& Routine::operator=(Routine&& other) noexcept {
    std::swap(coroutine_, other.coroutine_);
    return *this;
}

void Wait::await_suspend(Routine::Coroutine coroutine) { coroutine.promise().wait = *this; }

Wait nextFrame() { return {}; }
Wait nextPhysicsStep() { return {Wait::PhysicsStep, 0, {}, {}}; }
Wait seconds(float time) { return {Wait::Seconds, time, {}, {}}; }
Wait realSeconds(float time) { return {Wait::RealSeconds, time, {}, {}}; }
Wait end(RoutineHandle routine) { return {Wait::Other, 0, routine, {}}; }
Wait until(std::function<bool()> done) { return {Wait::Condition, 0, {}, std::move(done)}; }
