#include "maker/change_cloth_canvas_manager.hpp"

#include "characters/character_base_manager.hpp"
#include "characters/character_status.hpp"
#include "look/markers.hpp"
#include "maker/chara_make_manager.hpp"
#include "maker/material_change_color_info.hpp"
#include "maker/wear_list.hpp"
#include "npc/character_ai.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/town_camera.hpp"
#include "player/town_menus.hpp"
#include "player/town_outfits.hpp"
#include "player/town_player.hpp"
#include "player/town_prompts.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

using Maker = CharaMakeManager;
using Wardrobe = ChangeClothCanvasManager;

static const Register<Wardrobe> type("ChangeClothCanvasManager", [](Fields<Wardrobe>& it) {
    it.field("NowPlayer", &Wardrobe::NowPlayer); it.field("MobObj", &Wardrobe::MobObj); it.field("ResetButton", &Wardrobe::ResetButton);
    it.field("ResetButtonHat", &Wardrobe::ResetButtonHat); it.field("MaskButton", &Wardrobe::MaskButton);
});

void Wardrobe::onWake() {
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
    WearerKind = forPlayer ? town.m_CharaNum : who && who->Sex == 0 ? 0 : 1;
    if (!Maker::ClothStr(WearerKind)) return;          // a cat butler keeps his tailcoat on

    object()->setActive(true);
    TownCamera::now().SetDragThreshold_ScrollView();
    for (auto& other : lists_) show(other.second, false);
    auto& list = lists_[{Cate, WearerKind}];
    if (!list) list = makeWearList(object()->find("Page/Paper/Rows"), Cate, WearerKind, "ButtonSetting.ButtonShowUnlockClothGame");
    show(list, true);
    markWearList(list, Cate, WearerKind, -1);
    show(ResetButton, !forPlayer);
    show(ResetButtonHat, Cate == EditType::HairAcce);
    show(MaskButton, Cate == EditType::Mask);
    pressed_ = Time::real();
    if (forPlayer) comeRound(false);
}

void Wardrobe::ButtonAdsMarkRefresh(const std::string& category, int bodyKind) {
    auto part = wearNamed(category);
    auto list = lists_.find({part, bodyKind});
    if (list != lists_.end() && list->second) markWearList(list->second, part, bodyKind, -1);
}

/// The camera looks from the front, so far aside that the page hides nobody.
void Wardrobe::comeRound(bool atOnce) {
    auto& town = TownCamera::now();
    auto  camera = town.m_CameraController;
    seen_ = TownPlayer::now().m_Character;
    if (!camera || !seen_) return;
    constexpr float freeMiddle = 245, middle = 975 / 2.f, high = 450;      // units
    if (!view_) view_ = camera->GetCameraOffset();
    float angle = Camera::main() ? Camera::main()->fieldOfView : 60, away = std::abs(view_->z);
    camera->SetCameraOffset(*view_ + Right * ((middle - freeMiddle) * 2 * away * std::tan(radians(angle / 2)) / high));
    float front = seen_->angles().y + 180;
    if (atOnce) camera->ImmediatePosition(Quat::angles(camera->m_Pitch, front, 0));
    else camera->Turn(turnBetween(camera->m_Yaw, front), 0);
}

/// New clothes are a new body, and the camera goes behind it.
void Wardrobe::onStep() {
    if (NowPlayer && TownPlayer::here() && TownPlayer::now().m_Character != seen_) comeRound(true);
}

void Wardrobe::onDisable() {
    auto camera = TownCamera::here() ? TownCamera::now().m_CameraController : nullptr;
    if (view_ && camera) camera->SetCameraOffset(*view_);
    view_.reset();
}

void Wardrobe::close() {
    object()->setActive(false);
    TownMenus::now().SousaCanvasActive(true);
    MobObj = {};
}

// ---- Changing ----

