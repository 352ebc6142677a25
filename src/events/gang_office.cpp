/*
 * Fills the gang's house with people as the player goes deeper into it, and thins out the street
 * meanwhile. Coming into the yard fills the hall with members who stand quietly; the zone of the
 * hall then turns them on the player, and the zones of the office and the boss's room bring others
 * who attack at once. Members made for the rooms gather in DestroyObj, which DestroyMob sends
 * away, while guards, boss and prisoners are kept apart from it. Filling, turning, thinning and
 * arming are routines that run over time, and their handles keep them from overlapping or allow
 * them to be stopped.
 */
#include "combat/health.hpp"
#include "events/gangs.hpp"
#include "events/mission.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/enum_members.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/vehicle_controller.hpp"

static const RegisterMembers<YakuzaArea>      areas;
static const RegisterMembers<AreaTriggerType> sides;
static const Register<YakuzaEventManager> type("YakuzaEventManager", [](Fields<YakuzaEventManager>& it) {
    it.field("SpawnPointHiroma", &YakuzaEventManager::SpawnPointHiroma);
    it.field("SpawnPointJimusyo", &YakuzaEventManager::SpawnPointJimusyo);
    it.field("SpawnPointKumityouShitsu", &YakuzaEventManager::SpawnPointKumityouShitsu);
    it.field("PatrolPoints", &YakuzaEventManager::PatrolPoints);
    it.field("YakuzaObj_Rouya", &YakuzaEventManager::YakuzaObj_Rouya);
    it.field("YakuzaWeapons", &YakuzaEventManager::YakuzaWeapons);
    it.field("BossPlace", &YakuzaEventManager::BossPlace);
    it.handler("BossBeaten", &YakuzaEventManager::BossBeaten);
});
static const Register<YakuzaEventAreaTrigger> areaType("YakuzaEventAreaTrigger", [](Fields<YakuzaEventAreaTrigger>& it) {
    it.field("triggerType", &YakuzaEventAreaTrigger::triggerType);
    it.field("Area", &YakuzaEventAreaTrigger::Area);
    it.field("UnVisibleObjs", &YakuzaEventAreaTrigger::UnVisibleObjs);
});

static constexpr const char *MemberPath = "Enemy/Yakuza2_FBX_LOD3Suiren", *BossPath = "Enemy/KumityoSuiren";

static Ref<Object> player() { return TownPlayer::now().m_Character; }

static Ref<Object> bringMember(const char* who, Vec3 at, Quat turn) {
    EventGuest member;
    member.Who = who;
    member.At = at;
    // Only the heading is taken from the rotation, so a tilted spawn point still gives an upright
    // member.
    member.Turn = turn.angles().y;
    static constexpr const char* lines[] = {"組の決まりその一、あいさつは元気に！", "その二、廊下は走らない！", "ここから先は通さねえ！", "親分はお昼寝中だ、静かにしろ！"};
    // The range has to leave out its upper end: 0 to 3 are the four lines.
    member.Says = lines[Chance::range(0, 4)];
    auto body = bring(member);
    body->get<CharacterAI>()->m_EnemyType = EnemyType::YakuzaSuiren;
    return body;
}

// ---- The yard ----

void YakuzaEventManager::onStart() {
    sendGuards();
    sewAhead({BossPath});
}

void YakuzaEventManager::sendGuards() {
    if (PatrolPoints.empty() || enemiesAreOff()) return;
    // Two guards set out half a round apart. With six points they start at 0 and 3.
    for (size_t from : {size_t{0}, PatrolPoints.size() / 2}) {
        auto guard = bringMember(MemberPath, PatrolPoints[from]->position(), {});
        auto mind = guard->get<CharacterAI>();
        mind->PatrolPoint.items() = PatrolPoints;
        // The route is turned so that it begins where the guard stands: the one at point 3 of six
        // walks 3, 4, 5, 0, 1, 2 and round again.
        std::rotate(mind->PatrolPoint.begin(), mind->PatrolPoint.begin() + static_cast<ptrdiff_t>(from), mind->PatrolPoint.end());
        mind->isPatrolMode = PatrolMode::NavMesh;
        mind->PatrolLoop = true;
        // The route and its mode are set before the patrol is reset and switched on, so that he
        // starts with the whole round.
        mind->ResetPatrol();
        mind->Patrol = true;
    }
}

