#include "platform/navigation/parts.hpp"
#include "platform/stillness.hpp"
#include "platform/world.hpp"

#include <deque>

// Agents walk along their ways. Ways are looked for a little in each step, so that a whole school may set out at once.

using namespace navigation;

static const Register<NavAgent> type("NavAgent", [](Fields<NavAgent>& it) {
    it.field("Speed", &NavAgent::Speed);
    it.field("Acceleration", &NavAgent::Acceleration);
    it.field("TurnSpeed", &NavAgent::TurnSpeed);
    it.field("StoppingDistance", &NavAgent::StoppingDistance);
    it.field("Radius", &NavAgent::Radius);
    it.field("BaseOffset", &NavAgent::BaseOffset);
    it.field("UpdatesPosition", &NavAgent::UpdatesPosition);
    it.field("UpdatesRotation", &NavAgent::UpdatesRotation);
    it.field("AutoBraking", &NavAgent::AutoBraking);
    it.field("AvoidsOthers", &NavAgent::AvoidsOthers);
});

constexpr Vec3 OwnReach{1, 2, 1}, GoalReach{3, 4, 3};   // metres: how far off the mesh one may stand, and a goal may lie
constexpr int  LooksInAStep = 2000;                     // polygons; together well under a millisecond

static std::vector<NavAgent*>    agents;
static std::deque<Ref<NavAgent>> asking;                // the first one's way is being looked for

struct navigation::Walker {
    static void look();
    static void takeWay(NavAgent& agent, const dtPolyRef* way, int length, const Foothold& from, const Foothold& to);
    static void findGround(NavAgent& agent);
    static void walk(NavAgent& agent, float seconds);
    static bool offTheWay(const NavAgent& agent);
    static bool passes(const NavAgent& agent, float seconds);
    static Vec3 steer(NavAgent& agent, float seconds);
    static Vec3 avoid(const NavAgent& agent, Vec3 velocity);
    static void step(NavAgent& agent, Vec3 to);
};

void NavAgent::onEnable() {
    place_ = static_cast<int>(agents.size());
    agents.push_back(this);
    placed_ = object()->position();
    next_ = placed_ - Up * BaseOffset;
    velocity_ = desired_ = {};
    Walker::findGround(*this);
}

void NavAgent::onDisable() {
    resetPath();
    agents.back()->place_ = place_;
    std::swap(agents[static_cast<size_t>(place_)], agents.back());
    agents.pop_back();
    place_ = -1;
}

// ---- Where to ----

bool NavAgent::setDestination(Vec3 goal) {
    if (place_ < 0 || !polygon_ || !footholdNear(goal, GoalReach)) {
        resetPath();
        state_ = PathState::Invalid;
        return false;
    }
    goal_ = goal;
    if (!pending_) asking.push_back(this);
    pending_ = true;
    return true;
}

void NavAgent::resetPath() {
    corners_.clear();
    rest_.clear();
    pending_ = false;
    desired_ = {};
    state_ = polygon_ ? PathState::Complete : PathState::Invalid;
}

float NavAgent::remainingDistance() const {
    if (corners_.empty()) return pending_ ? distance(next_, goal_) : 0;
    return distance(next_, corners_[0]) + rest_[0];
}

Vec3 NavAgent::steeringTarget() const { return corners_.empty() ? next_ : corners_[0]; }

void NavAgent::setNextPosition(Vec3 position) {
    if (place_ < 0 || !std::isfinite(dot(position, position))) return;
    if (polygon_ && distance(position, next_) < 1) return Walker::step(*this, position);
    next_ = position;
    Walker::findGround(*this);
    if (hasPath() && !pending_) setDestination(goal_);
}

bool NavAgent::warp(Vec3 position) {
    Foothold hold = footholdNear(position, OwnReach);
    if (!hold || place_ < 0) return false;
    polygon_ = hold.polygon;
    next_ = hold.at;
    velocity_ = {};
    resetPath();
    object()->setPosition(next_ + Up * BaseOffset);
    placed_ = object()->position();
    return true;
}

// ---- Looking for ways ----

static dtNavMeshQuery& finder() {              // its search goes on over several steps
    static dtNavMeshQuery& one = [] () -> dtNavMeshQuery& {
        auto* made = dtAllocNavMeshQuery();
        made->init(&mesh(), 16384);
        return *made;
    }();
    return one;
}

