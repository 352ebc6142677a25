/*
 * Turns the placed things into a layout that can be saved, and a layout back into things. Describe
 * records one thing, Everything collects them, and the result goes to a numbered slot or to the
 * file beside the saved game. On the way back, Place runs as a routine over several frames and
 * calls Build for each record, while the canvas flags isLoading and PropsRebuilding mark the work
 * as going on. Bodies that could fall are held in the shared crowd until the last thing stands.
 * Multi-selection and the parent's own shift have to be undone before places are read or set, as
 * places are relative to the parent.
 */
#include "editor/layout_file.hpp"

#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/infinite_scroll.hpp"
#include "editor/made_item.hpp"
#include "editor/worn_item.hpp"
#include "effects/anime_rotate.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/files.hpp"
#include "platform/heap.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "things/color_changed_script.hpp"
#include "things/flag_cloth.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "things/prop_shape.hpp"
#include "things/stands_still.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_sky.hpp"
#include "ui/button_setting.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/household.hpp"

// The value has no use of its own; initialising it runs the lambda, which registers the fields.
static const bool fields = [] {
    Fields<CanvasCharaEditManager> it(typeOf<CanvasCharaEditManager>());
    it.field("PropsTitles", &CanvasCharaEditManager::PropsTitles);
    it.field("SaveSlotNum", &CanvasCharaEditManager::SaveSlotNum);
    it.field("SaveSlotText", &CanvasCharaEditManager::SaveSlotText);
    it.field("NowPropsTitleText", &CanvasCharaEditManager::NowPropsTitleText);
    it.field("NowDLPropsTitleText", &CanvasCharaEditManager::NowDLPropsTitleText);
    it.field("NowDLPropsAuthorText", &CanvasCharaEditManager::NowDLPropsAuthorText);
    return true;
}();

static void say(const std::string& title) {
    if (auto dialog = CanvasSerihuLongManager::Instance) dialog->Show(title, "", false, false);
}

static void write(const Ref<Text>& label, const std::string& text) {
    if (label) label->text = text;
}

std::string PropsLayouts::GetItemPropsSaveFileName() const { return Layout::key(SaveSlotNum); }

// ---- Saving ----

static bool stopsCamera(const Object& prop) { return prop.layer() != layerNamed("Props"); }

// The prop must have an ItemSub, as the record is read unchecked. Later steps overwrite earlier
// ones on purpose: a text's colour replaces the paint's, and a wearer's place replaces the thing's
// own.
PlacedThing PropsLayouts::Describe(const Object& prop) const {
    PlacedThing thing;
    auto record = prop.get<ItemSub>();
    auto body = prop.get<Body>();
    thing.place = {prop.localPosition(), prop.localRotation(), prop.localScale(), prop.tag()};
    thing.item = record->value;
    thing.type = record->type;
    thing.name = record->Name;
    thing.beam = record->Recovery;
    // A thing without a cover counts as covered; Build looks at this value just where there is a
    // cover.
    thing.covered = !record->CoverObj || record->CoverObj->activeSelf();
    thing.hasBody = body.alive();
    auto ride = prop.get<VehicleBaseController>();
    thing.loose = body && !body->isKinematic() && !(ride && ride->RidingCharacter);            // it comes back parked
    thing.stopsCamera = body && stopsCamera(prop);
    thing.inHeap = body && isInHeap(*body);
    if (auto paint = prop.get<ColorChanged2Script>()) {
        if (paint->Changed) thing.color = paint->color;
        if (paint->hasColor2) thing.color2 = paint->color2;
        if (paint->MateChanged) thing.material = paint->mateType;
        thing.tiling = paint->Tiling;
        thing.offset = paint->Offset;
    }
    if (auto text = prop.inChildren<PlacedText>(true)) {
        thing.text = text->text();
        thing.outlined = text->outlined();
        thing.color = text->colour();
    }
    // Solid colliders and trigger zones are judged apart, and one that is enabled is enough for
    // its sort. With none of a sort the answer is true, so that Build does not switch off what was
    // not there. Two solid ones with one enabled give solid; a single disabled trigger gives not
    // usable.
    bool solid = false, solidOn = false, zones = false, zonesOn = false;
    for (auto& one : prop.allInChildren<Collider>()) {
        (one->isTrigger() ? zones : solid) = true;
        (one->isTrigger() ? zonesOn : solidOn) |= one->enabled();
    }
    thing.solid = !solid || solidOn;
    thing.usable = !zones || zonesOn;
    if (auto head = prop.inChildren<RotateHeadScript>(true)) thing.headAngle = head->GetRotate();
    if (auto shape = prop.get<PropShape>()) thing.shapes[0] = shape->weight;
    thing.waves = bool(prop.inChildren<FlagCloth>(true));
    if (auto curtain = prop.get<CurtainOpen>()) thing.curtainShut = !curtain->Open;
    if (auto spin = prop.inChildren<AnimeRotate>(true)) thing.spin = spin->speed;
    if (auto moves = prop.get<Animator>()) thing.speed = moves->Speed;
    auto marker = prop.get<ItemEquipPosemode>();
    // A worn thing's local pose is relative to the wearer's body and would mean nothing under the
    // props' parent. It is saved with the wearer's position and heading and its original size, as
    // a loose thing.
    if (auto wearer = prop.parent() ? prop.parent()->inParents<CharacterStatus>() : Ref<CharacterStatus>(); wearer && marker) {
        constexpr float knee = .4f;                    // it falls to their feet
        auto& who = *wearer->object();
        thing.place = {who.position() + Up * knee, Quat::angles(0, who.angles().y, 0), marker->OriginalSize, prop.tag()};
        thing.loose = thing.solid = thing.usable = true;
    }
    return thing;
}

