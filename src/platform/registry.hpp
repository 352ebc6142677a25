#pragma once
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/value.hpp"

#include <array>
#include <bit>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <type_traits>
#include <typeindex>
#include <vector>

/// What the world knows of each component type: its name, its fields for scene files and copies,
/// and the handlers that buttons, animation clips, events and delayed calls find by name.
///
///     static const Register<StreetLamp> type("StreetLamp", [](Fields<StreetLamp>& it) {
///         it.field("Bulb", &StreetLamp::Bulb);
///         it.handler("SwitchOn", &StreetLamp::SwitchOn);
///     });
///
/// A type that derives from another registered one names it: Register<Sit, Ability>; it has the other's
/// fields and handlers too.

class Component;
struct Contact;
class FieldReader;                                       // gives a field its value from a scene file or a table's cell
class CopyMap;                                           // originals to copies, while a tree is copied

/// One registered field: how to fill it from data and how to copy it. Fields of one kind share their code,
/// which keeps the building of hundreds of them cheap.
struct Field {
    std::string name;

    void read(void* owner, FieldReader& from) const { reader(*this, owner, from); }
    void copy(void* owner, const void* original, const CopyMap& map) const { copier(*this, owner, original, map); }

    void (*reader)(const Field& field, void* owner, FieldReader& from) = nullptr;
    void (*copier)(const Field& field, void* owner, const void* original, const CopyMap& map) = nullptr;
    size_t offset = 0;                                   ///< in its owner
    alignas(void*) std::array<unsigned char, 32> calls{};    ///< instead of that, the methods behind it
};

/// A method called by name. Buttons, clips and delayed calls give it one value or none, events up to four.
struct Handler {
    std::string name;
    int         wants = 0;                               ///< how many values it takes; more given ones are left out
    void (*run)(const Handler& handler, Component& on, const Value* given) = nullptr;
    alignas(void*) std::array<unsigned char, 16> method{};

    void call(Component& on, std::span<const Value> given = {}) const;   ///< throws if too few are given
    void call(Component& on, const Value& given) const { call(on, {&given, isNone(given) ? 0u : 1u}); }
};

/// The hooks that a type overrides; the world calls no others.
enum Hook : uint32_t {
    StepHook = 1, LateStepHook = 2, PhysicsStepHook = 4,
    TriggerHook = 8, TriggerStayHook = 16, CollisionHook = 32, CollisionStayHook = 64,       ///< the first of both: enter or leave
    SeenHook = 128,                                      ///< seen or unseen
};

struct Type {
    std::string                  name;
    const Type*                  base = nullptr;
    std::unique_ptr<Component> (*make)() = nullptr;      ///< none for types that only others derive from
    uint32_t                     hooks = 0;
    bool                         complete = false;
    int                          stepOrder = 0;          ///< lower steps first
    int                          lateOrder = 0;          ///< IK is at 0
    std::vector<Field>           fields;                 ///< own ones, without the base's
    std::map<std::string, Handler> handlers;

    const Field*   field(const std::string& name) const;     ///< own or inherited
    const Handler* handler(const std::string& name) const;
    uint8_t&       derives(const Type& other) const;         ///< 0 not yet known, 1 yes, 2 no

    static const Type*              find(const std::string& name);   ///< none if unknown
    static std::vector<const Type*> all();                   ///< by name

    Type();
    void announce(const char* name);                         ///< to find(); a name taken twice stops the program

private:
    uint32_t                     number_;
    mutable std::vector<uint8_t> derives_;
};

/// The one description of T, empty until T's registration has run.
template<class T> Type& typeOf() {
    static Type type;
    return type;
}

/// The same with what every type has: T must be complete here. Types that no file names need no registration.
template<class T> Type& completed();

template<class T> class Fields {
public:
    explicit Fields(Type& type) : type_(&type), fields_(type.fields) {}
    explicit Fields(std::vector<Field>& record) : fields_(record) {}

    template<class Owner, class V> void field(const char* name, V Owner::* member);
    /// A field behind two methods, for what must act when it is set.
    template<class Owner, class V, class R> void property(const char* name, V (Owner::*get)() const, R (Owner::*set)(V));
    template<class Owner, class R, class... A> void handler(const char* name, R (Owner::*method)(A...));
    void stepOrder(int order) { type_->stepOrder = order; }
    void lateOrder(int order) { type_->lateOrder = order; }

private:
    Type*               type_ = nullptr;
    std::vector<Field>& fields_;
};

/// A plain struct whose fields scene files may set, alone or in lists:
///     static const RegisterRecord<Entry> entry([](Fields<Entry>& it) { it.field("Begin", &Entry::Begin); });
template<class T> struct RegisterRecord {
    explicit RegisterRecord(void (*describe)(Fields<T>&));
};

/// The names of an enumeration's members, for data files and for logic that reads them.
///     static const RegisterEnum<CharaPlace> places({{"SchoolIn", CharaPlace::SchoolIn}, …});
template<class E> struct RegisterEnum {
    explicit RegisterEnum(std::initializer_list<std::pair<const char*, E>> members);
};
template<class E> const std::string& enumName(E member);             ///< empty if it has none
template<class E> E                  enumNamed(const std::string& name);   ///< throws if unknown

template<class T, class Base = Component> struct Register {
    Register(const char* name, void (*describe)(Fields<T>&) = nullptr);
};

#include "platform/registry.inl"
