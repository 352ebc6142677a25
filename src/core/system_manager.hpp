#pragma once
#include "core/action_switch_type.hpp"
#include "core/bgm_track.hpp"
#include "core/chara_place.hpp"
#include "core/town_clock.hpp"
#include "look/body_change_type.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/physics.hpp"

#include <array>
#include <memory>
#include <string>
#include <vector>

class Animator;
class AnimatorMonitor;
class BikeControl;
class Camera;
class CameraController;
class CameraHandler;
class CanvasDragArea;
class CharacterAI;
class CharacterStatus;
class ChatHP_UI;
class CurtainOpen;
class DanroActionTrigger;
class DoorOpen;
class EV;
class EVdoor;
class Fly;
class HealthMonitor;
class HelicopterController;
class Inventory;
class IsRendered;
class ItemIK;
class Light;
class LiveMusicManager;
class RigidbodyCharacterController;
class Ride;
class ShoppingTrigger;
class Sit;
class SkinnedShape;
class Sleep;
class SpringManager;
class SwitchSelectTrigger;
class Text;
class VehicleBaseController;
class VehicleCameraController;
class VehicleController;
class VehicleTrigger;
class VisibleObjOnUnlockCloth;
class YuenchiSwitchSpeedTrigger;
class YureManager;
class ClothSimulation;
enum class AbilityStartType;
enum class AbilityStopType;
enum class SentakuKind;
struct Material;

/// The hub of the main scene: clock, places, light, music, the controlled character, its buttons and messages.
/// The clock is a class of its own. Each other side has a source file: core/system_manager_*.cpp for the world, player/system_manager_*.cpp
/// for the player.
class SystemManager : public Component, public TownClock {
public:
    /// A box given by its upper and lower corner.
    struct Area { Vec3 posA, posB; };
    struct ValueList { List<Ref<Object>> Objects; };
    struct RaycastHitDistanceComparer { int operator()(const RayHit& a, const RayHit& b) const; };
    using BodySizeKind = BodyChangeType;

    static Ref<SystemManager> Instance;

    // ---- What the whole game reads ----
    static bool  ButtonJumpVisible, ButtonCrouchVisible, ButtonZoomVisible;
    static bool  Shadow, Shade, ShadowCircle;
    static int   FPS_Limit;
    static double NowFPS;                              ///< measured by the frame-rate meter
    static int   FpsDownCnt, FpsMinusDistance;
    static float DisplayDistance;                      ///< view distance in metres
    static int   MaxCharacter;                         ///< roster slots
    static bool  CameraForDriveSet, TouchRig_LookJoyStickON;
    static int   HeightNow, SchlAreaNow, SchlGymAreaNow;
    static int   FrameCnt;                             ///< the frame's slot, 0 to 30: periodic work picks its own
    static int   GoodsIndexA, GoodsIndexB;
    static bool  SwimModeNow, DiveModeNow, SwimModeCancel;
    static int   LikeAcquaintance, LikeFriend, LikeCloseFriend, LikeBestFriend;
    static const std::array<std::string, 4> PlayerBodyFolders;
    static std::vector<Ref<YureManager>>     YureManagers;
    static std::vector<Ref<SpringManager>>   SpringManagers;
    static std::vector<Ref<ClothSimulation>> ClothRegistry;

    // ---- Scenery flags: triggers write them, the frame's step mirrors them onto the scenery ----
    static bool Visible_GymDoor;
    static std::array<bool, 3> Visible_SchlTyurinCollHits;
    static bool Visible_SchlTukueIsuSet3_1, Visible_SchlTukueIsuSet3_2, Visible_SchlTukueIsuSet2_1, Visible_SchlTukueIsuSet2_2,
        Visible_SchlTukueIsuSet1_1, Visible_SchlTukueIsuSet1_2, Visible_SchlTukueIsuSetLOD1, Visible_SchlTukueIsuSetLOD0Moto;
    static bool Visible_SchlKyukei, Visible_ConvenienceSyohinCollHit1, Visible_ConvenienceSyohinCollHit2, Visible_SusiyaNaka;
    static bool Visible_HomeKagu, Visible_MachiSeaSideCenter, Visible_HomeBokuKagu, Visible_HomeChildrenKagu;
    static bool Visible_JetCoaster, Visible_FreeFallCage, Visible_CoffeeCupDodai, Visible_YuenchiAtt;
    static bool Visible_BeachWave, Visible_BeachCaustic, Flag_BeachFar, Visible_SchlPoolCaustic;

