/*
 * Lets the player browse poses by category, play one on the person being edited and change the
 * pace of their motions. A choice is the pair CateNum and PoseNum, which GetPoseAnimeBase turns
 * into a motion name; PartsMoved spreads that name over the body's layers and the person's
 * controller plays it. What was started is remembered in models_, and the ring around a picture is
 * drawn from there, so it can differ from the pair until ShowHeldPose brings them together.
 * readCatalogue has to fill the categories before a name can be found.
 */
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "editor/pose_figure.hpp"
#include "editor/read_out.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation/clip.hpp"
#include "platform/contains.hpp"
#include "platform/content/records.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/scroll_view.hpp"
#include "town/town_camera.hpp"
#include "ui/calls.hpp"

#include <map>

// The value itself does not matter: its initialiser runs once as the program starts and registers
// the members under these names.
static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("PoseTitleText", &M::PoseTitleText);
    it.field("mtext", &M::mtext);
    it.field("AnimeSpeedText", &M::AnimeSpeedText);
    it.field("PoseTiles", &M::PoseTiles);
    it.handler("PoseCateSet", &M::PoseCateSet);
    it.handler("PoseAnimeRefresh", &M::PoseAnimeRefresh);
    it.handler("PoseChoose", &M::PoseChoose);
    it.handler("ShowCategory", &M::ShowCategory);
    return true;
}();
// Both methods are overloaded, so the casts pick the forms with one argument. The casts name
// EditPoses because the methods are declared there.
static const Calls<CanvasCharaEditManager> buttons{
    {"PoseAnimeSet", static_cast<void (EditPoses::*)(bool)>(&CanvasCharaEditManager::PoseAnimeSet)},
    {"PoseAnimeSpeedSet", static_cast<void (EditPoses::*)(bool)>(&CanvasCharaEditManager::PoseAnimeSpeedSet)},
};

// ---- The catalogue ----

struct PoseRow {
    int         category;
    std::string motion;                                // none: the row names its category
    std::array<std::string, 3> names;                  // by language

    // The language key is used as an index as it stands, so it has to be 0, 1 or 2, in the order
    // of the name columns.
    const std::string& name() const { return names[static_cast<size_t>(Localize::CurrentLanguageKey)]; }
};

// The table is read on the first call and kept until the program ends, so references into its rows
// stay valid.
static const std::vector<PoseRow>& catalogue() {
    static const auto rows = [] {
        std::vector<PoseRow> all;
        Table::plain(CONTENT_FOLDER "/motions/pose-catalogue.tsv").each(2, [&](auto& row) {
            // Columns: category number, motion, then the three names. A row with an empty motion
            // gives its category a title instead of adding a pose.
            all.push_back({toInt(row[0]), motionNamed(row[1]), {row[2], row[3], row[4]}});
        });
        return all;
    }();
    return rows;
}

static const ReadAtStart table([] { catalogue(); });

/// As players read it; a motion that several categories hold is called the same in all.
static const std::string& titleOf(int category, const std::string& motion) {
    // For a motion the category is ignored and the first row that holds it wins. For an empty
    // motion the category decides, which finds the row that names it.
    for (auto& row : catalogue())
        if (row.motion == motion && (!motion.empty() || row.category == category)) return row.name();
    // A motion without a row is shown by its own name. This hands back the caller's argument, so
    // the result for a temporary must be used within the same expression.
    return motion;
}

// Appends to the lists without clearing them, so a second call would double the names. A category
// number beyond the array makes at() throw.
void EditPoses::readCatalogue() {
    for (auto& row : catalogue())
        if (!row.motion.empty()) PoseCategories.at(static_cast<size_t>(row.category)).Names.push_back(row.motion);
    auto& all = PoseCategories[0].Names;
    // Category 0 collects the poses of the others in this order, which is the order of its
    // pictures. Category 6 is left out, and a motion that two categories hold appears twice.
    for (size_t category : {5, 1, 3, 4, 2}) all.insert(all.end(), PoseCategories[category].Names.begin(), PoseCategories[category].Names.end());
}

// ---- What of the body a motion moves ----

