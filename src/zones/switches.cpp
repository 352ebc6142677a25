/*
 * Maps each listed kind of switch to its behaviour through one constant table, which the functions
 * at the end search. A press runs the function of its row, which either acts at once or shows a
 * menu tagged with a SentakuKind. The answer comes back later through chosenAtSwitch, which finds
 * its handler by that tag and not by the switch. Nothing is kept here between the two calls: both
 * sides read the current target from the fields of the town. Handlers of a choice therefore look
 * it up again and test it, while most press functions rely on worksAtSwitch having held for the
 * same object.
 */
#include "zones/switches.hpp"

#include "combat/impulse.hpp"
#include "core/localize.hpp"
#include "effects/anime_rotate.hpp"
#include "events/gangs.hpp"
#include "music/sound_manager.hpp"
#include "online/download_asset_trigger.hpp"
#include "online/song_dl_trigger.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_manager.hpp"
#include "town/system_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/item_ik.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/door_open.hpp"
#include "zones/elevator.hpp"
#include "zones/household.hpp"
#include "zones/item_obj_make_trigger.hpp"
#include "zones/park.hpp"
#include "zones/switch_select_trigger.hpp"

// One row a kind at the end tells all of it: what one reads, what must be there, what a press does and what a choice.

using Town = SystemManager;
using Kind = ActionSwitchType;

// Fixed coordinates, read from no object in the scene, so they do not follow if the tower is
// moved.
const Vec3 TowerTerrace{291.0354f, 27.29225f, 503.4462f}, TowerTop{299.81f, 48.64f, 510.95f};

// Does nothing without a sound manager, so callers need not test for one.
void playSwitchSound(const std::string& name) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(name);
}

static std::string word(const char* key) { return Localize::FindKey(key); }

// The kind is the only link to the answer: it must also stand in the choice or next of a row, or
// chosenAtSwitch finds no handler for it.
static void choose(Town& town, const std::string& title, const std::vector<std::string>& options, SentakuKind kind) {
    town.ShowSentakusi(title, options, {}, {}, kind);
}

// OK is listed first, which is why the handlers behind these questions act on option 1 alone.
static void agree(SentakuKind kind, const char* label) {
    if (auto menu = SentakuManager::Instance) menu->ShowSentaku(kind, Localize::FindLabel(label), {Localize::FindButton("OK"), Localize::FindButton("キャンセル")}, {});
}

// Empty when there is no current switch or it lacks the part. Press functions that use the result
// directly count on the has<Part> test of their row having passed for this very object.
template<class Part> static Ref<Part> part(const Town& town) { return town.SwitchTrigger ? town.SwitchTrigger->get<Part>() : Ref<Part>(); }
template<class Part> static bool      has(const Object& thing) { return bool(thing.get<Part>()); }

// ---- Rides of the park ----

static void askForSpeed(Town& town) {
    auto& ride = *town.m_SpeedSwitchTrigger;
    // The speed is written into the title as text, so an open menu shows the value from the moment
    // it was asked for.
    std::string title = std::to_string(ride.Min) + "   /      [ SPEED  " + std::to_string(ride.GetSpeed()) + " ]     /   " + std::to_string(ride.GetMax());
    town.ShowSentakusi(title, {word("SPEED UP"), word("SPEED DOWN")}, {}, town.object(), SentakuKind::SpeedUpDown);
}

// Options follow the order in askForSpeed: 1 is up, 2 is down, anything else changes nothing. The
// ride may be gone by the time the answer comes, hence the test.
static void changeSpeed(Town& town, int option) {
    auto ride = town.m_SpeedSwitchTrigger;
    if (ride && option == 1) ride->SpeedUp();
    if (ride && option == 2) ride->SpeedDown();
}

static void askForSwing(Town& town) { choose(town, word("SPEED CHANGE"), {word("1"), word("2"), word("3"), word("4")}, SentakuKind::SwingSpeed); }

