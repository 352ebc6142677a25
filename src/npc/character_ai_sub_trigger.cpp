#include "npc/character_ai_sub_trigger.hpp"

#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

static const RegisterEnum<TriggerType> kinds({{"Small", TriggerType::Small}, {"Middle", TriggerType::Middle}, {"Big", TriggerType::Big},
                                              {"Other", TriggerType::Other}});
static const Register<CharacterAI_SubTrigger> type("CharacterAI_SubTrigger", [](Fields<CharacterAI_SubTrigger>& it) {
    it.field("triggerType", &CharacterAI_SubTrigger::triggerType);
});

void CharacterAI_SubTrigger::onWake() { m_CharacterAI = object()->inParents<CharacterAI>(true); }

void CharacterAI_SubTrigger::onTriggerEnter(const Contact& visitor) {
    if (!visitor.other || visitor.other->isTrigger() || visitor.other->object()->tag() != "Player") return;
    if (triggerType == TriggerType::Small) m_CharacterAI->SmallRangeEnter(visitor.other);
    if (triggerType == TriggerType::Middle) m_CharacterAI->MiddleRangeEnter(visitor.other);
    object()->setActive(false);
}

void CharacterAI_SubTrigger::onTriggerLeave(const Contact& visitor) {
    if (!visitor.other || visitor.other->isTrigger()) return;
    if (triggerType == TriggerType::Small) m_CharacterAI->SmallRangeExit(visitor.other);
    if (triggerType == TriggerType::Middle) m_CharacterAI->MiddleRangeExit(visitor.other);
    if (triggerType == TriggerType::Big) m_CharacterAI->BigRangeExit(visitor.other);
}
