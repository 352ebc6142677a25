/*
 * Runs the UFO and octopus missions, from the question in the trophy list to the trophy. Ask
 * offers the levels, Answer turns the chosen option into a level, and EventStart resets the
 * counter, raises UFOmission2Running and delays MakeEnemy, which sets down the first enemy.
 * Victory waits for Enemies alone; Makers holds the others, which are only cleared away.
 * ClearCheck ends a won mission in two delayed steps, HideMakers and then HideInvoke, which also
 * ends a mission given up or replaced.
 */
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/impulse.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_kind.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

struct UFOMissionRegistration {
    // later, cancel and listen name these handlers by string, so a renamed method needs its new
    // name here and in those calls.
    static void describe(Fields<UFOMissionManager>& it) {
        it.field("EventPoints", &UFOMissionManager::EventPoints);
        it.handler("MakeEnemy", &UFOMissionManager::MakeEnemy);
        it.handler("OneLess", &UFOMissionManager::OneLess);
        it.handler("HideMakers", &UFOMissionManager::HideMakers);
        it.handler("HideInvoke", &UFOMissionManager::HideInvoke);
    }
};
static const Register<UFOMissionManager> type("UFOMissionManager", UFOMissionRegistration::describe);

/// The trophy list starts it, after a last question.
static const Calls<ButtonSetting> calls{{"UFOmissionShow", [](ButtonSetting&, int mission) {
    if (auto list = CanvasTrophyManager::Instance) list->Close();
    constexpr int octopuses = 3;
    if (auto invasion = UFOMissionManager::Instance) invasion->Ask(mission == octopuses);
}}};

/// How each level goes. All that its programme calls stands in content/objects/Waves.tsv.
struct Stage {
    const char *enemy, *programme, *message;
    TrophyID    prize;
    bool        octopuses;
};
static constexpr const char *OverTown = "未確認飛行物体が現れた！", *OverHouses = "UFO appeared in residential area!";
// The place in this table is the level, from 1: the UFO stages are levels 1, 3 and 4, the octopus
// stages 2 and 5. Levels are offered in this order, so moving a row changes which win opens which
// level.
static constexpr Stage stages[] = {{"Enemy/UFO_KUMA_Gold", "UFOGoldwaves1", OverTown, TrophyID::UFOmissionStage1, false},
                                   {"Enemy/TakoMakeSphere", "TakoMakeSphere", OverHouses, TrophyID::UFOmissionStage2, true},
                                   {"Enemy/UFO_KUMA_Gold", "UFOGoldwaves2", OverTown, TrophyID::UFOmissionStage3, false},
                                   {"Enemy/UFO_KUMA_Gold", "UFOGoldwaves3", OverTown, TrophyID::UFOmissionStage4, false},
                                   {"Enemy/TakoMakeSphere", "TakoMakeSphere2", OverHouses, TrophyID::UFOmissionStage5, true}};

/// Those that one has won, and the next.
static std::vector<int> levelsFor(bool octopuses) {
    std::vector<int> levels;
    for (int i = 0; auto& stage : stages) {
        i++;
        if (stage.octopuses != octopuses) continue;
        levels.push_back(i);
        // The first level not yet won is still offered, then the loop stops. With only
        // UFOmissionStage1 won, the UFO levels are 1 and 3; without a TrophyManager only the first
        // is offered.
        if (!TrophyManager::Instance || !TrophyManager::Instance->MissionCheck(stage.prize)) break;
    }
    return levels;
}

/// Not those who come again and again. A maker of octopuses flies off with the last of them.
static int invadersOf(const Stage& stage) {
    // The gold UFO counts as an invader itself, the maker doesn't. Waves that call 2 and 3 enemies
    // without SpawnLoop make 6 for a UFO stage and 5 for an octopus stage.
    int all = stage.octopuses ? 0 : 1;
    for (auto& wave : Waves::named(stage.programme))
        if (!wave.SpawnLoop) all += static_cast<int>(wave.enemyTypes.size());
    return all;
}

static const Stage* stageOf(int level) { return level < 1 || level > std::ssize(stages) ? nullptr : &stages[level - 1]; }

// While a mission runs, only its own kind may be asked for, which is how the player gets to give
// it up.
bool UFOMissionManager::MayAsk(bool octopuses) const {
    auto trophies = TrophyManager::Instance;
    auto stage = stageOf(Level);
    return !trophies || !trophies->UFOmission2Running || (stage && stage->octopuses == octopuses);
}

