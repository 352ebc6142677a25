/*
 * Three small abilities: taking items that lie ahead, a faster root motion, and a crouch. Picking
 * up runs for a fixed time, and the speed factor is multiplied in at the start and divided out at
 * the end. The crouch, when it starts by itself, probes the way with LowAhead and stays down until
 * there is room above.
 */
#include "people/abilities/small_abilities.hpp"

#include "inventory/inventory.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_pickup.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<PickupItem, Ability> pickup("PickupItem");
static const Register<SpeedChange, Ability> speed("SpeedChange", [](Fields<SpeedChange>& it) { it.field("m_SpeedChangeMultiplier", &SpeedChange::m_SpeedChangeMultiplier); });
static const Register<HeightChange, Ability> height("HeightChange", [](Fields<HeightChange>& it) {
    it.field("m_ColliderHeightAdjustment", &HeightChange::m_ColliderHeightAdjustment);
});

// ---- Picking up ----

static Ref<ItemPickup> pickupNear(const Object& body) {
    constexpr float reach = 1;
    std::array<Ref<Collider>, 16> found;
    // The ball's centre is half a metre ahead and half a metre up, so with radius 1 it reaches 1.5
    // metres forward and 0.5 back. It yields at most 16 colliders, and the first with an
    // ItemPickup is taken, not the nearest.
    int count = Physics::overlap(body.position() + body.forward() * 0.5f + Up * 0.5f, reach, found, QueryLayers, Triggers::Count, const_cast<Object*>(&body));
    for (int i = 0; i < count; i++)
        if (auto pickup = found[static_cast<size_t>(i)]->object()->inParents<ItemPickup>()) return pickup;
    return nullptr;
}

bool PickupItem::CanStartAbility() { return mInventory && pickupNear(*object()); }

void PickupItem::AbilityStarted() {
    endsAt_ = Time::now() + 1.2;
    Ability::AbilityStarted();
    if (auto pickup = pickupNear(*object())) pickup->PickUpItems(mInventory);
}

bool PickupItem::CanStopAbility() { return Time::now() > endsAt_; }

std::string PickupItem::GetDestinationState(int layer) { return layer == AnimatorMonitor::BaseLayerIndex ? "Move.PickUp" : ""; }

// ---- Faster ----

void SpeedChange::AbilityStarted() {
    m_Controller->m_RootMotionSpeedMultiplier *= m_SpeedChangeMultiplier;
    Ability::AbilityStarted();
}

void SpeedChange::AbilityStopped() {
    // Dividing leaves other factors that came or went meanwhile intact, provided
    // m_SpeedChangeMultiplier is not zero and has not changed since the start.
    m_Controller->m_RootMotionSpeedMultiplier /= m_SpeedChangeMultiplier;
    Ability::AbilityStopped();
}

// ---- Lower ----

/// A lintel before the head, and room below it.
bool HeightChange::LowAhead() const {
    constexpr float reach = 0.6f, through = 1.2f, knee = 0.5f;         // metres
    auto capsule = m_Controller->m_CapsuleCollider;
    Vec3 way = m_Controller->WantedWay();
    if (!capsule || !m_Controller->m_Grounded || dot(way, way) < 0.04f) return false;
    float size = object()->scale().y, radius = capsule->radius() * size * 0.9f, top = m_Controller->StandingHeight();
    auto  bars = [&](float height, float far) {
        return Physics::sphere(object()->position() + Up * height, radius, normalised(way), nullptr, far, QueryLayers, Triggers::Ignore, object());
    };
    // With a standing height of 1.6, scale 1 and a capsule radius of 0.3, the balls have radius
    // 0.27 and start at 1.33, 0.83 and 0.5. The first must hit within 0.6, the others must be free
    // for 1.2, so a plain wall does not pass for a lintel.
    return bars(top - radius, reach) && !bars(top + m_ColliderHeightAdjustment * size - radius, through) && !bars(knee * size, through);
}

bool HeightChange::CanStopAbility() {
    auto capsule = m_Controller->m_CapsuleCollider;
    if (!capsule) return true;
    if (m_StartType == AbilityStartType::Automatic && LowAhead()) return false;
    float size = object()->scale().y, radius = capsule->radius() * size * 0.9f, top = capsule->height() * size;
    // Feels upwards from the capsule's present top for as far as the crouch lowers it, 0.5 metres
    // at scale 1.
    return !Physics::sphere(object()->position() + Up * (top - radius), radius, Up, nullptr, -m_ColliderHeightAdjustment * size, QueryLayers, Triggers::Ignore, object());
}

std::string HeightChange::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::BaseLayerIndex) return {};
    return moving_ ? "Move.CrouchWalk" : "Move.Crouch";
}

bool HeightChange::Move() {
    if (bool moves = m_Controller->m_InputVector != Vec3{}; moves != moving_) {
        moving_ = moves;
        m_AnimatorMonitor->DetermineStates();
    }
    return true;
}
