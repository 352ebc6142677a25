/*
 * Keeps an object's place in the tree and works out its pose on demand. Local values are what is
 * stored; a change goes through change or setParent, which mark the object and what hangs below it
 * as stale, and the next reader lets findPose compute the world pose from the parents down.
 * Watched objects are listed in World::moved() on the way. During physics steps keepBefore
 * remembers the old pose, from which drawn blends to the true one.
 */
#include "platform/object.hpp"

#include "platform/events.hpp"
#include "platform/world_parts.hpp"

// Its names, its place in the tree and its pose. Its life is told in object_life.cpp.

void Object::setName(std::string name) { name_ = std::move(name); }
void Object::setTag(std::string tag) { tag_ = std::move(tag); }
void Object::setLayer(const std::string& name) { setLayer(layerNamed(name)); }

void Object::setLayer(int layer) {
    if (layer < 0 || layer > 31) throw std::out_of_range("there is no layer " + std::to_string(layer));
    layer_ = layer;
    // The pose is the same, but whoever goes through the moved objects gets to see the new layer
    // this way.
    if (watched_) World::moved().push_back(this);
}

void Object::setLayerBelow(int layer) {
    setLayer(layer);
    for (auto& child : children_) child->setLayerBelow(layer);
}

Ref<Object> Object::root() {
    Object* top = this;
    while (top->parent_) top = top->parent_;
    return top;
}

Ref<Object> Object::child(int index) const {
    return at(children_, index);
}

static const Object* childCalled(const Object& parent, std::string_view name) {
    for (auto& child : parent.children())
        if (child->name() == name) return child.get();
    return nullptr;
}

Ref<Object> Object::find(const std::string& path) const {
    const Object* at = this;
    for (size_t from = 0; at && from <= path.size();) {
        // "Arm/Bulb" is cut at 0 to 3 and then, as no slash follows, at 4 to 8; from becomes 9 and
        // the loop ends. A missing name makes at null and ends it early.
        size_t to = std::min(path.find('/', from), path.size());
        at = childCalled(*at, std::string_view(path).substr(from, to - from));
        from = to + 1;
    }
    return const_cast<Object*>(at);
}

Ref<Object> Object::findBelow(const std::string& name) const {
    if (name_ == name) return const_cast<Object*>(this);
    for (auto& child : children_)
        if (auto found = child->findBelow(name)) return found;
    return nullptr;
}

bool Object::isBelow(const Object* other) const {
    for (const Object* at = this; at; at = at->parent_)
        if (at == other) return true;
    return false;
}

int Object::indexInParent() const {
    if (!parent_ && !scene_) return 0;
    auto& all = parent_ ? parent_->children_ : scene_->roots_;
    return static_cast<int>(std::find(all.begin(), all.end(), this) - all.begin());
}

void Object::setIndexInParent(int index) {
    if (!parent_ && !scene_) return;
    auto& all = parent_ ? parent_->children_ : scene_->roots_;
    all.erase(std::find(all.begin(), all.end(), this));
    // The index counts without the object itself: in A, B, C, moving A to 1 gives B, A, C, and to
    // 9 puts it last.
    all.insert(all.begin() + std::clamp<int>(index, 0, static_cast<int>(all.size())), this);
}

void Object::setParent(Ref<Object> parent, Keep keep) {
    Object* to = parent.get();
    if (to && to->isBelow(this)) throw std::invalid_argument(name_ + " cannot hang below itself");
    // Read before the object leaves, since afterwards the same calls would go by the new parent.
    Vec3 at = position(), size = scale();
    Quat turn = rotation();
    keepBefore();
    WorldParts::leave(*this);
    WorldParts::join(*this, to, to ? to->scene_ : scene_);
    if (keep == Keep::World) {
        Vec3 outer = to ? to->scale() : Ones;
        // A world size of 2 under a parent of scale 4 becomes .5 locally. Under a scale of 0 no
        // share exists, so the size is kept.
        auto share = [](float own, float around) { return around == 0 ? own : own / around; };
        size_ = {share(size.x, outer.x), share(size.y, outer.y), share(size.z, outer.z)};
        at_ = to ? to->toLocal(at) : at;
        turn_ = normalised(to ? to->rotation().inverse() * turn : turn);
    }
    markStale();                               // also where nothing moves: its body may be another one now
    WorldParts::refreshActivity(*this);
}

// ---- Pose ----

// While a thing is stale, so is all below it, and whoever watches it knows that it moved. Nothing more is to be done then,
// however often it changes until somebody asks where it is.

