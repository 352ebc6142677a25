#include "combat/fair_play.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "events/event_guest.hpp"
#include "npc/fight_side.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "traffic/police_manager.hpp"

// A cry for help goes round, and each who hears it joins in, sulks or runs. Confusion ends all of that for a while.

namespace {
constexpr float HeardAt = 1.8f;                        // metres above the ground
constexpr float BetweenAlarms = 0.5f;
constexpr int   TooFondToFight = 10, Sulks = -3;

/// A gang hears only its own, enemies only enemies; nobody takes an enemy's side, nor that of whom the police are after, and
/// no officer goes after another.
bool concerns(const CharacterAI& me, Object& attacker, Object& sender) {
    if (!FairPlay::mayFight(*me.object(), attacker)) return false;
    bool sameGang = me.m_EnemyType != EnemyType::None, enemy = me.object()->tag() == "Enemy";
    auto theirs = sender.get<CharacterAI>();
    if (sameGang && !(theirs && theirs->m_EnemyType == me.m_EnemyType)) return false;
    if ((enemy || me.BecomeEnemyWhenAttacker) && (attacker.tag() == "Enemy" || sender.tag() != "Enemy")) return false;
    if (!sameGang && !enemy && sender.tag() == "Enemy" && attacker.tag() != "Enemy") return false;
    if (PoliceManager::isOfficer(attacker)) {
        auto police = PoliceManager::Instance;
        if (PoliceManager::isOfficer(*me.object()) || (police && police->isAfter(sender))) return false;
    }
    return me.m_Attacker[0] != &sender;
}
}

void Fighter::AlertCol(float radius, const std::string& layer) {
    auto now = static_cast<float>(Time::now());
    if (now - LastAlertTime < BetweenAlarms) return;
    LastAlertTime = now;
    for (auto& other : FightSide::around(mind(), object()->position() + Vec3{0, HeardAt, 0}, radius, layer)) {
        const auto& tag = other->object()->tag();
        auto        who = tag == "Player" || tag == "Bunshin" ? nullptr : other->object()->get<CharacterAI>();
        if (who) who->AlertReceive(m_Attacker[0], object());
    }
}

void Fighter::AlertReceive(Ref<Object> attacker, Ref<Object> sender) {
    if (!attacker || !sender || object()->get<Onlooker>() || !concerns(mind(), *attacker, *sender)) return;
    if (isMoveMode == MoveMode::Runaway || waitsFor("RunawayStart")) return;   // whoever runs does not turn round for a cry
    auto leader = mind().DefendHuman ? mind().DefendCharacter : nullptr;
    if (leader && (leader == attacker || leader == sender)) return;            // friends stay at one's side
    CheckWeapons();
    bool stranger = attacker->name() != name();
    if (!CanFightBack()) {
        if (!m_Agent) return;
        if (m_chatEvent) {
            m_chatEvent->Chat("！？", 10, -1, 0, true);
            m_chatEvent->str_Aisatu = Localize::FindChat("！？");
        }
        if (stranger) AttackerAdd(attacker);
        mind().ChangeMoveMode(MoveMode::Runaway, true, true);
        WalkStop = false;
        Speed = 1;
        return;
    }

    if (stranger) AttackerAdd(attacker);
    if (m_Sit && m_Sit->IsActive()) {
        m_Sit->StopAbility();
        m_RigidbodyCC->TryStopAllAbilities();
    }
    auto them = attacker->get<CharacterStatus>();
    if (!them || m_CharacterStatus->Likes(them->ID) <= TooFondToFight) {
        isPurposeMode = PurposeMode::Attacker;
        mind().ChangeMoveMode(MoveMode::Attack, true, true);
    } else {
        m_CharacterStatus->AddLike(them->ID, Sulks);
        if (m_CharacterStatus->ID >= 0) them->AddLike(m_CharacterStatus->ID, Sulks);
    }
    if (m_chatEvent) {
        m_chatEvent->Chat(Localize::FindChat("Cut it out!"), 5, -1, 0, true);
        m_chatEvent->str_Aisatu = Localize::FindChat(m_CharacterStatus->Sex ? "How dare you!" : "Who do you think I am?!");
    }
    SetSpeed(1);
}

// ---- Confusion ----

void Fighter::ConfusionStartInvoke() { ConfusionStartInvoke(true); }
void Fighter::ConfusionStartInvoke(float seconds) { later("ConfusionStartInvokeFalse", seconds); }
void Fighter::ConfusionStartInvokeFalse() { ConfusionStartInvoke(false); }

void Fighter::StarsGone() {
    if (auto effects = ParticleManager::Instance) effects->EndGiddy(*object());
}

/// It turns like a top, and sees stars.
void Fighter::ConfusionStartInvoke(bool endFight) {
    if (m_RigidbodyCC) {
        if (Chance::range(0, 2)) Plays = m_RigidbodyCC->play({.base = "walk_poison", .upper = "walk_poison", .walks = true});
        else Plays = m_RigidbodyCC->play({.upper = "HakutyouAttack_loop", .walks = true});
    }
    static const char* babble[] = {"くぇぽあぴぷしゅじこ▽！？", "×◎ぷげひこ！？", "ぷぇひっ？！ぷあうぇぴっぴ！！", "ふじこっ！？"};
    if (auto effects = ParticleManager::Instance) {
        effects->MakeParticle(object(), ParticleKind::Giddy, true, false);
        later("StarsGone", 10);
    }
    if (m_chatEvent) m_chatEvent->Chat(Localize::FindChat(babble[Chance::range(0, 4)]), 30, -1, 0, true);
    if (!endFight || (isMoveMode != MoveMode::Chase && isMoveMode != MoveMode::Attack)) return;
    mind().ChangeMoveMode(MoveMode::Idle, true, true);
    AttackerReset(true);
}
