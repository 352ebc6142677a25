#pragma once
#include "platform/component.hpp"
#include "platform/sound.hpp"

/// Lets its object be heard by the main camera.
class SoundSource : public Component, public SoundSettings {
public:
    ClipRef clip;
    bool    playOnWake = false;                ///< whenever it is switched on

    void  play();                              ///< from the beginning, or on from a pause
    void  playOneShot(ClipRef once, float volume = 1);   ///< beside whatever else it plays
    void  stop();
    void  pause();
    void  resume();
    bool  playing() const;
    float time() const;                        ///< seconds of the clip
    void  setTime(float seconds);              ///< of what plays or is paused

    static Mixer& mixer();                     ///< plays them all; holds the volumes of music, effects and voices

    void onEnable() override;
    void onDisable() override;

private:
    template<class T> friend class Present;
    struct Shot {
        std::shared_ptr<Voice> voice;
        float                  volume;
    };
    static void hearAll(float);
    static const bool joined_;
    std::shared_ptr<Voice> start(const ClipRef& sound, float ownVolume, bool loops);
    void follow(Voice& voice, float ownVolume, bool loops);

    std::shared_ptr<Voice> voice_;
    std::vector<Shot>      shots_;
    int                    place_ = -1;
};

template<> ClipRef resourceAt<const Clip>(const std::string& name);
