/*
 * Turns a layout of placed things into a tagged file and back, and reads downloaded bytes of the
 * same form. The item record has only a few fields, so further settings are written behind the
 * name as marks in brackets: markedName adds them and readName takes them off again from the end.
 * Both ways of reading go through Layout::from, which skips records it cannot use and counts them.
 * Places, items and paints belong together by index, so save fills them in one loop.
 */
#include "editor/layout_file.hpp"

#include "editor/made_item.hpp"
#include "save/record_types.hpp"
#include "save/tagged_file.hpp"

#include <charconv>
#include <cmath>
#include <cstdio>

// ---- The records, without the objects that carry them in the game ----

struct SavedItem {
    // Name holds the marked name, Amount the digits of flags(), Recovery the beam and value the
    // number of the item.
    std::string Name;
    int32_t     Amount = 0, Recovery = 0;
    ItemType    type = ItemType::None;
    int32_t     value = 0;
};
struct SavedPaint {
    bool   Changed = false;
    Colour color;
    bool   hasColor2 = false;
    Colour color2;
};
// Read only from files that have no Color2. save writes SavedPaint and deletes the old tag.
struct OldPaint {
    bool   Changed = false;
    Colour color;
};
// By inheriting, these plain records are stored under the types of the game's own ones, so their
// fields have to keep matching those.
template <> struct SaveType<SavedItem> : SaveType<ItemSub> {};
template <> struct SaveType<SavedPaint> : SaveType<ColorChanged2Script> {};
template <> struct SaveType<OldPaint> : SaveType<ColorChangedScript> {};

// ---- Marks ----

static std::string number(float value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.7G", static_cast<double>(value));
    return text;
}

/// Within what anybody needs: an angle or a pace without end would not stay a number for long.
static std::optional<float> numberIn(std::string_view text) {
    constexpr float most = 1e4f;
    float           value;
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be a number: "12a" is refused, and so is "inf", which from_chars would
    // accept. 50000 is limited to 10000.
    return problem == std::errc() && end == text.data() + text.size() && std::isfinite(value) ? std::optional(std::clamp(value, -most, most)) : std::nullopt;
}

/// Takes a mark off the end of a text.
static bool takeMark(std::string& text, std::string_view mark) {
    if (!text.ends_with(mark)) return false;
    text.resize(text.size() - mark.size());
    return true;
}

/// Takes a number between two marks off the end.
static std::optional<float> takeNumber(std::string& text, std::string_view open, std::string_view close) {
    if (!text.ends_with(close)) return {};
    size_t from = text.rfind(open, text.size() - close.size());
    if (from == text.npos) return {};
    size_t begin = from + open.size(), end = text.size() - close.size();
    // The two marks can overlap: in "[AnimeSpd]" the opening ends at 9 while the closing begins at
    // 1, so there is nothing between them.
    if (end < begin) return {};
    auto value = numberIn(std::string_view(text).substr(begin, end - begin));
    if (value) text.resize(from);
    return value;
}

/// A thing of many shapes has a mark for each, which says the shape's number twice.
static bool takeShape(std::string& text, std::map<int, float>& shapes) {
    constexpr std::string_view word = "Ideform", end = "End]";
    if (!text.ends_with(end)) return false;
    size_t last = text.rfind(word);
    if (last == text.npos) return false;
    std::string shape = text.substr(last + word.size(), text.size() - end.size() - last - word.size());
    auto        numbered = numberIn(shape);
    // Digits alone are allowed, which keeps out a sign, a point or an exponent that numberIn would
    // take.
    if (!numbered || shape.find_first_not_of("0123456789") != shape.npos) return false;
    auto weight = takeNumber(text, "[Ideform" + shape, std::string(word) + shape + std::string(end));
    if (!weight) return false;
    shapes[static_cast<int>(*numbered)] = *weight;
    return true;
}

// Stands after letters that would read as marks themselves.
constexpr const char* TextEnd = "[TextEnd]";

