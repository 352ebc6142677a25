/*
 * Lays a smooth line through a course and moves a handle along it for each follower, whose agent
 * has that handle as its target. StartTheRace comes first: it drops the old followers and builds
 * path, metres_ and fastest_, on which the queries and the leading depend. AddNewAgent then hands
 * out the handles. Each step moves them for everybody not policing, tells the drivers their bend
 * speed, reports the racers' progress and finally has the race manager sort them.
 */
#include "traffic/agent_path_creator.hpp"

#include "platform/object.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/ai_car_driver.hpp"

static const Register<AgentPathCreator> type("AgentPathCreator", [](Fields<AgentPathCreator>& it) {
    it.field("pathResolution", &AgentPathCreator::pathResolution);
    it.field("radius", &AgentPathCreator::radius);
    it.field("pathPridictionMultiplier", &AgentPathCreator::pathPridictionMultiplier);
    it.field("oneWay", &AgentPathCreator::oneWay);
    it.field("oneWaySkipPoint", &AgentPathCreator::oneWaySkipPoint);
});

// ---- The line ----

/// Passes through b at 0 and c at 1.
static Vec3 curve(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float t) {
    // A Catmull-Rom piece: its slope is half of c - a at b and half of d - b at c, so neighbouring
    // pieces join without a kink.
    return .5f * (2 * b + t * (c - a) + t * t * (2 * a - 5 * b + 4 * c - d) + t * t * t * (3 * b - a - 3 * c + d));
}

