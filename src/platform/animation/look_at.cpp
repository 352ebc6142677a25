#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

// How people look at each other.

constexpr float FadeSeconds = .4f, TurnSeconds = .15f;
constexpr float MostPitch = 50, MostEyeYaw = 12, MostEyePitch = 7;       // a pupil stays in its eye

static const Register<LookAtIK> type("LookAtIK", [](Fields<LookAtIK>& it) {
    it.field("spine", &LookAtIK::spine);
    it.field("head", &LookAtIK::head);
    it.field("leftEye", &LookAtIK::leftEye);
    it.field("rightEye", &LookAtIK::rightEye);
    it.field("root", &LookAtIK::root);
    it.field("target", &LookAtIK::target);
    it.field("position", &LookAtIK::position);
    it.field("weight", &LookAtIK::weight);
    it.field("bodyWeight", &LookAtIK::bodyWeight);
    it.field("headWeight", &LookAtIK::headWeight);
    it.field("eyesWeight", &LookAtIK::eyesWeight);
    it.field("clampBody", &LookAtIK::clampBody);
    it.field("clampHead", &LookAtIK::clampHead);
    it.field("clampEyes", &LookAtIK::clampEyes);
    it.handler("OFF", &LookAtIK::OFF);
    it.handler("OFFInvoke", &LookAtIK::OFFInvoke);
});

static std::vector<Ref<LookAtIK>> leaving;     // switched off, but still turning back

static const bool joined = (World::join(World::Stage::Sight, [](float) {
    for (auto& one : leaving)
        if (one && !one->enabled()) one->onLateStep();
        else one = nullptr;
    std::erase(leaving, nullptr);
}), true);

void LookAtIK::OFF(float seconds) { later("OFFInvoke", seconds); }
void LookAtIK::OFFInvoke() { setEnabled(false); }

void LookAtIK::onDisable() {
    if (fade_ > 0 && object()->active()) leaving.push_back(this);
}

void LookAtIK::LookWhileTimeStands(Ref<Object> at) {
    partner_ = at;
    if (!enabled() && std::ranges::find(leaving, Ref<LookAtIK>(this)) == leaving.end()) leaving.push_back(this);
}

void LookAtIK::findBones() {
    animator_ = object()->inParents<Animator>(true);
    if (head || !animator_) return;
    head = animator_->bone(Bone::Head);
    leftEye = animator_->bone(Bone::LeftEye);
    rightEye = animator_->bone(Bone::RightEye);
    for (Bone bone : {Bone::Spine, Bone::Chest, Bone::UpperChest})
        if (auto found = animator_->bone(bone)) spine.push_back(found);
}

/// Up to the limit as asked; further round it comes back, so that nobody's head flips when something passes behind.
static float held(float yaw, float clamp) {
    float limit = 180 * (1 - clamp), angle = std::abs(yaw);
    return angle <= limit ? yaw : std::copysign(limit * (180 - angle) / (180 - limit), yaw);
}

static void turnTo(Object& bone, Vec3 way, float share) {
    bone.setRotation(slerp({}, Quat::fromTo(bone.forward(), way), share) * bone.rotation());
}

void LookAtIK::onLateStep() {
    if (!animator_) findBones();
    bool  looks = enabled() && (target || position != Vec3{});
    float step = Time::step();
    fade_ = moveTowards(fade_, looks, step / FadeSeconds);
    if (Time::scale() > 0) partner_ = {};
    if (fade_ <= 0 && !partner_) {
        yaw_ = pitch_ = 0;
        std::erase(leaving, this);
        return;
    }
    if (!head || (animator_ && !animator_->posed())) return;

    Quat  around = (root ? *root : *object()).rotation();
    float turned = partner_ ? 1 : headWeight;
    if (looks || partner_) {
        Vec3  way = around.inverse() * ((partner_ ? partner_->position() : target ? target->position() : position) - head->position());
        float yaw = degrees(std::atan2(way.x, way.z)), pitch = degrees(std::atan2(-way.y, std::hypot(way.x, way.z)));
        float share = partner_ ? 1 : 1 - std::exp(-step / TurnSeconds);
        if (partner_) fade_ = 1;                       // from where it turns back gently
        yaw_ = lerp(yaw_, held(yaw, clampHead), share);
        pitch_ = lerp(pitch_, std::clamp(pitch, -MostPitch, MostPitch), share);
    }

    float share = weight * fade_ * fade_ * (3 - 2 * fade_), limit = 180 * (1 - clampBody);
    float each = share * bodyWeight / static_cast<float>(std::max<size_t>(spine.size(), 1));
    Quat  bend = around * Quat::angles(pitch_ * each, std::clamp(yaw_, -limit, limit) * each, 0) * around.inverse();
    for (auto& bone : spine)
        if (bone) bone->setRotation(bend * bone->rotation());

    Vec3 way = around * Quat::angles(pitch_, yaw_, 0) * Forward;
    if (auto neck = animator_ ? animator_->bone(Bone::Neck) : nullptr) turnTo(*neck, way, share * turned * .4f);
    turnTo(*head, way, share * turned);

    Vec3  ahead = head->rotation().inverse() * way;
    float eyes = share * eyesWeight, most = clamp01(2 - 2 * clampEyes);
    float yaw = std::clamp(degrees(std::atan2(ahead.x, ahead.z)) * eyes, -MostEyeYaw * most, MostEyeYaw * most);
    float pitch = std::clamp(degrees(std::atan2(-ahead.y, std::hypot(ahead.x, ahead.z))) * eyes, -MostEyePitch * most, MostEyePitch * most);
    for (auto& eye : {leftEye, rightEye})
        if (eye) eye->setLocalAngles({pitch, yaw, 0});
}
