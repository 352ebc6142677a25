#pragma once
#include "people/abilities/ability.hpp"

#include <optional>

class BikeControl;
class Collider;
class HelicopterController;
class RideableObject;
class VehicleBaseController;
class VehicleController;

/// What all ways of riding and driving have in common: the body hands its controls over and gets them back on free ground.
class RidingAbility : public Ability {
public:
    bool        m_CanStartAbility = true;

    void AllowAbilityStart() { m_CanStartAbility = true; }
    bool CanStartAbility() override { return m_CanStartAbility; }
    bool Move() override { return false; }
    bool CanHaveItemEquipped() const override { return false; }

    void onDisable() override;
    /// On nothing, nor just off something: one touch never leads from one onto the next.
    static bool OnFoot(const Object& body);
    /// Whoever is on it when it is destroyed outlives it.
    static void LetEverybodyOff(Object& vehicle);

protected:
    virtual bool Inside() const { return false; }      ///< of a cabin, where no wind moves the hair
    void WalkUpTo(const Object& vehicle, std::function<void()> then);          ///< the last steps
    /// Sits down there, hands empty, with nothing about it that bumps into anything.
    void GetOn(Ref<Object> vehicle, Ref<Object> seat);
    /// Stands up where there is room beside the vehicle, upright and with all as it was; friends get off too.
    void GetOff(std::optional<Vec3> where = {});
    static void LetFriendsOff(Object& vehicle);        ///< each by the own door
    void SeeFromBehind(Ref<Object> vehicle, bool on);  ///< with its speed and pedals on the screen
    static void TakeSpotLight(Object& vehicle, bool on);
    void TakeTurret(const Object& vehicle, bool on);   ///< it obeys the player's button, who is blamed for its hits
    /// Giants and those whom magic has made tiny do not fit.
    bool FitsOn(const Ref<Object>& vehicle) const;

private:
    void LetFriendsRideAlong(bool on);
    Ref<Object> vehicle_;
    std::vector<Ref<Collider>> colliders_;             // that were on
    bool feet_ = false;                                // felt for the ground
};

/// Rides on another character: a horse.
class Ride : public RidingAbility {
public:
    enum Phase { None, Mount, Rides, Dismount };
    int                 m_RideID = None;
    Ref<RideableObject> m_RideableObject, m_RideableEventObject;       ///< the second one was given to it

    void ResetRideID();                                ///< the next stop is at once, without a dismount
    void SetRideableObject(Ref<RideableObject> mount);

    std::string Prompt() const override { return m_Active ? "Action:Get off" : "Action:Ride"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& horse) override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    bool        ShouldProceedWithStop() override;
    void        AbilityStopped() override;
    bool        Move() override;
    std::string GetDestinationState(int layer) override;

    void OnAnimatorMounted();
    void OnAnimatorDismounted();
    void onStep() override;

private:
    Ref<RideableObject> HorseBeside() const;
    void HorseListens(bool on);
    void Climb(int phase);
    void LetGo();
    float phase_ = 0, ground_ = 0;                     // seconds; the height from which it climbs
};

/// Drives a car: the one in whose reach it stands.
class DriveOmbraVehicle : public RidingAbility {
public:
    Ref<VehicleController> m_VehicleController;

    std::string Prompt() const override { return m_Active ? "Action:Get out" : "Action:Get in"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& vehicle) override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    bool        ShouldProceedWithStop() override;      ///< nobody steps out of a car that goes: it brakes first
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;

    void onPhysicsStep() override;
    void onTriggerEnter(const Contact& zone) override;
    void onTriggerLeave(const Contact& zone) override;

private:
    bool Inside() const override { return true; }
    void TakeWheel(bool on);
    void TakeCamera(bool on);
    float brakes_ = 0;                                 // seconds since it wanted to get out
};

/// Drives a motorbike: the one in whose reach it stands.
class RideBike : public RidingAbility {
public:
    Ref<BikeControl> m_BikeController;

    std::string Prompt() const override { return m_Active ? "Action:Get off" : "Action:Ride"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& vehicle) override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    bool        ShouldProceedWithStop() override;      ///< it stops first
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;

    void onPhysicsStep() override;
    void onTriggerEnter(const Contact& zone) override;
    void onTriggerLeave(const Contact& zone) override;

private:
    void TakeHandlebar(bool on);
    float brakes_ = 0;                                 // seconds since it wanted to get off
};

/// Flies a helicopter, which the action button gives it.
class RideHeli : public RidingAbility {
public:
    Ref<HelicopterController> m_HeliController;

    std::string Prompt() const override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    bool        ShouldProceedWithStop() override;      ///< nobody steps out of the sky: it lands first
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    void        ActionStopEnableInvoke();

    void onPhysicsStep() override;

private:
    bool  Inside() const override { return true; }
    void  Board();
    void  MakeReady();
    void  TakeCockpit(bool on);
    float waited_ = 0;                                 // seconds since it wanted to get out
};

/// Rides or plays on any prop: segway, bicycle, drums.
class SegwayRide : public RidingAbility {
public:
    bool                       m_CanStopAbility = true;
    Ref<VehicleBaseController> m_VehicleBaseController;

    void ChangeAnimeState(bool next);                  ///< the next of the prop's poses, or the same again
    void ThrowOff();                                   ///< up and onto the ground; small children only get off
    static void SetBellButton();                       ///< for whoever is on a bicycle that has one
    void StopAllowInvoke() { m_CanStopAbility = true; }

    std::string Prompt() const override;
    bool        CanStartAbility() override;
    bool        CanStopAbility() override { return m_CanStopAbility; }
    bool        CanHaveItemEquipped() const override { return false; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override;

private:
    void TakeIt();
    void PlayerRides(bool on);
    void FriendsComeAlong(bool on);
    void PassThrough(bool on);
    void HoldOn(bool on);
    void MoveLegs();
    void LayDownLoad();
    Ref<VehicleBaseController> on_;                    // the prop that it is on
    Vec3                       place_;                 // on it
    float                      invites_ = 0;           // seconds until it looks for friends who have caught up
    bool                       feet_ = false;          // felt for the ground
};
