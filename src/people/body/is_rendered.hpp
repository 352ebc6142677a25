#pragma once
#include "platform/component.hpp"

class Animator;
class BoneScriptAnimation;
class Body;
class CapsuleCollider;
class CharacterAI;
class CharacterStatus;
class DriveOmbraVehicle;
class Fall;
class Jump;
class LookAtIK;
class NavAgent;
class RagdollGenerater;
class Renderer;
class Ride;
class RideableObject;
class RigidbodyCharacterController;
class SegwayRide;
class Sit;
class Sleep;
class Swim;

/// Watches whether a character's body is in view. Out of view its animation and physics rest; seen again, all comes back.
class IsRendered : public Component {
public:
    bool isRendered = false;                           ///< some camera has it in view
    bool AnimatorStop = true;                          ///< off: it goes on moving while nobody looks
    bool StopAnimatorAfterStart = false, isNavMesh = false, isCar = false, isHorse = false, isDancing = false;
    bool Started = false, FallChecked = false;
    float SavedAgentSpeed = 0, LastGridShiftTime = -1e9f;
    Ref<Object>             m_Character;
    Ref<Animator>           m_Animator;
    Ref<RigidbodyCharacterController> m_RigidbodyCC;
    Ref<RagdollGenerater>   m_RagdollGenerater;
    Ref<NavAgent>           m_Agent;
    Ref<Body>               m_Rigidbody;
    Ref<CapsuleCollider>    m_CapsuleCollider;
    Ref<CharacterStatus>    m_CharacterStatus;
    Ref<CharacterAI>        m_CharacterAI;
    Ref<BoneScriptAnimation> m_BoneScriptAnimation;
    Ref<LookAtIK>           m_LookAtIK;
    Ref<Renderer>           m_Renderer;
    Ref<RideableObject>     m_RideableObject;
    Ref<Ride>               m_Ride;
    Ref<SegwayRide>         segwayRide;
    Ref<Sit>                m_Sit;
    Ref<Sleep>              m_Sleep;
    Ref<Swim>               m_Swim;
    Ref<Jump>               m_Jump;
    Ref<Fall>               m_Fall;
    Ref<DriveOmbraVehicle>  m_DriveVehicle;

    void StopBecame();                                 ///< as if seen, and from now on always moving
    void StartBecame();
    void StopBecameInvoke();
    void HurryAnew();                                  ///< it has something else in mind
    void SetSleep(Ref<Sleep> ability);
    void SetSit(Ref<Sit> ability);

    void onWake() override;
    void onStart() override;
    void onDisable() override;
    void onSeen() override;
    void onUnseen() override;

private:
    void WakeUp();
    void ShowHorse();
    void ShowLimp();
    void ShowOnScooter();
    void BackInSaddle();
    void AgentHurries();
    void AgentWalksOn();
    void AgentCarriesBody();
    void MayFallAgain();
    void BackOnPatrol();
    void StopIfUnseen();
    void FallRestore();
    void HeightFreezeRelease();
    float raisedSpeed_ = 0;                            // of its agent, while nobody looks
    friend struct IsRenderedRegistration;
};
