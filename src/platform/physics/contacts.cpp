/*
 * Turns Bullet's contacts and the overlaps of zones into enter, stay and leave calls on
 * components. The note functions keep the list of touches and write news, but call no handler;
 * tellNotes later sorts the news and calls both sides. A collider that goes away takes another
 * path: noteDeparture records who held it, forget drops the touches, and the departure is told to
 * the host alone. A touch and the entry in its younger form's touching list belong together, so
 * whoever moves or removes one must mend the other.
 */
#include "platform/physics/parts.hpp"

// Who touches whom. Each pair of colliders is told once when it meets and once when it parts, to both sides.

namespace physics {

// The pointers don't own the forms, so a touch has to be dropped before either of its forms is
// freed.
struct Touch {
    Form*                a;                    // the one that was switched on first
    Form*                b;
    bool                 trigger;
    int                  since, seen;          // the first and the last physics step in which they touched
    btPersistentManifold* contact;             // in that step; none if one is a trigger
    bool                 told = false;         // that they met
};

/// Something to be told after the step, when handlers may change what they like.
struct News {
    enum Kind { Enter, Stay, Leave } kind;
    bool          trigger;
    Ref<Collider> a, b;
    // Form::on compares these, so that news about an earlier form isn't told to a later one of the
    // same collider.
    uint32_t      numberA, numberB;
    Vec3          velocity;                    // of b, seen from a
    std::vector<Contact::Point> points;        // normals toward a
};

/// A visitor that was switched off or destroyed while a zone held it, or while it stood on something.
struct Departure {
    Ref<Collider> host, visitor;
    uint32_t      number;                      // of the host
    bool          trigger;
};

static std::vector<Touch>     touches;         // that somebody minds: most people just stand on the ground
static std::vector<News>      news;
static std::vector<Departure> departures;

// The entry lies with the younger form, so the order of the arguments matters. The pointer holds
// only until that list changes.
static uint32_t* placeOf(const Form& older, Form& younger) {
    for (auto& [number, place] : younger.touching)
        if (number == older.number) return &place;
    return nullptr;
}

static void loosePlace(const Touch& touch) {
    std::erase_if(touch.b->touching, [&](auto& one) { return one.first == touch.a->number; });
}

constexpr uint32_t stayHook(bool trigger) { return trigger ? TriggerStayHook : CollisionStayHook; }
constexpr uint32_t comeHook(bool trigger) { return trigger ? TriggerHook : CollisionHook; }          // and go

static uint32_t hooksOf(const Form& form) { return form.object.hooks() | (form.mass ? form.mass->carried.hooks() : 0); }
// One hook on either side is enough for the pair to be followed.
bool            minds(const Form& a, const Form& b, uint32_t hooks) { return (hooksOf(a) | hooksOf(b)) & hooks; }

// ---- Noted while Bullet looks for contacts, when nothing has bounced off yet ----

static Vec3 velocityOf(const Form& form) { return form.mass ? ours(form.mass->rigid().getLinearVelocity()) : Vec3{}; }

static void addNews(News::Kind kind, const Touch& touch) {
    News one{kind, touch.trigger, &touch.a->collider, &touch.b->collider, touch.a->number, touch.b->number,
             velocityOf(*touch.b) - velocityOf(*touch.a), {}};
    // A Leave carries no points: the manifold is from an earlier step and Bullet may have released
    // it since.
    if (auto* contact = kind == News::Leave ? nullptr : touch.contact) {
        // Bullet's normal points toward body 0. If that is b, the normal is turned: (0, 1, 0) is
        // noted as (0, -1, 0), toward a.
        bool turned = contact->getBody0() != touch.a->thing()->object.get();
        for (int i = 0; i < contact->getNumContacts(); i++) {
            auto& point = contact->getContactPoint(i);
            one.points.push_back({ours(point.getPositionWorldOnB()), ours(point.m_normalWorldOnB) * (turned ? -1.f : 1.f)});
        }
    }
    news.push_back(std::move(one));
}

// Either order of arguments leads to the same touch, as the lower number becomes a. Being near
// matters only for a first meeting; a known pair is renewed without it.
static void note(Form& one, Form& other, btPersistentManifold* contact, bool near) {
    Form &a = one.number < other.number ? one : other, &b = &a == &one ? other : one;
    int   now = World::physicsSteps();
    auto* place = placeOf(a, b);
    if (!place) {
        if (!near) return;
        // The index is taken before the touch is added, so with 3 touches in the list the new one
        // gets place 3.
        b.touching.push_back({a.number, static_cast<uint32_t>(touches.size())});
        touches.push_back({&a, &b, !contact, now, now, contact});
        a.met = b.met = true;
        return addNews(News::Enter, touches.back());
    }
    Touch& touch = touches[*place];
    if (touch.trigger != !contact) {           // one of them became a trigger, or is none any more
        addNews(News::Leave, touch);
        // This also starts since and told afresh. The place in the list stays, so the index held
        // by b remains right.
        touch = {&a, &b, !contact, now, now, contact};
        return addNews(News::Enter, touch);
    }
    touch.seen = now;
    touch.contact = contact;
}

// Zones have no manifold, and the null contact is what marks the touch as a trigger.
void note(Form& a, Form& b) { note(a, b, nullptr, true); }

static Form& formAt(const Thing& thing, int child, const btVector3& point) {
    // A single form needs no search. Otherwise the child index names the form, and if it is out of
    // range, the form nearest to the point is taken.
    if (thing.forms.size() == 1) return *thing.forms[0];
    if (child >= 0 && static_cast<size_t>(child) < thing.forms.size()) return *thing.forms[static_cast<size_t>(child)];
    return **std::min_element(thing.forms.begin(), thing.forms.end(), [&](Form* a, Form* b) {
        auto far = [&](Form* form) { return nearest(*form->shape, form->at().invXform(point)).distance2(form->at().invXform(point)); };
        return far(a) < far(b);
    });
}

// Bullet sees two things coming a little before they touch and stops them then: whoever arrives within this step is there.
static bool arrives(const btPersistentManifold& contact, const btCollisionObject* a, const btCollisionObject* b) {
    auto velocity = [](const btCollisionObject* object) { return object->getInternalType() == btCollisionObject::CO_RIGID_BODY ? static_cast<const btRigidBody*>(object)->getLinearVelocity() : btVector3(0, 0, 0); };
    btVector3 closing = velocity(b) - velocity(a);
    for (int i = 0; i < contact.getNumContacts(); i++) {
        auto& point = contact.getContactPoint(i);
        // The normal points from b to a, so coming closer counts as positive. With a step of 0.02
        // and a closing speed of 5, a gap of up to 0.102 counts as there; for a pair parting at
        // that speed the shapes must overlap by at least 0.098.
        if (point.getDistance() <= closing.dot(point.m_normalWorldOnB) * Time::physicsStep() + .002f) return true;
    }
    return false;
}

// First renews touches from Bullet's manifolds, then goes through the list to find who stays and
// who has parted. Zone overlaps must be noted for the step beforehand, or their touches look ended
// unless both things sleep.
void noteContacts() {
    btDispatcher& dispatcher = *world().getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); i++) {
        btPersistentManifold& contact = *dispatcher.getManifoldByIndexInternal(i);
        const btCollisionObject *a = contact.getBody0(), *b = contact.getBody1();
        if (!contact.getNumContacts() || (!a->isActive() && !b->isActive())) continue;
        auto& point = contact.getContactPoint(0);
        // A manifold covers two whole objects; its first point alone decides which two forms it is
        // noted for.
        Form &one = formAt(Thing::of(a), point.m_index0, point.getPositionWorldOnA()), &other = formAt(Thing::of(b), point.m_index1, point.getPositionWorldOnB());
        if (minds(one, other, CollisionHook | CollisionStayHook)) note(one, other, &contact, arrives(contact, a, b));
    }

    for (size_t i = 0; i < touches.size();) {
        Touch& touch = touches[i];
        bool   now = touch.seen == World::physicsSteps();
        // Enter was noted in this very step, so no Stay is added to it.
        if (touch.since == World::physicsSteps()) {
            i++;
            continue;
        }
        // A pair asleep is kept though nothing renewed it. It still gets Stay in a zone, but not
        // for a collision, whose contact may be out of date.
        if (now || (touch.a->thing()->asleep() && touch.b->thing()->asleep())) {
            if ((now || touch.trigger) && minds(*touch.a, *touch.b, stayHook(touch.trigger))) addNews(News::Stay, touch);
            i++;
            continue;
        }
        addNews(News::Leave, touch);
        loosePlace(touch);
        // The last touch fills the gap and its younger form learns the new index: of 5 touches,
        // dropping number 1 moves number 4 there. The loop doesn't advance, as the moved touch is
        // still to be looked at.
        if (i + 1 < touches.size()) {
            touch = touches.back();
            *placeOf(*touch.a, *touch.b) = static_cast<uint32_t>(i);
        }
        touches.pop_back();
    }
}

