#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <vector>

class Body;
class Object;

/// The town while a picture is made: whoever walks, drives or flies stays as it is, but for the actors. Once let go all
/// move on as fast as they were, and nobody has noticed.
class StillWorld {
public:
    ~StillWorld() { letGo(); }
    void hold(const std::vector<Ref<Object>>& actors);
    void join(Object& actor);                          ///< one more may move
    void letGo();
    static bool holds() { return holds_; }             ///< the town's clock waits too

private:
    struct Speed {
        Ref<Body> body;
        Vec3      way, spin;
    };
    void release(Object* only);
    std::vector<Speed> speeds_;
    static inline bool holds_ = false;
};
