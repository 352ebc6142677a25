/*
 * Draws small scenes into a window of 160 by 120 dots on a private screen, saves the picture to a
 * file and judges the colours of single dots. A test puts objects before the camera, calls look,
 * which runs a frame of one second, draws and reads the file back, and then asks at or the raw
 * pixels what is there. With the usual view a thing d metres away has 103.9 / d dots to the metre,
 * which is where the odd coordinates come from. Surroundings, TownWear and the time scale are
 * shared by the whole program, so tests that change them often put them back.
 */
#include "looks/look_data.hpp"
#include "looks/painting.hpp"
#include "looks/wear_photos.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/resources.hpp"
#include "platform/sight/layers.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/camera_image.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/world.hpp"
#include "shapes/person_tables.hpp"
#include "shapes/things.hpp"
#include "shapes/town_pictures.hpp"
#include "shapes/town_piece.hpp"
#include "vehicles/vehicle_camera_controller.hpp"

#include <gtest/gtest.h>

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <png.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

/// A screen of its own, so that these tests run everywhere.
class OffScreen {
public:
    // Starts an X server as a second process and waits until it can be used. The server picks a
    // free display number and writes it into the pipe, so several of these tests can run side by
    // side.
    OffScreen() {
        int number[2];
        if (pipe(number) != 0 || (server_ = fork()) < 0) throw std::runtime_error("no second process");
        if (server_ == 0) {
            // Hides the server's messages, which would otherwise mix with those of the tests.
            dup2(open("/dev/null", O_WRONLY), 2);
            std::string to = std::to_string(number[1]);
            execlp("Xvfb", "Xvfb", "-displayfd", to.c_str(), "-screen", "0", "640x480x24", "-nolisten", "tcp", nullptr);
            // Reached only if the server could not be started. Leaving this way skips the exit
            // handlers and buffers copied from the parent; the pipe then closes, and the parent
            // reads nothing and throws.
            _exit(1);
        }
        // The parent must give up its own writing end, or the read below would wait for ever if
        // the server died without a word.
        close(number[1]);
        char text[16] = ":";
        // Blocks until the server is ready. At most 14 characters follow the colon, so one of the
        // 16 zeroed bytes still ends the text: "99" and a line break become ":99".
        if (read(number[0], text + 1, 14) <= 0) throw std::runtime_error("Xvfb did not start");
        text[std::strcspn(text, "\n")] = 0;
        setenv("DISPLAY", text, 1);
    }
    ~OffScreen() {
        kill(server_, SIGTERM);
        // Collects the ended process, which would otherwise stay behind as a zombie while the
        // tests go on.
        waitpid(server_, nullptr, 0);
    }

private:
    pid_t server_;
};

/// A camera at the origin that looks along z, and what it sees.
class PictureTest : public testing::Test {
protected:
    // Clears what an earlier test left in the world, and sets a black background without sky or
    // fog, so that a dot on which nothing stands reads as "dark".
    explicit PictureTest(bool mobile = false) {
        Screen::setSize(160, 120);
        World::clear();
        Surroundings::now() = {.fog = false};
        auto eye = makeObject("Eye");
        eye->setTag("MainCamera");
        camera = eye->add<Camera>();
        camera->showsSky = false;
        camera->background = {0, 0, 0};
        window = std::make_unique<GameWindow>(160, 120, mobile);
        picture = std::make_unique<Picture>(*window);
    }

    // The frame lasts a whole second, so changes that need a little time get on quickly. A test
    // that needs finer steps calls World::frame itself.
    void look() {
        World::frame(1);
        lookAgain();
    }
    /// Within the same frame, as a photograph does.
    void lookAgain() {
        // The process number keeps tests that run at the same time from writing over each other's
        // pictures.
        std::string file = "build/test-" + std::to_string(getpid()) + ".png";
        picture->draw();
        picture->save(file);
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        png_image_begin_read_from_file(&image, file.c_str());
        image.format = PNG_FORMAT_RGB;
        // Three bytes to a dot and no gaps between rows, 57600 in all, with the upper row first.
        pixels.resize(PNG_IMAGE_SIZE(image));
        png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
        std::filesystem::remove(file);
    }
    /// "red", "blue" or "dark": what stands there, from the lower left.
    std::string at(int x, int y) const {
        // Rows are stored from the top but y counts from the bottom: (115, 60) is row 59 and
        // begins at byte (59 * 160 + 115) * 3 = 28665.
        const uint8_t* p = &pixels[static_cast<size_t>(((119 - y) * 160 + x) * 3)];
        // Only red and blue are compared, by more than 40 of 255. White, green and an even mix of
        // red and blue therefore read as "grey".
        return p[0] > p[2] + 40 ? "red" : p[2] > p[0] + 40 ? "blue" : p[0] + p[1] + p[2] < 30 ? "dark" : "grey";
    }

    // Declared first, so that the display exists before the window opens, and destroyed last,
    // after the picture and the window that use it.
    OffScreen                   screen;
    Ref<Camera>                 camera;
    std::unique_ptr<GameWindow> window;
    std::unique_ptr<Picture>    picture;
    std::vector<uint8_t>        pixels;
};

/// A square of 1 m that looks at the camera.
static std::shared_ptr<Mesh> square(Colour colour) {
    auto mesh = std::make_shared<Mesh>();
    // The corners face the camera, which looks along z. The last number is the corner's height, 9
    // here; tests of hems, lamps and fireflies set it lower to bring their effect in.
    for (Vec2 at : {Vec2{-.5f, -.5f}, {-.5f, .5f}, {.5f, .5f}, {.5f, -.5f}}) mesh->vertices.push_back({{at.x, at.y, 0}, -Forward, packed(colour), 0, 0, 0, 9});
    mesh->indices = {0, 1, 2, 0, 2, 3};
    mesh->pieces = {{Surface::Solid, 0, 6}};
    mesh->measure();
    return mesh;
}

// Says through fixed whether the thing stays where it is. Several tests use both kinds on purpose,
// since what stands and what moves have to look alike.
static Ref<Object> put(MeshRef mesh, Vec3 at, bool fixed) {
    auto object = makeObject("Square");
    object->setPosition(at);
    auto shape = object->add<Shape>();
    shape->mesh = mesh;
    shape->fixed = fixed;
    return object;
}

TEST_F(PictureTest, APickedTreeHasOneLineRoundItsCrownAndItsTrunk) {
    auto tree = copy(Resources::object("Obj/Obj_PeluneTreeNew"));
    tree->setPosition({0, -3, 9});
    auto shape = tree->get<Shape>();
    shape->fixed = false;
    shape->border = {1, 0, 1, 1};
    look();
    // The border is magenta, which at would call "grey", hence a test of its own: much red, much
    // blue and little green.
    auto isLine = [&](int x, int y) {
        const uint8_t* p = &pixels[static_cast<size_t>(((119 - y) * 160 + x) * 3)];
        return p[0] > 200 && p[1] < 60 && p[2] > 200;
    };
    int rows = 0, lined = 0, within = 0, all = 0;
    for (int y = 0; y < 120; y++) {
        // Narrows the row from both sides to the first and the last dot that is not dark; an empty
        // row ends with from beyond to.
        int from = 0, to = 159;
        while (from < 160 && at(from, y) == "dark") from++;
        while (to > from && at(to, y) == "dark") to--;
        // Rows of fewer than nine dots have no inside left to judge once the edges are taken off.
        if (to - from < 8) continue;
        rows++;
        lined += isLine(from, y) + isLine(to, y);
        // Keeps four dots away from either edge, so that the outline itself is not counted as a
        // line within.
        for (int x = from + 4; x < to - 3; x++) within += isLine(x, y), all++;
    }
    EXPECT_GT(rows, 60);
    // A row has two ends: of 100 rows, more than 170 of the 200 ends must lie on the line.
    EXPECT_GT(lined, rows * 2 * .85f) << "of " << rows << " rows";
    EXPECT_LT(within, all * .15f) << "of " << all;
}

TEST_F(PictureTest, RightIsRightAndTheBackIsNotSeen) {
    // At 3 m a metre is 34.6 dots, so the square 1 m to the right has its middle at 80 + 35 = 115,
    // and the one above at 60 + 35 = 95.
    put(square({1, .1f, .1f}), {1, 0, 3}, true);
    put(square({.1f, .1f, 1}), {-1, 0, 3}, false);
    auto turned = put(square({1, .1f, .1f}), {0, 1, 3}, false);
    look();
    EXPECT_EQ(at(115, 60), "red");
    EXPECT_EQ(at(45, 60), "blue");
    EXPECT_EQ(at(80, 95), "red");
    EXPECT_EQ(at(80, 25), "dark");

    turned->setAngles({0, 180, 0});
    // The second filter has to work on the result of the first. If one of them were dropped or
    // both read the same picture, the colours or sides would come out changed.
    camera->filters = {{"CameraFilter13", {}}, {"CameraFilter13", {}}};      // what is turned round twice stays
    look();
    EXPECT_EQ(at(115, 60), "red");
    EXPECT_EQ(at(80, 95), "dark");
}

TEST_F(PictureTest, WhatNobodySeesForLongLeavesTheChipAndComesBack) {
    put(square({.1f, .1f, 1}), {-1, 0, 3}, false);
    auto guest = put(square({1, .1f, .1f}), {1, 0, 3}, false);
    look();
    size_t both = LoadedMesh::bytes();
    guest->setActive(false);
    // Twenty seconds of frames without a drawing, long enough for the hidden square's mesh to be
    // given up.
    for (int i = 0; i < 1000; i++) World::frame(.02f);
    look();
    size_t one = LoadedMesh::bytes();
    // Both meshes are of the same size, so at most half may remain once one has gone.
    EXPECT_LE(one, both / 2);
    EXPECT_EQ(at(45, 60), "blue");
    guest->setActive(true);
    look();
    EXPECT_EQ(LoadedMesh::bytes(), 2 * one);
    EXPECT_EQ(at(115, 60), "red");
}