    // ---- Places, view distance, culling ----
    CharaPlace m_CharaPlace = CharaPlace::None;
    Vec3       PlacePos;
    float      HideDistanceSqr = 0;
    List<Ref<CharacterStatus>> HideDistanceCharas;
    std::vector<Area>          BarrierArea;
    Ref<Object> CharacterBoys, CharacterGirls, CharacterClerks, CharacterTeachers, CharacterPolices, CharacterEnemy, CharacterPasserby,
        Chara_MobAll, CarObjs, CarObj;

    CharaPlace NowPlace(Vec3 position, bool withShops, bool setNearClip);
    void CharaOff_MobAll();
    void CharaOff_OtherMain();
    void CharaOff_Boys(bool on);
    void CharaOff_Girls(bool on);
    void CharaOff_Clerks(bool on);
    void CharaOff_Police(bool on);
    void CharaOff_Teachers(bool on);
    void CharaOff_Enemy(bool on);
    void CharaOff_Passerby(bool on);
    void CarOff(bool on);
    void HideTunnelEnemies();
    void BarrierAreaCheck();

    // ---- Slots and their world checks ----
    bool NoticeKateika = false, NoticeKokugo = false, NoticePC = false, NoticeEigo = false, NoticeMarathon = false, NoticeBallet = false;
    void FrameSlotChecks();

    // ---- Light, sky, fog and night lights ----
    int    skyboxID = 0;
    bool   LightFadeOn = false, SkyFadeOn = false;
    Colour LightColorTarget, SkyTintTarget;
    float  LightFadeRate = 0, SkyFadeRate = 2;
    bool   FogBU = false, SkyBoxChanged = false, LightChanged = false, LightRoomON = false, LightRoomONForce = false, isMidnightOn = false;
    Ref<Light>                m_light;
    std::shared_ptr<Material> skyboxMaterial_Morning;
    std::vector<Ref<Object>>  Lights_Night, Lights_Midnight;
    Ref<Object> LightsObj, LightsMidnightObj, LightsLineYuenchiObj, YuenchiKanranLight, SpotLightShow;
    std::string LightsObjRes = "Building/Light/Lights", LightsMidnightRes = "Building/Light/Lights_Midnight",
                LightsLineYuenchiRes = "Building/Light/LightLineYuenchi";

    Colour GetLightTimeColor() const;
    Colour GetSkyboxTimeColor() const;
    void LightUpDown(Colour c, float rate);
    void SkyboxUpDown(Colour c, float rate);
    void LightReset(float rate);
    void SetLightAngle(float x, float y);
    void NightFog(bool on);
    void FogOFF();
    void CarHeadLampONOFF(bool on);
    void RoomLightCheck();
    Routine NightLightsOn();
    Routine MidnightLightsOn();

    // ---- Music and the list of attackers ----
    BGMTrack NextMainBGMID = BGMTrack::None, Sound_BGM_MainID = BGMTrack::None;
    bool     BGM_EventON = false, BGM_DungeonON = false, BGM_MatsuriON = false, BattleMode = false;
    std::array<int, 6>       BattleCnt{};
    std::array<ValueList, 6> BattleObj, BestFriendObj;
    List<Ref<Object>>        EnemyObjs;
    Ref<LiveMusicManager>    mLiveMusicManager;

    void Play_BGM_Main(bool reset);
    void PlayBGM_FromID(BGMTrack id);
    void BattleCntAdd(Ref<Object> attacker, bool add);
    void BattleCheckBGM();
    void Play_BGM_Morning();
    void Play_BGM_Afternoon();
    void Play_BGM_AfterSchool();
    void Play_BGM_Yuenchi();
    void Play_BGM_Battle1();
    void Play_BGM_BattleUFO();
    void Play_BGM_BattleUFOmissionA();
    void Play_BGM_BattleUFOmissionB();
    void Play_BGM_Mizuumi();
    void Play_BGM_ScrubMission();
    void Play_BGM_Xmas1();
    void Play_BGM_Xmas2();
    void Play_BGM_BotangumiInside();
    void Play_BGM_BotangumiInsideBoss();
    void Play_BGM_Matsuri();
    void Play_BGM_TeddyShow();

