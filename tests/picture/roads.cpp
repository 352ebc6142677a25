// Draws the town from above with its lanes over it, and what a driver sees every so often along each of them:
//   roads FOLDER [lane ...]   only lanes whose names begin so
// FOLDER/sheet.html shows all of it.
#include "platform/picture/window.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/mesh_pile.hpp"
#include "tests/picture/town_camera.hpp"
#include "traffic/road_net.hpp"

#include <algorithm>
#include <cstdio>
#include <fstream>

static const struct { const char* name; Vec3 middle; float metres; } maps[] = {
    {"town", {210, 0, 52}, 620}, {"quarter", {112, 0, -112}, 262}, {"school", {112, 0, 90}, 262}, {"north", {112, 0, 262}, 200}, {"east", {352, 4.7f, 170}, 400}};

/// Flat shapes a little over the road.
class Chalk {
public:
    void stroke(Vec3 from, Vec3 to, float wide, Colour colour) {
        Vec3 side = normalised(cross(Up, to - from)) * (wide / 2);
        face({from - side, to - side, to + side, from + side}, colour);
    }
    void arrow(Vec3 at, Vec3 way, float size, Colour colour) {
        Vec3 side = cross(Up, way) * (size * .6f);
        face({at - side, at + way * size, at + way * size, at + side}, colour);
    }
    void spot(Vec3 at, float size, Colour colour) { stroke(at - Forward * (size / 2), at + Forward * (size / 2), size, colour); }
    void show() { makeObject("Chalk")->add<Shape>()->mesh = pile_.take(); }

private:
    void face(std::array<Vec3, 4> corners, Colour colour) {
        auto first = static_cast<uint32_t>(pile_.vertices.size());
        for (Vec3 corner : corners) pile_.vertices.push_back({corner + Up * height_, Up, packed(colour), 0, 0, static_cast<float>(Layer::Plain), 0});
        pile_.triangle(Surface::Solid, first, first + 1, first + 2);
        pile_.triangle(Surface::Solid, first, first + 2, first + 3);
        height_ += .0002f;                               // later ones lie on earlier ones
    }
    MeshPile pile_;
    float    height_ = .3f;
};

static void drawNet(const RoadNet& net) {
    Chalk chalk;
    auto  line = [&](auto& points, float wide, const char* colour) { for (size_t i = 1; i < points.size(); i++) chalk.stroke(points[i - 1], points[i], wide, Colour::hex(colour)); };
    for (auto& course : net.courses) line(course.points, 5, "#c9a0e8");
    for (auto& lane : net.lanes) line(lane.line, lane.aside ? .8f : 1.4f, lane.aside ? "#f2a23a" : lane.name.find('>') == std::string::npos ? "#2f6fd0" : "#4fb4e8");
    for (auto& [from, to] : net.crossings) chalk.stroke(from, to, 2.4f, Colour::hex("#f06ab0"));
    for (auto& light : net.lights) {
        Vec3 side = Quat::angles(0, light.turn, 0) * Right * 1.5f;
        chalk.stroke(light.stop - side, light.stop + side, 1.2f, Colour::hex(light.group == 1 ? "#e03024" : "#8e1f22"));
    }
    for (auto& one : net.waypoints) {
        chalk.spot(one.at, 1.2f, Colour::hex("#ffffff"));
        for (size_t next : one.next) chalk.arrow(lerp(one.at, net.waypoints[next].at, .5f), normalised(net.waypoints[next].at - one.at), 1.8f, Colour::hex("#123a78"));
    }
    for (auto& start : net.starts) chalk.spot(net.waypoints[start.second].at, 5, Colour::hex("#ffe04a"));
    for (const char* places : {"Road places", "Obstacle run"})
        World::find(places)->visit([&](const Object& one) {
            if (one.components().empty() && one.children().empty()) chalk.arrow(one.position(), one.forward(), 3, Colour::hex("#27a05a"));
            return true;
        });
    chalk.show();
}

int main(int count, char** words) {
    if (count < 2) return std::puts("roads FOLDER [lane ...]"), 1;
    std::string folder = words[1];
    Screen::setSize(1600, 1100);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window);
    auto       camera = enterTown("12:00");
    auto       player = World::find("vovuziItokoBody(Player");
    RoadNet    net = RoadNet::read();
    player->setActive(false);
    std::ofstream sheet(folder + "/sheet.html");
    sheet << "<style>img { width: 33% }</style>\n";

    for (auto& lane : net.lanes) {
        auto wanted = [&](const char* word) { return lane.name.starts_with(word); };
        if (lane.name.find('>') != std::string::npos || (count > 2 && std::none_of(words + 2, words + count, wanted))) continue;
        sheet << "<h3>" << lane.name << "</h3>\n";
        float left = 0;
        int   number = 0;
        for (size_t i = 1; i < lane.line.size(); i++) {
            Vec3  way = lane.line[i] - lane.line[i - 1];
            float far = length(way);
            for (; left < far; left += 60) {
                Vec3 at = lane.line[i - 1] + way * (left / far);
                player->setPosition(at);                 // what is shown, is shown where she is
                camera->setPosition(at + Up * 1.4f);
                camera->lookAt(at + normalised(way) * 20 + Up);
                camera->get<Camera>()->fieldOfView = 60;
                std::string file = lane.name + "-" + std::to_string(++number) + ".png";
                shoot(picture, folder + "/" + file);
                sheet << "<img src=\"" << file << "\">\n";
            }
            left -= far;
        }
        std::printf("%s: %d\n", lane.name.c_str(), number);
    }

    drawNet(net);
    Surroundings::now().fog = false;
    constexpr float high = 2000;
    for (auto& [name, middle, metres] : maps) {
        camera->setPose(middle + Up * high, Quat::angles(90, 0, 0));
        camera->get<Camera>()->fieldOfView = degrees(2 * std::atan(metres / 2 / high));
        camera->get<Camera>()->farPlane = high + 100;
        camera->get<Camera>()->nearPlane = high / 2;
        shoot(picture, folder + "/" + name + ".png");
        sheet << "<h3>" << name << "</h3><img style=\"width: 100%\" src=\"" << name << ".png\">\n";
    }
    World::clear();
}
