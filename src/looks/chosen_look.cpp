/*
 * Turns the numbers chosen for a playable character into something a body can wear. chosenLook
 * starts from the roster's person and lays outfit, colours, face, hair and eyes over it, which is
 * enough to build the body. wearChosen comes after that, because it hangs the smaller things on a
 * finished body and paints them. Both work from the choices in LookData, while the colours of the
 * smaller things lie in SettingManager and are reached through ChosenColor.
 */
#include "looks/chosen_look.hpp"

#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/painting.hpp"
#include "looks/small_things.hpp"
#include "platform/content/table.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"

/// ".../FaceAoi/face" is by FaceAoi, ".../Hair_Rizento_hnum2" that hair.
static std::string wordOf(const std::string& path, int fromEnd) {
    // With 1, "a/FaceAoi/face" first puts `end` on the last letter of FaceAoi, place 8. The slash
    // before it is at 1, so 8 - 1 = 7 letters are taken. With 0 the last piece runs to the end of
    // the path.
    size_t end = path.npos;
    while (fromEnd-- > 0) end = path.rfind('/', end) - 1;
    size_t begin = path.rfind('/', end);
    return path.substr(begin + 1, end == path.npos ? end : end - begin);
}

// ---- Colours ----

int* LookData::ChosenColor(int chara, EditType part, int slot) {
    // The pointer leads into the live list, so writing through it changes the choice itself. Do
    // not keep it across InitMateColor, which replaces the grids. Clothes, hair and eyes are
    // answered even without settings.
    auto settings = SettingManager::Instance;
    if (part == EditType::Cloth || part == EditType::Cloth2) {
        auto& grid = chara == 0 ? ClothMateColorBoy : ClothMateColorGirl;
        if (grid.empty()) InitMateColor(chara);
        // The row is that of the outfit chosen now, so each outfit keeps its own colours. Cloth2
        // means the second code whatever `slot` says.
        return &at(at(grid, at(ClothNum, chara)), part == EditType::Cloth2 ? 1 : slot);
    }
    if (part == EditType::Hair) return &at(HairColor, chara);
    if (part == EditType::Eye) return &at(EyeColorNum, chara);
    if (!settings || (slot == 1 && part != EditType::HairAcce)) return nullptr;        // only hats have a second one
    switch (part) {
    case EditType::Glasses: return &at(settings->PlayerGlassesC, chara);
    case EditType::HairAcce: return slot == 1 ? &at(settings->PlayerHairAcceC2, chara) : &at(settings->PlayerHairAcceC, chara);
    case EditType::Mask: return &at(settings->PlayerMaskC, chara);
    case EditType::Wings: return &at(settings->PlayerWingsC, chara);
    case EditType::Tail: return &at(settings->PlayerTailC, chara);
    case EditType::Ears: return &at(settings->PlayerEarsC, chara);
    default: return nullptr;
    }
}

void forgetColours(int chara, EditType part) {
    for (int slot : {0, 1})
        if (int* code = LookData::ChosenColor(chara, part, slot)) *code = -1;
}

std::map<std::string, Colour> LookData::OutfitColors(int chara, const std::string& outfit) {
    std::map<std::string, Colour> colours;
    // Only boy and girl have colour grids. For others, or an outfit missing from the list, the map
    // stays empty.
    int number = chara == 0 || chara == 1 ? GetClothNum_FromClothName(chara, outfit) : -1;
    if (number < 0) return colours;
    auto& grid = chara == 0 ? ClothMateColorBoy : ClothMateColorGirl;
    auto& dyes = Dyes::of(outfit);
    // Patterns are stored counting from 1: a stored 3 reads patterns()[2], and a stored 0 becomes
    // -1 and matches none.
    int   pattern = at(at(MateUVOffsetNum, chara), number) - 1;        // 0 is the outfit's own
    for (size_t slot = 0; slot < dyes.slots.size(); slot++) {
        std::optional<Colour> colour;
        // A patterned outfit takes its colours from the pattern alone and ignores the single
        // codes. On others a code of 0 or -1 adds nothing to the map.
        if (dyes.patterned) {
            if (pattern >= 0 && static_cast<size_t>(pattern) < patterns().size()) colour = patterns()[static_cast<size_t>(pattern)][slot];
        } else if (!grid.empty() && slot < grid.front().size() && at(grid, number)[slot] > 0)
            colour = onCloth(GetChangeColor(at(grid, number)[slot]));
        if (colour)
            for (auto& word : dyes.slots[slot]) colours[word] = *colour;
    }
    return colours;
}

