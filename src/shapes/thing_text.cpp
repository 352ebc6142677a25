#include "shapes/thing_text.hpp"

#include "platform/whole_text.hpp"

#include <charconv>
#include <filesystem>
#include <set>

using Word = ThingLine::Word;
using Fault = std::runtime_error;

namespace {

struct Shape {
    std::string_view name;
    Word             word;
    int              fewest, most;     ///< numbers after the word; a part's place may be left out as a whole
};
constexpr Shape shapes[] = {
    {"box", Word::Box, 4, 6},     {"cyl", Word::Cyl, 4, 6},   {"ball", Word::Ball, 4, 6},   {"dome", Word::Dome, 4, 6},
    {"pill", Word::Pill, 4, 6},   {"hoop", Word::Hoop, 4, 6}, {"lathe", Word::Lathe, 4, 6}, {"slab", Word::Slab, 4, 6},
    {"disc", Word::Disc, 4, 5},   {"sheet", Word::Sheet, 4, 6}, {"text", Word::Text, 4, 5}, {"tuft", Word::Tuft, 4, 6},
    {"tube", Word::Tube, 1, 1},   {"face", Word::Face, 0, 0}, {"part", Word::Part, 0, 3},   {"use", Word::Use, 0, 3},
    {"point", Word::Point, 3, 3}, {"with", Word::With, 3, 3},
};

const std::map<std::string_view, Layer> paints = {
    {"plain", Layer::Plain},     {"tile", Layer::Tile},   {"brick", Layer::Brick},   {"boards", Layer::Boards}, {"plaster", Layer::Plaster},
    {"asphalt", Layer::Asphalt}, {"grass", Layer::Grass}, {"paving", Layer::Paving}, {"leaf", Layer::Leaf},     {"bloom", Layer::Bloom},
    {"pine", Layer::Pine},       {"plank", Layer::Plank}, {"flower", Layer::Flower}, {"window", Layer::Window}, {"shop", Layer::Shop},
};

bool readNumber(std::string_view word, float& into) {
    auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), into);
    return fault == std::errc{} && end == word.data() + word.size();
}

/// The words of one line, parted by blanks; a text in quotes is one word.
class Words {
public:
    explicit Words(std::string_view line) : rest_(line) { skip(); }

    bool             more() const { return !rest_.empty(); }
    std::string_view peek() const { return rest_.substr(0, length()); }
    std::string_view rest() const { return rest_; }

    std::string_view next() {
        if (!more()) throw Fault("the line ends too early");
        auto word = peek();
        rest_.remove_prefix(word.size());
        skip();
        return word;
    }
    bool number(float& into) {
        if (!more() || !readNumber(peek(), into)) return false;
        next();
        return true;
    }
    float number() {
        float n;
        if (!number(n)) throw Fault(more() ? "\"" + std::string(peek()) + "\" is no number" : "a number is missing at the end");
        return n;
    }
    int count() {
        float n = number();
        if (n < 1 || n > 1000 || n != std::floor(n)) throw Fault("a whole number from 1 to 1000 is needed");
        return static_cast<int>(n);
    }
    Vec3 vector() {
        float x = number(), y = number();
        return {x, y, number()};
    }

private:
    size_t length() const {
        if (rest_[0] != '"') return std::min(rest_.find_first_of(" \t"), rest_.size());
        size_t end = rest_.find('"', 1);
        if (end == rest_.npos) throw Fault("the text has no closing \"");
        return end + 1;
    }
    void skip() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r"), rest_.size())); }

    std::string_view rest_;
};

ThingLine::Corner readCorner(std::string_view word, int most) {
    float n[4] = {0, 0, 0, 1};
    int   count = 0;
    for (std::string_view left = word;; left.remove_prefix(left.find(',') + 1)) {
        auto one = left.substr(0, left.find(','));
        if (count == most || !readNumber(one, n[count++])) throw Fault("\"" + std::string(word) + "\" is no point");
        if (one.size() == left.size()) break;
    }
    if (count < std::min(most, 3)) throw Fault("\"" + std::string(word) + "\" needs more numbers");
    return {{n[0], n[1], n[2]}, n[3]};
}

