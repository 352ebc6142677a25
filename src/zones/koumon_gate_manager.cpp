/*
 * Moves the two leaves of a gate towards what Open asks for. Watch sets Open twice a second from
 * the hour and from guests_, which the trigger callbacks fill and empty. onStep changes gone_, the
 * one distance both leaves share, and move derives their poses and the two end flags from it. The
 * closed poses must be read in onStart before the first move, since place counts from them.
 */
#include "zones/koumon_gate_manager.hpp"

#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"

static const Register<KoumonGateManager> type("KoumonGateManager", [](Fields<KoumonGateManager>& it) {
    it.field("DoorL", &KoumonGateManager::DoorL);
    it.field("DoorR", &KoumonGateManager::DoorR);
    it.field("openType", &KoumonGateManager::openType);
    it.field("moveXYZ", &KoumonGateManager::moveXYZ);
    it.field("SlideLimit", &KoumonGateManager::SlideLimit);
    it.field("RotateLimit", &KoumonGateManager::RotateLimit);
    it.field("Speed", &KoumonGateManager::Speed);
    it.handler("Watch", &KoumonGateManager::Watch);
});

void KoumonGateManager::onStart() {
    constexpr float often = 0.5f;
    if (DoorL) left_ = {DoorL->localPosition(), DoorL->localRotation()};
    if (DoorR) right_ = {DoorR->localPosition(), DoorR->localRotation()};
    Watch();
    // The sum is beyond either limit and is cut to the right one: 1 + 95 = 96 becomes 1 when
    // sliding, 95 when turning.
    if (Open) move(SlideLimit + RotateLimit);              // nobody sees it open when the game begins
    repeat("Watch", often, often);
}

void KoumonGateManager::Watch() {
    constexpr float morning = 6 * 3600, evening = 20 * 3600;
    // Whoever is destroyed or switched off inside is dropped here, so the gate does not stay open
    // for them.
    std::erase_if(guests_, [](auto& one) { return !one || !one->active(); });
    auto town = TownHours::here();
    // GameTime counts in seconds: 21600 opens the gate, 72000 no longer does. Without a town only
    // guests open it.
    Open = !guests_.empty() || (town && town->GameTime >= morning && town->GameTime < evening);
}

void KoumonGateManager::onTriggerEnter(const Contact& guest) {
    // Each contact adds an entry and each leave removes one, so a guest with two colliders counts
    // until both are out.
    if (guest.other && !guest.other->isTrigger() && guest.otherObject && (isSomebody(*guest.otherObject) || guest.otherObject->tag() == "Car")) guests_.push_back(guest.otherObject);
}

void KoumonGateManager::onTriggerLeave(const Contact& guest) {
    if (auto gone = std::ranges::find(guests_, guest.otherObject); gone != guests_.end()) guests_.erase(gone);
}

void KoumonGateManager::onStep() {
    if (Open ? isOpen : isClose) return;
    // At the default Speed a turning leaf makes 1.6 * 200 = 320 degrees a second, so 95 take about
    // 0.3 seconds.
    float pace = Speed * (openType == DoorOpenType::Slide ? 1 : 200);
    move((Open ? pace : -pace) * Time::step());
}

void KoumonGateManager::move(float by) {
    float whole = openType == DoorOpenType::Slide ? SlideLimit : RotateLimit;
    // The clamp yields the exact limits, so the two comparisons below are reliable. The right leaf
    // gets the negative way and moves opposite to the left.
    gone_ = std::clamp(gone_ + by, 0.f, whole);
    isOpen = gone_ == whole;
    isClose = gone_ == 0;
    place(DoorL, left_, gone_);
    place(DoorR, right_, -gone_);
}

void KoumonGateManager::place(const Ref<Object>& leaf, const Leaf& rest, float way) const {
    constexpr Vec3 axes[]{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    if (!leaf) return;
    Vec3 by = axes[static_cast<size_t>(moveXYZ)] * way;
    if (openType == DoorOpenType::Slide) leaf->setLocalPosition(rest.at + by);
    else leaf->setLocalRotation(rest.turn * Quat::angles(by));
}
