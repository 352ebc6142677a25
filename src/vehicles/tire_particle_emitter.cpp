/*
 * Turns the time since a wheel's last puff into a number of new particles, whose life and size
 * grow with pressure and with slip or speed. It keeps no state for each wheel: the caller passes
 * in the time that EmitParticle returned for that wheel, and -1 starts afresh.
 */
#include "vehicles/tire_particle_emitter.hpp"

#include "platform/picture.hpp"
#include "platform/single_grain.hpp"
#include "platform/world.hpp"

static const RegisterEnum<TireParticleEmitter::EmitMode> modes({{"PressureAndSkid", TireParticleEmitter::EmitMode::PressureAndSkid},
                                                                {"PressureAndVelocity", TireParticleEmitter::EmitMode::PressureAndVelocity}});
static const Register<TireParticleEmitter> type("TireParticleEmitter", [](Fields<TireParticleEmitter>& it) {
    it.field("mode", &TireParticleEmitter::mode);
    it.field("emissionRate", &TireParticleEmitter::emissionRate);
    it.field("emissionShuffle", &TireParticleEmitter::emissionShuffle);
    it.field("maxLifetime", &TireParticleEmitter::maxLifetime);
    it.field("minVelocity", &TireParticleEmitter::minVelocity);
    it.field("maxVelocity", &TireParticleEmitter::maxVelocity);
    it.field("tireVelocityRatio", &TireParticleEmitter::tireVelocityRatio);
    it.field("Color1", &TireParticleEmitter::Color1);
    it.field("Color2", &TireParticleEmitter::Color2);
    it.field("randomColor", &TireParticleEmitter::randomColor);
});

void TireParticleEmitter::onEnable() {
    particles_ = object()->get<Particles>();
    if (particles_) particles_->rate = 0;              // nothing comes by itself
}

float TireParticleEmitter::EmitParticle(Vec3 position, Vec3 velocity, Vec3 tireVelocity, float pressure, float intensity, float lastTime) {
    if (!enabled() || !particles_) return -1;
    auto now = static_cast<float>(Time::now());
    // Set back by one interval, a fresh start gives a puff at once.
    if (lastTime < 0) lastTime = now - 1 / emissionRate;
    // At 10 a second, .25 s make 2 puffs and the odd .05 s is dropped, as the next count starts
    // from about now. The small addend lets a gap of just one interval count as 1 despite float
    // rounding.
    int count = static_cast<int>((now - lastTime) * emissionRate + 1e-3f);
    if (count < 1) return lastTime;
    float fast = inverseLerp(minVelocity, maxVelocity, length(velocity) + length(tireVelocity));
    float lifetime = maxLifetime * pressure * (mode == EmitMode::PressureAndSkid ? intensity : fast);
    if (lifetime <= 0) return -1;
    for (int i = 0; i < count; i++) {
        // With the defaults, pressure 1 and intensity .5 give a lifetime of 3.5 s; puffs then live
        // 2.1 to 4.9 s at sizes from .24 to .98. maxLifetime is no hard limit: a full 7 s can
        // become 9.8.
        float life = lifetime * Chance::range(.6f, 1.4f), size = life / maxLifetime * Chance::range(.8f, 1.4f);
        emit(*particles_, {position, velocity * .9f + tireVelocity * tireVelocityRatio, life, size, randomColor ? lerp(Color1, Color2, Chance::range(0.f, 1.f)) : Color1});
    }
    return now + Chance::range(-emissionShuffle, emissionShuffle) / emissionRate;
}
