/*
 * Puts up the hideout's interior, keeps account of the enemies in it and clears everything away
 * again. MakeBuilding has to come first, since ResetBuilding does nothing without a building.
 * Enemies enter through MakeMob, which lists each of them in SpawnedEnemies and the bosses in
 * Bosses as well. Those two lists decide whether the special boss gets help and when the trophy is
 * won.
 */
#include "events/gang_dungeon.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "events/ufo_ai.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "talk/chat_event.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_warps.hpp"

static const Register<BotangumiDungeonManager> type("BotangumiDungeonManager", [](Fields<BotangumiDungeonManager>& it) {
    it.handler("BossReinforceCheck", &BotangumiDungeonManager::BossReinforceCheck);
    it.handler("RestoreBattleMusic", &BotangumiDungeonManager::RestoreBattleMusic);
    it.handler("BossBeaten", &BotangumiDungeonManager::BossBeaten);
});

static constexpr const char *Worker = "Enemy/sagyouin2facenum1", *Shooter = "Enemy/Yakuza2_FBX_LOD3Botangumi", *Boss = "Enemy/KumityoBotangumi",
                            *Swordsman = "Enemy/Yakuza2_BotangumiKatana", *Robot = "Enemy/Robo_Tire", *SpecialBoss = "Enemy/KumityoBotangumiSP";

// ---- The building ----

void BotangumiDungeonManager::MakeBuilding() {
    constexpr Bounds inside{{242.7f, 49.73f, 496.11f}, {337.8f, 106.3f, 548.7f}};
    if (BotangumiInsideObj) return;
    sewAhead({Worker, Shooter, Boss, Swordsman, SpecialBoss});
    BotangumiInsideObj = copy(Resources::object(InteriorPath));
    // The paths are rebuilt after the interior has been put in place, and only within its bounds,
    // so that the rest of the town keeps its own.
    if (Navigation::built()) Navigation::rebuildInside(inside);
    auto& town = TownMusic::now();
    town.Play_BGM_BotangumiInside();
    town.BGM_DungeonON = true;
    float place = 0;                                   // friends who wait there line up at the entrance
    for (auto& body : TownPlayer::now().ChangeCharacter) {
        if (body && inside.holds(body->position()))
            body->get<RigidbodyCharacterController>()->SetPosition(TownWarps::now().WarpPointBotangumiInside->position() - Forward * (0.1f * place));
        // This counts everybody in the list, inside or not, so the gap follows the index: the
        // friend at index 3 is set 0.3 behind the warp point even if the three before him are
        // elsewhere.
        place++;
    }
}

void BotangumiDungeonManager::ResetBuilding() {
    if (!BotangumiInsideObj) return;
    BotangumiInsideObj->setActive(false);
    BotangumiInsideObj->destroy();
    BotangumiInsideObj = nullptr;
    cancel("BossReinforceCheck");
    DestroyMob();
    auto& town = TownMusic::now();
    town.BGM_DungeonON = false;
    town.BattleCheckBGM();
    // A tenth of a second later the music is looked at once more, and the battle track is started
    // if a battle is on and something else is playing.
    later("RestoreBattleMusic", 0.1f);
    CarONOFF(true);
}

void BotangumiDungeonManager::RestoreBattleMusic() {
    auto& town = TownMusic::now();
    town.BattleCheckBGM();
    if (town.BattleMode && town.Sound_BGM_MainID != BGMTrack::Battle1) town.Play_BGM_Battle1();
}

void BotangumiDungeonManager::CarONOFF(bool show) {
    auto& town = TownPlaces::now();
    // Hiding notes down how things were, so that showing does not bring out cars that were off
    // before: with CarsWereShown false, CarOff gets false even when show is true. If there is no
    // CarObjs, they count as shown.
    if (!show) CarsWereShown = !town.CarObjs || town.CarObjs->activeSelf();
    town.CarOff(show && CarsWereShown);
}

// ---- Who waits in it ----

void BotangumiDungeonManager::MakeMob(const Object& point, DungeonEnemy kind) {
    // Indexed by the value of DungeonEnemy, so both must keep the same order, and a new kind needs
    // its body at the same place.
    static constexpr const char* bodies[] = {Worker, Shooter, Boss, Swordsman, Robot, SpecialBoss};
    constexpr float firstHelp = 3;
    auto body = bring(bodies[static_cast<size_t>(kind)], point);
    SpawnedEnemies.add(body);
    // The running number gives each enemy but the workers a name ending of its own; it goes on
    // counting from one building to the next.
    if (kind != DungeonEnemy::Worker) body->setName(body->name() + std::to_string(SpawnSerial++));
    if (kind == DungeonEnemy::TireRobot) body->setLocalScale(Ones * 1.5f);
    // A body may have a mind, a machine or a voice, and is given orders only for what it has.
    if (auto mind = body->get<CharacterAI>()) {
        if (kind != DungeonEnemy::Worker) mind->m_EnemyType = EnemyType::YakuzaBotan;
        Orders::fight(*body, TownPlayer::now().m_Character, Fights::Hunting);
    }
    if (auto machine = body->get<UFO_AI>()) {
        machine->isMoveMode = UFOMoveMode::Chase;
        machine->UpdateEnemyList();
    }
    if (auto voice = body->get<ChatEvent>()) voice->Chat(Localize::FindChat("このクズめ！"), 50);
    // From here on only bosses are concerned.
    if (kind != DungeonEnemy::Boss && kind != DungeonEnemy::SpecialBoss) return;
    Bosses.add(body);
    body->events().listen("OnDeath", this, "BossBeaten");
    // Only the special boss sets off the calls for help, the first after three seconds.
    if (kind == DungeonEnemy::SpecialBoss) later("BossReinforceCheck", firstHelp);
}

void BotangumiDungeonManager::DestroyMob() {
    // Bosses are in this list too, so their own list needs only to be emptied.
    mission::sendAway(SpawnedEnemies.items());
    Bosses.clear();
}

static bool stands(const Ref<Object>& body) { return body && !knockedOut(body); }

// With no boss listed this is true as well, so it also holds before the first one has come.
bool BotangumiDungeonManager::CheckAllBossDefeat() const { return std::none_of(Bosses.begin(), Bosses.end(), stands); }

int BotangumiDungeonManager::CheckAllEnemiesDefeat() {
    // Bodies that no longer exist are dropped for good; those knocked out stay listed and are
    // merely not counted.
    std::erase_if(SpawnedEnemies.items(), [](auto& one) { return !one; });
    return static_cast<int>(std::count_if(SpawnedEnemies.begin(), SpawnedEnemies.end(), stands));
}

void BotangumiDungeonManager::BossReinforceCheck() {
    constexpr int   fewAreLeft = 1;                    // he alone
    constexpr float next = 10;
    if (CheckAllBossDefeat()) return;
    // The boss is in the count himself. With him and two shooters standing it is 3 and nobody is
    // called; once both are down it is 1, and the trigger sends its people.
    if (CheckAllEnemiesDefeat() <= fewAreLeft && momoTrigger && !enemiesAreOff()) momoTrigger->MakeMobRoutine();
    later("BossReinforceCheck", next);
}

void BotangumiDungeonManager::BossBeaten() {
    // Runs at the death of each boss, but while another still stands nothing is won yet.
    if (CheckAllBossDefeat()) TrophyManager::Instance->MissionClear(TrophyID::BotangumiInside);
}