/// On foot or at the wheel, the player is awaited.
void YakuzaEventManager::onTriggerEnter(const Contact& guest) {
    if (!guest.otherObject || guest.other->isTrigger()) return;
    auto car = TownVehicles::now().m_Vehicle;
    // A car counts only if the player's present vehicle belongs to the object that came in; other
    // cars do not call out the gang.
    bool driven = guest.otherObject->tag() == "Car" && car && car->object()->isBelow(guest.otherObject.get());
    // While even one of the earlier members is alive, coming back into the yard does not fill the
    // hall a second time.
    bool full = std::any_of(DestroyObj.begin(), DestroyObj.end(), [](auto& one) { return one.alive(); });
    if ((guest.otherObject->tag() == "Player" || driven) && !full) Yakuza_SetActive(YakuzaArea::Hiroma);
}

void YakuzaEventManager::LeaveYard() {
    constexpr float near = 7;
    // The boss is only hidden, not sent away, and only if his room does not count as entered and
    // the player is more than 7 away. bringBoss replaces him at the next visit.
    if (KumityouObj && !EnterKumityoShitsu && distance(KumityouObj->position(), player()->position()) > near) KumityouObj->setActive(false);
}

// ---- Rooms ----

void YakuzaEventManager::Yakuza_SetActive(YakuzaArea area) { filling_[static_cast<size_t>(area)] = start(MakeMob(area)); }

Ref<Object> YakuzaEventManager::addMember(Vec3 at, Quat turn, bool attacks) {
    auto member = bringMember(MemberPath, at, turn);
    DestroyObj.push_back(member);
    // Those who do not attack wait for YakuzaAIChangeToAttackerStart to turn them on the player.
    if (attacks) Orders::fight(*member, player());
    return member;
}

Routine YakuzaEventManager::MakeMob(YakuzaArea place) {
    constexpr float pause = 0.05f, apart = 2;
    constexpr int   row = 5;
    // This stands before the question about enemies, so the weapons are seen to even when enemies
    // are switched off.
    if (place == YakuzaArea::Jimusyo) WeaponYakuzaRespawn();
    if (enemiesAreOff()) co_return;
    if (place == YakuzaArea::Hiroma) {
        bool firstDay = TownHours::now().day == 0;
        for (size_t i = 0; i < SpawnPointHiroma.size(); i++) {
            // On day 0 the third and fourth points stay empty, which makes ten members fewer.
            if (firstDay && (i == 2 || i == 3)) continue;
            // Rows run sideways from the first four points, to alternate sides: point 0 gets
            // offsets of -2, -4 up to -10, point 1 gets 2, 4 up to 10. From point 4 on the offset
            // is 0. The direction is the fixed Right, not the point's own.
            float way = i >= 4 ? 0 : i % 2 ? apart : -apart;
            for (int one = 1; one <= row; one++) {
                auto& point = *SpawnPointHiroma[i];
                addMember(point.position() + Right * (way * static_cast<float>(one)), point.rotation(), false);
                co_await seconds(pause);
            }
        }
    } else if (place == YakuzaArea::Jimusyo && !std::exchange(OfficeSpawned, true)) {
        // The exchange has tested and set OfficeSpawned in one go, so a second entry finds it true
        // even while this loop is still pausing. The office stays as it is until Reset.
        for (auto& point : SpawnPointJimusyo) {
            addMember(point->position(), point->rotation(), true);
            co_await seconds(pause);
        }
    } else if (place == YakuzaArea::Kumityo && !std::exchange(EnterKumityoShitsu, true)) {
        // Unlike the office's flag, EnterKumityoShitsu is also cleared on leaving the hall, so the
        // boss and his company come anew at the next visit.
        bringBoss();
        for (auto& point : SpawnPointKumityouShitsu) {
            addMember(point->position(), point->rotation(), true);
            co_await seconds(pause);
        }
    }
}

