/*
 * Fills one set of tables from the tab-separated tables of garments, outfits, hair, faces and
 * cast, at the first call of Tables::read. The readers walk their rows through the same cursor,
 * turn cells into numbers, colours and pieces, and stop with a reason at a cell that does not fit.
 * Garments are read as unpainted patterns, and outfits copy and paint them with the colours of
 * their own row. Cast rows are checked against outfits, hair and faces, so they have to come last.
 * Pieces remember the colour words they were painted with, and Tables::dyed uses these to recolour
 * a copy later.
 */
#include "shapes/person_tables.hpp"

#include "platform/contains.hpp"
#include "platform/content/table.hpp"

#include <sstream>

namespace tailor {

namespace {

// Only blanks are cut, not tabs. Text of nothing but blanks has no first character to find and
// comes back empty.
std::string trimmed(const std::string& text) {
    size_t from = text.find_first_not_of(' '), to = text.find_last_not_of(' ');
    return from == std::string::npos ? "" : text.substr(from, to - from + 1);
}

// A separator at the very end adds no part: "a; b;" gives "a" and "b". An empty part between two
// separators stays in as an empty string, and empty text gives no parts at all.
std::vector<std::string> split(const std::string& text, char by) {
    std::vector<std::string> parts;
    std::stringstream        stream(text);
    for (std::string part; std::getline(stream, part, by);) parts.push_back(trimmed(part));
    return parts;
}

/// One of the tables about people, row by row.
class People {
public:
    explicit People(const char* name) : table_(Table::plain(std::string(CONTENT_FOLDER "/people/") + name)) {}

    // The cursor starts at the largest size_t, so the first call wraps it round to row 0, and an
    // empty table ends the loop at once. No cell may be read before this has returned true.
    bool               next() { return ++at_ < table_.rows.size(); }
    const std::string& operator[](const char* column) const { return table_.rows[at_].cells[table_.column(column)]; }

    float number(const std::string& text) const {
        try {
            size_t end = 0;
            float  value = std::stof(text, &end);
            // stof is content with a number at the front: "12cm" gives 12 with end at 2 of 4
            // characters, so it goes on to fail. Empty text makes stof throw and ends there too.
            if (end == text.size()) return value;
        } catch (const std::exception&) {}
        fail("\"" + text + "\" is no number");
    }

    // An exception from the hex reader is swallowed and raised again through fail, so that the
    // message belongs to the current row.
    Colour colour(const std::string& text) const {
        try {
            return Colour::hex(text.c_str());
        } catch (const std::exception&) {
            fail("\"" + text + "\" is no colour");
        }
    }

    /// "#27395a blazer; #f5f3ec shirt"
    std::map<std::string, Colour> colours() const {
        std::map<std::string, Colour> all;
        // The colour takes the first 7 characters, a blank the eighth, and the name the rest:
        // "#27395a blazer" becomes blazer. Entries of 8 characters or fewer are passed over, and a
        // name given twice keeps the later colour.
        for (const std::string& entry : split((*this)["colours"], ';'))
            if (entry.size() > 8) all[trimmed(entry.substr(8))] = colour(entry.substr(0, 7));
        return all;
    }

    /// "from 1.2 to 4 both": names with their numbers; a name alone is 1.
    std::map<std::string, float> numbers(const std::string& text, const std::string& known) const {
        std::map<std::string, float> all;
        std::stringstream            stream(text);
        // The name still waiting for its number; empty when a number would have nothing to belong
        // to.
        std::string                  last;
        for (std::string word; stream >> word;) {
            if (std::isalpha(static_cast<unsigned char>(word[0]))) {
                // The blanks around both texts make this a search for a whole word, so "wid" is
                // not found in "wide".
                if ((" " + known + " ").find(" " + word + " ") == std::string::npos) fail("\"" + word + "\" is not among: " + known);
                // The name counts as 1 at once, and a number right after it overwrites that: "to 4
                // both" gives to 4 and both 1.
                all[last = word] = 1;
            } else if (last.empty()) {
                fail("\"" + word + "\" has no name before it");
            } else {
                all[last] = number(word);
                // A name takes one number only, so in "from 1 2" the 2 is refused.
                last.clear();
            }
        }
        return all;
    }

