#include "platform/animation/playing.hpp"
#include "platform/object.hpp"

// How states blend into each other, layers lie over each other, and the sum comes to the bones.

Posed between(const Posed& a, const Posed& b, float share) {
    return {slerp(a.turn, b.turn, share), lerp(a.place, b.place, share), lerp(a.size, b.size, share), 1};
}

static bool made(const MotionRun& run) { return run.motion && run.motion->made(); }

void AnimationLayer::play(MotionRun next, float seconds, const BodyBones& bones, int layer) {
    bool broken = blended < 1, unmade = next.motion && !made(next);
    if (broken || (unmade && made(now))) {
        Pose here;
        sample(bones, layer, here);
        still = std::move(here);
    }
    frozen = broken || unmade || !made(now);
    before = std::move(now);
    now = std::move(next);
    blendSeconds = seconds;
    blended = 0;
    if (seconds <= 0) advance(0);
}

void AnimationLayer::advance(float seconds) {
    if (now.motion) now.advance(seconds);
    if (blended == 1) return;
    if (!frozen) before.advance(seconds);
    blended = blendSeconds > 0 ? std::min(blended + std::abs(seconds) / blendSeconds, 1.f) : 1;
    if (blended < 1) return;
    before = {};
    if (!now.motion || made(now)) still.clear();
}

void AnimationLayer::sample(const BodyBones& bones, int layer, Pose& to) const {
    auto take = [&](const MotionRun& run, bool stands, Pose& pose) {
        if (!stands) return run.sample(bones, layer, pose);
        pose = still;
        pose.resize(bones.slots.size());
    };
    if (now.motion) take(now, !made(now), to);
    else to.assign(bones.slots.size(), {});
    if (blended == 1) return;

    static Pose from;
    take(before, frozen, from);
    float share = blended * blended * (3 - 2 * blended);
    for (size_t i = 0; i < to.size(); i++) {
        float newer = to[i].weight * share, older = from[i].weight * (1 - share), both = newer + older;
        if (both <= 0) continue;
        to[i] = between(from[i], to[i], newer / both);
        to[i].weight = both;
    }
}

void Animator::Playing::pose() {
    static Pose sum, one;
    sum = below;
    for (int layer = 0; layer < Layers; layer++) {
        auto& from = layers[static_cast<size_t>(layer)];
        if (!from.playing() || from.weight <= 0) continue;
        from.sample(bones, layer, one);
        for (size_t i = 0; i < sum.size(); i++) {
            float share = one[i].weight * from.weight;
            if (share <= 0) continue;
            if (layer == Additive) one[i].turn = sum[i].turn * one[i].turn;
            sum[i] = share >= 1 ? one[i] : between(sum[i], one[i], share);
        }
    }

    for (size_t i = 0; i < sum.size(); i++) {
        auto&   slot = bones.slots[i];
        Object* bone = slot.object.get();
        if (!bone || sum[i].weight == 0) continue;       // other bones than a person's stay free until a clip names them
        Vec3 at = slot.restAt + sum[i].place * (slot.role ? slot.restAt.y : 1);
        Quat turn = slot.before * sum[i].turn * slot.after;
        if (at != bone->localPosition() && (i == 0 || !slot.role)) bone->setLocalPose(at, turn);
        else if (turn != bone->localRotation()) bone->setLocalRotation(turn);
        bool sized = sum[i].size != Ones;                // else the game may choose it: somebody grows a big head
        if (sized || slot.sized) bone->setLocalScale(slot.restSize * sum[i].size);
        slot.sized = sized;
    }
    for (auto& [bone, slot] : bones.followers)
        if (bone && bone->localRotation() != sum[static_cast<size_t>(slot)].turn) bone->setLocalRotation(sum[static_cast<size_t>(slot)].turn);
    shapes.seat(bones);
}
