/*
 * Runs the life of something a person can do, from invitation to end. StartAbility marks it active
 * and, if the hands are full, has the item put away before AbilityStarted goes on; StopAbility
 * asks whether it may end, and AbilityStopped undoes what the start did. MoveToTarget can walk the
 * body to an exact place meanwhile, as a routine that ends with the ability. m_Active and
 * m_EquipItem carry the state between these steps, and events on the object connect them with the
 * inventory.
 */
#include "people/abilities/ability.hpp"

#include "combat/item.hpp"
#include "inventory/inventory.hpp"
#include "looks/now_chara_making.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "platform/events.hpp"
#include "platform/world.hpp"

static const Register<Ability> type("Ability", [](Fields<Ability>& it) {
    it.field("m_Index", &Ability::m_Index);
    it.field("m_InputName", &Ability::m_InputName);
    it.field("m_StartType", &Ability::m_StartType);
    it.field("m_StopType", &Ability::m_StopType);
    it.field("m_TransitionDuration", &Ability::m_TransitionDuration);
    it.field("m_Indicator", &Ability::m_Indicator);
    it.field("IndicatorON", &Ability::IndicatorON);
    // StartAbility listens for an event by the name "AbilityStarted", so the names here have to
    // match those used there.
    it.handler("StartAbility", &Ability::StartAbility);
    it.handler("StopAbility", &Ability::StopAbility);
    it.handler("AbilityStarted", &Ability::AbilityStarted);
});

void Ability::onWake() {
    // While a character is being made the ability switches itself off and looks up none of its
    // neighbours.
    if (NowCharaMaking::Instance) return setEnabled(false);
    m_Animator = object()->get<Animator>();
    m_Controller = object()->get<RigidbodyCharacterController>();
    m_AnimatorMonitor = object()->get<AnimatorMonitor>();
    mInventory = object()->get<Inventory>();
}

void Ability::onDisable() {
    // Switching off the component alone doesn't stop the ability; the whole object has to be
    // inactive.
    if (m_Active && !object()->active()) StopAbility();
    if (m_ShowIndicator) ShowIndicator(false);
}

void Ability::SetIndicator(TextureRef sprite) {
    m_Indicator = std::move(sprite);
    IndicatorON = true;
}

void Ability::ShowIndicator(bool on) {
    m_ShowIndicator = on;
    ChangeIndicator(on);
}

/// Only the player is invited, and only to what a button starts.
void Ability::UpdateAbility() {
    if (!IndicatorON || (m_StartType != AbilityStartType::ButtonDown && m_StartType != AbilityStartType::DoublePress)) return;
    if (object()->tag() != "Player") return;
    bool could = !m_Active && CanStartAbility();
    // The indicator is touched only when the answer changes, not on every update.
    if (could != m_ShowIndicator) ShowIndicator(could);
}

// ---- Start and stop ----

void Ability::StartAbility() {
    m_Active = true;
    // Null if there is no inventory, if the ability allows an item in the hand, or if one is being
    // put away already. Bare fists count as empty hands.
    auto held = mInventory && !m_EquipItem && !CanHaveItemEquipped() ? mInventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr;
    bool handsFull = held && !held->IsFist();
    if (!handsFull) return AbilityStarted();
    m_EquipItem = true;
    // Listening starts before the request goes out, so that an answer given at once isn't missed.
    object()->events().listen("OnAnimatorItemUnequipped", this, "AbilityStarted");
    object()->events().raise("OnAbilityToggleEquippedItem");
}

void Ability::AbilityStarted() {
    // Otherwise the next time an item is put away would start the ability again.
    if (m_EquipItem) object()->events().ignore("OnAnimatorItemUnequipped", this, "AbilityStarted");
    settleBody(*object());
    if (!HasAnimatorControl() || !m_AnimatorMonitor) return;
    m_AnimatorMonitor->SetStateValue(0);
    m_AnimatorMonitor->DetermineStates();
}

bool Ability::StopAbility(bool force) {
    if (!m_Active) return false;
    if (!force) {
        if (!CanStopAbility()) return false;
        // True here means that the wish to stop was accepted; the ability is still active. Force
        // skips both questions.
        if (!ShouldProceedWithStop()) return true;
    }
    AbilityStopped();
    return true;
}

