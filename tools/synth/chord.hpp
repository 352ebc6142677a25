#pragma once
#include <optional>
#include <string>
#include <vector>

/// A chord by its name, such as F#m7 or C/G. Keys are semitones above C0.
class Chord {
public:
    static std::optional<Chord> named(const std::string& name);

    std::vector<int> close(int lowest) const;       ///< its notes in the octave above `lowest`
    std::vector<int> upward(int lowest) const;      ///< from the bass up, the bass in the octave above `lowest`

private:
    int              root = 0, bass = 0;
    std::vector<int> keys;
};
