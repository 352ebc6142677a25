#pragma once

/// What the camera of a character does.
enum class CameraMode { Main, Zoom, Swim, Dive, Car, JetCoaster };
