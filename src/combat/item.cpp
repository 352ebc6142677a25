/*
 * Ties a held thing to its character and supplies the animation states for holding and using it.
 * onWake finds the character and its inventory, which the later methods rely on but can do
 * without. ShowUse stores the next motion in use_ and has the AnimatorMonitor determine its
 * states; GetState gives out that motion at High priority only while InUse is true.
 */
#include "combat/item.hpp"

#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "people/abilities/ability.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"

static const RegisterRecord<AnimatorItemStateData> state([](Fields<AnimatorItemStateData>& it) {
    it.field("m_Priority", &AnimatorItemStateData::m_Priority);
    it.field("m_Layer", &AnimatorItemStateData::m_Layer);
    it.field("m_Name", &AnimatorItemStateData::m_Name);
    it.field("m_Ability", &AnimatorItemStateData::m_Ability);
});
static const RegisterEnum<WeaponType> kinds({{"None", WeaponType::None}, {"Heal", WeaponType::Heal}, {"Barrier", WeaponType::Barrier}});
static const Register<Item> type("Item", [](Fields<Item>& it) {
    it.field("m_ItemType", &Item::m_ItemType);
    it.field("m_ItemName", &Item::m_ItemName);
    it.field("weaponType", &Item::weaponType);
    it.field("m_CanAim", &Item::m_CanAim);
    it.field("m_States", &Item::m_States);
    it.field("m_UseStates", &Item::m_UseStates);
});

void Item::onWake() {
    if (auto motor = object()->inParents<RigidbodyCharacterController>(true)) m_Character = motor->object();
    if (m_Character) m_Inventory = m_Character->get<Inventory>();
    if (m_ItemName.empty()) m_ItemName = name();
}

std::string Item::ItemName() const {
    // Only the second of a pair gets a joint name: "Axe" in the first hand makes "Knife" in the
    // other "Axe Knife". An item that fills both places keeps its plain name.
    auto held = m_Inventory ? m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr;
    bool partner = m_Inventory && held && held != this && m_Inventory->GetCurrentItem(Inventory::Kind::DualWield) == this;
    return partner ? held->m_ItemName + " " + m_ItemName : m_ItemName;
}

void Item::SetFistZoomONOFF() {
    if (IsFist() && m_Character) m_CanAim = m_Character->tag() != "Player";
}

const AnimatorItemStateData* Item::GetState(ItemAnimationPriority priority, int layer) const {
    if (priority == ItemAnimationPriority::High) {
        auto motor = m_Character ? m_Character->get<RigidbodyCharacterController>() : nullptr;
        // Fists take the base layer as well, but only while the character stands still, so that
        // walking legs keep their own motion.
        bool withLegs = layer == AnimatorMonitor::BaseLayerIndex && IsFist() && motor && !motor->m_Moving;
        return InUse() && (withLegs || layer == AnimatorMonitor::UpperLayerIndex) && !use_.m_Name.empty() ? &use_ : nullptr;
    }
    // The first match wins, so order in m_States matters among entries of equal priority and
    // layer.
    for (auto& one : m_States)
        if (one.m_Priority == priority && one.m_Layer == layer) return &one;
    return nullptr;
}

bool Item::ShowUse(const char* finale) {
    if (m_UseStates.empty()) return false;
    use_.m_Name = m_UseStates[useState_ % m_UseStates.size()];
    useState_ = (useState_ + 1) % m_UseStates.size();
    // The index has already moved on, so 0 means the round is complete: three states return false,
    // false, true. A single state never counts as last, and finale is then ignored.
    bool last = useState_ == 0 && m_UseStates.size() > 1;
    if (last && finale) use_.m_Name = finale;
    if (auto monitor = m_Character ? m_Character->get<AnimatorMonitor>() : nullptr) monitor->DetermineStates();
    return last;
}
