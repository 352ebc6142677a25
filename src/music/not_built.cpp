// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "music/dance_trigger.hpp"
#include "music/live_music_manager.hpp"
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
