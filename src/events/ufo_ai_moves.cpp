#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/simple_turret.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

// How saucers, octopuses and robots get about, and how they shoot.

Vec3 UFO_AI::aboveGround(Vec3 at) const {
    static const uint32_t solid = QueryLayers & ~layerMask({"Player", "Enemy", "CharacterCollider", "Ragdoll", "Tree", "Plants"});
    RayHit ground;
    bool   found = Physics::ray({at.x, std::max(at.y, 40.f), at.z}, -Up, &ground, 120, solid, Triggers::Ignore, object());
    return found ? ground.point + Up * Hovers : at;
}

/// Softly: it swings into each new way.
void UFO_AI::FlyTo(Vec3 to) {
    Vec3  at = object()->position(), on = to - at;
    float far = length(on), pace = std::min(speed, far);
    way_ = lerp(way_, normalised(on) * pace, seekRate * Time::step());
    object()->setPosition(at + way_ * Time::step());
    Vec3 look = flat(target ? target->position() - at : on);
    if (length(look) > .5f) object()->setRotation(slerp(object()->rotation(), Quat::looking(look), clamp01(seekRate * Time::step())));
}

void UFO_AI::Move() {
    constexpr float there = 1.5f;
    switch (isMoveMode) {
    case UFOMoveMode::Chase: return Chase();
    case UFOMoveMode::MoveLoop:
    case UFOMoveMode::Goto: return Tour();
    case UFOMoveMode::MoveToPlayerPosInstant:
        if (!target) UpdateEnemyList();
        if (target) object()->setPose(target->position(), Camera::main() ? Camera::main()->object()->rotation() : target->rotation());
        return;
    case UFOMoveMode::TakeOff:
    case UFOMoveMode::Fly:
    case UFOMoveMode::Landing: {
        if (!GotoPos) return;
        Vec3 to = isMoveMode == UFOMoveMode::Landing ? aboveGround(GotoPos->position()) : GotoPos->position();
        FlyTo(to);
        if (distance(object()->position(), to) < there) isMoveMode = isMoveMode == UFOMoveMode::TakeOff ? UFOMoveMode::Fly : isMoveMode == UFOMoveMode::Landing ? UFOMoveMode::Stop : isMoveMode;
        return;
    }
    default: return;
    }
}

/// From point to point, as often as its chapter lasts or only once.
void UFO_AI::Tour() {
    constexpr float there = 1.5f;
    if (wave_ < 0 || wave_ >= static_cast<int>(waves.size())) return;
    auto& wave = waves[static_cast<size_t>(wave_)];
    int   last = static_cast<int>(wave.MovePoint.size()) - 1;
    if (point_ > last) return;
    Vec3 to = wave.MovePoint[static_cast<size_t>(point_)]->position();
    FlyTo(to);
    if (distance(object()->position(), to) > there) return;
    spawnNow_ = wave.SpawnedOnMoved;
    if (point_++ < last) return;
    if (isMoveMode == UFOMoveMode::MoveLoop) point_ = 0;
    else if (wave.WaveEndType == WaveCondition::GotoTarget) StartWave(wave_ + 1);
}

// ---- After somebody ----

void UFO_AI::Chase() {
    constexpr float lookEvery = .5f;
    if (SpeedBounce) Leap();
    targetTime_ += Time::step();
    if (!target || targetTime_ > targetListUpdateRate) UpdateEnemyList();
    if (!target) return;
    if (Hovers > 0) return Swoop();
    lookTime_ += Time::step();
    if (feet_ && feet_->onMesh() && lookTime_ > lookEvery) {
        feet_->Speed = speed;
        feet_->setDestination(target->position());
        lookTime_ = 0;
    }
    if (AddForceFlag) Roll();
    else if (feet_ && !feet_->onMesh()) GoStraight();
}

/// While nothing can hurt it, it looks on from afar. Then it shoots from a little way off, and comes so near that fists
/// reach it, by turns. What does not fit through a door waits before the house.
void UFO_AI::Swoop() {
    constexpr float door = 1, ceiling = 2.2f, sky = 60, street = 50;   // metres
    constexpr float swings = 40;                       // degrees
    constexpr float keepsOff = 7, gap = 2.5f, armsLength = .8f, chest = 1.2f, low = .3f;       // metres
    constexpr float round = 10, near = 5;              // seconds
    auto  hull = object()->get<CapsuleCollider>();
    float wide = hull ? hull->radius() : 0, middle = hull ? hull->center().y : 0, above = health_->m_Invincible ? 2 * wide : 0;
    float high = Hovers + above, off = std::max(keepsOff, wide + gap + above);
    if (!health_->m_Invincible && std::fmod(age_, round) > round - near) {
        high = low + wide - middle;
        off = std::sqrt(std::max(wide * wide - (low + wide - chest) * (low + wide - chest), 0.f)) + armsLength;
    }
    Vec3 away = normalised(flat(object()->position() - target->position()));
    if (auto eye = Camera::main(); eye && wide > door) {                // a giant keeps where one sees it
        Vec3  ahead = flat(eye->object()->forward());
        float aside = degrees(std::atan2(cross(away, ahead).y, dot(away, ahead)));
        away = Quat::angles(0, std::clamp(aside, -swings, swings), 0) * away;
    }
    auto roofed = [&](float far) { return Physics::ray(target->position() + away * far + Up * sky, -Up, nullptr, sky - ceiling, layerMask({"Building"})); };
    if (wide > door && roofed(0)) {
        for (off = wide; off < street && roofed(off - wide); off += wide) {}
        high = Hovers;
    }
    FlyTo(target->position() + away * off + Up * high);
}

