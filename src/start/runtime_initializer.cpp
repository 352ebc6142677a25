#include "start/runtime_initializer.hpp"

#include "platform/resources.hpp"
#include "platform/scenes.hpp"

static void createKept(const char* path) {
    if (auto original = Resources::object(path)) Scenes::keep(copy(original));
}

void RuntimeInitializer::CreateAdsObjects() {
    for (const char* path : {"Ads/RewardBridge", "Ads/BannerAdManager", "Ads/AdsManager"}) createKept(path);
}

void RuntimeInitializer::CreateAdsObjectsOnStatus(int) { CreateAdsObjects(); }

void RuntimeInitializer::InitializeBeforeSceneLoad() {
    CreateAdsObjects();
    for (const char* path : {"SoundManager", "CharaMakeTPCManager", "Localize", "LoadGameManager", "SettingManager"}) createKept(path);
}
