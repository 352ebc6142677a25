#pragma once
#include "platform/component.hpp"

enum class UnlockType;

/// What a video may unlock.
enum class AdsUnlockKind { Cloth, Face, Hair, Acce, Glasses, CharaChange, EquipItem, Mask, Wings, Tail, None };

/// Videos that are rewarded.
class AdsManager : public Component {
public:
    static inline Ref<AdsManager> Instance;

    bool isPreparedMovieReward() const;
    bool PlayMovieReward(float timeScaleAfter);        ///< false if none plays; -1 leaves the time alone

    void onWake() override { Instance = this; }
};

/// The strip at the bottom of the menus.
class BannerAdManager : public Component {
public:
    static inline Ref<BannerAdManager> Instance;

    void BannerShow();
    void BannerHide();

    void onWake() override { Instance = this; }
};

/// Offers a video before a game starts.
class CanvasPlayVideoAd : public Component {
public:
    static inline Ref<CanvasPlayVideoAd> Instance;

    Ref<Object> WithoutStartButtonObj;
    int         OfferNum = 0;                          ///< 0 new game, 1 load, 2 by the maker

    void SetInt(int offer) { OfferNum = offer; }
    int  GetInt() const { return OfferNum; }

    void onWake() override { Instance = this; }
};

/// Offers a video for something locked.
class CanvasAdsUnlockManager : public Component {
public:
    static inline Ref<CanvasAdsUnlockManager> Instance;

    AdsUnlockKind Unlocktype = AdsUnlockKind::None;
    int           UnlockNum = 0;
    Ref<Object>   ReActiveObj;

    void SetUnlockItem(AdsUnlockKind kind, int number, Ref<Object> showAgain, UnlockType type);

    void onWake() override { Instance = this; }
};

/// A button that may cost a video.
class ButtonAdsPlay : public Component {
public:
    Ref<Object> PlayMark;
    int         Num = 0;

    void SetPlayMark(bool on);
    bool GetPlayMarkEnable() const { return bool(PlayMark); }
};
