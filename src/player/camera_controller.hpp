#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "player/player_view.hpp"

#include <optional>
#include <vector>

class Camera;

/// The player's camera: it goes softly to where their view wants it, and never shows the inside of a wall.
class CameraController : public Component {
public:
    CameraController() { all_.push_back(this); }
    ~CameraController() override { std::erase(all_, this); }
    static Ref<CameraController> Following(const Object& character);     ///< none unless one is on them, asleep or not

    std::vector<CameraState> m_CameraStates;
    float m_Pitch = 0, m_Yaw = 0, m_StartPitch = 10;
    float TurnsBehind = 60;                            ///< degrees a second by which it comes round behind who walks on
    float Aside = 0;                                   ///< how far left of the middle it shows them, in heights of the picture: a page lies on the right
    float Wider = 0;                                   ///< degrees by which the player wants to see more

    Ref<Object> Character() const { return m_Character; }
    void        SetCharacter(Ref<Object> character);
    const PlayerView& View() const { return view_; }
    void        ImmediatePosition();                   ///< no gliding there
    void        ImmediatePosition(Quat targetRotation);
    void        Turn(float yaw, float pitch);          ///< degrees, by the player's finger
    void        ShowPartner(Ref<Object> partner) { partner_ = partner, talking_.reset(); }     ///< over the shoulder, for as long as time stands still
    float       FieldOfView() const { return State().m_FieldOfView + Wider; }  ///< degrees, of whoever does not aim

    // ---- A picture that somebody has set: it stays on every seat and in every size ----
    bool  IsPosed() const { return posed_.has_value(); }
    void  AddCameraOffset(Vec3 delta);                 ///< nothing if it leads too near, high or low
    void  AddCameraVerticalOffset(float delta);
    Vec3  GetCameraOffset() const { return State().m_CameraOffset; }
    float GetCameraVerticalOffset() const { return State().m_VerticalOffset; }
    void  ForgetPosed() { posed_.reset(); }

    void onWake() override;
    void onStart() override;
    void onLateStep() override;
    void onDisable() override;

private:
    const CameraState& State() const { return posed_ ? *posed_ : view_.preset; }
    CameraState& Posed();
    void  Look();
    float LowestPitch() const;
    void  TurnBehind(float seconds);
    float ToTheSide() const;
    void  Glide(float seconds);
    void  Place();
    float OverCrests() const;
    struct TalkingSide {
        float shoulder = 1, round = 0;                 ///< 1 right, -1 left; degrees
    };
    Vec3  TalkingEye(Vec3 mine, Vec3 theirs, TalkingSide from) const;
    TalkingSide FreeSide(Vec3 mine, Vec3 theirs) const;
    void  OverTheShoulder();
    void  ShowWhole(Vec3 from);
    Vec3  LookedAt() const;
    bool  LooksAtBody() const { return view_.anchor == m_Character; }
    bool  StandsFree() const;
    bool  ShowsBody() const;
    float PastWalls(Vec3 from, Vec3 backwards, float free, float wanted, float away);
    float FeelAround(Vec3 from, Vec3 backwards, float free, float wanted);
    void  MakeRoom(float turn, float seconds);
    float BeforeCars(Vec3 from, Vec3 backwards, float away) const;
    float Behind(Vec3 from, Vec3 backwards, float wanted, bool* past = nullptr) const;
    float FreeDistance(Vec3 from, Vec3 way, float wanted) const;
    void  OnRespawn() { ImmediatePosition(); }
    friend struct CameraRegistration;

    static inline std::vector<CameraController*> all_;     // a town is too large to be searched for each of its players
    Ref<Object> m_Character, partner_;
    Ref<Camera> camera_;
    PlayerView  view_;                                 // of this frame
    std::optional<CameraState> posed_;
    std::optional<TalkingSide> talking_;               // chosen when a talk begins
    bool  started_ = false;
    Vec3  at_, speed_;                                 // the point that it looks at, gliding after the anchor
    float yaw_ = 0, pitch_ = 0, yawSpeed_ = 0, pitchSpeed_ = 0;        // the same for its angles
    float lift_ = 0;                                   // degrees by which it stands higher than chosen, to show their feet
    float distance_ = 0, side_ = 0;                    // as far as walls let it, past the shoulder
    float aside_ = 0;                                  // near walls: degrees a second to where there is room
    float comfort_ = 0, leans_ = 0;                    // metres free behind in a moment and to both sides; -1..1 away from what is near
    bool  hidden_ = false;                             // something thin stands between
    Vec3  wall_, inwards_;                             // one that it looks through, as long as it stands behind it
    float lowestPitch_ = 0;                            // that counted in the last frame
    float untouched_ = 60;                             // seconds since the player turned it
    bool  chosen_ = false;                             // who stands looks from where they turned it
};
