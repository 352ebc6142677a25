#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Brings something back after its end.
class Respawner : public Component {
public:
    float m_RespawnTime = 0;                           ///< seconds; 0 waits until somebody asks
    Vec3  m_StartPosition;
    Quat  m_StartRotation;

    virtual void Spawn();
    void OnDeath();

    void onWake() override;
};

/// Puts somebody back on their feet after a knock-out.
class CharacterRespawner : public Respawner {
public:
    void Spawn() override;                             ///< at the spawn place nearest to where it fell
    void SpawnLocal(Vec3 position, Quat rotation);
    void SpawnThere();
    void SpawnStartPosition();
    void HealthStart();

private:
    void RagdollOFFInvoke();
    friend struct RespawnerRegistration;
};

/// A place where people come back.
class SpawnPoint : public Component {};
