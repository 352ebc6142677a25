#include "platform/animation/playing.hpp"

// The events of clips, once in each pass.

/// How often a mark lies between two times, all in clip lengths.
static int passes(const AnimationClip& clip, double mark, double before, double now) {
    if (!clip.loops) return before < mark && mark <= now;
    return std::max(0, static_cast<int>(std::floor(now - mark) - std::floor(before - mark)));
}

/// A clip that plays in several layers at once raises its events once. What is being left raises none.
std::vector<AnimationClip::Event> Animator::Playing::passed(const std::array<double, Layers>& before) const {
    std::vector<AnimationClip::Event> all;
    for (size_t i = 0; i < Layers; i++) {
        auto& run = layers[i].now;
        if (!run.motion || run.leading().events.empty()) continue;
        auto& clip = run.leading();
        bool  told = std::any_of(layers.begin(), layers.begin() + static_cast<long>(i), [&](auto& lower) {
            return lower.now.motion && &lower.now.leading() == &clip && std::abs(lower.now.time - run.time) < .01;
        });
        if (told) continue;
        for (auto& event : clip.events)
            for (int n = passes(clip, event.at / clip.seconds, before[i], run.time); n > 0; n--) all.push_back(event);
    }
    return all;
}
