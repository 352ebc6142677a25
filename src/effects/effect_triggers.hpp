#pragma once
#include "effects/particle_kind.hpp"
#include "platform/component.hpp"

#include <memory>

class Particles;
class Playing;

// Places where effects begin: by themselves, or when the player comes.

/// Something burns or smokes here.
class FirePos : public Component {
public:
    bool         AutoMake = true, Smoke = false;
    ParticleKind Kind = ParticleKind::Fire;

    void Make();

    void onStart() override;
};

/// Something hot steams here.
class YugePos : public Component {
public:
    bool AutoMake = true;
    bool YugeFuro = false;                             ///< like a bath instead of a cup
    bool YugeShort = false;                            ///< only a little

    void onStart() override;
};

/// Plays or stops the effect on its own object as the player comes.
class ParticleONOFFTrigger : public Component {
public:
    bool ON = true;                                    ///< what coming does; leaving does the opposite
    bool Exit = false;                                 ///< leaving counts too

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// A fountain and the like: it rests while the player stands in it.
class ParticleStopTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// A shower: who steps under it gets wet and washes.
class ParticleParentSetStartTrigger : public Component {
public:
    Ref<Object>  ParticleObj;                          ///< its water; none until the first guest
    ParticleKind pType = ParticleKind::Shower;
    bool         MakeForce = false;                    ///< it has water of its own, else all showers share some

    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
    void onDestroy() override;

private:
    std::shared_ptr<Playing> washes_;                  // the guest
};

/// Water that splashes when somebody or something drops into it.
class WaterSurface : public Component {
public:
    void onTriggerEnter(const Contact& falling) override;
};

enum class FollowTargetType { Camera, Player };

/// Stays over the camera or the player.
class FollowTarget : public Component {
public:
    FollowTargetType mTargetType = FollowTargetType::Camera;

    void FollowStep();

    void onStart() override { FollowStep(); }
};

/// Takes the line round a thing away after a while, and itself.
class DeleteHighlightEffect : public Component {
public:
    float DelayTime = 1.5f;

    void RemoveHighlight();

    void onStart() override { later("RemoveHighlight", DelayTime); }
};
