/*
 * Runs the chase after one attacker from the first report to the last officer gone. KeikanChase
 * sends officers who are already in town, PoliceDie brings cars and reinforcements, and both pass
 * through Begin, which notes the attacker and starts the repeated Watch. Watch takes riders out of
 * standing vehicles and finishes through LetOff or EndChase; after that GoneHome removes whoever
 * is out of sight. The methods share lastAttacker, chasing_ and the times offence_ and seen_.
 * Begin has to come before SpawnOfficer, which makes nobody while no chase is on.
 */
#include "traffic/police_manager.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/item.hpp"
#include "combat/respawner.hpp"
#include "core/localize.hpp"
#include "inventory/inventory.hpp"
#include "looks/outfit_ability.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_police.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/dummy_driver.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<PoliceManager> type("PoliceManager", [](Fields<PoliceManager>& it) {
    it.field("PatoCars", &PoliceManager::PatoCars);
    it.field("SpawnPoint", &PoliceManager::SpawnPoint);
    it.field("SpawnPointSchool", &PoliceManager::SpawnPointSchool);
    it.field("SpawnPointKoban", &PoliceManager::SpawnPointKoban);
    it.field("PoliceManCopy", &PoliceManager::PoliceManCopy);
    it.field("PoliceWomanCopy", &PoliceManager::PoliceWomanCopy);
    it.field("PoliceManLive", &PoliceManager::PoliceManLive);
    it.field("PoliceParent", &PoliceManager::PoliceParent);
    it.field("RunawayPoint_Mizuumi", &PoliceManager::RunawayPoint_Mizuumi);
    // AskForCar, Watch and GoneHome are called by these names through later, repeat and cancel, so
    // a name changed here has to change there too.
    it.handler("AskForCar", &PoliceManager::AskForCar);
    it.handler("Watch", &PoliceManager::Watch);
    it.handler("GoneHome", &PoliceManager::GoneHome);
});
static const Register<PoliceRunawayKobanTrigger> box("PoliceRunawayKobanTrigger");

constexpr auto Warning = "平和を乱すやつは許さないよ！";
constexpr float MessageSeconds = 3;

// An empty reference and somebody knocked out both count as not alive, so callers may pass either.
static bool isAlive(const Ref<Object>& who) {
    return who && !knockedOut(who);
}

void PoliceManager::onStart() {
    if (!World::find("Police_Street_Car_1")) return;           // no town, no beat
    // Fills a list only if it is empty, so points that were set through the fields are kept.
    auto points = [](std::vector<Ref<Object>>& to, std::initializer_list<const char*> names) {
        if (to.empty())
            for (auto* one : names) to.push_back(World::find(one));
    };
    points(SpawnPoint, {"Police_Street_Car_1", "Police_Street_Car_2"});
    // The order matters: PointsNear takes entries 0 and 1 for cars, 2 and 3 for officers.
    points(SpawnPointSchool, {"Police_School_Car_1", "Police_School_Car_2", "Police_School_Officer_1", "Police_School_Officer_2"});
    points(SpawnPointKoban, {"Police_Town_Car_1", "Police_Town_Car_2", "Police_Town_Officer_1", "Police_Town_Officer_2"});
    if (PatoCars.empty()) PatoCars = {makePatrolCar("Pato Car(AI) 1", PoliceParent), makePatrolCar("Pato Car(AI) 2", PoliceParent)};
    if (!PoliceManCopy) PoliceManCopy = Resources::object("Cast/217");
    if (!PoliceWomanCopy) PoliceWomanCopy = Resources::object("Cast/990/CharaPlayerGirl/vovuziItokoKeikan(Player");
}

/// Whoever wears the uniform, and the two of the police box in whatever they wear.
bool PoliceManager::isOfficer(const Object& who) {
    if (OutfitAbility::worn(who, OutfitAbility::IsOfficer)) return true;
    auto school = StudentManager::Instance;
    return school && std::ranges::any_of(school->Polices, [&](auto& one) { return one == &who; });
}

