// The prompt of what lies in reach, and what the Action button does with it.
#include "town/system_manager.hpp"

#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "events/gangs.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "online/song_dl_trigger.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "talk/sentaku_manager.hpp"
#include "things/desk_obj_manager.hpp"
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

using Kind = ActionSwitchType;

constexpr int   Offering = 100;                // yen
constexpr float DressDelay = .05f, DressPause = 1;
const Vec3      TowardsShrine{0, -90, 0};
const Vec3      TowerTerrace{291.0354f, 27.29225f, 503.4462f}, TowerTop{299.81f, 48.64f, 510.95f};

struct Prompt {
    Kind        kind;
    const char* label;
};
static const Prompt prompts[] = {
    {Kind::SpeedChange, "スイッチ"},       {Kind::Danro, "スイッチ"},          {Kind::Botangumi_1F_Laser, "スイッチ"},  {Kind::Botangumi_2F_Laser, "スイッチ"},
    {Kind::SwingSpeed, "スイッチ"},        {Kind::StairsOpen, "スイッチ"},     {Kind::DoorSwitchOpen, "スイッチ"},      {Kind::Illumi, "イルミネーション"},
    {Kind::EVcall, "エレベーター"},        {Kind::EVmove, "操作"},             {Kind::BotangumiDungeonEnter, "入る"},   {Kind::BotangumiDungeonExit1, "出る"},
    {Kind::BotangumiDungeonExit2, "出る"}, {Kind::Syogatsu, "スイッチ"},              {Kind::BoundBombMake, "Bound ball"},     {Kind::BoundBallONOFF, "Bound ball ON,OFF"},
    {Kind::CurtainOpen, "Curtain"},        {Kind::Hikidasi, "開け閉め"},
    {Kind::MicStand, "歌う"},              {Kind::Eguitar, "演奏する"},        {Kind::Aguitar, "演奏する"},             {Kind::Bass, "演奏する"},
    {Kind::Synthe, "演奏する"},            {Kind::Drumset, "演奏する"},        {Kind::DJset, "演奏する"},
    {Kind::Wadaiko, "演奏する"},           {Kind::BonDance, "踊る"},           {Kind::Suikawari, "スイカを割る"},       {Kind::Pole, "つかまる"},
    {Kind::Tetsubou, "つかまる"},
};

static std::string promptFor(Kind kind) {
    for (auto& prompt : prompts)
        if (prompt.kind == kind) return Localize::FindKey("Action:\n") + Localize::FindKey(prompt.label);
    return Localize::FindKey("Action");
}

static std::string promptToRide(const SystemManager& town) {
    auto prop = town.m_VehicleTrigger ? town.m_VehicleTrigger->GetVehicleObj() : Ref<VehicleBaseController>();
    if (town.m_VehicleBase) return Localize::FindKey(town.m_VehicleBase->Travels() ? "Action:Get off" : "Action:Stop");
    if (prop && prop->Travels()) return Localize::FindKey(prop->AnimeBase ? "Action:Ride" : "Action:Push");
    if (town.actionSwitchType == Kind::Ukiwa && town.mItemIK) return Localize::FindKey(town.mItemIK->worn() ? "Action:Take off" : "Action:Put on");
    return town.actionSwitchType == Kind::RideHeli ? Localize::FindKey("Action:Get in") : promptFor(town.actionSwitchType);
}

static void playSound(const char* name) {
    if (auto sound = SoundManager::Instance()) sound->PlaySe(name);
}

static bool prompting(const SystemManager& town) { return town.AbilityIndicatorShare && town.AbilityIndicatorShare->activeSelf(); }

static void prompt(SystemManager& town, const std::string& text) {
    if (!town.AbilityIndicatorShare) return;
    if (auto words = town.AbilityIndicatorShare->inChildren<Text>(true)) words->text = text;
    town.AbilityIndicatorShare->setActive(true);
}

