/*
 * Keeps an object facing its target on each physics step and, when asked, hangs a text above it
 * that tells the distance. onStart has the text made by SetDistanceText; onPhysicsStep refreshes
 * it and, near the target, starts the timer that ends the object. RotateHeadScript only reads one
 * angle of its object.
 */
#include "things/pointers.hpp"

#include "effects/animators.hpp"
#include "effects/destroy_manager.hpp"
#include "platform/object.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/placed_text.hpp"

static const Register<LookAtUpdate> pointer("LookAtUpdate", [](Fields<LookAtUpdate>& it) {
    it.field("Target", &LookAtUpdate::Target); it.field("DestroyTimerNear", &LookAtUpdate::DestroyTimerNear);
    it.field("ShowDistance", &LookAtUpdate::ShowDistance); it.field("distanceText", &LookAtUpdate::distanceText);
});
static const Register<RotateHeadScript> turned("RotateHeadScript", [](Fields<RotateHeadScript>& it) {
    it.field("mJiku", &RotateHeadScript::mJiku);
});

namespace {
constexpr int   StepsBetweenTexts = 15;
constexpr float Arrived = 80;                          // metres
}

void LookAtUpdate::onStart() {
    if (Target) object()->lookAt(Target->position());
    if (ShowDistance) SetDistanceText();
}

void LookAtUpdate::SetDistanceText() {
    ShowDistance = true;
    if (distanceText || !DeskObjManager::Instance) return;
    auto words = DeskObjManager::Instance->GetObj(object(), DeskObjType::Obj_Text, true, 0);
    if (!words) return;
    words->move(Up * 0.5f);
    words->add<BillBoard>();
    distanceText = words->add<PlacedText>();
    distanceText->setOutlined(true);
}

void LookAtUpdate::onPhysicsStep() {
    if (!Target) return;
    object()->lookAt(Target->position());
    // The first step passes at once; then the countdown runs from 15 down to 0, so that one step
    // in 16 gets through. All that follows, the destroy timer too, needs ShowDistance.
    if (!ShowDistance || textCountdown-- > 0) return;
    textCountdown = StepsBetweenTexts;
    distanceNow = distance(object()->position(), Target->position());
    if (distanceText) distanceText->setText(std::to_string(roundEven(distanceNow)) + "m");
    if (!DestroyTimerNear || destroyStarted || distanceNow >= Arrived) return;
    destroyStarted = true;
    auto timer = object()->add<DestroyTimer>();
    timer->SetTime(3, true);
}

// HeadAxis must keep its order, as its numbers 0, 1 and 2 pick the angle.
float RotateHeadScript::GetRotate() const { return object()->localAngles()[static_cast<int>(mJiku)]; }
