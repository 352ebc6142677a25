// Heavy scenery is there only while the player is near: areas write flags, and each change is mirrored onto the objects once.
#include "town/town_scenery.hpp"

#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "talk/susiya_manager.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

constexpr float ClerkStaysWithin = 800;        // squared metres

using T = TownScenery;
static const EndsWithScene flags(T::Visible_GymDoor, T::Visible_SchlTyurinCollHits, T::Visible_SchlTukueIsuSet3_1, T::Visible_SchlTukueIsuSet3_2,
                                 T::Visible_SchlTukueIsuSet2_1, T::Visible_SchlTukueIsuSet2_2, T::Visible_SchlTukueIsuSet1_1,
                                 T::Visible_SchlTukueIsuSet1_2, T::Visible_SchlTukueIsuSetLOD1, T::Visible_SchlTukueIsuSetLOD0Moto,
                                 T::Visible_SchlKyukei, T::Visible_ConvenienceSyohinCollHit1, T::Visible_ConvenienceSyohinCollHit2,
                                 T::Visible_SusiyaNaka, T::Visible_HomeKagu, T::Visible_MachiSeaSideCenter, T::Visible_HomeBokuKagu,
                                 T::Visible_HomeChildrenKagu, T::Visible_JetCoaster, T::Visible_FreeFallCage, T::Visible_CoffeeCupDodai,
                                 T::Visible_YuenchiAtt, T::Visible_BeachWave, T::Visible_BeachCaustic, T::Flag_BeachFar,
                                 T::Visible_SchlPoolCaustic, T::GoodsIndexA, T::GoodsIndexB);

static const std::pair<const char*, bool*> areas[] = {
    {"SusiyaNaka", &TownScenery::Visible_SusiyaNaka},
    {"SchlTukueIsuSet3_2", &TownScenery::Visible_SchlTukueIsuSet3_2},
    {"SchlTukueIsuSet3_1", &TownScenery::Visible_SchlTukueIsuSet3_1},
    {"SchlTukueIsuSet2_2", &TownScenery::Visible_SchlTukueIsuSet2_2},
    {"SchlTukueIsuSet2_1", &TownScenery::Visible_SchlTukueIsuSet2_1},
    {"SchlTukueIsuSet1_2", &TownScenery::Visible_SchlTukueIsuSet1_2},
    {"SchlTukueIsuSet1_1", &TownScenery::Visible_SchlTukueIsuSet1_1},
    {"SchlTukueIsuSetLOD1", &TownScenery::Visible_SchlTukueIsuSetLOD1},
    {"YuenchiAtt", &TownScenery::Visible_YuenchiAtt},
    {"HomeBokuKagu", &TownScenery::Visible_HomeBokuKagu},
    {"HomeChildrenKagu", &TownScenery::Visible_HomeChildrenKagu},
    {"BeachWaveUnvisible", &TownScenery::Flag_BeachFar},
    {"SchlPoolCaustic", &TownScenery::Visible_SchlPoolCaustic},
};

void TownScenery::VisibleArea(const std::string& areaName, int, bool on) {
    for (auto& [name, flag] : areas)
        if (areaName == name) *flag = on;
}

/// True in the frame in which the flag has changed.
static bool changed(bool flag, bool& shown) { return flag != std::exchange(shown, flag); }

static void mirror(bool flag, bool& shown, const Ref<Object>& thing) {
    if (changed(flag, shown)) show(thing, flag);
}

static void mirrorDesks(bool flag, bool& shown, const Ref<Object>& desks) {
    if (!changed(flag, shown)) return;
    show(desks, flag);
    if (flag) TownScenery::Visible_SchlTukueIsuSetLOD0Moto = true;
}

static bool runsAway(const Ref<Object>& who) {
    auto behaviour = who->get<CharacterAI>();
    return behaviour && behaviour->isMoveMode == MoveMode::Runaway;
}

static bool nearPlayer(const Ref<Object>& who) {
    Vec3 way = who->position() - TownPlayer::now().cPos;
    return dot(way, way) <= ClerkStaysWithin;
}

static void showStoreClerk(TownScenery& scenery, bool inStore) {
    show(scenery.ConvenienceOdenYuge, inStore);
    auto& clerk = scenery.Human_Conveni1;
    if (!clerk) return;
    if (inStore) clerk->setActive(true);
    else if (!scenery.HumanConveniRunaway && !nearPlayer(clerk) && TownPlaces::now().NowPlace(clerk->position(), true, false) == CharaPlace::Convenience) clerk->setActive(false);
}

