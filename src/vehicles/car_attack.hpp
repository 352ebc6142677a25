#pragma once
#include "combat/destructable.hpp"
#include "platform/sound.hpp"

#include <vector>

class Body;
class ChatEvent;
class Collider;
class IsRendered;
class VehicleController;

/// What a vehicle does to what it hits, who is blamed, and what is shouted about it. It stops before people and animals.
class CarAttack : public DestructableS {
public:
    uint32_t hitLayers = 0;                            ///< a mask; 0: people, enemies, vehicles and what one rides
    bool     ON = true;
    bool     AlwaysON = false;                         ///< hurts also slowly, and while nobody sees it
    bool     m_DestroyOnCollision = false;
    bool     DamageMaxON = true;
    float    DamageMax = 100;                          ///< of one hit
    ClipRef  m_DefaultImpactSound;                     ///< none: nobody says a word about it either
    Ref<Object>    m_Originator;                       ///< who drives; the vehicle itself if nobody does
    Ref<ChatEvent> Passenger_ChatEvent;
    bool     isPlayer = false;                         ///< the driver is the player

    void        AttackSwitch(bool armed, bool collidersOn);
    void        SetAttacker(Ref<Object> driver);
    Ref<Object> GetAttacker() const { return m_Originator; }
    void        PlaySound();
    void        ChatOFF();                             ///< the driver got out
    void        PassengerReaction();

    void onStart() override;
    void onCollisionEnter(const Contact& hit) override;
    void onCollisionStay(const Contact& hit) override { StopBefore(hit); }

private:
    void StopBefore(const Contact& hit);
    bool Counts(const Contact& hit) const;
    bool Stands() const;
    bool Harmless(float amount) const;
    void Startle(const Contact& hit) const;
    void MakeNoise(const Contact& hit);
    void Shout();
    Ref<VehicleController> carModel_;
    Ref<Body>              body_;
    Ref<IsRendered>        visibility_;
    std::vector<Ref<Collider>> hitColliders_;
    Ref<ChatEvent>         driverChat_;
    float  passengerOffset_ = NoOffset;                // of the bubble, while it is lowered
    double lastSound_ = -10;
    bool   isPoliceAICar_ = false;
    static constexpr float NoOffset = -100;
};
