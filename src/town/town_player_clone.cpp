// The player's clone.
#include "town/town_player.hpp"

#include "combat/condition.hpp"
#include "core/string_buffer.hpp"
#include "effects/particle_manager.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "town/town_hours.hpp"
#include "town/town_outfits.hpp"
#include "vehicles/riding_abilities.hpp"

// Puts a copy of the played body beside it and takes it away again: MakeClone does one or the
// other, depending on whether BunshinObj is set. A new copy is tagged first and then passed
// through makeSomebodyElse. Carrying and swaying hair are stopped on the player before the
// copying, while a flight is started on the copy afterwards.
constexpr float CloneSeenAfter = 1, BesideThePlayer = .5f;

// It is nobody of its own: without an id, without money, and with no feet that make steps.
static void makeSomebodyElse(Object& clone, float gameTime) {
    for (auto& status : clone.allInChildren<CharacterStatus>(true)) {
        status->Money = 0;
        status->ID = -1;
        // An object with this tag, as the copy's root has by now, keeps its name. A status further
        // down gets the game time behind its name, which tells it from the one it was copied from.
        if (status->object()->tag() == "Bunshin") continue;
        std::string name = status->name();
        if (auto at = name.find("(Player"); at != std::string::npos) name.erase(at, 7);
        status->object()->setName(name + StringBuffer().Append(gameTime).ToString());
    }
    for (auto& foot : clone.allInChildren<CharacterFootTrigger>(true)) {
        auto thing = foot->object();
        if (auto body = thing->get<Body>()) body->destroy();
        if (auto collider = thing->get<Collider>()) collider->destroy();
        foot->destroy();
    }
    if (auto feet = clone.get<CharacterIK>()) feet->FootIKON = false;
    for (auto& materials : clone.allInChildren<AutoDestroyMaterials>(true)) materials->DestroyON = false;       // they are the player's
    if (auto ball = clone.get<SphereCollider>()) ball->destroy();
    if (auto speech = clone.get<ChatEvent>()) speech->ComeNearTalk = false;
}

void TownPlayer::MakeClone() {
    auto effects = ParticleManager::Instance;
    if (BunshinObj) {
        if (effects) effects->MakeParticle(BunshinObj, ParticleKind::SphereRe2, false, false);
        return DelBunshin();
    }
    // m_Character must be set here. The refusal stands below the branch above, so an existing
    // clone can be sent away even while the player lies fallen or drives.
    auto drive = m_Character->get<DriveOmbraVehicle>();
    if (isFallen(m_Character) || (drive && drive->IsActive())) return;

    if (auto sound = SoundManager::Instance()) sound->PlaySe("cast (2)");
    if (auto arms = m_Character->get<Carry>(); arms && arms->IsActive()) arms->StopAbility(true);
    for (auto& hair : TownOutfits::YureManagers)
        if (hair) hair->StopYure(false);
    for (auto& hair : TownOutfits::SpringManagers)
        if (hair) hair->StopYure(false);

    BunshinObj = copy(m_Character, m_Character->parent());
    // A local position counts along the parent's axes, not the way the player faces: x 2 becomes
    // 1.5.
    BunshinObj->setLocalPosition(BunshinObj->localPosition() - Right * BesideThePlayer);
    // Has to come before makeSomebodyElse, which looks for this tag.
    BunshinObj->setTag("Bunshin");
    makeSomebodyElse(*BunshinObj, TownHours::now().GameTime);
    if (effects) effects->MakeParticle(BunshinObj, ParticleKind::SphereRe2, false, false);
    // A copy that has Fly must have a controller too.
    if (m_Fly && m_Fly->IsActive())
        if (auto fly = BunshinObj->get<Fly>()) BunshinObj->get<RigidbodyCharacterController>()->TryStartAbility(fly, true);
    // Runs by name a second later, so the string has to match the method.
    if (auto sight = BunshinObj->inChildren<IsRendered>(true)) sight->later("StopBecameInvoke", CloneSeenAfter);
}
