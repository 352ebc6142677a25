#pragma once
#include "platform/object.hpp"
#include "platform/options.hpp"
#include "platform/picture.hpp"
#include "platform/picture/picture.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"

inline void wait(int seconds) {
    while (seconds-- > 0) World::frame(1);
}

/// The town at that hour, with nobody's camera but ours in it.
inline Ref<Object> enterTown(const char* clock) {
    Options::given().clock = clock;
    World::clear();
    Scenes::load("Hollowmere");
    wait(20);                                            // lamps and fog come slowly
    World::find("Play")->setActive(false);
    auto camera = copy(Camera::main()->object(), nullptr);
    for (auto& old : World::findTagged("MainCamera")) old->setActive(old == camera);
    for (auto& one : camera->components())
        if (one->type().name != "Camera") one->setEnabled(false);
    return camera;
}

inline void shoot(Picture& picture, const std::string& file) {
    for (bool shown : {false, false, false, false, true}) {      // what comes into view is there in the second frame, its maps of light one by one
        World::frame(1 / 30.f);
        picture.draw(false);
        if (shown) picture.save(file);
        picture.show();
    }
}
