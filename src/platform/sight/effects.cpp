/*
 * Turns the effect files into a map of effects by name, once, at the first successful call of
 * effects(), and answers lookups from it. readFile walks the lines and remembers which effect is
 * being described; Words cuts a line into words and numbers, from which readKind fills one kind of
 * grain per picture line. A mistake it notices throws with file and line, so reading stops at the
 * first one.
 */
#include "platform/content/records.hpp"
#include "platform/sight/effects.hpp"

#include <filesystem>
#include <fstream>
#include <sstream>

// Reads content/effects/*.txt. Its first lines tell how they are written.

static const std::map<std::string, Grain> pictures{
    {"dot", Grain::Dot}, {"puff", Grain::Puff}, {"ball", Grain::Ball}, {"ring", Grain::Ring}, {"star", Grain::Star}, {"spark", Grain::Spark},
    {"heart", Grain::Heart}, {"flame", Grain::Flame}, {"drop", Grain::Drop}, {"line", Grain::Streak}, {"petal", Grain::Petal},
    {"flake", Grain::Flake}, {"flower", Grain::Flower}, {"note", Grain::Note}, {"coin", Grain::Coin}, {"splinter", Grain::Splinter},
    {"arrow", Grain::Arrow}, {"anger", Grain::Anger}, {"smile", Grain::Smile}, {"angry", Grain::Angry}, {"z", Grain::Z},
    {"blush", Grain::Blush}, {"tongue", Grain::Tongue}, {"spot", Grain::Spot}, {"blade", Grain::Blade}, {"veil", Grain::Veil},
    {"tears", Grain::Tears}, {"beam", Grain::Beam}, {"bolt", Grain::Bolt}, {"disc", Grain::Disc}, {"triangle", Grain::Triangle},
    {"glare", Grain::Glare}};

/// One line's words, taken one after another.
struct Words {
    std::istringstream line;
    std::string        where;

    [[noreturn]] void fail(const std::string& reason) const { throw std::runtime_error(where + ": " + reason); }
    std::string       word() {
        std::string next;
        if (!(line >> next)) fail("something is missing at the end");
        return next;
    }
    float number() {
        std::string text = word();
        size_t      read = 0;
        float       value = 0;
        // A failed stof leaves read at 0, which no word is as short as, so "abc" is refused below
        // just like "3x", where read is 1.
        try { value = std::stof(text, &read); } catch (const std::exception&) {}
        if (read != text.size()) fail("\"" + text + "\" is no number");
        return value;
    }
    // Looks without taking the number, and is false at the end of the line. A leading plus doesn't
    // count.
    bool numberNext() {
        line >> std::ws;
        int next = line.peek();
        return next == '-' || next == '.' || (next >= '0' && next <= '9');
    }
    // One number stands for both ends: "2 5" gives 2 to 5, while "2 grow" gives 2 to 2 and leaves
    // "grow" for readKind.
    Vec2 range() {
        float low = number();
        return {low, numberNext() ? number() : low};
    }
    Vec3 vector() {
        float x = number(), y = number();
        return {x, y, number()};
    }
};

static void readRoom(GrainKind& kind, Words& words) {
    std::string shape = words.word();
    if (shape == "box") {
        kind.from = GrainKind::Box;
        // Half sizes are kept: a box of 2 1 4 becomes 1, .5, 2.
        kind.room = words.vector() * .5f;
        return;
    }
    // Point serves as the mark of an unknown shape, which the next line refuses.
    kind.from = shape == "ball" ? GrainKind::Sphere : shape == "disc" ? GrainKind::Circle : shape == "ring" ? GrainKind::Edge : GrainKind::Point;
    if (kind.from == GrainKind::Point) words.fail("grains begin in a ball, disc, ring or box, not in a \"" + shape + "\"");
    kind.room = Ones * words.number();
}