/// The town itself has put the race up: what happens in it is no offence.
static bool races(const Ref<Object>& who) { return who && who->tag() == "Player" && AgentRaceStarter::isOn(); }

// ---- Whoever is near ----

void PoliceManager::SendOfficer(Object& officer, Ref<Object> attacker) {
    auto mind = officer.get<CharacterAI>();
    if (!mind) return;
    // Has to be read before the two calls below, because they change the attacker and the mode
    // that it asks about.
    bool warned = isAfter(*attacker) && mind->GetAttacker() == attacker && mind->isMoveMode == MoveMode::Attack;
    mind->AttackerAdd(attacker);
    mind->ChangeMoveMode(MoveMode::Attack, true, true);
    auto speech = officer.get<ChatEvent>();
    if (!speech || warned) return;                     // not at every blow
    constexpr float hearing = 20;
    speech->str_Aisatu = Localize::FindChat(Warning);
    speech->Chat(speech->str_Aisatu, hearing);
}

bool PoliceManager::KeikanChase(bool nearOnly, Ref<Object> attacker) {
    constexpr float near = 200;                        // squared
    auto school = StudentManager::Instance;
    auto town = TownPlayer::here();
    bool sent = false;
    // A refusal here comes before Begin, so a race or a small child leaves a running chase and its
    // times untouched.
    if (!school || !attacker || races(attacker) || FairPlay::isSmallChild(*attacker)) return false;
    for (auto& officer : school->Polices) {
        if (!officer || officer == attacker || !isAlive(officer)) continue;
        // Measured from the player, not from the attacker, and squared: 200 means about 14 metres.
        // Without a TownPlayer nobody is left out for being far away.
        if (nearOnly && town && town->GetDistancePlayer(officer->position()) > near) continue;
        SendOfficer(*officer, attacker);
        sent = true;
    }
    // Begin follows only if somebody could be sent. A false result tells Hear that help must come
    // from elsewhere.
    if (sent) Begin(attacker);
    return sent;
}

void PoliceManager::CarTaken(Ref<Object> rider) {
    constexpr float breath = 2.5f;                     // seconds, after the warning that everybody gets
    if (KeikanChase(true, rider)) later("AskForCar", breath);
}

/// They know a prank when they see one.
void PoliceManager::AskForCar() {
    constexpr float hearing = 40, seconds = 5;
    auto school = StudentManager::Instance;
    // The chase may have ended in the 2.5 seconds since CarTaken asked for this.
    if (!chasing_ || !school) return;
    for (auto& officer : school->Polices) {
        auto mind = isAlive(officer) ? officer->get<CharacterAI>() : nullptr;
        // Returns with the first officer who is after the attacker, so one voice asks for the car
        // and not the whole street.
        if (mind && mind->m_chatEvent && mind->GetAttacker() == lastAttacker) return mind->m_chatEvent->Chat(Localize::FindChat("それ、うちの車！"), hearing, seconds);
    }
}

// ---- Reinforcement ----

void PoliceManager::PoliceDie(Ref<Object> attacker) {
    // The budget comes last in the condition, so falls without an attacker and those in a race
    // cost nothing. It is lowered before it is compared: a budget of 3 brings help twice, and the
    // third call ends here.
    if (!attacker || races(attacker) || --reinforcementBudget <= 0) return;    // whoever fell by themselves is nobody's fault
    // Must come first: Begin sets lastAttacker and chasing_, which ReviveFallen and SpawnOfficer
    // rely on, and a new chase clears byCar_, which DispatchPatrolCars then sets.
    Begin(attacker);
    auto points = PointsNear(attacker);
    DispatchPatrolCars(attacker, points);
    if (!ReviveFallen(points)) {
        // New officers are made only if none of the fallen could be brought back. With
        // maxSpawnWaves at 3, two waves come and the third stops here.
        if (++spawnWaves >= maxSpawnWaves) return;
        start(SpawnReinforcementsRoutine(points.officerA, points.officerB));
    }
    TellOfReinforcements();
}

