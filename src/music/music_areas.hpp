#pragma once
#include "core/bgm_track.hpp"
#include "platform/component.hpp"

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