void Walker::look() {
    static Ref<NavAgent> current;
    static Foothold      from, to;
    static Vec3          goal;
    static int           seen = 0;
    for (int left = LooksInAStep; left > 0 && !asking.empty();) {
        NavAgent* agent = asking.front().get();
        if (!agent || !agent->pending_) {
            asking.pop_front();
            continue;
        }
        if (current != agent || goal != agent->goal_ || seen != changes()) {
            current = agent;
            goal = agent->goal_;
            seen = changes();
            if (agent->seen_ != seen) findGround(*agent);
            from = {agent->polygon_, agent->next_};
            to = footholdNear(goal, GoalReach);
            if (!from || !to || dtStatusFailed(finder().initSlicedFindPath(from.polygon, to.polygon, &from.at.x, &to.at.x, &filter(), 0))) {
                agent->resetPath();
                agent->state_ = PathState::Invalid;
                continue;
            }
        }
        int done = 0;
        if (dtStatusInProgress(finder().updateSlicedFindPath(left, &done))) return;
        left -= done + 20;
        std::array<dtPolyRef, MostPolygons> way;
        int length = 0;
        finder().finalizeSlicedFindPath(way.data(), &length, MostPolygons);
        takeWay(*agent, way.data(), length, from, to);
        current = nullptr;
        asking.pop_front();
    }
}

void Walker::takeWay(NavAgent& agent, const dtPolyRef* way, int length, const Foothold& from, const Foothold& to) {
    agent.pending_ = false;
    agent.state_ = cornersOf(way, length, from, to, agent.corners_);
    if (agent.corners_.size() > 1) agent.corners_.erase(agent.corners_.begin());   // it stands on the first
    agent.rest_.assign(agent.corners_.size(), 0);
    for (size_t i = agent.corners_.size(); i-- > 1;) agent.rest_[i - 1] = agent.rest_[i] + distance(agent.corners_[i - 1], agent.corners_[i]);
}

// ---- Walking ----

void Walker::findGround(NavAgent& agent) {
    agent.seen_ = changes();
    Foothold hold = footholdNear(agent.next_, OwnReach);
    if (!agent.polygon_ != !hold) agent.state_ = hold ? PathState::Complete : PathState::Invalid;
    agent.polygon_ = hold.polygon;
    if (hold) agent.next_ = hold.at;
}

/// Where four squares of the mesh meet, the answer may lie metres away: then the ground is looked up where the step ends.
void Walker::step(NavAgent& agent, Vec3 to) {
    constexpr float slack = .1f;
    dtPolyRef passed[16];
    int       count = 0;
    Vec3      at;
    if (dtStatusFailed(query().moveAlongSurface(agent.polygon_, &agent.next_.x, &to.x, &filter(), &at.x, passed, &count, 16)) || !count) return;
    if (length(flat(at - agent.next_)) > length(flat(to - agent.next_)) + slack) {
        Foothold hold = footholdNear(to, OwnReach);
        if (!hold || length(flat(hold.at - to)) > slack) return;
        agent.polygon_ = hold.polygon;
        agent.next_ = hold.at;
        return;
    }
    agent.polygon_ = passed[count - 1];
    agent.next_ = at;
    query().getPolyHeight(agent.polygon_, &at.x, &agent.next_.y);
}

// A corner is passed once the next one is in sight: not all who come by can stand on the same spot. Who is carried along the
// mesh comes right up to it, or it would be caught on the edge behind.
bool Walker::passes(const NavAgent& agent, float seconds) {
    constexpr float near = .7f, there = .01f, about = .1f;
    float away = length(flat(agent.corners_[0] - agent.next_)), free = 0;
    if (away < (agent.UpdatesPosition ? there : std::max(about, agent.Speed * seconds))) return true;
    if (away > near) return false;
    query().raycast(agent.polygon_, &agent.next_.x, &agent.corners_[1].x, &filter(), &free, nullptr, nullptr, nullptr, 0);
    return free >= 1;
}

// Straight to the next corner, and slower before the goal.
Vec3 Walker::steer(NavAgent& agent, float seconds) {
    auto& corners = agent.corners_;
    if (agent.stopped_ || corners.empty()) return {};
    while (corners.size() > 1 && passes(agent, seconds)) {
        corners.erase(corners.begin());
        agent.rest_.erase(agent.rest_.begin());
    }
    float left = agent.remainingDistance() - agent.StoppingDistance;
    if (left < .05f) {
        if (agent.StoppingDistance < .05f) agent.resetPath();
        return {};
    }
    float speed = agent.AutoBraking ? std::min(agent.Speed, std::sqrt(2 * agent.Acceleration * left) + .1f) : agent.Speed;
    return normalised(flat(corners[0] - agent.next_)) * std::min(speed, left / seconds);
}

// Pushed behind a corner, it needs another way. Each looks up twice a second.
bool Walker::offTheWay(const NavAgent& agent) {
    if ((World::physicsSteps() + agent.place_) % 25) return false;
    float share = 1, far = length(flat(agent.corners_[0] - agent.next_));
    query().raycast(agent.polygon_, &agent.next_.x, &agent.corners_[0].x, &filter(), &share, nullptr, nullptr, nullptr, 0);
    return far * (1 - share) > .5f && share < 1;
}

