/*
 * Calls the physics, normal and late steps of components, each kind from its own set of rows
 * sorted by declared order. A component that joins for the first time waits in `fresh` until
 * startNext has run its onStart, and only then enters the rows. One that leaves makes a hole
 * instead of moving the others, so the indices they hold stay right, even during a walk.
 */
#include "platform/stillness.hpp"
#include "platform/world_parts.hpp"

// Who takes which steps. Only types that override a step stand in its list, so a thing without steps costs none.

struct Steps {
    struct Row {
        std::vector<Component*> takers;        // holes are closed after the walk
        size_t                  holes = 0, limit = 0;
    };
    std::map<int, Row> rows;                   // by the order that types declare
};
static Steps lists[3];
static std::vector<Ref<Component>> fresh;      // on, but not yet started

constexpr Hook hookOf[] = {PhysicsStepHook, StepHook, LateStepHook};

static int orderOf(const Component& component, int walk) {
    return walk == WorldParts::LateWalk ? component.type().lateOrder : component.type().stepOrder;
}

void WorldParts::joinSteps(Component& component) {
    if (!component.started_) {
        if (!component.waitsForStart_) fresh.push_back(&component);
        // Keeps one that is switched off and on again before its start from being listed twice.
        component.waitsForStart_ = true;
        return;
    }
    for (int walk : {PhysicsWalk, StepWalk, LateWalk})
        if (component.type_->hooks & hookOf[walk]) {
            auto& takers = lists[walk].rows[orderOf(component, walk)].takers;
            component.stepIndex_[walk] = static_cast<int>(takers.size());
            takers.push_back(&component);
        }
}

void WorldParts::leaveSteps(Component& component) {
    for (int walk : {PhysicsWalk, StepWalk, LateWalk})
        if (int& index = component.stepIndex_[walk]; index >= 0) {
            auto& row = lists[walk].rows[orderOf(component, walk)];
            row.takers[static_cast<size_t>(index)] = nullptr;
            row.holes++;
            index = -1;
        }
}

bool WorldParts::startNext() {
    // Kept between calls, each of which deals with one entry; false means that the list is used up
    // and emptied. Entries added by an onStart come at the end and are reached as well.
    static size_t next = 0;
    if (next >= fresh.size()) {
        fresh.clear();
        fresh.shrink_to_fit();                 // that of a town is long
        next = 0;
        return false;
    }
    // A copy, because onStart may switch on other components and so move the storage of `fresh`.
    Ref<Component> one = fresh[next++];
    if (!one) return true;
    one->waitsForStart_ = false;
    // One that was switched off meanwhile loses its place here; it can queue again, as
    // waitsForStart_ is already cleared.
    if (!one->on_ || one->started_) return true;
    one->started_ = true;
    World::guard(*one, "onStart", [&] { one->onStart(); });
    if (one && one->on_) joinSteps(*one);
    return true;
}

void WorldParts::walk(Walk kind) {
    runStarts();
    Steps& steps = lists[kind];
    // Who joins during the walk waits for the next one. A row created meanwhile has a limit of 0
    // and is passed over too.
    for (auto& [order, row] : steps.rows) row.limit = row.takers.size();
    for (auto& [order, row] : steps.rows)
        for (size_t i = 0; i < row.limit; i++) {
            // Fetched by index each time, since a step may add takers and move the vector, or
            // leave a hole further on.
            Component* taker = row.takers[i];
            if (!taker || isStill(*taker->object_)) continue;
            switch (kind) {
            case PhysicsWalk: World::guard(*taker, "onPhysicsStep", [&] { taker->onPhysicsStep(); }); break;
            case StepWalk: World::guard(*taker, "onStep", [&] { taker->onStep(); }); break;
            case LateWalk: World::guard(*taker, "onLateStep", [&] { taker->onLateStep(); }); break;
            }
        }
    for (auto& [order, row] : steps.rows)
        if (row.holes * 4 > row.takers.size()) {
            std::erase(row.takers, nullptr);
            row.holes = 0;
            for (size_t i = 0; i < row.takers.size(); i++) row.takers[i]->stepIndex_[kind] = static_cast<int>(i);
        }
}
