/*
 * Changes the size of a body that enters the trigger to bodyType. Colliders that are triggers
 * themselves are ignored, and so is everybody while there is no TownOutfits; objects with other
 * tags than the four below keep their size.
 */
#include "look/change_body_trigger.hpp"

#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/town_outfits.hpp"

static const RegisterMembers<BodyChangeType, BodyChangeType::Child> kinds;
static const Register<ChangeBodyTrigger> type("ChangeBodyTrigger", [](Fields<ChangeBodyTrigger>& it) { it.field("bodyType", &ChangeBodyTrigger::bodyType); });

void ChangeBodyTrigger::onTriggerEnter(const Contact& who) {
    if (who.other->isTrigger() || !TownOutfits::here()) return;
    auto  body = who.other->object();
    auto& tag = body->tag();
    if (tag == "Player" || tag == "Character 1" || tag == "Character 2" || tag == "Enemy") TownOutfits::now().ChangeBodySize(body, bodyType);
}