    // ---- Popularity ----
    bool  PopularityCalcFlag = false;
    float PopularitySum = 0;
    int   PopularityCursor = 0, FriendCount = 0, BestFriendCount = 0;

    void PopCalcBegin();
    void PopularityCalc();
    void PopCalcDelete();

    // ---- The controlled character ----
    Ref<Object>                       m_Character, m_Charactertransform;
    Ref<CharacterStatus>              m_CharacterStatus;
    Ref<CharacterAI>                  m_CharacterAI;
    Ref<RigidbodyCharacterController> m_CharacterController;
    Ref<Inventory>                    m_CharacterInventory;
    Ref<AnimatorMonitor>              m_CharacterAnimatorMonitor;
    Ref<Fly>   m_Fly;
    Ref<Sleep> m_Sleep;
    Ref<Sit>   m_Sit;
    Ref<Ride>  m_Ride;
    int  m_CharaNum = 1;                               ///< 0 the boy, 1 the girl, then the other playable ones
    std::vector<Ref<Object>> ChangeCharacter;          ///< the playable bodies; entries may be empty
    std::vector<int>         pid;                      ///< their roster ids, -1 for none
    std::array<std::string, 6> m_CharacterFileName;
    std::array<int, 6>         m_CharacterFaceNum{};
    std::array<Vec3, 6>        m_CharacterFacePos;
    std::array<Ref<Object>, 6> NewClothBodies;
    List<std::string>          ClothObjFileName = List<std::string>(5);
    Ref<Object> BunshinObj, PlayerTriggerDummy, BlobShadow;
    Ref<HealthMonitor> m_HealthMonitor;
    std::array<Ref<Object>, 2> CanvasMark_MySeat;
    std::vector<Ref<VisibleObjOnUnlockCloth>> visibleObjOnUnlockCloth; ///< hidden until an outfit is unlocked
    bool  ChangeCharaAION = true, isCharacterSitting = false, isCharacterSat = false;
    Vec3  cPos;                                        ///< the player's position, taken this frame
    float Mx = 0, My = 0, Mz = 0;
    std::vector<Ref<SkinnedShape>> PlayerSkinnedMeshes = std::vector<Ref<SkinnedShape>>(20);

    void ChangeSelectCharacter(int index, bool full);
    void SwitchPlayerCharacter(int index);
    void DelBunshin();
    void GetSkinnedMeshRenderer();
    void SkinnedMeshRendererVisible(bool on);
    void CharacterUnVisible(Ref<Object> character);
    void TriggerDummyMove();
    void TriggerDummyDisable();
    void UnequipPlayerItem();
    Ref<Object> GetCharacterObjFromID(int id);
    int   GetPlayerNum(Ref<Object> character);         ///< 5 for none
    int   GetPlayerNum();
    void  RespawnPlayer();
    float GetDistancePlayer(Vec3 point) const;         ///< squared metres
    bool  InSusiya() const;
    int   GetBestFriendsCnt(bool recount);
    void  RemoveBestFriendsBlush();
    void  HideUI(bool hide);

    // ---- Kinds of bodies, read from their names ----
    static bool isBoy(Ref<Object> body);
    static bool isGirl(Ref<Object> body);
    static bool isChild(Ref<Object> body);
    static bool isCatButler(Ref<Object> body);
    static bool isTeddy(Ref<Object> body);
    static bool isKitten(Ref<Object> body);
    static bool isAltRigModel(Ref<Object> body);
    static bool isFaceModel(Ref<Object> body);
    static int  GetCharaNum(Ref<Object> body);
    static Ref<Object> GetRoot(Ref<Object> body);
    static std::string GetBetweenString(const std::string& start, const std::string& end, const std::string& text);

    // ---- Outfit and body ----
    bool RestoreChangeCloth = false, ClothErrorShown = false;
    void ChangeClothPlayer(Ref<Object> body, bool resetNames, bool updateFileName, Ref<Object> readyBody);
    void ChangeClothPlayerLater();
    void HairPhysicsONOFF(bool on, bool playerOnly);
    void ChangeBodySize(Ref<Object> character, BodySizeKind kind);
    void BlobShadowONOFF(bool on);

