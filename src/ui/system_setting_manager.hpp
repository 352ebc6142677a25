#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class LocalizeUI;
class Text;
class Toggle;

/// The page of system settings, on the title and in play. It only shows them; its toggles change them.
class SystemSettingManager : public Component {
public:
    static inline Ref<SystemSettingManager> Instance;

    Ref<Text>   farCliptext, CameraSpeedX, CameraSpeedY, FollowDistance, FollowSpeed;
    Ref<Toggle> LookJoyStickToggle, FriendlyFireToggle, EventNoticeToggle, WeaponColorChangeToggle, ZZZToggle, ViolenceToggle,
        SmallAttackButtonToggle, HideAttackButtonToggle, SmoothCameraToggle, BlushToggle, WalkModeToggle, GreetingToggle, LipSyncToggle,
        ParticleCharaToggle, ShadowToggle, CharaOutlineToggle, Fps30limitToggle, MemorySave, SkipAIToggle;
    Ref<Object> StudentNumPanel, MemorySaveCaution, CanvasCredit;
    std::vector<Ref<LocalizeUI>> LocalizeObj;          ///< the title shows them anew when it opens the page
    static inline std::string CharaEditChatStr;        ///< typed in the pose editor, also before this page was ever open

    void SetLookJoyStick(bool on);
    void SetFriendlyFire(bool on);
    void SetEventNotice(bool on);
    void SetWeaponColoToggle(bool on);
    void SetZZZVisible(bool on);
    void SetViolence(bool on);
    void SetSmallAttackButton(bool on);
    void SetHideAttackButton(bool on);
    void SetSmoothCamera(bool on);
    void SetBlush(bool on);
    void SetWalkMode(bool on);
    void SetChatGreeting(bool on);
    void SetLipSync(bool on);
    void SetParticleChara(bool on);
    void SetShadow(bool on);
    void SetCharaOutline(bool on);
    void SetFps30mit(bool on);
    void SetMemorySave(bool on);
    void SetSkipAI(bool on);
    void SetFarClip(float distance);
    void SetCameraSpeedText(float x, float y);
    void SetFollowDistance(float distance);
    void SetFollowSpeed(float speed);
    static void SetWeaponColorMaterial(bool on);       ///< off: all weapons are pink
    void Redraw();

    void onWake() override;
    void onStart() override;
};
