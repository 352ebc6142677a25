#pragma once
#include "platform/component.hpp"

class Particles;

/// An effect of a pool: leaves its holder when that is hidden, and waits to be used again.
class ParticleRemoverOnActiveFalse : public Component {
public:
    void HideInvoke();

    void onEnable() override;
    void onDisable() override;
    void onDestroy() override { cancel("HideInvoke"); }

private:
    bool m_Armed = false;
};

/// Goes when its last grain has gone.
class ParticleKiller : public Component {
public:
    void onStart() override;

private:
    Routine WatchParticle(Ref<Particles> grains);
};

/// The charm's light: rises through somebody and is gone.
class EffectAnime : public Component {
public:
    float RiseSpeed = 2, RiseLimit = 10;

    void StartAnime(Ref<Object> target);

    void onPhysicsStep() override;
};
