/*
 * Sends a patrol car after its target. While it is enabled FindWay runs again and again and picks
 * one of three ways: along the streets while the target is far or hidden, closing in once it is in
 * sight, or waiting while an officer follows on foot. By car it first resets by, rams, keepsOff
 * and maxSpeed, through which the chosen way then steers. The route and its progress are
 * remembered between runs, and officer_ tells whether somebody is out. SirenAnimator flashes the
 * lamps, and makePatrolCar puts the whole car together.
 */
#include "traffic/agent_police.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/police_manager.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

static const Register<AgentPolice> type("AgentPolice", [](Fields<AgentPolice>& it) {
    it.field("patrolSpeed", &AgentPolice::patrolSpeed);
    // repeat and cancel use this same string, so the names have to match.
    it.handler("FindWay", &AgentPolice::FindWay);
});
static const Register<SirenAnimator> flicker("SirenAnimator", [](Fields<SirenAnimator>& it) {
    it.field("myPoliceAgent", &SirenAnimator::myPoliceAgent);
    it.field("myFlares", &SirenAnimator::myFlares);
    it.field("sirenFrequency", &SirenAnimator::sirenFrequency);
    it.field("maxBrightness", &SirenAnimator::maxBrightness);
});

void AgentPolice::onWake() {
    agent_ = object()->get<AgentController>();
    if (agent_) agent_->isPolice = true;
    if (auto driver = object()->get<AICarDriver>()) driver->maxSpeed = patrolSpeed;
}