struct Swing {
    float limit, speed;
    bool  reverse;
};
// Option n takes row n - 1, so the rows must match the options of askForSwing in number and order.
// Option 3, for example, gives 359.9 at -0.7 without reverse, and option 4 the same limit at twice
// the speed.
constexpr Swing swings[]{{45, 0.3f, true}, {60, 0.5f, true}, {359.9f, -0.7f, false}, {359.9f, -1.4f, false}};

/// To and fro at first, then all the way round; at its wildest it knocks over whoever stands in its way.
static void swingFaster(Town& town, int option) {
    auto lever = town.SwitchTrigger ? town.SwitchTrigger->get<SwitchSelectTrigger>() : nullptr;
    auto swing = lever && !lever->gobj.empty() && lever->gobj[0] ? lever->gobj[0]->get<AnimeRotate>() : nullptr;
    // Keeps the index below within the table: with four rows, options 0 and 5 both end here.
    if (!swing || option < 1 || option > static_cast<int>(std::size(swings))) return;
    auto& [limit, speed, reverse] = swings[option - 1];
    swing->TimeNum = 130;
    swing->RotateV = limit;
    swing->speed = speed;
    swing->reverse = reverse;
    // Exactly one of reverse and loop is on: the first two rows turn back at their limit, the last
    // two go on round.
    swing->loop = !reverse;
    auto hull = swing->object()->findBelow("Hull");
    if (!hull) return;
    // Removed at every choice, before one may be added again. Choosing the wildest twice thus
    // leaves a single collider, and choosing a slower one leaves none.
    if (auto blow = hull->get<ImpulseCollider>()) blow->destroyNow();
    // Only the last row gets past this. A row added at the end would take over the knocking down
    // from the present fourth.
    if (option < static_cast<int>(std::size(swings))) return;
    auto blow = hull->add<ImpulseCollider>();
    blow->DamageNum = 0;
    blow->AttackerNull = true;
}

// ---- Lifts ----

static void askForLift(Town& town) { choose(town, word("エレベーターに乗る"), {word("YES"), word("NO")}, SentakuKind::EVcall); }

// Anything but option 1 counts as a refusal and closes the outer door, if there is one. The action
// is cancelled in either case, even when evDoor is no longer set.
static void callElevator(Town& town, int option) {
    if (option == 1 && town.evDoor) town.evDoor->EVcall();
    else if (town.evDoor && town.evDoor->DoorOutside) town.evDoor->DoorOutside->DoorClose();
    town.ActionCancel();
}

// The inner door is told to close before the question, so this happens whatever is answered. Needs
// town.ev to be set.
static void askForFloor(Town& town) {
    if (town.ev->innerDoor) town.ev->innerDoor->DoorClose();
    choose(town, "", town.ev->GetFloorsNumText(), SentakuKind::EVmove);
}

// The option is a position in evDoors, not a floor: option 2 goes to the Floor of evDoors[1]. The
// texts of GetFloorsNumText must therefore come in the order of evDoors. An option outside the
// list only cancels the action.
static void chooseFloor(Town& town, int option) {
    if (town.ev && option >= 1 && option <= static_cast<int>(town.ev->evDoors.size()))
        town.ev->GotoStart(town.ev->evDoors[static_cast<size_t>(option - 1)]->Floor);
    town.ActionCancel();
}

// ---- Fire and light ----

static void useFire(Town& town) {
    // Without the window the press toggles the fire at once, and lightFire with its ActionCancel
    // has no part in it.
    if (town.danro->ShowSelectWindow) choose(town, "", {word("Light the stove"), word("Turn off the stove")}, SentakuKind::Danro);
    else town.danro->ONOFF();
}

static void lightFire(Town& town, int option) {
    if (town.danro && option == 1) town.danro->Make();
    if (town.danro && option == 2) town.danro->StopFire();
    town.ActionCancel();
}

static void askForLights(Town& town) { choose(town, word("Illumination"), {word("ON"), word("OFF")}, SentakuKind::Illumination); }

