/*
 * Makes the game's small effects from templates and starts them. Marks of hits and splashes come
 * from pools that go round, so a busy scene reuses old effects instead of adding more; fires,
 * steam and marks on faces are fresh copies. The overload with a position puts effects into the
 * world, the one with a target hangs them on or near an object and treats people differently from
 * things. Both end in play(), which wakes an effect and restarts its grains.
 */
#include "effects/particle_manager.hpp"

#include "effects/effect_ends.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "town/body_kinds.hpp"

static const Register<ParticleManager> type("ParticleManager", [](Fields<ParticleManager>& it) {
    using Maker = ParticleManager;
    it.field("Heart", &Maker::Heart); it.field("Anger", &Maker::Anger); it.field("Fun", &Maker::Fun); it.field("ArrowUp", &Maker::ArrowUp);
    it.field("ArrowDown", &Maker::ArrowDown); it.field("MarkFaceSmile", &Maker::MarkFaceSmile);
    it.field("MarkFaceAngry", &Maker::MarkFaceAngry); it.field("ZZZ", &Maker::ZZZ); it.field("Fire", &Maker::Fire);
    it.field("Blush", &Maker::Blush); it.field("Yuge", &Maker::Yuge); it.field("YugeFuro", &Maker::YugeFuro);
    it.field("Shower", &Maker::Shower); it.field("AttackSpark", &Maker::AttackSpark); it.field("AttackSparkStar", &Maker::AttackSparkStar);
    it.field("Sweat", &Maker::Sweat); it.field("SparkSmoke1", &Maker::SparkSmoke1); it.field("Decal", &Maker::Decal);
    it.field("DecalSyuriken", &Maker::DecalSyuriken); it.field("Dust", &Maker::Dust); it.field("Smoke", &Maker::Smoke);
    it.field("CarSmoke", &Maker::CarSmoke); it.field("EffectCharm", &Maker::EffectCharm); it.field("SphereEffect", &Maker::SphereEffect);
    it.field("SphereEffectReverse", &Maker::SphereEffectReverse);
    it.field("SphereEffectReverseShort", &Maker::SphereEffectReverseShort); it.field("ShadowFace", &Maker::ShadowFace);
    it.field("Tears", &Maker::Tears); it.field("Tongue", &Maker::Tongue); it.field("ExplosiveShare", &Maker::ExplosiveShare);
    it.field("WaterSplashShare", &Maker::WaterSplashShare); it.field("Giddy", &Maker::Giddy);
});

static void play(Ref<Object> effect) {
    effect->setActive(true);
    for (auto& grains : effect->allInChildren<Particles>(true)) {
        // A reused effect may still be running, so it is stopped before it starts again.
        grains->stop(true);
        grains->play();
    }
}

/// The next effect of a pool: a new one until it is full. A lost one is made anew.
static Ref<Object> take(EffectPool& pool, Ref<Object> from) {
    if (pool.made.size() < pool.most) return pool.made.emplace_back(copy(from));
    // The one whose turn it is gets taken even if it still plays. With most at 12, next runs up to
    // 11 and then back to 0.
    auto& effect = pool.made[pool.next];
    pool.next = (pool.next + 1) % pool.most;
    if (!effect) effect = copy(from);
    return effect;
}

void ParticleManager::onWake() {
    Instance = this;
    // With less memory to spend, the eleventh smoke already takes the place of the first.
    if (SettingManager::Instance && SettingManager::Instance->MemorySave) Pool_SparkSmoke1.most = 10;
}

