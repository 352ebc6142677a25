#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Ability;
class HeldItemType;
class Inventory;

/// A state that an item wants on a layer, perhaps only beside one ability.
struct AnimatorItemStateData {
    int          m_Layer = 0;
    std::string  m_Name;
    Ref<Ability> m_Ability;
};

/// Something held in the hand.
class Item : public Component {
public:
    enum class ItemAnimationPriority { Low, Medium, High };
    struct AnimationSet { std::vector<AnimatorItemStateData> Low, Medium, High; };

    Ref<HeldItemType> m_ItemType;
    std::string    m_ItemName;
    Ref<Object>    m_Character;
    Ref<Inventory> m_Inventory;
    bool           m_CanAim = true;
    AnimationSet   m_AimStates, m_UseStates, m_IdleStates;

    std::string ItemName() const;
    void SetFistZoomONOFF();                           ///< fists aim only for those who are not the player
    virtual bool TryUse();                             ///< strikes or shoots
    virtual void EndUse() {}
    virtual bool InUse() const { return false; }
    const AnimatorItemStateData* GetState(ItemAnimationPriority priority, int layer) const;
};
