/*
 * Ranks the racers from two inputs: reported shares of the course, and contacts with the finishing
 * line. Reports raise a racer's progress and make its lap ready to be finished; the line then
 * closes that lap or, after the last one, its race. InitiateRaceManager comes first, then Enter
 * for each racer, then Begin. Places are read from the order of standings, so they are only as
 * fresh as the last SortTheRacingAgents. The board is rewritten from the same list on each step,
 * once ShowCount has made it.
 */
#include "traffic/agent_race_manager.hpp"

#include "core/localize.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/agent_head_labels.hpp"
#include "traffic/agent_hud_info.hpp"
#include "traffic/ai_car_driver.hpp"

static const Register<AgentRaceManager> type("AgentRaceManager", [](Fields<AgentRaceManager>& it) {
    it.field("reverseFinishLineCheetingThreshold", &AgentRaceManager::reverseFinishLineCheetingThreshold);
});
static const Register<AgentRaceFinisher> line("AgentRaceFinisher");

using Racer = AgentRaceManager::AgentsInRaceInfos;

// ---- Who races ----

void AgentRaceManager::InitiateRaceManager(Ref<AgentController> human, int laps) {
    Close();
    human_ = human;
    lapCount_ = laps;
    // Close leaves these two as they are; an endScreenShown kept from the last race would end the
    // new one as soon as it is under way.
    raceConcluded = endScreenShown = false;
}

void AgentRaceManager::Enter(Ref<AgentController> racer, const std::string& name) {
    Racer one;
    one.agentsName = name;
    one.myAgentController = racer;
    standings.push_back(one);
}

void AgentRaceManager::Begin() { began_ = Time::now(); }

void AgentRaceManager::Close() {
    standings.clear();
    if (board_) board_->destroy();
    board_ = {};
}

// ---- How far they are ----

/// Going back, cutting the course or circling about the line gets nobody on.
void Racer::ReceiveProgress(float share, float cheats) {
    if (finished) return;
    // Measured against the farthest share of this lap, not the last one: at .5 and a threshold of
    // .2, only reports between .3 and .7 count. When the share wraps from .99 to .01, it is
    // ignored until AgentFinishedTheLap has set the farthest back to 0.
    if (recievedFirstProgress && std::abs(longestLegalTravel - share) >= cheats) return;
    if (!std::exchange(recievedFirstProgress, true)) longestLegalTravel = share;
    // Before the line at .97 this gives 1 + .97 - 1 = .97, beyond it at .01 it gives 1.01, so
    // progress rises across the line.
    agentsCurrentLapProgress = static_cast<float>(agentsLapNumber) + share - (skipedFirstLap ? 0 : 1);         // they start before the line
    longestLegalTravel = std::max(longestLegalTravel, share);
    canFinishTheLap = longestLegalTravel > 1 - cheats;
}

void AgentRaceManager::UpdateAgentsCurrentLapPosition(const AgentController& agent, float share) {
    for (auto& racer : standings)
        if (racer.myAgentController == &agent) racer.ReceiveProgress(share, reverseFinishLineCheetingThreshold);
}

/// Whoever is gone altogether stands on no board.
void AgentRaceManager::SortTheRacingAgents() {
    std::erase_if(standings, [](auto& racer) { return !racer.myAgentController; });
    // Stable, so that racers with equal progress do not swap places between two sorts.
    std::ranges::stable_sort(standings, std::greater{}, &Racer::agentsCurrentLapProgress);
}

void AgentRaceFinisher::onTriggerEnter(const Contact& visitor) {
    auto agent = visitor.otherObject ? visitor.otherObject->inParents<AgentController>() : nullptr;
    if (agent && myRaceManager) myRaceManager->AgentFinishedTheLap(*agent);
}