void ParticleManager::MakeParticle(Vec3 position, Quat rotation, ParticleKind kind) {
    bool funny = SettingManager::Instance && SettingManager::Instance->FunnyMode;
    auto put = [&](EffectPool& pool, Ref<Object> from) {
        auto effect = take(pool, from);
        effect->setPose(position, rotation);
        play(effect);
    };
    switch (kind) {
    // Both looks share one pool, and a spark made earlier keeps its look when FunnyMode changes,
    // until ResetAttackSparkPool empties it.
    case ParticleKind::AttackSpark: return put(Pool_AttackSpark1, funny ? AttackSparkStar : AttackSpark);
    case ParticleKind::SparkSmoke1: return put(Pool_SparkSmoke1, SparkSmoke1);
    case ParticleKind::Decal: return put(Pool_Decal, Decal);
    case ParticleKind::DecalSyuriken: return put(Pool_DecalSyuriken, DecalSyuriken);
    case ParticleKind::Dust: return put(Pool_Dust, Dust);
    case ParticleKind::Smoke: return put(Pool_Smoke, Smoke);
    default: return;
    }
}

void ParticleManager::ResetAttackSparkPool() {
    for (auto& spark : Pool_AttackSpark1.made)
        if (spark) spark->destroy();
    // An empty pool makes take() copy again, from whichever template is right by then.
    Pool_AttackSpark1.made.clear();
}

Ref<Object> ParticleManager::Play(Ref<Object> effect, Vec3 position, Quat rotation) {
    if (!effect) return {};
    // The first call for a template opens a pool of 12; later calls find the same one by its id.
    auto one = take(others_.try_emplace(effect->id(), EffectPool{12}).first->second, effect);
    one->setPose(position, rotation);
    play(one);
    return one;
}

Ref<Object> ParticleManager::SharedShower() {
    // Copied at the first request, and again if that copy has been destroyed. Whoever asks has to
    // place and show it.
    if (!shower_ && Shower) shower_ = copy(Shower);
    return shower_;
}

void ParticleManager::Hit(Vec3 position, Vec3 normal, const Object* what) {
    if (!Instance) return;
    // A hit on nothing known counts like one on a body: a spark, but no smoke and no mark.
    if (!what || what->inParents<Body>()) return Instance->MakeParticle(position, {}, ParticleKind::AttackSpark);
    // A zero normal gives no direction to look in, so up stands in for it.
    Quat out = Quat::looking(normal == Vec3{} ? Up : normal);
    Instance->MakeParticle(position, out, ParticleKind::SparkSmoke1);
    // One centimetre off the surface, so the mark does not flicker within it.
    Instance->MakeParticle(position + normal * 0.01f, out, ParticleKind::Decal);
}

void ParticleManager::hang(EffectPool& pool, Ref<Object> from, Ref<Object> anchor, bool releaseOnHide) {
    auto effect = take(pool, from);
    effect->setParent(anchor, Object::Keep::Local);
    effect->setLocalPose({}, {});
    auto release = effect->get<ParticleRemoverOnActiveFalse>();
    // Removed at once, so it is gone before play() switches the effect on.
    if (release && !releaseOnHide) release->destroyNow();
    play(effect);
}

/// Faces differ in size, but all are drawn alike: the eyes tell how big this one is.
static float sizeOfFace(Object& head) {
    constexpr float usual = 0.058f;                    // metres from the middle to an eye of the one that the templates fit
    auto eye = head.find("RightEye");
    // An eye 0.029 m from the middle gives half size; a head without that bone keeps size 1. The
    // sign is dropped, as the eye may lie on either side.
    return eye ? std::abs(eye->localPosition().x) / usual : 1;
}

