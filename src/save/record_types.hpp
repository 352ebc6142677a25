/*
 * Lays down, for each kind of record, its key and the order in which its fields pass through `it`.
 * Both parameters of a body are templates, so the same list of fields serves whatever visitor is
 * handed in, and reading cannot drift from writing. The version for Ref goes through to the record
 * behind it and can also make an empty one to read onto.
 */
#pragma once
#include "platform/object.hpp"
#include "save/loaded_assets.hpp"
#include "save/save_type.hpp"

/// The game's own records as they lie in save files. What is not listed here is not saved.
/// Those that are components go in and out as `Ref`s; each is read onto an empty object, which the reader's caller owns.

class CharacterStatus;
class ItemSub;
class ColorChangedScript;
class ColorChanged2Script;
struct Trophy;

template <> struct SaveType<CharacterStatus> {
    static constexpr uint32_t Key = kindKey("CharacterStatus");
    static void               body(auto& it, auto& who) {
        it(who.ID, who.ActiveOnVisible, who.Sex, who.Age, who.Stature, who.Name, who.NameChange);
        it(who.HPMax, who.HP, who.Sield, who.SieldMax, who.MP, who.MPMax);
        it(who.ArmStrength, who.LegStrength, who.Intelligence);
        it(who.Position, who.Rotation, who.State, who.AnimeState, who.Goto);
        it(who.Hungry, who.Condition, who.Money, who.WantEat, who.WantGo);
        it(who.Revenge, who.isMood, who.isPersonality, who.ClassRoom, who.JoinedClub);
        it(who.LookAt, who.LookAt_HeadRotate, who.LookAt_EyeRotate);
        it(who.RagdollResetTime, who.isDown, who.isSwim);
        it(who.AnimatorOFF_OnUnvisible, who.AnimatorCull_OnUnvisible, who.Event_EatType);
        it.array(who.Likability);
    }
};

template <> struct SaveType<ItemSub> {
    static constexpr uint32_t Key = kindKey("ItemSub");
    static void               body(auto& it, auto& item) { it(item.Name, item.Amount, item.Recovery, item.type, item.value); }
};

template <> struct SaveType<ColorChangedScript> {
    using Made = ColorChanged2Script;   // old layouts go on with two colours
    // Still the key of the old type, though make() builds the newer one: the key has to match what
    // lies in the file.
    static constexpr uint32_t Key = kindKey("ColorChangedScript");
    static void               body(auto& it, auto& marker) { it(marker.Changed, marker.color); }
};

template <> struct SaveType<ColorChanged2Script> {
    static constexpr uint32_t Key = kindKey("ColorChanged2Script");
    static void               body(auto& it, auto& marker) {
        // hasColor2 has to pass before color2, because the next line asks for it: on reading it
        // must already hold the value from the file.
        it(marker.Changed, marker.color, marker.hasColor2);
        if (marker.hasColor2) it(marker.color2);
    }
};

template <> struct SaveType<Trophy> {
    static constexpr uint32_t Key = kindKey("Trophy");
    static void               body(auto& it, auto& trophy) { it(trophy.tID, trophy.Clear, trophy.Skip); }
};

template <> struct SaveType<LoadedAssets> {
    // The key comes from this string and not from the struct, which is not nested here. Another
    // spelling would give another key, and records already saved would no longer match.
    static constexpr uint32_t Key = kindKey("SettingManager+LoadedAssets");
    static void               body(auto& it, auto& asset) { it(asset.key, asset.loaded); }
};

// Shares the key of the record itself, so a Ref and a plain record look alike by key. The Ref is
// followed without a test and must not be empty.
template <class T> struct SaveType<Ref<T>> {
    static constexpr uint32_t Key = SaveType<T>::Key;
    static void               body(auto& it, auto& record) { SaveType<T>::body(it, *record); }
    static Ref<T>             make() {
        // Takes Made where a record names one: a ColorChangedScript comes back as a
        // ColorChanged2Script, which therefore has to convert to a Ref of the old type.
        if constexpr (requires { typename SaveType<T>::Made; }) return makeObject("Record")->add<typename SaveType<T>::Made>();
        else return makeObject("Record")->add<T>();
    }
};
