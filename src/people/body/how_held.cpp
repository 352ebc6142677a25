#include "people/body/how_held.hpp"

#include "people/body/animator_monitor.hpp"
#include "platform/object.hpp"

static const Register<HowHeld> type("HowHeld", [](Fields<HowHeld>& it) {
    it.field("UpperBody", &HowHeld::UpperBody);
    it.field("RightArm", &HowHeld::RightArm);
});

void HowHeld::as(Object& thing, const std::string& upperBody, const std::string& rightArm) {
    auto held = thing.add<HowHeld>();
    held->UpperBody = upperBody;
    held->RightArm = rightArm;
    if (held->by_) held->by_->DetermineStates();
}

void HowHeld::onEnable() {
    by_ = object()->inParents<AnimatorMonitor>(true);
    if (by_) by_->TakeUp(*this);
}

void HowHeld::onDisable() {
    if (by_) by_->LetGo(*this);
}
