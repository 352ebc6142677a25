/*
 * Runs a show on the player's character, from SetSong to ResetLive. SetSong looks up singer and
 * timeline, starts the music and switches the component on; from then on onStep checks that the
 * show still holds, follows the beat, runs the cues that are due and pulls the bodies into time.
 * After the last beat comes applause, then ResetLive, which is also the way out of a broken show.
 * The speeds a song asks for are kept apart from Animator::Speed, because KeepTime writes a
 * corrected value there.
 */
#include "music/live_music_manager.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "music/beat_player.hpp"
#include "music/song_timeline.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "people/lip_sync_script.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

struct LiveMusicRegistration {
    static void describe(Fields<LiveMusicManager>& it) {
        it.field("m_Music", &LiveMusicManager::m_Music);
        it.field("m_Text", &LiveMusicManager::m_Text);
        it.field("HouseSong", &LiveMusicManager::HouseSong);
        it.field("showLyrics", &LiveMusicManager::showLyrics);
        // repeat and later call these three by name, so a name changed here has to change there
        // too.
        it.handler("SearchBandMember", &LiveMusicManager::SearchBandMember);
        it.handler("ApplyDrumSpeed", &LiveMusicManager::ApplyDrumSpeed);
        it.handler("ResetLive", &LiveMusicManager::ResetLive);
    }
};
static const Register<LiveMusicManager> type("LiveMusicManager", LiveMusicRegistration::describe);

// ---- From the first beat to the last ----

void LiveMusicManager::onWake() {
    for (size_t i = 0; i < LightMates.size(); i++) LightMates[i] = resourceAt<Material>("Stage light " + std::to_string(i));
    if (!m_Music) m_Music = object()->get<BeatPlayer>();
    LightAllReset();
}

void LiveMusicManager::onStart() {
    if (!timeline_ && !AnimatorVocal) setEnabled(false);
}

void LiveMusicManager::SetSong(ClipRef song) {
    constexpr float untilSeated = 2;                   // seconds: friends are still on their way to their instruments, some for longer
    auto town = TownPlayer::here();
    if (!song || !town || !town->m_Character || !m_Music) return;
    // Has to come before anything new is stored, as ResetLive clears singer, band and timeline and
    // cancels the timers. It also starts the town's music again, which StopBgm below then ends.
    if (enabled() && AnimatorVocal) ResetLive();
    Object& singer = *town->m_Character;
    AnimatorVocal = singer.get<Animator>();
    LipV = singer.get<LipSyncScript>();
    if (!LipV) LipV = singer.add<LipSyncScript>();
    stand_ = singer.get<SegwayRide>();
    // A stand that is not in use now must not count, else Broken would end the show at its first
    // step.
    if (stand_ && !stand_->IsActive()) stand_ = nullptr;
    stage_ = singer.position();
    if (auto sounds = SoundManager::Instance()) sounds->StopBgm();
    m_Music->volume = 1;                               // whoever left the live house last made it softer, and the gym has a stage, too

    timeline_ = SongTimeline::of(song->name);
    setEnabled(true);
    m_Music->setEnabled(true);
    m_Music->Play(song);
    SearchBandMember();
    repeat("SearchBandMember", untilSeated, untilSeated);
    audience_.Gather(singer);
}

/// Who has put the instrument down moves as they like.
Ref<Animator> LiveMusicManager::BodyOf(Player who) const {
    // SearchBandMember does not empty a field when somebody leaves, so the instrument above the
    // body has to tell whether they still play.
    auto& body = who == Guitar ? AnimatorGuitar : who == Bass ? AnimatorBass : who == Synthe ? AnimatorSynthe : AnimatorDrum;
    return body && body->object()->inParents<VehicleBaseController>() ? body : nullptr;
}

