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
    bool  RigidbodyRecoverly = false;                  ///< its body is moved by force again afterwards
    int   m_WaitForTransition = 0;                     ///< physics steps since its start, up to 30
    Ref<Fall>            m_Fall;
    Ref<Inventory>       m_Inv;

    void SetAnimeStart(const std::string& Base, const std::string& Upper, const std::string& RightArm, const std::string& LeftArm,
                       const std::string& Face, bool CanHaveItem, bool canMove, bool AutoStop, bool rigidbodyRecoverly);
    void StopGenericAnime() { StopAbility(); }
    void ResetState();
    const std::string& GetBaseState() const { return m_BaseStateName; }
    const std::string& GetUpperState() const { return m_UpperBodyStateName; }
    const std::string& GetRightArmState() const { return m_RightArmStateName; }
    const std::string& GetLeftArmState() const { return m_LeftArmStateName; }
    int  ID() const { return m_ID; }
    void SuberiInvokeLoop();

    std::string GetDestinationState(int layer) override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    bool        Move() override;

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
    bool endsWithClip_ = false;
};
