/*
 * Builds a world just large enough for the central manager to run in. Camera and player come
 * first, then one object that carries the manager and its light, with sun, clock text and wheel
 * made and wired in by hand. Two frames at the end let it all start.
 */
#include "tests/town/small_town.hpp"

#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "player/camera_controller.hpp"
#include "town/system_manager.hpp"
#include "town/town_light.hpp"

SmallTown::SmallTown(const std::string& clock, const std::string& body) : TestWorld(clock) {
    FrameSlots::FrameCnt = 0;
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
    // Kept off while the fields are filled, so that nothing on it runs before player and sun are
    // set.
    home->setActive(false);
    auto town = home->add<SystemManager>();
    home->add<TownLight>();
    town->m_Character = player;
    town->ChangeCharacter = {{}, player};
    town->m_light = makeObject("Sun")->add<Light>();
    town->m_light->kind = Light::Sun;
    town->m_CanvasTimeText = makeObject("Clock")->add<Text>();
    town->YuenchiKanranLight = makeObject("Wheel");
    town->YuenchiKanranLight->setActive(false);
    home->setActive(true);
    frames(2);
}
