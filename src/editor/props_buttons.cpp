// What the buttons and switches of the props page do.
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/props_save_window_manager.hpp"
#include "looks/edit_type.hpp"
#include "looks/markers.hpp"
#include "looks/unlock_markers.hpp"
#include "online/adverts.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/input_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/sentaku_manager.hpp"
#include "things/movements.hpp"
#include "things/placed_text.hpp"
#include "things/stands_still.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

// Handlers reach the manager through this and do not test it, so the page's buttons need a living
// `Instance`.
static CanvasCharaEditManager& editor() { return *CanvasCharaEditManager::Instance; }

/// For each thing of a group, or once for what is edited now.
template<class Do> static void forSelection(Do work) {
    // An empty reference stands for "whatever is current": the switches in props_details.cpp, for
    // example, replace it with `Current()`. With three things in a group `work` runs three times,
    // each with its own thing. With one thing, or something in a hand, it runs once with the empty
    // reference.
    auto& it = editor();
    if (it.itemParentType != ItemParentType::Props || !it.NowMultiSelect || it.Selected().empty()) return work(Ref<Object>());
    for (auto& prop : it.Selected()) work(prop);
}

// ---- Things on offer ----

static void chooseItem(ButtonSetting& button) {
    ButtonSetting::PlayButtonSound();
    // A tile with a lock on it goes to the unlock offer first. Only a yes from `Ask` lets the
    // choice go on, and without an offer manager a locked tile stays locked.
    if (auto lock = button.object()->inChildren<VisibleObjUnlock>()) {
        auto offer = CanvasAdsUnlockManager::Instance;
        if (!offer || !offer->Ask(AdsUnlockKind::None, lock->num, lock->object(), lock->unlockType)) return;
    }
    auto& it = editor();
    if (it.isLoading) return;
    // `num` was put on the tile when the catalogue filled it, so it is the number of the thing and
    // not the place of the tile in the list.
    it.SetItemObj(button.num, 0);
    // Number 0 takes away what is held, and then the pose is reset as well. For things that stand
    // in the town there is no pose to reset, so 0 sends nothing there.
    bool emptyHands = button.num == 0 && it.itemParentType != ItemParentType::Props;
    if (emptyHands) button.object()->send("ResetPose");
}

// ---- Slots ----

static void saveOrLoad(ButtonSetting&, bool save) {
    auto& it = editor();
    if (it.isLoading) return;
    if (save) {
        // Saving only opens the window and tells it whether the slot is already filled. The
        // writing itself is done by `saveHere`, from the window's own button.
        ButtonSetting::PlayButtonSound();
        if (auto window = PropsSaveWindowManager::Instance) {
            window->Show();
            window->ShowMessage(it.CheckHasPropsSaveData(false, false));
        }
        return;
    }
    // Loading has three ways out: an empty slot gives a message, an empty town loads at once, and
    // a town with things in it leads to a question first.
    if (!it.CheckHasPropsSaveData(false, false)) {
        ButtonSetting::PlayButtonSoundBu();
        return SettingManager::AddSystemMessage(Localize::FindMessage("No Save Data.") + Localize::FindMessage("Slot") + std::to_string(it.SaveSlotNum), 3);
    }
    // Nothing stands there yet, so nothing can be lost or exceed the limit, and no question is
    // needed.
    if (it.PropslistObjs.empty()) {
        ButtonSetting::PlayButtonSoundEnter();
        return it.ItemPropsSaveLoad(false, true);
    }
    it.Waiting.reset();                                // a question that was never answered
    constexpr int most = 300;                          // more would not fit in beside what stands there
    ButtonSetting::PlayButtonSound();
    // The count is set to zero before the check that is asked to count, so that `NowPropsCnt`
    // holds this slot's things alone when it is read below.
    it.NowPropsCnt = 0;
    it.CheckHasPropsSaveData(false, true);
    // The sum must stay below the limit: 120 in the slot and 179 in the town make 299 and fit,
    // while 120 and 180 make 300 and do not.
    bool fits = it.NowPropsCnt + it.PropslistObjs.size() < most;
    std::string question = Localize::FindKey("置いた小道具を全部消しますか？");
    if (!fits) question += "\n" + Localize::FindKey("(Additional loading is not possible because it exceeds the limit)");
    // The list has three entries whether or not adding is possible, so "no" keeps its position and
    // the answers can be told apart by index. Nothing is loaded here; that is left to whoever
    // handles the answer for `CharaEditPropsLoad`.
    SentakuManager::Instance->ShowSentaku(SentakuKind::CharaEditPropsLoad, question,
                                          {Localize::FindKey("全部消す"), fits ? Localize::FindKey("Additional load") : "", Localize::FindKey("いいえ")}, {});
}

