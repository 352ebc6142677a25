#include "events/festival.hpp"

#include "catalogue/desk_obj_manager.hpp"
#include "characters/character_status.hpp"
#include "core/localize.hpp"
#include "events/fire_works_manager.hpp"
#include "events/shows.hpp"
#include "npc/character_ai.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/guest.hpp"
#include "player/inventory.hpp"
#include "player/town_player.hpp"
#include "player/town_prompts.hpp"
#include "talk/chat_event.hpp"
#include "talk/shopping_trigger.hpp"

static const Register<MatsuriCharaTrigger> keeper("MatsuriCharaTrigger", [](Fields<MatsuriCharaTrigger>& it) { it.field("strigger", &MatsuriCharaTrigger::strigger); });
static const Register<SaisenTrigger> offering("SaisenTrigger");
static const Register<MikoshiController, VehicleBaseController> shrine("MikoshiController", [](Fields<MikoshiController>& it) {
    it.field("MikoshiObj", &MikoshiController::MikoshiObj);
    it.field("AshiObj", &MikoshiController::AshiObj);
});
static const Register<MikoshiIkPoints> bearer("MikoshiIkPoints", [](Fields<MikoshiIkPoints>& it) {
    it.field("IKPoints", &MikoshiIkPoints::IKPoints);
    it.field("Mirror", &MikoshiIkPoints::Mirror);
});
static const Register<TaikoController, VehicleBaseController> drum("TaikoController", [](Fields<TaikoController>& it) {
    it.field("MakeItemHandL", &TaikoController::MakeItemHandL);
    it.field("MakeItemHandR", &TaikoController::MakeItemHandR);
});
static const Register<FireworksShow> show("FireworksShow", [](Fields<FireworksShow>& it) { it.field("FireworksPoint", &FireworksShow::FireworksPoint); });
static const Register<YuenchiCastleFireworksManager, FireworksShow> castle("YuenchiCastleFireworksManager");
static const Register<MatsuriManager, FireworksShow> festival("MatsuriManager");

// ---- Stalls and the offering box ----

void MatsuriCharaTrigger::onStart() {
    if (auto speech = object()->get<ChatEvent>()) {
        speech->str_Aisatu = speech->DefaultAisatu = Localize::FindChat("いらっしゃいませ！");
        speech->ShopMember = true;
    }
    if (auto mind = object()->get<CharacterAI>()) mind->WaitMode = true;
    if (strigger) strigger->ShopCharacter = object();
}

void SaisenTrigger::onTriggerEnter(const Contact& guest) {
    constexpr int coin = 100;
    auto town = isPlayer(guest) ? TownPrompts::here() : nullptr;
    auto purse = town ? TownPlayer::now().m_CharacterStatus : Ref<CharacterStatus>();
    if (!purse || purse->Money < coin) return;
    town->Action_SaisenON = true;
    if (auto hands = guest.otherObject->get<Inventory>()) hands->UnequipCurrentItem();
}

void SaisenTrigger::onTriggerLeave(const Contact& guest) {
    auto town = isPlayer(guest) ? TownPrompts::here() : nullptr;
    if (!town) return;
    town->Action_SaisenON = false;
    town->ResetAbilityIndicatorShare();
}

// ---- What is carried and beaten ----

void MikoshiController::RideStart(bool on) {
    if (AshiObj) AshiObj->setActive(!on);
    auto who = RidingCharacter ? RidingCharacter->get<CharacterStatus>() : nullptr;
    rest_ = on ? (who && who->Sex == 0 ? 0.18f : 0.05f) : 0;
    if (MikoshiObj) MikoshiObj->setLocalPosition(Up * rest_);
    VehicleBaseController::RideStart(on);
}

/// Slowly up and quickly down, as long as it moves.
void MikoshiController::onPhysicsStep() {
    VehicleBaseController::onPhysicsStep();
    constexpr float bob = 0.06f, up = 0.18f, down = 0.5f;      // metres, metres a second
    if (!RidingCharacter || !MikoshiObj) return;
    float high = MikoshiObj->localPosition().y, step = Time::physicsStep();
    if (std::abs(pace_) < 0.1f) high = std::max(high - down * step, rest_);
    else if (rises_) rises_ = (high += up * step) < rest_ + bob;
    else rises_ = (high -= down * step) <= rest_;
    MikoshiObj->setLocalPosition(Up * high);
}

void TaikoController::RideStart(bool on) {
    auto thing = object()->parent();
    if (auto ready = thing ? thing->find("MoveObj") : nullptr) ready->setActive(!on);
    auto hands = RidingCharacter ? RidingCharacter->get<CharacterAI>() : nullptr;
    if (hands && !MakeItemHandL.empty()) on ? hands->MakeObjHandL(MakeItemHandL) : hands->DestroyObjHandL(MakeItemHandL);
    if (hands && !MakeItemHandR.empty()) on ? (void)hands->MakeObjHandR(MakeItemHandR) : hands->DestroyObjHandR(MakeItemHandR);
    VehicleBaseController::RideStart(on);
}

// ---- Fireworks ----

/// Whoever buys a second show sees it from the beginning.
void FireworksShow::StartFireWorks() {
    if (fireobj_) fireobj_->destroy();
    auto things = DeskObjManager::Instance;
    fireobj_ = things && !FireworksPoint.empty() ? things->GetObj({}, DeskObjType::FireWorks, false, 0) : nullptr;
    auto fires = fireobj_ ? fireobj_->get<FireWorksManager>() : nullptr;
    if (!fires) return;
    fireobj_->setPosition(FireworksPoint[0]->position());
    fires->FirePoints = FireworksPoint;
    fires->StartFire(true);
}

void FireworksShow::onDisable() {
    if (fireobj_) fireobj_->destroy();
}