/// Slower and slower, then quick again.
void UFO_AI::Leap() {
    constexpr float tires = 1;                         // metres a second squared
    speed -= tires * Time::step();
    if (speed < 0) speed = baseSpeed_;
    if (!SpeedEffect || !JetParticle) return;
    bool burns = speed > baseSpeed_ / 2;
    if (burns != JetParticle->playing()) burns ? JetParticle->play() : JetParticle->stop();
}

/// Where no ways are known it goes up to the next wall.
void UFO_AI::GoStraight() {
    constexpr float near = 3, reach = 1.5f;
    Vec3 way = flat(target->position() - object()->position());
    if (length(way) < near) return;
    way = normalised(way);
    object()->setRotation(Quat::looking(way));
    if (!Physics::ray(object()->position() + Up, way, nullptr, reach, QueryLayers, Triggers::Ignore, object())) object()->move(way * (speed * Time::step()));
}

/// It only leans towards whom it is after: one steps aside, and it rolls past.
void UFO_AI::Roll() {
    constexpr float turns = .6f;                       // of its speed
    Vec3 at = object()->position();
    bool knows = feet_ && feet_->onMesh() && feet_->hasPath();
    Vec3 way = flat((knows ? feet_->steeringTarget() : target->position()) - at);
    if (length(way) > .1f) object()->setRotation(slerp(object()->rotation(), Quat::looking(way), clamp01(turns * speed * Time::step())));
    body_->push(object()->forward() * speed, Body::Push::Acceleration);
    if (feet_) feet_->setNextPosition(at);
}

// ---- Over the town at night ----

/// The less it has left the quicker it is, and the quicker its gun follows whoever hurt it.
void UFO_AI::RageMore() {
    static const struct { float health, speed, turns; } stages[] = {{.8f, 0, 0}, {.5f, 5, 40}, {.2f, 8, 60}, {.1f, 12, 100}};
    while (stage_ < 4 && health_->m_CurrentHealth < health_->m_MaxHealth * stages[stage_].health) {
        auto& stage = stages[stage_++];
        UpdateEnemyList();
        if (stage.speed > 0) speed = stage.speed;
        if (stage.turns > 0 && m_SimpleTurret) m_SimpleTurret->m_RotationSpeed = stage.turns;
    }
}

/// It hovers, flies on or goes down as it likes.
void UFO_AI::Roam() {
    constexpr float bored = 10;
    if (!OldUFO || isMoveMode == UFOMoveMode::Chase) return;
    RageMore();
    roamTime_ += Time::step();
    if (roamTime_ < bored) return;
    roamTime_ = 0;
    using enum UFOMoveMode;
    if (isMoveMode == TakeOff || isMoveMode == Landing) return;
    constexpr UFOMoveMode fromStop[] = {Stop, TakeOff, Stop, Stop}, fromFly[] = {Landing, TakeOff, Fly, Landing}, fromElse[] = {Stop, TakeOff, Fly, Landing};
    isMoveMode = (isMoveMode == Stop ? fromStop : isMoveMode == Fly ? fromFly : fromElse)[Chance::range(0, 4)];
    auto night = UFOManager::Instance;
    if (isMoveMode == Stop || !night || night->UFO_RandomPoint.empty()) return;
    auto&  points = night->UFO_RandomPoint;
    size_t here = static_cast<size_t>(std::ranges::min_element(points, {}, [&](auto& one) { return distance(one->position(), object()->position()); }) - points.begin());
    GotoPos = points[(here + static_cast<size_t>(Chance::range(1, std::max(static_cast<int>(points.size()), 2)))) % points.size()];
}

// ---- Shots ----

/// Nobody is shot at by somebody whom nothing can hurt, nor while they are on the floor.
void UFO_AI::Shoot() {
    constexpr float far = 30;
    if (!m_SimpleTurret || !AttackON || !target || health_->m_Invincible) return;
    shotTime_ += Time::step();
    if (shotTime_ < AttackWait || isDown(target) || distance(target->position(), object()->position()) > far) return;
    shotTime_ = 0;
    for (auto& gun : {m_SimpleTurret, m_SimpleTurret2}) {
        if (!gun) continue;
        gun->FireRangeON = false;
        gun->Originater = object();
        gun->AttackStart(target);
        gun->CheckForAttack();
    }
    later("StopTurrets", AttackCancelTime);
}

void UFO_AI::StopTurrets() {
    for (auto& gun : {m_SimpleTurret, m_SimpleTurret2})
        if (gun) gun->setEnabled(false);
}