static void clearAll(ButtonSetting&) {
    auto& it = editor();
    if (it.isLoading) return;
    // With nothing placed there is nothing to ask about, so the button only makes its sound.
    if (it.PropslistObjs.empty()) return ButtonSetting::PlayButtonSoundEnter();
    ButtonSetting::PlayButtonSound();
    // This only asks. Things stay where they are until the answer for `CharaEditPropsAllReset` is
    // handled, which has its own kind because its answers differ from those of the loading
    // question.
    SentakuManager::Instance->ShowSentaku(SentakuKind::CharaEditPropsAllReset, Localize::FindKey("置いた小道具を全部消しますか？"),
                                          {Localize::FindKey("全部消す"), Localize::FindKey("いいえ")}, {});
}

static void saveHere(ButtonSetting&) {
    ButtonSetting::PlayButtonSoundEnter();
    auto window = PropsSaveWindowManager::Instance;
    // The title is handed over before the slot is written, and the window is closed last. This
    // runs from a button of that window, so `window` is used without a test.
    if (window->mInputManager) window->mInputManager->InputPropsSaveTitleName();
    editor().ItemPropsSaveLoad(true, true);
    window->object()->setActive(false);
}

// ---- Letters ----

static void writeText(ButtonSetting&) {
    // The way back from `RefreshPanelTextInput`, which copies the thing's letters into the field.
    // If the current thing has no letters, or the panel has no field, nothing is written.
    auto prop = editor().Current();
    auto text = prop ? prop->inChildren<PlacedText>(true) : Ref<PlacedText>();
    auto field = editor().PropsTextInputPanel ? editor().PropsTextInputPanel->inChildren<TextField>(true) : Ref<TextField>();
    if (text && field) text->setText(field->text);
}

// Takes the three distances along x, y and z and passes them on as they are. Callers fill the axes
// they don't move with zero.
template<class... Step> static void step(Step... by) {
    ButtonSetting::PlayButtonSound();
    editor().SetItemPosAdd(by...);
}
// Turns a plus or minus button into a signed amount: with a step of .01, plus gives .01 and minus
// gives -.01.
static float sign(bool plus, float by) { return plus ? by : -by; }

static void turn(Vec3 by) {
    ButtonSetting::PlayButtonSound();
    editor().SetItemRotateAdd(by.x, by.y, by.z);
}

// Axis 0, 1 or 2 is x, y or z, and -1 comes from the button that names no axis. The amount is not
// passed here, because `ItemScaleSpd` belongs to the manager.
static void grow(int axis, bool plus) {
    ButtonSetting::PlayButtonSound();
    editor().SetItemScaleXYZ(axis, plus, false, {});
}

static void layPicture(bool size, float u, float v) {
    ButtonSetting::PlayButtonSound();
    auto& it = editor();
    // Size and offset each have their own fast flag, and the flag makes the button's amount ten
    // times as large: a button that sends .05 moves the picture by .5 while it is on.
    float times = (size ? it.UVscaleSpd10 : it.UVoffsetSpd10) ? 10 : 1;
    forSelection([&](Ref<Object> prop) { size ? it.ChangeMaterialUV(prop, u * times, v * times, true) : it.ChangeMaterialUVoffset(prop, u * times, v * times, true); });
}

