/*
 * Switches weapons between their normal and funny looks and sounds, and can undo it. makeFunny
 * stores the old values in a FunnyModeWeapon on the weapon itself, and makeSerious writes them
 * back and removes it. The presence of that component is the only sign that a weapon is funny, so
 * both can be called repeatedly.
 */
#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "effects/particle_manager.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"

// The funny mode: fists wind up like a propeller, toys sound like rays, and rockets burst like popcorn.

/// On a weapon that is funny now: how it was before.
class FunnyModeWeapon : public Component {
public:
    std::vector<std::string> UseStates;
    std::vector<ClipRef>     Sound;
    Ref<Object>              Projectile;
};

static const Register<FunnyModeWeapon> type("FunnyModeWeapon", [](Fields<FunnyModeWeapon>& it) {
    it.field("UseStates", &FunnyModeWeapon::UseStates);
    it.field("Sound", &FunnyModeWeapon::Sound);
    it.field("Projectile", &FunnyModeWeapon::Projectile);
});

static std::vector<ClipRef> one(const char* sound) { return {Clip::find(sound)}; }

static void makeFunny(Item& weapon) {
    // A second pass would store the funny values as the old ones, and the real ones would be lost.
    if (weapon.object()->get<FunnyModeWeapon>()) return;
    auto before = weapon.object()->add<FunnyModeWeapon>();
    before->UseStates = weapon.m_UseStates;
    if (auto* strikes = componentAs<MeleeWeapon>(&weapon)) {
        before->Sound = std::exchange(strikes->m_AttackSound, one("Sound_Res/quick transitionsPoka"));
        // Only fists get the new use state, but the states are saved for every weapon, so the way
        // back needs no such distinction.
        if (weapon.IsFist()) weapon.m_UseStates = {"hone01"};
    } else if (auto* shoots = componentAs<ShootableWeapon>(&weapon)) {
        before->Sound = std::exchange(shoots->m_FireSound, one("Sound_Res/Laser_short_V1_6_S"));
        // Saved for any shooting weapon, even if only the rocket launcher gets another projectile,
        // because makeSerious restores it without asking.
        before->Projectile = shoots->m_Projectile;
        if (weapon.m_ItemName == "RocketLauncher") shoots->m_Projectile = Resources::object("Held/RocketFunny");
    }
}

static void makeSerious(Item& weapon) {
    auto before = weapon.object()->get<FunnyModeWeapon>();
    if (!before) return;
    weapon.m_UseStates = before->UseStates;
    if (auto* strikes = componentAs<MeleeWeapon>(&weapon)) strikes->m_AttackSound = before->Sound;
    if (auto* shoots = componentAs<ShootableWeapon>(&weapon)) {
        shoots->m_FireSound = before->Sound;
        shoots->m_Projectile = before->Projectile;
    }
    // It has to go at once: if it lingered, a makeFunny right afterwards would take the weapon for
    // funny and skip it.
    before->destroyNow();
}

void WeaponManager::ChangeFunnyModeWeapon(bool funny, Ref<Object> character) {
    if (auto effects = ParticleManager::Instance) effects->ResetAttackSparkPool();
    // Without a character, the change covers the items of the whole world.
    for (auto& weapon : character ? character->allInChildren<Item>(true) : World::all<Item>(true)) funny ? makeFunny(*weapon) : makeSerious(*weapon);
}

void WeaponManager::ApplyFunnyModeAtStart() {
    if (auto settings = SettingManager::Instance; settings && settings->FunnyMode) ChangeFunnyModeWeapon(true, {});
}
