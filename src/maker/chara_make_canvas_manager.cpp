#include "maker/chara_make_canvas_manager.hpp"

#include "maker/chara_make_manager.hpp"
#include "maker/name_rules.hpp"
#include "maker/painting.hpp"
#include "maker/wear_photos.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"

using Maker = CharaMakeManager;

static const Register<CharaMakeCanvasManager> type("CharaMakeCanvasManager", [](Fields<CharaMakeCanvasManager>& it) {
    it.handler("FirstColour", &CharaMakeCanvasManager::FirstColour);
    it.handler("SecondColour", &CharaMakeCanvasManager::SecondColour);
});

namespace {
/// What a tab of the page opens.
struct Shelf {
    EditType       part;
    const char*    tab;
    const char*    category;                           ///< as its locks are called
    const char*    press;                              ///< with the tile's number
    Maker::Choices* chosen;
    bool (*isLocked)(int chara, int number);
};
const Shelf Shelves[] = {
    {EditType::Cloth, "Outfits", "Cloth", "ButtonShowUnlockCloth", &Maker::ClothNum, Maker::GetisLockCloth},
    {EditType::Hair, "Hair", "Hair", "ButtonShowUnlockHair", &Maker::HairNum, Maker::GetisLockHair},
    {EditType::HairAcce, "Hats", "Acce", "ButtonShowUnlockAcce", &Maker::HairAcceNum, [](int, int number) { return Maker::GetisLockAcce(number); }},
    {EditType::Glasses, "Glasses", "Glasses", "ButtonShowUnlockGlasses", &Maker::GlassesNum, [](int, int number) { return Maker::GetisLockGlasses(number); }},
    {EditType::Eye, "Eyes", "", "", nullptr, nullptr},
    {EditType::Mask, "Masks", "Mask", "ButtonShowUnlockMask", &Maker::MaskNum, [](int, int number) { return Maker::GetisLockMask(number); }},
    {EditType::Wings, "Wings", "Wings", "ButtonShowUnlockWings", &Maker::WingsNum, [](int, int number) { return Maker::GetisLockWings(number); }},
    {EditType::Tail, "Tails", "Tail", "ButtonShowUnlockTail", &Maker::TailNum, [](int, int number) { return Maker::GetisLockTail(number); }}};

const Shelf& shelfOf(EditType part) { return *std::ranges::find(Shelves, part, &Shelf::part); }

const LookTable& pathsOf(EditType part, int chara) {
    switch (part) {
    case EditType::Hair: return Maker::HairResStrs[static_cast<size_t>(chara)];
    case EditType::HairAcce: return Maker::HairAcceStr;
    case EditType::Glasses: return Maker::GlassesResStrs;
    case EditType::Mask: return Maker::MaskResStrs;
    case EditType::Wings: return Maker::WingsResStrs;
    case EditType::Tail: return Maker::TailResStrs;
    default: return *Maker::ClothStr(chara);
    }
}

/// Numbers of what is offered: outfits need a name, and of the small things 0 is none.
std::vector<int> offered(EditType part, int chara) {
    std::vector<int> numbers;
    auto& paths = pathsOf(part, chara);
    auto& names = chara == 0 ? Maker::ClothNameBoy : Maker::ClothNameGirl;
    for (int i = 0; i < paths.size(); i++)
        if (part == EditType::Cloth ? !names[i].empty() : !paths[i].empty() || (i == 0 && part != EditType::Hair)) numbers.push_back(i);
    return numbers;
}

void show(const Ref<Object>& thing, bool on) {
    if (thing) thing->setActive(on);
}
}

// ---- Lists ----

Ref<Object> CharaMakeCanvasManager::list(EditType part, int chara) {
    bool own = part == EditType::Cloth || part == EditType::Hair;      // the others are for both
    auto& made = lists_[{part, own ? chara : 0}];
    if (made) return made;
    made = copy(Resources::object("Interface/WearList"), object()->find("Page/Paper/Wear"));
    made->setName(std::string(shelfOf(part).tab) + (own && chara == 0 ? " of boys" : ""));
    auto content = made->find("Content");
    std::vector<WearPhotos::Wish> pictures;
    for (int number : offered(part, chara)) {
        auto tile = copy(Resources::object("Interface/WearTile"), content);
        tile->setName(std::to_string(number));
        tile->get<Button>()->press = std::string("ButtonSetting.") + shelfOf(part).press + "(" + tile->name() + ")";
        tile->get<ButtonAdsPlay>()->Num = number;
        bool none = number == 0 && part != EditType::Cloth && part != EditType::Hair;
        show(tile->find("None"), none);
        if (none) continue;
        pictures.push_back({part, own ? chara : 1, number});
        tile->find("Picture")->get<WearPicture>()->shown = pictures.back();
    }
    if (auto photos = WearPhotos::Instance) photos->take(pictures);
    return made;
}

