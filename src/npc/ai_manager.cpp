#include "npc/ai_manager.hpp"

Ref<CharacterAI> AIManager::GetAI(SpecialAI kind) const {
    if (kind == SpecialAI::Shiro_KeraiL) return AI_Shiro_KeraiL;
    if (kind == SpecialAI::Shiro_KeraiR) return AI_Shiro_KeraiR;
    return {};
}

Ref<CharacterAI_Time> AIManager::GetAI_Time(SpecialAITimetable kind) const {
    if (kind == SpecialAITimetable::YouchienRun2Boy) return YouchienRun2Boy;
    return {};
}
