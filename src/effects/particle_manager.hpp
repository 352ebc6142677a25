#pragma once
#include "effects/particle_kind.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <map>
#include <vector>

class CharacterStatus;

/// Effects of one kind that are used again in turn, so that a fight makes no new ones.
struct EffectPool {
    size_t                   most;
    std::vector<Ref<Object>> made{};
    size_t                   next = 0;
};

/// Makes all small effects: sparks, smoke, marks over heads, steam and glowing spheres.
class ParticleManager : public Component {
public:
    static inline Ref<ParticleManager> Instance;

    Ref<Object> Heart, Anger, Fun, ArrowUp, ArrowDown, MarkFaceSmile, MarkFaceAngry, ZZZ, Fire, Blush, Yuge, YugeFuro, Shower, AttackSpark,
        AttackSparkStar, Sweat, SparkSmoke1, Decal, DecalSyuriken, Dust, Smoke, CarSmoke, EffectCharm, SphereEffect, SphereEffectReverse,
        SphereEffectReverseShort, ShadowFace, Tears, Tongue, ExplosiveShare, WaterSplashShare, Giddy;

    EffectPool Pool_AttackSpark1{10}, Pool_SparkSmoke1{20}, Pool_Decal{5}, Pool_DecalSyuriken{5}, Pool_Dust{5}, Pool_Smoke{5},
        Pool_ZZZ{10}, Pool_Fun{10}, Pool_Giddy{10};

    /// Where a blow lands. Only sparks, smoke, dust and decals are made so.
    void        MakeParticle(Vec3 position, Quat rotation, ParticleKind kind);
    /// On somebody or something. Gives the effect where its caller may want to change or end it.
    Ref<Object> MakeParticle(Ref<Object> target, ParticleKind kind, bool releaseOnHide, bool matchScale);
    void        EndGiddy(const Object& who) const;     ///< it has got up
    void        ResetAttackSparkPool();                ///< after the funny mode has changed
    /// Steps, splashes and whatever else comes and goes often, made from `effect` and used again like the others.
    Ref<Object> Play(Ref<Object> effect, Vec3 position, Quat rotation = {});
    Ref<Object> SharedShower();                        ///< one for all showers: only the player has one

    /// A blow or shot met `what` there: sparks on people and loose things, a mark and smoke on walls.
    static void Hit(Vec3 position, Vec3 normal, const Object* what);

    void onWake() override;

private:
    void hang(EffectPool& pool, Ref<Object> from, Ref<Object> anchor, bool releaseOnHide);
    void onHead(CharacterStatus& who, ParticleKind kind, bool releaseOnHide);

    std::map<uint32_t, EffectPool> others_;            // by template
    Ref<Object>                    shower_;
};
