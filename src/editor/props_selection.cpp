/*
 * Keeps the chosen things as indices into PropslistObjs and brings parents, glow, physical rest,
 * toggles, colours and texts in line with them. A choice goes through SetSelectedProps, which in
 * multiple mode also hangs the thing under MultiParent and has MultiParentTrmSetPos place the
 * pivot. ResetMultiSelectProps takes the group apart before the mode changes. As indices are kept
 * and not references, a selection holds good only while the order of PropslistObjs stands.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "effects/effect_triggers.hpp"
#include "effects/particle_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "things/stands_still.hpp"
#include "things/thing_paint.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "ui/button_setting.hpp"
#include "ui/show_error.hpp"
#include "vehicles/float_ukiwa.hpp"

static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("MultiParent", &CanvasCharaEditManager::MultiParent);
    it.field("togglePhysics", &CanvasCharaEditManager::togglePhysics);
    it.field("toggleCollision", &CanvasCharaEditManager::toggleCollision);
    it.field("toggleTrigger", &CanvasCharaEditManager::toggleTrigger);
    it.field("toggleMultiSwitch", &CanvasCharaEditManager::toggleMultiSwitch);
    it.field("toggleTouchSelectSwitch", &CanvasCharaEditManager::toggleTouchSelectSwitch);
    it.field("toggleSelectEffect", &CanvasCharaEditManager::toggleSelectEffect);
    it.field("toggleSelectEffectLoop", &CanvasCharaEditManager::toggleSelectEffectLoop);
    it.field("AvoidCamera", &CanvasCharaEditManager::AvoidCamera);
    it.field("TogglePropsAllEdit", &CanvasCharaEditManager::TogglePropsAllEdit);
    it.field("ImageColor1", &CanvasCharaEditManager::ImageColor1);
    it.field("ImageColor2", &CanvasCharaEditManager::ImageColor2);
    it.field("PickedTexts", &CanvasCharaEditManager::PickedTexts);
    return true;
}();

// Controls stand in rows with their words, and a row that makes no sense is hidden whole.
static void showRow(const Ref<Toggle>& toggle, bool on) {
    if (toggle && toggle->object()->parent()) toggle->object()->parent()->setActive(on);
}
static void tell(const Ref<Toggle>& toggle, bool on) {
    if (toggle) toggle->setSilently(on);
}

// Letters take the glow through PlacedText and their renderers are left alone; anything else gets
// it as the border of its renderers, where a wholly transparent border means none.
static void outline(const Ref<Object>& prop, bool on) {
    constexpr Colour glow{1, 0, 1, 1};
    if (!prop) return;
    if (auto letters = prop->inChildren<PlacedText>(true)) return letters->setPicked(on ? std::optional(glow) : std::nullopt);
    for (auto& part : prop->allInChildren<Renderer>(true)) part->border = on ? glow : Colour{0, 0, 0, 0};
}

// Undoes what choosing did: the glow goes, and settle answers the stir in SetSelectedProps. The
// parent is not touched, so whoever takes a thing out of the group must move it himself.
static void letGo(const Ref<Object>& prop) {
    if (!prop) return;
    outline(prop, false);
    StandsStill::settle(*prop);
}

static bool isWornRing(const Object& prop) {
    auto ring = prop.get<FloatUkiwa>();
    return ring && ring->EquipmentItem;
}

// With several chosen this is the one chosen first, while the group turns about the last. The -1
// for nothing chosen fails the range test and gives none.
Ref<Object> PropsSelection::Current() const {
    auto& it = editor();
    if (SelectedPropsNum.empty() || SelectedPropsNum[0] < 0 || SelectedPropsNum[0] >= it.PropslistObjs.size()) return {};
    return it.PropslistObjs[SelectedPropsNum[0]];
}

// Skips -1, indices out of range and empty places, so the result can be shorter than
// SelectedPropsNum. It keeps the order of choosing, on which MultiParentTrmSetPos relies.
std::vector<Ref<Object>> PropsSelection::Selected() const {
    auto& it = editor();
    std::vector<Ref<Object>> chosen;
    for (int16_t index : SelectedPropsNum)
        if (index >= 0 && index < it.PropslistObjs.size() && it.PropslistObjs[index]) chosen.push_back(it.PropslistObjs[index]);
    return chosen;
}

// Choosing a chosen thing drops it, even with select false; select only decides whether a new one
// is taken in. In multiple mode, {4, 7} becomes {4} on index 7 and {4, 7, 9} on index 9; in single
// mode index 9 leaves {9}.
void PropsSelection::SetSelectedProps(int index, bool refreshList, bool select) {
    auto& it = editor();
    // The -1 that SearchPropsByInstanceID gives for an unknown id ends here and leaves the
    // selection as it was.
    if (index < 0 || index >= it.PropslistObjs.size()) return;
    auto prop = it.PropslistObjs[index];
    auto number = static_cast<int16_t>(index);
    if (int place = SelectedPropsNum.indexOf(number); place >= 0) {
        if (!isWornRing(*prop)) {
            if (it.PropsParent && prop->parent() == MultiParent) prop->setParent(it.PropsParent);
            SelectedPropsNum.removeAt(place);
        }
        letGo(prop);
        if (NowMultiSelect || refreshList) it.RefreshPropsList();
        return it.RefreshPropsDetailPanels();
    }
    if (!select) return;
    if (!it.PropsRebuilding && it.itemParentType != ItemParentType::Props) it.ChangeItemParent(ItemParentType::Props);         // and about that thing again
    if (NowMultiSelect) {
        if (isWornRing(*prop)) {
            ButtonSetting::PlayButtonSoundBu();
            if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindMessage("You cannot edit the equipped props"), 5);
            return;
        }
        // The -1 must go before a real index is added, or Current would read it first and find
        // nothing.
        if (!SelectedPropsNum.empty() && SelectedPropsNum[0] == -1) SelectedPropsNum.removeAt(0);
        SelectedPropsNum.add(number);
        if (MultiParent) prop->setParent(MultiParent);
        // Comes after both the adding and the new parent, since the pivot is taken from the last
        // chosen and the group from the children of MultiParent.
        MultiParentTrmSetPos();
    } else {
        // The old ones are let go while SelectedPropsNum still names them; after the assignment
        // nobody could find them.
        for (auto& other : Selected()) letGo(other);
        SelectedPropsNum = {number};
    }
    StandsStill::stir(*prop);
    // While PropsRebuilding is set the choice counts, but glow, particles and panels are left out
    // for each thing.
    if (it.PropsRebuilding) return;
    if (PropsSelectEffectShow) {
        outline(prop, true);
        if (!PropsSelectEffectLoop && !prop->get<DeleteHighlightEffect>()) prop->add<DeleteHighlightEffect>();
    }
    if (auto particles = ParticleManager::Instance) particles->MakeParticle(prop, ParticleKind::Sphere1, true, false);
    it.RefreshPropsDetailPanels();
    if (refreshList) it.RefreshPropsList();
    if (it.TogglePropsAllEdit) it.TogglePropsAllEdit->set(false);
}

void PropsSelection::ResetMultiSelectProps(bool reselectLast, bool multi) {
    auto& it = editor();
    // Read before the list is cleared. An empty selection stands for index 0, while a lone -1
    // stays -1 and selects nothing again.
    int last = SelectedPropsNum.empty() ? 0 : SelectedPropsNum[SelectedPropsNum.size() - 1];
    for (auto& prop : Selected()) letGo(prop);
    if (MultiParent && it.PropsParent)
        for (auto& grouped : MultiParent->allInChildren<ItemEquipPosemode>(true))
            if (grouped->object()->parent() == MultiParent) grouped->object()->setParent(it.PropsParent);
    NowMultiSelect = multi;
    // Without this SetSelectedProps would find last among the chosen and drop it. The mode is set
    // before as well, because that method branches on it.
    SelectedPropsNum.clear();
    if (reselectLast) SetSelectedProps(last, false, true);
    // If nothing was selected again, for instance because last was out of range, a single -1 keeps
    // the list from being empty.
    if (SelectedPropsNum.empty()) SelectedPropsNum.add(-1);
    MultiSelectPropsToggleONOFF(multi);
    tell(toggleMultiSwitch, multi);
}

void PropsSelection::MultiSelectPropsToggleONOFF(bool multi) {
    NowMultiSelect = multi;
    editor().RefreshPropsList();
}

/// The group turns and grows about the thing that was chosen last.
void PropsSelection::MultiParentTrmSetPos() {
    if (!MultiParent) return;
    auto group = MultiParent->children();
    // The group hangs free while its parent moves and goes back to scale one, so that neither
    // change carries the things along. With nothing chosen the pivot goes to the player's
    // character.
    for (auto& prop : group) prop->setParent({});
    auto chosen = Selected();
    auto town = TownPlayer::here();
    MultiParent->setLocalScale(Ones);
    if (!chosen.empty()) MultiParent->setPose(chosen.back()->position(), {});
    else if (town && town->m_Character) MultiParent->setPose(town->m_Character->position(), {});
    for (auto& prop : group) prop->setParent(MultiParent);
}

void PropsSelection::RefreshPanelColor(Ref<ItemEquipPosemode> item) try {
    auto& it = editor();
    if (it.PropsRebuilding || !ImageColor1) return;
    if (!item) item = it.GetItemEquip({});
    if (!item) return;
    auto record = item->object()->get<ColorChanged2Script>();
    // The recorded first colour counts only if Changed is set, a recorded second one even without
    // it. Otherwise the paint of the thing itself is asked, and without a second colour the second
    // image is switched off.
    bool changed = record && record->Changed;
    ImageColor1->colour = changed ? record->color : ThingPaint::firstOf(*item->object());
    if (!ImageColor2) return;
    auto second = record && record->hasColor2 ? std::optional(record->color2) : ThingPaint::secondOf(*item->object());
    ImageColor2->setEnabled(second.has_value());
    if (second) ImageColor2->colour = *second;
} catch (const std::exception& failure) {
    ShowError("", failure.what());
}

void PropsSelection::ResetPropsPhysicsToggle() {
    auto prop = editor().PropsAllEdit ? Ref<Object>() : Current();
    auto body = prop ? prop->get<Body>() : Ref<Body>();
    // A body with any part of its rotation frozen is treated like no body at all: both rows
    // vanish. The same happens under PropsAllEdit, where no single thing is meant.
    bool free = body && !(body->freeze() & Body::Rotation);
    showRow(togglePhysics, free);
    showRow(AvoidCamera, free);
    if (!free) return;
    tell(togglePhysics, !body->isKinematic());
    tell(AvoidCamera, prop->layer() != layerNamed("Props"));
}

void PropsSelection::RefreshColliderPanel(Ref<Body> body, bool useSelected) {
    auto prop = body ? Ref<Object>(body->object()) : useSelected ? Current() : Ref<Object>();
    bool solid = false, solidOn = false, trigger = false, triggerOn = false;
    // A row shows if there is one collider of its kind, and its toggle is on if one of them is
    // enabled. Two solid ones with one disabled and no trigger give a collision row that is on and
    // no trigger row.
    if (prop)
        for (auto& one : prop->allInChildren<Collider>()) {
            (one->isTrigger() ? trigger : solid) = true;
            (one->isTrigger() ? triggerOn : solidOn) |= one->enabled();
        }
    showRow(toggleCollision, solid);
    showRow(toggleTrigger, trigger);
    tell(toggleCollision, solidOn);
    tell(toggleTrigger, triggerOn);
}

/// Every page says what its buttons are about.
void PropsSelection::RefreshPicked() {
    auto& it = editor();
    auto item = it.GetItemEquip({});
    auto record = item ? item->object()->get<ItemSub>() : Ref<ItemSub>();
    std::string name = record ? Localize::FindKey(record->Name) : Localize::FindButton("Pick something first");
    // Three chosen things read as the name and " + 2". PropsAllEdit replaces the whole text
    // afterwards.
    if (auto chosen = Selected(); NowMultiSelect && chosen.size() > 1) name += " + " + std::to_string(chosen.size() - 1);
    if (it.PropsAllEdit) name = Localize::FindButton("Move them all");
    for (auto& text : PickedTexts)
        if (text) text->text = name;
}

// ---- Chosen in the town ----

void PropsSelection::AutoSelectProps() {
    auto& it = editor();
    auto  town = TownPlayer::here();
    if (!town) return;
    int   nearest = -1;
    float least = 0;
    for (int i = 0; i < it.PropslistObjs.size(); i++) {
        auto& prop = it.PropslistObjs[i];
        if (!prop) continue;
        float away = town->GetDistancePlayer(prop->position());
        // Big things are reached from further off: at a scale of 2 or -2 the distance must be
        // below 5. Of two equally near, the earlier in the list stays.
        if (away >= std::abs(prop->localScale().x) + 3 || (nearest >= 0 && away >= least)) continue;
        nearest = i;
        least = away;
    }
    if (nearest < 0) return;
    // Asked first, because SetSelectedProps would drop a thing that is already chosen.
    if (!SelectedPropsNum.holds(static_cast<int16_t>(nearest))) SetSelectedProps(nearest, false, true);
    it.RefreshPropsList();
    int last = it.PropslistObjs.size() - 1;
    // The place is a fraction of the way down: index 3 of 13 things gives 3 / 12 = 0.25. A single
    // thing gives 0 and avoids dividing by zero.
    if (it.iScroll) it.iScroll->ScrollTo(last > 0 ? static_cast<float>(nearest) / static_cast<float>(last) : 0);
}

int PropsSelection::SearchPropsByInstanceID(uint32_t id) const {
    auto& props = editor().PropslistObjs;
    for (int i = 0; i < props.size(); i++)
        if (props[i] && props[i]->id() == id) return i;
    return -1;
}

// Goes the way of every choice, so the same id given twice drops the thing again.
void PropsSelection::SelectPropsByInstanceID(uint32_t id) { SetSelectedProps(SearchPropsByInstanceID(id), true, true); }

Ref<Object> PropsSelection::GetPropsParent() const { return editor().PropsParent; }