void Object::findPose() const {
    stale_ = false;
    if (!parent_) {
        worldAt_ = at_;
        worldTurn_ = turn_;
        worldSize_ = size_;
        return;
    }
    // Parents come first, so a fresh object never has a stale parent. markStale relies on this
    // when it stops at a stale one. For a parent at 10 with scale 2 and no turn, a local 1 becomes
    // 12.
    parent_->refreshPose();
    worldAt_ = parent_->worldAt_ + parent_->worldTurn_ * (parent_->worldSize_ * at_);
    worldTurn_ = parent_->worldTurn_ * turn_;
    worldSize_ = parent_->worldSize_ * size_;
}

void Object::markStale() {
    if (stale_) return;
    stale_ = true;
    if (watched_) World::moved().push_back(this);
    for (auto& child : children_)
        if (Object* below = child.get()) below->markStale();
}

// The first change within a physics step keeps where the thing was, so that it is drawn on its way.
void Object::keepBefore() {
    // Changed outside a step, it is drawn at its new place at once and not on its way there.
    if (!World::inPhysicsStep()) smoothedStep_ = -1;
    else if (smoothedStep_ != World::physicsSteps()) {
        before_ = {position(), rotation()};
        smoothedStep_ = World::physicsSteps();
    }
}

void Object::change(Vec3 at, Quat turn, Vec3 size) {
    // Must come before the fields change, and comes before the comparison: even an unchanged pose
    // written outside a step ends the smoothing.
    keepBefore();
    if (at == at_ && turn == turn_ && size == size_) return;
    at_ = at;
    turn_ = turn;
    size_ = size;
    markStale();
}

void Object::setPose(Vec3 position, Quat rotation) {
    change(parent_ ? parent_->toLocal(position) : position, normalised(parent_ ? parent_->rotation().inverse() * rotation : rotation), size_);
}

void Object::setPosition(Vec3 position) { setLocalPosition(parent_ ? parent_->toLocal(position) : position); }
void Object::setRotation(Quat rotation) { setLocalRotation(parent_ ? parent_->rotation().inverse() * rotation : rotation); }

Vec3 Object::toWorld(Vec3 local) const {
    refreshPose();
    return worldAt_ + worldTurn_ * (worldSize_ * local);
}

Vec3 Object::toLocal(Vec3 world) const {
    refreshPose();
    Vec3 turned = worldTurn_.inverse() * (world - worldAt_);
    // On an axis of size 0 every local value lands on the same point, so 0 is given instead of
    // dividing.
    auto share = [](float far, float size) { return size == 0 ? 0 : far / size; };
    return {share(turned.x, worldSize_.x), share(turned.y, worldSize_.y), share(turned.z, worldSize_.z)};
}

void Object::lookAt(Vec3 point, Vec3 up) {
    if (point != position()) setRotation(Quat::looking(point - position(), up));
}

// What the last physics step moved takes all below it along.
Object::Pose Object::drawn() const {
    const int     last = World::physicsSteps() - 1;
    // Looks for the nearest one, itself included, that the last step moved. The test for -1
    // matters before the first step, when last is -1 as well.
    const Object* moving = this;
    while (moving && (moving->smoothedStep_ < 0 || moving->smoothedStep_ != last)) moving = moving->parent_;
    return moving ? drawnWith(*moving) : Pose{position(), rotation()};
}

Object::Pose Object::drawnWith(const Object& moving) const {
    if (this == &moving) {
        float way = World::smoothing();
        return {lerp(before_.at, position(), way), slerp(before_.turn, rotation(), way)};
    }
    // Goes up to the moving one, blends there and puts the local poses on top on the way back.
    // Moved from 0 to 4 with way at .25, it is drawn at 1, and its children around that.
    Pose around = parent_->drawnWith(moving);
    return {around.at + around.turn * (parent_->scale() * at_), around.turn * turn_};
}

// ---- What others reach it by ----

Events& Object::events() {
    if (!events_) events_ = std::make_unique<Events>();
    return *events_;
}

bool Object::send(const std::string& method, const Value& argument) {
    bool heard = false;
    // Runs over a list of its own, so handlers may add or destroy components; those that ended
    // meanwhile are skipped.
    for (auto& one : all<Component>()) {
        if (!one) continue;
        auto handler = one->type().handler(method);
        if (!handler) continue;
        heard = true;
        World::guard(*one, method.c_str(), [&] { handler->call(*one, argument); });
    }
    return heard;
}
