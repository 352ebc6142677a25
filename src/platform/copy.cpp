#include "platform/world_parts.hpp"

// Copies of whole trees: the same fields, with inner references pointing into the copy. All else starts as new.

static void copyFields(const Type* type, Component& to, const Component& from, const CopyMap& map) {
    if (!type) return;
    copyFields(type->base, to, from, map);
    for (auto& field : type->fields) field.copy(&to, &from, map);
}

Object* WorldParts::copyTree(const Object& original, Object* parent, Scene* scene) {
    Object* made = makeObject(original.name_);
    CopyMap::set(original, made);
    made->tag_ = original.tag_;
    made->layer_ = original.layer_;
    made->active_ = original.active_;
    made->at_ = original.at_;
    made->turn_ = original.turn_;
    made->size_ = original.size_;
    join(*made, parent, scene);
    made->components_.reserve(original.components_.size());
    for (auto& component : original.components_) {
        Component* same = made->components_.emplace_back(component->type_->make()).get();
        same->object_ = made;
        same->type_ = component->type_;
        same->enabled_ = component->enabled_;
        CopyMap::set(*component, same);
    }
    made->children_.reserve(original.children_.size());
    for (size_t i = 0; i < original.children_.size(); i++)
        copyTree(*original.children_[i], made, scene);
    return made;
}

void WorldParts::copyContents(const Object& original, const CopyMap& map) {
    for (auto& component : original.components_)
        copyFields(component->type_, *map(Ref<Component>(component.get())), *component, map);
    for (auto& child : original.children_)
        copyContents(*child, map);
}

static void forgetCopies(const Object& original) {
    CopyMap::set(original, nullptr);
    for (auto& component : original.components()) CopyMap::set(*component, nullptr);
    for (auto& child : original.children()) forgetCopies(*child);
}

static Object* copyAsleep(const Ref<Object>& original, Object* parent) {
    if (parent && parent->isBelow(original.get())) throw std::invalid_argument("a copy cannot hang below its original");
    Object* made = WorldParts::copyTree(*original, parent, WorldParts::sceneOf(parent));
    try {
        WorldParts::copyContents(*original, CopyMap());
    } catch (...) {
        forgetCopies(*original);
        throw;
    }
    forgetCopies(*original);
    made->setName(original->name() + "(Clone)");
    return made;
}

Ref<Object> copy(Ref<Object> original, Ref<Object> parent) {
    Object* made = copyAsleep(original, parent.get());
    if (!parent && original->parent()) made->setPose(original->position(), original->rotation());
    Ref<Object> result = made;
    WorldParts::refreshActivity(*made);
    return result;
}

Ref<Object> copy(Ref<Object> original, Vec3 position, Quat rotation, Ref<Object> parent) {
    Object* made = copyAsleep(original, parent.get());
    made->setPose(position, rotation);
    Ref<Object> result = made;
    WorldParts::refreshActivity(*made);
    return result;
}
