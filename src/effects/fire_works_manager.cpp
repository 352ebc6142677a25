/*
 * Fires shells from the box for a minute, then removes them and itself. StartFire begins a routine
 * that waits, calls Launch with a rising number and ends in StopFire. That number picks both the
 * kind of shell and the place it rises from.
 */
#include "effects/fire_works_manager.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<FireWorksManager> type("FireWorksManager", [](Fields<FireWorksManager>& it) {
    it.field("FirePoints", &FireWorksManager::FirePoints);
    it.handler("StartFire", &FireWorksManager::StartFire);
    it.handler("StopFire", &FireWorksManager::StopFire);
});

static const char* const shells[]{"14", "15", "16", "25", "27", "14", "15", "16", "23", "09"};

void FireWorksManager::StartFire(bool) {
    // A second call starts over from the fuse instead of running two shows at once.
    stopRoutines();
    start(LaunchRoutine());
}

void FireWorksManager::StopFire(bool) {
    // The shells are objects of their own, not children of the box, so they have to be destroyed
    // one by one.
    for (auto& one : Hanabis)
        if (one) one->object()->destroy();
    object()->destroy();
}

/// First all ten, then whichever has burnt out, until the box is empty.
Routine FireWorksManager::LaunchRoutine() {
    constexpr float fuse = 5, opening = 0.5f, show = 60, last = 5;     // seconds
    co_await seconds(fuse);
    double begin = Time::now();
    for (size_t i = 0; Time::now() - begin < show; i++) {
        Launch(i);
        co_await seconds(i < std::size(shells) ? opening : Chance::range(0.4f, 1.4f));
    }
    co_await seconds(last);
    StopFire(false);
}

void FireWorksManager::Launch(size_t shell) {
    size_t which = shell % std::size(shells);
    // Numbers rise from 0 by one, so the slot missing here is the next to append.
    if (which >= Hanabis.size()) {
        Hanabis.push_back(makeObject("Hanabi")->add<Particles>());
        Hanabis.back()->effect = std::string("Particle/FireWorks/Eff_FireWorks_") + shells[which] + "_oneShot";
    }
    auto& one = Hanabis[which];
    // From number 10 on, a shell still in the air is left alone and its turn passes.
    if (!one || (shell >= std::size(shells) && one->anyAlive())) return;
    auto from = FirePoints.empty() ? Ref<Object>(object()) : FirePoints[shell % FirePoints.size()];
    if (!from) return;
    one->object()->setPosition(from->position());
    one->play();
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("WeaponManager.RocketExplosionObj", from->position() + Up * 20);
}