    // ---- Camera ----
    Ref<Camera>           mainCamera, m_Camera;
    Ref<Object>           m_CameraBehind;
    Ref<CameraController> m_CameraController;
    Ref<CameraHandler>    m_CameraHandler;
    bool  PoseModeCamera = false;
    float SavedFixedDeltaTime = 0.3f;                  ///< the physics step that input coming back restores

    void CameraStateReset();
    void CameraChangeBehind(bool roll);
    void CameraResetFromBehind();
    void CameraChangeVehicleBehind(bool on);
    void CameraChangeLookatTarget(Ref<Object> target, float distance, Vec3 offset = {});
    void CameraReset();
    void CameraOFF();
    void CameraChangeFreeFall();
    void CameraSpeedSet(float x, float y);
    void TouchRig_LookJoySickONOFF(bool on);
    void TouchRig_LookActive(bool show);
    void SetDragThreshold(int pixels);
    void SetDragThreshold_Game();
    void SetDragThreshold_ScrollView();
    static bool IsUiHit(Vec2 point);

    // ---- Vehicles ----
    bool DriveModeNow = false, isSportsCar = false, TrophyCar230Clear = false, Attack_CarON = false;
    int  SpeedValue = 0, VehicleCameraMode = 0;
    Ref<VehicleController>              m_Vehicle;
    std::vector<Ref<VehicleController>> SceneCars;
    Ref<VehicleCameraController>        m_VehicleCameracontroller, m_BikeCameracontroller;
    Ref<VehicleBaseController>          m_VehicleBase;
    Ref<BikeControl>                    m_Bike;
    Ref<HelicopterController>           m_Heli;

    // ---- Talk, choices, messages ----
    int   ChoiceSentakusi = -1;                        ///< the chosen option, -1 while none is
    bool  isWaitingSentaku = false;
    float TalkTimeLimit = 20, TalkTimeCnt = 0, TalkProbeRadius = 0.3f;
    float TalkButtonGrace = 0;                         ///< seconds for which Talk stays after the partner left
    Ref<ShoppingTrigger> m_ShoppingTrigger;
    Ref<Object> m_ShopCharacter;
    RayHit   ProbeHit;
    uint32_t PlayerLayerMask = 0, RagdollLayerMask = 0;
    bool     WasMoving = true;
    float    TapDeadline = 0;

    Ref<Object> m_CanvasTalk, m_CanvasCommand, m_Message, m_CanvasGetMessage, m_CanvasSystemMessage, m_CanvasEventNotice;
    Ref<Text>   m_MessageText, GetMessageTxt, SystemMessageTxt, m_EventNoticeText;
    std::vector<std::string> MessageLines, EventNoticeTxt;
    std::string HeldBackMessage;                       ///< came while a settings page was open
    float MessageTimer = 0, ProcessingTimer = 0;
    Ref<Object> ChatFukidasiBase;
    std::array<Ref<ChatHP_UI>, 10> ChatBubbles;

    void ShowTalk();
    void HideTalk();
    void ReleaseTalkPartner();
    void SetTalkCnt(float seconds);
    void ShowSentakusi(const std::string& title, const std::vector<std::string>& options, Ref<Object> eventCharacter,
                       Ref<Object> eventObject, SentakuKind kind);
    void HideSentakusi();
    void MessageAdd(const std::string& text, float seconds);
    void MessageClose();
    void MessageTimePlus(float limit, float seconds);
    void MessageTimePlus(float seconds);
    void ShowNowLoading(bool show);
    void MessageProcessTimePlus();
    void AItime_UpdateFlagON();                        ///< everybody looks at the timetable anew, which takes a moment
    void AddSystemMessage(const std::string& text, float seconds);
    void ItemGetMessageShow(const std::string& text);
    void ShowEventNotice(const std::string& text);
    void ShowNextEventNotice();
    void HideEventNoticeInvoke();
    void JimakuNewText(const std::string& text, float seconds);
    void JimakuExpireCheck();
    void ChatNewText(Ref<Object> character, const std::string& text, float height, float distance, float seconds, Ref<Object> anchor);
    void HideChatFromCharacter(Ref<Object> character);
    void SetChatSize(int fontSize);
    void ShowChatLifeBar(bool show);
    void MoneyAddPay(int amount, bool sound, Ref<Object> character = {});
    int  SearchRagdoll(Ref<Object> centre, bool revive, bool includeCarried, float radius);

