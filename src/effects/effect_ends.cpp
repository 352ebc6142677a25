/*
 * Ends effects in three ways: one is detached and switched off shortly after it is disabled, one
 * is destroyed when its particles have died, and one rises from its target and is destroyed at a
 * set height.
 */
#include "effects/effect_ends.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<ParticleRemoverOnActiveFalse> remover("ParticleRemoverOnActiveFalse", [](Fields<ParticleRemoverOnActiveFalse>& it) {
    it.handler("HideInvoke", &ParticleRemoverOnActiveFalse::HideInvoke);
});
static const Register<ParticleKiller> killer("ParticleKiller");
static const Register<EffectAnime> charm("EffectAnime", [](Fields<EffectAnime>& it) {
    it.field("RiseSpeed", &EffectAnime::RiseSpeed);
    it.field("RiseLimit", &EffectAnime::RiseLimit);
});

void ParticleRemoverOnActiveFalse::onEnable() {
    m_Armed = true;
    cancel("HideInvoke");                              // its holder is back, or another has it by now
}
// The short wait lets onEnable call it off if the object comes straight back.
void ParticleRemoverOnActiveFalse::onDisable() { later("HideInvoke", 0.1f); }

void ParticleRemoverOnActiveFalse::HideInvoke() {
    // Clearing m_Armed lets this run once for each time it was enabled.
    if (!std::exchange(m_Armed, false) || !object()->parent()) return;
    object()->setParent({});
    object()->setActive(false);
}

void ParticleKiller::onStart() {
    if (auto grains = object()->get<Particles>()) start(WatchParticle(grains));
}

Routine ParticleKiller::WatchParticle(Ref<Particles> grains) {
    while (grains) {
        co_await nextFrame();
        // The wait comes before the first look, and the particles may vanish during it, so they
        // are checked again.
        if (!grains || grains->anyAlive()) continue;
        object()->destroy();
        co_return;
    }
}

void EffectAnime::StartAnime(Ref<Object> target) {
    object()->setParent(target, Object::Keep::Local);
    // It starts one below the target, and RiseLimit is likewise measured from the target.
    object()->setLocalPosition({0, -1, 0});
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("Holy (2)");
}

void EffectAnime::onPhysicsStep() {
    object()->setLocalPosition(object()->localPosition() + Up * (RiseSpeed * Time::physicsStep()));
    if (object()->localPosition().y <= RiseLimit) return;
    setEnabled(false);
    object()->destroy();
}
