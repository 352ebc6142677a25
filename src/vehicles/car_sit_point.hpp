#pragma once
#include "platform/component.hpp"

/// Where the driver of a car, motorbike or helicopter sits: places on the cushion.
class CarSitPoint : public Component {
public:
    /// m_SitPosR is also for those for whom none is meant.
    Ref<Object> m_SitPosR, m_SitPosR_Girl, m_SitPosR_Child, m_SitPosR_CatButler;

    Ref<Object> SeatFor(const Object& body) const;
};
