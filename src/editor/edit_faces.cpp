/*
 * Adjusts what sits on the edited person's face and the size of their head, and shows the panels
 * only for what they have. The parts are found by their marker components below EditChara at each
 * press, and their objects hold position and size themselves, so nothing has to be loaded or
 * carried over when another person is edited. Only the number of the tear colour is kept on this
 * side. Without a person or the part in question a press does nothing. After something was put on
 * or taken off, RefreshPosButton has to run again for the panels to follow.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/read_out.hpp"
#include "looks/markers.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "people/tongue_script.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "ui/calls.hpp"

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("PanelTears", &M::PanelTears);
    it.field("PanelBlush", &M::PanelBlush);
    it.field("PanelShadowFace", &M::PanelShadowFace);
    it.field("PanelSweat", &M::PanelSweat);
    it.field("PanelTongue", &M::PanelTongue);
    it.field("PanelHat", &M::PanelHat);
    it.field("PanelMask", &M::PanelMask);
    it.field("PanelGlasses", &M::PanelGlasses);
    it.field("HeadScaleTxt", &M::HeadScaleTxt);
    // RefreshPosButtonInvokeStart asks for this one by its name, so the two strings have to agree.
    it.handler("RefreshPosButton", &M::RefreshPosButton);
    it.handler("SetHeadScale", &M::SetHeadScale);
    return true;
}();
static const Calls<CanvasCharaEditManager> buttons{
    {"SetSweatPosY", &CanvasCharaEditManager::SetSweatPosY},
    {"SetSweatPosZ", &CanvasCharaEditManager::SetSweatPosZ},
    {"SetTonguePosX", &CanvasCharaEditManager::SetTonguePosX},
    {"SetTonguePosY", &CanvasCharaEditManager::SetTonguePosY},
    {"SetTonguePosZ", &CanvasCharaEditManager::SetTonguePosZ},
    {"SetBlushPosY", &CanvasCharaEditManager::SetBlushPosY},
    {"SetBlushPosZ", &CanvasCharaEditManager::SetBlushPosZ},
    {"SetShadowFacePosY", &CanvasCharaEditManager::SetShadowFacePosY},
    {"SetShadowFacePosZ", &CanvasCharaEditManager::SetShadowFacePosZ},
    {"SetTearsPosY", &CanvasCharaEditManager::SetTearsPosY},
    {"SetTearsPosZ", &CanvasCharaEditManager::SetTearsPosZ},
    {"SetTongueSize", &CanvasCharaEditManager::SetTongueSize},
    {"SetTearsColor", &CanvasCharaEditManager::SetTearsColor},
    {"ChangeTonguePose", &CanvasCharaEditManager::ChangeTonguePose},
};

// ---- What is there ----

/// The person's own, not a thing that was hung on them here.
template<class Marker> static bool hasOwn(const Object& who) {
    // Things hung on carry ItemEquipPosemode on the same object as the marker. A mask added that
    // way does not bring up the mask panel, while one of the person's own does.
    return std::ranges::any_of(who.allInChildren<Marker>(), [](auto& one) { return !one->object()->template get<ItemEquipPosemode>(); });
}

void EditFaces::RefreshPosButton() {
    auto who = editor().EditChara;
    if (!who) return;
    // Only panels whose state differs are switched; the others are left alone however often this
    // runs.
    auto show = [](const Panels& panels, bool on) {
        for (auto& panel : panels)
            if (panel && panel->activeSelf() != on) panel->setActive(on);
    };
    show({PanelShadowFace}, who->inChildren<ShadowFaceScript>().alive());
    show({PanelBlush}, who->inChildren<BlushFace>().alive());
    show(PanelTears, who->inChildren<TearsScript>().alive());
    show({PanelSweat}, who->inChildren<SweatScript>().alive());
    show(PanelTongue, who->inChildren<TongueScript>().alive());
    // A hat and a hair accessory share these panels, so either one brings them up.
    show(PanelHat, who->inChildren<BoushiScript>() || who->inChildren<HairAcceScript>());
    show(PanelMask, hasOwn<MaskScript>(*who));
    show(PanelGlasses, hasOwn<GlassesScript>(*who));
}

// Put off by 0.01 seconds, so that the call now under way is over and the panels go by what it
// leaves behind.
void EditFaces::RefreshPosButtonInvokeStart() { editor().later("RefreshPosButton", 0.01f); }

// ---- Where it sits ----

constexpr float Step = 0.001f;                         // metres

// The way is one axis of the parent's space, not of the camera's. All parts of the kind take the
// same step and so keep their distances; ten presses make 0.01.
template<class Marker> static void moveAll(const Ref<Object>& who, Vec3 way, bool forward) {
    if (!who) return;
    for (auto& one : who->allInChildren<Marker>()) one->object()->setLocalPosition(one->object()->localPosition() + way * (forward ? Step : -Step));
}
// Moves just the first part found of its kind, unlike moveAll; others of that kind stay where they
// are.
template<class Marker> static void moveFirst(const Ref<Object>& who, Vec3 way, bool forward) {
    auto one = who ? who->inChildren<Marker>() : Ref<Marker>();
    if (one) one->object()->setLocalPosition(one->object()->localPosition() + way * (forward ? Step : -Step));
}

void EditFaces::SetSweatPosY(bool forward) { moveAll<SweatScript>(editor().EditChara, Up, forward); }
void EditFaces::SetSweatPosZ(bool forward) { moveAll<SweatScript>(editor().EditChara, Forward, forward); }
void EditFaces::SetTonguePosX(bool forward) { moveAll<TongueScript>(editor().EditChara, Right, forward); }
void EditFaces::SetTonguePosY(bool forward) { moveAll<TongueScript>(editor().EditChara, Up, forward); }
void EditFaces::SetTonguePosZ(bool forward) { moveAll<TongueScript>(editor().EditChara, Forward, forward); }
void EditFaces::SetBlushPosY(bool forward) { moveFirst<BlushFace>(editor().EditChara, Up, forward); }
void EditFaces::SetBlushPosZ(bool forward) { moveFirst<BlushFace>(editor().EditChara, Forward, forward); }
void EditFaces::SetShadowFacePosY(bool forward) { moveFirst<ShadowFaceScript>(editor().EditChara, Up, forward); }
void EditFaces::SetShadowFacePosZ(bool forward) { moveFirst<ShadowFaceScript>(editor().EditChara, Forward, forward); }
void EditFaces::SetTearsPosY(bool forward) { moveFirst<TearsScript>(editor().EditChara, Up, forward); }
void EditFaces::SetTearsPosZ(bool forward) { moveFirst<TearsScript>(editor().EditChara, Forward, forward); }

// ---- How it looks ----

void EditFaces::SetTongueSize(bool forward) {
    constexpr float step = 0.02f;
    auto who = editor().EditChara;
    if (!who) return;
    // The step is added, not multiplied: 1 becomes 1.02 and then 1.04, and one press back undoes
    // one forward.
    for (auto& one : who->allInChildren<TongueScript>()) one->object()->setLocalScale(one->object()->localScale() + Ones * (forward ? step : -step));
}

// Turns parts of 255 into parts of 1: an alpha of 70 becomes about 0.27, one of 200 about 0.78.
constexpr Colour tint(int red, int green, int blue, int alpha) { return {red / 255.f, green / 255.f, blue / 255.f, alpha / 255.f}; }

// The buttons go through the colours in this order, and some return with another alpha.
// SetTearsColor takes the count from the array, so a new colour needs only its entry and the size
// in the type.
const std::array<Colour, 13> EditFaces::TearsColors{
    tint(255, 255, 255, 70),  tint(255, 255, 255, 150), tint(200, 200, 255, 70), tint(10, 10, 10, 70),  tint(80, 20, 20, 70),
    tint(10, 255, 0, 70),     tint(150, 150, 0, 70),    tint(255, 0, 0, 70),     tint(255, 255, 255, 200), tint(200, 200, 255, 200),
    tint(10, 10, 10, 200),    tint(255, 0, 0, 150),     tint(255, 0, 0, 200)};

// Goes round in both directions. Back is count - 1 forward, because % would give a negative result
// for -1: of 13, 0 goes back to 12, and 12 goes forward to 0. The present number must not be
// negative.
static int nextOf(int count, int now, bool forward) { return (now + (forward ? 1 : count - 1)) % count; }

void EditFaces::SetTearsColor(bool forward) {
    auto tears = editor().EditChara ? editor().EditChara->inChildren<TearsScript>() : Ref<TearsScript>();
    if (!tears) return;
    // Counts on from the last number used here, not from the colour these tears have, so for
    // another person it goes on where the last one stopped.
    tearsColorNum = nextOf(static_cast<int>(TearsColors.size()), tearsColorNum, forward);
    auto look = tears->object()->inChildren<Renderer>();
    // The colour goes into the shared material itself, so whatever else uses that material changes
    // along with it.
    if (look && !look->shared.empty() && look->shared[0]) look->shared[0]->setColour(TearsColors[static_cast<size_t>(tearsColorNum)]);
}

void EditFaces::ChangeTonguePose(bool forward) {
    // Counted from the last pose, so one added behind UpDownSpeed2 is out of reach until this line
    // names it.
    constexpr int poses = static_cast<int>(TonguePose::UpDownSpeed2) + 1;
    auto tongue = editor().EditChara ? editor().EditChara->inChildren<TongueScript>(true) : Ref<TongueScript>();
    if (!tongue) return;
    // The pose is kept on the tongue, so stepping goes on from what this person shows.
    tongue->typenum = static_cast<TonguePose>(nextOf(poses, static_cast<int>(tongue->typenum), forward));
    tongue->ChangePose(tongue->typenum);
}

// ---- The head ----

static Ref<Object> headOf(CanvasCharaEditManager& editor) {
    // The ragdoll's head goes first, the one from the status is the substitute. It can come back
    // empty, which both callers check.
    auto limp = editor.EditChara ? editor.EditChara->get<RagdollGenerater>() : Ref<RagdollGenerater>();
    if (limp && limp->Head_T) return limp->Head_T;
    return editor.EditCharaStatus ? editor.EditCharaStatus->Headtrm : Ref<Object>();
}

void EditFaces::SetHeadScale(float delta) {
    constexpr float smallest = 0.9f, largest = 1.5f;
    auto head = headOf(editor());
    if (!head) return;
    Vec3 size = head->localScale() + Ones * delta;
    // One axis is judged for all three, and at a limit all are set alike: 1.48 with 0.05 added
    // would be 1.53 and becomes 1.5, while 0.92 less 0.05 becomes 0.9.
    if (size.x > largest) size = Ones * largest;
    else if (size.x < smallest) size = Ones * smallest;
    head->setLocalScale(size);
    RefreshHeadScaleText();
}

void EditFaces::RefreshHeadScaleText() {
    // Read from the head itself, so the label shows the size after the limits, and x speaks for
    // all sides.
    if (auto head = headOf(editor()); head && HeadScaleTxt) HeadScaleTxt->text = readOut(hundredths(head->localScale().x));
}
