#include "music/sound_manager.hpp"

#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/sound/device.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "save/tagged_file.hpp"
#include "town/town_player.hpp"

static const Register<SoundManager> type("SoundManager");

constexpr float Silence = -80;                 // decibels
constexpr float HeardWithin = 70;              // metres, for sounds in the world
constexpr float Rise = 1.2f;                   // seconds in which one tune takes over from another
constexpr float BehindAPlayer = 0.1f;          // two tunes at once are none: so much is left of the music while somebody plays

// ---- Clips and sources ----

void SoundManager::Clips::add(const std::string& kind) {
    for (auto& clip : Clip::all(kind)) {
        numbers[clip->name] = static_cast<int>(all.size());
        all.push_back(clip);
    }
}

int SoundManager::Clips::find(const std::string& name) const {
    auto found = numbers.find(name);
    if (found != numbers.end()) return found->second;
    logOnce("There is no sound \"" + name + "\"");
    return -1;
}

ClipRef SoundManager::Clips::at(int index) const {
    return index >= 0 && index < static_cast<int>(all.size()) ? all[static_cast<size_t>(index)] : nullptr;
}

void SoundManager::Group::ask(int index) {
    if (index >= 0 && std::find(waiting.begin(), waiting.end(), index) == waiting.end()) waiting.push_back(index);
}

void SoundManager::Group::startNext() {
    if (waiting.empty()) return;
    int index = waiting.front();
    waiting.pop_front();
    start(index, false);
}

Ref<SoundSource> SoundManager::Group::idle() const {
    for (auto& source : sources)
        if (!source->playing()) return source;
    return {};
}

void SoundManager::Group::start(int index, bool loop) {
    auto clip = clips.at(index);
    auto source = clip ? idle() : Ref<SoundSource>();
    if (!source) return;
    source->clip = clip;
    if (loop) source->loop = true;
    source->play();
}

void SoundManager::Group::stop() {
    waiting.clear();
    for (auto& source : sources) {
        source->loop = false;
        source->stop();
        source->clip = nullptr;
    }
}

// ---- Its life ----

void SoundManager::onWake() {
    if (Instance() != this) return destroy();
    bgmSource = object()->add<SoundSource>();
    bgmSource->loop = true;
    for (auto* group : {&effects, &voices})
        for (auto& source : group->sources) source = object()->add<SoundSource>();
    effects.clips.add("effects");
    effects.clips.add("loops");
    voices.clips.add("voices");
    music.add("music");
}

void SoundManager::SetLevels() const {
    auto decibels = [](float volume) { return volume > 0 ? std::max(20 * std::log10(std::min(volume, 1.f)), Silence) : Silence; };
    auto& mixer = SoundSource::mixer();
    mixer.setLevel(Level::Music, decibels(volume.bgm));
    mixer.setLevel(Level::Effects, decibels(volume.se));
    mixer.setLevel(Level::Voices, decibels(volume.voice));
}

void SoundManager::onStart() { SetLevels(); }

void SoundManager::onStep() {
    if (!bgmSource) return;
    SoundDevice::muffle(TownPlayer::DiveModeNow);
    bgmSource->mute = volume.mute;
    bool played = std::exchange(isPlayed_, false) || std::ranges::any_of(effects.sources, [](auto& source) { return source->loop && source->playing(); });
    risen_ = moveTowards(risen_, played ? BehindAPlayer : 1, Time::realStep() / Rise);
    bgmSource->volume = volume.bgm * risen_;
    for (auto& source : effects.sources) {
        source->mute = volume.mute;
        source->volume = volume.se;
    }
    for (auto& source : voices.sources) source->volume = volume.voice;
    effects.startNext();
    voices.startNext();
}

// ---- Effects and voices ----

