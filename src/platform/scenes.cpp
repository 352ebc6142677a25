#include "platform/scenes.hpp"

#include "platform/world_parts.hpp"

// Scenes come and go between two frames: hooks of all that goes, wakes of all that comes, then starts.

std::vector<std::unique_ptr<Scene>> WorldParts::scenes;
Scene*                              WorldParts::activeScene = nullptr;
Scene                               WorldParts::kept;

void WorldParts::changeScene() {}

void WorldParts::clearScene(Scene& scene) {
    while (!scene.roots_.empty())
        for (auto& root : std::vector(scene.roots_))
            if (root) destroyTree(*root);
}

void Scenes::keep(Ref<Object> object) {
    Object* top = object->root().get();
    if (top->scene() == &WorldParts::kept) return;
    WorldParts::leave(*top);
    WorldParts::join(*top, nullptr, &WorldParts::kept);
}

Scene* Scenes::active() { return WorldParts::activeScene; }

void World::clear() {
    for (auto& scene : WorldParts::scenes) WorldParts::clearScene(*scene);
    WorldParts::clearScene(WorldParts::kept);
    WorldParts::destroyPending();
    WorldParts::scenes.clear();
    WorldParts::scenes.push_back(std::make_unique<Scene>());
    WorldParts::activeScene = WorldParts::scenes.back().get();
}

// There is always one scene to put things into.
Scene* WorldParts::sceneOf(Object* parent) {
    if (parent) return parent->scene_;
    if (!activeScene) World::clear();
    return activeScene;
}
