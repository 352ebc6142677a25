#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

// What hangs on a body follows late.

static const Register<SpringChain> type("SpringChain", [](Fields<SpringChain>& it) {
    it.field("root", &SpringChain::root);
    it.field("stiffness", &SpringChain::stiffness);
    it.field("drag", &SpringChain::drag);
    it.field("gravity", &SpringChain::gravity);
    it.field("angleLimit", &SpringChain::angleLimit);
    it.field("stopped", &SpringChain::stopped);
    it.lateOrder(100);                         // after all IK
});

constexpr float Leap = 1;                      // metres in a frame: the body was put elsewhere, and nothing swings

void SpringChain::onStart() {
    links_.clear();
    for (Ref<Object> bone = root ? root : Ref<Object>(object()); bone->childCount() > 0; bone = bone->child(0)) {
        Vec3 tip = bone->child(0)->position();
        links_.push_back({bone, bone->localRotation(), bone->child(0)->localPosition(), tip, tip});
    }
}

void SpringChain::reset() {
    for (auto& link : links_)
        if (link.bone) {
            link.bone->setLocalRotation(link.rest);
            link.tip = link.before = link.bone->toWorld(link.axis);
        }
}

bool SpringChain::complete() const {
    return std::all_of(links_.begin(), links_.end(), [](auto& link) { return link.bone; });
}

void SpringChain::onLateStep() {
    float frames = Time::step() * 30;
    if (stopped || frames <= 0) return;
    for (auto& link : links_) {
        if (!link.bone) return;
        link.bone->setLocalRotation(link.rest);
        Vec3 from = link.bone->position(), rest = link.bone->toWorld(link.axis);
        if (distance(link.tip, rest) > Leap) link.tip = link.before = rest;

        Vec3 next = link.tip + (link.tip - link.before) * std::pow(1 - drag, frames);
        next += (rest - next) * (1 - std::pow(1 - stiffness, frames)) - Up * (gravity * Time::step() * Time::step());
        Vec3 way = turnTowards({}, Quat::fromTo(rest - from, next - from), angleLimit) * (rest - from);
        link.before = link.tip;
        link.tip = from + way;
        link.bone->setRotation(Quat::fromTo(rest - from, way) * link.bone->rotation());
    }
}
