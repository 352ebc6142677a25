/*
 * Makes objects and components, switches them on and off, and ends them. What counts as on follows
 * from the flags of an object, its parents and its scene; Refresh collects the components
 * concerned and then calls their hooks one at a time. Since hooks may change the tree or destroy
 * things, flags are set before a hook runs and looked at again after it. What ends is first marked
 * and put into graves, and emptyGraves frees it once destroyPending has run the hooks.
 */
#include "platform/log.hpp"
#include "platform/events.hpp"
#include "platform/world_parts.hpp"

// How objects and their components are made, switched on and off, and destroyed.

std::vector<Object*> WorldParts::objects;

static std::vector<uint32_t>            freeIds;
// Dead components wait here, so that a hook which destroys its own component still runs on valid
// memory.
static std::vector<std::unique_ptr<Component>> componentGraves;
static std::vector<Object*>             graves;
static std::vector<Ref<Object>>         dyingObjects;
static std::vector<Ref<Component>>      dyingComponents;

struct LaterEnd {
    double          when;
    Ref<Object>     object;
    Ref<Component>  component;
};
static std::vector<LaterEnd> laterEnds;

// ---- Made ----

// The low 20 bits of an id are a place in the list of objects, the rest tells its users apart.
constexpr uint32_t IdPlaces = 1 << 20;

Object::Object(uint32_t id) : id_(id) {}
Object::~Object() = default;

Object* WorldParts::makeObject(std::string name) {
    uint32_t id;
    if (freeIds.empty()) {
        id = static_cast<uint32_t>(objects.size());
        if (id == IdPlaces) throw std::length_error("the world is full");
        objects.push_back(nullptr);
    } else {
        // The same place under a new number: the first user of place 5 has id 5, the second
        // 1048581, so an old id does not match the new object.
        id = freeIds.back() + IdPlaces;
        freeIds.pop_back();
    }
    auto* object = new Object(id);
    objects[id % IdPlaces] = object;
    object->name_ = std::move(name);
    return object;
}

Ref<Object> makeObject(std::string name, Ref<Object> parent) {
    Object* made = WorldParts::makeObject(std::move(name));
    // Joined first, because refreshActivity reads the parent and the scene.
    WorldParts::join(*made, parent.get(), WorldParts::sceneOf(parent.get()));
    WorldParts::refreshActivity(*made);
    return made;
}

Ref<Component> Object::add(const std::string& name) {
    const Type* type = Type::find(name);
    if (!type) throw std::invalid_argument("there is no component type \"" + name + "\"");
    return add(*type);
}

Ref<Component> Object::add(const Type& type) {
    if (!type.make) throw std::invalid_argument(type.name + " is only a base of other components");
    Component* made = components_.emplace_back(type.make()).get();
    made->object_ = this;
    made->type_ = &type;
    hooks_ |= type.hooks;
    if (effective_) {
        // Set before the hook, so that a refresh started from inside onWake does not wake it a
        // second time.
        made->awake_ = true;
        World::guard(*made, "onWake", [&] { made->onWake(); });
        // onWake may have destroyed the component or switched it or its object off, so all three
        // are asked again.
        if (!made->dead_ && made->enabled_ && effective_) WorldParts::switchOn(*made);
    }
    return made->dead_ ? nullptr : made;
}

// ---- In the tree ----

void WorldParts::join(Object& object, Object* parent, Scene* scene) {
    object.parent_ = parent;
    (parent ? parent->children_ : scene->roots_).push_back(&object);
    // Only a change of scene has to be passed on through the whole subtree. The object must have
    // left its old place before, as join does not take it out.
    if (object.scene_ != scene) {
        auto settle = [&](auto& self, Object& at) -> void {
            at.scene_ = scene;
            at.template_ = scene == &templates;
            for (auto& child : at.children_) self(self, *child);
        };
        settle(settle, object);
    }
}

void WorldParts::leave(Object& object) {
    auto& all = object.parent_ ? object.parent_->children_ : object.scene_->roots_;
    for (size_t i = all.size(); i-- > 0;)    // the newest go first, most of the time
        if (all[i] == &object) {
            all.erase(all.begin() + static_cast<long>(i));
            break;
        }
    object.parent_ = nullptr;
}

// ---- Switched on and off ----

void WorldParts::switchOn(Component& component) {
    if (component.on_) return;
    component.on_ = true;
    World::guard(component, "onEnable", [&] { component.onEnable(); });
    // onEnable may have switched it off again, and then it must not join the steps.
    if (component.on_) joinSteps(component);
}

void WorldParts::switchOff(Component& component) {
    if (!component.on_) return;
    component.on_ = false;
    leaveSteps(component);
    World::guard(component, "onDisable", [&] { component.onDisable(); });
}

void Object::setActive(bool on) {
    if (active_ == on) return;
    active_ = on;
    WorldParts::refreshActivity(*this);
}

WorldParts::Refresh::Refresh(std::span<Object* const> tops) {
    auto refresh = [&](auto& self, Object& object, bool first) -> void {
        bool on = object.active_ && (object.parent_ ? object.parent_->effective_ : !object.scene_->asleep_);
        // Where nothing changes for an object, nothing changes below it either, so its subtree is
        // left out. The top is taken regardless, since its components may still need a turn.
        if (on == object.effective_ && !first) return;
        object.effective_ = on;
        for (auto& component : object.components_) concerned_.push_back(component.get());
        for (auto& child : object.children_) self(self, *child, false);
    };
    for (Object* top : tops) refresh(refresh, *top, true);
}

