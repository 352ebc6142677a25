/*
 * Keeps Bullet's objects in step with the tree of objects. Changes are mostly just noted in lists,
 * and settle() works them off in a fixed order: what is gone leaves the world, moved objects are
 * followed, forms take their place, masses are reshaped, and then the memory is freed. Forms go
 * before masses because takePlace() puts masses on the waiting list. A form belongs to the nearest
 * mass on its object or above it, as massAt() finds it.
 */
#include "platform/log.hpp"
#include "platform/physics/parts.hpp"

#include <deque>

// Bullet's world follows the tree of objects: which colliders belong to which body, and where all of them are.
// Nothing is looked at twice: switched, changed and moved things wait in lists for the next query or step.

namespace physics {

static std::vector<Form*>                 waitingForms;
static std::vector<Mass*>                 waitingMasses;
// What was switched off lives on in these lists until the end of settle(), because the waiting
// lists, the forms and Bullet still hold plain pointers to it.
static std::vector<std::unique_ptr<Form>> goneForms;
static std::vector<std::unique_ptr<Mass>> goneMasses;
static std::vector<std::unique_ptr<Thing>> goneThings;
static std::vector<std::shared_ptr<btCollisionShape>> goneShapes;

Node& nodeOf(const Object& object) {
    // A deque, since growing at its end leaves references to older nodes valid. An id of 0x300005
    // leads to place 5.
    static std::deque<Node> nodes;
    size_t place = object.id() & 0xfffff;      // the low 20 bits of an id are the object's place among the living
    if (place >= nodes.size()) nodes.resize(place + 1);
    return nodes[place];
}

static Mass* massAt(const Object* object) {
    for (; object; object = object->parent().get())
        if (Mass* mass = nodeOf(*object).mass) return mass;
    return nullptr;
}

void wait(Form& form) {
    if (!form.waiting) waitingForms.push_back(&form);
    form.waiting = true;
}

void wait(Mass& mass) {
    if (!mass.waiting) waitingMasses.push_back(&mass);
    mass.waiting = true;
}

// ---- Switched on and off ----

Form::Form(Collider& collider) : collider(collider), object(*collider.object()), number([] {
    static uint32_t count = 0;
    return ++count;
}()), layer(object.layer()) {}

void add(Form& form) {
    constexpr size_t many = 1000;              // a town that wakes takes its place a part at a time, so that no query waits long
    if (waitingForms.size() >= many) settle();
    Node& node = nodeOf(form.object);
    form.next = std::exchange(node.forms, &form);
    form.object.setWatched(true);
    form.object.position();                    // only what was read since tells of its next move
    wait(form);
}

void remove(std::unique_ptr<Form> form) {
    Node& node = nodeOf(form->object);
    for (Form** at = &node.forms; *at; at = &(*at)->next)
        if (*at == form.get()) {
            *at = form->next;
            break;
        }
    form->object.setWatched(node.forms || node.mass);
    form->gone = true;
    if (form->met) noteDeparture(*form);
    if (form->mass) {
        // Only a solid form changes the body's shape; a zone is just taken off its list.
        if (std::erase(form->mass->forms, form.get())) wait(*form->mass);
        std::erase(form->mass->zones, form.get());
    }
    if (form->alone) form->alone->leaving = true;
    goneForms.push_back(std::move(form));
}

// Each form from here down looks for its owner again in the next settle(), while above is put
// right at once. Callers set or clear the node's mass first, since massAt() reads it.
static void findNewBody(const Object& object) {
    object.visit([](const Object& below) {
        for (Form* form = nodeOf(below).forms; form; form = form->next) wait(*form);
        if (Mass* mass = nodeOf(below).mass) mass->above = massAt(below.parent().get());
        return true;
    });
}

void add(Mass& mass) {
    nodeOf(mass.carried).mass = &mass;
    mass.carried.setWatched(true);
    findNewBody(mass.carried);
    wait(mass);
}

void remove(std::unique_ptr<Mass> mass) {
    loosenJoints(*mass);
    Node& node = nodeOf(mass->carried);
    node.mass = nullptr;
    mass->carried.setWatched(node.forms);
    mass->gone = mass->leaving = true;
    findNewBody(mass->carried);
    goneMasses.push_back(std::move(mass));
}

// ---- In its place ----

Thing* Form::thing() const { return alone ? alone.get() : mass; }

btTransform Form::at() const {
    // Its own collision object already stands at the shape's middle; in a body, inBody leads there
    // from the centre of mass.
    if (alone) return alone->object->getWorldTransform();
    return mass->object->getWorldTransform() * inBody;
}

void Form::remake() {
    size = object.scale();
    // A collision object or a compound may use the old shape until takePlace() or reshape() puts
    // another in its stead, so it is kept for now.
    goneShapes.push_back(std::move(shape));
    shape = collider.shape(size, mass);
    shape->setUserPointer(this);
    middle = bullet(size * collider.middle());
    reshape = false;
}

void Form::takePlace() {
    waiting = false;
    Mass* owner = massAt(&object);
    bool  partOfBody = owner && !collider.isTrigger();
    if (mass) {
        if (std::erase(mass->forms, this)) wait(*mass);
        std::erase(mass->zones, this);
    }
    // Compares only whether there is a body, before and after, so it must come before mass is
    // replaced. Going from one body to another does not by itself call for a new shape.
    if (!owner != !mass) reshape = true;       // a mesh is another thing on a body
    mass = owner;
    if (reshape || size != object.scale()) remake();
    if (mass) (partOfBody ? mass->forms : mass->zones).push_back(this);

    if (partOfBody) {
        // A solid part gives up its own collision object, which stays alive until settle() has
        // taken it out of the world. The mass is reshaped in the same settling, as masses come
        // after forms.
        if (alone) {
            alone->leaving = true;
            goneThings.push_back(std::move(alone));
        }
        return wait(*mass);
    }
    bool isNew = !alone;
    if (isNew) {
        alone = std::make_unique<Thing>();
        alone->object = std::make_unique<btCollisionObject>();
        alone->object->setUserPointer(alone.get());
        alone->forms = {this};
    }
    if (!isNew && alone->mass != mass) pairAnew(alone.get());   // nobody meets what belongs to the same body
    alone->mass = mass;
    alone->trigger = collider.isTrigger();
    alone->object->setCollisionShape(shape.get());
    alone->object->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT | (alone->trigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0));
    alone->object->setFriction(collider.material().friction);
    alone->object->setRestitution(collider.material().bounce);
    alone->object->setWorldTransform(moved(bullet(poseOf(object)), middle));
    isNew ? enter(*alone) : updateBounds(*alone);
}

