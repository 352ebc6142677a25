// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "music/dance_trigger.hpp"
#include "music/live_music_manager.hpp"
#include "music/sound_manager.hpp"
#include "platform/animation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/images.hpp"

static const Register<DanceTrigger> danceTriggerType("DanceTrigger", [](Fields<DanceTrigger>& it) {
    it.field("Started", &DanceTrigger::Started); it.field("BGMfilename", &DanceTrigger::BGMfilename);
    it.field("motion", &DanceTrigger::motion);
});
static const Register<LiveMusicManager> liveMusicManagerType("LiveMusicManager", [](Fields<LiveMusicManager>& it) {
    it.field("m_Music", &LiveMusicManager::m_Music); it.field("m_Text", &LiveMusicManager::m_Text);
    it.field("AnimatorVocal", &LiveMusicManager::AnimatorVocal); it.field("AnimatorDrum", &LiveMusicManager::AnimatorDrum);
    it.field("AnimatorGuitar", &LiveMusicManager::AnimatorGuitar); it.field("AnimatorBass", &LiveMusicManager::AnimatorBass);
    it.field("AnimatorSynthe", &LiveMusicManager::AnimatorSynthe); it.field("isLive", &LiveMusicManager::isLive);
    it.field("showLyrics", &LiveMusicManager::showLyrics); it.field("songIndex", &LiveMusicManager::songIndex);
    it.field("bodyKind", &LiveMusicManager::bodyKind); it.field("DrmSpd", &LiveMusicManager::DrmSpd);
});
static const Register<SoundManager> soundManagerType("SoundManager");

void DanceTrigger::DanceEnd() { notBuilt("DanceTrigger::DanceEnd"); }
void DanceTrigger::BGMPause() { notBuilt("DanceTrigger::BGMPause"); }
void DanceTrigger::BGMResume() { notBuilt("DanceTrigger::BGMResume"); }

void LiveMusicManager::SetSong(ClipRef, int, int) { notBuilt("LiveMusicManager::SetSong"); }
void LiveMusicManager::ResetLive() { notBuilt("LiveMusicManager::ResetLive"); }
void LiveMusicManager::SearchBandMember() { notBuilt("LiveMusicManager::SearchBandMember"); }
ClipRef LiveMusicManager::GetAudioClip() { return notBuilt("LiveMusicManager::GetAudioClip"); }
void LiveMusicManager::SetDrumSpd() { notBuilt("LiveMusicManager::SetDrumSpd"); }
void LiveMusicManager::SetBandSpeed(float) { notBuilt("LiveMusicManager::SetBandSpeed"); }
void LiveMusicManager::SetAudienceSpeed(float) { notBuilt("LiveMusicManager::SetAudienceSpeed"); }

void SoundManager::PlaySe(const std::string&) { notBuilt("SoundManager::PlaySe"); }
void SoundManager::PlaySe(int) { notBuilt("SoundManager::PlaySe"); }
void SoundManager::PlaySeLoop(const std::string&) { notBuilt("SoundManager::PlaySeLoop"); }
void SoundManager::PlaySeAtPoint(const std::string&, Vec3) { notBuilt("SoundManager::PlaySeAtPoint"); }
void SoundManager::PlayVoice(const std::string&) { notBuilt("SoundManager::PlayVoice"); }
void SoundManager::PlayVoice(int) { notBuilt("SoundManager::PlayVoice"); }
void SoundManager::PlayBgm(const std::string&) { notBuilt("SoundManager::PlayBgm"); }
void SoundManager::PlayResBgm(ClipRef) { notBuilt("SoundManager::PlayResBgm"); }
void SoundManager::PauseBgm(const std::string&) { notBuilt("SoundManager::PauseBgm"); }
void SoundManager::ResumeBgm(const std::string&) { notBuilt("SoundManager::ResumeBgm"); }
void SoundManager::StopBgm() { notBuilt("SoundManager::StopBgm"); }
void SoundManager::StopSe() { notBuilt("SoundManager::StopSe"); }
void SoundManager::StopVoice() { notBuilt("SoundManager::StopVoice"); }
int SoundManager::GetSeIndex(const std::string&) const { return notBuilt("SoundManager::GetSeIndex"); }
int SoundManager::GetVoiceIndex(const std::string&) const { return notBuilt("SoundManager::GetVoiceIndex"); }
int SoundManager::GetBgmIndex(const std::string&) const { return notBuilt("SoundManager::GetBgmIndex"); }
Ref<SoundSource> SoundManager::PlayClipAtPoint(ClipRef, Vec3) { return notBuilt("SoundManager::PlayClipAtPoint"); }
void SoundManager::SaveVolumeBgm() { notBuilt("SoundManager::SaveVolumeBgm"); }
void SoundManager::SaveVolumeSE() { notBuilt("SoundManager::SaveVolumeSE"); }
void SoundManager::SaveVolumeVoice() { notBuilt("SoundManager::SaveVolumeVoice"); }
void SoundManager::SaveVolumeAll() { notBuilt("SoundManager::SaveVolumeAll"); }
void SoundManager::LoadVolumeAll() { notBuilt("SoundManager::LoadVolumeAll"); }