    // ---- Actions in reach ----
    bool  Action_SaisenON = false, SaisenNG = false, Action_ChangeClothON = false, Action_GetItemON = false, Action_SwitchSelectON = false;
    float ChangeClothCooldown = 0;
    ActionSwitchType actionSwitchType = ActionSwitchType::SpeedChange;
    Ref<Object>              GetItemObj, SwitchTrigger, VisibleObjChangeCloth, AbilityIndicatorShare;
    Ref<VehicleTrigger>      m_VehicleTrigger;
    Ref<YuenchiSwitchSpeedTrigger> m_SpeedSwitchTrigger;
    Ref<CurtainOpen>         m_CurtainOpen;
    Ref<EV>                  ev;
    Ref<EVdoor>              evDoor;
    Ref<DanroActionTrigger>  danro;
    Ref<ItemIK>              mItemIK;
    List<Ref<Object>>        Illuminations, ChangeClothTriggers;
    List<Vec3>               TriggerCubesA, TriggerCubesB;

    void ActionCancel();
    void ChangeClothFlagOFF();
    void ResetAbilityIndicatorShare();

    // ---- Touch buttons ----
    Ref<Object> TouchRig_MoveJoyStick, TouchRig_LookJoyStick, TouchRig_LookTrackpad, TouchRig_ButtonFire, TouchRig_ButtonZoom,
        TouchRig_ButtonJump, TouchRig_ButtonAction, TouchRig_ButtonJetPack, TouchRig_ButtonDive, TouchRig_ButtonWeaponR,
        TouchRig_ButtonTalk, TouchRig_ButtonBuy, TouchRig_ButtonCamera, TouchRig_ButtonSave, TouchRig_Setting, TouchRig_ButtonHelp,
        TouchRig_ButtonRadar, TouchRig_ButtonTrophy, TouchRig_ButtonWeapon, TouchRig_WheelControll, TouchRig_ButtonGasPedal,
        TouchRig_ButtonBrakePedal, TouchRig_ButtonHeliGasPedal, TouchRig_ButtonHeliBrakePedal, TouchRig_ButtonSiren, TouchRig_CarLight,
        TouchRig_HeliLight, TouchRig_WaterJet, TouchRig_CarCameraChange, TouchRig_AttackCar, TouchRig_Boost, TouchRig_ButtonPut,
        TouchRig_ChangePose, TouchRig_Mission, TouchRig_Bunshin, TouchRig_PoseMode, TPCCanvas_RightHandWeapon;
    std::vector<Ref<Object>> TouchRig_ChangeSizes, TouchRig_ButtonRepairs, TouchRig_CarryChanges;

    void TouchRig_ChangeButtonVisible_Adventure();
    void TouchRig_ChangeButtonVisible_Swim();
    void TouchRig_ChangeButtonVisible_Dive();
    void TouchRig_ChangeButtonVisible_Car();
    void TouchRig_HideButtonOnDie();
    void TouchRig_ChangeButtonVisible_Buy(bool show);
    void TouchRig_ChangeButtonVisible_Camera(bool show);
    void SetSmallButtonLayout();
    void AliceButtonVisible();
    void PoliceButtonVisible();
    void BunshinButtonVisible();
    void ShowCarSpeed(bool on);
    void CarRepair();

    // ---- Menus, pausing, the gate of gameplay input ----
    Ref<Object> TPC_Canvas, m_CanvasSystemSetting, m_CanvasGameSetting, m_CanvasUserController, m_CanvasCarSpeed, m_CanvasScore,
        m_CanvasCharaEdit, m_CanvasSelectSaveSlot, m_CanvasEnemyUI, m_CanvasFriendlyFire, LifeImage;
    Ref<Text>   m_CanvasCarSpeedText;
    std::vector<Ref<Object>> HideUIs, HideUIsList, AbilityIndicators;
    std::vector<Ref<DoorOpen>> DoorAnimeObj;           ///< doors that move now
    float ButtonLockTime = 0;
    bool  NowBackToTheTitle = false;

