// Draws the main scene from many places at noon, at six and at night, for who works on the town:
//   views FOLDER [name or hour ...]   only those whose line in tools/views.tsv begins with such a name
// FOLDER/sheet.html shows them side by side.
#include "platform/picture/window.hpp"
#include "tests/picture/town_camera.hpp"
#include "town/town_hours.hpp"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <sstream>

struct View {
    std::string name;
    Vec3        eye, target;
    float       angle = 50;
};
static const std::pair<std::string, const char*> hours[] = {{"noon", "12:00"}, {"evening", "18:05"}, {"night", "21:00"}};

/// Whether one of the words names it, or none names anything of its kind.
static bool wanted(const std::string& name, const std::vector<std::string>& words) {
    return words.empty() || std::any_of(words.begin(), words.end(), [&](auto& word) { return name.starts_with(word); });
}

static std::vector<View> viewsNamed(const std::vector<std::string>& names) {
    std::vector<View> all;
    std::ifstream     file("tools/views.tsv");
    std::string       line;
    std::getline(file, line);
    while (std::getline(file, line)) {
        std::istringstream cells(line);
        View               it;
        cells >> it.name >> it.eye.x >> it.eye.y >> it.eye.z >> it.target.x >> it.target.y >> it.target.z >> it.angle;
        if (wanted(it.name, names)) all.push_back(it);
    }
    return all;
}

int main(int count, char** words) {
    if (count < 2) return std::puts("views FOLDER [name or hour ...]"), 1;
    std::string              folder = words[1];
    std::vector<std::string> names, times;
    for (int i = 2; i < count; i++) {
        bool isHour = std::any_of(std::begin(hours), std::end(hours), [&](auto& hour) { return words[i] == hour.first; });
        (isHour ? times : names).push_back(words[i]);
    }
    auto views = viewsNamed(names);

    Screen::setSize(960, 540);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window);
    for (auto& [hour, clock] : hours) {
        if (!wanted(hour, times)) continue;
        auto camera = enterTown(clock);
        auto player = World::find("vovuziItokoBody(Player");
        player->setActive(false);
        for (auto& view : views) {
            TownHours::now().GameTime = Options::given().clockSeconds();     // else dusk is over before the last places
            player->setPosition(view.eye);               // people are about where she is
            for (int i = 0; i < 40; i++) World::frame(.1f);                            // and whatever comes for her: all checks take 31 frames
            for (int i = 0; i < 30; i++) World::frame(1 / 30.f);                       // hair hangs only at a game's usual pace
            camera->setPosition(view.eye);
            camera->lookAt(view.target);
            camera->get<Camera>()->fieldOfView = view.angle;
            shoot(picture, folder + "/" + view.name + "-" + hour + ".png");
            std::printf("%s, %s: %s\n", view.name.c_str(), hour.c_str(), picture.cost().c_str());
            std::fflush(stdout);
        }
    }
    World::clear();

    std::ofstream sheet(folder + "/sheet.html");
    sheet << "<style>img { width: 33% }</style>\n";
    for (auto& view : views) {
        sheet << "<h3>" << view.name << "</h3>\n";
        for (auto& [hour, clock] : hours)
            if (wanted(hour, times)) sheet << "<img src=\"" << view.name << "-" << hour << ".png\">\n";
    }
}