// ---- The page ----

static void openProps(ButtonSetting&) {
    // The page is opened before it is filled. The detail panels come last because they show what
    // the current thing has, after slot and list have been brought up to date.
    ButtonSetting::PlayButtonSound();
    TownMenus::now().SettingBack();
    auto& it = editor();
    it.Show(true, EditOpening::Items);
    setUpAgain(it.PropslistObjs.items());
    it.ItemPropsSaveSlotChange(false, false);
    it.RefreshPropsList();
    it.RefreshPropsDetailPanels();
}

// The strings are the names that buttons call by, and they are independent of the C++ names:
// `ItemObjSet` runs `chooseItem`. Renaming a string cuts off the buttons that use it. What a
// handler takes after the button is the argument set on that button.
static const Calls<ButtonSetting> buttons{
    {"OnClickProps", openProps},
    {"ItemObjSet", chooseItem},
    {"RefreshPropItemsButtons", [](ButtonSetting&, std::string group) {
         ButtonSetting::PlayButtonSound();
         editor().ChangeGroup(enumNamed<PropsType>(group));
     }},
    {"ItemDuplicate", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); editor().DuplicatePropsItem(); }},
    {"ItemPutPropsCopy", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); editor().PutPropsCopy(); }},
    {"ItemAutoSelect", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); editor().AutoSelectProps(); }},
    {"ItemSetPosX", [](ButtonSetting&, bool plus) { step(sign(plus, editor().ItemPosSpd), 0.f, 0.f); }},
    {"ItemSetPosY", [](ButtonSetting&, bool plus) { step(0.f, sign(plus, editor().ItemPosSpd), 0.f); }},
    {"ItemSetPosZ", [](ButtonSetting&, bool plus) { step(0.f, 0.f, sign(plus, editor().ItemPosSpd)); }},
    {"ItemSetRotateX", [](ButtonSetting&, bool plus) { turn({sign(plus, editor().ItemRotationSpd), 0, 0}); }},
    {"ItemSetRotateY", [](ButtonSetting&, bool plus) { turn({0, sign(plus, editor().ItemRotationSpd), 0}); }},
    {"ItemSetRotateZ", [](ButtonSetting&, bool plus) { turn({0, 0, sign(plus, editor().ItemRotationSpd)}); }},
    {"ItemSetScale", [](ButtonSetting&, bool plus) { grow(-1, plus); }},
    {"ItemSetScaleX", [](ButtonSetting&, bool plus) { grow(0, plus); }},
    {"ItemSetScaleY", [](ButtonSetting&, bool plus) { grow(1, plus); }},
    {"ItemSetScaleZ", [](ButtonSetting&, bool plus) { grow(2, plus); }},
    {"ItemSetMirror", [](ButtonSetting&, bool) { ButtonSetting::PlayButtonSound(); forSelection([](Ref<Object> prop) { editor().SetItemMirror(prop); }); }},
    {"ChangeMaterial", [](ButtonSetting&, int kind) { ButtonSetting::PlayButtonSound(); editor().ChangeMaterial(kind); }},
    {"ChangeMaterialUV_XY", [](ButtonSetting&, float by) { layPicture(true, by, by); }},
    {"ChangeMaterialUV_X", [](ButtonSetting&, float by) { layPicture(true, by, 0); }},
    {"ChangeMaterialUV_Y", [](ButtonSetting&, float by) { layPicture(true, 0, by); }},
    {"ChangeMaterialUVoffset_X", [](ButtonSetting&, float by) { layPicture(false, by, 0); }},
    {"ChangeMaterialUVoffset_Y", [](ButtonSetting&, float by) { layPicture(false, 0, by); }},
    {"SetItemEditText", writeText},
    {"SetItemEditTextOutline", [](ButtonSetting&) {
         // The button carries no on or off, so the new state is the opposite of what the letters
         // have now.
         auto prop = editor().Current();
         if (auto text = prop ? prop->inChildren<PlacedText>(true) : Ref<PlacedText>()) text->setOutlined(!text->outlined());
     }},
    {"ChangeHeadAngle", [](ButtonSetting&, bool plus) { ButtonSetting::PlayButtonSound(); editor().ChangeItemHeadAngle(plus); }},
    {"ChangeDeformationAmount", [](ButtonSetting&, bool plus) { ButtonSetting::PlayButtonSound(); editor().ChangeDeformationAmount(plus); }},
    {"ChangeRotateSpeedItem", [](ButtonSetting&, bool plus) {
         // The speed is changed first and shown afterwards, because the refresh also rounds the
         // stored speed to hundredths.
         ButtonSetting::PlayButtonSound();
         editor().ChangeRotateSpeedItem(plus);
         editor().RefreshItemRotateSpeedNum();
     }},
    {"ChangeItemPropsObjType", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); editor().ChangeItemPropsObjType(1, -1); }},
    {"SetItemColor", [](ButtonSetting&, int which) { editor().EdittingType = which == 2 ? EditType::EquipItem2 : EditType::EquipItem; }},
    {"SetSameItemPosemode", [](ButtonSetting&, bool on) {
         // Switching on goes through a short delay, in which friends first give back what they
         // were handed before. Switching off needs no second step and happens at once.
         ButtonSetting::PlayButtonSound();
         on ? editor().SetSameItemPosemodeInvokeStart() : editor().SetSameItemPosemode(false);
     }},
    {"ItemPropsSaveSlotChange", [](ButtonSetting&, bool up) { ButtonSetting::PlayButtonSound(); editor().ItemPropsSaveSlotChange(up, true); }},
    {"ItemPropsSaveLoad", saveOrLoad},
    {"ItemPropsSaveForce", saveHere},
    {"ItemPropsAllReset", clearAll},
};