void Walker::walk(NavAgent& agent, float seconds) {
    Object& object = *agent.object();
    if (agent.UpdatesPosition && object.position() != agent.placed_) {
        agent.placed_ = object.position();
        agent.setNextPosition(agent.placed_ - Up * agent.BaseOffset);
    }
    bool ground = agent.seen_ == changes();
    if (!ground) findGround(agent);
    if (agent.hasPath() && !agent.pending_ && (!ground || offTheWay(agent))) agent.setDestination(agent.goal_);
    if (!agent.polygon_) return;
    agent.desired_ = steer(agent, seconds);
    if (agent.AvoidsOthers && agent.desired_ != Vec3{}) agent.desired_ = avoid(agent, agent.desired_);
    float speed = moveTowards(length(agent.velocity_), length(agent.desired_), agent.Acceleration * seconds);
    agent.velocity_ = normalised(agent.desired_ == Vec3{} ? agent.velocity_ : agent.desired_) * speed;
    if (speed == 0) return;
    Vec3 by = agent.velocity_ * seconds;
    if (agent.corners_.size() > 1) by *= std::min(1.f, length(flat(agent.corners_[0] - agent.next_)) / length(by));
    step(agent, agent.next_ + by);

    Vec3 ahead = object.forward();
    float yaw = degrees(std::atan2(ahead.x, ahead.z)), wanted = degrees(std::atan2(agent.velocity_.x, agent.velocity_.z));
    Quat turn = agent.UpdatesRotation ? Quat::angles(0, moveTowardsAngle(yaw, wanted, agent.TurnSpeed * seconds), 0) : object.rotation();
    if (agent.UpdatesPosition) object.setPose(agent.next_ + Up * agent.BaseOffset, turn);
    else if (agent.UpdatesRotation) object.setRotation(turn);
    agent.placed_ = object.position();
}

// ---- Around each other ----

struct Neighbour {
    Vec3            at;
    float           radius;
    const NavAgent* agent;                     // none for an obstacle
};
static std::vector<Neighbour> crowd;           // by x, so that only a narrow strip is looked through
static float                  widest = 0;

static void gatherCrowd() {
    crowd.clear();
    for (NavAgent* agent : agents) crowd.push_back({agent->nextPosition(), agent->Radius, agent});
    for (auto& block : obstacles()) crowd.push_back({block.at, std::max(block.half.x, block.half.z), nullptr});
    std::sort(crowd.begin(), crowd.end(), [](auto& a, auto& b) { return std::tie(a.at.x, a.at.z) < std::tie(b.at.x, b.at.z); });
    widest = 0;
    for (auto& one : crowd) widest = std::max(widest, one.radius);
}

// Everyone passes to the right of whoever comes towards them.
Vec3 Walker::avoid(const NavAgent& agent, Vec3 velocity) {
    constexpr float Care = .6f;                // metres beyond touching
    float reach = agent.Radius + widest + Care, speed = length(velocity);
    Vec3  ahead = velocity / speed, aside;
    auto  one = std::lower_bound(crowd.begin(), crowd.end(), agent.next_.x - reach, [](auto& a, float x) { return a.at.x < x; });
    for (; one != crowd.end() && one->at.x < agent.next_.x + reach; ++one) {
        Vec3  way = flat(one->at - agent.next_);
        float far = length(way), near = agent.Radius + one->radius + Care;
        if (one->agent == &agent || far >= near || std::abs(one->at.y - agent.next_.y) > 2 || dot(way, ahead) < 0) continue;
        Vec3 right = cross(Up, ahead);
        aside += right * ((dot(way, right) > far * .1f ? -1.f : 1.f) * (near - far) / (near - agent.Radius - one->radius));
    }
    return aside == Vec3{} ? velocity : normalised(ahead + aside) * speed;
}

/// Whoever is carried right through everybody else is out of sight: they take one long stride in place of four, not all in
/// the same step. A school on its way would else cost as much unseen as seen.
static int stridesOf(const NavAgent& agent) {
    constexpr int unseen = 4;
    if (!agent.UpdatesPosition || agent.AvoidsOthers) return 1;
    return (World::physicsSteps() + static_cast<int>(agent.object()->id())) % unseen ? 0 : unseen;
}

static void stepAll(float seconds) {
    if (agents.empty()) return;
    Walker::look();
    gatherCrowd();
    for (size_t i = 0; i < agents.size(); i++)
        if (int strides = stridesOf(*agents[i]); strides && !isStill(*agents[i]->object())) Walker::walk(*agents[i], seconds * static_cast<float>(strides));
}
static const bool joined = (World::join(World::Stage::BeforePhysics, stepAll), true);
