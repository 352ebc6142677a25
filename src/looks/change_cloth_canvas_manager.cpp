/*
 * Runs the wardrobe page, for the player or for the person in front of them. Show settles who is
 * dressed and which list is open; a list is built when first needed and kept for its part and
 * kind. A tap goes through Press, which checks pause, room and lock, and on to Wear, which dresses
 * the body. The tabs call Show again with another Cate. While the player is the one dressed, the
 * camera stays shifted until the page is switched off.
 */
#include "looks/change_cloth_canvas_manager.hpp"

#include "looks/character_base_manager.hpp"
#include "looks/chosen_look.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/wear_list.hpp"
#include "npc/character_ai.hpp"
#include "online/adverts.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

using Wardrobe = ChangeClothCanvasManager;

static const Register<Wardrobe> type("ChangeClothCanvasManager", [](Fields<Wardrobe>& it) {
    it.field("NowPlayer", &Wardrobe::NowPlayer); it.field("MobObj", &Wardrobe::MobObj); it.field("ResetButton", &Wardrobe::ResetButton);
    it.field("ResetButtonHat", &Wardrobe::ResetButtonHat); it.field("MaskButton", &Wardrobe::MaskButton);
});

void Wardrobe::onWake() {
    // The buttons reach the page through Instance, so it is set before the page hides itself.
    Instance = this;
    object()->setActive(false);
}

// ---- Opening ----

Ref<Object> Wardrobe::wearer() const { return NowPlayer ? TownPlayer::now().m_Character : MobObj; }

void Wardrobe::Show(bool forPlayer) {
    auto& town = TownPlayer::now();
    auto  partner = town.m_CharacterStatus ? town.m_CharacterStatus->GiveChara : Ref<Object>();
    if (!forPlayer && !partner) return;
    NowPlayer = forPlayer;
    MobObj = forPlayer ? Ref<Object>() : partner;
    auto who = forPlayer ? Ref<CharacterStatus>() : partner->get<CharacterStatus>();
    // Somebody helped is only ever 0 or 1, with 1 also standing in when there is no status; just
    // the player can have the other kinds.
    WearerKind = forPlayer ? town.m_CharaNum : who && who->Sex == 0 ? 0 : 1;
    if (!LookData::ClothStr(WearerKind)) return;          // a cat butler keeps his tailcoat on

    object()->setActive(true);
    TownCamera::now().SetDragThreshold_ScrollView();
    for (auto& other : lists_) show(other.second, false);
    // A pair not seen before gets an empty entry here, filled at once. The marks are set anew at
    // each opening, since locks may have changed meanwhile.
    auto& list = lists_[{Cate, WearerKind}];
    if (!list) list = makeWearList(object()->find("Page/Paper/Rows"), Cate, WearerKind, "ButtonSetting.ButtonShowUnlockClothGame");
    show(list, true);
    markWearList(list, Cate, WearerKind, -1);
    show(ResetButton, !forPlayer);
    show(ResetButtonHat, Cate == EditType::HairAcce);
    show(MaskButton, Cate == EditType::Mask);
    pressed_ = Time::real();
    if (forPlayer) showThemselves();
}

void Wardrobe::ButtonAdsMarkRefresh(const std::string& category, int bodyKind) {
    auto part = wearNamed(category);
    // A list that was never opened needs no refresh; Show marks it when it is built.
    auto list = lists_.find({part, bodyKind});
    if (list != lists_.end() && list->second) markWearList(list->second, part, bodyKind, -1);
}

/// The room lies behind who stands at a wardrobe: they turn round in it to be seen, left of the page.
void Wardrobe::showThemselves() {
    auto camera = TownCamera::now().m_CameraController;
    auto player = TownPlayer::now().m_Character;
    // Does its work once per body. A new outfit can bring a new body, which no longer equals seen_
    // and so passes.
    if (!camera || !player || player == seen_) return;
    constexpr float freeMiddle = 245;                  // units from the left
    Vec2 screen = Canvas::wholeScreen().size;
    // Half the width less the wanted middle, in screen heights: at 1280 by 720 that is (640 - 245)
    // / 720, about 0.55.
    camera->Aside = (screen.x / 2 - freeMiddle) / screen.y;
    // Turned round once per opening; a body that comes later is not turned again.
    if (!turned_) player->setAngles({0, camera->m_Yaw + 180, 0});
    turned_ = true;
    seen_ = player;
}

void Wardrobe::onStep() {
    if (NowPlayer && TownPlayer::here()) showThemselves();
}

void Wardrobe::onDisable() {
    auto camera = TownCamera::here() ? TownCamera::now().m_CameraController : nullptr;
    // turned_ tells that this page did the shifting; otherwise the camera's Aside is left alone.
    if (turned_ && camera) camera->Aside = 0;
    turned_ = false;
    seen_ = nullptr;
}

void Wardrobe::close() {
    object()->setActive(false);
    TownMenus::now().SousaCanvasActive(true);
    MobObj = {};
}

// ---- Changing ----

