#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>

class CharacterAI;
class CharacterStatus;
class GenericAnime;

/// Strolls about and does something at random.
class RandomWalk : public Component {
public:
    List<std::string> RandomAnimeBase;
    bool  WalkF = true, ImmediatelyStart = true;
    float minCnt = 1, MinWalkSpd = 0.5f, NextWait = 0;
    Ref<CharacterStatus> m_CharacterStatus;
    Ref<CharacterAI>     m_CharacterAI;
    Ref<GenericAnime>    m_GenericAnime;
    Ref<Object>          WalkTarget;
    Vec3                 WalkPos;

    void RandomWalkStep();
};
