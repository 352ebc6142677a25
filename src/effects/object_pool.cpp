/*
 * Lends out copies of templates and takes them back hidden instead of destroying them. Spawn notes
 * which template a new copy came from, and Destroy uses that note to lay it among the right
 * resting ones. Without a pool both fall back to plain copying and destroying.
 */
#include "effects/object_pool.hpp"

#include "effects/lines.hpp"
#include "platform/object.hpp"

static const Register<ObjectPool> type("ObjectPool");

void ObjectPool::onWake() { instance = this; }

Ref<Object> ObjectPool::Instantiate(Ref<Object> original, Vec3 position, Quat rotation) { return Spawn(original, position, rotation); }

Ref<Object> ObjectPool::Spawn(Ref<Object> original, Vec3 position, Quat rotation, Ref<Object> parent) {
    if (!instance) return copy(original, position, rotation, parent);
    auto& resting = instance->resting_[original->id()];
    while (!resting.empty()) {
        Ref<Object> used = resting.back();
        resting.pop_back();
        // A resting copy may have been destroyed meanwhile.
        if (!used) continue;
        used->setParent(parent);
        used->setPose(position, rotation);
        // The last user may have changed the scale.
        used->setLocalScale(original->localScale());
        used->setActive(true);
        return used;
    }
    Ref<Object> made = copy(original, position, rotation, parent);
    instance->madeFrom_[made->id()] = original->id();
    return made;
}

void ObjectPool::Destroy(Ref<Object> object) {
    if (!object) return;
    // Before hiding, or the trails would vanish with it.
    if (object->active()) TrailFadeOut::LetGo(*object);
    auto pooled = instance ? instance->madeFrom_.find(object->id()) : std::map<uint32_t, uint32_t>::iterator();
    if (!instance || pooled == instance->madeFrom_.end()) return object->destroy();
    // Something already hidden must not rest twice, or two users would get the same object.
    if (!object->activeSelf()) return;
    object->setActive(false);
    instance->resting_[pooled->second].push_back(object);
}

void ObjectPool::DeleteObject(uint32_t instanceID) {
    if (!instance) return;
    // Takes a template's id; copies in use are untouched.
    for (auto& one : instance->resting_[instanceID])
        if (one) one->destroy();
    instance->resting_.erase(instanceID);
}