static void hidePrompt(SystemManager& town) {
    if (town.AbilityIndicatorShare) town.AbilityIndicatorShare->setActive(false);
}

static bool acts() { return TouchControls::pressed("Action"); }
static bool limp(const SystemManager& town) {
    auto body = town.m_Character->get<RagdollGenerater>();
    return body && body->isRagDoll;
}

// ---- The order of offers ----

static void offerShrine(SystemManager& town) {
    if (town.m_CharacterStatus->Money < Offering) return;
    if (!prompting(town)) prompt(town, Localize::FindKey("Action:\n") + Localize::FindKey("賽銭を入れる"));
    if (!acts() || limp(town)) return;
    town.MoneyAddPay(-Offering, false);
    town.m_Character->setAngles(TowardsShrine);
    town.m_CharacterController->TryStartGenericAnime("jinja_omairi_otoko", "", false, false, true, false);
    hidePrompt(town);
    town.Action_SaisenON = false;
}

static void offerDressing(SystemManager& town) {
    auto wardrobe = ChangeClothCanvasManager::Instance;
    if (town.ChangeClothCooldown > 0) {
        town.ChangeClothCooldown -= Time::step();
        hidePrompt(town);
    } else if (!prompting(town) && !(wardrobe && wardrobe->object()->active()))
        prompt(town, Localize::FindKey("Action:\n") + Localize::FindKey("着替える"));
    if (!acts() || town.ChangeClothCooldown > 0 || limp(town)) return;
    playSound("se_shield2");
    if (!town.ClothObjFileName.empty()) town.later("ChangeClothPlayerLater", DressDelay);
    else if (wardrobe) wardrobe->Show(true);
    town.ChangeClothCooldown = DressPause;
}

bool TownPrompts::ActionPrompts() {
    auto& town = this->town();
    if (!town.m_Character || !town.m_CharacterStatus) return true;
    if (Action_SaisenON) offerShrine(town);
    if (auto settings = SettingManager::Instance; town.m_CharacterAI && town.m_CharacterAI->isHoldHands && (!settings || settings->ActionHoldHandsEnd) && acts())
        if (auto hands = HandIKManager::Instance) hands->EndHoldHands();

    if (Action_ChangeClothON) offerDressing(town);
    else if (Action_GetItemON) {
        bool sitting = town.m_Sit && town.m_Sit->IsActive();
        if (!prompting(town) && !sitting) prompt(town, Localize::FindButton("ACTION: ") + "\n" + Localize::FindKey("拾う"));
        if (acts() && !sitting) {
            if (GetItemObj && !limp(town)) PickItemUp();
            hidePrompt(town);
            Action_GetItemON = false;
        }
    } else if (Action_SwitchSelectON && !(town.m_Sleep && town.m_Sleep->IsActive())) {
        if (!prompting(town)) prompt(town, promptToRide(town));
        if (acts()) return SwitchAction();
    }
    return true;
}

// ---- Picking up ----

static Ref<Object> boneToWearOn(const CharacterStatus& who, const ItemGetTrigger* pickup, Animator& body) {
    if (pickup && pickup->isEquipTrm)
        for (Bone bone : {Bone::LeftHand, Bone::RightShoulder, Bone::LeftShoulder})
            if (pickup->bodyBones == bone) return body.bone(bone);
    return who.HandRtrm;
}

static void stopFalling(Object& thing) {
    auto body = thing.get<Body>();
    if (!body) return;
    if (auto collider = thing.get<Collider>()) collider->destroy();
    body->destroy();
}