std::vector<Vec3> AgentPathCreator::GetPath() const {
    int count = static_cast<int>(points.size());
    if (count < 2) return {object()->position(), object()->position()};
    if (count < 4) return points;
    // A circuit wraps round, so of 6 points -1 means 5; an open course repeats its end points
    // instead.
    auto point = [&](int i) { return points[static_cast<size_t>(circuit ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    // The small addition keeps a quotient just under a whole number from being cut to one less.
    int  steps = static_cast<int>(1 / pathResolution + .01f);
    std::vector<Vec3> line;
    // At a resolution of .1 each piece gives 11 points, and its last coincides with the first of
    // the next. The path therefore has steps of practically no length, which the code below must
    // bear.
    for (int i = 0; i < (circuit ? count : count - 1); i++)
        for (int k = 0; k <= steps; k++) line.push_back(curve(point(i - 1), point(i), point(i + 1), point(i + 2), static_cast<float>(k) * pathResolution));
    return line;
}

size_t AgentPathCreator::After(size_t step) const { return step + 1 < path.size() ? step + 1 : circuit ? 0 : step; }

AgentPathCreator::Spot AgentPathCreator::Nearest(Vec3 place) const {
    Spot  best{0, place};
    float nearest = INFINITY;
    for (size_t i = 0; i < path.size(); i++) {
        // The foot of the perpendicular, clamped to the ends of the piece. The least divisor
        // covers pieces without length, such as the last step of an open line.
        Vec3  piece = path[After(i)] - path[i], here = path[i] + piece * clamp01(dot(place - path[i], piece) / std::max(dot(piece, piece), 1e-6f));
        float far = dot(place - here, place - here);
        if (far > nearest) continue;
        nearest = far;
        best = {i, here};
    }
    return best;
}

float AgentPathCreator::MetresTo(const Spot& spot) const { return path.empty() ? 0 : metres_[spot.step] + distance(path[spot.step], spot.at); }

Vec3 AgentPathCreator::at(float metres) const {
    if (length() <= 0) return object()->position();
    // On a circuit of 100 metres 250 becomes 50, and -10 becomes 90 by the line below, because
    // fmod keeps the sign. An open line stops at its ends.
    float rest = circuit ? std::fmod(metres, length()) : std::clamp(metres, 0.f, length());
    if (rest < 0) rest += length();
    auto   beyond = std::ranges::upper_bound(metres_, rest);
    // metres_ has one entry more than path, the full length. A rest equal to that finds nothing
    // beyond it, and the min leads back to the last step.
    size_t step = std::min(static_cast<size_t>(beyond - metres_.begin()), path.size()) - 1;
    Vec3   from = path[step], to = path[After(step)];
    return from + normalised(to - from) * (rest - metres_[step]);
}

Vec3 AgentPathCreator::wayAt(float metres) const { return normalised(at(metres + 2) - at(metres - 2)); }

// ---- Who follows it ----

void AgentPathCreator::StartTheRace() {
    // Followers do not outlast a restart: whoever is to be led again must be added again
    // afterwards.
    for (auto& one : followers_) one.handle->destroy();
    followers_.clear();
    path = GetPath();
    metres_ = {0};
    for (size_t i = 0; i < path.size(); i++) metres_.push_back(metres_.back() + distance(path[i], path[After(i)]));
    LearnBends();
}

void AgentPathCreator::LearnBends() {
    constexpr float reach = 4, least = .01f;           // metres to both sides; radians
    constexpr float grip = 6, brakes = 4.5f;           // metres a second squared
    fastest_.clear();
    for (size_t i = 0; i < path.size(); i++) {
        float turn = radians(angleBetween(at(metres_[i] + reach) - path[i], path[i] - at(metres_[i] - reach)));
        // Turn over reach is the curvature, so reach / turn is the radius of the bend. A turn of
        // .1 over 4 metres means 40 metres, and the root of 6 * 40 allows about 15.5 metres a
        // second.
        fastest_.push_back(std::sqrt(grip * reach / std::max(turn, least)));
    }
    for (size_t k = 2 * path.size(); k-- > 0;) {       // twice round: what comes after the line counts before it
        size_t i = k % path.size();
        float  next = fastest_[After(i)];
        // Goes backwards so that each point knows the limit after it. If 10 metres a second are
        // allowed 20 metres further on, the root of 100 + 2 * 4.5 * 20 allows about 16.7 here.
        fastest_[i] = std::min(fastest_[i], std::sqrt(next * next + 2 * brakes * distance(path[i], path[After(i)])));
    }
}

void AgentPathCreator::AddNewAgent(Ref<AgentController> agent, bool races) {
    if (!agent) return;
    auto handle = makeObject("HandleFor_" + agent->object()->name(), object());
    handle->setPosition(agent->object()->position() + agent->object()->forward());
    agent->target = handle;
    followers_.push_back({agent, handle, races});
}

/// Whoever does not race keeps to the right, and leaves the other lane to those who do.
void AgentPathCreator::LeadAside(const Follower& one) const {
    constexpr float lane = 1.7f, least = 8, soon = .6f;                // metres; seconds
    auto& agent = *one.agent;
    Spot  here = Nearest(agent.object()->position());
    // At 10 metres a second the handle lies 8 + 6 = 14 metres further along.
    float there = MetresTo(here) + least + ::length(agent.velocity) * soon;
    one.handle->setPosition(at(there) + cross(Up, wayAt(there)) * lane);
    if (auto driver = agent.object()->get<AICarDriver>()) driver->bendSpeed = fastest_[here.step] * 3.6f;
}

/// Near the line it goes where it is going anyway, otherwise back to it.
void AgentPathCreator::Lead(const Follower& one) const {
    if (!one.races) return LeadAside(one);
    auto& agent = *one.agent;
    Vec3  now = agent.object()->position() + agent.object()->forward();
    // At 20 metres a second with the defaults this looks 10 metres ahead.
    Vec3  soon = now + agent.velocity * (pathPridictionMultiplier * agent.strengths.pridictPath);
    Spot  here = Nearest(now), there = Nearest(soon);
    Vec3  beside = soon - there.at;
    bool  turned = dot(agent.object()->forward(), wayAt(MetresTo(here))) < 0;
    constexpr float slow = 3, looks = 8;               // metres a second; metres: whoever stands athwart sees where the line leads
    // The skip counts steps of the fine path, not points of the course.
    if (oneWay && turned) one.handle->setPosition(path[(here.step + static_cast<size_t>(oneWaySkipPoint)) % path.size()]);
    else if (oneWay && dot(agent.velocity, agent.object()->forward()) < slow) {
        Vec3 off = now - here.at;
        // Keeps the car's own offset from the line, up to radius, so that it is not pulled into
        // the middle while it gets going.
        one.handle->setPosition(at(MetresTo(here) + looks) + normalised(off) * std::min(::length(off), radius));
    } else one.handle->setPosition(::length(beside) > radius ? there.at + normalised(beside) * radius : soon);
    if (auto driver = agent.object()->get<AICarDriver>()) driver->bendSpeed = fastest_[here.step] * 3.6f;
    auto race = object()->get<AgentRaceManager>();
    // Progress is handed over as a share of the whole line, hence the check for a length.
    if (race && length() > 0) race->UpdateAgentsCurrentLapPosition(agent, MetresTo(here) / length());
}

void AgentPathCreator::onStep() {
    if (path.empty() || followers_.empty()) return;
    for (auto& one : followers_)
        if (one.agent && !one.agent->policing) Lead(one);
    // Sorted once everybody has been led, so that the order rests on this step's positions.
    if (auto race = object()->get<AgentRaceManager>()) race->SortTheRacingAgents();
}
