#pragma once
#include "characters/character_status.hpp"
#include "core/system_manager.hpp"
#include "core/town_light.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "tests/test_world.hpp"

/// The central manager with a sun, a camera and a player who stands still, without the town. The player is a bare object
/// unless a test asks for a body.
struct SmallTown : TestWorld {
    Ref<SystemManager> centre;
    Ref<Object>        player;

    explicit SmallTown(const std::string& clock = "", const std::string& body = "") : TestWorld(clock) {
        SystemManager::FrameCnt = 0;
        managers();
        auto camera = makeObject("Main Camera");
        camera->setTag("MainCamera");
        camera->add<Camera>();
        camera->add<CameraController>();
        player = body.empty() ? makeObject("Player") : copy(Resources::object(body));
        player->setTag("Player");
        player->setPosition({100, 0, 50});
        (body.empty() ? player->add<CharacterStatus>() : player->get<CharacterStatus>())->ID = 8;

        auto home = makeObject("SystemManager");
        home->setActive(false);
        centre = home->add<SystemManager>();
        home->add<TownLight>();
        centre->m_Character = player;
        centre->ChangeCharacter = {{}, player};
        centre->m_light = makeObject("Sun")->add<Light>();
        centre->m_light->kind = Light::Sun;
        centre->m_CanvasTimeText = makeObject("Clock")->add<Text>();
        centre->YuenchiKanranLight = makeObject("Wheel");
        centre->YuenchiKanranLight->setActive(false);
        home->setActive(true);
        frames(2);
    }

    /// Lets the clock reach that time, wherever it is now.
    void at(float gameTime) {
        centre->GameTime = gameTime;
        SystemManager::FrameCnt = 0;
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
