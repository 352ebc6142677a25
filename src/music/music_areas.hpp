#pragma once
#include "platform/component.hpp"
#include "town/bgm_track.hpp"

#include <string>

class BeatPlayer;

/// Asks for a track while the camera is inside.
class ChangeMainBgmTrigger : public Component {
public:
    BGMTrack BGMID = BGMTrack::None;

    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
};

/// The amusement park's own music, as long as the camera is in any of its areas.
class BGM_Trigger_Yuenchi : public Component {
public:
    static inline int count = 0;                       ///< areas that the camera is in

    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
};

/// Makes a stage's music softer or louder as the camera comes in, or as it goes.
class VolumeChangeTrigger : public Component {
public:
    Ref<BeatPlayer> Music;
    float           vol = 1;
    bool            OnEnter = true;                    ///< else when it leaves

    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
};

/// For controls that set the three levels directly, in decibels.
class Volume : public Component {
public:
    void ChangeBGMVolume(float level);
    void ChangeSEVolume(float level);
    void ChangeVoiceVolume(float level);
};

/// Sounds when its thing hits something hard near the player, who does not find it there three minutes later.
class ColliderSound : public Component {
public:
    std::string soundfile;

    void DestroyObj();

    void onWake() override;
    void onCollisionEnter(const Contact& bump) override;
};