Layout PropsLayouts::Everything() const {
    Layout layout;
    // Inactive and without a parent means put away, so it is not part of the layout. An inactive
    // thing that still has a parent is saved.
    auto inBag = [](const Object& prop) { return !prop.activeSelf() && !prop.parent(); };
    for (auto& prop : editor().PropslistObjs)
        if (prop && !inBag(*prop)) layout.things.push_back(Describe(*prop));
    for (auto& prop : editor().PropslistObjs)          // after the tables that they stand on
        for (auto& dish : prop ? prop->allInChildren<ItemEquipTable>(true) : std::vector<Ref<ItemEquipTable>>()) {
            // Describe gave the dish's pose relative to its seat, which the file does not name. It
            // is replaced by one relative to the props' parent, which LayTable turns back. With an
            // unturned, unscaled parent at (10, 0, 0), a dish at (12, 1, 0) is saved as (2, 1, 0).
            auto& on = *prop->parent();
            auto  thing = Describe(*dish->object());
            thing.place.position = on.toLocal(dish->object()->position());
            thing.place.rotation = on.rotation().inverse() * dish->object()->rotation();
            thing.place.scale = dish->object()->scale();
            layout.things.push_back(std::move(thing));
        }
    if (SaveSlotNum < PropsTitles.size()) layout.title = PropsTitles[SaveSlotNum];
    if (auto town = TownSky::here(); town && town->m_light) layout.sunAngles = town->m_light->object()->angles();
    return layout;
}

void PropsLayouts::ItemPropsSaveLoad(bool save, bool resetAll) {
    auto& it = editor();
    // While things are still coming back, a save would catch half a layout.
    if (isLoading) return;
    if (it.TogglePropsAllEdit) it.TogglePropsAllEdit->set(false);
    it.PropsParentTrmReset();                          // else they would come back in other sizes and places
    if (it.NowMultiSelect) it.ResetMultiSelectProps(true, false);
    if (!save) {
        if (!Layout::isThere(SaveSlotNum)) return;     // what stands there stays
        // The file is read to its end before Rebuild removes anything, so a broken one throws
        // while the present things still stand.
        try {
            Layout layout = Layout::read(GetItemPropsSaveFileName());
            if (SaveSlotNum < PropsTitles.size()) PropsTitles[SaveSlotNum] = layout.title;
            ShowTitle();
            Rebuild(std::move(layout), resetAll, false, true);
        } catch (const std::exception& failure) {
            logWarning(failure.what());
            say(Localize::FindMessage("データが異常です。"));
            ButtonSetting::PlayButtonSoundBu();
        }
        return;
    }
    // Saving nothing is refused, which keeps an earlier layout in this slot from being replaced by
    // an empty one.
    if (it.PropslistObjs.empty()) {
        say(Localize::FindMessage("小道具が置かれていません。"));
        return ButtonSetting::PlayButtonSoundBu();
    }
    try {
        Everything().save(GetItemPropsSaveFileName());
        if (auto town = TownMessages::here()) town->AddSystemMessage(Localize::FindKey("セーブ完了"), 3);
        ShowTitle();
    } catch (const std::exception& failure) {
        SettingManager::ShowSaveFailure("The layout", failure.what());
        ButtonSetting::PlayButtonSoundBu();
    }
}

