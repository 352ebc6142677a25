#pragma once

/// How many people have a number of their own.
struct Roster {
    static inline int MaxCharacter = 150;
};
