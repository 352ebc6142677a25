#pragma once
#include "platform/ref.hpp"
#include "posemode/edit_side.hpp"

#include <vector>

class Button;
class CharacterStatus;
class MaterialChangeColorInfo;
class Object;
class Text;
class TextField;
class Toggle;

/// Opening and closing the editors, who is edited, and the world that stands still meanwhile.
class EditOpening : public EditSide<EditOpening> {
public:
    static inline bool isActive = false;

    Ref<Object>          EditChara;                    ///< stays known while the canvas is closed
    Ref<CharacterStatus> EditCharaStatus;
    bool                 NowPlayer = true;             ///< false: whom the player talks to
    bool                 LipSync = false;              ///< lips move with the words put into a mouth here

    // ---- Pages: one is open at a time ----
    Ref<Object> ScrollMain, ScrollPoseMode, ScrollItem, ScrollCamera, MainPanel;
    Ref<Text>      EditCharaName;
    Ref<TextField> inputField;
    Ref<Object>    ToggleTable;

    // ---- Shown for what the person has ----
    Ref<Button> ButtonHair, ButtonEye, ButtonCloth, ButtonCloth2, ButtonClothUV, ButtonAcce, ButtonAcce2, ButtonGlasses, ButtonMask;
    Ref<Button> ButtonAngerEye, ButtonSadnessEye, ButtonEyeOpen, ButtonAngerEyeBrows, ButtonAfraidEyeBrows, ButtonSadMouth, ButtonSadMouth50,
                ButtonSmileMouth, ButtonMouthOpenBig;

    void InitializeEditChara();
    void Show(bool player);
    void ResumeTimeBriefly();                          ///< lets a step show its effect
    void StopTime();
};