// Option 1 replaces what stands, 2 adds to it, and other answers load nothing. A waiting layout is
// dropped whatever the answer, so the next question is about the slot again.
void PropsLayouts::AnswerLoad(int option) {
    auto& it = editor();
    if (it.Waiting) {                                  // it was about somebody else's
        if (option == 1 || option == 2) it.PutUp(option == 1);
        it.Waiting.reset();
    } else if (option == 1 || option == 2) ItemPropsSaveLoad(false, option == 1);
}

// ---- With the game ----

static std::string fileOfGame() { return Layout::Stem + SettingManager::Instance->SlotStr(); }
static std::string unread;                             // what stood there could not be read, but perhaps another time

// True when nothing needs keeping, or once a copy is made. The name is cleared only after the copy
// succeeds, so a failed one is tried again at the next save.
static bool keepsUnread() {
    if (unread != fileOfGame()) return true;
    try {
        files::keepCopy(unread);
        unread.clear();
        return true;
    } catch (const std::exception& failure) {
        logWarning(failure.what());
        return false;
    }
}

void PropsLayouts::SaveWithGame() {
    // Comes before Everything, which reads local places and would otherwise record the parent's
    // shift in them.
    LetGo();
    Layout built = Everything();
    built.sunAngles.reset();                           // the next morning has its own
    built.title.clear();
    // With nothing built, the next step would delete the file. If that file could not be read and
    // copying it failed too, it is left as it is.
    if (!keepsUnread() && built.things.empty()) return;
    if (built.things.empty()) TaggedFile::Delete(fileOfGame());
    else built.save(fileOfGame());
}

void PropsLayouts::LoadWithGame(Component& awake) {
    unread.clear();
    if (!TaggedFile::Exists(fileOfGame())) return;
    try {
        // Reading happens while the argument is made, so a faulty file lands in the catch below
        // before a routine starts. Time keeps running here, unlike when Rebuild starts the same
        // routine.
        awake.start(Place(Layout::read(fileOfGame()), false, false));
    } catch (const std::exception& failure) {
        unread = fileOfGame();
        SettingManager::ShowLoadFailure("What was built", failure.what());
    }
}

// ---- Coming back ----

void PropsLayouts::LetGo() {
    auto& it = editor();
    it.ResetMultiSelectProps(false, false);
    if (it.TogglePropsAllEdit) it.TogglePropsAllEdit->set(false);
    it.PropsParentTrmReset();
}

void PropsLayouts::Rebuild(Layout layout, bool replace, bool downloaded, bool editable) {
    auto& it = editor();
    // A second run would mix its things into the crowd of the first and clear the flags too early.
    if (isLoading || PropsRebuilding) return;
    LetGo();
    if (replace) it.DestroyItemProps(true, downloaded);
    // Has to be set before Place starts: Build and LayTable choose by it how a thing is made and
    // which parent it belongs to.
    NowCanEdit = editable;
    if (layout.sunAngles)
        if (auto town = TownSky::here(); town && town->m_light) town->m_light->object()->setAngles(*layout.sunAngles);
    it.start(Place(std::move(layout), downloaded, true));
}

/// What comes back: nothing falls before all that it stands on is there. Whatever strangers share, the town goes on.
struct Crowd {
    struct Solid {
        Bounds      box;
        Ref<Object> prop;
        // It is enough that one middle lies in the other box, so a small thing inside a large one
        // counts for both. A thing also counts itself.
        bool sitsIn(const Solid& other) const { return other.box.holds(box.middle()) || box.holds(other.box.middle()); }
    };
    bool                   strangers = false;
    // Bodies that Build made kinematic. Those saved as fixed are not in here, so release does not
    // set them moving.
    std::vector<Ref<Body>> held;
    std::vector<Solid>     solid;                      // of strangers' things

