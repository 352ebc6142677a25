// The faces that the pose editor gives. What is held is shown again in every frame, whatever else moves the face.
#include "editor/canvas_chara_edit_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

using Face = CharacterStatus;
using Flag = bool PersonFace::*;

// Empty while there is no canvas or nobody is being edited, so callers have to test it before use.
static Ref<CharacterStatus> edited() {
    auto canvas = CanvasCharaEditManager::Instance;
    return canvas ? canvas->EditCharaStatus : Ref<CharacterStatus>();
}

/// `held` stays until another of its kind ends it.
static void set(Flag held, std::initializer_list<Flag> ended, void (*show)(Face&)) {
    // Clears the flags in `ended`, then raises `held`, then shows the shape. Flags in neither are
    // left alone, so each button must list whatever it excludes. With a null `held` the shape is
    // shown once and no flag keeps it.
    auto face = edited();
    if (!face) return;
    face->PoseModeFace = true;
    face->setEnabled(true);                            // it takes steps again
    for (Flag one : ended) face.get()->*one = false;
    if (held) face.get()->*held = true;
    show(*face);
}

// Unlike set, this neither turns PoseModeFace on nor enables the face, so taking something back
// does not by itself start a posed face.
static void reset(std::initializer_list<Flag> ended, void (*show)(Face&)) {
    auto face = edited();
    if (!face) return;
    for (Flag one : ended) face.get()->*one = false;
    show(*face);
}

// Pointers to members let set and reset take flags as plain values. Eyes, brows, the curve of the
// mouth and its opening are separate groups: MouthSmile and Open100 can be held together, while
// Open50 and Open100 end each other.
constexpr Flag Smile = &Face::PoseEyeSmile, Smile50 = &Face::PoseEyeSmile50, Shut = &Face::PoseEyeClose100, Shut50 = &Face::PoseEyeClose50,
               Tiny = &Face::PoseEyeSmall, MouthSmile = &Face::PoseMouthSmile, MouthSad = &Face::PoseMouthSad, MouthSad50 = &Face::PoseMouthSad50,
               Open50 = &Face::PoseMouthOpen50, Open100 = &Face::PoseMouthOpen100, Angry = &Face::PoseEyeBrowsAngry, Sad = &Face::PoseEyeBrowsSad,
               Afraid = &Face::PoseEyeBrowsAfraid;

static void openEyes() { set(nullptr, {Smile, Smile50, Shut50, Shut}, [](Face& it) { it.SetShapeEyeOpen(); }); }

// Mood and size are put back first, so that the small eyes start from the plain shape. No other
// flag is ended here, so half shut or smiling eyes may be held along with Tiny.
static void makeEyesSmall() {
    auto face = edited();
    if (!face) return;
    face->SetShapeResetEyeMood();
    face->SetShapeEyeResetSize();
    // A held Shut would go on being shown next to Tiny. openEyes ends it, and the smiles and half
    // shut eyes with it.
    if (face->PoseEyeClose100) openEyes();
    set(Tiny, {}, [](Face& it) { it.SetShapeEyeSmall(); });
}

/// Something that sits on the face; it can be moved a little afterwards.
static void add(void (*make)(CharacterAI&)) {
    auto face = edited();
    if (!face || !face->m_CharacterAI) return;
    make(*face->m_CharacterAI);
    // Remembers that something sits on the face, which is how NeutralFace knows that it has to be
    // taken off.
    face->PoseModeFaceEffect = true;
    // Instance needs no test here, since edited() has just found a face through it.
    CanvasCharaEditManager::Instance->RefreshPosButton();
}

// Ends PoseModeFace together with the held flags, so the pose editor lets go of the face. Things
// sitting on it stay; NeutralFace removes those too.
static void neutral() {
    reset({&Face::PoseModeFace, Open50, Open100, MouthSmile, MouthSad, MouthSad50, Smile, Smile50, Tiny, Shut50, Shut, Angry, Sad, Afraid},
          [](Face& it) { it.SetShapeReset(); });
}

void EditFaces::NeutralFace() {
    neutral();
    auto face = edited();
    // exchange reads the flag and clears it in one go, so the effects are removed once and a
    // second call leaves them alone.
    if (face && std::exchange(face->PoseModeFaceEffect, false)) face->ResetFaceEffect();
}

