#pragma once
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>

class CharacterAI;
class CharacterStatus;
class RigidbodyCharacterController;

/// Strolls about and does something at random, until its character has other worries.
class RandomWalk : public Component {
public:
    List<std::string> RandomAnimeBase;                 ///< animations to choose from
    bool  WalkF = true, ImmediatelyStart = true;
    float minCnt = 1, MinWalkSpd = 0.5f, NextWait = 0;
    Ref<CharacterStatus> m_CharacterStatus;
    Ref<CharacterAI>     m_CharacterAI;
    Ref<Object>          WalkTarget;
    Vec3                 WalkPos;

    void RandomWalkStep();

    void onStart() override;
    void onDestroy() override;

private:
    void stroll();

    Ref<RigidbodyCharacterController> motor_;
    Motion  does_;                                     // it may do the same again
    Playing plays_;
};

/// Whoever comes in slowly walks faster from now on.
class AI_SpeedUpTrigger : public Component {
public:
    float speed = 1;

    void onTriggerEnter(const Contact& who) override;
};
