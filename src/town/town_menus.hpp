#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <string>
#include <vector>

class Object;
class Text;

/// The play screen's pages. Play stops in two ways: its input is shut, and time stands still. Whoever opens a page does
/// both, `SousaCanvasActive` undoes both.
class TownMenus : public TownSide<TownMenus> {
public:
    Ref<Object> TPC_Canvas, m_CanvasSystemSetting, m_CanvasGameSetting, m_CanvasUserController, m_CanvasCarSpeed, m_CanvasScore,
        m_CanvasCharaEdit, m_CanvasSelectSaveSlot, m_CanvasEnemyUI, m_CanvasFriendlyFire;
    Ref<Text>   m_CanvasCarSpeedText;
    std::vector<Ref<Object>> HideUIs, HideUIsList;
    float SavedFixedDeltaTime = 0.3f;                  ///< the physics step that input coming back restores
    bool  NowBackToTheTitle = false;

    void SousaCanvasActive(bool on);
    void ShowTouchRigCanvas(bool show);
    void MenuPressed();
    void ShowGameSetting();
    void HideGameSetting();
    void ShowSystemSetting();
    void ReShowSystemSetting();
    void ReShowSystemSetting2();
    void SettingBack();
    void SettingBackRecheck();
    void ShowCanvasPlayVideoAd();
    void HideCanvasPlayVideoAd();                      ///< unless whom one plays lies knocked out, too
    void HideUI(bool hide);
    void Title();
};