static void showSushiClerk(TownScenery& scenery, bool inShop) {
    auto& clerk = scenery.Human_Susiya1;
    auto  shop = SusiyaManager::Instance;
    if (!clerk || (inShop && !(shop && shop->Open))) return;
    if (inShop || !(nearPlayer(clerk) || runsAway(clerk))) clerk->setActive(inShop);
}

/// At night they go home, whether anybody looks or not.
static void showParkStaff(TownScenery& scenery, bool open) {
    bool closed = TownHours::now().isMidnight();
    for (auto& one : scenery.Human_YuenchiStaff) {
        auto behaviour = one ? one->get<CharacterAI>() : Ref<CharacterAI>();
        if (!one || (behaviour && behaviour->isSleepDiss)) continue;
        if (open || closed) one->setActive(true);
        else {
            bool away = behaviour && (behaviour->isMoveMode == MoveMode::Defend || behaviour->isMoveMode == MoveMode::Runaway);
            if (!away && TownPlaces::now().NowPlace(one->position(), false, false) == CharaPlace::Yuenchi) one->setActive(false);
        }
    }
}

void TownScenery::MirrorSceneryFlags() {
    mirrorDesks(Visible_SchlTukueIsuSet3_2, shown.desk32, Mesh_SchlTukueIsuSet3_2);
    mirrorDesks(Visible_SchlTukueIsuSet3_1, shown.desk31, Mesh_SchlTukueIsuSet3_1);
    mirrorDesks(Visible_SchlTukueIsuSet2_2, shown.desk22, Mesh_SchlTukueIsuSet2_2);
    mirrorDesks(Visible_SchlTukueIsuSet2_1, shown.desk21, Mesh_SchlTukueIsuSet2_1);
    mirrorDesks(Visible_SchlTukueIsuSet1_2, shown.desk12, Mesh_SchlTukueIsuSet1_2);
    mirrorDesks(Visible_SchlTukueIsuSet1_1, shown.desk11, Mesh_SchlTukueIsuSet1_1);
    mirror(Visible_SchlTukueIsuSetLOD1, shown.deskFar, Mesh_SchlTukueIsuSetLOD1);
    mirror(Visible_GymDoor, shown.gymDoor, Mesh_GymDoor);
    mirror(Visible_SchlPoolCaustic, shown.pool, SchlPoolCaustic);

    bool inStore = Visible_ConvenienceSyohinCollHit2;
    MirrorGoods(Obj_ConSyohinsA, GoodsIndexA);
    mirror(Visible_ConvenienceSyohinCollHit1 || inStore, shown.moths, GaParentObj);
    MirrorGoods(Obj_ConSyohinsB, GoodsIndexB);
    if (changed(inStore, shown.store)) showStoreClerk(*this, inStore);
    if (changed(Visible_HomeBokuKagu, shown.home))
        if (auto things = DeskObjManager::Instance) things->WarpDanbelBoku();
    if (changed(Visible_SusiyaNaka, shown.sushi)) showSushiClerk(*this, Visible_SusiyaNaka);

    Visible_JetCoaster = Visible_FreeFallCage = Visible_CoffeeCupDodai = Visible_YuenchiAtt;
    if (changed(Visible_MachiSeaSideCenter, shown.seaside) && !Visible_MachiSeaSideCenter) Visible_JetCoaster = Visible_FreeFallCage = Visible_CoffeeCupDodai = false;
    if (changed(Visible_JetCoaster, shown.coaster)) {
        show(Mesh_JetCoaster, Visible_JetCoaster);
        showParkStaff(*this, Visible_JetCoaster);
    }
    if (changed(TownHours::now().isMidnight(), shown.late)) showParkStaff(*this, Visible_JetCoaster);
    if (changed(Visible_FreeFallCage, shown.freeFall)) {
        show(Mesh_FreeFallNoriba, Visible_FreeFallCage);
        show(Mesh_FreeFallCage, Visible_FreeFallCage);
    }
    mirror(Visible_CoffeeCupDodai, shown.cups, Mesh_CoffeeCupDodai);
}

// One thing a frame begins or ends to be loose: a shelf that comes to life at once would be felt.
void TownScenery::MirrorGoods(std::vector<Ref<Object>>& goods, int& index) {
    int last = static_cast<int>(goods.size()) - 1;
    if (last < 0) return;
    index = std::clamp(index, 0, last);
    auto& thing = goods[static_cast<size_t>(index)];
    if (Visible_ConvenienceSyohinCollHit2 && index > 0) {
        if (thing && !thing->get<Body>()) thing->add<Body>();
        index--;
    } else if (!Visible_ConvenienceSyohinCollHit2 && index < last) {
        if (auto body = thing ? thing->get<Body>() : Ref<Body>()) body->destroy();
        index++;
    }
}
