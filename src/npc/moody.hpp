#pragma once
#include "npc/bearer.hpp"

/// What somebody's face, and the air above the head, tell of feelings for the player.
class Moody : public Bearer {
public:
    Ref<Object> FunParticle, AngerParticle, HeartParticle;

    void CheckMoodParticle();
    void LikeUpInstantInvoke();
    void MakeBlush(bool force);
    void MakeShadowFace();
    void MakeSweat();
    void MakeTears();
    void MakeTongue();
    void RemoveBlushFace();
    void RemoveShadowFace();
    void RemoveSweat();
    void RemoveTears();
    void RemoveTongue();

protected:
    void DestroyMoodParticles();
};
