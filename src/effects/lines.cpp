/*
 * Animates a laser's width and picture, and lets trails outlive what carried them. A trail notes
 * its position while it has a parent; once it has none, it drifts, fades and destroys its object.
 */
#include "effects/lines.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static const Register<LaserPulse> laser("LaserPulse", [](Fields<LaserPulse>& it) {
    it.field("m_ScrollSpeed", &LaserPulse::m_ScrollSpeed); it.field("m_PulseSpeed", &LaserPulse::m_PulseSpeed);
    it.field("m_MinWidth", &LaserPulse::m_MinWidth); it.field("m_MaxWidth", &LaserPulse::m_MaxWidth);
});
static const Register<TrailFadeOut> trail("TrailFadeOut", [](Fields<TrailFadeOut>& it) {
    it.field("forrowRate", &TrailFadeOut::forrowRate);
    it.field("fadeTime", &TrailFadeOut::fadeTime);
});

void LaserPulse::onStep() {
    float range = m_MaxWidth - m_MinWidth, way = std::fmod(static_cast<float>(Time::now()) * m_PulseSpeed, 2 * range);
    // Goes up and down evenly: from 0.3 to 0.7 the range is 0.4, so a way of 0.6 turns back to 0.2
    // and gives 0.5.
    float width = m_MinWidth + (way < range ? way : 2 * range - way);
    object()->setLocalScale({width, width, object()->localScale().z});
    auto shape = object()->get<Renderer>();
    if (!shape || !shape->materialCount()) return;
    auto look = shape->material();
    look->setOffset("_MainTex", {look->pictures["_MainTex"].offset.x + m_ScrollSpeed * Time::step(), 0});
}

// ---- Trails ----

void TrailFadeOut::LetGo(Object& carrier) {
    for (auto& one : carrier.allInChildren<TrailFadeOut>()) {
        if (one->object() == &carrier) continue;
        // The copy is made while the old trail still has its parent, so the carrier has a new one
        // in the same place.
        copy(one->object(), one->object()->parent());
        one->object()->setParent({});
    }
}

void TrailFadeOut::onStart() { last_ = object()->position(); }

void TrailFadeOut::onStep() {
    if (object()->parent()) last_ = object()->position();
    else if (!std::exchange(fades_, true)) start(FadeOut(Time::step() > 0 ? (object()->position() - last_) / Time::step() : Vec3{}));
}

Routine TrailFadeOut::FadeOut(Vec3 velocity) {
    auto grains = object()->get<Particles>();
    if (grains) grains->stop();
    // Starts from the present alpha: at 0.5 with a fadeTime of 1 it takes half a second.
    for (float left = grains ? grains->colour.a : 1; left > 0; left -= Time::step() / fadeTime) {
        if (grains) grains->colour.a = left;
        object()->move(velocity * (forrowRate * Time::step()));
        co_await nextFrame();
    }
    object()->destroy();
}
