/*
 * Resets the fish and cutlery of a cooking class and judges whether the fish are beaten. onStart
 * stores each fish's parent and local position in boards_, one entry per fish and in the same
 * order, and AnkouCookSet lays them back there dead. AnkouLifeReset does that first and then
 * revives them for a new round. AnkouCooked keeps CheckClear from taking such a laid-out fish for
 * a victory.
 */
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "events/school_events.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/ankou_ai.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/sit.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<KateikaManager> type("KateikaManager", [](Fields<KateikaManager>& it) {
    it.field("Ankous", &KateikaManager::Ankous);
    it.field("KnifeFork", &KateikaManager::KnifeFork);
    it.field("Hashi", &KateikaManager::Hashi);
    it.field("Spoons", &KateikaManager::Spoons);
});

void KateikaManager::onStart() {
    for (auto& fish : Ankous) boards_.push_back({fish->parent(), fish->localPosition()});
}

/// Whoever has not woken up yet keeps its place, and so do those after it.
void KateikaManager::AnkouCookSet() {
    HashiVisible(false);                               // cleared away after the lesson
    SpoonVisible(false);
    for (size_t i = 0; i < Ankous.size(); i++) {
        auto& fish = *Ankous[i];
        if (!fish.get<AnkouAI>()->Started) return;
        // Set before the fish dies, so that CheckClear answers false from here on.
        AnkouCooked = true;
        fish.get<Health>()->InstantDeath();
        auto body = fish.get<Body>();
        // Kinematic while it is moved, so that physics does not interfere. The parent comes before
        // the pose, because the stored position is relative to the board.
        body->setKinematic(true);
        fish.setParent(boards_[i].board);
        fish.setLocalPose(boards_[i].at, {});
        body->setKinematic(false);
        AnkouClearFlag = false;
    }
}

void KateikaManager::AnkouLifeReset() {
    // Has to come first: called later, it would kill the revived fish and hide the chopsticks and
    // spoons again.
    AnkouCookSet();
    AnkouCooked = false;
    KnifeForkVisible(true);                            // the table is laid for this class
    HashiVisible(true);
    SpoonVisible(true);
    for (auto& fish : Ankous) {
        auto health = fish->get<Health>();
        health->SetHealthAmount(health->m_MaxHealth);
        fish->get<AnkouAI>()->ResetDeath();
    }
}

bool KateikaManager::CheckClear(Ref<Object>) {
    if (AnkouCooked) return false;
    // A fish that no longer exists counts as beaten.
    for (auto& fish : Ankous)
        if (fish && !knockedOut(fish)) return false;
    TrophyManager::Instance->MissionClear(TrophyID::Event_Ankou);
    return AnkouClearFlag = true;
}

// ---- At table ----

static void lay(const std::vector<Ref<Object>>& cutlery, bool on) {
    for (auto& one : cutlery)
        if (one) one->setActive(on);
}

void KateikaManager::KnifeForkVisible(bool on) { lay(KnifeFork, on); }
void KateikaManager::HashiVisible(bool on) { lay(Hashi, on); }
void KateikaManager::SpoonVisible(bool on) { lay(Spoons, on); }

/// Whoever sits at a table passes through it, so no zone would feel them.
void KateikaManager::LetEat() {
    auto room = object()->get<BoxCollider>();
    // The room reaches half the collider's size to each side of the object: 10 wide at x = 3 gives
    // -2 to 8.
    Vec3 from = object()->position() - room->size() / 2, to = object()->position() + room->size() / 2;
    for (auto& mind : World::all<CharacterAI>()) {
        auto& body = *mind->object();
        if (!mind->m_Sit || !mind->m_Sit->IsActive() || body.tag() != "Character 1" || !Bounds{from, to}.holds(body.position() + Up)) continue;
        mind->ChangeMoveMode(MoveMode::Action, true, true);
        mind->isActionMode = ActionMode::Eat02;
    }
    KnifeForkVisible(false);                           // in their hands now
}
