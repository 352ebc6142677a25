// What the buttons of the maker do.
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/chara_make_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/wear_list.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "save/unlock_type.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "ui/show_error.hpp"

using Maker = CharaMakeManager;

// Throws rather than returning null, so callers use the result unchecked. Handlers that also run
// in the town test Maker::Instance themselves.
static Maker& maker() {
    if (!Maker::Instance) throw std::logic_error("There is no maker here");
    return *Maker::Instance;
}

// The part is a template argument, so that each list gets a handler of the plain form that the
// table at the end takes.
template<EditType Part> static void open(ButtonSetting&) {
    ButtonSetting::PlayButtonSound();
    if (auto lists = CharaMakeCanvasManager::Instance) lists->Show(Part);
}

// ---- Things, which may be locked ----

static void wear(AdsUnlockKind kind, int number) {
    auto& it = maker();
    ButtonSetting::PlayButtonSound();
    switch (kind) {
    case AdsUnlockKind::Cloth: return it.ChangeClothing(number);
    case AdsUnlockKind::Hair: return it.ChangeHair(number);
    case AdsUnlockKind::Acce: return it.ChangeHairAcce(number);
    case AdsUnlockKind::Glasses: return it.ChangeGlasses(number);
    case AdsUnlockKind::Mask: return it.ChangeMask(number);
    case AdsUnlockKind::Wings: return it.ChangeWings(number);
    case AdsUnlockKind::Tail: return it.ChangeTail(number);
    // A kind without a case changes nothing, although the sound has been played.
    default: return;
    }
}

static void offer(AdsUnlockKind kind, int number) {
    ButtonSetting::PlayButtonSound();
    auto window = maker().CanvasPlayMovieUnlock;
    if (!window) return;
    // Worn at once only if Ask says yes. Otherwise it is left to unlockAndWear, which takes the
    // kind and number from the window itself.
    if (window->get<CanvasAdsUnlockManager>()->Ask(kind, number, {}, UnlockType::None)) wear(kind, number);
}

template<EditType Part, AdsUnlockKind Kind> static void pick(ButtonSetting&, int number) {
    // The second argument tells putting on from taking off: mask 0 asks with false, mask 4 with
    // true. A refusal ends here without a sound. Clothes skip the question.
    if (Part != EditType::Cloth && !maker().CanChange(Part, number != 0)) return;
    // The lock is looked up for the current body, so the same number may be offered to one and
    // worn by another.
    isLocked(Part, maker().CharaNum, number) ? offer(Kind, number) : wear(Kind, number);
}

/// Ears are for everybody: no video offers them.
static void wearEars(ButtonSetting&, int number) {
    // Goes straight to the maker, because wear() has no case for ears.
    if (!maker().CanChange(EditType::Ears, number != 0)) return;
    ButtonSetting::PlayButtonSound();
    maker().ChangeEars(number);
}

/// It is on at once: nobody waits for the video's end.
static void unlockAndWear(ButtonSetting& button) {
    auto window = button.object()->inParents<CanvasAdsUnlockManager>();
    if (!window) return;
    // Both are read before the window closes, so nothing below depends on it still being there.
    auto  kind = window->Unlocktype;
    int   number = window->UnlockNum;
    // Fetched before anything happens: without a maker this throws while the window is still open
    // and nothing is unlocked.
    auto& it = maker();
    ButtonSetting::PlayButtonSound();
    button.CloseThisWindow();
    // With no video to play, the player gets the refusing sound and a message, and the thing stays
    // locked. The window has closed by then.
    if (!AdsManager::RewardVideoOK()) {
        ButtonSetting::PlayButtonSoundBu();
        if (auto line = CanvasSystemMassageManager::Instance) line->Show(Localize::FindKey("広告再生失敗しました"), 2);
        return;
    }
    if (auto adverts = AdsManager::Instance) adverts->PlayMovieReward(-1);
    // Unlocking comes before wearing, and each of these calls also saves the locks, so the thing
    // stays unlocked whatever is worn later. A kind without a case leaves before wear().
    switch (kind) {
    case AdsUnlockKind::Cloth: it.UnlockCloth(number); break;
    case AdsUnlockKind::Hair: it.UnlockHair(number); break;
    case AdsUnlockKind::Acce: it.UnlockAcce(number); break;
    case AdsUnlockKind::Glasses: it.UnlockGlasses(number); break;
    case AdsUnlockKind::Mask: it.UnlockMask(number); break;
    case AdsUnlockKind::Wings: it.UnlockWings(number); break;
    case AdsUnlockKind::Tail: it.UnlockTail(number); break;
    default: return;
    }
    wear(kind, number);
}