void TownPrompts::PickItemUp() {
    auto& town = this->town();
    auto thing = GetItemObj;
    auto item = thing->get<ItemSub>();
    auto pickup = thing->get<ItemGetTrigger>();
    auto type = pickup ? pickup->type : item ? item->type : ItemType::None;

    if (type == ItemType::Kaban) {                 // worn on the body
        if (town.m_CharacterStatus->HasEquipSubItem()) town.m_CharacterStatus->Put(true);
        auto bone = boneToWearOn(*town.m_CharacterStatus, pickup.get(), *town.m_CharacterStatus->m_Animator);
        stopFalling(*thing);
        auto kind = item ? item->objType : DeskObjType::None;
        if (auto things = DeskObjManager::Instance) things->GetObj(bone, kind, true, town.m_CharacterStatus->Sex, thing);
        town.m_CharacterStatus->EquipSubItemShoulderR = kind;
        if (town.TouchRig_ButtonPut) town.TouchRig_ButtonPut->setActive(true);
        if (auto ball = thing->get<SphereCollider>()) ball->setEnabled(false);
        return;
    }
    if (!item || !town.m_CharacterStatus->AddItem(item)) return;            // a full box leaves it where it lies
    for (auto& ball : thing->allInChildren<SphereCollider>(true)) ball->setEnabled(false);
    stopFalling(*thing);
    if (pickup) pickup->destroy();
    thing->setParent({});                      // the box holds a part of it: it must live on, unseen
    thing->setActive(false);
}

// ---- Switches ----

// Adds the ability of riding that way if the player lacks it.
template<class T> static Ref<T> ability(SystemManager& town, const char* type) {
    if (auto has = town.m_Character->get<T>()) return has;
    return static_cast<T*>(AddedAbilities::AddAbility(town.m_CharacterController, type, "Action", AbilityStartType::Manual, AbilityStopType::Manual).get());
}

static void choose(SystemManager& town, const std::string& title, const std::vector<std::string>& options, SentakuKind kind, Ref<Object> what = {}) {
    town.ShowSentakusi(title, options, {}, what, kind);
}

static void done(SystemManager& town) {
    hidePrompt(town);
    town.Action_SwitchSelectON = false;
}

static void leaveTower(SystemManager& town, Vec3 to) {
    town.m_CharacterController->SetPosition(to);
    playSound("se_button_enter");
    done(town);
}

static void drawCurtain(CurtainOpen& curtain) {
    curtain.Open = curtain.isOpen = !curtain.Open;
    curtain.isClose = !curtain.Open;
    if (curtain.Open) curtain.OpenInvoke();
    else curtain.CloseInvoke();
}

static void flip(SwitchSelectTrigger& lever) {
    lever.ON = !lever.ON;
    lever.ChangeSwitch(lever.ON);
}

static void useDoor(DoorOpen& door) {
    if (door.Open) door.DoorClose();
    else door.OpenStart({}, true);
}

static const std::vector<std::string> agreeOrNot() { return {Localize::FindButton("OK"), Localize::FindButton("キャンセル")}; }

static void ask(SentakuKind kind, const std::string& label, const std::vector<std::string>& options) {
    if (auto menu = SentakuManager::Instance) menu->ShowSentaku(kind, Localize::FindLabel(label), options, {});
}

static void chooseSong(SystemManager& town) {
    auto songs = World::first<SongDLTrigger>();
    ask(SentakuKind::SongSelect, "11", songs ? songs->GetSongDataTitles(town.m_CharaNum) : std::vector<std::string>());
}

/// False when the ride had been on and ends: the frame's step ends with it.
static bool ride(SystemManager& town) {
    auto prop = town.m_VehicleTrigger->GetVehicleObj();
    auto rides = prop ? ability<SegwayRide>(town, "SegwayRide") : Ref<SegwayRide>();
    if (!rides) return true;
    if (rides->IsActive()) {
        town.m_CharacterController->TryStopAbility(rides);
        return false;
    }
    rides->m_VehicleBaseController = prop;
    bool sings = town.m_CharacterController->TryStartAbility(rides) && town.actionSwitchType == Kind::MicStand;
    if (sings) chooseSong(town);
    return true;
}

/// A swim ring is put on, or laid down where one stands.
static void wear(SystemManager& town) {
    auto ring = town.mItemIK;
    if (!ring->worn()) ring->Init(town.m_Character, false);
    else {
        ring->End(false);
        ring->object()->move(town.m_Character->forward() * .6f);
        ring->OFF();
    }
    hidePrompt(town);
}

