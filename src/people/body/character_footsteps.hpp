#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

/// The sphere under a foot that hears the ground.
class CharacterFootTrigger : public Component {
public:
    void onTriggerEnter(const Contact& ground) override;
};

/// A step on one kind of ground: its sound, and what it whirls up.
struct Footstep {
    std::string m_Ground, m_Sound;                     ///< the ground's layer, "grass" or "sand"; none: all others
    Ref<Object> m_Effect{};                            ///< none on hard ground
};

/// The sounds and the dust of walking.
class CharacterFootsteps : public Component {
public:
    std::vector<Ref<Object>> m_Feet;                   ///< none given: all that hear the ground
    std::vector<Footstep>    m_Footsteps;

    void ActiveTrigger(bool on);                       ///< riders make no steps
    void Step(const Object& foot, const Object& ground);
    void Landed(bool grounded);                        ///< after a while in the air there is dust

    void onWake() override;

private:
    double lastStep_ = -1, leftGround_ = 1e9;
    int    steps_ = 0;
};
