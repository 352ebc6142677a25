/*
 * Goes through the reasons for waiting one by one, and the first that holds settles it.
 */
#include "npc/waiting.hpp"

#include "npc/wayfarer.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/solid_body.hpp"
#include "platform/object.hpp"
#include "vehicles/rideable_object.hpp"

bool waits(const Wayfarer& who) {
    if (who.WaitMode || isHeld(*who.object())) return true;
    // Seat and bed count only while the ability is active; a reference left over from earlier must
    // not keep anybody waiting.
    auto seat = who.m_Sit && who.m_Sit->IsActive() ? who.m_Sit->m_SitObject : nullptr;
    auto bed = who.m_Sleep && who.m_Sleep->IsActive() ? who.m_Sleep->m_SleepObject : nullptr;
    if ((seat && seat->AI_WaitMode) || (bed && bed->mSleeptype == SleepObject::SleepType::BabyBed)) return true;
    // This is about somebody who is ridden, not about the rider.
    auto mount = who.object()->get<RideableObject>();
    return mount && mount->isRiding;
}
