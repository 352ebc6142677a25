/*
 * Poses a simple body by setting the local angles of its bones in each physics step. A change of
 * kind shows as a difference between animeID and isAnimeID, the one handled last; for a kind that
 * is known here it first brings the limbs to a neutral stance. Walking then swings arms and legs
 * from a running angle, while sitting applies a fixed table. The component switches itself off on
 * waking and works once StartBoneAnime enables it.
 */
#include "people/body/bone_script_animation.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

#include <optional>

static const Register<BoneScriptAnimation> limbs("BoneScriptAnimation", [](Fields<BoneScriptAnimation>& it) {
    using Limbs = BoneScriptAnimation;
    it.field("animeID", &Limbs::animeID); it.field("m_Renderer", &Limbs::m_Renderer); it.field("swingAngle", &Limbs::swingAngle);
    it.field("swingSpeed", &Limbs::swingSpeed); it.field("swingLimit", &Limbs::swingLimit); it.field("Head_T", &Limbs::Head_T);
    it.field("Neck_T", &Limbs::Neck_T); it.field("Hip_T", &Limbs::Hip_T); it.field("Chest_T", &Limbs::Chest_T);
    it.field("Chest2_T", &Limbs::Chest2_T); it.field("UpperBody_T", &Limbs::UpperBody_T); it.field("ShoulderL_T", &Limbs::ShoulderL_T);
    it.field("ShoulderR_T", &Limbs::ShoulderR_T); it.field("ArmL_T", &Limbs::ArmL_T); it.field("ArmR_T", &Limbs::ArmR_T);
    it.field("Arm2L_T", &Limbs::Arm2L_T); it.field("Arm2R_T", &Limbs::Arm2R_T); it.field("HandL_T", &Limbs::HandL_T);
    it.field("HandR_T", &Limbs::HandR_T); it.field("LegL_T", &Limbs::LegL_T); it.field("LegR_T", &Limbs::LegR_T);
    it.field("KneeL_T", &Limbs::KneeL_T); it.field("KneeR_T", &Limbs::KneeR_T); it.field("FootL_T", &Limbs::FootL_T);
    it.field("FootR_T", &Limbs::FootR_T);
    it.handler("StartBoneAnime", &Limbs::StartBoneAnime);
});

using Limbs = BoneScriptAnimation;

namespace {
struct Seated {
    Ref<Object> Limbs::* bone;
    std::optional<Vec3>  upright, leaning;             // degrees; none: left alone
};
// Sit1 takes the first set of angles, Sit2 the second. An empty entry is not the same as Vec3{}:
// the one leaves the bone as it is, the other turns it to zero.
const Seated Poses[] = {
    {&Limbs::Head_T, Vec3{}, Vec3{-23.521f, 0, 0}},
    {&Limbs::Neck_T, {}, Vec3{-23.037f, 0, 0}},
    {&Limbs::Hip_T, Vec3{}, Vec3{}},
    {&Limbs::Chest_T, Vec3{}, Vec3{19.187f, 0, 0}},
    {&Limbs::Chest2_T, Vec3{}, Vec3{}},
    {&Limbs::UpperBody_T, Vec3{}, Vec3{28.628f, 0, 0}},
    {&Limbs::ShoulderL_T, Vec3{0, 4.898f, 0}, Vec3{}},
    {&Limbs::ShoulderR_T, Vec3{0, -4.616f, 0}, Vec3{}},
    {&Limbs::ArmL_T, Vec3{-20.354f, 0, 79.991f}, Vec3{-93.6f, 0, 0}},
    {&Limbs::ArmR_T, Vec3{-19.369f, 0.026f, -80.075f}, Vec3{-87.11f, 0, -80}},
    {&Limbs::Arm2L_T, Vec3{16.47f, 33.656f, 22.617f}, Vec3{-0.9f, 146.8f, 18.7f}},
    {&Limbs::Arm2R_T, Vec3{16.47f, -33.656f, -22.617f}, Vec3{1.499f, -150.283f, -17.525f}},
    {&Limbs::HandL_T, Vec3{73.25f, -10.656f, -37.7f}, Vec3{7.3f, 24.801f, -31.36f}},
    {&Limbs::HandR_T, Vec3{67.289f, -17.664f, 9.705f}, Vec3{67.289f, -17.664f, 9.705f}},
    {&Limbs::LegL_T, Vec3{-94.9f, 0, 0}, Vec3{-76.89f, 0, 0}},
    {&Limbs::LegR_T, Vec3{-91.5f, 0, 0}, Vec3{-83.01f, 0, 0}},
    {&Limbs::KneeL_T, Vec3{68.81f, 0, 0}, Vec3{46.883f, 0, 0}},
    {&Limbs::KneeR_T, Vec3{61.429f, 0, 0}, Vec3{120, 0, 0}},
    {&Limbs::FootL_T, Vec3{13.926f, 0, 0}, Vec3{}},
    {&Limbs::FootR_T, Vec3{16.192f, 0, 0}, Vec3{}},
};
constexpr float SwingPace = 130;                       // degrees a second at speed 1

void turn(Ref<Object> bone, Vec3 degrees) {
    if (bone) bone->setLocalAngles(degrees);
}
}

void BoneScriptAnimation::onWake() { setEnabled(false); }              // until the scene wants it

void BoneScriptAnimation::ResetPose() {
    for (auto& bone : {Head_T, Hip_T, Chest_T, Chest2_T, UpperBody_T, ShoulderL_T, ShoulderR_T, Arm2L_T, Arm2R_T, LegL_T, LegR_T, KneeL_T,
                       KneeR_T, FootL_T, FootR_T})
        turn(bone, {});
    // The arms rest at 80 degrees about z instead of zero, and walk() keeps that angle while it
    // swings them.
    turn(ArmL_T, {0, 0, 80});
    turn(ArmR_T, {0, 0, -80});
}

void BoneScriptAnimation::walk() {
    swingAngle += swingSpeed * Time::step() * SwingPace;
    // The angle is put exactly on the limit before turning back, or a shorter next step could
    // leave it outside and flip the direction again. With the defaults, a step of 0.02 s adds 0.7
    // * 0.02 * 130 = 1.82 degrees, so from 0 the 15th step would reach 27.3; it is held at 26 and
    // the swing reverses.
    if (std::abs(swingAngle) > swingLimit) {
        swingAngle = std::copysign(swingLimit, swingAngle);
        swingSpeed = -swingSpeed;
    }
    // Left arm and right leg go together, the other two the opposite way, as in a natural walk.
    turn(ArmL_T, {swingAngle, 0, 80});
    turn(LegR_T, {swingAngle, 0, 0});
    turn(ArmR_T, {-swingAngle, 0, -80});
    turn(LegL_T, {-swingAngle, 0, 0});
}

void BoneScriptAnimation::onPhysicsStep() {
    // Leaving here keeps isAnimeID as it was, so a change made while unseen is still noticed in
    // the first step that is seen.
    if (!m_Renderer || !m_Renderer->seen()) return;
    bool sits = animeID == BoneAnime::Sit1 || animeID == BoneAnime::Sit2;
    bool known = sits || animeID == BoneAnime::Walk1 || animeID == BoneAnime::Idle1;
    if (known && isAnimeID != animeID) ResetPose();
    if (animeID == BoneAnime::Walk1) walk();
    if (sits)
        for (auto& [bone, upright, leaning] : Poses)
            if (auto& degrees = animeID == BoneAnime::Sit1 ? upright : leaning) turn(this->*bone, *degrees);
    isAnimeID = animeID;
}
