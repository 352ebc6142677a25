#include "tune.hpp"

#include "chord.hpp"
#include "line.hpp"

#include <algorithm>
#include <cmath>

namespace {

using Bar = std::vector<std::vector<std::string>>;  // places that share it evenly, and what shares each of them

struct Row {
    const Line*       line;
    const Instrument* instrument;                   // none for the chords
    std::vector<Bar>  bars;
    std::string       vowels;                       // one a note, where somebody sings
};

struct Part {
    int                           up = 0, beats = 4;
    std::map<std::string, double> mix;
    std::map<std::string, Row>    rows;
};

struct Place {
    double      at, beats;
    std::string token;
};

}

// ---------------------------------------------------------------- from lines to parts

static bool isNote(const std::string& token) {
    bool ofChord = token[0] >= '1' && token[0] <= '4' && token.find_first_not_of("',", 1) == token.npos;
    return ofChord || keyOf(token) || token == "-" || token == "." || token == "x" || token == "o" || token == "*";
}

static void readBars(Line& line, Row& row) {
    auto token = [&] {
        std::string token = line.next("a note");
        if (row.instrument ? !isNote(token) : token != "." && !Chord::named(token))
            line.fail("'" + token + "' is no " + (row.instrument ? "note" : "chord"));
        return token;
    };
    do {
        if (line.take("%")) {
            if (row.bars.empty()) line.fail("there is no bar before this one to repeat");
            int times = line.numberComes() ? line.count("how often the bar repeats") : 1;
            row.bars.insert(row.bars.end(), times, Bar(row.bars.back()));
            continue;
        }
        Bar bar;
        while (line.more() && !line.comes("|")) {
            bar.emplace_back();
            if (line.take("("))
                while (!line.take(")"))
                    bar.back().push_back(token());
            else bar.back().push_back(token());
        }
        if (bar.empty()) line.fail("there is an empty bar");
        row.bars.push_back(bar);
    } while (line.take("|"));
    line.finish();
}

static const Instrument* instrumentOf(const std::string& row, const Line& line,
                                      const std::map<std::string, Instrument>& instruments) {
    // piano2 is the piano's second hand.
    size_t hand = row.find_last_not_of("23");
    auto found = instruments.find(row.substr(0, hand + 1));
    if (found == instruments.end()) line.fail("there is no instrument '" + row + "'");
    return &found->second;
}

static void readVowels(Line& line, Row& row) {
    while (line.more()) {
        std::string kana = line.next("a word");
        if (std::string_view("aiueon").find(kana.back()) == std::string_view::npos) line.fail("'" + kana + "' ends in no vowel");
        row.vowels += kana.back();
    }
}

static Part readPartHead(Line& line, const Part& blank, const std::map<std::string, Part>& parts) {
    Part part = blank;
    if (line.take("like")) {
        std::string name = line.next("a part");
        if (!parts.count(name)) line.fail("there is no part '" + name + "' above");
        part = parts.at(name);
    }
    while (line.more()) {
        if (line.take("up")) part.up = line.count("how far it is lifted");
        else if (line.take("beats")) part.beats = line.count("how many beats its bars have");
        else line.finish();
    }
    return part;
}

// ---------------------------------------------------------------- from parts to notes

static std::vector<Place> placesOf(const Row& row, size_t bars, double first, int beats) {
    std::vector<Place> places;
    for (size_t i = 0; i < bars; ++i) {
        const Bar& bar = row.bars[i % row.bars.size()];
        double size = double(beats) / bar.size();
        for (size_t j = 0; j < bar.size(); ++j)
            for (size_t k = 0; k < bar[j].size(); ++k)
                places.push_back({first + i * beats + size * (j + double(k) / bar[j].size()), size / bar[j].size(), bar[j][k]});
    }
    return places;
}

/// In semitones above C0; none for a drum.
static std::vector<int> keysOf(const std::string& token, const Chord* chord, int lowest) {
    if (token == "x" || token == "o")
        return {};
    if (auto key = keyOf(token))
        return {*key};
    if (token == "*") return chord->close(lowest);
    std::vector<int> notes = chord->upward(lowest);
    int nth = token[0] - '1', count = int(notes.size());
    int octaves = int(std::count(token.begin(), token.end(), '\'') - std::count(token.begin(), token.end(), ','));
    return {notes[nth % count] + 12 * (nth / count + octaves)};
}

namespace {

/// Writes the notes of one part after another.
class Score {
public:
    Score(Sound& sound, double swing) : sound(sound), swing(swing) {}

    void   add(const Part& part);
    double beats = 0;                               ///< so far

private:
    struct Hand {
        const Row& row;
        double     volume;
        int        up;
    };
    struct Change {
        double at;
        Chord  chord;
    };

    void   play(const Hand& hand, size_t bars, int beatsPerBar);
    void   write(const Hand& hand, const Place& place, char vowel);
    Track& trackOf(const Instrument* instrument);
    double seconds(double beat) const;

    Sound&              sound;
    double              swing;                      // where a beat's second half begins
    std::vector<Change> changes;                    // the part's chords
};

}

void Score::add(const Part& part) {
    size_t bars = 0;
    for (auto& [name, row] : part.rows) bars = std::max(bars, row.bars.size());

    changes.clear();
    if (auto chords = part.rows.find("chords"); chords != part.rows.end())
        for (const Place& place : placesOf(chords->second, bars, beats, part.beats))
            if (place.token != ".")
                changes.push_back({place.at, *Chord::named(place.token)});

    for (auto& [name, row] : part.rows)
        if (row.instrument) {
            auto mixed = part.mix.find(name);
            play({row, mixed == part.mix.end() ? 1 : mixed->second, part.up}, bars, part.beats);
        }
    beats += double(bars) * part.beats;
}

