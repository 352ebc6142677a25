/*
 * Holds the references to the touch controls together with the methods that switch, place and
 * answer them. The references are public because other parts of the town reach in: TownCamera
 * switches the look stick and trackpad, and the button handlers hide single buttons. The methods
 * share no record of which set is showing; they ask the controls themselves.
 */
#pragma once
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <vector>

class Object;

/// Which touch buttons stand on the screen, where, and what they do.
class TownButtons : public TownSide<TownButtons> {
public:
    Ref<Object> TouchRig_MoveJoyStick, TouchRig_LookJoyStick, TouchRig_LookTrackpad, TouchRig_ButtonFire, TouchRig_ButtonZoom,
        TouchRig_ButtonJump, TouchRig_ButtonAction, TouchRig_ButtonJetPack, TouchRig_ButtonDive, TouchRig_ButtonWeaponR,
        TouchRig_ButtonTalk, TouchRig_ButtonBuy, TouchRig_ButtonCamera, TouchRig_ButtonSave, TouchRig_Setting, TouchRig_ButtonHelp,
        TouchRig_ButtonRadar, TouchRig_ButtonTrophy, TouchRig_ButtonWeapon, TouchRig_WheelControll, TouchRig_ButtonGasPedal,
        TouchRig_ButtonBrakePedal, TouchRig_Handbrake, TouchRig_ButtonHeliGasPedal, TouchRig_ButtonHeliBrakePedal, TouchRig_ButtonSiren, TouchRig_CarLight,
        TouchRig_HeliLight, TouchRig_WaterJet, TouchRig_CarCameraChange, TouchRig_AttackCar, TouchRig_Boost, TouchRig_ButtonPut,
        TouchRig_ChangePose, TouchRig_Mission, TouchRig_Bunshin, TouchRig_PoseMode, TPCCanvas_RightHandWeapon;
    // Groups that are switched as a whole, save TouchRig_CarryChanges, where the position in the
    // vector has a meaning.
    std::vector<Ref<Object>> TouchRig_ChangeSizes, TouchRig_ButtonRepairs, TouchRig_CarryChanges;

    void TouchRig_ChangeButtonVisible_Adventure();
    void TouchRig_ChangeButtonVisible_Swim();
    void TouchRig_ChangeButtonVisible_Dive();
    void TouchRig_ChangeButtonVisible_Car();
    void TouchRig_HideButtonOnDie();
    void TouchRig_ChangeButtonVisible_Buy(bool show);
    void TouchRig_ChangeButtonVisible_Camera(bool show);
    void SetSmallButtonLayout();
    void AliceButtonVisible();
    void PoliceButtonVisible();
    void BunshinButtonVisible();
    void CarryButtonVisible();                         ///< the one that changes how somebody is carried now
    // Can only bring the save button up, never hide it.
    void SaveButtonCheck();
    void TakePhoto();                                  ///< of the town alone: what lies over it is away meanwhile
    // Second step of a photograph, run by timer after TakePhoto; PhotoTaken is the third and ends
    // it.
    void StartScreenShot();
    void PhotoTaken();
    // True from TakePhoto until PhotoTaken, and blocks a second start in between.
    bool TakesPhoto = false;

protected:
    // Reads the presses and acts on them; needs a player character, without which it does nothing.
    void OnScreenButtons();
};
