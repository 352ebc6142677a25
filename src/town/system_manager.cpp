// The heart of the main scene: how it wakes, how it starts, and the order of its frame.
#include "town/system_manager.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/inventory.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/device.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/options.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/camera_handler.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "start/load_game_manager.hpp"
#include "talk/chat_hp_ui.hpp"
#include "traffic/police_manager.hpp"
#include "ui/canvas_info_manager.hpp"
#include "ui/canvas_weather_manager.hpp"
#include "ui/frame_rate_counter.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

constexpr int   Slots = 31;
constexpr float Morning = 25'200, LateAfternoon = 57'600;              // between them rooms need no light
constexpr float SaveButtonDelay = .1f;

// Layers of small things, and the metres from which on they are left out.
constexpr std::pair<const char*, float> shortSighted[] = {{"SmallNear", 25}, {"Goods", 70}, {"Furniture", 25}, {"Tiny", 15}, {"Plants", 30}};

void SystemManager::onWake() {
    Instance = this;
    SwimModeNow = DiveModeNow = SwimModeCancel = false;
    for (auto& camera : World::findTagged("MainCamera")) {
        if (!mainCamera) mainCamera = camera->get<Camera>();
        if (!m_CameraController) m_CameraController = camera->get<CameraController>();
    }
    if (!m_Camera) m_Camera = mainCamera;
    SavedFixedDeltaTime = Time::physicsStep();
    PlayerLayerMask = layerMask({"Player"});
    RagdollLayerMask = layerMask({"Ragdoll"});
    Time::setScale(1);
    auto way = SettingManager::Instance ? LoadGameManager::Instance() : nullptr;
    if (way && way->LoadFlag) SaveGameManager::LoadGameStatus();   // the school looks up its weekday when it starts
    if (!Options::given().clock.empty()) GameTime = Options::given().clockSeconds();
    if (!skyboxMaterial_Morning) skyboxMaterial_Morning = std::make_shared<Material>();
    skyboxMaterial_Morning->setColour(GetSkyboxTimeColor(), "_Tint");
    if (m_light) m_light->colour = GetLightTimeColor();

    pid.assign(ChangeCharacter.size(), -1);
    for (size_t i = 0; i < ChangeCharacter.size(); i++) {
        auto& body = ChangeCharacter[i];
        if (!body) continue;
        if (auto ball = static_cast<int>(i) == m_CharaNum ? Ref<SphereCollider>() : body->get<SphereCollider>()) ball->setEnabled(false);
        if (auto status = body->get<CharacterStatus>()) pid[i] = status->ID;
    }
}

static void hide(std::initializer_list<Ref<Object>> all) {
    for (auto& one : all)
        if (one) one->setActive(false);
}

static void takePlayer(SystemManager& town) {
    auto& body = *town.m_Character;
    town.m_Charactertransform = town.m_Character;
    if (town.BlobShadow) town.BlobShadow->setParent(town.m_Character, Object::Keep::Local);
    town.m_CharacterController = body.get<RigidbodyCharacterController>();
    town.m_CharacterInventory = body.get<Inventory>();
    town.m_CharacterAnimatorMonitor = body.get<AnimatorMonitor>();
    town.m_CharacterStatus = body.get<CharacterStatus>();
    town.m_CharacterAI = body.get<CharacterAI>();
    town.m_Fly = body.get<Fly>();
    town.m_Sleep = body.get<Sleep>();
    town.m_Ride = body.get<Ride>();
    town.m_Sit = body.get<Sit>();

    town.m_CameraController->SetCharacter(town.m_Character);
}

// "--place" on the command line: a named point of the town, or x,y,z.
static void putWhereAsked(SystemManager& town, const std::string& place) {
    if (place.empty()) return;
    Vec3 at;
    if (std::sscanf(place.c_str(), "%f,%f,%f", &at.x, &at.y, &at.z) != 3) {
        auto point = World::find(place);
        if (!point) return logError("The town has no place \"" + place + "\"");
        at = point->position();
        town.m_Character->setRotation(point->rotation());
    }
    town.m_Character->setPosition(at);
    town.m_CameraController->ImmediatePosition();
}