void Score::play(const Hand& hand, size_t bars, int beatsPerBar) {
    const std::string& vowels = hand.row.vowels;
    std::vector<Place> places = placesOf(hand.row, bars, beats, beatsPerBar);
    size_t sung = 0;
    for (const Layer& layer : hand.row.instrument->layers)
        if (layer.speaks && layer.vowels.empty() && vowels.empty()) hand.row.line->fail("this instrument needs words to sing");
    for (size_t i = 0; i < places.size();) {
        Place place = places[i++];
        while (i < places.size() && places[i].token == "-") place.beats += places[i++].beats;
        if (place.token == "." || place.token == "-") continue;
        if (!vowels.empty() && sung == vowels.size()) hand.row.line->fail("there are more notes than words");
        char vowel = vowels.empty() ? 0 : vowels[sung++];

        // A chord that is held changes with the chords.
        double end = place.at + place.beats;
        for (const Change& change : changes)
            if (place.token == "*" && change.at > place.at + .001 && change.at < end - .001) {
                write(hand, {place.at, change.at - place.at, "*"}, vowel);
                place = {change.at, end - change.at, "*"};
            }
        write(hand, place, vowel);
    }
    if (sung < vowels.size()) hand.row.line->fail("there are more words than notes");
}

void Score::write(const Hand& hand, const Place& place, char vowel) {
    const Chord* chord = nullptr;
    for (const Change& change : changes)
        if (change.at < place.at + .001) chord = &change.chord;
    if (!chord && (place.token == "*" || (place.token[0] >= '1' && place.token[0] <= '4')))
        hand.row.line->fail("there is no chord yet to take '" + place.token + "' from");

    bool   offBeat = place.at - std::floor(place.at) > .001;
    double volume = hand.volume * (offBeat ? .85 : 1) * (place.token == "o" ? .5 : 1);
    double start = seconds(place.at);
    // Rounded, so that notes of one length are played once and used again.
    double length = std::round((seconds(place.at + place.beats) - start) * 1e4) / 1e4;

    std::vector<Note>& notes = trackOf(hand.row.instrument).notes;
    std::vector<int>   keys = keysOf(place.token, chord, hand.row.instrument->lowest);
    if (keys.empty())
        notes.push_back({start, length, 0, volume, vowel});
    for (int key : keys)
        notes.push_back({start, length, hertzOf(key + hand.up), volume / std::sqrt(double(keys.size())), vowel});
}

Track& Score::trackOf(const Instrument* instrument) {
    for (Track& track : sound.tracks)
        if (track.instrument == instrument) return track;
    sound.written += instrument->written;
    return sound.tracks.emplace_back(Track{instrument, {}});
}

double Score::seconds(double beat) const {
    double whole = std::floor(beat + 1e-9), part = beat + 1e-9 - whole;
    part = part < .5 ? part * 2 * swing : swing + (part - .5) * 2 * (1 - swing);
    return (whole + part) * sound.beat;
}

// ---------------------------------------------------------------- a tune

static double readHeader(Line& line, Sound& sound, Part& blank) {
    double swing = .5;
    sound.beat = 60 / line.number("the beats a minute");
    sound.loop = sound.stereo = true;
    line.take("bpm");
    blank.beats = line.count("the beats of a bar");
    if (!line.take("/") || !line.numberComes()) line.fail("a metre looks like 4/4");
    line.count("the metre");
    if (!keyOf(line.next("the key") + "0") || !(line.take("major") || line.take("minor"))) line.fail("a key looks like C major or F# minor");
    while (line.more()) {
        if (line.take("once")) sound.loop = false;
        else if (line.take("mono")) sound.stereo = false;
        else if (line.take("swing")) swing = line.number("where a beat's second half begins");
        else if (line.take("vol")) sound.volume = line.number("the loudness");
        else if (line.take("room")) sound.room = line.number("how loud its room is");
        else if (line.take("rest")) sound.seconds = line.number("how long it rests");
        else line.finish();
    }
    return swing;
}

Sound readTune(Line& header, std::vector<Line>& body, const std::map<std::string, Instrument>& instruments) {
    Sound  sound;
    Part   blank;
    double swing = readHeader(header, sound, blank);

    std::map<std::string, Part> parts;
    std::vector<std::string>    form;
    Part* part = &blank;
    Row*  row = nullptr;
    for (Line& line : body) {
        if (line.take("mix")) {
            while (line.more()) {
                std::string name = line.next("an instrument");
                instrumentOf(name, line, instruments);
                part->mix[name] = line.number("its loudness");
            }
        } else if (line.take("form")) {
            while (line.more()) form.push_back(line.next("a part"));
        } else if (line.take("part")) {
            std::string name = line.next("its name");
            part = &(parts[name] = readPartHead(line, blank, parts));
            row = nullptr;
        } else if (line.comes("words") || line.comes("|")) {
            if (!row) line.fail("there is no row above");
            if (line.take("words")) readVowels(line, *row);
            else if (line.take("|")) readBars(line, *row);
        } else {
            std::string name = line.next("a row");
            if (part == &blank) line.fail("'" + name + "' stands in no part");
            row = &(part->rows[name] = {&line, name == "chords" ? nullptr : instrumentOf(name, line, instruments), {}, {}});
            readBars(line, *row);
        }
    }

    Score score(sound, swing);
    for (const std::string& name : form) {
        if (!parts.count(name)) header.fail("its form asks for part '" + name + "', which is missing");
        score.add(parts[name]);
    }
    sound.seconds += score.beats * sound.beat;
    if (sound.tracks.empty()) header.fail("this tune has no notes");
    return sound;
}
