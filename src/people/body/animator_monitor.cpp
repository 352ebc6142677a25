/*
 * Decides which state each animator layer plays and passes movement numbers on to the Animator.
 * Starting, the end of an item's use, and things taken up or let go all lead to DetermineStates,
 * which goes through the layers one by one. For each, DetermineState weighs item states, running
 * abilities and the default, and hands the winner to Change. Change compares it with
 * m_ActiveState, so a state that already plays isn't started over unless a replay is asked for.
 * onWake has to find the Animator first, as nothing is played without it.
 */
#include "people/body/animator_monitor.hpp"

#include "combat/item.hpp"
#include "inventory/inventory.hpp"
#include "people/abilities/ability.hpp"
#include "people/body/how_held.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/world.hpp"

static const Register<AnimatorMonitor> type("AnimatorMonitor", [](Fields<AnimatorMonitor>& it) {
    it.field("m_HorizontalInputDampTime", &AnimatorMonitor::m_HorizontalInputDampTime);
    it.field("m_ForwardInputDampTime", &AnimatorMonitor::m_ForwardInputDampTime);
    it.field("m_BaseState", &AnimatorMonitor::m_BaseState);
    it.field("m_UpperBodyState", &AnimatorMonitor::m_UpperBodyState);
    it.field("m_LeftArmState", &AnimatorMonitor::m_LeftArmState);
    it.field("m_RightArmState", &AnimatorMonitor::m_RightArmState);
    it.field("m_LeftHandState", &AnimatorMonitor::m_LeftHandState);
    it.field("m_RightHandState", &AnimatorMonitor::m_RightHandState);
    it.field("m_AdditiveState", &AnimatorMonitor::m_AdditiveState);
    it.field("m_OverRideState", &AnimatorMonitor::m_OverRideState);
    it.handler("PlayDefaultStates", &AnimatorMonitor::PlayDefaultStates);
    it.handler("OnItemStopUse", &AnimatorMonitor::OnItemStopUse);
});

static const std::string horizontalInput = "Horizontal Input", forwardInput = "Forward Input", yaw = "Yaw", state = "State";

void AnimatorMonitor::onWake() {
    m_Animator = object()->get<Animator>();
    m_Controller = object()->get<RigidbodyCharacterController>();
    m_Inventory = object()->get<Inventory>();
    object()->events().listen("OnItemStopUse", this, "OnItemStopUse");
}

void AnimatorMonitor::onStart() { PlayDefaultStates(); }

/// What ended while the body was off shows no more.
void AnimatorMonitor::onEnable() {
    // An empty base entry means that no state has been chosen yet; the first choice is left to
    // onStart.
    if (!m_ActiveState[BaseLayerIndex].empty()) DetermineStates();
}

void AnimatorMonitor::OnItemStopUse() { DetermineStates(); }

// ---- Numbers that clips are mixed by ----

void AnimatorMonitor::Set(const std::string& name, float& kept, float value, float dampTime) {
    // What is kept is the value the animator reported last, not the one asked for. Under damping
    // the two can differ, so asking again for the same value goes on moving towards it: with 0.4
    // reported, another call for 1 still gets through.
    if (!m_Animator || value == kept) return;
    m_Animator->setFloat(name, value, dampTime);
    kept = m_Animator->getFloat(name);
}

void AnimatorMonitor::SetHorizontalInputValue(float value) { SetHorizontalInputValue(value, m_HorizontalInputDampTime); }
void AnimatorMonitor::SetHorizontalInputValue(float value, float dampTime) { Set(horizontalInput, m_HorizontalInputValue, value, dampTime); }
void AnimatorMonitor::SetForwardInputValue(float value) { SetForwardInputValue(value, m_ForwardInputDampTime); }
void AnimatorMonitor::SetForwardInputValue(float value, float dampTime) { Set(forwardInput, m_ForwardInputValue, value, dampTime); }
void AnimatorMonitor::SetYawValue(float value) { Set(yaw, m_YawValue, value, 0.1f); }

void AnimatorMonitor::SetStateValue(int value) {
    if (m_Animator) m_Animator->setInt(state, value);
}

// ---- Which state each layer plays ----

void AnimatorMonitor::PlayDefaultStates() {
    if (!m_Animator || !m_Animator->enabled()) return;
    // Forgetting the active states makes Change play each chosen state again, even one that was
    // already playing. A layer whose choice is empty is left alone.
    m_ActiveState = {};
    m_Animator->setFloat(horizontalInput, m_HorizontalInputValue);
    m_Animator->setFloat(forwardInput, m_ForwardInputValue);
    m_Animator->setFloat(yaw, m_YawValue);
    SetStateValue(0);
    DetermineStates();
    // A step of zero seconds brings the new states in at once, without moving time on.
    m_Animator->update(0);
}

void AnimatorMonitor::ResetLayerName() { PlayDefaultStates(); }

void AnimatorMonitor::TakeUp(HowHeld& thing) {
    held_.push_back(&thing);
    DetermineStates();
}

