#include "platform/picture/picture.hpp"

#include "platform/picture/frame_light.hpp"
#include "platform/picture/grain_cards.hpp"
#include "platform/picture/ground_cover.hpp"
#include "platform/picture/lamps.hpp"
#include "platform/picture/lens.hpp"
#include "platform/picture/movers.hpp"
#include "platform/picture/overlay.hpp"
#include "platform/picture/programs.hpp"
#include "platform/picture/window.hpp"
#include "platform/last_drawn.hpp"
#include "platform/object.hpp"
#include "platform/roof.hpp"
#include "platform/scenes.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

#include <malloc.h>
#include <png.h>

#include <thread>

/// A processor that draws keeps all triangles of a picture in memory, and getting that from the system takes longer than drawing.
/// So another core gets it while the blocks are merged, and the game lets go of it when drawing begins.
class Room {
public:
    Room() {
        constexpr size_t pieces = 10, piece = 5 << 20, page = 4096;       // bytes
        for (size_t i = 0; i < pieces; i++) memory_.emplace_back(new volatile char[piece]);
        fetching_ = std::jthread([this] {
            for (auto& one : memory_)
                for (size_t i = 0; i < piece; i += page) one[i] = 0;
        });
    }

private:
    std::vector<std::unique_ptr<volatile char[]>> memory_;
    std::jthread                                  fetching_;              // ends before the memory goes
};

struct Picture::Parts {
    GameWindow& window;
    Stage   stage;
    Shadows shadows{stage};
    Looks   looks{shadows};
    Blocks  blocks;
    MakingWay makingWay;
    Movers  movers{looks, makingWay};
    GrainCards grains;
    GroundCover cover;
    Order   order, casting;
    Lens    lens;
    Overlay overlay{stage, looks, window.surface()};
    const Scene* scene = nullptr;
    bool         gathers = false, built = false;         // the scene's blocks and maps; blocks that the maps do not show yet
    bool         mapped = false;                         // all maps are drawn
    std::optional<Room> room;
    Ogre::Pass* ahead = nullptr;                         // made, and linked soon
    int         next = 0;                                // frame from which on the next one is made or linked
    std::vector<Vec3> eyes;                              // of the last picture's cameras
    bool        leapt = false;                           // what they see from their new places is not all there yet
    Vec3  eye;
    float sheltered = 0;                                 // 1: that eye is under a roof

    Parts(GameWindow& window, bool smooth) : window(window), lens(stage, window.surface(), smooth) {}
    void drawCamera(const Camera& camera, Ogre::Viewport& onto);
    void setView(const Camera& camera);
    Ogre::Viewport& viewOf(const std::shared_ptr<Texture>& target);
    void lookUp(const Camera& main);
    bool leaps();
};

Picture::Picture(GameWindow& window, bool fine) : parts_(new Parts(window, fine || !Programs::byProcessor())) {}
Picture::~Picture() { LoadedMesh::dropAll(); }

constexpr int Seldom = 5;                                // frames from making a program ahead until it is linked, and until the next is made

// The player's view distance leaves out people and things; land and buildings go on to the horizon.
constexpr float Horizon = 3000;
static float landEnds(const Camera& camera) { return Camera::main() == &camera ? std::max(camera.farPlane, Horizon) : camera.farPlane; }

// The blocks are merged on other processor cores and loaded, then the maps of light and shade are drawn one a frame, then
// the interface is painted.
bool Picture::gathers() {
    Parts& it = *parts_;
    bool  isNew = std::exchange(it.scene, Scenes::active()) != Scenes::active();
    it.gathers |= isNew;
    Ref<Camera> main = Camera::main();
    if (main && !it.gathers) return it.leaps();
    if (!main) return false;
    if (isNew) return true;                              // its first frame has enough to do
    auto [at, turn] = main->object()->drawn();
    bool built = it.blocks.refresh();
    it.blocks.shownTo(*main, View(*main, landEnds(*main)), false);       // the camera may still be finding its place
    if (built) {
        it.shadows.begin(it.blocks, at, turn * Forward);
        it.built = true;
        it.mapped = false;
        it.gathers = !it.blocks.all().empty();
        if (it.gathers && !it.room && Programs::byProcessor()) it.room.emplace();
        return it.gathers;
    }
    if (it.blocks.loads(25)) return true;
    if (std::exchange(it.mapped, false)) {
        it.overlay.load();
        it.gathers = false;
        it.eyes = {at};
        it.next = Time::frame() + Seldom;
        if (!Programs::byProcessor()) malloc_trim(0);    // a town that was read and merged leaves gaps of 25 megabytes; one that draws fills them
        return true;
    }
    it.room.reset();
    gatherLamps();
    it.lookUp(*main);
    setFrameLight(it.sheltered);
    it.shadows.draw(it.blocks, {}, at, turn * Forward, std::exchange(it.built, false));
    it.mapped = !it.shadows.waits();
    return true;
}