static void readMarks(std::string& rest, PlacedThing& thing) {
    constexpr float fastest = 100;                     // each round of a motion is heard
    // Reading goes backwards, so the type is met before the [MateChanged] that stands in front of
    // it, and has to be kept until then.
    float materialNumber = 0;
    // Goes on until no mark fits the end. Marks may come in any order apart from that pair, and
    // the loop ends because each one taken makes the text shorter.
    for (bool found = true; found;) {
        found = true;
        if (auto value = takeNumber(rest, "[AnimeSpd", "AnimeSpd]")) thing.speed = std::clamp(*value, -fastest, fastest);
        else if (auto spin = takeNumber(rest, "[ArotateSpd", "ArotateSpd]")) thing.spin = spin;
        else if (auto angle = takeNumber(rest, "[IheadAngle", "IheadAngleEnd]")) thing.headAngle = angle;
        else if (auto v = takeNumber(rest, "[MateUVyoffset]", "[MateUVyoffsetEnd]")) thing.offset.y = *v;
        else if (auto u = takeNumber(rest, "[MateUVxoffset]", "[MateUVxoffsetEnd]")) thing.offset.x = *u;
        else if (auto y = takeNumber(rest, "[MateUVy]", "[MateUVyEnd]")) thing.tiling.y = *y;
        else if (auto x = takeNumber(rest, "[MateUVx]", "[MateUVxEnd]")) thing.tiling.x = *x;
        else if (auto kind = takeNumber(rest, "[MateType]", "[MateTypeEnd]")) materialNumber = *kind;
        else if (takeMark(rest, "[MateChanged]")) {
            // A type outside the known range leaves the thing without a material of its own.
            if (materialNumber >= 0 && materialNumber <= static_cast<float>(PropsMateType::Normal))
                thing.material = static_cast<PropsMateType>(static_cast<int>(materialNumber));
        }
        else if (takeMark(rest, "[CoverOFF]")) thing.covered = false;
        else if (takeMark(rest, "[TriOFF]")) thing.usable = false;
        else if (takeMark(rest, "[ColOFF]")) thing.solid = false;
        else if (takeMark(rest, "[curClose]")) thing.curtainShut = true;
        else if (takeMark(rest, "[outlineON]")) thing.outlined = true;
        else found = takeShape(rest, thing.shapes);
    }
}

std::string PlacedThing::markedName() const {
    std::string marked = name + text;
    std::string left = text;
    PlacedThing unused;
    // Tries the reader on the player's text alone. For "Sale[TriOFF]" it would take the ending as
    // a mark, so TextEnd is put behind it and stops the reading there. A text that itself ends in
    // TextEnd gets a second one, since readName removes one.
    readMarks(left, unused);
    if (left != text || text.ends_with(TextEnd)) marked += TextEnd;
    if (outlined) marked += "[outlineON]";
    if (material) {
        // [MateChanged] must stand before the type, because readMarks works from the end and needs
        // the number first.
        marked += "[MateChanged][MateType]" + std::to_string(static_cast<int>(*material)) + "[MateTypeEnd]";
        marked += "[MateUVx]" + number(tiling.x) + "[MateUVxEnd][MateUVy]" + number(tiling.y) + "[MateUVyEnd]";
        marked += "[MateUVxoffset]" + number(offset.x) + "[MateUVxoffsetEnd][MateUVyoffset]" + number(offset.y) + "[MateUVyoffsetEnd]";
    }
    if (curtainShut) marked += "[curClose]";
    if (headAngle) marked += "[IheadAngle" + number(*headAngle) + "IheadAngleEnd]";
    for (auto& [shape, weight] : shapes) marked += "[Ideform" + std::to_string(shape) + number(weight) + "Ideform" + std::to_string(shape) + "End]";
    if (!solid) marked += "[ColOFF]";
    if (!usable) marked += "[TriOFF]";
    if (!covered) marked += "[CoverOFF]";
    if (spin) marked += "[ArotateSpd" + number(*spin) + "ArotateSpd]";
    if (speed) marked += "[AnimeSpd" + number(*speed) + "AnimeSpd]";
    return marked;
}

