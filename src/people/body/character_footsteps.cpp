#include "people/body/character_footsteps.hpp"

#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/body/ground_below.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"

static const RegisterRecord<Footstep> step([](Fields<Footstep>& it) {
    it.field("m_Ground", &Footstep::m_Ground);
    it.field("m_Sound", &Footstep::m_Sound);
    it.field("m_Effect", &Footstep::m_Effect);
});
static const Register<CharacterFootTrigger> foot("CharacterFootTrigger");
static const Register<CharacterFootsteps> steps("CharacterFootsteps", [](Fields<CharacterFootsteps>& it) {
    it.field("m_Feet", &CharacterFootsteps::m_Feet);
    it.field("m_Footsteps", &CharacterFootsteps::m_Footsteps);
    it.handler("Landed", &CharacterFootsteps::Landed);
});

void CharacterFootsteps::onWake() {
    object()->events().listen("OnControllerGrounded", this, "Landed");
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

/// "grass" or "sand" if the ground is painted so below the foot, "snow" if that lies on it.
static const char* paintBelow(const Object& ground, Vec3 foot) {
    if (isSnowy(ground, foot)) return "snow";
    static const char* const names[] = {"", "grass", "sand"};
    return names[static_cast<int>(groundBelow(ground, foot))];
}

/// Two feet never sound at once, and standing still is silent.
void CharacterFootsteps::Step(const Object& foot, const Object& ground) {
    constexpr double pause = 0.2;
    constexpr float  heardWithin = 20;                 // metres
    auto motor = object()->get<RigidbodyCharacterController>();
    auto sounds = SoundManager::Instance();
    if (!enabled() || !sounds || !motor || !motor->m_Moving || Time::now() - lastStep_ < pause) return;
    std::string layer = layerName(ground.layer()), paint = paintBelow(ground, foot.position());
    auto sound = std::find_if(m_Footsteps.begin(), m_Footsteps.end(), [&](auto& one) {
        return one.m_Ground.empty() || one.m_Ground == layer || one.m_Ground == paint;
    });
    if (sound == m_Footsteps.end()) return;
    lastStep_ = Time::now();
    if (auto step = sounds->PlaySeAtPoint(sound->m_Sound, foot.position())) {
        // No two steps in a row are alike, and the right foot falls a little heavier.
        constexpr float pitches[] = {1, 0.94f, 1.05f, 0.97f, 1.08f, 0.92f, 1.02f};
        step->pitch = pitches[steps_ % std::size(pitches)];
        step->volume = steps_ % 2 ? 0.8f : 1;
        step->farthest = heardWithin;
        steps_++;
        if (auto marks = ParticleManager::Instance) marks->Play(sound->m_Effect, foot.position());       // who is heard is near enough to be seen
    }
}

void CharacterFootsteps::Landed(bool grounded) {
    constexpr double jump = 0.55;                      // seconds; steps and kerbs take less
    auto marks = ParticleManager::Instance;
    if (grounded && marks && Time::now() - leftGround_ > jump) marks->MakeParticle(object()->position(), {}, ParticleKind::Dust);
    leftGround_ = grounded ? 1e9 : Time::now();
}