void CharaMakeCanvasManager::onStart() {
    Maker::LoadUnLock();
    Show(EditType::Cloth);
}

void CharaMakeCanvasManager::Show(EditType part) {
    auto maker = Maker::Instance;
    if (!maker) return;
    Open = part;
    bool body = part == EditType::Cloth || part == EditType::Wings || part == EditType::Tail;
    body ? maker->CameraTargetToBody() : maker->CameraTargetToFace();
    // Eyes have nothing but colours. Whoever comes from them is shown things again.
    auto sheets = object()->find("Page/Paper/Sheets");
    sheets->find(part == EditType::Eye ? "Color" : "Looks")->get<Toggle>()->set(true);
    maker->SelectPart(part);                           // and refreshes all of this
}

void CharaMakeCanvasManager::Refresh() {
    auto maker = Maker::Instance;
    if (!maker) return;
    for (auto& shelf : Shelves) {
        auto tab = object()->find(std::string("Page/Tabs/") + shelf.tab);
        tab->get<Image>()->colour = Open == shelf.part ? Colour{1, 199 / 255.f, 199 / 255.f} : Colour{};
    }
    for (auto& other : lists_) show(other.second, false);
    if (Open != EditType::Eye) {
        show(list(Open, maker->CharaNum), true);
        ButtonAdsMarkRefresh(shelfOf(Open).category, maker->CharaNum);
    }
    object()->find("Face/Number")->get<Text>()->text = std::to_string(at(Maker::FaceNum, maker->CharaNum));
    showColours();
    showAbilities();
}

/// An outfit whose tile has no play mark is there for all: it opens when its list does.
void CharaMakeCanvasManager::ButtonAdsMarkRefresh(const std::string& category, int chara) {
    auto shelf = std::ranges::find_if(Shelves, [&](auto& one) { return category == one.category; });
    if (shelf == std::end(Shelves) || category.empty()) return;
    int chosen = at(*shelf->chosen, chara);
    for (auto& tile : list(shelf->part, chara)->find("Content")->children()) {
        auto offer = tile->get<ButtonAdsPlay>();
        if (shelf->part == EditType::Cloth && !offer->GetPlayMarkEnable()) Maker::SetisLockCloth(chara, offer->Num, false);
        show(offer->PlayMark, shelf->isLocked(chara, offer->Num));
        show(tile->find("Chosen"), offer->Num == chosen);
    }
}

// ---- Colours ----

void CharaMakeCanvasManager::FirstColour(bool on) {
    if (on) Maker::Instance->ChangeEditingMaterial(0);
}
void CharaMakeCanvasManager::SecondColour(bool on) {
    if (on) Maker::Instance->ChangeEditingMaterial(1);
}

void CharaMakeCanvasManager::showColours() {
    auto  maker = Maker::Instance;
    auto  doll = maker->Doll();
    auto  sheet = object()->find("Page/Paper/Colour");
    bool  eyes = Open == EditType::Eye;
    bool  patterned = Open == EditType::Cloth && Dyes::of((*Maker::ClothStr(maker->CharaNum))[at(Maker::ClothNum, maker->CharaNum)]).patterned;
    int   colours = doll && !eyes && !patterned ? coloursOf(*doll, Open) : 0;
    int   slot = std::min(maker->EditMateNum, std::max(colours - 1, 0));
    show(sheet->find("Palette"), colours > 0);
    show(sheet->find("Eye colours"), eyes);
    show(sheet->find("Pattern"), patterned);
    show(sheet->find("None"), colours == 0 && !eyes && !patterned);
    for (auto [chip, number] : {std::pair{"First", 0}, std::pair{"Second", 1}}) {
        auto button = sheet->find(chip);
        show(button, colours > 1);
        button->get<Toggle>()->setSilently(slot == number);
    }
    int* code = Maker::ChosenColor(maker->CharaNum, eyes ? EditType::Eye : Open, slot);
    for (auto& swatches : {sheet->find("Palette/Content"), sheet->find("Eye colours")})
        for (auto& swatch : swatches->children()) show(swatch->find("Chosen"), code && swatch->name() == std::to_string(*code));
}

void CharaMakeCanvasManager::showAbilities() {
    static const NameRules abilities("looks/abilities");
    auto chara = Maker::Instance->CharaNum;
    auto notes = Open == EditType::Cloth ? abilities.rowsFor((*Maker::ClothStr(chara))[at(Maker::ClothNum, chara)]) : std::vector<std::string>();
    for (auto& note : object()->find("Abilities")->children()) note->setActive(std::ranges::count(notes, note->name()) > 0);
}
