/*
 * Offers one shared maker of small effects, reached through Instance, which each manager sets to
 * itself on waking.
 */
#pragma once
#include "combat/particle_kind.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Makes all small effects: sparks, smoke, hearts over heads, sweat and tears.
class ParticleManager : public Component {
public:
    // Empty until a manager has woken, so test it before use; inline makes it one variable across
    // all files that include this.
    static inline Ref<ParticleManager> Instance;

    Ref<Object> Heart, Anger, Fun, ArrowUp, ArrowDown, MarkFaceSmile, MarkFaceAngry, ZZZ, Fire, Blush, Yuge, YugeFuro, Shower, AttackSpark,
        AttackSparkStar, Sweat, SparkSmoke1, Decal, DecalSyuriken, Dust, Smoke, CarSmoke, EffectCharm, SphereEffect;

    void        MakeParticle(Vec3 position, Quat rotation, ParticleKind kind);
    Ref<Object> MakeParticle(Ref<Object> target, ParticleKind kind, bool releaseOnHide, bool matchScale);

    void onWake() override { Instance = this; }
};