void LiveMusicManager::onStep() {
    if (!AnimatorVocal || Broken()) return ResetLive();
    m_Music->Follow();
    if (timeline_)
        for (auto& cue : timeline_->cues) {
            if (!m_Music->JustReached(cue.bar, cue.beat, cue.quarter)) continue;
            for (auto& act : cue.actions) act(*this);
            if (!cue.line.empty() && showLyrics) ShowLine(Localize::FindMessage(cue.line));
            // Tempo * 4 / 60 is quarter beats a second, the unit in which a cue counts its mouth
            // shapes: 8 at tempo 120, which makes 8 / 30, about 0.27, here.
            if (!cue.mouth.empty() && LipV) LipV->SetMouth(m_Music->Tempo() * 4 / 60 / 30, cue.mouth);
        }
    // Hands over the speed asked for, not the one on the Animator, or each correction would build
    // on the last.
    KeepTime(AnimatorVocal, vocalSpeed_);
    for (Player who : {Guitar, Bass, Synthe, Drum}) KeepTime(BodyOf(who), who == Drum ? DrmSpd : playerSpeed_[who]);
    audience_.Fill();
    if (!applauded_) audience_.CallOut();
    // Finished is asked first, so applauded_ flips only at the end of the song, and Applaud runs
    // once although the steps go on.
    if (m_Music->Finished() && !std::exchange(applauded_, true)) Applaud();
}

/// The singer hears it, and has the stage until it ends.
void LiveMusicManager::Applaud() {
    auto clip = Clip::find("Applause");
    if (!clip) return ResetLive();
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(clip->name);
    audience_.Applaud();
    if (LipV) LipV->destroy();
    ShowLine("");
    later("ResetLive", clip->seconds);
}

/// The singer let go of the microphone, fell, or is somewhere else; or somebody has come to fight.
bool LiveMusicManager::Broken() const {
    constexpr float hall = 25;                         // metres
    auto town = TownPlayer::here();
    auto singer = AnimatorVocal->object();
    return !town || town->m_Character != singer || TownMusic::now().BattleMode || knockedOut(singer) ||
           (stand_ && !stand_->IsActive()) || distance(singer->position(), stage_) > hall;
}

void LiveMusicManager::ResetLive() {
    constexpr float nearlyStill = 0.01f;
    // Without this, a ResetLive still waiting from the applause could cut short the next song.
    cancelAll();
    applauded_ = false;
    if (LipV) LipV->destroy();
    if (m_Music) {
        m_Music->Stop();
        m_Music->setEnabled(false);
    }
    ShowLine("");
    LightAllReset();
    // Needs the band, so it comes before the fields are emptied. The speeds kept here, 0.01 and
    // for the drums 0.012, lie below the limit under which KeepTime leaves a body alone.
    SetBandSpeed(nearlyStill);
    audience_.GoHome();
    if (AnimatorVocal) AnimatorVocal->Speed = 1;
    AnimatorVocal = AnimatorDrum = AnimatorGuitar = AnimatorBass = AnimatorSynthe = nullptr;
    timeline_ = nullptr;
    setEnabled(false);
    if (auto town = TownMusic::here()) {
        town->Sound_BGM_MainID = BGMTrack::None;
        town->Play_BGM_Main(false);
    }
}

void LiveMusicManager::onDestroy() {
    if (LipV) LipV->destroy();
}

// ---- Who plays along ----

void LiveMusicManager::SearchBandMember() {
    constexpr float around = 10;
    if (!AnimatorVocal) return;
    std::array<Ref<Collider>, 100> found;
    int count = Physics::overlap(AnimatorVocal->object()->position() + Up, around, found, layerMask({"Player"}));
    for (int i = 0; i < count; i++) {
        auto who = found[static_cast<size_t>(i)]->object()->inParents<CharacterStatus>();
        // The mask lets in more than the player, so the tag has to sort out the singer. If two
        // hold the same kind of instrument, the one found last is taken.
        auto holds = who && who->object()->tag() != "Player" ? who->object()->inParents<VehicleBaseController>() : nullptr;
        if (!holds) continue;
        switch (holds->astype) {
        case ActionSwitchType::Eguitar: AnimatorGuitar = who->m_Animator; break;
        case ActionSwitchType::Bass: AnimatorBass = who->m_Animator; break;
        case ActionSwitchType::Drumset: AnimatorDrum = who->m_Animator; break;
        case ActionSwitchType::Synthe: AnimatorSynthe = who->m_Animator; break;
        default: break;
        }
    }
}

