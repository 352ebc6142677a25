#include "ui/setting_controls.hpp"

#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "looks/markers.hpp"
#include "looks/material_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/slow_frames.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/picture_quality.hpp"
#include "town/system_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_sky.hpp"
#include "town/town_talk.hpp"
#include "town/town_vehicles.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_info_manager.hpp"
#include "ui/system_setting_manager.hpp"

static const Register<SettingSwitch> switchType("SettingSwitch", [](Fields<SettingSwitch>& it) {
    it.field("setting", &SettingSwitch::setting);
    it.handler("Change", &SettingSwitch::Change);
});
static const Register<SettingStepper> stepperType("SettingStepper", [](Fields<SettingStepper>& it) {
    it.field("setting", &SettingStepper::setting);
    it.handler("Less", &SettingStepper::Less);
    it.handler("Choose", &SettingStepper::Choose);
    it.handler("More", &SettingStepper::More);
});

namespace {
using Settings = SettingManager;
using Saves = SaveGameManager;

template <bool Settings::*Field> bool& own() { return *Settings::Instance.*Field; }
template <bool* Field> bool&           global() { return *Field; }

/// Kept as the number of a shading.
bool& smoothFaces() {
    static bool smooth;
    smooth = Settings::Instance->FaceShadeTypeNum == 1;
    return smooth;
}

/// Lasts until the town is left.
bool& frameRate() {
    static bool shown;
    shown = CanvasInfoManager::Instance && isShown(CanvasInfoManager::Instance->FPS);
    return shown;
}

/// All stand again when the town is left.
bool               trees = true;
const EndsWithScene treesReturn(trees);

void showTrees(bool on) {
    for (auto& shape : World::all<Shape>(true))
        if (shape->fixed && contains(shape->name(), "Tree") && !shape->object()->get<ItemEquipPosemode>()) shape->object()->setActive(on);
}

/// Else a weak device shows the town slower instead of in leaps. Lasts until the game is closed.
constexpr float InTime = .2f, Slower = .04f;
bool& staysInTime() {
    static bool on;
    on = mostCaughtUp() == InTime;
    return on;
}

/// Of the town that is played: the page of the title does not show it.
bool& restOutOfView() { return Saves::Instance->SkipAI; }
bool& othersGoOn() { return TownPlayer::now().ChangeCharaAION; }

template <Ref<Object> TownButtons::*Button> void showButton(bool on) {
    if (TownButtons::here() && TownButtons::now().*Button) (TownButtons::now().*Button)->setActive(on);
}

/// The player, at whoever stands beside them now. Who comes later is noticed by itself.
void lookAtNearest(bool on) {
    auto me = TownPlayer::here() ? TownPlayer::now().m_Character : Ref<Object>();
    auto eyes = me ? me->get<LookAtIK>() : Ref<LookAtIK>();
    if (!eyes) return;
    eyes->setEnabled(on);
    std::vector<Ref<Collider>> bodies(100);
    float nearest = 2;                         // metres
    int   count = on ? Physics::overlap(me->position() + Up, nearest, bodies, layerMask({"Player"}), Triggers::Ignore, me) : 0;
    for (int i = 0; i < count; i++) {
        auto  who = bodies[size_t(i)]->object()->get<CharacterStatus>();
        float away = who ? distance(who->object()->position(), me->position()) : nearest;
        if (away >= nearest || who->object()->tag() != "Character 1") continue;
        nearest = away;
        eyes->target = who->Headtrm ? who->Headtrm : Ref<Object>(who->object());
    }
}

struct Choice {
    bool& (*value)();
    void (*follow)(bool on) = nullptr;         ///< what the scene does at once
};
const std::map<std::string, Choice> Choices{
    // Basics
    {"EventNotice", {global<&Saves::EventNotice>}},
    {"ChatGreeting", {own<&Settings::ChatGreeting>}},
    {"LipSync", {own<&Settings::LipSync>}},
    // Play
    {"FriendlyFire", {global<&Saves::FriendlyFire>}},
    {"KyukyusyaTankaFreeze", {own<&Settings::KyukyusyaTankaFreeze>}},
    {"CarInsult", {global<&Saves::CarInsult>}},
    {"WalkMode", {own<&Settings::WalkMode>}},
    {"SmallAttackButton", {own<&Settings::SmallAttackButton>}},
    {"HideAttackButton", {own<&Settings::HideAttackButton>, [](bool hide) {
         if (TownVehicles::here() && !TownVehicles::now().DriveModeNow) showButton<&TownButtons::TouchRig_ButtonFire>(!hide);
     }}},
    {"LookStick", {global<&TownCamera::TouchRig_LookJoyStickON>, [](bool on) {
         if (TownCamera::here()) TownCamera::now().TouchRig_LookJoySickONOFF(on);
         SettingStepper::ShowAll();             // the speeds are the usual ones again
     }}},
    {"TiltSteering", {global<&TouchWheel::FollowsTilt>}},
    {"SmoothCamera", {own<&Settings::SmoothCamera>, [](bool) {
         if (TownCamera::here()) TownCamera::now().CameraStateReset();
     }}},
    {"HelpButton", {own<&Settings::HelpButton>, showButton<&TownButtons::TouchRig_ButtonHelp>}},
    {"CameraButton", {own<&Settings::CameraButton>, showButton<&TownButtons::TouchRig_ButtonCamera>}},
    {"RadarButton", {own<&Settings::RadarButton>, showButton<&TownButtons::TouchRig_ButtonRadar>}},
    {"SaveButton", {own<&Settings::SaveButton>, showButton<&TownButtons::TouchRig_ButtonSave>}},
    {"MissionButton", {own<&Settings::MissionButton>, [](bool) {
         if (TownButtons::here()) TownButtons::now().PoliceButtonVisible();
     }}},
    // View
    {"UITransparent", {own<&Settings::UITransparent>, TouchControls::keepFaint}},
    {"HideUI", {own<&Settings::HideUIFlag>, [](bool on) {
         if (TownMenus::here()) TownMenus::now().HideUI(on);
     }}},
    {"FrameRate", {frameRate, [](bool on) {
         if (SystemManager::Instance) SystemManager::Instance->FPS_Visible(on);
     }}},
    {"WeaponColorChange", {global<&Saves::WeaponColorChange>, SystemSettingManager::SetWeaponColorMaterial}},
    {"ReleaseMaterialCostume", {own<&Settings::ReleaseMaterialCostume>}},
    {"Shadow", {own<&Settings::Shadow>, [](bool on) { Settings::Instance->ShadowONOFF(on); }}},
    {"CharaOutline", {own<&Settings::CharaOutline>, [](bool on) {
         if (MaterialManager::Instance) MaterialManager::Instance->OutlineCharaONOFF(on);
     }}},
    {"SmoothFaces", {smoothFaces, [](bool on) {
         Settings::Instance->FaceShadeTypeNum = on;
         if (MaterialManager::Instance) MaterialManager::Instance->ApplyFaceShadeSetting();
     }}},
    {"Fps30limit", {own<&Settings::Fps30limit>, [](bool on) { Time::setWantedRate(on ? 30 : 60); }}},
    {"TextureHalf", {own<&Settings::TextureHalf>, [](bool on) { Screen::setTextureLimit(on); }}},
    {"NightFog", {global<&Saves::MidnightFog>, [](bool on) {
         if (!TownHours::here() || !TownHours::now().isMidnight()) return;
         TownSky::now().NightFog(on);
         for (auto& lamp : TownSky::now().Lights_Midnight) show(lamp, on);
     }}},
    {"StayInTime", {staysInTime, [](bool on) { setMostCaughtUp(on ? InTime : Slower); }}},
    {"Trees", {global<&trees>, showTrees}},
    {"HairPhysics", {own<&Settings::HairPhysics>, [](bool on) {
         if (TownOutfits::here()) TownOutfits::now().HairPhysicsONOFF(on, false);
     }}},
    {"RoomLight", {own<&Settings::RoomLight>}},
    {"TransitionEffect", {own<&Settings::TransitionEffect>}},
    {"ParticleChara", {own<&Settings::ParticleChara>}},
    {"Blush", {own<&Settings::Blush>, [](bool on) {
         if (!on && TownPopularity::here()) TownPopularity::now().RemoveBestFriendsBlush();
     }}},
    {"LifeBar", {own<&Settings::LifeBar>, [](bool on) {
         if (TownTalk::here()) TownTalk::now().ShowChatLifeBar(on);
     }}},
    // People
    {"BestFriendFollowMe", {own<&Settings::BestFriendFollowMe>}},
    {"ActionHoldHandsEnd", {own<&Settings::ActionHoldHandsEnd>}},
    {"ZZZVisible", {global<&Saves::ZZZVisible>}},
    {"SkipAI", {restOutOfView, [](bool on) {
         if (on && StudentManager::Instance) StudentManager::Instance->SetAISkip();
     }}},
    {"OthersGoOn", {othersGoOn}},
    {"LookAtNearCharacter", {own<&Settings::LookAtNearCharacter>, lookAtNearest}},
    {"FunnyMode", {own<&Settings::FunnyMode>, [](bool on) {
         if (WeaponManager::Instance)
             WeaponManager::Instance->ChangeFunnyModeWeapon(on, {});
     }}},
};

Ref<CameraController> view() { return TownCamera::here() ? TownCamera::now().m_CameraController : Ref<CameraController>(); }

// Where the sun may stand; at the first it goes with the clock.
constexpr float SunHeight = 33.16f, SunYaws[] = {-19.2f, 20, 60, 100, 140, 180, 240, 280, 320};

float sunStep() {
    auto sun = TownSky::here() ? TownSky::now().m_light : Ref<Light>();
    auto at = sun ? std::ranges::find_if(SunYaws, [&](float yaw) { return angleBetween(sun->object()->rotation(), Quat::angles(SunHeight, yaw, 0)) < 1; })
                  : std::end(SunYaws);
    return at == std::end(SunYaws) ? 0 : float(at - SunYaws);
}

struct Number {
    float (*get)();
    void (*set)(float value);
    std::vector<float> stops;                  ///< or from the first to the last of two
    float              step = 0;
    const char*        unit = "";
    std::vector<const char*> words{};          ///< instead of the numbers from 0 on, round and round
};
const std::map<std::string, Number> Numbers{
    {"DisplayDistance", {[] { return PictureQuality::DisplayDistance; }, [](float metres) {
         SystemSettingManager::SetFarClip(metres);
     }, {50, 70, 100, 140, 210, 280}, 0, "m"}},
    {"CameraSpeedX", {[] { return Saves::CameraSpeedX; }, [](float speed) {
         Saves::CameraSpeedX = speed;
         if (TownCamera::here()) TownCamera::now().CameraSpeedSet(speed, Saves::CameraSpeedY);
     }, {.01f, 1}, .02f}},
    {"CameraSpeedY", {[] { return Saves::CameraSpeedY; }, [](float speed) {
         Saves::CameraSpeedY = speed;
         if (TownCamera::here()) TownCamera::now().CameraSpeedSet(Saves::CameraSpeedX, speed);
     }, {.01f, 1}, .02f}},
    {"SmoothCameraMove", {[] { return Settings::Instance->SmoothCameraMove; }, [](float smoothness) {
         constexpr float turnsFaster = .02f;
         Settings::Instance->SmoothCameraMove = smoothness;
         Settings::Instance->SmoothCameraTurn = std::round((smoothness - turnsFaster) * 100) / 100;
         if (TownCamera::here()) TownCamera::now().CameraStateReset();
     }, {.03f, .2f}, .01f}},
    {"FieldOfView", {[] { return view() ? view()->m_ActiveState.m_FieldOfView : CameraState{}.m_FieldOfView; }, [](float angle) {
         if (view()) view()->AddCameraFieldOfView(angle - view()->m_ActiveState.m_FieldOfView);
     }, {25, 75}, 5, "°"}},
    {"FollowType", {[] { return float(Settings::Instance->followType); }, [](float type) {
         Settings::Instance->followType = FollowType(int(type));
         auto leader = TownPlayer::here() ? TownPlayer::now().m_CharacterStatus : Ref<CharacterStatus>();
         if (!leader) return;
         for (auto companions = leader->DefenderChara.items(); auto& one : companions)
             if (auto mind = one ? one->get<CharacterAI>() : Ref<CharacterAI>(); mind && mind->isMoveMode == MoveMode::Defend)
                 mind->DefendStart(leader->object(), true, true);
     }, {}, 0, "", {"Freely", "Abreast", "In line"}}},
    {"FollowDistance", {[] { return Settings::Instance->FollowDistance; }, [](float metres) {
         Settings::Instance->FollowDistance = metres;
         SystemSettingManager::SetFollowDistance(metres);
     }, {.3f, 10}, .1f, "m"}},
    {"FollowSpeed", {[] { return Settings::Instance->FollowSpeed; }, [](float speed) {
         Settings::Instance->FollowSpeed = speed;
         SystemSettingManager::SetFollowSpeed(speed);
     }, {.05f, .75f}, .05f}},
    {"HugDistance", {[] { return Settings::Instance->HugDistance; }, [](float metres) { Settings::Instance->HugDistance = metres; }, {-1, 1}, .01f, "m"}},
    {"ChatSize", {[] { return float(Settings::Instance->ChatSize); }, [](float size) {
         Settings::Instance->ChatSize = int(size);
         if (TownTalk::here()) TownTalk::now().SetChatSize(int(size));
     }, {12, 32}, 1}},
    {"SunAngle", {sunStep, [](float step) {
         if (TownSky::here()) TownSky::now().SetLightAngle(SunHeight, SunYaws[size_t(step)]);
     }, {}, 0, "", {"0", "1", "2", "3", "4", "5", "6", "7", "8"}}},
};

float next(const Number& number, float now, int way) {
    auto& stops = number.stops;
    if (int count = int(number.words.size())) return float((int(now) + way + count) % count);
    if (number.step > 0) {                     // a step that leads too far is none
        constexpr float inexact = .0001f;
        float wanted = now + float(way) * number.step;
        return wanted < stops.front() - inexact || wanted > stops.back() + inexact ? now : std::nearbyint(wanted * 100) / 100;
    }
    if (way > 0) {
        auto above = std::ranges::upper_bound(stops, now);
        return above == stops.end() ? stops.back() : *above;
    }
    auto here = std::ranges::lower_bound(stops, now);
    return here == stops.begin() ? stops.front() : *std::prev(here);
}

std::string textOf(const Number& number) {
    if (!number.words.empty()) return Localize::FindButton(number.words[size_t(number.get()) % number.words.size()]);
    char text[32];
    std::snprintf(text, sizeof text, "%.4g%s", double(number.get()), number.unit);
    return text;
}

void stepStudents(int way) {
    auto& settings = *Settings::Instance;
    way > 0 ? settings.StudentsPlus() : settings.StudentsMinus();
    if (StudentManager::Instance) StudentManager::Instance->SetNumberOfStudents(settings.NumberOfStudents, true);
}
}

