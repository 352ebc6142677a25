/*
 * Reads named colours and sprites from a text table and paints the sprites. `readLooks` gets its
 * rows from `eachRow`, splits a sprite's row at the commas and has `readLayer` parse each part
 * with a `Reader`. Colours are looked up during reading, so a colour's row must stand above those
 * that use it. `looks()` keeps the finished table, which `Sprite::named` and `Sprite::resting`
 * search, and `paint` turns layers into `Painter` calls in the order they were written.
 */
#include "platform/ui/sprites.hpp"

#include "platform/content/records.hpp"
#include "platform/log.hpp"
#include "platform/ui/rows.hpp"

#include <map>
#include <sstream>

namespace {

struct Looks {
    std::map<std::string, Sprite, std::less<>> byName[5];   // by mood, then the resting ones
    std::map<std::string, Colour, std::less<>> colours;
};

// Comes after the moods in `byName`, so their numbers must stay below it.
constexpr int   Resting = 4;
constexpr float Round = 1000;

// Steps through one layer's text. `word` holds the last word read, and whatever is missing or
// unknown ends in an exception.
class Reader {
public:
    Reader(std::istream& in, const Looks& looks) : in(in), looks(looks) {}

    bool next() { return !!(in >> word); }

    float number() {
        float number;
        if (!(in >> number)) fail("a number is missing");
        return number;
    }

    Fill colour() {
        need("a colour");
        size_t cut = word.find('-');
        // A known name with a hyphen in it wins over a blend. Otherwise `red/50-blue` runs from
        // half clear red on the left to blue on the right.
        if (cut != word.npos && !looks.colours.contains(word))
            return {oneColour(word.substr(0, cut)), oneColour(word.substr(cut + 1)), true};
        return oneColour(word);
    }

    Corners corners() {
        need("the corners");
        if (word == "round") return Round;
        size_t cut = word.find(':');
        // `8` rounds all four corners by 8, while `8:0` rounds the left two and keeps the right
        // two square.
        return cut == word.npos ? Corners(std::stof(word)) : Corners(std::stof(word), std::stof(word.substr(cut + 1)));
    }

    /// "in 3" or "in 1 2 3 4".
    void inset(float (&sides)[4]) {
        int count = 0;
        for (float side; count < 4 && in >> side; count++) sides[count] = side;
        // Fewer than four numbers leave the stream failed; without this, `next` would take the
        // layer as finished.
        in.clear();
        if (count == 1) sides[1] = sides[2] = sides[3] = sides[0];
        else if (count != 4) fail("\"in\" wants one number or four");
    }

    void need(const char* what) {
        if (!next()) fail(std::string(what) + " is missing");
    }

    [[noreturn]] static void fail(const std::string& reason) { throw std::runtime_error(reason); }

    std::string word;

private:
    Colour oneColour(const std::string& text) {
        size_t cut = text.find('/');
        auto known = looks.colours.find(text.substr(0, cut));
        if (known == looks.colours.end()) fail("there is no colour \"" + text + "\"");
        Colour colour = known->second;
        // `red/40` sets the alpha to .4, replacing the colour's own.
        if (cut != text.npos) colour.a = std::stof(text.substr(cut + 1)) / 100;
        return colour;
    }

