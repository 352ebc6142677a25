// Draws the main scene from many places at noon, at six and at night, for who works on the town:
//   views FOLDER [name or hour ...]   only those whose line in tools/views.tsv begins with such a name
// FOLDER/sheet.html shows them side by side.
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <sstream>

struct Hour { const char* name; const char *sun, *tint; float lamps, from, to, most; Vec3 towards; };
static const Hour hours[] = {{"noon", "#f0e9d6", "#7f8387", 0, 70, 1700, .74f, {-.46f, .80f, -.42f}},
                             {"evening", "#787878", "#42283c", .8f, 40, 700, .90f, {-.70f, .42f, -.50f}},
                             {"night", "#555f68", "#1c1c31", 1, 0, 70, 1, {.35f, .80f, -.45f}}};

static void set(const Hour& hour) {
    auto& now = Surroundings::now();
    now.sunColour = Colour::hex(hour.sun);
    now.skyTint = Colour::hex(hour.tint);
    now.lamps = hour.lamps;
    now.fogFrom = hour.from;
    now.fogTo = hour.to;
    now.fogMost = hour.most;
    now.sunDirection = hour.towards;
    now.fogColour = hour.lamps == 1 ? Colour{0, 0, 0} : Colour{.8f, .905f, .965f};
}

/// Whether one of the words names it, or none names anything of its kind.
static bool wanted(const std::string& name, const std::vector<std::string>& words) {
    return words.empty() || std::any_of(words.begin(), words.end(), [&](auto& word) { return name.starts_with(word); });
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
    std::vector<std::string> places, times;
    for (int i = 2; i < count; i++) {
        bool isHour = std::any_of(std::begin(hours), std::end(hours), [&](auto& hour) { return words[i] == std::string(hour.name); });
        (isHour ? times : places).push_back(words[i]);
    }
    std::ofstream sheet(std::string(words[1]) + "/sheet.html");
    sheet << "<style>img { width: 33% }</style>\n";
    std::ifstream views("tools/views.tsv");
    std::string   line;
    std::getline(views, line);
    while (std::getline(views, line)) {
        std::istringstream cells(line);
        std::string        name;
        Vec3               eye, target;
        float              angle = 50;
        cells >> name >> eye.x >> eye.y >> eye.z >> target.x >> target.y >> target.z >> angle;
        if (!wanted(name, places)) continue;
        camera->setPosition(eye);
        camera->lookAt(target);
        camera->get<Camera>()->fieldOfView = angle;
        sheet << "<h3>" << name << "</h3>\n";
        for (auto& hour : hours) {
            if (!wanted(hour.name, times)) continue;
            set(hour);
            std::string file = name + "-" + hour.name + ".png";
            for (int i = 0; i < 2; i++) {
                World::frame(1 / 30.f);
                picture.draw();
                if (i) picture.save(words[1] + ("/" + file));
                picture.show();
            }
            sheet << "<img src=\"" << file << "\">\n";
            std::printf("%s: %s\n", file.c_str(), picture.cost().c_str());
        }
    }
    World::clear();
}