void PoliceManager::TellOfReinforcements() {
    if (TownMessages::here()) TownMessages::now().MessageAlarm(Localize::FindMessage("警察の増援が来た！注意！"), MessageSeconds);
}

/// They come from the school, the police box or the streets, whatever is nearest.
PoliceManager::Points PoliceManager::PointsNear(Ref<Object> attacker) const {
    // An index past the end gives an empty reference instead of a bad read; setOut and
    // SpawnOfficer are then skipped or do nothing.
    auto of = [](const std::vector<Ref<Object>>& points, size_t i) { return i < points.size() ? points[i] : Ref<Object>(); };
    auto town = TownPlaces::here();
    auto place = town ? town->m_CharaPlace : CharaPlace::None;
    bool atSchool = place == CharaPlace::SchoolIn || place == CharaPlace::SchoolGym || place == CharaPlace::SchoolGround;
    auto& cars = atSchool ? SpawnPointSchool : SpawnPoint;
    Vec3  at = attacker->position();
    bool  atBox = at.x > 59.3f && at.x < 115 && at.z > -191 && at.z < -117;
    // The box is a rectangle in x and z, whatever the height. Being at school goes before it.
    if (atBox && !atSchool) return {of(SpawnPointKoban, 0), of(SpawnPointKoban, 1), of(SpawnPointKoban, 2), of(SpawnPointKoban, 3)};
    // SpawnPoint holds places for cars only, so in the streets the officers start from the police
    // box.
    auto& officers = atSchool ? SpawnPointSchool : SpawnPointKoban;
    return {of(cars, 0), of(cars, 1), of(officers, 2), of(officers, 3)};
}

/// From that place, with the bonnet towards where it has to go.
static void setOut(Object& car, const Object& point, Vec3 to) {
    auto streets = StreetAITrafficManager::Instance;
    auto way = streets ? streets->WayBetween(point.position(), point.forward(), to) : std::vector<Vec3>();
    // The first leg of the way is compared with the direction of the point. If it leads backwards
    // the car is turned by 180 degrees; with no way, or just one point in it, the car keeps the
    // direction of the point.
    bool behind = way.size() > 1 && dot(way[1] - way[0], point.forward()) < 0;
    car.setPose(point.position() + Up * .1f, point.rotation() * Quat::angles(0, behind ? 180.f : 0.f, 0));
}

/// One whose last chase is over, with its officer still in it.
bool PoliceManager::DrivesHome(const Object& car) const {
    auto agent = car.get<AgentController>();
    if (!car.active() || !agent->enabled()) return false;
    agent->CalmDown();
    // SendCarsHome gives a car one of the SpawnPoint entries as its target, so a target from that
    // list marks a car on its way home.
    return std::ranges::find(SpawnPoint, agent->target) != SpawnPoint.end();
}

/// Whoever is still on the way home turns round.
bool PoliceManager::DispatchPatrolCars(Ref<Object> attacker, const Points& from) {
    int taken = 0;
    for (auto& car : PatoCars) {
        // Cars still busy with a chase are passed over; the parked ones and those driving home are
        // taken.
        if (!car || (car->active() && !DrivesHome(*car))) continue;
        // Only a parked car is put at a starting point, the first taken at carA and the second at
        // carB. One already on the road turns round from where it is, yet counts in taken, so a
        // parked car after it gets carB.
        if (auto& point = taken == 0 ? from.carA : from.carB; !car->active() && taken < 2 && point) setOut(*car, *point, attacker->position());
        car->setActive(true);
        car->send("Repair");
        car->get<AgentController>()->target = attacker;
        letAgentDrive(*car, true);
        car->get<AgentPolice>()->PlaySiren();
        if (attacker->tag() == "Player" && TownMusic::here()) TownMusic::now().BattleCntAdd(car, true);
        taken++;
    }
    // Set even if no car was free, so NoRefugeInVehicles does not try again at each look during
    // the same chase.
    byCar_ = true;
    return taken > 0;
}

