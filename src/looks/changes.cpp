// Every tap on the maker's lists and colours: the choice is remembered, and the doll wears it at once.
#include "core/localize.hpp"
#include "core/string_split.hpp"
#include "looks/chara_make_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/doll.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/painting.hpp"
#include "looks/small_things.hpp"
#include "online/download_mesh_script.hpp"
#include "online/patience.hpp"
#include "platform/contains.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"
#include "platform/resources.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_system_massage_manager.hpp"

using Maker = CharaMakeManager;

namespace {
// True when the outfit itself has a worn piece for that slot; an outfit the table doesn't know
// brings nothing.
bool brings(const std::string& outfit, const char* kind) {
    auto& outfits = tailor::Tables::read().outfits;
    auto  found = outfits.find(outfit);
    return found != outfits.end() && std::ranges::any_of(found->second.pieces, [&](auto& piece) { return piece.shape == "worn" && piece.slot == kind; });
}

void refreshLists() {
    if (auto lists = CharaMakeCanvasManager::Instance) lists->Refresh();
}
}

// ---- What goes together ----

/// The outfits that leave no room for each, by parts of their names.
static const std::map<EditType, std::vector<std::string>>& tooMuch() {
    static const auto all = [] {
        std::map<EditType, std::vector<std::string>> read;
        // One row for each part, with the names split at "|". A second row for the same part would
        // replace the first.
        Table::plain(CONTENT_FOLDER "/looks/equip_rules.tsv").each(1, [&](auto& row) { read[enumNamed<EditType>(row[0])] = StringSplit::Split(row[1], "|"); });
        return read;
    }();
    return all;
}
static const ReadAtStart table([] { tooMuch(); });

bool Dressing::LeavesRoom(const std::string& outfit, EditType part) {
    auto found = tooMuch().find(part);
    // A part without a row fits every outfit. Names match anywhere inside: "suit" would also rule
    // out "swimsuit".
    return found == tooMuch().end() || std::ranges::none_of(found->second, [&](auto& name) { return contains(outfit, name); });
}

bool Dressing::LeavesRoom(const Object& wearer, EditType part) {
    auto looks = wearer.get<PersonLooks>();
    // Somebody without PersonLooks has no outfit to ask about, so there is room.
    if (!looks || LeavesRoom(looks->wanted().outfit, part)) return true;
    ButtonSetting::PlayButtonSoundBu();
    if (auto line = CanvasSystemMassageManager::Instance) line->Show(Localize::FindKey("Can not equip"), 2);
    return false;
}

bool Maker::CanChange(EditType part, bool showMessage) {
    if (Dressing::LeavesRoom((*ClothStr(CharaNum))[at(ClothNum, CharaNum)], part)) return true;
    ButtonSetting::PlayButtonSoundBu();
    auto line = CanvasSystemMassageManager::Instance;
    if (line && showMessage) line->Show(Localize::FindKey("Can not equip"), 2);
    // What no longer fits is also taken off, by setting it to 0. Hair is exempt, and nothing comes
    // off without the message line.
    if (line && part != EditType::Hair) change(part, 0);
    return false;
}

// ---- What is worn ----

static RoutineHandle waitsForOutfit;

/// Until it is here, the doll keeps on what it wears. Whoever chooses something else or turns to the other doll has given it up.
static Routine wearOnceHere(Ref<Maker> maker, int number, Ref<DownloadMeshScript> part) {
    constexpr Patience::Limits limits{.offline = 2, .most = 6, .every = 120};
    // Remembered because the player may turn to the other doll during the wait, and the outfit was
    // meant for this one.
    int chara = maker->CharaNum;
    part->Ask();
    for (Patience patience(limits); !part->hasMesh && maker->CharaNum == chara;) {
        if (!patience.goesOn(Localize::FindMessage("Loading..."))) co_return;
        co_await nextFrame();
    }
    Patience::StopSaying();
    // The mesh has arrived, so this second call gets past the download check and puts the outfit
    // on.
    if (maker->CharaNum == chara) maker->ChangeClothing(number);
}

/// What the outfit has itself, or has no room for, is taken off for it.
void Maker::ChangeClothing(int number) {
    number = std::max(number, 0);
    auto& chosen = at(ClothNum, CharaNum);
    EdittingType = EditType::Cloth;
    if (waitsForOutfit) Patience::StopSaying();
    // At most one outfit is waited for. Stopping comes before the comparison below, so tapping the
    // outfit already worn also gives up a pending one.
    stop(waitsForOutfit);
    if (chosen == number) return refreshLists();
    auto& outfit = (*ClothStr(CharaNum))[number];
    if (!isSewn(outfit)) {                             // it comes ready made
        auto body = Resources::object(outfit);
        if (!body) return ButtonSetting::PlayButtonSoundBu();
        // Nothing is stored yet: chosen keeps the old number until the mesh is there, and a wait
        // that fails leaves the doll as it was.
        if (auto part = body->inChildren<DownloadMeshScript>(true); part && !part->hasMesh) {
            waitsForOutfit = start(wearOnceHere(this, number, part));
            return;
        }
    }
    chosen = number;
    for (auto& small : smallThings())
        if (brings(outfit, small.ofOutfit) || !Dressing::LeavesRoom(outfit, small.part)) at(small.chosen, CharaNum) = 0;
    ShowLook(CharaNum);
    SelectPart(EditType::Cloth);
}

