/*
 * Applies a set of trial switches once when a scene starts, and hides objects meant for
 * development. onStart acts on the town, its player and the clock through their shared instances;
 * a switch that is off leaves its part as it was. arm equips one body at a time.
 */
#include "start/debug_settings.hpp"

#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

static const Register<DebugSettings> settings("DebugSettings", [](Fields<DebugSettings>& it) {
    it.field("HideBoys", &DebugSettings::HideBoys);
    it.field("HideGirls", &DebugSettings::HideGirls);
    it.field("HideTeachers", &DebugSettings::HideTeachers);
    it.field("AllFriend", &DebugSettings::AllFriend);
    it.field("AllFriendObj", &DebugSettings::AllFriendObj);
    it.field("MoveToThisTrmPosition", &DebugSettings::MoveToThisTrmPosition);
    it.field("Night", &DebugSettings::Night);
    it.field("HasWeapon", &DebugSettings::HasWeapon);
});
static const Register<DebugDVisible>     visible("DebugDVisible");
static const Register<DebugDisableCheck> check("DebugDisableCheck");

namespace {
// Counted in seconds from midnight: 72 000 / 3600 = 20.
constexpr float Evening = 72'000;              // 20:00
constexpr int   Rockets = 500;

void arm(const Ref<Object>& body) {
    auto inventory = body ? body->get<Inventory>() : nullptr;
    auto types = WeaponManager::Instance;
    // Both item types have to be there before either is handed out, so nobody gets a launcher
    // without its rockets.
    if (!inventory || !types || !types->RocketLauncher || !types->RocketLauncherBullet) return;
    inventory->PickupItem(types->RocketLauncher->m_ID, 1, false, true);
    inventory->PickupItem(types->RocketLauncherBullet->m_ID, Rockets, false, true);
}
}

void DebugSettings::onStart() {
    auto& town = TownPlaces::now();
    if (HideBoys) town.CharaOff_Boys(false);
    if (HideGirls) town.CharaOff_Girls(false);
    if (HideTeachers) town.CharaOff_Teachers(false);
    if (AllFriend && AllFriendObj) AllFriendObj->setActive(true);
    if (MoveToThisTrmPosition && TownPlayer::now().m_Character) TownPlayer::now().m_Character->setPosition(object()->position());
    if (Night) TownHours::now().GameTime = Evening;
    // An empty place among the bodies does no harm, as arm passes over it.
    if (HasWeapon)
        for (auto& body : TownPlayer::now().ChangeCharacter) arm(body);
}

void DebugDVisible::onStep() {
    // Asked at each step, so the object also goes when the switch is turned off later; nothing
    // here brings it back.
    if (!SoundManager::LogON) object()->setActive(false);
}
