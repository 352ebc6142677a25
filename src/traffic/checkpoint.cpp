/*
 * Leads one racer through a list of gates in order, with an arrow that points to the next. A
 * gate's trigger reports to the controller above it in the hierarchy, which moves currentIndex on
 * if it was the right gate and the right visitor. Only the gate at that index is switched on; an
 * index past the end means that the course is done, and hides the arrow too.
 */
#include "traffic/checkpoint.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"

static const Register<Checkpoint> gate("Checkpoint");
static const Register<CheckpointController> type("CheckpointController", [](Fields<CheckpointController>& it) {
    it.field("CheckpointsList", &CheckpointController::CheckpointsList);
    it.field("Arrow", &CheckpointController::Arrow);
});

void pointFrom(Object& arrow, Vec3 at, Vec3 to) {
    constexpr float leans = 50, behind = -.5f, aside = .2f;            // degrees; parts of the way
    arrow.setPosition(at);
    Vec3 way = flat(to - at);
    // Almost straight above the goal there is no direction to show, so the arrow keeps its last
    // one.
    if (length(way) < .1f) return;
    auto camera = Camera::main();
    Quat ahead = camera ? Quat::looking(flat(camera->object()->forward())) : Quat();
    Vec3 seen = ahead.inverse() * normalised(way);
    arrow.setRotation(ahead * Quat::angles(-leans, 0, 0) * Quat::looking(seen));
    auto straight = arrow.child(0), back = arrow.child(1);
    // Below -.5 the goal lies more than 120 degrees off the view, and the second child replaces
    // the first. Once shown, it keeps its side while the goal is within .2 of the middle, or it
    // would flip to and fro: from the right, a sideways part of -.1 changes nothing, -.25 turns it
    // left.
    bool turns = seen.z < behind, keeps = back->activeSelf() && std::abs(seen.x) < aside;              // right behind there is no nearer side
    bool left = keeps ? dot(back->forward(), ahead * Forward) < 0 : seen.x < 0;
    back->setRotation(ahead * Quat::angles(0, left ? 180 : 0, 0));
    straight->setActive(!turns);
    back->setActive(turns);
}

void Checkpoint::onTriggerEnter(const Contact& visitor) {
    auto all = object()->inParents<CheckpointController>();
    if (all && visitor.otherObject) all->Passed(*this, *visitor.otherObject);
}

void CheckpointController::onStart() {
    for (auto& one : CheckpointsList)
        if (one) one->object()->setActive(false);
    Activate(0);
}

void CheckpointController::Activate(size_t index) {
    auto show = [&](bool on) {
        if (currentIndex < CheckpointsList.size() && CheckpointsList[currentIndex]) CheckpointsList[currentIndex]->object()->setActive(on);
    };
    // The old gate has to go before the index changes, as show works on whichever gate is current.
    show(false);
    currentIndex = index;
    show(true);
    if (Arrow) Arrow->setActive(currentIndex < CheckpointsList.size());
}

/// Rivals and whatever flies through do not count.
void CheckpointController::Passed(const Checkpoint& gate, const Object& by) {
    // A later gate does not count before its turn, so none can be skipped by driving past it.
    if (!Racer || Racer != &by || currentIndex >= CheckpointsList.size() || CheckpointsList[currentIndex] != &gate) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("kati4");
    Activate(currentIndex + 1);
}

void CheckpointController::onLateStep() {
    constexpr float above = 3;                         // metres, so that the road is seen below it
    if (!Arrow || !Racer || currentIndex >= CheckpointsList.size() || !CheckpointsList[currentIndex]) return;
    // By, if set, takes the gate's place as what the arrow points to.
    pointFrom(*Arrow, Racer->position() + Up * above, By.value_or(CheckpointsList[currentIndex]->object()->position()));
}

void CheckpointController::onDestroy() {
    // Gates and arrow belong to the controller and go with it, wherever they hang.
    for (auto& one : CheckpointsList)
        if (one) one->object()->destroy();
    if (Arrow) Arrow->destroy();
}
