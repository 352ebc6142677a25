#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "inventory/point_manager.hpp"
#include "npc/ai_manager.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "traffic/police_manager.hpp"

// Away from danger: home, to the police or out of town.

constexpr float FleeingPace = 3;

/// Flats and office towers are no refuge.
static Ref<Object> refugeAtHome(const CharacterAI& who) {
    auto home = who.m_CharacterStatus ? who.m_CharacterStatus->HomePoint : nullptr;
    if (!home || contains(home->name(), "N_BiruBigGenkan") || contains(home->name(), "Apart")) return {};
    return home;
}

/// One of two places, and never the one that it stands at.
static Ref<Object> refugeInTown(const CharacterAI& who) {
    constexpr float here = 20;                 // squared
    auto points = AI_MovePointManager::Instance;
    if (!points || points->RunawayPoint.size() < 2) return {};
    size_t one = static_cast<size_t>(std::min(Chance::range(0, 3), 1));
    Vec3   at = who.object()->position();
    if (!points->RunawayPoint[one] || sqrDistance(points->RunawayPoint[one]->position(), at) < here) one = 1 - one;
    auto refuge = points->RunawayPoint[one];
    auto town = TownPlaces::here();
    bool atLake = town && town->NowPlace(at, false, false) == CharaPlace::Mizuumi;
    if (refuge && atLake && contains(refuge->name(), "KoubanNaka") && PoliceManager::Instance) refuge = PoliceManager::Instance->RunawayPoint_Mizuumi;
    return refuge;
}

static void chooseRefuge(CharacterAI& who) {
    if (who.isPurposeMode == PurposeMode::Goutou) {
        who.nextMoveMode = MoveMode::Action;
        who.nextActionMode = ActionMode::UnVisibleMe;
        who.NavMeshStart(PointManager::Instance ? PointManager::Instance->Tonneru_Tonarimachi : nullptr);
    } else if (auto home = refugeAtHome(who); home && Chance::range(0, 4) <= 2) {
        who.nextMoveMode = MoveMode::Action;
        bool serves = who.isPurposeMode == PurposeMode::ShopMember || (who.m_chatEvent && who.m_chatEvent->ShopMember);
        who.nextActionMode = serves ? ActionMode::Ducking : ActionMode::SleepDiss;     // a shop needs its people back
        who.NavMeshStart(home);
    } else {
        who.nextActionMode = ActionMode::Ducking;
        who.NavMeshStart(refugeInTown(who));
    }
}

static void cryOut(CharacterAI& who) {
    ChatEvent& voice = *who.m_chatEvent;
    if (who.isPurposeMode != PurposeMode::Goutou) {
        bool boy = !who.m_CharacterStatus || who.m_CharacterStatus->Sex == 0;
        voice.Chat(Localize::FindChat("Heeelp!!"), 5);
        voice.str_Aisatu = Localize::FindChat(boy ? "Nooooo!!" : "What's!?");
        return who.DuckingON();
    }
    std::string line = Localize::FindChat("カネは手に入れた！逃げるづら！");
    if (voice.str_Aisatu == line) return;
    voice.str_Aisatu = line;
    voice.Chat(line, 100);
    who.object()->setActive(true);
    who.DuckingON();
}

/// Hours that one skips count, too.
bool Fighter::HasNews() const {
    constexpr double forgotten = 3'600;
    return TownHours::now().sinceTheFirstDay() - RunsSince < forgotten;
}

/// Whoever reaches a police box tells on the player.
static void tellThePolice(CharacterAI& who) {
    auto police = PoliceManager::Instance;
    auto attacker = who.m_Attacker[0];
    if (!police || !attacker || attacker->tag() != "Player" || !who.HasNews() || !contains(who.Agent_Target->name(), "Kouban")) return;
    police->Hear(false, attacker);
}

void Fighter::UpdateRunaway() {
    constexpr float arrived = 2;               // squared
    if (!m_Agent) return;
    if (knockedOut(mind())) return setEnabled(false);
    if (isPurposeMode != PurposeMode::Goutou) m_Agent->Speed = FleeingPace;            // sacks of coins are heavy
    if (!RunawayStarted) {
        RunawayStarted = true;
        if (auto hours = TownHours::here()) RunsSince = hours->sinceTheFirstDay();
        if (m_RigidbodyCC) m_RigidbodyCC->TryStopAllAbilities();
        Patrol = false;
        isActionMode = ActionMode::None;
        chooseRefuge(mind());
        if (m_chatEvent) cryOut(mind());
        Speed = FleeingPace;
        return;
    }
    if (isDucking && m_Agent->hasPath() && !m_Agent->pathPending() && !waitsFor("DuckingOFF")) later("DuckingOFF", 1);
    if (!m_Agent->enabled()) NavMeshSwitch();
    if (!Agent_Target || sqrDistance(Agent_Target->position(), object()->position()) >= arrived) return;
    tellThePolice(mind());
    mind().ChangeMoveMode(MoveMode::None, true, true);
    mind().CheckComplite();
    if (isActionMode == ActionMode::Ducking) later("DuckingOFF", 20);  // then its day goes on
}