// The marks go first and then a single TextEnd, so that marks typed by the player stay in the
// text. A text thing stored as "TextHello" becomes the name "Text" with the text "Hello"; other
// kinds keep all that is left as their name.
void PlacedThing::readName(const std::string& marked, DeskObjType kind) {
    std::string rest = marked;
    readMarks(rest, *this);
    takeMark(rest, TextEnd);
    name = rest;
    if (kind != DeskObjType::Obj_Text) return;
    constexpr std::string_view own = "Text";
    if (rest.starts_with(own)) rest.erase(0, own.size());
    name = own;
    text = rest;
}

// One decimal digit for each flag: a thing with a body that waves gives 1010. readFlags takes the
// digits apart again and counts only a 1 as set.
int PlacedThing::flags() const { return (hasBody ? 1000 : 0) + (stopsCamera ? 100 : 0) + (waves ? 10 : 0) + (loose ? 1 : 0); }

void PlacedThing::readFlags(int flags) {
    loose = flags % 10 == 1;
    waves = flags / 10 % 10 == 1;
    stopsCamera = flags / 100 % 10 == 1;
    hasBody = flags / 1000 % 10 == 1;
}

// ---- Keys ----

bool Layout::isKey(const std::string& text) {
    // A key is the stem and 1 to 18 digits, with nothing before or after.
    constexpr size_t longest = 18;                     // digits
    std::string_view digits = text;
    if (!digits.starts_with(Stem)) return false;
    digits.remove_prefix(std::string_view(Stem).size());
    return !digits.empty() && digits.size() <= longest && digits.find_first_not_of("0123456789") == digits.npos;
}

// Searches the raw bytes without parsing them: the key is what stands between the first stem and
// the next "Transform". If that is no proper key the answer is empty, and later places are not
// tried.
std::string Layout::keyIn(const std::string& bytes) {
    size_t from = bytes.find(Stem), to = from == bytes.npos ? bytes.npos : bytes.find("Transform", from);
    if (to == bytes.npos) return {};
    std::string key = bytes.substr(from, to - from);
    return isKey(key) ? key : std::string();
}

bool Layout::isThere(int slot) { return TaggedFile::Exists(key(slot)); }

// ---- Reading and writing ----

constexpr float smallest = 1e-5f;

/// Somewhere in the world, and as large as one can see. It may be as flat as paper.
static bool isPossible(const SavedTransform& place) {
    constexpr float farthest = 1e5f, largest = 1e3f;
    int   flat = 0;
    // The squared length of the rotation, about 1 for a proper one. One of all zeros is refused
    // here, before from() has to normalise it.
    float turn = place.rotation.x * place.rotation.x + place.rotation.y * place.rotation.y + place.rotation.z * place.rotation.z + place.rotation.w * place.rotation.w;
    // One axis may be close to zero, two may not: a scale of (1, 0, 1) is a sheet and passes, (0,
    // 0, 1) is a line and does not.
    for (int axis = 0; axis < 3; axis++)
        if (std::abs(place.position[axis]) > farthest || std::abs(place.scale[axis]) > largest || (std::abs(place.scale[axis]) < smallest && ++flat > 1)) return false;
    return turn > .5f && turn < 2;
}