void Ability::AbilityStopped() {
    if (m_EquipItem) {
        // The ability may end before the item was put away, and a late event must not start it
        // then. Raising the toggle a second time reverses the first.
        object()->events().ignore("OnAnimatorItemUnequipped", this, "AbilityStarted");
        object()->events().raise("OnAbilityToggleEquippedItem");
        m_EquipItem = false;
    }
    stop(m_MoveToTargetRoutine);
    m_MoveToTargetRoutine = {};
    m_Active = false;
    settleBody(*object());
    if (m_Controller) m_Controller->AbilityStopped();
    if (HasAnimatorControl() && m_AnimatorMonitor) m_AnimatorMonitor->DetermineStates();
}

// ---- Walking to a seat, a bed or a door ----

void Ability::MoveToTarget(Vec3 targetPosition, Quat targetRotation, float minMoveSpeed, std::function<void()> onComplete, bool Force) {
    // A new target replaces the old walk, whose onComplete is then not called.
    stop(m_MoveToTargetRoutine);
    float speed = std::max(minMoveSpeed, length(m_Controller->m_InputVector));
    m_Controller->StopMovement();
    m_MoveToTargetRoutine = start(WalkTo(targetPosition, targetRotation, speed, std::move(onComplete), Force));
}

Routine Ability::WalkTo(Vec3 place, Quat turn, float speed, std::function<void()> then, bool atOnce) {
    constexpr float near = 0.1f, turned = 0.1f, stuck = 0.00001f;      // metres, degrees, squared metres
    constexpr int   patience = 15;             // physics steps in which it must come nearer: a table may push it back again and again
    Object&  body = *object();
    Vec3     before = body.position(), first = body.toLocal(place);
    float    nearest = length(flat(place - before));
    for (int waited = 0; waited <= patience;) {
        co_await nextPhysicsStep();
        Vec3  at = body.position(), pace = m_Controller->m_RootMotionForce * Time::physicsStep();
        // At least 5 cm per physics step on each axis, so that a slow or missing root motion still
        // brings the body on: a pace of 0.02 becomes 0.05.
        float across = std::max(std::abs(pace.x), 0.05f), along = std::max(std::abs(pace.z), 0.05f);
        m_Controller->SetRotation(slerp(body.rotation(), turn, m_Controller->m_RotationSpeed * Time::physicsStep()));
        m_Controller->SetPosition({moveTowards(at.x, place.x, across), at.y, moveTowards(at.z, place.z, along)});
        at = body.position();

        Vec3 rest = body.toLocal(place);
        auto push = [&](float now, float whole) { return whole < 0.001f ? 0 : now / whole * speed; };
        if (m_AnimatorMonitor) {
            m_AnimatorMonitor->SetHorizontalInputValue(push(rest.x, first.x));
            m_AnimatorMonitor->SetForwardInputValue(push(rest.z, first.z));
        }
        Vec3  moved = at - before;
        float away = length(flat(place - at));
        bool  there = std::abs(at.x - place.x) < near && std::abs(at.z - place.z) < near && angleBetween(body.rotation(), turn) < turned;
        // Stuck means less than about 3 mm in one step, as the square of the way is compared. With
        // atOnce a single step is enough.
        if (atOnce || there || dot(moved, moved) < stuck) break;
        // Only coming more than 1 cm nearer than ever before resets the count, so being pushed
        // back and forth uses up the patience.
        waited = away < nearest - 0.01f ? 0 : waited + 1;
        nearest = std::min(nearest, away);
        before = at;
    }
    // However the loop ended, the body is put exactly on the target, height included.
    m_Controller->SetPosition(place);
    m_Controller->SetRotation(turn);
    m_Controller->StopMovement();
    if (m_AnimatorMonitor) {                   // nor do the feet step on when it gets up again
        m_AnimatorMonitor->SetHorizontalInputValue(0, 0);
        m_AnimatorMonitor->SetForwardInputValue(0, 0);
    }
    // Cleared before the callback, which may start another walk or stop the ability: neither then
    // stops this routine, and a new handle isn't wiped out.
    m_MoveToTargetRoutine = {};
    then();
}
