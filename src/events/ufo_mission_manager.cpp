#include "combat/health.hpp"
#include "combat/impulse.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/student_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_kind.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static const Register<UFOMissionManager> type("UFOMissionManager", [](Fields<UFOMissionManager>& it) {
    it.field("EventPoints", &UFOMissionManager::EventPoints);
    it.handler("MakeEnemy", &UFOMissionManager::MakeEnemy);
    it.handler("HideMakers", &UFOMissionManager::HideMakers);
    it.handler("HideInvoke", &UFOMissionManager::HideInvoke);
});

/// The trophy list starts it, after a last question.
static const Calls<ButtonSetting> calls{{"UFOmissionShow", [](ButtonSetting&, int mission) {
    if (auto list = CanvasTrophyManager::Instance) list->Close();
    if (auto invasion = UFOMissionManager::Instance) invasion->Ask(mission);
}}};

void UFOMissionManager::Ask(int mission) {
    auto trophies = TrophyManager::Instance;
    bool octopuses = mission == 3;
    givesUp_ = trophies && trophies->UFOmission2Running && !missionCleared;
    std::string title = octopuses ? Localize::FindKey("OCTOPUS MISSION") : Localize::FindKey("UFO MISSION") + " 1";          // as its trophy is called
    TownTalk::now().ShowSentakusi(title, {Localize::FindButton(givesUp_ ? "Give up" : "START")}, {}, {}, octopuses ? SentakuKind::OctopusMission : SentakuKind::UFOmission);
}

void UFOMissionManager::Answer(int level) { std::exchange(givesUp_, false) ? HideInvoke() : EventStart(level); }

// ---- Its enemies ----

static const char* const paths[] = {"Robot2HokouA", "Robot2HokouB", "Robot2HokouC", "UFOminiA", "UFOminiRed", "UFO_HAGE", "UFO_KUMA_Gold", "Robo_Kabocha",
                                    "Robo_KabochaMini", "Robo_Tire", "UFO_ToriGreen", "UFO_BlackSphere", "TekiTako", "TekiTakoBlack", "TakoBoss", "TakoMake",
                                    "YellowTaitsu", "UFO_BlackSphere2", "UFO_BlackSphere3", "UFO_BlackSphere4", "TakoMake 2", "UFO_ToriSpeed",
                                    "Robo_TireAttackEnemyOnly", "UFO_ToriSpeed2"};

Ref<Object> UFOMissionManager::GetEnemyObj(UFOEnemyKind kind) {
    auto original = Resources::object(std::string("Enemy/") + paths[static_cast<int>(kind)]);
    auto made = original ? copy(original) : Ref<Object>();
    if (auto mind = made ? made->get<UFO_AI>() : nullptr) mind->DamageCnt = 1;
    return made;
}

const std::vector<Waves>& UFOMissionManager::GetWaves(UFOWaveKind kind) const { return Waves::named(enumName(kind)); }

void UFOMissionManager::Joined(Ref<Object> enemy) {
    auto trophies = TrophyManager::Instance;
    if (!trophies || !trophies->UFOmission2Running) return;
    if (!Enemies.holds(enemy)) Makers.add(enemy);
    if (TownMusic::here() && enemy->tag() == "Enemy") TownMusic::now().EnemyObjs.add(enemy);
}

// ---- The mission ----

void UFOMissionManager::EventStart(int level) {
    constexpr float shown = 3;
    auto trophies = TrophyManager::Instance;
    auto town = TownMessages::here();
    if (!trophies || !town) return;
    trophies->EndOtherMission();
    HideInvoke();                                      // also what is left of the last one
    missionCleared = false;
    Level = level;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("heal (3)");
    town->MessageAdd(Localize::FindKey("侵略ロボットをやっつけろ！"), shown);
    trophies->UFOmission2Running = true;
    TownMusic::now().Play_BGM_BattleUFOmissionA();
    later("MakeEnemy", level == 1 ? 3 : 1.5f);
}

void UFOMissionManager::MakeEnemy() {
    constexpr float shown = 7;
    auto trophies = TrophyManager::Instance;
    auto town = TownMessages::here();
    if (!trophies || !trophies->UFOmission2Running || !town) return;
    struct Stage { const char *enemy, *programme, *message; };
    static const Stage stages[] = {{"Enemy/UFO_KUMA_Gold", "UFOGoldwaves1", "未確認飛行物体が現れた！"},
                                   {"Enemy/TakoMakeSphere", "TakoMakeSphere", "UFO appeared in residential area!"}};
    if (Level < 1 || static_cast<size_t>(Level) > std::size(stages)) return HideInvoke();              // nobody has thought it up yet
    auto& stage = stages[Level - 1];
    auto  original = Resources::object(stage.enemy);
    if (!original) return HideInvoke();
    auto enemy = copy(original);
    if (static_cast<size_t>(Level) <= EventPoints.size() && EventPoints[static_cast<size_t>(Level - 1)]) {
        auto& point = EventPoints[static_cast<size_t>(Level - 1)];
        enemy->setPose(point->position(), point->rotation());
    }
    if (auto school = StudentManager::Instance; school && school->EnemyParent) enemy->setParent(school->EnemyParent);
    enemy->get<UFO_AI>()->waves = Waves::named(stage.programme);
    copy(Resources::object("Enemy/Shield"), enemy)->setLocalPose({}, {});      // up while nothing can hurt it
    (Level == 1 ? Enemies : Makers).add(enemy);
    if (TownMusic::here()) TownMusic::now().EnemyObjs.add(enemy);
    town->MessageAdd(Localize::FindKey(stage.message), shown);
    if (Level != 1) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("paan");
    if (auto effects = ParticleManager::Instance)
        for (auto kind : {ParticleKind::SphereRe3, ParticleKind::SphereRe2}) effects->MakeParticle(enemy, kind, true, false);
}

/// Whoever is gone altogether counts as defeated.
bool UFOMissionManager::ClearCheck() {
    constexpr float shown = 3, vanish = 1, ends = 12;
    auto trophies = TrophyManager::Instance;
    if (missionCleared || Enemies.empty() || !trophies || !trophies->UFOmission2Running) return false;
    for (auto& enemy : Enemies)
        if (enemy && enemy->get<Health>()->IsAlive()) return false;
    for (auto& enemy : Enemies)
        if (auto blow = enemy ? enemy->get<ImpulseCollider>() : nullptr) blow->destroy();              // a wreck knocks nobody over
    missionCleared = true;
    constexpr TrophyID prizes[] = {TrophyID::UFOmissionStage1, TrophyID::UFOmissionStage2, TrophyID::UFOmissionStage3, TrophyID::UFOmissionStage4,
                                   TrophyID::UFOmissionStage5};
    auto trophy = prizes[Level >= 1 && Level <= 5 ? Level - 1 : 0];
    if (!trophies->MissionClear(trophy)) TownMessages::now().MessageAdd(Localize::FindKey(enumName(trophy)) + Localize::FindKey(" Clear!"), shown);
    later("HideMakers", vanish);
    later("HideInvoke", ends);
    return true;
}

void UFOMissionManager::HideMakers() {
    for (auto& one : Makers)
        if (one) one->setActive(false);
}

void UFOMissionManager::HideInvoke() {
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
    if (!trophies || !std::exchange(trophies->UFOmission2Running, false) || !TownMusic::here()) return;
    TownMusic::now().EnemyObjs.clear();
    TownMusic::now().BattleCheckBGM();
}
