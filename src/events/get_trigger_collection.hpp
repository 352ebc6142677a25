/*
 * Declares a pick-up that can be touched as a trigger or as a solid body, with the same result.
 */
#pragma once
#include "effects/particle_kind.hpp"
#include "platform/component.hpp"

enum class CollectionKind { Scrub, Kinkai };

/// Something that a mission wants collected: a touch is enough.
class GetTriggerCollection : public Component {
public:
    CollectionKind gtype = CollectionKind::Scrub;
    bool           DoDestroy = true, MakeParticleOnDestroy = true;
    ParticleKind   ptype = ParticleKind::Charm;

    void onTriggerEnter(const Contact& guest) override { take(guest); }
    void onCollisionEnter(const Contact& guest) override { take(guest); }

private:
    void take(const Contact& guest);
    // Goes from false to true once, at the first touch by the player.
    bool taken_ = false;
};
