/*
 * Gives the trophies for a cleared mine field and for a hit archery target. A mine that is
 * disabled asks the field's manager for a check, which gives the trophy once no mine in the list
 * is active. The target acts by itself.
 */
#include "events/school_events.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

static const Register<JiraiEventManager> mines("JiraiEventManager", [](Fields<JiraiEventManager>& it) {
    it.field("Jirais1", &JiraiEventManager::Jirais1);
    it.handler("CheckTrophy", &JiraiEventManager::CheckTrophy);
});
static const Register<JiraiEventCheck> mine("JiraiEventCheck");
static const Register<KyudoMatoTrigger> target("KyudoMatoTrigger");
static const Register<DanbelTrigger> weights("DanbelTrigger");

// ---- Mines ----

/// A moment later: when the player leaves town all mines go, and that is nobody's merit.
void JiraiEventCheck::onDisable() {
    if (auto field = JiraiEventManager::Instance) field->later("CheckTrophy", 0);
}

void JiraiEventManager::CheckTrophy() {
    for (auto& one : Jirais1)
        if (one && one->activeSelf()) return;
    // Without this test a field with no mines listed would count as cleared, since the loop finds
    // none standing.
    if (!Jirais1.empty()) TrophyManager::Instance->MissionClear(TrophyID::JiraiJokyo);
}

// ---- Archery ----

void KyudoMatoTrigger::onTriggerEnter(const Contact& arrow) {
    if (!arrow.other || arrow.other->isTrigger() || arrow.otherObject->tag() != "Arrow") return;
    TrophyManager::Instance->MissionClear(TrophyID::KyudoMato);
    // The target removes itself, so a second arrow earns nothing.
    destroy();
}

