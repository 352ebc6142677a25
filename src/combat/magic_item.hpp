#pragma once
#include "combat/item.hpp"

class BarrierScript;

/// A spell. It raises a shield round whoever casts it, or round whatever it hits.
class MagicItem : public Item {
public:
    Ref<BarrierScript> BarrierObj;
    float m_Reach = 0;                                 ///< metres; 0: it is for its owner

    bool TryUse() override;
    bool InUse() const override;
    void EndCast();

    void onWake() override;

private:
    Ref<BarrierScript> Shield() const;
    double lastCast_ = -1e9;
};