/// Lights are for the night: by day one is asked whether to wait for it.
static void switchLights(Town& town, int option) {
    auto lights = town.SwitchTrigger ? town.SwitchTrigger->get<IlumiSwitchTrigger>() : nullptr;
    if (!lights || option < 1 || option > 2) return;
    // Set before Play_BGM_Main is called further down, so that the music is chosen with the new
    // state in place.
    town.BGM_EventON = option == 1;
    // Both arms of the conditional must be void, hence the cast on whatever GetObj returns.
    option == 1 ? (void)lights->GetObj() : lights->DestroyObj();
    town.Play_BGM_Main(true);
    auto menu = SentakuManager::Instance;
    // Asked a moment later and not from within the handling of this choice. The answer arrives as
    // ChangeToMidnight, the next of the same row.
    if (option == 1 && !town.isMidnight() && menu) menu->later("AskForNight", 0.01f);
}

// Any other answer leaves the clock alone; the lights have been switched on already.
static void skipToNight(Town& town, int option) {
    if (option == 1) town.GameTime = 72'000;
}

// ---- What comes and goes ----

static void askForFeast(Town& town) { choose(town, "", {word("正月のお飾り"), word("祭り"), word("OFF")}, SentakuKind::JinjaSyogatsuMatsuri); }

/// New year, the summer festival, or nothing of either.
static void decorateShrine(Town& town, int option) {
    auto lever = town.SwitchTrigger ? town.SwitchTrigger->get<SwitchSelectTrigger>() : nullptr;
    if (!lever || option < 1) return;
    // The option after the last resource means OFF. With two paths, options 1 and 2 make entries 0
    // and 1, and 3 clears up; a third path would turn OFF into one more decoration.
    if (option > static_cast<int>(lever->ResourcePath.size())) lever->DestroyObj();
    else lever->GetResObj(option - 1);
    constexpr int festival = 2;
    // The exchange hands back the old state, so the music restarts only on a change. From the
    // festival to OFF it does; from new year to OFF the flag is false both times and the music
    // plays on.
    bool plays = std::exchange(town.BGM_MatsuriON, option == festival);
    if (plays != town.BGM_MatsuriON) town.Play_BGM_Main(true);
}

static void askForThings(Town& town) {
    // What lies there now decides which question is asked. The space in "1 " belongs to the key
    // that is looked up.
    bool lies = part<ItemObjMakeTrigger>(town)->Maked;
    agree(lies ? SentakuKind::ItemObjRemove : SentakuKind::ItemObjMake, lies ? "1 " : "7");
}

// Serves both questions, because it reads Maked afresh instead of trusting which of them was
// asked.
static void layOut(Town& town, int option) {
    auto place = town.SwitchTrigger ? town.SwitchTrigger->get<ItemObjMakeTrigger>() : nullptr;
    if (place && option == 1) place->Maked ? place->StartRemove() : place->StartMake();
}

static void askForDownload(Town&) { agree(SentakuKind::DownloadAsset, "3"); }

static void download(Town& town, int option) {
    auto place = town.SwitchTrigger ? town.SwitchTrigger->get<DownloadAssetTrigger>() : nullptr;
    if (place && option == 1) place->StartDownload();
}

// ---- The gang's tower ----

static void askForTower(Town& town) { choose(town, "", {word("牡丹組に入る")}, SentakuKind::BotangumiEnter); }

// Happens at the press itself, with no question before it. Needs m_CharacterController to be set.
static void leaveTower(Town& town, Vec3 to) {
    town.m_CharacterController->SetPosition(to);
    playSwitchSound("se_button_enter");
    town.ActionCancel();
}

static void leaveByTerrace(Town& town) { leaveTower(town, TowerTerrace); }

// The player is moved first and the building reset only afterwards.
static void leaveByRoof(Town& town) {
    leaveTower(town, TowerTop);
    if (auto dungeon = BotangumiDungeonManager::Instance) dungeon->ResetBuilding();
}