    std::istream& in;
    const Looks&  looks;
};

void readLayer(Sprite& sprite, const std::string& text, const Looks& looks) {
    std::istringstream in(text);
    Reader reader(in, looks);
    reader.need("a layer");
    std::string kind = reader.word;
    // These words and `ink` set a value of the whole sprite and add no layer.
    if (kind == "sink" || kind == "scale") {
        (kind == "sink" ? sprite.sink : sprite.scale) = reader.number();
        return;
    }
    if (kind == "ink") {
        sprite.ink = reader.colour().from;
        return;
    }

    static const std::map<std::string, Sprite::Layer::Kind> kinds{{"box", Sprite::Layer::Box}, {"edge", Sprite::Layer::Edge},
        {"shadow", Sprite::Layer::Shadow}, {"icon", Sprite::Layer::Icon}, {"tail", Sprite::Layer::Tail}};
    auto known = kinds.find(kind);
    if (known == kinds.end()) reader.fail("there is no layer \"" + kind + "\"");
    Sprite::Layer layer;
    layer.kind = known->second;
    if (layer.kind == Sprite::Layer::Icon) {
        reader.need("the icon's name");
        layer.icon = reader.word;
    }
    // The order is fixed: kind, an icon's name, colour, corners, then width or blur and drop, as
    // in `edge white 8 2 in 3`.
    layer.colour = reader.colour();
    if (layer.kind == Sprite::Layer::Box || layer.kind == Sprite::Layer::Edge || layer.kind == Sprite::Layer::Shadow)
        layer.corners = reader.corners();
    if (layer.kind == Sprite::Layer::Edge) layer.width = reader.number();
    if (layer.kind == Sprite::Layer::Shadow) {
        layer.blur = reader.number();
        layer.down = reader.number();
    }
    while (reader.next()) {
        if (reader.word == "in") {
            reader.inset(layer.inset);
        } else if (reader.word == "down") {
            float down = reader.number();
            // Moves the layer without changing its height: `in 3 down 2` gives 5 at the top and 1
            // at the bottom. `in` overwrites the insets, so it has to come first.
            layer.inset[1] += down;
            layer.inset[3] -= down;
        } else {
            reader.fail("\"" + reader.word + "\" means nothing here");
        }
    }
    sprite.layers.push_back(layer);
}

Looks readLooks() {
    static const std::map<std::string, int> moods{{"on", int(Mood::On)}, {"pressed", int(Mood::Pressed)}, {"off", int(Mood::Off)}, {"resting", Resting}};
    Looks looks;
    eachRow(CONTENT_FOLDER "/interface/sprites.txt", [&](std::istringstream& in, const std::string& where) {
        std::string name, word, layer;
        in >> name;
        try {
            if (name == "colour") {
                in >> name >> word;
                // A repeated colour replaces the earlier one, whereas a sprite repeated for the
                // same mood is refused.
                looks.colours[name] = Colour::hex(word.c_str());
                return;
            }
            int mood = 0;
            // The mood is optional: if the second word is none, reading goes back so that it
            // becomes the start of the first layer.
            auto start = in.tellg();
            in >> word;
            if (auto known = moods.find(word); known != moods.end()) mood = known->second;
            else in.seekg(start);
            Sprite sprite;
            while (std::getline(in, layer, ',')) readLayer(sprite, layer, looks);
            if (!looks.byName[mood].emplace(name, sprite).second) throw std::runtime_error("stands there twice");
        } catch (const std::exception& error) {
            // Adds the place to the bare reason, as in "row 12, panel: a number is missing".
            throw std::runtime_error(where + ", " + name + ": " + error.what());
        }
    });
    return looks;
}

const Looks& looks() {
    // Built on the first call and constant from then on, so pointers into it stay good.
    static const Looks all = readLooks();
    return all;
}
const ReadAtStart table([] { looks(); });

const Sprite* find(std::string_view name, int mood) {
    auto& all = looks().byName[mood];
    auto found = all.find(name);
    return found == all.end() ? nullptr : &found->second;
}

}

// Tries the mood itself, then the plain look, and at last an empty sprite, so callers can paint
// the result without a check.
const Sprite& Sprite::named(std::string_view name, Mood mood) {
    static const Sprite none;
    if (name.empty()) return none;
    if (auto own = find(name, int(mood))) return *own;
    if (auto plain = find(name, int(Mood::Plain))) return *plain;
    logOnce("There is no sprite \"" + std::string(name) + "\"");
    return none;
}

const Sprite* Sprite::resting(std::string_view name) {
    return find(name, Resting);
}

void Sprite::paint(Painter& painter, const Area& area, const Sprite* towards, float share) const {
    for (size_t i = 0; i < layers.size(); i++) {
        const Layer& layer = layers[i];
        Fill colour = layer.colour;
        // Layers are paired by their position and only colours blend; a share of .25 goes a
        // quarter of the way. Shapes stay this sprite's, and its layers without a partner keep
        // their colour.
        if (towards && share > 0 && i < towards->layers.size())
            colour = {lerp(colour.from, towards->layers[i].colour.from, share), lerp(colour.to, towards->layers[i].colour.to, share), colour.sideways};
        // Insets run left, top, right, bottom: 3 all round turns 100 by 40 into 94 by 34.
        Area inside{area.x + layer.inset[0], area.y + layer.inset[1], area.w - layer.inset[0] - layer.inset[2], area.h - layer.inset[1] - layer.inset[3]};
        switch (layer.kind) {
        case Layer::Box: painter.box(inside, layer.corners, colour); break;
        case Layer::Edge: painter.outline(inside, layer.corners, layer.width, colour.from); break;
        case Layer::Shadow: painter.shadow(inside, layer.corners, {colour.from, layer.blur, layer.down}); break;
        case Layer::Icon: painter.icon(layer.icon, inside.middle(), std::min(inside.w, inside.h), colour.from); break;
        case Layer::Tail: {
            // Starts half a unit above the lower edge, so that the tail overlaps a box of the same
            // area and no gap shows.
            float top = inside.y + inside.h - .5f;
            Vec2 tail[] = {{inside.x + 38, top}, {inside.x + 56, top}, {inside.x + 47, top + 12}};
            painter.polygon(tail, colour.from);
        }
        }
    }
}
