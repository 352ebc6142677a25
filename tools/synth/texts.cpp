#include "texts.hpp"

#include "line.hpp"
#include "tune.hpp"

#include <fstream>
#include <stdexcept>

namespace {

struct Speaker {
    double      pitch, mouth;
    std::string written;
};
using Speakers = std::map<std::string, Speaker>;

/// A name at the margin with the lines below it.
struct Entry {
    std::string       name, kind;
    Line              header;
    std::vector<Line> body;
    std::string       written;
};

}

// ---------------------------------------------------------------- layers

static Course readCourse(Line& line, const char* wanted) {
    Course course{{0, line.number(wanted)}};
    while (line.comes("@", 1)) {
        double value = line.number(wanted);
        line.take("@");
        course.push_back({line.number("a time"), value});
        if (course.back().at <= course[course.size() - 2].at) line.fail("a moving number must move on in time");
    }
    return course;
}

static Course readPitch(Line& line, const char* wanted) {
    Course course = readCourse(line, wanted);
    for (Point point : course)
        if (point.value <= 0) line.fail(std::string(wanted) + " must be above 0");
    return course;
}

static Filter readFilter(Line& line, Filter::Kind kind) {
    Filter filter{kind, readPitch(line, "the filter's frequency"), kind == Filter::Band ? 1.5 : .7};
    if (line.numberComes()) filter.sharpness = line.number("the filter's sharpness");
    if (filter.sharpness <= 0) line.fail("the filter's sharpness must be above 0");
    return filter;
}

static Envelope readEnvelope(Line& line) {
    Envelope envelope{line.number("the time to rise"), line.number("the time to fall"), 0, 0, true};
    if (line.numberComes())
        envelope = {envelope.rise, envelope.fall, line.number("the level to hold"), line.number("the time to end"), false};
    return envelope;
}

static Sway readSway(Line& line) {
    Sway sway;
    sway.random = line.take("~");
    sway.rate = line.number("how often it sways");
    sway.depth = line.number("how deep it sways");
    if (line.numberComes()) sway.grow = line.number("when it sways fully");
    if (sway.rate <= 0) line.fail("how often it sways must be above 0");
    return sway;
}

static std::vector<Vowel> readVowels(Line& line) {
    auto takeLetter = [&]() -> char {
        for (std::string_view letter : {"a", "i", "u", "e", "o", "n"})
            if (line.take(letter)) return letter[0];
        return 0;
    };
    std::vector<Vowel> vowels;
    while (char letter = takeLetter()) {
        vowels.push_back({line.take("@") ? line.number("a time") : 0, letter});
        if (vowels.size() > 1 && vowels.back().at <= vowels[vowels.size() - 2].at) line.fail("a mouth must move on in time");
    }
    return vowels;
}

static std::vector<Copy> readCopies(Line& line) {
    std::vector<Copy> copies;
    while (line.numberComes()) {
        double times = line.number("a copy's pitch");
        copies.push_back({times, line.take(":") ? line.number("a copy's loudness") : 1});
    }
    return copies;
}

static Grains readGrains(Line& line) {
    int    count = line.count("the number of grains");
    double seconds = line.number("how long they last");
    double lowest = line.number("the lowest grain");
    return {count, seconds, lowest, line.number("the highest grain")};
}

static Layer readLayer(Line& line, const Speakers& speakers, int place) {
    static const std::map<std::string, Wave> waves{{"sine", Wave::Sine}, {"tri", Wave::Tri}, {"saw", Wave::Saw},
        {"square", Wave::Square}, {"pulse", Wave::Pulse}, {"noise", Wave::Noise}};

    Layer layer;
    layer.place = place;
    std::string wave = line.next("a wave");
    if (auto speaker = speakers.find(wave); speaker != speakers.end()) {
        layer.wave = Wave::Saw;
        layer.voice = speaker->second.pitch;
        layer.mouth = speaker->second.mouth;
    } else if (auto found = waves.find(wave); found != waves.end()) {
        layer.wave = found->second;
    } else {
        line.fail("there is no wave or speaker '" + wave + "'");
    }
    if (line.numberComes()) layer.pitch = readPitch(line, "the pitch");

    while (line.more()) {
        if (line.take("at")) {
            layer.start = line.number("when it begins");
        } else if (line.take("for")) {
            layer.length = line.number("how long it is held");
        } else if (line.take("vol")) {
            layer.volume = readCourse(line, "the loudness");
        } else if (line.take("env")) {
            layer.envelope = readEnvelope(line);
            layer.steady = false;
        } else if (line.take("low")) {
            layer.filters.push_back(readFilter(line, Filter::Low));
        } else if (line.take("high")) {
            layer.filters.push_back(readFilter(line, Filter::High));
        } else if (line.take("band")) {
            layer.filters.push_back(readFilter(line, Filter::Band));
        } else if (line.take("vowel")) {
            layer.speaks = true;
            layer.vowels = readVowels(line);
        } else if (line.take("vib")) {
            layer.vibrato = readSway(line);
        } else if (line.take("trem")) {
            layer.tremolo = readSway(line);
        } else if (line.take("with")) {
            layer.copies = readCopies(line);
        } else if (line.take("notes")) {
            layer.gap = line.number("the time between notes");
            while (line.more() && (line.comes(".") || line.numberComes())) layer.notes.push_back(line.take(".") ? 0 : line.number("a note"));
            layer.steady = false;
        } else if (line.take("grains")) {
            layer.grains = readGrains(line);
            layer.steady = false;
        } else {
            line.finish();
        }
    }
    return layer;
}

