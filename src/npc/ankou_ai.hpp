#pragma once
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/physics.hpp"

class Health;

/// What the anglerfish is at; it acts only on None, Chase, Rotate, JumpReady, Jumping and EatHead.
enum class AnkouMoveMode {
    None, Idle, Sleep, Die, Seach, Chase, Attack, Goto, Defend, Guard, Runaway, Rotate, JumpReady, Jumping, EatHead
};
enum class AnkouState { Idle, Walk, JumpReady, Jump, EatHead, Eat };

/// The anglerfish of the cooking lesson: it chases people and bites their heads.
class AnkouAI : public Component {
public:
    Ref<Object>   Target, Head_T;                      ///< whom it is after, and the head that it wants
    AnkouMoveMode isMode = AnkouMoveMode::None;
    AnkouState    m_AnimState = AnkouState::Idle;
    float         MoveSpeed = 0.2f, DieTimer = 0, BiteCooldown = 0;
    Bone          HeadBone = Bone::Head;
    bool          DieStarted = false, Started = false;
    Ref<Object>   m_DefaultParent;
    Ref<Health>   m_Health;
    Ref<Animator> m_Animator;
    Ref<Body>     m_Rigidbody;
    Ref<BoxCollider>     m_BoxCollider;
    Ref<SphereCollider>  m_SphereCollider;
    Ref<CapsuleCollider> m_CapsuleCollider;

    void ResetDeath();
    void RigidbodyON();                                ///< off the head, and free to fall
    void JumpStart();                                  ///< its jump clip calls these
    void JumpLand();

    void onWake() override;
    void onTriggerEnter(const Contact& who) override;
    void onPhysicsStep() override;

private:
    void play(AnkouState state);
    void die();
    void turn();
    void chase();
    void swimTo(const Object& goal, float speed);
    void chaseOrJump();
    void tryBite(bool chaseAgain);
    void meetVictim(bool on);
    void letGo();

    Vec3  board_;                                       // where it lay at first
    float hangsOn_ = 0;                                 // seconds that it still stays on the head
};
