#pragma once
#include "platform/component.hpp"

#include <string>

/// A kind of weapon or ammunition; its object's name tells which.
class HeldItemType : public Component {
public:
    int m_ID = 0;
};

/// All kinds of weapons, and their harmless twins of the funny mode.
class WeaponManager : public Component {
public:
    static inline Ref<WeaponManager> Instance;

    Ref<HeldItemType> Pistol, Shotgun, AssaultRifle, SniperRifle, RocketLauncher, BeamLauncher, Katana, SlingShot;
    Ref<HeldItemType> PistolBullet, ShotgunBullet, AssaultRifleBullet, SniperRifleBullet, RocketLauncherBullet, BeamLauncherBullet;

    Ref<HeldItemType> Named(const std::string& name) const;            ///< none if there is no such kind
    Ref<HeldItemType> WithId(int id) const;
    void ChangeFunnyModeWeapon(bool funny, Ref<Object> character);     ///< none: all who are armed
    void ApplyFunnyModeAtStart();

    void onWake() override { Instance = this; }
    void onStart() override { later("ApplyFunnyModeAtStart", 0.2f); }
};
