/*
 * Equips cars to drive by themselves and takes that equipment off again. An AgentController with
 * its sensors and an AICarDriver are added as a pair, and are switched and removed as one.
 * makeAgentCar builds a complete car from a resource, while addAgent does the same for a car that
 * already exists.
 */
#include "traffic/agent_car.hpp"

#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/dummy_driver.hpp"

Ref<AgentController> addAgent(Object& car) {
    auto agent = car.add<AgentController>();
    agent->reverseControl.canReverse = true;
    // Five rays fan out from one point at the front, up to 45 degrees to either side.
    for (float turn : {0.f, -20.f, 20.f, -45.f, 45.f}) {
        auto sensor = makeObject("Sensor", &car);
        sensor->setLocalPose({0, .8f, 1.6f}, Quat::angles(0, turn, 0));
        agent->sensors.push_back(sensor);
    }
    constexpr float steady = .03f;                     // less, and they would drive beside their lane for good
    auto driver = car.add<AICarDriver>();
    driver->steerStabilityThreshold = steady;
    driver->speedRelativeSteer = true;
    return agent;
}

void removeAgent(Object& car) {
    auto agent = car.get<AgentController>();
    if (!agent) return;
    // The sensors are objects of their own under the car and would stay there without the agent,
    // so they go first, while its list can still be read.
    for (auto& sensor : agent->sensors) sensor->destroy();
    if (auto driver = car.get<AICarDriver>()) driver->destroyNow();
    agent->destroyNow();
}

void letAgentDrive(const Object& car, bool on) {
    auto agent = car.get<AgentController>();
    if (!agent) return;
    agent->setEnabled(on);
    if (auto driver = car.get<AICarDriver>()) driver->setEnabled(on);
    if (auto dummy = car.inChildren<DummyDriver>(true)) dummy->object()->setActive(on);
}

Ref<Object> makeAgentCar(const std::string& path, const std::string& name, int looksLike, Ref<Object> folder) {
    auto original = Resources::object(path);
    // A path that yields no object gives an empty Ref, which callers have to check.
    if (!original) return {};
    auto car = copy(original, folder);
    car->setName(name);
    car->setActive(false);
    // The car moves, so it must not cut holes into the map for walkers.
    if (auto hole = car->get<NavObstacle>()) hole->Carves = false;
    seatDummy(*car, looksLike);
    addAgent(*car);
    return car;
}
