#include "npc/chara_move.hpp"

#include "effects/particle_manager.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"

static const Register<CharaMove> type("CharaMove", [](Fields<CharaMove>& it) {
    it.field("WalkForward", &CharaMove::WalkForward);
    it.field("AutoJump", &CharaMove::AutoJump);
    it.field("JellyAnime", &CharaMove::JellyAnime);
    it.field("ParticleZZZ", &CharaMove::ParticleZZZ);
    it.field("ParticleFun", &CharaMove::ParticleFun);
    it.field("JumpOffDistance", &CharaMove::JumpOffDistance);
    it.field("DistantDestroy", &CharaMove::DistantDestroy);
    it.field("WalkSpeed", &CharaMove::WalkSpeed);
    it.field("Rotate", &CharaMove::Rotate);
    it.field("JumpInterval", &CharaMove::JumpInterval);
    it.field("JumpForce", &CharaMove::JumpForce);
    it.field("StartVelocity", &CharaMove::StartVelocity);
});

void CharaMove::onWake() { body_ = object()->get<Body>(); }

void CharaMove::onStart() {
    height_ = object()->localScale().y;
    auto effects = ParticleManager::Instance;
    if (effects && ParticleZZZ) effects->MakeParticle(object(), ParticleKind::ZZZ, false, false);
    if (effects && ParticleFun) effects->MakeParticle(object(), ParticleKind::Fun, true, false);
}

void CharaMove::onStep() {
    if (JumpOffDistance && (FrameSlots::FrameCnt == 5 || FrameSlots::FrameCnt == 15)) return lookForPlayer();
    if (!near_) return;
    if (AutoJump && (jumpTimer_ += Time::step()) >= JumpInterval) {
        body_->push(object()->up() * JumpForce);
        jumpTimer_ = 0;
    }
    if (WalkForward) body_->push(object()->forward() * WalkSpeed);
    if (Rotate != 0) object()->turn({0, Rotate, 0});
    if (jellyStep_ >= 0) quiver();
}

void CharaMove::lookForPlayer() {
    constexpr float far = 300;
    near_ = TownPlayer::now().GetDistancePlayer(object()->position()) <= far * far;
    if (!near_ && DistantDestroy) object()->destroy();
}

void CharaMove::onCollisionEnter(const Contact& bump) {
    if (JellyAnime && jellyStep_ < 0 && bump.speed() * bump.speed() >= StartVelocity) jellyStep_ = 0;
}

void CharaMove::quiver() {
    static constexpr float heights[] = {.9f, .7f, .67f, .66f, .8f, .9f, 1, .95f, .92f, .95f, 1};
    auto size = object()->localScale();
    object()->setLocalScale({size.x, height_ * heights[jellyStep_], size.z});
    if (++jellyStep_ == std::ssize(heights)) jellyStep_ = -1;
}