void UFOMissionManager::Ask(bool octopuses) {
    auto trophies = TrophyManager::Instance;
    // Answer reads this to tell a give-up from a start. A mission already won but not yet cleared
    // away counts as over, so a new level is offered.
    givesUp_ = trophies && trophies->UFOmission2Running && !missionCleared;
    std::vector<std::string> options{Localize::FindButton(givesUp_ ? "Give up" : "START")};
    if (size_t levels = levelsFor(octopuses).size(); !givesUp_ && levels > 1) {
        options.clear();
        // One name for each level of a kind; a fourth stage of one kind would need a fourth name,
        // as the loop below indexes by the number of levels.
        constexpr const char* names[] = {"Level 1", "Level 2", "Level 3"};
        for (size_t i = 0; i < levels; i++) options.push_back(Localize::FindButton(names[i]));
    }
    TownTalk::now().ShowSentakusi(Localize::FindKey(octopuses ? "OCTOPUS MISSION" : "UFO MISSION"), options, {}, {}, octopuses ? SentakuKind::OctopusMission : SentakuKind::UFOmission);
}

void UFOMissionManager::Answer(int option, bool octopuses) {
    if (std::exchange(givesUp_, false)) {
        mission::sound("heal (11)");
        mission::say("Mission Failed !", 3);
        return HideInvoke();
    }
    auto levels = levelsFor(octopuses);
    // Options count from 1 within one kind: option 2 of the UFO mission is level 3. Other numbers
    // start nothing.
    if (option >= 1 && option <= std::ssize(levels)) EventStart(levels[static_cast<size_t>(option - 1)]);
}

// ---- Its enemies ----

static const char* const paths[] = {"Robot2HokouA", "Robot2HokouB", "Robot2HokouC", "UFOminiA", "UFOminiRed", "UFO_HAGE", "UFO_KUMA_Gold", "Robo_Kabocha",
                                    "Robo_KabochaMini", "Robo_Tire", "UFO_ToriGreen", "UFO_BlackSphere", "TekiTako", "TekiTakoBlack", "TakoBoss", "TakoMake",
                                    "YellowTaitsu", "UFO_BlackSphere2", "UFO_BlackSphere3", "UFO_BlackSphere4", "TakoMake 2", "UFO_ToriSpeed",
                                    "Robo_TireAttackEnemyOnly", "UFO_ToriSpeed2"};

Ref<Object> UFOMissionManager::GetEnemyObj(UFOEnemyKind kind) {
    // paths follows the order of UFOEnemyKind, since the enum value is the index; a kind added to
    // one must go into the same place in the other.
    std::string path = std::string("Enemy/") + paths[static_cast<int>(kind)];
    auto original = Resources::object(path);
    auto made = original ? copy(original) : Ref<Object>();
    if (made) giveStamina(path, *made);
    if (auto mind = made ? made->get<UFO_AI>() : nullptr) mind->DamageCnt = 1;
    return made;
}

// The member's name is the programme's name, so OctopusWave looks up the rows called
// "OctopusWave".
const std::vector<Waves>& UFOMissionManager::GetWaves(UFOWaveKind kind) const { return Waves::named(enumName(kind)); }

void UFOMissionManager::Joined(Ref<Object> enemy, const Object& caller, bool again) {
    auto trophies = TrophyManager::Instance;
    if (!trophies || !trophies->UFOmission2Running) return;
    // Only what first_ calls, and not on repeat, is counted, to match the total that invadersOf
    // worked out from its waves.
    if (first_ == &caller && !again) count(enemy);
    // Whoever must be beaten for the win has to be in Enemies before this; the rest go to Makers.
    if (!Enemies.holds(enemy)) Makers.add(enemy);
    if (TownMusic::here() && enemy->tag() == "Enemy") TownMusic::now().EnemyObjs.add(enemy);
}

// ---- How many are left ----

static constexpr const char* Counter = "Invaders";

void UFOMissionManager::count(const Ref<Object>& enemy) { enemy->events().listen("OnDeath", this, "OneLess"); }

void UFOMissionManager::OneLess() {
    // ClearCheck may have filled the counter already, and a later death must not push it past
    // coming_.
    if (beaten_ >= coming_) return;
    mission::sound("cast (2)");
    mission::count(Counter, ++beaten_, coming_);
}

// ---- The mission ----

void UFOMissionManager::EventStart(int level) {
    constexpr float shown = 3;
    auto trophies = TrophyManager::Instance;
    auto town = TownMessages::here();
    if (!trophies || !town) return;
    trophies->EndOtherMission();
    // Has to come before the flag goes up and MakeEnemy is delayed, because HideInvoke lowers the
    // one and cancels the other.
    HideInvoke();                                      // also what is left of the last one
    missionCleared = false;
    Level = level;
    mission::sound("heal (3)");
    mission::say("侵略ロボットをやっつけろ！", shown);
    beaten_ = 0;
    coming_ = stageOf(level) ? invadersOf(*stageOf(level)) : 0;
    mission::count(Counter, beaten_, coming_);
    trophies->UFOmission2Running = true;
    TownMusic::now().Play_BGM_BattleUFOmissionA();
    later("MakeEnemy", level == 1 ? 3 : 1.5f);
}

