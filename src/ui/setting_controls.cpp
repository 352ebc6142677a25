/*
 * Runs the rows of a settings page. A switch or stepper takes the name of its row as its setting
 * and looks it up in Choices or Numbers, which say where the value lives and what the scene does
 * at once; a name without an entry is kept through keptSwitch or chosen. A change stores the
 * value, applies it, passes it to the method named in tells and saves at the end. TellAll repeats
 * the telling for a scene that came later.
 */
#include "ui/setting_controls.hpp"

#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "looks/markers.hpp"
#include "looks/material_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sleep.hpp"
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
#include "platform/ui/named_call.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/chosen.hpp"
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
#include "ui/calls.hpp"
#include "ui/canvas_info_manager.hpp"
#include "ui/system_setting_manager.hpp"

static const Register<SettingSwitch> switchType("SettingSwitch", [](Fields<SettingSwitch>& it) {
    it.field("setting", &SettingSwitch::setting);
    it.field("usually", &SettingSwitch::usually);
    it.field("tells", &SettingSwitch::tells);
});
static const Register<SettingStepper> stepperType("SettingStepper", [](Fields<SettingStepper>& it) {
    it.field("setting", &SettingStepper::setting);
    it.field("usually", &SettingStepper::usually);
    it.field("tells", &SettingStepper::tells);
    it.field("stops", &SettingStepper::stops);
    it.field("step", &SettingStepper::step);
    it.field("unit", &SettingStepper::unit);
    it.field("words", &SettingStepper::words);
});
static const Calls<SettingSwitch> choosing{{"Change", &SettingSwitch::Change}};
static const Calls<SettingStepper> stepping{{"Less", &SettingStepper::Less}, {"Choose", &SettingStepper::Choose}, {"More", &SettingStepper::More}};

namespace {
using Settings = SettingManager;
using Saves = SaveGameManager;

// Makes a plain function out of the address of a static bool, which is the form that Choice::value
// takes.
template <bool* Field> bool&           global() { return *Field; }

/// Kept as the number of a shading.
bool& smoothFaces() {
    // The caller gets a reference, so the answer needs a place that outlives the call. It is
    // filled anew from the real setting each time, so a write to it does not last: the follow of
    // the same entry has to store the choice. The next two of this kind work alike.
    static bool smooth;
    smooth = Settings::Instance->FaceShadeTypeNum == 1;
    return smooth;
}

/// Lasts until the town is left.
bool& frameRate() {
    static bool shown;
    // Without the canvas it counts as off.
    shown = CanvasInfoManager::Instance && isShown(CanvasInfoManager::Instance->FPS);
    return shown;
}

/// All stand again when the town is left.
bool               trees = true;
const EndsWithScene treesReturn(trees);

void showTrees(bool on) {
    // Trees that are switched off have to be found as well, or they could not be shown again.
    // Those with an ItemEquipPosemode are left alone.
    for (auto& shape : World::all<Shape>(true))
        if (shape->fixed && contains(shape->name(), "Tree") && !shape->object()->get<ItemEquipPosemode>()) shape->object()->setActive(on);
}

/// Else a weak device shows the town slower instead of in leaps. Lasts until the game is closed.
constexpr float InTime = .2f, Slower = .04f;
bool& staysInTime() {
    static bool on;
    // The exact comparison fits a value that was set from this same constant; every other value
    // reads as off.
    on = mostCaughtUp() == InTime;
    return on;
}

/// Of the town that is played: the page of the title does not show it.
bool& restOutOfView() { return Saves::Instance->SkipAI; }
bool& hiddenButtons() { return Settings::Instance->HideUIFlag; }
bool& othersGoOn() { return TownPlayer::now().ChangeCharaAION; }

// The button is a template argument, so each use is a function of its own that fits
// Choice::follow. Outside the town, or without that button, it does nothing.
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
    // When switched off nothing is searched, and the loop below does not run. The search is
    // centred above the player's position but the distances are taken from the position itself, so
    // a body that was found can still be too far away.
    int   count = on ? Physics::overlap(me->position() + Up, nearest, bodies, layerMask({"Player"}), Triggers::Ignore, me) : 0;
    for (int i = 0; i < count; i++) {
        auto  who = bodies[size_t(i)]->object()->get<CharacterStatus>();
        // A body without a CharacterStatus gets the present limit as its distance and is skipped
        // by the next line. The limit shrinks with each match: of people at 1.5, 0.8 and 1.2
        // metres the second replaces the first and the third is passed over.
        float away = who ? distance(who->object()->position(), me->position()) : nearest;
        if (away >= nearest || who->object()->tag() != "Character 1") continue;
        nearest = away;
        eyes->target = who->Headtrm ? who->Headtrm : Ref<Object>(who->object());
    }
}

