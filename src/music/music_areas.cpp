/*
 * Changes the town's music as the main camera crosses areas, sets the mixer's levels, and lets
 * things sound when they are knocked about. The three triggers share musicOfCamera, which gives
 * nothing for whatever else comes in, or where there is no TownMusic. One leaves a wish in
 * NextMainBGMID, the park's areas count together in one static number and start or end their tune
 * by it, and the third sets the volume of one BeatPlayer.
 */
#include "music/music_areas.hpp"

#include "inventory/trophy_manager.hpp"
#include "music/beat_player.hpp"
#include "music/sound_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

static const RegisterMembers<BGMTrack> tracks;
static const Register<ChangeMainBgmTrigger> areaType("ChangeMainBgmTrigger", [](Fields<ChangeMainBgmTrigger>& it) { it.field("BGMID", &ChangeMainBgmTrigger::BGMID); });
static const Register<BGM_Trigger_Yuenchi> parkType("BGM_Trigger_Yuenchi");
// The count is static and would otherwise outlast the areas it counts.
static const EndsWithScene                 areasOfPark(BGM_Trigger_Yuenchi::count);
static const Register<VolumeChangeTrigger> volumeType("VolumeChangeTrigger", [](Fields<VolumeChangeTrigger>& it) {
    it.field("Music", &VolumeChangeTrigger::Music);
    it.field("vol", &VolumeChangeTrigger::vol);
    it.field("OnEnter", &VolumeChangeTrigger::OnEnter);
});
static const Register<Volume> levelsType("Volume", [](Fields<Volume>& it) {
    it.handler("ChangeBGMVolume", &Volume::ChangeBGMVolume);
    it.handler("ChangeSEVolume", &Volume::ChangeSEVolume);
    it.handler("ChangeVoiceVolume", &Volume::ChangeVoiceVolume);
});
static const Register<ColliderSound> bumpType("ColliderSound", [](Fields<ColliderSound>& it) {
    it.field("soundfile", &ColliderSound::soundfile);
    it.handler("DestroyObj", &ColliderSound::DestroyObj);
});

static Ref<TownMusic> musicOfCamera(const Contact& who) {
    return who.otherObject && who.otherObject->tag() == "MainCamera" ? TownMusic::here() : Ref<TownMusic>();
}

static bool missionRuns() {
    auto trophies = TrophyManager::Instance;
    return trophies && (trophies->GoutouRunning || trophies->UFOmission1Running || trophies->UFOmission2Running || trophies->ScrubCollectRunning);
}

void ChangeMainBgmTrigger::onTriggerEnter(const Contact& who) {
    if (auto town = musicOfCamera(who)) town->NextMainBGMID = BGMID;
}

void ChangeMainBgmTrigger::onTriggerLeave(const Contact& who) {
    if (auto town = musicOfCamera(who)) town->NextMainBGMID = BGMTrack::None;
}

void BGM_Trigger_Yuenchi::onTriggerEnter(const Contact& who) {
    auto town = musicOfCamera(who);
    if (!town) return;
    count++;                                           // also in a fight or a mission: the park plays after it
    if (!missionRuns() && !town->BattleMode && !town->BGM_EventON && !town->BGM_DungeonON) town->Play_BGM_Yuenchi();
}

void BGM_Trigger_Yuenchi::onTriggerLeave(const Contact& who) {
    auto town = musicOfCamera(who);
    if (!town) return;
    // Areas may overlap: into A and B counts 2, out of A leaves 1 and the park's tune plays on,
    // out of B gives 0 and the town's returns. A leave without an enter stays at 0, else the next
    // enter would only bring the count back to 0.
    count = std::max(count - 1, 0);                    // also in a fight or a mission, else the park plays all over town after it
    if (count == 0 && !missionRuns() && !town->BattleMode) town->Play_BGM_Main(true);
}

void VolumeChangeTrigger::onTriggerEnter(const Contact& who) {
    // One component acts on one side only and does not put the former volume back; that takes a
    // second one with OnEnter the other way.
    if (OnEnter && Music && musicOfCamera(who)) Music->volume = vol;
}

void VolumeChangeTrigger::onTriggerLeave(const Contact& who) {
    if (!OnEnter && Music && musicOfCamera(who)) Music->volume = vol;
}

void Volume::ChangeBGMVolume(float level) { SoundSource::mixer().setLevel(Level::Music, level); }
void Volume::ChangeSEVolume(float level) { SoundSource::mixer().setLevel(Level::Effects, level); }
void Volume::ChangeVoiceVolume(float level) { SoundSource::mixer().setLevel(Level::Voices, level); }

// ---- Things that knock ----

void ColliderSound::onWake() {
    if (soundfile.empty()) soundfile = "hit1";
}

void ColliderSound::onCollisionEnter(const Contact& bump) {
    constexpr float hard = 20, near = 500, stays = 180;                // squared metres a second, squared metres, seconds
    auto town = TownPlayer::here();
    // Speed and distance are compared as squares: 4 metres a second gives 16 and stays silent, 5
    // gives 25 and sounds; 500 is a little over 22 metres.
    if (!town || dot(bump.relativeVelocity, bump.relativeVelocity) <= hard || town->GetDistancePlayer(object()->position()) >= near) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(soundfile);
    // Only a hit that passed the test above starts the clock, so a thing merely nudged stays.
    later("DestroyObj", stays);
}

void ColliderSound::DestroyObj() { object()->setActive(false); }