TEST_F(PictureTest, TheFirstOneAfterAJourneyFindsAllOnTheChip) {
    put(square({1, .1f, .1f}), {0, 0, 3}, true);
    put(square({.1f, .1f, 1}), {200, 0, 3}, true);
    // Moves the camera and counts frames until the picture has gathered what is near. One means
    // that there was nothing to gather; 200 means that the wait was given up.
    auto arrive = [&](Vec3 place) {
        camera->object()->setPosition(place);
        int frames = 1;
        for (World::frame(.03f); picture->gathers() && frames < 200; frames++) {
            // The merging runs on other threads and needs real time, which frames without a pause
            // would not give it.
            std::this_thread::sleep_for(std::chrono::milliseconds(5));           // other cores merge meanwhile
            World::frame(.03f);
        }
        return frames;
    };
    EXPECT_LT(arrive({0, 0, 0}), 200);
    look();
    EXPECT_EQ(at(80, 60), "red");
    EXPECT_LT(arrive({200, 0, 0}), 200);
    // Taken before the first drawing at the new place: if look still had to load something, the
    // number afterwards would be larger.
    size_t there = LoadedMesh::bytes();
    look();
    EXPECT_EQ(at(80, 60), "blue");
    EXPECT_EQ(LoadedMesh::bytes(), there);
    EXPECT_EQ(arrive({201, 0, 0}), 1) << "a step is no journey";
}

// What one leaves behind on a drive does so within seconds.
TEST_F(PictureTest, StreetsLeftBehindLeaveTheChip) {
    put(square({.1f, .1f, 1}), {0, 0, 3}, true);
    auto   seen = [&] { return at(80, 60) == "blue"; };
    look();
    size_t here = LoadedMesh::bytes();
    EXPECT_TRUE(seen());
    camera->object()->setPosition({0, 0, 400});
    // Here 2.6 seconds are enough, against twenty for the hidden guest, and the picture is drawn
    // in each frame as on a real drive.
    for (int i = 0; i < 130; i++) {
        World::frame(.02f);
        picture->draw();
    }
    EXPECT_LT(LoadedMesh::bytes(), here);
    camera->object()->setPosition({});
    look();
    EXPECT_EQ(LoadedMesh::bytes(), here);
    EXPECT_TRUE(seen());
}

TEST_F(PictureTest, BodiesFollowTheirBonesAndShapes) {
    auto mesh = square({1, .1f, .1f});
    // Four default entries, one to a corner, bind the whole square to the first bone.
    mesh->skin.resize(4);
    mesh->bones = {"Bone"};
    mesh->rest = {{{0, 0, 0}, {}}};
    // At full weight this shape moves the four corners 1 m to the right.
    mesh->shapes = {{"Aside", {0, 1, 2, 3}, {{1, 0, 0}, {1, 0, 0}, {1, 0, 0}, {1, 0, 0}}, {}}};
    auto body = makeObject("Body"), bone = makeObject("Bone", body);
    body->setPosition({0, 0, 3});
    auto shape = body->add<SkinnedShape>();
    shape->mesh = mesh;
    look();
    EXPECT_EQ(at(80, 60), "red");

    // Bone and shape move the square by 1 m up and 1 m to the right together, so it leaves the
    // middle for (115, 95). If either were ignored, that dot would stay dark.
    bone->setLocalPosition({0, 1, 0});
    shape->setWeight(0, 100);
    look();
    EXPECT_EQ(at(80, 60), "dark");
    EXPECT_EQ(at(115, 95), "red");

    body->setPosition({0, 0, 60});                       // no other mesh stands in for it from afar
    // Twenty times the size at twenty times the distance covers the same dots, so the same
    // coordinates hold.
    body->setLocalScale(Ones * 20);
    look();
    EXPECT_EQ(at(115, 95), "red");
}

TEST_F(PictureTest, WindMovesHemsAsideOutdoorsWhileOneStands) {
    auto mesh = square({1, .1f, .1f});
    // The hem at the lower edge may swing and the upper edge holds, which is what aside measures.
    for (Vertex& corner : mesh->vertices) corner.height = corner.at.y < 0 ? 1 : 0;       // it hangs from its upper edge
    mesh->skin.resize(4);
    mesh->bones = {"Bone"};
    mesh->rest = {{{0, 0, 0}, {}}};
    mesh->shapes = {{"SkirtSit", {0}, {{0, 0, .001f}}, {}}};
    auto body = makeObject("Body");
    makeObject("Bone", body);
    body->setPosition({0, 0, 1.2f});
    auto skirt = body->add<SkinnedShape>();
    skirt->mesh = mesh;
    // Compares the right edge of the red in row 20, near the hem, with that in row 100, near the
    // waist. At 1.2 m a metre is 87 dots, so 9 dots are about 10 cm.
    auto aside = [&] {                                   // how far the hem is right of where it hangs from
        look();
        auto end = [&](int y) {
            int x = 159;
            while (x > 0 && at(x, y) != "red") x--;
            return x;
        };
        return end(20) - end(100);
    };
    EXPECT_EQ(aside(), 0);
    TownWear::now().wind = {1, 0, 0};
    EXPECT_GT(aside(), 2);
    EXPECT_LT(aside(), 9) << "a hand's breadth at most";
    skirt->setWeight(0, 100);
    EXPECT_EQ(aside(), 0) << "round the thighs of who sits";
    skirt->setWeight(0, 0);
    auto roof = makeObject("Roof");
    roof->setPosition({0, 4, 0});
    roof->add<BoxCollider>()->setSize({9, .2f, 9});
    // The roof does not still the hem at once, hence forty frames before the check.
    for (int i = 0; i < 40; i++) look();
    EXPECT_EQ(aside(), 0) << "indoors";
    TownWear::now() = {};
}

/// As flat as a square, on one bone.
static std::shared_ptr<Mesh> figure(Colour colour) {
    auto mesh = square(colour);
    mesh->skin.resize(4);
    mesh->bones = {"Bone"};
    mesh->rest = {{{0, 0, 0}, {}}};
    return mesh;
}

static Ref<Object> person(const std::shared_ptr<Mesh>& mesh, Vec3 at) {
    auto body = makeObject("Passer-by");
    makeObject("Bone", body);
    body->setPosition(at);
    body->add<SkinnedShape>()->mesh = mesh;
    return body;
}

TEST_F(PictureTest, WhomTheCameraShowsIsDrawnFinelyHoweverManyAreNearer) {
    auto fine = figure({1, .1f, .1f}), rough = figure({.1f, .1f, 1});
    // The one in the middle is the farthest, with six others at about 3 m. Fine meshes are red and
    // both coarser ones blue, so the colour of the middle dot tells which mesh was chosen.
    for (Vec3 at : {Vec3{0, 0, 5}, {1.5f, 0, 3}, {-1.5f, 0, 3}, {1.6f, 0, 3.1f}, {-1.6f, 0, 3.1f}, {1.7f, 0, 3.2f}, {-1.7f, 0, 3.2f}})
        person(fine, at)->get<SkinnedShape>()->farMeshes = {rough, rough};
    look();
    EXPECT_EQ(at(80, 60), "blue");
    // Now the camera's subject is the farthest one, who must get the fine mesh although the six
    // are still nearer.
    camera->subject = {{0, 0, 5}, .8f, false};
    look();
    EXPECT_EQ(at(80, 60), "red");
}

TEST_F(PictureTest, WhoComesRightBeforeTheLensIsHardlySeen) {
    auto body = person(figure({1, .1f, .1f}), {.5f, 0, .5f});            // beside the way to whom the camera shows
    // Counts the red dots of the whole picture, so that a body that is thinned out shows as a
    // smaller number even where its outline stays.
    auto red = [&] {
        look();
        int seen = 0;
        for (int x = 0; x < 160; x++)
            for (int y = 0; y < 120; y++) seen += at(x, y) == "red";
        return seen;
    };
    int whole = red();
    camera->subject = {{0, 0, 3}, .8f, false};
    EXPECT_LT(red(), whole / 3);
    body->setPosition({.9f, 0, 1.6f});
    int farther = red();
    // Without a subject nobody is thinned out; the same count as before proves that a body at 1.6
    // m was left whole.
    camera->subject.reset();
    EXPECT_EQ(red(), farther) << "a step farther away they are seen";

    body->setPosition({0, -1.5f, .75f});                 // as small as a cat
    camera->object()->lookAt({0, -1.2f, .75f});
    int met = red();
    EXPECT_GT(met, 0);
    camera->subject = {{0, -1, .75f}, .5f, false};
    // Several looks in a row, since a body that faded slowly would still pass the first one.
    for (int i = 0; i < 5; i++) EXPECT_EQ(red(), met) << "whom one talks to";
}

/// As flat as a square, on one bone.
static Ref<SkinnedShape> dressed(Colour colour, Vec3 at) {
    auto mesh = square(colour);
    mesh->skin.resize(4);
    mesh->bones = {"Bone"};
    mesh->rest = {{{0, 0, 0}, {}}};
    auto body = makeObject("Body");
    makeObject("Bone", body);
    body->setPosition(at);
    body->add<SkinnedShape>()->mesh = mesh;
    return body->get<SkinnedShape>();
}

TEST_F(PictureTest, OnAPhotographEverybodyStandsInTheirOwnClothes) {
    dressed({1, .1f, .1f}, {-.6f, 0, 2});
    auto other = dressed({.1f, .1f, 1}, {.6f, 0, 2});
    // Gives this body a mesh of its own for the shadow, so that shadow and picture use different
    // meshes for one and the same person.
    other->farMeshes[0] = std::make_shared<Mesh>(*other->mesh);          // throws the shadow
    look();
    // A second drawing within the same frame must still give each body its own mesh and place.
    lookAgain();
    EXPECT_EQ(at(45, 60), "red");
    EXPECT_EQ(at(115, 60), "blue");
}