/// What the scene does at once, and where the setting is kept if not under its name in the settings file.
struct Choice {
    // Null where storing the value is enough, as for OthersGoOn.
    void (*follow)(bool on) = nullptr;
    bool& (*value)() = nullptr;
};
// The keys must be spelled as the rows are, since an unknown name is no error and is treated as a
// plain setting. Change stores the value before it calls follow, so an entry may ignore its
// argument.
const std::map<std::string, Choice> Choices{
    // Play
    {"HideAttackButton", {[](bool hide) {
         // The setting says hide, so it is turned round for showButton. While the player drives,
         // the button is left as it is.
         if (TownVehicles::here() && !TownVehicles::now().DriveModeNow) showButton<&TownButtons::TouchRig_ButtonFire>(!hide);
     }}},
    {"LookStick", {[](bool on) {
         if (TownCamera::here()) TownCamera::now().TouchRig_LookJoySickONOFF(on);
         SettingStepper::ShowAll();             // the speeds are the usual ones again
     }, global<&TownCamera::TouchRig_LookJoyStickON>}},
    {"HelpButton", {showButton<&TownButtons::TouchRig_ButtonHelp>}},
    {"CameraButton", {showButton<&TownButtons::TouchRig_ButtonCamera>}},
    {"RadarButton", {showButton<&TownButtons::TouchRig_ButtonRadar>}},
    {"SaveButton", {showButton<&TownButtons::TouchRig_ButtonSave>}},
    {"MissionButton", {[](bool) {
         if (TownButtons::here()) TownButtons::now().PoliceButtonVisible();
     }}},
    // View
    {"UITransparent", {TouchControls::keepFaint}},
    {"HideUI", {[](bool on) {
         if (TownMenus::here()) TownMenus::now().HideUI(on);
     }, hiddenButtons}},
    {"FrameRate", {[](bool on) {
         if (SystemManager::Instance) SystemManager::Instance->FPS_Visible(on);
     }, frameRate}},
    {"WeaponColorChange", {SystemSettingManager::SetWeaponColorMaterial}},
    {"Shadow", {[](bool on) { Settings::Instance->ShadowONOFF(on); }}},
    {"CharaOutline", {[](bool on) {
         if (MaterialManager::Instance) MaterialManager::Instance->OutlineCharaONOFF(on);
     }}},
    {"SmoothFaces", {[](bool on) {
         // On becomes 1 and off becomes 0; smoothFaces reads 1 as on. This is the write that
         // lasts, and it must come before the materials are told to apply it.
         Settings::Instance->FaceShadeTypeNum = on;
         if (MaterialManager::Instance) MaterialManager::Instance->ApplyFaceShadeSetting();
     }, smoothFaces}},
    {"Fps30limit", {[](bool on) { Time::setWantedRate(on ? 30 : 60); }}},
    {"TextureHalf", {[](bool on) { Screen::setTextureLimit(on); }}},
    {"NightFog", {[](bool on) {
         // At other hours only the flag is kept, and the sky and the lamps are not touched.
         if (!TownHours::here() || !TownHours::now().isMidnight()) return;
         TownSky::now().NightFog(on);
         for (auto& lamp : TownSky::now().Lights_Midnight) show(lamp, on);
     }, global<&Saves::MidnightFog>}},
    {"StayInTime", {[](bool on) { setMostCaughtUp(on ? InTime : Slower); }, staysInTime}},
    {"Trees", {showTrees, global<&trees>}},
    {"HairPhysics", {[](bool on) {
         if (TownOutfits::here()) TownOutfits::now().HairPhysicsONOFF(on, false);
     }}},
    {"Blush", {[](bool on) {
         // Only switching off has something to do at once.
         if (!on && TownPopularity::here()) TownPopularity::now().RemoveBestFriendsBlush();
     }}},
    {"LifeBar", {[](bool on) {
         if (TownTalk::here()) TownTalk::now().ShowChatLifeBar(on);
     }}},
    // People
    {"SkipAI", {[](bool on) {
         if (on && StudentManager::Instance) StudentManager::Instance->SetAISkip();
     }, restOutOfView}},
    {"OthersGoOn", {nullptr, othersGoOn}},
    {"LookAtNearCharacter", {lookAtNearest}},
    {"ZZZVisible", {[](bool) {
         for (auto& one : World::all<Sleep>()) one->ShowMark();
     }}},
    {"FunnyMode", {[](bool on) {
         if (WeaponManager::Instance)
             WeaponManager::Instance->ChangeFunnyModeWeapon(on, {});
     }}},
};