    /// What covers half the town lets people through, and what is as large as a house does not roll.
    void thin(Object& prop, bool& isSolid, bool& rolls) {
        // By the longest side of the solid colliders together: 5 changes nothing, 20 stays solid
        // but no longer rolls, and 200 is neither solid nor rolling. One's own layouts are not
        // touched.
        constexpr float largestSolid = 150, largestRolling = 12;
        if (!strangers) return;
        Solid own{{}, Ref<Object>(&prop)};
        for (auto& one : prop.allInChildren<Collider>())
            if (!one->isTrigger()) own.box.add(one->bounds());
        Vec3  size = own.box.size();
        float longest = std::max({size.x, size.y, size.z});
        isSolid = isSolid && longest <= largestSolid;
        rolls = rolls && isSolid && longest <= largestRolling;
        if (isSolid && !own.box.empty()) solid.push_back(own);
    }
    void release() {
        constexpr int most = 6;                        // itself, and a house, a room, a carpet, a table …
        // Seven boxes around one middle each count seven and join the heap; six do not. This runs
        // before the held bodies are let go, so crowded ones are in the heap before they can push
        // each other.
        for (auto& one : solid)
            if (auto body = one.prop ? one.prop->get<Body>() : nullptr; body && std::ranges::count_if(solid, [&](auto& other) { return one.sitsIn(other); }) > most)
                joinHeap(*body);
        for (auto& body : held)
            if (body) body->setKinematic(false);
    }
};
// One for the whole program, shared by Place, Build and the end of Rebuilding. Place sets it up
// anew before the first thing.
static Crowd crowd;

/// Stands for as long as things come back, also when the canvas closes meanwhile.
struct Rebuilding {
    Ref<CanvasCharaEditManager> canvas;

    explicit Rebuilding(CanvasCharaEditManager& canvas) : canvas(&canvas) { canvas.isLoading = canvas.PropsRebuilding = true; }
    // A copy would clear the flags and let the bodies go when it ended, in the middle of the work.
    Rebuilding(const Rebuilding&) = delete;
    // Runs at the reset in Place, or when the routine is destroyed half way, so the flags do not
    // stay set. If the canvas is gone, there is nothing to clear, and the crowd waits for the next
    // Place to replace it.
    ~Rebuilding() {
        if (!canvas) return;
        canvas->isLoading = canvas->PropsRebuilding = false;
        crowd.release();
        crowd = {};
    }
};

/// Ways round three hundred such things would keep all cores busy for minutes.
static bool isVast(const Object& prop) {
    constexpr float largest = 60;
    return std::ranges::any_of(prop.allInChildren<Collider>(), [](auto& one) {
        // Height does not count: a tower 200 high and 20 wide is not vast, a floor 61 long is.
        Vec3 size = one->bounds().size();
        return !one->isTrigger() && std::max(size.x, size.z) > largest;
    });
}

Routine PropsLayouts::Place(Layout layout, bool downloaded, bool timeStands) {
    auto& it = editor();
    // Optional, so that it can be ended before the closing steps rather than with the routine.
    std::optional<Rebuilding> rebuilding(it);
    auto  town = TownMessages::here();
    // Entries from first on are the new ones. The count of losses begins with the records that
    // were already skipped in the layout.
    int   first = it.PropslistObjs.size(), atOnce = 3, left = layout.skipped;
    float scale = Time::scale();
    if (timeStands) Time::setScale(0);
    crowd = {downloaded, {}, {}};
    for (size_t i = 0; i < layout.things.size(); i++) {
        try {
            Build(layout.things[i]);
        } catch (const std::exception& failure) {      // one thing less, not all the rest
            logWarning("a placed thing does not come back: " + std::string(failure.what()));
            left++;
        }
        // Pauses after each third thing: with seven, after i = 2 and i = 5, and the last one runs
        // on into the closing steps.
        if (i % static_cast<size_t>(atOnce) != static_cast<size_t>(atOnce) - 1) continue;
        if (town && timeStands) town->AddSystemMessage(Localize::FindMessage("Loading...") + std::to_string(i) + " / " + std::to_string(layout.things.size()), .1f);
        co_await nextFrame();
    }
    // Lets the held bodies go before time runs again, when the last thing is in place.
    rebuilding.reset();
    if (timeStands) Time::setScale(scale);
    it.SelectedPropsNum = {-1};
    for (int i = first; i < it.PropslistObjs.size(); i++)
        if (auto prop = it.PropslistObjs[i]; prop && !(downloaded && isVast(*prop))) it.WaysChange(*prop);
    if (downloaded) NowDLPropsCnt = static_cast<int>(layout.things.size());
    // Comes after the steps above, since LayTable and WaysChange find the new things through this
    // list. It shrinks from the end: with first at 10 and four new, entries 13 to 10 go and the
    // older ones stay.
    if (!NowCanEdit)                                   // to be looked at, not to be changed
        while (it.PropslistObjs.size() > first) it.PropslistObjs.removeAt(it.PropslistObjs.size() - 1);
    it.RefreshPropsList();
    if (it.iScroll) it.iScroll->ScrollTo(0);
    if (town && !NowCanEdit) town->AddSystemMessage(Localize::FindMessage("This shared props is non - editable."), 5);
    else if (town && left > 0) town->AddSystemMessage(Localize::FindMessage("Some props could not be loaded:") + " " + std::to_string(left), 5);
    else if (town && timeStands) town->AddSystemMessage("", 0);
    it.RefreshPropsDetailPanels();
    if (downloaded && NowCanEdit && first < it.PropslistObjs.size()) it.Visited = it.PropslistObjs[first];
    if (downloaded) it.SharePropsShowPosition(true);
}