static const char* const FacePoseNames[] = {"shake_head"};
static const char* const RightArmPoseNames[] = {"kasa Umbrella", "Uchiwa HandFan", "laugh03_boy", "tako kite flying", "kasa_Umbrella_lolita", "mic"};
static const char* const UpperBodyPoseNames[] = {
    "talk_", "Boxing_tako", "pc01", "TukueBanBan", "desk_sleep", "desk_sit_03", "desk_sit_04", "desk_atama", "call", "on_a_call", "Agony", "seeking_hand",
    "sick_01 upperbody", "sick_02 upperbody", "laugh01", "laugh02", "thinkingtime", "Uchiwa Unagi", "kitche_fryingPan01", "kitchen_cut", "arm_cross_boy",
    "arm_cross2_boy", "no_01", "no_02_boy", "no_03_boy", "banzai", "thumsup", "heart_pose_boy", "ears_close_boy", "applause01_boy", "applause02_boy",
    "quiet_boy", "nose_close01_boy", "nose_close02_boy", "desk_smapho", "desk_write", "eat_standL", "eat 01_LhandDown", "eat_bento", "Fist.hone01",
    "neck_spin", "shout01_boy", "kannushi_oonusa", "kannushi_syaku", "train_hand", "itomaki ThreadWinding", "bowl_mixing", "Scalpel01_boy",
    "Scalpel02_boy", "peace01", "peace02", "pray_01move_boy", "penlight01", "magic_01", "hair_scratch_boy", "hear_01_boy", "hear_02_boy",
    "wash_hands_boy", "Drink_Baby", "penlight_double", "penlight_double02", "door_knock", "wash_face_boy", "camera_boy", "drink 03"};

// The first list that matches decides. Face and upper body look for a word anywhere in the name,
// so "talk_01" moves the upper body alone and leaves the legs as they were; the right arm needs
// the whole name, as a short one like "mic" could sit inside others. Anything else goes to base
// and upper together, so that no earlier upper motion stays on top.
EditPoses::Parts EditPoses::PartsMoved(const std::string& pose) {
    auto holds = [&](const char* word) { return contains(pose, word); };
    if (std::ranges::any_of(FacePoseNames, holds)) return {"", "", "", pose};
    if (std::ranges::find(RightArmPoseNames, pose) != std::end(RightArmPoseNames)) return {"", "", pose, ""};
    if (std::ranges::any_of(UpperBodyPoseNames, holds)) return {"", pose, "", ""};
    return {pose, pose, "", ""};
}

// ---- Choosing and playing ----

Ref<Object> EditPoses::EditedBody() const { return editor().EditChara; }

// Empty as well when PoseNum lies past the end, which can happen since ShowCategory changes the
// category but leaves the number. Unless `full` is set, talking motions also count as none.
std::string EditPoses::GetPoseAnimeBase(bool full) const {
    auto& names = PoseCategories.at(static_cast<size_t>(CateNum)).Names;
    if (PoseNum < 0 || static_cast<size_t>(PoseNum) >= names.size()) return "";
    auto& name = names[static_cast<size_t>(PoseNum)];
    return full || !contains(name, "talk_") ? name : "";
}

/// The last category that holds it wins.
void EditPoses::SelectPoseByName(const std::string& name) {
    int shown = CateNum;
    // Going upwards lets the mixed category 0 give way: a motion in 0 and 3 ends with CateNum 3
    // and its place in that list. A name found nowhere changes nothing.
    for (size_t category = 0; category < PoseCategories.size(); category++) {
        auto& names = PoseCategories[category].Names;
        auto  found = std::ranges::find(names, name);
        if (found == names.end()) continue;
        CateNum = static_cast<int>(category);
        PoseNum = static_cast<int>(found - names.begin());
    }
    if (CateNum != shown) ShowCategory(CateNum);       // the pictures follow
}

// ShowCategory comes first because it limits the number and sets CateNum, from which the refresh
// then takes pose 0.
void EditPoses::PoseCateSet(int category) {
    ShowCategory(category);
    if (auto list = PoseTiles ? PoseTiles->inParents<ScrollView>() : Ref<ScrollView>()) list->scrollTo({});
    PoseAnimeRefresh();
}

