#include "combat/condition.hpp"
#include "effects/particle_manager.hpp"
#include "people/abilities/die.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ground_below.hpp"
#include "people/body/lying.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "vehicles/footing.hpp"

#include <optional>

// How a fall ends: nobody lies about with limbs anyhow.

using Doll = RagdollGenerater;

/// Once the tumbling is over, nobody creeps on over steps and other people: they lie heavier from second to second.
void Doll::ComeToRest() {
    constexpr float tumbles = 1, heavier = 5, heaviest = 10, stiff = 10;        // metres a second; drag of limbs that lie
    if (m_Rigidbodies.empty() || !m_Rigidbodies.front()) return;
    if (length(m_Rigidbodies.front()->velocity()) > tumbles) return later("ComeToRest", 0.25f);
    if (knockedOut(*object())) return SitDown(false);
    bool done = true;
    for (auto& one : m_Rigidbodies) {
        if (!one) continue;
        one->setDrag(std::min(std::floor(one->drag()) + heavier, heaviest));
        one->setAngularDrag(stiff);
        done &= one->drag() == heaviest;
    }
    if (!done) later("ComeToRest", 1);
}

// ---- Where there is room to lie stretched out ----

constexpr float ToFeet = 0.95f, ToHead = 0.8f;         // metres from the hips, with room for shoes and hair

static uint32_t solidThings() {
    static const uint32_t all = QueryLayers & ~layerMask({"Player", "Enemy", "Ragdoll", "EquipItemCol", "CharacterCollider", "Water", "Weapon", "VisualEffect"});
    return all;
}

/// The floor on the way there, as far as a body can lie on it: stairs count, walls and ledges end it.
static std::vector<Vec3> floorAlong(Vec3 from, Vec3 way, float far) {
    constexpr float stride = 0.2f, steepest = 0.22f, above = 0.25f;
    std::vector<Vec3> floor{from};
    for (float gone = stride; gone < far + stride / 2; gone += stride) {
        Vec3   last = floor.back();
        RayHit hit;
        if (Physics::ray(last + Up * above, way, nullptr, stride + 0.1f, solidThings())) break;
        if (!Physics::ray(last + way * stride + Up * above, -Up, &hit, above + steepest, solidThings())) break;
        floor.push_back(hit.point);
    }
    return floor;
}

struct Berth {
    Vec3  at, feet;                            // under the hips; the way to the feet, as steep as the floor
    bool  whole = false;                       // else one lies there with bent knees
    float uneven = 0;                          // metres between the body and the lowest floor below it, and more on slopes
};

static Berth berthAlong(Vec3 hips, Vec3 way) {
    constexpr float more = 0.6f, soft = 0.04f; // that a body may slide to have room; that a bed gives way and a floor does not
    auto  floor = floorAlong(hips, way, ToFeet + more), behind = floorAlong(hips, -way, ToHead + more);
    auto  along = [&](Vec3 at) { return dot(at - hips, way); };
    float toFeet = along(floor.back()), toHead = -along(behind.back());
    float slide = toFeet < ToFeet ? toFeet - ToFeet : std::max(ToHead - toHead, 0.f);
    floor.insert(floor.end(), behind.begin(), behind.end());
    std::erase_if(floor, [&](Vec3 at) { return along(at) > slide + ToFeet + 0.05f || along(at) < slide - ToHead - 0.05f; });

    auto [head, foot] = std::ranges::minmax(floor, {}, along);
    float steep = along(foot) - along(head) > 0.3f ? (foot.y - head.y) / (along(foot) - along(head)) : 0, lift = -10, lowest = 10;
    for (Vec3 at : floor) {                    // edges of steps carry it
        float height = at.y - hips.y - steep * along(at);
        lift = std::max(lift, height);
        lowest = std::min(lowest, height);
    }
    return {hips + way * slide + Up * (lift + steep * slide - soft), normalised(way + Up * steep), toFeet + toHead >= ToFeet + ToHead - 0.1f, lift - lowest + std::abs(steep) / 2};
}

/// Whoever fell into the water is washed to the nearest place that is dry: a canal's path may lie lower than its water.
static std::optional<Vec3> shoreNear(Vec3 hips, float surface) {
    constexpr float farthest = 40, stride = 1.5f, above = 1.5f, below = 0.5f;
    for (float far = stride; far < farthest; far += stride)
        for (float turn = 0; turn < 360; turn += 30) {
            Vec3   at = hips + Quat::angles(0, turn, 0) * Forward * far;
            RayHit land;
            at.y = surface + above;
            if (Physics::ray(at, -Up, &land, above + below, solidThings()) && land.normal.y > 0.9f && !Footing::surfaceOver(land.point)) return land.point;
        }
    return {};
}

static bool isRoad(const RayHit& floor) { return isRoad(*floor.collider->object(), floor.point); }

/// Nobody sleeps where cars drive: the nearest pavement, a kerb higher than the road.
static std::optional<Vec3> besideRoad(Vec3 from) {
    constexpr float farthest = 8, stride = 0.8f, above = 0.4f, further = 0.5f, kerb = 0.05f;
    auto floorAt = [&](Vec3 way, float far, RayHit& floor) {
        return Physics::ray(from + way * far + Up * above, -Up, &floor, above - kerb, solidThings()) && floor.normal.y > 0.9f && !isRoad(floor);
    };
    for (float far = stride; far < farthest; far += stride)
        for (float turn = 0; turn < 360; turn += 45) {
            Vec3   way = Quat::angles(0, turn, 0) * Forward;
            RayHit near, next;
            if (floorAt(way, far, near) && floorAt(way, far + further, next)) return next.point;
        }
    return {};
}

