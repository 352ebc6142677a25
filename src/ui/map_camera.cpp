#include "ui/map_camera.hpp"

#include "core/invoker.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/world.hpp"
#include "town/town_memory.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"

constexpr float CameraHeight = 100, PlayerMarkHeight = 90, MarkHeight = 80;    // metres above whom they belong to
constexpr int   FewEnemies = 20;

template<class Map> static void describe(Fields<Map>& it) {
    it.field("MarkEnemy", &Map::MarkEnemy);
    it.field("MarkGreen", &Map::MarkGreen);
    it.field("MarkHeart", &Map::MarkHeart);
    it.field("MarkGoal", &Map::MarkGoal);
    it.field("MarkParent", &Map::MarkParent);
    it.field("MapCanvas", &Map::MapCanvas);
}
static const Register<MapCamera> mapType("MapCamera", [](Fields<MapCamera>& it) {
    describe(it);
    it.field("MarkEnemyRunaway", &MapCamera::MarkEnemyRunaway);
});
static const Register<MapCameraEvent> eventMapType("MapCameraEvent", describe<MapCameraEvent>);

void TownMap::close() {
    object()->setActive(false);
    show(MapCanvas, false);
}

void TownMap::placeCamera() {
    auto& player = *TownPlayer::now().m_Character;
    object()->setPosition(player.position() + Up * CameraHeight);
    if (!MarkGreen) return;
    MarkGreen->setPosition(player.position() + Up * PlayerMarkHeight);
    MarkGreen->setRotation(player.rotation());
}

void TownMap::mark(List<Ref<Object>>& marks, const List<Ref<Object>>& people, const Ref<Object>& sign) {
    MarkCount = 0;
    for (auto& one : people) {
        if (!one) continue;
        if (MarkCount == marks.size()) marks.add(copy(sign, MarkParent));
        auto& mark = marks[MarkCount++];
        mark->setActive(true);
        mark->setPosition(one->position() + Up * MarkHeight);
        mark->setLocalAngles({0, 180, 0});
    }
    while (marks.size() > MarkCount) {
        marks[MarkCount]->destroy();
        marks.removeAt(MarkCount);
    }
}

void TownMap::markAttackers() {
    mark(EnemyMarks, at(TownMusic::now().BattleObj, TownPlayer::now().m_CharaNum).Objects, MarkEnemy);
}

void TownMap::markGoals() {
    std::erase_if(Goals.items(), [](auto& one) { return !one || !one->active(); });
    if (MarkGoal) mark(GoalMarks, Goals, MarkGoal);
}

// ---- The map that the player opens ----

void MapCamera::Show(bool on) {
    auto& menus = TownMenus::now();
    menus.SousaCanvasActive(!on);
    if (auto bubbles = menus.m_CanvasEnemyUI ? menus.m_CanvasEnemyUI->get<Canvas>() : Ref<Canvas>()) bubbles->setEnabled(!on);
    show(object(), on);
    show(MapCanvas, on);
    if (!on) return Time::setScale(1);

    TownMusic::now().BattleCheckBGM();
    placeCamera();
    markAttackers();
    markEnemies();
    markGoals();
    mark(BestFriendMarks, at(TownPopularity::now().BestFriendObj, TownPlayer::now().m_CharaNum).Objects, MarkHeart);
    if (TownMemory::now().FreeMemoryFlag) Invoker::InvokeDelayed([] { if (TownMemory::here()) TownMemory::now().MemoryFreeInvoke(); }, 0.01f);
}

/// Whoever was thrown about may lie far from where their body stands; a few are put right first.
void MapCamera::markEnemies() {
    auto& enemies = TownMusic::now().EnemyObjs;
    if (std::max(enemies.size(), RunawayMarks.size()) < FewEnemies)
        for (auto& enemy : enemies)
            if (auto doll = enemy ? enemy->get<RagdollGenerater>() : Ref<RagdollGenerater>()) doll->HipTrmTo0();
    mark(RunawayMarks, enemies, MarkEnemyRunaway);
}

// ---- The small one of a mission ----

void MapCameraEvent::Show(bool on) {
    show(object(), on);
    show(MapCanvas, on);
    if (!on) return Time::setScale(1);
    RefreshPhase = 0;
    placeCamera();
    markAttackers();
    markGoals();
}

void MapCameraEvent::onLateStep() {
    if (RefreshPhase == 0 && TownPlayer::here() && TownPlayer::now().m_Character) {
        placeCamera();
        markAttackers();
        markGoals();
    }
    RefreshPhase = 1 - RefreshPhase;
}