static void setSpeed(const Ref<Animator>& body, float speed) {
    if (body) body->Speed = speed;
}

void LiveMusicManager::SetVocalSpeed(float speed) { setSpeed(AnimatorVocal, vocalSpeed_ = speed); }

void LiveMusicManager::SetBandSpeed(float speed) {
    for (Player who : {Guitar, Bass, Synthe, Drum}) SetPlayerSpeed(who, speed);
}

void LiveMusicManager::SetPlayerSpeed(Player who, float speed) {
    // Kept even if nobody plays the part yet, so that ApplyDrumSpeed can give it to a late
    // drummer. A speed of 1 is kept as 1.2 for the drums.
    float& kept = who == Drum ? DrmSpd : playerSpeed_[who];
    setSpeed(BodyOf(who), kept = who == Drum ? 1.2f * speed : speed);
}

void LiveMusicManager::SetAudienceSpeed(float speed) { audience_.SetSpeed(speed); }
void LiveMusicManager::SetDrumSpd() { later("ApplyDrumSpeed", 1); }

void LiveMusicManager::ApplyDrumSpeed() {
    SearchBandMember();
    setSpeed(BodyOf(Drum), DrmSpd);
}

/// Clips are made for 120 beats a minute: a little slower or faster, and they fall in with the song.
void LiveMusicManager::KeepTime(const Ref<Animator>& body, float speed) const {
    constexpr float pull = 0.3f, still = 0.1f;
    if (!body || speed < still) return;
    auto  now = body->current(Animator::UpperBody);
    // A loop of 2 seconds at tempo 120 and speed 1 spans 4 beats. At tempo 125 it spans 4.17, too
    // far from a whole number, and is left alone; with speed 1.04 it is 4.006 and follows.
    float beats = now.length * m_Music->Tempo() / 60 / speed;
    if (!now.loops || std::abs(beats - std::round(beats)) > 0.05f) return;
    // now.time counts in loops, so a quarter of a loop of 4 beats is beat 1. With the song at beat
    // 9.1 that is 8.1 late; only the 0.1 counts, as whole beats do not put a body out of time, and
    // speed 1 becomes 1.03. The pull stays within 15 percent either way.
    float late = m_Music->Beat() - now.time * std::round(beats);
    body->Speed = speed * (1 + pull * (late - std::round(late)));
}

// ---- Words and lights ----

void LiveMusicManager::SetMeter(float beatsPerMinute, int beatsPerBar) { m_Music->SetMeter(beatsPerMinute, beatsPerBar); }
void LiveMusicManager::ShowTitle(const std::string& key) { ShowLine(Localize::FindLabel(key)); }
void LiveMusicManager::ShowLine(const std::string& text) {
    if (!m_Text) return;
    m_Text->text = text;
    // An empty text hides the parent as well, which is how a title or a line is taken away.
    m_Text->object()->parent()->setActive(!text.empty());
}

void LiveMusicManager::Light(int group, const char* property, float value) { LightMates.at(static_cast<size_t>(group))->setNumber(property, value); }
void LiveMusicManager::SetStageLightColor(int group, float r, float g, float b) { LightMates.at(static_cast<size_t>(group))->setColour({r, g, b, 1}); }
void LiveMusicManager::SetStageLightSubs(bool on) { Light(2, "_TexPower", on); }

void LiveMusicManager::LightAllReset() {
    for (int group : {0, 1}) {
        SetStageTexDim(group);
        SetStageDivideOff(group);
        SetStageLightColor(group, 0.3f, 0.3f, 0.3f);
    }
    SetStageLightSubs(false);
}
