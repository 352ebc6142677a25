#include "people/abilities/swim_and_dive.hpp"

#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"

// Water is any trigger in the layer "Water"; its top is the surface.

static const Register<Swim, Ability> swim("Swim", [](Fields<Swim>& it) { it.field("m_SwimDepth", &Swim::m_SwimDepth); });
static const Register<Dive, Ability> dive("Dive", [](Fields<Dive>& it) {
    it.field("m_MinDiveDepth", &Dive::m_MinDiveDepth);
    it.field("m_ColliderHeightAdjustment", &Dive::m_ColliderHeightAdjustment);
});

constexpr int   Water = 4;
constexpr float Floating = 0.74f;              // share of the height that lies under the surface while one swims

static float heightOf(const Ability& swimmer) {
    auto swim = swimmer.object()->get<Swim>();
    auto capsule = swimmer.m_Controller->m_CapsuleCollider;
    return (swim && swim->m_Active ? swim->standing() : capsule ? capsule->height() : 1.56f) * swimmer.object()->scale().y;
}

// ---- At the surface ----

void Swim::onTriggerEnter(const Contact& water) {
    if (water.otherObject && water.otherObject->layer() == Water) water_ = water.other;
}

/// Contacts do not tell when somebody leaves: a body that lies down or is hidden gets a new collider. Its feet may be
/// below the bottom, for it lies on the water as if it stood.
bool Swim::InWater() const {
    if (!water_ || !water_->active()) return false;
    Bounds water = water_->bounds();
    water.low.y -= heightOf(*this);
    return water.holds(object()->position());
}

float Swim::Surface() const { return water_->bounds().high.y; }
float Swim::Bottom() const { return water_->bounds().low.y; }

/// From the surface to the ground, as far as it matters.
float Swim::Depth() const {
    constexpr float far = 2;
    RayHit ground;
    Vec3   surface = object()->position();
    surface.y = Surface();
    return Physics::ray(surface, -Up, &ground, far, ~(1u << Water), Triggers::Ignore, object()) ? ground.distance : far;
}

bool Swim::CanStartAbility() { return InWater() && Surface() - object()->position().y > m_SwimDepth; }
bool Swim::CanStopAbility() { return !climbs_ && (!InWater() || Depth() < m_SwimDepth * 0.9f); }

/// Lying on the water one needs no more room than this: pools are shallow.
void Swim::LieFlat(bool on) {
    auto capsule = m_Controller->m_CapsuleCollider;
    if (!capsule) return;
    if (on) {
        standing_ = capsule->height();
        capsule->setHeight(2 * capsule->radius());
        capsule->setCenter({0, standing_ * Floating - capsule->radius() / 2, 0});
    } else {
        capsule->setHeight(standing_);
        capsule->setCenter({0, standing_ / 2, 0});
    }
}

void Swim::AbilityStarted() {
    m_Controller->SetGrounded(false);
    LieFlat(true);
    if (object()->tag() == "Player") {
        TownPlayer::SwimModeNow = true;
        if (TownButtons::here()) TownButtons::now().TouchRig_ChangeButtonVisible_Swim();
    }
    Ability::AbilityStarted();
}

void Swim::AbilityStopped() {
    if (climbs_) EndClimb();
    Ability::AbilityStopped();
    m_Controller->SetGrounded(false);
    LieFlat(false);
    if (InWater())
        if (float depth = Depth(); depth < 2) m_Controller->SetPosition({object()->position().x, Surface() - depth, object()->position().z});
    if (object()->tag() != "Player") return;
    TownPlayer::SwimModeNow = false;
    TownPlayer::SwimModeCancel = true;
}

std::string Swim::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::BaseLayerIndex) return {};
    return climbs_ ? "Move.Climb" : moving_ ? "Move.Swim" : "Move.SwimIdle";
}

bool Swim::UpdateMovement() {
    if (climbs_) {
        m_Controller->m_Velocity = {};
        return false;
    }
    Vec3 way = m_Controller->WantedWay();
    if (Vec3 top; dot(way, way) > 0.2f && FindEdge(normalised(way), top)) {
        climb_ = start(ClimbOut(top));
        return false;
    }
    if (bool moves = dot(way, way) > 0.01f; moves != moving_) {
        moving_ = moves;
        m_AnimatorMonitor->DetermineStates();
    }
    if (object()->tag() == "Player") OfferDive();
    constexpr float pace = 1.7f, calm = 4;     // metres a second; how fast it comes to rest, a second
    float deep = Surface() - heightOf(*this) * Floating - object()->position().y, step = Time::physicsStep();
    Vec3& speed = m_Controller->m_Velocity;
    Vec3  wanted = way * pace + Up * std::clamp(deep * 3, -2.f, 2.f);
    speed = lerp(speed, wanted, calm * step);
    return false;
}

/// A pool may be too shallow, and so is the sea near the beach.
void Swim::OfferDive() {
    auto dive = object()->get<Dive>();
    if (dive && TownButtons::here()) show(TownButtons::now().TouchRig_ButtonDive, !dive->m_Active && dive->CanStartAbility());
}

// ---- Out of it ----

