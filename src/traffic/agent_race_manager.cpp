#include "traffic/agent_race_manager.hpp"

#include "characters/character_status.hpp"
#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/town_player.hpp"
#include "player/town_vehicles.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_head_labels.hpp"
#include "traffic/agent_hud_info.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_police.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/checkpoint.hpp"
#include "traffic/road_net.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<AgentRaceManager> type("AgentRaceManager", [](Fields<AgentRaceManager>& it) {
    it.field("lapCount", &AgentRaceManager::lapCount);
    it.field("rivals", &AgentRaceManager::rivals);
    it.field("withPolice", &AgentRaceManager::withPolice);
});

void AgentRaceManager::onStart() {
    box_ = World::find("Race_Player");
    path_ = object()->add<AgentPathCreator>();
    RoadNet net = RoadNet::read();
    for (auto& course : net.courses)
        if (course.ring) path_->path = course.points;
    auto line = World::find("Race_Finish");
    if (!line || path_->path.empty()) return;
    auto nearer = [&](Vec3 a, Vec3 b) { return distance(a, line->position()) < distance(b, line->position()); };
    std::ranges::rotate(path_->path, std::ranges::min_element(path_->path, nearer));
    if (dot(path_->wayAt(0), line->forward()) < 0) std::reverse(path_->path.begin() + 1, path_->path.end());
}

// ---- The start ----

static const struct { const char* car; int driver; const char* name; float fastest; } all[] = {
    {"Car/Car_SportsCar1", 213, "Kaito", 105}, {"Car/Car_SUV", 204, "Mio", 90}, {"Car/SedanCar (2)", 206, "Ren", 96},
    {"Car/Car_MobMaru", 214, "Hana", 84}, {"Car/Car_MobBathToyDuck", 202, "Yui", 74}, {"Car/Car_MobMiniban", 216, "Sora", 88}};

static size_t carOf(int type, int otherwise) { return static_cast<size_t>(type >= 0 && type < static_cast<int>(std::size(all)) ? type : otherwise); }

Ref<Object> AgentRaceManager::CarInTheBox(int type) const {
    auto original = Resources::object(all[carOf(type, Chance::range(0, static_cast<int>(std::size(all))))].car);
    return original ? copy(original, box_->position() + Up * .1f, box_->rotation()) : Ref<Object>();
}

void AgentRaceManager::SpawnRacers() {
    constexpr float elbows = 5;                        // side by side they leave each other in peace
    standings = {{TownPlayer::now().m_CharacterStatus->Name, playersCar_, true}};
    for (int i = 0; i < std::min(rivals, static_cast<int>(std::size(all))); i++) {
        auto place = World::find("Race_Start_" + std::to_string(i + 1));
        auto car = place ? makeAgentCar(all[carOf(racerCarType, i)].car, all[i].name, all[i].driver, object()) : Ref<Object>();
        if (!car) continue;
        car->setPose(place->position() + Up * .1f, place->rotation());
        auto driver = car->get<AICarDriver>();
        driver->maxSpeed = all[i].fastest;
        driver->mistakes = .5f;
        driver->setEnabled(false);                     // until the countdown is over, and its mind, too
        car->setActive(true);
        auto mind = car->get<AgentController>();
        mind->strengths.seperationDistance = elbows;
        mind->weights.seperation = 1;
        mind->setEnabled(false);
        path_->AddNewAgent(mind);
        standings.push_back({Localize::FindName(all[i].name), car});
    }
    if (withPolice) SpawnPolice();
}

/// They start last, on the free side of the road, and take no part in who comes when.
void AgentRaceManager::SpawnPolice() {
    constexpr float beside = 3.3f;
    for (float behind : {14.f, 22.f}) {
        auto car = makePatrolCar("Pato Car(AI)", object());
        if (!car) continue;
        car->setPose(box_->position() - box_->forward() * behind + box_->right() * beside + Up * .1f, box_->rotation());
        car->get<AgentPolice>()->finds = false;
        car->get<AICarDriver>()->setEnabled(false);
        car->setActive(true);
        auto mind = car->get<AgentController>();
        mind->setEnabled(false);
        path_->AddNewAgent(mind);
        police_.push_back(car);
    }
}

void AgentRaceManager::LetDrive() {
    auto let = [&](const Ref<Object>& car) {
        auto driver = car ? car->get<AICarDriver>() : nullptr;
        if (!driver) return;
        car->get<AgentController>()->setEnabled(true);
        driver->setEnabled(true);
    };
    for (auto& racer : standings) let(racer.car);
    for (auto& car : police_) let(car);
}