TEST_F(PictureTest, WhoIsInTheWayGoesAlsoWhileTheGameWaitsForAnAnswer) {
    auto body = dressed({1, .1f, .1f}, {0, 0, 4})->object();
    camera->subject = {{0, 0, 3}, .8f, false};
    look();
    EXPECT_EQ(at(80, 60), "red");
    // With the scale at 0 the game's time stands still, so making way must not depend on it: the
    // body has to be gone within one look.
    Time::setScale(0);
    body->setPosition({0, 0, 1});
    look();
    EXPECT_EQ(at(80, 60), "dark");
    // The scale is shared by the program; left at 0 it would stop the clocks of later tests.
    Time::setScale(1);
}

TEST_F(PictureTest, WhatLiesOnADeskThatMakesWayGoesWithIt) {
    put(square({.1f, .1f, 1}), {0, 0, 1.5f}, false);
    // At 1.5 m the desk's upper edge is at 0.5, and the book, 10 cm high around 0.55, rests just
    // on it. Its middle falls on the dot (107, 98), outside the desk's own square.
    auto book = put(square({1, .1f, .1f}), {.4f, .55f, 1.5f}, false);
    book->setLocalScale(Ones * .1f);
    camera->subject = {{0, 0, 3}, .8f, false};
    for (int i = 0; i < 10; i++) look();
    EXPECT_EQ(at(80, 60), "dark");
    EXPECT_EQ(at(107, 98), "dark");
    // Without a subject nothing is in the way, so desk and book must both come back.
    camera->subject.reset();
    look();
    EXPECT_EQ(at(80, 60), "blue");
    EXPECT_EQ(at(107, 98), "red");
}

TEST_F(PictureTest, WhoeverSitsOnABenchThatMakesWayGoesWithIt) {
    auto guest = dressed({1, .1f, .1f}, {.45f, -.5f, 1.55f})->object();
    guest->setLocalScale(Ones * .2f);
    camera->subject = {{0, 0, 3}, .8f, false};
    for (int i = 0; i < 10; i++) look();
    // The guest alone does not cover the subject and stays. This rules out that they vanish later
    // for a reason of their own and not because of the bench.
    ASSERT_EQ(at(111, 26), "red") << "nobody is hidden by who sits there";
    put(square({.1f, .1f, 1}), {0, 0, 1.5f}, false);
    for (int i = 0; i < 20; i++) look();
    EXPECT_EQ(at(111, 26), "dark");
}

TEST_F(PictureTest, AWallThatTheCameraLooksThroughIsLeftOutAsFarAsWhomItShows) {
    // Both walls fill the picture: half of 4 m at 1 m is 208 dots, half of 12 m at 4 m is 156. The
    // near red one therefore hides the blue one everywhere.
    for (auto [colour, z, size] : {std::tuple{Colour{1, .1f, .1f}, 1.f, 4.f}, {Colour{.1f, .1f, 1}, 4.f, 12.f}}) put(square(colour), {0, 0, z}, false)->setLocalScale({size, size, 1});
    look();
    ASSERT_EQ(at(20, 20), "red");
    camera->subject = {{0, 0, 3}, .8f, true, {0, 0, 1}, Forward};
    look();
    for (int x : {20, 80, 140}) EXPECT_EQ(at(x, 20), "blue") << x;
    // Without a direction inwards the camera no longer counts as looking through the wall, and the
    // wall stays in the corner of the picture.
    camera->subject->inwards = {};
    look();
    EXPECT_EQ(at(20, 20), "red") << "beside them a wall stays";
}

/// A picture of two halves.
static TextureRef redAndBlue() {
    auto picture = std::make_shared<Texture>();
    picture->width = 2;
    picture->height = 1;
    // One row of two dots with four bytes each: red on the left, blue on the right, both opaque.
    picture->pixels = {255, 20, 20, 255, 20, 20, 255, 255};
    return picture;
}

static MaterialRef showing(const char* property, TextureRef picture) {
    auto material = std::make_shared<Material>();
    material->setPicture(property, picture);
    return material;
}

TEST_F(PictureTest, HousesHideWhatIsBehindThemFromNearAndFromAfar) {
    std::vector<Ref<Object>> house;
    for (auto& block : buildPlan("LakeCabin").blocks) {
        house.push_back(put(block.near, block.at, true));
        house.back()->get<Shape>()->farMesh = block.far;
    }
    // Being drawn after the solid things, the pane shows through wherever the house has left no
    // depth behind. A blue dot thus means that nothing of the house stands there.
    auto glass = square({.1f, .1f, 1});                  // whatever is seen through is drawn last
    glass->pieces[0].surface = Surface::Clear;
    auto behind = put(glass, {0, 3, 30}, false);
    behind->setLocalScale({200, 100, 1});
    for (float away : {15.f, 250.f}) {
        camera->object()->setPosition({3, 2, -away});
        // The narrow angle brings the distant house close: 5 degrees at 250 m give about 5.5 dots
        // to the metre, 60 degrees at 15 m about 7. The gable so stays near the same dot.
        camera->fieldOfView = away < 100 ? 60 : 5;
        for (bool stands : {true, false}) {
            for (auto& part : house) part->setActive(stands);
            // Gives the change from standing to hidden parts 1.4 seconds before the picture is
            // judged.
            for (int frame = 0; frame < 70; frame++) World::frame(.02f);
            look();
            look();
            EXPECT_EQ(at(80, 72) == "blue", !stands) << away;     // its gable
        }
    }
}

/// Poles thinner than a point of the picture would be left out, and what they hold up would hover.
TEST_F(PictureTest, NothingHoversFromAfar) {
    for (const char* path : {"Town/ParasolRed", "Town/RefereeChair", "Town/GuardChair", "Obj/OutsideLight"}) {
        const Thing& thing = *Things::find(path);
        Vec3  size = thing.bounds.size();
        float longest = std::max({size.x, size.y, size.z});
        // At 14 times its longest side a thing spans about seven dots, whatever its size, and that
        // is when thin poles are in danger of falling between the dots.
        auto stands = put(thing.far, {0, -thing.bounds.middle().y, longest * 14}, false);
        look();
        // Filled from the bottom row upwards: a dot not yet reached begins a new piece, and the
        // flood below marks whatever hangs together with it, diagonals included.
        std::vector<int> reach(160 * 120, -1);           // the lowest row that one comes to from here
        auto seen = [&](int x, int y) { return x >= 0 && x < 160 && y >= 0 && y < 120 && at(x, y) != "dark"; };
        int  foot = 120, hovers = 0;
        for (int y = 0; y < 120; y++)
            for (int x = 0; x < 160; x++) {
                if (!seen(x, y) || reach[static_cast<size_t>(y * 160 + x)] >= 0) continue;
                foot = std::min(foot, y);
                // A piece that begins more than one row above the lowest dot touches nothing that
                // stands on the ground. One row is allowed, since a second leg may end slightly
                // higher in the picture.
                hovers += y > foot + 1;
                std::vector<std::pair<int, int>> open{{x, y}};
                while (!open.empty()) {
                    auto [a, b] = open.back();
                    open.pop_back();
                    // The call to seen comes first because it also checks the bounds; the index
                    // into reach is valid only after it.
                    if (!seen(a, b) || reach[static_cast<size_t>(b * 160 + a)] >= 0) continue;
                    reach[static_cast<size_t>(b * 160 + a)] = y;
                    for (int i = -1; i <= 1; i++)
                        for (int k = -1; k <= 1; k++) open.push_back({a + i, b + k});
                }
            }
        // Starting from 120, this also fails when nothing was drawn at all.
        EXPECT_LT(foot, 60) << path;
        EXPECT_EQ(hovers, 0) << path;
        stands->destroy();
    }
}

/// A sign of cut-out letters, a fence or a leaf is flat, and is seen from both sides.
TEST_F(PictureTest, FlatThingsHaveTwoFrontsAndTheirHolesAreClear) {
    auto card = square({1, .1f, .1f});
    card->pieces[0].surface = Surface::Leaves;
    auto leaf = put(card, {-1, 0, 3}, false);
    auto halfClear = std::make_shared<Texture>();
    halfClear->width = 2;
    halfClear->height = 1;
    // The right half is red as well but has no opacity, so a red dot there would mean that the
    // hole is ignored.
    halfClear->pixels = {255, 20, 20, 255, 255, 20, 20, 0};
    auto sign = std::make_shared<Mesh>(*card);
    for (Vertex& corner : sign->vertices) corner.u = corner.at.x + .5f;
    put(sign, {1, 0, 3}, false)->get<Shape>()->shared = {showing("_MainTex", halfClear)};
    // Stands behind the sign's right half. The dot 126 is 1.33 m to the right at the sign's
    // distance, within the hole, and dot 105 is 0.72 m, within the opaque half.
    put(square({.1f, .1f, 1}), {1.4f, 0, 4}, false)->setLocalScale({2, 2, 1});
    for (float turned : {0.f, 180.f}) {
        leaf->setAngles({0, turned, 0});
        look();
        EXPECT_EQ(at(45, 60), "red") << turned;
        EXPECT_EQ(at(105, 60), "red");
        EXPECT_EQ(at(126, 60), "blue");
    }
}