// The button passed in is not used; each call works on the edited person. Pressing SetSmileEyes
// raises Smile; SetEyeClose after it drops Smile, Smile50 and Shut50 and raises Shut, so one of
// them is left. A new shape that is to last needs its own flag, and that flag belongs in the lists
// of those it excludes and in neutral().
static const Calls<ButtonSetting> calls{
    {"SetSmileEyes", [](ButtonSetting&) { set(Smile, {Shut50, Shut, Smile50}, [](Face& it) { it.SetShapeSmilePose(); }); }},
    {"SetSmileEyes50", [](ButtonSetting&) { set(Smile50, {Shut50, Shut, Smile}, [](Face& it) { it.SetShapeSmilePose50(); }); }},
    {"SetAngerEyes", [](ButtonSetting&) { set(nullptr, {Smile, Smile50}, [](Face& it) { it.SetShapeEyeAnger(); }); }},
    {"SetSadnessEyes", [](ButtonSetting&) { set(nullptr, {Smile, Smile50}, [](Face& it) { it.SetShapeEyeSadness(); }); }},
    {"SetEyeOpen", [](ButtonSetting&) { openEyes(); }},
    {"SetEyeClose", [](ButtonSetting&) { set(Shut, {Smile, Smile50, Shut50}, [](Face& it) { it.SetShapeEyeClose100(); }); }},
    {"SetEyeClose50", [](ButtonSetting&) { set(Shut50, {Smile, Shut}, [](Face& it) { it.SetShapeEyeClose50(); }); }},
    {"SetEyeSmall", [](ButtonSetting&) { makeEyesSmall(); }},
    {"SetEyeMoodReset", [](ButtonSetting&) { reset({}, [](Face& it) { it.SetShapeResetEyeMood(); }); }},
    {"SetEyeResetSize", [](ButtonSetting&) { reset({Smile, Smile50, Shut50, Shut}, [](Face& it) { it.SetShapeEyeResetSize(); }); }},

    {"SetAngerBrows", [](ButtonSetting&) { set(Angry, {Sad, Afraid}, [](Face& it) { it.SetShapeAnger(); }); }},
    {"SetSadEyeBrows", [](ButtonSetting&) { set(Sad, {Angry, Afraid}, [](Face& it) { it.SetShapeSadEyeBrows(); }); }},
    {"SetAfraidEyeBrows", [](ButtonSetting&) { set(Afraid, {Angry, Sad}, [](Face& it) { it.SetShapeAfraidEyeBrows(); }); }},
    {"SetEyeBrowsReset", [](ButtonSetting&) { reset({}, [](Face& it) { it.SetShapeResetEyeBrowsMood(); }); }},

    {"SetSmileMouth", [](ButtonSetting&) { set(MouthSmile, {MouthSad, MouthSad50}, [](Face& it) { it.SetShapeMouthSmilePose(); }); }},
    {"SetSadMouth", [](ButtonSetting&) { set(MouthSad, {MouthSmile, MouthSad50}, [](Face& it) { it.SetShapeSadMouth(); }); }},
    {"SetSadMouth50", [](ButtonSetting&) { set(MouthSad50, {MouthSmile, MouthSad}, [](Face& it) { it.SetShapeSadMouth50(); }); }},
    {"SetMouthClose", [](ButtonSetting&) { set(nullptr, {Open50, Open100}, [](Face& it) { it.SetShapeMouthClose(); }); }},
    {"SetMouthOpen", [](ButtonSetting&) { set(Open50, {Open100}, [](Face& it) { it.SetShapeMouthOpen(); }); }},
    {"SetMouthOpen100", [](ButtonSetting&) { set(Open100, {Open50}, [](Face& it) { it.SetShapeMouthOpen100(); }); }},
    {"SetMouthOpenBig", [](ButtonSetting&) { set(nullptr, {Open50, Open100}, [](Face& it) { it.SetShapeMouthOpenBig(); }); }},
    {"SetMouthMoodReset", [](ButtonSetting&) { reset({MouthSmile, MouthSad, MouthSad50}, [](Face& it) { it.SetShapeResetMouthMood(); }); }},

    {"ResetFacialButton", [](ButtonSetting&) { neutral(); }},

    {"SetShadowFace", [](ButtonSetting&) { add([](CharacterAI& who) { who.MakeShadowFace(); }); }},
    {"SetSweat", [](ButtonSetting&) { add([](CharacterAI& who) { who.MakeSweat(); }); }},
    {"SetTears", [](ButtonSetting&) { add([](CharacterAI& who) { who.MakeTears(); }); }},
    {"SetBlush", [](ButtonSetting&) { add([](CharacterAI& who) { who.MakeBlush(true); }); }},
    {"SetTongue", [](ButtonSetting&) { add([](CharacterAI& who) { who.MakeTongue(); }); }},
    {"ResetFaceEffect", [](ButtonSetting&) {
        // The empty list changes no flag; reset serves here for finding the edited face and doing
        // nothing without one.
        reset({}, [](Face& it) { it.ResetFaceEffect(); });
        // Tested again because reset returns quietly when there is no canvas.
        if (auto canvas = CanvasCharaEditManager::Instance) canvas->RefreshPosButtonInvokeStart();
    }},
};
