/*
 * Moves an object in physics steps towards one point after the other, with pnum as the place in
 * the list, and switches itself off after the last point or where one is missing.
 */
#include "traffic/object_move_point.hpp"

#include "platform/object.hpp"
#include "platform/world.hpp"

static const Register<ObjectMovePoint> type("ObjectMovePoint", [](Fields<ObjectMovePoint>& it) {
    it.field("MovePoints", &ObjectMovePoint::MovePoints);
    it.field("speed", &ObjectMovePoint::speed);
    it.field("SkipFrame", &ObjectMovePoint::SkipFrame);
    it.field("Loop", &ObjectMovePoint::Loop);
    it.field("LookAtNextPoint", &ObjectMovePoint::LookAtNextPoint);
    it.handler("MoveStart", &ObjectMovePoint::MoveStart);
});

void ObjectMovePoint::MoveStart() {
    // A finished run leaves pnum at the size of the list, so it is not started again either.
    if (pnum > 0) return;
    stepCounter_ = pnum = 0;
    setEnabled(true);
}

void ObjectMovePoint::onPhysicsStep() {
    constexpr float there = .05f;                      // squared metres
    if (pnum < 0 || static_cast<size_t>(pnum) >= MovePoints.size() || !MovePoints[static_cast<size_t>(pnum)]) return setEnabled(false);
    Vec3 to = MovePoints[static_cast<size_t>(pnum)]->position(), way = to - object()->position();
    if (LookAtNextPoint && length(way) > 1e-3f)
        object()->setRotation(turnTowards(object()->rotation(), Quat::looking(way), degrees(speed / 20 * Time::step())));
    object()->setPosition(moveTowards(object()->position(), to, speed * Time::step()));
    // With SkipFrame at 10, ten steps pass here and the eleventh looks.
    if (stepCounter_++ < SkipFrame) return;
    stepCounter_ = 0;
    way = to - object()->position();
    // pnum goes up only within about 0.22 metres, the root of .05.
    if (dot(way, way) >= there || static_cast<size_t>(++pnum) < MovePoints.size()) return;
    if (Loop) pnum = 0;
    else setEnabled(false);
}
