/*
 * Changes the colours of a person and of the things they wear. For an EditType, thingOf first
 * looks for a separate object, whose MaterialChangeColorInfo then takes the colour; hair, eyes and
 * cloth are instead changed in a copy of the wanted PersonLook, which is handed back through
 * wearNow. Which parts of an outfit can be dyed, and the numbered colours and patterns, come from
 * tables that are each read once and kept.
 */
#include "looks/painting.hpp"

#include "core/string_split.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"

#include <map>

static const RegisterMembers<EditType> editTypes;

// ---- The numbers of colours ----

/// A table of the interface: a colour's number, then the colour.
static std::map<int, Colour> numbered(const char* table) {
    std::map<int, Colour> colours;
    // If a number occurs twice, the later row wins.
    Table::read(CONTENT_FOLDER "/" + std::string(table) + ".tsv")->each(1, [&](auto& row) { colours[toInt(row[0])] = Colour::hex(row[1].c_str()); });
    return colours;
}

Colour LookData::GetChangeColor(int code) {
    static const auto palette = numbered("interface/palette");
    auto found = palette.find(code);
    // An unknown number gives a dark grey, whereas GetEyeColor returns none and leaves the choice
    // to its caller.
    return found == palette.end() ? Colour{30 / 255.f, 30 / 255.f, 30 / 255.f} : found->second;
}

std::optional<Colour> LookData::GetEyeColor(int preset) {
    static const auto presets = numbered("interface/eyes");
    auto found = presets.find(preset);
    return found == presets.end() ? std::nullopt : std::optional(found->second);
}

// ---- Outfits ----

static std::vector<std::string> words(const std::string& text, const char* by) {
    std::vector<std::string> found;
    for (auto& word : StringSplit::Split(text, by)) {
        size_t from = word.find_first_not_of(' '), to = word.find_last_not_of(' ');
        if (from != word.npos) found.push_back(word.substr(from, to - from + 1));
    }
    return found;
}

static std::map<std::string, Dyes> readDyes() {
    // Positions of the columns in outfits.tsv, counted from 0; they have to follow the table if a
    // column is moved.
    enum { Path = 0, Colours = 8, Recolourable = 10 };
    std::map<std::string, Dyes> all;
    Table::plain(CONTENT_FOLDER "/people/outfits.tsv").each(1, [&](auto& row) {
        // Cuts off a remark in brackets. Without one, find returns npos and the whole text stays.
        std::string slots = row[Recolourable].substr(0, row[Recolourable].find(" ("));
        if (slots.empty() || slots == "none") return;
        Dyes& dyes = all[row[Path]];
        dyes.patterned = contains(slots, "pattern");
        // A patterned outfit needs two entries in its colours column, each at least 8 characters
        // long, because at and substr throw otherwise. The first 8 characters are dropped and the
        // rest becomes the slot's only word. Other outfits list their slots directly: "shirt +
        // tie, skirt" gives two slots, the first with two words that are dyed together.
        if (dyes.patterned) {                          // the cloth, then what is printed on it
            auto colours = words(row[Colours], ";");
            for (size_t i = 0; i < 2; i++) dyes.slots.push_back({colours.at(i).substr(8)});
        } else
            for (auto& slot : words(slots, ",")) dyes.slots.push_back(words(slot, "+"));
    });
    return all;
}

// The reference points into a static and stays valid. An outfit that is not in the table gets
// empty Dyes, hence no slots.
const Dyes& Dyes::of(const std::string& outfit) {
    static const auto all = readDyes();
    static const Dyes none;
    auto found = all.find(outfit);
    return found == all.end() ? none : found->second;
}

// Shifts colours in the range taken for skin towards red and leaves the rest alone. For example
// .95, .75, .6 passes each test, as r - b is .35 and below .5, and becomes .95, .585, .516. That
// result passes the tests again, so a colour must go through here only once.
Colour onCloth(Colour chosen) {
    auto& [r, g, b, a] = chosen;
    bool likeSkin = r > .85f && g > .5f && r > g && g > b - .01f && r - b > .1f && r - b < (g > .6f ? .5f : .56f);
    return likeSkin ? Colour{r, g * .78f, b * .86f, a} : chosen;
}

const std::vector<std::vector<Colour>>& patterns() {
    static const auto all = [] {
        std::vector<std::vector<Colour>> read;
        Table::plain(CONTENT_FOLDER "/looks/patterns.tsv").each(1, [&](auto& row) { read.push_back({Colour::hex(row[1].c_str()), Colour::hex(row[2].c_str())}); });
        return read;
    }();
    return all;
}

