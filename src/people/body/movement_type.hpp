#pragma once

/// How the stick is read.
enum class MovementType { Combat, Adventure, TopDown, RPG, Pseudo3D, PointClick, FourLegged };
enum class MovementConstraint { None, RestrictX, RestrictZ, RestrictXZ };
