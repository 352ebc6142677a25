#pragma once
#include "platform/component.hpp"
#include "platform/device.hpp"

class Text;
enum class UnlockType;

/// What a video may unlock.
enum class AdsUnlockKind { Cloth, Face, Hair, Acce, Glasses, CharaChange, EquipItem, Mask, Wings, Tail, None };

/// Videos that are rewarded. Meanwhile the town stands still and is silent.
class AdsManager : public Component {
public:
    static inline Ref<AdsManager> Instance;

    float RestoreTimeScale = -1;                       ///< once it is over; -1 leaves the time alone

    static bool HasService();                          ///< without one, what a video would unlock is free
    static bool RewardVideoOK();                       ///< what is asked for may be given
    bool        isPreparedMovieReward() const;
    bool        PlayMovieReward(float timeScaleAfter); ///< false if none plays

    void onWake() override { Instance = this; }

private:
    void Hear(AdvertNews news);
    void HandleStartPlaying();
    void HandleFinishPlaying();
    void HandleFailedPlaying();
    void HandleCloseAd();
};

/// The strip at the bottom of the menus.
class BannerAdManager : public Component {
public:
    static inline Ref<BannerAdManager> Instance;

    int  CloseCount = 0;                               ///< from the second time on it stays away

    void RequestBanner();                              ///< a new one, hidden
    void BannerShow();                                 ///< if there is one
    void BannerHide();

    void onWake() override { Instance = this; }
    void onStart() override { RequestBanner(); }

private:
    void Hear(BannerNews news);
    bool requested_ = false;
};

/// Offers a video before a game starts.
class CanvasPlayVideoAd : public Component {
public:
    static inline Ref<CanvasPlayVideoAd> Instance;

    int         OfferNum = 0;                          ///< 0 new game, 1 load, 2 by the maker

    void SetInt(int offer) { OfferNum = offer; }
    int  GetInt() const { return OfferNum; }

    void onWake() override;
};

/// Offers a video for something locked, or gives it away where there are no videos.
class CanvasAdsUnlockManager : public Component {
public:
    static inline Ref<CanvasAdsUnlockManager> Instance;

    AdsUnlockKind Unlocktype = AdsUnlockKind::None;
    int           UnlockNum = 0;
    bool          UnActiveOnStart = false;
    Ref<Object>   ReActiveObj;                         ///< the mark of what asked
    Ref<Text>     What;                                ///< its name

    bool Ask(AdsUnlockKind kind, int number, Ref<Object> showAgain, UnlockType type);     ///< true: it is free and open at once
    void SetUnlockItem(AdsUnlockKind kind, int number, Ref<Object> showAgain, UnlockType type);
    void ReActiveObjVisible(bool visible);
    void Unlock();                                     ///< what is offered, for good

    void onWake() override;
};

/// A button that may cost a video.
class ButtonAdsPlay : public Component {
public:
    Ref<Object> PlayMark;
    int         Num = 0;

    void SetPlayMark(bool on);
    bool GetPlayMarkEnable() const { return bool(PlayMark); }
    bool GetPlayMarkActive() const;
};
