/*
 * Runs a mission in which robbers come to one shop after another and must be beaten before they
 * escape. EventStart picks the level and the order of shops; MakeEnemy brings one robber and sets
 * the timer for the next until the order is used up. AddKilled and MissionFailed both lead to a
 * delayed HideInvoke, which clears everything away. GoutouRunning is the shared sign that the
 * mission is on, and without it no robber comes and no arrow shows.
 */
#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/event_guest.hpp"
#include "events/mission.hpp"
#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/orders.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/susiya_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

static const RegisterRecord<GoutouManager::Shop> shop([](Fields<GoutouManager::Shop>& it) {
    it.field("Name", &GoutouManager::Shop::Name);
    it.field("Place", &GoutouManager::Shop::Place);
    it.field("Point", &GoutouManager::Shop::Point);
    it.field("Clerk", &GoutouManager::Shop::Clerk);
});
static const RegisterRecord<GoutouManager::LevelPlan> level([](Fields<GoutouManager::LevelPlan>& it) {
    it.field("Every", &GoutouManager::LevelPlan::Every);
    it.field("Less", &GoutouManager::LevelPlan::Less);
    it.field("Pace", &GoutouManager::LevelPlan::Pace);
    it.field("Orders", &GoutouManager::LevelPlan::Orders);
});
static const Register<GoutouManager> type("GoutouManager", [](Fields<GoutouManager>& it) {
    it.field("Shops", &GoutouManager::Shops);
    it.field("Levels", &GoutouManager::Levels);
    it.handler("MakeEnemy", &GoutouManager::MakeEnemy);
    it.handler("HideInvoke", &GoutouManager::HideInvoke);
});

static constexpr const char *Counter = "Robbers", *Robber = "Enemy/TeddyBearSS_Evil";

void GoutouManager::EventStart(int level) {
    constexpr float first = 3.5f;
    auto trophies = TrophyManager::Instance;
    if (Levels.empty() || !trophies) return;
    trophies->EndOtherMission();
    // With three plans, 0 becomes 1 and 5 becomes 3. Level counts from one, so its plan is at
    // Level - 1.
    Level = std::clamp(level, 1, static_cast<int>(Levels.size()));
    auto& plan = at(Levels, Level - 1);
    // An order holds indexes into Shops: {2, 0} sends the first robber to the third shop and the
    // second to the first. Its length is also the number to beat.
    SpawnTable = at(plan.Orders, Chance::range(0, static_cast<int>(plan.Orders.size())));
    SpawnInterval = plan.Every;
    SpawnCount = KilledCount = 0;
    trophies->GoutouRunning = true;

    sewAhead({Robber});
    mission::sound("heal (3)");
    std::string words = "Level" + std::to_string(Level);
    mission::say("強盗たちに逃げられる前にやっつけろ！", 3, " : " + Localize::FindKey(words));
    mission::count(Counter, 0, static_cast<int>(SpawnTable.size()));
    TownMusic::now().Play_BGM_Battle1();
    // An end still waiting from the last mission would otherwise stop this one shortly after its
    // start.
    cancel("HideInvoke");
    cancel("MakeEnemy");                               // of the mission before
    later("MakeEnemy", first);
}

void GoutouManager::MakeEnemy() {
    if (!TrophyManager::Instance->GoutouRunning || SpawnCount >= std::ssize(SpawnTable)) return;
    auto& shop = at(Shops, SpawnTable[static_cast<size_t>(SpawnCount)]);
    EventGuest guest;
    guest.Who = Robber;
    guest.At = shop.Point->position();
    guest.Turn = shop.Point->angles().y;
    guest.Always = true;
    auto robber = bring(guest);
    Orders::rob(*robber, at(Levels, Level - 1).Pace);
    SpawnedEnemies.push_back(robber);
    TownMusic::now().EnemyObjs.add(robber);
    alarm(shop, robber);

    SpawnCount++;
    // Shortened before it is used: with Every 5 and Less 1.5 the waits are 3.5, 2 and 0.5, and
    // then it stays at 0.5, since nothing is taken off at 1 or below.
    if (SpawnInterval > 1) SpawnInterval -= at(Levels, Level - 1).Less;
    if (SpawnCount < std::ssize(SpawnTable)) later("MakeEnemy", SpawnInterval);
}

