#include "core/shared_tools.hpp"

#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"

static Ref<Object> activeCalled(const std::string& name, const Object& below) {
    for (auto& child : below.children()) {
        if (!child->active()) continue;
        if (child->name() == name) return child;
        if (auto found = activeCalled(name, *child)) return found;
    }
    return nullptr;
}

Ref<Object> TransformUtil::FindChildByName(const std::string& name, Ref<Object> root) {
    return root->name() == name ? root : activeCalled(name, *root);
}

void TransformUtil::SetChildrenActive(Ref<Object> node, bool state) {
    for (auto& child : std::vector(node->children()))
        if (child) child->setActive(state);
}

void TransformUtil::SetActiveUpTo(Ref<Object> target, Ref<Object> stop, bool state, bool withSiblings) {
    target->setActive(state);
    if (!withSiblings) return;
    for (auto above = target->parent(); above && above != stop; above = above->parent()) SetChildrenActive(above, state);
}

// Aims a little past the target, so that it is reached.
float AnimatorUtil::Approach(float current, float target, float t, float overshoot) {
    return current < target ? std::min(lerp(current, target + overshoot, t), target)
                            : std::max(lerp(current, target - overshoot, t), target);
}

void AnimatorUtil::DampFloat(Ref<Animator> animator, const std::string& parameter, float target, float speed) {
    animator->setFloat(parameter, Approach(animator->getFloat(parameter), target, Time::step() * speed, .01f));
}

void AnimatorUtil::DampLayerWeight(Ref<Animator> animator, int layer, float target, float speed) {
    animator->setLayerWeight(layer, Approach(animator->layerWeight(layer), target, Time::step() * speed, .01f));
}

void AnimatorUtil::FadeUpperLayers(Ref<Animator> animator, float speed) {
    for (int layer = 1; layer < Animator::Layers; layer++) DampLayerWeight(animator, layer, 0, speed);
}

bool AnimatorUtil::IsStateFinished(Ref<Animator> animator, int layer, bool block, bool checkLoop) {
    if (animator->blending(layer) || block) return false;
    auto state = animator->current(layer);
    return !(checkLoop && state.loops) && (state.time > .98f || state.time < .02f);
}

bool AnimatorUtil::HasState(Ref<Animator> animator, const std::string& stateName, int) { return animator->hasState(stateName); }

Vec3 VectorUtil::RandomVector(float min, float max) {
    float x = Chance::range(min, max), y = Chance::range(min, max), z = Chance::range(min, max);
    return {x, y, z};
}

Vec3 VectorUtil::WorldToCanvasLocal(Vec3 point, Ref<Camera> camera, Vec2 size, Vec2 pivot) {
    Vec3 at = camera->toScreen(point);
    return {at.x / static_cast<float>(Screen::width()) * size.x - size.x * pivot.x,
            at.y / static_cast<float>(Screen::height()) * size.y - size.y * pivot.y, at.z};
}

static constexpr Colour bytes(int r, int g, int b, int a = 255) { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }

const std::array<Colour, 14> UiPalette{
    bytes(56, 56, 56), bytes(77, 77, 77), bytes(44, 93, 134), bytes(255, 255, 255, 15), bytes(210, 210, 210),
    bytes(210, 210, 210), bytes(255, 255, 255), bytes(218, 218, 218), bytes(174, 174, 174), bytes(58, 114, 176),
    bytes(0, 0, 0, 21), bytes(0, 0, 0), bytes(2, 2, 2), bytes(255, 255, 255),
};