Layout Layout::from(const TaggedFileReader& file, const std::string& key, bool own) {
    constexpr size_t most = 10'000;                    // records: a file that claims more is none of ours
    Layout layout;
    auto   places = file.ReadArray<SavedTransform>(key + "Transform", most);
    auto   items = file.ReadArray<SavedItem>(key + "ItemSub", most);
    std::vector<SavedPaint> paints;
    if (file.TagExists(key + "Color2")) paints = file.ReadArray<SavedPaint>(key + "Color2", most);
    else if (file.TagExists(key + "Color"))
        for (auto& old : file.ReadArray<OldPaint>(key + "Color", most)) paints.push_back({old.Changed, old.color, false, {}});
    if (file.TagExists(key + "Title")) layout.title = file.Read<std::string>(key + "Title");
    if (file.TagExists(key + "Author")) layout.author = file.Read<std::string>(key + "Author");
    if (file.TagExists(key + "ShadowAngle")) layout.sunAngles = file.Read<Vec3>(key + "ShadowAngle");
    // Files may hold fewer paints than items, or none. Filling up with unchanged ones makes
    // paints[i] valid for each item.
    paints.resize(items.size());
    std::vector<int32_t> heap;
    if (own && file.TagExists(key + "Heap")) heap = file.ReadArray<int32_t>(key + "Heap", most);
    size_t counted = 0;

    for (size_t i = 0; i < items.size(); i++) {
        auto kind = MadeItem::of(items[i].value);
        // In the player's own layout dishes do not count towards MostThings; in a download
        // everything does.
        bool counts = !own || (kind && !kind->isDish());       // one may lay as many tables as one has
        // `kind` is tested first because the later conditions use it. A record without a place of
        // its own is skipped too.
        if (!kind || !(kind->isProp() || kind->isDish()) || i >= places.size() || !isPossible(places[i]) || (counts && counted == MostThings)) {
            layout.skipped++;
            continue;
        }
        counted += counts;
        PlacedThing thing;
        thing.place = places[i];
        thing.place.rotation = normalised(thing.place.rotation);
        for (int axis = 0; axis < 3; axis++)
            if (float& size = thing.place.scale[axis]; std::abs(size) < smallest) size = smallest;
        thing.item = items[i].value;
        thing.type = items[i].type;
        thing.beam = items[i].Recovery;
        // The search needs rising numbers, which save writes by itself. They are places in the
        // file, so they stay right even when earlier records were skipped.
        thing.inHeap = std::ranges::binary_search(heap, static_cast<int32_t>(i));
        thing.readFlags(items[i].Amount);
        thing.readName(items[i].Name, kind->kind);
        if (paints[i].Changed) thing.color = paints[i].color;
        if (paints[i].hasColor2) thing.color2 = paints[i].color2;
        layout.things.push_back(std::move(thing));
    }
    return layout;
}

Layout Layout::read(const std::string& key) { return from(TaggedFileReader(key), key, true); }

Layout Layout::readBytes(const std::string& bytes, const std::string& key) {
    // Size and key are checked before the bytes are parsed. A caller must be ready for
    // InvalidData.
    if (bytes.size() > MostBytes || !isKey(key)) throw InvalidData("This is no layout");
    return from(TaggedFileReader(bytes, "the download"), key, false);
}

void Layout::save(const std::string& key) const {
    std::vector<SavedTransform> places;
    std::vector<SavedItem>      items;
    std::vector<SavedPaint>     paints;
    std::vector<int32_t>        heap;                  // their places in the list
    for (auto& thing : things) {
        // Comes before the push, while the size of `places` is still this thing's own index.
        if (thing.inHeap) heap.push_back(static_cast<int32_t>(places.size()));
        places.push_back(thing.place);
        items.push_back({thing.markedName(), thing.flags(), thing.beam, thing.type, thing.item});
        // A missing colour is written as a blank one; the flag in front of it tells from() to
        // ignore it.
        paints.push_back({thing.color.has_value(), thing.color.value_or(Colour{}), thing.color2.has_value(), thing.color2.value_or(Colour{})});
    }
    TaggedFileWriter file(key);
    file.WriteArray(places, key + "Transform");
    file.WriteArray(items, key + "ItemSub");
    file.WriteArray(paints, key + "Color2");
    file.Write(title, key + "Title");
    if (sunAngles) file.Write(*sunAngles, key + "ShadowAngle");
    file.Delete(key + "Color");
    // An empty heap deletes its tag, since one left from an earlier save would mark whatever
    // things now have those numbers.
    heap.empty() ? file.Delete(key + "Heap") : file.WriteArray(heap, key + "Heap");
    file.Save();
}
