#pragma once
#include "people/abilities/motion.hpp"
#include "people/body/movement_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/physics.hpp"

#include <string>
#include <vector>

class Ability;
class Animator;
class AnimatorMonitor;
class Fall;
class Fly;
class GenericAnime;
class Inventory;
class RagdollGenerater;

/// Moves a body, the player's and everybody else's: it turns a wish to go somewhere into a velocity each physics step,
/// and runs the body's abilities, each of which may take over any stage of that step.
class RigidbodyCharacterController : public Component {
public:
    // ---- What its template says ----
    MovementType       m_MovementType = MovementType::Combat;
    MovementConstraint m_MovementConstraint = MovementConstraint::None;
    bool  m_UseRootMotion = true;                      ///< the feet of the clip set the pace
    float m_RootMotionSpeedMultiplier = 1;
    float m_RotationSpeed = 6, m_AimRotationSpeed = 10;
    Vec3  m_GroundSpeed{1, 0, 1}, m_AirSpeed{0.5f, 0, 0.5f};
    float m_GroundDampening = 0.15f, m_AirDampening = 0.15f;
    float m_GroundStickiness = 6;                      ///< metres a second at most by which it keeps to ground that falls away
    float m_SkinWidth = 0.08f;
    float m_MaxStepHeight = 0.4f;
    Vec3  m_StepOffset{0, 0.07f, 0.1f};                ///< of the step probe: above the feet, and ahead
    float m_StepSpeed = 1;
    float m_SlopeLimit = 50;                           ///< degrees
    Ref<CapsuleCollider>       m_CapsuleCollider;
    std::vector<Ref<Collider>> m_LinkedColliders;      ///< rub like the capsule
    PhysicsMaterial m_GroundedIdleFrictionMaterial{2.5f, 0}, m_GroundedMovingFrictionMaterial{0, 0}, m_StepFrictionMaterial{0, 0},
        m_SlopeFrictionMaterial{2.5f, 0}, m_AirFrictionMaterial{0, 0};
    std::vector<Ref<Ability>>  m_Abilities;            ///< the strongest first

    // ---- How it is doing ----
    Vec3  m_InputVector;                               ///< x sideways, z ahead
    Quat  m_LookRotation;
    Vec3  m_Velocity, m_RootMotionForce, m_PrevRootMotionForce;
    bool  m_Grounded = true, m_Moving = false, m_Stepping = false, m_ForceRootMotion = false;
    float m_Slope = -1;                                ///< degrees; -1 on flat ground
    bool  m_Aim = false, m_AlwaysAim = false, m_PrevAlwaysAim = false;
    bool  Suberi = false;                              ///< it slides
    bool  BigFlag = false;                             ///< it was made a giant
    Ref<Body>             m_Rigidbody;
    Ref<Animator>         m_Animator;
    Ref<AnimatorMonitor>  m_AnimatorMonitor;
    Ref<RagdollGenerater> m_RagdollGenerater;
    Ref<Fly>              m_Fly;
    Ref<Fall>             m_Fall;
    Ref<GenericAnime>     m_GenericAnime;
    Ref<Inventory>        mInventory;

    // ---- Moving and placing it ----
    void Move(float horizontalMovement, float forwardMovement, Quat lookRotation);   ///< once each physics step
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    void StopMovement();
    void SetGroundSpeed(float speed) { m_GroundSpeed = {speed, 0, speed}; }
    void SetAirSpeed(Vec3 speed) { m_AirSpeed = speed; }
    void SetStepOffsetZ(float z) { m_StepOffset.z = z; }
    void SetMaxStepHeight(float height) { m_MaxStepHeight = height; }
    Vec3 RelativeInputVector() const;
    Vec3 WantedWay() const;                            ///< where the stick points, in the world
    void SetGrounded(bool grounded);
    float StandingHeight() const;                      ///< metres, however it crouches or swims
    float FootRadius() const;
    void SetAim(bool on);
    bool Aiming() const { return m_Aim || m_AlwaysAim; }

    void SetPhysicMaterial(PhysicsMaterial material);
    void SetPhysicMaterialMaxFriction();               ///< pins it in place
    void SetPhysicMaterialFrictionless();              ///< lets it slide for a while

    // ---- What it can do ----
    bool TryStartAbility(Ref<Ability> ability, bool ignorePriority = false);
    void TryStopAbility(Ref<Ability> ability, bool force = false);
    void TryStopAllAbilities(bool force = false);
    void AbilityStopped();                             ///< says an ability that has ended

    // ---- What it plays: one motion at a time, always ----
    Playing play(const Motion& motion);                ///< in place of the one before
    void    endMotion();                               ///< whatever it plays: for whoever takes the body over, before they begin their own

    bool TryStartGeneric(const std::string& genericName);
    void TryStopGeneric(const std::string& genericName);
    void TryStopAllGeneric();

    void CheckMovementFly();                           ///< the flight's own look ahead, in place of the usual one

    void onWake() override;
    void onEnable() override;
    void onDisable() override;

private:
    // The step's stages, in their order
    bool AbilitiesMove();
    void CheckGround();
    void CheckForExternalForces();
    void CheckMovement();
    void UpdateFriction();
    void UpdateMovement();
    void UpdatePlatform();
    void UpdateRotation();
    void UpdateAnimator();
    void UpdateCollider();
    template<class Stage> bool AbilitiesAllow(Stage stage);

    bool  Resting();
    void  LimitToWalk();
    void  FeelWalls();
    Vec3  Feet() const;
    bool  FindGround(Vec3 feet, RayHit& ground, float& gap);
    void  StandOn(Ref<Object> platform);
    float StepAhead(Vec3 feet, Vec3 way) const;
    Vec3  Pace() const;
    float Turning() const;
    void  HoldSlidePose();
    void  OnDeath();
    void  OnRespawn();
    void  SuberiStartInvoke();
    void  SuberiInvoke();
    friend struct MotorRegistration;

    std::vector<Ref<Ability>> active_;                 // in this step, strongest first
    Ref<Object> platform_;
    Vec3  onPlatform_, lastAt_;                        // where it stood in the last step, as the platform and the world see it
    float platformYaw_ = 0;
    float highest_ = 0;                                // since it left the ground
    float climb_ = 0;                                  // metres a second upwards that ground and steps ask for
    float stepTop_ = 0;                                // the height of the step that it climbs
    int   stepsLeft_ = 0;                              // physics steps in which it must be up there
    float free_ = 1;                                   // share of its pace that walls let it go
    Vec3  tooSteep_;                                   // away from a slope that it cannot climb
    Vec3  along_;                                      // the way along the wall that it touches
    float capsuleHeight_ = 0, heightAdjustment_ = 0;
    Vec3  capsuleCenter_;
    int   rested_ = 0;                                 // steps
};