/// Where one would stand on the edge right ahead, if it is low enough to climb.
bool Swim::FindEdge(Vec3 way, Vec3& top) const {
    constexpr float reach = 0.4f, onto = 0.35f, highest = 0.7f, room = 1.2f;       // metres
    const uint32_t  solid = ~layerMask({"Water", "Player", "Enemy", "CharacterCollider", "Ragdoll", "Weapon", "NoQuery"});
    Vec3   from = object()->position();
    RayHit wall, edge;
    from.y = Surface() - 0.05f;
    if (!Physics::ray(from, way, &wall, m_Controller->m_CapsuleCollider->radius() + reach, solid, Triggers::Ignore, object()) || wall.normal.y > 0.5f) return false;
    Vec3 above = wall.point + way * onto;
    above.y = Surface() + highest + 0.05f;
    if (!Physics::ray(above, -Up, &edge, highest + 0.05f, solid, Triggers::Ignore, object()) || edge.normal.y < 0.8f) return false;
    top = edge.point;
    return !Physics::ray(top + Up * 0.1f, Up, nullptr, room, solid, Triggers::Ignore, object());
}

Routine Swim::ClimbOut(Vec3 top) {
    constexpr float whole = 0.8f;              // seconds
    climbs_ = true;
    holdBody(*object(), object(), {.falls = false, .solid = false});
    m_AnimatorMonitor->DetermineStates();
    Vec3 from = object()->position();
    for (float share = 0; share < 1;) {
        co_await nextPhysicsStep();
        share += Time::physicsStep() / whole;
        Vec3 at = lerp(from, top, clamp01(share * 2 - 1));             // first up, then over the edge
        at.y = lerp(from.y, top.y, clamp01(share * 1.4f));
        m_Controller->SetPosition(at);
    }
    climb_ = {};                               // it ends by itself
    EndClimb();
    m_Controller->TryStopAbility(this, true);
}

void Swim::EndClimb() {
    climbs_ = false;
    letGoOfBody(*object(), *object());
    stop(climb_);
}

// ---- Under it ----

bool Dive::CanStartAbility() {
    auto swim = object()->get<Swim>();
    if (!swim || !swim->m_Active || !swim->InWater()) return false;
    Vec3 surface = object()->position();
    surface.y = swim->Surface();
    return !Physics::ray(surface, -Up, nullptr, m_MinDiveDepth, ~(1u << Water), Triggers::Ignore, object());
}

void Dive::AbilityStarted() {
    startedAt_ = Time::now();
    m_Controller->SetGrounded(false);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("WaterSplashShare", object()->position());
    if (object()->tag() == "Player") {
        TownPlayer::DiveModeNow = true;
        if (TownButtons::here()) TownButtons::now().TouchRig_ChangeButtonVisible_Dive();
    }
    Ability::AbilityStarted();
}

/// It ends where it began: at the surface.
bool Dive::CanStopAbility() {
    constexpr double down = 1.5;               // seconds in which one gets away from there
    auto swim = object()->get<Swim>();
    if (!swim || !swim->InWater()) return true;
    return Time::now() - startedAt_ > down && swim->Surface() - object()->position().y < heightOf(*this) * (Floating + 0.05f);
}

void Dive::AbilityStopped() {
    Ability::AbilityStopped();
    m_Controller->SetGrounded(false);
    if (object()->tag() != "Player") return;
    TownPlayer::DiveModeNow = false;
    SeeThroughWater(false);
}

/// Blue closes in on a camera below the surface. Whatever the air was like comes back behind it.
void Dive::SeeThroughWater(bool on) {
    if (on == air_.has_value()) return;
    Surroundings& now = Surroundings::now();
    Air water{{.16f, .50f, .64f, 1}, 0, 26, .94f};
    if (on) air_ = Air{now.fogColour, now.fogFrom, now.fogTo, now.fogMost};
    const Air& air = on ? water : *air_;
    now.fogColour = air.colour;
    now.fogFrom = air.from;
    now.fogTo = air.to;
    now.fogMost = air.most;
    if (!on) air_.reset();
}

std::string Dive::GetDestinationState(int layer) { return layer == AnimatorMonitor::BaseLayerIndex ? "Move.Dive" : ""; }

/// Deeper where the camera looks down. Who rests floats up.
bool Dive::UpdateMovement() {
    auto swim = object()->get<Swim>();
    if (!swim || !swim->InWater()) return false;
    if (auto camera = object()->tag() == "Player" ? Camera::main() : nullptr) SeeThroughWater(camera->object()->position().y < swim->Surface());
    constexpr float pace = 2, calm = 3, lift = 0.7f;
    Vec3 look = m_Controller->m_LookRotation.angles();
    Vec3 wanted = Quat::angles(turnBetween(LevelView, look.x), look.y, 0) * m_Controller->m_InputVector * pace;
    if (Time::now() - startedAt_ < 1.2) wanted.y = -pace;
    else if (m_Controller->m_InputVector == Vec3{}) wanted.y = lift;
    float room = swim->Surface() - heightOf(*this) * Floating - object()->position().y;
    wanted.y = std::clamp(wanted.y, (swim->Bottom() + 1 - object()->position().y) * 3, room * 3);
    m_Controller->m_Velocity = lerp(m_Controller->m_Velocity, wanted, calm * Time::physicsStep());
    return false;
}
