/*
 * Shows the page on which the maker's dolls are dressed and redraws it from what LookData and the
 * maker hold. Show opens a tab, points the camera and turns the doll to suit it, then hands over
 * to the maker's SelectPart. Refresh does the drawing: tabs, the one visible list, its marks, the
 * colours and the notes on abilities. The page itself keeps only the open tab, the lists built so
 * far and whether the doll's back was asked for. Show and Refresh return without a maker; the
 * colour buttons need one to be there.
 */
#include "looks/chara_make_canvas_manager.hpp"

#include "core/localize.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/painting.hpp"
#include "looks/wear_list.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/scroll_view.hpp"
#include "ui/calls.hpp"

using Maker = CharaMakeManager;

static const Register<CharaMakeCanvasManager> type("CharaMakeCanvasManager");
static const Calls<CharaMakeCanvasManager> buttons{
    {"FirstColour", &CharaMakeCanvasManager::FirstColour},
    {"SecondColour", &CharaMakeCanvasManager::SecondColour},
};

namespace {
/// What a tab of the page opens.
struct Shelf {
    EditType        part;
    const char*     tab;
    const char*     press;                             ///< with the tile's number
    LookData::Choices* chosen;
};
// The eyes have no chosen number because they open the colours instead of a list, so whoever reads
// chosen must turn them away first.
const Shelf Shelves[] = {{EditType::Cloth, "Outfits", "ButtonSetting.ButtonShowUnlockCloth", &LookData::ClothNum},
                         {EditType::Hair, "Hair", "ButtonSetting.ButtonShowUnlockHair", &LookData::HairNum},
                         {EditType::HairAcce, "Hats", "ButtonSetting.ButtonShowUnlockAcce", &LookData::HairAcceNum},
                         {EditType::Glasses, "Glasses", "ButtonSetting.ButtonShowUnlockGlasses", &LookData::GlassesNum},
                         {EditType::Eye, "Eyes", "", nullptr},
                         {EditType::Mask, "Masks", "ButtonSetting.ButtonShowUnlockMask", &LookData::MaskNum},
                         {EditType::Wings, "Wings", "ButtonSetting.ButtonShowUnlockWings", &LookData::WingsNum},
                         {EditType::Tail, "Tails", "ButtonSetting.ButtonShowUnlockTail", &LookData::TailNum},
                         {EditType::Ears, "Ears", "ButtonSetting.ButtonWearEars", &LookData::EarsNum}};

// Only for parts that are in the table: what the search finds is used unchecked, so None has to be
// turned away before, as mark does.
const Shelf& shelfOf(EditType part) { return *std::ranges::find(Shelves, part, &Shelf::part); }

}

// ---- Lists ----

/// Scrolled so that what is worn can be seen.
static void showTile(Object& list, int number) {
    constexpr int columns = 3, seen = 2;               // tiles in a row; rows that fit
    auto  content = list.find("Content");
    auto  tile = content->find(std::to_string(number));
    int   rows = (content->childCount() + columns - 1) / columns;
    // With two rows or fewer there is nothing to scroll, and the division below would be by zero
    // or less.
    if (!tile || rows <= seen) return;
    // Twenty tiles make 7 rows, 5 more than fit. The tile at index 10 is in row 3, so the list
    // goes to 3 / 5 = 0.6; one in row 6 would give 1.2 and is held at 1.
    list.get<ScrollView>()->scrollTo({0, clamp01(static_cast<float>(tile->indexInParent() / columns) / static_cast<float>(rows - seen))});
}

Ref<Object> CharaMakeCanvasManager::list(EditType part, int chara) {
    bool own = part == EditType::Cloth || part == EditType::Hair;      // the others are for both
    // Shared lists are kept under 0 whoever opens them. The reference reaches into the map, so
    // filling it below is what stores the list.
    auto& made = lists_[{part, own ? chara : 0}];
    if (made) return made;
    made = makeWearList(object()->find("Page/Paper/Wear"), part, chara, shelfOf(part).press);
    made->setName(std::string(shelfOf(part).tab) + (own && chara == 0 ? " of boys" : ""));
    // Happens only when the list is made; later openings return above and leave it where it was
    // scrolled. A shared list is scrolled for whoever opened it first.
    if (shelfOf(part).chosen) showTile(*made, at(*shelfOf(part).chosen, chara));
    return made;
}

void CharaMakeCanvasManager::onStart() {
    LookData::LoadUnLock();
    Show(EditType::Cloth);
}