void GoutouManager::alarm(const Shop& shop, const Ref<Object>& robber) {
    constexpr float lasts = 30;
    std::string place = shop.Place.empty() ? "" : Localize::FindKey(shop.Place) + ": ";
    if (auto town = TownMessages::here()) town->MessageAlarm(Localize::FindKey("強盗が現れた！") + "\n" + place + Localize::FindKey(shop.Name), lasts);
    mission::sound("paan");
    // The test of Clerk keeps a shop without one from matching an empty IppeiObj.
    if (auto sushi = SusiyaManager::Instance; sushi && shop.Clerk && shop.Clerk == sushi->IppeiObj) {
        sushi->DoorOpen();
        sushi->IppeiVisible();
    }
    // A shop without a clerk still gets its alarm, but nobody hides or calls for help.
    if (!shop.Clerk) return;
    Orders::hideFrom(*shop.Clerk, robber);
    if (auto voice = shop.Clerk->get<ChatEvent>()) voice->Chat(Localize::FindChat("Heeelp!!"), 5);
}

void GoutouManager::onLateStep() {
    bool runs = TrophyManager::Instance && TrophyManager::Instance->GoutouRunning;
    // An empty list makes show() hide the arrow, so it has to be called after the mission too.
    way_.show(runs ? SpawnedEnemies : std::vector<Ref<Object>>{});
}

// ---- How it ends ----

bool GoutouManager::isRobber(const Object& who) {
    bool runs = Instance && TrophyManager::Instance && TrophyManager::Instance->GoutouRunning;
    // Compares identity, so a robber counts from MakeEnemy until HideInvoke empties the list,
    // knocked out or not.
    return runs && std::ranges::any_of(Instance->SpawnedEnemies, [&](auto& one) { return one == &who; });
}

void GoutouManager::AddKilled() {
    // Every call counts; nothing here asks who fell, so the caller must report each robber once.
    KilledCount++;
    mission::sound("cast (2)");
    mission::count(Counter, KilledCount, static_cast<int>(SpawnTable.size()));
    ClearCheck();
}

bool GoutouManager::ClearCheck() {
    // Measured against the whole order, not against those who have come: with five in the order,
    // beating the first three does not win yet.
    if (KilledCount < std::ssize(SpawnTable)) return false;
    auto trophy = Level == 3 ? TrophyID::GoutouLV3 : Level == 2 ? TrophyID::GoutouLV2 : TrophyID::GoutouLV1;
    // The message comes from here only when MissionClear returns false.
    if (!TrophyManager::Instance->MissionClear(trophy)) mission::say(enumName(trophy), 3, Localize::FindKey(" Clear!"));
    later("HideInvoke", 2);
    return true;
}

/// Whoever escapes in its last moments changes nothing any more.
void GoutouManager::MissionFailed() {
    // A waiting HideInvoke means that the mission is already won or lost, so a second robber who
    // escapes brings no second message either.
    if (waitsFor("HideInvoke")) return;
    mission::sound("heal (11)");
    mission::say("Mission Failed !", 3, "\n" + Localize::FindKey("The robber ran away!"));
    later("HideInvoke", 2);
}

void GoutouManager::HideInvoke() {
    // Neither the next robber nor a second end may fire once this has run.
    cancel("MakeEnemy");
    cancel("HideInvoke");
    mission::sendAway(SpawnedEnemies);
    if (auto sushi = SusiyaManager::Instance; sushi && !sushi->Open) sushi->CloseShop();               // it was only opened for the robber
    auto& town = TownMusic::now();
    town.EnemyObjs.clear();
    TrophyManager::Instance->GoutouRunning = false;
    town.BattleCheckBGM();
    mission::endCount();
    TownButtons::now().PoliceButtonVisible();
    KilledCount = 0;
}