/// What only people have: sleep over the head, and marks on the face.
void ParticleManager::onHead(CharacterStatus& who, ParticleKind kind, bool releaseOnHide) {
    auto animator = who.object()->get<Animator>();
    // The head is looked up once and remembered; while it is unknown and no enabled animator can
    // tell, nothing is made.
    if (!who.Headtrm && animator && animator->enabled()) who.Headtrm = animator->bone(who.HeadBone);
    if (!who.Headtrm) return;
    auto mark = [&](Ref<Object> from) {
        if (!from) return;                             // a scene without faces to mark
        // Not pooled: the scale fits this one face.
        auto effect = copy(from, who.Headtrm);
        effect->setLocalPose({}, {});
        effect->setLocalScale(Ones * sizeOfFace(*who.Headtrm));
        play(effect);
    };
    switch (kind) {
    case ParticleKind::ZZZ: return hang(Pool_ZZZ, ZZZ, who.Headtrm, releaseOnHide);
    // The void() gives both branches the same type; without a template nothing happens.
    case ParticleKind::Giddy: return Giddy ? hang(Pool_Giddy, Giddy, who.Headtrm, releaseOnHide) : void();
    case ParticleKind::Blush: return mark(Blush);
    case ParticleKind::ShadowFace: return mark(ShadowFace);
    case ParticleKind::Sweat: return mark(Sweat);
    case ParticleKind::Tears: return mark(Tears);
    case ParticleKind::Tongue:
        if (!BodyKinds::isChild(who.object())) mark(Tongue);
        return;
    default: return;
    }
}

void ParticleManager::EndGiddy(const Object& who) const {
    // Hidden but not destroyed: the stars keep their place in the pool and are shown again when
    // taken.
    for (auto& stars : Pool_Giddy.made)
        if (stars && stars->isBelow(&who)) stars->setActive(false);
}

Ref<Object> ParticleManager::MakeParticle(Ref<Object> target, ParticleKind kind, bool releaseOnHide, bool matchScale) {
    auto person = target->get<CharacterStatus>();
    auto on = [&](Ref<Object> from) {
        auto effect = copy(from, target);
        effect->setLocalPose({}, {});
        // Returned to the caller, who may change this copy freely.
        play(effect);
        return effect;
    };
    auto sphere = [&](Ref<Object> from) {
        auto effect = copy(from);
        // A third of a metre above the target's origin, and not attached, so it stays behind if
        // the target moves.
        effect->setPosition(target->position() + Up / 3);
        play(effect);
        return effect;
    };
    switch (kind) {
    case ParticleKind::Charm:
        copy(EffectCharm)->get<EffectAnime>()->StartAnime(target);
        return {};
    // Things get the sphere as well, but just for people is it handed back.
    case ParticleKind::SphereRe3: return person ? sphere(SphereEffectReverse) : (sphere(SphereEffectReverse), nullptr);
    case ParticleKind::SphereRe2: return person ? sphere(SphereEffectReverseShort) : nullptr;
    case ParticleKind::ZZZ:
        if (person) onHead(*person, kind, releaseOnHide);
        else hang(Pool_ZZZ, ZZZ, target, releaseOnHide);
        return {};
    case ParticleKind::Blush:
    case ParticleKind::ShadowFace:
    case ParticleKind::Sweat:
    case ParticleKind::Tears:
    case ParticleKind::Tongue:
    case ParticleKind::Giddy:
        if (person) onHead(*person, kind, releaseOnHide);
        return {};
    default: break;
    }
    // What follows is for things; a person asked to burn or steam gets nothing.
    if (person) return {};
    switch (kind) {
    // Released on hiding whatever the caller asked for.
    case ParticleKind::Fun: hang(Pool_Fun, Fun, target, true); return {};
    case ParticleKind::Fire: return on(Fire);
    case ParticleKind::CarSmoke: return on(CarSmoke);
    case ParticleKind::Yuge:
    case ParticleKind::YugeFuro: {
        auto steam = on(kind == ParticleKind::Yuge ? Yuge : YugeFuro);
        if (matchScale) steam->setLocalScale(target->localScale());
        return steam;
    }
    case ParticleKind::Sphere1: sphere(SphereEffect); return {};
    case ParticleKind::Explosive: {
        auto effect = sphere(SphereEffect);
        // Placed first and attached afterwards, so it goes along with the target; its scale then
        // counts in the target's own measure.
        effect->setParent(target);
        effect->setLocalScale(Ones);
        return {};
    }
    default: return {};
    }
}