void SettingSwitch::onEnable() {
    if (auto toggle = object()->get<Toggle>(); toggle && Settings::Instance) toggle->setSilently(Choices.at(setting).value());
}

void SettingSwitch::Change(bool on) {
    ButtonSetting::PlayButtonSound();
    auto& choice = Choices.at(setting);
    choice.value() = on;
    if (choice.follow) choice.follow(on);
    Settings::Instance->SaveSystem(true);
}

void SettingStepper::onEnable() {
    if (auto list = object()->inChildren<Dropdown>(); list && Settings::Instance) {
        auto& number = Numbers.at(setting);
        list->setSilently(static_cast<int>(std::ranges::find(number.stops, number.get()) - number.stops.begin()));
    }
    auto words = object()->find("Text");
    if (!words || !Settings::Instance) return;
    bool students = setting == "NumberOfStudents";
    words->get<Text>()->text = students ? Localize::FindKey(enumName(Settings::Instance->NumberOfStudents)) : textOf(Numbers.at(setting));
}

void SettingStepper::ShowAll() {
    for (auto& one : World::all<SettingStepper>()) one->onEnable();
}

void SettingStepper::Choose(int stop) {
    auto& number = Numbers.at(setting);
    if (stop < 0 || stop >= static_cast<int>(number.stops.size())) return;
    ButtonSetting::PlayButtonSound();
    number.set(number.stops[static_cast<size_t>(stop)]);
    onEnable();
    Settings::Instance->SaveSystem(true);
}

void SettingStepper::Step(int way) {
    ButtonSetting::PlayButtonSound();
    if (setting == "NumberOfStudents") stepStudents(way);
    else {
        auto& number = Numbers.at(setting);
        number.set(next(number, number.get(), way));
    }
    onEnable();
    Settings::Instance->SaveSystem(true);
}
