// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "traffic/barrier_script.hpp"
#include "traffic/ufo.hpp"

static const Register<BarrierScript> barrierScriptType("BarrierScript", [](Fields<BarrierScript>& it) {
    it.field("BarrierLife", &BarrierScript::BarrierLife);
});
static const Register<UFOManager> uFOManagerType("UFOManager");
static const Register<UFOMissionManager> uFOMissionManagerType("UFOMissionManager");
static const Register<UFO_AI> uFO_AIType("UFO_AI");

void BarrierScript::BarrierStart() { notBuilt("BarrierScript::BarrierStart"); }
void BarrierScript::LifeMinus() { notBuilt("BarrierScript::LifeMinus"); }
void BarrierScript::onWake() {}





void UFOManager::CharacterBeginCheck() { notBuilt("UFOManager::CharacterBeginCheck"); }
void UFOManager::CharacterHide() { notBuilt("UFOManager::CharacterHide"); }

void UFOMissionManager::EventStart(int) { notBuilt("UFOMissionManager::EventStart"); }
void UFOMissionManager::HideInvoke() { notBuilt("UFOMissionManager::HideInvoke"); }

void UFO_AI::Damage() { notBuilt("UFO_AI::Damage"); }
