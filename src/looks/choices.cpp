// What there is to wear, and what the playable characters have chosen of it.
#include "looks/chara_make_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/markers.hpp"
#include "platform/object.hpp"
#include "platform/person_body.hpp"

#include <cstdlib>

using Table = LookTable;
using Maker = CharaMakeManager;

const Table Maker::HairAcceStr{"hair accessory", Table::Paths}, Maker::HairAcceNames{"hair accessory", Table::Names},
    Maker::GlassesResStrs{"glasses", Table::Paths}, Maker::GlassesNames{"glasses", Table::Names}, Maker::MaskResStrs{"mask", Table::Paths},
    Maker::MaskNames{"mask", Table::Names}, Maker::WingsResStrs{"wings", Table::Paths}, Maker::WingsNames{"wings", Table::Names},
    Maker::TailResStrs{"tail", Table::Paths}, Maker::TailNames{"tail", Table::Names}, Maker::EarsResStrs{"ears", Table::Paths},
    Maker::EarsNames{"ears", Table::Names};
const Table Maker::ClothStrBoy{"boy", Table::Paths}, Maker::ClothNameBoy{"boy", Table::Names}, Maker::ClothStrGirl{"girl", Table::Paths},
    Maker::ClothNameGirl{"girl", Table::Names}, Maker::ClothStrChildBoy{"child boy", Table::Paths}, Maker::ClothNameChildBoy{"child boy", Table::Names},
    Maker::ClothStrChildGirl{"child girl", Table::Paths}, Maker::ClothNameChildGirl{"child girl", Table::Names};
const std::array<Table, 2> Maker::FaceRes{Table{"boy face", Table::Paths}, Table{"girl face", Table::Paths}};
const std::array<Table, 2> Maker::HairResStrs{Table{"boy hair", Table::Paths}, Table{"girl hair", Table::Paths}};

const Table* Maker::ClothStr(int chara) {
    const Table* ofBody[] = {&ClothStrBoy, &ClothStrGirl, &ClothStrChildBoy, &ClothStrChildGirl};
    return chara >= 0 && chara < static_cast<int>(std::size(ofBody)) ? ofBody[chara] : nullptr;
}

int Maker::GetClothNum_FromClothName(int chara, const std::string& name) {
    auto outfits = ClothStr(chara);
    return outfits ? outfits->find(name) : -1;
}

int Maker::GetHairNum(const std::string& name) {
    size_t at = name.find("hnum");
    return at == name.npos ? 0 : std::atoi(name.c_str() + at + 4);
}

// ---- As somebody looks now ----

template<class Marker> static int wornOf(Object& body, const Table& table) {
    for (auto& marker : body.allInChildren<Marker>(true)) {
        auto& name = marker->name();                   // what belongs to the outfit is in no table
        if (int number = table.find("/" + name.substr(0, name.find("(Clone)"))); number > 0) return number;
    }
    return 0;
}

void Maker::RememberLook(Ref<Object> body, int chara) {
    auto looks = body ? body->get<PersonLooks>() : nullptr;
    if (!looks || !ClothStr(chara)) return;
    auto& look = looks->wanted();
    auto  choose = [&](Choices& choices, int number) { at(choices, chara) = std::max(0, number); };
    choose(ClothNum, GetClothNum_FromClothName(chara, look.outfit));
    if (chara < 2) {
        choose(HairNum, GetHairNum(look.hair));
        choose(FaceNum, look.face.empty() ? 0 : FaceRes[static_cast<size_t>(chara)].find("/" + look.face + "/"));
    } else
        choose(HairNum, look.hair == PersonLook::ofCast(castOf(chara)).hair ? 0 : 1 + GetHairNum(look.hair));          // 0 is a child's own
    choose(HairAcceNum, wornOf<HairAcceScript>(*body, HairAcceStr));
    choose(GlassesNum, wornOf<GlassesScript>(*body, GlassesResStrs));
    choose(MaskNum, wornOf<MaskScript>(*body, MaskResStrs));
    choose(WingsNum, wornOf<WingsScript>(*body, WingsResStrs));
    choose(TailNum, wornOf<TailScript>(*body, TailResStrs));
    choose(EarsNum, wornOf<EarsScript>(*body, EarsResStrs));
}

// ---- Colours and patterns ----

void Maker::InitMateColor(int chara) {
    const Grid own(Outfits, Choices(3, -1));
    if (chara == -1 || chara == 0) ClothMateColorBoy = own;
    if (chara == -1 || chara == 1) ClothMateColorGirl = own;
}

void Maker::MateUVOffsetNumReSize() {
    MateUVOffsetNum.resize(10);
    for (auto& ofOutfits : MateUVOffsetNum)
        if (ofOutfits.size() < Outfits) ofOutfits.resize(Outfits);
}
