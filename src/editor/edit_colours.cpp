/*
 * Gives the edited person, a thing, the scenery or a vehicle a new colour, changes eyes and
 * clothing patterns, and stores what the player chose for their own body. EdittingType is the
 * shared state: choose() sets it together with marks and panels, and ChangeColor falls back on it
 * when called with None. ChangeColor sends the colour where the type says; parts of the body are
 * painted by slot and then, for the player, go through keep() into LookData and its file. Dyeing a
 * whole person is remembered in dyed_ until WashOff. ShowCar and LeaveCar enclose the painting of
 * vehicles.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/painting.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/character_status.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "shapes/person_objects.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "ui/show_error.hpp"
#include "ui/toggle_setting.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/vehicle_camera_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("ColorParts", &M::ColorParts);
    it.field("ColorPanel", &M::ColorPanel);
    it.field("ColorPanelEye", &M::ColorPanelEye);
    it.field("PanelsHoldHand", &M::PanelsHoldHand);
    return true;
}();

constexpr int WholeLook = 1;                           // the file that holds everybody's choices but the boy's clothes

// ---- Colours ----

/// Of what the person has.
static EditType marked(const Ref<Object>& parts) {
    if (parts)
        for (auto& part : parts->allInChildren<ToggleSetting>(true))
            if (part->object()->activeSelf() && part->object()->get<Toggle>()->isOn()) return static_cast<EditType>(part->num);
    return EditType::None;
}

/// A filter or a car has no mark there, and whoever comes back from them can choose any.
static void mark(const Object& parts, EditType type) {
    for (auto& part : parts.allInChildren<ToggleSetting>(true)) {
        auto choice = part->object()->get<Toggle>();
        // The type may match no part at all, so the group has to put up with no choice while the
        // marks change. Afterwards it insists on one again.
        if (choice->group) choice->group->allowsNone = true;
        choice->setSilently(part->num == static_cast<int>(type));
        if (choice->group) choice->group->allowsNone = false;
    }
}

// Codes below 1 change nothing. The try spans the whole function: an exception from painting or
// saving ends in a message that names the type, after None was replaced, and what was painted
// before it stays painted.
void EditColours::ChangeColor(int code, EditType type, bool save) try {
    if (code < 1) return;
    if (type == EditType::None) type = EdittingType;
    Colour colour = LookData::GetChangeColor(code);
    auto&  canvas = editor();
    auto   who = canvas.EditChara;
    switch (type) {
    case EditType::EquipItem:
    case EditType::EquipItem2: return canvas.SetItemColor(colour);
    case EditType::CameraFilter: return canvas.ChangeCameraFilterPara(colour);
    case EditType::Trees: return canvas.PaintScenery(colour);
    case EditType::Car: return paintCar(colour);
    case EditType::Chara:
        if (who) dyeAll(*who, colour);
        return;
    case EditType::Cloth:
    case EditType::Cloth2:
    case EditType::Hair:
    case EditType::Glasses:
    case EditType::Mask:
    case EditType::HairAcce:
    case EditType::HairAcce2: break;
    default: return;
    }
    // The second types share the part of the first and mean its slot 1. If something has one
    // colour only, slot 1 is not below that count and nothing is painted or kept.
    int slot = type == EditType::Cloth2 || type == EditType::HairAcce2 ? 1 : 0;
    if (!who || slot >= coloursOf(*who, type)) return;
    paint(*who, type, slot, colour);
    // Reached only by parts of the body: things, scenery, cars and whole-body dye have returned
    // above and are not kept here.
    if (canvas.NowPlayer && save) keep(code, type);
} catch (const std::exception& problem) {
    ShowError("ChangeColor " + enumName(type), problem.what());
}

void EditColours::dyeAll(const Object& who, Colour colour) {
    for (auto& look : who.allInChildren<Renderer>(true)) {
        if (!look->materialCount()) continue;
        // Only the first dye notes the colour from before. Dyed red and then blue, a look still
        // remembers its original colour, and just "now" moves on to blue.
        auto known = std::ranges::find(dyed_, look, &Dyed::look);
        if (known == dyed_.end()) known = dyed_.insert(known, {look, look->material()->colour(), colour});
        look->material()->setColour(known->now = colour);
    }
}

void EditColours::ChooseItemColour() {
    auto& second = editor().ImageColor2;
    // The second colour is meant only if the toggle above its image is on; without image or toggle
    // it is the first.
    auto  mark = second ? second->object()->inParents<Toggle>() : Ref<Toggle>();
    EdittingType = mark && mark->isOn() ? EditType::EquipItem2 : EditType::EquipItem;
}

void EditColours::WashOff() {
    for (auto& [look, before, now] : dyed_)
        if (look && look->material()->colour() == now) look->material()->setColour(before);     // else it has another since
    // Forgotten, so that the next dye notes the colours of that moment as the ones to go back to.
    dyed_.clear();
}

/// For the player's own body only: it wears the colour again after the next start.
void EditColours::keep(int code, EditType type) {
    bool clothes = type == EditType::Cloth || type == EditType::Cloth2;
    if (clothes) {
        if (EditCharaNum > 1) return;                  // small children borrow theirs
        // EditChara needs no check here, since ChangeColor comes this far only with somebody to
        // paint.
        auto looks = editor().EditChara->get<PersonLooks>();
        int  outfit = looks ? LookData::GetClothNum_FromClothName(EditCharaNum, looks->wanted().outfit) : -1;
        // An outfit without a number ends it before anything is written, so neither its colour nor
        // the file changes.
        if (outfit < 0) return;
        at(LookData::ClothNum, EditCharaNum) = outfit;
    }
    bool second = type == EditType::HairAcce2;
    // The second accessory colour is asked for as HairAcce with the flag set, whereas Cloth2 goes
    // by its own type. No pointer means there is no place to note this choice.
    if (int* chosen = LookData::ChosenColor(EditCharaNum, second ? EditType::HairAcce : type, second)) *chosen = code;
    if (auto settings = SettingManager::Instance; settings && type == EditType::Hair) at(settings->PlayerHairC, EditCharaNum) = code;
    // Clothes go to the file of their wearer, 0 or 1; hair, glasses, masks and accessories go to
    // file 1 whoever wears them.
    LookData::SaveCostume(clothes ? EditCharaNum : WholeLook);
}

// Whoever is edited gets the new eyes, but only for the player are they noted, in LookData as well
// as in the settings, and saved.
void EditColours::ChangeEyeMate(int preset, bool) {
    auto who = editor().EditChara;
    if (!who || !coloursOf(*who, EditType::Eye)) return;
    paint(*who, EditType::Eye, 0, LookData::GetEyeColor(preset));
    if (!editor().NowPlayer) return;
    at(LookData::EyeColorNum, EditCharaNum) = preset;
    if (auto settings = SettingManager::Instance) at(settings->PlayerEyeC, EditCharaNum) = preset;
    LookData::SaveCostume(WholeLook);
}

void EditColours::ShowColorPanel(EditType type) {
    if (auto tab = editor().Tabs ? editor().Tabs->find("Color") : Ref<Object>()) tab->get<Toggle>()->set(true);
    // Comes after the tab was switched on, so that this type stands even if opening the tab chose
    // another.
    choose(type);
}

void EditColours::ColourPeople() {
    auto part = marked(ColorParts);
    // After a car or a filter no part is marked, and hair takes its place.
    choose(part == EditType::None ? EditType::Hair : part);
}

void EditColours::choose(EditType type) {
    EdittingType = type;
    if (ColorParts) mark(*ColorParts, type);
    if (ColorPanelEye) ColorPanelEye->setActive(type == EditType::Eye);
    if (ColorPanel) ColorPanel->setActive(type != EditType::Eye);
}

// ---- Patterns ----

/// After the last pattern comes the outfit's own again.
void EditColours::ClothUVOffsetSet(Ref<Object> body, bool applyOnly) {
    auto canvas = CanvasCharaEditManager::Instance;
    int  chara = canvas ? canvas->EditCharaNum : 0;
    if (!body && canvas) body = canvas->EditChara;
    if (auto town = TownPlayer::here()) {
        // The place in the town's list is the character's number and goes before the edited one,
        // because the body handed in may be somebody else's.
        auto known = std::ranges::find(town->ChangeCharacter, body);
        if (known != town->ChangeCharacter.end()) chara = static_cast<int>(known - town->ChangeCharacter.begin());
    }
    auto looks = body ? body->get<PersonLooks>() : Ref<PersonLooks>();
    if (!looks || chara > 1 || !Dyes::of(looks->wanted().outfit).patterned) return;
    PersonLook look = looks->wanted();
    int outfit = LookData::GetClothNum_FromClothName(chara, look.outfit);
    if (outfit < 0) return;
    // A reference into the saved table, so counting up or starting over below is already noted
    // there.
    int& pattern = at(at(LookData::MateUVOffsetNum, chara), outfit);
    if (!applyOnly) pattern++;
    // 0 is the outfit's own look and the patterns count from 1: with three of them, 3 is followed
    // by 4, which becomes 0. The cast turns a negative number into a huge one, so that also ends
    // at 0, as does a stored number that is too high.
    if (static_cast<size_t>(pattern) > patterns().size()) pattern = 0;
    look.colours = LookData::OutfitColors(chara, look.outfit);
    looks->wearNow(look);
    if (!applyOnly) LookData::SaveCostume(WholeLook);     // all patterns stand there
}

// ---- Cars ----

void EditColours::paintCar(Colour colour) {
    auto& driven = TownVehicles::now();
    for (const Ref<Component>& one : {Ref<Component>(driven.m_Vehicle), Ref<Component>(driven.m_Bike), Ref<Component>(driven.m_Heli)}) {
        if (!one) continue;
        auto paint = one->object()->get<MaterialChangeColorInfo>();
        // A vehicle gets the component with its first paint and keeps it for later ones.
        if (!paint) paint = one->object()->add<MaterialChangeColorInfo>();
        paint->Paint(0, colour);
    }
}

static void showPedals(bool on) {
    auto& buttons = TownButtons::now();
    for (auto& pedal : {buttons.TouchRig_ButtonGasPedal, buttons.TouchRig_ButtonBrakePedal})
        if (pedal) pedal->setActive(on);
}

void EditColours::ShowCar() {
    auto& canvas = editor();
    auto& vehicles = TownVehicles::now();
    canvas.object()->setActive(true);
    canvas.ChangePage(EditOpening::Main);
    ShowColorPanel(EditType::Car);
    // Hidden only now, because ShowColorPanel has to find its tab among Tabs and mark the parts
    // first.
    for (auto& other : {canvas.Tabs, ColorParts, canvas.inputField ? Ref<Object>(canvas.inputField->object()) : Ref<Object>()})
        if (other) other->setActive(false);
    TownCamera::now().SetDragThreshold_ScrollView();
    if (auto camera = vehicles.m_VehicleCameracontroller) {
        // LeaveCar takes the mode back from modeBU. It has to run before the next ShowCar, or
        // MouseOrbit itself would be remembered as the earlier mode.
        camera->modeBU = camera->mode;
        camera->mode = VehicleCameraMode::MouseOrbit;
    }
    showPedals(false);
    PaintsCar = true;
}

void EditColours::LeaveCar() {
    // Without a ShowCar before it this does nothing, so camera and pedals stay as they are.
    if (!std::exchange(PaintsCar, false)) return;
    if (auto camera = TownVehicles::now().m_VehicleCameracontroller) camera->mode = camera->modeBU;
    showPedals(true);
    choose(EditType::Hair);
}

// ---- What was chosen before ----

std::string EditColours::CharaSaveKeyPrefix(int chara) { return LookData::CharaKeyPrefix(chara); }

/// Early versions kept each list in a file of its own, some for two characters only. They count until there is a costume.
void EditColours::LoadMate() {
    auto player = TownPlayer::here();
    auto settings = SettingManager::Instance;
    if (!player || !settings) return;
    // Noted even if the old lists are then passed over, so it does not tell that any were read.
    LoadedMateCharaNum = player->m_CharaNum;
    std::string prefix = CharaSaveKeyPrefix(player->m_CharaNum);
    if (TaggedFile::Exists(prefix + "Costume.txt") || TaggedFile::Exists(CharaSaveKeyPrefix(WholeLook) + "Costume.txt")) return;
    auto read = [&](auto& choices, const char* word) {
        std::array<int, LookData::Charas> all{};
        // Starts from the present choices, so that entries a shorter file does not bring can stay.
        // Only the first Charas entries are exchanged; a longer list keeps its tail.
        std::copy_n(choices.begin(), all.size(), all.begin());
        if (TaggedFile::LoadIfThere(all, prefix + word)) std::copy_n(all.begin(), all.size(), choices.begin());
    };
    read(LookData::ClothNum, "ClothNum");
    read(LookData::HairNum, "HairNum");
    read(LookData::GlassesNum, "GlassesNum");
    read(LookData::HairAcceNum, "HairAcceNum");
    read(settings->PlayerHairAcceC, "AcceMateColor");
    read(settings->PlayerHairAcceC2, "AcceMateColor2");
    read(settings->PlayerGlassesC, "GlassesColor");
}

void EditColours::RefreshPanelsHoldHands() {
    auto who = editor().EditChara;
    // Either the person moves by somebody's hand, or something below them is the target of a hand;
    // one is enough.
    bool holds = who && (who->get<HoldHandsMobMove>() || who->inChildren<HoldHandsMoveTargetScript>());
    for (auto& panel : PanelsHoldHand)
        if (panel && panel->activeSelf() != holds) panel->setActive(holds);
}
