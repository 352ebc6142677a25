#include "platform/animation/playing.hpp"
#include "platform/object.hpp"

// Clips stay in place, and their feet tell how fast the body has to move.

Vec3 Animator::pace() const {
    auto& it = *playing_;
    auto& base = it.layers[Base];
    Vec3  pace = base.now.motion ? base.now.pace() : Vec3{};
    if (base.blended < 1 && base.before.motion) pace = lerp(base.before.pace(), pace, base.blended);
    return pace * (it.bones.hipsHeight() * object()->scale().y / AnimationClip::PaceHips);
}

Vec3 Animator::rootStep() const { return playing_->rootStep; }
Quat Animator::rootTurn() const { return playing_->rootTurn; }

void Animator::Playing::walk(Animator& body, float seconds) {
    Object& object = *body.object();
    rootStep = object.rotation() * (body.pace() * seconds);
    rootTurn = Quat::angles(0, layers[Base].now.motion ? layers[Base].now.turn() * seconds : 0, 0);
    if (body.RootMotion && (rootStep != Vec3{} || rootTurn != Quat{})) object.setPose(object.position() + rootStep, object.rotation() * rootTurn);
}
