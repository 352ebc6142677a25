#pragma once
#include <string>

/// Makes what lives for the whole run and must be there when the first scene wakes.
struct RuntimeInitializer {
    static void InitializeBeforeSceneLoad();
    static void Speak(const std::string& language);    ///< "Japanese"; none: the device's own
    static void InitializeAfterSceneLoad() {}
    static void CreateAdsObjects();
    static void CreateAdsObjectsOnStatus(int status);
};
