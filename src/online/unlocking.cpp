// Something locked is offered for a video. Where no service shows any, it is free.
#include "core/localize.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/chara_make_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/unlock_markers.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "save/lock_table.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_game_setting_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"

static const Register<CanvasAdsUnlockManager> type("CanvasAdsUnlockManager", [](Fields<CanvasAdsUnlockManager>& it) {
    it.field("Unlocktype", &CanvasAdsUnlockManager::Unlocktype);
    it.field("UnlockNum", &CanvasAdsUnlockManager::UnlockNum);
    it.field("UnActiveOnStart", &CanvasAdsUnlockManager::UnActiveOnStart);
    it.field("ReActiveObj", &CanvasAdsUnlockManager::ReActiveObj);
    it.field("What", &CanvasAdsUnlockManager::What);
});

using Settings = SettingManager;

namespace {
// One kind of thing that can be unlocked, as the different parts of the game know it. Null marks
// means there are no marks to redraw in the wardrobe, null names that nameOf has no single table
// to look in.
struct Offer {
    AdsUnlockKind      kind;
    UnlockType         pays;                           ///< what the settings know it as
    const char*        marks = nullptr;                ///< the wardrobe's name for them
    const LookTable*   names = nullptr;
};
// CharaChange has no row: characters are unlocked through the settings and not through a lock
// table, so SetUnlockItem, nameOf and Unlock each treat them apart.
const Offer offers[] = {
    {AdsUnlockKind::Cloth, UnlockType::Cloth, "Cloth"},
    {AdsUnlockKind::Hair, UnlockType::Hair, "Hair"},
    {AdsUnlockKind::Acce, UnlockType::HairAcce, "HairAcce", &LookData::HairAcceNames},
    {AdsUnlockKind::Glasses, UnlockType::Glasses, "Glasses", &LookData::GlassesNames},
    {AdsUnlockKind::EquipItem, UnlockType::EquipItem},
    {AdsUnlockKind::Mask, UnlockType::Mask, "Mask", &LookData::MaskNames},
    {AdsUnlockKind::Wings, UnlockType::Wings, "Wings", &LookData::WingsNames},
    {AdsUnlockKind::Tail, UnlockType::Tail, "Tail", &LookData::TailNames},
};

const Offer* offered(AdsUnlockKind kind) {
    auto found = std::ranges::find(offers, kind, &Offer::kind);
    return found == std::end(offers) ? nullptr : found;
}

/// Whose wardrobe it is: the player's, or that of the person in front.
int bodyKind() {
    // An open wardrobe goes first, because its wearer may be somebody other than the player; then
    // comes the character maker, then the player in town, and 0 if there is nobody.
    auto wardrobe = ChangeClothCanvasManager::Instance;
    if (wardrobe && wardrobe->object()->active()) return wardrobe->WearerKind;
    if (auto maker = CharaMakeManager::Instance) return maker->CharaNum;
    return TownPlayer::here() ? TownPlayer::now().m_CharaNum : 0;
}

std::string nameOf(AdsUnlockKind kind, int number) {
    const LookTable* outfits[] = {&LookData::ClothNameBoy, &LookData::ClothNameGirl, &LookData::ClothNameChildBoy, &LookData::ClothNameChildGirl};
    const char*      people[] = {"Boy player", "Girl player", "Little boy", "Little girl", "Cat butler"};
    auto             it = offered(kind);
    // A negative number turns into a huge one here and so fails the comparison with the list of
    // people. Number 4 gives "Cat butler".
    size_t           body = static_cast<size_t>(bodyKind()), which = static_cast<size_t>(number);
    if (kind == AdsUnlockKind::CharaChange && which < std::size(people)) return Localize::FindButton(people[which]);
    // Clothes have one table per body, 0 to 3. For another body this falls through to the last
    // line, which finds no names for clothes and returns an empty text.
    if (kind == AdsUnlockKind::Cloth && body < std::size(outfits)) return Localize::FindCloth((*outfits[body])[number]);
    return it && it->names ? Localize::FindCloth((*it->names)[number]) : "";
}

void tellFailure() {
    ButtonSetting::PlayButtonSoundBu();
    auto line = CanvasSystemMassageManager::Instance;
    if (!line) return;
    if (line->SetumeiObj) line->SetumeiObj->setActive(false);
    line->Show(Localize::FindKey("広告再生失敗しました"), 2);
}
}

void CanvasAdsUnlockManager::onWake() {
    // Set before the object may hide itself, so that others can still find the offer and open it.
    Instance = this;
    if (UnActiveOnStart) object()->setActive(false);
}