// Each call fills the static inside its function and the result is dropped, so the arguments do
// not matter.
static const ReadAtStart tables([] {
    LookData::GetChangeColor(0);
    LookData::GetEyeColor(0);
    Dyes::of("");
    patterns();
});

// ---- On somebody ----

/// What they have put on of that kind, not what their outfit brings.
template<class Marker> static Ref<Object> worn(Object& somebody, Ref<Object> MaterialChangeColorInfo::*ofOutfit) {
    auto info = somebody.get<MaterialChangeColorInfo>();
    // The piece that the outfit itself brought is skipped. If an outfit's own mask and another one
    // are both there, the other is returned; without a MaterialChangeColorInfo on the person the
    // first one found is taken.
    for (auto& marker : somebody.allInChildren<Marker>(true))
        if (!info || info.get()->*ofOutfit != marker->object()) return marker->object();
    return {};
}

// Both hair accessory types lead to the same object, since they are its two colours. Hair, eyes
// and cloth are no separate objects and give an empty Ref.
static Ref<Object> thingOf(Object& somebody, EditType part) {
    using Info = MaterialChangeColorInfo;
    switch (part) {
    case EditType::Glasses: return worn<GlassesScript>(somebody, &Info::Glasses);
    case EditType::HairAcce:
    case EditType::HairAcce2: return worn<HairAcceScript>(somebody, &Info::HairAcce);
    case EditType::Mask: return worn<MaskScript>(somebody, &Info::Mask);
    case EditType::Wings: return worn<WingsScript>(somebody, &Info::Wings);
    case EditType::Tail: return worn<TailScript>(somebody, &Info::Tail);
    case EditType::Ears: return worn<EarsScript>(somebody, &Info::Ears);
    default: return {};
    }
}

// Adds the component where it is missing, so even counting colours with coloursOf can change the
// thing.
static Ref<MaterialChangeColorInfo> coloursIn(const Ref<Object>& thing) {
    if (!thing) return {};
    auto info = thing->get<MaterialChangeColorInfo>();
    return info ? info : thing->add<MaterialChangeColorInfo>();
}

// How many slots can be painted, 0 if the part is absent. Hair and eyes have one at most, and for
// cloth it is the number of dye slots of the wanted outfit.
int coloursOf(Object& somebody, EditType part) {
    auto looks = somebody.get<PersonLooks>();
    if (part == EditType::Hair) return looks && !looks->wanted().hair.empty();
    if (part == EditType::Eye) return looks.alive();
    if (part == EditType::Cloth || part == EditType::Cloth2) return looks ? static_cast<int>(Dyes::of(looks->wanted().outfit).slots.size()) : 0;
    auto info = coloursIn(thingOf(somebody, part));
    return info ? info->Colors() : 0;
}

/// The colours that they were born with.
static PersonLook bornAs(Object& somebody, const PersonLook& look) {
    // Without a CharacterStatus the ID is taken as -1. An ID that is not in the cast falls back to
    // the look that goes with the outfit.
    auto  who = somebody.get<CharacterStatus>();
    auto& tables = tailor::Tables::read();
    auto  entry = tables.cast.find(who ? who->ID : -1);
    return entry != tables.cast.end() ? entry->second : PersonLook::wearing(look.outfit);
}

void paint(Object& somebody, EditType part, int slot, std::optional<Colour> colour) {
    // Cloth2 means the second slot, whatever slot the caller gave; HairAcce2 is treated alike in
    // the next step.
    if (part == EditType::Cloth2) slot = 1;
    if (auto thing = thingOf(somebody, part)) return coloursIn(thing)->Paint(part == EditType::HairAcce2 ? 1 : slot, colour);
    auto looks = somebody.get<PersonLooks>();
    if (!looks) return;
    PersonLook look = looks->wanted();
    // No colour means back to the one from bornAs, since a look always holds a hair colour and an
    // eye colour. Cloth differs: there the entry is erased.
    if (part == EditType::Hair) look.hairColour = colour ? *colour : bornAs(somebody, look).hairColour;
    else if (part == EditType::Eye) look.eyes = colour ? *colour : bornAs(somebody, look).eyes;
    else if (part == EditType::Cloth || part == EditType::Cloth2) {
        auto& slots = Dyes::of(look.outfit).slots;
        // Leaves before wearNow, so a slot that the outfit lacks changes nothing.
        if (slot < 0 || static_cast<size_t>(slot) >= slots.size()) return;
        // All words of a slot take the same colour. It goes through onCloth here, once, on its way
        // into the look.
        for (auto& word : slots[static_cast<size_t>(slot)])
            if (colour) look.colours[word] = onCloth(*colour);
            else look.colours.erase(word);
    } else return;
    looks->wearNow(look);
}