// ---- On a body ----

PersonLook inOutfit(PersonLook who, const std::string& outfit, int castId) {
    auto isBaby = [](const std::string& clothes) { return OutfitAbility::of(clothes, OutfitAbility::IsBaby) > 0; };
    // Must look at the old outfit before it is overwritten below. Measures change on the way into
    // or out of a baby's clothes; between two ordinary outfits they stay.
    if (isBaby(outfit) || isBaby(who.outfit)) {
        PersonLook like = isBaby(outfit) ? PersonLook::wearing(outfit) : PersonLook::ofCast(castId);
        who.age = like.age;
        who.height = like.height;
        who.build = like.build;
    }
    who.outfit = outfit;
    return who;
}

/// By their place among the playable characters.
static const std::map<int, int>& playable() {
    // Read once, at the first call, and kept. People with an empty `played` cell are left out.
    static const auto all = [] {
        std::map<int, int> found;
        const Table table = Table::plain(CONTENT_FOLDER "/people/cast.tsv");
        const size_t id = table.column("id"), played = table.column("played");
        table.each(1, [&](auto& cells) {
            if (!cells[played].empty()) found[toInt(cells[played])] = toInt(cells[id]);
        });
        return found;
    }();
    return all;
}

// Throws std::out_of_range for a number that no row of the cast has.
int  castOf(int chara) { return playable().at(chara); }
bool isPlayable(int castId) {
    return std::ranges::any_of(playable(), [&](auto& one) { return one.second == castId; });
}

PersonLook chosenLook(int chara) {
    bool       child = chara > 1;
    // Needs a `chara` from 0 to 3, since ClothStr has no table beyond that. The outfit must be set
    // before OutfitColors is asked, which goes by its name.
    PersonLook look = inOutfit(PersonLook::ofCast(castOf(chara)), (*LookData::ClothStr(chara))[at(LookData::ClothNum, chara)], castOf(chara));
    look.colours = LookData::OutfitColors(chara, look.outfit);
    if (!child) look.face = wordOf(LookData::FaceRes[static_cast<size_t>(chara)][at(LookData::FaceNum, chara)], 1);
    // For a child, 3 becomes 2 and 0 becomes -1, which keeps the roster's hair. Children share the
    // tables of boy and girl through `chara % 2`.
    int hair = at(LookData::HairNum, chara) - child;      // 0 is a child's own
    if (hair >= 0) look.hair = wordOf(LookData::HairResStrs[static_cast<size_t>(chara % 2)][hair], 0);
    if (int code = at(LookData::HairColor, chara); code > 0) look.hairColour = LookData::GetChangeColor(code);
    if (auto eyes = LookData::GetEyeColor(at(LookData::EyeColorNum, chara))) look.eyes = *eyes;
    return look;
}

// Ties each part to its list of choices and the function that puts it on; wearChosen goes through
// them in this order.
std::span<const SmallThing> smallThings() {
    static const SmallThing all[] = {{EditType::HairAcce, LookData::HairAcceNum, "hat", Dressing::ChangeHairAcce}, {EditType::Glasses, LookData::GlassesNum, "glasses", Dressing::ChangeGlasses},
                                     {EditType::Mask, LookData::MaskNum, "mask", Dressing::ChangeMask},            {EditType::Wings, LookData::WingsNum, "wings", Dressing::ChangeWings},
                                     {EditType::Tail, LookData::TailNum, "tail", Dressing::ChangeTail},            {EditType::Ears, LookData::EarsNum, "ears", Dressing::ChangeEars}};
    return all;
}

const SmallThing* smallThing(EditType part) {
    for (auto& one : smallThings())
        if (one.part == part) return &one;
    return nullptr;
}

void wearChosen(const Ref<Object>& body, int chara) {
    for (auto& [part, chosen, ofOutfit, wear] : smallThings()) {
        // 0 means nothing is chosen. A thing that `wear` turns down is not painted either.
        if (at(chosen, chara) == 0 || !wear(body, at(chosen, chara), chara, -1, true)) continue;
        // A second code can be left from a hat with two colours; coloursOf keeps it off one that
        // has fewer.
        for (int slot : {0, 1})
            if (int* code = LookData::ChosenColor(chara, part, slot); code && *code > 0 && slot < coloursOf(*body, part)) paint(*body, part, slot, LookData::GetChangeColor(*code));
    }
}
