// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "traffic/barrier_script.hpp"
#include "traffic/police_manager.hpp"
#include "traffic/ufo.hpp"

static const Register<BarrierScript> barrierScriptType("BarrierScript", [](Fields<BarrierScript>& it) {
    it.field("BarrierLife", &BarrierScript::BarrierLife);
});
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




bool PoliceManager::KeikanChase(bool, Ref<Object>) { return notBuilt("PoliceManager::KeikanChase"); }
void PoliceManager::PoliceDie(Ref<Object>) { notBuilt("PoliceManager::PoliceDie"); }
void PoliceManager::ResetPoliceMaxCnt() { notBuilt("PoliceManager::ResetPoliceMaxCnt"); }
void PoliceManager::ClearPolice() { notBuilt("PoliceManager::ClearPolice"); }

void UFOManager::CharacterBeginCheck() { notBuilt("UFOManager::CharacterBeginCheck"); }
void UFOManager::CharacterHide() { notBuilt("UFOManager::CharacterHide"); }

void UFOMissionManager::EventStart(int) { notBuilt("UFOMissionManager::EventStart"); }
void UFOMissionManager::HideInvoke() { notBuilt("UFOMissionManager::HideInvoke"); }

void UFO_AI::Damage() { notBuilt("UFO_AI::Damage"); }