/// Whoever was beaten before stands there again.
void YakuzaEventManager::bringBoss() {
    if (!BossPlace) return;
    // The former boss goes first, whether beaten or only hidden by LeaveYard; otherwise there
    // could be two.
    sendAway(KumityouObj);
    KumityouObj = bringMember(BossPath, BossPlace->position(), BossPlace->rotation());
    // Each boss is a new body, so the listening has to be set up again every time.
    KumityouObj->events().listen("OnDeath", this, "BossBeaten");
    Orders::fight(*KumityouObj, player());
}

void YakuzaEventManager::DestroyAI() {
    constexpr int forGood = 5000;
    for (auto& member : DestroyObj) {
        if (!member) return;
        if (auto mind = member->get<CharacterAI>()) mind->loopWait = forGood;
        if (auto motions = member->inChildren<Animator>()) motions->setEnabled(false);
        for (auto& reach : member->allInParents<SphereCollider>()) reach->setEnabled(false);
    }
}

void YakuzaEventManager::BossBeaten() { TrophyManager::Instance->MissionClear(TrophyID::Event_Yakuza); }

void YakuzaEventManager::YakuzaRouya_SetActive(bool on) {
    // Emptying comes first in either case: switching on twice does not double the prisoners, and
    // switching off needs nothing more.
    mission::sendAway(inCell_);
    if (!on || enemiesAreOff()) return;
    for (auto& one : YakuzaObj_Rouya) {
        inCell_.push_back(bring(one));
        settle(one, *inCell_.back());
    }
}

void YakuzaEventManager::YakuzaAIChangeToAttackerStart() {
    // One round of turning at a time; coming in again while it runs changes nothing.
    if (!turning_) turning_ = start(TurnMembersOnPlayer());
}

Routine YakuzaEventManager::TurnMembersOnPlayer() {
    // Counted by index because rooms may add members to DestroyObj during the pauses, which would
    // make iterators invalid. The size is read anew each time, so latecomers are reached too.
    for (size_t i = 0; i < DestroyObj.size(); i++) {
        if (!DestroyObj[i] || DestroyObj[i]->get<CharacterAI>()->isAttacker()) continue;
        Orders::fight(*DestroyObj[i], player());
        co_await seconds(0.05f);
    }
}

// ---- The street outside ----

void YakuzaEventManager::Thin(const std::vector<Ref<Object>>& things, Bounds house) {
    // While the player is still inside, the street is already thinned, and a second pass would
    // only start a second wait.
    if (inside_) return;
    constexpr float near = 17;
    auto hide = [&](const Ref<Object>& one) {
        // What is within 17 of the player stays visible, so that nothing vanishes before his eyes.
        // What was hidden already is not noted down, or ShowAgain would bring out things that
        // somebody else had put away.
        if (!one || !one->activeSelf() || distance(one->position(), player()->position()) <= near) return;
        one->setActive(false);
        hidden_.push_back(one);
    };
    // The school's crowd is thinned along with the zone's own things, if there is a school.
    if (auto school = StudentManager::Instance)
        for (auto* crowd : {&school->MobOthers, &school->Clerks}) std::ranges::for_each(*crowd, hide);
    std::ranges::for_each(things, hide);
    // The bounds are handed over by value, since the routine goes on long after the trigger's call
    // has returned.
    inside_ = start(waitUntilOutside(house));
}

/// Whoever was knocked out or called away has not left through the door.
Routine YakuzaEventManager::waitUntilOutside(Bounds house) {
    while (house.holds(player()->position())) co_await seconds(1);
    // The place is checked once a second, so the street can come back up to a second late.
    ShowAgain();
}

void YakuzaEventManager::ShowAgain() {
    for (auto& one : hidden_)
        if (one) one->setActive(true);
    hidden_.clear();
}

// ---- What lies about in the office ----

