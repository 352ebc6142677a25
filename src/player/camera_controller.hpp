#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "player/camera_state.hpp"

#include <vector>

class Camera;

/// The player's camera: follows softly, and never shows the inside of a wall.
class CameraController : public Component {
public:
    CameraController() { all_.push_back(this); }
    ~CameraController() override { std::erase(all_, this); }
    static Ref<CameraController> Following(const Object& character);     ///< none unless one is on them, asleep or not

    std::vector<CameraState> m_CameraStates;
    CameraState m_ActiveState, m_DefaultState;
    float m_Pitch = 0, m_Yaw = 0, m_StartPitch = 10;
    float TurnsBehind = 60;                            ///< degrees a second by which it comes round behind who walks on
    bool  m_AutoAnchor = false;
    bool  m_ApplyColliderOffset = true;                ///< the anchor is the character itself
    Vec3  m_AnchorStartOffset;
    float m_StaticYDifference = -1;                    ///< a fixed height above the character; -1 none
    Vec3  OffsetBU;
    float Aside = 0;                                   ///< how far left of the middle it shows them, in heights of the picture: a page lies on the right
    bool  CameraResetFlag = true, CameraFollowBehindCharacter = false, HeliFPSMode = false, CameraPitchLimit = false;
    Ref<Object> CameraTargetFPS, CameraTarget, CameraDefaultPosition;
    Ref<Object> m_DeathAnchor, m_FadeTransform;

    Ref<Object> Character() const { return m_Character; }
    void        SetCharacter(Ref<Object> character);
    Ref<Object> Anchor() const { return m_Anchor; }
    void        SetAnchor(Ref<Object> anchor);
    void        Deactivate();
    void        ImmediatePosition();                   ///< no gliding there
    void        ImmediatePosition(Quat targetRotation);
    void        Turn(float yaw, float pitch);          ///< degrees, by the player's finger
    void        ShowInMiddle(bool on);                 ///< at once, while the page beside them is away for a photograph
    void        ShowPartner(Ref<Object> partner) { partner_ = partner; }       ///< over the shoulder, for as long as time stands still

    // ---- What it looks at ----
    void SetAnchorNeck(bool on);
    void SetAnchorUpperBody(bool on);
    void SetAnchorObj(bool on);                        ///< the seat
    void SetAnchorVehicle(bool on);                    ///< what the player rides on
    void ResetCameraTarget();

    // ---- From where ----
    bool  ChangeState(const std::string& name, bool apply);            ///< false if there is no such preset
    bool  SetDefaultState(const std::string& name, bool apply);
    void  AddCameraVerticalOffset(float delta) { m_ActiveState.m_VerticalOffset += delta; }
    void  SetCameraVerticalOffset(float value) { m_ActiveState.m_VerticalOffset = value; }
    float GetCameraVerticalOffset() const { return m_ActiveState.m_VerticalOffset; }
    void  AddCameraFieldOfView(float angle);
    void  SetCameraOffset(Vec3 offset);
    void  AddCameraOffset(Vec3 delta);                 ///< nothing if it leads too near, high or low
    Vec3  GetCameraOffset() const { return m_ActiveState.m_CameraOffset; }
    float GetCameraDistanceX() const { return m_ActiveState.m_CameraOffset.x; }
    float GetCameraDistanceY() const { return m_ActiveState.m_CameraOffset.y; }
    float GetCameraDistanceZ() const { return m_ActiveState.m_CameraOffset.z; }
    void  SetStaticHeight(bool on, float Ydown) { m_StaticYDifference = on ? Ydown : -1; }
    void  SetMoveSmoothing(float value) { m_ActiveState.m_MoveSmoothing = value; }
    void  SetTurnSmoothing(float value) { m_ActiveState.m_TurnSmoothing = value; }
    void  SetMoveTurnQuick() { m_ActiveState.m_MoveSmoothing = m_ActiveState.m_TurnSmoothing = 0; }

    void onWake() override;
    void onStart() override;
    void onLateStep() override;
    void onDisable() override;

private:
    CameraState* Preset(const std::string& name);
    Ref<Object>  BoneOf(Bone role) const;
    void  Anchor(Ref<Object> anchor);
    bool  Lies() const;
    bool  SitsPuffed() const;
    float LowestPitch() const;
    void  TurnBehind(float seconds);
    float ToTheSide() const;
    void  Glide(float seconds);
    void  Place();
    void  OverTheShoulder();
    void  ShowWhole(Vec3 from);
    Vec3  LookedAt() const;
    bool  StandsFree() const;
    bool  ShowsBody() const;
    float PastWalls(Vec3 from, Vec3 backwards, float free, float wanted, float away);
    float FeelAround(Vec3 from, Vec3 backwards, float free, float wanted);
    void  MakeRoom(float turn, float seconds);
    float BeforeCars(Vec3 from, Vec3 backwards, float away) const;
    float Behind(Vec3 from, Vec3 backwards, float wanted, bool* past = nullptr) const;
    float FreeDistance(Vec3 from, Vec3 way, float wanted) const;
    void  OnDeath();
    void  OnRespawn();
    friend struct CameraRegistration;

    static inline std::vector<CameraController*> all_;     // a town is too large to be searched for each of its players
    Ref<Object> m_Character, m_Anchor, anchorBeforeDeath_, partner_;
    Ref<Camera> camera_;
    bool  placed_ = false, inMiddle_ = false;
    Vec3  at_, speed_;                                 // the point that it looks at, gliding after the anchor
    float yaw_ = 0, pitch_ = 0, yawSpeed_ = 0, pitchSpeed_ = 0;        // the same for its angles
    float distance_ = 0, side_ = 0;                    // as far as walls let it, past the shoulder
    float aside_ = 0;                                  // near walls: degrees a second to where there is room
    float comfort_ = 0, leans_ = 0;                    // metres free behind in a moment and to both sides; -1..1 away from what is near
    bool  hidden_ = false;                             // something thin stands between
    Vec3  wall_, inwards_;                             // one that it looks through, as long as it stands behind it
    float lowestPitch_ = 0;                            // that counted in the last frame
    float untouched_ = 60;                             // seconds since the player turned it
    bool  chosen_ = false;                             // who stands looks from where they turned it
};
