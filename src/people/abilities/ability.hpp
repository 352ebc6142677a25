#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "platform/picture.hpp"

#include <functional>
#include <string>

class Animator;
class AnimatorMonitor;
class Inventory;
class RigidbodyCharacterController;

enum class AbilityStartType { Automatic, Manual, ButtonDown, DoublePress };
enum class AbilityStopType { Automatic, Manual, ButtonUp, ButtonToggle };

/// Something that a body can do. While it is active it may take over any stage of the motor's step.
class Ability : public Component {
public:
    int              m_Index = 0;                      ///< its place among the motor's abilities; lower is stronger
    std::string      m_InputName;                      ///< the button that starts it
    AbilityStartType m_StartType = AbilityStartType::Automatic;
    AbilityStopType  m_StopType = AbilityStopType::Manual;
    float            m_TransitionDuration = 0.2f;
    TextureRef       m_Indicator;                      ///< shown while it could start
    bool             m_Active = false, m_ShowIndicator = false, IndicatorON = false;
    bool             m_EquipItem = false;              ///< the held item was put away for it and comes back
    RoutineHandle    m_MoveToTargetRoutine;

    Ref<Animator>        m_Animator;
    Ref<RigidbodyCharacterController> m_Controller;
    Ref<AnimatorMonitor> m_AnimatorMonitor;
    Ref<Inventory>       mInventory;

    bool IsActive() const { return m_Active; }
    void StartAbility();
    bool StopAbility(bool force = false);              ///< false if it must go on
    void MoveToTarget(Vec3 targetPosition, Quat targetRotation, float minMoveSpeed, std::function<void()> onComplete, bool Force);
    void SetIndicator(TextureRef sprite);
    void IndicatorSetON() { IndicatorON = true; }
    TextureRef GetIndicator() const { return m_Indicator; }

    // When it may run, and beside whom
    virtual bool IsConcurrentAbility() const { return false; }
    virtual bool ShouldIgnorePriority() const { return false; }
    virtual void UpdateAbility();
    virtual void ChangeIndicator(bool) {}
    virtual std::string Prompt() const { return {}; }                  ///< the key of what its button would do now
    virtual Ref<Object> Target() const { return {}; }                  ///< what that would be done with; none: what is at hand
    virtual void SetTarget(const Ref<Object>&) {}                      ///< one that it had a moment ago; none: it has gone past
    virtual bool EndsFirst() const { return true; }                    ///< while it runs its button does nothing but end it
    virtual bool CanStartAbility() { return true; }
    virtual bool CanStartAbility(Ability&) { return true; }            ///< may that one start while this one runs?
    virtual void AbilityWillStart(Ability&) {}                         ///< this one is about to be stopped for it
    virtual bool CanStopAbility() { return true; }
    virtual void AbilityStarted();
    virtual bool ShouldProceedWithStop() { return true; }              ///< false: it calls AbilityStopped() itself later
    virtual void AbilityStopped();

    // What the body plays
    virtual std::string GetDestinationState(int) { return {}; }
    virtual float GetTransitionDuration() const { return m_TransitionDuration; }
    virtual float GetNormalizedTime() const { return 0; }
    virtual bool  CanReplayAnimationStates() const { return false; }
    virtual bool  ForceUpperBodySynchronization() const { return false; }
    virtual bool  HasAnimatorControl() const { return !m_MoveToTargetRoutine; }
    virtual bool  AllowStateTransitions(int) { return true; }
    virtual bool  OverrideItemState(int) { return false; }

    // The stages of the motor's step: false means that this ability has done it
    virtual bool Move() { return true; }
    virtual bool CheckGround() { return true; }
    virtual bool CheckForExternalForces(float, float) { return true; }
    virtual bool CheckMovement() { return true; }
    virtual bool SetPhysicMaterial() { return true; }
    virtual bool UpdateMovement() { return true; }
    virtual bool UpdateRotation() { return true; }
    virtual bool UpdateAnimator() { return true; }
    virtual bool AnimatorMove() { return true; }

    // What else goes on while it runs
    virtual bool  CanHaveItemEquipped() const { return true; }
    virtual bool  CanInteractItem() const { return true; }
    virtual bool  CanUseItem() const { return true; }
    virtual bool  CanUseIK(int) const { return true; }
    virtual bool  UseLocalMovement() const { return false; }
    virtual bool  AllowItemCollisions() const { return false; }
    virtual float GetColliderHeightAdjustment() const { return 0; }

    void onWake() override;
    void onDisable() override;

private:
    void    ShowIndicator(bool on);
    Routine WalkTo(Vec3 place, Quat turn, float speed, std::function<void()> then, bool atOnce);
};
