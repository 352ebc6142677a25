#include "traffic/agent_race_starter.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "effects/animators.hpp"
#include "looks/material_change_color_info.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "player/cameras.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_police.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/checkpoint.hpp"
#include "traffic/lent_car.hpp"
#include "traffic/road_net.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"

static const Register<AgentRaceStarter> type("AgentRaceStarter", [](Fields<AgentRaceStarter>& it) {
    it.field("racerCarType", &AgentRaceStarter::racerCarType);
    it.field("racerCount", &AgentRaceStarter::racerCount);
    it.field("lapCount", &AgentRaceStarter::lapCount);
    it.field("withPolice", &AgentRaceStarter::withPolice);
    it.field("delay", &AgentRaceStarter::delay);
});

/// The ring of the town, from the finishing line on in the direction in which that is crossed.
void AgentRaceStarter::onStart() {
    Instance = this;
    box_ = World::find("Race_Player");
    path_ = object()->get<AgentPathCreator>();
    race_ = object()->get<AgentRaceManager>();
    auto line = World::find("Race_Finish");
    if (!box_ || !path_ || !race_ || !line) return;
    for (auto& course : RoadNet::read().courses)
        if (course.ring) path_->points = course.points;
    auto& points = path_->points;
    auto  nearer = [&](Vec3 a, Vec3 b) { return distance(a, line->position()) < distance(b, line->position()); };
    std::ranges::rotate(points, std::ranges::min_element(points, nearer));
    if (points.size() > 2 && dot(points[1] - points[0], line->forward()) < 0) std::reverse(points.begin() + 1, points.end());
    path_->circuit = true;
    line->add<BoxCollider>()->setTrigger(true);
    line->get<BoxCollider>()->setSize({40, 6, 1});
    if ((waiting_ = World::find("Race_Car"))) homeAt_ = waiting_->position(), homeTurn_ = waiting_->rotation(), waiting_->add<LentCar>();
    line->add<AgentRaceFinisher>()->myRaceManager = race_;
}

// ---- The start ----

/// Kaito's is blue: the one that is lent looks the same.
static const struct { const char* car; int driver; const char* name; float fastest; std::optional<Colour> paint = {}; } all[] = {
    {"Car/Car_SportsCar1", 213, "Kaito", 80, Colour{.1f, .35f, .75f}}, {"Car/Car_SUV", 204, "Mio", 68}, {"Car/SedanCar (2)", 206, "Ren", 73},
    {"Car/Car_MobMaru", 214, "Hana", 64}, {"Car/Car_MobBathToyDuck", 202, "Yui", 60}, {"Car/Car_MobMiniban", 216, "Sora", 66}};

static size_t carOf(int type, int otherwise) { return static_cast<size_t>(type >= 0 && type < static_cast<int>(std::size(all)) ? type : otherwise); }

Ref<Object> AgentRaceStarter::CarInTheBox(int type) {
    auto original = Resources::object(type < 0 ? "Car/Car_Racing" : all[carOf(type, 0)].car);
    if (lent_) lent_->destroy();
    lent_ = original ? copy(original, box_->position() + Up * .1f, box_->rotation()) : Ref<Object>();
    if (lent_) lent_->add<LentCar>();
    return lent_;
}

/// Once she has left it behind.
void AgentRaceStarter::TakeBackLentCar(const Ref<Object>& driven) const {
    constexpr float sight = 60;
    if (lent_ && lent_ != driven && distance(TownPlayer::now().cPos, lent_->position()) > sight) lent_->destroy();
}

/// They end no race.
static void bumpsCount(const Object& car, bool on) {
    if (auto strength = car.get<Health>()) strength->m_Invincible = !on;
}

/// By it her car is ranked, and once she has arrived it drives on by itself. Police cars lend their own.
Ref<AgentController> AgentRaceStarter::TakeMind() {
    constexpr float calm = 40;                         // km/h
    auto mind = playersCar_->get<AgentController>();
    patrols_ = mind.alive();
    if (!mind) mind = addAgent(*playersCar_);
    mind->policing = false;
    mind->by.reset();
    mind->setEnabled(true);
    auto driver = playersCar_->get<AICarDriver>();
    driver->setEnabled(false);
    driver->maxSpeed = calm;
    driver->keepsOff = 0;
    driver->rams = {};
    return mind;
}

void AgentRaceStarter::GiveMindBack() const {
    if (!patrols_) return removeAgent(*playersCar_);
    auto mind = playersCar_->get<AgentController>();
    mind->target = {};
    mind->policing = true;
    letAgentDrive(*playersCar_, false);
}

