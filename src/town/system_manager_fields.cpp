// What the whole game shares of the central manager, what scenes set on it, and what buttons, events and delayed calls find by name.
#include "music/live_music_manager.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "player/health_monitor.hpp"
#include "town/system_manager.hpp"

Ref<SystemManager> SystemManager::Instance;

template<class Side> Ref<Side> TownSide<Side>::here() { return SystemManager::Instance; }
template<class Side> Side& TownSide<Side>::now() { return *SystemManager::Instance; }
template<class Side> Component& TownSide<Side>::hub() { return town(); }
template class TownSide<TownHours>;
template class TownSide<TownClock>;
template class TownSide<TownDoors>;
template class TownSide<TownMemory>;
template class TownSide<TownPlaces>;
template class TownSide<TownSky>;
template class TownSide<TownMusic>;
template class TownSide<TownScenery>;
template class TownSide<TownWarps>;
template class TownSide<TownPopularity>;
template class TownSide<TownPlayer>;
template class TownSide<TownOutfits>;
template class TownSide<TownCamera>;
template class TownSide<TownVehicles>;
template class TownSide<TownTalk>;
template class TownSide<TownMessages>;
template class TownSide<TownPrompts>;
template class TownSide<TownButtons>;
template class TownSide<TownMenus>;

static const RegisterRecord<SystemManager::Area> area([](Fields<SystemManager::Area>& it) {
    it.field("posA", &SystemManager::Area::posA);
    it.field("posB", &SystemManager::Area::posB);
});

struct SystemManagerRegistration {
    using M = SystemManager;
    using It = Fields<SystemManager>;

    static void all(It& it) {
        world(it);
        places(it);
        scenery(it);
        player(it);
        buttons(it);
        canvases(it);
        calls(it);
    }

    static void world(It& it) {
        it.field("GameTime", &M::GameTime);
        it.field("ClockFactor", &M::ClockFactor);
        it.field("day", &M::day);
        it.field("week", &M::week);
        it.field("m_CanvasTimeText", &M::m_CanvasTimeText);
        it.field("m_light", &M::m_light);
        it.field("Lights_Night", &M::Lights_Night);
        it.field("Lights_Midnight", &M::Lights_Midnight);
        it.field("AfterSchoolObstacles", &M::AfterSchoolObstacles);
        it.field("YuenchiKanranLight", &M::YuenchiKanranLight);
        it.field("SpotLightShow", &M::SpotLightShow);
        it.field("mLiveMusicManager", &M::mLiveMusicManager);
    }

    static void places(It& it) {
        it.field("BarrierArea", &M::BarrierArea);
        it.field("CharacterBoys", &M::CharacterBoys);
        it.field("CharacterGirls", &M::CharacterGirls);
        it.field("CharacterClerks", &M::CharacterClerks);
        it.field("CharacterTeachers", &M::CharacterTeachers);
        it.field("CharacterPolices", &M::CharacterPolices);
        it.field("CharacterEnemy", &M::CharacterEnemy);
        it.field("CharacterPasserby", &M::CharacterPasserby);
        it.field("Chara_MobAll", &M::Chara_MobAll);
        it.field("CarObjs", &M::CarObjs);
        it.field("WarpPointHome", &M::WarpPointHome);
        it.field("WarpPointBotangumiInside", &M::WarpPointBotangumiInside);
    }

    static void scenery(It& it) {
        it.field("Mesh_SchlTukueIsuSet3_2", &M::Mesh_SchlTukueIsuSet3_2);
        it.field("Mesh_SchlTukueIsuSet3_1", &M::Mesh_SchlTukueIsuSet3_1);
        it.field("Mesh_SchlTukueIsuSet2_2", &M::Mesh_SchlTukueIsuSet2_2);
        it.field("Mesh_SchlTukueIsuSet2_1", &M::Mesh_SchlTukueIsuSet2_1);
        it.field("Mesh_SchlTukueIsuSet1_2", &M::Mesh_SchlTukueIsuSet1_2);
        it.field("Mesh_SchlTukueIsuSet1_1", &M::Mesh_SchlTukueIsuSet1_1);
        it.field("Mesh_SchlTukueIsuSetLOD1", &M::Mesh_SchlTukueIsuSetLOD1);
        it.field("Mesh_GymDoor", &M::Mesh_GymDoor);
        it.field("SchlPoolCaustic", &M::SchlPoolCaustic);
        it.field("Beach", &M::Beach);
        it.field("ConvenienceOdenYuge", &M::ConvenienceOdenYuge);
        it.field("GaParentObj", &M::GaParentObj);
        it.field("Mesh_JetCoaster", &M::Mesh_JetCoaster);
        it.field("Mesh_FreeFallNoriba", &M::Mesh_FreeFallNoriba);
        it.field("Mesh_FreeFallCage", &M::Mesh_FreeFallCage);
        it.field("Mesh_CoffeeCupDodai", &M::Mesh_CoffeeCupDodai);
        it.field("Obj_ConSyohinsA", &M::Obj_ConSyohinsA);
        it.field("Obj_ConSyohinsB", &M::Obj_ConSyohinsB);
        it.field("Human_YuenchiStaff", &M::Human_YuenchiStaff);
        it.field("Human_Susiya1", &M::Human_Susiya1);
        it.field("Human_Conveni1", &M::Human_Conveni1);
    }