/// After a journey, or from above on the map, much is seen at once that was not there a moment ago: it comes to the chip first.
bool Picture::Parts::leaps() {
    constexpr float far = 30;                            // metres
    auto isFar = [&](Vec3 at) { return std::ranges::none_of(eyes, [&](Vec3 eye) { return distance(at, eye) < far; }); };
    std::vector<const Camera*> moved;
    std::vector<Vec3>          now;
    for (const Camera* camera : Present<Camera>::all()) {
        if (camera->target) continue;
        now.push_back(camera->object()->drawn().at);
        if (isFar(now.back())) moved.push_back(camera);
    }
    eyes = std::move(now);
    if (!moved.empty()) built |= blocks.refresh();
    for (const Camera* camera : moved) {
        blocks.shownTo(*camera, View(*camera, landEnds(*camera)), false);
        if (camera != Camera::main()) continue;
        auto [at, turn] = camera->object()->drawn();
        shadows.begin(blocks, at, turn * Forward);
        built = true;
    }
    leapt |= !moved.empty();
    return leapt = leapt && blocks.loads(12);
}

void Picture::draw(bool interface) {
    Parts& it = *parts_;
    lastDrawnFrame = Time::frame();
    it.stage.drawn = it.stage.triangles = 0;
    gatherLamps();
    if (Ref<Camera> main = Camera::main()) it.lookUp(*main);
    setFrameLight(it.sheltered);
    Programs::set("screen", Ogre::Vector4(2.f / static_cast<float>(Screen::width()), 2.f / static_cast<float>(Screen::height()), 0, 0));
    it.looks.startFrame();
    it.movers.startFrame();
    bool built = it.blocks.refresh() || std::exchange(it.built, false);

    std::vector<const Camera*> cameras(Present<Camera>::all().begin(), Present<Camera>::all().end());
    std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    if (Ref<Camera> main = Camera::main()) {
        auto [at, turn] = main->object()->drawn();
        it.grains.startFrame(at);
        it.cover.startFrame(it.blocks, at, built);
        it.casting.start();
        std::vector<View> views;
        for (const Camera* camera : cameras) views.emplace_back(*camera, landEnds(*camera));
        it.movers.cast(*main->object(), views, it.shadows.reach(at), it.shadows.movingSquare(at, turn * Forward), it.casting);
        it.shadows.draw(it.blocks, it.casting.sorted(), at, turn * Forward, built);
    }
    std::vector<Camera::Filter> filters;
    for (const Camera* camera : cameras)
        if (camera->target) it.drawCamera(*camera, it.viewOf(camera->target));
        else filters.insert(filters.end(), camera->filters.begin(), camera->filters.end());
    Ogre::Viewport& world = it.lens.world(filters);
    for (const Camera* camera : cameras)
        if (!camera->target) it.drawCamera(*camera, world);
    it.lens.show(filters, it.sheltered);
    if (interface) it.overlay.draw();
}

/// Weather ends softly at a door.
void Picture::Parts::lookUp(const Camera& main) {
    constexpr float leap = 3, quick = 2.5f;              // metres: it was put somewhere else; a second
    bool  outside = main.subject && main.subject->inwards != Vec3{};                 // behind a wall that it looks through
    Vec3  before = std::exchange(eye, outside ? main.subject->middle : main.object()->drawn().at);
    float goal = underRoof(eye) ? 1 : 0;
    sheltered = distance(before, eye) > leap ? goal : moveTowards(sheltered, goal, quick * Time::step());
}

Ogre::Viewport& Picture::Parts::viewOf(const std::shared_ptr<Texture>& target) {
    auto* surface = looks.loaded(target)->getBuffer()->getRenderTarget();
    return surface->getNumViewports() ? *surface->getViewport(0) : *stage.view(*surface);
}

void Picture::Parts::setView(const Camera& camera) {
    const Eye eye(camera);
    const auto& [at, right, up, ahead, wide, high] = eye;
    float near = camera.nearPlane, far = landEnds(camera), deep = (far + near) / (far - near);
    Vec3  x = right / wide, y = up / high, z = ahead * deep;
    float lift = -dot(z, at) - 2 * far * near / (far - near);
    if (camera.mirror) {                                 // its glass is the near plane, however it leans
        Vec3  normal = camera.mirror->normal;
        float behind = dot(normal, camera.mirror->at), most = .001f;
        for (auto [side, above] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {-1.f, 1.f}, {1.f, 1.f}})
            most = std::max(most, (dot(normal, at) - behind) / far + dot(normal, ahead + right * (wide * side) + up * (high * above)));
        z = normal * (2 / most) - ahead;
        lift = dot(ahead, at) - behind * 2 / most;
    }
    Programs::set("viewProjection", Ogre::Matrix4(x.x, x.y, x.z, -dot(x, at), y.x, y.y, y.z, -dot(y, at), z.x, z.y, z.z, lift,
                                                  ahead.x, ahead.y, ahead.z, -dot(ahead, at)));
    Vec3 a = right * wide, b = up * high;
    Programs::set("towards", Ogre::Matrix4(a.x, b.x, ahead.x, 0, a.y, b.y, ahead.y, 0, a.z, b.z, ahead.z, 0, 0, 0, 0, 1));
    Programs::set("eye", at, static_cast<float>(Time::now()));
    Programs::set("subject", camera.subject ? camera.subject->middle : Vec3{}, camera.subject ? camera.subject->half : 0);
    Vec3 inwards = camera.subject ? camera.subject->inwards : Vec3{};
    Programs::set("opened", inwards, inwards == Vec3{} ? 1 : -dot(inwards, camera.subject->wall));
    setFog(sheltered, camera.showsSky);
    looks.seesThrough = camera.subject && camera.subject->hidden;
    Programs::set("right", right, camera.mirror ? -1 : 1);
    Programs::set("up", up, Surroundings::now().lamps > .9f ? 1.9f : 1);
}

