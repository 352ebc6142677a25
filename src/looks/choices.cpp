// What there is to wear, and what the playable characters have chosen of it.
#include "looks/chosen_look.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "platform/object.hpp"
#include "shapes/person_objects.hpp"

#include <cstdlib>

using Table = LookTable;

const Table LookData::HairAcceStr{"hair accessory", Table::Paths}, LookData::HairAcceNames{"hair accessory", Table::Names},
    LookData::GlassesResStrs{"glasses", Table::Paths}, LookData::GlassesNames{"glasses", Table::Names}, LookData::MaskResStrs{"mask", Table::Paths},
    LookData::MaskNames{"mask", Table::Names}, LookData::WingsResStrs{"wings", Table::Paths}, LookData::WingsNames{"wings", Table::Names},
    LookData::TailResStrs{"tail", Table::Paths}, LookData::TailNames{"tail", Table::Names}, LookData::EarsResStrs{"ears", Table::Paths},
    LookData::EarsNames{"ears", Table::Names};
const Table LookData::ClothStrBoy{"boy", Table::Paths}, LookData::ClothNameBoy{"boy", Table::Names}, LookData::ClothStrGirl{"girl", Table::Paths},
    LookData::ClothNameGirl{"girl", Table::Names}, LookData::ClothStrChildBoy{"child boy", Table::Paths}, LookData::ClothNameChildBoy{"child boy", Table::Names},
    LookData::ClothStrChildGirl{"child girl", Table::Paths}, LookData::ClothNameChildGirl{"child girl", Table::Names};
const std::array<Table, 2> LookData::FaceRes{Table{"boy face", Table::Paths}, Table{"girl face", Table::Paths}};
const std::array<Table, 2> LookData::HairResStrs{Table{"boy hair", Table::Paths}, Table{"girl hair", Table::Paths}};

// Null for a number outside 0 to 3. GetClothNum_FromClothName turns that into -1, and RememberLook
// then leaves all choices as they are.
const Table* LookData::ClothStr(int chara) {
    const Table* ofBody[] = {&ClothStrBoy, &ClothStrGirl, &ClothStrChildBoy, &ClothStrChildGirl};
    return chara >= 0 && chara < static_cast<int>(std::size(ofBody)) ? ofBody[chara] : nullptr;
}

int LookData::GetClothNum_FromClothName(int chara, const std::string& name) {
    auto outfits = ClothStr(chara);
    return outfits ? outfits->find(name) : -1;
}

int LookData::GetHairNum(const std::string& name) {
    // Reads the digits right after "hnum": "Hair_Rizento_hnum2" gives 2. A name without the mark
    // gives 0, the same as "hnum0" would.
    size_t at = name.find("hnum");
    return at == name.npos ? 0 : std::atoi(name.c_str() + at + 4);
}

// ---- As somebody looks now ----

/// What waits under a helmet counts; what has given way to the outfit's own does not.
template<class Marker> static int wornOf(Object& body, const Table& table, EditType part) {
    // Where the outfit leaves room, only things switched on count. Where it leaves none, a thing
    // still counts while switched off, so the choice is not lost under that outfit.
    bool room = Dressing::LeavesRoom(body.get<PersonLooks>()->wanted().outfit, part);
    for (auto& marker : body.allInChildren<Marker>(true)) {
        if (room && !marker->object()->activeSelf()) continue;
        auto& name = marker->name();                   // what belongs to the outfit is in no table
        // The name is cut at "(Clone)" and gets a slash in front, so "Cap(Clone)" is looked up as
        // "/Cap". A result of 0 or less moves on to the next marker.
        if (int number = table.find("/" + name.substr(0, name.find("(Clone)"))); number > 0) return number;
    }
    return 0;
}

// The way back from a dressed body to the numbers, the reverse of chosenLook and wearChosen. It
// reads the look that is wanted, and changes nothing without a body, its PersonLooks or an outfit
// table.
void LookData::RememberLook(Ref<Object> body, int chara) {
    auto looks = body ? body->get<PersonLooks>() : nullptr;
    if (!looks || !ClothStr(chara)) return;
    auto& look = looks->wanted();
    // What no table knows comes back as -1 and is stored as 0, so a choice is never negative here.
    auto  choose = [&](Choices& choices, int number) { at(choices, chara) = std::max(0, number); };
    choose(ClothNum, GetClothNum_FromClothName(chara, look.outfit));
    // Only the first two have face tables and plain hair numbers. A child's hair is stored one
    // higher, hnum2 as 3, because 0 is taken; chosenLook subtracts the one again.
    if (chara < 2) {
        choose(HairNum, GetHairNum(look.hair));
        choose(FaceNum, look.face.empty() ? 0 : FaceRes[static_cast<size_t>(chara)].find("/" + look.face + "/"));
    } else
        choose(HairNum, look.hair == PersonLook::ofCast(castOf(chara)).hair ? 0 : 1 + GetHairNum(look.hair));          // 0 is a child's own
    choose(HairAcceNum, wornOf<HairAcceScript>(*body, HairAcceStr, EditType::HairAcce));
    choose(GlassesNum, wornOf<GlassesScript>(*body, GlassesResStrs, EditType::Glasses));
    choose(MaskNum, wornOf<MaskScript>(*body, MaskResStrs, EditType::Mask));
    choose(WingsNum, wornOf<WingsScript>(*body, WingsResStrs, EditType::Wings));
    choose(TailNum, wornOf<TailScript>(*body, TailResStrs, EditType::Tail));
    choose(EarsNum, wornOf<EarsScript>(*body, EarsResStrs, EditType::Ears));
}

// ---- Colours and patterns ----

void LookData::InitMateColor(int chara) {
    // Three codes for each outfit, all -1, which OutfitColors reads as no colour chosen. With -1
    // both grids are reset, with 0 or 1 just that one, and any other number does nothing.
    const Grid own(Outfits, Choices(3, -1));
    if (chara == -1 || chara == 0) ClothMateColorBoy = own;
    if (chara == -1 || chara == 1) ClothMateColorGirl = own;
}

// Rows that are too short grow with zeros, which stand for the outfit's own pattern; numbers
// already in the ten rows stay.
void LookData::MateUVOffsetNumReSize() {
    MateUVOffsetNum.resize(10);
    for (auto& ofOutfits : MateUVOffsetNum)
        if (ofOutfits.size() < Outfits) ofOutfits.resize(Outfits);
}
