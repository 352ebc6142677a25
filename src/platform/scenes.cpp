#include "platform/scenes.hpp"

#include "platform/content/records.hpp"
#include "platform/content/tree_builder.hpp"
#include "platform/log.hpp"
#include "platform/per_scene.hpp"

#include <chrono>
#include <filesystem>
#include <optional>

std::vector<std::unique_ptr<Scene>> WorldParts::scenes;
Scene*                              WorldParts::activeScene = nullptr;
Scene                               WorldParts::kept;

/// A load or unload on its way: the new scene is built asleep beside the old ones.
struct SceneChange {
    std::string                  name;
    bool                         unloads = false, onTop = false, inBackground = false;
    int                          since = Time::frame();
    SceneOperationRef            operation = std::make_shared<SceneOperation>();
    std::unique_ptr<Scene>       scene;
    std::unique_ptr<TreeBuilder> builder;
    std::optional<WorldParts::Refresh> waking;

    bool advance();                            ///< true when it is over

private:
    void begin();
    template<class Step> bool work(Step step);
    bool build();
    void takePlace();
    void unload();
};
static std::vector<std::unique_ptr<SceneChange>> changes;

static std::filesystem::path fileOf(const std::string& scene) {
    return std::filesystem::path(CONTENT_FOLDER "/scenes") / (scene + ".json");
}

void SceneChange::begin() {
    static const bool tablesRead = (ReadAtStart::all(), true);
    (void)tablesRead;
    scene = std::make_unique<Scene>(true);
    scene->name_ = name;
    builder = std::make_unique<TreeBuilder>(*scene);
    auto file = DataFile::read(fileOf(name));
    if (!file->json.is_array()) throw std::invalid_argument(file->name + ": a scene is a list of objects");
    for (auto& object : file->json) builder->add(file, object, nullptr);
}

// With a window a little is done each frame, so that the loading bar moves and no frame is long. True when all is done.
template<class Step> bool SceneChange::work(Step step) {
    using Clock = std::chrono::steady_clock;
    bool gradual = inBackground && !World::headless(), more = true;
    for (auto end = Clock::now() + std::chrono::milliseconds(28); more && (!gradual || Clock::now() < end);) more = step();
    return !more;
}

// Headless all is there in the second frame.
bool SceneChange::build() {
    if (!builder) begin();
    if (inBackground && World::headless() && Time::frame() < since + 2) return false;
    bool ready = work([&] { return builder->step(); });
    operation->progress_ = .9f * builder->progress();
    return ready;
}

bool SceneChange::advance() {
    try {
        if (unloads) {
            unload();
            return true;
        }
        if (!waking) {
            if (!build() || !operation->allowActivation) return false;
            takePlace();
        }
        if (!work([&] { return waking->step() || WorldParts::startNext(); })) return false;
        operation->progress_ = 1;
    } catch (const std::exception& failure) {
        logError("Scene " + name + " cannot be loaded: " + failure.what());
        operation->failure_ = failure.what();
        if (scene) WorldParts::clearScene(*scene);
    }
    operation->done_ = true;
    return true;
}

void SceneChange::takePlace() {
    if (!onTop) {
        for (auto& old : WorldParts::scenes) WorldParts::clearScene(*old);
        WorldParts::destroyPending();
        WorldParts::scenes.clear();
        EndsWithScene::beginAnew();
        WorldParts::activeScene = scene.get();
    }
    scene->asleep_ = false;
    std::vector<Object*> roots;
    for (auto& root : scene->roots_) roots.push_back(root.get());
    WorldParts::scenes.push_back(std::move(scene));
    waking.emplace(roots);
}

void SceneChange::unload() {
    operation->done_ = true;
    operation->progress_ = 1;
    Scene* going = Scenes::find(name);
    if (!going) return;
    WorldParts::clearScene(*going);
    std::erase_if(WorldParts::scenes, [&](auto& one) { return one.get() == going; });
    if (WorldParts::activeScene == going) WorldParts::activeScene = WorldParts::scenes.empty() ? nullptr : WorldParts::scenes.front().get();
}

// While one wakes, the others wait.
void WorldParts::changeScene() {
    for (size_t i = 0; i < changes.size();)
        if ((!sceneWakes() || changes[i]->waking) && changes[i]->advance()) changes.erase(changes.begin() + static_cast<long>(i));
        else i++;
}

bool WorldParts::sceneWakes() {
    return std::any_of(changes.begin(), changes.end(), [](auto& one) { return one->waking.has_value(); });
}

void WorldParts::clearScene(Scene& scene) {
    scene.ends_ = true;
    while (!scene.roots_.empty())
        for (auto& root : std::vector(scene.roots_))
            if (root) destroyTree(*root);
    scene.ends_ = false;
}

static SceneOperationRef request(const std::string& name, bool unloads, bool onTop, bool inBackground) {
    if (!unloads && !Scenes::exists(name)) throw std::invalid_argument("there is no scene \"" + name + "\"");
    auto change = std::make_unique<SceneChange>();
    change->name = name;
    change->unloads = unloads;
    change->onTop = onTop;
    change->inBackground = inBackground;
    return changes.emplace_back(std::move(change))->operation;
}

SceneOperationRef Scenes::load(const std::string& name) { return request(name, false, false, false); }
SceneOperationRef Scenes::loadOnTop(const std::string& name) { return request(name, false, true, false); }
SceneOperationRef Scenes::loadInBackground(const std::string& name, bool onTop) { return request(name, false, onTop, true); }
SceneOperationRef Scenes::unload(const std::string& name) { return request(name, true, false, false); }

bool Scenes::changing() { return !changes.empty(); }
bool Scenes::exists(const std::string& name) { return std::filesystem::exists(fileOf(name)); }
bool Scenes::isLoaded(const std::string& name) { return find(name) != nullptr; }
Scene* Scenes::active() { return WorldParts::activeScene; }

Scene* Scenes::find(const std::string& name) {
    for (auto& scene : WorldParts::scenes)
        if (scene->name() == name) return scene.get();
    return nullptr;
}

void Scenes::keep(Ref<Object> object) {
    if (object->scene() == &WorldParts::kept) return;
    if (object->parent()) object->setParent({});       // the others around it end with their scene
    WorldParts::leave(*object);
    WorldParts::join(*object, nullptr, &WorldParts::kept);
}

// There is always one scene to put things into.
Scene* WorldParts::sceneOf(Object* parent) {
    if (parent) return parent->scene_;
    if (!activeScene) activeScene = scenes.emplace_back(std::make_unique<Scene>()).get();
    return activeScene;
}

void World::clear() {
    changes.clear();
    for (auto& scene : WorldParts::scenes) WorldParts::clearScene(*scene);
    WorldParts::clearScene(WorldParts::kept);
    WorldParts::destroyPending();
    WorldParts::scenes.clear();
    EndsWithScene::beginAnew();
    WorldParts::activeScene = nullptr;
}