void UFOMissionManager::MakeEnemy() {
    constexpr float shown = 7;
    auto trophies = TrophyManager::Instance;
    auto town = TownMessages::here();
    if (!trophies || !trophies->UFOmission2Running || !town) return;
    auto known = stageOf(Level);
    if (!known) return HideInvoke();                   // nobody has thought it up yet
    auto& stage = *known;
    auto  original = Resources::object(stage.enemy);
    if (!original) return HideInvoke();
    auto enemy = copy(original);
    // The bool is the index: EventPoints[0] is for the UFO, EventPoints[1] for the maker of
    // octopuses. Without a point the enemy keeps the pose of its copy.
    if (size_t place = stage.octopuses; place < EventPoints.size() && EventPoints[place])
        enemy->setPose(EventPoints[place]->position(), EventPoints[place]->rotation());
    enemy->get<UFO_AI>()->waves = Waves::named(stage.programme);
    copy(Resources::object("Enemy/Shield"), enemy)->setLocalPose({}, {});      // up while nothing can hurt it
    (stage.octopuses ? Makers : Enemies).add(enemy);
    first_ = enemy;
    if (!stage.octopuses) count(enemy);
    if (TownMusic::here()) TownMusic::now().EnemyObjs.add(enemy);
    town->MessageAdd(Localize::FindKey(stage.message), shown);
    if (stage.octopuses) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("paan");
    if (auto effects = ParticleManager::Instance)
        for (auto kind : {ParticleKind::SphereRe3, ParticleKind::SphereRe2}) effects->MakeParticle(enemy, kind, true, false);
}

/// To those whom a hit can hurt, else to where they come from.
void UFOMissionManager::onLateStep() {
    std::vector<Ref<Object>> all, open;
    auto trophies = TrophyManager::Instance;
    if (trophies && trophies->UFOmission2Running && !missionCleared)
        for (auto* list : {&Enemies, &Makers}) all.insert(all.end(), list->begin(), list->end());
    std::ranges::copy_if(all, std::back_inserter(open), [](auto& one) {
        auto health = one && one->active() ? one->template get<Health>() : nullptr;
        return health && !health->m_Invincible && !knockedOut(one);
    });
    way_.show(open.empty() ? all : open);
}

/// Whoever is gone altogether counts as defeated.
bool UFOMissionManager::ClearCheck() {
    constexpr float shown = 3, vanish = 1, ends = 12;
    auto trophies = TrophyManager::Instance;
    // An empty list is no win: before the first enemy has joined, the loop below would find nobody
    // standing.
    if (missionCleared || Enemies.empty() || !trophies || !trophies->UFOmission2Running) return false;
    for (auto& enemy : Enemies)
        if (enemy && !knockedOut(enemy)) return false;
    for (auto& enemy : Enemies)
        if (auto blow = enemy ? enemy->get<ImpulseCollider>() : nullptr) blow->destroy();              // a wreck knocks nobody over
    missionCleared = true;
    // Those who vanished without OnDeath were not counted, so 4 of 6 is set to 6 of 6.
    mission::count(Counter, beaten_ = coming_, coming_);
    auto trophy = stageOf(Level) ? stageOf(Level)->prize : TrophyID::UFOmissionStage1;
    if (!trophies->MissionClear(trophy)) TownMessages::now().MessageAdd(Localize::FindKey(enumName(trophy)) + Localize::FindKey(" Clear!"), shown);
    later("HideMakers", vanish);
    // UFOmission2Running stays up for these 12 seconds, so the night UFO is held back until then
    // as well.
    later("HideInvoke", ends);
    return true;
}

void UFOMissionManager::HideMakers() {
    for (auto& one : Makers)
        if (one) one->setActive(false);
}

void UFOMissionManager::HideInvoke() {
    // A start or an end still waiting would otherwise hit the next mission.
    for (auto* call : {"MakeEnemy", "HideMakers", "HideInvoke"}) cancel(call);
    for (auto* list : {&Enemies, &Makers}) {
        auto all = list->items();                      // who goes may take others along
        list->clear();
        for (auto& one : all) {
            if (!one) continue;
            if (TownMusic::here()) TownMusic::now().BattleCntAdd(one, false);
            one->setActive(false);
            one->destroy(.1f);
        }
    }
    auto trophies = TrophyManager::Instance;
    // The rest is only for a mission that was running; EventStart also calls this when none was.
    if (!trophies || !std::exchange(trophies->UFOmission2Running, false)) return;
    mission::endCount();
    if (!TownMusic::here()) return;
    TownMusic::now().EnemyObjs.clear();
    TownMusic::now().BattleCheckBGM();
}
