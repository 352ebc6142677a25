/*
 * Poses a tongue of four joints by fixed angles, by looping between clips, or by letting it sway.
 * ChangePose chooses the way, and each way uses moveBy to settle what may move the joints and
 * Reset to clear what the last pose left. All four bones must be set, as they are used unchecked.
 */
#include "people/tongue_script.hpp"

#include "people/body/yure_manager.hpp"
#include "platform/animation.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"

static const RegisterMembers<TonguePose> poses;
static const Register<TongueScript> type("TongueScript", [](Fields<TongueScript>& it) {
    it.field("typenum", &TongueScript::typenum);
    it.field("bone1", &TongueScript::bone1);
    it.field("bone2", &TongueScript::bone2);
    it.field("bone3", &TongueScript::bone3);
    it.field("bone4", &TongueScript::bone4);
    it.handler("SetDownPose", &TongueScript::SetDownPose);
});

void TongueScript::ChangePose(TonguePose pose) {
    switch (pose) {
    case TonguePose::Down:
        SetDownPose();
        return later("SetDownPose", 0.1f);             // once more, after the animator's first pose
    case TonguePose::DownPhysics:
        Reset();
        return moveBy(false, true);
    case TonguePose::UpDown: return swing("TongueUpDown", 1);
    case TonguePose::UpDownSpeed2: return swing("TongueUpDown", 3);
    case TonguePose::LeftRight: return swing("TongueLeftRight", 1);
    case TonguePose::Up: return bend(-6.43f, -34.43f, 0);
    case TonguePose::Left: return bend(-20, -20, 24);
    case TonguePose::Right: return bend(-20, -20, -24);
    }
}

/// Clips, the sway or nothing holds it: never two of them.
void TongueScript::moveBy(bool clips, bool sway) {
    if (auto animator = object()->inChildren<Animator>(true)) animator->setEnabled(clips);
    auto loose = object()->inChildren<YureManager>(true);
    if (!loose) return;
    // Switching off clears only ON and leaves the component enabled; switching on makes sure of
    // both.
    loose->ON = sway;
    if (sway) loose->setEnabled(true);
}

// Puts back positions as well as turns, because the poses mostly set angles only.
void TongueScript::Reset() {
    bone1->setLocalPose({}, {});
    bone2->setLocalPose({0, -0.0003f, 0.01109f}, {});
    bone3->setLocalPose({0, 0, 0.01079f}, {});
    bone4->setLocalPose({0, 0, 0.0113f}, {});
}

void TongueScript::SetDownPose() {
    moveBy(false, false);
    Reset();
    // bone1 keeps the zero turn that Reset gave it.
    for (auto& bone : {bone2, bone3, bone4}) bone->setLocalAngles({34.43f, 0, 0});
}

void TongueScript::bend(float root, float tip, float aside) {
    moveBy(false, false);
    Reset();
    // The root also shifts towards the side it turns to: 24 gives 0.005, -24 gives -0.005. Zero
    // needs its own case, since copysign would make 0.005 of it and push the upward pose off
    // centre.
    bone1->setLocalPose({aside == 0 ? 0 : std::copysign(0.005f, aside), 0, 0}, Quat::angles(0, aside, 0));
    bone2->setLocalAngles({root, aside, 0});
    for (auto& bone : {bone3, bone4}) bone->setLocalAngles({tip, aside, 0});
}

// Without an animator the tongue stays as Reset left it.
void TongueScript::swing(const char* clip, float speed) {
    Reset();
    moveBy(true, false);
    auto animator = object()->inChildren<Animator>(true);
    if (!animator) return;
    animator->play(clip);
    // Set each time, or a slow swing after a fast one would keep the speed of 3.
    animator->Speed = speed;
}
