/*
 * Finds a kind of weapon or ammunition by its name or its number. One table links each name to a
 * member of WeaponManager, and both the registration and the two searches go through it.
 */
#include "combat/weapon_manager.hpp"

#include "platform/object.hpp"

using Kinds = WeaponManager;

static const Register<HeldItemType> kind("HeldItemType", [](Fields<HeldItemType>& it) { it.field("m_ID", &HeldItemType::m_ID); });

struct Known {
    const char* name;
    Ref<HeldItemType> Kinds::*kind;
};
// A new kind needs a member in the class and a line here; without the line it is neither
// registered as a field nor found by Named or WithId.
static const Known all[]{
    {"Pistol", &Kinds::Pistol},                         {"Shotgun", &Kinds::Shotgun},
    {"AssaultRifle", &Kinds::AssaultRifle},             {"SniperRifle", &Kinds::SniperRifle},
    {"RocketLauncher", &Kinds::RocketLauncher},         {"BeamLauncher", &Kinds::BeamLauncher},
    {"Katana", &Kinds::Katana},                         {"SlingShot", &Kinds::SlingShot},
    {"PistolBullet", &Kinds::PistolBullet},             {"ShotgunBullet", &Kinds::ShotgunBullet},
    {"AssaultRifleBullet", &Kinds::AssaultRifleBullet}, {"SniperRifleBullet", &Kinds::SniperRifleBullet},
    {"RocketLauncherBullet", &Kinds::RocketLauncherBullet}, {"BeamLauncherBullet", &Kinds::BeamLauncherBullet}};

static const Register<WeaponManager> type("WeaponManager", [](Fields<WeaponManager>& it) {
    for (auto& one : all) it.field(one.name, one.kind);
    it.handler("ApplyFunnyModeAtStart", &WeaponManager::ApplyFunnyModeAtStart);
});

Ref<HeldItemType> WeaponManager::Named(const std::string& name) const {
    // The name must match exactly, capitals included. A known name whose field was left empty
    // gives null, just like an unknown one.
    for (auto& one : all)
        if (name == one.name) return this->*one.kind;
    return {};
}

Ref<HeldItemType> WeaponManager::WithId(int id) const {
    // Empty fields are passed over. If two kinds share a number, the one earlier in the table is
    // returned.
    for (auto& one : all)
        if (auto kind = this->*one.kind; kind && kind->m_ID == id) return kind;
    return {};
}
