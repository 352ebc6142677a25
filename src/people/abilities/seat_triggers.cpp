/*
 * Offers seats and beds to those who walk into their trigger zones and takes the offer back when
 * they leave. An offer is a reference put into the visitor's Sit or Sleep ability: the player is
 * only given it, while other characters sit down at once. While that ability is active, entering
 * and leaving do not touch the reference, as it is then in use. An occupied bed offers its sleeper
 * to talk to instead.
 */
#include "people/abilities/seat_triggers.hpp"

#include "people/abilities/carry.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/added_abilities.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

static const Register<SitTrigger> seats("SitTrigger", [](Fields<SitTrigger>& it) {
    it.field("Sitobj", &SitTrigger::Sitobj); it.field("SitEventInstant", &SitTrigger::SitEventInstant);
    it.field("SitObjCopy", &SitTrigger::SitObjCopy); it.field("NPC_ON", &SitTrigger::NPC_ON); it.field("Enemy_ON", &SitTrigger::Enemy_ON);
    it.field("VisibleON", &SitTrigger::VisibleON); it.field("VisibleOFF", &SitTrigger::VisibleOFF);
    it.field("VisibleObjs", &SitTrigger::VisibleObjs);
});
static const Register<SitEndOnAnimeEnd> standUp("SitEndOnAnimeEnd", [](Fields<SitEndOnAnimeEnd>& it) {
    it.field("AnimatorOFF", &SitEndOnAnimeEnd::AnimatorOFF); it.field("DestroyMe", &SitEndOnAnimeEnd::DestroyMe);
    it.handler("SitEnd", &SitEndOnAnimeEnd::SitEnd);
});
static const Register<SleepTrigger> beds("SleepTrigger", [](Fields<SleepTrigger>& it) { it.field("m_SleepObject", &SleepTrigger::m_SleepObject); });

namespace {
constexpr float TalkStays = 2.5f;                      // seconds beside a sleeper, whom no probe finds

/// Solid, and no stand-in that only looks for triggers.
bool solid(const Contact& who) {
    return who.other && who.otherObject && !who.other->isTrigger();
}

void letGo(Sit& sit) { sit.m_SitObject = sit.m_SitEventObject = {}; }

void show(const std::vector<Ref<Object>>& things, bool on) {
    for (auto& thing : things)
        if (thing) thing->setActive(on);
}
}

// ---- Seats ----

void SitTrigger::onWake() {
    if (!Sitobj) Sitobj = object()->get<SitObject>();
}

bool SitTrigger::counts(const Contact& who) const {
    if (!solid(who)) return false;
    auto& tag = who.otherObject->tag();
    return tag == "Player" || (tag == "Character 1" && NPC_ON) || (tag == "Enemy" && Enemy_ON);
}

/// Everybody gets a copy of the whole thing that moves with its seat.
Ref<SitObject> SitTrigger::ownSeat() const {
    // With an Animator above the seat the copy is made from that object, otherwise from the seat's
    // own. onTriggerLeave climbs the same way to find what it must destroy.
    auto moving = Sitobj->object()->inParents<Animator>(true);
    return copy(moving ? moving->object() : Sitobj->object())->inChildren<SitObject>(true);
}

void SitTrigger::onTriggerEnter(const Contact& who) {
    // With SitObjCopy nobody shares the seat, so CanSit is not asked.
    if (!counts(who) || !Sitobj || (!SitObjCopy && !Sitobj->CanSit())) return;
    auto body = who.otherObject;
    bool player = body->tag() == "Player";
    auto sit = body->get<Sit>();
    // Other characters get the Sit ability when they first need it; a player without one is turned
    // away below.
    if (!sit && !player) {
        AddedAbilities::AddAbility(body->get<RigidbodyCharacterController>(), "Sit", "Sit", AbilityStartType::Manual, AbilityStopType::Manual);
        sit = body->get<Sit>();
    }
    // Checked before ownSeat, as a copy made for someone already seated would be left over.
    if (!sit || sit->IsActive()) return;

    auto seat = SitObjCopy ? ownSeat() : Sitobj;
    seat->SitEventInstantON = SitEventInstant;
    sit->m_SitObject = sit->m_SitEventObject = seat;
    if (!player) sit->StartAbility();
    else if (VisibleON) show(VisibleObjs, true);
    isInside = true;
}

void SitTrigger::onTriggerLeave(const Contact& who) {
    auto sit = counts(who) ? who.otherObject->get<Sit>() : nullptr;
    if (!sit) return;
    if (!sit->IsActive()) {
        // A copy that nobody sits on goes when its visitor does. The comparison with Sitobj keeps
        // the original from being destroyed.
        if (SitObjCopy && sit->m_SitObject && sit->m_SitObject != Sitobj) {
            auto moving = sit->m_SitObject->object()->inParents<Animator>(true);
            (moving ? moving->object() : sit->m_SitObject->object())->destroy();
        }
        if (SitObjCopy || sit->m_SitObject == Sitobj) letGo(*sit);     // the seat beside it may be offered since
    }
    if (VisibleOFF && who.otherObject->tag() == "Player") show(VisibleObjs, false);
    isInside = false;
}