// Only touches whose Enter was told count, so no host hears someone leave whom it never heard
// arrive.
void noteDeparture(const Form& visitor, bool onlyZones) {
    for (Touch& touch : touches) {
        if (!touch.told || (onlyZones && !touch.trigger) || (touch.a != &visitor && touch.b != &visitor)) continue;
        Form& host = touch.a == &visitor ? *touch.b : *touch.a;
        if (!host.gone) departures.push_back({&host.collider, &visitor.collider, host.number, touch.trigger});
    }
}

// Moves the kept touches down in one pass and renews their indexes: if 1 of 0 to 3 ends, 2 goes to
// 1 and 3 to 2.
template<class Ended> static void forget(Ended ended) {
    size_t kept = 0;
    for (Touch& touch : touches) {
        if (ended(touch)) {
            loosePlace(touch);
            continue;
        }
        *placeOf(*touch.a, *touch.b) = static_cast<uint32_t>(kept);
        touches[kept++] = touch;
    }
    touches.resize(kept);
}

// Must run while the forms marked gone still exist, since loosePlace reaches into b.
void forgetGone() {
    forget([](const Touch& touch) { return touch.a->gone || touch.b->gone; });
}

// Makes zones forget the form, so that the next overlap is an Enter again. Departures are read
// from the touches and therefore noted before forget; handlers run last, when the list is in
// order.
void meetAnew(const Form& visitor) {
    if (!visitor.met) return;
    noteDeparture(visitor, true);
    forget([&](const Touch& touch) { return touch.trigger && (touch.a == &visitor || touch.b == &visitor); });
    tellDepartures(visitor.collider);
}

