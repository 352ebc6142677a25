#include "core/system_manager.hpp"

#include "combat/destroy_manager.hpp"
#include "core/fade_manager.hpp"
#include "core/invoker.hpp"
#include "maker/change_cloth_canvas_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/student_manager.hpp"
#include "online/adverts.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "player/ability.hpp"
#include "player/controller_handler.hpp"
#include "player/fly.hpp"
#include "player/health.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "save/canvas_game_setting_manager.hpp"
#include "save/canvas_system_massage_manager.hpp"
#include "save/frame_rate_counter.hpp"
#include "save/setting_manager.hpp"
#include "save/system_setting_manager.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/toggle_setting.hpp"

// Play stops in two ways: its input is shut, and time stands still. Whoever opens a page does both, `SousaCanvasActive`
// undoes both.

static void show(const Ref<Object>& page, bool on) {
    if (page && page->activeSelf() != on) page->setActive(on);
}
static bool isShown(const Ref<Object>& page) { return page && page->activeSelf(); }
template<class T> static Ref<Object> pageOf(const Ref<T>& manager) { return manager ? manager->object() : nullptr; }

static void allowInput(const Ref<Object>& body, bool on) {
    if (body) body->events().raise("OnAllowGameplayInput", {on});
}

static bool isDead(const Ref<Object>& body) {
    auto health = body ? body->get<Health>() : Ref<Health>();
    return health && health->m_CurrentHealth <= 0;
}

