#include "combat/health.hpp"
#include "core/localize.hpp"
#include "core/string_buffer.hpp"
#include "effects/particle_manager.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"

// What somebody has and feels, and how that changes. Every change is saved with the next save.

namespace {
constexpr int   MostLike = 999, MostMood = 9'999'999, MostMoney = 999'999'999, MostItems = 10;
constexpr float MostStrength = 9'999'999;
constexpr int   GreetsWarmlyAbove = 70, StrikesBackBelow = -10, StrikesBackForFunBelow = -300;
constexpr float EmoteSeconds = 2;
}

// ---- Who likes whom ----

int CharacterStatus::Likes(int otherId) const { return otherId >= 0 && otherId < Likability.size() ? Likability[otherId] : 0; }

void CharacterStatus::AddLike(int otherId, int delta) {
    if (!m_Health) m_Health = object()->get<Health>();
    if (otherId < 0 || otherId >= Likability.size() || otherId == ID || object()->tag() == "Enemy" || !m_CharacterAI) return;

    if (TimeCharmON && TimeCharmLikabilityUp > 0) {
        if (delta < 0) delta /= 2;
        else if ((delta *= 2) > 128) delta = 100;
    }
    int old = Likability[otherId];
    int now = std::clamp(old + delta, -MostLike, MostLike);
    Likability[otherId] = static_cast<int16_t>(now);

    bool cooler = old > GreetsWarmlyAbove && now <= GreetsWarmlyAbove, reconciled = old < 0 && now >= 0;
    if (m_ChatEvent && (cooler || reconciled)) m_ChatEvent->ResetAisatu();
    if (delta < 0 && now < StrikesBackBelow) strikeBack(otherId, now);
    changed();
    auto town = TownPlayer::here();
    if (town && town->m_CharacterStatus && town->m_CharacterStatus->ID == otherId) {
        TownPopularity::now().PopCalcBegin();
        if (reconciled) forgive(otherId);
    }
    if (auto marks = ParticleManager::Instance; marks && alive())
        delta > 0 ? showEmote(LikeUpEmote, marks->ArrowUp) : showEmote(LikeDownEmote, marks->ArrowDown);
    later("MoodParticleCheck", 4);
}

void CharacterStatus::strikeBack(int otherId, int like) {
    auto settings = SettingManager::Instance;
    bool serious = !settings || settings->FunnyModeCheck || !settings->FunnyMode || like < StrikesBackForFunBelow;
    if (!Revenge || !serious || !alive() || !SaveGameManager::FriendlyFire || !TownPlayer::here()) return;
    auto player = TownPlayer::now().GetCharacterObjFromID(otherId);
    if (!player) return;
    m_CharacterAI->Agent_Target = player;
    m_CharacterAI->AttackerAdd(player);
    m_CharacterAI->ChangeMoveMode(MoveMode::Attack, true, true);
}

void CharacterStatus::forgive(int otherId) {
    bool angry = m_CharacterAI->isMoveMode == MoveMode::Chase || m_CharacterAI->isMoveMode == MoveMode::Attack;
    auto attacker = m_CharacterAI->m_Attacker[0] ? m_CharacterAI->m_Attacker[0]->get<CharacterStatus>() : nullptr;
    if (!angry || !alive() || !attacker || attacker->ID != otherId) return;
    m_CharacterAI->ChangeMoveMode(MoveMode::Idle, true, true);
    m_CharacterAI->AttackerReset(true);
}

void CharacterStatus::MoodParticleCheck() {
    if (m_CharacterAI) m_CharacterAI->CheckMoodParticle();
}

// ---- Marks over the head ----

void CharacterStatus::showEmote(Ref<Object>& emote, Ref<Object> from) {
    bool wanted = !SettingManager::Instance || SettingManager::Instance->ParticleChara;
    if (!m_Animator) m_Animator = object()->get<Animator>();
    auto head = m_Animator ? m_Animator->bone(HeadBone) : nullptr;
    if (!wanted || !seen() || !head || !(emote || from)) return;
    if (!emote) emote = copy(from);
    emote->setParent(head, Object::Keep::Local);
    emote->setLocalPosition({});
    emote->setActive(true);
    later("RemoveEmotes", EmoteSeconds);
}

void CharacterStatus::RemoveEmotes() {
    for (auto& emote : {LikeUpEmote, LikeDownEmote, MoodUpEmote, MoodDownEmote})
        if (emote && emote->active()) emote->destroy();
}

// ---- What it feels, has and can ----

void CharacterStatus::AddMood(int delta, bool floorAtZero) {
    if (!alive()) return;
    isMood = std::clamp(isMood + delta, floorAtZero ? 0 : -MostMood, MostMood);
    changed();
    if (!seen()) return;
    if (auto marks = ParticleManager::Instance)
        delta > 0 ? showEmote(MoodUpEmote, marks->MarkFaceSmile) : showEmote(MoodDownEmote, marks->MarkFaceAngry);
    if (isMood < 0) SetShapeAnger(0);
}

void CharacterStatus::AddMoney(int delta) {
    int64_t sum = int64_t{Money} + delta;              // may pass what an int holds
    Money = static_cast<int>(std::clamp<int64_t>(sum, INT32_MIN, std::max(Money, MostMoney)));
    changed();
}

void CharacterStatus::AddMoney(int delta, int cap) {
    if (Money < cap) AddMoney(std::min(delta, cap - Money));
}

void CharacterStatus::AddHungry(int delta) {
    Hungry = std::clamp(Hungry + delta, 0, 100);
    changed();
}

void CharacterStatus::addStrength(float& value, const char* name, float delta, bool showPopup) {
    value = std::min(value + delta, MostStrength);
    if (showPopup) ShowStatChange(name, delta);
    changed();
}

void CharacterStatus::AddIntelligence(float delta, bool showPopup) { addStrength(Intelligence, "Intelligence", delta, showPopup); }
void CharacterStatus::AddArmStrength(float delta, bool showPopup) { addStrength(ArmStrength, "Arm strength", delta, showPopup); }
void CharacterStatus::AddLegStrength(float delta, bool showPopup) { addStrength(LegStrength, "Leg strength", delta, showPopup); }

void CharacterStatus::ShowStatChange(const std::string& name, float amount) {
    StringBuffer line;
    line.Set(Localize::FindKey(name), amount, Localize::FindKey(amount < 0 ? " DOWN!!" : " UP!!"));
    if (TownMessages::here()) TownMessages::now().MessageAdd(line.ToString(), 3);
}

bool CharacterStatus::AddItem(Ref<ItemSub> item) {
    if (items.size() >= MostItems || ID == -1) {
        if (object()->tag() == "Player" && TownMessages::here()) TownMessages::now().MessageAdd(Localize::FindKey("Itembox is full."), 3);
        return false;
    }
    items.add(item);
    changed();
    return true;
}

// ---- Companions ----

void CharacterStatus::AddDefenderChara(Ref<Object> companion) {
    std::erase_if(DefenderChara.items(), [](auto& one) { return !one; });
    if (!companion || DefenderChara.holds(companion)) return;
    DefenderChara.add(companion);
    auto settings = SettingManager::Instance;
    if (!settings) return;
    if (auto agent = companion->get<NavAgent>()) agent->StoppingDistance = settings->FollowDistance;
    if (auto behaviour = companion->get<CharacterAI>()) behaviour->SetSpeed(settings->FollowSpeed);
}

void CharacterStatus::RemoveDefenderChara(Ref<Object> companion) {
    DefenderChara.remove(companion);
    if (m_CharacterAI) m_CharacterAI->FollowerCheck(false);
}