void readSizes(ThingLine& it, Words& words, const Shape& shape) {
    float n[6];
    int   count = 0;
    while (count < 6 && words.number(n[count])) count++;
    bool placed = it.word == Word::Part || it.word == Word::Use;
    if (count < shape.fewest || count > shape.most || (placed && count != 0 && count != 3))
        throw Fault("wrong count of numbers after \"" + std::string(shape.name) + "\"");
    if (it.word == Word::Tube) {
        it.size.x = n[0];
        return;
    }
    if (count >= 3) it.at = {n[0], n[1], n[2]};
    if (count < 4) return;
    bool flat = it.word == Word::Sheet || it.word == Word::Text;
    it.size = {n[3], count > 4 ? n[4] : n[3], count > 5 ? n[5] : flat ? 0 : n[3]};
    if (it.word == Word::Disc) it.size.z = 0;
    if (it.size.x <= 0 || it.size.y <= 0 || it.size.z < 0) throw Fault("sizes must be above 0");
}

void readPaint(ThingLine& it, Words& words) {
    auto name = words.next();
    auto layer = paints.find(name);
    if (layer == paints.end()) throw Fault("there is no layer \"" + std::string(name) + "\"");
    it.paint = layer->second;
    bool tiled = isGrey(it.paint) && it.paint != Layer::Leaf && it.paint != Layer::Pine;
    if (!tiled && it.word != Word::Sheet && it.word != Word::Tuft) throw Fault("only a sheet or a tuft shows \"" + std::string(name) + "\"");
    it.finer = tiled ? 1 : 0;
    words.number(it.finer);
}

void readMirror(ThingLine& it, Words& words) {
    auto axes = words.next();
    if (axes != "x" && axes != "z" && axes != "xz") throw Fault("mirror x, z or xz");
    it.copies.push_back({ThingLine::Copies::Mirror, 0, {axes != "z" ? -1.f : 1.f, 1, axes != "x" ? -1.f : 1.f}});
}

// What may follow in any order.
void readOption(ThingLine& it, Words& words, std::string_view word) {
    if (word[0] == '#') it.tints.push_back({Colour::hex(std::string(word).c_str())});
    else if (word[0] == '$' && word.size() == 2 && word[1] > '0' && word[1] <= '9') it.tints.push_back({{}, word[1] - '0'});
    else if (word == "turn") it.turn = words.vector();
    else if (word == "along") {
        it.along = words.next()[0];
        if (it.along < 'x' || it.along > 'z') throw Fault("along x, y or z");
    }
    else if (word == "top") it.top = words.number();
    else if (word == "round") it.round = words.number();
    else if (word == "sides") it.sides = std::max(3, words.count());
    else if (word == "wave") it.waves = words.count();
    else if (word == "bend") it.bend = words.number();
    else if (word == "clear") it.clear = words.number();
    else if (word == "paint") readPaint(it, words);
    else if (word == "shine") it.shine = true;
    else if (word == "glow") it.glow = true;
    else if (word == "loose") it.loose = true;
    else if (word == "curve") it.curve = true;
    else if (word == "open") it.open = true;
    else if (word == "under") it.under = true;
    else if (word == "keep") it.keep = true;
    else if (word == "arc") {
        it.arc.x = words.number();
        words.number(it.arc.y);
    }
    else if (word == "scale") {
        float all = words.number();
        it.scale = {all, all, all};
        if (words.number(it.scale.y)) it.scale.z = words.number();
    }
    else if (word == "row") {
        int count = words.count();
        it.copies.push_back({ThingLine::Copies::Row, count, words.vector()});
    }
    else if (word == "heap") {
        int count = words.count();
        float width = words.number();
        it.copies.push_back({ThingLine::Copies::Heap, count, {width, words.number(), 0}});
    }
    else if (word == "ring") {
        int count = words.count();
        float step = 0;
        words.number(step);
        it.copies.push_back({ThingLine::Copies::Ring, count, {0, step, 0}});
    }
    else if (word == "mirror") readMirror(it, words);
    else throw Fault("\"" + std::string(word) + "\" is unknown");
}

} // namespace

