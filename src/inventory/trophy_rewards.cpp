// What a trophy brings: money, strength, or a way that was closed.
#include "inventory/trophy_manager.hpp"

#include "combat/weapon_manager.hpp"
#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "events/school_events.hpp"
#include "inventory/inventory.hpp"
#include "music/sound_manager.hpp"
#include "people/character_status.hpp"
#include "people/status_manager.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "ui/canvas_game_setting_manager.hpp"
#include "zones/switch_select_trigger.hpp"

#include <limits>

constexpr float SlowMotion = 0.05f, StepAtFullSpeed = 0.02f;

// Things that a scene does not have are passed over.
static void show(const Ref<Object>& thing) {
    if (thing) thing->setActive(true);
}

// The prize goes to whoever is being played at that moment; with nobody there, nothing is paid.
// Money takes the amount as a whole number, the strengths take it as a float.
static void pay(const Trophy& trophy) {
    auto town = TownPlayer::here();
    auto player = town ? town->m_CharacterStatus : Ref<CharacterStatus>();
    if (!player) return;
    auto gain = static_cast<float>(trophy.Amount);
    switch (trophy.Gives) {
    case Prize::Money: return TownMessages::now().MoneyAddPay(trophy.Amount, true, town->m_Character);
    case Prize::Arms: return player->AddArmStrength(gain, true);
    case Prize::Legs: return player->AddLegStrength(gain, true);
    case Prize::Wits: return player->AddIntelligence(gain, true);
    case Prize::None: return;
    }
}

// Opens two ways in: the trigger at the door and the warp in the settings menu. Either of them, or
// the message, may be missing without stopping the others.
static void openHideout(const TrophyManager& trophies) {
    show(trophies.BotangumiEnterTrigger);
    if (auto town = TownMessages::here()) town->MessageAdd(Localize::FindEvent("牡丹組の中に入れるようになった！"), 3);
    if (auto menu = CanvasGameSettingManager::Instance) show(menu->BotangumiInsideWarp);
}

// Only switches things on, so MissionClear can start it again whenever ZeimusyoBoss is reported.
static void openHiddenFloor() {
    auto office = EventObjManager::Instance;
    if (!office) return;
    if (office->ZeimuKakusiSwitchTrigger) office->ZeimuKakusiSwitchTrigger->setEnabled(true);
    show(office->ZeimuKakusiLight);
}

// ---- A weapon for everybody who can be played ----

static void slowDown() {
    constexpr float lasts = 2;                         // real seconds
    float usualStep = Time::physicsStep();
    Time::setScale(SlowMotion);
    // The step shrinks with the time: 0.05 * 0.02 is 0.001 game seconds, which still makes 50
    // steps in a real second. With the usual step there would be only 2.5, and movement would
    // jerk.
    Time::setPhysicsStep(SlowMotion * StepAtFullSpeed);
    Invoker::InvokeDelayed([usualStep] {
        if (Time::scale() != SlowMotion) return;       // a page was opened, or closed, which sets both
        Time::setScale(1);
        Time::setPhysicsStep(usualStep);
    }, lasts);
}

// Empty places and bodies without an Inventory are skipped. The launcher and its rounds are tested
// separately, and the rounds are asked for in the largest number that an int holds.
static void arm(const std::vector<Ref<Object>>& bodies) {
    auto weapons = WeaponManager::Instance;
    for (auto& body : bodies) {
        auto hands = body ? body->get<Inventory>() : Ref<Inventory>();
        if (!hands || !weapons) continue;
        if (weapons->BeamLauncher) hands->PickupItem(weapons->BeamLauncher->m_ID, 1, false, true);
        if (weapons->BeamLauncherBullet) hands->PickupItem(weapons->BeamLauncherBullet->m_ID, std::numeric_limits<int>::max(), false, true);
    }
}

static void handOutLaunchers() {
    auto town = TownPlayer::here();
    if (!town) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("Special & Powerup (33)");
    slowDown();
    std::string names;
    // The message names the first two characters at most, but arm() below serves the whole list.
    for (size_t i = 0; i < 2 && i < town->ChangeCharacter.size(); i++) {
        auto body = town->ChangeCharacter[i];
        auto who = body ? body->get<CharacterStatus>() : Ref<CharacterStatus>();
        if (!who) continue;
        // Two names are joined as "A,\nB"; a single one gets no comma.
        if (!names.empty()) names += ",\n";
        names += StatusManager::GetName(who);
    }
    TownMessages::now().ItemGetMessageShow(names + Localize::FindEvent("が、") + "\n" + Localize::FindEvent("新しい武器を手に入れた！"));
    arm(town->ChangeCharacter);
}

// Prize and opened ways come before the first wait. Only the first row with this id pays.
Routine TrophyManager::TrophyReward(TrophyID id) {
    for (auto& trophy : trophys)
        if (trophy.tID == id) {
            pay(trophy);
            break;
        }
    if (id == TrophyID::Event_Botangumi) openHideout(*this);
    if (id == TrophyID::ZeimusyoBoss) openHiddenFloor();
    if (id == TrophyID::BotangumiInside) {
        // Leaves the banner from MissionClear, which is asked to stay for 3 seconds, some time
        // alone before sound, slow motion and the next message arrive.
        co_await seconds(1.5f);
        handOutLaunchers();
    }
    co_await nextFrame();
}
