#pragma once
#include "platform/sound.hpp"
#include "player/ability.hpp"

#include <vector>

class RagdollGenerater;

/// Is knocked out.
class Die : public Ability {
public:
    enum class CharaType { None, YakuzaBotan = 12 };

    bool                 m_UseRagdoll = true;
    Ref<RagdollGenerater> m_RagdollGenerater;
    std::vector<ClipRef> m_DieSound;
    CharaType            mCharaType = CharaType::None;
    std::vector<Vec3>    RagdollBonePositions;

    void EnableRagdoll(bool enable);

    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override { return false; }
};

/// Shows that it was hit.
class DamageVisualization : public Ability {
public:
    enum class DamageType { None, Front, Back, Fire };

    DamageType m_DamageType = DamageType::None;

    bool        IsConcurrentAbility() const override { return true; }
    void        AbilityStarted() override;
    bool        CanStopAbility() override;
    std::string GetDestinationState(int layer) override;
};