    // Reads the row at the cursor, so it needs a next() that returned true. As it never returns,
    // functions with a result may end in it.
    [[noreturn]] void fail(const std::string& reason) const { table_.fail(table_.rows[at_], reason); }

private:
    const Table table_;
    size_t      at_ = std::string::npos;               // before the first row
};

// Every shape with the numbers it understands.
const std::map<std::string, std::string> clothShapes = {
    {"top", "from to loose bulge"},
    {"legs", "from to loose flare"},
    {"sleeve", "from to loose flare puff hang"},
    {"neck", "band open wrap high"},
    {"gloves", ""},
    {"shoe", "size sole sandal"},
    {"skirt", "from to flare loose pleats slit band zigzag bulge over stiff"},
    {"apron", "from to loose flare"},
    {"collar", "in out high low open drop"},
    {"belt", "y high loose thick"},
    {"ball", "x y z r wide high deep"},
    {"strip", "x y x2 y2 wide wide2 lift both back skirt"},
    {"quad", "x1 y1 x2 y2 x3 y3 x4 y4 lift both back skirt"},
    {"dot", "x y r points deep lift both back skirt"},
    {"vee", "y wide lift"},
    {"print", "from to step r points deep lift skirt"},
    {"hood", "thick open"},
    {"worn", "x y z size"},
    {"hair", "hidden fringe"},
    {"fur", ""},
    {"wig", ""},
};
// Kept apart from the cloth shapes because the same word can mean different things: "back" is a
// number there and a shape here. "like" is missing, as readHair deals with it before looking here.
const std::map<std::string, std::string> hairShapes = {
    {"lock", "at end wide sweep lift thick blunt both"},
    {"fringe", "count step at end wide sweep lift thick zigzag"},
    {"back", "count from end wide lift thick zigzag"},
    {"tail", "x y z x2 y2 z2 x3 y3 z3 long thick thick2 rows plait curl both"},
    {"bun", "x y z r wide high deep ribbon both"},
    {"line", "y"},
};

// Checks the shape and hands out its words in one go, so an unknown shape is reported before its
// numbers are parsed. The reference points into one of the constant maps above and stays good.
const std::string& knownNumbers(const People& table, const std::map<std::string, std::string>& shapes, const std::string& shape) {
    auto it = shapes.find(shape);
    if (it == shapes.end()) table.fail("there is no shape \"" + shape + "\"");
    return it->second;
}

/// What a shape is painted with: the first or second word given to its garment ("1"), darker ("2*.8"), or always "#ffe08a".
struct Paint {
    // Counts from 1; at 0 the fixed colour is taken as it stands.
    int    word = 0;
    float  shade = 1;
    Colour fixed;
};

Paint paint(const People& t, const std::string& text) {
    if (text.empty())
        return {};
    if (text[0] == '#')
        return {0, 1, t.colour(text)};
    // "2*.8" falls into "2" and ".8": the second word, times .8. Without a star the shade stays 1.
    auto parts = split(text, '*');
    return {static_cast<int>(t.number(parts[0])), parts.size() > 1 ? t.number(parts[1]) : 1, {}};
}

struct GarmentShape {
    Piece piece;
    Paint colour, other;
};
using Garments = std::map<std::string, std::vector<GarmentShape>>;

// Rows with the same garment name add up to one garment, its pieces in the order of the rows.
// Colours stay as references to words here, since only an outfit row can say what they are.
Garments readGarments() {
    Garments garments;
    for (People t("garments.tsv"); t.next();) {
        GarmentShape it;
        it.piece.shape = t["shape"];
        it.piece.numbers = t.numbers(t["numbers"], knownNumbers(t, clothShapes, it.piece.shape));
        it.piece.slot = t["slot"];
        it.piece.thing = t["thing"];
        // Compares two truths: a worn piece without a slot fails, and so does any other shape that
        // has one.
        if ((it.piece.shape == "worn") != !it.piece.slot.empty()) t.fail("a slot belongs to worn things, and they to a slot");
        it.colour = paint(t, t["colour"]);
        it.other = paint(t, t["other"]);
        garments[t["garment"]].push_back(it);
    }
    return garments;
}

/// "blazer(blazer, shirt); trousers(trousers)": garments, each with the colours it takes from the row's own words.
Pieces readWears(const People& t, const Garments& garments) {
    auto colours = t.colours();

    Pieces pieces;
    for (const std::string& entry : split(t["wears"], ';')) {
        size_t bracket = entry.find('(');
        auto   garment = garments.find(trimmed(entry.substr(0, bracket)));
        if (garment == garments.end()) t.fail("there is no garment \"" + entry + "\"");
        // In "blazer(blazer, shirt)" the brackets stand at 6 and 20, so the 13 characters between
        // them are split at the comma. A garment without a bracket gets no words, which is enough
        // if all its paints are fixed.
        auto words = bracket == std::string::npos ? std::vector<std::string>{} : split(entry.substr(bracket + 1, entry.rfind(')') - bracket - 1), ',');
        // With the words "blazer, shirt", a paint of "2*.8" takes "shirt" times .8 and notes both
        // in the dye. Fixed colours and words that are hex colours themselves leave the dye
        // untouched, as they have no name to be recoloured by.
        auto apply = [&](const Paint& paint, Colour& colour, Piece::Dye& dye) {
            colour = paint.fixed;
            if (paint.word == 0) return;
            if (paint.word > static_cast<int>(words.size())) t.fail(garment->first + " wants " + std::to_string(paint.word) + " colours");
            const std::string& word = words[paint.word - 1];
            if (word[0] == '#') {
                colour = t.colour(word) * paint.shade;
                return;
            }
            if (!colours.count(word)) t.fail("no colour is called \"" + word + "\"");
            colour = colours[word] * paint.shade;
            dye = {word, paint.shade};
        };
        for (const GarmentShape& shape : garment->second) {
            // A copy, because the same garment pattern serves other outfits in other colours.
            Piece piece = shape.piece;
            apply(shape.colour, piece.colour, piece.dye);
            apply(shape.other, piece.other, piece.otherDye);
            pieces.push_back(piece);
        }
    }
    return pieces;
}

void readOutfits(Tables& tables) {
    Garments garments = readGarments();
    for (People t("outfits.tsv"); t.next();) {
        if (t["wears"].empty())                            // robots and empty records have no such body
            continue;
        PersonLook wearer;
        wearer.girl = contains(t["who"], "girl") || contains(t["who"], "woman");
        wearer.age = t.number(t["age"]);
        wearer.height = t.number(t["height"]);
        wearer.build = t.number(t["build"]);
        wearer.hairColour = t.colour(t["hairColour"]);
        wearer.hair = t["hair"];
        wearer.outfit = t["path"];
        bool bareHead = contains(t["carries"], "bare head"), other = contains(t["carries"], "altrig:Hips");
        // insert leaves an entry that is already there alone and says so in second, which is how a
        // repeated path is noticed. The braces fill Outfit by position, so they must follow the
        // order of its fields.
        if (!tables.outfits.insert({t["path"], {wearer, readWears(t, garments), bareHead, other ? "altrig:Hips" : "root", t["who"]}}).second)
            t.fail("this path is there twice");
    }
}

void readHair(Tables& tables) {
    for (People t("hair.tsv"); t.next();) {
        // The first row of a style creates it, and later rows of the same name add to it.
        Tables::Hairstyle& style = tables.hair[t["hair"]];
        if (t["shape"] == "like") {                        // everything that another style has so far
            // Only rows above have been read, so a style must stand before those that are like it.
            auto other = tables.hair.find(t["numbers"]);
            if (other == tables.hair.end()) t.fail("no hair above is called \"" + t["numbers"] + "\"");
            style.locks.insert(style.locks.end(), other->second.locks.begin(), other->second.locks.end());
            style.forehead |= other->second.forehead;
            style.ears &= other->second.ears;
            continue;
        }
        Piece lock;
        lock.shape = t["shape"];
        lock.numbers = t.numbers(t["numbers"], knownNumbers(t, hairShapes, lock.shape));
        lock.other = t["ribbon"].empty() ? Colour::hex("#d94f5c") : t.colour(t["ribbon"]);
        // One "line" row is enough to bare the forehead, while the ears show only as long as no
        // row covers them.
        style.forehead |= lock.shape == "line";
        // Hair at the back covers the ears when it starts at 90 or less: from 80 hides them, and
        // without a "from" the 112 leaves them showing.
        style.ears &= lock.shape != "back" || lock("from", 112) > 90;
        style.locks.push_back(lock);
    }
}

void readFaces(Tables& tables) {
    for (People t("faces.tsv"); t.next();)
        tables.faces[t["face"]] = {t.number(t["wide"]), t.number(t["tall"]), t.number(t["slant"]), t.number(t["brow"]),
                                   t.number(t["browSlant"]), t.number(t["iris"]), t.number(t["mouth"]), t.number(t["jaw"])};
}

// A colour may be used as a piece's main colour or as its other one, so both dyes are searched.
bool has(const Pieces& pieces, const std::string& word) {
    return std::ranges::any_of(pieces, [&](const Piece& p) { return p.dye.word == word || p.otherDye.word == word; });
}

void readCast(Tables& tables) {
    for (People t("cast.tsv"); t.next();) {
        PersonLook look;
        look.girl = t["sex"] == "female";
        look.age = t.number(t["age"]);
        look.height = t.number(t["height"]);
        look.build = t.number(t["build"]);
        look.skin = t.colour(t["skin"]);
        look.eyes = t.colour(t["eyes"]);
        look.hairColour = t.colour(t["hairColour"]);
        look.outfit = t["body"];
        look.hair = t["hair"];
        look.face = t["faceShape"];
        // Must come before the colours are checked, since at() below relies on the outfit being
        // there.
        if (!tables.outfits.count(look.outfit)) t.fail("no outfit is called \"" + look.outfit + "\"");
        look.colours = t.colours();
        // dyed passes over words that no piece carries, so a misspelt colour would go unnoticed if
        // it were not refused here.
        for (auto& [word, colour] : look.colours)
            if (!has(tables.outfits.at(look.outfit).pieces, word)) t.fail(look.outfit + " has no colour called \"" + word + "\"");
        // Hair and face may be left empty, but a name that is given has to exist.
        if (!look.hair.empty() && !tables.hair.count(look.hair)) t.fail("no hair is called \"" + look.hair + "\"");
        if (!look.face.empty() && !tables.faces.count(look.face)) t.fail("no face is called \"" + look.face + "\"");
        tables.cast[static_cast<int>(t.number(t["id"]))] = look;
    }
}

}

const Tables& Tables::read() {
    // The static is built once. If a reader throws, it stays unbuilt and the next call starts
    // again from empty tables.
    static const Tables tables = [] {
        Tables all;
        readOutfits(all);
        readHair(all);
        readFaces(all);
        readCast(all);
        return all;
    }();
    return tables;
}

// Works on its own copy and returns it. The shade is applied to the new colour afresh: a piece
// dyed "shirt" at .8 gets the new shirt colour times .8. Pieces whose words are not in the map
// keep their colours.
Pieces Tables::dyed(Pieces pieces, const std::map<std::string, Colour>& colours) {
    for (Piece& p : pieces)
        for (auto [colour, dye] : {std::pair{&p.colour, &p.dye}, std::pair{&p.other, &p.otherDye}})
            if (auto it = colours.find(dye->word); it != colours.end()) *colour = it->second * dye->shade;
    return pieces;
}

}
