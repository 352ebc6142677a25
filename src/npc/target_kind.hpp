#pragma once

/// What someone near is, told by its tag.
enum class TargetKind { None, Player, Character1, Character2, Enemy, Point };
