// Included by registry.hpp: how each kind of field is read and copied.

/// A field's value as a scene file or a table's cell gives it. What does not fit throws a readable text.
class FieldReader {
public:
    virtual ~FieldReader() = default;
    virtual bool           boolean() = 0;
    virtual double         number() = 0;
    virtual std::string    text() = 0;
    virtual std::vector<float> numbers() = 0;                          ///< of a vector, a turn or a colour
    virtual Colour         colour() = 0;
    virtual Ref<Object>    object() = 0;                               ///< by path
    virtual Ref<Component> component(bool (*fits)(Component&)) = 0;    ///< by the path of its object
    virtual void           each(const std::function<void(FieldReader&)>& item) = 0;                          ///< of a list
    virtual void           members(const std::function<void(const std::string&, FieldReader&)>& member) = 0; ///< of a record
    virtual std::string    where() const = 0;                          ///< file and place, for complaints
    [[noreturn]] void      fail(const std::string& reason) const { throw std::invalid_argument(where() + ": " + reason); }
};

template<class T> T* componentAs(Component* component);

/// Originals to copies, while a tree is copied: a reference to anything outside stays.
class CopyMap {
public:
    template<class T> Ref<T> operator()(const Ref<T>& original) const {
        T* thing = original.get();
        if (!thing) return {};
        Living* copy = static_cast<const Living*>(thing)->copy_;
        return copy ? Ref<T>(static_cast<T*>(copy)) : original;
    }
    static void set(const Living& original, Living* copy) { original.copy_ = copy; }
};

/// Gives a shared thing by its path: meshes, clips, textures. Specialised beside each of them.
template<class T> std::shared_ptr<T> resourceAt(const std::string& path);

template<class T> struct RecordFields {
    static std::vector<Field>& all() {
        static std::vector<Field> fields;
        return fields;
    }
};
const Field& fieldNamed(const std::vector<Field>& fields, const std::string& name, FieldReader& from);

template<class E> struct EnumNames {
    static std::vector<std::pair<std::string, E>>& all() {
        static std::vector<std::pair<std::string, E>> members;
        return members;
    }
};

template<class E> const std::string& enumName(E member) {
    static const std::string none;
    for (auto& [name, value] : EnumNames<E>::all())
        if (value == member) return name;
    return none;
}

template<class E> E enumNamed(const std::string& name) {
    for (auto& [known, value] : EnumNames<E>::all())
        if (known == name) return value;
    throw std::invalid_argument("\"" + name + "\" is none of the known names");
}

template<class E> RegisterEnum<E>::RegisterEnum(std::initializer_list<std::pair<const char*, E>> members) {
    for (auto& [name, value] : members) EnumNames<E>::all().emplace_back(name, value);
}

template<class V> struct FieldKind {
    static void read(V& to, FieldReader& from) {
        if constexpr (std::is_same_v<V, bool>) to = from.boolean();
        else if constexpr (std::is_enum_v<V>) {
            std::string name = from.text();
            for (auto& [known, value] : EnumNames<V>::all())
                if (known == name) { to = value; return; }
            from.fail("\"" + name + "\" is none of the known names");
        }
        else if constexpr (std::is_arithmetic_v<V>) to = static_cast<V>(from.number());
        else if constexpr (std::is_same_v<V, std::string>) to = from.text();
        else if constexpr (std::is_same_v<V, Colour>) to = from.colour();
        else if constexpr (std::is_same_v<V, Vec3> || std::is_same_v<V, Quat>) {
            auto n = from.numbers();
            if (n.size() != 3) from.fail("three numbers are wanted");
            if constexpr (std::is_same_v<V, Quat>) to = Quat::angles(n[0], n[1], n[2]);
            else to = {n[0], n[1], n[2]};
        }
        else if constexpr (std::is_same_v<V, Vec2>) {
            auto n = from.numbers();
            if (n.size() != 2) from.fail("two numbers are wanted");
            to = {n[0], n[1]};
        }
        else from.members([&](const std::string& name, FieldReader& value) {
            fieldNamed(RecordFields<V>::all(), name, value).read(&to, value);
        });
    }
    static void copy(V& to, const V& original, const CopyMap& map) {
        if constexpr (std::is_class_v<V>)
            if (!RecordFields<V>::all().empty()) {
                to = original;
                for (auto& field : RecordFields<V>::all()) field.copy(&to, &original, map);
                return;
            }
        to = original;
    }
};