void CanvasAdsUnlockManager::SetUnlockItem(AdsUnlockKind kind, int number, Ref<Object> showAgain, UnlockType pays) {
    // What the settings call it wins over the kind passed in: Cloth together with UnlockType::Mask
    // becomes Mask. UnlockType::None matches no row and leaves the kind alone.
    if (auto it = std::ranges::find(offers, pays, &Offer::pays); it != std::end(offers)) kind = it->kind;
    if (pays == UnlockType::Character) kind = AdsUnlockKind::CharaChange;
    Unlocktype = kind;
    UnlockNum = number;
    ReActiveObj = showAgain;
    if (auto settings = Settings::Instance) {
        // Tails and characters leave adsType as it was.
        if (auto it = offered(kind); it && kind != AdsUnlockKind::Tail) settings->adsType = it->pays;
    }
    std::string name = nameOf(kind, number);
    if (!What) return;
    What->text = name;
    // The frame around the name goes away with it when there is no name to show.
    What->object()->parent()->setActive(!name.empty());
}

bool CanvasAdsUnlockManager::Ask(AdsUnlockKind kind, int number, Ref<Object> showAgain, UnlockType pays) {
    // Unlock takes everything from the fields set here, so this must come first.
    SetUnlockItem(kind, number, showAgain, pays);
    if (AdsManager::HasService()) object()->setActive(true);
    else Unlock();
    // True tells the caller that no window was opened and Unlock has already run; false that the
    // player still has to decide.
    return !AdsManager::HasService();
}

void CanvasAdsUnlockManager::ReActiveObjVisible(bool visible) {
    if (ReActiveObj) ReActiveObj->setActive(visible);
}

void CanvasAdsUnlockManager::Unlock() {
    // Asked once, so that all the steps below go by the same answer.
    bool given = AdsManager::RewardVideoOK();
    int  body = bodyKind();
    if (given && AdsManager::Instance) AdsManager::Instance->PlayMovieReward(-1);

    auto it = offered(Unlocktype);
    // True only for a character whose number lies within the list; a negative number becomes huge
    // and drops out.
    bool known = Unlocktype == AdsUnlockKind::CharaChange && static_cast<size_t>(UnlockNum) < SaveGameManager::Unlock_Chara.size();
    // A character who is open already gets neither a second unlocking nor the message of failure.
    if (known && SaveGameManager::Unlock_Chara[static_cast<size_t>(UnlockNum)]) known = false;       // nothing to do
    else if ((it || known) && !given) tellFailure();
    if (given && known && Settings::Instance) Settings::Instance->UnlockChara(UnlockNum);
    if (given && it) {
        auto locks = lockTable(it->pays, body);
        // False means open. A missing table or a number outside it changes nothing.
        if (locks && UnlockNum >= 0 && static_cast<size_t>(UnlockNum) < locks->size()) (*locks)[static_cast<size_t>(UnlockNum)] = false;
        LookData::SaveUnlock();
        if (auto wardrobe = ChangeClothCanvasManager::Instance; wardrobe && it->marks) wardrobe->ButtonAdsMarkRefresh(it->marks, body);
    }

    // Objects in town that depend on clothes or hair look again, whether or not something was
    // given.
    if ((Unlocktype == AdsUnlockKind::Cloth || Unlocktype == AdsUnlockKind::Hair) && TownPlayer::here())
        for (auto& hidden : TownOutfits::now().visibleObjOnUnlockCloth)
            if (hidden) hidden->CheckStart(false);
    if (auto menu = CanvasGameSettingManager::Instance) menu->UnlockRedraw();
    if (!given || !ReActiveObj) return;
    // An object with its own check decides for itself whether it still shows; others are simply
    // hidden.
    if (auto mark = ReActiveObj->get<VisibleObjUnlock>()) mark->Check();
    else ReActiveObjVisible(false);
}

static const Calls<ButtonSetting> calls{
    {"ButtonPlayMovieAndUnLock", [](ButtonSetting& button) {
        ButtonSetting::PlayButtonSound();
        button.CloseThisWindow();
        if (auto offer = CanvasAdsUnlockManager::Instance) offer->Unlock();
    }},
    {"ButtonShowUnlockCharaChange", [](ButtonSetting&, int character) {
        auto& open = SaveGameManager::Unlock_Chara;
        // Somebody already unlocked is played at once, without an offer.
        if (character >= 0 && static_cast<size_t>(character) < open.size() && open[static_cast<size_t>(character)]) return ButtonSetting::PlayAs(character);
        ButtonSetting::PlayButtonSound();
        auto offer = CanvasAdsUnlockManager::Instance;
        // With a service this only opens the window. Without one Ask returns true and the change
        // follows right away.
        if (offer && offer->Ask(AdsUnlockKind::CharaChange, character, nullptr, UnlockType::None)) ButtonSetting::PlayAs(character);
    }},
};