const Choice& choiceOf(const std::string& setting) {
    // Handed out by reference, so it has to live as long as the program.
    static const Choice plain;
    auto found = Choices.find(setting);
    return found == Choices.end() ? plain : found->second;
}

bool* variableOf(const std::string& setting) {
    // A variable named in Choices goes before the settings file. The result can be null, and then
    // the callers turn to chosen.
    auto elsewhere = choiceOf(setting).value;
    return elsewhere ? &elsewhere() : keptSwitch(setting);
}

Ref<CameraController> view() { return TownCamera::here() ? TownCamera::now().m_CameraController : Ref<CameraController>(); }

// Where the sun may stand; at the first it goes with the clock.
constexpr float SunHeight = 33.16f, SunYaws[] = {-19.2f, 20, 60, 100, 140, 180, 240, 280, 320};

float sunStep() {
    auto sun = TownSky::here() ? TownSky::now().m_light : Ref<Light>();
    // A sun less than 1 away from a listed position counts as standing there: at yaw 100 the
    // answer is 3. If it matches none, or there is no sun, the answer is 0, the step that goes
    // with the clock.
    auto at = sun ? std::ranges::find_if(SunYaws, [&](float yaw) { return angleBetween(sun->object()->rotation(), Quat::angles(SunHeight, yaw, 0)) < 1; })
                  : std::end(SunYaws);
    return at == std::end(SunYaws) ? 0 : float(at - SunYaws);
}

/// What does more than keep a number.
struct Number {
    float (*get)();
    void (*set)(float value);
};
// Stepping starts from what get returns and the label shows it too, so get has to follow what set
// has done.
const std::map<std::string, Number> Numbers{
    {"DisplayDistance", {[] { return PictureQuality::DisplayDistance; }, SystemSettingManager::SetFarClip}},
    {"CameraSpeedX", {[] { return Saves::CameraSpeedX; }, [](float speed) {
         // Both speeds go to the camera in one call, so the other one is passed on unchanged.
         Saves::CameraSpeedX = speed;
         if (TownCamera::here()) TownCamera::now().CameraSpeedSet(speed, Saves::CameraSpeedY);
     }}},
    {"CameraSpeedY", {[] { return Saves::CameraSpeedY; }, [](float speed) {
         Saves::CameraSpeedY = speed;
         if (TownCamera::here()) TownCamera::now().CameraSpeedSet(Saves::CameraSpeedX, speed);
     }}},
    {"SmoothCameraMove", {[] { return Settings::Instance->SmoothCameraMove; }, [](float smoothness) {
         constexpr float turnsFaster = .02f;
         Settings::Instance->SmoothCameraMove = smoothness;
         // Turning is kept .02 below moving and rounded to hundredths: a smoothness of .3 gives
         // .28.
         Settings::Instance->SmoothCameraTurn = std::round((smoothness - turnsFaster) * 100) / 100;
     }}},
    {"FieldOfView", {[] { return view() ? view()->FieldOfView() : CameraState{}.m_FieldOfView; }, [](float angle) {
         // Wider is an offset and not the angle itself, so the difference is added: from 60 to 65
         // it grows by 5. Without a camera nothing is kept.
         if (view()) view()->Wider += angle - view()->FieldOfView();
     }}},
    {"FollowType", {[] { return float(Settings::Instance->followType); }, [](float type) {
         Settings::Instance->followType = FollowType(int(type));
         auto leader = TownPlayer::here() ? TownPlayer::now().m_CharacterStatus : Ref<CharacterStatus>();
         if (!leader) return;
         // Companions who are defending are started again under the new type; those in another
         // mode are left as they are.
         for (auto companions = leader->DefenderChara.items(); auto& one : companions)
             if (auto mind = one ? one->get<CharacterAI>() : Ref<CharacterAI>(); mind && mind->isMoveMode == MoveMode::Defend)
                 mind->DefendStart(leader->object(), true, true);
     }}},
    {"FollowDistance", {[] { return Settings::Instance->FollowDistance; }, [](float metres) {
         // SetFollowDistance reaches the followers of the moment and keeps nothing, so the number
         // is stored here. The same goes for the speed below.
         Settings::Instance->FollowDistance = metres;
         SystemSettingManager::SetFollowDistance(metres);
     }}},
    {"FollowSpeed", {[] { return Settings::Instance->FollowSpeed; }, [](float speed) {
         Settings::Instance->FollowSpeed = speed;
         SystemSettingManager::SetFollowSpeed(speed);
     }}},
    {"HugDistance", {[] { return Settings::Instance->HugDistance; }, [](float metres) { Settings::Instance->HugDistance = metres; }}},
    {"ChatSize", {[] { return float(Settings::Instance->ChatSize); }, [](float size) {
         Settings::Instance->ChatSize = int(size);
         if (TownTalk::here()) TownTalk::now().SetChatSize(int(size));
     }}},
    {"SunAngle", {sunStep, [](float step) {
         // The step is a position in SunYaws and has to lie between 0 and 8.
         if (TownSky::here()) TownSky::now().SetLightAngle(SunHeight, SunYaws[size_t(step)]);
     }}},
};

