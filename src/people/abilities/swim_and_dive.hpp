#pragma once
#include "people/abilities/ability.hpp"

#include <optional>

class Collider;

/// In water, with empty hands and no ground under the feet.
class Afloat : public Ability {
public:
    bool CanHaveItemEquipped() const override { return false; }
    bool CheckGround() override { return false; }
    bool CheckForExternalForces(float, float) override { return false; }             ///< the water is calm
};

/// At its surface.
class Swim : public Afloat {
public:
    float m_SwimDepth = 1;                             ///< of the feet under the surface, from which on it swims

    bool  InWater() const;
    float Surface() const;                             ///< its height in the world
    float Bottom() const;
    float standing() const { return standing_; }       ///< the body's height

    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        UpdateMovement() override;

    void onTriggerEnter(const Contact& water) override;

private:
    float Depth() const;
    void  LieFlat(bool on);
    void  OfferDive();
    bool  FindEdge(Vec3 way, Vec3& top) const;
    void  EndClimb();
    Routine ClimbOut(Vec3 top);
    RoutineHandle climb_;
    bool          climbs_ = false;
    float standing_ = 1.56f;
    Ref<Collider> water_;
    bool          moving_ = false;
};

/// Under water.
class Dive : public Afloat {
public:
    static constexpr float LevelView = 28;             ///< degrees by which the camera looks down on who dives straight ahead

    float m_MinDiveDepth = 1.5f;                       ///< of the water
    float m_ColliderHeightAdjustment = 0;

    bool        CanStartAbility() override;
    bool        CanStopAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    float       GetColliderHeightAdjustment() const override { return m_ColliderHeightAdjustment; }
    bool        UpdateMovement() override;

private:
    void SeeThroughWater(bool on);

    struct Air {
        Colour colour;
        float  from, to, most;
    };
    std::optional<Air> air_;                           // as it was above, while one looks through water
    double             startedAt_ = 0;
};