template<class T> struct FieldKind<Ref<T>> {
    static void read(Ref<T>& to, FieldReader& from) {
        if constexpr (std::is_same_v<T, Object>) to = from.object();
        else to = static_cast<T*>(from.component([](Component& one) { return componentAs<T>(&one) != nullptr; }).get());
    }
    static void copy(Ref<T>& to, const Ref<T>& original, const CopyMap& map) { to = map(original); }
};

template<class T> struct FieldKind<std::shared_ptr<T>> {
    static void read(std::shared_ptr<T>& to, FieldReader& from) { to = resourceAt<T>(from.text()); }
    static void copy(std::shared_ptr<T>& to, const std::shared_ptr<T>& original, const CopyMap&) { to = original; }
};

template<class V> struct FieldKind<std::vector<V>> {
    static void read(std::vector<V>& to, FieldReader& from) {
        to.clear();
        from.each([&](FieldReader& item) {
            V value{};
            FieldKind<V>::read(value, item);
            to.push_back(std::move(value));
        });
    }
    static void copy(std::vector<V>& to, const std::vector<V>& original, const CopyMap& map) {
        to.resize(original.size());
        if constexpr (std::is_same_v<V, bool>) to = original;
        else for (size_t i = 0; i < original.size(); i++) FieldKind<V>::copy(to[i], original[i], map);
    }
};

template<class V> struct FieldKind<List<V>> {
    static void read(List<V>& to, FieldReader& from) {
        to = List<V>();
        FieldKind<std::vector<V>>::read(to.items(), from);
    }
    static void copy(List<V>& to, const List<V>& original, const CopyMap& map) {
        to = List<V>();
        FieldKind<std::vector<V>>::copy(to.items(), original.items(), map);
    }
};

template<class V, size_t N> struct FieldKind<std::array<V, N>> {
    static void read(std::array<V, N>& to, FieldReader& from) {
        size_t i = 0;
        from.each([&](FieldReader& item) {
            if (i == N) from.fail("at most " + std::to_string(N) + " are wanted");
            FieldKind<V>::read(to[i++], item);
        });
    }
    static void copy(std::array<V, N>& to, const std::array<V, N>& original, const CopyMap& map) {
        for (size_t i = 0; i < N; i++) FieldKind<V>::copy(to[i], original[i], map);
    }
};

/// What all plain fields of one kind share.
template<class V> struct PlainField {
    static void read(const Field& field, void* owner, FieldReader& from) {
        FieldKind<V>::read(*reinterpret_cast<V*>(static_cast<char*>(owner) + field.offset), from);
    }
    static void copy(const Field& field, void* owner, const void* original, const CopyMap& map) {
        FieldKind<V>::copy(*reinterpret_cast<V*>(static_cast<char*>(owner) + field.offset),
                           *reinterpret_cast<const V*>(static_cast<const char*>(original) + field.offset), map);
    }
};

template<class T> template<class Owner, class V> void Fields<T>::field(const char* name, V Owner::* member) {
    static_assert(std::is_base_of_v<Owner, T>);
    T*   somewhere = reinterpret_cast<T*>(uintptr_t{1} << 20);     // only its distances count
    auto offset = reinterpret_cast<char*>(&(somewhere->*member)) - reinterpret_cast<char*>(somewhere);
    fields_.push_back({name, PlainField<V>::read, PlainField<V>::copy, static_cast<size_t>(offset), {}});
}

/// What all fields behind two methods share that have the same owner and kind.
template<class T, class Owner, class V, class R> struct Property {
    using Plain = std::remove_cvref_t<V>;
    V (Owner::*get)() const;
    R (Owner::*set)(V);

    // The owner may be a base that is no component: it does not lie at the component's beginning.
    static Owner&       in(void* component) { return *static_cast<T*>(component); }
    static const Owner& in(const void* component) { return *static_cast<const T*>(component); }
    static Property of(const Field& field) { return std::bit_cast<Property>(field.calls); }
    static void read(const Field& field, void* owner, FieldReader& from) {
        Plain value{};
        FieldKind<Plain>::read(value, from);
        (in(owner).*of(field).set)(value);
    }
    static void copy(const Field& field, void* owner, const void* original, const CopyMap& map) {
        Plain value{};
        FieldKind<Plain>::copy(value, (in(original).*of(field).get)(), map);
        (in(owner).*of(field).set)(value);
    }
};

