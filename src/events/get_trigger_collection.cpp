/*
 * Turns the player's touch into progress for a collecting mission. Contacts of both kinds end in
 * take(), which tells the manager that gtype selects, plays its sound, may leave a particle, and
 * hides the object.
 */
#include "events/get_trigger_collection.hpp"

#include "effects/particle_manager.hpp"
#include "events/mission.hpp"
#include "events/missions.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<CollectionKind> kinds;
static const Register<GetTriggerCollection> type("GetTriggerCollection", [](Fields<GetTriggerCollection>& it) {
    it.field("gtype", &GetTriggerCollection::gtype);
    it.field("DoDestroy", &GetTriggerCollection::DoDestroy);
    it.field("MakeParticleOnDestroy", &GetTriggerCollection::MakeParticleOnDestroy);
    it.field("ptype", &GetTriggerCollection::ptype);
});

/// A hand and a foot may touch it in the same moment.
void GetTriggerCollection::take(const Contact& guest) {
    // Set before anything else happens, so a second contact cannot count the same piece again.
    if (taken_ || !isPlayer(guest)) return;
    taken_ = true;
    if (gtype == CollectionKind::Scrub && ScrubManager::Instance) {
        ScrubManager::Instance->AddScrub();
        mission::sound("itemgd");
    }
    if (gtype == CollectionKind::Kinkai && KinkaiManager::Instance) {
        KinkaiManager::Instance->AddCollect();
        mission::sound("itemgd2");
    }
    if (MakeParticleOnDestroy && ParticleManager::Instance) ParticleManager::Instance->MakeParticle(object(), ptype, false, true);
    object()->setActive(false);
    // With DoDestroy off the object is only hidden; as taken_ is never reset, showing it again
    // does not make it collectable.
    if (DoDestroy) object()->destroy();
}
