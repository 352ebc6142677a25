// What the other buttons and switches of the pose editor do.
#include "core/invoker.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "editor/read_out.hpp"
#include "looks/dressing.hpp"
#include "looks/edit_type.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "talk/chat_event.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "ui/system_setting_manager.hpp"
#include "ui/toggle_setting.hpp"

// Instance has to be set before any button here is used, as nothing checks it.
static CanvasCharaEditManager& canvas() { return *CanvasCharaEditManager::Instance; }

// ---- Opening and leaving ----

static void open() {
    ButtonSetting::PlayButtonSound();
    TownMenus::now().SettingBack();
    canvas().Show(true);
    if (auto sounds = SoundManager::Instance()) sounds->SaveVolumeAll();
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

/// A layout that is being put up is not left half-way.
static bool refuses() {
    // Tells its caller to stop and sounds the refusal itself, so hide() and close() only have to
    // return.
    if (canvas().isLoading) ButtonSetting::PlayButtonSoundBu();
    return canvas().isLoading;
}

/// The page goes for a photograph, all stay as they are, and a button brings it back.
static void hide() {
    if (refuses()) return;
    // Unlike close(), this doesn't call Leave(): only the view is cleared, and the pose mode
    // button is shown as the way back.
    canvas().ClearView();
    if (auto button = TownButtons::now().TouchRig_PoseMode) button->setActive(true);
    TownMenus::now().SousaCanvasActive(true);
}

static void close(ButtonSetting&) {
    if (refuses()) return;
    canvas().Leave();
    TownMenus::now().SousaCanvasActive(true);
}

// ---- A little to the side ----

enum Axis { X, Y, Z };
// Puts the step on one axis and zero on the others: along(Y, 0.05) gives {0, 0.05, 0}, which can
// be added to a position or to angles alike.
static Vec3 along(Axis axis, float by) { return {axis == X ? by : 0, axis == Y ? by : 0, axis == Z ? by : 0}; }

using Move = void (EditNudges::*)(float, float, float);
/// A step of so many thousandths, of a metre or a degree.
template<Move move, Axis axis, int thousandths> static void nudge(ButtonSetting&, bool more) {
    ButtonSetting::PlayButtonSound();
    // The sign comes from the button and the unit from the method that is called: 10 becomes 0.01
    // metres for a position, while 10000 becomes 10 degrees for a turn.
    auto [x, y, z] = along(axis, static_cast<float>(more ? thousandths : -thousandths) / 1000);
    (canvas().*move)(x, y, z);
}

static void sizeMask(ButtonSetting&, bool larger) {
    ButtonSetting::PlayButtonSound();
    // With nobody being edited, or no mask on them, the reference stays empty and the press does
    // no more than sound.
    auto mask = canvas().EditChara ? canvas().EditChara->inChildren<MaskScript>() : Ref<MaskScript>();
    // The step is a share of the present size, not a fixed amount: a scale of 2 goes to 2.2 or
    // 1.8.
    if (mask) mask->object()->setLocalScale(mask->object()->localScale() * (larger ? 1.1f : 0.9f));
}

// ---- Two who hold hands ----

enum class Hands { Friend, Both, Left, Right };
// Finds what a button moves: the friend's own target, the object that carries both hands, or the
// target of a single hand. The result is empty if that doesn't exist at present, so callers must
// check it.
template<Hands part> static Ref<Object> heldPart() {
    auto hands = HandIKManager::Instance;
    auto between = hands ? hands->HandsTarget : Ref<HoldingHands>();
    // Answered before the check of the hands' target, because the friend's target hangs on the
    // manager alone and can be moved without it.
    if (part == Hands::Friend) return hands ? hands->HoldHands_MoveTarget : Ref<Object>();
    if (!between) return {};
    return part == Hands::Both ? Ref<Object>(between->object()) : part == Hands::Left ? between->leftHandTarget : between->rightHandTarget;
}
// Writes the three values on the button, as in "(x,y,z)". Callers move the target first, so a
// button without a text still does its work.
static void tell(ButtonSetting& button, Vec3 now) {
    if (!button.m_text) return;
    now = hundredths(now);
    button.m_text->text = "(" + readOut(now.x) + "," + readOut(now.y) + "," + readOut(now.z) + ")";
}
template<Hands part, Axis axis> static void nudgeHands(ButtonSetting& button, bool more) {
    ButtonSetting::PlayButtonSound();
    auto target = heldPart<part>();
    if (!target) return;
    // The step is made inside keepApart, which gets the target as well, so that it can act around
    // the move. Each press is 0.05 along one local axis.
    keepApart(*target, [&] { target->setLocalPosition(target->localPosition() + along(axis, more ? 0.05f : -0.05f)); });
    // Read back from the target rather than worked out from the step, so the label shows where it
    // really ended up.
    tell(button, target->localPosition());
}
template<Axis axis> static void turnHands(ButtonSetting& button, bool more) {
    ButtonSetting::PlayButtonSound();
    auto target = heldPart<Hands::Both>();
    if (!target) return;
    // Five degrees a press, added to one of the local angles. Only the object that carries both
    // hands is turned; single hands and the friend have no such button.
    target->setLocalAngles(target->localAngles() + along(axis, more ? 5 : -5));
    tell(button, target->localAngles());
}

// Ties the names that buttons carry to what they do, so a name changed here must be changed
// wherever a button uses it. Some entries take just the button, others also a page or part number,
// or whether the press means more or less. For the nudges, the last template argument is
// thousandths: 5 is 0.005 metres and 15000 is 15 degrees.
static const Calls<ButtonSetting> buttons{
    {"OnClickCharaEdit", [](ButtonSetting&) { open(); }},
    {"CloseCharaEdit", close},
    {"TakePhoto", [](ButtonSetting&) { TownButtons::now().TakePhoto(); }},
    {"HideCharaEditWindow", [](ButtonSetting&) { hide(); }},
    {"CharaEditChangePanel", [](ButtonSetting&, int page) { canvas().ChangePage(page); }},
    {"ResetPose", [](ButtonSetting&) { canvas().StopPose(); }},
    {"ResetAnimeSpeed", [](ButtonSetting&) { canvas().ResetPoseAnimeSpeed(canvas().EditChara); }},
    {"ShowColorPanel", [](ButtonSetting&, int part) { canvas().ShowColorPanel(static_cast<EditType>(part)); }},
    {"ButtonChangePattern", [](ButtonSetting&) { CanvasCharaEditManager::ClothUVOffsetSet({}, false); }},
    {"SetCharaEditChat", [](ButtonSetting&) { canvas().Say(SystemSettingManager::CharaEditChatStr); }},
    {"ResetCharaEdit", [](ButtonSetting&) { canvas().Say(""); }},
    {"CharaSetPosX", nudge<&EditNudges::SetCharaPosAdd, X, 10>},
    {"CharaSetPosY", nudge<&EditNudges::SetCharaPosAdd, Y, 10>},
    {"CharaSetPosZ", nudge<&EditNudges::SetCharaPosAdd, Z, 10>},
    {"CharaSetRotateX", nudge<&EditNudges::SetCharaRotateAdd, X, 10000>},
    {"CharaSetRotateY", nudge<&EditNudges::SetCharaRotateAdd, Y, 10000>},
    {"CharaSetRotateZ", nudge<&EditNudges::SetCharaRotateAdd, Z, 10000>},
    {"HairAcceSetPosX", nudge<&EditNudges::SetHairAccePosAdd, X, 10>},
    {"HairAcceSetPosY", nudge<&EditNudges::SetHairAccePosAdd, Y, 10>},
    {"HairAcceSetPosZ", nudge<&EditNudges::SetHairAccePosAdd, Z, 10>},
    {"GlassesSetPosX", nudge<&EditNudges::SetGlassesPosAdd, X, 5>},
    {"GlassesSetPosY", nudge<&EditNudges::SetGlassesPosAdd, Y, 5>},
    {"GlassesSetPosZ", nudge<&EditNudges::SetGlassesPosAdd, Z, 5>},
    {"MaskAcceSetPosX", nudge<&EditNudges::SetMaskPosAdd, X, 5>},
    {"MaskAcceSetPosY", nudge<&EditNudges::SetMaskPosAdd, Y, 5>},
    {"MaskAcceSetPosZ", nudge<&EditNudges::SetMaskPosAdd, Z, 5>},
    {"MaskSetRotateX", nudge<&EditNudges::SetMaskRotateAdd, X, 15000>},
    {"MaskSetRotateY", nudge<&EditNudges::SetMaskRotateAdd, Y, 15000>},
    {"MaskSetRotateZ", nudge<&EditNudges::SetMaskRotateAdd, Z, 15000>},
    {"MaskSetScale", sizeMask},
    {"SetHoldHandsCharaXPosition", nudgeHands<Hands::Friend, X>},
    {"SetHoldHandsCharaYPosition", nudgeHands<Hands::Friend, Y>},
    {"SetHoldHandsCharaZPosition", nudgeHands<Hands::Friend, Z>},
    {"SetHoldHandsBaseXPosition", nudgeHands<Hands::Both, X>},
    {"SetHoldHandsBaseYPosition", nudgeHands<Hands::Both, Y>},
    {"SetHoldHandsBaseZPosition", nudgeHands<Hands::Both, Z>},
    {"SetHoldHandsBaseXRotation", turnHands<X>},
    {"SetHoldHandsBaseYRotation", turnHands<Y>},
    {"SetHoldHandsBaseZRotation", turnHands<Z>},
    {"SetHoldHandsLeftXPosition", nudgeHands<Hands::Left, X>},
    {"SetHoldHandsLeftYPosition", nudgeHands<Hands::Left, Y>},
    {"SetHoldHandsLeftZPosition", nudgeHands<Hands::Left, Z>},
    {"SetHoldHandsRightXPosition", nudgeHands<Hands::Right, X>},
    {"SetHoldHandsRightYPosition", nudgeHands<Hands::Right, Y>},
    {"SetHoldHandsRightZPosition", nudgeHands<Hands::Right, Z>},
    {"SetHeadScale", [](ButtonSetting&, bool more) { ButtonSetting::PlayButtonSound(); canvas().SetHeadScale(more ? 0.01f : -0.01f); }},
};

// ---- Switches ----

template<class Marker> static bool showFirst(bool on) {
    // Looks for the first part of this kind on the edited character. False means there is nobody
    // or no such part, which lets the hat switch try another kind.
    auto part = canvas().EditChara ? canvas().EditChara->inChildren<Marker>(true) : Ref<Marker>();
    if (!part) return false;
    // Switches the renderers rather than the object, so the part stays in place and active while
    // it can't be seen.
    for (auto& look : part->object()->template allInChildren<Renderer>(true)) look->setEnabled(on);
    return true;
}

// Tabs, categories, colour parts and filters act only when they go on; one that goes off is
// ignored, so it can't call up its own page over the newly chosen one. The switches for worn parts
// and the two settings at the end use both states.
static const Calls<ToggleSetting> switches{
    {"CharaEditChangePanel", [](ToggleSetting& tab, bool on) { if (on) canvas().ChangePage(tab.num); }},
    {"ChangePoseCategory", [](ToggleSetting& category, bool on) { if (on) canvas().PoseCateSet(category.num); }},
    {"ShowColorPanel", [](ToggleSetting& part, bool on) { if (on) canvas().ShowColorPanel(static_cast<EditType>(part.num)); }},
    {"ChangeCameraFilter", [](ToggleSetting& filter, bool on) {
        if (!on) return;
        ButtonSetting::PlayButtonSound();
        canvas().ChangeCameraFilter(filter.num);
    }},
    {"HatONOFF", [](ToggleSetting&, bool on) {
        // The hair accessory is tried only if there is no hat, so a hat leaves it untouched. Hair
        // gets the opposite state: hat on means false for the hair. Once either part was found,
        // EditChara is known to be there.
        if (showFirst<BoushiScript>(on) || showFirst<HairAcceScript>(on)) Dressing::VisibleHairSentai(canvas().EditChara, !on);
    }},
    {"MaskONOFF", [](ToggleSetting&, bool on) { showFirst<MaskScript>(on); }},
    {"WingsONOFF", [](ToggleSetting&, bool on) { showFirst<WingsScript>(on); }},
    {"TailONOFF", [](ToggleSetting&, bool on) { showFirst<TailScript>(on); }},
    {"KabanONOFF", [](ToggleSetting&, bool on) { showFirst<Kaban>(on); }},
    {"LipSyncONOFF", [](ToggleSetting&, bool on) { canvas().LipSync = on; }},
    {"SetDistanceCameraSpdDown", [](ToggleSetting&, bool on) { canvas().CameraDistanceSpdDown = on; }},
};
