#pragma once
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "tests/platform/animated_body.hpp"

/// Steers a motor, as a finger would.
struct Steering : Component {
    Vec2 push;
    Quat look;
    void onPhysicsStep() override { object()->get<RigidbodyCharacterController>()->Move(push.x, push.y, look); }
};

/// A pupil with bones, clips and a motor, who goes where a test pushes.
struct Walker {
    Ref<Object> body = makeObject("Girl");
    Ref<RigidbodyCharacterController> motor;

    template<class... More> static Walker with(Vec3 at = {}) { return Walker(at, [](Object& body) { (body.add<More>(), ...); }); }

    explicit Walker(Vec3 at = {}, void (*more)(Object& body) = nullptr) {
        body->setActive(false);
        body->setPosition(at);
        body->setLayer("Player");
        makeBody(body);
        auto capsule = body->add<CapsuleCollider>();
        capsule->setRadius(0.24f);
        capsule->setHeight(1.56f);
        capsule->setCenter({0, 0.78f, 0});
        body->add<Body>()->setMass(50);
        body->get<Body>()->setFreeze(Body::Rotation);
        body->add<AnimatorMonitor>();
        body->add<Jump>()->m_StopType = AbilityStopType::Automatic;
        body->get<Jump>()->m_StartType = AbilityStartType::Manual;
        body->add<Fall>()->m_StopType = AbilityStopType::Automatic;
        body->add<GenericAnime>()->m_StartType = AbilityStartType::Manual;
        if (more) more(*body);
        motor = body->add<RigidbodyCharacterController>();
        motor->m_MovementType = MovementType::Adventure;
        motor->m_RotationSpeed = 8;
        body->add<Steering>();
        body->setActive(true);
    }

    void  push(float x, float z) { body->get<Steering>()->push = {x, z}; }
    Vec3  at() const { return body->position(); }
    float speed() const { return length(flat(body->get<Body>()->velocity())); }
};

inline Ref<Object> block(Vec3 at, Vec3 size, Vec3 angles = {}) {
    auto made = makeObject("Block");
    made->setPosition(at);
    made->setAngles(angles);
    made->add<BoxCollider>()->setSize(size);
    return made;
}
