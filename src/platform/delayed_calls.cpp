/*
 * The waiting calls of all components lie in one set: later and repeat insert, cancel and
 * cancelAll erase, runDelayedCalls takes out what is due. Calls due at the same time run in the
 * order of their numbers. Each component counts its own in pendingCalls_, which spares a search
 * when it is 0, so a change to the set must keep that count right.
 */
#include "platform/stillness.hpp"
#include "platform/world_parts.hpp"

#include <set>

// Calls of handlers by name, in the order of their due time.

struct DelayedCall {
    double         due;
    uint64_t       number;
    int            madeInFrame;
    Ref<Component> who;
    const Handler* handler;
    Value          argument;
    float          every;                      // 0: only once

    bool operator<(const DelayedCall& other) const { return std::tie(due, number) < std::tie(other.due, other.number); }
};
static std::set<DelayedCall> calls;
static uint64_t              callNumber = 0;

static const Handler* handlerOf(const Component& who, const std::string& method) {
    auto handler = who.type().handler(method);
    if (!handler) throw std::invalid_argument(who.type().name + " has no handler \"" + method + "\"");
    return handler;
}

void Component::later(const std::string& method, float seconds, Value argument) {
    calls.insert({WorldParts::gameTime + std::max(seconds, 0.f), callNumber++, Time::frame(), this, handlerOf(*this, method), std::move(argument), 0});
    pendingCalls_++;
}

void Component::repeat(const std::string& method, float firstAfter, float every) {
    // With 0 the call would come back at the same due time and runDelayedCalls would not end. NaN
    // is refused too.
    if (!(every > 0)) throw std::invalid_argument("a call can only repeat after some time");
    calls.insert({WorldParts::gameTime + firstAfter, callNumber++, Time::frame(), this, handlerOf(*this, method), {}, every});
    pendingCalls_++;
}

template<class Which> static void dropCalls(int& pending, Which which) {
    if (pending > 0) pending -= static_cast<int>(std::erase_if(calls, which));
}

void Component::cancel(const std::string& method) {
    dropCalls(pendingCalls_, [&](const DelayedCall& call) { return call.who == this && call.handler->name == method; });
}

void Component::cancelAll() {
    dropCalls(pendingCalls_, [&](const DelayedCall& call) { return call.who == this; });
}

bool Component::waitsFor(const std::string& method) const {
    return pendingCalls_ > 0 && std::any_of(calls.begin(), calls.end(), [&](const DelayedCall& call) {
        return call.who == this && call.handler->name == method;
    });
}

// What is called may call later itself: that runs in the next frame at the earliest.
// A repeated call does as much as the time since its last run asks.
void WorldParts::runDelayedCalls() {
    const uint64_t limit = callNumber;
    for (auto next = calls.begin(); next != calls.end() && next->due <= gameTime;) {
        // The limit holds back calls made during this run, madeInFrame those made earlier in the
        // frame. Calls of a still object stay in the set.
        if (next->number >= limit || next->madeInFrame == Time::frame() || (next->who && isStill(*next->who->object()))) {
            ++next;
            continue;
        }
        // Copied and erased first, as the handler may cancel calls and so invalidate the iterator.
        DelayedCall call = *next;
        calls.erase(next);
        if (call.who) {
            if (call.every > 0) {
                // Put back before the handler runs, so that it can cancel its own repetition. It
                // keeps its number and may run again at once: due 1.0, every 0.25 and gameTime 1.6
                // give runs for 1.0, 1.25 and 1.5, while 1.75 waits.
                calls.insert({call.due + call.every, call.number, call.madeInFrame, call.who, call.handler, {}, call.every});
            } else call.who->pendingCalls_--;
            World::guard(*call.who, call.handler->name.c_str(), [&] { call.handler->call(*call.who, call.argument); });
        }
        next = calls.begin();
    }
}