    void SousaCanvasActive(bool on);
    void ShowTouchRigCanvas(bool show);
    void ShowGameSetting();
    void HideGameSetting();
    void ShowSystemSetting();
    void ReShowSystemSetting();
    void ReShowSystemSetting2();
    void SettingBack();
    void SettingBackRecheck();
    void ShowCanvasPlayVideoAd();
    void Title();
    static Ref<Component> AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                                     AbilityStartType start, AbilityStopType stop);
    void DoorAnimeObjSet(Ref<DoorOpen> door);
    void DoorAnimeObjDestory(Ref<DoorOpen> door);
    void LogMessage(const std::string& text);

    // ---- Scenery driven by the flags ----
    Ref<Object> Mesh_SchlTukueIsuSet3_2, Mesh_SchlTukueIsuSet3_1, Mesh_SchlTukueIsuSet2_2, Mesh_SchlTukueIsuSet2_1,
        Mesh_SchlTukueIsuSet1_2, Mesh_SchlTukueIsuSet1_1, Mesh_SchlTukueIsuSetLOD1, Mesh_GymDoor, SchlPoolCaustic, Beach,
        ConvenienceOdenYuge, GaParentObj, Mesh_JetCoaster, Mesh_FreeFallNoriba, Mesh_FreeFallCage, Mesh_CoffeeCupDodai;
    std::vector<Ref<Object>> Obj_ConSyohinsA, Obj_ConSyohinsB, Human_YuenchiStaff;
    Ref<Object> Human_Susiya1, Human_Conveni1, Human_Cafe1;
    Ref<IsRendered> BeachRendered;
    bool HumanConveniRunaway = false;

    static void VisibleArea(const std::string& areaName, int index, bool on);

    // ---- Warps ----
    Ref<Object> WarpPointHome, WarpPointCarRepairShop, WarpPointBotangumiInside, WarpPointLake;
    void Warp(Ref<Object> marker);
    void EnableClothAfterWarp();
    void FreeMemoryAfterWarp();

    // ---- Memory and odds ----
    bool FreeMemoryFlag = false, isLowMemory = false, AssetsFreedOnce = false;
    void MemoryFreeInvoke();
    void OnLowMemory();
    void FPS_Visible(bool on);
    void StartScreenShot();
    void ResetAll();
    static std::vector<Ref<Object>> FindObjectsInLayer(int layer);
    void ResumeDanceBGM();
    void PauseDanceBGM();
    void SaveButtonCheck();

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    // The frame's step, in its order. Where one says false, the rest of the frame's step is left out.
    void TakePlayerPosition();
    void AdjustFarClip();
    void CullOneByDistance();
    void EarlySlotWork();
    void VehicleStep();
    void TalkProbe();
    void RagdollProbe();
    void CheckMainMusic();
    void SwitchTimeBand();
    void DailyReset();
    void ClassNotices();
    void FadeLightAndSky();
    void SwimCancelCheck();
    void TapSelectProps();
    void OnScreenButtons();
    void MakeClone();
    bool ActionPrompts();
    void PickItemUp();
    bool SwitchAction();
    void MirrorSceneryFlags();
    void MirrorGoods(std::vector<Ref<Object>>& goods, int& index);
    void MessageTimers();
    void ShowPopularity();

    // The player's side changes bodies
    void LeaveBody(Object& old, Ref<Object> next);
    void TakeBody(Object& body);
    void FindBodyParts();
    void LookRoundAfterChange();
    void PickUpCarriedAgain();
    bool PlaysWithPoses() const;
    std::string OutfitPath(const Object& body, bool resetNames);
    void RememberOutfit(const std::string& path);
    void EmptyHands(Object& old);
    void MoveInto(Object& body, Object& old);

    // Steps of the player's side that run later by name
    void PlayerLookAtIKOff();
    void CarriedAnimatorOff();
    void CarriedAnimatorRebind();

    /// What the scenery showed last; all true at first, so the first frame hides what its flag says is off.
    struct Shown {
        bool desk32 = true, desk31 = true, desk22 = true, desk21 = true, desk12 = true, desk11 = true, deskFar = true, gymDoor = true, pool = true,
             moths = true, store = true, home = true, sushi = true, seaside = true, coaster = true, freeFall = true, cups = true;
    } shown;

    friend struct SystemManagerRegistration;           // gives scenes and delayed calls the private steps too
};
