#include "combat/condition.hpp"
#include "inventory/item_sub.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/manners.hpp"
#include "npc/step_side.hpp"
#include "npc/waiting.hpp"
#include "npc/ways.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/content/records.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/rows.hpp"
#include "platform/world.hpp"
#include "town/picture_quality.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

// The physics step. All 150 people come by here fifty times a second, most of them hidden: those pay for a few comparisons.

void CharacterAI::onPhysicsStep() { StepSide{*this}.run(); }

void StepSide::run() {
    if (who.loopWait > 0) {
        who.loopWait--;
        return;
    }
    if (isFallen(who)) {
        who.loopWait = 0;                      // whoever was frozen acts again once it has got up
        return;
    }
    Manners::keep(who);
    if (who.StopTalkWait > 0) {
        who.StopMove(false);
        who.StopTalkWait -= Time::physicsStep();
        return;
    }
    who.LoopCnt = who.LoopCnt < who.LoopCntMax ? who.LoopCnt + 1 : 0;
    if (!who.VisibleAlways) {
        who.NowPos = who.object()->position();
        keepInView();
        if (!isDue() || who.loopWait == -1) return;
    }
    if (who.WalkStop && !who.isPlayerChara && stopsHere()) return who.StopMove(false);

    if (timeForRoutine()) routine();
    if (CharacterAI::FallOverCheck(who.object(), false)) who.ResetRigidbody();
    if (who.UnderCheckRaycastON && who.LoopCnt == 10) who.UnderCheckRaycast();
    move();
}

// ---- Who is shown ----

/// From where to where people are seen, metres.
class ViewBoxes {
public:
    static constexpr int Places = static_cast<int>(CharaPlace::LiveHouse) + 1;
    float widest = 0;

    ViewBoxes() {
        eachRow(CONTENT_FOLDER "/people/view_boxes.txt", [this](std::istringstream& row, const std::string& where) {
            std::string there, player;
            float       metres = 0;
            if (!(row >> there >> player >> metres)) throw std::invalid_argument(where + ": two places and metres are wanted");
            widest = std::max(widest, metres);
            for (int one : placesCalled(there))
                for (int other : placesCalled(player)) boxes_[one][other] = metres;
        });
    }
    float operator()(CharaPlace there, CharaPlace player) const { return boxes_[static_cast<int>(there)][static_cast<int>(player)]; }

private:
    static std::vector<int> placesCalled(const std::string& name) {
        if (name != "any") return {static_cast<int>(enumNamed<CharaPlace>(name))};
        std::vector<int> all(Places);
        for (int i = 0; i < Places; i++) all[i] = i;
        return all;
    }
    float boxes_[Places][Places]{};
};

static const ViewBoxes& viewBoxes() {
    static const ViewBoxes boxes;
    return boxes;
}
static const ReadAtStart table([] { viewBoxes(); });

/// Half the side of its square; 0 hides it wherever it stands.
static float viewBoxOf(const CharacterAI& who, float away) {
    auto& boxes = viewBoxes();
    constexpr float storey = 2;
    if (away > boxes.widest && !who.isSniper) return 0;
    auto&      places = TownPlaces::now();
    CharaPlace there = places.NowPlace(who.NowPos, false, false), player = places.m_CharaPlace;
    bool       inSchool = there == CharaPlace::SchoolIn, playerInSchool = player == CharaPlace::SchoolIn;
    if (inSchool && playerInSchool && std::abs(who.NowPos.y - TownPlayer::now().My) > storey && !who.isAttacker()) return 0;
    float metres = boxes(there, player);
    auto camera = TownCamera::now().mainCamera;
    if (who.isSniper && !inSchool && !playerInSchool && camera) metres = std::max(metres, camera->farPlane);
    return std::max(metres + static_cast<float>(PictureQuality::FpsMinusDistance), 2.f);
}

/// Whoever is out of breath rests on out of view.
static void restWhereItFell(CharacterAI& who) {
    auto& limp = who.m_RagdollGenerater;
    if (who.CorpseFrozen || !limp || !knockedOut(who) || !limp->isRagDoll) return;
    who.CorpseFrozen = true;
    enable(who.m_CapsuleCollider, false);
    if (who.m_CapsuleCollider) who.m_CapsuleCollider->setTrigger(false);
    limp->SitDown(true);
}

