/*
 * Turns a sign to the main camera at every step, removes a chosen component and object as soon as
 * their owner wakes, and notes the middle of a rendered thing. The other types only hold data or
 * serve as marks, so they have no code beyond their registration.
 */
#include "things/set_up.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"

static const Register<CanvasObjRotate>  sign("CanvasObjRotate");
static const Register<DestroySelectObj> less("DestroySelectObj", [](Fields<DestroySelectObj>& it) {
    it.field("DestroyScript", &DestroySelectObj::DestroyScript);
    it.field("DestroyObj", &DestroySelectObj::DestroyObj);
});
static const Register<PivotCenterSearch> middle("PivotCenterSearch");
static const Register<PrettyObject>      label("PrettyObject", [](Fields<PrettyObject>& it) {
    it.field("backgroundColor", &PrettyObject::backgroundColor);
    it.field("textColor", &PrettyObject::textColor);
    it.field("font", &PrettyObject::font);
    it.field("fontSize", &PrettyObject::fontSize);
    it.field("fontStyle", &PrettyObject::fontStyle);
    it.field("alignment", &PrettyObject::alignment);
    it.field("textDropShadow", &PrettyObject::textDropShadow);
});
static const Register<Gizmo> gizmo("Gizmo");
static const Register<Dummy> dummy("Dummy");

void CanvasObjRotate::onStep() {
    if (auto camera = Camera::main()) object()->lookAt(camera->object()->position());
}

void DestroySelectObj::onWake() {
    if (DestroyScript) DestroyScript->destroyNow();
    if (DestroyObj) DestroyObj->destroy();
}

void PivotCenterSearch::onStart() {
    // Taken once, at the start: pos does not follow later moves, and without a Renderer it keeps
    // its initial value.
    if (auto seen = object()->get<Renderer>()) pos = seen->bounds().middle();
}