// ---- Levers, doors and curtains ----

static void pull(Town& town) {
    // Hands over the opposite of ON but leaves ON itself untouched, so keeping it up to date is
    // left to ChangeSwitch. Compare flip, which writes it first.
    auto lever = part<SwitchSelectTrigger>(town);
    lever->ChangeSwitch(!lever->ON);
}

static void pullOnce(Town& town) {
    pull(town);
    town.ActionCancel();
}

// Unlike pull, ON already has its new value when ChangeSwitch runs. The two are not
// interchangeable for a lever whose ChangeSwitch looks at ON.
static void flip(Town& town) {
    auto lever = part<SwitchSelectTrigger>(town);
    lever->ON = !lever->ON;
    lever->ChangeSwitch(lever->ON);
}

// The direction comes from the door's own Open, which is not written here.
static void useDoor(Town& town) {
    auto door = part<DoorOpen>(town);
    if (door->Open) door->DoorClose();
    else door->OpenStart({}, true);
}

static void useDrawer(Town& town) { part<HikidasiOpen>(town)->ActionStart(); }

static void drawCurtain(Town& town) {
    auto& curtain = *town.m_CurtainOpen;
    // The three flags must agree before the movement starts. From closed, Open and isOpen become
    // true and isClose false, and then OpenInvoke follows.
    curtain.Open = curtain.isOpen = !curtain.Open;
    curtain.isClose = !curtain.Open;
    if (curtain.Open) curtain.OpenInvoke();
    else curtain.CloseInvoke();
}

// ---- What one rides, plays and wears ----

/// Adds the ability of riding that way if the player lacks it.
template<class T> static Ref<T> ability(Town& town, const char* type) {
    // An ability added once is found here the next time, so riding again does not pile up copies.
    // The cast is unchecked: the type name must be that of T.
    if (auto has = town.m_Character->get<T>()) return has;
    return static_cast<T*>(AddedAbilities::AddAbility(town.m_CharacterController, type, "Action", AbilityStartType::Manual, AbilityStopType::Manual).get());
}

// Having the zone is not enough for these kinds: ride hands its object on, so there must be one.
static bool hasProp(const Object& thing) {
    auto zone = thing.get<VehicleTrigger>();
    return zone && zone->GetVehicleObj();
}

static bool hasSeat(const Object& thing) {
    auto zone = thing.get<VehicleTrigger>();
    return zone && zone->m_SitObject;
}

// The vehicle is set before the start, so that the ability has it from the first moment. The start
// is only an attempt and may be refused.
static void ride(Town& town) {
    auto rides = ability<SegwayRide>(town, "SegwayRide");
    rides->m_VehicleBaseController = town.m_VehicleTrigger->GetVehicleObj();
    town.m_CharacterController->TryStartAbility(rides);
}

static void sing(Town& town) {
    ride(town);
    auto menu = SentakuManager::Instance;
    // If the ride did not start, no songs are offered.
    if (!menu || !town.m_Character->get<SegwayRide>()->IsActive()) return;
    auto songs = World::first<SongDLTrigger>();
    // Without a SongDLTrigger in the world the list is empty. SongSelect stands in no row, so
    // chosenAtSwitch does nothing with the answer.
    menu->ShowSentaku(SentakuKind::SongSelect, Localize::FindLabel("11"), songs ? songs->GetSongDataTitles(town.m_CharaNum) : std::vector<std::string>(), {});
}

static void fly(Town& town) {
    // The zone sits on or somewhere below the helicopter, so the controller is searched for
    // upwards.
    auto heli = town.m_VehicleTrigger->object()->inParents<HelicopterController>(true);
    auto rides = ability<RideHeli>(town, "RideHeli");
    if (!heli || !rides) return;
    rides->m_HeliController = heli;
    town.m_CharacterController->TryStopAbility(town.m_CharacterController->m_Fly, true);       // whoever hovers beside it lands first
    town.m_CharacterController->TryStartAbility(rides);
}

