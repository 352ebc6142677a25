#include "player/controller_handler.hpp"

#include "combat/weapon_manager.hpp"
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "inventory/inventory.hpp"
#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "talk/sentaku_manager.hpp"
#include "town/town_messages.hpp"
#include "town/town_talk.hpp"
#include "ui/button_setting.hpp"

// From stick and buttons to the controlled body.

static const Register<PlayerInput> input("PlayerInput");
static const Register<ControllerHandler> controller("ControllerHandler", [](Fields<ControllerHandler>& it) {
    it.handler("OnAllowGameplayInput", &ControllerHandler::OnAllowGameplayInput);
});
static const Register<InventoryHandler> inventory("InventoryHandler", [](Fields<InventoryHandler>& it) {
    it.handler("OnAllowGameplayInput", &InventoryHandler::OnAllowGameplayInput);
});

void ControllerHandler::onWake() {
    m_Controller = object()->get<RigidbodyCharacterController>();
    object()->events().listen("OnAllowGameplayInput", this, "OnAllowGameplayInput");
}

void ControllerHandler::OnAllowGameplayInput(bool allow) { AllowGameplayInput = allow; }

void ControllerHandler::onPhysicsStep() {
    static const std::string across = "Horizontal", upright = "Vertical";
    auto  camera = Camera::main();
    Quat  look = camera ? camera->object()->rotation() : object()->rotation();
    float x = AllowGameplayInput ? TouchControls::axis(across) : 0, z = AllowGameplayInput ? TouchControls::axis(upright) : 0;
    m_Controller->Move(x, z, look);
}

/// One press starts or ends one ability: the strongest that can. What the Action button does is chosen elsewhere, among all that is offered.
void ControllerHandler::onStep() {
    if (!AllowGameplayInput) return;
    std::string used;
    for (size_t i = 0; i < m_Controller->m_Abilities.size(); i++) {
        Ref<Ability> one = m_Controller->m_Abilities[i];
        if (!one || one->m_InputName.empty() || one->m_InputName == "Action" || one->m_InputName == used) continue;
        if (one->m_Active && one->m_StopType == AbilityStopType::ButtonUp && !TouchControls::held(one->m_InputName)) m_Controller->TryStopAbility(one);
        if (!TouchControls::pressed(one->m_InputName)) continue;
        bool counts = one->m_StartType == AbilityStartType::ButtonDown || (one->m_StartType == AbilityStartType::DoublePress && IsSecondPress(one->m_InputName));
        if (one->m_Active && one->m_StopType == AbilityStopType::ButtonToggle) m_Controller->TryStopAbility(one);
        else if (one->m_Active || !counts || !m_Controller->TryStartAbility(one)) continue;
        used = one->m_InputName;
    }
}

bool ControllerHandler::IsSecondPress(const std::string& button) {
    constexpr double most = 0.4;               // seconds between the two
    bool second = button == lastPressed_ && Time::real() - pressedAt_ < most && Time::real() > pressedAt_;
    lastPressed_ = button;
    pressedAt_ = Time::real();
    return second;
}

// ---- The held item ----

void InventoryHandler::onWake() {
    m_Inventory = object()->get<Inventory>();
    object()->events().listen("OnAllowGameplayInput", this, "OnAllowGameplayInput");
}

void InventoryHandler::OnAllowGameplayInput(bool allow) {
    AllowGameplayInput = allow;
    if (!allow) Zoom(false);
}

/// Nobody draws a toy while they sit at a desk, swim or carry somebody.
static bool handsAreFree(const Object& body) {
    auto motor = body.get<RigidbodyCharacterController>();
    return !motor || std::ranges::none_of(motor->m_Abilities, [](auto& one) { return one && one->m_Active && !one->CanHaveItemEquipped(); });
}

void InventoryHandler::onStep() {
    auto town = TownTalk::here();
    if (!offered_.empty() && town && town->ChoiceSentakusi >= 0) Choose(town->ChoiceSentakusi);
    if (!AllowGameplayInput || !m_Inventory) return;
    bool draws = TouchControls::pressed("Weapon"), next = TouchControls::pressed("WeaponR");
    if ((draws || next) && !handsAreFree(*object())) return ButtonSetting::PlayButtonSoundBu();
    if (draws) return ShowWeapons();
    if (next) TakeNext();
    if (TouchControls::pressed("Zoom")) Zoom(!zoomed_);
    auto item = m_Inventory->GetCurrentItem(Inventory::Kind::Primary);
    if (!item) return;
    if (!TouchControls::held("Fire1")) saidEmpty_ = false;
    else if (!item->TryUse()) SayIfEmpty(*item);
}

/// What the hands could hold instead. Nobody at the front: nothing at all.
std::vector<Ref<HeldItemType>> InventoryHandler::Others() const {
    std::vector<Ref<HeldItemType>> kinds;
    m_Inventory->GetAvailableItems(kinds);
    auto held = m_Inventory->GetCurrentItem(Inventory::Kind::Primary);
    if (held && std::erase(kinds, held->m_ItemType)) kinds.insert(kinds.begin(), Ref<HeldItemType>());
    return kinds;
}

static void say(const char* key) {
    if (auto town = TownMessages::here()) town->MessageAdd(Localize::FindKey(key), 3);
}

void InventoryHandler::TakeNext() {
    if (Others().empty()) say("No other weapon");
    else m_Inventory->SwitchItem(true, true);
}

/// Once for each press of the button.
void InventoryHandler::SayIfEmpty(const Item& item) {
    auto gun = dynamic_cast<const ShootableWeapon*>(&item);
    if (gun && gun->IsEmpty() && !std::exchange(saidEmpty_, true)) say("Toy is empty");
}

void InventoryHandler::ShowWeapons() {
    auto town = TownTalk::here();
    auto menu = SentakuManager::Instance;
    if (!town || !menu) return;
    offered_ = Others();
    if (offered_.empty()) return say("No other weapon");
    std::vector<std::string> names;
    for (auto& kind : offered_) names.push_back(Localize::FindKey(kind ? kind->name() : "Fist"));
    menu->sentaku = SentakuKind::None;         // nobody else answers this one
    town->ShowSentakusi("", names, {}, {}, SentakuKind::None);
}

void InventoryHandler::Choose(int option) {
    auto offered = std::exchange(offered_, {});
    if (option < 1 || option > std::ssize(offered)) return;
    if (auto kind = offered[static_cast<size_t>(option - 1)]) m_Inventory->EquipItem(kind);
    else m_Inventory->UnequipCurrentItem();
}

void InventoryHandler::Zoom(bool on) {
    if (on == zoomed_) return;
    zoomed_ = on;
    if (auto status = object()->get<CharacterStatus>()) status->m_CameraMode = on ? CameraMode::Zoom : CameraMode::Main;
    auto item = m_Inventory ? m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr;
    if (auto motor = object()->get<RigidbodyCharacterController>()) motor->SetAim(on && item && item->m_CanAim);
}
