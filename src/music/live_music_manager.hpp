#pragma once
#include "music/audience.hpp"
#include "platform/component.hpp"
#include "platform/picture.hpp"
#include "platform/sound.hpp"

#include <array>

class Animator;
class BeatPlayer;
class LipSyncScript;
class SegwayRide;
class Text;
struct SongTimeline;

/// A show: singer, band, lights and words, all by the song's own beat. Switched off while nobody sings.
class LiveMusicManager : public Component {
public:
    Ref<BeatPlayer>    m_Music;
    Ref<Text>          m_Text;                         ///< song title and lyrics
    ClipRef            HouseSong;                      ///< what the live house plays between two shows
    Ref<Animator>      AnimatorVocal, AnimatorDrum, AnimatorGuitar, AnimatorBass, AnimatorSynthe;
    Ref<LipSyncScript> LipV;
    std::array<MaterialRef, 3> LightMates;             ///< two groups of stage lamps, and those for the loud parts
    bool  showLyrics = true;
    float DrmSpd = 1;                                  ///< of a drummer who comes later

    void    SetSong(ClipRef song);
    void    ResetLive();                               ///< ends the show, however far it is
    void    SearchBandMember();                        ///< who holds an instrument near the singer
    ClipRef GetAudioClip() const { return HouseSong; }

    // What a song's table asks for
    void  SetMeter(float beatsPerMinute, int beatsPerBar);
    void  ShowTitle(const std::string& key);
    void  ShowLine(const std::string& text);
    float VocalSpeed() const { return vocalSpeed_; }
    void  SetVocalSpeed(float speed);
    enum  Player { Guitar, Bass, Synthe, Drum, Players };
    void  SetBandSpeed(float speed);                   ///< of all four
    void  SetPlayerSpeed(Player who, float speed);     ///< drummers are a fifth quicker: their clips are a fifth longer
    void  SetAudienceSpeed(float speed);
    void  SetDrumSpd();                                ///< for who has just sat down at the drums
    void  SetStageLightColor(int group, float r, float g, float b);
    void  SetStageLightSubs(bool on);
    void  SetStageConeNarrow(int group) { Light(group, "_ConeWidth", -0.066f); }
    void  SetStageConeMid(int group) { Light(group, "_ConeWidth", 0.012f); }
    void  SetStageConeWide(int group) { Light(group, "_ConeWidth", 0.062f); }
    void  SetStageTexFull(int group) { Light(group, "_TexPower", 1); }
    void  SetStageTexDim(int group) { Light(group, "_TexPower", 0.51f); }
    void  SetStageDivideOn(int group) { Light(group, "_DividePower", 1); }
    void  SetStageDivideOff(int group) { Light(group, "_DividePower", 0); }

    void onWake() override;
    void onStart() override;
    void onStep() override;
    void onDestroy() override;

private:
    friend struct LiveMusicRegistration;
    void Light(int group, const char* property, float value);
    void LightAllReset();
    void ApplyDrumSpeed();
    void Applaud();
    void KeepTime(const Ref<Animator>& body, float speed) const;
    bool Broken() const;
    Ref<Animator> BodyOf(Player who) const;            ///< none once the instrument is put down

    const SongTimeline*      timeline_ = nullptr;
    Ref<SegwayRide>          stand_;                   // the singer's hold on the microphone
    Vec3                     stage_;                   // where the singer began
    Audience                 audience_;
    float                    vocalSpeed_ = 1;
    std::array<float, Drum>  playerSpeed_{1, 1, 1};    // the drummer's is DrmSpd
    bool                     applauded_ = false;
};