void CharaMakeCanvasManager::Show(EditType part) {
    auto maker = Maker::Instance;
    if (!maker) return;
    // Set before SelectPart, because the refresh that follows reads it to choose the tab and the
    // list.
    Open = part;
    bool body = part == EditType::Cloth || part == EditType::Wings || part == EditType::Tail;
    body ? maker->CameraTargetToBody() : maker->CameraTargetToFace();
    // The doll is turned only when the wanted side changes. Going from wings to tails, or from
    // hair to hats, leaves it as it stands.
    if (bool back = part == EditType::Wings || part == EditType::Tail; back != backShown_) maker->TurnRound(backShown_ = back);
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
    // All are hidden first, since the one shown last may belong to another tab or to the other
    // doll.
    for (auto& other : lists_) show(other.second, false);
    if (Open != EditType::Eye) show(list(Open, maker->CharaNum), true);
    mark(Open, maker->CharaNum);
    object()->find("Face/Number")->get<Text>()->text = std::to_string(at(LookData::FaceNum, maker->CharaNum));
    showColours();
    showAbilities();
}

/// An outfit whose tile has no play mark is there for all: it opens when its list does.
void CharaMakeCanvasManager::ButtonAdsMarkRefresh(const std::string& category, int chara) { mark(wearNamed(category), chara); }

// Gets its tiles through list, so a category that nobody has opened yet has its list made here.
void CharaMakeCanvasManager::mark(EditType part, int chara) {
    if (part == EditType::None || part == EditType::Eye) return;
    auto tiles = list(part, chara);
    if (part == EditType::Cloth)
        for (auto& tile : tiles->find("Content")->children())
            if (auto offer = tile->get<ButtonAdsPlay>(); !offer->GetPlayMarkEnable()) LookData::SetisLockCloth(chara, offer->Num, false);
    markWearList(tiles, part, chara, at(*shelfOf(part).chosen, chara));
}

// ---- Colours ----

void CharaMakeCanvasManager::FirstColour(bool on) {
    // Only being switched on counts; the button that goes off at the same time must not choose a
    // colour too.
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
    bool  patterned = Open == EditType::Cloth && Dyes::of((*LookData::ClothStr(maker->CharaNum))[at(LookData::ClothNum, maker->CharaNum)]).patterned;
    // Stays 0 without a doll, for eyes and for patterned outfits, which each have a sheet of their
    // own or nothing to dye.
    int   colours = doll && !eyes && !patterned ? coloursOf(*doll, Open) : 0;
    if (!LookData::ChosenColor(maker->CharaNum, Open, 1)) colours = std::min(colours, 1);
    // The maker may still have 1 chosen from a part with two colours. With one colour this gives
    // min(1, 0) = 0, and with none the inner max keeps it from becoming -1.
    int   slot = std::min(maker->EditMateNum, std::max(colours - 1, 0));
    auto  palette = sheet->find("Palette")->get<Place>();
    float top = colours > 1 ? 127 : 64, bottom = 78;   // below the two buttons, if there are any
    // The shift is half the difference of the margins and the size is their sum, taken off. Two
    // buttons give -24.5 and -205, a single colour 7 and -142.
    palette->at.y = (bottom - top) / 2;
    palette->size.y = -(bottom + top);
    show(palette->object(), colours > 0);
    show(sheet->find("Eye colours"), eyes);
    show(sheet->find("Pattern"), patterned);
    show(sheet->find("None"), colours == 0 && !eyes && !patterned);
    for (auto [chip, number] : {std::pair{"First", 0}, std::pair{"Second", 1}}) {
        auto button = sheet->find(chip);
        show(button, colours > 1);
        // Set silently, so that drawing the page is not taken for a press that would go back to
        // the maker through FirstColour or SecondColour.
        button->get<Toggle>()->setSilently(slot == number);
    }
    // Swatches are named after their colour codes. If nothing is stored for this part and slot,
    // the pointer is null and no swatch is marked.
    int* code = LookData::ChosenColor(maker->CharaNum, eyes ? EditType::Eye : Open, slot);
    for (auto& swatches : {sheet->find("Palette/Content"), sheet->find("Eye colours")})
        for (auto& swatch : swatches->children()) show(swatch->find("Chosen"), code && swatch->name() == std::to_string(*code));
}

void CharaMakeCanvasManager::showAbilities() {
    auto chara = Maker::Instance->CharaNum;
    auto outfit = (*LookData::ClothStr(chara))[at(LookData::ClothNum, chara)];
    auto notes = object()->find("Abilities");
    for (auto& ability : OutfitAbility::all()) {
        if (ability.note.empty()) continue;
        auto note = notes->find(ability.note);
        if (!note) {
            note = copy(Resources::object("Interface/Ability"), notes);
            // The name is what the search above goes by; without it every refresh would add
            // another copy.
            note->setName(ability.note);
        }
        note->find("Text")->get<Text>()->text = Localize::FindButton(ability.says);
        // Notes stay once they are made and are only switched, so leaving the outfits hides them
        // and changing the outfit picks others.
        note->setActive(Open == EditType::Cloth && ability.isOf(outfit));
    }
}
