/*
 * Decides what blows, falls and healing do to a character before Health does the sums. Damage is
 * the way in for hits and falls alike: it turns away those that may not count, lessens the rest by
 * charms, passes them to Health, and then tells the AI and the speech. OnCharacterLand makes
 * damage without an attacker out of a height. Charms and recovery live in CharacterStatus, which
 * also receives new maxima so that they can be saved.
 */
#include "people/character_health.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "core/curve.hpp"
#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "npc/fight_side.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/character_status.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_menus.hpp"

static const Register<CharacterHealth, Health> type("CharacterHealth", [](Fields<CharacterHealth>& it) {
    it.field("m_UseFallDamage", &CharacterHealth::m_UseFallDamage);
    it.field("m_MinFallDamageHeight", &CharacterHealth::m_MinFallDamageHeight);
    it.field("m_DeathHeight", &CharacterHealth::m_DeathHeight);
    it.field("m_MinFallDamage", &CharacterHealth::m_MinFallDamage);
    it.field("m_MaxFallDamage", &CharacterHealth::m_MaxFallDamage);
    it.field("m_DamageCurve", &CharacterHealth::m_DamageCurve);
    it.field("m_DamageSound", &CharacterHealth::m_DamageSound);
    // These three are called by name, from the landing event and from later(), so the names here
    // and there must agree.
    it.handler("OnCharacterLand", &CharacterHealth::OnCharacterLand);
    it.handler("SoundPlay", &CharacterHealth::SoundPlay);
    it.handler("GetWell", &CharacterHealth::GetWell);
});

void CharacterHealth::onEnable() {
    // The switch is read only on enabling. Changing it later takes effect the next time that this
    // is enabled.
    if (m_UseFallDamage) object()->events().listen("OnControllerLand", this, "OnCharacterLand");
}
void CharacterHealth::onDisable() { object()->events().ignore("OnControllerLand", this, "OnCharacterLand"); }

// ---- Who may hurt whom ----

constexpr int NoEffect = 0;                    // of the kinds of damage that speech tells apart

/// True if the hit does no harm; they may say something to it.
bool CharacterHealth::SparedBy(const Object& attacker, float amount) {
    bool byPlayer = attacker.tag() == "Player", clone = attacker.tag() == "Bunshin" || object()->tag() == "Bunshin";
    bool player = object()->tag() == "Player";
    // A clone and the player spare each other, whichever of them strikes. Two clones are not
    // spared by this.
    if ((clone && (byPlayer || player)) || FairPlay::sameCrew(*object(), attacker)) return true;
    // What gets past this line is a hit of 0 from anybody, or one by the player on a "Character 1"
    // while friendly fire is off.
    if (amount != 0 && (SaveGameManager::FriendlyFire || !byPlayer || object()->tag() != "Character 1")) return false;
    auto behaviour = object()->get<CharacterAI>();
    auto speech = object()->get<ChatEvent>();
    // The amount is weighed as if it counted, before charms and without the shield. At 30 health a
    // hit of 40 gets no reaction from the AI, but the line of chat below is still spoken.
    if (behaviour && m_CurrentHealth - amount > 0) {
        behaviour->OnDamage(const_cast<Object*>(&attacker), false);
        if (speech) speech->OnDamage(const_cast<Object*>(&attacker), amount, NoEffect);
    }
    auto status = object()->get<CharacterStatus>();
    if (speech && status) speech->Chat(Localize::FindDamage(status->Sex == 0 ? "おい、危ないだろ！やめろよ！" : "ちょっと、危ないでしょ！"), 10, -1, 0, true);
    return true;
}

/// The first time that somebody of the town hits the player, the game explains itself.
void CharacterHealth::ExplainFriendlyFire(const Object& attacker) {
    auto town = TownMenus::here();
    if (SaveGameManager::FriendlyFire || hasFriendlyFireMesView || object()->tag() != "Player" || attacker.tag() != "Character 1" || !town) return;
    if (!town->m_CanvasFriendlyFire) return;
    // Set only once there is a canvas to show, so that a hit without one does not use up the
    // single showing. The hit itself still counts after this.
    hasFriendlyFireMesView = true;
    Time::setScale(0);
    town->SousaCanvasActive(false);
    town->m_CanvasFriendlyFire->setActive(true);
}

void CharacterHealth::GetWell() {
    // Needs no check, as AfterCharms schedules this only for somebody with a status.
    auto status = object()->get<CharacterStatus>();
    status->isAutoRecover = true;
    status->setEnabled(true);
}

// The order matters, as the barrier pays for what the others have left. A hit of 60 becomes 20
// with the damage charm, and costs the barrier 4000. With BigFlag as well it becomes 1, and costs
// 200.
float CharacterHealth::AfterCharms(float amount) {
    auto status = object()->get<CharacterStatus>();
    if (BigFlag) amount /= 20;
    if (!status) return amount;
    if (status->AutoRecoverON) {
        constexpr float calm = 15;             // seconds without a blow
        status->isAutoRecover = false;
        // Each blow drops the waiting call and starts the 15 seconds anew, so recovery resumes
        // only after a full pause.
        cancel("GetWell");
        later("GetWell", calm);
    }
    if (!status->TimeCharmON) return amount;
    if (status->TimeCharmDamageDown > 0) amount /= 3;
    if (status->TimeCharmBarrier >= 1) {
        constexpr int price = 200;             // game seconds of the barrier for each point
        // The clamp comes before the cast, as a huge float does not fit an int; at most 200
        // million is taken. Fractions are cut off, so .9 costs nothing. Any barrier of at least 1
        // stops the whole blow, and may end up below 0.
        status->TimeCharmBarrier -= price * static_cast<int>(std::clamp(amount, 0.f, 1e6f));
        amount = 0.1f;
    }
    return amount;
}