void AgentRaceStarter::SpawnRacers() {
    constexpr float elbows = 5;                        // side by side they leave each other in peace
    auto human = TakeMind();
    bumpsCount(*playersCar_, false);
    race_->InitiateRaceManager(human, lapCount);
    race_->Enter(human, StatusManager::GetName(TownPlayer::now().m_CharacterStatus));
    path_->AddNewAgent(human);
    for (int i = 0; i < std::min(racerCount, static_cast<int>(std::size(all))); i++) {
        auto place = World::find("Race_Start_" + std::to_string(i + 1));
        auto car = place ? makeAgentCar(all[carOf(racerCarType, i)].car, all[i].name, all[i].driver, object()) : Ref<Object>();
        if (!car) continue;
        car->setPose(place->position() + Up * .1f, place->rotation());
        if (auto colours = car->get<MaterialChangeColorInfo>(); colours && all[i].paint) colours->Paint(0, all[i].paint);
        auto driver = car->get<AICarDriver>();
        driver->maxSpeed = all[i].fastest;
        auto mind = car->get<AgentController>();
        mind->strengths.seperationDistance = elbows;
        mind->weights.seperation = 1;
        path_->AddNewAgent(mind);
        race_->Enter(mind, Localize::FindName(all[i].name));
        others_.push_back(car);
        rivals_.push_back({driver, all[i].fastest});
    }
    if (withPolice) SpawnPolice();
    for (auto& car : others_) {                        // they wait until the countdown is over
        bumpsCount(*car, false);
        car->get<AICarDriver>()->setEnabled(false);
        car->get<AgentController>()->setEnabled(false);
        car->setActive(true);
    }
    MarkRivals();
}

static float lapsOf(const AgentRaceManager& race, const Object& car) {
    auto found = std::ranges::find(race.standings, car.get<AgentController>(), &AgentRaceManager::AgentsInRaceInfos::myAgentController);
    return found == race.standings.end() ? 0.f : found->agentsCurrentLapProgress;
}

/// Metres before the player, or behind her if below 0.
float AgentRaceStarter::Lead(const Rival& one) const { return (lapsOf(*race_, *one.driver->object()) - lapsOf(*race_, *playersCar_)) * path_->length(); }

/// Nobody races alone: who is ahead of the player takes it easier and dreams now and then, who is behind does what they can.
/// So a bad start is caught up, and two of three races are won by whoever drives with care.
void AgentRaceStarter::WaitForPlayer() const {
    constexpr float ambition = 5, less = 10;                   // metres before her at which the first drives as if alone, and each further one
    constexpr float band = 30;                                 // metres: how soon that changes
    constexpr float easiest = .6f, hastiest = 2.3f;            // of their speed
    constexpr float boldest = 1.35f, dreams = .5f;
    constexpr float sprint = 1.12f;                            // laps, counted from 1: first they show what they can
    float wanted = ambition;
    for (auto& one : rivals_) {
        float level = std::exchange(wanted, wanted - less);
        if (!one.driver) continue;
        float urge = (level - Lead(one)) / band, least = lapsOf(*race_, *one.driver->object()) < sprint ? 1 : easiest;
        one.driver->maxSpeed = one.fastest * std::clamp(1 + urge * (1 - easiest), least, hastiest);
        one.driver->bold = lerp(1, boldest, clamp01(urge));
        one.driver->mistakes = dreams * (1 - clamp01(urge));
    }
}

/// Whoever has lost her takes a short cut where she does not see it, and is at her heels again.
void AgentRaceStarter::CatchUp() const {
    constexpr float heels = 14, apart = 8, lost = 30;          // metres
    constexpr float farthest = .18f;                           // of a lap: more counts as cheating
    constexpr float slowest = 8;                               // metres a second
    auto  camera = Camera::main();
    auto  seen = [&](Vec3 at) { return !camera || dot(camera->object()->forward(), at - camera->object()->position()) > 0; };
    float there = along_ - heels;
    for (auto& one : rivals_) {
        float to = std::exchange(there, there - apart);
        if (!one.driver) continue;
        auto& car = *one.driver->object();
        float way = to - path_->MetresTo(path_->Nearest(car.position()));          // never over the line
        if (Lead(one) > 0 || way < lost || way > farthest * path_->length() || seen(car.position()) || seen(path_->at(to)) || !PutOnRoad(car, to)) continue;
        car.get<Body>()->setVelocity(car.forward() * std::max(playersCar_->get<VehicleController>()->speed, slowest));
    }
}

