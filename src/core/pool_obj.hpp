#pragma once
#include "platform/object.hpp"

/// Components of one kind that are parked instead of destroyed.
template<class T> class PoolObj : public Component {
public:
    static void SetOriginal(Ref<Object> original) { model = original; }
    static Ref<T> Create() {
        while (!pool.empty() && !pool.back()) pool.pop_back();
        Ref<T> element;
        if (pool.empty()) element = copy(model)->template get<T>();
        else {
            element = pool.back();
            pool.pop_back();
        }
        element->Init();
        return element;
    }
    static void Pool(Ref<T> element) {
        element->Sleep();
        pool.push_back(element);
    }
    static void Clear() { pool.clear(); }

    virtual void Init() {}                                     ///< when it is handed out
    virtual void Sleep() {}                                    ///< when it is parked

private:
    static inline Ref<Object>         model;
    static inline std::vector<Ref<T>> pool;
};