// ---- Told after the step ----

Form* Form::on(const Ref<Collider>& collider, uint32_t number) {
    Collider* one = collider.get();
    return one && one->form_ && one->form_->number == number ? one->form_.get() : nullptr;
}

using Told = void (Component::*)(const Contact&);
// The second index is News::Kind, so the order must stay Enter, Stay, Leave here and in names:
// told[1][2] is onTriggerLeave.
constexpr Told told[2][3] = {{&Component::onCollisionEnter, &Component::onCollisionStay, &Component::onCollisionLeave},
                             {&Component::onTriggerEnter, &Component::onTriggerStay, &Component::onTriggerLeave}};
constexpr const char* names[2][3] = {{"onCollisionEnter", "onCollisionStay", "onCollisionLeave"},
                                     {"onTriggerEnter", "onTriggerStay", "onTriggerLeave"}};

static void tellObject(const Ref<Object>& object, const News& one, const Contact& contact) {
    uint32_t hook = one.kind == News::Stay ? stayHook(one.trigger) : comeHook(one.trigger);
    if (!object || !(object->hooks() & hook)) return;
    for (auto& component : object->all<Component>())
        if (component && component->type().hooks & hook)
            World::guard(*component, names[one.trigger][one.kind], [&] { ((*component).*told[one.trigger][one.kind])(contact); });
}

static void tellOwner(const News& one, Contact contact) {
    contact.otherObject = contact.other->object();
    contact.otherBody = contact.other->body();
    if (contact.otherBody) contact.otherObject = contact.otherBody->object();
    // Both receivers are looked up before either is told, since a handler may change the parents
    // or switch the body off. Without a separate carrier the second call does nothing.
    Ref<Object> object = contact.own->object(), carrier;
    if (auto body = contact.own->body(); body && body->object() != contact.own->object()) carrier = body->object();
    tellObject(object, one, contact);
    tellObject(carrier, one, contact);
}

static void tellSide(const News& one, const Ref<Collider>& own, const Ref<Collider>& other, float sign) {
    if (!own || !other) return;
    Contact contact{own, other, {}, {}, one.velocity * sign, one.points};
    // Velocity and normals are seen from the side being told: if a sees b come with (0, -3, 0), b
    // sees a come with (0, 3, 0).
    for (auto& point : contact.points) point.normal = point.normal * sign;
    tellOwner(one, std::move(contact));
}

static void tell(const Departure& one) {
    News leave{News::Leave, one.trigger, one.host, one.visitor, one.number, 0, {}, {}};
    if (Form::on(one.host, one.number) && one.visitor) tellOwner(leave, {one.host, one.visitor, {}, {}, {}, {}});
}

void tellDepartures(const Collider& visitor) {
    // The entries are taken out of the list before the first handler runs, as a handler may lead
    // back here and would tell them twice.
    std::vector<Departure> own;
    for (size_t i = 0; i < departures.size();)
        if (departures[i].visitor == &visitor) {
            own.push_back(departures[i]);
            departures.erase(departures.begin() + static_cast<long>(i));
        } else i++;
    for (auto& one : own) tell(one);
}

// Sorted, because Bullet finds pairs in an order of its own.
void tellNotes() {
    // The list is emptied first, so departures noted by a handler wait in a fresh one.
    for (auto& one : std::exchange(departures, {})) tell(one);
    std::vector<News> all = std::move(news);
    news.clear();
    // Stable, because a pair that changed its trigger state has a Leave and then an Enter in the
    // same step, and these must stay in that order.
    std::stable_sort(all.begin(), all.end(), [](const News& a, const News& b) {
        return std::tie(a.numberA, a.numberB) < std::tie(b.numberA, b.numberB);
    });
    for (const News& one : all) {
        Form *a = Form::on(one.a, one.numberA), *b = Form::on(one.b, one.numberB);
        if (!a || !b) continue;                // a handler just switched it off
        // The place is looked up again, as earlier handlers may have made touches move or go.
        // Setting told before the calls lets a handler that switches a collider off during Enter
        // cause a departure.
        if (one.kind == News::Enter)
            if (auto* place = placeOf(*a, *b)) touches[*place].told = true;
        tellSide(one, one.a, one.b, 1);
        tellSide(one, one.b, one.a, -1);
    }
}

}
