/*
 * Picks the place where a body sits in a vehicle, by its height first and then by the kind that
 * its Sit ability names.
 */
#include "vehicles/car_sit_point.hpp"

#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"

static const Register<CarSitPoint> type("CarSitPoint", [](Fields<CarSitPoint>& it) {
    it.field("m_SitPosR", &CarSitPoint::m_SitPosR);
    it.field("m_SitPosR_Girl", &CarSitPoint::m_SitPosR_Girl);
    it.field("m_SitPosR_Child", &CarSitPoint::m_SitPosR_Child);
    it.field("m_SitPosR_CatButler", &CarSitPoint::m_SitPosR_CatButler);
});

Ref<Object> CarSitPoint::SeatFor(const Object& body) const {
    constexpr float reachesPedals = 1.3f;      // metres tall
    auto motor = body.get<RigidbodyCharacterController>();
    // Height goes before kind: a body of 1.2 m takes the child's place whatever its Sit says,
    // provided there is one.
    if (motor && m_SitPosR_Child && motor->StandingHeight() < reachesPedals) return m_SitPosR_Child;
    auto sit = body.get<Sit>();
    auto own = [&]() -> Ref<Object> {
        switch (sit ? sit->CharacterHeightType : CharacterHeightTypeID::None) {
        case CharacterHeightTypeID::Middle2: return m_SitPosR_Girl;
        case CharacterHeightTypeID::Small1: return m_SitPosR_Child;
        case CharacterHeightTypeID::CatButler: return m_SitPosR_CatButler;
        default: return {};
        }
    }();
    // A kind without a place of its own gets m_SitPosR, and failing that the vehicle itself, so
    // callers need no check.
    return own ? own : m_SitPosR ? m_SitPosR : Ref<Object>(object());
}
