#pragma once
#include "platform/component.hpp"

class Body;

/// A plain mover for animals and props: walks, turns, hops, and quivers like jelly when it is hit.
class CharaMove : public Component {
public:
    bool  WalkForward = false, AutoJump = false, JellyAnime = false, ParticleZZZ = false, ParticleFun = false;
    bool  JumpOffDistance = false;                     ///< rests while the player is far away
    bool  DistantDestroy = false;                      ///< and is gone then
    float WalkSpeed = 5, Rotate = 0, JumpInterval = 1, JumpForce = 100, StartVelocity = 3;

    void onWake() override;
    void onStart() override;
    void onStep() override;
    void onCollisionEnter(const Contact& bump) override;

private:
    void lookForPlayer();
    void quiver();
    Ref<Body> body_;
    float     jumpTimer_ = 0, height_ = 1;
    int       jellyStep_ = -1;                         // -1 while it is firm
    bool      near_ = true;
};