void EditPoses::PoseAnimeRefresh() { PoseChoose(0); }

void EditPoses::PoseChoose(int number) {
    PoseNum = number;
    AnimalHumanoid();
    // Without a step, PoseNum is played just as the picture gave it.
    PoseAnimeSet(true, EditedBody(), false);
}

void EditPoses::PoseAnimeSet(bool forward) {
    AnimalHumanoid();
    PoseAnimeSet(forward, EditedBody(), true);
    ShowAnimeSpeed();
}

void EditPoses::PoseAnimeSet(bool forward, Ref<Object> chara, bool step) {
    if (TownCamera::here()) TownCamera::now().SetDragThreshold_ScrollView();
    int poses = static_cast<int>(PoseCategories.at(static_cast<size_t>(CateNum)).Names.size());
    // Steps run in a circle: with 7 poses, forward from 6 goes to 0 and back from 0 goes to 6.
    // From -1, when none is chosen yet, forward gives 0 and back gives -2, which also becomes 6.
    if (step) PoseNum += forward ? 1 : -1;
    if (step && PoseNum >= poses) PoseNum = 0;
    if (step && PoseNum < 0) PoseNum = poses - 1;
    std::string name = GetPoseAnimeBase(true);
    if (name.empty() || !chara) return;                // a thing in hand may come before any pose

    if (editor().EditCharaStatus) editor().EditCharaStatus->PoseMode = true;
    tell(name);

    auto [base, upper, rightArm, face] = PartsMoved(name);
    bool lies = PoseFigure::lies(name);                // nobody slides about lying
    // Drops this person's former entry and those that have ended, so that each person has at most
    // one and the list does not grow.
    std::erase_if(models_, [&](auto& one) { return one.who == chara || !one.pose.goesOn(); });
    // Without this controller nothing plays and nothing is remembered, so heldBy finds no pose.
    if (auto motor = chara->get<RigidbodyCharacterController>())
        models_.push_back({chara, name, motor->play({.base = base, .upper = upper, .rightArm = rightArm, .face = face, .walks = !lies, .keepsItem = true})});
    // Has to follow the start of the motion, whose room it measures, and come before markChosen,
    // since it may end the pose again and then no ring may light.
    standUpIfCrowded(*chara, lies);
    markChosen();
    editor().ResumeTimeBriefly();
}

// The entry stays in the list; heldBy passes over it once it has ended, and the next PoseAnimeSet
// removes it.
bool EditPoses::EndPose(const Object& who) {
    auto model = std::ranges::find_if(models_, [&](auto& one) { return one.who == &who; });
    bool posed = model != models_.end() && model->pose.goesOn();
    if (posed) model->pose.end();
    return posed;
}

std::string EditPoses::heldBy(const Ref<Object>& who) const {
    auto model = std::ranges::find_if(models_, [&](auto& one) { return one.who == who && one.pose.goesOn(); });
    return model == models_.end() ? "" : model->name;
}

void EditPoses::tell(const std::string& name) const {
    // The number is PoseNum as it is, so the first pose of a category reads 0.
    if (PoseTitleText) PoseTitleText->text = name.empty() ? "" : Localize::FindButton("Pose") + " " + titleOf(CateNum, "") + " " + std::to_string(PoseNum);
    if (mtext) mtext->text = name.empty() ? "" : titleOf(CateNum, name);
}

void EditPoses::ShowHeldPose() {
    auto held = heldBy(EditedBody());
    // Selecting only on a difference keeps the player's category: a pose picked in category 0
    // would otherwise jump to the last category that holds it.
    if (!held.empty() && held != GetPoseAnimeBase(true)) SelectPoseByName(held);
    tell(held);
    markChosen();
}

/// Whoever lies down does so at once, so that the next one to do so sees where there is room.
void EditPoses::standUpIfCrowded(Object& chara, bool lies) {
    constexpr float settled = 1;
    auto motions = chara.get<Animator>();
    if (!motions) return;
    if (lies) motions->update(settled);
    if (hasRoom(chara)) return;
    EndPose(chara);
    // Steps the animator on at once, so the body leaves the refused pose without waiting for later
    // frames.
    motions->update(settled);
    sayThatRoomIsNeeded(lies);
}

