/*
 * Declares a pool used through static calls, which work on the one instance that woke last.
 */
#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <map>
#include <vector>

/// Keeps used copies of things that come and go often.
class ObjectPool : public Component {
public:
    static Ref<Object> Instantiate(Ref<Object> original, Vec3 position, Quat rotation);
    static Ref<Object> Spawn(Ref<Object> original, Vec3 position, Quat rotation, Ref<Object> parent = {});
    static void        Destroy(Ref<Object> object);
    static void        DeleteObject(uint32_t instanceID);

    void onWake() override;

private:
    static inline Ref<ObjectPool> instance;
    std::map<uint32_t, std::vector<Ref<Object>>> resting_;             // by template
    // From a copy's id to its template's id; what is not listed here gets destroyed for good.
    std::map<uint32_t, uint32_t>                 madeFrom_;
};