/// A pennant over each, so that one sees from afar where they are.
void AgentRaceStarter::MarkRivals() const {
    constexpr float above = 2.6f;
    auto camera = Camera::main();
    for (auto& standing : race_->standings) {
        auto car = standing.myAgentController ? Ref<Object>(standing.myAgentController->object()) : Ref<Object>();
        if (!camera || !car || car == playersCar_) continue;
        auto pennant = copy(Resources::object("Race/Pennant"), car);
        pennant->setLocalPosition(Up * above);
        pennant->get<BillboardController>()->GiveCam(camera->object());
    }
}

/// Races are filmed: it flies behind whoever leads.
void AgentRaceStarter::SendDrone() {
    constexpr float above = 4;
    if (!drone_) drone_ = copy(Resources::object("Race/Drone"), playersCar_->position() + Up * above, playersCar_->rotation(), object());
    auto leader = race_->standings.empty() ? nullptr : race_->standings[0].myAgentController;
    drone_->get<CameraScript>()->target = leader ? Ref<Object>(leader->object()) : playersCar_;
}

/// They start last, on the free side of the road, and take no part in who comes when.
void AgentRaceStarter::SpawnPolice() {
    constexpr float beside = 3.3f;
    for (float behind : {14.f, 22.f}) {
        auto car = makePatrolCar("Pato Car(AI)", object());
        if (!car) continue;
        car->setPose(box_->position() - box_->forward() * behind + box_->right() * beside + Up * .1f, box_->rotation());
        auto mind = car->get<AgentController>();
        mind->policing = false;
        mind->weights.seperation = mind->weights.unallignedCollisionAvoidence = 0;     // one behind the other, not side by side
        path_->AddNewAgent(mind, false);
        others_.push_back(car);
    }
}

/// Patrol cars set off later, when the road is free.
void AgentRaceStarter::LetDrive(bool patrols) {
    if (auto body = playersCar_->get<Body>(); body && !patrols) body->setKinematic(false);
    for (auto& car : others_) {
        auto police = car ? car->get<AgentPolice>() : nullptr;
        if (!car || bool(police) != patrols) continue;
        car->get<AgentController>()->setEnabled(true);
        car->get<AICarDriver>()->setEnabled(true);
        car->get<VehicleAudio>()->setEnabled(true);
        if (police) police->PlaySiren();
    }
}

/// All round the course; the last one is the line itself.
void AgentRaceStarter::PutCheckpoints() {
    constexpr float apart = 90;
    gates_ = makeObject("Checkpoints", object())->add<CheckpointController>();
    gates_->Racer = playersCar_;
    gates_->Arrow = copy(Resources::object("Race/Arrow"));
    float lap = path_->length();
    int   each = std::max(static_cast<int>(lap / apart), 1);
    for (int i = 1; i <= each * lapCount; i++) {
        float metres = lap * static_cast<float>(i) / static_cast<float>(each);
        auto  gate = copy(Resources::object("Race/Checkpoint"), path_->at(metres), Quat::looking(flat(path_->wayAt(metres))), gates_->object());
        gates_->CheckpointsList.push_back(gate->get<Checkpoint>());
    }
}

float AgentRaceStarter::GatesApart() const { return path_->length() * static_cast<float>(lapCount) / static_cast<float>(gates_->CheckpointsList.size()); }

/// Where on the course she is, and how far beside it.
void AgentRaceStarter::FindHerPlace() {
    Vec3 at = playersCar_->position();
    auto road = path_->Nearest(at);
    along_ = path_->MetresTo(road);
    beside_ = distance(flat(road.at), flat(at));
}

/// Whoever went round a gate and is well beyond it needs not go back.
void AgentRaceStarter::PassMissedGates() const {
    constexpr float beyond = 12;                       // metres
    auto  human = playersCar_->get<AgentController>();
    auto  she = std::ranges::find(race_->standings, human, &AgentRaceManager::AgentsInRaceInfos::myAgentController);
    float driven = she == race_->standings.end() ? 0 : (she->agentsCurrentLapProgress - 1) * path_->length() - beyond;
    if (driven >= GatesApart() * static_cast<float>(gates_->currentIndex + 1)) gates_->Activate(gates_->currentIndex + 1);
}