// The seat is handed over before the start, since the same Sit ability serves every bar and pole.
static void sitOn(Town& town) {
    if (!town.m_Sit) return;
    town.m_Sit->SetSitObject(town.m_VehicleTrigger->m_SitObject);
    town.m_CharacterController->TryStartAbility(town.m_Sit);
}

/// A swim ring is put on, or laid down where one stands.
static void wear(Town& town) {
    auto ring = town.mItemIK;
    ring->worn() ? ring->LayDown() : ring->Init(town.m_Character, false);
}

// ---- All kinds ----

struct Choice {
    // With the defaults there is no handler, and chosenAtSwitch passes over the entry.
    SentakuKind kind = SentakuKind::None;
    void (*does)(Town& town, int option) = nullptr;
};
struct Switch {
    Kind        kind;
    const char* label;                         // a whole key, or what comes after "Action:"; none: only that there is something
    // Null means that nothing is required of the thing, as at the doors of the tower.
    bool (*works)(const Object& thing);
    void (*press)(Town& town);
    Choice      choice{}, next{};              // what its press asks, and what that may ask in turn
    const char* off = "Action:Stop";           // while one is on it
};
// Searches stop at the first match, so a Kind should have one row and a SentakuKind one handler in
// the whole table.
static constexpr Switch switches[]{
    {Kind::SpeedChange, "スイッチ", has<YuenchiSwitchSpeedTrigger>, askForSpeed, {SentakuKind::SpeedUpDown, changeSpeed}},
    {Kind::SwingSpeed, "スイッチ", has<SwitchSelectTrigger>, askForSwing, {SentakuKind::SwingSpeed, swingFaster}},
    {Kind::EVcall, "エレベーター", has<EVdoor>, askForLift, {SentakuKind::EVcall, callElevator}},
    {Kind::EVmove, "操作", has<EV>, askForFloor, {SentakuKind::EVmove, chooseFloor}},
    {Kind::Danro, "スイッチ", has<DanroActionTrigger>, useFire, {SentakuKind::Danro, lightFire}},
    {Kind::Illumi, "イルミネーション", has<IlumiSwitchTrigger>, askForLights, {SentakuKind::Illumination, switchLights}, {SentakuKind::ChangeToMidnight, skipToNight}},
    {Kind::Syogatsu, "スイッチ", has<SwitchSelectTrigger>, askForFeast, {SentakuKind::JinjaSyogatsuMatsuri, decorateShrine}},
    {Kind::ItemObjMake, "出し入れ", has<ItemObjMakeTrigger>, askForThings, {SentakuKind::ItemObjMake, layOut}, {SentakuKind::ItemObjRemove, layOut}},
    {Kind::DownloadAsset, "飾る", has<DownloadAssetTrigger>, askForDownload, {SentakuKind::DownloadAsset, download}},

    {Kind::BotangumiDungeonEnter, "入る", nullptr, askForTower},
    {Kind::BotangumiDungeonExit1, "出る", nullptr, leaveByTerrace},
    {Kind::BotangumiDungeonExit2, "出る", nullptr, leaveByRoof},
    {Kind::Botangumi_1F_Laser, "スイッチ", has<SwitchSelectTrigger>, pullOnce},
    {Kind::Botangumi_2F_Laser, "スイッチ", has<SwitchSelectTrigger>, pullOnce},

    {Kind::BoundBombMake, "Bound ball", has<SwitchSelectTrigger>, pull},
    {Kind::BoundBallONOFF, "Bound ball ON,OFF", has<SwitchSelectTrigger>, flip},
    {Kind::PalaceDinner, "食卓のしたく", has<SwitchSelectTrigger>, flip},
    {Kind::CurtainOpen, "Curtain", has<CurtainOpen>, drawCurtain},
    {Kind::Hikidasi, "開け閉め", has<HikidasiOpen>, useDrawer},
    {Kind::DoorOpen, "開け閉め", has<DoorOpen>, useDoor},
    {Kind::StairsOpen, "スイッチ", has<DoorOpen>, useDoor},
    {Kind::DoorSwitchOpen, "スイッチ", has<DoorOpen>, useDoor},
    {Kind::RotateHandleOnetime, "操作", has<DoorOpen>, useDoor},

    {Kind::RideHeli, "Action:Get in", has<VehicleTrigger>, fly},
    {Kind::Bicycle, "Action:Ride", hasProp, ride, {}, {}, "Action:Get off"},
    {Kind::Tricycle, "Action:Ride", hasProp, ride, {}, {}, "Action:Get off"},
    {Kind::Sanrinsya, "Action:Ride", hasProp, ride, {}, {}, "Action:Get off"},
    {Kind::Segway, "Action:Ride", hasProp, ride, {}, {}, "Action:Get off"},
    {Kind::BabyCar, "Action:Push", hasProp, ride, {}, {}, "Action:Let go"},
    {Kind::KurumaIsu, "Action:Push", hasProp, ride, {}, {}, "Action:Let go"},
    {Kind::Mikoshi, "Action:Shoulder", hasProp, ride, {}, {}, "Action:Put down"},
    {Kind::Pole, "つかまる", hasSeat, sitOn},
    {Kind::Tetsubou, "つかまる", hasSeat, sitOn},
    {Kind::Ukiwa, "Action:Put on", has<ItemIK>, wear, {}, {}, "Action:Take off"},
    {Kind::BonDance, "踊る", hasProp, ride},
    {Kind::Suikawari, "スイカを割る", hasProp, ride},
    {Kind::MicStand, "歌う", hasProp, sing},
    {Kind::Wadaiko, "演奏する", hasProp, ride},
    {Kind::Eguitar, "演奏する", hasProp, ride},
    {Kind::Aguitar, "演奏する", hasProp, ride},
    {Kind::Bass, "演奏する", hasProp, ride},
    {Kind::Synthe, "演奏する", hasProp, ride},
    {Kind::DJset, "演奏する", hasProp, ride},
    {Kind::Drumset, "演奏する", hasProp, ride},
};                                             // the others have areas that act themselves

