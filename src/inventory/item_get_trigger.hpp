#pragma once
#include "inventory/item_type.hpp"
#include "inventory/trophy_id.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"

/// Something lying about that a touch or the action button picks up.
class ItemGetTrigger : public Component {
public:
    bool      ON = true;
    ItemType  type = ItemType::None;
    int       amount = 0;                              ///< yen, for money
    bool      TagPlayer = true;
    bool      Indicator = false;                       ///< only the action button takes it
    ::TrophyID TrophyID = ::TrophyID::None;
    bool      isEquipTrm = false;
    Bone      bodyBones = Bone::RightHand;                 ///< where a bag is worn

    static void OfferBag(Object& bag);                 ///< it was put down, and can be taken again

    void onStart() override;
    void onTriggerEnter(const Contact& touch) override;
    void onTriggerLeave(const Contact& touch) override;

private:
    bool heeds(const Contact& touch) const;
    bool wear(Object& body);
    void take(Object& body);
};
