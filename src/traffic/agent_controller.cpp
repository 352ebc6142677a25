/*
 * Works out where a car that drives itself should steer. In each step the way to the target is
 * mixed with what the sensors meet and with the pushes from other agents, and the result is left
 * in steerVector. The agents know each other through one shared list, which they enter when
 * enabled and leave when disabled. Velocity and sensing radius are renewed before any steering is
 * computed, because all the rules about neighbours read them. Provoke swaps the target for a
 * while, and CalmDown gives the old one back.
 */
#include "traffic/agent_controller.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<AgentController> type("AgentController", [](Fields<AgentController>& it) {
    it.field("target", &AgentController::target);
    it.field("sensors", &AgentController::sensors);
    it.field("whatIsaWall", &AgentController::whatIsaWall);
    it.field("useSensorsOn", &AgentController::useSensorsOn);
    it.field("isPolice", &AgentController::isPolice);
    it.field("policing", &AgentController::policing);
    // The delayed call finds the method by this name, so it must match the one in Provoke.
    it.handler("CalmDown", &AgentController::CalmDown);
});

// Plain pointers that own nothing: an agent must leave through onDisable before it is destroyed,
// or the others would read a dead one.
static std::vector<AgentController*> everybody;

void AgentController::onEnable() {
    constexpr float pullsAway = 3;                     // seconds in which nobody who still stands is stuck
    everybody.push_back(this);
    reverseControl.reversing = false;
    // Starting at -3, the count needs three seconds more than usual to reach the limit. Once the
    // car moves, the count goes to 0 and the grace is over.
    reverseControl.reverseTimeOutCounter = -pullsAway;
    lastPosition_ = object()->position();
    // An empty mask counts as not set and gets this default; one that was filled in stays.
    if (!useSensorsOn) useSensorsOn = QueryLayers & ~layerMask({"Ground", "Road", "Plants", "AICollisionIgnored", "Goods", "Tiny"});
    if (!whatIsaWall) whatIsaWall = layerMask({"Building", "Fence", "Room", "Tree", "Default"});
}

void AgentController::onDisable() {
    std::erase(everybody, this);
    // Also cancels the waiting call, so no provocation outlasts the agent's being switched off.
    CalmDown();
}

void AgentController::Provoke(Ref<Object> who) {
    constexpr float angry = 6;                         // seconds
    // The present target provoking again returns here too, so it does not prolong the anger.
    if (!target || target == who || (isPolice && !policing)) return;   // a patrol car that drives along in a race lets the racers be
    // Only the first provoker stores the old target. Chasing A, then provoked by B and by C, the
    // agent still returns to A, six seconds after C.
    if (!provoker_) before_ = target;
    target = provoker_ = who;
    cancel("CalmDown");
    later("CalmDown", angry);
}

void AgentController::CalmDown() {
    // If somebody has set another target meanwhile, that one stays; only the provoker is replaced.
    cancel("CalmDown");
    if (provoker_ && target == provoker_) target = before_;
    provoker_ = before_ = {};
}

/// Police only minds police: it has no time for others.
bool AgentController::Minds(const AgentController& other) const { return &other != this && (!isPolice || other.isPolice); }

void AgentController::onStep() {
    Vec3 at = object()->position();
    if (!target) {
        // Kept up to date without a target as well, or the first step with one would take the
        // whole way since then for a single step's speed.
        lastPosition_ = at;
        return;
    }
    sensingRadius_ = strengths.seperationDistance *
                     (reverseControl.reversing ? reverseControl.reversingSensorMultiplier : limitersAndInfluencers.velocitySensorMultiplier);
    if (Time::step() > 0) velocity = (at - lastPosition_) / Time::step();      // while the game stands still the last one counts
    lastPosition_ = at;
    Vec3 seek = normalised(by.value_or(target->position()) - at) * weights.pathFollowing;
    steerVector = (seek + ComputeSteering(seek)) * limitersAndInfluencers.avoidForce;
}

// ---- What its sensors meet ----

AgentController::Sighting AgentController::Look(const Object& sensor, float far) const {
    RayHit hit;
    if (!Physics::ray(sensor.position(), sensor.forward(), &hit, far, useSensorsOn, Triggers::Ignore, object())) return {};
    auto& limits = limitersAndInfluencers;
    Vec3  its = hit.body ? hit.body->velocity() : Vec3{};
    // The product of the offset and the difference in speed is positive while the distance grows.
    // At 0 with speed 10, behind a car at 10 with speed 15: -10 times -5 is 50, so it parts.
    float parts = hit.body ? dot(object()->position() - hit.object->position(), velocity - its) : 0;       // above 0 it drives away
    if (parts > 0 && hit.distance <= limits.maximumDistanceForPursuit)
        return {Pursuit, normalised(its) * (strengths.pursuitAhead + length(its))};
    bool wall = whatIsaWall & 1u << hit.collider->object()->layer();
    if (wall && hit.distance <= limits.maximumContainmentDistance) return {Wall, hit.normal * strengths.containmentAhead};
    // Standing agents are no obstacles here; the rules for neighbours deal with them.
    bool stands = parts <= 0 && its == Vec3{} && !hit.collider->object()->inParents<AgentController>();
    // A wall too far off for containment yields nothing, and is not tried as an obstacle either.
    if (wall || !stands || hit.distance > limits.maximumObstacleAvoidenceDistance) return {};
    Vec3 middle = hit.collider->bounds().middle();
    // Points from the middle of the thing towards the spot that was hit: with the middle at x 5
    // and the hit at x 4 it pushes by -1. The height is taken from the car, not from the hit.
    return {Obstacle, {hit.point.x - middle.x, object()->position().y - middle.y, hit.point.z - middle.z}};
}

