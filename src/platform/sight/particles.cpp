/*
 * Keeps the start and end times of a particle effect and answers from them whether it plays and
 * whether grains may still be in the air. A begin_ below zero means there is nothing to show, an
 * end_ below zero that nobody has stopped it. Being switched on or off also enters it in the
 * Present list or takes it out.
 */
#include "platform/log.hpp"
#include "platform/picture.hpp"
#include "platform/sight/effects.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

// Only the times are kept here: the grains themselves exist where somebody draws them.

static const Register<Particles> type("Particles", [](Fields<Particles>& it) {
    it.field("effect", &Particles::effect);
    it.field("playOnWake", &Particles::playOnWake);
    it.field("loop", &Particles::loop);
    it.field("rate", &Particles::rate);
    it.field("size", &Particles::size);
    it.field("speed", &Particles::speed);
    it.field("weight", &Particles::weight);
    it.field("colour", &Particles::colour);
    it.handler("play", &Particles::play);
    it.handler("stop", &Particles::stop);
});

const Effect* Particles::described() const {
    const Effect* found = Effect::find(effect);
    if (!found) logOnce("No file describes the effect \"" + effect + "\"");
    return found;
}

void Particles::onEnable() {
    Present<Particles>::join(*this);
    if (playOnWake) play();
}

void Particles::onDisable() {
    Present<Particles>::leave(*this);
    stop(true);
}

void Particles::play() {
    if (playing()) return;
    begin_ = Time::now();
    end_ = -1;
    played_++;
}

void Particles::stop(bool clear) {
    // An effect that has run out by itself keeps its natural end; setting it now would make its
    // grains live longer.
    if (playing()) end_ = Time::now();
    if (clear) begin_ = -1;
}

bool Particles::playing() const {
    if (begin_ < 0 || end_ >= 0) return false;
    const Effect* now = described();
    return now && (loop || now->seconds <= 0 || Time::now() < begin_ + now->seconds);
}

bool Particles::anyAlive() const {
    if (playing()) return true;
    const Effect* now = begin_ < 0 ? nullptr : described();
    // With 2 seconds and a longest life of 3, a start at 10 lasts until 15; stopped at 11, it
    // lasts until 14.
    return now && Time::now() < (end_ >= 0 ? end_ : begin_ + now->seconds) + now->longestLife();
}
