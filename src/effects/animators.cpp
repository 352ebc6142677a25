/*
 * Small movements of scenery, each made by a component that changes its own object, its parent or
 * its renderers step by step. AnimeRotate and AnimeMove note where they start and add an offset to
 * that, while AnimeScale goes on from the present scale. The billboards share Face, which turns an
 * object to the main camera; BillboardController follows a camera it is given and needs GiveCam to
 * begin. IsRenderEnableON moves nothing itself but switches other components on and off as its
 * object is seen or not.
 */
#include "effects/animators.hpp"

#include "effects/anime_rotate.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/widget.hpp"
#include "platform/world.hpp"

static const Register<AnimeRotate> rotation("AnimeRotate", [](Fields<AnimeRotate>& it) {
    it.field("Local", &AnimeRotate::Local); it.field("plus", &AnimeRotate::plus); it.field("loop", &AnimeRotate::loop);
    it.field("reverse", &AnimeRotate::reverse); it.field("ReverseSoft", &AnimeRotate::ReverseSoft);
    it.field("KaitenJiku", &AnimeRotate::KaitenJiku); it.field("RotateV", &AnimeRotate::RotateV);
    it.field("TimeNum", &AnimeRotate::TimeNum); it.field("speed", &AnimeRotate::speed); it.field("Angle", &AnimeRotate::Angle);
});
static const Register<AnimeMove> movement("AnimeMove", [](Fields<AnimeMove>& it) {
    it.field("direction", &AnimeMove::direction); it.field("Poffset", &AnimeMove::Poffset); it.field("length", &AnimeMove::length);
    it.field("interval", &AnimeMove::interval); it.field("delay", &AnimeMove::delay);
    // onStart calls StartMoving by this name after the delay, so the two must agree.
    it.handler("StartMoving", &AnimeMove::StartMoving);
});
static const Register<AnimeScale> swelling("AnimeScale", [](Fields<AnimeScale>& it) {
    it.field("MinSize", &AnimeScale::MinSize); it.field("MaxSize", &AnimeScale::MaxSize); it.field("spd", &AnimeScale::spd);
    it.field("SlowMax", &AnimeScale::SlowMax);
});
static const Register<AnimeMeshEnable> looks("AnimeMeshEnable", [](Fields<AnimeMeshEnable>& it) {
    it.field("meshrs", &AnimeMeshEnable::meshrs);
    it.field("spd", &AnimeMeshEnable::spd);
});
static const Register<BillBoard> board("BillBoard", [](Fields<BillBoard>& it) {
    it.field("XFixed", &BillBoard::XFixed); it.field("YFixed", &BillBoard::YFixed); it.field("ZFixed", &BillBoard::ZFixed);
});
static const Register<BillBoardParent, BillBoard> boardsParent("BillBoardParent");
static const Register<BillBoardRotate, BillBoard> wheel("BillBoardRotate", [](Fields<BillBoardRotate>& it) {
    it.field("speed", &BillBoardRotate::speed); it.field("RotateLimit", &BillBoardRotate::RotateLimit);
    it.field("loop", &BillBoardRotate::loop); it.field("reverse", &BillBoardRotate::reverse);
});
static const Register<BillboardController> label("BillboardController", [](Fields<BillboardController>& it) {
    it.field("minFadeDist", &BillboardController::minFadeDist);
    it.field("maxfadeDist", &BillboardController::maxfadeDist);
});
static const Register<TransformRotator> slowly("TransformRotator", [](Fields<TransformRotator>& it) {
    it.field("rotateSpeed", &TransformRotator::rotateSpeed);
});
static const Register<IsRenderEnableON> whileSeen("IsRenderEnableON", [](Fields<IsRenderEnableON>& it) {
    it.field("mAnimeRotate", &IsRenderEnableON::mAnimeRotate);
    it.field("mAnimeMove", &IsRenderEnableON::mAnimeMove);
    it.field("mBillBoard", &IsRenderEnableON::mBillBoard);
});

// ---- Turning ----

void AnimeRotate::onStart() {
    base_ = object()->localAngles();
    // The sign goes into speed itself, and plus is not looked at again.
    if (!plus) speed = -speed;
}

void AnimeRotate::AddDefaultRotate(float x, float y, float z) {
    base_ += Vec3{x, y, z};
    // At most one turn is added or taken away: 350 + 30 becomes 20, and -10 becomes 350. A larger
    // sum stays out of range.
    for (int axis = 0; axis < 3; axis++) base_[axis] -= base_[axis] > 360 ? 360 : base_[axis] < 0 ? -360 : 0;
}

constexpr float Usual = 130;                   // degrees a second

