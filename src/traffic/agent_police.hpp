#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class AgentController;
class StreetWaypoint;

/// Makes an agent a patrol car: it knows the streets, keeps to its speed, and wails.
class AgentPolice : public Component {
public:
    float patrolSpeed = 70;                            ///< km/h

    bool AreWePolicing() const;
    void PlaySiren();
    void StopSiren();

    void onWake() override;
    void onEnable() override;
    void onDisable() override;
    void FindWay();

private:
    Ref<AgentController> agent_;
};

/// A ready patrol car of the police's answer, switched off until it is called.
Ref<Object> makePatrolCar(const std::string& name, Ref<Object> folder);