int PoliceManager::ReviveFallen(const Points& at) {
    constexpr float lies = 5;
    int revived = 0;
    for (auto& officer : reinforcements) {
        auto limp = officer ? officer->get<RagdollGenerater>() : nullptr;
        // The place follows the number revived so far: the first gets up at officerA, the second
        // at officerB. If officerA is empty nobody is revived, the result is 0 and PoliceDie turns
        // to new officers.
        auto& point = revived == 0 ? at.officerA : at.officerB;
        auto feet = officer ? officer->get<CharacterRespawner>() : nullptr;
        if (!limp || limp->RagdollCount < lies || !feet || !point) continue;
        feet->SpawnLocal(point->position(), point->rotation());
        if (auto mind = officer->get<CharacterAI>()) mind->setEnabled(true);
        SendOfficer(*officer, lastAttacker);
        if (++revived == 2) break;
    }
    return revived;
}

// Both places are taken by value because the routine goes on after PoliceDie has returned and its
// local points are gone.
Routine PoliceManager::SpawnReinforcementsRoutine(Ref<Object> man, Ref<Object> woman) {
    SpawnOfficer(PoliceManCopy, man);
    co_await seconds(1.5f);
    // By now the chase may be over; SpawnOfficer looks at chasing_ itself and then makes nobody.
    SpawnOfficer(PoliceWomanCopy, woman);
}

Ref<Object> PoliceManager::SpawnOfficer(const Ref<Object>& original, const Ref<Object>& at) {
    if (!original || !at || !chasing_) return {};
    auto officer = copy(original, at->position(), at->rotation(), PoliceParent);
    officer->setName("Keikan");
    if (auto who = officer->get<CharacterStatus>()) who->Name = "Police officer";
    if (auto mind = officer->get<CharacterAI>()) mind->WakeupON = false;
    // Being in this list is what lets Watch, OfficerBeside and EndChase find the officer later.
    reinforcements.add(officer);
    SendOfficer(*officer, lastAttacker);
    return officer;
}

Ref<Object> PoliceManager::LetOut(Object& car) {
    auto dummy = car.inChildren<DummyDriver>();
    // The officer is made at the seat first, since placeBeside needs the finished body to find
    // room next to the car. Without a dummy, or without a chase, the result is empty.
    auto officer = dummy ? SpawnOfficer(PoliceManCopy, dummy->object()->parent()) : Ref<Object>();
    if (officer) officer->setPosition(placeBeside(*officer, car));
    return officer;
}

// ---- Its end ----

void PoliceManager::Begin(Ref<Object> attacker) {
    auto health = attacker->get<Health>();
    // Taken only when the chase turns to somebody new. Renewing it at each offence would hide a
    // loss of health that Watch has not seen yet.
    if (health && !isAfter(*attacker)) health_ = health->m_CurrentHealth;
    lastAttacker = attacker;
    offence_ = seen_ = Time::now();
    // In a running chase a further offence renews the attacker and the times above, but must not
    // start Watch a second time.
    if (std::exchange(chasing_, true)) return;
    byCar_ = false;
    repeat("Watch", .25f, .25f);
}

/// Of those who are after somebody, the one beside them.
Ref<Object> PoliceManager::OfficerBeside(const Object& who) const {
    constexpr float arm = 3;
    auto beside = [&](const Ref<Object>& officer) {
        auto mind = isAlive(officer) && officer->active() ? officer->get<CharacterAI>() : nullptr;
        return mind && mind->GetAttacker() == &who && distance(officer->position(), who.position()) < arm;
    };
    // A copy, because the others are added to it and must not end up among the reinforcements.
    std::vector<Ref<Object>> all = reinforcements.items();
    all.push_back(PoliceManLive);
    if (auto school = StudentManager::Instance) all.insert(all.end(), school->Polices.begin(), school->Polices.end());
    auto found = std::ranges::find_if(all, beside);
    return found == all.end() ? Ref<Object>() : *found;
}