/// Its ranges only feel the player: far away they would feel all of a crowd in vain.
static void senseNear(CharacterAI& who, float away) {
    constexpr int   often = 10;                // steps
    constexpr float reach = 12;                // a little more than they reach
    if (who.LoopCnt % often) return;
    auto ranges = who.object()->find("Ranges");
    if (ranges && ranges->activeSelf() != (away < reach)) ranges->setActive(away < reach);
}

void StepSide::keepInView() {
    auto town = TownPlayer::here();
    if (!town) return;
    float away = std::max(std::abs(who.NowPos.x - town->Mx), std::abs(who.NowPos.z - town->Mz));
    viewBox = viewBoxOf(who, away);
    bool shown = away <= viewBox && viewBox > 0;
    senseNear(who, away);
    if (!shown) {
        enable(who.m_LookAtIK, false);
        restWhereItFell(who);
    }
    auto wrong = [&](const Ref<Object>& part) { return part && part->activeSelf() != shown; };
    if (!wrong(who.Mesh) && !wrong(who.Root)) return;
    who.VisibleMesh(shown);
    if (!who.CorpseFrozen && !who.isCarDrive) who.CharaView(shown);
    if (shown) who.later("ViewOffIfStopped", 0.1f);
}

/// Who steps rarely does its work when the counter reaches its number, and when its countdown ends.
bool StepSide::isDue() {
    if (!who.LoopControl) return true;
    who.LoopCountdown--;
    if (who.LoopCountdown == 0 || (who.m_CharacterStatus && who.m_CharacterStatus->ID == who.LoopCnt)) return true;
    if (who.LoopCountdown < 0) who.LoopCountdown = CharacterAI::LoopPeriod;
    return false;
}

/// Only who looks where the area looks: whoever comes from over there has got across.
bool StepSide::isHeld(const Object& body, const Object& area) { return area.tag() == "WalkStop" && dot(body.forward(), area.forward()) > 0; }

/// It may have been switched off or put elsewhere inside the area, and then never left it.
bool StepSide::stopsHere() {
    if (!who.LoopControl && who.LoopCnt % 25) return true;
    std::array<Ref<Collider>, 100> near;
    int  count = Physics::overlap(who.object()->position() + Up, 1, near, QueryLayers, Triggers::Count, who.object());
    who.WalkStop = std::any_of(near.begin(), near.begin() + count, [&](auto& one) { return isHeld(*who.object(), *one->object()); });
    return who.WalkStop;
}

// ---- Now and then: hunger, food, the timetable ----

bool StepSide::timeForRoutine() const {
    if (who.isDucking || who.isMoveMode == MoveMode::Chase || who.isMoveMode == MoveMode::Attack || who.isMoveMode == MoveMode::Runaway) return false;
    int number = who.m_CharacterStatus ? who.m_CharacterStatus->ID : -1;
    if (number < 0 && who.LoopControl) return true;    // it comes by so rarely that this must be the time
    return who.LoopCnt == number || (who.LoopCnt == 1 && (number < 0 || who.MobAItimeLoad));
}

void StepSide::routine() {
    if (who.m_CharacterStatus) eatAndDrink();
    if (who.m_CharacterAI_Time && who.isMoveMode != MoveMode::Defend && !waits(who)) readTimetable();
    Vec3 at = who.object()->position();
    if (!std::isnan(at.y)) return;
    put(who, {std::isnan(at.x) ? 0 : at.x, 1, std::isnan(at.z) ? 0 : at.z}, {});
    who.ResetRigidbody();
}

void StepSide::eatAndDrink() {
    constexpr int hungry = 5, thirsty = 1;
    auto& status = *who.m_CharacterStatus;
    status.AddHungry(1);
    if (status.items.empty() || (who.isPlayerChara && !who.EatFlag)) return;
    auto last = status.items[status.items.size() - 1];
    if (!last) return;
    if (last->type == ItemType::Eat && status.Hungry > hungry) who.Eat(-1);
    else if ((last->type == ItemType::Drink || last->type == ItemType::Medicine) && status.Hungry > thirsty) who.Drink(-1);
}

