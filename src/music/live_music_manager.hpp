#pragma once
#include "platform/component.hpp"
#include "platform/sound.hpp"

class Animator;
class SoundSource;
class Text;

/// The show on the live house's stage: singer, band, lights and lyrics.
class LiveMusicManager : public Component {
public:
    Ref<SoundSource> m_Music;
    Ref<Text>        m_Text;                           ///< song title and lyrics
    Ref<Animator>    AnimatorVocal, AnimatorDrum, AnimatorGuitar, AnimatorBass, AnimatorSynthe;
    bool  isLive = false, showLyrics = true;
    int   songIndex = 0, bodyKind = 0;
    float DrmSpd = 1;

    void    SetSong(ClipRef song, int bodyKind, int index);
    void    ResetLive();
    void    SearchBandMember();
    ClipRef GetAudioClip();                            ///< the current song, or none
    void    SetDrumSpd();
    void    SetBandSpeed(float speed);
    void    SetAudienceSpeed(float speed);
};
