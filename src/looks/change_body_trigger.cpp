/*
 * Hands whoever enters the zone to the town's outfits, with the body type set here. Other
 * triggers, things that are nobody, and places without town outfits change nothing.
 */
#include "looks/change_body_trigger.hpp"

#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "town/town_outfits.hpp"

static const RegisterMembers<BodyChangeType> kinds;
static const Register<ChangeBodyTrigger> type("ChangeBodyTrigger", [](Fields<ChangeBodyTrigger>& it) { it.field("bodyType", &ChangeBodyTrigger::bodyType); });

void ChangeBodyTrigger::onTriggerEnter(const Contact& who) {
    if (who.other->isTrigger() || !TownOutfits::here()) return;
    auto body = who.other->object();
    if (isSomebody(*body)) TownOutfits::now().ChangeBodySize(body, bodyType);
}
