#pragma once
#include "inventory/item_type.hpp"
#include "save/save_type.hpp"
#include "things/desk_obj_type.hpp"
#include "things/props_mate_type.hpp"

#include <map>
#include <optional>
#include <string>
#include <vector>

class TaggedFileReader;

/// One thing of a layout, as it stands in the file.
struct PlacedThing {
    SavedTransform place;
    int            item = 0;                           ///< its number
    std::string    name;
    ItemType       type = ItemType::None;
    int            beam = 0;

    bool hasBody = false, loose = false, waves = false, stopsCamera = false;
    bool solid = true, usable = true, covered = true, curtainShut = false;
    bool inHeap = false;                               ///< of somebody else's things, which pass through each other

    std::optional<Colour>        color, color2;
    std::optional<PropsMateType> material;
    Vec2                         tiling{1, 1}, offset;

    std::string text;                                  ///< of letters
    bool        outlined = false;

    std::optional<float> headAngle, spin, speed;
    std::map<int, float> shapes;

    /// What goes into the file for its name: that, its text, and marks for all that has no field of its own.
    std::string markedName() const;
    /// Marks count only at the end and only if they are known, so that people may write what they like.
    void        readName(const std::string& marked, DeskObjType kind);
    int         flags() const;
    void        readFlags(int flags);
};

/// Everything that a player has placed. Reading knows no world: whoever loads one can check it before anything goes away.
struct Layout {
    static constexpr int         Slots = 101, NonEditable = 10'000'000;
    static constexpr size_t      MostThings = 320, MostBytes = 4 << 20;
    static constexpr const char* Stem = "ItemProps";

    std::vector<PlacedThing> things;
    std::string              title, author;
    std::optional<Vec3>      sunAngles;
    int                      skipped = 0;              ///< unknown things, impossible places, and what was too much

    static std::string key(int slot) { return Stem + std::to_string(slot); }
    static bool        isKey(const std::string& text);                 ///< that and nothing else, so that it may name a file
    static std::string keyIn(const std::string& bytes);                ///< of a layout that came from elsewhere; empty if it is none

    static bool   isThere(int slot);
    static Layout read(const std::string& key);                        ///< throws what is wrong with it
    static Layout readBytes(const std::string& bytes, const std::string& key);
    void          save(const std::string& key) const;                  ///< whole or not at all; throws what went wrong

private:
    static Layout from(const TaggedFileReader& file, const std::string& key, bool own);
};
