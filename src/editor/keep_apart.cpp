#include "editor/keep_apart.hpp"

#include "core/localize.hpp"
#include "people/body/lying.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"

static float leastGap(const Object& moved) {
    float least = LyingRoom;
    for (auto& who : moved.allInChildren<CharacterStatus>()) least = std::min(least, gapWhileLying(*who->object()));
    return least;
}

bool keepApart(Object& moved, const std::function<void()>& step) {
    constexpr float same = 0.001f;                     // who is too near already may go away
    float before = leastGap(moved);
    Vec3  at = moved.localPosition(), size = moved.localScale();
    Quat  turn = moved.localRotation();
    step();
    if (leastGap(moved) > before - same) return true;
    moved.setLocalPose(at, turn);
    moved.setLocalScale(size);
    sayThatLyingNeedsRoom();
    return false;
}

void sayThatLyingNeedsRoom() {
    ButtonSetting::PlayButtonSoundBu();
    if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage("Lying needs room."), 3);
}
