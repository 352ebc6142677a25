/*
 * Holds the places from which a mount is climbed and where riders of different heights sit, and
 * whether somebody rides it.
 */
#pragma once
#include "people/abilities/character_height_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// A character that another one can ride on.
class RideableObject : public Component {
public:
    Ref<Object> m_RightMount, m_LeftMount, m_MountParent, SitPosition, PositionBig1, PositionBig2, PositionMiddle1, PositionMiddle2,
        PositionMiddle3, PositionSmall1, PositionSmall2, PositionCatButler;
    // The side is set by GetClosestMount; isRiding is set by the rider from the walk up until the
    // end.
    bool m_UseRightMount = false, isRiding = false;

    void PlayerInput(bool allow);
    Ref<Object> GetClosestMount(Vec3 position);                        ///< on its nearer side
    Ref<Object> GetSitPosition(CharacterHeightTypeID height) const;

    void onDestroy() override;
};