// Null for a kind without a row. The result points into the constant table and stays valid.
static const Switch* rowOf(Kind kind) {
    auto row = std::ranges::find(switches, kind, &Switch::kind);
    return row == std::end(switches) ? nullptr : row;
}

bool worksAtSwitch(Kind kind, const Object& thing) {
    auto row = rowOf(kind);
    return row && (!row->works || row->works(thing));
}

// Call it only for a kind that has a row, which worksAtSwitch tells; the row is used untested.
std::string wordsAtSwitch(Kind kind, const Object& thing) {
    auto&       row = *rowOf(kind);
    auto        worn = thing.get<ItemIK>();
    std::string label = worn && worn->worn() ? row.off : row.label;
    if (label.empty()) return Localize::FindKey("Action");
    // A label with the prefix is one key: "Action:Ride" is looked up whole. Any other is put
    // together from two, as "Action:" and then "Curtain".
    return label.starts_with("Action:") ? Localize::FindKey(label) : Localize::FindKey("Action:") + Localize::FindKey(label);
}

// Gives a key and not the translated text, unlike wordsAtSwitch; empty for a kind without a row.
std::string wordsToGetOff(Kind kind) {
    auto row = rowOf(kind);
    return row ? row->off : "";
}

// The current kind must have a row, so worksAtSwitch has to come first.
void pressedAtSwitch(Town& town) { rowOf(town.actionSwitchType)->press(town); }

// Goes by the menu's kind alone, whatever switch is current by now. BotangumiEnter, which
// askForTower asks, has no handler in the table and falls through.
void chosenAtSwitch(Town& town, SentakuKind kind, int option) {
    for (auto& one : switches)
        for (auto& choice : {one.choice, one.next})
            if (choice.does && choice.kind == kind) return choice.does(town, option);
}
