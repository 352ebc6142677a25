#include "traffic/agent_police.hpp"

#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/dummy_driver.hpp"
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
    auto original = Resources::object("Car/Car_Fast_PatoCar");
    if (!original) return {};
    auto car = copy(original, folder);
    car->setName(name);
    car->setActive(false);
    if (auto hole = car->get<NavObstacle>()) hole->Carves = false;
    auto agent = car->add<AgentController>();
    agent->reverseControl.canReverse = true;
    for (float turn : {0.f, -20.f, 20.f, -45.f, 45.f}) {
        auto sensor = makeObject("Sensor", car);
        sensor->setLocalPose({0, .8f, 1.6f}, Quat::angles(0, turn, 0));
        agent->sensors.push_back(sensor);
    }
    seatDummy(*car, 217);
    car->add<AICarDriver>()->keepsOff = 6;
    car->add<AgentPolice>();
    return car;
}
