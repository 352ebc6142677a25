/*
 * Bends a flag's strips anew each step after the wind kept in the settings, and lets two wind
 * buttons change that wind. The table winds has one row for each power; blow() passes the same
 * wind on to TownWear, at the start and after each change.
 */
#include "things/flag_cloth.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "platform/object.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static const Register<FlagCloth> type("FlagCloth");

struct Wind {
    float folded, wave, pace;                          // degrees, degrees, radians a second
};
static constexpr Wind winds[]{{38, 4, 1.2f}, {24, 9, 2.4f}, {16, 12, 4}, {10, 14, 6}, {6, 14, 8}, {3, 13, 11}, {0, 12, 15}};
constexpr int Strongest = std::size(winds) - 1;

static short& power() { return SettingManager::Instance->windPower; }
static short& direction() { return SettingManager::Instance->windRotation; }

/// Trees, hair and the town's own flags feel it, too.
static void blow() {
    float strength = static_cast<float>(power()) / Strongest;
    TownWear::now().wind = Quat::angles(0, static_cast<float>(direction()), 0) * Forward * strength;
}

void FlagCloth::onStart() {
    if (SettingManager::Instance) blow();              // as it did before the town was left
    for (auto fold = object()->findBelow("Fold"); fold; fold = fold->find("Fold")) folds_.push_back(fold);
    if (folds_.size() < 2) return setEnabled(false);
    Vec3 out = folds_[1]->localPosition();
    // Where the second strip lies as seen from the first: 90 when it hangs off along x. onStep()
    // subtracts it, so that the cloth itself points with the wind.
    hung_ = std::atan2(out.x, out.z) * 180 / Pi;
    start_ = object()->position().x + object()->position().z;
}

void FlagCloth::onStep() {
    bool  blows = SettingManager::Instance && power() > 0;
    auto& [folded, wave, pace] = winds[blows ? std::min<int>(power(), Strongest) : 0];
    float now = static_cast<float>(Time::now()) * pace + start_;
    float turn = blows ? static_cast<float>(direction()) - object()->angles().y - hung_ : 0;
    for (size_t i = 0; i < folds_.size(); i++) {
        // Angles add up from strip to strip. With power 2, folded is 16 and the strips turn by 8,
        // -16 and 16, which leaves them at 8, -8 and 8 from the wind's direction before the wave;
        // a full first fold would set the whole cloth askew.
        float fold = i == 0 ? folded / 2 : i % 2 ? -folded : folded;
        folds_[i]->setLocalAngles({0, turn + fold + wave * std::sin(now - static_cast<float>(i)), 0});
        // The strips further out inherit the turn from the first.
        turn = 0;
    }
}

// ---- The wind of the page ----

static void changed(ButtonSetting& button, short& value, int now) {
    ButtonSetting::PlayButtonSound();
    value = static_cast<short>(now);
    // Flags read the settings at each step by themselves, but TownWear has to be told.
    blow();
    button.object()->parent()->find("Text")->get<Text>()->text = std::to_string(now);
}

static const Calls<ButtonSetting> buttons{
    {"WindPowerAdd", [](ButtonSetting& button, int step) {
         int now = power() + step;
         now < 0 || now > Strongest ? ButtonSetting::PlayButtonSoundBu() : changed(button, power(), now);
     }},
    {"WindRotation", [](ButtonSetting& button, int step) { changed(button, direction(), (direction() + step + 360) % 360); }},
};
