/*
 * Casts a shield and holds the item in use for a short time. TryUse finds or makes the shield,
 * refuses if that one is still up, and otherwise starts the motion, clears the space and raises
 * it. EndCast comes after the cast time and lets the animator choose again.
 */
#include "combat/magic_item.hpp"

#include "combat/barrier_script.hpp"
#include "music/sound_manager.hpp"
#include "people/body/animator_monitor.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<MagicItem, Item> type("MagicItem", [](Fields<MagicItem>& it) {
    it.field("BarrierObj", &MagicItem::BarrierObj);
    it.field("m_Reach", &MagicItem::m_Reach);
    it.handler("EndCast", &MagicItem::EndCast);
});

constexpr float CastTime = 0.8f;                       // seconds

/// The shield stands round its owner's feet, also while the hands hold something else.
void MagicItem::onWake() {
    // Must come first: it looks up m_Character, which the shield is then hung on.
    Item::onWake();
    if (!m_Character || !BarrierObj) return;
    BarrierObj->object()->setParent(m_Character, Object::Keep::Local);
    BarrierObj->object()->setLocalPose({}, {});
}

/// The owner's own, or one for what stands in front.
Ref<BarrierScript> MagicItem::Shield() const {
    if (m_Reach == 0) return BarrierObj;
    RayHit met;
    if (!Physics::ray(m_Character->position() + Up, m_Character->forward(), &met, m_Reach, QueryLayers, Triggers::Ignore, m_Character)) return {};
    // A shield above or below the thing hit is used again; only without one is BarrierObj copied,
    // so repeated casts do not pile shields up.
    if (auto part = met.object->inParents<BarrierScript>()) return part;
    if (auto has = met.object->inChildren<BarrierScript>()) return has;
    auto made = copy(BarrierObj->object(), met.object);
    made->setLocalPose({}, {});
    return made->get<BarrierScript>();
}

/// Whoever stands too close is pushed out before the ring closes.
static void makeRoom(const Ref<Object>& inside) {
    constexpr float wide = 1.5f, push = 7;
    std::array<Ref<Collider>, 16> near;
    int count = Physics::overlap(inside->position() + Up, wide, near, layerMask({"Player", "Enemy"}), Triggers::Ignore, inside);
    for (int i = 0; i < count; i++)
        if (auto body = near[static_cast<size_t>(i)]->body(); body && !body->isKinematic())
            body->push(normalised(flat(body->object()->position() - inside->position())) * push, Body::Push::VelocityChange);
}

bool MagicItem::TryUse() {
    if (!m_Character || !BarrierObj || InUse()) return false;
    auto shield = Shield();
    // Checked before lastCast_ is set, so a refused cast costs no time.
    if (!shield || shield->BarrierLife > 0) return false;
    // Set before ShowUse, because InUse reads it and GetState shows the motion only while InUse is
    // true.
    lastCast_ = Time::now();
    ShowUse();
    // The small extra puts EndCast at 0.82 s, after InUse has turned false at 0.8; any earlier and
    // the cast motion would still be chosen.
    later("EndCast", CastTime + 0.02f);
    // The parent is the one being shielded, and is left out of the push.
    makeRoom(shield->object()->parent());
    shield->BarrierStart();
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("cast (2)", shield->object()->position());
    return true;
}

bool MagicItem::InUse() const { return Time::now() - lastCast_ < CastTime; }

void MagicItem::EndCast() {
    if (auto monitor = m_Character ? m_Character->get<AnimatorMonitor>() : nullptr) monitor->DetermineStates();
}