// ---- Colours, which the edit canvas in the town chooses from the same palette ----

static void changeColour(ButtonSetting&, int code) {
    ButtonSetting::PlayButtonSound();
    // One or the other: the editor in the town is asked only when there is no maker.
    if (Maker::Instance) Maker::Instance->ChangeColor(code);
    else if (auto editor = CanvasCharaEditManager::Instance) editor->ChangeColor(code, EditType::None, true);
}

static void changeEyes(ButtonSetting&, int preset) {
    ButtonSetting::PlayButtonSound();
    // Unlike the colours, eyes go to both the maker and the editor if both are there.
    if (Maker::Instance) Maker::Instance->ChangeEyeMate(preset);
    if (auto editor = CanvasCharaEditManager::Instance) editor->ChangeEyeMate(preset, true);
}

// Finds the handler for a button by name. Those for picking, colours and slots also get a number
// from the button; those that open a list do not. Opening lists, colours and eyes work without a
// maker, while the others need one and reach maker(), which throws if it is missing.
static const Calls<ButtonSetting> calls{
    {"ButtonChangeCloth", open<EditType::Cloth>},
    {"ButtonChangeHair", open<EditType::Hair>},
    {"ButtonChangeAcce", open<EditType::HairAcce>},
    {"ButtonChangeGlasses", open<EditType::Glasses>},
    {"ButtonChangeEye", open<EditType::Eye>},
    {"ButtonChangeMask", open<EditType::Mask>},
    {"ButtonChangeWings", open<EditType::Wings>},
    {"ButtonChangeTail", open<EditType::Tail>},
    {"ButtonChangeEars", open<EditType::Ears>},

    {"ButtonShowUnlockCloth", pick<EditType::Cloth, AdsUnlockKind::Cloth>},
    {"ButtonShowUnlockHair", pick<EditType::Hair, AdsUnlockKind::Hair>},
    {"ButtonShowUnlockAcce", pick<EditType::HairAcce, AdsUnlockKind::Acce>},
    {"ButtonShowUnlockGlasses", pick<EditType::Glasses, AdsUnlockKind::Glasses>},
    {"ButtonShowUnlockMask", pick<EditType::Mask, AdsUnlockKind::Mask>},
    {"ButtonShowUnlockWings", pick<EditType::Wings, AdsUnlockKind::Wings>},
    {"ButtonShowUnlockTail", pick<EditType::Tail, AdsUnlockKind::Tail>},
    {"ButtonWearEars", wearEars},
    {"ButtonUnlock", unlockAndWear},

    {"ButtonChangeFace", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); maker().ChangeFace(-1); }},
    {"ButtonChangeGender", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); maker().ChangeGender(); }},
    {"ButtonChangeColor", changeColour},
    {"ButtonChangeEyeMate", changeEyes},
    {"ButtonChangeEditingMaterial", [](ButtonSetting&, int slot) { ButtonSetting::PlayButtonSound(); maker().ChangeEditingMaterial(slot); }},
    {"ButtonChangeUVOffset", [](ButtonSetting&) { ButtonSetting::PlayButtonSound(); maker().ChangeMaterialUVOffset(); }},
};
