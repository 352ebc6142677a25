#pragma once
#include "platform/object.hpp"

#include <array>

class Animator;
class Camera;

struct ComponentCheck {
    template<class T> static bool HasComponent(Ref<Object> object) { return static_cast<bool>(object->get<T>()); }
};

struct TransformUtil {
    template<class T> static std::vector<Ref<T>> FindAllInChildren(Ref<Object> root, bool includeInactive) {
        return root->allInChildren<T>(includeInactive);
    }
    template<class T> static Ref<T> FindInChildren(Ref<Object> root) { return root->inChildren<T>(); }
    template<class T> static Ref<T> FindInParents(Ref<Object> node) {
        return node->parent() ? node->parent()->inParents<T>(true) : nullptr;
    }
    static Ref<Object> FindChildByName(const std::string& name, Ref<Object> root);
    static void        SetChildrenActive(Ref<Object> node, bool state);
    /// The target, and with siblings the children of all above it up to `stop`.
    static void        SetActiveUpTo(Ref<Object> target, Ref<Object> stop, bool state, bool withSiblings);
};

struct AnimatorUtil {
    static float Approach(float current, float target, float t, float overshoot);
    static void  DampFloat(Ref<Animator> animator, const std::string& parameter, float target, float speed);
    static void  FadeUpperLayers(Ref<Animator> animator, float speed);
    static void  DampLayerWeight(Ref<Animator> animator, int layer, float target, float speed);
    static bool  IsStateFinished(Ref<Animator> animator, int layer, bool block, bool checkLoop);
    static bool  HasState(Ref<Animator> animator, const std::string& stateName, int layer);
};

struct VectorUtil {
    static Vec3  RandomVector(float min, float max);
    static float ComponentSum(Vec3 v) { return v.x + v.y + v.z; }
    /// Where a point of the world lies on a rectangle as large as the screen.
    static Vec3  WorldToCanvasLocal(Vec3 point, Ref<Camera> camera, Vec2 size, Vec2 pivot);
};

extern const std::array<Colour, 14> UiPalette;
