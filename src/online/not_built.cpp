// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "online/adverts.hpp"
#include "online/download_asset_trigger.hpp"
#include "online/download_mesh_script.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<AdsManager> adsManagerType("AdsManager");
static const Register<BannerAdManager> bannerAdManagerType("BannerAdManager");
static const Register<CanvasPlayVideoAd> canvasPlayVideoAdType("CanvasPlayVideoAd", [](Fields<CanvasPlayVideoAd>& it) {
    it.field("WithoutStartButtonObj", &CanvasPlayVideoAd::WithoutStartButtonObj); it.field("OfferNum", &CanvasPlayVideoAd::OfferNum);
});
static const Register<CanvasAdsUnlockManager> canvasAdsUnlockManagerType("CanvasAdsUnlockManager", [](Fields<CanvasAdsUnlockManager>& it) {
    it.field("Unlocktype", &CanvasAdsUnlockManager::Unlocktype); it.field("UnlockNum", &CanvasAdsUnlockManager::UnlockNum);
    it.field("ReActiveObj", &CanvasAdsUnlockManager::ReActiveObj);
});
static const Register<ButtonAdsPlay> buttonAdsPlayType("ButtonAdsPlay", [](Fields<ButtonAdsPlay>& it) {
    it.field("PlayMark", &ButtonAdsPlay::PlayMark); it.field("Num", &ButtonAdsPlay::Num);
});
static const Register<DownloadAssetTrigger, SwitchSelectTrigger> downloadAssetTriggerType("DownloadAssetTrigger");
static const Register<DownloadMeshScript> downloadMeshScriptType("DownloadMeshScript");

bool AdsManager::isPreparedMovieReward() const { return notBuilt("AdsManager::isPreparedMovieReward"); }
bool AdsManager::PlayMovieReward(float) { return notBuilt("AdsManager::PlayMovieReward"); }

void BannerAdManager::BannerShow() { notBuilt("BannerAdManager::BannerShow"); }
void BannerAdManager::BannerHide() { notBuilt("BannerAdManager::BannerHide"); }

void DownloadMeshScript::StartLoadAssetMesh(Ref<Object>) { notBuilt("DownloadMeshScript::StartLoadAssetMesh"); }

void CanvasAdsUnlockManager::SetUnlockItem(AdsUnlockKind, int, Ref<Object>, UnlockType) { notBuilt("CanvasAdsUnlockManager::SetUnlockItem"); }

void ButtonAdsPlay::SetPlayMark(bool) { notBuilt("ButtonAdsPlay::SetPlayMark"); }

void DownloadAssetTrigger::StartDownload() { notBuilt("DownloadAssetTrigger::StartDownload"); }