static void fly(SystemManager& town) {
    auto heli = town.m_VehicleTrigger->object()->inParents<HelicopterController>(true);
    auto rides = ability<RideHeli>(town, "RideHeli");
    if (!heli || !rides) return;
    rides->m_HeliController = heli;
    town.m_CharacterController->TryStartAbility(rides);
}

static void sitOn(SystemManager& town) {
    auto seat = town.m_VehicleTrigger->m_SitObject;
    if (!seat || !town.m_Sit) return;
    constexpr float press = .05f;              // the same press would let go again
    Invoker::InvokeDelayed([sit = town.m_Sit, seat, zone = town.m_VehicleTrigger] {
        if (!sit || !seat || sit->IsActive()) return;
        sit->SetSitObject(seat);
        if (sit->m_Controller->TryStartAbility(sit) && zone) zone->OFF();
    }, press);
}

static void layOut(ItemObjMakeTrigger& place) {
    ask(place.Maked ? SentakuKind::ItemObjRemove : SentakuKind::ItemObjMake, place.Maked ? "1 " : "7", agreeOrNot());
}

// What a kind needs to be there. Without it the offer was an old one.
static bool inReach(const SystemManager& town, Kind kind) {
    switch (kind) {
    case Kind::SpeedChange: return town.m_SpeedSwitchTrigger.alive();
    case Kind::EVmove: return town.ev.alive();
    case Kind::Danro: return town.danro.alive();
    case Kind::CurtainOpen: return town.m_CurtainOpen.alive();
    case Kind::Botangumi_1F_Laser: case Kind::Botangumi_2F_Laser: case Kind::BoundBombMake: case Kind::BoundBallONOFF: case Kind::PalaceDinner:
        return town.SwitchTrigger && town.SwitchTrigger->get<SwitchSelectTrigger>();
    case Kind::ItemObjMake: return town.SwitchTrigger && town.SwitchTrigger->get<ItemObjMakeTrigger>();
    case Kind::DoorOpen: case Kind::StairsOpen: case Kind::DoorSwitchOpen: case Kind::RotateHandleOnetime:
        return town.SwitchTrigger && town.SwitchTrigger->get<DoorOpen>();
    case Kind::Hikidasi: return town.SwitchTrigger && town.SwitchTrigger->get<HikidasiOpen>();
    case Kind::Ukiwa: return town.mItemIK.alive();
    case Kind::RideHeli: case Kind::BabyCar: case Kind::Mikoshi: case Kind::Bicycle: case Kind::Pole: case Kind::Tetsubou: case Kind::BonDance:
    case Kind::Wadaiko: case Kind::Suikawari: case Kind::KurumaIsu: case Kind::Sanrinsya: case Kind::MicStand: case Kind::Eguitar:
    case Kind::Aguitar: case Kind::Bass: case Kind::Synthe: case Kind::DJset: case Kind::Drumset: case Kind::Tricycle: case Kind::Segway:
        return town.m_VehicleTrigger.alive();
    default: return true;
    }
}