void Maker::wearAgain() {
    auto doll = Doll();
    if (!doll) return;
    auto looks = doll->get<PersonLooks>();
    PersonLook look = chosenLook(CharaNum);
    // Hat and outfit stay as the doll has them; the rest comes from the current choices. The
    // numbers on face and hair are then updated by hand to match.
    look.hat = looks->wanted().hat;
    look.outfit = looks->wanted().outfit;
    looks->wearNow(look);
    if (auto face = doll->inChildren<::FaceNum>(true)) face->num = at(FaceNum, CharaNum);
    if (auto hair = doll->inChildren<HairScript>(true)) hair->Num = at(HairNum, CharaNum);
}

void Maker::ChangeHair(int number) {
    // An empty name marks a gap in the list; the tap does nothing.
    if (HairResStrs[static_cast<size_t>(CharaNum)][number].empty()) return;
    at(HairNum, CharaNum) = number;
    wearAgain();
    SelectPart(EditType::Hair);
}

void Maker::ChangeFace(int number) {
    auto& faces = FaceRes[static_cast<size_t>(CharaNum)];
    auto& chosen = at(FaceNum, CharaNum);
    // -1 asks for the next face; clamped keeps the number within the list.
    chosen = faces.clamped(number == -1 ? chosen + 1 : number);
    wearAgain();
    refreshLists();
}

void Maker::change(EditType part, int number) {
    // The part must be one of the small things, as the result is used unchecked.
    auto& small = *smallThing(part);
    auto& chosen = at(small.chosen, CharaNum);
    if (chosen != number) {
        // Forgotten before the new piece is put on, so that it isn't worn in the colours of the
        // former one.
        forgetColours(CharaNum, part);
        auto doll = Doll();
        // Without a doll the choice is just stored. Number 0 is accepted even if wear reports
        // false, since there may be nothing to take off.
        bool worn = !doll || small.wear(doll, number, CharaNum, -1, true) || number == 0;
        if (!worn) return;
        chosen = number;
        if (doll) settleHair(*doll);
    }
    SelectPart(part);
}

// ---- Its colours ----

void Maker::SelectPart(EditType part) {
    EdittingType = part;
    // Each part starts at its first colour; a slot left over from another part might not exist
    // here.
    EditMateNum = 0;
    refreshLists();
}

void Maker::ChangeEditingMaterial(int slot) {
    EditMateNum = slot;
    // Slots 0 and 1 of an outfit switch between Cloth and Cloth2, whose colours are kept apart. A
    // higher slot stays with whichever of them is open.
    if (EdittingType == EditType::Cloth && slot == 1) EdittingType = EditType::Cloth2;
    else if (EdittingType == EditType::Cloth2 && slot == 0) EdittingType = EditType::Cloth;
    refreshLists();
}

void Maker::ChangeColor(int code) {
    auto doll = Doll();
    int* chosen = ChosenColor(CharaNum, EdittingType, EditMateNum);
    // Checked before anything is stored: a part with two colours accepts slots 0 and 1, and slot 2
    // is ignored.
    if (code == -1 || !doll || !chosen || EditMateNum >= coloursOf(*doll, EdittingType)) return;
    *chosen = code;
    // Hair colour is also written to the settings; the other parts' colours are not.
    if (auto settings = SettingManager::Instance; settings && EdittingType == EditType::Hair) at(settings->PlayerHairC, CharaNum) = code;
    paint(*doll, EdittingType, EditMateNum, GetChangeColor(code));
    refreshLists();
}

void Maker::ChangeEyeMate(int preset) {
    EdittingType = EditType::Eye;
    // Remembered even when no doll is there to be painted.
    at(EyeColorNum, CharaNum) = preset;
    if (auto doll = Doll()) paint(*doll, EditType::Eye, 0, GetEyeColor(preset));
    refreshLists();
}

/// After the last pattern comes the outfit's own again.
void Maker::ChangeMaterialUVOffset() {
    int& pattern = at(at(MateUVOffsetNum, CharaNum), at(ClothNum, CharaNum));
    if (!Dyes::of((*ClothStr(CharaNum))[at(ClothNum, CharaNum)]).patterned) return;
    // With three patterns the number runs 0, 1, 2, 3 and back to 0, the outfit's own. It is kept
    // for each outfit of each character.
    pattern = static_cast<size_t>(pattern) < patterns().size() ? pattern + 1 : 0;
    wearAgain();
    refreshLists();
}