float numberOf(const std::string& setting) {
    auto known = Numbers.find(setting);
    return known == Numbers.end() ? chosen(setting) : known->second.get();
}

void stepStudents(int way) {
    auto& settings = *Settings::Instance;
    // Only the sign of way counts. SettingManager does the stepping, and the students are told
    // afterwards where there are any.
    way > 0 ? settings.StudentsPlus() : settings.StudentsMinus();
    if (StudentManager::Instance) StudentManager::Instance->SetNumberOfStudents(settings.NumberOfStudents, true);
}
}

/// The row that a control stands in is called as what it changes.
static void nameAfterRow(std::string& setting, const Object& control) {
    // A name that is already there wins, so a row can be called otherwise than its setting. Once
    // filled in, the name stays.
    if (setting.empty() && control.parent()) setting = control.parent()->name();
}

static bool isOn(const std::string& setting) {
    auto kept = variableOf(setting);
    // For a setting kept as a number, anything but 0 is on.
    return kept ? *kept : chosen(setting) != 0;
}

static void tell(const Component& control, const std::string& call, const Value& choice) {
    if (!call.empty()) World::guard(control, "tells", [&] { callNamed(control, call, choice); });
}

void SettingSwitch::TellAll() {
    for (auto& one : World::all<SettingSwitch>(true)) {
        // A row whose page was never opened has not been through onEnable, so it gets its name
        // here, before its value is looked up.
        nameAfterRow(one->setting, *one->object());
        if (!one->tells.empty()) tell(*one, one->tells, isOn(one->setting));
    }
    for (auto& one : World::all<SettingStepper>(true)) {
        nameAfterRow(one->setting, *one->object());
        if (!one->tells.empty()) tell(*one, one->tells, numberOf(one->setting));
    }
}

void SettingSwitch::onEnable() {
    nameAfterRow(setting, *object());
    auto toggle = object()->get<Toggle>();
    // Silently, because Change would play the sound and save again.
    if (toggle && Settings::Instance) toggle->setSilently(isOn(setting));
}

void SettingSwitch::Change(bool on) {
    ButtonSetting::PlayButtonSound();
    // The value is stored first, so that follow and the told method already find it in place.
    // Saving comes last, after whatever those two have changed.
    if (auto kept = variableOf(setting)) *kept = on;
    else chosen(setting) = on;
    if (auto follow = choiceOf(setting).follow) follow(on);
    tell(*this, tells, on);
    Settings::Instance->SaveSystem(true);
}