void YakuzaEventManager::WeaponYakuzaRespawn() {
    // Entering the office again during a round does not start another beside it.
    if (!arming_) arming_ = start(WeaponRespawnRoutine());
}

/// Whether the player's body of that number has the kind of weapon that the pickup is named after.
static bool owns(const SaveGameManager& saved, const std::string& pickup, int chara) {
    // A pickup is recognised by a word in its name, and the first word that fits decides. An
    // amount of 0 still counts as having the weapon; only a negative one means that it is lacking.
    const std::pair<const char*, const SaveGameManager::Amounts*> kinds[] = {
        {"Katana", &saved.HasKatana}, {"Pistol", &saved.HasPistol}, {"Rocket", &saved.HasRocketLauncher},
        {"Shotgun", &saved.HasShotGun}, {"Assault", &saved.HasAssaultRifle}, {"Sniper", &saved.HasSniperRifle}};
    for (auto& [word, amounts] : kinds)
        if (contains(pickup, word)) return at(*amounts, chara) >= 0;
    // A name with none of these words counts as not owned, so boy and girl always find such a
    // pickup.
    return false;
}

/// Boy and girl find anew what they lack; the others only lose sight of what they have.
Routine YakuzaEventManager::WeaponRespawnRoutine() {
    for (auto& pickup : YakuzaWeapons) {
        // Asked afresh for each pickup, because the player may change bodies during the pauses.
        int  chara = TownPlayer::now().m_CharaNum;
        bool has = owns(*SaveGameManager::Instance, pickup->name(), chara);
        // Three outcomes: owned, it is hidden; lacking with body 0 or 1, it is laid out; lacking
        // with another body, it is left as it was.
        if (has) pickup->setActive(false);
        else if (chara <= 1) pickup->setActive(true);
        co_await seconds(0.1f);
    }
}

// ---- Once a week ----

void YakuzaEventManager::Reset() {
    // With both flags down, the office and the boss's room fill again at the next entry.
    EnterKumityoShitsu = OfficeSpawned = false;
    sendAway(KumityouObj);
}

void YakuzaEventManager::DestroyMob() {
    // The turning walks through DestroyObj and the fillings add to it, so both must end before the
    // list is handed over.
    stop(turning_);
    for (auto& room : filling_) stop(room);            // else those still to come would stay
    mission::sendAway(DestroyObj);
}

// ---- The zones ----

static bool comesIn(const Contact& guest) {
    // Any object tagged as a car will do here, whoever drives it; the yard's own trigger asks for
    // the player's vehicle.
    return guest.other && !guest.other->isTrigger() && guest.otherObject && (guest.otherObject->tag() == "Player" || guest.otherObject->tag() == "Car");
}

void YakuzaEventAreaTrigger::onTriggerEnter(const Contact& guest) {
    auto office = YakuzaEventManager::Instance;
    // A zone acts either on entering or on leaving, so an area that needs both has two triggers.
    if (triggerType != AreaTriggerType::Enter || !office || !comesIn(guest)) return;
    switch (Area) {
    case YakuzaArea::Hiroma:
        office->YakuzaAIChangeToAttackerStart();
        // The zone's own bounds serve as the house: the street stays thin until the player is
        // outside them.
        return office->Thin(UnVisibleObjs, guest.own->bounds());
    case YakuzaArea::Jimusyo:
    case YakuzaArea::Kumityo: return office->Yakuza_SetActive(Area);
    case YakuzaArea::Rouya: return office->YakuzaRouya_SetActive(true);
    default: return;
    }
}

void YakuzaEventAreaTrigger::onTriggerLeave(const Contact& guest) {
    auto office = YakuzaEventManager::Instance;
    if (triggerType != AreaTriggerType::Exit || !office || !comesIn(guest)) return;
    // On the way out the hall comes before the yard. Leaving the hall clears EnterKumityoShitsu,
    // and only then can LeaveYard hide the boss.
    if (Area == YakuzaArea::Out) office->LeaveYard();
    if (Area == YakuzaArea::Hiroma) {
        office->YakuzaRouya_SetActive(false);
        office->EnterKumityoShitsu = false;
    }
}