/// The arrow follows the road round a corner, the sooner the faster she drives. Whoever left out too much is shown back to the gate.
void AgentRaceStarter::ShowWay() const {
    constexpr float least = 16, soon = 1.5f;           // metres, seconds
    auto  body = playersCar_->get<Body>();
    float ahead = std::max(least, body ? length(body->velocity()) * soon : 0);
    float lap = path_->length(), apart = GatesApart();
    float left = std::fmod(apart * static_cast<float>(gates_->currentIndex + 1) - along_ + lap, lap);
    gates_->By.reset();
    if (left > least && left < 2 * apart) gates_->By = path_->at(along_ + ahead);
}

/// Whoever tries to get away from a post or out of a hedge, also by fits and starts, or does not find back, stands on the road
/// again. Whoever only stands is left alone.
void AgentRaceStarter::PutBack() {
    constexpr float patience = 2, forgets = .3f;             // seconds of trying; of them, for each second in which she does not
    constexpr float lost = 8, moved = 2.5f, off = 30;        // seconds; metres
    constexpr float shown = 3;
    Vec3 here = flat(playersCar_->position());
    auto hands = playersCar_->get<VehicleStandardInput>();
    if (distance(here, hungAt_) > moved) {
        hungAt_ = here;
        hangs_ = 0;
    }
    hangs_ = hands && hands->wantsToGoOn() ? hangs_ + Time::step() : std::max(hangs_ - forgets * Time::step(), 0.f);
    strays_ = beside_ > off ? strays_ + Time::step() : 0;
    if (hangs_ < patience && strays_ < lost) return;
    hangs_ = strays_ = 0;
    if (PutOnRoad(*playersCar_, along_)) TownMessages::now().MessageAdd(Localize::FindMessage("Back on the road"), shown);
}

/// Nor do the others hang beside a hedge, or behind each other, for ever.
void AgentRaceStarter::PutRivalsBack() {
    constexpr float patience = 2.5f, moved = 2.5f, goesOn = 8; // seconds; metres; metres a second
    for (auto& one : rivals_) {
        if (!one.driver) continue;
        auto& car = *one.driver->object();
        Vec3  here = flat(car.position());
        one.hangs += Time::step();
        if (distance(here, one.hungAt) > moved) one.hungAt = here, one.hangs = 0;
        if (one.hangs < patience || !PutOnRoad(car, path_->MetresTo(path_->Nearest(here)))) continue;
        one.hangs = 0;
        car.get<Body>()->setVelocity(car.forward() * goesOn);
    }
}

/// Thereabouts, where nobody else is: rather beyond whoever stands in the way than before them again.
bool AgentRaceStarter::PutOnRoad(Object& car, float along) const {
    constexpr float half = 1.4f, over = .4f;
    for (float on : {0.f, 6.f, 12.f, -6.f, -12.f, -18.f}) {
        float there = along + on + path_->length();
        auto  taken = [&](float ahead) { return Physics::touches(path_->at(there + ahead) + Up * (half + over), half, QueryLayers, Triggers::Ignore, &car); };
        if (taken(-half) || taken(half)) continue;
        car.setPose(path_->at(there) + Up * over, Quat::looking(flat(path_->wayAt(there))));
        if (auto wheels = car.get<VehicleController>()) wheels->StopVehicle();
        return true;
    }
    return false;
}

Routine AgentRaceStarter::CountDown() {
    constexpr float headStart = 12;
    if (TownMessages::here()) TownMessages::now().HideEventNoticeInvoke();                 // none lies over the road
    if (!audioPlayer_) audioPlayer_ = object()->add<SoundSource>();
    if (auto body = playersCar_->get<Body>()) body->setKinematic(true);
    audioPlayer_->clip = Clip::find("AgentRaceStarter.countSound");
    audioPlayer_->level = Level::Effects;
    for (const char* count : {"3", "2", "1", "GO!"}) {
        bool last = std::string(count) == "GO!";
        race_->ShowCount(Localize::FindKey(count));
        audioPlayer_->pitch = last ? 2 : 1;
        audioPlayer_->play();
        if (!last) co_await seconds(delay);
    }
    LetDrive(false);
    PutCheckpoints();
    race_->Begin();
    phase = Phase::Racing;
    lost_ = 0;
    co_await seconds(delay);
    race_->ShowCount("");
    co_await seconds(headStart);
    LetDrive(true);
}

