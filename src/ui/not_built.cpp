// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "ui/cameras.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/canvas_info_manager.hpp"
#include "ui/canvas_ui_redraw_manager.hpp"
#include "ui/canvas_weather_manager.hpp"
#include "ui/map_camera.hpp"
#include "ui/toggle_setting.hpp"

static const Register<CameraLookAtTargetFreeze> cameraLookAtTargetFreezeType("CameraLookAtTargetFreeze", [](Fields<CameraLookAtTargetFreeze>& it) {
    it.field("target", &CameraLookAtTargetFreeze::target); it.field("speed", &CameraLookAtTargetFreeze::speed);
    it.field("ZoomTarget", &CameraLookAtTargetFreeze::ZoomTarget); it.field("Zoom_offset", &CameraLookAtTargetFreeze::Zoom_offset);
});
static const Register<CameraRotate> cameraRotateType("CameraRotate", [](Fields<CameraRotate>& it) {
    it.field("targetObj", &CameraRotate::targetObj); it.field("pivot", &CameraRotate::pivot);
    it.field("Zrotate", &CameraRotate::Zrotate);
});
static const Register<CanvasCallFriendManager> canvasCallFriendManagerType("CanvasCallFriendManager", [](Fields<CanvasCallFriendManager>& it) {
    it.field("CallButtonBase", &CanvasCallFriendManager::CallButtonBase); it.field("toggles", &CanvasCallFriendManager::toggles);
    it.field("callCharaType", &CanvasCallFriendManager::callCharaType); it.field("callText", &CanvasCallFriendManager::callText);
});
static const Register<CanvasInfoManager> canvasInfoManagerType("CanvasInfoManager", [](Fields<CanvasInfoManager>& it) {
    it.field("Text_Enemy", &CanvasInfoManager::Text_Enemy); it.field("Text_Friend", &CanvasInfoManager::Text_Friend);
    it.field("Text_Pop", &CanvasInfoManager::Text_Pop); it.field("Text_BestFriend", &CanvasInfoManager::Text_BestFriend);
    it.field("Text_Dead", &CanvasInfoManager::Text_Dead); it.field("ImageDead", &CanvasInfoManager::ImageDead);
    it.field("FPS", &CanvasInfoManager::FPS); it.field("MessageProcessing", &CanvasInfoManager::MessageProcessing);
});
static const Register<CanvasUIRedrawManager> canvasUIRedrawManagerType("CanvasUIRedrawManager");
static const Register<CanvasWeatherManager> canvasWeatherManagerType("CanvasWeatherManager");
static const Register<MapCameraEvent> mapCameraEventType("MapCameraEvent");
static const Register<MapCamera> mapCameraType("MapCamera", [](Fields<MapCamera>& it) {
    it.field("MarkEnemy", &MapCamera::MarkEnemy); it.field("MarkEnemyRunaway", &MapCamera::MarkEnemyRunaway);
    it.field("MarkGreen", &MapCamera::MarkGreen); it.field("MarkHeart", &MapCamera::MarkHeart);
    it.field("MarkParent", &MapCamera::MarkParent); it.field("MapCanvas", &MapCamera::MapCanvas);
    it.field("EnemyMarks", &MapCamera::EnemyMarks); it.field("RunawayMarks", &MapCamera::RunawayMarks);
    it.field("BestFriendMarks", &MapCamera::BestFriendMarks); it.field("MarkCount", &MapCamera::MarkCount);
});
static const Register<ToggleSetting> toggleSettingType("ToggleSetting", [](Fields<ToggleSetting>& it) {
    it.field("num", &ToggleSetting::num);
});
static const Register<ButtonONOFF> buttonONOFFType("ButtonONOFF");

void CanvasCallFriendManager::SetText(const std::string&, Colour) { notBuilt("CanvasCallFriendManager::SetText"); }

void CanvasInfoManager::MessageProcessingShow(bool) { notBuilt("CanvasInfoManager::MessageProcessingShow"); }

void CanvasUIRedrawManager::RedrawUILocalize() { notBuilt("CanvasUIRedrawManager::RedrawUILocalize"); }

void CanvasWeatherManager::Show() { notBuilt("CanvasWeatherManager::Show"); }
void CanvasWeatherManager::SetRain(int) { notBuilt("CanvasWeatherManager::SetRain"); }
void CanvasWeatherManager::SetSnow(int) { notBuilt("CanvasWeatherManager::SetSnow"); }
void CanvasWeatherManager::SetRainbow(int) { notBuilt("CanvasWeatherManager::SetRainbow"); }
void CanvasWeatherManager::SetSkyCloudy() { notBuilt("CanvasWeatherManager::SetSkyCloudy"); }
void CanvasWeatherManager::FogOFF() { notBuilt("CanvasWeatherManager::FogOFF"); }

void MapCamera::Show(bool) { notBuilt("MapCamera::Show"); }
void MapCameraEvent::Show(bool) { notBuilt("MapCameraEvent::Show"); }
