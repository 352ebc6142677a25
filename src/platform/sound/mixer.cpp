#include "platform/sound.hpp"
#include "platform/sound/device.hpp"

// What is stopped while it sounds does not break off: tunes give way to each other, all else fades too quickly to notice.
static float timeToLeave(const Clip& clip) { return clip.kind == "music" ? 0.8f : 0.04f; }

void Voice::setTime(float seconds) {
    time_ = clip ? std::clamp(seconds, 0.f, clip->seconds) : 0;
    moved_ = true;
}

Mixer::Mixer(Output output) {
    if (output == Loudspeaker) device_ = SoundDevice::open();
}

Mixer::~Mixer() {
    for (auto& voice : voices_) voice->channel_ = nullptr;      // before the device that they sound on
}

std::shared_ptr<Voice> Mixer::play(Voice voice) {
    if (!voice.clip) voice.ended_ = true;
    return voices_.emplace_back(std::make_shared<Voice>(std::move(voice)));
}

void Mixer::listen(Vec3 from, Quat turn) {
    ear_ = from;
    earTurn_ = turn;
}

void Mixer::setLevel(Level level, float decibels) { decibels_[static_cast<size_t>(level)] = decibels; }

/// Five fists that land at once sound like one, not five times as loud: those in step share its loudness.
static float shareOf(const Voice& voice, const std::vector<std::shared_ptr<Voice>>& all) {
    constexpr float inStep = 0.05f;            // seconds
    if (voice.loop || voice.paused()) return 1;
    auto count = std::ranges::count_if(all, [&](auto& other) {
        return other->clip == voice.clip && !other->loop && !other->paused() && std::abs(other->time() - voice.time()) < inStep;
    });
    return 1 / static_cast<float>(std::max<std::ptrdiff_t>(count, 1));
}

float Mixer::loudness(const Voice& voice) const {
    float decibels = level(voice.level);
    if (voice.mute || decibels <= -80) return 0;
    float away = std::clamp(distance(voice.position, ear_), voice.nearest, std::max(voice.nearest, voice.farthest));
    float there = voice.fallOff == FallOff::Linear ? 1 - inverseLerp(voice.nearest, voice.farthest, away)
                                                   : std::max(voice.nearest, 0.01f) / std::max(away, 0.01f);
    return voice.volume * std::pow(10.f, decibels / 20) * lerp(1, there, voice.spatial) * shareOf(voice, voices_);
}

Vec3 Mixer::directionOf(const Voice& voice) const { return earTurn_.inverse() * (voice.position - ear_) * voice.spatial; }

void Mixer::advance(float seconds) {
    for (size_t i = 0; i < voices_.size(); i++) {
        Voice& voice = *voices_[i];
        // Paused and held by nobody, it could never go on.
        if (voice.paused_ && voices_[i].use_count() == 1) voice.ended_ = true;
        if (voice.ended_) {
            voice.leaving_ += seconds;
            float left = 1 - voice.leaving_ / (voice.clip ? timeToLeave(*voice.clip) : 1);
            if (left <= 0 || voice.paused_ || (voice.channel_ && voice.channel_->ended())) voice.channel_ = nullptr;
            if (voice.channel_) voice.channel_->set({loudness(voice) * left, voice.pitch, directionOf(voice), voice.loop, false});
            continue;
        }

        // It is heard from the end of the frame that started it.
        if (!voice.begun_ || voice.moved_) {
            voice.channel_ = device_ ? device_->start(voice.clip, voice.time_) : nullptr;
        } else if (voice.channel_) {
            voice.ended_ = voice.channel_->ended();
            voice.time_ = voice.ended_ ? voice.clip->seconds : voice.channel_->time();
        } else if (!voice.paused_) {
            voice.time_ += seconds * voice.pitch;
            if (voice.loop) voice.time_ = std::fmod(voice.time_, voice.clip->seconds);
            voice.ended_ = voice.time_ >= voice.clip->seconds;
        }
        voice.begun_ = true;
        voice.moved_ = false;
        if (voice.channel_) voice.channel_->set({loudness(voice), voice.pitch, directionOf(voice), voice.loop, voice.paused_});
    }
    std::erase_if(voices_, [](auto& voice) { return voice->ended_ && !voice->channel_; });
    if (device_) device_->record(seconds);
}
