#pragma once

/// How companions walk: as they like, side by side, or in a line.
enum class FollowType { None, Yoko, Gyoretu };