void Wardrobe::Press(int number) {
    constexpr double pause = .3;                       // real seconds: nobody changes twice with one tap
    // After a tap at 10.0 one at 10.2 is dropped and one at 10.4 counts. A dropped tap doesn't
    // prolong the pause. Helping somebody needs none, as the page closes after one choice.
    if (NowPlayer && Time::real() - pressed_ < pause) return;
    pressed_ = Time::real();
    // Outfits and number 0 skip the question of room. A refusal needs no word here, because
    // LeavesRoom gives the sound and the message itself.
    if (auto body = wearer(); body && number != 0 && Cate != EditType::Cloth && !Dressing::LeavesRoom(*body, Cate)) return;
    if (!isLocked(Cate, WearerKind, number)) {
        ButtonSetting::PlayButtonSoundEnter();
        return Wear(Cate, number);
    }
    ButtonSetting::PlayButtonSound();
    const std::pair<EditType, AdsUnlockKind> kinds[] = {{EditType::Cloth, AdsUnlockKind::Cloth}, {EditType::Hair, AdsUnlockKind::Hair}, {EditType::Glasses, AdsUnlockKind::Glasses},
                                                        {EditType::HairAcce, AdsUnlockKind::Acce}, {EditType::Mask, AdsUnlockKind::Mask}};
    auto window = CanvasAdsUnlockManager::Instance;
    // The result is used without asking whether anything was found, so a part that can be locked
    // needs its entry in kinds.
    auto kind = std::ranges::find(kinds, Cate, &std::pair<EditType, AdsUnlockKind>::first)->second;
    // Worn at once only if Ask says yes; otherwise the tap ends here.
    if (window && window->Ask(kind, number, {}, UnlockType::None)) Wear(Cate, number);
}

/// All four bodies know the outfit by the same number, whoever is played.
static void changeOutfit(int number) {
    auto& town = TownOutfits::now();
    // Five places, of which 0 to 3 are filled, one for each kind. The number must exist in all
    // four lists.
    town.ClothObjFileName = List<std::string>(5);
    for (int kind = 0; kind < 4; kind++) town.ClothObjFileName[kind] = (*LookData::ClothStr(kind))[number];
    TownPrompts::now().VisibleObjChangeCloth = {};
    town.ChangeClothPlayer(TownPlayer::now().m_Character, false, true, {});
}

void Wardrobe::Wear(EditType part, int number) {
    auto body = wearer();
    if (!body) return;
    switch (part) {
    case EditType::Hair: Dressing::ChangeHair(body, number); break;
    case EditType::Glasses: Dressing::ChangeGlasses(body, number); break;
    case EditType::HairAcce: Dressing::ChangeHairAcce(body, number); break;
    case EditType::Mask: Dressing::ChangeMask(body, number); break;
    default:
        if (NowPlayer) changeOutfit(number);
        else if (auto mind = body->get<CharacterAI>()) {
            // People of the town go by cloth types, with one table for kind 0 and one for the
            // rest.
            auto& types = WearerKind == 0 ? CharacterBaseManager::ClothTypeMobBoy : CharacterBaseManager::ClothTypeMobGirl;
            mind->ChangeClothStart(at(types, number));
        }
    }
    if (!NowPlayer) return close();
    // Colours chosen for the former glasses, hat or mask don't pass to the new one; outfit and
    // hair are left out of this.
    if (part != EditType::Cloth && part != EditType::Hair) forgetColours(WearerKind, part);
}

void Wardrobe::Undress() {
    if (auto mind = MobObj ? MobObj->get<CharacterAI>() : nullptr) mind->ResetCloth(false, true);
    close();
}

void Wardrobe::HatOff() {
    if (auto body = wearer()) Dressing::ChangeHairAcce(body, 0);
}

void Wardrobe::MaskOnOff() {
    auto body = wearer();
    if (!body) return;
    auto info = body->get<MaterialChangeColorInfo>();
    auto worn = body->inChildren<MaskScript>(true);
    // A mask that belongs to the outfit counts as none chosen, so the tap puts one on. Only a
    // chosen mask is taken off.
    bool on = !worn || (info && info->Mask == worn->object());
    if (on && !Dressing::LeavesRoom(*body, EditType::Mask)) return;
    // The bool serves as the number: 1 puts on the first mask, 0 takes it off.
    Dressing::ChangeMask(body, on);
    if (!NowPlayer) return;
    forgetColours(WearerKind, EditType::Mask);
    if (auto settings = SettingManager::Instance) settings->MaskSaveFlag = true;
    if (WearerKind < LookData::Charas) at(LookData::MaskNum, WearerKind) = on;
}

// ---- Its buttons ----

template<void (Wardrobe::*Act)()> static void act(ButtonSetting&) {
    ButtonSetting::PlayButtonSound();
    if (Wardrobe::Instance) (Wardrobe::Instance.get()->*Act)();
}

// ChangeClothGame goes straight to Wear, past the checks for pause, room and lock in Press.
static const Calls<ButtonSetting> buttons{
    {"ButtonShowUnlockClothGame", [](ButtonSetting&, int number) { Wardrobe::Instance->Press(number); }},
    {"ChangeClothGame", [](ButtonSetting&, int number) { Wardrobe::Instance->Wear(EditType::Cloth, number); }},
    {"ChangeClothMobReset", act<&Wardrobe::Undress>},
    {"ChangeClothHatReset", act<&Wardrobe::HatOff>},
    {"ChangeMaskMob", act<&Wardrobe::MaskOnOff>},
};
static const Calls<ToggleSetting> toggles{
    {"ChangeCostumeCateInGame", [](ToggleSetting& tab, bool on) {
        auto wardrobe = Wardrobe::Instance;
        // Ignores the tab that is being switched off, and tabs that report while the page is
        // hidden.
        if (!on || !wardrobe || !wardrobe->object()->active()) return;
        wardrobe->Cate = static_cast<EditType>(tab.num);
        wardrobe->Show(wardrobe->NowPlayer);
    }},
};