TEST_F(PictureTest, AFilterThatOnlyColoursKeepsFineStripes) {
    auto stripes = std::make_shared<Mesh>();
    for (uint32_t x = 0; x < 160; x += 2) {              // each as wide as a dot of the picture
        for (Vec2 corner : {Vec2{0, -60}, {0, 60}, {1, 60}, {1, -60}}) {
            // Turns dots into metres at a distance of 3 m, with dot 80 in the middle, so that
            // stripes one dot wide alternate with gaps one dot wide.
            Vec2 spot = (Vec2{static_cast<float>(x) - 80, 0} + corner) * (3 / 103.9f);
            stripes->vertices.push_back({{spot.x, spot.y, 0}, -Forward, packed({.8f, .8f, .8f}), 0, 0, 0, 9});
        }
        // Four corners to a stripe and x in steps of 2, so the stripe's first corner is number x *
        // 2: at x = 6 that is 12, the fourth stripe.
        for (uint32_t k : {0, 1, 2, 0, 2, 3}) stripes->indices.push_back(x * 2 + k);
    }
    stripes->pieces = {{Surface::Solid, 0, static_cast<uint32_t>(stripes->indices.size())}};
    stripes->measure();
    put(stripes, {0, 0, 3}, false);
    look();
    auto plain = pixels;
    // Two neighbouring dots must differ strongly before the filter is tried; with stripes already
    // blurred the comparison would prove nothing.
    EXPECT_GT(std::abs(plain[(60 * 160 + 80) * 3] - plain[(60 * 160 + 81) * 3]), 100);
    camera->filters = {{"CameraFilter13", {}}};          // dark turns light, and light dark
    look();
    size_t off = 0;
    // An inverted dot and the plain one add up to 255. A difference of 2 is left for rounding; a
    // filter that smoothed the picture would miss by far more.
    for (size_t i = 0; i < pixels.size(); i++) off += std::abs(255 - pixels[i] - plain[i]) > 2;
    EXPECT_EQ(off, 0u);
}

/// In sunshine and below clouds.
TEST_F(PictureTest, ThingsAreLitFromAbove) {
    for (const char* sky : {"", "Sky/Sky_Overcast"}) {
        Surroundings::now().sky = sky;
        int light[2]{};
        for (bool up : {false, true}) {
            auto mesh = square({.5f, .5f, .5f});
            // Only the normals change and the square stays where it is, so the difference in
            // brightness comes from the light alone.
            for (Vertex& corner : mesh->vertices) corner.normal = up ? Up : -Up;
            auto thing = put(mesh, {0, 0, 3}, false);
            look();
            light[up] = pixels[(60 * 160 + 80) * 3];
            thing->destroyNow();
        }
        EXPECT_GT(light[true], light[false] + 15) << sky;
    }
    Surroundings::now() = {};
}

TEST_F(PictureTest, FogHidesWhatIsFarAndNotWhatIsNear) {
    Surroundings::now().fogColour = {.9f, .9f, .9f};
    Surroundings::now().fogFrom = 10;
    Surroundings::now().fogTo = 200;
    Surroundings::now().fogMost = 1;
    Surroundings::now().fog = true;
    camera->showsSky = true;
    auto wall = put(square({1, .1f, .1f}), {}, false);
    for (float away : {3.f, 300.f}) {
        wall->setPosition({0, 0, away});
        // Grows with the distance and so covers the same dots at 3 m and at 300 m. The first is
        // nearer than the fog's beginning at 10, the second beyond its end at 200.
        wall->setLocalScale(Ones * away);
        look();
        EXPECT_EQ(at(80, 60) == "red", away < 10) << away;
    }
    Surroundings::now() = {.fog = false};
}

TEST_F(PictureTest, MeadowsBlossomsAndLeavesTakeTheColourOfTheirSeason) {
    auto& season = TownWear::now();
    // Pairs a layer with the season's colour that it should take; the other two colours stay as
    // they were, so a layer that took the wrong one would not turn red.
    for (auto [layer, paint] : {std::pair{Layer::Grass, &season.meadows}, {Layer::Bloom, &season.blossoms}, {Layer::Leaf, &season.leaves}}) {
        auto mesh = std::make_shared<Mesh>(*square({.6f, .6f, .6f}));
        for (Vertex& corner : mesh->vertices) corner.layer = static_cast<float>(layer);
        auto growing = put(mesh, {0, 0, 3}, false);
        look();
        // Before the season is painted the square must not be red, or the check after it could not
        // fail.
        EXPECT_NE(at(80, 60), "red");
        *paint = {1, .1f, .1f, 1};
        look();
        EXPECT_EQ(at(80, 60), "red") << static_cast<int>(layer);
        season = {};
        growing->destroyNow();
    }
}

TEST_F(PictureTest, ABodyIsOneWithItsPartsFromAfar) {
    auto car = put(square({1, 0, 0}), {0, 0, 10}, false);
    car->add<Body>()->setKinematic(true);
    auto wheel = put(square({0, 0, 1}), {1, 0, 10}, false);
    wheel->setParent(car);
    // The text of the cost begins with a number, at which the conversion stops reading; fewer
    // means that parts were drawn together.
    auto batches = [&] { return std::stoi(picture->cost()); };

    look();
    int near = batches();
    car->setPosition({0, 0, 30});
    // At 30 m and 10 degrees a metre is about 23 dots, so the wheel, 1 m to the right, is at 103.
    // Nearby it would be elsewhere in the picture, but the number of batches can still be
    // compared.
    camera->fieldOfView = 10;
    look();
    EXPECT_LT(batches(), near);
    EXPECT_EQ(at(80, 60), "red");
    EXPECT_EQ(at(103, 60), "blue");

    // Joined into one with the car, the wheel must still vanish when it is switched off.
    wheel->setActive(false);
    look();
    EXPECT_EQ(at(103, 60), "dark");
}

TEST_F(PictureTest, CeilingsHideWhoIsUpstairsButOnTheStairs) {
    // The ceilings are colliders without a shape and cannot be seen themselves, so a dark dot
    // means that the person behind them was left out on purpose.
    for (float high : {3.f, 7.f}) {
        auto ceiling = makeObject("Ceiling");
        ceiling->setPosition({0, high, 0});
        ceiling->add<BoxCollider>()->setSize({80, .2f, 80});
    }
    auto upstairs = put(square({1, 0, 0}), {}, false);
    // With the camera under the ceiling at 3 m, a person at 4 m and 20 m away is upstairs and
    // hidden; 8 m away they may be on the stairs and are shown; at 2.5 m they are on the same
    // floor.
    struct { float high, away; const char* seen; } cases[] = {{4, 20, "dark"}, {4, 8, "red"}, {2.5f, 20, "red"}};
    for (auto& [high, away, seen] : cases) {
        upstairs->setPosition({0, high, away});
        camera->object()->lookAt(upstairs->position());
        for (int frame = 0; frame < 20; frame++) look();     // floors are not looked for in every frame
        EXPECT_EQ(at(80, 60), seen) << away;
    }
}

TEST_F(PictureTest, WhatHidesWhomTheCameraShowsGoesAsAWholeButNotWhatTheyWear) {
    put(square({.1f, .1f, 1}), {0, 0, 6}, false)->setLocalScale({20, 20, 1});
    auto wearer = makeObject("Wearer");
    wearer->setPosition({0, -.8f, 3});
    wearer->add<Animator>();
    struct { const char* what; bool fixed, worn, stays, talks; } cases[] = {
        {"a parasol", true, false, false, false}, {"a balloon", false, false, false, false}, {"a hat", false, true, true, false}, {"an umbrella before their face", false, true, false, true}};
    for (auto& [what, fixed, worn, stays, talks] : cases) {
        auto thing = put(square({1, .1f, .1f}), {0, 0, 1.6f}, fixed);
        // 1.6 m wide at 1.6 m, the square spans about the dots 28 to 132. The three columns 35, 80
        // and 120 then tell whether it goes as a whole or only gets a hole in the middle.
        thing->setLocalScale({1.6f, 1.6f, 1});
        // A thing counts as worn by hanging below somebody with an Animator.
        if (worn) thing->setParent(wearer);
        camera->subject.reset();
        // Long enough for whatever the case before it made transparent to be back in full.
        for (int frame = 0; frame < 20; frame++) look();
        for (int x : {35, 80, 120}) ASSERT_EQ(at(x, 60), "red") << what;
        camera->subject = {{0, 0, 3}, .8f, true, {}, {}, talks};
        look();
        for (int x : {35, 80, 120}) EXPECT_EQ(at(x, 60), stays ? "red" : "blue") << what << ' ' << x;
        thing->destroyNow();
    }
}

TEST_F(PictureTest, ACarInTheWayGoesWithAllItsParts) {
    put(square({.1f, .1f, 1}), {0, 0, 6}, false)->setLocalScale({20, 20, 1});
    auto car = makeObject("Car");
    car->setPosition({0, 0, 1.6f});
    car->add<Body>()->setKinematic(true);
    put(square({1, .1f, .1f}), {0, 0, 1.6f}, false)->setParent(car);
    // Beside the line to the subject: 1 m at 1.6 m is 65 dots, so its middle is at 145. Alone it
    // would hide nobody.
    auto wheel = put(square({1, .1f, .1f}), {1, 0, 1.6f}, false);
    wheel->setLocalScale({.4f, .4f, 1});
    wheel->setParent(car);
    auto behind = put(square({1, .1f, .1f}), {-1.6f, 0, 4}, false);       // farther off than whom the camera shows
    behind->setLocalScale({.6f, .6f, 1});
    behind->setParent(car);
    look();
    // The three parts must be visible first. The dots are 80 for the body, 145 for the wheel and
    // 38 for the part that is farther off than the subject.
    ASSERT_EQ(at(80, 60), "red");
    ASSERT_EQ(at(145, 60), "red");
    ASSERT_EQ(at(38, 60), "red");
    camera->subject = {{0, 0, 3}, .8f, false};
    for (int frame = 0; frame < 20; frame++) look();
    // Only the body is in the way, but the other parts are children of the same Body and must go
    // with it, or a wheel would hang in the air.
    EXPECT_EQ(at(80, 60), "blue");
    EXPECT_EQ(at(145, 60), "blue");
    EXPECT_EQ(at(38, 60), "blue");
}

