/*
 * Raises a row of shield segments one by one and keeps count of whether the barrier still holds.
 * BarrierStart sets the life to 1 and starts a chain in which RaiseSegment calls itself again
 * until the list is done. The death of a segment reaches LifeMinus through its OnDeath event, and
 * BarrierEnd breaks the chain and hides whatever has risen.
 */
#include "combat/barrier_script.hpp"

#include "combat/health.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

static const RegisterEnum<BarrierType> kinds({{"None", BarrierType::None}, {"CoinTubeHalf", BarrierType::CoinTubeHalf}});
static const Register<BarrierScript> type("BarrierScript", [](Fields<BarrierScript>& it) {
    it.field("btype", &BarrierScript::btype);
    it.field("Objs", &BarrierScript::Objs);
    it.field("BarrierLife", &BarrierScript::BarrierLife);
    it.handler("RaiseSegment", &BarrierScript::RaiseSegment);
    it.handler("LifeMinus", &BarrierScript::LifeMinus);
});

/// The shields are down at first, and let the one whom they guard pass.
void BarrierScript::onWake() {
    auto carried = object()->inParents<Collider>(true);
    auto own = carried ? carried->object()->allInChildren<Collider>(true) : std::vector<Ref<Collider>>();
    for (auto& segment : Objs) {
        if (!segment) continue;
        segment->object()->events().listen("OnDeath", this, "LifeMinus");
        segment->object()->setActive(false);
        if (auto solid = segment->object()->get<Collider>())
            for (auto& one : own)
                if (one != solid) solid->ignore(one);
    }
}

void BarrierScript::BarrierStart() {
    constexpr float soon = .02f;
    if (btype != BarrierType::CoinTubeHalf) return;
    raiseIndex_ = 0;
    BarrierLife = 1;
    later("RaiseSegment", soon);
}

void BarrierScript::BarrierEnd() {
    // Without this, a call still waiting would raise another segment after the end.
    cancel("RaiseSegment");
    BarrierLife = 0;
    for (auto& segment : Objs)
        if (segment) segment->object()->setActive(false);
}

void BarrierScript::RaiseSegment() {
    constexpr float soon = .02f, strength = 5;
    if (raiseIndex_ >= static_cast<int>(Objs.size())) return;
    // The index moves on even past an empty slot, so a gap costs one pause of 0.02 seconds but
    // does not stop the chain.
    if (auto& segment = Objs[static_cast<size_t>(raiseIndex_++)]) {
        segment->object()->setActive(true);
        segment->Heal(strength);
    }
    later("RaiseSegment", soon);
}

void BarrierScript::LifeMinus() {
    if (BarrierLife > 0) BarrierLife--;
}

bool BarrierScript::Stops(Vec3 from, const Object& meant, Ref<Object> striker) {
    RayHit met;
    // The ray aims above the target's origin and ends there, so a shield behind the target does
    // not count. Only the first thing met decides.
    Vec3   way = meant.position() + Up - from;
    bool   hit = Physics::ray(from, normalised(way), &met, length(way), QueryLayers, Triggers::Ignore, striker);
    return hit && met.object != &meant && met.object->inParents<BarrierScript>();
}
