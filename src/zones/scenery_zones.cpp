/*
 * Switches objects and the town's shared flags on and off by where the camera, the player or a
 * driven car is. Most zones act at the moment when their edge is crossed. The store's zone is only
 * entered, and then looks for itself, twice a second, whether the player is still in. Other
 * components measure distances in their step, or hide their own object as soon as it starts.
 */
#include "zones/scenery_zones.hpp"

#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"
#include "town/town_scenery.hpp"
#include "zones/zone_guests.hpp"

static const Register<EnterVisibleTriggerCar> byCar("EnterVisibleTriggerCar", [](Fields<EnterVisibleTriggerCar>& it) {
    it.field("Obj", &EnterVisibleTriggerCar::Obj);
    it.field("OnStartVisible", &EnterVisibleTriggerCar::OnStartVisible);
    it.field("UnVisible", &EnterVisibleTriggerCar::UnVisible);
});
static const Register<EnterVisibleTriggerS> bySight("EnterVisibleTriggerS", [](Fields<EnterVisibleTriggerS>& it) {
    it.field("Objs", &EnterVisibleTriggerS::Objs);
    it.field("OnStartUnVisible", &EnterVisibleTriggerS::OnStartUnVisible);
    it.field("UnVisible", &EnterVisibleTriggerS::UnVisible);
});
static const Register<EnterAreaGymDoor> gym("EnterAreaGymDoor");
static const Register<EnterAreaConvenienceHitColliders> store("EnterAreaConvenienceHitColliders", [](Fields<EnterAreaConvenienceHitColliders>& it) {
    it.field("num", &EnterAreaConvenienceHitColliders::num);
    it.handler("Check", &EnterAreaConvenienceHitColliders::Check);
});
static const Register<SphereVisibility> small("SphereVisibility", [](Fields<SphereVisibility>& it) { it.field("targets", &SphereVisibility::targets); });
static const Register<DistanceCheckUnvisible> left("DistanceCheckUnvisible", [](Fields<DistanceCheckUnvisible>& it) { it.field("dis", &DistanceCheckUnvisible::dis); });
static const Register<OnAwakeUnVisible>  atOnce("OnAwakeUnVisible");
static const Register<OnUpdateUnVisible> aFrameLater("OnUpdateUnVisible");

void EnterVisibleTriggerCar::onStart() {
    if (Obj && !OnStartVisible) Obj->setActive(false);
}
// Nothing is undone when the car leaves: what the first one set stays, and later ones set the same
// again.
void EnterVisibleTriggerCar::onTriggerEnter(const Contact& car) {
    if (Obj && isDriven(car)) Obj->setActive(!UnVisible);
}

void EnterVisibleTriggerS::show(bool on) {
    for (auto& one : Objs)
        if (one) one->setActive(on);
}
void EnterVisibleTriggerS::onStart() {
    if (OnStartUnVisible) show(false);
}
void EnterVisibleTriggerS::onTriggerEnter(const Contact& eye) {
    if (isEye(eye)) show(!UnVisible);
}
// The reverse of entering: with UnVisible set, the things are hidden while the camera is inside
// and shown once it is out.
void EnterVisibleTriggerS::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) show(UnVisible);
}

void EnterAreaGymDoor::onTriggerEnter(const Contact& eye) {
    if (isEye(eye)) TownScenery::Visible_GymDoor = true;
}
void EnterAreaGymDoor::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) TownScenery::Visible_GymDoor = false;
}

constexpr float often = 0.5f;                          // seconds

// Any number but 1 means the second flag. It is handed out by reference, to be read and written
// alike.
static bool& goodsNear(int number) { return number == 1 ? TownScenery::Visible_ConvenienceSyohinCollHit1 : TownScenery::Visible_ConvenienceSyohinCollHit2; }

void EnterAreaConvenienceHitColliders::onTriggerEnter(const Contact& guest) {
    // The exchange stands last, so other guests do not set the flag. If it was set already, a
    // Check is pending and no second one is begun.
    if ((!isPlayer(guest) && !isDriven(guest)) || std::exchange(goodsNear(num), true)) return;
    later("Check", often);
}

/// Whoever is taken away in the middle of a step never leaves, as far as zones know.
void EnterAreaConvenienceHitColliders::Check() {
    auto town = TownPlayer::here();
    auto area = object()->get<Collider>();
    // Goes by the player's position, not by a contact. Without a player, a character or a
    // collider, the flag is cleared.
    goodsNear(num) = town && town->m_Character && area && area->bounds().holds(town->m_Character->position());
    // The checking ends with the flag, and the next guest to enter starts it again.
    if (goodsNear(num)) later("Check", often);
}

void SphereVisibility::onStep() {
    constexpr float near = 10;
    constexpr Vec3  half{1.5f, 1.5f, 1.5f};
    auto eye = Camera::main();
    if (!eye) return;
    // Both must hold: nearer than 10 metres, and a cube of 3 metres around the target within the
    // camera's view. Without a main camera, the targets stay as they were.
    for (auto& one : targets)
        if (one) one->setActive(distance(one->position(), eye->object()->position()) < near && eye->sees({one->position() - half, one->position() + half}));
}

void DistanceCheckUnvisible::onStep() {
    constexpr int slot = 2;
    auto town = TownPlayer::here();
    // Looked at only in the frames whose count is 2. As dis is squared, 500 means about 22 metres.
    if (town && FrameSlots::FrameCnt == slot && town->GetDistancePlayer(object()->position()) >= dis) object()->setActive(false);
}

void OnAwakeUnVisible::onWake() { object()->setActive(false); }

void OnUpdateUnVisible::onStep() {
    // Switched off first, so that the object is not hidden again if something shows it later.
    setEnabled(false);
    object()->setActive(false);
}
