#pragma once

class CharacterAI;

/// Nobody stoops, squats, lies or reaches out at the height of hips while somebody else stands right beside them: they stand up
/// straight, and go on with what they were about once there is room. Who sits or sleeps has a place of their own.
struct Manners {
    static void keep(CharacterAI& who);
};