static GrainKind readKind(Grain picture, Words& words) {
    GrainKind kind;
    kind.picture = picture;
    std::vector<Colour> colours;
    for (std::string word; words.line >> word;) {
        // Colours pile up in the order written, whereas a repeated setting overwrites its earlier
        // value.
        if (word[0] == '#') colours.push_back(Colour::hex(word.c_str()));
        else if (word == "rate") kind.rate = words.number();
        else if (word == "burst") kind.burst = static_cast<int>(words.number());
        else if (word == "after") kind.after = words.number();
        else if (word == "during") kind.during = words.number();
        else if (word == "life") kind.life = words.range();
        else if (word == "size") kind.size = words.range();
        else if (word == "grow") kind.grow = words.number();
        else if (word == "fade") kind.fade = words.range();
        else if (word == "at") kind.at = words.vector();
        else if (word == "in") readRoom(kind, words);
        else if (word == "fly") kind.fly = words.vector();
        else if (word == "out") kind.out = words.number();
        else if (word == "vary") kind.vary = words.number();
        else if (word == "pull") kind.pull = words.number();
        else if (word == "drag") kind.drag = words.number();
        else if (word == "turn") kind.turn = words.number();
        else if (word == "tilt") kind.tilt = words.number();
        else if (word == "spin") kind.spin = words.number();
        else if (word == "sway") kind.sway = words.number();
        else if (word == "bob") kind.bob = words.number();
        else if (word == "circle") kind.circle = words.number();
        else if (word == "pulse") kind.pulse = words.range();
        else if (word == "streak") kind.streak = words.number();
        else if (word == "flat") kind.facing = GrainKind::Ground;
        else if (word == "front") kind.facing = GrainKind::Front;
        else if (word == "glow") kind.glow = true;
        else if (word == "held") kind.held = true;
        else if (word == "weather") kind.aroundCamera = true;
        else words.fail("\"" + word + "\" means nothing here");
    }
    // A line without colours keeps those a GrainKind starts with.
    if (!colours.empty()) kind.colours = colours;
    if (kind.rate <= 0 && kind.burst <= 0) words.fail("grains need a \"rate\" or a \"burst\"");
    return kind;
}

using Effects = std::map<std::string, Effect>;

static void readFile(const std::filesystem::path& path, Effects& all) {
    std::ifstream file(path);
    Effect*       effect = nullptr;
    std::string   line;
    for (int number = 1; std::getline(file, line); number++) {
        Words       words{std::istringstream(line), path.filename().string() + " line " + std::to_string(number)};
        std::string first;
        if (!(words.line >> first) || first == "//") continue;
        if (first == "effect") {
            std::string name;
            std::getline(words.line >> std::ws, name);
            if (all.contains(name)) words.fail("there is a second effect \"" + name + "\"");
            // Entries of a std::map stay put while others are added, so the pointer holds until
            // the next effect line.
            effect = &all[name];
            effect->name = name;
            continue;
        }
        if (!effect) words.fail("an \"effect\" line comes first");
        auto picture = pictures.find(first);
        if (picture != pictures.end()) effect->kinds.push_back(readKind(picture->second, words));
        else if (first == "lasts") effect->seconds = words.number();
        else if (first == "light") {
            effect->light = Colour::hex(words.word().c_str());
            effect->reach = words.number();
        } else if (first == "as") {
            std::string name;
            std::getline(words.line >> std::ws, name);
            auto other = all.find(name);
            if (other == all.end()) words.fail("there is no effect \"" + name + "\" above");
            // The copy replaces whatever this effect has gathered so far, kinds and light
            // included, so "as" belongs before its own lines. The name is put back afterwards.
            std::string own = effect->name;
            *effect = other->second;
            effect->name = own;
        } else words.fail("\"" + first + "\" is no picture of a grain");
    }
}

static const Effects& effects() {
    static const Effects all = [] {
        Effects read;
        std::vector<std::filesystem::path> files;
        for (auto& entry : std::filesystem::directory_iterator(CONTENT_FOLDER "/effects")) files.push_back(entry.path());
        // A folder is listed in no certain order, and "as" finds just what was read before. Sorted
        // by path, a.txt can lend an effect to b.txt but not the other way round.
        std::sort(files.begin(), files.end());
        for (auto& file : files) readFile(file, read);
        return read;
    }();
    return all;
}

// Standing below pictures means that map is set up first, as statics like these are built from top
// to bottom within one file.
static const ReadAtStart tables([] { effects(); });

// The pointer leads into the map itself, which doesn't change once read, so it can be kept while
// the program runs.
const Effect* Effect::find(const std::string& name) {
    auto found = effects().find(name);
    return found == effects().end() ? nullptr : &found->second;
}

std::vector<std::string> Effect::names() {
    std::vector<std::string> all;
    for (auto& [name, effect] : effects()) all.push_back(name);
    return all;
}

// life.y is the upper end of the range: kinds with "life 1 3" and "life 2" give 3. Without kinds
// the result is 0, and after and during aren't counted.
float Effect::longestLife() const {
    float longest = 0;
    for (auto& kind : kinds) longest = std::max(longest, kind.life.y);
    return longest;
}