static void makeChatBubbles(SystemManager& town) {
    auto canvas = World::find("CanvasEnemyUI");
    if (!town.ChatFukidasiBase || !canvas) return;
    for (auto& bubble : town.ChatBubbles) {
        auto made = copy(town.ChatFukidasiBase, canvas);
        bubble = made->get<ChatHP_UI>();
        if (!bubble) continue;
        auto text = [&](const char* path) {
            auto child = made->find(path);
            return child ? child->get<Text>() : Ref<Text>();
        };
        if (!bubble->NameText) bubble->NameText = text("Name");
        if (!bubble->ChatText) bubble->ChatText = text("Fukidashi/ChatText");
    }
}

void SystemManager::onStart() {
    device().onLowMemory = [] {
        if (Instance) Instance->OnLowMemory();
    };
    LastWeek = week;
    hide({TouchRig_ButtonSave});
    later("SaveButtonCheck", SaveButtonDelay);
    if (!m_CameraController) return setEnabled(false);

    m_CameraHandler = m_CameraController->object()->get<CameraHandler>();
    if (m_Character) {
        takePlayer(*this);
        AliceButtonVisible();
        BunshinButtonVisible();
        putWhereAsked(*this, Options::given().place);
    }
    hide({m_CanvasGameSetting, m_CanvasSystemSetting, m_CanvasCommand, m_CanvasTalk, m_CanvasCarSpeed});
    if (auto editor = CanvasCharaEditManager::Instance) editor->InitializeEditChara();
    if (auto weather = CanvasWeatherManager::Instance) weather->FogOFF();
    makeChatBubbles(*this);
    if (auto settings = SettingManager::Instance) {
        ShowChatLifeBar(settings->LifeBar);
        SetChatSize(settings->ChatSize);
    }
    mainCamera->layerDistances.fill(0);
    for (auto& [layer, metres] : shortSighted) mainCamera->layerDistances[static_cast<size_t>(layerNamed(layer))] = metres;
    Play_BGM_Morning();
    PopCalcBegin();
    Localize::RefreshLocalizeStrs();
}

void SystemManager::onStep() {
    if (!AssetsFreedOnce) {
        AssetsFreedOnce = true;
        Resources::releaseUnused();
    }
    TakePlayerPosition();
    AdjustFarClip();
    CullOneByDistance();
    EarlySlotWork();
    VehicleStep();
    TalkProbe();
    RagdollProbe();
    AdvanceClock();
    if (FrameCnt == 0 || Time::scale() != 1) {
        TimeTextAndChimes(m_CharacterStatus ? m_CharacterStatus->Money : 0);
        CheckMainMusic();
        SwitchTimeBand();
    }
    auto settings = SettingManager::Instance;
    bool rooms = !settings || settings->RoomLight || LightRoomONForce || LightRoomON;
    if ((GameTime < Morning || GameTime > LateAfternoon) && rooms) RoomLightCheck();
    FrameCnt = (FrameCnt + 1) % Slots;
    FrameSlotChecks();
    FadeLightAndSky();
    SwimCancelCheck();
    FollowWildRide();
    TapSelectProps();
    OnScreenButtons();
    if (!ActionPrompts()) return;              // whoever gets off or up ends the frame's step

    if (isWaitingSentaku && ChoiceSentakusi >= 0) {
        isWaitingSentaku = false;
        HideSentakusi();
    }
    MirrorSceneryFlags();
    MoveDoors();
    MessageTimers();
    if (m_Character && Time::scale() != 0) PopularityCalc();
}

// ---- Odds ----

void SystemManager::FPS_Visible(bool on) {
    if (auto meter = object()->get<FrameRateCounter>()) meter->setEnabled(on);
    if (auto info = CanvasInfoManager::Instance; info && info->FPS) info->FPS->setActive(on);
}

void SystemManager::ResetAll() {
    if (auto police = PoliceManager::Instance) police->ClearPolice();
}

std::vector<Ref<Object>> SystemManager::FindObjectsInLayer(int layer) { return World::inLayer(layer); }
