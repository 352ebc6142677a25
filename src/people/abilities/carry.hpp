#pragma once
#include "people/abilities/ability.hpp"
#include "people/abilities/motion.hpp"

/// Carries another one, on both arms or over the shoulder.
class Carry : public Ability {
public:
    Ref<Object> m_CarryObject;
    int         AnimeNum = 0;                          ///< 0 arms, 1 shoulder

    std::string Prompt() const override { return m_Active ? "Action:Set down" : "Action:Carry"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& who) override;
    bool        EndsFirst() const override { return false; }           ///< one may carry them into a car, or to a bed
    bool        CanStartAbility() override { return Target() != nullptr; }
    bool        IsConcurrentAbility() const override { return true; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        CanHaveItemEquipped() const override { return false; }
    bool        Move() override;

    /// There it stays, knocked out or not, in the pose of that clip, until somebody lets it go. Gives its parent before.
    static Ref<Object> Hold(Object& load, Ref<Object> by, const char* pose);
    static void        LetGo(Object& load, Ref<Object> parent, Vec3 at, Quat turn);

private:
    void PutDown(Object& load);
    int         shown_ = 0;
    Playing     pose_;                                 // of whom it carries
    Ref<Object> parentBefore_;
};