void AgentRaceManager::AgentFinishedTheLap(const AgentController& agent) {
    auto racer = std::ranges::find_if(standings, [&](auto& one) { return one.myAgentController == &agent; });
    // Taking the flag away lets one crossing count once, even if the line is touched again at
    // once; ReceiveProgress gives it back late in the next lap.
    if (racer == standings.end() || racer->finished || !std::exchange(racer->canFinishTheLap, false)) return;
    racer->longestLegalTravel = 0;
    if (!std::exchange(racer->skipedFirstLap, true)) return;
    if (racer->agentsLapNumber < lapCount_) {
        racer->agentsLapNumber++;
        return;
    }
    auto running = std::ranges::count(standings, false, &Racer::finished);
    racer->finished = true;
    // Whoever finishes earlier gets more, and all stay above those still driving: with 7 racers
    // and 3 laps the first gets 11 and the last 5, while a share of 1 in lap 3 makes 4.
    racer->agentsCurrentLapProgress = static_cast<float>(running + lapCount_ + 1);
    racer->seconds = Time::now() - began_;
    // Counted before this racer was marked, so 1 means that it was the last.
    raceConcluded = running == 1;
    if (human_ != &agent) return;
    if (auto driver = agent.object()->get<AICarDriver>()) driver->setEnabled(true);        // her car knows the way, too
    ShowEndScreen();
}

std::vector<Racer>::const_iterator AgentRaceManager::Human() const { return std::ranges::find(standings, human_, &Racer::myAgentController); }
int AgentRaceManager::GetPositionInRaceHierarchy() const { return Human() == standings.end() ? 1 : 1 + static_cast<int>(Human() - standings.begin()); }
int AgentRaceManager::GetTheLapNumber() const { return Human() == standings.end() ? 1 : Human()->agentsLapNumber; }

// ---- What is seen ----

void AgentRaceManager::Write(const char* part, const std::string& text) {
    auto found = board_ ? board_->findBelow(part) : Ref<Object>();
    if (!found) return;
    found->setActive(!text.empty());
    if (auto words = found->inChildren<Text>(true)) words->text = text;
}

void AgentRaceManager::ShowCount(const std::string& count) {
    if (!board_) {
        board_ = copy(Resources::object("Interface/RaceBoard"));
        names_ = board_->add<AgentHeadLabels>();
        if (auto dials = board_->inChildren<AgentHUDInfo>(true)) dials->raceManager = this;
    }
    Write("Count", count);
}

void AgentRaceManager::ShowEndScreen() {
    endScreenShown = true;
    if (!board_) return;
    for (auto part : {"Rows", "Dials", "End"})
        if (auto found = board_->findBelow(part)) found->setActive(std::string(part) == "End");
}

static std::string minutes(double seconds) {
    // Rounded before it is split, so 59.6 becomes 1:00 and not 0:60.
    auto all = std::lround(seconds);
    return std::to_string(all / 60) + (all % 60 < 10 ? ":0" : ":") + std::to_string(all % 60);
}

void AgentRaceManager::RefreshProgressBoard() {
    std::string rows, results;
    for (size_t i = 0; i < standings.size(); i++) {
        auto& racer = standings[i];
        auto  place = std::to_string(i + 1);
        rows += place + "  " + racer.agentsName + (racer.finished ? Localize::FindKey(" - Finished") : "") + "\n";
        results += place + "  " + racer.agentsName + (racer.finished ? "  " + minutes(racer.seconds) : "") + "\n";
        if (names_ && racer.myAgentController != human_) names_->Write(racer.myAgentController->object(), racer.agentsName + " - " + place);
    }
    // Writing the rows after that would switch them on again, as Write activates whatever gets a
    // text.
    if (!endScreenShown) return Write("Rows", rows);
    Write("Finished", Human() == standings.end() ? "" : Human()->agentsName + Localize::FindKey(" - Finished"));
    Write("Reached", Localize::FindKey("POSITION - ") + std::to_string(GetPositionInRaceHierarchy()) + "/" + std::to_string(HowManyRacing()));
    Write("Results", results);
}

void AgentRaceManager::onStep() {
    if (board_ && !standings.empty()) RefreshProgressBoard();
}
