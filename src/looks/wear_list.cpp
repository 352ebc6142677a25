/*
 * Builds and marks the lists of things to wear, and answers what is locked. makeWearList() makes a
 * tile for each number on offer and hands its wishes for pictures to WearPhotos in one go.
 * markWearList() can run as often as the choice or the locks change, for it reads the number back
 * from each tile. The tables come from LookData, by part and, for clothes and hair, by body.
 */
#include "looks/wear_list.hpp"

#include "looks/look_data.hpp"
#include "looks/wear_photos.hpp"
#include "online/adverts.hpp"
#include "platform/resources.hpp"
#include "platform/ui/controls.hpp"

static const LookTable& pathsOf(EditType part, int chara) {
    switch (part) {
    case EditType::Hair: return LookData::HairResStrs[static_cast<size_t>(chara % 2)];    // children's is that of their sex
    case EditType::HairAcce: return LookData::HairAcceStr;
    case EditType::Glasses: return LookData::GlassesResStrs;
    case EditType::Mask: return LookData::MaskResStrs;
    case EditType::Wings: return LookData::WingsResStrs;
    case EditType::Tail: return LookData::TailResStrs;
    case EditType::Ears: return LookData::EarsResStrs;
    // Clothes come here, and so does whatever part has no case above.
    default: return *LookData::ClothStr(chara);
    }
}

/// Outfits need a name. Of the small things 0 is none.
static bool isOffered(EditType part, int chara, int number) {
    // In the order of the body numbers, 0 to 3.
    const LookTable* names[] = {&LookData::ClothNameBoy, &LookData::ClothNameGirl, &LookData::ClothNameChildBoy, &LookData::ClothNameChildGirl};
    if (part == EditType::Cloth) return !(*at(names, chara))[number].empty();
    // Number 0 of a small thing is offered without a path, as the way to take it off. Hair needs a
    // path even for 0.
    return !pathsOf(part, chara)[number].empty() || (number == 0 && part != EditType::Hair);
}

Ref<Object> makeWearList(const Ref<Object>& parent, EditType part, int chara, const std::string& press) {
    auto list = copy(Resources::object("Interface/WearList"), parent), content = list->find("Content");
    bool fits = part == EditType::Cloth || part == EditType::Hair;     // the rest is for everybody, shown on a boy or a girl
    std::vector<WearPhotos::Wish> pictures;
    // Numbers left out keep their gap, so a tile's number is not its position in the list.
    for (int number = 0; number < pathsOf(part, chara).size(); number++) {
        if (!isOffered(part, chara, number)) continue;
        auto tile = copy(Resources::object("Interface/WearTile"), content);
        tile->setName(std::to_string(number));
        // With "Wear" as `press`, tile 7 calls "Wear(7)".
        tile->get<Button>()->press = press + "(" + tile->name() + ")";
        tile->get<ButtonAdsPlay>()->Num = number;
        bool none = number == 0 && !fits;
        tile->find("None")->setActive(none);
        // The tile for none needs no picture.
        if (none) continue;
        // Glasses number 5 for body 3 become the wish for body 1, so that girls and women share
        // one picture.
        pictures.push_back({part, fits ? chara : chara % 2, number});
        tile->find("Picture")->get<WearPicture>()->shown = pictures.back();
    }
    // Handed over together, so that the pictures are taken in the order of the tiles.
    if (auto photos = WearPhotos::Instance) photos->take(pictures);
    return list;
}

void markWearList(const Ref<Object>& list, EditType part, int chara, int chosen) {
    for (auto& tile : list->find("Content")->children()) {
        auto offer = tile->get<ButtonAdsPlay>();
        // The mark needs both: a service that can show videos and a thing still locked.
        offer->SetPlayMark(AdsManager::HasService() && isLocked(part, chara, offer->Num));
        tile->find("Chosen")->setActive(offer->Num == chosen);
    }
}

// ---- What is locked ----

EditType wearNamed(const std::string& category) {
    // "Acce" and "HairAcce" mean the same part. An unknown word gives None.
    const std::pair<const char*, EditType> names[] = {{"Cloth", EditType::Cloth}, {"Hair", EditType::Hair}, {"Glasses", EditType::Glasses}, {"Acce", EditType::HairAcce},
                                                      {"HairAcce", EditType::HairAcce}, {"Mask", EditType::Mask}, {"Wings", EditType::Wings}, {"Tail", EditType::Tail}};
    for (auto& [name, part] : names)
        if (category == name) return part;
    return EditType::None;
}

bool isLocked(EditType part, int chara, int number) {
    switch (part) {
    case EditType::Cloth: return LookData::GetisLockCloth(chara, number);
    case EditType::Hair: return LookData::GetisLockHair(chara, number);
    case EditType::Glasses: return LookData::GetisLockGlasses(number);
    case EditType::HairAcce: return LookData::GetisLockAcce(number);
    case EditType::Mask: return LookData::GetisLockMask(number);
    case EditType::Wings: return LookData::GetisLockWings(number);
    case EditType::Tail: return LookData::GetisLockTail(number);
    // Ears and other parts without a case are never locked. Only clothes and hair have locks for
    // each body.
    default: return false;
    }
}
