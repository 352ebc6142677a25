#pragma once
#include "platform/component.hpp"

class Renderer;

enum class BoneAnime {
    None, Walk1, Walk2, Walk3, Run1, Run2, Run3, Run4, Run5, Idle1, Idle2, Idle3, Idle4, Idle5, Sit1, Sit2, Sit3, Sit4, Sit5, Die1, Die2
};

/// Moves the limbs of a simple body without any clip.
class BoneScriptAnimation : public Component {
public:
    BoneAnime   animeID = BoneAnime::Walk1;            ///< wanted
    BoneAnime   isAnimeID = BoneAnime::None;           ///< played in the last step
    Ref<Object> Head_T, Neck_T, Hip_T, Chest_T, Chest2_T, UpperBody_T, ShoulderL_T, ShoulderR_T, ArmL_T, ArmR_T, Arm2L_T, Arm2R_T, HandL_T,
        HandR_T, LegL_T, LegR_T, KneeL_T, KneeR_T, FootL_T, FootR_T;
    Ref<Renderer> m_Renderer;                          ///< unseen, it rests
    float swingAngle = 0, swingSpeed = 0.7f, swingLimit = 26;

    void ResetPose();
    void StartBoneAnime() { setEnabled(true); }        ///< for whoever winds it up

    void onWake() override;
    void onEnable() override { isAnimeID = BoneAnime::None; }
    void onPhysicsStep() override;

private:
    void walk();
};
