#pragma once
#include "core/singleton_component.hpp"
#include "platform/maths.hpp"
#include "platform/sound.hpp"

#include <array>
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

class SoundSource;

struct SoundVolume {
    float bgm = 0.7f, se = 1, voice = 1;
    bool  mute = false;                                ///< silences music and effects, not voices
};

/// Plays music, effects and voices by the names of their clips. Effects and voices wait in line and start one a frame.
class SoundManager : public SingletonComponent<SoundManager> {
public:
    static inline bool   LogON = false;
    static constexpr int SourcesPerGroup = 8;          ///< effects at once, and voices: more are dropped

    SoundVolume volume;

    // A name that no clip has plays nothing and is logged once.
    void PlaySe(const std::string& name);              ///< with the next step; what already waits is not doubled
    void PlaySe(int index);
    void PlaySeLoop(const std::string& name);          ///< until StopSe
    void PlaySeLoop(int index);
    Ref<SoundSource> PlaySeAtPoint(const std::string& name, Vec3 position);     ///< none while all are busy
    Ref<SoundSource> PlaySeAtPoint(int index, Vec3 position);
    Ref<SoundSource> PlayVoiceAtPoint(const std::string& name, Vec3 position);  ///< cries come from where people are
    void PlayVoice(const std::string& name);
    void PlayVoice(int index);
    void PlayBgm(const std::string& name);             ///< goes on if it plays already
    void PlayBgm(int index);
    void PlayResBgm(ClipRef clip);                     ///< always from the start
    void PauseBgm(const std::string& name);
    void ResumeBgm(const std::string& name);
    void StopBgm();
    void MakeRoom() { isPlayed_ = true; }              ///< in each frame in which somebody plays an instrument beside one
    void StopSe();
    void StopVoice();
    void ClearAllSeRequest() { effects.waiting.clear(); }
    void ClearAllVoiceRequest() { voices.waiting.clear(); }
    int  GetSeIndex(const std::string& name) const { return effects.clips.find(name); }        ///< -1 for none
    int  GetVoiceIndex(const std::string& name) const { return voices.clips.find(name); }
    int  GetBgmIndex(const std::string& name) const { return music.find(name); }
    Ref<SoundSource> PlayClipAtPoint(ClipRef clip, Vec3 position, Level level = Level::Effects);

    void SetLevels() const;                            ///< what sounds at a place of its own, like engines, obeys the same volumes
    void SaveVolumeBgm();
    void SaveVolumeSE();
    void SaveVolumeVoice();
    void SaveVolumeAll();
    void LoadVolumeBgm();
    void LoadVolumeSE();
    void LoadVolumeVoice();
    void LoadVolumeAll();

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    /// Clips by number and by name.
    struct Clips {
        std::vector<ClipRef>                 all;
        std::unordered_map<std::string, int> numbers;

        void    add(const std::string& kind);
        int     find(const std::string& name) const;
        ClipRef at(int index) const;                   ///< none outside
    };
    /// A few sources that take turns, and what waits for them.
    struct Group {
        Clips                                          clips;
        std::array<Ref<SoundSource>, SourcesPerGroup> sources;
        std::deque<int>                                waiting;

        void             ask(int index);
        void             startNext();
        Ref<SoundSource> idle() const;
        void             start(int index, bool loop);
        void             stop();
    };
    Clips            music;
    Group            effects, voices;
    Ref<SoundSource> bgmSource;
    float            risen_ = 1;                       // share of its volume that the new music has: it comes as the old one goes
    bool             isPlayed_ = false;
};