// ---- Moved by code ----

static bool finite(const Object::Pose& pose) {
    return std::isfinite(dot(pose.at, pose.at)) && std::isfinite(pose.turn.x + pose.turn.y + pose.turn.z + pose.turn.w);
}

static void follow(Object& object) {
    Object::Pose pose = poseOf(object);
    if (!finite(pose)) return logOnce(object.name() + " has no place any more: its position is not a number");
    Node& node = nodeOf(object);
    if (Mass* mass = node.mass) {
        mass->above = massAt(object.parent().get());
        // goOn() and writeBack() move the object too, but leave known equal to its pose, so their
        // moves are not sent back to Bullet as new ones.
        if (pose.at != mass->known.at || pose.turn != mass->known.turn) mass->place(pose);
    }
    if (!node.forms) return;
    Mass*       owner = massAt(&object);
    btTransform at = bullet(pose);
    for (Form* form = node.forms; form; form = form->next) {
        if (form->layer != object.layer()) {
            form->layer = object.layer();
            pairAnew(form->thing());
        }
        if (form->waiting) continue;
        if (form->mass != owner || form->size != object.scale()) wait(*form);
        else if (form->alone) {
            form->alone->object->setWorldTransform(physics::moved(at, form->middle));
            updateBounds(*form->alone);
        } else if (&object != &owner->carried) {
            // Seen from the body, a part that merely travels along stays where it was. The body is
            // shaped anew only if the part shifted by more than a millimetre or turned within it;
            // two rows of the basis are enough to tell, since the third follows from them.
            btTransform inBody = bullet(poseOf(owner->carried)).inverseTimes(physics::moved(at, form->middle));
            inBody.getOrigin() -= owner->centre;
            // Far from the middle of the town a position is known to a tenth of a millimetre only.
            if (inBody.getOrigin().distance(form->inBody.getOrigin()) > 1e-3f || inBody.getBasis()[0].distance(form->inBody.getBasis()[0]) > 1e-3f ||
                inBody.getBasis()[1].distance(form->inBody.getBasis()[1]) > 1e-3f)
                wait(*owner);
        }
    }
}

static void leaveTheWorld() {
    std::vector<Thing*> leaving;
    for (auto& mass : goneMasses) leaving.push_back(mass.get());
    for (auto& form : goneForms)
        if (form->alone) leaving.push_back(form->alone.get());
    if (!leaving.empty()) leave(leaving);
    if (!goneForms.empty()) forgetGone();
}

void settle() {
    auto& moved = World::moved();
    if (moved.empty() && waitingForms.empty() && waitingMasses.empty() && goneForms.empty() && goneMasses.empty()) return;
    leaveTheWorld();
    for (size_t i = 0; i < moved.size(); i++)
        if (Object* object = moved[i].get()) follow(*object);
    moved.clear();
    // An entry may have been switched off while it waited; it is still in memory, and gone makes
    // both loops pass over it.
    for (size_t i = 0; i < waitingForms.size(); i++)
        if (!waitingForms[i]->gone) waitingForms[i]->takePlace();
    waitingForms.clear();
    for (size_t i = 0; i < waitingMasses.size(); i++)
        if (!waitingMasses[i]->gone) waitingMasses[i]->reshape();
    waitingMasses.clear();

    // Bullet must let go of these before they are destroyed. The old shapes are freed last, when
    // the loops above have put new ones in their stead.
    std::vector<Thing*> replaced;
    for (auto& thing : goneThings) replaced.push_back(thing.get());
    if (!replaced.empty()) leave(replaced);
    goneThings.clear();
    goneMasses.clear();
    goneForms.clear();
    goneShapes.clear();
    tidy();
}

}
