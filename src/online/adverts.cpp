/*
 * Plays rewarded videos and a banner through hooks of the device, and passes the outcome on to the
 * settings. A request to play stores the time scale first and then hands over a callback; the news
 * that follow stop time and sound, report the reward and, on closing, bring both back. If no video
 * can play, the settings hear of the failure at once, before the caller gets its false. The banner
 * can be shown or hidden only once a request for it has succeeded.
 */
#include "online/adverts.hpp"

#include "music/music_areas.hpp"
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"

static const Register<AdsManager> videos("AdsManager");
static const Register<BannerAdManager> banner("BannerAdManager");
static const Register<CanvasPlayVideoAd> offer("CanvasPlayVideoAd", [](Fields<CanvasPlayVideoAd>& it) {
    it.field("OfferNum", &CanvasPlayVideoAd::OfferNum);
});
static const Register<ButtonAdsPlay> button("ButtonAdsPlay", [](Fields<ButtonAdsPlay>& it) {
    it.field("PlayMark", &ButtonAdsPlay::PlayMark);
    it.field("Num", &ButtonAdsPlay::Num);
});

// ---- Videos ----

bool AdsManager::HasService() { return bool(device().playAdvert); }
// Being online is enough here; whether a video is ready is asked only when one is to play.
bool AdsManager::RewardVideoOK() { return !HasService() || device().online(); }
bool AdsManager::isPreparedMovieReward() const { return HasService() && device().advertReady(); }

bool AdsManager::PlayMovieReward(float timeScaleAfter) {
    RestoreTimeScale = timeScaleAfter;
    // The news may come when this component is gone, so the callback holds a Ref and looks at it
    // first.
    if (isPreparedMovieReward() && device().online() && device().playAdvert([own = Ref(this)](AdvertNews news) { if (own) own->Hear(news); })) return true;
    if (auto settings = SettingManager::Instance) settings->AdsPlayComplete(false);
    return false;
}

void AdsManager::Hear(AdvertNews news) {
    switch (news) {
    case AdvertNews::Started: return HandleStartPlaying();
    case AdvertNews::Finished: return HandleFinishPlaying();
    case AdvertNews::Failed: return HandleFailedPlaying();
    case AdvertNews::Closed: return HandleCloseAd();
    }
}

/// Nobody speaks into it, and no engine hums.
static void silence(const Object& manager, bool on) {
    constexpr float nothing = -80;             // decibels
    auto sounds = SoundManager::Instance();
    if (!sounds) return;
    sounds->volume.mute = on;
    auto levels = manager.get<Volume>();
    // The levels go down to -80 only while a video runs; on the way back, or without a Volume,
    // they are left to SetLevels.
    if (!on || !levels) return sounds->SetLevels();
    levels->ChangeBGMVolume(nothing);
    levels->ChangeSEVolume(nothing);
    levels->ChangeVoiceVolume(nothing);
}

void AdsManager::HandleStartPlaying() {
    if (RestoreTimeScale != -1) Time::setScale(0);
    silence(*object(), true);
}

void AdsManager::HandleFinishPlaying() {
    if (auto settings = SettingManager::Instance) settings->AdsPlayComplete(true);
}

void AdsManager::HandleFailedPlaying() {
    // Closing comes first, so time and sound are restored before the settings learn of the
    // failure.
    HandleCloseAd();
    if (auto settings = SettingManager::Instance) settings->AdsPlayComplete(false);
}

void AdsManager::HandleCloseAd() {
    if (RestoreTimeScale != -1) Time::setScale(RestoreTimeScale);
    silence(*object(), false);
}

// ---- What offers them ----

void CanvasPlayVideoAd::onWake() {
    Instance = this;
    object()->setActive(false);
}

void ButtonAdsPlay::SetPlayMark(bool on) {
    if (PlayMark && PlayMark->activeSelf() != on) PlayMark->setActive(on);
}

bool ButtonAdsPlay::GetPlayMarkActive() const { return PlayMark && PlayMark->activeSelf(); }

// ---- The strip at the bottom ----

void BannerAdManager::RequestBanner() {
    if (device().loadBanner) requested_ = device().loadBanner([own = Ref(this)](BannerNews news) { if (own) own->Hear(news); });
}

void BannerAdManager::Hear(BannerNews news) {
    // The first Closed makes CloseCount 1 and leaves the banner alone, the second makes it 2 and
    // hides it. Other news are not counted.
    if (news == BannerNews::Closed && ++CloseCount > 1) BannerHide();
}

void BannerAdManager::BannerShow() {
    if (requested_) device().showBanner(true);
}

void BannerAdManager::BannerHide() {
    if (requested_) device().showBanner(false);
}
