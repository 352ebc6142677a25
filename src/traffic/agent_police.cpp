#include "traffic/agent_police.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

static const Register<AgentPolice> type("AgentPolice", [](Fields<AgentPolice>& it) {
    it.field("patrolSpeed", &AgentPolice::patrolSpeed);
    it.handler("FindWay", &AgentPolice::FindWay);
});

void AgentPolice::onWake() {
    agent_ = object()->get<AgentController>();
    if (agent_) agent_->isPolice = true;
    if (auto driver = object()->get<AICarDriver>()) driver->maxSpeed = patrolSpeed;
}

void AgentPolice::onEnable() { repeat("FindWay", 0, .5f); }
void AgentPolice::onDisable() {
    cancel("FindWay");
    StopSiren();
}

bool AgentPolice::AreWePolicing() const { return agent_ && agent_->target; }

void AgentPolice::PlaySiren() {
    auto lamps = object()->get<VehicleTireEffects>();
    if (lamps && !lamps->Siren) lamps->SireONOFF();
}
void AgentPolice::StopSiren() {
    if (auto lamps = object()->get<VehicleTireEffects>()) lamps->SirenOFF();
}

/// By the streets as long as houses stand between them, then straight on.
void AgentPolice::FindWay() {
    constexpr float near = 30;
    if (!agent_ || !agent_->target) return;
    agent_->by.reset();
    Vec3 at = object()->position(), to = agent_->target->position();
    auto streets = StreetAITrafficManager::Instance;
    if (!streets || (distance(at, to) < near && !Physics::ray(at + Up, normalised(to - at), nullptr, distance(at, to) - 2, layerMask({"Building", "Fence"})))) return;
    agent_->by = streets->WayBetween(at, object()->forward(), to);
}

Ref<Object> makePatrolCar(const std::string& name, Ref<Object> folder) {
    auto car = makeAgentCar("Car/Car_Fast_PatoCar", name, 217, folder);
    if (!car) return {};
    car->get<AICarDriver>()->keepsOff = 6;
    if (auto driver = car->findBelow("Driver")) driver->setName("Police officer");
    car->add<AgentPolice>();
    return car;
}
