// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"
#include "traffic/barrier_script.hpp"
#include "traffic/car_attack.hpp"
#include "traffic/car_health.hpp"
#include "traffic/police_manager.hpp"
#include "traffic/ufo.hpp"

static const Register<BarrierScript> barrierScriptType("BarrierScript", [](Fields<BarrierScript>& it) {
    it.field("BarrierLife", &BarrierScript::BarrierLife);
});
static const Register<CarAttack, DestructableS> carAttackType("CarAttack", [](Fields<CarAttack>& it) {
    it.field("Passenger_ChatEvent", &CarAttack::Passenger_ChatEvent);
});
static const Register<CarHealth, Health> carHealthType("CarHealth");
static const Register<PoliceManager> policeManagerType("PoliceManager", [](Fields<PoliceManager>& it) {
    it.field("PatoCars", &PoliceManager::PatoCars); it.field("SpawnPoint", &PoliceManager::SpawnPoint);
    it.field("SpawnPointSchool", &PoliceManager::SpawnPointSchool); it.field("SpawnPointKoban", &PoliceManager::SpawnPointKoban);
    it.field("PoliceManCopy", &PoliceManager::PoliceManCopy); it.field("PoliceWomanCopy", &PoliceManager::PoliceWomanCopy);
    it.field("PoliceManLive", &PoliceManager::PoliceManLive); it.field("PoliceParent", &PoliceManager::PoliceParent);
    it.field("RunawayPoint_Mizuumi", &PoliceManager::RunawayPoint_Mizuumi);
    it.field("maxReinforcementBudget", &PoliceManager::maxReinforcementBudget);
    it.field("reinforcementBudget", &PoliceManager::reinforcementBudget); it.field("spawnWaves", &PoliceManager::spawnWaves);
    it.field("maxSpawnWaves", &PoliceManager::maxSpawnWaves); it.field("reinforcements", &PoliceManager::reinforcements);
});
static const Register<UFOManager> uFOManagerType("UFOManager");
static const Register<UFOMissionManager> uFOMissionManagerType("UFOMissionManager");
static const Register<UFO_AI> uFO_AIType("UFO_AI");

void BarrierScript::BarrierStart() { notBuilt("BarrierScript::BarrierStart"); }
void BarrierScript::LifeMinus() { notBuilt("BarrierScript::LifeMinus"); }
void BarrierScript::onWake() {}

void CarAttack::AttackSwitch(bool armed, bool) { ON = armed; }
void CarAttack::SetAttacker(Ref<Object> driver) { m_Originator = driver; }
void CarAttack::PlaySound() { notBuilt("CarAttack::PlaySound"); }
void CarAttack::ChatOFF() { Passenger_ChatEvent = {}; }
void CarAttack::onStart() {}
void CarAttack::onCollisionEnter(const Contact&) { notBuilt("CarAttack::onCollisionEnter"); }

void CarHealth::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitGameObject) {
    Health::Damage(amount, position, force, radius, attacker, hitGameObject);
}
void CarHealth::Heal(float amount) { Health::Heal(amount); }
void CarHealth::EnabledONlate() { notBuilt("CarHealth::EnabledONlate"); }
void CarHealth::onWake() { Health::onWake(); }
void CarHealth::onStart() {}


bool PoliceManager::KeikanChase(bool, Ref<Object>) { return notBuilt("PoliceManager::KeikanChase"); }
void PoliceManager::PoliceDie(Ref<Object>) { notBuilt("PoliceManager::PoliceDie"); }
void PoliceManager::ResetPoliceMaxCnt() { notBuilt("PoliceManager::ResetPoliceMaxCnt"); }
void PoliceManager::ClearPolice() { notBuilt("PoliceManager::ClearPolice"); }

void UFOManager::CharacterBeginCheck() { notBuilt("UFOManager::CharacterBeginCheck"); }
void UFOManager::CharacterHide() { notBuilt("UFOManager::CharacterHide"); }

void UFOMissionManager::EventStart(int) { notBuilt("UFOMissionManager::EventStart"); }
void UFOMissionManager::HideInvoke() { notBuilt("UFOMissionManager::HideInvoke"); }

void UFO_AI::Damage() { notBuilt("UFO_AI::Damage"); }
