#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <typeinfo>

/// Thrown when something that is gone, or was never set, is used.
struct MissingReference : std::runtime_error {
    using runtime_error::runtime_error;
};
[[noreturn]] void throwMissing(const std::type_info& type);

/// What a `Ref` can point to: objects and components. Knows whether it still lives.
class Living {
public:
    Living();
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    virtual ~Living();

protected:
    void endLife();                            ///< every Ref reads as none from now on

private:
    template<class T> friend class Ref;
    friend class CopyMap;
    mutable Living* copy_ = nullptr;           ///< set only while a tree is copied
    uint32_t* life_;                           ///< a cell that outlives this; another number means somebody else's life
    uint32_t  born_;
};

/// A weak reference to an object or component. Reads as none once the thing is destroyed;
/// testing it is cheap and never fails, using one that is gone throws MissingReference.
template<class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : thing_(thing) {
        if (thing) {
            const Living* living = thing;
            life_ = living->life_;
            born_ = living->born_;
        }
    }
    template<class U> requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : thing_(other.thing_), life_(other.life_), born_(other.born_) {}

    bool     alive() const { return life_ && *life_ == born_; }
    explicit operator bool() const { return alive(); }
    T*       get() const { return alive() ? thing_ : nullptr; }
    T*       operator->() const {
        if (!alive()) throwMissing(typeid(T));
        return thing_;
    }
    T& operator*() const { return *operator->(); }

    /// All that is gone is equal.
    template<class U> bool operator==(const Ref<U>& other) const {
        return static_cast<const void*>(life()) == other.life();
    }
    bool operator==(const T* other) const { return get() == other; }
    bool operator==(std::nullptr_t) const { return !alive(); }

    const uint32_t* life() const { return alive() ? life_ : nullptr; }   ///< the same for the same living thing

private:
    template<class U> friend class Ref;
    T*              thing_ = nullptr;
    const uint32_t* life_ = nullptr;
    uint32_t        born_ = 0;
};