TEST_F(PictureTest, ACrownMakesWayForTheCarThatOneDrives) {
    auto car = put(square({0, 0, 1}), {0, 1, 0}, false);
    car->setLocalScale({3, 4, 1});
    auto view = camera->object()->add<VehicleCameraController>();
    // The view puts the camera 6 m behind the car and 2 m up, so the tree at z -5 stands close
    // before the lens, between camera and car.
    view->smoothFollow.distance = 6;
    view->smoothFollow.height = 2;
    view->target = car;
    look();
    ASSERT_EQ(at(80, 60), "blue");
    auto tree = copy(Resources::object("Obj/Obj_TreeA"));
    tree->setPosition({.6f, -.9f, -5});               // its branches hang low
    for (int frame = 0; frame < 3; frame++) look();
    auto seesCar = [&](int x) { return at(x, 60) == "blue"; };
    const std::array middle{70, 75, 80, 85, 90};      // there are gaps between leaves
    EXPECT_TRUE(std::ranges::all_of(middle, seesCar));
    // With the controller off and the subject gone the crown may cover the car again. That shows
    // that the tree really was in the way.
    view->setEnabled(false);
    camera->subject.reset();
    look();
    EXPECT_FALSE(std::ranges::all_of(middle, seesCar));
}

TEST_F(PictureTest, PicturesAreAsFineAsTheLimitAllows) {
    auto mesh = std::make_shared<Mesh>(*square({1, 1, 1}));
    for (Vertex& corner : mesh->vertices) corner.u = corner.at.x + .5f;
    auto wall = put(mesh, {0, 0, 1.5f}, false);
    wall->get<Shape>()->shared = {showing("_MainTex", redAndBlue())};
    look();
    EXPECT_EQ(at(60, 60), "red");
    EXPECT_EQ(at(100, 60), "blue");
    Screen::setTextureLimit(1);
    // One dot is left of the two-coloured picture, the mixture of both halves: about (137, 20,
    // 137), in which red and blue are equal and at says "grey".
    look();
    EXPECT_EQ(at(60, 60), "grey");
}

TEST_F(PictureTest, APanelShowsWhatACameraSees) {
    // These stand 200 m to the side, where the main camera does not look, so what appears of them
    // comes through the panel.
    put(square({1, .1f, .1f}), {199, 1, 3}, false);
    put(square({.1f, .1f, 1}), {201, -1, 3}, false);
    auto away = makeObject("Away");
    away->setPosition({200, 0, 0});
    auto panel = makeObject("Panel", makeObject("Screen")->add<Canvas>()->object());
    auto place = panel->add<Place>();
    // The panel takes the right half of the screen, from the middle to the right edge; the left
    // half must stay dark.
    place->toEdges = true;
    place->low = {.5f, 0};
    place->high = {1, 1};
    place->size = {};
    panel->add<CameraImage>()->camera = away->add<Camera>();
    away->get<Camera>()->showsSky = false;
    away->get<Camera>()->aspect = 1;
    look();
    look();                                              // its size is known from the second frame on
    EXPECT_EQ(at(40, 60), "dark");
    EXPECT_EQ(at(107, 95), "red");
    EXPECT_EQ(at(133, 25), "blue");
    EXPECT_EQ(at(107, 25), "dark");
}

/// A new scene runs for some frames before it is drawn.
TEST_F(PictureTest, PhotosOfClothesAreKeptOnceTheyAreDrawn) {
    const WearPhotos::Wish blazer{EditType::Cloth, 1, 0};
    auto photos = makeObject("Photos")->add<WearPhotos>();
    photos->take({blazer});
    // The sewing happens elsewhere in real time, so the loop sleeps a little in each round instead
    // of counting frames.
    while (photos->waiting() > 0) {
        World::frame(1 / 30.f);
        usleep(1000);                                    // others sew, however long they take
    }
    // Frames pass without a drawing, and the photo must not count as taken yet; otherwise an empty
    // picture would be kept.
    for (int i = 0; i < 3; i++) World::frame(1 / 30.f);
    EXPECT_EQ(WearPhotos::taken(blazer), nullptr);
    picture->draw();
    World::frame(1 / 30.f);
    EXPECT_NE(WearPhotos::taken(blazer), nullptr);
}

TEST_F(PictureTest, AMirrorShowsWhatIsBeforeItAndNothingBehind) {
    // Stands behind the camera and faces the mirror at z 2. Its image is as far behind the glass
    // as it is before it, at z 5, where 1 m is 21 dots: hence dot 101.
    put(square({1, .1f, .1f}), {1, 0, -1}, false)->setAngles({0, 180, 0});
    // At z 5 this is really behind the glass. A mirror that did not cut off what lies beyond its
    // plane would show it at dot 59.
    put(square({.1f, .1f, 1}), {-1, 0, 5}, false);
    auto glass = put(square({.5f, .5f, .5f}), {0, 0, 2}, false);
    glass->setLocalScale({4, 4, 1});
    auto hidden = makeObject("Hidden");
    auto behind = hidden->add<Camera>();
    behind->target = std::make_shared<Texture>();
    behind->target->width = behind->target->height = 64;
    behind->aspect = 4 / 3.f;
    behind->mirror = {{0, 0, 2}, -Forward};
    // Every layer but the fourth, on which the glass itself lies, so that the mirror's camera does
    // not see the glass.
    behind->layers = ~(1u << 4);
    behind->showsSky = false;
    glass->setLayer(4);
    glass->get<Shape>()->shared = {showing("_ReflectionTex", behind->target)};
    look();
    EXPECT_EQ(at(101, 60), "red");
    EXPECT_NE(at(59, 60), "red");
    EXPECT_NE(at(59, 60), "blue");
}

TEST_F(PictureTest, ASpotLightHasACone) {
    auto& now = Surroundings::now();
    // Without sun and sky the lamp is the only source, and a square it does not reach stays dark.
    now.sunColour = now.skyTint = {0, 0, 0};
    now.lamps = 1;
    auto wall = std::make_shared<Mesh>(*square({1, .1f, .1f}));
    for (Vertex& corner : wall->vertices) corner.height = 1;             // lamps light what is near the ground
    for (float side : {-1.f, 1.f}) put(wall, {side, 0, 3}, false);
    auto lamp = makeObject("Lamp");
    lamp->setPosition({0, .8f, 1.5f});
    lamp->lookAt({1, 0, 3});
    auto light = lamp->add<Light>();
    light->intensity = 3;
    look();
    EXPECT_EQ(at(115, 60), "red");
    EXPECT_EQ(at(45, 60), "red");
    light->kind = Light::Spot;
    // The lamp points at the right square; the left one is about 61 degrees off that line and so
    // outside the cone, while a lamp that shines all round reaches both.
    light->angle = 50;
    look();
    EXPECT_EQ(at(115, 60), "red");
    EXPECT_NE(at(45, 60), "red");
}

// The left square shows the town's own signs, packed while the game was built, the right one the same as it is painted.
TEST_F(PictureTest, PackedPicturesLookAsTheyArePainted) {
    // One layer has four bytes to a dot, and the layers lie one after another, so layer n begins
    // at n times this size.
    constexpr size_t bytes = size_t{4} * TownPictures::LayerSize * TownPictures::LayerSize;
    Pixels           layers = TownPictures::layers();
    for (Layer layer : {Layer::Signs, Layer::Notices}) {
        auto texture = std::make_shared<Texture>(Texture{"painted", TownPictures::LayerSize, TownPictures::LayerSize, {}});
        auto from = layers.bytes.begin() + static_cast<long>(bytes * static_cast<size_t>(layer));
        texture->pixels.assign(from, from + bytes);
        auto painted = std::make_shared<Material>();
        painted->setPicture("_MainTex", texture);
        std::vector<Ref<Object>> squares;
        for (float x : {-.5f, .5f}) {
            auto mesh = square({1, 1, 1});
            for (Vertex& corner : mesh->vertices) {
                corner.u = corner.at.x + .5f;
                // Rows begin at the top, so the upper edge takes v 0; the other way round the
                // painted square would stand on its head.
                corner.v = .5f - corner.at.y;
                // The right square wears its own picture, so its layer is left at 0 and only the
                // left one draws from the packed layers.
                corner.layer = x < 0 ? static_cast<float>(layer) : 0;
            }
            squares.push_back(put(mesh, {x, 0, 1}, false));
            if (x > 0) squares.back()->get<Shape>()->shared = {painted};
        }
        look();
        // At 1 m distance a metre is 104 dots. Both squares are cut off by the picture's edge, and
        // the 56 columns from 0 on match those from 104 on.
        constexpr int metre = 104;                       // pixels
        double        off = 0;
        for (int y = 10; y < 110; y++)
            for (int i = 0; i < (160 - metre) * 3; i++) off += std::abs(pixels[static_cast<size_t>(y * 160 * 3 + i)] - pixels[static_cast<size_t>((y * 160 + metre) * 3 + i)]);
        // An average over the three colours of 100 rows: packing may shift single dots, but not
        // the look of the whole.
        EXPECT_LT(off / (100 * (160 - metre) * 3), 5) << static_cast<int>(layer);
        for (auto& one : squares) one->destroy();
    }
}

// By day, with the lamps on, and when it has dried again.
TEST_F(PictureTest, GroundShinesWhileItIsWet) {
    put(square({.2f, .2f, .2f}), {0, -.5f, 2}, true)->setAngles({90, 0, 0});
    auto light = [&] {
        look();
        // The blue part of a dot at row 34: ground 0.5 m below the eye and 2 m away is 26 dots
        // below the middle.
        return int{pixels[static_cast<size_t>((119 - 34) * 160 + 80) * 3 + 2]};
    };
    for (Colour sun : {Surroundings::now().sunColour, Colour{.1f, .1f, .1f}}) {
        Surroundings::now().sunColour = sun;
        TownWear::now().wet = 0;
        int dry = light();
        TownWear::now().wet = 1;
        // Wet ground may turn darker or brighter, depending on what it mirrors, so only the size
        // of the change counts.
        EXPECT_GT(std::abs(light() - dry), 5);
        TownWear::now().wet = 0;
        // Drying must bring back exactly the same value, with nothing left over from the wet
        // state.
        EXPECT_EQ(light(), dry);
    }
}

