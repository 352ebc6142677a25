// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "combat/anime_rotate.hpp"
#include "combat/hit_triggers.hpp"
#include "combat/weapon_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<AnimeRotate> animeRotateType("AnimeRotate", [](Fields<AnimeRotate>& it) {
    it.field("Local", &AnimeRotate::Local); it.field("plus", &AnimeRotate::plus); it.field("loop", &AnimeRotate::loop);
    it.field("reverse", &AnimeRotate::reverse); it.field("ReverseSoft", &AnimeRotate::ReverseSoft);
    it.field("KaitenJiku", &AnimeRotate::KaitenJiku); it.field("RotateV", &AnimeRotate::RotateV);
    it.field("TimeNum", &AnimeRotate::TimeNum); it.field("speed", &AnimeRotate::speed); it.field("Angle", &AnimeRotate::Angle);
});
// Registered by name alone, so m_CharacterStatus is not among the fields that data can fill in.
static const Register<KickAttackHitCollider> kickAttackHitColliderType("KickAttackHitCollider");
static const Register<EnemyHitTrigger> enemyHitTriggerType("EnemyHitTrigger", [](Fields<EnemyHitTrigger>& it) {
    it.field("Enter", &EnemyHitTrigger::Enter); it.field("FriendTarget", &EnemyHitTrigger::FriendTarget);
    it.field("hits", &EnemyHitTrigger::hits);
});

// The index is not looked at, and Enemy stays as it was.
void EnemyHitTrigger::DeleteHitEnemy(int) { notBuilt("EnemyHitTrigger::DeleteHitEnemy"); }
// Enemy and FriendTarget keep what they held, so a caller cannot count on an empty list
// afterwards.
void EnemyHitTrigger::DeleteAll() { notBuilt("EnemyHitTrigger::DeleteAll"); }

// Both arguments are ignored and no weapon changes. A real body has to replace this line, not join
// it, since two definitions of one method would not link.
void WeaponManager::ChangeFunnyModeWeapon(bool, Ref<Object>) { notBuilt("WeaponManager::ChangeFunnyModeWeapon"); }
