#include "events/timed_events.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<RidingClubManager, TimedEvent> type("RidingClubManager", [](Fields<RidingClubManager>& it) {
    it.field("Round", &RidingClubManager::Round);
});

void RidingClubManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

void RidingClubManager::onStart() {
    way_ = makeObject("Way", object())->add<PathMover>();
    way_->Points = Round;
    way_->Closed = true;
    way_->Playing = false;
}

/// The club's riders go round the paddock, as far apart as it allows; the player rides where she likes.
void RidingClubManager::onPhysicsStep() {
    constexpr float speed = 1.4f;                      // metres a second
    travelled_ = std::fmod(travelled_ + speed * Time::physicsStep(), std::max(way_->length(), 1.f));
    at_.resize(Guests.size());
    for (size_t i = 0; i < Guests.size(); i++) {
        auto  saddle = Guests[i] ? Guests[i]->get<RideableObject>() : nullptr;
        auto  rider = saddle && saddle->isRiding ? Guests[i]->inChildren<Ride>() : nullptr;
        float place = way_->length() * static_cast<float>(i) / static_cast<float>(Guests.size());
        if (rider && rider->object()->tag() != "Player") lead(*Guests[i], *rider->object(), at_[i], way_->pointAt(std::fmod(travelled_ + place, way_->length())));
        else if (Guests[i]) at_[i] = Guests[i]->position();
    }
}

/// After its place on the round, which is a step ahead, and only where it looks: it turns before it goes.
void RidingClubManager::lead(Object& horse, Object& rider, Vec3& at, Vec3 to) {
    constexpr float pace = .4f, fastest = 2, turns = 3, ahead = 1, near = .3f;
    float step = Time::physicsStep();
    Vec3  way = flat(to - at);
    Quat  turn = length(way) > near ? slerp(horse.rotation(), Quat::looking(way), clamp01(turns * step)) : horse.rotation();
    Vec3  looks = turn * Forward;
    float goes = std::clamp(length(way) - ahead, 0.f, fastest * step) * clamp01(dot(looks, normalised(way)));
    at += flat(looks) * goes;
    rider.get<RigidbodyCharacterController>()->Move(0, goes > 0 ? pace : 0, turn);
    horse.setPose({at.x, horse.position().y, at.z}, turn);
}

static bool isRidden(const Object& horse) {
    auto saddle = horse.get<RideableObject>();
    return saddle && saddle->isRiding;
}

/// The club has to get off when its time is over, also where the clock has jumped there.
bool RidingClubManager::stays(const Object& horse) const {
    return isRidden(horse) && std::ranges::any_of(horse.allInChildren<Ride>(), [](auto& rider) { return rider->object()->tag() == "Player"; });
}

Ref<RideableObject> RidingClubManager::SearchHorse() {
    for (auto& horse : Guests)
        if (horse && !isRidden(*horse)) return horse->get<RideableObject>();
    return {};
}