void Picture::Parts::drawCamera(const Camera& camera, Ogre::Viewport& onto) {
    setView(camera);
    Programs::set("point", Ogre::Vector4(Eye(camera).high / static_cast<float>(std::max(1, onto.getActualHeight())), 0, 0, 0));
    View view(camera);
    order.start();
    makingWay.look(camera);
    for (auto& [block, mesh, away] : blocks.shownTo(camera, View(camera, landEnds(camera)))) {
        order.mark(mesh->spots);
        for (size_t i = 0; i < mesh->pieces.size(); i++)
            for (auto& [corners, gone] : makingWay.left(*mesh, i)) {
                Surface surface = mesh->pieces[i].surface;
                bool    always = std::exchange(looks.seesThrough, looks.seesThrough || gone > 0);
                Batch&  batch = order.add(Looks::groupOf(surface), looks.town(surface, block->material.get(), Looks::isLand(mesh->bounds, view.eye())), away);
                looks.seesThrough = always;
                batch.operation = mesh->piece(i);
                batch.operation.indexData = corners;
                batch.own[Batch::Outline].z = gone;
                Looks::dress(batch, block->material.get());
            }
    }
    movers.add(camera, view, order);
    cover.add(looks, order);
    grains.add(camera, View(camera, landEnds(camera)), order);
    bool busy = blocks.looked() || shadows.waits() || Scenes::changing();    // this frame has enough to do
    if (Camera::main() == &camera && Time::frame() >= next && !busy) {
        next = Time::frame() + Seldom;
        if (ahead) order.add(Order::Solid, std::exchange(ahead, nullptr), 0).operation = LoadedMesh::point().piece(0);
        else if (!(ahead = looks.another())) ahead = lens.another();
    }
    if (camera.showsSky) order.add(Order::Sky, Surroundings::now().lamps > 0 ? looks.nightSky : looks.sky, 0).operation = stage.whole();
    onto.setClearEveryFrame(true, camera.clears ? Ogre::FBT_COLOUR | Ogre::FBT_DEPTH : Ogre::FBT_DEPTH);
    onto.setBackgroundColour(Ogre::ColourValue(camera.background.r, camera.background.g, camera.background.b, camera.background.a));
    stage.mirrored = camera.mirror.has_value();
    stage.draw(onto, order.sorted());
    stage.mirrored = false;
}

void Picture::show() { parts_->window.surface().swapBuffers(); }

std::string Picture::cost() const {
    return std::to_string(parts_->stage.drawn) + " batches, " + std::to_string(parts_->stage.triangles) + " triangles";
}

float Picture::onChip() {
    float bytes = static_cast<float>(LoadedMesh::bytes());
    for (auto& [handle, resource] : Ogre::TextureManager::getSingleton().getResourceIterator()) {
        auto& texture = static_cast<Ogre::Texture&>(*resource);
        if (!texture.isLoaded()) continue;
        float all = static_cast<float>(Ogre::PixelUtil::getMemorySize(texture.getWidth(), texture.getHeight(), texture.getDepth(), texture.getFormat()));
        if (texture.getFormat() == Ogre::PF_ETC2_RGBA8) all *= 2 * static_cast<float>(texture.getDepth());   // Ogre takes them for half as large, and for one layer
        bytes += all * static_cast<float>(std::max(texture.getFSAA(), 1u)) * (texture.getNumMipmaps() ? 4 / 3.f : 1);
    }
    return bytes / (1 << 20);
}

void Picture::save(const std::string& file, float share) const {
    auto&                surface = parts_->window.surface();
    auto                 wide = surface.getWidth(), high = surface.getHeight();
    std::vector<uint8_t> pixels(size_t{4} * wide * high);          // phones give nothing but all four
    surface.copyContentsToMemory(Ogre::Box(0, 0, wide, high), Ogre::PixelBox(wide, high, 1, Ogre::PF_BYTE_RGBA, pixels.data()), Ogre::RenderTarget::FB_BACK);
    for (size_t i = 0; i < pixels.size() / 4; i++) std::copy_n(&pixels[i * 4], 3, &pixels[i * 3]);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = std::max(static_cast<png_uint_32>(static_cast<float>(wide) * share), 1u);
    image.height = high;
    image.format = PNG_FORMAT_RGB;
    if (!png_image_write_to_file(&image, file.c_str(), 0, pixels.data(), static_cast<png_int_32>(wide * 3), nullptr)) throw std::runtime_error("the picture " + file + " cannot be written");
}
