#pragma once
#include "people/abilities/ability.hpp"
#include "platform/sound.hpp"

#include <vector>

class RagdollGenerater;

/// Out of breath: it gives up, sits there with stars round its head, and gets up by and by. Whoever stays there, as a fight is still on, claps for the others.
class Die : public Ability {
public:
    static constexpr const char* SitsPuffed = "Move.OutOfBreath";
    static constexpr const char* Floats = "bed_01";
    static constexpr const char* CheersOn = "applause01_boy";

    bool                  m_UseRagdoll = true;
    Ref<RagdollGenerater> m_RagdollGenerater;
    std::vector<ClipRef>  m_DieSound;
    std::string           Resting = SitsPuffed;        ///< how it rests
    std::vector<Vec3>     RagdollBonePositions;        ///< where each lay as it began

    void EnableRagdoll(bool enable);
    void Rest(const char* pose);                       ///< after the tumble

    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override { return false; }

    void onWake() override;

private:
    void OnDeathDetails(Ref<Object> attacker);         ///< whoever somebody has beaten sits down; limp are those who fell
    void OnRespawn();
    bool StaysDown() const;
    void GetUp();
    void Cheer();
    friend struct DieRegistration;
    bool cheers_ = false;
};

/// Flinches when it is hit.
class DamageVisualization : public Ability {
public:
    enum class DamageType { None, Front, Back, Fire };

    DamageType m_DamageType = DamageType::None;

    bool        IsConcurrentAbility() const override { return true; }
    void        AbilityStarted() override;
    bool        CanStopAbility() override;
    std::string GetDestinationState(int layer) override;
    bool        CanReplayAnimationStates() const override { return true; }

    void onWake() override;

private:
    void OnHealthDamageDetails(float amount, Ref<Object> attacker);
    friend struct DieRegistration;
    double endsAt_ = 0;
};
