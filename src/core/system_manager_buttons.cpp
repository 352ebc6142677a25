// What the buttons of the play screen do, and the player's clone.
#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "characters/yure_manager.hpp"
#include "combat/particle_manager.hpp"
#include "combat/ragdoll_generater.hpp"
#include "core/string_buffer.hpp"
#include "events/impulse.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "look/markers.hpp"
#include "maker/change_cloth_canvas_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/is_rendered.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/carry.hpp"
#include "player/character_footsteps.hpp"
#include "player/character_ik.hpp"
#include "player/fly.hpp"
#include "player/health.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/shopping_trigger.hpp"
#include "ui/canvas_help_manager.hpp"
#include "ui/map_camera.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

constexpr float TimePlus = 59;                 // game seconds
constexpr int   ListDragThreshold = 25;        // pixels
constexpr float PhotoDelay = .1f, CloneSeenAfter = 1, BesideThePlayer = .5f;

static bool pressed(const char* button) { return TouchControls::pressed(button); }
static bool released(const char* button) { return TouchControls::released(button); }

static void playSound(const char* name) {
    if (auto sound = SoundManager::Instance()) sound->PlaySe(name);
}

static void show(const Ref<Object>& thing, bool on) {
    if (thing) thing->setActive(on);
}

static bool alive(const SystemManager& town) {
    auto health = town.m_Character ? town.m_Character->get<Health>() : Ref<Health>();
    return health && health->m_CurrentHealth > 0;
}

static void hideSmallWindows() {
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
    if (auto wardrobe = ChangeClothCanvasManager::Instance) wardrobe->object()->setActive(false);
}

void SystemManager::SwimCancelCheck() {
    if (!SwimModeCancel) return;
    if (!SwimModeNow && !DiveModeNow) TouchRig_ChangeButtonVisible_Adventure();
    SwimModeCancel = false;
}

// ---- Menus that pause the game ----

static void openTalk(SystemManager& town) {
    if (auto shop = ShoppingSentakuManager::Instance) {
        shop->setEnabled(false);
        shop->object()->setActive(false);
    }
    Time::setScale(0);
    town.ShowTalk();
}

static void openMap(SystemManager& town) {
    town.BattleCntAdd({}, true);
    town.PopCalcDelete();
    Time::setScale(0);
    MapCamera::Instance->Show(true);
    auto& now = Surroundings::now();
    town.FogBU = now.fog;
    now.fog = false;
    hideSmallWindows();
    town.MessageClose();
}

static void openSaveSlots(SystemManager& town) {
    Time::setScale(0);
    playSound("Crystal Reward TickS");
    if (!town.m_CanvasSelectSaveSlot) return;
    town.m_CanvasSelectSaveSlot->setActive(true);
    auto slots = town.m_CanvasSelectSaveSlot->allInChildren<Toggle>(true);
    auto settings = SettingManager::Instance;
    if (settings && settings->Slot < static_cast<int>(slots.size())) slots[static_cast<size_t>(settings->Slot)]->set(true);
}

static void chooseMission(SystemManager& town) {
    show(town.TouchRig_Mission, false);
    auto trophies = TrophyManager::Instance;
    auto done = [&](TrophyID level) { return trophies && trophies->MissionCheck(level); };
    std::vector<std::string> levels{"Level1"};
    if (done(TrophyID::GoutouLV1)) levels.push_back("Level2");
    if (done(TrophyID::GoutouLV1) && done(TrophyID::GoutouLV2)) levels.push_back("Level3");
    town.ShowSentakusi("MISSION SELECT", levels, {}, {}, SentakuKind::Goutou);
}

// ---- What acts at once ----

static void ringOrWail(SystemManager& town) {
    if (town.m_Bike) town.m_Bike->SireONOFF();
    else if (town.m_Vehicle)
        if (auto effects = town.m_Vehicle->object()->get<VehicleTireEffects>()) effects->SireONOFF();
    if (auto bicycle = town.m_VehicleBase ? town.m_VehicleBase->object()->get<BicycleController>() : Ref<BicycleController>(); bicycle && bicycle->HasBellSound())
        bicycle->PlayBellSound();
}

static void switchWaterJet(SystemManager& town) {
    auto jet = town.m_Vehicle ? town.m_Vehicle->object()->inChildren<ImpulseTrigger>(true) : Ref<ImpulseTrigger>();
    if (!jet) return;
    jet->object()->setActive(!jet->object()->activeSelf());
    if (jet->object()->activeSelf()) playSound("Water (2)");
}

static void steerFlight(SystemManager& town) {
    auto clone = town.BunshinObj ? town.BunshinObj->get<Fly>() : Ref<Fly>();
    for (auto fly : {town.m_Fly, clone}) {
        if (!fly) continue;
        if (TouchControls::held("Jump")) fly->Jump();
        else fly->JumpOFF();
        if (pressed("Boost")) fly->Boost(true);
    }
}

static void carry(SystemManager& town, bool shoulder) {
    for (size_t i = 0; i < town.TouchRig_CarryChanges.size(); i++) show(town.TouchRig_CarryChanges[i], (i == 1) == shoulder);
    if (auto arms = town.m_Character->get<Carry>()) arms->AnimeNum = shoulder;
}

static void attackFromVehicle(SystemManager& town) {
    if (town.m_Bike) town.m_Bike->Attack();
    else if (town.m_Heli) town.m_Heli->Attack();
}

