#pragma once
#include "platform/maths.hpp"

#include <string>

enum class CameraViewMode { ThirdPerson, TopDown, RPG, Pseudo3D };

/// A preset of the follow camera.
struct CameraState {
    std::string    name;
    CameraViewMode m_ViewMode = CameraViewMode::ThirdPerson;
    Vec3           m_CameraOffset{0, 0.2f, -2.6f};     ///< x to the side, y up, z the distance (negative)
    float          m_VerticalOffset = 0;
    float          m_FieldOfView = 50;                 ///< degrees
    float          m_MoveSmoothing = 0.06f, m_TurnSmoothing = 0.03f;   ///< seconds
    float          m_MinPitchLimit = -10, m_MaxPitchLimit = 70;   ///< degrees; it never looks up at somebody from below
    Vec3           m_LookDirection{0, 0, 1};           ///< for Pseudo3D
};
