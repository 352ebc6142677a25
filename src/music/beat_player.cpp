#include "music/beat_player.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"

static const Register<BeatPlayer> type("BeatPlayer", [](Fields<BeatPlayer>& it) { it.field("volume", &BeatPlayer::volume); });

void BeatPlayer::SetMeter(float beatsPerMinute, int beatsPerBar) {
    if (now_ >= 0) now_ *= beatsPerMinute / tempo_;    // the same moment of the song
    tempo_ = beatsPerMinute;
    beatsPerBar_ = beatsPerBar;
}

void BeatPlayer::Play(ClipRef song) {
    Stop();
    if (!source_) source_ = object()->add<SoundSource>();
    source_->clip = song;
    auto sounds = SoundManager::Instance();
    source_->volume = (loudness_ = volume) * (sounds ? sounds->volume.bgm : 1);
    source_->play();
}

void BeatPlayer::Stop() {
    if (source_) source_->stop();
    before_ = now_ = -1;
    finished_ = false;
}

void BeatPlayer::Follow() {
    before_ = now_;
    if (!source_ || !source_->clip || finished_) return;
    auto sounds = SoundManager::Instance();
    source_->mute = sounds && sounds->volume.mute;
    loudness_ += std::clamp(volume - loudness_, -Time::realStep(), Time::realStep());
    source_->volume = loudness_ * (sounds ? sounds->volume.bgm : 1);
    if (Time::scale() <= 0) return source_->pause();   // a menu holds the song as it holds the singer
    if (!source_->playing()) {
        finished_ = now_ > 0 && source_->time() >= source_->clip->seconds;
        if (!finished_) source_->resume();
    }
    // This frame is seen one frame from now. What lies nearer to it than to the next one belongs to it.
    float seen = source_->time() + Time::realStep() * 1.5f;
    now_ = std::max(now_, seen * tempo_ / 60);
}

bool BeatPlayer::JustReached(int bar, int beat, int quarter) const {
    float at = static_cast<float>(bar * beatsPerBar_ + beat) + static_cast<float>(quarter) / 4;
    return before_ < at && at <= now_;
}
