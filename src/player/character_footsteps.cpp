#include "player/character_footsteps.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/rigidbody_character_controller.hpp"

static const Register<CharacterFootTrigger> foot("CharacterFootTrigger");
static const Register<CharacterFootsteps> steps("CharacterFootsteps", [](Fields<CharacterFootsteps>& it) {
    it.field("m_Feet", &CharacterFootsteps::m_Feet);
    it.field("m_Footsteps", &CharacterFootsteps::m_Footsteps);
});

void CharacterFootsteps::ActiveTrigger(bool on) {
    for (auto& one : m_Feet)
        if (auto sphere = one ? one->get<SphereCollider>() : nullptr) sphere->setEnabled(on);
}

void CharacterFootTrigger::onTriggerEnter(const Contact& ground) {
    if (ground.other && ground.other->isTrigger()) return;
    if (auto body = object()->inParents<CharacterFootsteps>()) body->Step(object());
}

/// Two feet never sound at once, and standing still is silent.
void CharacterFootsteps::Step(Ref<Object> foot) {
    constexpr double pause = 0.2;
    auto motor = object()->get<RigidbodyCharacterController>();
    auto sounds = SoundManager::Instance();
    if (m_Footsteps.empty() || !sounds || !motor || !motor->m_Moving || Time::now() - lastStep_ < pause) return;
    lastStep_ = Time::now();
    sounds->PlaySeAtPoint(m_Footsteps[static_cast<size_t>(Chance::range(0, static_cast<int>(m_Footsteps.size())))], foot->position());
}
