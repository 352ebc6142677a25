/*
 * Lets components play clips as voices of one shared mixer. A source has one main voice, which can
 * be paused, resumed and moved in time, and a list of one-shots beside it that are dropped once
 * they end. While a source is enabled, hearAll visits it in the world's sound stage and copies its
 * present settings and position to its voices, so changes are heard without a restart.
 */
#include "platform/sound_source.hpp"

#include "platform/options.hpp"
#include "platform/picture.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

static const RegisterEnum<Level> levels({
    {"None", Level::None}, {"Music", Level::Music}, {"Effects", Level::Effects}, {"Voices", Level::Voices}});
static const RegisterEnum<FallOff> fallOffs({{"Natural", FallOff::Natural}, {"Linear", FallOff::Linear}});

static const Register<SoundSource> type("SoundSource", [](Fields<SoundSource>& it) {
    it.field("clip", &SoundSource::clip);
    it.field("loop", &SoundSource::loop);
    it.field("mute", &SoundSource::mute);
    it.field("playOnWake", &SoundSource::playOnWake);
    it.field("pitch", &SoundSource::pitch);
    it.field("volume", &SoundSource::volume);
    it.field("level", &SoundSource::level);
    it.field("spatial", &SoundSource::spatial);
    it.field("nearest", &SoundSource::nearest);
    it.field("farthest", &SoundSource::farthest);
    it.field("fallOff", &SoundSource::fallOff);
    it.handler("play", &SoundSource::play);
    it.handler("stop", &SoundSource::stop);
    it.handler("pause", &SoundSource::pause);
    it.handler("resume", &SoundSource::resume);
});

template<> ClipRef resourceAt<const Clip>(const std::string& name) { return Clip::find(name); }

Mixer& SoundSource::mixer() {
    // Chosen at the first call and kept for the whole run: silent only if the world is headless
    // and no sound option was given.
    static Mixer one(World::headless() && Options::given().sound.empty() ? Mixer::Silent : Mixer::Loudspeaker);
    return one;
}

// The value is of no interest; initialising it is what enters hearAll into the sound stage.
const bool SoundSource::joined_ = (World::join(World::Stage::Sound, hearAll), true);

void SoundSource::hearAll(float) {
    // Without a main camera the listener is not moved, but the voices are still followed and the
    // mixer advances.
    if (auto camera = Camera::main()) {
        auto [at, turn] = camera->object()->drawn();
        mixer().listen(at, turn);
    }
    for (SoundSource* source : Present<SoundSource>::all()) {
        if (source->voice_) source->follow(*source->voice_, 1, source->loop);
        for (Shot& shot : source->shots_) source->follow(*shot.voice, shot.volume, false);
        std::erase_if(source->shots_, [](Shot& shot) { return shot.voice->ended(); });
    }
    mixer().advance(Time::realStep());         // sounds go on while the game stands still
}

void SoundSource::follow(Voice& voice, float ownVolume, bool loops) {
    // Copies only the shared settings, then adapts them. The fresh copy each time keeps ownVolume
    // from piling up: a source at 0.5 with a shot at 0.4 gives 0.2 in every frame.
    static_cast<SoundSettings&>(voice) = *this;
    voice.loop = loops;
    voice.volume *= ownVolume;
    voice.position = object()->position();
}

std::shared_ptr<Voice> SoundSource::start(const ClipRef& sound, float ownVolume, bool loops) {
    // Null without a clip or while inactive, so callers have to test what they get.
    if (!sound || !active()) return nullptr;
    Voice voice;
    voice.clip = sound;
    follow(voice, ownVolume, loops);
    return mixer().play(std::move(voice));
}

void SoundSource::play() {
    // Only a pause of the same clip is resumed, and its paused one-shots go on with it. If `clip`
    // has been changed since, the old voice is stopped and the new clip starts from its beginning.
    if (voice_ && voice_->paused() && voice_->clip == clip) return resume();
    if (voice_) voice_->stop();
    voice_ = start(clip, 1, loop);
}

void SoundSource::playOneShot(ClipRef once, float volume) {
    // A null voice is not kept, which is why the loops over shots_ use each voice untested.
    if (auto voice = start(once, volume, false)) shots_.push_back({voice, volume});
}

void SoundSource::stop() {
    if (voice_) voice_->stop();
    for (Shot& shot : shots_) shot.voice->stop();
    voice_ = nullptr;
    shots_.clear();
}

void SoundSource::pause() {
    if (voice_) voice_->pause();
    for (Shot& shot : shots_) shot.voice->pause();
}

void SoundSource::resume() {
    if (voice_) voice_->resume();
    for (Shot& shot : shots_) shot.voice->resume();
}

bool SoundSource::playing() const {
    return (voice_ && voice_->playing()) || std::any_of(shots_.begin(), shots_.end(), [](const Shot& shot) { return shot.voice->playing(); });
}

float SoundSource::time() const { return voice_ ? voice_->time() : 0; }

void SoundSource::setTime(float seconds) {
    // Does nothing before the first play() or after stop(), when there is no voice to move.
    if (voice_) voice_->setTime(seconds);
}

void SoundSource::onEnable() {
    Present<SoundSource>::join(*this);
    if (playOnWake) play();
}

void SoundSource::onDisable() {
    // stop() forgets the voices, so switching on again never resumes them: with playOnWake the
    // clip starts anew, otherwise the source stays silent.
    Present<SoundSource>::leave(*this);
    stop();
}
