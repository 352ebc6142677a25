// Shows the town where chance leads, over the player's shoulder and through the game's own camera:
//   lot FOLDER SEED [COUNT]      so many places of the ways, each at an hour and in a weather; of each ten one is from the air,
//                                one in rain and one face to face with whoever is near
//   lot FOLDER FILE              those of a lot.tsv once more, to see what has become of them
// FOLDER/sheet.html shows them side by side, FOLDER/lot.tsv says where they are.
#include "people/abilities/fly.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/navigation.hpp"
#include "platform/picture/window.hpp"
#include "platform/roof.hpp"
#include "platform/town_wear.hpp"
#include "player/camera_controller.hpp"
#include "talk/chat_event.hpp"
#include "tests/picture/town_camera.hpp"
#include "town/system_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_weather_manager.hpp"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <random>
#include <sstream>

struct Moment {
    Vec3        at;
    float       turn = 0;
    std::string clock, weather, view = "back";           // or "air" or "face"
};

static const char* const clocks[] = {"07:40", "12:00", "16:40", "18:10", "21:00", "22:00"};
static const char* const weathers[] = {"clear", "rain", "snow", "fog"};      // clear four times as often as all others
static const Vec3 low{-200, 0, -280}, high{380, 12, 300}, gate{81, 0, -4};

/// A file may also ask for "clouds", "drizzle", "redfog", "drift", fog that moves past, and "gale".
static void make(const std::string& weather) {
    auto window = CanvasWeatherManager::Instance;
    window->RealFogONOFF(false);
    window->FogOFF();
    window->SetSnow(0);
    window->SetRain(weather == "rain" ? 5 : weather == "drizzle" ? 3 : weather == "clouds" ? 2 : 0);
    if (weather == "snow") window->SetSnow(2);
    window->FogColorNum = weather == "redfog" ? 1 : 0;
    TownWear::now().wind = weather == "gale" ? Vec3{1, 0, 0} : Vec3{};
    if (weather.ends_with("fog")) window->SetFogRefresh(true);
    if (weather == "drift") window->SetRealFogDistance(3);
}

static std::vector<Moment> drawn(unsigned seed, int count) {
    std::mt19937 dice(seed);
    auto share = [&] { return std::uniform_real_distribution<float>()(dice); };
    std::vector<Moment> all;
    while (static_cast<int>(all.size()) < count) {
        Moment one;
        Vec3   wanted = low + (high - low) * Vec3{share(), share(), share()};
        one.turn = share() * 360;
        one.clock = clocks[static_cast<size_t>(share() * std::size(clocks))];
        one.weather = weathers[share() < .8f ? 0 : 1 + static_cast<size_t>(share() * 3)];
        std::vector<Vec3> way;
        if (!Navigation::nearest(wanted, 4, &one.at) || Navigation::path(gate, one.at, &way) != PathState::Complete) continue;
        if (all.size() % 10 == 3) one.view = "air";
        if (all.size() % 10 == 5) one.weather = "rain";
        if (all.size() % 10 == 7) one.view = "face";
        all.push_back(one);
    }
    return all;
}

static std::vector<Moment> read(const std::string& path) {
    std::vector<Moment> all;
    std::ifstream       file(path);
    if (!file) throw std::invalid_argument("there is no " + path);
    for (std::string line; std::getline(file, line);) {
        std::istringstream cells(line);
        Moment             one;
        if (cells >> one.at.x >> one.at.y >> one.at.z >> one.turn >> one.clock >> one.weather) {
            cells >> one.view;
            all.push_back(one);
        }
    }
    return all;
}

static void enter(const std::string& clock) {
    Options::given().clock = clock;
    World::clear();
    Scenes::load("Hollowmere");
    wait(20);                                            // lamps come slowly
}

static void run(int frames, float step) {
    while (frames-- > 0) World::frame(step);
}

/// With the jet pack, over the roofs.
static void fly(const Moment& one) {
    float high = 14 + 34 * diceAt(one.at);
    auto& player = TownPlayer::now();
    while (high < 90 && underRoof(one.at + Up * high, player.m_Character)) high += 3;
    player.m_CharacterController->TryStartAbility(player.m_Fly);
    auto camera = SystemManager::Instance->m_CameraController;
    for (int frame = 0; frame < 60; frame++) {
        player.m_Character->setPose(one.at + Up * high, Quat::angles(0, one.turn, 0));
        if (frame == 30) camera->ImmediatePosition(player.m_Character->rotation()), camera->Turn(0, 14);
        World::frame(1 / 30.f);
    }
}

/// Talks to the nearest who is awake; nobody may be near.
static void meet(const Moment& one) {
    constexpr float before = 1.1f, far = 60;             // metres
    auto& player = TownPlayer::now();
    Ref<Object> nearest;
    for (auto& somebody : everybody()) {
        if (!somebody || !somebody->object()->active() || player.Steers(*somebody->object()) || !somebody->object()->get<ChatEvent>()) continue;
        float away = distance(somebody->object()->position(), one.at);
        if (away < (nearest ? distance(nearest->position(), one.at) : far)) nearest = somebody->object();
    }
    if (!nearest) return;
    Vec3 at = nearest->position() + flat(nearest->forward()) * before;
    player.m_Character->setPose(at, Quat::looking(flat(nearest->position() - at)));
    run(20, 1 / 30.f);
    player.m_CharacterStatus->GiveChara = nearest;
    TownTalk::now().ShowTalk();
    run(45, 1 / 30.f);
}

int main(int count, char** words) {
    if (count < 3) return std::puts("lot FOLDER SEED [COUNT]\nlot FOLDER FILE"), 1;
    std::string folder = words[1], from = words[2];
    Screen::setSize(960, 540);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window);

    std::vector<Moment> all;
    if (from.find_first_not_of("0123456789") != from.npos) all = read(from);
    else {
        enter("12:00");
        all = drawn(static_cast<unsigned>(std::stoul(from)), count > 3 ? std::stoi(words[3]) : 100);
    }
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.clock < b.clock; });

    std::ofstream sheet(folder + "/sheet.html"), list(folder + "/lot.tsv");
    sheet << "<style>figure { width: 32%; display: inline-block; margin: 2px } img { width: 100% }</style>\n";
    std::string hour;
    for (size_t i = 0; i < all.size(); i++) {
        const Moment& one = all[i];
        if (hour != one.clock) enter(hour = one.clock);
        TownHours::now().GameTime = Options::given().clockSeconds();
        make(one.weather);
        auto player = TownPlayer::now().m_Character;
        player->setPose(one.at + Up * .75f, Quat::angles(0, one.turn, 0));       // who comes down into water swims
        SystemManager::Instance->m_CameraController->ImmediatePosition();
        run(70, .1f);                                    // snow takes its time
        run(30, 1 / 30.f);
        if (one.view == "air") fly(one);
        if (one.view == "face") meet(one);
        char name[32];
        std::snprintf(name, sizeof name, "%03zu.png", i);
        shoot(picture, folder + "/" + name);
        if (one.view == "air") TownPlayer::now().m_Fly->StopAbility(true);
        if (one.view == "face") TownTalk::now().HideTalk();
        std::ostringstream line;
        line << one.at.x << '\t' << one.at.y << '\t' << one.at.z << '\t' << one.turn << '\t' << one.clock << '\t' << one.weather << '\t' << one.view;
        list << line.str() << '\n';
        sheet << "<figure><img src=\"" << name << "\"><figcaption>" << line.str() << "</figcaption></figure>\n";
        std::printf("%s: %s; %s\n", name, line.str().c_str(), picture.cost().c_str());
        std::fflush(stdout);
    }
    World::clear();
}