void EditPoses::AnimalHumanoid(Ref<Object> chara) {
    auto animal = chara ? chara->get<DanceGeneric>() : Ref<DanceGeneric>();
    if (!animal || animal->CheckHumanoid()) return;
    auto sit = chara->get<Sit>();
    // The seat is noted before the ability stops, because the animal must get up to change its
    // body and is then put back on the same seat.
    auto seat = sit && sit->IsActive() ? sit->m_SitObject : Ref<SitObject>();
    if (seat) sit->StopAbility();
    animal->ChangeHumanoid();
    if (!seat) return;
    sit->SetSitObject(seat);
    sit->StartAbility();
}

// ---- Their pictures ----

void EditPoses::ShowCategory(int category) {
    // Numbers out of range go to the nearest category: 9 becomes 6 and -1 becomes 0.
    CateNum = std::clamp(category, 0, static_cast<int>(PoseCategories.size()) - 1);
    if (!PoseTiles) return;
    if (auto choice = PoseTiles->parent()->parent()->find("Categories/Content/" + std::to_string(CateNum))) choice->get<Toggle>()->setSilently(true);
    auto& names = PoseCategories[static_cast<size_t>(CateNum)].Names;
    static const std::string tile = "Interface/PoseTile";
    while (PoseTiles->childCount() < static_cast<int>(names.size())) copy(Resources::object(tile), PoseTiles);
    // Tiles are added but not removed. After a category of 40, one of 12 reuses the first 12 and
    // hides 28.
    for (int i = 0; i < PoseTiles->childCount(); i++) {
        auto one = PoseTiles->child(i);
        bool used = i < static_cast<int>(names.size());
        one->setActive(used);
        if (!used) continue;
        one->get<Button>()->press = "CanvasCharaEditManager.PoseChoose(" + std::to_string(i) + ")";
        one->inChildren<PoseFigure>(true)->pose = names[static_cast<size_t>(i)];
        // markChosen recognises a tile by this name, so it must be the motion's own and not its
        // title.
        one->setName(names[static_cast<size_t>(i)]);
    }
    markChosen();
}

// Compares names and not numbers, so a held pose is ringed in whichever category shows it.
void EditPoses::markChosen() {
    if (!PoseTiles) return;
    auto held = heldBy(EditedBody());
    for (int i = 0; i < PoseTiles->childCount(); i++)
        if (auto ring = PoseTiles->child(i)->find("Chosen")) ring->setActive(!held.empty() && PoseTiles->child(i)->name() == held);
}

// ---- Speed ----

static Ref<Animator> motionsOf(const Ref<Object>& chara) { return chara ? chara->get<Animator>() : Ref<Animator>(); }

void EditPoses::PoseAnimeSpeedSet(bool faster) { PoseAnimeSpeedSet(faster, EditedBody()); }

void EditPoses::PoseAnimeSpeedSet(bool faster, Ref<Object> chara) {
    constexpr float most = 5, step = 0.1f;
    auto motions = motionsOf(chara);
    if (!motions) return;
    if (auto status = chara->get<CharacterStatus>()) status->PoseMode = true;
    float speed = motions->Speed + (faster ? step : -step);
    // Refuses the step instead of limiting it: at 0 a slower step does nothing, while 0.1 still
    // goes down to 0.
    if (speed < 0) return;
    // Rounding to tenths stops small float errors from adding up over many presses: 1.2000001
    // becomes 12 tenths and then 1.2. From 5, a faster step stays at 5.
    motions->Speed = speed > most ? most : std::nearbyint(speed * 10) / 10;
    ShowAnimeSpeed();
}

void EditPoses::ResetPoseAnimeSpeed(Ref<Object> chara) {
    if (auto motions = motionsOf(chara)) motions->Speed = 1;
    ShowAnimeSpeed();
}

// Tells the pace of the edited person, even if the caller has just changed somebody else's.
void EditPoses::ShowAnimeSpeed() {
    auto motions = motionsOf(EditedBody());
    if (motions && AnimeSpeedText) AnimeSpeedText->text = readOut(motions->Speed);
}