/// As it fell if possible, turned or a little aside if something is in the way, on the floor rather than on stairs, and on
/// nobody else.
static Berth berthFor(const Object& body, Vec3 hips, Vec3 toFeet) {
    constexpr float even = 0.06f, stride = 0.7f;       // metres
    constexpr float puddle = 0.15f;
    RayHit ground;
    bool   found = Physics::ray(hips + Up * 0.3f, -Up, &ground, 1.5f, solidThings());
    Vec3   floor = found ? ground.point : hips;
    if (auto surface = Footing::surfaceOver(hips); surface && (!found || *surface > floor.y + puddle)) {
        auto shore = shoreNear(hips, *surface);
        if (!shore) return {{hips.x, *surface, hips.z}, toFeet, true};
        floor = *shore;
    } else if (found && isRoad(ground)) floor = besideRoad(floor).value_or(floor);
    std::vector<Vec3> places{floor};
    for (float far : {stride, 2 * stride})
        for (float turn = 0; turn < 360; turn += 60)
            if (auto way = floorAlong(floor, Quat::angles(0, turn, 0) * toFeet, far); length(flat(way.back() - floor)) > far - 0.1f) places.push_back(way.back());
    std::optional<Berth> best;
    for (Vec3 place : places)
        for (float turn : {0.f, 25.f, -25.f, 50.f, -50.f, 90.f, -90.f, 135.f, -135.f, 180.f}) {
            Berth berth = berthAlong(place, Quat::angles(0, turn, 0) * toFeet);
            if (!berth.whole || (best && best->uneven <= berth.uneven) || someoneLiesAt(berth.at, berth.feet, body, true)) continue;
            best = berth;
            if (berth.uneven < even) return berth;
        }
    return best ? *best : berthAlong(floor, toFeet);
}

/// Nobody drifts limp in the water: who gave up sits on the shore at once, all others swim.
bool Doll::LeaveWater() {
    if (isRagDollDestroy || !Hip_T || !Footing::surfaceOver(Hip_T->position())) return false;
    knockedOut(*object()) ? SitDown(true) : RagdollOFF();
    return true;
}

// ---- Hit by somebody ----

/// Nobody is thrown about by a blow: laughing or shaking their head they sit there for a moment.
bool Doll::Bump() {
    constexpr float clip = 2.6f, smiles = 1.6f;        // seconds
    auto motor = object()->get<RigidbodyCharacterController>();
    auto body = object()->get<Animator>();
    if (!motor || !body || !body->isHuman()) return false;
    if (!motor->m_Grounded || OnDeathOnly) return true;        // in the air one only flinches, and bosses stand firm
    Rises = motor->play({.base = "Move.Bump", .upper = "Move.Bump", .keepsItem = true});
    standsAt_ = Time::now() + clip;
    if (auto face = object()->get<CharacterStatus>(); face && Chance::range(0, 3) > 0) face->SetShapeSmile(smiles);
    return true;
}

// ---- Out of breath ----

void Doll::SitDown(bool atOnce) {
    auto animator = object()->get<Animator>();
    if (!isRagDoll || isRagDollDestroy || !Hip_T || !Head_T || !animator) return;
    Vec3 hips = Hip_T->position(), toFeet = flat(hips - Head_T->position());
    Quat turn = Hip_T->rotation();
    toFeet = length(toFeet) > 0.1f ? normalised(toFeet) : object()->forward();
    Berth berth = berthFor(*object(), hips, toFeet);
    bool  floats = Footing::surfaceOver(berth.at).has_value();         // far out, on one's back
    TakeWeightOff();
    object()->setPose(berth.at, Quat::looking(berth.feet));
    Hip_T->setPose(hips, turn);
    before_ = Posed();

    if (auto face = object()->get<CharacterStatus>()) face->LaughOutOfBreath();
    if (auto die = object()->get<Die>()) die->Rest(floats ? Die::Floats : Die::SitsPuffed);
    if (auto effects = ParticleManager::Instance; effects && !atOnce) effects->MakeParticle(object(), ParticleKind::Giddy, true, false);
    if (auto states = object()->get<AnimatorMonitor>()) states->DetermineStates();
    bool unseen = std::exchange(animator->UpdateWhenUnseen, true);
    animator->update(1);
    animator->UpdateWhenUnseen = unseen;
    seated_ = Posed();
    bool far = distance(hips, berth.at) > 2;           // nobody glides through cars
    risen_ = atOnce || far ? 1 : 0;
    Settle(0);

    isRagDollDestroy = true;
    if (auto like = RagdollCopy ? RagdollCopy->find(boneName(Bone::Hips)) : nullptr) {         // by the hips they are found
        GiveWeight(*Hip_T, *like, 1, {});
        Hip_T->get<Body>()->setKinematic(true);
        Hip_T->setLayer("Ragdoll");
    }
}

void Doll::Settle(float seconds) {
    constexpr float whole = 0.8f, aMetre = 0.6f;       // seconds
    float far = before_.empty() ? 0 : distance(before_[0].at, seated_[0].at);
    risen_ = std::min(risen_ + seconds / (whole + far * aMetre), 1.f);
    float share = risen_ * risen_ * (3 - 2 * risen_);
    for (size_t i = 0; i < seated_.size(); i++)
        if (auto& [bone, at, turn] = seated_[i]; bone) bone->setLocalPose(lerp(before_[i].at, at, share), slerp(before_[i].turn, turn, share));
    if (risen_ < 1) return;
    before_.clear();
    seated_.clear();
    if (auto animator = object()->get<Animator>()) animator->setEnabled(true);         // it pants
}
