/*
 * Applies settings to what the scene holds at the moment: the main camera, the player's followers
 * and the weapons. The static functions need no page and leave out whatever is missing. SetFarClip
 * also keeps its number, while those for the followers leave that to the caller.
 */
#include "ui/system_setting_manager.hpp"

#include "looks/material_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "town/picture_quality.hpp"
#include "town/town_player.hpp"

static const Register<SystemSettingManager> type("SystemSettingManager", [](Fields<SystemSettingManager>& it) {
    it.field("MemorySave", &SystemSettingManager::MemorySave);
    it.field("MemorySaveCaution", &SystemSettingManager::MemorySaveCaution);
    it.field("CanvasCredit", &SystemSettingManager::CanvasCredit);
});

/// It calls its own handler, as if somebody had touched it.
void SystemSettingManager::SetMemorySave(bool on) {
    if (MemorySave) MemorySave->set(on);
}

void SystemSettingManager::SetFarClip(float distance) {
    // Kept before the camera is looked for, so the distance is remembered even where there is
    // none.
    PictureQuality::DisplayDistance = distance;
    if (auto camera = Camera::main()) camera->farPlane = distance;
}

// Calls does with the CharacterAI of each follower, passing over empty places and followers
// without one. Without a player character nothing is called.
static void eachFollower(auto&& does) {
    auto scene = TownPlayer::here();
    if (!scene || !scene->m_CharacterStatus) return;
    for (auto& follower : scene->m_CharacterStatus->DefenderChara)
        if (follower)
            if (auto ai = follower->get<CharacterAI>()) does(*ai);
}

void SystemSettingManager::SetFollowDistance(float distance) {
    eachFollower([&](CharacterAI& follower) { follower.SetStopDistance(distance); });
}

void SystemSettingManager::SetFollowSpeed(float speed) {
    eachFollower([&](CharacterAI& follower) { follower.SetSpeed(speed); });
}

void SystemSettingManager::SetWeaponColorMaterial(bool on) {
    if (auto materials = MaterialManager::Instance) on ? materials->ResetWeaponColor() : materials->SetWeaponPink();
}
