#include "people/body/solid_body.hpp"

#include "combat/condition.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/riding_abilities.hpp"

bool drives(const Object& body) { return does<DriveOmbraVehicle>(body) || does<RideBike>(body) || does<RideHeli>(body); }

bool isSolid(const Object& body, bool seen) {
    if (!seen) return false;
    if (isFallen(body)) return false;
    if (auto sit = body.get<Sit>(); sit && sit->IsActive()) return sit->m_SitObject && sit->m_SitObject->ColliderON;
    if (auto sleep = body.get<Sleep>(); sleep && sleep->IsActive()) return sleep->m_SleepObject && sleep->m_SleepObject->ColliderON;
    if (drives(body)) return false;            // or the vehicle would be pushed away
    return true;                               // who rides a horse too: one talks to them, not to it
}

void settleBody(Object& body, bool seen) {
    auto capsule = body.get<CapsuleCollider>();
    if (!capsule) return;
    bool solid = isSolid(body, seen);
    if (capsule->enabled() != solid) capsule->setEnabled(solid);
    if (solid) capsule->setTrigger(false);
}