static void hideShortMessage() {
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

static void showBanner(bool on) {
    auto banner = BannerAdManager::Instance;
    if (!banner) return;
    if (on) banner->BannerShow();
    else banner->BannerHide();
}

// ---- The gate ----

void SystemManager::SousaCanvasActive(bool on) {
    if (on) SetDragThreshold_Game();
    ShowTouchRigCanvas(on);
    allowInput(m_Character, on);
    SetSmallButtonLayout();
    if (!on) return;
    Time::setScale(1);
    Time::setPhysicsStep(SavedFixedDeltaTime);         // whoever slowed the world down meanwhile
}

void SystemManager::ShowTouchRigCanvas(bool on) {
    if (!m_CanvasUserController || m_CanvasUserController->activeSelf() == on) return;
    m_CanvasUserController->setActive(on);
    if (on) ResumeDanceBGM();
    else PauseDanceBGM();
}

// ---- The menu ----

/// Who lies knocked out cannot be chosen.
static void markTheDead(const std::vector<Ref<Object>>& players) {
    auto menu = CanvasGameSettingManager::Instance;
    if (!menu) return;
    for (size_t i = 0; i < menu->MarkDown.size() && i < players.size(); i++) {
        auto& mark = menu->MarkDown[i];
        bool  dead = isDead(players[i]);
        if (!mark || mark->activeSelf() == dead) continue;
        mark->setActive(dead);
        if (auto button = mark->inParents<Button>(true)) button->interactable = !dead;
    }
}

void SystemManager::ShowGameSetting() {
    hideShortMessage();
    show(pageOf(CanvasCallFriendManager::Instance), false);
    MessageClose();
    show(m_CanvasFriendlyFire, false);
    SetDragThreshold_ScrollView();
    if (isShown(m_CanvasUserController)) {
        Time::setScale(0);
        allowInput(m_Character, false);
        showBanner(true);
    }
    ShowTouchRigCanvas(false);
    show(m_CanvasSystemSetting, false);
    show(m_CanvasGameSetting, true);
    if (auto menu = CanvasGameSettingManager::Instance) menu->UnlockRedraw();
    markTheDead(ChangeCharacter);
    BattleCntAdd({}, true);
    if (FreeMemoryFlag) {
        Invoker::InvokeDelayed([] { if (Instance) Instance->MemoryFreeInvoke(); }, 0.01f);
        ShowNowLoading(true);
        ProcessingTimer = 0.01f;
    }
    show(pageOf(ChangeClothCanvasManager::Instance), false);
}

void SystemManager::HideGameSetting() { show(m_CanvasGameSetting, false); }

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
static void labelGroups(Object& page, const SystemManager& game) {
    struct { const char* word; const Ref<Object>& group; } const groups[] = {
        {"Boy", game.CharacterBoys},       {"Girl", game.CharacterGirls}, {"Teacher", game.CharacterTeachers}, {"Shop", game.CharacterClerks},
        {"Police", game.CharacterPolices}, {"Car", game.CarObjs},         {"Enemy", game.CharacterEnemy},      {"Passerby", game.CharacterPasserby},
    };
    for (auto& label : page.allInChildren<ButtonONOFF>(true)) {
        auto text = label->object()->get<Text>();
        if (!text) continue;
        if (text->text != label->Shown) label->Words = text->text;     // another language, or for the first time
        label->Shown = label->Words;
        for (auto& [word, group] : groups)
            if (label->name().find(word) != std::string::npos) label->Shown += group && group->active() ? "ON" : "OFF";
        text->text = label->Shown;
    }
}

void SystemManager::ShowSystemSetting() {
    SousaCanvasActive(false);
    SetDragThreshold_ScrollView();
    if (StudentManager::Instance) StudentManager::Instance->RefreshNumberOfStudents();
    show(m_CanvasGameSetting, false);
    show(m_CanvasSystemSetting, true);
    if (!m_CanvasSystemSetting) return;
    showVolumes(*m_CanvasSystemSetting);
    labelGroups(*m_CanvasSystemSetting, *this);
    if (auto page = SystemSettingManager::Instance) page->Redraw();
}

void SystemManager::ReShowSystemSetting() {
    show(m_CanvasSystemSetting, false);
    // The game's own clock stands still behind the page.
    Invoker::InvokeDelayed([] { if (Instance) Instance->ReShowSystemSetting2(); }, 0.01f);
}

void SystemManager::ReShowSystemSetting2() { ShowSystemSetting(); }

// ---- Back to play ----

void SystemManager::SettingBack() {
    if (StudentManager::Instance) StudentManager::Instance->RefreshNumberOfStudents();
    SousaCanvasActive(true);
    show(m_CanvasSystemSetting, false);
    show(m_CanvasGameSetting, false);
    hideShortMessage();
    if (m_Fly && m_Fly->BigFlag) CameraStateReset();
    showBanner(false);
    if (!HeldBackMessage.empty()) MessageAdd(std::exchange(HeldBackMessage, {}), 3);
    if (isDead(m_Character)) ShowCanvasPlayVideoAd();
    later("SettingBackRecheck", 1);
}

void SystemManager::SettingBackRecheck() {
    bool held = isShown(m_CanvasGameSetting) || isShown(m_CanvasSystemSetting) || isShown(m_CanvasTalk) || isShown(m_CanvasCommand) ||
                isWaitingSentaku || isDead(m_Character);
    if (!held && Time::scale() == 1) SousaCanvasActive(true);
}

void SystemManager::ShowCanvasPlayVideoAd() {
    show(pageOf(CanvasPlayVideoAd::Instance), true);
    SousaCanvasActive(false);
}

void SystemManager::Title() {
    NowBackToTheTitle = true;
    showBanner(false);
    if (auto editor = CanvasCharaEditManager::Instance) editor->IgnoreCollision(false);
    setEnabled(false);
    if (auto meter = object()->get<FrameRateCounter>()) meter->setEnabled(false);
    Time::setScale(1);

    auto last = DestroyManager::Instance();
    for (size_t i = 0; i < 2 && i < ChangeCharacter.size(); i++) {
        auto& body = ChangeCharacter[i];
        if (!body) continue;
        if (auto input = body->get<PlayerInput>()) input->setEnabled(false);
        if (auto handler = body->get<ControllerHandler>()) handler->destroy();
        if (last) last->AddDestroyObj(body);
    }
    if (last) last->AddDestroyObj(object());
    if (auto fader = FadeManager::Instance()) fader->LoadScene("Title", 1);
    if (SettingManager::Instance) SettingManager::Instance->EnemyOFF = false;
}

// ---- What joins and leaves while the game runs ----

Ref<Component> SystemManager::AddAbility(Ref<RigidbodyCharacterController> motor, const std::string& abilityType, const std::string& inputName,
                                         AbilityStartType start, AbilityStopType stop) {
    if (!motor) return {};
    auto added = motor->object()->add(abilityType);
    auto ability = componentAs<Ability>(added.get());
    if (!ability) throw std::invalid_argument(abilityType + " is no ability");
    ability->m_InputName = inputName;
    ability->m_StartType = start;
    ability->m_StopType = stop;
    ability->m_Index = static_cast<int>(motor->m_Abilities.size());
    motor->m_Abilities.push_back(ability);
    return added;
}

// A door may leave while the doors are being moved: its place stays, empty, for the next one.
void SystemManager::DoorAnimeObjSet(Ref<DoorOpen> door) {
    if (std::find(DoorAnimeObj.begin(), DoorAnimeObj.end(), door) != DoorAnimeObj.end()) return;
    auto free = std::find(DoorAnimeObj.begin(), DoorAnimeObj.end(), Ref<DoorOpen>());
    if (free != DoorAnimeObj.end()) *free = door;
    else DoorAnimeObj.push_back(door);
}

void SystemManager::DoorAnimeObjDestory(Ref<DoorOpen> door) { std::replace(DoorAnimeObj.begin(), DoorAnimeObj.end(), door, Ref<DoorOpen>()); }

void SystemManager::LogMessage(const std::string& text) { logInformation(text); }