// Switches pass their new state as `on`. Chips that exclude each other also report when they go
// off, which is why some handlers act only on `true`.
static const Calls<ToggleSetting> toggles{
    {"ChangeItemParent", [](ToggleSetting& chip, bool on) {            // called like a place on the body, or a group of things
         // The chip that was left reports too. Only the newly chosen one may change the page.
         if (!on) return;
         ButtonSetting::PlayButtonSound();
         // Places on the body are looked up first, groups second. A chip called "WristR" is found
         // among the places; one called "Food" is not, and so becomes a group of things in the
         // town. A name that occurred in both would count as a place.
         auto& places = EnumNames<ItemParentType>::all();
         auto  place = std::ranges::find(places, chip.name(), [](auto& one) { return one.first; });
         if (place != places.end()) return editor().ChangeItemParent(place->second);
         editor().ChangeGroup(enumNamed<PropsType>(chip.name()));
     }},
    {"SetItemColor1", [](ToggleSetting&, bool on) { if (on) editor().EdittingType = EditType::EquipItem; }},
    {"SetItemColor2", [](ToggleSetting&, bool on) { if (on) editor().EdittingType = EditType::EquipItem2; }},
    {"SetSelectedPropsItem", [](ToggleSetting& row, bool on) { editor().SetSelectedProps(toInt(row.name()), true, on); }},
    {"MultipleSelectPropsItem", [](ToggleSetting&, bool on) {
         auto& it = editor();
         if (on && it.TogglePropsAllEdit) it.TogglePropsAllEdit->set(false);       // it would end the group with its first thing
         // Read before the reset, which empties the selection; -1 means that nothing was selected.
         int   first = it.SelectedPropsNum.empty() ? -1 : it.SelectedPropsNum[0];
         // When the group mode starts, the thing that was selected alone becomes the first of the
         // group, so the player need not pick it again.
         it.ResetMultiSelectProps(!on, on);
         if (on && first >= 0) it.SetSelectedProps(first, true, true);
         it.RefreshPropsDetailPanels();
     }},
    {"TouchSelectProps", [](ToggleSetting&, bool on) {
         // The mode is static, so it belongs to no particular manager. The note goes out only when
         // switching on and only where town messages exist, because picking by touch needs
         // something solid to hit.
         CanvasCharaEditManager::TouchSelectMode = on;
         if (on && TownMessages::here()) TownMessages::now().AddSystemMessage(Localize::FindMessage("当たり判定がないものは選択できません。"), 5);
     }},
    {"PropsItemAllCheck", [](ToggleSetting&, bool on) {
         auto& it = editor();
         ButtonSetting::PlayButtonSound();
         // A group and "all" exclude each other, so the group is ended before the flag is set.
         // `MultipleSelectPropsItem` does the same the other way round.
         if (it.NowMultiSelect) it.ResetMultiSelectProps(true, false);
         it.PropsAllEdit = on;
         // Each thing is stirred or settled before the shared parent is moved or reset. Entries of
         // the list can be empty and are passed over.
         for (auto& prop : it.PropslistObjs)
             if (prop) on ? StandsStill::stir(*prop) : StandsStill::settle(*prop);
         on ? it.PropsParentTrmSetPlayerPos() : it.PropsParentTrmReset();
         it.RefreshPropsDetailPanels();
     }},
    {"ItemSetPosSpd", [](ToggleSetting&, bool on) { editor().ItemPosSpd = on ? .1f : .01f; }},
    {"ItemSetLocalMove", [](ToggleSetting&, bool on) { ButtonSetting::PlayButtonSound(); editor().PropsLocalMove = on; }},
    {"ItemSetBigTurns", [](ToggleSetting&, bool on) {
         // One switch sets both steps, for turning and for size. The buttons read them at each
         // press, so the change counts from the next press on.
         ButtonSetting::PlayButtonSound();
         editor().ItemRotationSpd = on ? 45.f : 2.f;
         editor().ItemScaleSpd = on ? .1f : .01f;
     }},
    {"ChangeMaterialUVspd", [](ToggleSetting&, bool on) {
         // Both flags follow this one switch, so size and offset of the picture speed up together
         // although `layPicture` reads them apart.
         ButtonSetting::PlayButtonSound();
         editor().UVscaleSpd10 = editor().UVoffsetSpd10 = on;
     }},
    {"SetPropsCopySamePosition", [](ToggleSetting&, bool on) { editor().CopyPropsSamePosition = on; }},
    {"SetItemPropsPhysics", [](ToggleSetting&, bool on) {
         // Together with the next switch this keeps a rule: physics on brings collision with it,
         // and collision off ends physics. Physics off leaves collision as it was.
         forSelection([&](Ref<Object> prop) {
             editor().SetItemPropsPhysics(on, prop);
             if (on) editor().SetItemPropsCollision(true, prop);       // else it would fall out of the world
         });
         // Refreshed once, after the whole group, so that the other switch shows what this one
         // changed along with it.
         editor().RefreshPropsDetailPanels();
     }},
    {"SetItemPropsCollision", [](ToggleSetting&, bool on) {
         // The other half of the rule: a thing that nothing can hold up must not be left to fall.
         forSelection([&](Ref<Object> prop) {
             editor().SetItemPropsCollision(on, prop);
             if (!on) editor().SetItemPropsPhysics(false, prop);
         });
         editor().RefreshPropsDetailPanels();
     }},
    {"SetItemPropsHitCamera", [](ToggleSetting&, bool on) { forSelection([&](Ref<Object> prop) { editor().SetItemPropsHitCamera(on, prop); }); }},
    {"SetItemPropsActionTriggerONOFF", [](ToggleSetting&, bool on) { editor().SetItemPropsActionTriggerONOFF(on, {}); }},
    {"SetItemCoverONOFF", [](ToggleSetting&, bool on) { editor().SetItemCover(on); }},
    {"PropsSelectEffectON", [](ToggleSetting&, bool on) { CanvasCharaEditManager::PropsSelectEffectShow = on; }},
    {"PropsSelectEffectLoop", [](ToggleSetting&, bool on) { CanvasCharaEditManager::PropsSelectEffectLoop = on; }},
};
