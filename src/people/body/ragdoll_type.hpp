#pragma once

/// Whose body falls: each has a template of its own.
enum class RagdollType { None, Girl, Boy, GirlAltRig, BoyAltRig, Teddy, Child, Robo2Hokou, RoboKyousi };
