#pragma once
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"
#include "tests/save_folder.hpp"

#include <gtest/gtest.h>

#include <functional>
#include <string>

/// A small world in its own process with its own empty save folder. Everything counts as seen in it.
class TestWorld {
public:
    explicit TestWorld(const std::string& clock = "", uint64_t seed = 1);
    ~TestWorld();

    void managers();                                           ///< the central managers, awake at once
    void run(float seconds);                                   ///< game time, as fast as it can
    void frames(int count);
    bool runUntil(const std::function<bool()>& done, float mostSeconds);

    template<class T> Ref<T> make(const std::string& path, Vec3 at = {});   ///< a copy of that template
    template<class T> Ref<T> add(const std::string& name = "Thing", Vec3 at = {});   ///< T on a new object

    void        see(Ref<Object> thing, bool seen);             ///< and sends the report
    void        lookWithCameras();                             ///< from now on only what a camera has in view counts as seen
    Ref<Object> throwBox(Vec3 from, Vec3 velocity);
    Ref<Object> ground(float y = 0);                           ///< a wide fixed floor
    std::string logged() const;                                ///< all lines since the world began

private:
    SaveFolder saves;
};

size_t bytesInUse();                                           ///< of the heap

template<class T> Ref<T> TestWorld::make(const std::string& path, Vec3 at) {
    auto made = copy(Resources::object(path), at, Quat{});
    return made->inChildren<T>(true);
}

template<class T> Ref<T> TestWorld::add(const std::string& name, Vec3 at) {
    auto object = makeObject(name);
    object->setPosition(at);
    return object->add<T>();
}