void AnimatorMonitor::LetGo(HowHeld& thing) {
    std::erase(held_, Ref<HowHeld>(&thing));
    DetermineStates();
}

/// The latest thing in hand that has a wish for that part of the body.
static const std::string& heldOr(const std::string& usual, const std::vector<Ref<HowHeld>>& held, std::string HowHeld::* part) {
    // Goes from the latest back, passing over things that are gone or have no wish for this part.
    // The result refers into the thing or to the default, so it is for use at once, not for
    // keeping.
    for (auto thing = held.rbegin(); thing != held.rend(); ++thing)
        if (*thing && !(**thing.*part).empty()) return **thing.*part;
    return usual;
}

void AnimatorMonitor::DetermineStates(bool) {
    if (!m_Animator || !object()->active()) return;
    m_IgnoreLowerPriority = false;
    // The base layer goes first because the upper body needs to know whether it changed: if so, a
    // Low item state starts at 0 along with it, otherwise it joins in step.
    bool baseStart = DetermineState(BaseLayerIndex, m_BaseState, true);
    DetermineState(UpperLayerIndex, heldOr(m_UpperBodyState, held_, &HowHeld::UpperBody), baseStart);
    DetermineState(LeftArmLayerIndex, m_LeftArmState, false);
    DetermineState(RightArmLayerIndex, heldOr(m_RightArmState, held_, &HowHeld::RightArm), false);
    DetermineState(LeftHandLayerIndex, m_LeftHandState, false);
    DetermineState(RightHandLayerIndex, m_RightHandState, false);
    DetermineState(AdditiveLayerIndex, m_AdditiveState, false);
    DetermineState(OverRideLayerIndex, m_OverRideState, false);
}

/// True if the layer changes. The strongest ability that runs and has a wish decides, else the item, else what is usual.
bool AnimatorMonitor::DetermineState(int layer, const std::string& defaultState, bool baseStart) {
    static const std::vector<Ref<Ability>> none;
    auto& abilities = m_Controller ? m_Controller->m_Abilities : none;
    auto  rules = [&](const Ref<Ability>& one) { return one && one->m_Active && one->HasAnimatorControl(); };

    // High and then Medium item states come before the abilities, unless a running ability with
    // animator control overrides the item on this layer. With no abilities at all the test holds,
    // so the item has its way.
    if (std::none_of(abilities.begin(), abilities.end(), [&](auto& one) { return rules(one) && one->OverrideItemState(layer); }))
        for (auto priority : {Item::ItemAnimationPriority::High, Item::ItemAnimationPriority::Medium})
            if (auto wish = ItemState(priority, layer)) return Change(layer, wish->m_Name, BlendSeconds, false, 0);

    for (auto& one : abilities) {
        if (!rules(one)) continue;
        // The layer keeps what it plays; neither later abilities nor the Low item state or the
        // default are asked.
        if (!one->AllowStateTransitions(layer)) return false;
        std::string wish = one->GetDestinationState(layer);
        if (!wish.empty()) {
            auto item = m_IgnoreLowerPriority ? nullptr : ItemState(Item::ItemAnimationPriority::Low, layer);
            // The item's Low state replaces the ability's own wish only if it is tied to that very
            // ability.
            if (item && item->m_Ability == one) return Change(layer, item->m_Name, BlendSeconds, false, 0);
            return Change(layer, wish, one->GetTransitionDuration(), one->CanReplayAnimationStates(), one->GetNormalizedTime());
        }
        // An ability without a wish still hides those after it, unless it is concurrent. The
        // item's Low state or the default can follow either way.
        if (!one->IsConcurrentAbility()) break;
    }

    if (!m_IgnoreLowerPriority)
        if (auto item = ItemState(Item::ItemAnimationPriority::Low, layer)) return Change(layer, item->m_Name, BlendSeconds, false, baseStart ? 0 : InStep());
    return Change(layer, defaultState, BlendSeconds, false, 0);
}

const AnimatorItemStateData* AnimatorMonitor::ItemState(Item::ItemAnimationPriority priority, int layer) const {
    auto item = m_Inventory ? m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr;
    return item ? item->GetState(priority, layer) : nullptr;
}

/// Where in its round the base layer is, so that arms swing with the legs.
float AnimatorMonitor::InStep() const {
    // While blending, the state being blended to counts, as that is what the legs are about to do.
    // A time of 3.4 gives 0.4.
    auto base = m_Animator->blending() ? m_Animator->next() : m_Animator->current();
    return base.time - std::floor(base.time);
}

bool AnimatorMonitor::Change(int layer, const std::string& state, float blendSeconds, bool replay, float startTime) {
    std::string& active = m_ActiveState[static_cast<size_t>(layer)];
    if (active == state && !replay) return false;
    if (m_DebugStateChanges) logInformation(name() + ": layer " + std::to_string(layer) + " plays \"" + state + "\"");
    active = state;
    m_Animator->play(state, layer, blendSeconds, startTime);
    return true;
}