template<class T> template<class Owner, class V, class R>
void Fields<T>::property(const char* name, V (Owner::*get)() const, R (Owner::*set)(V)) {
    using Kind = Property<T, Owner, V, R>;
    Field field{name, Kind::read, Kind::copy, 0, {}};
    field.calls = std::bit_cast<decltype(field.calls)>(Kind{get, set});
    fields_.push_back(field);
}

template<class A> decltype(auto) argumentFrom(const Value& value) {
    using Plain = std::remove_cvref_t<A>;
    if constexpr (std::is_same_v<Plain, Value>) return (value);
    else if constexpr (std::is_enum_v<Plain>) {
        auto name = std::get_if<std::string>(&value);
        return name ? enumNamed<Plain>(*name) : static_cast<Plain>(valueAs<int>(value));
    }
    else return valueAs<Plain>(value);
}

template<class T> template<class Owner, class R, class... A> void Fields<T>::handler(const char* name, R (Owner::*method)(A...)) {
    Handler handler{name, sizeof...(A), [](const Handler& own, Component& on, const Value* given) {
        auto method = std::bit_cast<R (Owner::*)(A...)>(own.method);
        [&]<size_t... I>(std::index_sequence<I...>) {
            (static_cast<T&>(on).*method)(argumentFrom<A>(given[I])...);
        }(std::index_sequence_for<A...>{});
        (void)given;
    }, {}};
    handler.method = std::bit_cast<decltype(handler.method)>(method);
    type_->handlers[name] = handler;
}

template<class T> RegisterRecord<T>::RegisterRecord(void (*describe)(Fields<T>&)) {
    Fields<T> fields(RecordFields<T>::all());
    describe(fields);
}

template<class T> uint32_t hooksOf() {
    uint32_t hooks = 0;
    auto overridden = []<class M>(M) { return !std::is_same_v<M, void (Component::*)()> && !std::is_same_v<M, void (Component::*)(const Contact&)>; };
    if (overridden(&T::onStep)) hooks |= StepHook;
    if (overridden(&T::onLateStep)) hooks |= LateStepHook;
    if (overridden(&T::onPhysicsStep)) hooks |= PhysicsStepHook;
    if (overridden(&T::onTriggerEnter) || overridden(&T::onTriggerLeave)) hooks |= TriggerHook;
    if (overridden(&T::onTriggerStay)) hooks |= TriggerStayHook;
    if (overridden(&T::onCollisionEnter) || overridden(&T::onCollisionLeave)) hooks |= CollisionHook;
    if (overridden(&T::onCollisionStay)) hooks |= CollisionStayHook;
    if (overridden(&T::onSeen) || overridden(&T::onUnseen)) hooks |= SeenHook;
    return hooks;
}

std::string plainName(const std::type_info& type);

template<class T> Type& completed() {
    Type& type = typeOf<T>();
    if (!type.complete) {
        type.complete = true;
        if (type.name.empty()) type.name = plainName(typeid(T));
        type.hooks = hooksOf<T>();
        if constexpr (!std::is_same_v<T, Component>) {
            if (!type.base) type.base = &typeOf<Component>();
            if constexpr (!std::is_abstract_v<T>) type.make = [] { return std::unique_ptr<Component>(new T); };
        }
    }
    return type;
}

template<class T, class Base> Register<T, Base>::Register(const char* name, void (*describe)(Fields<T>&)) {
    static_assert(std::is_base_of_v<Base, T> && std::is_base_of_v<Component, T>);
    Type& type = completed<T>();
    if constexpr (!std::is_same_v<T, Component>) type.base = &typeOf<Base>();
    type.announce(name);
    Fields<T> fields(type);
    if (describe) describe(fields);
}
