/*
 * Runs a timed game of three minutes in which Checked is both the state and the level: below 0
 * nobody plays, GameStart sets it to 1 and each goal that counts adds one. A start trigger, shown
 * while the player is on the grounds, calls GameStart; onStep counts the time down, sends volleys
 * of bombs and calls Hide when the time is up or the player leaves. A goal locks further goals
 * until RestartAfterGoal has lined everybody up again. Apart from that, OodamaLoop catches balls
 * and puts them back at its places in turn.
 */
#include "events/big_ball.hpp"

#include "combat/projectile.hpp"
#include "effects/object_pool.hpp"
#include "events/line_up.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "zones/zone_guests.hpp"

static const RegisterMembers<GoalSide> sides;
static const Register<OodamaManager> game("OodamaManager", [](Fields<OodamaManager>& it) {
    it.field("StartTrigger", &OodamaManager::StartTrigger);
    it.field("Balls", &OodamaManager::Balls);
    it.field("Bomb", &OodamaManager::Bomb);
    it.field("StartPoint", &OodamaManager::StartPoint);
    it.field("BombPoint", &OodamaManager::BombPoint);
    it.handler("RestartAfterGoal", &OodamaManager::RestartAfterGoal);
});
static const Register<OodamaStartTrigger> begin("OodamaStartTrigger");
static const Register<SoccerGoalTrigger>  goals("SoccerGoalTrigger", [](Fields<SoccerGoalTrigger>& it) { it.field("goal", &SoccerGoalTrigger::goal); });
static const Register<OodamaLoop> loop("OodamaLoop", [](Fields<OodamaLoop>& it) {
    it.field("ReturnTrm", &OodamaLoop::ReturnTrm);
    it.handler("ReturnBall", &OodamaLoop::ReturnBall);
});

constexpr Bounds Grounds{{15, -50, 207}, {232, 100, 335}};

// ---- From the first whistle to the last ----

void OodamaManager::GameStart() {
    constexpr float lasts = 180;
    // Hide sets Checked to -1 and calls off a restart still pending from an earlier game, so it
    // has to come before the new values.
    Hide();
    Checked = 1;
    TimeLimit = lasts;
    show(StartTrigger, false);
    show(Balls, true);
    show(TownMenus::now().m_CanvasScore, true);
    showScore();
    CharacterSet(2, 2);
}

void OodamaManager::onStep() {
    auto town = TownPlayer::here();
    if (!town || !town->m_Character) return;
    bool there = Grounds.holds(town->cPos);
    if (Checked < 0) return show(StartTrigger, there);
    TimeLimit -= Time::step();
    if (!there || TimeLimit <= 0) return Hide();
    // Hide leaves the timer at 0, so the first volley comes in the first step of a game and the
    // others about 3 seconds apart.
    if (bombTimer > 0) return (void)(bombTimer -= Time::step());
    constexpr float volley = 3;
    BombON();
    bombTimer = volley;
}

// Also runs at the start, when there may be no menus yet, so they are asked for with here() and
// checked.
void OodamaManager::Hide() {
    scoreA = scoreB = 0;
    goalLock = false;
    Checked = -1;
    bombTimer = 0;
    cancel("RestartAfterGoal");
    show(Balls, false);
    sendBack(class_);
    if (auto menus = TownMenus::here()) show(menus->m_CanvasScore, false);
}

void OodamaManager::End() {
    Hide();
    object()->setActive(false);
}

void OodamaManager::Refresh() { show(StartTrigger, true); }

// ---- Goals ----

void OodamaManager::showScore() {
    auto board = TownMenus::now().m_CanvasScore;
    if (auto text = board ? board->inChildren<Text>(true) : nullptr) text->text = std::to_string(scoreA) + " - " + std::to_string(scoreB);
}

/// Each goal makes it wilder.
void OodamaManager::Goal(GoalSide side) {
    constexpr float cheers = 2;
    // The lock is taken only while a game is on, as the first test ends the line before the
    // exchange.
    if (Checked < 0 || std::exchange(goalLock, true)) return;
    (side == GoalSide::A ? scoreA : scoreB)++;
    Checked++;
    showScore();
    later("RestartAfterGoal", cheers);
}

void OodamaManager::RestartAfterGoal() {
    goalLock = false;
    CharacterSet(2, 2);
}

void OodamaManager::CharacterSet(int grade, int room) {
    class_ = lineUpClass(grade, room, StartPoint);
    auto& player = TownPlayer::now().m_Character;
    getOff(*player);
    if (!StartPoint.empty()) standAt(player, StartPoint[0]);
}

// It is people who score, not balls: the player, or whoever has the tag Character 1.
void SoccerGoalTrigger::onTriggerEnter(const Contact& guest) {
    bool plays = isPlayer(guest) || (guest.otherObject && guest.otherObject->tag() == "Character 1");
    if (auto game = OodamaManager::Instance; game && plays) game->Goal(goal);
}

void OodamaStartTrigger::onTriggerEnter(const Contact& guest) {
    if (auto game = OodamaManager::Instance; game && isPlayer(guest)) game->GameStart();
}

// ---- What is in the way ----

void OodamaManager::BombON() {
    constexpr float up = 6;                            // metres a second
    if (!Bomb) return;
    // Both ends of the range move with the level: 1 gives points 0 to 6, 2 gives 2 to 12, cut off
    // where BombPoint ends. A level whose first point lies past the end throws nothing.
    auto last = std::min(static_cast<size_t>(6 * Checked + 1), BombPoint.size());
    for (auto i = static_cast<size_t>(2 * Checked - 2); i < last; i++)
        ObjectPool::Spawn(Bomb, BombPoint[i]->position(), {})->get<Grenade>()->ApplyThrowForce(BombPoint[i], Up * up, {});
}

void OodamaLoop::onTriggerEnter(const Contact& ball) {
    if (!ball.other || ball.other->isTrigger() || ball.otherObject->tag() != "Oodama") return;
    // As a trigger the ball falls through the ground, and the test above passes it over if it
    // comes in again.
    ball.other->setTrigger(true);
    balls.push_back(ball.otherObject);
    later("ReturnBall", 1);
}

void OodamaLoop::ReturnBall() {
    if (balls.empty() || ReturnTrm.empty()) return;
    auto ball = balls.back();
    balls.pop_back();
    if (!ball) return;
    auto& place = ReturnTrm[static_cast<size_t>(returnIndex)];
    returnIndex = (returnIndex + 1) % static_cast<int>(ReturnTrm.size());
    ball->setPosition(place->position());
    // Solid again only at its new place, and then without the speed it had from sinking.
    for (auto& hull : ball->all<Collider>()) hull->setTrigger(false);
    if (auto body = ball->get<Body>()) body->setVelocity({});
}
