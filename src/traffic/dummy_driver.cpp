/*
 * Puts a body without a mind behind the wheel and later swaps it for a walking person. seatDummy
 * builds the body as a child of the seat and notes its cast number in LooksLike. JumpOut finds the
 * seat again as the parent and uses that number to copy the matching person from the resources;
 * the body itself is only switched off and stays in the car.
 */
#include "traffic/dummy_driver.hpp"

#include "core/localize.hpp"
#include "inventory/point_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "talk/chat_event.hpp"
#include "vehicles/car_sit_point.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/vehicle_base_ik.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

static const Register<DummyDriver> type("DummyDriver");

static const char* poseIn(const Object& car) {
    auto lamps = car.get<VehicleTireEffects>();
    // A car without VehicleTireEffects counts as Compact, which ends in the default pose.
    switch (lamps ? lamps->seatType : SeatType::Compact) {
    case SeatType::Seiza: return "sit_04";
    case SeatType::Keitora: return "Drive.drive_keitora";
    case SeatType::Miniban: return "Drive.drive_kyukyu";
    case SeatType::Sports: return "Drive.drive_sports";
    default: return "Drive.Movement";
    }
}

Ref<Object> seatDummy(Object& car, int looksLike) {
    auto& cast = tailor::Tables::read().cast;
    auto  seats = car.get<CarSitPoint>();
    // Asked before anything is made, so a car without a seat or a number that the cast lacks gives
    // an empty result and no half-built body.
    if (!seats || !cast.contains(looksLike)) return {};
    auto dummy = makeObject("Driver", seats->m_SitPosR);
    buildBody(*dummy, cast.at(looksLike));
    dummy->add<Animator>()->play(poseIn(car), Animator::Base, 0);
    auto hold = dummy->add<VehicleBaseIK>();           // on the cushion, however tall, with both hands on the wheel
    auto wheel = car.get<VehicleController>();
    hold->Cushion = seats->m_SitPosR;
    if (wheel && wheel->IK_ON) hold->IKPoints = {wheel->IK_HandR, wheel->IK_HandL, {}, {}};
    hold->ikActive = true;
    dummy->add<ChatEvent>();
    dummy->add<DummyDriver>()->LooksLike = looksLike;
    return dummy;
}

/// Those at the wheel live in the next town.
static void jogHome(CharacterAI& who) {
    constexpr float stride = 0.9f, pace = 2.5f;        // as the town's joggers; the pace in metres a second
    if (auto points = PointManager::Instance; points && who.m_CharacterStatus) who.m_CharacterStatus->HomePoint = points->Tonneru_Tonarimachi;
    who.Speed = stride;
    if (who.m_Agent) who.m_Agent->Speed = pace;
    who.ChangeMoveMode(MoveMode::GotoHome, true, true);
}

void DummyDriver::JumpOut(const std::string& line, Ref<Object> from) {
    constexpr float hearing = 8, around = 60;          // metres, seconds
    auto seat = object()->parent();
    // The first jump switches the body off, so a second call ends here instead of producing
    // another person.
    if (!object()->activeSelf() || !seat) return;
    object()->setActive(false);
    auto person = copy(Resources::object("Cast/" + std::to_string(LooksLike)), seat->position(), seat->rotation());
    auto car = seat->inParents<CarSitPoint>(true);
    person->setPosition(placeBeside(*person, car ? *car->object() : *seat));
    person->destroy(around);
    if (auto speech = person->get<ChatEvent>()) speech->Chat(Localize::FindChat(line), hearing);
    auto mind = person->get<CharacterAI>();
    // Without a mind the person has still been placed and has spoken, and is removed after the 60
    // seconds like the others.
    if (!mind) return;
    if (!from) return jogHome(*mind);
    mind->AttackerAdd(from);
    mind->ChangeMoveMode(MoveMode::Runaway, true, true);
}
