#pragma once
#include "npc/special_ai.hpp"
#include "platform/component.hpp"

#include <vector>

class CharacterAI;
class CharacterAI_Time;

/// Ready behaviours and days for special characters.
class AIManager : public Component {
public:
    static inline Ref<AIManager> Instance;

    Ref<CharacterAI>      AI_Shiro_KeraiL, AI_Shiro_KeraiR;
    Ref<CharacterAI_Time> TeddyDancePink, TeddyDanceBrown, YouchienRun2Boy;

    Ref<CharacterAI>      GetAI(SpecialAI kind) const;
    Ref<CharacterAI_Time> GetAI_Time(SpecialAITimetable kind) const;

    void onWake() override { Instance = this; }
};

/// Where people flee to, and where teachers stand in each classroom.
class AI_MovePointManager : public Component {
public:
    struct Kyodan { std::vector<Ref<Object>> trm; };   ///< by class; the first is 1

    static inline Ref<AI_MovePointManager> Instance;

    std::vector<Ref<Object>> RunawayPoint;
    std::vector<Kyodan> KyodanPosC, KyodanPosL, KyodanPosR, KyodanPosRotate;   ///< by grade; the first is 1

    void onWake() override { Instance = this; }
};