bool WorldParts::Refresh::step() {
    // One hook's turn per call, and the whole list is woken before the first one is switched on.
    // Two components take four calls: wake, wake, turn, turn; only the last gives false.
    if (woken_ < concerned_.size()) wake(concerned_[woken_++]);
    else if (turned_ < concerned_.size()) turn(concerned_[turned_++]);
    return turned_ < concerned_.size();
}

void WorldParts::Refresh::wake(const Ref<Component>& one) {
    Component* component = one.get();
    // Asked now and not when the list was made, because earlier hooks may have destroyed it or
    // switched its object off.
    if (!component || !component->object_->effective_ || component->awake_) return;
    component->awake_ = true;
    World::guard(*component, "onWake", [&] { component->onWake(); });
}

void WorldParts::Refresh::turn(const Ref<Component>& one) {
    Component* component = one.get();
    if (!component) return;
    bool on = component->enabled_ && component->awake_ && component->object_->effective_;
    on ? switchOn(*component) : switchOff(*component);
    // The hook just called may have ended the component, hence the second look at one. Routines
    // end with the object's activity, not when only the component is disabled.
    if (one && !component->object_->effective_) endRoutines(*component);
}

// ---- Destroyed ----

void Object::destroy(float after) {
    if (after > 0)
        laterEnds.push_back({WorldParts::gameTime + after, this, {}});
    else if (!dying_) {
        // The flag keeps a second call from listing it twice.
        dying_ = true;
        dyingObjects.push_back(this);
    }
}

void Component::destroy(float after) {
    if (after > 0)
        laterEnds.push_back({WorldParts::gameTime + after, {}, this});
    else if (!dying_) {
        dying_ = true;
        dyingComponents.push_back(this);
    }
}

void Object::destroyNow() { WorldParts::destroyTree(*this); }

void Component::destroyNow() {
    if (dead_) return;
    WorldParts::switchOff(*this);
    if (awake_) World::guard(*this, "onDestroy", [&] { onDestroy(); });
    WorldParts::bury(*this);
}

void WorldParts::bury(Component& component) {
    // A hook called by destroyNow may have buried it already.
    if (component.dead_) return;
    component.dead_ = true;
    forget(component);
    component.endLife();
    auto& all = component.object_->components_;
    auto  own = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.get() == &component; });
    // Ownership moves to the graves before the empty pointer is erased, so the caller's reference
    // stays valid.
    componentGraves.push_back(std::move(*own));
    all.erase(own);
}

// Hooks see the whole tree as it was, and what they make goes with it. What they move out of it survives.
void WorldParts::destroyTree(Object& top) {
    if (!Ref<Object>(&top)) return;
    std::vector<Ref<Component>> touched;
    // Repeats until a round calls no onDestroy, because these hooks may add components or children
    // that need their own farewell. In each round the components are switched off before the first
    // onDestroy.
    for (bool more = true; more;) {
        more = false;
        std::vector<Ref<Component>> all;
        top.visit([&](const Object& object) {
            for (auto& component : object.components_)
                if (component->on_ || (component->awake_ && !component->bidFarewell_)) all.push_back(component.get());
            return true;
        });
        for (auto& one : all)
            if (one && one->object_->isBelow(&top)) {
                touched.push_back(one);
                switchOff(*one);
            }
        for (auto& one : all)
            if (one && one->awake_ && !one->bidFarewell_ && one->object_->isBelow(&top)) {
                // Marked before the call, so neither a nested destruction nor the next round says
                // farewell twice.
                one->bidFarewell_ = more = true;
                World::guard(*one, "onDestroy", [&] { one->onDestroy(); });
            }
        if (!Ref<Object>(&top)) return;      // a hook was faster
    }

    if (top.scene_ || top.parent_) leave(top);
    auto end = [&](auto& self, Object& object) -> void {
        // Children first. References do not own them, so each object goes into the graves by
        // itself and takes its components along when deleted.
        for (auto& child : object.children_) self(self, *child);
        for (auto& component : object.components_) {
            component->dead_ = true;
            forget(*component);
            component->endLife();
        }
        object.endLife();
        objects[object.id_ % IdPlaces] = nullptr;
        freeIds.push_back(object.id_);
        graves.push_back(&object);
    };
    end(end, top);

    for (auto& survivor : touched)
        if (survivor) {
            // It was moved out in time: the mark is cleared so that its real end calls onDestroy
            // again, and it is switched on once more if active.
            survivor->bidFarewell_ = false;
            if (survivor->active()) switchOn(*survivor);
        }
}

void WorldParts::destroyPending() {
    for (size_t i = 0; i < laterEnds.size();) {
        if (laterEnds[i].when > gameTime) { i++; continue; }
        // Copied before the entry is erased. The next one slides into place i, which is why i
        // stays.
        LaterEnd end = laterEnds[i];
        laterEnds.erase(laterEnds.begin() + static_cast<long>(i));
        if (end.object) end.object->destroy();
        if (end.component) end.component->destroy();
    }
    // Hooks may mark more to be destroyed. Each list is swapped for an empty one before the walk,
    // so additions land in the new list and are handled in the next round.
    while (!dyingObjects.empty() || !dyingComponents.empty()) {
        for (auto& one : std::exchange(dyingComponents, {}))
            if (one) one->destroyNow();
        for (auto& one : std::exchange(dyingObjects, {}))
            if (one) destroyTree(*one);
    }
    emptyGraves();
}

void WorldParts::emptyGraves() {
    for (Object* object : std::exchange(graves, {})) delete object;
    componentGraves.clear();
}