/// One bonk, a telling-off, and they may go.
void PoliceManager::LetOff(Object& officer) {
    static constexpr const char* tellings[] = {"Bonk 1", "Bonk 2", "Bonk 3", "Bonk 4"};
    constexpr float hearing = 15, long_ = 5;
    if (auto limbs = lastAttacker->get<RagdollGenerater>()) limbs->Bump();
    letOff_ = Time::now();
    // The chase ends before the officer speaks, because Calm resets the greeting of those it sends
    // back. lastAttacker outlives EndChase, so Hear can still compare it with letOff_ in mind.
    EndChase();
    if (auto speech = officer.get<ChatEvent>()) speech->Chat(Localize::FindChat(tellings[Chance::range(0, 4)]), hearing, long_);
}

/// Whoever has had their lesson is left in peace, whoever gets away has been lucky, and nobody is chased for ever.
void PoliceManager::Watch() {
    constexpr float sight = 40, comes = 45, lost = 20, forgotten = 150;                // metres, seconds
    auto near = [&](const Ref<Object>& one) { return one && one->active() && isAlive(one) && lastAttacker && distance(one->position(), lastAttacker->position()) < sight; };
    auto anyNear = [&](auto& all) { return std::any_of(all.begin(), all.end(), near); };
    auto school = StudentManager::Instance;
    bool carNear = std::ranges::any_of(PatoCars, [&](auto& car) { return near(car) && car->template get<AICarDriver>()->enabled(); });    // not the one in which they flee
    if (carNear || anyNear(reinforcements) || (school && anyNear(school->Polices))) seen_ = Time::now();
    // Somebody not seen since an offence at second 0 is given up after 65 seconds, 45 for the
    // police to arrive and 20 to be lost. If last seen at second 60 it takes until 80, and after
    // 150 it ends in any case. An attacker who is gone ends it here too, before their health is
    // read below.
    if (!isAlive(lastAttacker) || races(lastAttacker) || Time::now() > std::max(seen_, offence_ + comes) + lost || Time::now() - offence_ > forgotten) return EndChase();
    float health = lastAttacker->get<Health>()->m_CurrentHealth;
    // The exchange stores the new health at each look, so only a loss since the previous one
    // counts. What caused it is not asked, only whether an officer is within 3 metres.
    if (health < std::exchange(health_, health))
        if (auto officer = OfficerBeside(*lastAttacker)) return LetOff(*officer);
    NoRefugeInVehicles();
}

/// Whoever sits in one that stands is taken out of it by whoever has run there. Whoever drives off from them is followed by car.
void PoliceManager::NoRefugeInVehicles() {
    constexpr float arm = 3.2f, still = .6f, outrun = 20, jumped = 100;                // metres
    constexpr float patience = 7;                                                      // seconds: a helicopter takes so long to rise
    Vec3 at = lastAttacker->position();
    auto rides = lastAttacker->all<RidingAbility>();
    auto ride = std::ranges::find_if(rides, [](auto& one) { return one->IsActive(); });
    // Compared with the place where the clock started, not with the last look, so creeping forward
    // also starts it again after .6 metres.
    if (ride == rides.end() || distance(at, stands_) > still) {
        stands_ = at;
        stood_ = Time::now();
    }
    if (ride == rides.end()) return;
    // Stays infinite if no officer is after the rider; then both the reach and the call for cars
    // below fail.
    float nearest = std::numeric_limits<float>::infinity();
    auto  runs = [&](const Ref<Object>& officer) {
        auto mind = isAlive(officer) && officer->active() ? officer->get<CharacterAI>() : nullptr;
        if (mind && mind->GetAttacker() == lastAttacker) nearest = std::min(nearest, distance(at, officer->position()));
    };
    std::ranges::for_each(reinforcements, runs);
    runs(PoliceManLive);
    if (auto school = StudentManager::Instance) std::ranges::for_each(school->Polices, runs);
    auto stood = static_cast<float>(Time::now() - stood_);
    // The reach grows with the wait: just over 3.2 metres after 7 seconds, 6.4 after 14.
    if (stood > patience && nearest < arm * stood / patience) (*ride)->StopAbility(true);      // a wall or their own car may keep them off for a while
    // Cars follow once in a chase, when the nearest officer is between 20 and 100 metres behind.
    // DispatchPatrolCars stands last because it acts as well as answers.
    if (byCar_ || nearest < outrun || nearest > jumped || !DispatchPatrolCars(lastAttacker, PointsNear(lastAttacker))) return;
    // The cars get the full time to arrive, as after a new offence.
    offence_ = Time::now();
    BackToTheirBeat();                                 // nobody outruns a car
    TellOfReinforcements();
}

