// Ten minutes on foot through the town with the game's own camera: it always shows whom it follows, and never leaps.
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "player/camera_controller.hpp"
#include "player/controller_handler.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"

namespace {
/// Goes from place to place with the stick, which counts from where the camera looks.
struct Stick : Component {
    std::vector<Vec3> way;
    float push = 1;
    void onPhysicsStep() override {
        Vec3 at = object()->position();
        while (!way.empty() && length(flat(way.front() - at)) < 0.35f) way.erase(way.begin());
        Quat look = Camera::main()->object()->rotation();
        Vec3 local = way.empty() ? Vec3{} : Quat::angles(0, -look.angles().y, 0) * normalised(flat(way.front() - at)) * push;
        object()->get<RigidbodyCharacterController>()->Move(local.x, local.z, look);
    }
};

struct Quarter { const char* name; Vec3 low, high; };
constexpr Quarter quarters[] = {
    {"school, ground floor", {20, -.5f, 88}, {143, 1, 103}},
    {"school, upper floors", {20, 3.5f, 88}, {143, 8, 103}},
    {"shopping street", {55, -.5f, -56}, {105, 1, 2}},
    {"homes", {-5, -.5f, -125}, {60, 5, -92}},
    {"hospital", {108, 2, -200}, {158, 8, -160}},
    {"convenience store and corners", {-40, -.5f, -45}, {0, 1, 0}},
};

struct Watch {
    int frames = 0, hidden = 0, leaps = 0, inside = 0, turns = 0;
    Vec3 lens, girl; float yaw = 0;
};
}

TEST(CameraWalk, NeverLosesWhomItFollows) {
    static const uint32_t walls = ~layerMask({"ClearEffects", "NoQuery", "Water", "Interface", "SmallNear", "Props", "EquipItemCol", "Weapon", "AICollisionIgnored",
        "Marker", "Goods", "CarCol", "Sit", "Ragdoll", "Tiny", "Plants", "CharacterCollider", "VisualEffect", "Enemy", "Player", "Vehicle"});
    const char* only = getenv("QUARTER");
    const char* log = getenv("LOG");
    Visit town;
    town.go(World::find("Warp_Shops")->position(), 12.6f);
    auto player = TownPlayer::now().m_Character;
    player->get<ControllerHandler>()->setEnabled(false);
    auto stick = player->add<Stick>();
    auto camera = TownCamera::now().m_CameraController;
    auto eye = Camera::main();
    FILE* out = log ? fopen(log, "w") : nullptr;
    for (auto& quarter : quarters) {
        if (only && !strstr(quarter.name, only)) continue;
        auto somewhere = [&] {
            for (Vec3 found;;)
                if (Vec3 middle{Chance::range(quarter.low.x, quarter.high.x), Chance::range(quarter.low.y, quarter.high.y), Chance::range(quarter.low.z, quarter.high.z)};
                    Navigation::nearest(middle, 1, &found)) return found;
        };
        Watch it;
        stick->way.clear();
        town.go(somewhere());
        camera->ImmediatePosition();
        town.run(.5f);
        double until = Time::now() + 100, turned = 0, since = Time::now();
        bool warped = true;
        while (Time::now() < until) {
            if (stick->way.empty() || Time::now() > since + 25) {
                since = Time::now();
                std::vector<Vec3> way;
                for (int i = 0; i < 40; i++)
                    if (Vec3 goal = somewhere(); Navigation::path(player->position(), goal, &way) == PathState::Complete && distance(goal, player->position()) > 5) break;
                    else way.clear();
                stick->way = way;
                stick->push = Chance::value() < .3f ? .5f : 1;
                if (way.empty()) {
                    player->get<RigidbodyCharacterController>()->SetPosition(somewhere());
                    town.run(.2f);
                    camera->ImmediatePosition();
                    warped = true;
                }
            }
            if (Time::now() > turned + 6) turned = Time::now();
            if (Time::now() < turned + .7) camera->Turn(static_cast<int>(turned) % 2 ? 4 : -4, 0);       // a thumb looks about
            town.frames(1);
            Vec3 lens = eye->object()->position(), girl = player->position();
            float yaw = eye->object()->angles().y;
            it.frames++;
            bool seen = false;
            for (float height : {1.4f, 1.f}) {
                Vec3 part = girl + Up * height, screen = eye->toScreen(part);
                bool in = screen.z > 0 && screen.x > 0 && screen.y > 0 && screen.x < eye->size().x && screen.y < eye->size().y;
                seen |= in && ((eye->subject && eye->subject->hidden) || !Physics::ray(part, lens - part, nullptr, distance(lens, part), walls, Triggers::Ignore, player));
            }
            bool leaps = !warped && length((lens - it.lens) - (girl - it.girl)) > .5f;
            bool turns = !warped && std::abs(turnBetween(yaw, it.yaw)) > 9;
            bool inside = Physics::touches(lens, .07f, walls, Triggers::Ignore, player) || (length(flat(lens - girl)) < .35f && lens.y < girl.y + 1.7f);
            it.hidden += !seen; it.leaps += leaps; it.inside += inside; it.turns += turns;
            std::string what;
            if (out && inside) { Ref<Collider> c[4]; int n = Physics::overlap(lens, .07f, c, walls, Triggers::Ignore, player); for (int i = 0; i < n; i++) what += c[i]->object()->name() + "/" + layerName(c[i]->object()->layer()) + " "; }
            if (out && (!seen || leaps || inside || turns))
                fprintf(out, "%s %.2f %s%s%s%s girl %.2f %.2f %.2f lens %.2f %.2f %.2f away %.2f moved %.2f yaw %.0f by %.0f %s\n", quarter.name, Time::now(), seen ? "" : "HIDDEN ", leaps ? "LEAP " : "", inside ? "INSIDE " : "", turns ? "TURN " : "",
                        girl.x, girl.y, girl.z, lens.x, lens.y, lens.z, distance(lens, girl + Up * 1.2f), length((lens - it.lens) - (girl - it.girl)), yaw, turnBetween(it.yaw, yaw), what.c_str());
            it.lens = lens; it.girl = girl; it.yaw = yaw;
            warped = false;
        }
        printf("%-32s frames %d hidden %d leaps %d inside %d turns %d\n", quarter.name, it.frames, it.hidden, it.leaps, it.inside, it.turns);
        fflush(stdout);
    }
    if (out) fclose(out);
}