    static void player(It& it) {
        it.field("m_Character", &M::m_Character);
        it.field("m_CharaNum", &M::m_CharaNum);
        it.field("ChangeCharacter", &M::ChangeCharacter);
        it.field("BlobShadow", &M::BlobShadow);
        it.field("m_HealthMonitor", &M::m_HealthMonitor);
        it.field("CanvasMark_MySeat", &M::CanvasMark_MySeat);
        it.field("mainCamera", &M::mainCamera);
        it.field("m_Camera", &M::m_Camera);
        it.field("m_CameraBehind", &M::m_CameraBehind);
        it.field("ChatFukidasiBase", &M::ChatFukidasiBase);
        it.field("AbilityIndicatorShare", &M::AbilityIndicatorShare);
    }

    static void buttons(It& it) {
        it.field("TouchRig_MoveJoyStick", &M::TouchRig_MoveJoyStick);
        it.field("TouchRig_LookJoyStick", &M::TouchRig_LookJoyStick);
        it.field("TouchRig_LookTrackpad", &M::TouchRig_LookTrackpad);
        it.field("TouchRig_ButtonFire", &M::TouchRig_ButtonFire);
        it.field("TouchRig_ButtonZoom", &M::TouchRig_ButtonZoom);
        it.field("TouchRig_ButtonJump", &M::TouchRig_ButtonJump);
        it.field("TouchRig_ButtonAction", &M::TouchRig_ButtonAction);
        it.field("TouchRig_ButtonJetPack", &M::TouchRig_ButtonJetPack);
        it.field("TouchRig_ButtonDive", &M::TouchRig_ButtonDive);
        it.field("TouchRig_ButtonWeaponR", &M::TouchRig_ButtonWeaponR);
        it.field("TouchRig_ButtonTalk", &M::TouchRig_ButtonTalk);
        it.field("TouchRig_ButtonBuy", &M::TouchRig_ButtonBuy);
        it.field("TouchRig_ButtonCamera", &M::TouchRig_ButtonCamera);
        it.field("TouchRig_ButtonSave", &M::TouchRig_ButtonSave);
        it.field("TouchRig_Setting", &M::TouchRig_Setting);
        it.field("TouchRig_ButtonHelp", &M::TouchRig_ButtonHelp);
        it.field("TouchRig_ButtonRadar", &M::TouchRig_ButtonRadar);
        it.field("TouchRig_ButtonTrophy", &M::TouchRig_ButtonTrophy);
        it.field("TouchRig_ButtonWeapon", &M::TouchRig_ButtonWeapon);
        it.field("TouchRig_WheelControll", &M::TouchRig_WheelControll);
        it.field("TouchRig_ButtonGasPedal", &M::TouchRig_ButtonGasPedal);
        it.field("TouchRig_ButtonBrakePedal", &M::TouchRig_ButtonBrakePedal);
        it.field("TouchRig_Handbrake", &M::TouchRig_Handbrake);
        it.field("TouchRig_ButtonHeliGasPedal", &M::TouchRig_ButtonHeliGasPedal);
        it.field("TouchRig_ButtonHeliBrakePedal", &M::TouchRig_ButtonHeliBrakePedal);
        it.field("TouchRig_ButtonSiren", &M::TouchRig_ButtonSiren);
        it.field("TouchRig_CarLight", &M::TouchRig_CarLight);
        it.field("TouchRig_HeliLight", &M::TouchRig_HeliLight);
        it.field("TouchRig_WaterJet", &M::TouchRig_WaterJet);
        it.field("TouchRig_CarCameraChange", &M::TouchRig_CarCameraChange);
        it.field("TouchRig_AttackCar", &M::TouchRig_AttackCar);
        it.field("TouchRig_Boost", &M::TouchRig_Boost);
        it.field("TouchRig_ButtonPut", &M::TouchRig_ButtonPut);
        it.field("TouchRig_ChangePose", &M::TouchRig_ChangePose);
        it.field("TouchRig_Mission", &M::TouchRig_Mission);
        it.field("TouchRig_Bunshin", &M::TouchRig_Bunshin);
        it.field("TouchRig_PoseMode", &M::TouchRig_PoseMode);
        it.field("TPCCanvas_RightHandWeapon", &M::TPCCanvas_RightHandWeapon);
        it.field("TouchRig_ChangeSizes", &M::TouchRig_ChangeSizes);
        it.field("TouchRig_ButtonRepairs", &M::TouchRig_ButtonRepairs);
        it.field("TouchRig_CarryChanges", &M::TouchRig_CarryChanges);
    }