void SettingStepper::onEnable() {
    nameAfterRow(setting, *object());
    // The position among the stops is the entry of the list: with stops 20, 40 and 60 the value 40
    // is entry 1. The comparison is exact, so the value has to be one of the stops.
    if (auto list = object()->inChildren<Dropdown>(); list && Settings::Instance)
        list->setSilently(static_cast<int>(std::ranges::find(stops, numberOf(setting)) - stops.begin()));
    auto words = object()->find("Text");
    if (!words || !Settings::Instance) return;
    auto  text = words->get<Text>();
    auto& pupils = StudentManager::Instance;
    if (setting != "NumberOfStudents") text->text = textOf(numberOf(setting));
    else if (!pupils) text->text = Localize::FindKey(enumName(Settings::Instance->NumberOfStudents));
    else {                                             // in town it counts them
        // The manager needs the label before it is asked to refresh, since it writes the count
        // itself.
        pupils->textNumberOfStudents = text;
        pupils->RefreshNumberOfStudents();
    }
}

void SettingStepper::ShowAll() {
    // onEnable serves as the redraw: it reads the values again, without sound or saving.
    for (auto& one : World::all<SettingStepper>()) one->onEnable();
}

void SettingStepper::Choose(int stop) {
    // A position outside the list changes nothing and makes no sound.
    if (stop >= 0 && stop < static_cast<int>(stops.size())) change(stops[static_cast<size_t>(stop)]);
}

void SettingStepper::Step(int way) {
    // The number of students is stepped by SettingManager and has no use for stops, so this branch
    // brings its own sound, redraw and saving. Everything else gets them from change.
    if (setting != "NumberOfStudents") return change(next(numberOf(setting), way));
    ButtonSetting::PlayButtonSound();
    stepStudents(way);
    onEnable();
    Settings::Instance->SaveSystem(true);
}

void SettingStepper::change(float value) {
    ButtonSetting::PlayButtonSound();
    // An entry's set both keeps and applies the value; without an entry it is only kept.
    if (auto known = Numbers.find(setting); known != Numbers.end()) known->second.set(value);
    else chosen(setting) = value;
    tell(*this, tells, value);
    // Read back from where it is kept, so the label shows what set made of the value.
    onEnable();
    Settings::Instance->SaveSystem(true);
}

float SettingStepper::next(float now, int way) const {
    // With words the value is a position among them and goes round. Adding count keeps the
    // remainder from being negative: of 9 words, less than 0 is (0 - 1 + 9) % 9 = 8, and more than
    // 8 is 0.
    if (int count = int(words.size())) return float((int(now) + way + count) % count);
    // Stops are needed even with a step, because the first and the last are its limits.
    if (stops.empty()) throw std::invalid_argument("the setting \"" + setting + "\" has no stops");
    if (step > 0) {                            // a step that leads too far is none
        // Sums of floats miss slightly, and this margin keeps the last stop within reach. With
        // stops .1 and 1 and a step of .1, .9 goes to 1, and 1 stays because 1.1 is too far. The
        // result is rounded to hundredths so that errors do not add up, which means that a step
        // has to be made of whole hundredths.
        constexpr float inexact = .0001f;
        float wanted = now + float(way) * step;
        return wanted < stops.front() - inexact || wanted > stops.back() + inexact ? now : std::nearbyint(wanted * 100) / 100;
    }
    // The stops must be in rising order for these searches. A value between two stops goes to its
    // neighbour: with 10, 20 and 30, 15 goes up to 20 or down to 10, while 20 goes to 30 or 10. At
    // either end it stays.
    if (way > 0) {
        auto above = std::ranges::upper_bound(stops, now);
        return above == stops.end() ? stops.back() : *above;
    }
    auto here = std::ranges::lower_bound(stops, now);
    return here == stops.begin() ? stops.front() : *std::prev(here);
}

std::string SettingStepper::textOf(float value) const {
    // The remainder keeps the position within the list: 9 of 9 words shows the first.
    if (!words.empty()) return Localize::FindButton(words[size_t(value) % words.size()]);
    char text[32];
    // Four digits at most and no trailing zeros: .30 is shown as 0.3. From 10000 on the format
    // turns to powers of ten, as in 1e+04.
    std::snprintf(text, sizeof text, "%.4g", double(value));
    return text + unit;
}
