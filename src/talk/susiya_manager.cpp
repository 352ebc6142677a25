#include "talk/susiya_manager.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"

static const Register<SusiyaManager> type("SusiyaManager", [](Fields<SusiyaManager>& it) {
    it.field("IppeiObj", &SusiyaManager::IppeiObj); it.field("ClosedPlate", &SusiyaManager::ClosedPlate);
    it.field("DoorTrigger", &SusiyaManager::DoorTrigger); it.field("Open", &SusiyaManager::Open);
});

namespace {
constexpr int   ChefsChoice = 4;
constexpr int   Serving = 2;                           // the step at which the plate is the guest's
constexpr float Pause = 1;                             // seconds from step to step

Ref<GenericAction> eating() {
    auto player = TownPlayer::now().m_Character;
    return player ? player->get<GenericAction>() : Ref<GenericAction>();
}
}

// ---- Hours ----

void SusiyaManager::DoorOpen() {
    show(ClosedPlate, false);
    if (DoorTrigger) DoorTrigger->setEnabled(true);
}
void SusiyaManager::IppeiVisible() { show(IppeiObj, true); }

void SusiyaManager::OpenShop() {
    DoorOpen();
    IppeiVisible();
    Open = true;
    auto trophies = TrophyManager::Instance;
    auto town = TownMessages::here();
    if (town && !(trophies && trophies->MissionCheck(TrophyID::Sushiya_Eat))) town->ShowEventNotice(Localize::FindEvent("寿司屋開店！") + "\n9:00-21:00");
}

void SusiyaManager::CloseShop() {
    if (DoorTrigger) DoorTrigger->setEnabled(false);
    show(ClosedPlate, true);
    Open = false;
}

// ---- An order ----

void SusiyaManager::EventSusiSet(int option) {
    if (order || option <= 0) return;
    order = option;
    step = 0;
    waited = 0;
}

void SusiyaManager::RestoreControls() {
    order = step = 0;
    waited = 0;
    ordered = {};
    TownCamera::now().CameraReset();
    TownMenus::now().SousaCanvasActive(true);
}

void SusiyaManager::onStep() {
    if (!order) return;
    if (step == 0) return begin();
    if (!canGoOn()) return giveUp();
    waited += Time::step();
    if (waited <= Pause) return;
    waited = 0;
    switch (step++) {
    case 1: return SusiSetAll->setActive(true);
    case Serving: return serve();
    default: return finish();
    }
}

void SusiyaManager::begin() {
    auto& town = TownPlayer::now();
    auto  things = DeskObjManager::Instance;
    if (!things || !ChairTrm || !town.m_CharacterStatus || ItemSubs.empty()) return RestoreControls();
    if (order == ChefsChoice) order = Chance::range(ChefsChoice, ChefsChoice + 3);
    order = std::min(order, ItemSubs.size());
    ordered = ItemSubs[order - 1];
    price = ordered->value;
    if (town.m_CharacterStatus->Money < price) {
        TownMessages::now().MessageAdd(Localize::FindKey("You dont have enough money"), 3);
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
        return RestoreControls();
    }
    EatTrigger::ClearTable(*ChairTrm);
    SusiSetAll = things->GetObj(ChairTrm, ordered->objType, true, town.m_CharacterStatus->Sex);
    if (!SusiSetAll) return RestoreControls();
    if (auto action = eating()) action->setEnabled(false);             // not before it is served
    SusiSetAll->setActive(false);
    EatTrigger::LayPieces(*SusiSetAll, false);
    TownMenus::now().SousaCanvasActive(false);
    Time::setScale(1);
    TownCamera::now().CameraChangeLookatTarget(SusiSetAll);
    chefSays("あいよ！少々お待ちを！");
    step = 1;
}

/// The guest waits at that seat, and until the plate is served the chef works on it.
bool SusiyaManager::canGoOn() const {
    auto sit = TownPlayer::now().m_Character->get<Sit>();
    if (!SusiSetAll || !sit || !sit->IsActive() || !sit->m_SitObject || sit->m_SitObject->object() != ChairTrm) return false;
    if (step > Serving) return true;
    auto chef = m_ChatEvent ? m_ChatEvent->object() : nullptr;
    return chef && chef->active() && !knockedOut(*chef) && TownPlayer::now().m_CharacterStatus->Money >= price;
}

void SusiyaManager::serve() {
    auto& player = *TownPlayer::now().m_CharacterStatus;
    TownMessages::now().MoneyAddPay(-price, true);
    EatTrigger::LayPieces(*SusiSetAll, true);
    EatTrigger::Offer(*SusiSetAll, *ordered, {});
    struct { DeskObjType kind; SushiPlate plate; const char* says; } const plates[] = {
        {DeskObjType::SushiTokujou, SushiPlate::Tokujou, "へい、おまちどうさま！"},
        {DeskObjType::SushiJou, SushiPlate::Jou, "へい、おまちどうさま！"},
        {DeskObjType::SushiNami, SushiPlate::Nami, "へい、おまちどうさま！"},
        {DeskObjType::SushiWasabimori, SushiPlate::WasabiYamamori, "へい、ワサビ山盛りです！"},
        {DeskObjType::SushiWasabiGunkan, SushiPlate::WasabiGunkan, "へい、ワサビ軍艦です！"},
        {DeskObjType::SushiHone, SushiPlate::SakanaHone, "へい、魚の骨です！"}};
    for (auto& [kind, plate, says] : plates)
        if (kind == ordered->objType) {
            player.Event_EatType = plate;
            chefSays(says);
        }
    if (order >= ChefsChoice && TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::Sushiya_Eat);
}

void SusiyaManager::finish() {
    auto& player = *TownPlayer::now().m_CharacterStatus;
    if (auto action = eating()) action->setEnabled(true);
    EatTrigger::Offer(*SusiSetAll, *ordered, player.object());
    for (auto& one : player.DefenderChara.copy())
        if (auto mate = one ? one->get<CharacterAI>() : Ref<CharacterAI>(); mate && mate->enabled()) mate->isDefendCharaOrder = true;
    RestoreControls();
}

/// The chef has run, or the guest: a plate that was not served is not paid for. One that was stays for who comes back.
void SusiyaManager::giveUp() {
    if (SusiSetAll && step <= Serving) SusiSetAll->destroy();
    if (auto action = eating()) action->setEnabled(true);
    RestoreControls();
}

void SusiyaManager::chefSays(const std::string& line) {
    auto words = Localize::FindChat(line);
    if (m_ChatEvent) m_ChatEvent->Chat(words, 20);
    TownMessages::now().JimakuNewText(words, 3.5f);
}
