// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/animation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/float_ukiwa.hpp"

static const Register<FloatUkiwa> floatUkiwaType("FloatUkiwa", [](Fields<FloatUkiwa>& it) {
    it.field("FloatPower", &FloatUkiwa::FloatPower); it.field("isVehicle", &FloatUkiwa::isVehicle);
    it.field("EquipmentItem", &FloatUkiwa::EquipmentItem); it.field("floatingChara", &FloatUkiwa::floatingChara);
});

void FloatUkiwa::SetCharaTrm(Ref<Object>, Ref<Swim>, bool) { notBuilt("FloatUkiwa::SetCharaTrm"); }
void FloatUkiwa::ResetCharaTrm() { notBuilt("FloatUkiwa::ResetCharaTrm"); }
