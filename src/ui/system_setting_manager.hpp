#pragma once
#include "platform/component.hpp"

#include <string>

class Toggle;

/// The page of system settings, on the title and in play. Its switches and steppers show and change settings by themselves;
/// here is what some of them do at once, whether a page is open or not.
class SystemSettingManager : public Component {
public:
    static inline Ref<SystemSettingManager> Instance;

    Ref<Toggle> MemorySave;                            ///< these are of the title
    Ref<Object> MemorySaveCaution, CanvasCredit;
    static inline std::string CharaEditChatStr;        ///< typed in the pose editor, also before this page was ever open

    void SetMemorySave(bool on);
    static void SetFarClip(float distance);
    static void SetFollowDistance(float distance);
    static void SetFollowSpeed(float speed);
    static void SetWeaponColorMaterial(bool on);       ///< off: all weapons are pink

    void onWake() override { Instance = this; }
};
