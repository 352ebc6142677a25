#pragma once
#include "platform/component.hpp"

class Text;

/// What the game's buttons do. A scene names the handler that a click calls.
class ButtonSetting : public Component {
public:
    Ref<Text>   m_text;                                ///< shows the value just changed
    Ref<Object> trm;                                   ///< where a warp button leads
    int         num = 0;                               ///< an item's number, a friend's id

    static void PlayButtonSound();
    static void PlayButtonSoundEnter();                ///< it takes effect at once
    static void PlayButtonSoundBu();                   ///< refused

    // ---- In the menu of play ----
    void OnClickBack();
    void OnClickSystem();
    void OnClickGameSetting();
    void OnClickCharaChange(int character);            ///< the playable slot
    void OnClickNextTime();
    void OnClickWarpHome();
    void OnClickWarpTrm();
    void OnClick_CarRepair();
    void ButtonBackToTitleOnSystenSetting();           ///< asks first
    void ButtonTitle();

    void CloseThisWindow();                            ///< the canvas that it stands in
    void CloseThisWindow_AndShowTPC();                 ///< and back to play
    void UnEquipButton();                              ///< takes off what is worn at `num`
    void FriendlyFireON();                             ///< from the notice that explains it

    // ---- On the title ----
    void Button_ShowCanvasVideoAd(int choice);         ///< 0 new game, 1 the chosen slot, 2 the maker: asks first where that is wise
    void ButtonStart();
    void ButtonLoad1GameOnTitle();
    void ButtonAvator();
    void ButtonShowSystemSettingOnTitle(bool open);
    void ShowCredit();
    void ShowMemorySaveSetting();
    void MemorySaveSet(int preset);
    void MemorySaveWindowClose();
    void RecoverStatusData();                          ///< asks first
    void RecoverStatusDataStart();
    void ButtonTitleOnCharaMake();
    void BackToTitleFromMaker();
};