void SystemManager::OnScreenButtons() {
    if (!m_Character) return;
    if (pressed("Setting")) ShowGameSetting();
    if (pressed("Talk") && alive(*this) && !isWaitingSentaku && m_CharacterStatus && m_CharacterStatus->GiveChara) openTalk(*this);
    if (pressed("Radar") && MapCamera::Instance && alive(*this) && !isWaitingSentaku) openMap(*this);
    if (auto help = CanvasHelpManager::Instance; help && pressed("Help")) {
        Time::setScale(0);
        help->Show();
        SousaCanvasActive(false);
        hideSmallWindows();
    }
    if (auto list = CanvasTrophyManager::Instance; list && released("Trophy")) {
        Time::setScale(0);
        SetDragThreshold(ListDragThreshold);
        list->Show();
        SousaCanvasActive(false);
        hideSmallWindows();
    }
    if (released("TimePlus")) {
        GameTime += TimePlus;
        FrameCnt = 0;
        AItime_UpdateFlagON();
    }
    if (pressed("Siren")) ringOrWail(*this);
    if (pressed("WaterJet")) switchWaterJet(*this);
    if (m_Fly && m_Fly->IsActive()) steerFlight(*this);
    if (pressed("Buy") && alive(*this) && m_ShoppingTrigger) m_ShoppingTrigger->ShoppingCanvasShow();
    if (pressed("Camera")) {
        playSound("camerashutterm");
        SousaCanvasActive(false);
        show(TPC_Canvas, false);
        later("StartScreenShot", PhotoDelay);
    }
    if (pressed("Item") && !DriveModeNow && alive(*this)) {
        MessageClose();
        if (auto list = ItemListManager::Instance) list->ShowCharacterItem(ItemAction::Use, true);
        hideSmallWindows();
    }
    if (pressed("Save")) openSaveSlots(*this);
    if (m_CharacterStatus) {
        if (pressed("Put")) m_CharacterStatus->Put(false);
        if (pressed("Small")) m_CharacterStatus->ChangeSizeSmall();
        if (pressed("Big")) m_CharacterStatus->ChangeSizeBig(false);
    }
    if (pressed("ChangePose") && m_VehicleBase) m_Character->send("ChangeAnimeState", true);
    if (pressed("Mission")) chooseMission(*this);
    if (pressed("Bunshin")) MakeClone();
    if (pressed("CarryShoulder")) carry(*this, true);
    if (pressed("CarryArms")) carry(*this, false);
    if (pressed("PoseMode")) {
        show(TouchRig_PoseMode, false);
        if (auto editor = CanvasCharaEditManager::Instance) editor->Show(true);
    }
    if (pressed("AttackCar") && Attack_CarON) attackFromVehicle(*this);
}

// ---- The clone ----

// It is nobody of its own: without an id, without money, and with no feet that make steps.
static void makeSomebodyElse(Object& clone, float gameTime) {
    for (auto& status : clone.allInChildren<CharacterStatus>(true)) {
        status->Money = 0;
        status->ID = -1;
        if (status->object()->tag() == "Bunshin") continue;
        std::string name = status->name();
        if (auto at = name.find("(Player"); at != std::string::npos) name.erase(at, 7);
        status->object()->setName(name + StringBuffer().Append(gameTime).ToString());
    }
    for (auto& foot : clone.allInChildren<CharacterFootTrigger>(true)) {
        auto thing = foot->object();
        if (auto body = thing->get<Body>()) body->destroy();
        if (auto collider = thing->get<Collider>()) collider->destroy();
        foot->destroy();
    }
    if (auto feet = clone.get<CharacterIK>()) feet->FootIKON = false;
    for (auto& materials : clone.allInChildren<AutoDestroyMaterials>(true)) materials->DestroyON = false;       // they are the player's
    if (auto ball = clone.get<SphereCollider>()) ball->destroy();
    if (auto speech = clone.get<ChatEvent>()) speech->ComeNearTalk = false;
}

void SystemManager::MakeClone() {
    auto effects = ParticleManager::Instance;
    if (BunshinObj) {
        if (effects) effects->MakeParticle(BunshinObj, ParticleKind::SphereRe2, false, false);
        return DelBunshin();
    }
    auto limp = m_Character->get<RagdollGenerater>();
    auto drive = m_Character->get<DriveOmbraVehicle>();
    if ((limp && limp->isRagDoll) || !alive(*this) || (drive && drive->IsActive())) return;

    playSound("cast (2)");
    if (auto arms = m_Character->get<Carry>(); arms && arms->IsActive()) arms->StopAbility(true);
    for (auto& hair : YureManagers)
        if (hair) hair->StopYure(false);
    for (auto& hair : SpringManagers)
        if (hair) hair->StopYure(false);

    BunshinObj = copy(m_Character, m_Character->parent());
    BunshinObj->setLocalPosition(BunshinObj->localPosition() - Right * BesideThePlayer);
    BunshinObj->setTag("Bunshin");
    makeSomebodyElse(*BunshinObj, GameTime);
    if (effects) effects->MakeParticle(BunshinObj, ParticleKind::SphereRe2, false, false);
    if (m_Fly && m_Fly->IsActive())
        if (auto fly = BunshinObj->get<Fly>()) BunshinObj->get<RigidbodyCharacterController>()->TryStartAbility(fly, true);
    if (auto sight = BunshinObj->inChildren<IsRendered>(true)) sight->later("StopBecameInvoke", CloneSeenAfter);
}
