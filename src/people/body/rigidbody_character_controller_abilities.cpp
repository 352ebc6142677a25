/*
 * Decides whether an ability may start, ends those that must give way, and puts aiming aside
 * meanwhile. TryStartAbility is the gate that starts by name pass through too; it lets makeWay
 * settle matters with the running abilities before it starts the new one. An ability that has
 * ended reports to AbilityStopped, which may bring the constant aim back.
 */
#include "people/abilities/fly.hpp"
#include "people/abilities/generic.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"

// Which of a body's abilities may run beside each other.

using Motor = RigidbodyCharacterController;

/// A concurrent one asks everybody who runs. Others give way to stronger ones and end weaker ones.
static bool makeWay(const std::vector<Ref<Ability>>& all, Ability& fresh) {
    // The index is the rank, lower being stronger. One that is missing from the list gets its
    // size, so all others count as stronger.
    size_t place = static_cast<size_t>(std::find(all.begin(), all.end(), Ref<Ability>(&fresh)) - all.begin());
    for (size_t i = 0; i < all.size(); i++) {
        auto running = all[i];
        if (!running || !running->m_Active) continue;
        bool stronger = i < place, both = running->ShouldIgnorePriority() && fresh.ShouldIgnorePriority();
        if (fresh.IsConcurrentAbility()) {
            if (!running->CanStartAbility(fresh)) return false;
        } else if (running->IsConcurrentAbility()) {
            // A weaker concurrent one has no say here and simply runs on, unless both ignore
            // priority.
            if ((both || stronger) && !running->CanStartAbility(fresh)) return false;
        } else {
            // With ranks 0, 1 and 2 and number 1 running, number 2 is refused, while number 0 ends
            // it if number 1 agrees. If both ignore priority, rank drops out and only the answer
            // counts.
            if ((!both && stronger) || !running->CanStartAbility(fresh)) return false;
            running->AbilityWillStart(fresh);
            running->StopAbility(true);
        }
    }
    return true;
}

bool Motor::TryStartAbility(Ref<Ability> ability, bool ignorePriority) {
    // Its own conditions come first, because makeWay already ends others.
    if (!ability || ability->m_Active || !ability->enabled() || !ability->CanStartAbility()) return false;
    bool limp = m_RagdollGenerater && m_RagdollGenerater->isRagDoll && !m_RagdollGenerater->isRagDollDestroy;
    // ignorePriority skips the ragdoll check and makeWay alike: nobody is asked and nobody is
    // ended.
    if (!ignorePriority && (limp || !makeWay(m_Abilities, *ability))) return false;
    if (Aiming() && !ability->CanInteractItem()) {
        // SetAim clears only m_Aim, so Aiming() would stay true; the constant aim is remembered
        // for AbilityStopped.
        if (m_AlwaysAim) {
            m_PrevAlwaysAim = true;
            m_AlwaysAim = false;
        }
        SetAim(false);
    }
    ability->StartAbility();
    return true;
}

void Motor::TryStopAbility(Ref<Ability> ability, bool force) {
    if (ability && ability->m_Active) ability->StopAbility(force);
}

void Motor::TryStopAllAbilities(bool force) {
    for (size_t i = m_Abilities.size(); i-- > 0;) TryStopAbility(m_Abilities[i], force);
}

// If two abilities forbid items, the aim returns only after the second ends. The caller must
// already be inactive, or it counts against itself.
void Motor::AbilityStopped() {
    auto mayAim = [](const Ref<Ability>& one) { return !one || !one->m_Active || one->CanInteractItem(); };
    if (m_PrevAlwaysAim && std::all_of(m_Abilities.begin(), m_Abilities.end(), mayAim)) {
        m_PrevAlwaysAim = false;
        m_AlwaysAim = true;
    }
}

// ---- Motions ----

Playing Motor::play(const Motion& motion) { return m_GenericAnime ? m_GenericAnime->begin(motion) : Playing(); }

void Motor::endMotion() {
    if (m_GenericAnime) m_GenericAnime->end();
}

// The callback returns false to end the walk; empty entries fail the cast and are passed over.
template<class Does> static void forGenerics(const std::vector<Ref<Ability>>& all, Does does) {
    for (auto& one : all)
        if (auto generic = dynamic_cast<Generic*>(one.get()))
            if (!does(*generic)) return;
}

// Only the first of that name is tried, even if it refuses.
bool Motor::TryStartGeneric(const std::string& genericName) {
    bool started = false;
    forGenerics(m_Abilities, [&](Generic& one) {
        if (one.GenericName != genericName) return true;
        started = TryStartAbility(&one);
        return false;
    });
    return started;
}

// Unlike the start, this goes on to every ability of that name.
void Motor::TryStopGeneric(const std::string& genericName) {
    forGenerics(m_Abilities, [&](Generic& one) {
        if (one.GenericName == genericName) TryStopAbility(&one);
        return true;
    });
}

void Motor::TryStopAllGeneric() {
    forGenerics(m_Abilities, [&](Generic& one) {
        TryStopAbility(&one);
        return true;
    });
}
