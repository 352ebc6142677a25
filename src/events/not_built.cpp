// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "events/door_open.hpp"
#include "events/elevator.hpp"
#include "events/enter_area.hpp"
#include "events/gangs.hpp"
#include "events/impulse.hpp"
#include "events/park.hpp"
#include "events/school_events.hpp"
#include "events/shows.hpp"
#include "events/switch_select_trigger.hpp"
#include "platform/animation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<EnterArea> enterAreaType("EnterArea", [](Fields<EnterArea>& it) {
    it.field("num", &EnterArea::num); it.field("AreaName", &EnterArea::AreaName);
});
static const Register<YakuzaEventManager> yakuzaEventManagerType("YakuzaEventManager");
static const Register<BotangumiDungeonManager> botangumiDungeonManagerType("BotangumiDungeonManager", [](Fields<BotangumiDungeonManager>& it) {
    it.field("SpawnedEnemies", &BotangumiDungeonManager::SpawnedEnemies); it.field("Bosses", &BotangumiDungeonManager::Bosses);
    it.field("BotangumiInsideObj", &BotangumiDungeonManager::BotangumiInsideObj);
});
static const Register<KickBoxingManager> kickBoxingManagerType("KickBoxingManager", [](Fields<KickBoxingManager>& it) {
    it.field("Members", &KickBoxingManager::Members); it.field("Cleared", &KickBoxingManager::Cleared);
    it.field("Engaged", &KickBoxingManager::Engaged);
});
static const Register<ImpulseCollider> impulseColliderType("ImpulseCollider", [](Fields<ImpulseCollider>& it) {
    it.field("isWeapon", &ImpulseCollider::isWeapon); it.field("HitEffect", &ImpulseCollider::HitEffect);
    it.field("AttackerNull", &ImpulseCollider::AttackerNull); it.field("TagCheck", &ImpulseCollider::TagCheck);
    it.field("Originalobj", &ImpulseCollider::Originalobj); it.field("RagdollTime", &ImpulseCollider::RagdollTime);
    it.field("DamageNum", &ImpulseCollider::DamageNum); it.field("SoundName", &ImpulseCollider::SoundName);
    it.field("IgnoreTag", &ImpulseCollider::IgnoreTag);
});
static const Register<ImpulseTrigger> impulseTriggerType("ImpulseTrigger");
static const Register<HouseBreak> houseBreakType("HouseBreak");
static const Register<YuenchiSwitchSpeedTrigger> yuenchiSwitchSpeedTriggerType("YuenchiSwitchSpeedTrigger", [](Fields<YuenchiSwitchSpeedTrigger>& it) {
    it.field("NowSpeedNum", &YuenchiSwitchSpeedTrigger::NowSpeedNum); it.field("Min", &YuenchiSwitchSpeedTrigger::Min);
    it.field("Max", &YuenchiSwitchSpeedTrigger::Max); it.field("DefaultValue", &YuenchiSwitchSpeedTrigger::DefaultValue);
    it.field("Value", &YuenchiSwitchSpeedTrigger::Value); it.field("Minus", &YuenchiSwitchSpeedTrigger::Minus);
});
static const Register<YuenchiFreeFallCage> yuenchiFreeFallCageType("YuenchiFreeFallCage");
static const Register<YuenchiCastleFireworksManager> yuenchiCastleFireworksManagerType("YuenchiCastleFireworksManager");
static const Register<MatsuriManager> matsuriManagerType("MatsuriManager");
static const Register<SuberidaiTrigger> suberidaiTriggerType("SuberidaiTrigger", [](Fields<SuberidaiTrigger>& it) {
    it.field("StartTrm", &SuberidaiTrigger::StartTrm);
});
static const Register<KateikaManager> kateikaManagerType("KateikaManager", [](Fields<KateikaManager>& it) {
    it.field("Ankous", &KateikaManager::Ankous); it.field("KnifeFork", &KateikaManager::KnifeFork);
    it.field("Hashi", &KateikaManager::Hashi); it.field("Spoons", &KateikaManager::Spoons);
    it.field("AnkouCooked", &KateikaManager::AnkouCooked); it.field("AnkouClearFlag", &KateikaManager::AnkouClearFlag);
});
static const Register<EventObjManager> eventObjManagerType("EventObjManager", [](Fields<EventObjManager>& it) {
    it.field("ZeimuKakusiLight", &EventObjManager::ZeimuKakusiLight);
    it.field("ZeimuKakusiSwitchTrigger", &EventObjManager::ZeimuKakusiSwitchTrigger);
});
static const Register<Event_TeddyShowBegin> event_TeddyShowBeginType("Event_TeddyShowBegin", [](Fields<Event_TeddyShowBegin>& it) {
    it.field("TeddyShowed", &Event_TeddyShowBegin::TeddyShowed);
});
static const Register<Event_TeddyShowExitLightReset> event_TeddyShowExitLightResetType("Event_TeddyShowExitLightReset");
static const Register<MikoshiIkPoints> mikoshiIkPointsType("MikoshiIkPoints", [](Fields<MikoshiIkPoints>& it) {
    it.field("Mirror", &MikoshiIkPoints::Mirror);
});

void YakuzaEventManager::Reset() { notBuilt("YakuzaEventManager::Reset"); }
void YakuzaEventManager::DestroyMob() { notBuilt("YakuzaEventManager::DestroyMob"); }
void YakuzaEventManager::WeaponYakuzaRespawn() { notBuilt("YakuzaEventManager::WeaponYakuzaRespawn"); }

void BotangumiDungeonManager::MakeBuilding() { notBuilt("BotangumiDungeonManager::MakeBuilding"); }
void BotangumiDungeonManager::ResetBuilding() { notBuilt("BotangumiDungeonManager::ResetBuilding"); }
void BotangumiDungeonManager::CarONOFF(bool) { notBuilt("BotangumiDungeonManager::CarONOFF"); }

void YuenchiSwitchSpeedTrigger::SpeedUp() { notBuilt("YuenchiSwitchSpeedTrigger::SpeedUp"); }
void YuenchiSwitchSpeedTrigger::SpeedDown() { notBuilt("YuenchiSwitchSpeedTrigger::SpeedDown"); }

void YuenchiCastleFireworksManager::StartFireWorks() { notBuilt("YuenchiCastleFireworksManager::StartFireWorks"); }

void MatsuriManager::StartFireWorks() { notBuilt("MatsuriManager::StartFireWorks"); }

void KateikaManager::AnkouCookSet() { notBuilt("KateikaManager::AnkouCookSet"); }
void KateikaManager::AnkouLifeReset() { notBuilt("KateikaManager::AnkouLifeReset"); }
bool KateikaManager::CheckClear(Ref<Object>) { return notBuilt("KateikaManager::CheckClear"); }

void Event_TeddyShowExitLightReset::LightReset() { notBuilt("Event_TeddyShowExitLightReset::LightReset"); }
