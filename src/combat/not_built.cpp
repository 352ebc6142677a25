// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "combat/anime_rotate.hpp"
#include "combat/hit_triggers.hpp"
#include "combat/ragdoll_generater.hpp"
#include "combat/weapon_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<AnimeRotate> animeRotateType("AnimeRotate", [](Fields<AnimeRotate>& it) {
    it.field("Local", &AnimeRotate::Local); it.field("plus", &AnimeRotate::plus); it.field("loop", &AnimeRotate::loop);
    it.field("reverse", &AnimeRotate::reverse); it.field("ReverseSoft", &AnimeRotate::ReverseSoft);
    it.field("KaitenJiku", &AnimeRotate::KaitenJiku); it.field("RotateV", &AnimeRotate::RotateV);
    it.field("TimeNum", &AnimeRotate::TimeNum); it.field("speed", &AnimeRotate::speed); it.field("Angle", &AnimeRotate::Angle);
});
static const Register<KickAttackHitCollider> kickAttackHitColliderType("KickAttackHitCollider");
static const Register<EnemyHitTrigger> enemyHitTriggerType("EnemyHitTrigger", [](Fields<EnemyHitTrigger>& it) {
    it.field("Enter", &EnemyHitTrigger::Enter); it.field("FriendTarget", &EnemyHitTrigger::FriendTarget);
    it.field("hits", &EnemyHitTrigger::hits);
});
static const Register<RagdollGenerater> ragdollGeneraterType("RagdollGenerater", [](Fields<RagdollGenerater>& it) {
    it.field("RagdollCopy", &RagdollGenerater::RagdollCopy); it.field("ragdollType", &RagdollGenerater::ragdollType);
    it.field("OnDeathOnly", &RagdollGenerater::OnDeathOnly); it.field("Head_T", &RagdollGenerater::Head_T);
    it.field("Neck_T", &RagdollGenerater::Neck_T); it.field("Hip_T", &RagdollGenerater::Hip_T);
    it.field("Chest_T", &RagdollGenerater::Chest_T); it.field("Chest2_T", &RagdollGenerater::Chest2_T);
    it.field("UpperBody_T", &RagdollGenerater::UpperBody_T); it.field("ShoulderL_T", &RagdollGenerater::ShoulderL_T);
    it.field("ShoulderR_T", &RagdollGenerater::ShoulderR_T); it.field("ArmL_T", &RagdollGenerater::ArmL_T);
    it.field("ArmR_T", &RagdollGenerater::ArmR_T); it.field("Arm2L_T", &RagdollGenerater::Arm2L_T);
    it.field("Arm2R_T", &RagdollGenerater::Arm2R_T); it.field("HandL_T", &RagdollGenerater::HandL_T);
    it.field("HandR_T", &RagdollGenerater::HandR_T); it.field("LegL_T", &RagdollGenerater::LegL_T);
    it.field("LegR_T", &RagdollGenerater::LegR_T); it.field("KneeL_T", &RagdollGenerater::KneeL_T);
    it.field("KneeR_T", &RagdollGenerater::KneeR_T); it.field("FootL_T", &RagdollGenerater::FootL_T);
    it.field("FootR_T", &RagdollGenerater::FootR_T); it.field("HipPos", &RagdollGenerater::HipPos);
    it.field("isRagDoll", &RagdollGenerater::isRagDoll); it.field("isRagDollDestroy", &RagdollGenerater::isRagDollDestroy);
    it.field("RagdollCount", &RagdollGenerater::RagdollCount); it.field("Initialized", &RagdollGenerater::Initialized);
});
static const Register<RagdollManager> ragdollManagerType("RagdollManager", [](Fields<RagdollManager>& it) {
    it.field("RagdollGirl", &RagdollManager::RagdollGirl); it.field("RagdollBoy", &RagdollManager::RagdollBoy);
    it.field("RagdollGirlAltRig", &RagdollManager::RagdollGirlAltRig); it.field("RagdollBoyAltRig", &RagdollManager::RagdollBoyAltRig);
    it.field("RagdollRobo2Hokou", &RagdollManager::RagdollRobo2Hokou); it.field("RagdollTeddy", &RagdollManager::RagdollTeddy);
});
static const Register<HeldItemType> heldItemTypeType("HeldItemType", [](Fields<HeldItemType>& it) {
    it.field("m_ID", &HeldItemType::m_ID);
});
static const Register<WeaponManager> weaponManagerType("WeaponManager", [](Fields<WeaponManager>& it) {
    it.field("Pistol", &WeaponManager::Pistol); it.field("Shotgun", &WeaponManager::Shotgun);
    it.field("AssaultRifle", &WeaponManager::AssaultRifle); it.field("SniperRifle", &WeaponManager::SniperRifle);
    it.field("RocketLauncher", &WeaponManager::RocketLauncher); it.field("BeamLauncher", &WeaponManager::BeamLauncher);
    it.field("Katana", &WeaponManager::Katana); it.field("SlingShot", &WeaponManager::SlingShot);
    it.field("PistolBullet", &WeaponManager::PistolBullet); it.field("ShotgunBullet", &WeaponManager::ShotgunBullet);
    it.field("AssaultRifleBullet", &WeaponManager::AssaultRifleBullet);
    it.field("SniperRifleBullet", &WeaponManager::SniperRifleBullet);
    it.field("RocketLauncherBullet", &WeaponManager::RocketLauncherBullet);
    it.field("BeamLauncherBullet", &WeaponManager::BeamLauncherBullet);
});

