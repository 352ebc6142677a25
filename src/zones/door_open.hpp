#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Animator;

enum class DoorOpenType { Rotate, Slide };
enum class DoorAxis { X, Y, Z };

/// A door that opens for who comes and closes behind them. One or two leaves slide or swing, in opposite directions.
class DoorOpen : public Component {
public:
    bool          TriggerON = true;                    ///< opens for who enters its zone
    bool          AutoClose = true, ScriptAnimationON = true, SoundPlayerOnly = true;
    Ref<Animator> animator;                            ///< of doors that are moved by a clip instead
    Ref<Object>   DoorL, DoorR;
    std::string   SoundFileName, SoundFileNameClose;
    DoorOpenType  openType = DoorOpenType::Slide;
    DoorAxis      moveXYZ = DoorAxis::X;
    float RotateLimit = 95, SlideLimit = 1, Speed = 1.6f;              ///< a swinging door turns 200 degrees for each
    int   HitCnt = 0, WaitCnt = 0, WaitNum = 400;      ///< who stands in its zone; frames for which it is wide open
    float HitRadius = 2.5f;
    bool  Open = false;
    bool  TriggerOFF_AfterOpen = false;                ///< it opens only once
    std::vector<Ref<Object>> ActiveColAfterOpen, HideColAfterOpen;
    Vec3  Slide, RotateAngle;                          ///< how far it is open now

    void OpenStart(Ref<Object> who, bool byPlayer);
    void DoorClose();
    void DoorCloseInstant();
    void DoorAnime();                                  ///< one frame of its movement
    bool DoorHitObjCheck();                            ///< somebody is in the way; else it closes

    void onStart() override;
    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;

private:
    bool minds(const Contact& who) const;
    void sound(const std::string& name) const;
    void OpenAction();
    void moveLeaves();

    struct Shut {
        Vec3 at, angles;
    };
    Shut left_, right_;                                // where the leaves hang while it is shut
    bool OpenActionDone = false;
};
