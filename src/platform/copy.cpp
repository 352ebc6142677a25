/*
 * Copying walks the original tree twice. copyTree makes all objects and components and notes each
 * pair of old and new in CopyMap, then copyContents copies the fields through that map. In a
 * single walk a field could refer to something whose copy does not stand yet. The pairs outlive
 * the functions that set them, so copyAsleep takes them out again, also when copying the fields
 * fails. copyAwake then adds name and pose and ends with refreshActivity.
 */
#include "platform/world_parts.hpp"

// Copies of whole trees: the same fields, with inner references pointing into the copy. All else starts as new.

static void copyFields(const Type* type, Component& to, const Component& from, const CopyMap& map) {
    // Fields of the base come first, and the null base at the end of the chain stops the
    // recursion.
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
    made->hooks_ = original.hooks_;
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
    for (size_t i = 0; i < original.children_.size(); i++) copyTree(*original.children_[i], made, scene);
    return made;
}

void WorldParts::copyContents(const Object& original, const CopyMap& map) {
    // The result of the map is used unchecked, so copyTree must have noted a pair for each
    // component here.
    for (auto& component : original.components_) copyFields(component->type_, *map(Ref<Component>(component.get())), *component, map);
    for (auto& child : original.children_) copyContents(*child, map);
}

static void forgetCopies(const Object& original) {
    CopyMap::set(original, nullptr);
    for (auto& component : original.components()) CopyMap::set(*component, nullptr);
    for (auto& child : original.children()) forgetCopies(*child);
}

Object* WorldParts::copyAsleep(const Object& original, Object* parent, Scene* scene) {
    if (parent && parent->isBelow(&original)) throw std::invalid_argument("a copy cannot hang below its original");
    Object* made = copyTree(original, parent, scene);
    try {
        copyContents(original, CopyMap());
    } catch (...) {
        forgetCopies(original);
        throw;
    }
    forgetCopies(original);
    return made;
}

static Ref<Object> copyAwake(const Ref<Object>& original, const Object::Pose* pose, Object* parent) {
    Ref<Object> made = WorldParts::copyAsleep(*original, parent, WorldParts::sceneOf(parent));
    made->setName(original->name() + "(Clone)");
    if (pose) made->setPose(pose->at, pose->turn);
    // Name and pose are set before this call, so whatever it starts finds them in place.
    WorldParts::refreshActivity(*made);
    return made;
}

Ref<Object> copy(Ref<Object> original, Ref<Object> parent) {
    Object::Pose pose{original->position(), original->rotation()};
    // copyTree takes at_ and turn_ over unchanged. If the original has a parent and the copy gets
    // none, the original's position() and rotation() are set on the copy; otherwise the copied
    // values stay.
    return copyAwake(original, !parent && original->parent() ? &pose : nullptr, parent.get());
}

Ref<Object> copy(Ref<Object> original, Vec3 position, Quat rotation, Ref<Object> parent) {
    Object::Pose pose{position, rotation};
    return copyAwake(original, &pose, parent.get());
}