void SoundManager::PlaySe(const std::string& name) { PlaySe(GetSeIndex(name)); }
void SoundManager::PlaySe(int index) { effects.ask(index); }
void SoundManager::PlaySeLoop(const std::string& name) { PlaySeLoop(GetSeIndex(name)); }
void SoundManager::PlaySeLoop(int index) { effects.start(index, true); }
Ref<SoundSource> SoundManager::PlaySeAtPoint(const std::string& name, Vec3 position) { return PlaySeAtPoint(GetSeIndex(name), position); }
/// No two blows or laughs are alike.
static Ref<SoundSource> varied(Ref<SoundSource> source) {
    constexpr float pitches[] = {1, 0.93f, 1.07f, 0.97f, 1.12f, 0.9f, 1.04f};
    static size_t   next = 0;
    source->pitch = pitches[next++ % std::size(pitches)];
    return source;
}

Ref<SoundSource> SoundManager::PlaySeAtPoint(int index, Vec3 position) {
    auto clip = effects.clips.at(index);
    return clip && effects.idle() ? varied(PlayClipAtPoint(clip, position)) : Ref<SoundSource>();
}
Ref<SoundSource> SoundManager::PlayVoiceAtPoint(const std::string& name, Vec3 position) {
    auto clip = voices.clips.at(GetVoiceIndex(name));
    return clip ? varied(PlayClipAtPoint(clip, position, Level::Voices)) : Ref<SoundSource>();
}
void SoundManager::PlayVoice(const std::string& name) { PlayVoice(GetVoiceIndex(name)); }
void SoundManager::PlayVoice(int index) { voices.ask(index); }
void SoundManager::StopSe() { effects.stop(); }
void SoundManager::StopVoice() { voices.stop(); }

Ref<SoundSource> SoundManager::PlayClipAtPoint(ClipRef clip, Vec3 position, Level level) {
    auto place = makeObject("TempAudio");
    place->setPosition(position);
    auto source = place->add<SoundSource>();
    source->clip = clip;
    source->level = level;
    source->fallOff = FallOff::Linear;
    source->farthest = HeardWithin;
    source->spatial = 1;
    source->play();
    place->destroy(clip->seconds);
    return source;
}

// ---- Music ----

void SoundManager::PlayBgm(const std::string& name) { PlayBgm(GetBgmIndex(name)); }
void SoundManager::PlayBgm(int index) {
    auto clip = music.at(index);
    if (clip && bgmSource->clip != clip) PlayResBgm(clip);
}

void SoundManager::PlayResBgm(ClipRef clip) {
    if (bgmSource->playing() && bgmSource->clip != clip) bgmSource->volume = risen_ = 0;
    bgmSource->stop();
    bgmSource->clip = clip;
    bgmSource->play();
}

void SoundManager::PauseBgm(const std::string& name) {
    if (bgmSource->clip && bgmSource->clip == music.at(GetBgmIndex(name))) bgmSource->pause();
}

void SoundManager::ResumeBgm(const std::string& name) {
    if (bgmSource->clip && bgmSource->clip == music.at(GetBgmIndex(name))) bgmSource->resume();
}

void SoundManager::StopBgm() {
    bgmSource->stop();
    bgmSource->clip = nullptr;
}

// ---- Volumes ----

void SoundManager::SaveVolumeBgm() { TaggedFile::Save(volume.bgm, "VolumeBGM"); }
void SoundManager::SaveVolumeSE() { TaggedFile::Save(volume.se, "VolumeSE"); }
void SoundManager::SaveVolumeVoice() { TaggedFile::Save(volume.voice, "VolumeVoice"); }
void SoundManager::SaveVolumeAll() {
    SaveVolumeBgm();
    SaveVolumeSE();
    SaveVolumeVoice();
}
void SoundManager::LoadVolumeBgm() { TaggedFile::LoadIfThere(volume.bgm, "VolumeBGM"); }
void SoundManager::LoadVolumeSE() { TaggedFile::LoadIfThere(volume.se, "VolumeSE"); }
void SoundManager::LoadVolumeVoice() { TaggedFile::LoadIfThere(volume.voice, "VolumeVoice"); }
void SoundManager::LoadVolumeAll() {
    LoadVolumeBgm();
    LoadVolumeSE();
    LoadVolumeVoice();
    SetLevels();                                       // who has switched effects off hears no engines after the next start
}
