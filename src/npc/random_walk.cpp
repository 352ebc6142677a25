/*
 * Keeps a character occupied with random strolls and animations. RandomWalkStep does one thing and
 * sets the timer for the next, so the chain lasts until a step declines to renew it. A separate
 * trigger speeds up slow walkers.
 */
#include "npc/random_walk.hpp"

#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<RandomWalk> walk("RandomWalk", [](Fields<RandomWalk>& it) {
    it.field("RandomAnimeBase", &RandomWalk::RandomAnimeBase);
    it.field("WalkF", &RandomWalk::WalkF);
    it.field("ImmediatelyStart", &RandomWalk::ImmediatelyStart);
    it.field("minCnt", &RandomWalk::minCnt);
    it.field("MinWalkSpd", &RandomWalk::MinWalkSpd);
    it.handler("RandomWalkStep", &RandomWalk::RandomWalkStep);
});
static const Register<AI_SpeedUpTrigger> speedUp("AI_SpeedUpTrigger", [](Fields<AI_SpeedUpTrigger>& it) {
    it.field("speed", &AI_SpeedUpTrigger::speed);
});

void RandomWalk::onStart() {
    m_CharacterStatus = object()->get<CharacterStatus>();
    m_CharacterAI = object()->get<CharacterAI>();
    motor_ = object()->get<RigidbodyCharacterController>();
    // With minCnt 1 the later start comes after 1 to 5 seconds.
    NextWait = ImmediatelyStart ? Chance::range(0.1f, 0.2f) : Chance::range(minCnt, minCnt + 4);
    later("RandomWalkStep", NextWait);
}

void RandomWalk::onDestroy() {
    if (WalkTarget) WalkTarget->destroy();
}

void RandomWalk::RandomWalkStep() {
    auto mode = m_CharacterAI->isMoveMode;
    bool busy = mode == MoveMode::Chase || mode == MoveMode::Attack || mode == MoveMode::Defend || mode == MoveMode::Runaway;
    if (busy || m_CharacterStatus->PoseMode || !enabled()) return;      // for good
    // The upper bound is left out: three animations give 0 to 3, where 0 means a stroll and 1 to 3
    // mean entries 0 to 2. If strolling is off, 0 repeats what does_ still holds.
    int does = Chance::range(0, RandomAnimeBase.size() + 1);
    if (does > 0) does_ = {.base = RandomAnimeBase[does - 1], .once = true};
    if (does == 0 && WalkF) stroll();
    else plays_ = motor_->play(does_);
    NextWait = Chance::range(minCnt + 2, minCnt + 9);
    later("RandomWalkStep", NextWait);
}

void RandomWalk::stroll() {
    plays_.end();
    // Without a point of its own the character itself becomes the centre, so its strolls can drift
    // away; a fixed point keeps them within 5 metres along each axis.
    if (!m_CharacterStatus->DefaultPoint) m_CharacterStatus->DefaultPoint = object();
    WalkPos = m_CharacterStatus->DefaultPoint->position() + Vec3{static_cast<float>(Chance::range(-5, 5)), 0, static_cast<float>(Chance::range(-5, 5))};
    // One target is made and then moved for each stroll; onDestroy removes it.
    if (!WalkTarget) WalkTarget = makeObject(name() + "_WalkTarget");
    WalkTarget->setPosition(WalkPos);
    m_CharacterAI->SetSpeed(Chance::range(MinWalkSpd, MinWalkSpd + 0.5f));
    m_CharacterAI->NavMeshStart(WalkTarget);
}

void AI_SpeedUpTrigger::onTriggerEnter(const Contact& who) {
    if (!who.otherObject || who.otherObject->tag() != "Character 1") return;
    // Raises the speed but leaves faster walkers alone, and nothing here lowers it again on
    // leaving.
    if (auto mind = who.otherObject->get<CharacterAI>(); mind && mind->Speed < speed) mind->SetSpeed(speed);
}