void PoliceManager::Calm(const Ref<Object>& officer) const {
    auto mind = officer ? officer->get<CharacterAI>() : nullptr;
    auto opponent = mind ? mind->GetAttacker() : nullptr;
    // An officer who is fighting some other opponent tagged Enemy is left to it; that fight is not
    // part of this chase.
    if (!opponent || (opponent != lastAttacker && opponent->tag() == "Enemy")) return;
    if (auto held = mind->m_Inventory ? mind->m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr) held->EndUse();
    mind->ResetAim();
    if (mind->isMoveMode == MoveMode::Chase) mind->ChangeMoveMode(MoveMode::Attack, true, true);           // which ends where nobody is left
    if (mind->m_chatEvent) mind->m_chatEvent->ResetAisatu();
}

void PoliceManager::BackToTheirBeat() const {
    if (auto school = StudentManager::Instance) std::ranges::for_each(school->Polices, [this](auto& officer) { Calm(officer); });
    Calm(PoliceManLive);
}

void PoliceManager::Recall(Object& officer, Ref<Object> to) {
    // Calm may switch the mode to Attack, so Goto has to be set after it.
    Calm(&officer);
    auto mind = officer.get<CharacterAI>();
    if (!mind || !to) return;
    mind->ChangeMoveMode(MoveMode::Goto, true, true);
    mind->NavMeshStart(to);
}

void PoliceManager::EndChase() {
    // Makes a second call harmless: the officers are handed over and the cars sent home once per
    // chase.
    if (!std::exchange(chasing_, false)) return;
    cancel("Watch");
    BackToTheirBeat();
    for (auto& officer : reinforcements) {
        if (isAlive(officer)) Recall(*officer, SpawnPointKoban.size() > 2 ? SpawnPointKoban[2] : Ref<Object>());
        // The fallen go into this list too, though only the living are told to walk. Clearing
        // reinforcements afterwards keeps them out of the next chase, while GoneHome still removes
        // them.
        goHome_.push_back(officer);
    }
    reinforcements.clear();
    SendCarsHome();
    if (TownMusic::here()) TownMusic::now().BattleCheckBGM();
}

/// To where the player is not: there they are out of sight.
void PoliceManager::SendCarsHome() {
    auto town = TownPlayer::here();
    Ref<Object> home;
    // The point farthest from the player wins; without a TownPlayer it is the first one that
    // exists.
    for (auto& point : SpawnPoint)
        if (point && (!home || (town && town->GetDistancePlayer(point->position()) > town->GetDistancePlayer(home->position())))) home = point;
    for (auto& car : PatoCars) {
        if (!car || !car->active()) continue;
        if (TownMusic::here()) TownMusic::now().BattleCntAdd(car, false);
        car->get<AgentPolice>()->StopSiren();
        car->get<AgentController>()->target = home;
    }
    later("GoneHome", 5);
}

