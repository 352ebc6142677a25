#include "ui/system_setting_manager.hpp"

#include "core/localize_ui.hpp"
#include "looks/material_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/picture_quality.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"

static const Register<SystemSettingManager> type("SystemSettingManager", [](Fields<SystemSettingManager>& it) {
    it.field("farCliptext", &SystemSettingManager::farCliptext);
    it.field("CameraSpeedX", &SystemSettingManager::CameraSpeedX);
    it.field("CameraSpeedY", &SystemSettingManager::CameraSpeedY);
    it.field("FollowDistance", &SystemSettingManager::FollowDistance);
    it.field("FollowSpeed", &SystemSettingManager::FollowSpeed);
    it.field("LookJoyStickToggle", &SystemSettingManager::LookJoyStickToggle);
    it.field("FriendlyFireToggle", &SystemSettingManager::FriendlyFireToggle);
    it.field("EventNoticeToggle", &SystemSettingManager::EventNoticeToggle);
    it.field("WeaponColorChangeToggle", &SystemSettingManager::WeaponColorChangeToggle);
    it.field("ZZZToggle", &SystemSettingManager::ZZZToggle);
    it.field("ViolenceToggle", &SystemSettingManager::ViolenceToggle);
    it.field("SmallAttackButtonToggle", &SystemSettingManager::SmallAttackButtonToggle);
    it.field("HideAttackButtonToggle", &SystemSettingManager::HideAttackButtonToggle);
    it.field("SmoothCameraToggle", &SystemSettingManager::SmoothCameraToggle);
    it.field("BlushToggle", &SystemSettingManager::BlushToggle);
    it.field("WalkModeToggle", &SystemSettingManager::WalkModeToggle);
    it.field("GreetingToggle", &SystemSettingManager::GreetingToggle);
    it.field("LipSyncToggle", &SystemSettingManager::LipSyncToggle);
    it.field("ParticleCharaToggle", &SystemSettingManager::ParticleCharaToggle);
    it.field("ShadowToggle", &SystemSettingManager::ShadowToggle);
    it.field("CharaOutlineToggle", &SystemSettingManager::CharaOutlineToggle);
    it.field("Fps30limitToggle", &SystemSettingManager::Fps30limitToggle);
    it.field("MemorySave", &SystemSettingManager::MemorySave);
    it.field("SkipAIToggle", &SystemSettingManager::SkipAIToggle);
    it.field("StudentNumPanel", &SystemSettingManager::StudentNumPanel);
    it.field("MemorySaveCaution", &SystemSettingManager::MemorySaveCaution);
    it.field("CanvasCredit", &SystemSettingManager::CanvasCredit);
    it.field("LocalizeObj", &SystemSettingManager::LocalizeObj);
});

namespace {
// A toggle that changes calls its own handler, as if somebody had touched it.
void show(Ref<Toggle> toggle, bool on) {
    if (toggle) toggle->set(on);
}

void show(Ref<Text> label, float number) {
    if (!label) return;
    char digits[32];
    std::snprintf(digits, sizeof digits, "%.6g", double(number));
    label->text = digits;
}

void eachFollower(auto&& does) {
    auto scene = TownPlayer::here();
    if (!scene || !scene->m_CharacterStatus) return;
    for (auto& follower : scene->m_CharacterStatus->DefenderChara)
        if (follower)
            if (auto ai = follower->get<CharacterAI>()) does(*ai);
}
}

void SystemSettingManager::onWake() {
    Instance = this;
    if (TownPlayer::here() && ZZZToggle) ZZZToggle->object()->setActive(false);
}

void SystemSettingManager::onStart() {
    auto settings = SettingManager::Instance;
    if (settings && settings->MemorySave && StudentNumPanel) StudentNumPanel->setActive(settings->NumberOfStudents != StudentDensity::Max);
}

