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
    constexpr float leans = 50;                        // degrees
    arrow.setPosition(at);
    Vec3 way = flat(to - at);
    auto camera = Camera::main();
    Quat ahead = camera ? Quat::looking(flat(camera->object()->forward())) : Quat();
    if (length(way) > .1f) arrow.setRotation(ahead * Quat::angles(-leans, 0, 0) * ahead.inverse() * Quat::looking(way));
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
    show(false);
    currentIndex = index;
    show(true);
    if (Arrow) Arrow->setActive(currentIndex < CheckpointsList.size());
}

/// Rivals and whatever flies through do not count.
void CheckpointController::Passed(const Checkpoint& gate, const Object& by) {
    if (!Racer || Racer != &by || currentIndex >= CheckpointsList.size() || CheckpointsList[currentIndex] != &gate) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("kati4");
    Activate(currentIndex + 1);
}

void CheckpointController::onLateStep() {
    constexpr float above = 3;                         // metres, so that the road is seen below it
    if (!Arrow || !Racer || currentIndex >= CheckpointsList.size() || !CheckpointsList[currentIndex]) return;
    pointFrom(*Arrow, Racer->position() + Up * above, By.value_or(CheckpointsList[currentIndex]->object()->position()));
}

void CheckpointController::onDestroy() {
    for (auto& one : CheckpointsList)
        if (one) one->object()->destroy();
    if (Arrow) Arrow->destroy();
}
