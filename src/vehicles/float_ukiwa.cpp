/*
 * Keeps a float on the water by pushing its own body up or, when it is worn, by lifting the wearer
 * instead. EquipmentItem decides which of the two each physics step does.
 */
#include "vehicles/float_ukiwa.hpp"

#include "people/abilities/swim_and_dive.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "vehicles/footing.hpp"

static const Register<FloatUkiwa> type("FloatUkiwa", [](Fields<FloatUkiwa>& it) {
    it.field("FloatPower", &FloatUkiwa::FloatPower);
    it.field("isVehicle", &FloatUkiwa::isVehicle);
    it.field("EquipmentItem", &FloatUkiwa::EquipmentItem);
    it.field("floatingChara", &FloatUkiwa::floatingChara);
});

void FloatUkiwa::SetCharaTrm(Ref<Object> character, Ref<Swim> swim, bool equipped) {
    floatingChara = character;
    swimAbility = swim ? swim : character ? character->get<Swim>() : nullptr;
    // Once worn it stays worn: a later call with false changes nothing, only ResetCharaTrm ends
    // it.
    EquipmentItem = EquipmentItem || equipped;
}

void FloatUkiwa::ResetCharaTrm() {
    floatingChara = {};
    swimAbility = {};
    EquipmentItem = false;
}

void FloatUkiwa::onPhysicsStep() { EquipmentItem ? LiftWearer() : Float(); }

void FloatUkiwa::LiftWearer() {
    constexpr float chin = 1.2f, up = .02f;
    if (!floatingChara) return;
    Vec3 head = floatingChara->position() + Up * chin;
    // The lift stops as soon as the point 1.2 above the wearer's origin is out of the water.
    if (Footing::surfaceOver(head)) floatingChara->move(Up * up);
}

void FloatUkiwa::Float() {
    constexpr float stiff = 30, calm = .9f, levels = 2;
    auto body = object()->get<Body>();
    if (!body || body->isKinematic() || body->asleep()) return;
    auto surface = Footing::surfaceOver(object()->position());
    if (!surface) return;
    float under = *surface - object()->position().y, weight = -Physics::gravity().y;
    Vec3  way = body->velocity();
    body->setVelocity({way.x * .99f, way.y * calm, way.z * .99f});
    // The push equals the weight from 1/30 m under, and up to 0.3 m depth adds more. With gravity
    // 9.81 and FloatPower 10, 0.2 m under gives 9.81 + 2, so it rises; it rests about 3 cm deep.
    body->push(Up * (weight * std::min(under * stiff, 1.f) + std::min(under, .3f) * FloatPower), Body::Push::Acceleration);
    body->setAngularVelocity({0, body->angularVelocity().y, 0});
    object()->setRotation(slerp(object()->rotation(), Quat::angles(0, object()->angles().y, 0), levels * Time::step()));
}