void ThingTexts::read(const std::string& file, std::string_view text) {
    ThingText*               thing = nullptr;
    std::vector<ThingLine>   open;                       // parts whose `end` is still to come
    int                      number = 0;

    auto shape = [&](Words& words) {
        auto word = words.next();
        auto kind = std::find_if(std::begin(shapes), std::end(shapes), [&](const Shape& s) { return s.name == word; });
        if (kind == std::end(shapes)) throw Fault("\"" + std::string(word) + "\" is unknown");
        if (!thing) throw Fault("a \"thing\" line must come first");

        ThingLine it{};
        it.word = kind->word;
        it.line = number;
        if (it.word == Word::Part || it.word == Word::Use || it.word == Word::Point || it.word == Word::With) it.name = words.next();
        readSizes(it, words, *kind);
        bool outlined = it.word == Word::Slab || it.word == Word::Lathe;
        bool pointed = it.word == Word::Tube || it.word == Word::Face;
        while (words.more()) {
            auto next = words.next();
            if (next[0] == '"' && it.word == Word::Text && it.name.empty()) it.name = next.substr(1, next.size() - 2);
            else if ((outlined || pointed) && next.find(',') != next.npos) it.outline.push_back(readCorner(next, outlined ? 2 : it.word == Word::Tube ? 4 : 3));
            else if (auto known = outlines_.find(next); outlined && known != outlines_.end()) it.outline = known->second;
            else readOption(it, words, next);
        }
        if ((outlined || pointed) && it.outline.size() < (it.word == Word::Slab || it.word == Word::Face ? 3 : 2)) throw Fault("its outline is missing");
        if (it.word == Word::Text && it.name.empty()) throw Fault("its text is missing");
        return it;
    };
    auto statement = [&](std::string_view line) {
        Words words(line);
        if (!words.more() || line.starts_with("//")) return;
        if (words.peek() == "thing") {
            if (!open.empty()) throw Fault("the part \"" + open.back().name + "\" above has no \"end\"");
            words.next();
            std::string path(words.rest());
            auto [place, fresh] = things_.insert({path, {file, {}, 0}});
            if (path.empty() || !fresh) throw Fault(path.empty() ? "its path is missing" : "\"" + path + "\" is there twice");
            if (thing) thing->lines.shrink_to_fit();
            thing = &place->second;
        } else if (words.peek() == "outline") {
            words.next();
            auto& outline = outlines_[std::string(words.next())];
            while (words.more()) outline.push_back(readCorner(words.next(), 2));
        } else if (words.peek() == "triangles" && thing) {
            words.next();
            thing->triangles = static_cast<uint32_t>(words.number());
        } else if (words.peek() == "end") {
            if (open.empty()) throw Fault("\"end\" without a part");
            ThingLine part = std::move(open.back());
            open.pop_back();
            part.inner.shrink_to_fit();
            (open.empty() ? thing->lines : open.back().inner).push_back(std::move(part));
        } else {
            ThingLine it = shape(words);
            if (it.word == Word::Part) open.push_back(std::move(it));
            else (open.empty() ? thing->lines : open.back().inner).push_back(std::move(it));
        }
    };

    try {
        for (std::string_view left = text; !left.empty();) {
            number++;
            auto line = left.substr(0, left.find('\n'));
            left.remove_prefix(std::min(line.size() + 1, left.size()));
            while (!line.empty() && std::string_view(" \t\r").find(line.back()) != std::string_view::npos) line.remove_suffix(1);
            statement(line);
        }
        if (!open.empty()) throw Fault("the part \"" + open.back().name + "\" has no \"end\"");
    } catch (const std::exception& fault) {
        throw Fault(file + ":" + std::to_string(number) + ": " + fault.what());
    }
}

ThingTexts ThingTexts::folder(const std::string& path) {
    std::set<std::pair<bool, std::string>> files;        // false sorts first
    for (const auto& entry : std::filesystem::directory_iterator(path))
        if (entry.path().extension() == ".txt") files.insert({entry.path().filename().string()[0] != '_', entry.path().string()});
    ThingTexts texts;
    for (const auto& [plain, file] : files) texts.read(file, wholeText(file));
    texts.check();
    return texts;
}

void ThingTexts::check() const {
    std::set<std::string> good, above;
    std::function<void(const std::string&, const ThingText&)> visit = [&](const std::string& path, const ThingText& thing) {
        if (good.contains(path)) return;
        above.insert(path);
        std::function<void(const std::vector<ThingLine>&)> lines = [&](const std::vector<ThingLine>& all) {
            for (const ThingLine& it : all) {
                lines(it.inner);
                if (it.word != Word::Use) continue;
                const ThingText* used = find(it.name);
                if (!used || above.contains(it.name))
                    throw Fault(thing.file + ":" + std::to_string(it.line) + ": \"" + it.name + (used ? "\" would hold itself" : "\" is no thing"));
                visit(it.name, *used);
            }
        };
        lines(thing.lines);
        above.erase(path);
        good.insert(path);
    };
    for (const auto& [path, thing] : things_) visit(path, thing);
}

const ThingText* ThingTexts::find(const std::string& path) const {
    auto it = things_.find(path);
    return it == things_.end() ? nullptr : &it->second;
}
