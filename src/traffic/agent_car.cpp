#include "traffic/agent_car.hpp"

#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/dummy_driver.hpp"

Ref<Object> makeAgentCar(const std::string& path, const std::string& name, int looksLike, Ref<Object> folder) {
    auto original = Resources::object(path);
    if (!original) return {};
    auto car = copy(original, folder);
    car->setName(name);
    car->setActive(false);
    if (auto hole = car->get<NavObstacle>()) hole->Carves = false;
    seatDummy(*car, looksLike);
    auto agent = car->add<AgentController>();
    agent->reverseControl.canReverse = true;
    for (float turn : {0.f, -20.f, 20.f, -45.f, 45.f}) {
        auto sensor = makeObject("Sensor", car);
        sensor->setLocalPose({0, .8f, 1.6f}, Quat::angles(0, turn, 0));
        agent->sensors.push_back(sensor);
    }
    car->add<AICarDriver>();
    return car;
}