TEST_F(PictureTest, FirefliesGlowOverGrassOnDryNights) {
    for (auto [x, layer] : {std::pair{-30.f, Layer::Grass}, {30.f, Layer::Plain}}) {
        auto mesh = square({.2f, .4f, .2f});
        for (Vertex& corner : mesh->vertices) corner.layer = static_cast<float>(layer), corner.height = 0;
        auto ground = put(mesh, {x, 0, 0}, true);
        ground->setAngles({90, 0, 0});
        // The two plates meet at x 0: grass from -60 to 0 and plain ground from 0 to 60, so that
        // the picture's halves can be compared.
        ground->setLocalScale({60, 60, 1});
    }
    camera->object()->setPosition({0, 1.7f, 0});
    auto glow = [&](float hour, float wet) {             // points on the left and on the right that are greener than all ground at night
        Surroundings::now() = {.skyTint = {.1f, .1f, .15f}, .sunColour = {.1f, .1f, .1f}, .fog = false, .lamps = 1, .hour = hour};
        TownWear::now().wet = wet;
        look();
        std::array<int, 2> count{};
        // The dot's column decides the side, with the right one beginning after 90 to stay clear
        // of the border. A glow needs a green above 130 that also beats the blue by 20.
        for (size_t i = 0; i < pixels.size(); i += 3) count[i / 3 % 160 > 90] += pixels[i + 1] > 130 && pixels[i + 1] > pixels[i + 2] + 20;
        return count;
    };
    auto [grass, stone] = glow(22, 0);
    EXPECT_GT(grass, 5);
    EXPECT_EQ(stone, 0);
    EXPECT_EQ(glow(22, 1)[0], 0);
    EXPECT_EQ(glow(5, 0)[0], 0) << "they sleep";
    Surroundings::now() = {};
    TownWear::now() = {};
}

TEST_F(PictureTest, NoRainIsPinkAndFogHidesTheSky) {
    camera->showsSky = true;
    auto sky = [&] {                                     // red, green and blue above the horizon
        look();
        const uint8_t* p = &pixels[static_cast<size_t>((119 - 90) * 160 + 80) * 3];
        return Vec3{static_cast<float>(p[0]), static_cast<float>(p[1]), static_cast<float>(p[2])};
    };
    for (Colour evening : {Colour::hex("#7f3c46"), Colour::hex("#7f505a"), Colour::hex("#42283c")}) {
        Surroundings::now() = {.skyTint = evening, .sky = "Sky/Sky_Overcast"};
        Vec3 seen = sky();
        // Pink would have much more red than green; under clouds the two must stay close, even
        // with these reddish evening tints.
        EXPECT_LT(std::abs(seen.x - seen.y), 18);
    }
    Surroundings::now() = {};
    Vec3 clear = sky();
    EXPECT_GT(clear.z, clear.x + 40);
    Surroundings::now().fogColour = Colour::hex("#bf3333");
    // Fog this near must also cover the sky, which then takes the fog's red in place of its blue.
    Surroundings::now().fogTo = 60;
    Vec3 red = sky();
    EXPECT_GT(red.x, red.z + 60);
}

TEST_F(PictureTest, ARainbowIsSeenHoweverShortTheViewIs) {
    // Shorter than the usual view on purpose: a rainbow drawn like an ordinary distant thing would
    // be cut off.
    camera->farPlane = 50;
    copy(Resources::object("Sky/Full_Rainbow"));
    look();
    EXPECT_NE(at(80, 87), "dark");
    // The dots above and below the bow stay dark, so it is a band and not a glow over the whole
    // picture.
    EXPECT_EQ(at(80, 110), "dark");
    EXPECT_EQ(at(80, 65), "dark");
}

TEST_F(PictureTest, ShadowsFallAwayFromTheSun) {
    auto lying = [&](float size, float high, bool fixed) {
        auto made = put(square({.8f, .8f, .8f}), {0, high, 0}, fixed);
        made->setAngles({90, 0, 0});
        made->setLocalScale({size, size, 1});
        return made;
    };
    lying(30, 0, true);
    // Slightly off the vertical, since a look straight down would be parallel to the upward
    // direction and leave the camera's turn open.
    camera->object()->setPosition({0, 8, -.1f});
    camera->object()->lookAt({});
    auto light = [&](Vec3 ground) {
        // Finds the dot of a place on the ground, so the checks can name metres; the place must
        // lie within the picture.
        Vec3 spot = camera->toScreen(ground);
        return int{pixels[static_cast<size_t>(((119 - static_cast<int>(spot.y)) * 160 + static_cast<int>(spot.x)) * 3)]};
    };
    for (bool fixed : {true, false}) {                   // a roof, and what moves about
        auto roof = lying(1.2f, 1.5f, fixed);
        for (Vec3 way : {Right, -Right, Forward, -Forward}) {
            // The direction points to the sun. A roof 1.5 m up then throws its shadow 1 m to the
            // far side, where it covers 0.4 to 1.6 m; the place at 1.2 m is inside it, and the
            // roof itself does not cover it from above.
            Surroundings::now().sunDirection = normalised(way + Up * 1.5f);
            look();
            look();
            EXPECT_GT(light(way * 1.2f), light(way * -1.2f) + 20) << way.x << " " << way.z << (fixed ? " stands" : " moves");
        }
        roof->destroyNow();
    }
    Surroundings::now() = {};
}

TEST_F(PictureTest, TheSunStandsWhereItsLightComesFrom) {
    camera->showsSky = true;
    auto bright = [&](Vec3 way) {
        camera->object()->lookAt(camera->object()->position() + way);
        look();
        const uint8_t* p = &pixels[(60 * 160 + 80) * 3];
        return p[0] + p[1] + p[2];
    };
    for (Vec3 sun : {Vec3{.6f, .5f, .3f}, {-.6f, .4f, -.5f}}) {
        Surroundings::now().sunDirection = normalised(sun);
        int disc = bright(sun);
        // The same height with x, z or both turned round: a sun drawn on the wrong side, with a
        // sign mixed up, would be as bright in one of these.
        for (Vec3 elsewhere : {Vec3{-sun.x, sun.y, sun.z}, {sun.x, sun.y, -sun.z}, {-sun.x, sun.y, -sun.z}}) EXPECT_GT(disc, bright(elsewhere) + 20);
    }
    Surroundings::now() = {};
}

TEST_F(PictureTest, ABeamOfLightIsSeenFromAfarAndDazzlesNobodyInIt) {
    auto show = makeObject("Show");
    auto beam = show->add<Particles>();
    beam->effect = "SystemManager.SpotLightShow";
    beam->play();
    auto bright = [&](float away) {
        show->setPosition({0, -4, away});
        look();
        // The average over the whole picture, since a beam is wide and faint and no single dot
        // stands for it.
        return std::accumulate(pixels.begin(), pixels.end(), 0.0) / static_cast<double>(pixels.size());
    };
    double afar = bright(12);
    EXPECT_GT(afar, 1);
    // From within, the beam would cover the picture; it has to fade near the lens so that the
    // average stays below that from 12 m.
    EXPECT_LT(bright(.8f), afar) << "it lies over the whole picture";
}

TEST_F(PictureTest, CloudsTowerOverTheHorizon) {
    camera->showsSky = true;
    // Counts over six directions, 60 degrees apart, because a single one could meet a gap in the
    // clouds. A negative pitch looks up.
    auto white = [&](float high) {                       // all round, in a band so many degrees high
        int count = 0;
        for (float turn = 0; turn < 360; turn += 60) {
            camera->object()->setRotation(Quat::angles(-high, turn, 0));
            look();
            for (int y = 50; y < 70; y++)
                for (int x = 0; x < 160; x++) {
                    const uint8_t* p = &pixels[static_cast<size_t>((y * 160 + x) * 3)];
                    // Clear sky is much bluer than red, clouds nearly even, so a red part less
                    // than 20 below the blue counts as cloud.
                    count += p[0] > p[2] - 20;
                }
        }
        return count;
    };
    EXPECT_GT(white(12), 2 * white(44));
}

TEST_F(PictureTest, ClocksTellTheHour) {
    for (auto& block : buildPlan("_board", {0, -2.7f, .9f}, 180).blocks) put(block.near, block.at, true);   // a clock hangs over the blackboard
    auto dark = [&](int x, int y) { return pixels[static_cast<size_t>(((119 - y) * 160 + x) * 3)] < 110; };
    // At 3 the short hand points right and the long one up, at 15 the same; at 9 the short one
    // points left. At half past twelve the long hand points down, and the dot above the middle is
    // free.
    struct { float hour; bool left, right, above; } cases[] = {{3, false, true, true}, {9, true, false, true}, {15, false, true, true}, {0.5f, false, false, false}};
    for (auto& [hour, left, right, above] : cases) {
        Surroundings::now().hour = hour;
        look();
        EXPECT_EQ(dark(73, 60), left) << hour;
        EXPECT_EQ(dark(87, 60), right) << hour;
        EXPECT_EQ(dark(80, 72), above) << hour;
    }
}

TEST_F(PictureTest, AClockHangsStillBeforeItsWallWhateverTheWindDoes) {
    for (auto& block : buildPlan("_schoolentrance").blocks) put(block.near, block.at, true);
    camera->object()->setPosition({0, 12.2f, -14});
    look();
    look();
    auto before = pixels;
    // Each look moves the time on by one second, and the square of 60 by 60 dots around the clock
    // must stay as it was in the picture taken before.
    for (int second = 0; second < 6; second++) {
        look();
        int moved = 0;
        for (int y = 30; y < 90; y++)
            for (int x = 50; x < 110; x++) moved += std::abs(pixels[static_cast<size_t>((y * 160 + x) * 3)] - before[static_cast<size_t>((y * 160 + x) * 3)]) > 8;
        EXPECT_EQ(moved, 0) << second;
    }
}

