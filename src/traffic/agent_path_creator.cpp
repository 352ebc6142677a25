#include "traffic/agent_path_creator.hpp"

#include "platform/object.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"

static const Register<AgentPathCreator> type("AgentPathCreator");

float AgentPathCreator::length() const {
    float sum = 0;
    for (size_t i = 0; i < path.size(); i++) sum += distance(path[i], path[(i + 1) % path.size()]);
    return sum;
}

Vec3 AgentPathCreator::at(float metres) const {
    if (path.empty()) return object()->position();
    float rest = std::fmod(metres, length());
    if (rest < 0) rest += length();
    for (size_t i = 0; i < path.size(); i++) {
        Vec3  from = path[i], to = path[(i + 1) % path.size()];
        float piece = distance(from, to);
        if (rest <= piece) return lerp(from, to, piece > 0 ? rest / piece : 0);
        rest -= piece;
    }
    return path[0];
}

Vec3 AgentPathCreator::wayAt(float metres) const { return normalised(at(metres + 2) - at(metres - 2)); }

float AgentPathCreator::Follow(Vec3 place, float before) const {
    constexpr float back = 15, ahead = 40, apart = 2.5f, onTheRoad = 25;       // metres
    float best = before, nearest = onTheRoad;
    for (float metres = before - back; metres <= before + ahead; metres += apart)
        if (float far = distance(flat(at(metres)), flat(place)); far < nearest) {
            nearest = far;
            best = metres;
        }
    return best;
}

void AgentPathCreator::AddNewAgent(Ref<AgentController> agent) {
    if (!agent) return;
    auto handle = makeObject("HandleFor_" + agent->object()->name(), object());
    agent->target = handle;
    Racer racer{agent, handle, 0, 0};
    racer.metres = Follow(agent->object()->position(), 0);
    racer.aside = dot(agent->object()->position() - at(racer.metres), cross(Up, wayAt(racer.metres)));
    agents_.push_back(racer);
}

/// Each keeps to its own side of the road.
void AgentPathCreator::onStep() {
    constexpr float soon = .9f, least = 9;             // seconds, metres
    for (auto& it : agents_) {
        if (!it.agent) continue;
        it.metres = Follow(it.agent->object()->position(), it.metres);
        float ahead = std::max(::length(it.agent->velocity) * soon, least);
        it.handle->setPosition(at(it.metres + ahead) + cross(Up, wayAt(it.metres + ahead)) * std::clamp(it.aside, -radius, radius));
    }
}
