/*
 * Runs an elevator between landings. A call from a landing or a chosen floor ends in GotoStart,
 * which shuts the car's door and notes target and direction; onPhysicsStep then moves the car, and
 * arrive opens the doors and puts out the lamps. Zones in the shaft set NowFloor as the car
 * passes, and the floor lamps are placed by it. A new GotoStart on the way simply replaces the
 * target, with the direction taken from where the car is then.
 */
#include "zones/elevator.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/action_offers.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"
#include "zones/door_open.hpp"

static const Register<EVdoor> landing("EVdoor", [](Fields<EVdoor>& it) {
    it.field("Floor", &EVdoor::Floor);
    it.field("DoorOutside", &EVdoor::DoorOutside);
    it.field("ev", &EVdoor::ev);
    it.field("EVtrm", &EVdoor::EVtrm);
    it.field("LightUp", &EVdoor::LightUp);
    it.field("LightDown", &EVdoor::LightDown);
    it.field("LightFloor", &EVdoor::LightFloor);
    it.field("lightMove", &EVdoor::lightMove);
});
static const Register<EV> car("EV", [](Fields<EV>& it) {
    it.field("NowFloor", &EV::NowFloor);
    it.field("LightUp", &EV::LightUp);
    it.field("LightDown", &EV::LightDown);
    it.field("LightFloor", &EV::LightFloor);
    it.field("MoveSpeed", &EV::MoveSpeed);
    it.field("evDoors", &EV::evDoors);
    it.field("SoundFileName", &EV::SoundFileName);
});
static const Register<EVfloorUpdateTrigger> shaft("EVfloorUpdateTrigger", [](Fields<EVfloorUpdateTrigger>& it) { it.field("floor", &EVfloorUpdateTrigger::floor); });

constexpr float Hearing = 10 * 10;             // squared metres
constexpr float CarLightMove = 0.064f;

static void light(const Ref<Object>& lamp, bool on) {
    if (lamp) lamp->setActive(on);
}

static void moveLight(const Ref<Object>& lamp, float z) {
    if (lamp) lamp->setLocalPosition({lamp->localPosition().x, lamp->localPosition().y, z});
}

// ---- A landing ----

void EVdoor::onStart() {
    if (!DoorOutside) DoorOutside = object()->get<DoorOpen>();
    if (LightFloor) lightBaseZ = LightFloor->localPosition().z;
}

void EVdoor::onTriggerEnter(const Contact& who) { offerAction(*this, who, ActionSwitchType::EVcall); }
void EVdoor::onTriggerLeave(const Contact& who) { withdrawAction(*this, who); }

void EVdoor::EVcall() {
    if (!ev) return;
    ev->GotoStart(Ref<EVdoor>(this));
    // The lamp goes by the landing and not by the car's direction: up on floor 1, down on any
    // other. It burns until arrive puts it out.
    RefreshUpDownLight(Floor == 1, Floor != 1);
}

void EVdoor::RefreshFloorLight(int floor) { moveLight(LightFloor, lightBaseZ + lightMove * static_cast<float>(floor - 1)); }

void EVdoor::RefreshUpDownLight(bool up, bool down) {
    light(LightUp, up);
    light(LightDown, down);
}

// ---- The car ----

void EV::onStart() {
    if (!innerDoor) innerDoor = object()->inChildren<DoorOpen>();
    if (LightFloor) lightBaseZ = LightFloor->localPosition().z;
}

void EV::onTriggerEnter(const Contact& who) { offerAction(*this, who, ActionSwitchType::EVmove); }
void EV::onTriggerLeave(const Contact& who) { withdrawAction(*this, who); }

std::vector<std::string> EV::GetFloorsNumText() const {
    std::vector<std::string> floors;
    // The texts keep the order of evDoors, which must have no empty entries, as they are used
    // unchecked here and on arrival.
    for (auto& door : evDoors) floors.push_back(std::to_string(door->Floor));
    return floors;
}

void EV::GotoStart(int floor) {
    // Searched from the back: if two doors have the same floor, the later one is taken. An unknown
    // floor changes nothing.
    auto last = std::find_if(evDoors.rbegin(), evDoors.rend(), [&](auto& door) { return door->Floor == floor; });
    if (last != evDoors.rend()) GotoStart(*last);
}

void EV::GotoStart(Ref<EVdoor> landing) {
    // A landing without a stopping place is ignored before anything is touched, so a journey under
    // way goes on.
    if (!landing->EVtrm) return;
    if (innerDoor) innerDoor->DoorClose();
    GotoTrm = landing->EVtrm;
    evDoorOutside = landing;
    // A car that is already level counts as going up, and its first step then finds nothing left
    // to travel and arrives.
    isUp = object()->position().y <= GotoTrm->position().y;
    moving_ = true;
    light(LightUp, isUp);
    light(LightDown, !isUp);
}

/// It waits for its door, then travels until it is level with the landing.
void EV::onPhysicsStep() {
    // DoorOpen clamps its slide to exactly 0 when shut, so the comparison is met. Only z is looked
    // at: a door that slides along another axis does not hold the car back.
    if (!moving_ || (innerDoor && innerDoor->Slide.z != 0)) return;
    Vec3  at = object()->position();
    float way = GotoTrm->position().y - at.y, step = Time::physicsStep() * MoveSpeed;
    // The last piece is not travelled but skipped, so the car cannot overshoot. With steps of 0.02
    // seconds and MoveSpeed 3 a step is 0.06 metres: 0.05 left going up, or -0.05 going down,
    // means arrival.
    if (isUp ? way <= step : way >= -step) return arrive();
    object()->setPosition(at + Up * (isUp ? step : -step));
    RefreshFloorLights();
}

void EV::arrive() {
    // Takes over x and z as well, so the stopping place must lie in the shaft's line.
    object()->setPosition(GotoTrm->position());
    moving_ = false;
    auto town = TownPlayer::here();
    auto sounds = SoundManager::Instance();
    if (!SoundFileName.empty() && town && sounds && town->GetDistancePlayer(object()->position()) < Hearing) sounds->PlaySeAtPoint(SoundFileName, object()->position());
    // No guest is passed, so HitCnt does not rise for somebody who would never be counted out.
    if (innerDoor) innerDoor->OpenStart({}, false);
    light(LightUp, false);
    light(LightDown, false);
    // Counts as opened by the player, so this door is heard even if its sound is reserved for the
    // player.
    if (evDoorOutside->DoorOutside) evDoorOutside->DoorOutside->OpenStart({}, true);
    for (auto& door : evDoors) door->RefreshUpDownLight(false, false);
}

void EV::RefreshFloorLights() {
    if (FrameSlots::FrameCnt % 10 != 0 || FrameSlots::FrameCnt == 30) return;
    for (auto& door : evDoors) door->RefreshFloorLight(NowFloor);
    moveLight(LightFloor, lightBaseZ + CarLightMove * static_cast<float>(NowFloor - 1));
}

void EVfloorUpdateTrigger::onTriggerEnter(const Contact& who) {
    // Only the car's own trigger counts; the solid colliders of its riders pass through without
    // effect.
    auto passing = who.other && who.other->isTrigger() ? who.otherObject->get<EV>() : nullptr;
    if (passing) passing->NowFloor = floor;
}
