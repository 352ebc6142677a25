#pragma once
#include "people/abilities/motion.hpp"
#include "people/abilities/played_states.hpp"

class Fall;

/// What a body plays of all the motions there are, whoever it is. RigidbodyCharacterController::play begins one.
class GenericAnime : public PlayedStates {
public:
    std::string m_RightArmStateName, m_LeftArmStateName, m_FaceStateName;
    int   m_ID = -1;
    bool  CanMove = true;                              ///< it may walk on meanwhile
    bool  Suberi = false;                              ///< it holds the pose of sliding
    bool  ReplayOnActive = false;                      ///< its body is switched off, and plays it again when it is back
    Ref<Fall> m_Fall;

    const std::string& GetBaseState() const { return m_BaseStateName; }
    const std::string& GetUpperState() const { return m_UpperBodyStateName; }
    int  ID() const { return m_ID; }
    void SuberiInvokeLoop();

    std::string GetDestinationState(int layer) override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        HasAnimatorControl() const override { return !heldBack_ && PlayedStates::HasAnimatorControl(); }
    bool        Move() override { return CanMove; }

    void onWake() override;
    void onEnable() override;
    void onDisable() override;

private:
    friend class Playing;
    friend class RigidbodyCharacterController;
    friend struct GenericAnimeRegistration;

    Playing begin(const Motion& motion);
    void    end();
    void    WaitForClip();
    void    ClipOver();

    int  number_ = 0;                                  // of the motion that it began last
    bool heldBack_ = false;
};
