#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

/// The sphere under a foot that hears the ground.
class CharacterFootTrigger : public Component {
public:
    void onTriggerEnter(const Contact& ground) override;
};

/// The sounds of walking.
class CharacterFootsteps : public Component {
public:
    std::vector<Ref<Object>> m_Feet;
    std::vector<std::string> m_Footsteps;              ///< names of the sounds, one of them for each step

    void ActiveTrigger(bool on);                       ///< riders make no steps
    void Step(Ref<Object> foot);

private:
    double lastStep_ = -1;
};
