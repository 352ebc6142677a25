#include "town/town_menus.hpp"

#include "combat/condition.hpp"
#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "effects/destroy_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/student_manager.hpp"
#include "online/adverts.hpp"
#include "people/abilities/ability.hpp"
#include "people/abilities/fly.hpp"
#include "platform/contains.hpp"
#include "platform/events.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "start/fade_manager.hpp"
#include "town/system_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_memory.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_game_setting_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"
#include "ui/frame_rate_counter.hpp"
#include "ui/toggle_setting.hpp"

// Play stops in two ways: its input is shut, and time stands still. Whoever opens a page does both, `SousaCanvasActive`
// undoes both.

template<class T> static Ref<Object> pageOf(const Ref<T>& manager) { return manager ? manager->object() : nullptr; }

static void allowInput(const Ref<Object>& body, bool on) {
    if (body) body->events().raise("OnAllowGameplayInput", {on});
}

static void hideShortMessage() {
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

/// All other words are hidden with the buttons.
static void tellWayBack() {
    constexpr float read = 6;                          // seconds
    if (auto line = CanvasSystemMassageManager::Instance) line->Show(Localize::FindMessage("Buttons are hidden"), read);
}

static void showBanner(bool on) {
    auto banner = BannerAdManager::Instance;
    if (!banner) return;
    if (on) banner->BannerShow();
    else banner->BannerHide();
}

// ---- The gate ----

void TownMenus::SousaCanvasActive(bool on) {
    TownCamera::now().SetDragThreshold_ScrollView();   // also in play: some pages leave the player free to walk
    ShowTouchRigCanvas(on);
    allowInput(TownPlayer::now().m_Character, on);
    TownButtons::now().SetSmallButtonLayout();
    if (!on) return;
    Time::setScale(1);
    Time::setPhysicsStep(SavedFixedDeltaTime);         // whoever slowed the world down meanwhile
}

void TownMenus::ShowTouchRigCanvas(bool on) {
    if (!m_CanvasUserController || m_CanvasUserController->activeSelf() == on) return;
    m_CanvasUserController->setActive(on);
    if (on) TownMusic::now().ResumeDanceBGM();
    else TownMusic::now().PauseDanceBGM();
}

// ---- The menu ----

/// Who lies knocked out cannot be chosen.
static void markTheDead(const std::vector<Ref<Object>>& players) {
    auto menu = CanvasGameSettingManager::Instance;
    if (!menu) return;
    for (size_t i = 0; i < menu->MarkDown.size() && i < players.size(); i++) {
        auto& mark = menu->MarkDown[i];
        bool  dead = knockedOut(players[i]);
        if (!mark || mark->activeSelf() == dead) continue;
        mark->setActive(dead);
        if (auto button = mark->inParents<Button>(true)) button->interactable = !dead;
    }
}

void TownMenus::ShowGameSetting() {
    auto& messages = TownMessages::now();
    auto& player = TownPlayer::now();
    hideShortMessage();
    messages.MessageClose();
    show(m_CanvasFriendlyFire, false);
    TownCamera::now().SetDragThreshold_ScrollView();
    if (isShown(m_CanvasUserController)) {
        Time::setScale(0);
        allowInput(player.m_Character, false);
        showBanner(true);
    }
    ShowTouchRigCanvas(false);
    show(m_CanvasSystemSetting, false);
    show(m_CanvasGameSetting, true);
    if (auto menu = CanvasGameSettingManager::Instance) menu->UnlockRedraw();
    markTheDead(player.ChangeCharacter);
    TownMusic::now().BattleCntAdd({}, true);
    if (TownMemory::now().FreeMemoryFlag) {
        Invoker::InvokeDelayed([] { if (TownMemory::here()) TownMemory::now().MemoryFreeInvoke(); }, 0.01f);
        messages.ShowNowLoading(true);
        messages.ProcessingTimer = 0.01f;
    }
}

/// While no button is seen, this one gives all of them back.
void TownMenus::MenuPressed() {
    auto settings = SettingManager::Instance;
    if (!settings || !settings->HideUIFlag) return ShowGameSetting();
    settings->HideUIFlag = false;
    settings->SaveSystem(true);
    HideUI(false);
    hideShortMessage();
}

void TownMenus::HideGameSetting() { show(m_CanvasGameSetting, false); }

// ---- The page of settings ----

static void showVolumes(Object& page) {
    auto sliders = page.allInChildren<Slider>(true);
    auto sound = sliders.size() >= 3 ? SoundManager::Instance() : Ref<SoundManager>();
    if (!sound) return;
    sliders[0]->setSilently(sound->volume.bgm);
    sliders[1]->setSilently(sound->volume.se);
    sliders[2]->setSilently(sound->volume.voice);
}

/// "Cars ON": the label's own words, and whether that group is about.
static void labelGroups(Object& page, const TownPlaces& game) {
    struct { const char* word; const Ref<Object>& group; } const groups[] = {
        {"Boy", game.CharacterBoys},       {"Girl", game.CharacterGirls}, {"Teacher", game.CharacterTeachers}, {"Shop", game.CharacterClerks},
        {"Police", game.CharacterPolices}, {"Car", game.CarObjs},         {"Enemy", game.CharacterEnemy},      {"Passerby", game.CharacterPasserby},
    };
    for (auto& label : page.allInChildren<ButtonONOFF>(true)) {
        auto text = label->object()->get<Text>();
        if (!text) continue;
        if (text->text != label->Shown) label->Words = text->text;     // another language, or for the first time
        label->Shown = label->Words;
        auto button = label->object()->parent();
        for (auto& [word, group] : groups)
            if (contains(label->name(), word) || (button && contains(button->name(), word))) label->Shown += group && group->active() ? "ON" : "OFF";
        text->text = label->Shown;
    }
}

void TownMenus::ShowSystemSetting() {
    SousaCanvasActive(false);
    TownCamera::now().SetDragThreshold_ScrollView();
    if (StudentManager::Instance) StudentManager::Instance->RefreshNumberOfStudents();
    show(m_CanvasGameSetting, false);
    show(m_CanvasSystemSetting, true);
    if (!m_CanvasSystemSetting) return;
    showVolumes(*m_CanvasSystemSetting);
    labelGroups(*m_CanvasSystemSetting, TownPlaces::now());
}

void TownMenus::ReShowSystemSetting() {
    show(m_CanvasSystemSetting, false);
    // The game's own clock stands still behind the page.
    Invoker::InvokeDelayed([] { if (TownMenus::here()) TownMenus::now().ReShowSystemSetting2(); }, 0.01f);
}

void TownMenus::ReShowSystemSetting2() { ShowSystemSetting(); }

// ---- Back to play ----

static const Calls<SystemManager> buttons{{"SettingBack", &TownMenus::SettingBack}};

void TownMenus::SettingBack() {
    auto& player = TownPlayer::now();
    auto& messages = TownMessages::now();
    if (StudentManager::Instance) StudentManager::Instance->RefreshNumberOfStudents();
    SousaCanvasActive(true);
    show(m_CanvasSystemSetting, false);
    show(m_CanvasGameSetting, false);
    hideShortMessage();
    if (SettingManager::Instance && SettingManager::Instance->HideUIFlag) tellWayBack();
    showBanner(false);
    if (!messages.HeldBackMessage.empty()) messages.MessageAdd(std::exchange(messages.HeldBackMessage, {}), 3);
    if (knockedOut(player.m_Character)) ShowCanvasPlayVideoAd();
    hub().later("SettingBackRecheck", 1);
}

void TownMenus::SettingBackRecheck() {
    auto& talk = TownTalk::now();
    bool held = isShown(m_CanvasGameSetting) || isShown(m_CanvasSystemSetting) || isShown(talk.m_CanvasTalk) || isShown(talk.m_CanvasCommand) ||
                talk.isWaitingSentaku || knockedOut(TownPlayer::now().m_Character);
    if (!held && Time::scale() == 1) SousaCanvasActive(true);
}

void TownMenus::ShowCanvasPlayVideoAd() {
    show(pageOf(CanvasPlayVideoAd::Instance), true);
    SousaCanvasActive(false);
}

void TownMenus::HideCanvasPlayVideoAd() {
    auto window = pageOf(CanvasPlayVideoAd::Instance);
    if (!isShown(window) || knockedOut(TownPlayer::now().m_Character)) return;
    show(window, false);
    SousaCanvasActive(true);
}

void TownMenus::Title() {
    auto& player = TownPlayer::now();
    NowBackToTheTitle = true;
    showBanner(false);
    if (auto editor = CanvasCharaEditManager::Instance) editor->IgnoreCollision(false);
    hub().setEnabled(false);
    if (auto meter = hub().object()->get<FrameRateCounter>()) meter->setEnabled(false);
    Time::setScale(1);

    auto last = DestroyManager::Instance();
    for (size_t i = 0; i < 2 && i < player.ChangeCharacter.size(); i++) {
        auto& body = player.ChangeCharacter[i];
        if (!body) continue;
        if (auto input = body->get<PlayerInput>()) input->setEnabled(false);
        if (auto handler = body->get<ControllerHandler>()) handler->destroy();
        if (last) last->AddDestroyObj(body);
    }
    if (last) last->AddDestroyObj(hub().object());
    if (auto fader = FadeManager::Instance()) fader->LoadScene("Title", 1);
    if (SettingManager::Instance) SettingManager::Instance->EnemyOFF = false;
}

// ---- A clean picture ----

void TownMenus::HideUI(bool hide) {
    std::erase(HideUIsList, Ref<Object>());
    for (auto* list : {&HideUIs, &HideUIsList})
        for (auto& thing : *list) show(thing, !hide);
    for (auto& trigger : TownPrompts::now().ChangeClothTriggers)
        if (trigger)
            for (auto& mark : trigger->allInChildren<Renderer>(true)) mark->setEnabled(!hide);
    // Too faint to be seen, but a thumb still finds them: one can go on, and come back to the menu.
    constexpr float unseen = .003f;
    if (auto buttons = m_CanvasUserController ? m_CanvasUserController->get<Veil>() : Ref<Veil>()) buttons->strength = hide ? unseen : 1;
}
