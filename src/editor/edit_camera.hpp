#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

class Text;

/// Where the picture is taken from.
class EditCamera : public EditSide<EditCamera> {
public:
    Ref<Text> CameraDistanceXText, CameraDistanceYText, CameraDistanceZText;
    bool      CameraDistanceSpdDown = false;           ///< fine steps

    void RefreshCameraPosText();
    void SetDistanceCameraX(bool forward);             ///< to the side
    void SetDistanceCameraY(bool forward);             ///< up
    void SetDistanceCameraZ(bool forward);             ///< nearer
    void SetCameraPresetFPS();                         ///< close to the face
    void ResetDistanceCamera();                        ///< as in play

private:
    void step(Vec3 by);
};
