#include "player/input_manager.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/canvas_pos_scale.hpp"
#include "looks/chara_make_manager.hpp"
#include "people/character_status.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_player.hpp"
#include "ui/calls.hpp"
#include "ui/system_setting_manager.hpp"

#include <charconv>
#include <cmath>

static const Register<InputManager> type("InputManager", [](Fields<InputManager>& it) {
    it.field("inputField", &InputManager::inputField);
    it.field("typenum", &InputManager::typenum);
    it.handler("InputPropsSaveTitleName", &InputManager::InputPropsSaveTitleName);
});
static const Calls<InputManager> buttons{
    {"InputName", &InputManager::InputName},
    {"InputChatText", &InputManager::InputChatText},
    {"InputTransform", &InputManager::InputTransform},
};

constexpr float Largest = 10'000;                      // metres, degrees or times: the whole map lies within it

std::optional<float> InputManager::NumberIn(const std::string& text) {
    size_t from = text.find_first_not_of(" +"), to = text.find_last_not_of(' ');
    if (from == text.npos) return {};
    float value = 0;
    const char* end = text.data() + to + 1;
    auto  read = std::from_chars(text.data() + from, end, value);
    if (read.ec != std::errc{} || read.ptr != end || !std::isfinite(value) || std::abs(value) > Largest) return {};
    return value;
}

/// Lists of shared props tell their fields apart by line breaks and "<split>": no title may forge another field.
static std::string plainTitle(std::string text) {
    std::erase_if(text, [](unsigned char byte) { return byte < ' ' || byte == 127; });
    const std::string mark = "<split>";
    for (size_t at; (at = text.find(mark)) != text.npos;) text.erase(at, mark.size());
    return text;
}

void InputManager::onWake() { inputField = object()->get<TextField>(); }

void InputManager::InputName() {
    if (!inputField || inputField->text.find_first_not_of(" ") == std::string::npos) return;        // the nameless could never speak
    if (auto maker = CharaMakeManager::Instance) return maker->SetName(inputField->text);

    auto editor = CanvasCharaEditManager::Instance;
    auto town = TownPlayer::here();
    if (!editor || !editor->EditCharaStatus || !town) return;
    editor->EditCharaStatus->Name = inputField->text;
    editor->EditCharaStatus->NameChange = true;
    if (editor->EditCharaStatus != town->m_CharacterStatus || !SaveGameManager::Instance) return;
    auto& named = SaveGameManager::Instance->ChangedNameSaveFlag;
    if (static_cast<size_t>(town->m_CharaNum) < named.size()) named[town->m_CharaNum] = true;
}

void InputManager::InputChatText() {
    if (inputField) SystemSettingManager::CharaEditChatStr = inputField->text;
}

void InputManager::InputTransform() {
    auto panel = CanvasPosScale::Instance;
    auto typed = inputField ? NumberIn(inputField->text) : std::nullopt;
    if (!panel || !panel->active() || !typed) return;
    float value = typed.value_or(0);
    if (typenum <= 2) panel->SetTransformPos(value, typenum);
    else if (typenum <= 5) panel->SetTransformRotate(value, typenum);
    else panel->SetTransformScale(value, typenum);
}

void InputManager::InputPropsSaveTitleName() {
    auto editor = CanvasCharaEditManager::Instance;
    if (!inputField || !editor) return;
    auto title = plainTitle(inputField->text);
    if (editor->SaveSlotNum >= 0 && editor->SaveSlotNum < editor->PropsTitles.size()) editor->PropsTitles[editor->SaveSlotNum] = title;
    if (editor->NowPropsTitleText) editor->NowPropsTitleText->text = title;
}
