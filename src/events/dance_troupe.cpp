/*
 * Runs a fight in waves that begins with a dance. The player's contact starts CharacterShow(0),
 * which brings a few dancers, links them by an alarm and only then enables the component. From
 * there onStep watches: when all are beaten it starts the next wave or awards the trophy, and when
 * the player is far away it resets everything. Started blocks a second start, and WaveCount tells
 * which wave is there.
 */
#include "events/dance_troupe.hpp"

#include "combat/condition.hpp"
#include "effects/particle_manager.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/alarms.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "people/body/animation_starts.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"

static const Register<BlackSheckersManager> type("BlackSheckersManager", [](Fields<BlackSheckersManager>& it) {
    it.field("BlackTrm", &BlackSheckersManager::BlackTrm);
    it.field("RedTrm", &BlackSheckersManager::RedTrm);
    it.field("LastWave", &BlackSheckersManager::LastWave);
});

void BlackSheckersManager::onWake() {
    Instance = this;
    // Nothing to watch yet: onStep rests until CharacterShow has a complete wave.
    setEnabled(false);
}

void BlackSheckersManager::onTriggerEnter(const Contact& guest) {
    if (!Started && isPlayer(guest) && !enemiesAreOff()) start(CharacterShow(0));
}

/// They fall from the sky: the first wave dances, the next ones are angry.
void BlackSheckersManager::place(const char* who, const Object& point, int wave) {
    constexpr float height = 10;
    auto body = bring(who, point);
    EnemyObj.push_back(body);
    if (wave == 0) return;
    body->get<RigidbodyCharacterController>()->SetPosition(point.position() + Up * height);
    if (auto effects = ParticleManager::Instance) effects->MakeParticle(body, ParticleKind::SphereRe3, true, false);
}

Routine BlackSheckersManager::CharacterShow(int wave) {
    constexpr size_t blackDancers = 1, redDancers = 4;
    // Set before the first wait, so that another contact meanwhile does not start a second show.
    Started = true;
    CharacterHide();
    // Only the dance is limited. With 3 black and 8 red places, wave 0 brings 1 + 4 = 5 dancers
    // and wave 1 brings all 11.
    for (size_t i = 0; i < BlackTrm.size() && (wave > 0 || i < blackDancers); i++) {
        place("Enemy/BlackTaitsu", *BlackTrm[i], wave);
        co_await seconds(0.03f);
    }
    for (size_t i = 0; i < RedTrm.size() && (wave > 0 || i < redDancers); i++) {
        place("Enemy/RedTaitsu", *RedTrm[i], wave);
        co_await nextFrame();
    }
    co_await seconds(0.1f);
    List<Ref<Object>> all;
    all.items() = EnemyObj;
    // A second pass, since everybody's alarm needs the list of the whole wave, which is complete
    // only now.
    for (auto& one : EnemyObj) {
        auto mind = one->get<CharacterAI>();
        one->add<AttackStartAlertOnDamage>()->Objs = all.copy();
        mind->EventOnDamage = true;
        mind->m_Event = "AttackStartAlertOnDamage.AlertToObj";
        if (wave > 0) Orders::fight(*one, TownPlayer::now().m_Character);
        else {
            auto dance = one->find("Mesh")->add<GenericAnimeStartOnEnable>();
            dance->BaseAnimeName = dance->UpperAnimeName = "dance_shecker";
        }
    }
    setEnabled(true);
}

void BlackSheckersManager::CharacterHide() { mission::sendAway(EnemyObj); }

bool BlackSheckersManager::allBeaten() const {
    // Whoever is gone counts as beaten. The test for empty is needed because all_of is true for an
    // empty list.
    return !EnemyObj.empty() && std::all_of(EnemyObj.begin(), EnemyObj.end(), [](auto& one) { return !one || knockedOut(one); });
}

void BlackSheckersManager::onStep() {
    if (FrameSlots::FrameCnt != 1 && FrameSlots::FrameCnt != 16) return;
    constexpr float far = 60;
    if (!BlackTrm.empty() && distance(TownPlayer::now().m_Character->position(), BlackTrm[0]->position()) > far) {
        CharacterHide();                               // whoever comes back finds them dancing
        setEnabled(false);
        Started = false;
        WaveCount = 0;
        return;
    }
    if (!allBeaten()) return;
    // Off before the next wave is made, or onStep could judge it while it is still incomplete.
    setEnabled(false);
    // With LastWave = 1, beating the dancers gives 0 < 1 and brings wave 1. Beating that gives 1 <
    // 1, which is false, and the trophy follows.
    if (WaveCount < LastWave) {
        start(CharacterShow(++WaveCount));
        mission::say("敵の増援が来た！", 3);
        mission::sound("paan");
        return;
    }
    TrophyManager::Instance->MissionClear(TrophyID::BlackSheckerLV1);
    CharacterHide();
}