void Wardrobe::Press(int number) {
    constexpr double pause = .3;                       // real seconds: nobody changes twice with one tap
    if (NowPlayer && Time::real() - pressed_ < pause) return;
    pressed_ = Time::real();
    if (!isLocked(Cate, WearerKind, number)) {
        ButtonSetting::PlayButtonSoundEnter();
        return Wear(Cate, number);
    }
    ButtonSetting::PlayButtonSound();
    const std::pair<EditType, AdsUnlockKind> kinds[] = {{EditType::Cloth, AdsUnlockKind::Cloth}, {EditType::Hair, AdsUnlockKind::Hair}, {EditType::Glasses, AdsUnlockKind::Glasses},
                                                        {EditType::HairAcce, AdsUnlockKind::Acce}, {EditType::Mask, AdsUnlockKind::Mask}};
    auto window = CanvasAdsUnlockManager::Instance;
    if (!window) return;
    window->object()->setActive(true);
    window->SetUnlockItem(std::ranges::find(kinds, Cate, &std::pair<EditType, AdsUnlockKind>::first)->second, number, {}, UnlockType::None);
}

/// All four bodies know the outfit by the same number, whoever is played.
static void changeOutfit(int number) {
    auto& town = TownOutfits::now();
    town.ClothObjFileName = List<std::string>(5);
    for (int kind = 0; kind < 4; kind++) town.ClothObjFileName[kind] = (*Maker::ClothStr(kind))[number];
    TownPrompts::now().VisibleObjChangeCloth = {};
    town.ChangeClothPlayer(TownPlayer::now().m_Character, false, true, {});
}

void Wardrobe::Wear(EditType part, int number) {
    auto body = wearer();
    if (!body) return;
    switch (part) {
    case EditType::Hair: Maker::ChangeHair(body, number); break;
    case EditType::Glasses: Maker::ChangeGlasses(body, number); break;
    case EditType::HairAcce: Maker::ChangeHairAcce(body, number); break;
    case EditType::Mask: Maker::ChangeMask(body, number); break;
    default:
        if (NowPlayer) changeOutfit(number);
        else if (auto mind = body->get<CharacterAI>()) {
            auto& types = WearerKind == 0 ? CharacterBaseManager::ClothTypeMobBoy : CharacterBaseManager::ClothTypeMobGirl;
            mind->ChangeClothStart(at(types, number));
        }
    }
    if (!NowPlayer) return close();
    if (int* code = WearerKind < 2 ? Maker::ChosenColor(WearerKind, part, 0) : nullptr; code && part != EditType::Cloth && part != EditType::Hair) *code = -1;
}

void Wardrobe::Undress() {
    if (auto mind = MobObj ? MobObj->get<CharacterAI>() : nullptr) mind->ResetCloth(false, true);
    close();
}

void Wardrobe::HatOff() {
    auto body = wearer();
    if (!body) return;
    Maker::ChangeHairAcce(body, 0);
    if (auto info = body->get<MaterialChangeColorInfo>(); info && info->HairAcce) info->HairAcce->setActive(true);
}

void Wardrobe::MaskOnOff() {
    auto body = wearer();
    if (!body) return;
    auto info = body->get<MaterialChangeColorInfo>();
    auto worn = body->inChildren<MaskScript>(true);
    bool on = !worn || (info && info->Mask == worn->object());
    Maker::ChangeMask(body, on);
    if (!NowPlayer) return;
    if (auto settings = SettingManager::Instance) settings->MaskSaveFlag = true;
    if (WearerKind < Maker::Charas) at(Maker::MaskNum, WearerKind) = on;
}

// ---- Its buttons ----

template<void (Wardrobe::*Act)()> static void act(ButtonSetting&) {
    ButtonSetting::PlayButtonSound();
    if (Wardrobe::Instance) (Wardrobe::Instance.get()->*Act)();
}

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
        if (!on || !wardrobe || !wardrobe->object()->active()) return;
        wardrobe->Cate = static_cast<EditType>(tab.num);
        wardrobe->Show(wardrobe->NowPlayer);
    }},
};