TEST_F(PictureTest, TheSunComesInThroughWindowsOnly) {
    for (auto& block : buildPlan("LakeCabin").blocks)                        // its front has a window, a strip of wall and a door
        if (block.near) put(block.near, block.at, true);
    // The sun stands before the front at a slope of 3 to 4: a ray that meets the floor at z 2 has
    // passed z 0 at about 1.55 m, the height of a window.
    Surroundings::now().sunDirection = normalised(Vec3{0, .6f, -.8f});
    camera->object()->setPosition({2.6f, 2.6f, .6f});
    camera->object()->lookAt({2.6f, 0, 2.4f});
    look();
    auto light = [&](Vec3 floor) {
        Vec3 spot = camera->toScreen(floor);
        return int{pixels[static_cast<size_t>(((119 - static_cast<int>(spot.y)) * 160 + static_cast<int>(spot.x)) * 3)]};
    };
    // Both places are equally deep in the room. One lies behind the window and the other behind
    // the strip of wall, so the light can differ only by what it came through.
    EXPECT_GT(light({1.5f, .05f, 2}), light({3, .05f, 2}) + 20);
}

TEST_F(PictureTest, ARoomIsAsBrightSeenOverACounter) {
    for (auto& block : buildPlan("LakeCabin").blocks)
        if (block.near) put(block.near, block.at, true);
    // Makes colliders without a shape: they cannot be seen, and any change in brightness comes
    // from how the room's light is reckoned.
    auto solid = [](Vec3 middle, Vec3 size) {
        auto made = makeObject("Solid");
        made->setPosition(middle);
        made->setLayer("Building");
        made->add<BoxCollider>()->setSize(size);
    };
    camera->object()->setPosition({5, 1.6f, 6});
    camera->object()->lookAt({2, 1.1f, 10.8f});
    auto light = [&] {
        for (int i = 0; i < 4; i++) look();              // its maps are drawn one after another
        return int{pixels[(60 * 160 + 80) * 3]};
    };
    solid({5, -.5f, 6}, {20, 1, 20});
    int beside = light();
    // The counter is 1 m high and stands right below the eye at 1.6 m; the camera must still count
    // as standing in the room.
    solid({5, .5f, 6}, {3, 1, .8f});
    EXPECT_NEAR(light(), beside, 3);
}

TEST_F(PictureTest, RoomsShowTheEveningAndTheNight) {
    for (auto& block : buildPlan("LakeCabin").blocks)
        if (block.near) put(block.near, block.at, true);
    auto warm = [&](Vec3 what) {                         // how many parts in a hundred there is more red than blue
        camera->object()->setPosition({5, 1.6f, 6});
        camera->object()->lookAt(what);
        look();
        const uint8_t* p = &pixels[(60 * 160 + 80) * 3];
        // Positive is warm, negative is cold: (200, 100, 100) gives 24. The 1 keeps a black dot
        // from dividing by zero.
        return 100 * (p[0] - p[2]) / (p[0] + p[1] + p[2] + 1);
    };
    const Vec3 pane{4.9f, 1.5f, 10.9f}, wall{2, 2, 10.8f};
    auto& now = Surroundings::now();
    // Measured first, while the surroundings are still those of the day; the later values are
    // judged against it.
    int   noonWall = warm(wall);
    EXPECT_EQ(warm(pane), 0) << "nothing stands in it by day";
    now.sunColour = {.47f, .47f, .47f};
    now.skyTint = {.26f, .16f, .24f};
    now.lamps = .8f;
    int eveningWall = warm(wall);
    EXPECT_GT(warm(pane), 25);
    EXPECT_GT(eveningWall, noonWall + 3);
    now.sunColour = {.33f, .37f, .41f};
    now.skyTint = {.11f, .11f, .19f};
    now.lamps = 1;
    EXPECT_LT(warm(pane), -25);
    EXPECT_LT(warm(wall), eveningWall - 3);
    now = {};
}

TEST_F(PictureTest, TheEveningStandsInAPaneOnlyForWhoIsInTheRoom) {
    put(square({1, .1f, .1f}), {0, 0, 2.1f}, false);
    // The glass has no opacity of its own, so whatever it adds to the red square behind it is
    // reflection.
    auto glass = square({1, 1, 1, 0});
    glass->pieces[0].surface = Surface::Clear;
    auto pane = put(glass, {0, 0, 2}, false);
    Surroundings::now().lamps = 1;
    auto red = [&] {
        look();
        return int{pixels[(60 * 160 + 80) * 3]};
    };
    int fromTheRoom = red();
    pane->setAngles({0, 180, 0});
    int fromTheStreet = red();
    pane->setActive(false);
    // From its back the pane must change nothing at all, hence the exact comparison with a picture
    // that has no pane.
    EXPECT_EQ(fromTheStreet, red());
    EXPECT_LT(fromTheRoom, fromTheStreet - 30);
    Surroundings::now() = {};
}

TEST_F(PictureTest, TheTunnelIsLitByLampsAtNightAndByItsEndAtNoon) {
    for (auto& block : buildPlan("Tunnel").blocks)
        if (block.near) put(block.near, block.at, true);
    auto seen = [&](Vec3 what) {
        camera->object()->setPosition({0, 3.6f, 50});
        camera->object()->lookAt(what);
        look();
        return int{pixels[(60 * 160 + 80) * 3]};
    };
    const Vec3 lamp{-3.84f, 3.6f, 50}, end{0, 3.6f, 59.5f};
    int noonEnd = seen(end);
    auto& now = Surroundings::now();
    now.lamps = 1;
    now.sunColour = now.skyTint = {.1f, .1f, .15f};
    // The same look at the tunnel's end as at noon; the lamp at the wall must then be much
    // brighter than this, so that the night's light comes from the lamps.
    int nightEnd = seen(end);
    EXPECT_LT(nightEnd, noonEnd - 60);
    EXPECT_GT(seen(lamp), nightEnd + 60);
    now = {};
}

TEST_F(PictureTest, LightRunsSoftlyOverFacesIfThatIsWanted) {
    Surroundings::now().sunDirection = {1, .2f, 0};
    auto girl = copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"));
    girl->setPose({0, -1.35f, .9f}, Quat::angles(0, 180, 0));
    // With her components off she neither breathes nor blinks, so two pictures differ by their
    // light alone.
    for (auto& part : girl->components()) part->setEnabled(false);         // she stands still
    look();
    look();
    auto edged = pixels;
    auto right = [&] {                                   // how much brighter the right half is
        // Adds the red of the right half and takes off that of the left: positive means that the
        // right is brighter. Changes that touch both halves alike cancel out.
        int all = 0;
        for (int y = 0; y < 120; y++)
            for (int x = 0; x < 160; x++) all += (x < 80 ? -1 : 1) * pixels[static_cast<size_t>((y * 160 + x) * 3)];
        return all;
    };
    int sunFromTheRight = right();
    Surroundings::now().sunDirection.x = -1;
    look();
    EXPECT_GT(sunFromTheRight, right() + 20000);
    Surroundings::now().sunDirection.x = 1;
    TownWear::now().softFaces = true;
    look();
    TownWear::now().softFaces = false;
    size_t softer = 0;
    // Counts dots whose red moved by more than 8 against the picture with hard edges, taken under
    // the same sun.
    for (size_t i = 0; i < pixels.size(); i += 3) softer += std::abs(pixels[i] - edged[i]) > 8;
    EXPECT_GT(softer, 200u) << "the skin, too, not only what is painted on it";
}

TEST_F(PictureTest, FacesStayReadableWhereNoLampStandsNearAtNight) {
    auto& now = Surroundings::now();
    now.sunColour = {.33f, .37f, .41f};
    now.skyTint = {.11f, .11f, .19f};
    now.lamps = 1;
    for (float side : {-1.f, 1.f}) {                     // before the moon and against it
        now.sunDirection = normalised(Vec3{0, .6f, side});
        auto girl = copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"));
        girl->setPose({0, -1.35f, .9f}, Quat::angles(0, 180, 0));
        for (auto& part : girl->components()) part->setEnabled(false);     // she stands still
        look();
        look();
        int red = 0, blue = 0, all = 0;
        // A patch of 25 rows and 20 columns in the middle of the face; averages over 500 dots are
        // not upset by an eye or a lock of hair.
        for (int y = 50; y < 75; y++)
            for (int x = 70; x < 90; x++, all++) {
                red += pixels[static_cast<size_t>((y * 160 + x) * 3)];
                blue += pixels[static_cast<size_t>((y * 160 + x) * 3 + 2)];
            }
        EXPECT_GT(red / all, 130) << side;
        EXPECT_GT(red / all, blue / all + 30) << side;
        girl->destroy();
    }
    now = {};
}

/// How far apart two colours look, from 0 on; 2 is hardly seen.
static float apart(Vec3 a, Vec3 b) {
    auto seen = [](Vec3 c) {                             // lightness, red or green, yellow or blue
        // Takes off the curve with which screens store brightness, since light can be mixed only
        // in linear values.
        for (int i = 0; i < 3; i++) c[i] = c[i] <= .04045f ? c[i] / 12.92f : std::pow((c[i] + .055f) / 1.055f, 2.4f);
        // Each row of factors adds up to 1, so white gives 1 three times. Greys come out with
        // equal parts and hence with no colour in the two last values of the result.
        Vec3 mixed{dot(c, {.4339f, .3762f, .1899f}), dot(c, {.2126f, .7152f, .0722f}), dot(c, {.0177f, .1095f, .8729f})};
        // Near black the cube root would be too steep, so a straight line takes over there.
        for (int i = 0; i < 3; i++) mixed[i] = mixed[i] > .008856f ? std::cbrt(mixed[i]) : 7.787f * mixed[i] + .138f;
        return Vec3{116 * mixed.y - 16, 500 * (mixed.x - mixed.y), 200 * (mixed.y - mixed.z)};
    };
    return length(seen(a) - seen(b));
}