void EnemyHitTrigger::DeleteHitEnemy(int) { notBuilt("EnemyHitTrigger::DeleteHitEnemy"); }
void EnemyHitTrigger::DeleteAll() { notBuilt("EnemyHitTrigger::DeleteAll"); }

bool RagdollGenerater::RagdollSet(Ref<Object>) { return notBuilt("RagdollGenerater::RagdollSet"); }
void RagdollGenerater::RagdollSetFromType() { notBuilt("RagdollGenerater::RagdollSetFromType"); }
void RagdollGenerater::RagdollON(float, bool) { notBuilt("RagdollGenerater::RagdollON"); }
void RagdollGenerater::RagdollOFF() { notBuilt("RagdollGenerater::RagdollOFF"); }
void RagdollGenerater::RagdollOnStart(float) { notBuilt("RagdollGenerater::RagdollOnStart"); }
void RagdollGenerater::RagdollFreeze() { notBuilt("RagdollGenerater::RagdollFreeze"); }
bool RagdollGenerater::isRagdollCheck() const { return notBuilt("RagdollGenerater::isRagdollCheck"); }
void RagdollGenerater::AddExplosionForceRigidbodies(float, Vec3, float, float) { notBuilt("RagdollGenerater::AddExplosionForceRigidbodies"); }
void RagdollGenerater::FreezeRigidbody(bool, bool) { notBuilt("RagdollGenerater::FreezeRigidbody"); }
void RagdollGenerater::UnFreezeRigidbody() { notBuilt("RagdollGenerater::UnFreezeRigidbody"); }
void RagdollGenerater::HeadRB_ONOFF(bool) { notBuilt("RagdollGenerater::HeadRB_ONOFF"); }
void RagdollGenerater::ResetVelocity() { notBuilt("RagdollGenerater::ResetVelocity"); }
void RagdollGenerater::HipReset() { notBuilt("RagdollGenerater::HipReset"); }
void RagdollGenerater::ResetRootPosition() { notBuilt("RagdollGenerater::ResetRootPosition"); }
void RagdollGenerater::HipTrmTo0() { notBuilt("RagdollGenerater::HipTrmTo0"); }
void RagdollGenerater::ResetTransform() { notBuilt("RagdollGenerater::ResetTransform"); }
void RagdollGenerater::FistColOFF() { notBuilt("RagdollGenerater::FistColOFF"); }
void RagdollGenerater::UpdateOffScreenON() { notBuilt("RagdollGenerater::UpdateOffScreenON"); }
void RagdollGenerater::IsNAN_and_IsInfinityReset() { notBuilt("RagdollGenerater::IsNAN_and_IsInfinityReset"); }

void WeaponManager::ChangeFunnyModeWeapon(bool, Ref<Object>) { notBuilt("WeaponManager::ChangeFunnyModeWeapon"); }
