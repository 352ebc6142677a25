/*
 * Keeps a wedding's couple from vanishing while they are seen, and puts them back in their places
 * with threatening greetings when the bell falls. The bell finds the event through Instance, set
 * in onWake. Damage and collisions both lead to FallCheck, which releases the bell when its health
 * is used up and then calls ResetCharacter. That method is also registered as a handler, so it can
 * be called by name.
 */
#include "combat/respawner.hpp"
#include "events/timed_events.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "town/town_places.hpp"

static const Register<ChapelEventManager, TimedEvent> type("ChapelEventManager", [](Fields<ChapelEventManager>& it) {
    it.handler("ResetCharacter", &ChapelEventManager::ResetCharacter);
});
static const Register<ChapelBellFallTriger, CharacterHealth> bell("ChapelBellFallTriger");

void ChapelEventManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// Bride and groom come first in the cast.
Ref<Object> ChapelEventManager::couple(int which) const {
    // A negative number becomes a huge size_t and fails the range check, so it yields null like
    // one past the end.
    auto place = static_cast<size_t>(which);
    return place < Guests.size() ? Guests[place] : nullptr;
}

void ChapelEventManager::open() { TownPlaces::now().BarrierAreaCheck(); }

/// Guests may vanish, but not the couple before one's eyes.
bool ChapelEventManager::stays(const Object& one) const {
    // One visible partner is enough to keep both: if only the first is rendered, the second stays
    // too.
    bool ofThem = false, seen = false;
    for (int which : {0, 1}) {
        auto body = couple(which);
        if (!body) continue;
        ofThem |= body == &one;
        auto view = viewOf(*body);
        seen |= view && view->isRendered;
    }
    return ofThem && seen;
}

void ChapelEventManager::ResetCharacter() {
    static constexpr const char* words[] = {"邪魔するものには死を！", "二人の愛は、誰にも邪魔させない！"};
    for (int which : {0, 1}) {
        auto body = couple(which);
        if (!body) continue;
        // Cast and Guests are indexed alike: row 0 holds the place and turn for body 0.
        auto& place = Cast[static_cast<size_t>(which)];
        auto  mind = body->get<CharacterAI>();
        mind->ChangeMoveMode(MoveMode::Idle, true, true);
        body->get<ChatEvent>()->str_Aisatu = words[which];
        body->get<CharacterRespawner>()->SpawnLocal(place.At, Quat::angles({0, place.Turn, 0}));
        mind->CharaView(true);
        mind->VisibleMesh(true);
        mind->m_RigidbodyCC->TryStopAllAbilities();
        mind->m_RigidbodyCC->SetPosition(place.At);
    }
}

// ---- The bell ----

void ChapelBellFallTriger::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) {
    // The base deals with the blow first, so that FallCheck judges the health left after it.
    CharacterHealth::Damage(amount, position, force, radius, attacker, hitObject);
    FallCheck();
}

void ChapelBellFallTriger::onCollisionEnter(const Contact&) {
    SoundPlay();
    FallCheck();
}

void ChapelBellFallTriger::FallCheck() {
    // With 5 health left nothing falls; at 0 or below the first call sets Fallen, and later ones
    // return here instead of resetting the couple again.
    if (Fallen || m_CurrentHealth > 0) return;
    Fallen = true;
    object()->get<Body>()->setFreeze(Body::None);
    if (auto wedding = ChapelEventManager::Instance) wedding->ResetCharacter();
}