void AgentPolice::onEnable() {
    // Time spent disabled must not count as being stuck in GoRoundUnseen.
    marked_ = Time::now();
    // GetOutWhere adds the same .2 seconds for each run; change both together.
    repeat("FindWay", 0, .2f);
}
void AgentPolice::onDisable() {
    way_.clear();
    // An officer who is out is merely forgotten here, not destroyed.
    officer_ = {};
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

/// From beside the way along it.
AgentPolice::Ahead AgentPolice::PointAhead(float metres) const {
    // Needs a way that is not empty. It first finds the nearest foot on the way, measured without
    // height, then walks on from there.
    Vec3   at = object()->position(), foot = way_[0];
    size_t next = 0;
    float  astray = distance(flat(at), flat(foot));
    for (size_t i = 0; i + 1 < way_.size(); i++) {
        Vec3  piece = way_[i + 1] - way_[i], here = way_[i] + piece * clamp01(dot(at - way_[i], piece) / std::max(dot(piece, piece), .01f));
        float far = distance(flat(at), flat(here));
        if (far > astray) continue;
        astray = far;
        foot = here;
        next = i + 1;
    }
    // What is left includes the gap between the car and the way, so coming back to the way counts
    // as progress too.
    float left = astray + distance(foot, way_[std::min(next, way_.size() - 1)]);
    for (size_t i = next; i + 1 < way_.size(); i++) left += distance(way_[i], way_[i + 1]);
    for (; next < way_.size(); next++) {
        float piece = distance(foot, way_[next]);
        // With 10 metres to go and pieces of 4 and 12, 6 remain after the first, and the point
        // lies halfway along the second.
        if (piece >= metres) return {lerp(foot, way_[next], metres / piece), astray, left};
        metres -= piece;
        foot = way_[next];
    }
    // The way is shorter than asked, so its last point has to do.
    return {foot, astray, left};
}

/// By the streets as long as houses stand between them, then straight on.
void AgentPolice::FindWay() {
    constexpr float near = 30, level = 2, gap = 6;
    auto driver = object()->get<AICarDriver>();
    if (!agent_ || !agent_->policing || !agent_->target || !driver) return;
    if (officer_) return FollowOnFoot();
    // Everything a former run asked of the driver is taken back, so the branches below set just
    // what differs.
    agent_->by.reset();
    driver->rams = {};
    driver->keepsOff = gap;
    driver->maxSpeed = patrolSpeed;
    Vec3 at = object()->position(), to = agent_->target->position();
    // In sight means nearer than 30 metres, on about the same level and with no building or fence
    // between. The ray starts above the ground and ends two metres short of the target's distance.
    bool sees = distance(at, to) < near && std::abs(to.y - at.y) < level && !Physics::ray(at + Up, normalised(to - at), nullptr, distance(at, to) - 2, layerMask({"Building", "Fence"}));
    if (!sees && StreetAITrafficManager::Instance) return TakeStreets(*driver, to);
    way_.clear();
    CloseIn(*driver);
}

/// It keeps to a way once chosen, and is slow round corners. Where no street leads its officer goes on from the nearest.
void AgentPolice::TakeStreets(AICarDriver& driver, Vec3 to) {
    constexpr float moved = 25, lost = 12, patience = 4;               // metres, metres, seconds
    constexpr float soon = .7f, least = 7, beyond = 14, end = 9, walk = 60;            // seconds, metres
    constexpr float sharp = 25, cornerSpeed = 28;                      // degrees, km/h
    Vec3 at = object()->position();
    // The patience keeps it from choosing anew at each run while it is still finding its way onto
    // a fresh route.
    bool strays = !way_.empty() && Time::now() - chosen_ > patience && PointAhead(0).astray > lost;
    bool elsewhere = way_.empty() || distance(wayTo_, to) > moved;
    if (elsewhere || strays) {
        // Only a new destination, or having had no way, wipes out the progress. A route renewed
        // because the car strayed must still beat the old mark to count.
        if (elsewhere) left_ = std::numeric_limits<float>::max();
        way_ = StreetAITrafficManager::Instance->WayBetween(at, object()->forward(), to);
        wayTo_ = to;
        chosen_ = Time::now();
    }
    // An empty way counts as elsewhere, so the next run asks again.
    if (way_.empty()) return;
    // At 20 metres a second it aims 14 metres along the way; below 10 it stays at 7.
    float ahead = std::max(length(agent_->velocity) * soon, least);
    Vec3  by = PointAhead(ahead).at;
    agent_->by = by;
    // Compares the direction to the aim with that of the 14 metres after it, so it slows before
    // the corner and not in it.
    if (angleBetween(flat(by - at), flat(PointAhead(ahead + beyond).at - by)) > sharp) driver.maxSpeed = cornerSpeed;
    bool ends = distance(flat(at), flat(way_.back())) < end;
    // A metre more than the present distance: the car is already closer than it is told to keep.
    if (ends) driver.keepsOff = distance(at, to) + 1;
    // Called even when the answer is no, because that sets the waiting time back to zero.
    GetOutWhere(ends && distance(at, to) < walk);
    if (!ends) GoRoundUnseen();
}

/// A child plays in the street, a bicycle has got under its wheels, or it turns to and fro in a yard: where nobody looks it is past that.
void AgentPolice::GoRoundUnseen() {
    constexpr float moves = 4, patience = 6, room = 1, far = 80;       // metres, seconds, metres
    // Progress has to beat the best so far by more than 4 metres: after 100, 97 does not count and
    // 95 does. Driving to and fro thus does not restart the clock.
    if (float left = PointAhead(0).left; left < left_ - moves) {
        left_ = left;
        marked_ = Time::now();
    }
    auto eyes = object()->inChildren<IsRendered>(true);
    // It counts as seen only if it is rendered and within 80 metres of its target.
    bool seen = eyes && eyes->isRendered && distance(object()->position(), agent_->target->position()) < far;
    if (Time::now() - marked_ < patience || seen) return;
    for (float further : {10.f, 16.f, 22.f}) {
        Vec3 to = PointAhead(further).at, way = flat(PointAhead(further + 4).at - to);
        std::array<Ref<Collider>, 1> there;
        // Tests a ball of one metre whose lowest point is .3 above the way, so that the ground
        // itself is not in the way. Near the end of the way there is no direction left to face,
        // and the spot is passed over.
        if (length(way) < room || Physics::overlap(to + Up * (room + .3f), room, there)) continue;
        return object()->setPose(to + Up * .1f, Quat::looking(way));
    }
}

// ---- Beside whom it is after ----

/// From ahead it bars the way, from behind it nudges, as long as that does no real harm.
void AgentPolice::CloseIn(AICarDriver& driver) {
    constexpr float still = 1, reach = 13, bars = 14;  // metres a second; metres
    constexpr float sound = .4f;                       // of a car's strength
    auto& target = *agent_->target;
    // Returning here leaves what FindWay has set: six metres off and nobody to ram. No officer
    // gets out either.
    if (FairPlay::isSmallChild(target)) return;
    GetOutWhere(distance(object()->position(), target.position()) < reach);
    if (officer_) return;
    auto drive = target.get<DriveOmbraVehicle>();
    auto car = drive && drive->IsActive() ? drive->m_VehicleController : nullptr;
    // A target on foot or in a standing car is not barred or nudged; the distance of six metres
    // stays.
    if (!car || std::abs(car->speed) < still) return;
    // Nudging needs more than .4 of full strength, so at 40 of 100 it stops. A car without Health
    // is not nudged at all.
    auto health = car->object()->get<Health>();
    // The sign of the speed turns the test round for a car in reverse: behind its boot is then in
    // front of it.
    bool inFront = dot(car->object()->forward(), object()->position() - target.position()) * car->speed > 0;
    if (inFront) driver.keepsOff = bars;
    else if (health && health->m_CurrentHealth > health->m_MaxHealth * sound) {
        driver.keepsOff = 0;
        driver.rams = car->object();
    }
}

void AgentPolice::GetOutWhere(bool near) {
    constexpr float every = .2f, patience = 2, still = 1;              // seconds; metres a second
    // Adds up the time spent near and standing; a single run in which either fails starts it
    // again. It takes about ten runs to pass two seconds.
    beside_ = near && length(agent_->velocity) < still ? beside_ + every : 0;
    if (beside_ <= patience) return;
    beside_ = 0;
    comesBack_ = false;
    // How far the officer has to walk from the car, the measure by which FollowOnFoot judges that
    // the target has got away.
    walked_ = distance(object()->position(), agent_->target->position());
    // Without a manager, or if nobody is let out, the car goes on as before and the waiting starts
    // over.
    officer_ = PoliceManager::Instance ? PoliceManager::Instance->LetOut(*object()) : Ref<Object>();
    if (officer_) letAgentDrive(*object(), false);
}

/// Whoever drives off is followed by car again.
void AgentPolice::FollowOnFoot() {
    constexpr float lost = 9, door = 4;                // metres
    if (knockedOut(officer_)) return void(officer_ = {});     // and the car stays where it is
    Vec3 at = officer_->position(), to = agent_->target->position();
    // Measured from the officer: if the walk was 10 metres, the chase on foot is given up at 19.
    if (distance(at, to) < walked_ + lost) return;
    // The exchange makes the recall happen once, though this runs again until the officer reaches
    // the door.
    if (!std::exchange(comesBack_, true)) PoliceManager::Instance->Recall(*officer_, object());
    if (distance(at, object()->position()) < door) GetIn();
}

void AgentPolice::GetIn() {
    // Clearing officer_ first lets the next FindWay choose a way by car again, also when the
    // officer has to stay outside.
    auto officer = std::exchange(officer_, {});
    if (object()->get<VehicleController>()->driver()) return;          // somebody has taken it meanwhile
    // Taken off the list before being destroyed, so that no dead entry stays in it.
    PoliceManager::Instance->reinforcements.remove(officer);
    officer->destroy();
    letAgentDrive(*object(), true);
}

void SirenAnimator::onStep() {
    bool policing = myPoliceAgent && myPoliceAgent->AreWePolicing();
    for (size_t i = 0; i < myFlares.size(); i++) {
        if (!myFlares[i]) continue;
        // The index shifts each lamp's wave in time, so they do not flash together. The negative
        // half is cut off below, which leaves a lamp dark half the time.
        float wave = std::sin((static_cast<float>(Time::now()) + static_cast<float>(i)) * sirenFrequency);
        myFlares[i]->intensity = policing ? std::max(wave, 0.f) * maxBrightness : 0;
    }
}

/// Two red lamps over the roof.
static void addFlares(Object& car) {
    auto siren = car.add<SirenAnimator>();
    siren->myPoliceAgent = car.get<AgentPolice>();
    siren->maxBrightness = 2;
    for (float side : {-.5f, .5f}) {
        auto lamp = makeObject("Flare", &car)->add<Light>();
        lamp->object()->setLocalPosition({side, 2, 0});
        lamp->colour = {1, .2f, .15f, 1};
        lamp->range = 12;
        siren->myFlares.push_back(lamp);
    }
}

Ref<Object> makePatrolCar(const std::string& name, Ref<Object> folder) {
    auto car = makeAgentCar("Car/Car_Fast_PatoCar", name, 217, folder);
    if (!car) return {};
    if (auto driver = car->findBelow("Driver")) driver->setName("Police officer");
    // Has to be there before addFlares, which looks it up for the siren.
    car->add<AgentPolice>();
    addFlares(*car);
    // Without this FindWay returns at once. It also needs a target, which is left to the caller.
    car->get<AgentController>()->policing = true;
    return car;
}
