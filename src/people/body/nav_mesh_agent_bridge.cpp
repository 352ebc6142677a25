#include "people/body/nav_mesh_agent_bridge.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"

static const Register<NavMeshAgentBridge> bridge("NavMeshAgentBridge");
static const Register<AIAgent> agent("AIAgent");

void NavMeshAgentBridge::onWake() {
    m_Controller = object()->get<RigidbodyCharacterController>();
    m_Agent = object()->get<NavAgent>();
}

/// The agent only tells the way; the motor walks it, and the agent learns where the body really went.
void NavMeshAgentBridge::onPhysicsStep() {
    if (!m_Controller || !m_Controller->enabled() || !m_Agent || !m_Agent->active() || m_Agent->UpdatesPosition) return;
    constexpr float walk = 1.2f, run = 3.5f;             // metres a second at half and at full push
    m_Agent->setNextPosition(object()->position());
    Vec3  way = flat(m_Agent->desiredVelocity());
    float speed = length(way), push = speed <= walk ? speed / walk / 2 : 0.5f + inverseLerp(walk, run, speed) / 2;
    m_Controller->Move(0, speed < 0.05f ? 0 : push, speed < 0.05f ? object()->rotation() : Quat::looking(way));
}
