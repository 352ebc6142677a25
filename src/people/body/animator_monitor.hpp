/*
 * Keeps the default state of each animation layer, the state last chosen for it and the movement
 * numbers sent to the animator. DetermineStates compares wishes with what plays, so it has to be
 * called when an ability or item changes what it wants; TakeUp, LetGo and OnItemStopUse do so
 * themselves. TakeUp and LetGo belong in pairs, since a thing's wishes count for as long as it is
 * listed.
 */
#pragma once
#include "combat/item.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"

#include <array>
#include <string>
#include <vector>

class HowHeld;
class Inventory;
class RigidbodyCharacterController;

/// Chooses what each layer of a body plays: what its abilities want, what the held item wants, or the usual.
class AnimatorMonitor : public Component {
public:
    static constexpr int BaseLayerIndex = Animator::Base, UpperLayerIndex = Animator::UpperBody, LeftArmLayerIndex = Animator::LeftArm,
                         RightArmLayerIndex = Animator::RightArm, LeftHandLayerIndex = Animator::LeftHand,
                         RightHandLayerIndex = Animator::RightHand, AdditiveLayerIndex = Animator::Additive,
                         OverRideLayerIndex = Animator::OverRide;

    bool        m_DebugStateChanges = false;
    float       m_HorizontalInputDampTime = 0.1f, m_ForwardInputDampTime = 0.1f;
    // Used for a layer when no ability, item or thing in hand has a wish for it.
    std::string m_BaseState = "Move.Movement", m_UpperBodyState, m_LeftArmState, m_RightArmState, m_LeftHandState, m_RightHandState,
                m_AdditiveState, m_OverRideState;
    // While set, item states of Low priority are passed over; each pass of DetermineStates clears
    // it first.
    bool        m_IgnoreLowerPriority = false;
    // What the animator last reported, which under damping can lag behind what was asked for.
    float       m_HorizontalInputValue = 0, m_ForwardInputValue = 0, m_YawValue = 0;

    void SetHorizontalInputValue(float value);
    void SetHorizontalInputValue(float value, float dampTime);
    void SetForwardInputValue(float value);
    void SetForwardInputValue(float value, float dampTime);
    void SetYawValue(float value);
    void SetStateValue(int value);
    void DetermineStates(bool checkAbilities = true);
    void PlayDefaultStates();
    void TakeUp(HowHeld& thing);                       ///< things in hand say so themselves
    void LetGo(HowHeld& thing);
    void OnItemStopUse();
    void ResetLayerName();

    void onWake() override;
    void onEnable() override;
    void onStart() override;

private:
    static constexpr float BlendSeconds = 0.2f;

    void  Set(const std::string& name, float& kept, float value, float dampTime);
    bool  DetermineState(int layer, const std::string& defaultState, bool baseStart);
    bool  Change(int layer, const std::string& state, float blendSeconds, bool replay, float startTime);
    float InStep() const;
    const AnimatorItemStateData* ItemState(Item::ItemAnimationPriority priority, int layer) const;

    Ref<Animator>  m_Animator;
    Ref<RigidbodyCharacterController> m_Controller;
    Ref<Inventory> m_Inventory;
    std::vector<Ref<HowHeld>> held_;                   // the latest last
    // Indexed by the layer constants above; an entry is empty until a state has been played there.
    std::array<std::string, Animator::Layers> m_ActiveState;
};
