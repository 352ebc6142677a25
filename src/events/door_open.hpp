#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Animator;

enum class DoorOpenType { Rotate, Slide };
enum class DoorAxis { X, Y, Z };

/// A door that opens for who comes and closes behind them.
class DoorOpen : public Component {
public:
    bool TriggerON = true, AutoClose = true, ScriptAnimationON = true, SoundPlayerOnly = true;
    Ref<Animator> animator;
    Ref<Object>   DoorL, DoorR;
    std::string   SoundFileName, SoundFileNameClose;
    DoorOpenType  openType = DoorOpenType::Slide;
    DoorAxis      moveXYZ = DoorAxis::X;
    float RotateLimit = 95, SlideLimit = 1, Speed = 1.6f;              ///< a swinging door turns 200 degrees for each
    int   HitCnt = 0, WaitCnt = 0, WaitNum = 400;
    float HitRadius = 2.5f;
    bool  Open = false;
    std::vector<Ref<Object>> ActiveColAfterOpen, HideColAfterOpen;

    void DoorAnime();                                  ///< one frame of its movement
    void DoorClose();
    void OpenStart(Ref<Object> who, bool byPlayer);
};