void PropsLayouts::LayTable(const PlacedThing& dish) {
    auto&          it = editor();
    auto           who = it.EditChara ? it.EditChara : TownPlayer::now().m_Character;
    auto           on = NowCanEdit ? it.PropsParent : it.SharePropsParent;
    Vec3           at = on->toWorld(dish.place.position);
    Ref<SitObject> seat;
    auto           far = [&](const Ref<SitObject>& one) { return distance(one->object()->position(), at); };
    // Takes the nearest seat that has no dish yet, even an inactive one. A taken seat .2 away
    // loses to a free one 1 away. The tables have to be built already, which the order in
    // Everything sees to.
    for (auto& prop : it.PropslistObjs)
        for (auto& one : prop ? prop->allInChildren<SitObject>() : std::vector<Ref<SitObject>>())
            if (!one->object()->inChildren<ItemEquipTable>(true) && (!seat || far(one) < far(seat))) seat = one;
    auto laid = seat ? WornItem::make(*MadeItem::of(dish.item), who, ItemParentType::Table, *seat->object()) : nullptr;
    if (!laid) throw std::runtime_error("there is no table for item " + std::to_string(dish.item));
    // The seat decides what the dish belongs to; the pose is still the saved one, brought back
    // from the parent's space.
    laid->setPose(at, on->rotation() * dish.place.rotation);
}

