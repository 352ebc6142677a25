#include "npc/creature_motions.hpp"

#include "platform/animation.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

static const Register<CreatureMotions> type("CreatureMotions", [](Fields<CreatureMotions>& it) {
    it.handler("Strike", &CreatureMotions::Strike);
    it.handler("Wince", &CreatureMotions::Wince);
    it.handler("Fall", &CreatureMotions::Fall);
    it.handler("Rise", &CreatureMotions::Rise);
    it.handler("PleaseItself", &CreatureMotions::PleaseItself);
});

static const char* const Going = "Move.Movement";

void CreatureMotions::onWake() {
    animator_ = object()->get<Animator>();
    auto& events = object()->events();
    events.listen("OnItemUse", this, "Strike");
    events.listen("OnHealthDamageDetails", this, "Wince");
    events.listen("OnDeath", this, "Fall");
    events.listen("OnRespawn", this, "Rise");
}

void CreatureMotions::onStart() {
    before_ = object()->position();
    Rise();
}

// ---- What happens to it ----

void CreatureMotions::Strike() {
    constexpr float windUp = 0.35f;                    // of each "Attack"; who has fired already is past it
    if (!fallen_) animator_->play("Attack", Animator::Base, 0.06f, windUp);
}

void CreatureMotions::Wince() {
    if (!fallen_) animator_->play("Hurt", Animator::Base, 0.04f);
}

void CreatureMotions::Fall() {
    fallen_ = true;
    cancel("PleaseItself");
    animator_->Speed = 1;
    animator_->play("Fall", Animator::Base, 0.06f);
}

void CreatureMotions::Rise() {
    fallen_ = false;
    animator_->play(Going);
    later("PleaseItself", Chance::range(6.f, 20.f));
}

void CreatureMotions::PleaseItself() {
    if (input_ < 0.1f && animator_->is(Going)) animator_->play("Special");
    later("PleaseItself", Chance::range(10.f, 25.f));
}

// ---- How fast it goes ----

void CreatureMotions::onStep() {
    if (Time::step() <= 0 || fallen_) return;
    Vec3 here = object()->position();
    step(length(flat(here - before_)) / Time::step());
    before_ = here;
}

/// Its steps grow until they are as long as its way, then they get faster.
void CreatureMotions::step(float speed) {
    constexpr float settles = 0.15f, fastest = 2.5f;   // seconds; times the usual
    float share = std::min(Time::step() / settles, 1.f);
    speed_ += (speed - speed_) * share;
    float pace = length(animator_->pace());
    if (animator_->is(Going)) input_ = clamp01(speed_ < 0.05f ? input_ * (1 - share) : input_ + share * (speed_ - pace) / std::max(speed_, pace));
    animator_->setFloat("Forward Input", input_);
    animator_->Speed = input_ < 1 || pace <= 0 || !animator_->is(Going) ? 1 : std::clamp(speed_ / pace, 1.f, fastest);
}