/// A wall of spots, each as light falls on somebody who has that colour.
class Swatches {
public:
    // Each colour gets a spot of 4 by 4 dots, 36 to a row, from the lower left. The mesh has a
    // bone because the colours are to be lit as people are.
    explicit Swatches(const std::vector<uint32_t>& colours) {
        auto mesh = std::make_shared<Mesh>();
        for (size_t i = 0; i < colours.size(); i++)
            for (Vec2 corner : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
                // From dots to metres, with the picture's middle at (80, 60) as the origin.
                Vec2 at = (place(i) - Vec2{80, 60} + corner * Dots) * (Away / 103.9f);      // metres, as the camera sees a dot
                mesh->vertices.push_back({{at.x, at.y, 0}, -Forward, colours[i], 1, 0, 0, 0});
                mesh->skin.push_back({});
            }
        for (uint32_t i = 0; i < mesh->vertices.size(); i += 4)
            for (uint32_t k : {0, 1, 2, 0, 2, 3}) mesh->indices.push_back(i + k);
        mesh->pieces = {{Surface::Solid, 0, static_cast<uint32_t>(mesh->indices.size())}};
        mesh->bones = {"Bone"};
        mesh->rest = {{{0, 0, 0}, {}}};
        mesh->measure();
        makeObject("Bone", body);
        body->setPosition({0, 0, Away});
        body->add<SkinnedShape>()->mesh = mesh;
    }
    ~Swatches() { body->destroyNow(); }

    static Vec3 shown(const std::vector<uint8_t>& pixels, size_t i) {
        // The middle of the spot, away from its neighbours' edges. Spot 40 is the fifth of the
        // second row: it begins at (24, 10) and is read at (26, 12).
        Vec2 at = place(i) + Vec2{2, 2};
        const uint8_t* p = &pixels[static_cast<size_t>((119 - static_cast<int>(at.y)) * 160 + static_cast<int>(at.x)) * 3];
        return Vec3{static_cast<float>(p[0]), static_cast<float>(p[1]), static_cast<float>(p[2])} / 255;
    }

private:
    static constexpr float Dots = 4, Away = 3;
    // The picture has room for 28 such rows, which makes 1008 colours; a spot beyond them would be
    // read from outside the picture.
    static Vec2 place(size_t i) { return {8 + Dots * static_cast<float>(i % 36), 6 + Dots * static_cast<float>(i / 36)}; }
    Ref<Object> body = makeObject("Body");
};

TEST_F(PictureTest, NoClothLooksLikeSkinInAnyLight) {
    const auto& tables = tailor::Tables::read();
    // Ordered by colour, and the first name stays when a colour comes twice, so equal cloths are
    // measured once.
    std::map<uint32_t, std::string> cloths;              // all that covers much of somebody, and what players dye it
    for (auto& [name, outfit] : tables.outfits)
        for (auto& piece : outfit.pieces)
            if (std::set<std::string>{"top", "legs", "sleeve", "skirt", "apron", "gloves", "vee"}.contains(piece.shape)) cloths.try_emplace(packed(piece.colour), name);
    std::set<uint32_t> skins;
    for (auto& [id, look] : tables.cast) {
        skins.insert(packed({look.skin.r, look.skin.g, look.skin.b, 0}));
        for (auto& [word, colour] : look.colours) cloths.try_emplace(packed(colour), word + " of " + std::to_string(id));
    }
    for (int code = 1; code <= 105; code++) cloths.try_emplace(packed(onCloth(LookData::GetChangeColor(code))), "colour " + std::to_string(code));
    // Skins first and then cloths in the map's order. The loops below tell the two apart by the
    // index alone, so this order must stay.
    std::vector<uint32_t> all(skins.begin(), skins.end());
    for (auto& [colour, name] : cloths) all.push_back(colour);

    auto lamp = makeObject("Lamp"), roof = makeObject("Roof");
    lamp->setPosition({0, 0, -1});
    auto light = lamp->add<Light>();
    light->range = 30;
    roof->setPosition({0, 3, 0});
    roof->add<BoxCollider>()->setSize({80, .2f, 80});
    auto& now = Surroundings::now();
    struct { const char* name; Colour sun, sky; float lamps; } hours[] = {
        {"noon", Colour::hex("#f0e9d6"), Colour::hex("#7f8387"), 0}, {"sunset", Colour::hex("#c87b7c"), Colour::hex("#7f3c46"), 0},
        {"evening", Colour::hex("#787878"), Colour::hex("#42283c"), .8f}, {"night", Colour::hex("#555f68"), Colour::hex("#1c1c31"), 1}};
    // Filled once, from the first picture of all, and then part of each comparison: a cloth must
    // differ from skin under the same light and also from skin as one remembers it.
    std::vector<Vec3> known;                             // skin as one knows it, at noon
    for (bool inside : {false, true}) {
        roof->setActive(inside);
        look();
        Swatches swatches(all);
        for (auto& hour : hours)
            for (const char* by : {"", "#ffd08a", "#ff9a4a", "#ff9fb0", "#9fd8ff"}) {      // no lamp, one in the street, a fire, a stage
                std::vector<Vec3> skin = known, cloth;
                // The spots face -z, so the first side has the sun before them and the second
                // behind them. The cloths of both are put into one list, lit ones first.
                for (float side : {-1.f, 1.f}) {         // lit and in the shade
                    now.sunColour = hour.sun, now.skyTint = hour.sky, now.lamps = hour.lamps;
                    now.sunDirection = normalised(Vec3{0, .3f, side});
                    light->setEnabled(*by);
                    if (*by) light->colour = Colour::hex(by);
                    look();
                    for (size_t i = 0; i < all.size(); i++) (i < skins.size() ? skin : cloth).push_back(Swatches::shown(pixels, i));
                    if (known.empty()) known = skin;
                }
                for (size_t i = 0; i < cloth.size(); i++) {
                    float nearest = 1e9f;
                    for (Vec3 one : skin) nearest = std::min(nearest, apart(cloth[i], one));
                    // The list holds the cloths twice, so the remainder finds the name, and an
                    // index in the second half means the shade.
                    EXPECT_GT(nearest, 8.5f) << cloths[all[skins.size() + i % cloths.size()]] << (inside ? " in a room, " : " outside, ") << hour.name << ", lamp " << by << (i < cloths.size() ? "" : ", in the shade");
                }
            }
    }
    now = {};
}

// Takes the names from the filter files themselves, so a new filter is tried without a change
// here. The name is the word after the mark: "//= Blur rest" gives "Blur".
static void addAllFilters(Camera& camera) {
    for (auto& entry : std::filesystem::directory_iterator("content/filters")) {
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (line.starts_with("//= ")) camera.filters.push_back({line.substr(4, line.find(' ', 4) - 4), {}});
    }
    // Without this check a wrong folder would leave the list empty, and the loops over it would
    // pass without having tried anything.
    EXPECT_GT(camera.filters.size(), 60u);
}

TEST_F(PictureTest, EachFilterChangesThePictureAndLeavesSomethingToSee) {
    put(square({1, .1f, .1f}), {.6f, 0, 2}, false);
    put(square({.1f, .1f, 1}), {-.6f, 0, 2}, false);
    camera->background = {.4f, .6f, .5f};
    look();
    auto plain = pixels;
    addAllFilters(*camera);
    // Takes the list out of the camera and leaves it empty, so that the loop can put in one filter
    // at a time while it walks through the old list.
    for (auto& filter : std::exchange(camera->filters, {})) {
        camera->filters = {filter};
        // Stops at the first picture that differs; a filter that flickers may show nothing in a
        // single frame.
        for (int i = 0; i < 5 && (i == 0 || pixels == plain); i++) look();           // some flicker
        bool usuallyOpen = filter.name == "tint" || filter.name == "FadeManager.TransitionCirclMaterial";
        EXPECT_EQ(pixels == plain, usuallyOpen) << filter.name;
        auto [darkest, lightest] = std::ranges::minmax(pixels);
        // A change alone is not enough: a filter that painted everything in one colour would
        // differ from the plain picture, too.
        EXPECT_GT(lightest - darkest, 20) << filter.name;
    }
}

TEST_F(PictureTest, ARoofKeepsTheWeatherOffTheLensButNoFilterThatOneChose) {
    camera->background = {.4f, .6f, .5f};
    look();
    auto plain = pixels;
    auto roof = makeObject("Roof");
    roof->setPosition({0, 4, 0});
    roof->add<BoxCollider>()->setSize({9, .2f, 9});
    // Outside, each of the four must change the picture; under the roof only the chosen filter
    // may, and the three of the weather must leave it exactly as it was.
    for (bool inside : {false, true})
        for (auto [filter, isWeather] : {std::pair{"RainOnTheLens", true}, {"SnowOnTheLens", true}, {"Blizzard", true}, {"BlizzardFilter", false}}) {
            roof->setActive(inside);
            camera->filters = {{filter, {}}};
            for (int i = 0; i < 3; i++) look();
            EXPECT_EQ(pixels == plain, inside && isWeather) << filter;
        }
}

/// Drawn the way phones do it.
struct PhoneTest : PictureTest {
    // Opens the same window and picture with the mobile flag set, so the helpers of PictureTest
    // work unchanged.
    PhoneTest() : PictureTest(true) {}
};

TEST_F(PhoneTest, DrawsTheSameFromTheFirstFrameOn) {
    put(square({1, .1f, .1f}), {1, 0, 3}, true);
    put(square({.1f, .1f, 1}), {-1, 0, 3}, false);
    // No frame is drawn beforehand, so the very first picture must already show both squares, the
    // fixed and the moving one.
    look();
    EXPECT_EQ(at(115, 60), "red");
    EXPECT_EQ(at(45, 60), "blue");
    // The filters run as one long chain here. Their look is not judged, only that each can be
    // built and drawn the way phones do it.
    addAllFilters(*camera);
    EXPECT_NO_THROW(look());
}
