// Draws the main scene from many places, for who works on the town:
//   views FOLDER [name ...]   only those whose line in tools/views.tsv begins with such a name
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"

#include <cstdio>
#include <fstream>
#include <sstream>

struct Hour { const char* name; const char *sun, *tint; float lamps, from, to, most; Vec3 towards; };
static const Hour hours[] = {{"morning", "#f0e9d6", "#7f8387", 0, 60, 1500, .80f, {.56f, .50f, -.62f}},
                             {"noon", "#f0e9d6", "#7f8387", 0, 70, 1700, .74f, {-.46f, .80f, -.42f}},
                             {"evening", "#787878", "#42283c", .8f, 40, 700, .90f, {-.70f, .42f, -.50f}},
                             {"night", "#555f68", "#1c1c31", 1, 0, 70, 1, {.35f, .80f, -.45f}}};

static void setHour(const std::string& name) {
    for (auto& hour : hours)
        if (name == hour.name) {
            auto& now = Surroundings::now();
            now.sunColour = Colour::hex(hour.sun);
            now.skyTint = Colour::hex(hour.tint);
            now.lamps = hour.lamps;
            now.fogFrom = hour.from;
            now.fogTo = hour.to;
            now.fogMost = hour.most;
            now.sunDirection = hour.towards;
            now.fogColour = name == "night" ? Colour{0, 0, 0} : Colour{.8f, .905f, .965f};
        }
}

int main(int count, char** words) {
    if (count < 2) return std::puts("views FOLDER [name ...]"), 1;
    Screen::setSize(960, 540);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window);
    Scenes::load("Hollowmere");
    World::frame(1 / 30.f);
    for (const char* away : {"Play", "vovuziItokoBody(Player"})
        if (auto found = World::find(away)) found->setActive(false);
    auto camera = copy(Camera::main()->object(), nullptr);
    for (auto& old : World::findTagged("MainCamera")) old->setActive(old == camera);
    for (auto& one : camera->components())
        if (one->type().name != "Camera") one->setEnabled(false);
    std::ifstream views("tools/views.tsv");
    std::string   line;
    std::getline(views, line);
    while (std::getline(views, line)) {
        std::istringstream cells(line);
        std::string        name, hour;
        Vec3               eye, target;
        float              angle = 50;
        cells >> name >> hour >> eye.x >> eye.y >> eye.z >> target.x >> target.y >> target.z >> angle;
        bool wanted = count == 2;
        for (int i = 2; i < count; i++) wanted |= name.starts_with(words[i]);
        if (!wanted) continue;
        setHour(hour);
        camera->setPosition(eye);
        camera->lookAt(target);
        camera->get<Camera>()->fieldOfView = angle;
        for (int i = 0; i < 2; i++) {
            World::frame(1 / 30.f);
            picture.draw();
            if (i) picture.save(std::string(words[1]) + "/" + name + ".png");
            picture.show();
        }
        std::printf("%s: %s\n", name.c_str(), picture.cost().c_str());
    }
    World::clear();
}
