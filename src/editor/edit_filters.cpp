/*
 * Puts a chosen filter on the town camera, recolours trees, mountains and ground, and drops petals
 * around the camera or the player. Two tables say which filters exist and which values each has;
 * the values in force live in the camera's own filter list, found there by name. A change to that
 * list or its values is followed by layFog, which carries the fog filter over into Surroundings,
 * and a new choice or step then redraws the panels through showFilterValues. Scenery colours go
 * into the shared TownWear, for the parts whose toggle is on. The petals are one object, replaced
 * whenever another kind is chosen.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/read_out.hpp"
#include "effects/effect_triggers.hpp"
#include "platform/content/records.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_camera.hpp"
#include "ui/calls.hpp"

#include <optional>
#include <set>

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("CameraFilterSettingPanels", &M::CameraFilterSettingPanels);
    it.field("FilterList", &M::FilterList);
    it.field("FilterColor", &M::FilterColor);
    it.field("peluneObjNumText", &M::peluneObjNumText);
    it.field("peluneCameraTargetText", &M::peluneCameraTargetText);
    it.field("TreeColorText", &M::TreeColorText);
    it.field("TreeColorToggles", &M::TreeColorToggles);
    it.handler("ChangeCameraFilter", &M::ChangeCameraFilter);
    return true;
}();
// The cast picks the overload that takes a step, since ChangeCameraFilterPara also takes a Colour.
static const Calls<CanvasCharaEditManager> buttons{
    {"ChangeCameraFilterPara", static_cast<void (EditFilters::*)(int)>(&CanvasCharaEditManager::ChangeCameraFilterPara)},
    {"TreesChangePresetColor", &CanvasCharaEditManager::TreesChangePresetColor},
    {"TreesResetColor", &CanvasCharaEditManager::TreesResetColor},
    {"PeluneChange", &CanvasCharaEditManager::PeluneChange},
    {"CameraPeluneChange", &CanvasCharaEditManager::CameraPeluneChange},
};

// ---- Filters ----

/// A number that a filter lets one change, or that it begins with.
struct FilterValue {
    // The name is the key in the camera filter's values, the text is the key of the label on the
    // panel.
    std::string          name, text;
    float                start, step;                  // no step: it stays
    bool                 chosen;                       // set anew whenever the filter is chosen
    std::optional<float> above, below;                 // it is lowered only while above, and raised only while below
};

// The numbers are read once, on the first call that gets here. Zero and below do not exist
// whatever the table holds, which is what lets 0 stand for no filter.
static bool exists(int filter) {
    static const auto numbers = [] {
        std::set<int> all;
        Table::read(CONTENT_FOLDER "/interface/pose/filters.tsv")->each(1, [&](auto& row) { all.insert(toInt(row[0])); });
        return all;
    }();
    return filter > 0 && numbers.contains(filter);
}

// Rows keep the order of the table within a filter, and that order decides which panel and which
// pair of buttons a value gets. A row for a filter that exists does not know throws, so
// filters.tsv must gain a number before this table uses it.
static std::map<int, std::vector<FilterValue>> readValues() {
    std::map<int, std::vector<FilterValue>> all;
    // An empty cell means no limit on that side, which differs from a limit of 0.
    auto limit = [](const std::string& text) { return text.empty() ? std::optional<float>() : toFloat(text); };
    Table::plain(CONTENT_FOLDER "/interface/pose/filter-values.tsv").each(2, [&](auto& row) {
        if (!exists(toInt(row[0]))) throw std::invalid_argument("there is no such filter");
        all[toInt(row[0])].push_back({row[1], row[7], toFloat(row[2]), row[4].empty() ? 0 : toFloat(row[4]), !oneOf(row[3], {"true"}).empty(), limit(row[5]), limit(row[6])});
    });
    return all;
}

// A filter without rows gets a shared empty list. The table is not changed after it is read, so
// references and pointers to its values may be kept.
static const std::vector<FilterValue>& valuesOf(int filter) {
    static const auto all = readValues();
    static const std::vector<FilterValue> none;
    auto found = all.find(filter);
    return found == all.end() ? none : found->second;
}

// Filter 0 has no values; the call is made for its side effect of reading and checking the table.
static const ReadAtStart table([] { valuesOf(0); });

// This is the camera's live list, not a copy, and null while there is no town camera.
static std::vector<Camera::Filter>* filters() {
    auto camera = TownCamera::here() ? TownCamera::now().m_Camera : Ref<Camera>();
    return camera ? &camera->filters : nullptr;
}

// ChangeCameraFilter recognises its own filters by this prefix, so both must change together.
static std::string nameOf(int filter) { return "CameraFilter" + std::to_string(filter); }

// The pointer leads into the camera's vector: adding or erasing a filter may invalidate it, so
// fetch it again afterwards. Null means no camera or a filter that is not on.
static Camera::Filter* active(int filter) {
    auto all = filters();
    if (!all) return nullptr;
    auto found = std::ranges::find(*all, nameOf(filter), &Camera::Filter::name);
    return found == all->end() ? nullptr : &*found;
}

/// The fog that one chooses for a picture lies in the town: near things stay clear.
void EditFilters::layFog() {
    constexpr int   fog = 5;
    constexpr float clear = 2, perFar = 200;           // metres
    auto& now = Surroundings::now();
    // With no fog chosen and none to take back, the surroundings stay untouched.
    if (!fogBefore_ && !active(fog)) return;
    // The copy is taken only when fog begins. Taking it on later calls would store the picture's
    // fog as the usual one, and the town's own could not come back.
    if (!fogBefore_) fogBefore_ = std::make_shared<Surroundings>(now);
    const Surroundings& usual = *fogBefore_;
    // Only the fog goes back, so changes made meanwhile to other surroundings survive. It goes
    // back before the filter is looked up, and so also when the filter has just been removed.
    now.fog = usual.fog, now.fogColour = usual.fogColour, now.fogFrom = usual.fogFrom, now.fogTo = usual.fogTo, now.fogMost = usual.fogMost;
    auto filter = active(fog);
    // Dropping the copy lets the next fog start from whatever is usual by then.
    if (!filter) return fogBefore_.reset();
    auto value = [&](const char* name, float start) {
        auto found = filter->values.find(name);
        return found == filter->values.end() ? start : found->second;
    };
    now.fog = true;
    now.fogColour = {value("red", .85f), value("green", .88f), value("blue", .92f), 1};
    now.fogFrom = clear;
    // A far of 0.35 ends the fog at 2 + 0.35 * 200 = 72 metres. The floor of 0.02 keeps the end at
    // least 4 metres behind the start.
    now.fogTo = clear + std::max(value("far", .35f), .02f) * perFar;
    // A fade of 0.7 gives 0.9, and from 0.8 on the fog is complete.
    now.fogMost = std::clamp(value("fade", .7f) + .2f, 0.f, 1.f);
}

// A number that does not exist, such as 0, just takes the present filter off. The number is
// remembered even without a camera.
void EditFilters::ChangeCameraFilter(int number) {
    CameraFilterNum = static_cast<short>(number);
    if (auto choice = FilterList ? FilterList->find("Content/" + std::to_string(number)) : Ref<Object>()) choice->get<Toggle>()->setSilently(true);
    if (auto all = filters()) {
        // Filters that others put on the camera have different names and stay.
        std::erase_if(*all, [&](auto& one) { return one.name.starts_with("CameraFilter") && one.name != nameOf(number); });
        // Choosing the active filter again does not add it twice, so its values survive, except
        // those marked as chosen, which go back to their start below.
        if (exists(number) && !active(number)) all->push_back({nameOf(number), {}});
        // Looked up only after push_back, which may move the list.
        if (auto filter = active(number))
            for (auto& value : valuesOf(number))
                if (value.chosen) filter->values[value.name] = value.start;
    }
    layFog();
    showFilterValues();
}

/// Fog, pencil and glow.
static bool isColoured(int filter) { return filter == 5 || filter == 34 || filter == 45; }

// The position in this list is the number of the panel and half the number of the button; values
// without a step take no place in it.
static std::vector<const FilterValue*> stepped(int filter) {
    std::vector<const FilterValue*> all;
    for (auto& value : valuesOf(filter))
        if (value.step > 0) all.push_back(&value);
    return all;
}

void EditFilters::ChangeCameraFilterPara(int step) {
    auto filter = active(CameraFilterNum);
    auto values = stepped(CameraFilterNum);
    // Negative steps are refused first, because -1 / 2 is 0 and would pass for the first value.
    if (!filter || step < 0 || static_cast<size_t>(step / 2) >= values.size()) return;
    auto& value = *values[static_cast<size_t>(step / 2)];
    // A value nobody has touched yet enters the filter with its start, and is stepped from there.
    float& now = filter->values.try_emplace(value.name, value.start).first->second;
    // Step 3, for example, is value 1 and odd, so it raises the second value.
    bool   up = step % 2;
    // The limit is tested before the step, so the last step may cross it: with a limit of 1 and a
    // step of 0.3, 0.9 still becomes 1.2.
    if (up ? !value.below || now < *value.below : !value.above || now > *value.above) now += up ? value.step : -value.step;
    layFog();
    showFilterValues();
}

// Filters without a colour ignore this. Alpha is not stored.
void EditFilters::ChangeCameraFilterPara(Colour colour) {
    auto filter = active(CameraFilterNum);
    if (!filter || !isColoured(CameraFilterNum)) return;
    filter->values["red"] = colour.r;
    filter->values["green"] = colour.g;
    filter->values["blue"] = colour.b;
    layFog();
}

/// The list of filters gives its lower end to what the chosen one lets one change.
void EditFilters::showFilterValues() {
    constexpr float above = 66, row = 63, margin = 10; // units
    auto  filter = active(CameraFilterNum);
    auto  values = filter ? stepped(CameraFilterNum) : std::vector<const FilterValue*>();
    bool  coloured = filter && isColoured(CameraFilterNum);
    // Two values and a colour need 10 + 63 * 3 = 199 units.
    float room = margin + row * static_cast<float>(values.size() + (coloured ? 1 : 0));
    for (size_t i = 0; i < CameraFilterSettingPanels.size(); i++) {
        auto& panel = CameraFilterSettingPanels[i];
        bool  used = i < values.size();
        if (!panel) continue;
        panel->setActive(used);
        // Beyond this point filter is not null, since values is empty without one.
        if (!used) continue;
        auto now = filter->values.find(values[i]->name);
        panel->find("Text")->get<Text>()->text = Localize::FindButton(values[i]->text);
        float number = now == filter->values.end() ? values[i]->start : now->second;
        // Very fine steps are shown a thousandfold: 0.005 is handed on as 5.
        panel->find("Steps/Text")->get<Text>()->text = readOut(values[i]->step < 0.01f ? hundredths(number * 1000) : hundredths(number));
    }
    if (FilterColor) FilterColor->setActive(coloured);
    if (auto list = FilterList ? FilterList->get<Place>() : Ref<Place>()) {
        // Half the size added to the position always gives -above, and subtracted gives room, so
        // only the lower end moves. For a room of 199 the size is -265 and the position 66.5.
        list->size.y = -(above + room);
        list->at.y = (room - above) / 2;
    }
}

// ---- Seasons ----

constexpr Colour paintOf(int red, int green, int blue) { return {red / 255.f, green / 255.f, blue / 255.f, 1}; }

// The two palettes and TreeColorName share one index, so a new preset needs an entry in all three.
const std::array<Colour, 5> EditFilters::TreeColor{paintOf(255, 255, 255), paintOf(233, 215, 31), paintOf(231, 129, 12), paintOf(207, 27, 0), paintOf(59, 164, 24)};
const std::array<Colour, 5> EditFilters::MountainColor{paintOf(113, 173, 0), paintOf(200, 173, 0), paintOf(255, 166, 0), paintOf(255, 114, 0), paintOf(10, 230, 10)};
static const char* const TreeColorName[] = {"", "Yellow", "Orange", "Red", "Green"};

// The order is that of TreeColorToggles, which isOn indexes with it.
enum Scenery { Trees, Mountains, Ground };

static void paintAll(Scenery which, Colour colour) {
    auto& wear = TownWear::now();
    (which == Trees ? wear.blossoms : which == Mountains ? wear.leaves : wear.meadows) = colour;
}

// A toggle that is missing from the list or null counts as off.
static bool isOn(const std::vector<Ref<Toggle>>& toggles, Scenery which) {
    return static_cast<size_t>(which) < toggles.size() && toggles[which] && toggles[which]->isOn();
}

void EditFilters::PaintScenery(Colour colour) {
    for (Scenery which : {Trees, Mountains, Ground})
        if (isOn(TreeColorToggles, which)) paintAll(which, colour);
}

void EditFilters::TreesColorChange(int preset) {
    auto number = static_cast<size_t>(preset);
    // A negative preset turns into a huge number in the conversion and is refused here too.
    if (number >= TreeColor.size()) return;
    // Preset 0 is passed on with alpha 0, the others with alpha 1.
    auto coloured = [&](Colour colour) { return Colour{colour.r, colour.g, colour.b, preset == 0 ? 0.f : 1.f}; };
    if (isOn(TreeColorToggles, Trees)) paintAll(Trees, coloured(TreeColor[number]));
    // Mountains change along with the trees even if their own toggle is off, but take their own
    // palette. PaintScenery does not link the two.
    if (isOn(TreeColorToggles, Trees) || isOn(TreeColorToggles, Mountains)) paintAll(Mountains, coloured(MountainColor[number]));
    if (isOn(TreeColorToggles, Ground)) paintAll(Ground, coloured(TreeColor[number]));
    if (TreeColorText) TreeColorText->text = Localize::FindKey(TreeColorName[number]);
}

void EditFilters::TreesChangePresetColor() {
    // After preset 4 comes 0 again.
    TreeColorSelectNum = (TreeColorSelectNum + 1) % static_cast<int>(TreeColor.size());
    TreesColorChange(TreeColorSelectNum);
}

void EditFilters::TreesResetColor() { TreesColorChange(TreeColorSelectNum = 0); }

// ---- Blossoms ----

void EditFilters::PeluneChange(int next) {
    // The kinds must follow one another in DeskObjType, starting at Particle_PeluneA.
    constexpr int kinds = 4;
    if (PeluneObj) PeluneObj->destroy();
    PeluneObj = {};
    // PeluneObjNum is kept, so the next call goes on with the following kind instead of the first.
    // Of next only the sign matters.
    if (next < 0) {
        if (peluneObjNumText) peluneObjNumText->text = Localize::FindButton("Petals");
        return;
    }
    // Starting from -1, the first call gives 0; after 3 comes 0.
    PeluneObjNum = static_cast<short>((PeluneObjNum + 1) % kinds);
    auto kind = static_cast<DeskObjType>(static_cast<int>(DeskObjType::Particle_PeluneA) + PeluneObjNum);
    if (auto things = DeskObjManager::Instance) PeluneObj = things->GetObj(editor().PropsParent, kind, true, 0);
    if (PeluneObj) PeluneObj->add<FollowTarget>()->mTargetType = followed_;
    if (peluneObjNumText) peluneObjNumText->text = Localize::FindKey(enumName(kind));
    showFollowed();
}

void EditFilters::CameraPeluneChange() {
    followed_ = followed_ == FollowTargetType::Camera ? FollowTargetType::Player : FollowTargetType::Camera;
    // Without petals the choice is still kept in followed_, and PeluneChange gives it to the next
    // ones.
    if (auto follower = PeluneObj ? PeluneObj->get<FollowTarget>() : Ref<FollowTarget>()) follower->mTargetType = followed_;
    showFollowed();
}

void EditFilters::showFollowed() {
    if (peluneCameraTargetText) peluneCameraTargetText->text = Localize::FindButton(followed_ == FollowTargetType::Camera ? "Camera" : "Player");
}
