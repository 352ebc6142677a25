#include "chord.hpp"

#include "line.hpp"

#include <algorithm>
#include <map>

// Semitones above the root.
static const std::map<std::string, std::vector<int>> steps{
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},        {"5", {0, 7}},           {"sus4", {0, 5, 7}},
    {"aug", {0, 4, 8}},      {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},    {"7", {0, 4, 7, 10}},
    {"M7", {0, 4, 7, 11}},   {"m7", {0, 3, 7, 10}},   {"7sus4", {0, 5, 7, 10}}, {"dim7", {0, 3, 6, 9}},
    {"add9", {0, 4, 7, 14}}, {"7b9", {0, 4, 7, 10, 13}}, {"m7b5", {0, 3, 6, 10}}, {"9", {0, 4, 7, 10, 14}},
    {"M9", {0, 4, 7, 11, 14}}, {"m9", {0, 3, 7, 10, 14}},
};

static int wrapped(int semitones) {
    return (semitones % 12 + 12) % 12;
}

std::optional<Chord> Chord::named(const std::string& name) {
    size_t slash = name.find('/');
    std::string upper = name.substr(0, slash);
    size_t letters = upper.size() > 1 && (upper[1] == '#' || upper[1] == 'b') ? 2 : 1;
    auto root = keyOf(upper.substr(0, letters) + "0");
    auto bass = slash == name.npos ? root : keyOf(name.substr(slash + 1) + "0");
    auto kind = steps.find(upper.substr(std::min(letters, upper.size())));
    if (!root || !bass || kind == steps.end())
        return {};

    Chord chord;
    chord.root = *root;
    chord.bass = *bass;
    for (int step : kind->second) chord.keys.push_back(*root + step);
    return chord;
}

std::vector<int> Chord::close(int lowest) const {
    std::vector<int> notes;
    // Of four notes or more the root is left to the bass.
    for (size_t i = keys.size() > 3; i < keys.size(); ++i) notes.push_back(lowest + wrapped(keys[i] - lowest));
    return notes;
}

std::vector<int> Chord::upward(int lowest) const {
    int first = lowest + wrapped(bass - lowest);
    std::vector<int> notes{first};
    for (int key : keys) {
        int ninth = key > root + 12 ? 12 : 0;       // it stays on top
        if (int step = wrapped(key - bass) + ninth) notes.push_back(first + step);
    }
    std::sort(notes.begin(), notes.end());
    notes.erase(std::unique(notes.begin(), notes.end()), notes.end());
    return notes;
}
