#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

/// What the texts in content/sounds say, ready to be played. content/sounds/README.md tells their language.

enum class Wave { Sine, Tri, Saw, Square, Pulse, Noise };

/// A number that may move: 450, after 0.06 s 1100.
struct Point {
    double at, value;
};
using Course = std::vector<Point>;

struct Filter {
    enum Kind { Low, High, Band } kind;
    Course hertz;
    double sharpness;
};

struct Sway {
    double rate = 0;
    bool   random = false;
    double depth = 0, grow = 0;             ///< deepens for so many seconds
};

struct Envelope {
    double rise = .005, fall = 0, hold = 1, end = .005;
    bool   rings = false;                   ///< dies away by itself, however long it is held
};

struct Vowel {
    double at;
    char   letter;
};

struct Copy {
    double times, volume;
};

/// Many short notes at random places and heights.
struct Grains {
    int    count = 0;
    double seconds = 0, lowest = 0, highest = 0;
};

/// A wave and what is done to it.
struct Layer {
    int                 place = 1;          ///< in its sound; noise of different layers differs by it
    Wave                wave = Wave::Sine;
    double              voice = 1;          ///< what frequencies below 20 multiply where no note is given
    double              mouth = 1;          ///< its size
    Course              pitch{{0, 1}}, volume{{0, 1}};
    double              start = 0, length = 0;  ///< length 0: to the end
    Envelope            envelope;
    std::vector<Filter> filters;
    bool                speaks = false;
    std::vector<Vowel>  vowels;
    Sway                vibrato, tremolo;
    std::vector<Copy>   copies;
    double              gap = 0;
    std::vector<double> notes;              ///< each `gap` seconds after the one before; 0 is a rest
    Grains              grains;
    bool                steady = true;      ///< has no beginning or end of its own, so it can fill a loop
};

struct Note {
    double start, length;                   ///< seconds
    double hertz;                           ///< 0: a drum's own
    double volume;
    char   vowel;                           ///< 0 when nothing is sung
};

struct Instrument {
    std::string        written;             ///< all the words it depends on
    double             volume = 1, pan = 0;
    double             echoBeats = 0, echoLevel = 0;
    int                lowest = 36;         ///< where its chords begin: C3
    std::vector<Layer> layers;
};

struct Track {
    const Instrument* instrument;
    std::vector<Note> notes;
};

/// An effect, a voice or a loop has layers, a tune has tracks.
struct Sound {
    std::string        kind;                ///< the text it stands in: "effects", "voices", "loops" or "music"
    std::string        written;
    double             seconds = 0, volume = 1;
    bool               loop = false, stereo = false;
    double             echoSeconds = 0, echoLevel = 0;
    std::vector<Layer> layers;
    double             beat = 0;            ///< seconds
    double             room = 0;            ///< how loud the walls answer
    std::vector<Track> tracks;

    bool tune() const { return beat > 0; }
};

struct Texts {
    std::map<std::string, Instrument> instruments;
    std::map<std::string, Sound>      sounds;
};

/// Throws with file, line and reason at the first nonsense.
Texts readTexts(const std::filesystem::path& folder);
