#pragma once

/// What a character is for: its role in the town.
enum class PurposeMode {
    Defender, Attacker, Catcher, ShopMember, Teacher, Student, People, Patroller, None, Police, Goutou,
};
