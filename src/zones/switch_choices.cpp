/*
 * Carries out what was chosen in a menu at a switch. The kind of choice is looked up in a table,
 * which leads to one function that gets the town and the option's number, counted from 1. Each of
 * them takes the lever or device concerned from the town and leaves it alone if there is none.
 * Some end by cancelling the action, and two see to the music as well.
 */
#include "zones/switch_choices.hpp"

#include "combat/impulse.hpp"
#include "effects/anime_rotate.hpp"
#include "online/download_asset_trigger.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "talk/sentaku_manager.hpp"
#include "town/system_manager.hpp"
#include "zones/door_open.hpp"
#include "zones/elevator.hpp"
#include "zones/household.hpp"
#include "zones/item_obj_make_trigger.hpp"
#include "zones/park.hpp"
#include "zones/switch_select_trigger.hpp"

using Town = SystemManager;

static void changeSpeed(Town& town, int option) {
    auto ride = town.m_SpeedSwitchTrigger;
    if (ride && option == 1) ride->SpeedUp();
    if (ride && option == 2) ride->SpeedDown();
}

static void callElevator(Town& town, int option) {
    // Any option but 1 shuts the outer door instead of calling the elevator.
    if (option == 1 && town.evDoor) town.evDoor->EVcall();
    else if (town.evDoor && town.evDoor->DoorOutside) town.evDoor->DoorOutside->DoorClose();
    town.ActionCancel();
}

static void chooseFloor(Town& town, int option) {
    // Options follow the order of the doors, not the floors' numbers: option 2 goes to whatever
    // Floor the second door has. One beyond the last door only cancels the action.
    if (town.ev && option >= 1 && option <= static_cast<int>(town.ev->evDoors.size()))
        town.ev->GotoStart(town.ev->evDoors[static_cast<size_t>(option - 1)]->Floor);
    town.ActionCancel();
}

static void lightFire(Town& town, int option) {
    if (town.danro && option == 1) town.danro->Make();
    if (town.danro && option == 2) town.danro->StopFire();
    town.ActionCancel();
}

/// Lights are for the night: by day one is asked whether to wait for it.
static void switchLights(Town& town, int option) {
    auto lights = town.SwitchTrigger ? town.SwitchTrigger->get<IlumiSwitchTrigger>() : nullptr;
    if (!lights || option < 1 || option > 2) return;
    town.BGM_EventON = option == 1;
    // The cast gives both branches the type void, as the operator needs them to agree.
    option == 1 ? (void)lights->GetObj() : lights->DestroyObj();
    town.Play_BGM_Main(true);
    auto menu = SentakuManager::Instance;
    // Asked by a timer, so that this option has been dealt with before the next question comes.
    if (option == 1 && !town.isMidnight() && menu) menu->later("AskForNight", 0.01f);
}

static void skipToNight(Town& town, int option) {
    if (option == 1) town.GameTime = 72'000;
}

struct Swing {
    float limit, speed;
    bool  reverse;
};
// A row for each option, in order, so the row's index is the option less 1. The last row is also
// the one that knocks people over, so a wilder one belongs at the end.
constexpr Swing swings[]{{45, 0.3f, true}, {60, 0.5f, true}, {359.9f, -0.7f, false}, {359.9f, -1.4f, false}};

/// To and fro at first, then all the way round; at its wildest it knocks over whoever stands in its way.
static void swingFaster(Town& town, int option) {
    auto lever = town.SwitchTrigger ? town.SwitchTrigger->get<SwitchSelectTrigger>() : nullptr;
    auto swing = lever && !lever->gobj.empty() && lever->gobj[0] ? lever->gobj[0]->get<AnimeRotate>() : nullptr;
    if (!swing || option < 1 || option > static_cast<int>(std::size(swings))) return;
    auto& [limit, speed, reverse] = swings[option - 1];
    swing->TimeNum = 130;
    swing->RotateV = limit;
    swing->speed = speed;
    swing->reverse = reverse;
    // Either it turns back at its limit or it goes round, never both: option 2 reverses at 60,
    // option 3 loops.
    swing->loop = !reverse;
    auto hull = swing->object()->inChildren<Collider>();
    if (!hull) return;
    // The former blow goes first, whatever was chosen. So choosing the wildest twice does not
    // leave two of them, and a gentler swing has none.
    if (auto blow = hull->object()->get<ImpulseCollider>()) blow->destroyNow();
    if (option < static_cast<int>(std::size(swings))) return;
    auto blow = hull->object()->add<ImpulseCollider>();
    blow->DamageNum = 0;
    blow->AttackerNull = true;
}

/// New year, the summer festival, or nothing of either.
static void decorateShrine(Town& town, int option) {
    auto lever = town.SwitchTrigger ? town.SwitchTrigger->get<SwitchSelectTrigger>() : nullptr;
    if (!lever || option < 1) return;
    // The options run through the paths, and the one after the last clears the place: with two
    // paths, 1 and 2 make something and 3 removes it. GetResObj counts from 0, hence the option
    // less 1.
    if (option > static_cast<int>(lever->ResourcePath.size())) lever->DestroyObj();
    else lever->GetResObj(option - 1);
    constexpr int festival = 2;
    // The exchange yields the former state, so the music is started anew only when the festival
    // begins or ends. Going from option 1 to 3 leaves it alone.
    bool plays = std::exchange(town.BGM_MatsuriON, option == festival);
    if (plays != town.BGM_MatsuriON) town.Play_BGM_Main(true);
}

static void layOut(Town& town, int option) {
    auto place = town.SwitchTrigger ? town.SwitchTrigger->get<ItemObjMakeTrigger>() : nullptr;
    // Serves both the making and the removing kind: what is done depends on whether the things are
    // there, not on which kind was asked.
    if (place && option == 1) place->Maked ? place->StartRemove() : place->StartMake();
}

static void download(Town& town, int option) {
    auto place = town.SwitchTrigger ? town.SwitchTrigger->get<DownloadAssetTrigger>() : nullptr;
    if (place && option == 1) place->StartDownload();
}

struct Choice {
    SentakuKind kind;
    void (*does)(Town& town, int option);
};
// A new kind of choice needs a row here, or it is passed over. Each kind stands once, as the
// search ends at the first match.
static constexpr Choice choices[]{
    {SentakuKind::SpeedUpDown, changeSpeed}, {SentakuKind::EVcall, callElevator},       {SentakuKind::EVmove, chooseFloor},
    {SentakuKind::Danro, lightFire},         {SentakuKind::Illumination, switchLights}, {SentakuKind::ChangeToMidnight, skipToNight},
    {SentakuKind::SwingSpeed, swingFaster},  {SentakuKind::JinjaSyogatsuMatsuri, decorateShrine},
    {SentakuKind::ItemObjMake, layOut},      {SentakuKind::ItemObjRemove, layOut},      {SentakuKind::DownloadAsset, download},
};

void chosenAtSwitch(SystemManager& town, SentakuKind kind, int option) {
    for (auto& one : choices)
        if (one.kind == kind) return one.does(town, option);
}