void CharacterHealth::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) {
    // Without an attacker, as in a fall, even somebody who is down can be hurt. A small child is
    // not hurt in either case.
    if (FairPlay::isSmallChild(*object()) || (attacker && isDown(*object()))) return;
    auto  behaviour = object()->get<CharacterAI>();
    if (attacker && FairPlay::isSmallChild(*attacker)) {
        if (behaviour) FightSide::laughOff(*behaviour);
        return;
    }
    if (attacker && FairPlay::isPasserBy(*object(), *attacker)) {
        constexpr float hearing = 10;
        if (auto speech = object()->get<ChatEvent>()) speech->Chat(Localize::FindChat("どろぼうは、あっちだよ！"), hearing, -1, 0, true);
        return;
    }
    // Health and shield are taken together. From 50 and 20 to 40 and 0 is a loss of 30, whichever
    // of them bore it.
    float before = m_CurrentHealth + m_CurrentShield;
    if (!m_Invincible) {
        if (attacker) {
            // Leaves the method altogether: SparedBy has told AI and speech already, and the call
            // below would report a harmful hit.
            if (SparedBy(*attacker, amount)) return;
            ExplainFriendlyFire(*attacker);
        }
        amount = AfterCharms(amount);
        if (auto sit = object()->get<Sit>()) sit->StopAbility();
        SoundPlay();
        Health::Damage(amount, position, force, radius, attacker, hitObject);
    }
    // Invincible characters get here, too. They lose nothing, but their AI still learns of the
    // attack and they let go of hands.
    if (behaviour) {
        behaviour->OnDamage(attacker, true);
        if (behaviour->isHoldHands && HandIKManager::Instance) HandIKManager::Instance->EndHoldHands();
    }
    float lost = before - m_CurrentHealth - m_CurrentShield;
    bool  blow = attacker && lost > 0;
    // With an AI they speak only of a blow that cost them something. Without one, any damage will
    // do, a fall included, as long as they live.
    if (auto speech = object()->get<ChatEvent>(); speech && !m_Invincible && (blow || (!behaviour && m_CurrentHealth > 0)))
        speech->OnDamage(attacker, lost, NoEffect);
}

void CharacterHealth::SoundPlay() {
    if (m_DamageSound.empty()) return;
    // Counts on range() leaving out its upper end, since the size itself is no valid index.
    ClipRef clip = m_DamageSound[static_cast<size_t>(Chance::range(0, static_cast<int>(m_DamageSound.size())))];
    if (auto sounds = SoundManager::Instance(); sounds && clip) sounds->PlayVoiceAtPoint(clip->name, object()->position());
}

// ---- Falls ----

void CharacterHealth::OnCharacterLand(float height) {
    if (height < m_MinFallDamageHeight) return;
    // From the deadly height on, the amount is all that is left, shield included. Below it the
    // curve decides: with limits 4 and 12, a fall of 8 is read at .5, and a straight curve between
    // damages 10 and 50 gives 30. Either amount still passes through the charms in Damage.
    float amount = height >= m_DeathHeight ? m_CurrentHealth + m_CurrentShield
                                           : lerp(m_MinFallDamage, m_MaxFallDamage, along(m_DamageCurve, inverseLerp(m_MinFallDamageHeight, m_DeathHeight, height)));
    Damage(amount, object()->position(), {}, 0, {}, {});
}

// ---- Healing and limits ----

void CharacterHealth::Heal(float amount) {
    auto status = object()->get<CharacterStatus>();
    Health::Heal(status && status->TimeCharmON && status->TimeCharmRecoverUp > 0 ? amount * 2 : amount);
}

void CharacterHealth::HealWithSound(float amount) {
    // Checked before the sound, so that somebody in full health hears nothing.
    if (m_CurrentHealth >= m_MaxHealth || object()->tag() != "Player") return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("se_heal");
    Heal(amount);
}

// The field to write is handed in, so that health and shield share this code. The status holds
// whole numbers: 120.7 is kept as 120, while the maximum in use stays 120.7.
void CharacterHealth::Keep(int CharacterStatus::*field, float value) {
    auto status = object()->get<CharacterStatus>();
    if (!status) return;
    (*status).*field = static_cast<int>(value);
    if (SaveGameManager::Instance) SaveGameManager::Instance->AddWaitSaveStatus(status, false);
}

void CharacterHealth::SetMaxHealth(float value) {
    // The assignment happens before the call, so the maximum changes even for somebody without a
    // status, where Keep does nothing.
    Keep(&CharacterStatus::HPMax, m_MaxHealth = value);
    object()->events().raise("OnHealthAmountChange", {m_CurrentHealth});                   // another share of the whole
}
void CharacterHealth::AddMaxHealth(float value) { SetMaxHealth(m_MaxHealth + value); }
void CharacterHealth::SetMaxShield(float value) {
    Keep(&CharacterStatus::SieldMax, m_MaxShield = value);
    object()->events().raise("OnHealthShieldAmountChange", {m_CurrentShield});
}
// Goes through SetMaxShield, so that the sum is kept and announced like any other new maximum.
void CharacterHealth::AddMaxShield(float value) { SetMaxShield(m_MaxShield + value); }