/// The graver a thing and the nearer to straight ahead, the more it counts. Other agents come on top.
Vec3 AgentController::ComputeSteering(Vec3 seek) {
    Vec3     ahead = object()->forward(), steer = normalised(ahead + seek);
    Sighting best;
    float    bestAngle = 360;
    float    reaction = reverseControl.reversing ? reverseControl.reversingSensorMultiplier : limitersAndInfluencers.velocitySensorMultiplier;
    for (auto& sensor : sensors) {
        if (!sensor) continue;
        // The rays grow with speed: a detection length of 5, a speed of 10 and a factor of .5 make
        // 10, times the sensor's own scale.
        auto  sighting = Look(*sensor, (limitersAndInfluencers.detectionLength + length(velocity) * reaction) * sensor->scale().z);
        float angle = angleBetween(ahead, sensor->forward());
        // A later sighting takes over only if its category is no lower and its sensor points
        // closer to straight ahead.
        if (sighting.category == Nothing || sighting.category < best.category || angle >= bestAngle) continue;
        best = sighting;
        bestAngle = angle;
        steer = best.push + ahead;
    }
    // Only the direction is left after normalising, so the length of a push decides how far it
    // turns the car from straight ahead, and the weight how much that counts.
    if (best.category != Nothing)
        steer = normalised(steer) * (best.category == Pursuit ? weights.pursuit : best.category == Obstacle ? weights.avoidObstacle : weights.containment);
    sensorHit_ = best.category != Nothing;
    Vec3 apart = normalised(ComputeSeparation()) * weights.seperation;
    // Meetings to come and queuing matter only while nobody is too close already, or while the
    // pushes cancel each other out.
    if (apart == Vec3{}) {
        apart = normalised(ComputeUnalignedAvoidance()) * weights.unallignedCollisionAvoidence;
        if (IsNeighbourAhead()) apart += -ahead * weights.queuing;
    }
    NoticeBeingStuck();
    return steer + apart;
}

// ---- Other agents ----

Vec3 AgentController::ComputeSeparation() const {
    Vec3 sum;
    for (auto* other : everybody) {
        Vec3 away = object()->position() - other->object()->position();
        // Each neighbour in range adds a push of the same length, however near it is.
        if (Minds(*other) && length(away) <= sensingRadius_ + other->Reach()) sum += normalised(away);
    }
    return sum;
}

/// Those whom it will meet first, as both drive now: it goes out of their way to the side.
Vec3 AgentController::ComputeUnalignedAvoidance() const {
    constexpr float alike = .707f;
    const AgentController* threat = nullptr;
    float soonest = strengths.unalignedAvoidenceAhead;
    Vec3  at = object()->position(), right = object()->right(), there;
    for (auto* other : everybody) {
        if (!Minds(*other)) continue;
        Vec3  closing = other->velocity - velocity, away = at - other->object()->position();
        // The time until both are closest. Driving at 10 towards one that stands 20 ahead: 20
        // along the closing line, divided by 10, gives 2 seconds. Equal velocities give 0, so the
        // present distance decides.
        float pace = length(closing), when = pace > 0 ? dot(closing / pace, away) / pace : 0;
        Vec3  itsPlace = other->object()->position() + other->velocity * when;
        // A negative time means they are parting already. As soonest shrinks with each find, the
        // earliest meeting is left at the end.
        if (when < 0 || when >= soonest || distance(at + velocity * when, itsPlace) >= sensingRadius_ + other->Reach()) continue;
        threat = other;
        soonest = when;
        there = itsPlace;
    }
    if (!threat) return {};
    // Oncoming agents are passed away from the meeting point, those going the same way from where
    // they are now. When paths cross, it moves against the other's sideways motion; a faster one
    // with the higher id keeps its line if the other is moving.
    float same = dot(object()->forward(), threat->object()->forward()), side = 0;
    if (same < -alike) side = dot(there - at, right) > 0 ? -1.f : 1.f;
    else if (same > alike) side = dot(threat->object()->position() - at, right) > 0 ? -1.f : 1.f;
    else if (length(velocity) <= length(threat->velocity) || threat->velocity == Vec3{} || object()->id() < threat->object()->id())
        side = dot(right, threat->velocity) > 0 ? -1.f : 1.f;
    return right * (side * (strengths.seperationDistance + threat->Reach()));
}

bool AgentController::IsNeighbourAhead() const {
    Vec3 ahead = object()->position() + velocity * strengths.queuingAhead;
    return std::ranges::any_of(everybody, [&](auto* other) {
        return Minds(*other) && distance(other->object()->position(), ahead) <= other->Reach() + sensingRadius_;
    });
}

/// Whoever stands before something backs up for a moment, then tries again.
void AgentController::NoticeBeingStuck() {
    auto& back = reverseControl;
    somethingDetected = sensorHit_;
    bool stands = length(velocity) <= back.minVelocityForReverseTimeOut && back.canReverse;
    // Forwards the time counts only while the car stands, backwards it always counts. With a limit
    // of 2 seconds, standing for 2 starts the reversing, and 2 more end it.
    if (back.reversing ? back.reverseTimeOutCounter < back.reverseTimeOutIn : stands) back.reverseTimeOutCounter += Time::step();
    else back.reverseTimeOutCounter = 0;
    if (back.reverseTimeOutCounter < back.reverseTimeOutIn) return;
    back.reverseTimeOutCounter = 0;
    back.reversing = !back.reversing;
}
