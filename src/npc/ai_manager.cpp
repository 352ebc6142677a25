#include "npc/ai_manager.hpp"

#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "platform/object.hpp"

static const Register<AIManager> type("AIManager", [](Fields<AIManager>& it) {
    it.field("AI_Shiro_KeraiL", &AIManager::AI_Shiro_KeraiL);
    it.field("AI_Shiro_KeraiR", &AIManager::AI_Shiro_KeraiR);
    it.field("TeddyDancePink", &AIManager::TeddyDancePink);
    it.field("TeddyDanceBrown", &AIManager::TeddyDanceBrown);
    it.field("YouchienRun2Boy", &AIManager::YouchienRun2Boy);
});

using Points = AI_MovePointManager;
static const RegisterRecord<Points::Kyodan> lecterns([](Fields<Points::Kyodan>& it) { it.field("trm", &Points::Kyodan::trm); });
static const Register<Points> points("AI_MovePointManager", [](Fields<Points>& it) {
    it.field("RunawayPoint", &Points::RunawayPoint);
    it.field("KyodanPosC", &Points::KyodanPosC);
    it.field("KyodanPosL", &Points::KyodanPosL);
    it.field("KyodanPosR", &Points::KyodanPosR);
    it.field("KyodanPosRotate", &Points::KyodanPosRotate);
});

Ref<CharacterAI> AIManager::GetAI(SpecialAI kind) const {
    if (kind == SpecialAI::Shiro_KeraiL) return AI_Shiro_KeraiL;
    if (kind == SpecialAI::Shiro_KeraiR) return AI_Shiro_KeraiR;
    return {};
}

Ref<CharacterAI_Time> AIManager::GetAI_Time(SpecialAITimetable kind) const {
    if (kind == SpecialAITimetable::YouchienRun2Boy) return YouchienRun2Boy;
    return {};
}
