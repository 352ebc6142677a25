#pragma once
#include "platform/component.hpp"

#include <vector>

/// The settings page of the main scene.
class CanvasGameSettingManager : public Component {
public:
    static inline Ref<CanvasGameSettingManager> Instance;

    Ref<Object> AdsMark_LottleBoy, AdsMark_LottleGirl, AdsMark_Cat;    ///< video marks of the extra characters
    std::vector<Ref<Object>> MarkDown;
    Ref<Object> Mark_Dangan;                           ///< ammunition can be bought
    Ref<Object> BotangumiInsideWarp;

    void UnlockRedraw();
    void RefreshBulletMark();

    void onWake() override;
    void onStart() override;
};
