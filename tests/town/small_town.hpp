#pragma once
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "tests/test_world.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"

/// The central manager with a sun, a camera and a player who stands still, without the town. The player is a bare object
/// unless a test asks for a body.
struct SmallTown : TestWorld {
    Ref<Object> player;

    explicit SmallTown(const std::string& clock = "", const std::string& body = "");

    /// Lets the clock reach that time, wherever it is now.
    void at(float gameTime) {
        TownHours::now().GameTime = gameTime;
        FrameSlots::FrameCnt = 0;
        frames(1);
    }
    /// Touches that button of the play screen for a frame.
    void press(const std::string& button) {
        if (!finger) finger = add<TouchButton>("Button");
        finger->button = button;
        finger->onPress({});
        finger->onRelease({});
        frames(1);
    }
    Ref<CharacterStatus> person(int id, int liking) {
        auto one = add<CharacterStatus>("Person");
        one->ID = id;
        one->Likability[8] = static_cast<int16_t>(liking);
        return one;
    }

private:
    Ref<TouchButton> finger;
};
