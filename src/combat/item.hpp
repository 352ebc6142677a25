#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Ability;
class HeldItemType;
class Inventory;

enum class ItemAnimationPriority { Low, Medium, High };

/// A state that an item wants on a layer, perhaps only beside one ability.
struct AnimatorItemStateData {
    ItemAnimationPriority m_Priority = ItemAnimationPriority::Low;
    int                   m_Layer = 0;
    std::string           m_Name;
    Ref<Ability>          m_Ability;
};

/// What it does beside harm.
enum class WeaponType { None, Heal, Barrier };

/// Something held in the hand.
class Item : public Component {
public:
    using ItemAnimationPriority = ::ItemAnimationPriority;

    Ref<HeldItemType> m_ItemType;
    std::string    m_ItemName;
    WeaponType     weaponType = WeaponType::None;
    Ref<Object>    m_Character;
    Ref<Inventory> m_Inventory;
    bool           m_CanAim = true;
    std::vector<AnimatorItemStateData> m_States;       ///< how the body holds it
    std::vector<std::string>           m_UseStates;    ///< how it strikes or shoots, taken in turn

    std::string ItemName() const;
    void SetFistZoomONOFF();                           ///< fists aim only for those who are not the player
    bool IsFist() const { return m_ItemName.find("Fist") != std::string::npos; }

    virtual bool TryUse() { return false; }            ///< strikes or shoots, if it can now
    virtual void EndUse() {}
    virtual bool InUse() const { return false; }
    virtual const AnimatorItemStateData* GetState(ItemAnimationPriority priority, int layer) const;

    void onWake() override;

protected:
    /// The next way of using it; true if it was the last of several, which another motion can take the place of.
    bool ShowUse(const char* finale = nullptr);

private:
    size_t                useState_ = 0;
    AnimatorItemStateData use_;
};