bool TownPrompts::SwitchAction() {
    auto& town = this->town();
    if (!inReach(town, actionSwitchType)) {
        ActionCancel();
        return false;
    }
    auto word = [](const char* key) { return Localize::FindKey(key); };
    auto lever = SwitchTrigger ? SwitchTrigger->get<SwitchSelectTrigger>() : Ref<SwitchSelectTrigger>();
    switch (actionSwitchType) {
    case Kind::SpeedChange: {
        auto& speed = *m_SpeedSwitchTrigger;
        std::string title = std::to_string(speed.Min) + "   /      [ SPEED  " + std::to_string(speed.GetSpeed()) + " ]     /   " + std::to_string(speed.GetMax());
        choose(town, title, {word("SPEED UP"), word("SPEED DOWN")}, SentakuKind::SpeedUpDown, town.object());
        break;
    }
    case Kind::Syogatsu: choose(town, word(""), {word("正月のお飾り"), word("祭り"), word("OFF")}, SentakuKind::JinjaSyogatsuMatsuri); break;
    case Kind::Illumi: choose(town, word("Illumination"), {word("ON"), word("OFF")}, SentakuKind::Illumination); break;
    case Kind::EVcall: choose(town, word("エレベーターに乗る"), {word("YES"), word("NO")}, SentakuKind::EVcall); break;
    case Kind::EVmove:
        if (ev->innerDoor) ev->innerDoor->DoorClose();
        choose(town, word(""), ev->GetFloorsNumText(), SentakuKind::EVmove);
        break;
    case Kind::Danro:
        if (danro->ShowSelectWindow) choose(town, "", {word("Light the stove"), word("Turn off the stove")}, SentakuKind::Danro);
        else danro->ONOFF();
        break;
    case Kind::SwingSpeed: choose(town, word("SPEED CHANGE"), {word("1"), word("2"), word("3"), word("4")}, SentakuKind::SwingSpeed); break;

    case Kind::BotangumiDungeonEnter: choose(town, "", {word("牡丹組に入る")}, SentakuKind::BotangumiEnter); break;
    case Kind::BotangumiDungeonExit1: leaveTower(town, TowerTerrace); break;
    case Kind::BotangumiDungeonExit2:
        leaveTower(town, TowerTop);
        if (auto dungeon = BotangumiDungeonManager::Instance) dungeon->ResetBuilding();
        break;
    case Kind::Botangumi_1F_Laser: case Kind::Botangumi_2F_Laser:
        lever->ChangeSwitch(!lever->ON);
        done(town);
        break;

    case Kind::BoundBombMake: lever->ChangeSwitch(!lever->ON); break;
    case Kind::BoundBallONOFF: case Kind::PalaceDinner: flip(*lever); break;
    case Kind::CurtainOpen: drawCurtain(*m_CurtainOpen); break;
    case Kind::DoorOpen: case Kind::StairsOpen: case Kind::DoorSwitchOpen: case Kind::RotateHandleOnetime: useDoor(*SwitchTrigger->get<DoorOpen>()); break;
    case Kind::Hikidasi: SwitchTrigger->get<HikidasiOpen>()->ActionStart(); break;
    case Kind::DownloadAsset: ask(SentakuKind::DownloadAsset, "3", agreeOrNot()); break;
    case Kind::ItemObjMake: layOut(*SwitchTrigger->get<ItemObjMakeTrigger>()); break;

    case Kind::RideHeli: fly(town); break;
    case Kind::Pole: case Kind::Tetsubou: sitOn(town); break;
    case Kind::Ukiwa: wear(town); break;
    case Kind::BabyCar: case Kind::Mikoshi: case Kind::Bicycle: case Kind::BonDance: case Kind::Wadaiko: case Kind::Suikawari: case Kind::KurumaIsu:
    case Kind::Sanrinsya: case Kind::MicStand: case Kind::Eguitar: case Kind::Aguitar: case Kind::Bass: case Kind::Synthe: case Kind::DJset: case Kind::Drumset:
    case Kind::Tricycle: case Kind::Segway:
        return ride(town);

    case Kind::tmp1: case Kind::tmp2: case Kind::SelectSong: case Kind::ResLoad: break;   // their own areas act
    }
    return true;
}

// ---- Nothing in reach any more ----

void TownPrompts::ActionCancel() {
    Action_SwitchSelectON = Action_GetItemON = false;
    GetItemObj = {};
    ResetAbilityIndicatorShare();
}

void TownPrompts::ChangeClothFlagOFF() {
    Action_ChangeClothON = false;
    VisibleObjChangeCloth = {};
    ResetAbilityIndicatorShare();
}

void TownPrompts::ResetAbilityIndicatorShare() { hidePrompt(town()); }
