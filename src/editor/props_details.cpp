/*
 * Changes the details of one thing, such as physics, collision, head angle, bend and speed, and
 * shows only the panels that suit it. The switches take a thing or, when given an empty reference,
 * use the current one; heads, bends and speeds work on what `GetItemEquip` returns.
 * `RefreshPropsDetailPanels` fetches that item once and passes it to the panels that need it.
 * While things are being rebuilt, the refresh is skipped and the physics and collision switches do
 * not report changed ways.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "effects/anime_rotate.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/seat_triggers.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/world.hpp"
#include "things/flag_cloth.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "things/prop_shape.hpp"
#include "things/stands_still.hpp"
#include "town/town_player.hpp"
#include "ui/show_error.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <cmath>

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("RotateSpeedNum", &CanvasCharaEditManager::RotateSpeedNum);
    it.field("PanelAccessory", &CanvasCharaEditManager::PanelAccessory);
    it.field("PanelSpeed", &CanvasCharaEditManager::PanelSpeed);
    it.field("PanelDeformation", &CanvasCharaEditManager::PanelDeformation);
    it.field("PropsTextInputPanel", &CanvasCharaEditManager::PropsTextInputPanel);
    it.field("PropsWindPanel", &CanvasCharaEditManager::PropsWindPanel);
    it.field("ItemPropsObjTypeButton", &CanvasCharaEditManager::ItemPropsObjTypeButton);
    it.field("ItemPropsObjTypeNumText", &CanvasCharaEditManager::ItemPropsObjTypeNumText);
    it.field("PropsMaterialPanels", &CanvasCharaEditManager::PropsMaterialPanels);
    it.field("HeadAngleUIs", &CanvasCharaEditManager::HeadAngleUIs);
    return true;
}();

// A plain enum, so the names can be compared with `layer()` and passed to `setLayer` without a
// cast.
enum Layers { NoQuery = 2, Interface = 5, Props = 9, Seats = 21, HitCamera = 23 };

// ---- Switches ----

void PropsDetails::SetItemPropsPhysics(bool on, Ref<Object> prop) {
    auto& it = editor();
    if (!prop) prop = it.Current();
    auto body = prop ? prop->get<Body>() : Ref<Body>();
    // A body whose rotation is frozen keeps its state, whatever is asked.
    if (!body || body->freeze() & Body::Rotation) return;
    if (prop->get<VehicleController>()) return;        // cars are always ready to go
    // Stirred before the body is touched, so that it is no longer treated as standing still when
    // it starts to move.
    if (on) StandsStill::stir(*prop);
    body->setKinematic(!on);
    body->setEnabled(on);                              // what stands still is scenery, for eyes and feet
    // The state is also kept in the record: 1001 for on, 1000 for off.
    if (auto item = prop->get<ItemSub>()) item->Amount = on ? 1001 : 1000;
    if (!it.PropsRebuilding) it.WaysChange(*prop);
}

// Solid parts and zones are both colliders and differ only in `isTrigger`, so each switch names
// the sort it means and leaves the other alone. An empty `prop` does nothing.
template<class Change> static void eachCollider(const Ref<Object>& prop, bool triggers, Change change) {
    if (!prop) return;
    for (auto& one : prop->allInChildren<Collider>())
        if (one->isTrigger() == triggers) change(*one);
}

void PropsDetails::SetItemPropsCollision(bool on, Ref<Object> prop) {
    if (!prop) prop = editor().Current();
    eachCollider(prop, false, [&](Collider& solid) { solid.setEnabled(on); });
    if (prop && !editor().PropsRebuilding) editor().WaysChange(*prop);
}

void PropsDetails::SetItemPropsActionTriggerONOFF(bool on, Ref<Object> prop) {
    if (!prop) prop = editor().Current();
    eachCollider(prop, true, [&](Collider& zone) {
        zone.setEnabled(on);
        // The seat is switched along with its zone, as it is a component of its own.
        if (auto seat = zone.object()->get<SitTrigger>()) seat->setEnabled(on);
    });
    auto town = TownPlayer::here();
    if (on || !town) return;
    // Only a seat that was merely in reach is forgotten. Somebody already sitting is left in
    // place.
    if (town->m_Sit && !town->m_Sit->IsActive()) town->m_Sit->m_SitObject = nullptr;   // nobody sits down on what was switched off
}

void PropsDetails::SetItemPropsHitCamera(bool on, Ref<Object> prop) {
    if (!prop) prop = editor().Current();
    if (!prop || !prop->get<Body>()) return;
    prop->visit([&](const Object& part) {
        // Parts that are inactive or on one of these three layers keep their layer. The rest move
        // together, so the thing's own layer tells the state, which copying relies on.
        if (part.active() && part.layer() != NoQuery && part.layer() != Seats && part.layer() != Interface)
            const_cast<Object&>(part).setLayer(on ? HitCamera : Props);
        return true;
    });
}

void PropsDetails::SetItemCover(bool on) {
    auto item = editor().GetItemEquip({});
    auto record = item ? item->object()->get<ItemSub>() : Ref<ItemSub>();
    if (record && record->CoverObj && record->CoverObj->activeSelf() != on) record->CoverObj->setActive(on);
}

// ---- Heads that turn, poles that bend, wheels that spin ----

template<class T> static Ref<T> below(const Ref<ItemEquipPosemode>& item) { return item ? item->object()->inChildren<T>(true) : Ref<T>(); }

// Uses the axis as an index: axis 1 with 5 degrees gives (0, 5, 0). The order of `HeadAxis`
// therefore has to stay x, y, z.
static Vec3 around(HeadAxis axis, float degrees) {
    Vec3 angles;
    angles[static_cast<int>(axis)] = degrees;
    return angles;
}

void PropsDetails::ChangeItemHeadAngle(bool up) {
    auto item = editor().GetItemEquip({});
    auto head = below<RotateHeadScript>(item);
    if (!head) return;
    Vec3 step = around(head->mJiku, up ? 5.f : -5.f);
    // The swing gets the same step as the head, because it turns around an angle of its own and
    // would otherwise keep to the old one.
    if (auto swing = below<AnimeRotate>(item)) swing->AddDefaultRotate(step.x, step.y, step.z);
    head->object()->turn(step);
}

void PropsDetails::SetItemHeadAngle(float degrees) {
    auto item = editor().GetItemEquip({});
    auto head = below<RotateHeadScript>(item);
    if (!head) return;
    // Sets the angle outright, where `ChangeItemHeadAngle` adds to it. The two other axes become
    // zero.
    Vec3 angles = around(head->mJiku, degrees);
    if (auto swing = below<AnimeRotate>(item)) swing->SetDefaultRotate(angles.x, angles.y, angles.z);
    head->object()->setLocalAngles(angles);
}

Vec3 PropsDetails::GetItemHeadAngle() {
    auto head = below<RotateHeadScript>(editor().GetItemEquip({}));
    return head ? head->object()->localAngles() : Vec3{};
}

void PropsDetails::ChangeDeformationAmount(bool up) {
    auto item = editor().GetItemEquip({});
    auto record = item ? item->object()->get<ItemSub>() : Ref<ItemSub>();
    if (!record || !IsDeformableKind(static_cast<int>(record->objType))) return;
    auto shape = item->object()->get<PropShape>();
    // The shape is added at the first change, so things that were never bent carry none.
    if (!shape) shape = item->object()->add<PropShape>();
    shape->weight += up ? 1 : -1;
    editor().Repaint(*item->object());
}

bool PropsDetails::IsDeformableKind(int kind) { return kind == static_cast<int>(DeskObjType::UtilityPole); }

// To hundredths: 1.0499999 becomes 105 and then 1.05.
static float rounded(float value) { return static_cast<float>(std::nearbyint(static_cast<double>(value) * 100) / 100); }

void PropsDetails::ChangeRotateSpeedItem(bool up) {
    auto  item = editor().GetItemEquip({});
    float step = up ? .05f : -.05f;
    // With `reverse`, a negative speed is only the way back of a swing, so "faster" must go
    // further below zero: -1 becomes -1.05. Without it the sign is the player's own, and -1
    // becomes -.95.
    if (auto spin = below<AnimeRotate>(item)) spin->speed += spin->speed < 0 && spin->reverse ? -step : step;
    else if (auto moves = item ? item->object()->get<Animator>() : Ref<Animator>()) moves->Speed += step;
}

void PropsDetails::RefreshItemRotateSpeedNum() {
    auto  item = editor().GetItemEquip({});
    float shown;
    if (auto spin = below<AnimeRotate>(item)) {
        // The rounded value is stored as well, so that many steps of .05 do not add up to a drift.
        spin->speed = rounded(spin->speed);
        // The way back of a swing is shown without its minus, so the number does not flip while
        // the thing moves.
        shown = spin->speed < 0 && spin->reverse ? -spin->speed : spin->speed;
    } else if (auto moves = item ? item->object()->get<Animator>() : Ref<Animator>()) {
        shown = moves->Speed = rounded(moves->Speed);
    } else return;
    char text[32];
    std::snprintf(text, sizeof text, "%g", static_cast<double>(shown));
    if (RotateSpeedNum) RotateSpeedNum->text = text;
}

// ---- Only what the thing has is offered. Nothing here changes a thing ----

void PropsDetails::RefreshPropsDetailPanels() try {
    auto& it = editor();
    // Panels would otherwise be worked out from things that are only half restored.
    if (it.PropsRebuilding) return;
    auto item = it.GetItemEquip({});
    RefreshPanelTextInput();
    RefreshPanelWind();
    RefreshPanelMaterial();
    RefreshPanelAccessory(item);
    RefreshPanelSpeed(item);
    RefreshPanelDeformation(item);
    it.ResetPropsPhysicsToggle();
    it.RefreshColliderPanel({}, true);
    it.RefreshPanelColor(item);
    // A step of 0 goes through the type without choosing another.
    it.ChangeItemPropsObjType(0, -1);
    it.RefreshPicked();
} catch (const std::exception& failure) {
    // A failure in one panel is shown to the player and skips the panels after it, but does not
    // leave this function.
    ShowError("", failure.what());
}

void PropsDetails::RefreshPanelTextInput() {
    auto& it = editor();
    auto  prop = it.itemParentType == ItemParentType::Props ? it.Current() : Ref<Object>();
    auto  text = prop ? prop->inChildren<PlacedText>(true) : Ref<PlacedText>();
    show(PropsTextInputPanel, bool(text));
    // Fills the field from the thing; `writeText` is the way back.
    if (auto field = text && PropsTextInputPanel ? PropsTextInputPanel->inChildren<TextField>(true) : Ref<TextField>()) field->text = text->text();
}

void PropsDetails::RefreshPanelWind() {
    auto& it = editor();
    auto  prop = it.itemParentType == ItemParentType::Props ? it.Current() : Ref<Object>();
    bool  on = prop && prop->inChildren<FlagCloth>(true);
    show(PropsWindPanel, on);
    if (PropsWindPanel) show(PropsWindPanel->parent()->find("Wind direction"), on);
}

void PropsDetails::RefreshPanelMaterial() {
    auto& it = editor();
    auto  prop = it.itemParentType == ItemParentType::Props ? it.Current() : Ref<Object>();
    bool  on = prop && it.TakesMaterial(*prop);
    for (auto& panel : PropsMaterialPanels) show(panel, on);
}

static Ref<ItemSub> recordOf(const Ref<ItemEquipPosemode>& item) { return item ? item->object()->get<ItemSub>() : Ref<ItemSub>(); }

void PropsDetails::RefreshPanelAccessory(Ref<ItemEquipPosemode> item) {
    auto record = recordOf(item ? item : editor().GetItemEquip({}));
    show(PanelAccessory, record && record->CoverObj);
    auto wrapper = PanelAccessory ? PanelAccessory->inChildren<Toggle>(true) : Ref<Toggle>();
    // Set silently, because showing the state must not switch the cover.
    if (wrapper && record && record->CoverObj) wrapper->setSilently(record->CoverObj->activeSelf());
    bool beam = record && record->objType == DeskObjType::BeamLight;
    show(ItemPropsObjTypeButton, beam);
    // Both kinds of light have a head to turn, but only the beam has types to choose from.
    for (auto& control : HeadAngleUIs) show(control, beam || (record && record->objType == DeskObjType::SpotLight));
}

void PropsDetails::RefreshPanelSpeed(Ref<ItemEquipPosemode> item) {
    if (!item) item = editor().GetItemEquip({});
    // Vehicles have an animator too, but their speed is not set here.
    bool on = below<AnimeRotate>(item) || (item && item->object()->get<Animator>() && !item->object()->get<VehicleController>());
    show(PanelSpeed, on);
    if (on) RefreshItemRotateSpeedNum();
}

void PropsDetails::RefreshPanelDeformation(Ref<ItemEquipPosemode> item) {
    auto record = recordOf(item ? item : editor().GetItemEquip({}));
    show(PanelDeformation, record && IsDeformableKind(static_cast<int>(record->objType)));
}