void PropsLayouts::Build(const PlacedThing& thing) {
    auto& it = editor();
    if (MadeItem::of(thing.item)->isDish()) return LayTable(thing);
    auto  prop = it.MakeProp(thing.item, !NowCanEdit);
    if (!prop) throw std::runtime_error("there is no room for item " + std::to_string(thing.item));
    prop->setLocalPose(thing.place.position, thing.place.rotation);
    prop->setLocalScale(thing.place.scale);
    auto record = prop->get<ItemSub>();
    record->Recovery = thing.beam;
    if (auto text = prop->inChildren<PlacedText>(true)) {
        // An empty text in the record keeps the one that the new prop came with.
        text->setText(thing.text.empty() ? text->text() : thing.text);
        text->setOutlined(thing.outlined);
        if (thing.color) text->setColour(*thing.color);
    } else {
        // Each flag follows whether the record has a value, the reverse of Describe. Without a
        // colour, Changed is false and the default stored beside it does not count as a choice.
        auto paint = prop->get<ColorChanged2Script>();
        paint->Changed = thing.color.has_value();
        paint->color = thing.color.value_or(Colour{});
        paint->hasColor2 = thing.color2.has_value();
        paint->color2 = thing.color2.value_or(Colour{});
        paint->MateChanged = thing.material.has_value();
        paint->mateType = thing.material.value_or(PropsMateType::None);
        paint->Tiling = thing.tiling;
        paint->Offset = thing.offset;
        if (auto bent = thing.shapes.find(0); bent != thing.shapes.end() && it.IsDeformableKind(static_cast<int>(record->objType)))
            prop->add<PropShape>()->weight = bent->second;
        it.Repaint(*prop);
    }
    // One angle is saved, and mJiku says which axis it turns: with mJiku 1 and 30 degrees, the
    // angles are (0, 30, 0). The swing gets the same angles as its default.
    if (auto head = prop->inChildren<RotateHeadScript>(true); head && thing.headAngle) {
        Vec3 angles;
        angles[static_cast<int>(head->mJiku)] = *thing.headAngle;
        head->object()->setLocalAngles(angles);
        if (auto swing = prop->inChildren<AnimeRotate>(true)) swing->SetDefaultRotate(angles.x, angles.y, angles.z);
    }
    if (auto spin = prop->inChildren<AnimeRotate>(true); spin && thing.spin) spin->speed = *thing.spin;
    if (auto moves = prop->get<Animator>(); moves && thing.speed) moves->Speed = *thing.speed;
    if (auto curtain = prop->get<CurtainOpen>(); curtain && thing.curtainShut) curtain->CloseInstant();
    it.ChangeItemPropsObjType(0, it.PropslistObjs.indexOf(prop));
    if (record->CoverObj) record->CoverObj->setActive(thing.covered);
    // Copies, because thin may lower both for strangers' things. It measures collider bounds, so
    // the scale has to be set before it is called.
    bool solid = thing.solid, rolls = thing.loose;
    crowd.thin(*prop, solid, rolls);
    if (thing.hasBody) {
        it.SetItemPropsPhysics(rolls, prop);
        if (thing.stopsCamera != stopsCamera(*prop)) it.SetItemPropsHitCamera(thing.stopsCamera, prop);        // a car stays one
    }
    if (auto body = prop->get<Body>(); body && thing.inHeap) joinHeap(*body);
    // Collision and zones are just switched off here; a record that has them on leaves the new
    // prop as it was made.
    if (!solid) it.SetItemPropsCollision(false, prop);
    if (!thing.usable) it.SetItemPropsActionTriggerONOFF(false, prop);
    // Looks at the body as the steps above left it. One that is still free is held, as a table or
    // floor under it may come in a later frame.
    if (auto body = prop->get<Body>(); body && !body->isKinematic()) {
        body->setKinematic(true);
        crowd.held.push_back(body);
    }
    StandsStill::settle(*prop);
}

void PropsLayouts::ClearPropsSelectionList() {
    editor().SelectedPropsNum = {-1};
    editor().PropslistObjs.clear();
}

// ---- Slots ----

bool PropsLayouts::CheckHasPropsSaveData(bool showTitle, bool count) {
    // Becomes true after the file has been read, not merely found. A slot with a broken file
    // therefore shows "---" like an empty one, and NowPropsCnt keeps its former value.
    bool there = false;
    if (Layout::isThere(SaveSlotNum)) try {
            Layout layout = Layout::read(GetItemPropsSaveFileName());
            there = true;
            if (count) NowPropsCnt = static_cast<int>(layout.things.size());
            if (showTitle && SaveSlotNum < PropsTitles.size())
                PropsTitles[SaveSlotNum] = layout.title.empty() ? Localize::FindButton("No title") : layout.title;
        } catch (const std::exception& failure) {
            logWarning(failure.what());
        }
    if (showTitle) write(NowPropsTitleText, there && SaveSlotNum < PropsTitles.size() ? PropsTitles[SaveSlotNum] : "---");
    return there;
}

void PropsLayouts::ShowTitle() { CheckHasPropsSaveData(true, false); }

// Writes the layout again under the second key, without the sun's angles. The first file is not
// removed here, and a failure to read or save goes to the caller.
void PropsLayouts::Rename(const std::string& fromKey, const std::string& toKey) {
    Layout layout = Layout::read(fromKey);
    layout.sunAngles = {};
    layout.save(toKey);
}

void PropsLayouts::ItemPropsSaveSlotChange(bool up, bool step) {
    // Going down adds Slots - 1 instead of taking 1 away, so the number does not fall below zero.
    // With ten slots, 0 goes down to (0 + 9) % 10 = 9, and 9 goes up to 0. Without step, just the
    // labels are brought up to date.
    if (step) SaveSlotNum = (SaveSlotNum + (up ? 1 : Layout::Slots - 1)) % Layout::Slots;
    // Makes room for each slot's title before the check below, which stores a title only within
    // the list's size.
    if (PropsTitles.size() < Layout::Slots) PropsTitles.resize(Layout::Slots);
    write(SaveSlotText, std::to_string(SaveSlotNum));
    CheckHasPropsSaveData(true, false);
}
