/*
 * Gives trophies for sports lessons and for keeping up with a runner. Both lesson triggers begin
 * with playerIn, which lets through only the player and only while a TrophyManager exists, so what
 * follows uses its Instance without asking again. Then they check how the player moves and what is
 * worn. JetAoiTrophyTrigger needs no contact: it looks at the distance in its own steps and
 * counts. All of them end in MissionClear, which can be called again for a trophy already won.
 */
#include "inventory/trophy_triggers.hpp"

#include "inventory/trophy_manager.hpp"
#include "looks/outfit_ability.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<TrophyTrigger> lesson("TrophyTrigger", [](Fields<TrophyTrigger>& it) { it.field("m_trophy", &TrophyTrigger::m_trophy); });
static const Register<TaiikuRunTrophyTrigger> track("TaiikuRunTrophyTrigger", [](Fields<TaiikuRunTrophyTrigger>& it) {
    it.field("m_trophy", &TaiikuRunTrophyTrigger::m_trophy);
});
static const Register<TrophySeat> seat("TrophySeat", [](Fields<TrophySeat>& it) { it.field("Trophy", &TrophySeat::Trophy); });
static const Register<JetAoiTrophyTrigger> race("JetAoiTrophyTrigger", [](Fields<JetAoiTrophyTrigger>& it) {
    it.field("SecMac", &JetAoiTrophyTrigger::SecMac);
    it.field("During", &JetAoiTrophyTrigger::During);
});

// ---- Who comes, and how ----

static Ref<Object> playerIn(const Contact& visitor) {
    return isPlayer(visitor) && TrophyManager::Instance ? visitor.otherObject : Ref<Object>();
}

// Driving counts whichever abilities are asked for. That part does not look at the body, so the
// answer fits only the player.
template<class... Abilities> static bool doesAny(const Object& body) {
    return (does<Abilities>(body) || ...) || (TownVehicles::here() && TownVehicles::now().DriveModeNow);
}

static bool isOnFoot(const Object& body) { return !doesAny<Fly, SegwayRide, Ride>(body); }

/// Each kind of sports has its clothes.
static bool isDressedFor(TrophyID lesson, const Object& body) {
    // A lesson without a row here is never dressed for, so a new kind of sports needs one.
    constexpr std::pair<TrophyID, OutfitAbility::Effect> lessons[] = {{TrophyID::Jugyou_Taiiku_Marathon, OutfitAbility::ForRunning},
                                                                      {TrophyID::Jugyou_Taiiku_Ballet, OutfitAbility::ForBallet},
                                                                      {TrophyID::Jugyou_Taiiku_Swim, OutfitAbility::ForSwimming}};
    return std::ranges::any_of(lessons, [&](auto& one) { return one.first == lesson && OutfitAbility::worn(body, one.second); });
}

// Coming in while the dance goes on ends it; coming in once more starts it anew. MissionClear is
// called at each start, but celebrates only the first.
void TrophyTrigger::danceOrStop(const Object& body) {
    auto motor = body.get<RigidbodyCharacterController>();
    if (!motor) return;
    if (dance_.goesOn()) return dance_.end();
    TrophyManager::Instance->MissionClear(m_trophy);
    dance_ = motor->play({.base = "DanceRotate", .upper = "DanceRotate", .walks = true});
}

// ---- Lessons ----

void TrophyTrigger::onTriggerEnter(const Contact& visitor) {
    constexpr float firstLesson = 30'600;              // 8:30
    auto body = playerIn(visitor);
    auto town = TownHours::here();
    if (!body || !town) return;
    // Running counts from 30,600 on, until the game's clock starts again from a lower number.
    if (m_trophy == TrophyID::Jugyou_Taiiku_Marathon && isOnFoot(*body) && town->GameTime >= firstLesson && isDressedFor(m_trophy, *body))
        TrophyManager::Instance->MissionClear(m_trophy);
    // Ballet has no hour, and Fly is left out on purpose of the list: whoever flies may dance,
    // riders and drivers may not.
    if (m_trophy == TrophyID::Jugyou_Taiiku_Ballet && !doesAny<SegwayRide, Ride>(*body) && isDressedFor(m_trophy, *body)) danceOrStop(*body);
}

// Takes whichever lesson m_trophy names, so ballet would be won here without a dance.
void TaiikuRunTrophyTrigger::onTriggerEnter(const Contact& visitor) {
    auto body = playerIn(visitor);
    if (body && isOnFoot(*body) && isDressedFor(m_trophy, *body)) TrophyManager::Instance->MissionClear(m_trophy);
}

// ---- Keeping up ----

void JetAoiTrophyTrigger::onStep() {
    // Compared with a squared distance: 2.6 metres give 6.76 and are close enough, 2.7 give 7.29
    // and are not.
    constexpr float close = 7;                         // squared metres
    auto town = TownPlayer::here();
    auto trophies = TrophyManager::Instance;
    if (!town || !trophies) return;
    // Asked once, in the first step that finds both player and trophies; the returns above leave
    // Checked alone. If the trophy is won already, the trigger switches itself off.
    if (!std::exchange(Checked, true) && trophies->MissionCheck(TrophyID::JetAoiRun)) return setEnabled(false);
    int slot = FrameSlots::FrameCnt;
    // Looks in three frame slots only, so SecCount counts looks and not seconds.
    if (slot != 1 && slot != 10 && slot != 20) return;
    auto mind = object()->get<CharacterAI>();
    bool runs = During.empty() || (mind && mind->AItitle == During);
    // Falling behind, or the wrong part of the day, starts the count again from zero. Being close
    // but not rendered merely adds nothing.
    if (!runs || town->GetDistancePlayer(object()->position()) >= close) return (void)(SecCount = 0);
    auto view = object()->inChildren<IsRendered>(true);
    if (view && view->isRendered) SecCount++;
    // With SecMac at 3, the third counted look wins.
    if (SecCount < SecMac) return;
    trophies->MissionClear(TrophyID::JetAoiRun);
    setEnabled(false);
}
