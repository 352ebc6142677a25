#include "player/character_footsteps.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/rigidbody_character_controller.hpp"

static const RegisterRecord<Footstep> step([](Fields<Footstep>& it) {
    it.field("m_Ground", &Footstep::m_Ground);
    it.field("m_Sound", &Footstep::m_Sound);
});
static const Register<CharacterFootTrigger> foot("CharacterFootTrigger");
static const Register<CharacterFootsteps> steps("CharacterFootsteps", [](Fields<CharacterFootsteps>& it) {
    it.field("m_Feet", &CharacterFootsteps::m_Feet);
    it.field("m_Footsteps", &CharacterFootsteps::m_Footsteps);
});

void CharacterFootsteps::onWake() {
    if (!m_Feet.empty()) return;
    for (auto& one : object()->allInChildren<CharacterFootTrigger>(true)) m_Feet.push_back(one->object());
}

void CharacterFootsteps::ActiveTrigger(bool on) {
    for (auto& one : m_Feet)
        if (auto sphere = one ? one->get<SphereCollider>() : nullptr) sphere->setEnabled(on);
}

void CharacterFootTrigger::onTriggerEnter(const Contact& ground) {
    static const int water = layerNamed("Water");
    if (!ground.other || !ground.own || ground.own->object() != object()) return;
    if (ground.other->isTrigger() && ground.other->object()->layer() != water) return;
    if (auto body = object()->inParents<CharacterFootsteps>()) body->Step(*object(), *ground.other->object());
}

/// Two feet never sound at once, and standing still is silent.
void CharacterFootsteps::Step(const Object& foot, const Object& ground) {
    constexpr double pause = 0.2;
    auto motor = object()->get<RigidbodyCharacterController>();
    auto sounds = SoundManager::Instance();
    if (!enabled() || !sounds || !motor || !motor->m_Moving || Time::now() - lastStep_ < pause) return;
    std::string layer = layerName(ground.layer());
    auto sound = std::find_if(m_Footsteps.begin(), m_Footsteps.end(), [&](auto& one) { return one.m_Ground.empty() || one.m_Ground == layer; });
    if (sound == m_Footsteps.end()) return;
    lastStep_ = Time::now();
    sounds->PlaySeAtPoint(sound->m_Sound, foot.position());
}