// ---------------------------------------------------------------- entries

static double readEchoLevel(Line& line) {
    double level = line.number("the echo's level");
    if (level >= 1) line.fail("an echo must be softer than what it answers");
    return level;
}

static std::vector<Layer> readLayers(Entry& entry, const Speakers& speakers) {
    std::vector<Layer> layers;
    for (Line& line : entry.body) layers.push_back(readLayer(line, speakers, int(layers.size()) + 1));
    if (layers.empty()) entry.header.fail("'" + entry.name + "' has nothing to play");
    for (auto& [name, speaker] : speakers)
        if (entry.written.find(" " + name + " ") != entry.written.npos) entry.written += speaker.written;
    return layers;
}

static Instrument readInstrument(Entry& entry, const Speakers& speakers) {
    Instrument instrument;
    Line& line = entry.header;
    while (line.more()) {
        if (line.take("vol")) {
            instrument.volume = line.number("the loudness");
        } else if (line.take("pan")) {
            bool left = line.take("-");
            instrument.pan = (left ? -1 : 1) * line.number("its place between left and right");
        } else if (line.take("echo")) {
            instrument.echoBeats = line.number("the echo's gap");
            instrument.echoLevel = readEchoLevel(line);
        } else if (line.take("from")) {
            instrument.lowest = line.key("the lowest note of its chords");
        } else {
            line.finish();
        }
    }
    instrument.layers = readLayers(entry, speakers);
    instrument.written = entry.written;
    return instrument;
}

static Sound readSound(Entry& entry, const Speakers& speakers) {
    Sound sound;
    Line& line = entry.header;
    sound.seconds = line.number("its length");
    while (line.more()) {
        if (line.take("vol")) {
            sound.volume = line.number("the loudness");
        } else if (line.take("echo")) {
            sound.echoSeconds = line.number("the echo's gap");
            sound.echoLevel = readEchoLevel(line);
        } else if (line.take("loop")) {
            sound.loop = true;
        } else {
            line.finish();
        }
    }
    if (sound.seconds < .05) line.fail("a sound must last 0.05 seconds or more");
    sound.layers = readLayers(entry, speakers);
    for (size_t i = 0; i < sound.layers.size(); ++i)
        if (sound.layers[i].speaks && sound.layers[i].vowels.empty())
            entry.body[i].fail("only an instrument may take its vowels from the words of a tune");
    return sound;
}

static void readEntries(const std::filesystem::path& folder, const char* kind, std::vector<Entry>& entries) {
    std::string file = std::string(kind) + ".txt";
    std::ifstream in(folder / file);
    if (!in) throw std::runtime_error("cannot read " + (folder / file).string());
    int count = 0;
    for (std::string text; std::getline(in, text);) {
        std::string place = file + ", line " + std::to_string(++count);
        size_t first = text.find_first_not_of(" \t\r");
        if (first == text.npos || text.compare(first, 2, "# ") == 0) continue;
        if (first == 0) {
            size_t colon = text.rfind(':');
            if (colon == text.npos || colon == 0) Line(place, text).fail("a name at the margin ends with a colon");
            std::string header = text.substr(colon + 1);
            entries.push_back({text.substr(0, colon), kind, Line(place, header, "-/"), {}, header + "\n"});
        } else {
            if (entries.empty() || entries.back().kind != kind) Line(place, text).fail("this belongs to no name");
            Entry& entry = entries.back();
            entry.body.push_back(Line(place, text, entry.header.comes("bpm", 1) ? "()%" : "@:~"));
            entry.written += text + " \n";
        }
    }
}

Texts readTexts(const std::filesystem::path& folder) {
    std::vector<Entry> entries;
    for (const char* kind : {"effects", "voices", "loops", "music"}) readEntries(folder, kind, entries);

    // Speakers first, then instruments, tunes last: each needs those before, wherever they stand.
    Texts texts;
    Speakers speakers;
    std::map<std::string, int> named;
    for (Entry& entry : entries) {
        if (++named[entry.name] > 1) entry.header.fail("there is another '" + entry.name + "'");
        if (entry.header.take("speaker")) {
            double pitch = entry.header.number("a speaker's pitch");
            speakers[entry.name] = {pitch, entry.header.number("the size of the mouth"), entry.written};
            entry.header.finish();
        }
    }
    for (Entry& entry : entries)
        if (!speakers.count(entry.name) && !entry.header.numberComes()) texts.instruments[entry.name] = readInstrument(entry, speakers);
    for (Entry& entry : entries)
        if (entry.header.numberComes()) {
            bool tune = entry.header.comes("bpm", 1);
            Sound sound = tune ? readTune(entry.header, entry.body, texts.instruments) : readSound(entry, speakers);
            sound.kind = entry.kind;
            sound.written += entry.written;
            texts.sounds[entry.name] = std::move(sound);
        }
    return texts;
}