void AnimeRotate::onPhysicsStep() {
    constexpr float slowest = 10, outer = 0.2f;        // degrees a second; share of the way
    // The usual values give 0.7 * 130 = 91 degrees a second.
    Angle += speed * Time::physicsStep() * TimeNum;
    if (reverse) {
        // This is 1 in the middle and 0 at either end. With ReverseSoft the last fifth slows down:
        // at 0.1 left TimeNum is 65. The lower bound keeps it from stalling before the end, and
        // whatever TimeNum was set to is overwritten.
        float left = 1 - std::abs(Angle) / RotateV;
        if (ReverseSoft) TimeNum = std::clamp(left / outer * Usual, slowest, Usual);
        if (left < 0) {
            // Put back exactly on the end, it moves inwards with the next step; left beyond it, it
            // could turn round again and again.
            Angle = std::copysign(RotateV, Angle);
            speed = -speed;
        }
    }
    // With reverse the angle is already held within RotateV, so loop has no effect then.
    if (loop && std::abs(Angle) > RotateV) Angle -= std::copysign(RotateV, Angle);
    Vec3 turned = base_;
    turned[KaitenJiku] += Angle;
    // Without Local only the y angle is used, so the turning shows only if KaitenJiku is 1.
    Local ? object()->setLocalAngles(turned) : object()->setAngles({turned.x, 0, -90});
}

void TransformRotator::onStep() { object()->turn(Up * (rotateSpeed * Time::step())); }

// ---- Moving, swelling, changing ----

void AnimeMove::onStart() {
    base_ = object()->localPosition();
    if (delay <= 0) return;
    // The starting place is already noted; the component then sleeps until StartMoving wakes it.
    setEnabled(false);
    later("StartMoving", delay);
}

void AnimeMove::onPhysicsStep() {
    // The time wraps at interval, which must not be 0.
    elapsed_ = std::fmod(elapsed_ + Time::physicsStep(), interval);
    // x and y follow the sine and z the cosine, a quarter turn apart: a direction along one axis
    // bobs, one with z and another axis goes round. Along z it starts at full length and not in
    // the middle.
    float phase = 2 * Pi * elapsed_ / interval, wave = std::sin(phase);
    object()->setLocalPosition(base_ + Poffset + direction * Vec3{wave, wave, std::cos(phase)} * length);
}

void AnimeScale::onStep() {
    // Only the y scale is read, and all three axes are then set to the result.
    float size = object()->localScale().y, pace = spd * Time::step();
    if (SlowMax && size > 0.9f * MaxSize) pace /= 2;
    size += growing_ ? pace : -pace;
    if (size >= MaxSize) growing_ = false;
    if (size <= MinSize) growing_ = true;
    object()->setLocalScale(Ones * std::clamp(size, MinSize, MaxSize));
}

void AnimeMeshEnable::onPhysicsStep() {
    count_ += Time::physicsStep() * spd;
    if (count_ <= 1 || meshrs.empty()) return;
    // count_ is kept while the present look is unseen, so the change comes with the first step
    // after it is seen again.
    if (meshrs[shown_] && !meshrs[shown_]->seen()) return;         // whatever comes and goes has the whole picture looked through
    count_ = 0;
    shown_ = (shown_ + 1) % meshrs.size();
    for (size_t i = 0; i < meshrs.size(); i++)
        if (meshrs[i]) meshrs[i]->setEnabled(i == shown_);
}

// ---- Facing the camera ----

void BillBoard::Face(Object& turned) const {
    auto camera = Camera::main();
    if (!camera) return;
    Vec3 at = turned.position(), eye = camera->object()->position();
    // A fixed coordinate is the object's own, so it does not tilt that way: with YFixed it looks
    // level, however high the camera is.
    turned.lookAt({XFixed ? at.x : eye.x, YFixed ? at.y : eye.y, ZFixed ? at.z : eye.z});
}

void BillBoardParent::onPhysicsStep() {
    if (auto parent = object()->parent()) Face(*parent);
}

void BillBoardRotate::onPhysicsStep() {
    angle_ += speed * Usual * Time::physicsStep();
    if (std::abs(angle_) > RotateLimit) {
        float end = std::copysign(RotateLimit, angle_);
        if (reverse) speed = -speed;
        // With loop the excess carries over: 361 becomes 1.1 at a limit of 359.9. Otherwise it
        // stops at the end, and with reverse the changed speed leads it back.
        angle_ = !reverse && loop ? angle_ - end : end;
    }
    // Face sets the direction afresh each time, so the roll must follow it, and by the whole angle
    // rather than by one step's share.
    Face(*object());
    object()->turn({0, 0, angle_});
}

void BillboardController::GiveCam(Ref<Object> camera) {
    CamTrm = camera;
    Group = object()->inChildren<Veil>(true);
    // A second call would otherwise leave two routines turning the label to different cameras.
    stopRoutines();
    start(LookAndFade());
}

Routine BillboardController::LookAndFade() {
    while (CamTrm) {
        object()->lookAt(CamTrm->position());
        float away = distance(object()->position(), CamTrm->position());
        // With 5 and 10 metres it is full at 4, 0.625 at 8 and 0.5 at 10; just beyond that it
        // drops to 0.
        if (Group) Group->strength = away > maxfadeDist ? 0 : std::min(minFadeDist / away, 1.f);
        co_await nextFrame();
    }
}

// ---- Only while somebody looks ----

void IsRenderEnableON::Switch(bool on) {
    if (mAnimeRotate) mAnimeRotate->setEnabled(on);
    for (auto& one : mAnimeMove)
        if (one) one->setEnabled(on);
    for (auto& one : mBillBoard)
        if (one) one->setEnabled(on);
}