/// All round the course; the last one is the line itself.
void AgentRaceManager::PutCheckpoints() {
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

Routine AgentRaceManager::CountDown() {
    constexpr float beat = 1;
    auto sounds = SoundManager::Instance();
    auto body = playersCar_->get<Body>();
    if (body) body->setKinematic(true);
    for (const char* count : {"3", "2", "1"}) {
        Show(count);
        if (sounds) sounds->PlaySe("kati4");
        co_await seconds(beat);
    }
    Show(Localize::FindButton("START"));
    if (sounds) sounds->PlaySe("paan");
    if (body) body->setKinematic(false);
    LetDrive();
    for (auto& car : police_)
        if (car) car->get<AgentPolice>()->PlaySiren();
    PutCheckpoints();
    phase = Phase::Racing;
    began_ = Time::now();
    lost_ = 0;
    co_await seconds(beat);
    Show("");
}

// ---- The race ----

void AgentRaceManager::onStep() {
    constexpr float near = 5, still = .5f, patience = 1.5f, shown = 12;
    auto town = TownVehicles::here();
    if (!town || !box_) return;
    auto car = town->m_Vehicle ? Ref<Object>(town->m_Vehicle->object()) : Ref<Object>();
    if (phase == Phase::Idle) {
        bool ready = car && std::abs(town->m_Vehicle->speed) < still && distance(car->position(), box_->position()) < near;
        waits_ = ready ? waits_ + Time::step() : 0;
        if (waits_ < patience) return;
        waits_ = 0;
        playersCar_ = car;
        phase = Phase::Countdown;
        SpawnRacers();
        start(CountDown());
        return;
    }
    if (phase == Phase::Over) {                        // the others arrive
        if (!playersCar_ || Time::now() - over_ > shown) return End();
        return FollowRacers();
    }
    if (!car || car != playersCar_) return End();      // she got out
    if (phase == Phase::Racing) FollowRacers();
}

void AgentRaceManager::FollowRacers() {
    constexpr float gaveUp = 15, offCourse = 30;
    float lap = path_->length();
    std::erase_if(standings, [](auto& racer) { return !racer.car; });
    for (auto& racer : standings) {
        if (racer.finished) continue;
        float before = racer.metres;
        racer.metres = path_->Follow(racer.car->position(), before);
        if (racer.human) lost_ = distance(flat(path_->at(racer.metres)), flat(racer.car->position())) > offCourse ? lost_ + Time::step() : 0;
        if (racer.metres < lap * static_cast<float>(lapCount)) continue;
        racer.finished = true;
        racer.seconds = Time::now() - began_;
        if (!racer.human) continue;
        phase = Phase::Over;
        over_ = Time::now();
    }
    std::ranges::stable_sort(standings, [](auto& a, auto& b) {
        if (a.finished != b.finished) return a.finished;
        return a.finished ? a.seconds < b.seconds : a.metres > b.metres;
    });
    if (lost_ > gaveUp) return End();
    Show("");
}

int AgentRaceManager::GetPositionInRaceHierarchy() const {
    return 1 + static_cast<int>(std::ranges::find(standings, true, &AgentsInRaceInfos::human) - standings.begin());
}

int AgentRaceManager::GetTheLapNumber() const {
    auto me = std::ranges::find(standings, true, &AgentsInRaceInfos::human);
    float lap = path_ ? path_->length() : 0;
    return me == standings.end() || lap <= 0 ? 1 : std::clamp(1 + static_cast<int>(me->metres / lap), 1, lapCount);
}

/// Rivals drive on round the next corner.
void AgentRaceManager::End() {
    if (std::exchange(phase, Phase::Idle) == Phase::Idle) return;
    stopRoutines();
    if (auto body = playersCar_ ? playersCar_->get<Body>() : nullptr; body && TownVehicles::here() && TownVehicles::now().m_Vehicle) body->setKinematic(false);
    for (auto& racer : standings)
        if (racer.car && !racer.human) racer.car->destroy(8);
    for (auto& car : police_)
        if (car) car->destroy(8);
    standings.clear();
    police_.clear();
    if (board_) board_->destroy();
    board_ = {};
    if (gates_) gates_->object()->destroy();
    gates_ = {};
}

// ---- What is seen ----

std::string AgentRaceManager::Board() {
    std::string text;
    for (size_t i = 0; i < standings.size(); i++) {
        auto& racer = standings[i];
        text += std::to_string(i + 1) + "  " + racer.agentsName;
        if (racer.finished) {
            auto seconds = std::to_string(std::lround(racer.seconds) % 60);
            text += "  " + std::to_string(std::lround(racer.seconds) / 60) + (seconds.size() < 2 ? ":0" : ":") + seconds;
        }
        text += "\n";
        if (names_ && !racer.human) names_->Write(racer.car, std::to_string(i + 1) + "  " + racer.agentsName);
    }
    return text;
}

void AgentRaceManager::Show(const std::string& big) {
    if (!board_)
        if (auto original = Resources::object("Interface/RaceBoard")) {
            board_ = copy(original);
            names_ = board_->add<AgentHeadLabels>();
            if (auto dials = board_->inChildren<AgentHUDInfo>(true)) dials->raceManager = this;
        }
    if (!board_) return;
    auto write = [&](const char* part, const std::string& text) {
        auto found = board_->findBelow(part);
        if (!found) return;
        found->setActive(!text.empty());
        if (auto line = found->inChildren<Text>(true)) line->text = text;
    };
    bool over = phase == Phase::Over;
    auto rows = Board();
    write("Count", big);
    write("Rows", over ? "" : rows);
    if (auto dials = board_->findBelow("Dials")) dials->setActive(!over);
    if (auto end = board_->findBelow("End")) end->setActive(over);
    if (!over) return;
    int place = GetPositionInRaceHierarchy();
    write("Finished", standings[static_cast<size_t>(place - 1)].agentsName + Localize::FindKey(" - Finished"));
    write("Reached", Localize::FindKey("POSITION - ") + std::to_string(place) + "/" + std::to_string(standings.size()));
    write("Results", rows);
}
