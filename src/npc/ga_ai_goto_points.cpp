#include "npc/ga_ai.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "effects/object_pool.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/shopping_trigger.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_messages.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

using M = GaAI_GotoPoints;
static const Register<M> type("GaAI_GotoPoints", [](Fields<M>& it) {
    it.field("GaObj", &M::GaObj);
    it.field("GaParentTrm", &M::GaParentTrm);
    it.field("Clerk", &M::Clerk);
    it.field("PosTen", &M::PosTen);
    it.field("PosKabe1", &M::PosKabe1);
    it.field("PosKabe2", &M::PosKabe2);
    it.field("PosKabe3", &M::PosKabe3);
    it.field("mShopDestroyTrigger", &M::mShopDestroyTrigger);
    it.field("Max", &M::Max);
    it.handler("AisatuRestore", &M::AisatuRestore);
});

const Bounds    Store{{-18.4f, -1, -46.1f}, {24, 1e9f, 2.5f}};
constexpr float From = 55'800, To = 61'200;            // 15:30 to 17:00

static bool isCleared() { return TrophyManager::Instance && TrophyManager::Instance->MissionCheck(TrophyID::Event_Ga); }
static Ref<Object> anyOf(const std::vector<Ref<Object>>& points) {
    return points.empty() ? nullptr : points[static_cast<size_t>(Chance::range(0, static_cast<int>(points.size())))];
}

Ref<Object> M::CeilingPoint() const { return anyOf(PosTen); }
Ref<Object> M::WallPoint() const {
    const std::vector<Ref<Object>>* walls[] = {&PosKabe1, &PosKabe2, &PosKabe3};
    return anyOf(*walls[Chance::range(0, 3)]);
}

/// Only while the player is in the store: whoever stays outside leaves all as it is.
void M::CharacterBeginCheck() {
    auto& town = TownPlayer::now();
    if (!Store.holds({town.Mx, town.My, town.Mz})) return;
    bool hours = From < TownHours::now().GameTime && TownHours::now().GameTime < To;
    if (hours && !Showed && !isCleared()) CharacterShow();
    else if (!hours && Showed) CharacterHide();
}

// ---- They come ----

void M::CharacterShow() { showing_ = start(show()); }

/// Hits on the store turn its clerk against the player, but not while there are moths to swat.
void M::callOff(bool on) {
    for (auto& trigger : mShopDestroyTrigger)
        if (trigger) trigger->setEnabled(!on);
}

Routine M::show() {
    auto& town = TownPlaces::now();
    if (town.CharacterEnemy && !town.CharacterEnemy->active()) co_return;              // the player wants no enemies
    TownMessages::now().ShowEventNotice(Localize::FindEvent("コンビニで蛾が大量発生！") + "\n15:30-17:00");
    Showed = true;
    callOff(true);
    if (auto voice = Clerk ? Clerk->get<ChatEvent>() : nullptr) {
        AisatuBU = voice->str_Aisatu;
        voice->str_Aisatu = "ガがいっぱいで大変！";
    }
    if (!GaObj) co_return;
    GaObj->setActive(true);
    GaObj->get<GaAI_Conveni>()->Reset();
    m_Health.add(GaObj->get<Health>());
    for (int i = 0; i < Max; i++) {
        auto moth = ObjectPool::Instantiate(GaObj, GaObj->position(), {});
        moth->get<GaAI_Conveni>()->Reset();
        moth->setParent(GaParentTrm);
        moth->move(Forward * 0.3f);
        m_Health.add(moth->get<Health>());
        GaObjs.add(moth);
        co_await seconds(1);
    }
}

// ---- They are all gone ----

void M::onStep() {
    bool due = FrameSlots::FrameCnt == 2 || FrameSlots::FrameCnt == 17;
    if (!due || GameClear || !Showed || showing_ || m_Health.empty()) return;
    for (auto& moth : m_Health)
        if (moth && moth->m_CurrentHealth > 0) return;
    if (TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::Event_Ga);
    GameClear = true;
    callOff(false);
    if (Clerk) thank();
}

void M::thank() {
    later("AisatuRestore", 3);
    auto who = Clerk->get<CharacterStatus>();
    who->AddLike(TownPlayer::now().m_CharacterStatus->ID, 50);
    who->SetShapeSmile(0);
    if (auto voice = Clerk->get<ChatEvent>()) voice->Chat(Localize::FindChat("Oh!Thank you so much!"), 10);
}

void M::AisatuRestore() {
    if (auto voice = Clerk ? Clerk->get<ChatEvent>() : nullptr) voice->str_Aisatu = AisatuBU;
}

void M::CharacterHide() {
    stop(showing_);                                    // else those still to come would stay alone
    for (auto& moth : GaObjs) ObjectPool::Destroy(moth);
    if (auto first = m_Health.empty() ? nullptr : m_Health[0]; first && first->m_CurrentHealth <= 0) first->object()->setActive(false);   // swept up with the others
    GaObjs.clear();
    m_Health.clear();
    AisatuRestore();
    callOff(false);
    Showed = false;
}