/// One stands beside the box for whoever comes, wherever the last one left it.
void AgentRaceStarter::BringCarHome(const Ref<Object>& driven) {
    constexpr float sight = 60, there = 8, leap = 10;  // metres
    constexpr double arriving = 1;                     // second
    Vec3 she = TownPlayer::now().cPos;
    if (distance(she, std::exchange(sheWas_, she)) > leap && distance(she, homeAt_) < sight) arrived_ = Time::now();   // by a journey, to race
    bool watches = distance(she, waiting_ ? waiting_->position() : she) < sight && Time::now() - arrived_ > arriving;
    if (!waiting_ || waiting_ == driven || watches || distance(waiting_->position(), homeAt_) < there) return;
    if (auto cars = CarManager::Instance) cars->CarRepair(waiting_, false);
    waiting_->setPose(homeAt_, homeTurn_);
}

/// Whoever comes by in a car is told what the box on the road is for.
void AgentRaceStarter::Invite(const Ref<Object>& car) {
    constexpr float near = 35, shown = 5;
    bool there = car && car != waiting_ && distance(car->position(), box_->position()) < near;
    if (there && !invited_) TownMessages::now().MessageAdd(Localize::FindMessage("Stop in the yellow box to race round the town."), shown);
    invited_ = there;
}

/// In the box, or still where the car stands that is there for the race.
bool AgentRaceStarter::IsWaiting(const Ref<Object>& car) {
    constexpr float near = 8, still = 1.5f, patience = 1.2f, atHome = 3;       // metres, metres a second, seconds
    bool  stands = car && std::abs(TownVehicles::now().m_Vehicle->speed) < still;
    bool  inBox = stands && distance(car->position(), box_->position()) < near;
    bool  hasNotLeft = stands && car == waiting_ && distance(car->position(), homeAt_) < near;
    waits_ = inBox || hasNotLeft ? waits_ + Time::step() : 0;
    return waits_ > (inBox ? patience : atHome);
}

// ---- Its end ----

bool AgentRaceStarter::IsLost() {
    constexpr float patience = 5, offCourse = 150;       // that far nobody gets by mistake
    lost_ = beside_ > offCourse ? lost_ + Time::step() : 0;
    return lost_ > patience;
}

void AgentRaceStarter::GiveUp(const char* why) {
    constexpr float shown = 5;
    if (phase != Phase::Over) TownMessages::now().MessageAdd(Localize::FindMessage(why), shown);
    End();
}

void AgentRaceStarter::onStep() {
    constexpr float shown = 12;
    auto town = TownVehicles::here();
    if (!town || !ready()) return;
    auto car = town->m_Vehicle ? Ref<Object>(town->m_Vehicle->object()) : Ref<Object>();
    if (phase == Phase::Idle) {
        TakeBackLentCar(car);
        BringCarHome(car);
        Invite(car);
        if (!IsWaiting(car)) return;
        waits_ = 0;
        playersCar_ = car;
        playersCar_->setPose(box_->position() + Up * .1f, box_->rotation());       // whichever way it came
        phase = Phase::Countdown;
        path_->StartTheRace();
        SpawnRacers();
        start(CountDown());
        return;
    }
    if (!car || car != playersCar_) return GiveUp("You got out. The race is over.");
    SendDrone();
    if (phase == Phase::Racing) {
        FindHerPlace();
        WaitForPlayer();
        CatchUp();
        PassMissedGates();
        ShowWay();
        PutBack();
        PutRivalsBack();
    }
    if (phase == Phase::Racing && race_->endScreenShown) {
        phase = Phase::Over;                           // the others arrive
        over_ = Time::now();
    }
    if (phase == Phase::Over && Time::now() - over_ > shown) End();
    if (phase == Phase::Racing && IsLost()) GiveUp("You left the course. The race is over.");
}

bool AgentRaceStarter::isOn() {
    auto& race = Instance;                             // everybody who speaks asks, in every frame
    return race && (race->phase == Phase::Countdown || race->phase == Phase::Racing);
}

bool AgentRaceStarter::isShown() { return Instance && Instance->phase != Phase::Idle; }

/// She has her wheel again; rivals drive on round the next corner.
void AgentRaceStarter::End() {
    constexpr float drivesOn = 8;
    if (std::exchange(phase, Phase::Idle) == Phase::Idle) return;
    stopRoutines();
    if (playersCar_) {
        GiveMindBack();
        bumpsCount(*playersCar_, true);
        auto town = TownVehicles::here();
        if (auto body = playersCar_->get<Body>(); body && town && town->m_Vehicle) body->setKinematic(false);
    }
    for (auto& car : others_)
        if (car) car->destroy(drivesOn);
    others_.clear();
    rivals_.clear();
    if (drone_) drone_->destroy();
    if (race_) race_->Close();
    if (gates_) gates_->object()->destroy();
    gates_ = {};
}
