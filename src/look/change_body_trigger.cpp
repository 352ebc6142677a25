#include "look/change_body_trigger.hpp"

#include "core/system_manager.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"

static const RegisterMembers<BodyChangeType, BodyChangeType::Child> kinds;
static const Register<ChangeBodyTrigger> type("ChangeBodyTrigger", [](Fields<ChangeBodyTrigger>& it) { it.field("bodyType", &ChangeBodyTrigger::bodyType); });

void ChangeBodyTrigger::onTriggerEnter(const Contact& who) {
    if (who.other->isTrigger() || !SystemManager::Instance) return;
    auto  body = who.other->object();
    auto& tag = body->tag();
    if (tag == "Player" || tag == "Character 1" || tag == "Character 2" || tag == "Enemy") SystemManager::Instance->ChangeBodySize(body, bodyType);
}