void SitTrigger::onDisable() {
    // A trigger that is switched off withdraws the offer itself. isInside may have been set by
    // another character, so the player's own m_SitObject is compared as well.
    auto sit = isInside && TownPlayer::here() ? TownPlayer::now().m_Sit : nullptr;
    if (!sit || sit->IsActive() || !Sitobj || sit->m_SitObject != Sitobj) return;
    letGo(*sit);
    sit->ChangeIndicator(false);
}

void SitEndOnAnimeEnd::SitEnd() {
    // This comes first, while the sitter can still be found below this object.
    if (auto sit = object()->inChildren<Sit>()) sit->StopAbility();
    auto animator = object()->get<Animator>();
    if (AnimatorOFF && animator) {
        animator->rebind();
        animator->setEnabled(false);
    }
    if (DestroyMe) object()->destroy();
}

// ---- Beds ----

/// Of beds that stand side by side the nearest free one, but not the one that is left.
static Ref<SleepObject> bedBeside(const Object& body, const Ref<SleepObject>& left) {
    constexpr float waist = .5f, arm = .3f;            // metres
    std::array<Ref<Collider>, 16> found;
    // Bed zones are triggers, so these must count here. At most 16 colliders are looked at, and
    // those without a SleepTrigger are skipped.
    auto count = static_cast<size_t>(Physics::overlap(body.position() + Up * waist, arm, found, layerMask({"Sit"}), Triggers::Count));
    Ref<SleepObject> nearest;
    for (size_t i = 0; i < count; i++) {
        auto zone = found[i]->object()->get<SleepTrigger>();
        auto bed = zone ? zone->m_SleepObject : Ref<SleepObject>();
        if (!bed || bed == left || bed->SleepHuman) continue;
        if (!nearest || distance(bed->object()->position(), body.position()) < distance(nearest->object()->position(), body.position())) nearest = bed;
    }
    return nearest;
}

// Overwrites what the registered field held; without a SleepObject on the same object, entering
// the zone does nothing.
void SleepTrigger::onWake() { m_SleepObject = object()->get<SleepObject>(); }

void SleepTrigger::onTriggerEnter(const Contact& who) {
    if (!solid(who) || who.otherObject->tag() != "Player" || !m_SleepObject) return;
    auto sleep = who.otherObject->get<Sleep>();
    auto town = TownButtons::here();
    if (!sleep) return;
    // The sleeper becomes the player's GiveChara and the bed is not offered.
    if (m_SleepObject->SleepHuman) {
        if (auto player = who.otherObject->get<CharacterStatus>()) player->GiveChara = m_SleepObject->SleepHuman;
        if (!town) return;
        if (town->TouchRig_ButtonTalk) town->TouchRig_ButtonTalk->setActive(true);
        TownTalk::now().TalkButtonGrace = TalkStays;
        return;
    }
    if (sleep->IsActive()) return;
    // Zones side by side may overlap, so the one just entered need not belong to the closest bed.
    // If the search finds none, the entered one serves.
    auto nearest = bedBeside(*who.otherObject, {});
    sleep->SetSleepObject(nearest ? nearest : m_SleepObject);
    auto carry = who.otherObject->get<Carry>();
    if (m_SleepObject->mSleeptype == SleepObject::SleepType::BabyBed && carry && carry->IsActive()) sleep->SleepChara = carry->m_CarryObject;
}

void SleepTrigger::onTriggerLeave(const Contact& who) {
    if (solid(who) && who.otherObject->tag() == "Player") ExitChara(who.otherObject);
}

void SleepTrigger::ExitChara(Ref<Object> character) {
    auto sleep = character->get<Sleep>();
    // Whoever is asleep keeps the bed, even when outside the zone.
    if (!sleep || sleep->IsActive()) return;
    // With beds A and B side by side, leaving A turns an offer of A into one of B if B is free and
    // in reach, else into none; an offer of B stands.
    if (sleep->m_SleepObject == m_SleepObject) sleep->SetSleepObject(bedBeside(*character, m_SleepObject));
    auto who = character->get<CharacterStatus>();
    // Cleared only while it is still this bed's sleeper, so that somebody else put there since is
    // kept.
    if (!who || !m_SleepObject || !m_SleepObject->SleepHuman || who->GiveChara != m_SleepObject->SleepHuman) return;
    who->GiveChara = {};
    auto town = TownButtons::here();
    if (!town) return;
    if (town->TouchRig_ButtonTalk) town->TouchRig_ButtonTalk->setActive(false);    // nobody is left to talk to
    TownTalk::now().TalkButtonGrace = 0;
}
