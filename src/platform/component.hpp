#pragma once
#include "platform/ref.hpp"
#include "platform/registry.hpp"
#include "platform/routine.hpp"

#include <string>

class Object;
struct Contact;

/// A part of an object that does something. Types override the hooks they need: who has no step costs none.
class Component : public Living {
public:
    Object*            object() const { return object_; }
    const Type&        type() const { return *type_; }
    const std::string& name() const;                     ///< its object's
    bool               enabled() const { return enabled_; }
    void               setEnabled(bool on);
    bool               active() const;                   ///< switched on, on an active object
    bool               dead() const { return dead_; }

    // Life. See the order in world.hpp.
    virtual void onWake() {}
    virtual void onEnable() {}
    virtual void onStart() {}
    virtual void onPhysicsStep() {}
    virtual void onStep() {}
    virtual void onLateStep() {}
    virtual void onDisable() {}
    virtual void onDestroy() {}

    // What happens to it, also while it is switched off. The own collider comes first in the contact.
    virtual void onTriggerEnter(const Contact&) {}
    virtual void onTriggerStay(const Contact&) {}
    virtual void onTriggerLeave(const Contact&) {}
    virtual void onCollisionEnter(const Contact&) {}
    virtual void onCollisionStay(const Contact&) {}
    virtual void onCollisionLeave(const Contact&) {}
    virtual void onSeen() {}                             ///< comes into the view of a camera that counts
    virtual void onUnseen() {}

    // Calls of registered handlers after game seconds; 0 is the next frame.
    void later(const std::string& method, float seconds, Value argument = {});
    void repeat(const std::string& method, float firstAfter, float every);
    void cancel(const std::string& method);              ///< all pending of that name
    void cancelAll();
    bool waitsFor(const std::string& method) const;

    // Routines run at once to their first wait. They end with the component or its object's activity.
    RoutineHandle start(Routine routine);
    void          stop(RoutineHandle routine);
    void          stopRoutines();

    void destroy(float afterSeconds = 0);                ///< only this component, its object stays
    void destroyNow();

protected:
    Component() = default;

private:
    friend class Object;
    friend class World;
    friend struct WorldParts;
    Object*     object_ = nullptr;
    const Type* type_ = nullptr;
    bool        enabled_ = true, awake_ = false, started_ = false, waitsForStart_ = false, dying_ = false, dead_ = false, bidFarewell_ = false;
    bool        on_ = false;                             // between its enable and its disable hook
    int         stepIndex_[3]{-1, -1, -1};               // its places in the world's lists of steps
    int         pendingCalls_ = 0, routines_ = 0;
};
