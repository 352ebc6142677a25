#include "platform/animation/playing.hpp"

// A motion under way: how fast its clips run, and which of them show where several stand between the animator's numbers.

/// Each part counts less the further the numbers have gone from it towards another one.
void MotionRun::weigh() {
    auto& parts = motion->parts;
    weights.assign(parts.size(), 1);
    if (parts.size() == 1) return;
    Vec3 here{numbers[0] ? *numbers[0] : 0, numbers[1] ? *numbers[1] : 0, numbers[2] ? *numbers[2] : 0};
    float sum = 0;
    for (size_t i = 0; i < parts.size(); i++) {
        for (size_t j = 0; j < parts.size(); j++)
            if (j != i) {
                Vec3 way = parts[j].at - parts[i].at;
                weights[i] = std::min(weights[i], 1 - dot(here - parts[i].at, way) / dot(way, way));
            }
        weights[i] = std::max(weights[i], 0.f);
        sum += weights[i];
    }
    for (float& weight : weights) weight /= sum;
}

static bool walks(const AnimationClip& clip) { return clip.pace != Vec3{} || clip.turn != 0; }

/// Steps of several clips fall together, so that their lengths meet as well. Who stands has no say while others walk.
float MotionRun::length() const {
    float walking = 0, steps = 0;
    for (size_t i = 0; i < weights.size(); i++)
        if (auto& clip = *motion->parts[i].clip; walks(clip)) {
            steps += weights[i] * clip.seconds;
            walking += weights[i];
        }
    return walking > 0 ? steps / walking : leading().seconds;
}

void MotionRun::advance(float by) {
    weigh();
    seconds += by;
    time += by / length();
}

Vec3 MotionRun::pace() const {
    Vec3 sum;
    for (size_t i = 0; i < weights.size(); i++) {
        auto& clip = *motion->parts[i].clip;
        if (walks(clip)) sum += clip.pace * (weights[i] * clip.seconds / length());
    }
    return sum;
}

float MotionRun::turn() const {
    float sum = 0;
    for (size_t i = 0; i < weights.size(); i++) sum += motion->parts[i].clip->turn * weights[i];
    return sum;
}

const AnimationClip& MotionRun::leading() const {
    auto most = std::max_element(weights.begin(), weights.end());
    return *motion->parts[static_cast<size_t>(most - weights.begin())].clip;
}

float MotionRun::clipSeconds(const AnimationClip& clip) const {
    double rounds = walks(clip) || weights.size() == 1 ? time : seconds / clip.seconds;
    return static_cast<float>(clip.loops ? rounds - std::floor(rounds) : std::clamp(rounds, 0., 1.)) * clip.seconds;
}

void MotionRun::sample(const BodyBones& bones, int layer, Pose& to) const {
    to.assign(bones.slots.size(), {});
    if (to.empty()) return;                    // not bound yet
    for (size_t i = 0; i < weights.size(); i++) {
        if (weights[i] <= 0) continue;
        auto& clip = *motion->parts[i].clip;
        float at = clipSeconds(clip);
        auto  slotFor = [&](int number) {
            auto slot = static_cast<size_t>(bones.slotOf[static_cast<size_t>(number)]);
            return slot < to.size() && bones.slots[slot].layers >> layer & 1 ? &to[slot] : nullptr;
        };
        for (auto& moved : clip.turns)
            if (Posed* posed = slotFor(moved.number)) {
                Quat turn = Quat::angles(moved.track.at(at));
                posed->turn = posed->weight == 0 ? turn : slerp(posed->turn, turn, weights[i] / (posed->weight + weights[i]));
                posed->weight += weights[i];
            }
        for (auto& moved : clip.places)
            if (Posed* posed = slotFor(moved.number)) posed->place += moved.track.at(at) * weights[i];
        for (auto& moved : clip.sizes)
            if (Posed* posed = slotFor(moved.number)) posed->size += (moved.track.at(at) - Ones) * weights[i];
    }
}