void SystemSettingManager::SetLookJoyStick(bool on) { show(LookJoyStickToggle, on); }
void SystemSettingManager::SetEventNotice(bool on) { show(EventNoticeToggle, on); }
void SystemSettingManager::SetWeaponColoToggle(bool on) { show(WeaponColorChangeToggle, on); }
void SystemSettingManager::SetZZZVisible(bool on) { show(ZZZToggle, on); }
void SystemSettingManager::SetViolence(bool on) { show(ViolenceToggle, on); }
void SystemSettingManager::SetSmallAttackButton(bool on) { show(SmallAttackButtonToggle, on); }
void SystemSettingManager::SetHideAttackButton(bool on) { show(HideAttackButtonToggle, on); }
void SystemSettingManager::SetBlush(bool on) { show(BlushToggle, on); }
void SystemSettingManager::SetWalkMode(bool on) { show(WalkModeToggle, on); }
void SystemSettingManager::SetChatGreeting(bool on) { show(GreetingToggle, on); }
void SystemSettingManager::SetLipSync(bool on) { show(LipSyncToggle, on); }
void SystemSettingManager::SetParticleChara(bool on) { show(ParticleCharaToggle, on); }
void SystemSettingManager::SetShadow(bool on) { show(ShadowToggle, on); }
void SystemSettingManager::SetCharaOutline(bool on) { show(CharaOutlineToggle, on); }
void SystemSettingManager::SetFps30mit(bool on) { show(Fps30limitToggle, on); }
void SystemSettingManager::SetMemorySave(bool on) { show(MemorySave, on); }
void SystemSettingManager::SetSkipAI(bool on) { show(SkipAIToggle, on); }

void SystemSettingManager::SetFriendlyFire(bool on) {
    show(FriendlyFireToggle, on);
    if (FriendlyFireToggle) FriendlyFireToggle->object()->setActive(true);
}

void SystemSettingManager::SetSmoothCamera(bool on) {
    show(SmoothCameraToggle, on);
    if (auto scene = TownCamera::here()) scene->CameraStateReset();
}

void SystemSettingManager::SetFarClip(float distance) {
    PictureQuality::DisplayDistance = distance;
    if (auto camera = Camera::main()) camera->farPlane = distance;
    if (farCliptext) {
        show(farCliptext, distance);
        farCliptext->text += "m";
    }
}

void SystemSettingManager::SetCameraSpeedText(float x, float y) {
    show(CameraSpeedX, x);
    show(CameraSpeedY, y);
}

void SystemSettingManager::SetFollowDistance(float distance) {
    show(FollowDistance, distance);
    eachFollower([&](CharacterAI& follower) { follower.SetStopDistance(distance); });
}

void SystemSettingManager::SetFollowSpeed(float speed) {
    show(FollowSpeed, speed);
    eachFollower([&](CharacterAI& follower) { follower.SetSpeed(speed); });
}

void SystemSettingManager::SetWeaponColorMaterial(bool on) {
    if (auto materials = MaterialManager::Instance) on ? materials->ResetWeaponColor() : materials->SetWeaponPink();
}

void SystemSettingManager::Redraw() {
    auto& settings = *SettingManager::Instance;
    SetZZZVisible(SaveGameManager::ZZZVisible);
    SetWeaponColoToggle(SaveGameManager::WeaponColorChange);
    SetFriendlyFire(SaveGameManager::FriendlyFire);
    SetEventNotice(SaveGameManager::EventNotice);
    SetViolence(settings.Violence);
    SetSmallAttackButton(settings.SmallAttackButton);
    SetHideAttackButton(settings.HideAttackButton);
    SetSmoothCamera(settings.SmoothCamera);
    SetBlush(settings.Blush);
    SetWalkMode(settings.WalkMode);
    SetChatGreeting(settings.ChatGreeting);
    SetLipSync(settings.LipSync);
    SetParticleChara(settings.ParticleChara);
    SetFollowDistance(settings.FollowDistance);
    SetFollowSpeed(settings.FollowSpeed);
    SetShadow(settings.Shadow);
    SetCharaOutline(settings.CharaOutline);
    SetFps30mit(settings.Fps30limit);
}