/// Round the next corner they are gone.
void PoliceManager::GoneHome() {
    constexpr float far = 50, near = 12, again = 3;
    auto town = TownPlayer::here();
    bool left = false;
    auto stays = [&](const Object& one) {
        auto  seen = one.inChildren<IsRendered>(true);
        // Without a TownPlayer the distance is exactly far, which is not below it, so everybody
        // may go. Otherwise nobody vanishes within 12 metres, and up to 50 only those who are not
        // being drawn.
        float away = town ? distance(town->cPos, one.position()) : far;
        return away < near || (away < far && seen && seen->isRendered);
    };
    std::erase_if(goHome_, [&](auto& officer) {
        // Notes that somebody is left and at the same time gives false, which keeps the officer in
        // the list.
        if (officer && stays(*officer)) return !(left = true);
        if (officer) officer->destroy();
        return true;
    });
    for (auto& car : PatoCars) {
        // If a new chase has begun the cars may be in use again, so they are left alone; its own
        // end asks for GoneHome anew.
        if (chasing_ || !car || !car->active()) continue;
        if (stays(*car)) left = true;
        else car->setActive(false);
    }
    if (left) later("GoneHome", again);
}

void PoliceManager::ResetPoliceMaxCnt() {
    reinforcementBudget = maxReinforcementBudget;
    spawnWaves = 0;
}

void PoliceManager::ClearPolice() {
    constexpr float far = 800;                         // squared
    auto town = TownPlayer::here();
    // A reference, unlike the copy in OfficerBeside, since the entries are to leave the list
    // itself.
    auto& all = reinforcements.items();
    std::erase_if(all, [&](auto& officer) {
        // The living stay, and so do the fallen within about 28 metres of the player, the root of
        // 800. Empty entries are dropped.
        if (officer && (isAlive(officer) || (town && town->GetDistancePlayer(officer->position()) <= far))) return false;
        if (officer) officer->destroy();
        return true;
    });
}

// ---- The police box ----

/// Whoever has been let off is not punished again for what others still run to tell.
void PoliceManager::Hear(bool nearOnly, Ref<Object> attacker) {
    constexpr float forgiven = 60;
    if (attacker == lastAttacker && Time::now() - letOff_ < forgiven) return;
    // Asked before KeikanChase, whose Begin would make the attacker known and so silence the
    // message.
    bool known = isAfter(*attacker);
    // If no officer in town can go, PoliceDie brings some from outside and has its own message. A
    // race is refused there as well, before it costs any of the budget.
    if (!KeikanChase(nearOnly, attacker)) PoliceDie(attacker);
    else if (!known && TownMessages::here()) TownMessages::now().MessageAlarm(Localize::FindMessage("警察に通報された！注意！"), MessageSeconds);
}

void PoliceRunawayKobanTrigger::onTriggerEnter(const Contact& visitor) {
    constexpr float pause = 3;
    auto police = PoliceManager::Instance;
    if (!police || !visitor.other || visitor.other->isTrigger() || !visitor.otherObject || visitor.otherObject->tag() != "Character 1") return;
    auto mind = visitor.otherObject->get<CharacterAI>();
    logInformation("Police Koban Trigger " + visitor.otherObject->name() + " cAI.isMoveMode=" + (mind ? enumName(mind->isMoveMode) : "") + " Time.time" +
                   std::to_string(Time::now()));
    // Only somebody fleeing with news to tell counts as a report. The pause belongs to the box, so
    // a crowd running in together makes one report in 3 seconds.
    if (!mind || mind->isMoveMode != MoveMode::Runaway || !mind->HasNews() || Time::now() - lastReport_ < pause) return;
    auto attacker = mind->GetAttacker();
    if (!attacker || attacker->tag() != "Player") return;
    lastReport_ = Time::now();
    // Filled up before Hear, which may go on to PoliceDie and spend from it. spawnWaves is not
    // reset here, so the limit on new officers still holds.
    police->reinforcementBudget = police->maxReinforcementBudget;
    police->Hear(true, attacker);
}