void StepSide::readTimetable() {
    bool skip = std::exchange(who.SkipStart, false);
    if (who.m_CharacterAI_Time->clockHasJumped() || !knockedOut(who)) who.m_CharacterAI_Time->Next(skip, false);
    if (who.PatrolEnd && !who.Patrol && who.isActionMode == ActionMode::None && who.nextActionMode == ActionMode::None) who.CheckComplite();
}

// ---- Its movement and its action. A state that one line changes is seen by the next ----

void StepSide::move() {
    if (who.isActionMode == ActionMode::ResetAbility) {
        if (who.m_RigidbodyCC) who.m_RigidbodyCC->TryStopAllAbilities();
        who.isActionMode = ActionMode::None;
        who.CheckComplite();
    }
    if (who.isActionMode == ActionMode::ColliderOff) who.SitDisableColFlag = true;

    ErrandSide errand{who};
    if (who.isMoveMode == MoveMode::Runaway) who.UpdateRunaway();
    if (who.isMoveMode == MoveMode::Itagaki) {
        bool writes = who.Plays.goesOn() && motorWalks(who);
        if (!writes) who.UpdateItagaki();      // unseen it takes no time
        if (!who.PatrolEnd) return;
    }
    if (who.isMoveMode == MoveMode::GotoSeatAuto) who.SitSeatAuto(false);
    if (who.isMoveMode == MoveMode::SitClubSeat && !errand.toClubSeat()) return;
    if (who.isMoveMode == MoveMode::SitMySeat) errand.toOwnSeat();
    if (who.isMoveMode == MoveMode::GotoHome) errand.home();
    if (who.Patrol) return PatrolSide{who, viewBox}.step();

    bool standsBy = who.DefendHuman && who.isPurposeMode == PurposeMode::Attacker;
    if (who.isMoveMode == MoveMode::Defend || who.isPurposeMode == PurposeMode::Defender || standsBy) who.UpdateDefend();
    if (who.isMoveMode == MoveMode::Attack) who.UpdateAttack(false);
    switch (who.isMoveMode) {
        case MoveMode::Chase: case MoveMode::Goto: case MoveMode::Defend: case MoveMode::Return: case MoveMode::Runaway:
            if (!waits(who)) who.UpdateFollow();
            break;
        default: break;
    }
    if (who.isMoveMode == MoveMode::Idle) {
        who.StopMove(false);
        who.isMoveMode = MoveMode::None;
        who.CheckComplite();
    }
    next();
    who.ActionCheck(who.isActionMode, true);
}

/// What was to come after this movement begins as soon as it may.
void StepSide::next() {
    MoveMode wanted = who.nextMoveMode;
    if (wanted == MoveMode::Chase || (wanted == MoveMode::Defend && who.isMoveMode != MoveMode::Defend)) {
        constexpr float longest = 6;           // seconds in which an attack holds it back
        if (who.isMoveMode == MoveMode::Attack && who.waitcnt > 0 && who.AttackTime < longest) return;
        who.AttackTime = 0;
        if (!who.Agent_Target || who.ShootableWeaponNow || sqrDistance(who.Agent_Target->position(), who.object()->position()) <= 1) return;
        who.ChangeMoveMode(MoveMode::Chase, true, true);
        who.nextMoveMode = MoveMode::None;
        takeNextTarget();
    } else if (wanted == MoveMode::Action && who.MoveComplite) {
        who.isActionMode = std::exchange(who.nextActionMode, ActionMode::None);
        who.ChangeMoveMode(MoveMode::Action, true, true);
        who.nextMoveMode = MoveMode::None;
        takeNextTarget();
    } else if (wanted == MoveMode::PathMotion && who.NavReturned) {
        who.ChangeMoveMode(MoveMode::PathMotion, true, true);
        takeNextTarget();
    }
}

void StepSide::takeNextTarget() {
    if (who.nextTarget) who.Agent_Target = std::exchange(who.nextTarget, nullptr);
}