    static void canvases(It& it) {
        it.field("TPC_Canvas", &M::TPC_Canvas);
        it.field("m_CanvasTalk", &M::m_CanvasTalk);
        it.field("m_CanvasCommand", &M::m_CanvasCommand);
        it.field("m_Message", &M::m_Message);
        it.field("m_CanvasGetMessage", &M::m_CanvasGetMessage);
        it.field("m_CanvasSystemMessage", &M::m_CanvasSystemMessage);
        it.field("m_CanvasEventNotice", &M::m_CanvasEventNotice);
        it.field("m_MessageText", &M::m_MessageText);
        it.field("GetMessageTxt", &M::GetMessageTxt);
        it.field("SystemMessageTxt", &M::SystemMessageTxt);
        it.field("m_EventNoticeText", &M::m_EventNoticeText);
        it.field("m_CanvasSystemSetting", &M::m_CanvasSystemSetting);
        it.field("m_CanvasGameSetting", &M::m_CanvasGameSetting);
        it.field("m_CanvasUserController", &M::m_CanvasUserController);
        it.field("m_CanvasCarSpeed", &M::m_CanvasCarSpeed);
        it.field("m_CanvasCarSpeedText", &M::m_CanvasCarSpeedText);
        it.field("m_CanvasScore", &M::m_CanvasScore);
        it.field("m_CanvasCharaEdit", &M::m_CanvasCharaEdit);
        it.field("m_CanvasSelectSaveSlot", &M::m_CanvasSelectSaveSlot);
        it.field("m_CanvasEnemyUI", &M::m_CanvasEnemyUI);
        it.field("m_CanvasFriendlyFire", &M::m_CanvasFriendlyFire);
        it.field("HideUIs", &M::HideUIs);
    }

    static void calls(It& it) {
        it.handler("SaveButtonCheck", &M::SaveButtonCheck);
        it.handler("ChangeClothPlayerLater", &M::ChangeClothPlayerLater);
        it.handler("StartScreenShot", &M::StartScreenShot);
        it.handler("PhotoTaken", &M::PhotoTaken);
        it.handler("MemoryFreeInvoke", &M::MemoryFreeInvoke);
        it.handler("EnableClothAfterWarp", &M::EnableClothAfterWarp);
        it.handler("FreeMemoryAfterWarp", &M::FreeMemoryAfterWarp);
        it.handler("NextTime", &M::NextTime);
        it.handler("Warp", &M::Warp);
        it.handler("ChangeSelectCharacter", &M::ChangeSelectCharacter);
        it.handler("SwitchPlayerCharacter", &M::SwitchPlayerCharacter);
        it.handler("RespawnPlayer", &M::RespawnPlayer);
        it.handler("UnequipPlayerItem", &M::UnequipPlayerItem);
        it.handler("DelBunshin", &M::DelBunshin);
        it.handler("HideUI", &M::HideUI);
        it.handler("CameraReset", &M::CameraReset);
        it.handler("HideTalk", &M::HideTalk);
        it.handler("HideSentakusi", &M::HideSentakusi);
        it.handler("MessageClose", &M::MessageClose);
        it.handler("ShowNextEventNotice", &M::ShowNextEventNotice);
        it.handler("HideEventNoticeInvoke", &M::HideEventNoticeInvoke);
        it.handler("JimakuExpireCheck", &M::JimakuExpireCheck);
        it.handler("SousaCanvasActive", &M::SousaCanvasActive);
        it.handler("ShowTouchRigCanvas", &M::ShowTouchRigCanvas);
        it.handler("ShowGameSetting", &M::ShowGameSetting);
        it.handler("HideGameSetting", &M::HideGameSetting);
        it.handler("ShowSystemSetting", &M::ShowSystemSetting);
        it.handler("ReShowSystemSetting", &M::ReShowSystemSetting);
        it.handler("ReShowSystemSetting2", &M::ReShowSystemSetting2);
        it.handler("SettingBackRecheck", &M::SettingBackRecheck);
        it.handler("Title", &M::Title);
        it.handler("ActionCancel", &M::ActionCancel);
        it.handler("PlayerLookAtIKOff", &M::PlayerLookAtIKOff);
        it.handler("CarriedAnimatorOff", &M::CarriedAnimatorOff);
        it.handler("CarriedAnimatorRebind", &M::CarriedAnimatorRebind);
    }
};

static const Register<SystemManager> type("SystemManager", &SystemManagerRegistration::all);
