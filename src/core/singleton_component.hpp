#pragma once
#include "platform/component.hpp"
#include "platform/log.hpp"
#include "platform/world.hpp"

/// A component with a one-time initialisation of its own.
class ComponentWithInit : public Component {
public:
    virtual void Init() {}
    void InitIfNeeded() {
        if (initialized) return;
        Init();
        initialized = true;
    }

private:
    bool initialized = false;
};

/// The single component of its type, found when first asked for.
template<class T> class SingletonComponent : public ComponentWithInit {
public:
    static Ref<T> Instance() {
        if (!instance) {
            instance = World::first<T>();
            if (!instance) logError(plainName(typeid(T)) + " is nothing");
            else instance->InitIfNeeded();
        }
        return instance;
    }
    void onWake() override {
        if (Instance() != static_cast<T*>(this)) logError(plainName(typeid(T)) + " is duplicated");
    }

private:
    static inline Ref<T> instance;
};
