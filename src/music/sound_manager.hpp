#pragma once
#include "core/singleton_component.hpp"
#include "platform/maths.hpp"
#include "platform/sound.hpp"

#include <string>

class SoundSource;

struct SoundVolume {
    float bgm = 0.7f, se = 1, voice = 1;
    bool  mute = false;                                ///< silences music and effects, not voices
};

/// Plays music, effects and voices by the names of their clips.
class SoundManager : public SingletonComponent<SoundManager> {
public:
    static inline bool LogON = false;

    SoundVolume volume;

    void PlaySe(const std::string& name);              ///< with the next step; what already waits is not doubled
    void PlaySe(int index);
    void PlaySeLoop(const std::string& name);
    void PlaySeAtPoint(const std::string& name, Vec3 position);
    void PlayVoice(const std::string& name);
    void PlayVoice(int index);
    void PlayBgm(const std::string& name);             ///< goes on if it plays already
    void PlayResBgm(ClipRef clip);                     ///< always from the start
    void PauseBgm(const std::string& name);
    void ResumeBgm(const std::string& name);
    void StopBgm();
    void StopSe();
    void StopVoice();
    int  GetSeIndex(const std::string& name) const;
    int  GetVoiceIndex(const std::string& name) const;
    int  GetBgmIndex(const std::string& name) const;
    Ref<SoundSource> PlayClipAtPoint(ClipRef clip, Vec3 position);

    void SaveVolumeBgm();
    void SaveVolumeSE();
    void SaveVolumeVoice();
    void SaveVolumeAll();
    void LoadVolumeAll();
};
