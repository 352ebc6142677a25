#include "npc/alarms.hpp"

#include "core/localize.hpp"
#include "npc/fight_side.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

static const Register<AttackStartAlertOnDamage> alertType("AttackStartAlertOnDamage", [](Fields<AttackStartAlertOnDamage>& it) {
    it.field("NotifyEnemiesAround", &AttackStartAlertOnDamage::NotifyEnemiesAround);
    it.field("JustOnce", &AttackStartAlertOnDamage::JustOnce);
    it.field("OnceFlag", &AttackStartAlertOnDamage::OnceFlag);
    it.field("Objs", &AttackStartAlertOnDamage::Objs);
    it.handler("AlertToObj", &AttackStartAlertOnDamage::AlertToObj);
    it.handler("AlertObjs", &AttackStartAlertOnDamage::AlertObjs);
});
static const Register<CalmdownTrigger> calmType("CalmdownTrigger");

void AttackStartAlertOnDamage::onWake() {
    boss_ = object()->get<CharacterAI>();
}

void AttackStartAlertOnDamage::AlertToObj() { later("AlertObjs", 0.1f); }

void AttackStartAlertOnDamage::AlertObjs() {
    logInformation("Alert ON " + name());
    if (JustOnce && std::exchange(OnceFlag, true)) return;
    if (NotifyEnemiesAround) AlertCol(30, "Enemy");
    for (auto& each : Objs) {
        if (!each) break;
        auto who = std::exchange(each, nullptr)->get<CharacterAI>();
        if (!who) continue;
        auto attacker = boss_ ? boss_->GetAttacker() : nullptr;
        if (!attacker && TownPlayer::here()) attacker = TownPlayer::now().m_Character;
        if (attacker) who->AttackStart(attacker);
    }
    Objs = {};
}

void AttackStartAlertOnDamage::AlertCol(float radius, const std::string& layer) {
    if (!boss_) return;
    for (auto& other : FightSide::around(*boss_, object()->position() + Vec3{0, 1.8f, 0}, radius, layer))
        if (auto who = other->object()->tag() == "Enemy" ? other->object()->get<CharacterAI>() : nullptr)
            who->AlertReceive(boss_->GetAttacker(), object());
}

void CalmdownTrigger::onTriggerEnter(const Contact& visitor) {
    if (!visitor.other || visitor.other->isTrigger()) return;
    auto body = visitor.other->object();
    auto who = body->get<CharacterAI>();
    if (!who || !body->get<CharacterStatus>()) return;
    if (body->tag() == "Character 1") Calm(*who);
    else if (body->tag() != "Player") return;          // whose feelings are the player's own
    if (TownMusic::here()) TownMusic::now().BattleCheckBGM();
}

void CalmdownTrigger::Calm(CharacterAI& who) {
    if (auto greetings = who.object()->get<ChatChange>(); greetings && who.m_EnemyType == EnemyType::ZeimuA) greetings->ForRich = false;
    who.ResetAim();
    bool fights = FightSide::isIn(who, {MoveMode::Chase, MoveMode::Attack}), flees = who.isMoveMode == MoveMode::Runaway;
    if (flees) who.DuckingOFF();
    if (fights || flees) who.ChangeMoveMode(MoveMode::Idle, true, true);
    who.StopMove(true);
    if (who.m_chatEvent) {
        who.m_chatEvent->ResetAisatu();
        who.m_chatEvent->Chat(Localize::FindAisatu("落ち着いた！！"));
    }
    who.m_CharacterStatus->isMood = std::max(who.m_CharacterStatus->isMood, 0);
    who.NavMeshOFF();
}
