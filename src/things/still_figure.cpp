/*
 * Builds the body named by Who on waking, so that onStart can then look for an Animator to play
 * Pose; an empty Who builds nothing.
 */
#include "things/still_figure.hpp"

#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "shapes/person_objects.hpp"

static const Register<StillFigure> type("StillFigure", [](Fields<StillFigure>& it) {
    it.field("Who", &StillFigure::Who);
    it.field("Pose", &StillFigure::Pose);
});

void StillFigure::onWake() {
    if (!Who.empty()) buildBody(*object(), PersonLook::wearing(Who));
}

void StillFigure::onStart() {
    if (auto body = object()->get<Animator>()) body->play(Pose, Animator::Base, 0);
}
