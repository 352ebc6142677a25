/*
 * Creates the long-lived objects before the first scene and sets the language by name.
 */
#include "start/runtime_initializer.hpp"

#include "core/localize.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"

#include <stdexcept>

static void createKept(const char* path) {
    // A path that yields no object is passed over; otherwise a copy is kept, not the original.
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

// An empty name keeps the language already set. An unknown one throws before ShapeLetters, which
// comes last so that it finds the language chosen.
void RuntimeInitializer::Speak(const std::string& language) {
    if (language == "English") Localize::CurrentLanguageKey = LanguageKey::English;
    else if (language == "Japanese") Localize::CurrentLanguageKey = LanguageKey::Japanese;
    else if (language == "Chinese") Localize::CurrentLanguageKey = LanguageKey::ChineseS;
    else if (!language.empty()) throw std::invalid_argument("the game speaks English, Japanese and Chinese, not " + language);
    Localize::ShapeLetters();
}
