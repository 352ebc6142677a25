#pragma once
#include "platform/scenes.hpp"
#include "platform/world.hpp"

#include <map>

/// What the world's own source files share. Nobody else includes this.
struct WorldParts {
    // Which components take which steps, and who waits for its start
    enum Walk { PhysicsWalk, StepWalk, LateWalk };
    static void runStarts();
    static void walk(Walk kind);
    static void joinSteps(Component& component);
    static void leaveSteps(Component& component);

    // Life of objects and components
    static Object* makeObject(std::string name);
    static void    refreshActivity(Object& top) { Object* one = &top; refreshActivity({&one, 1}); }
    static void    refreshActivity(std::span<Object* const> tops);
    static void    switchOn(Component& component);
    static void    switchOff(Component& component);
    static void    destroyPending();                         ///< all that waits for the end of the frame
    static void    emptyGraves();
    static void    join(Object& object, Object* parent, Scene* scene);   ///< without any hook
    static void    leave(Object& object);
    static Scene*  sceneOf(Object* parent);
    static void    destroyTree(Object& top);
    static void    bury(Component& component);
    static Object* copyTree(const Object& original, Object* parent, Scene* scene);   ///< without the fields
    static Object* copyAsleep(const Object& original, Object* parent, Scene* scene);
    static void    copyContents(const Object& original, const CopyMap& map);

    // Calls and routines
    static void runDelayedCalls();
    static void runRoutines(bool afterPhysicsStep);
    static void forget(Component& component);                ///< its calls and routines
    static void endRoutines(Component& component);

    // Scenes
    static std::vector<std::unique_ptr<Scene>> scenes;       ///< in the order of their loading
    static Scene*                              activeScene;
    static Scene                               kept;         ///< what stays across loads
    static Scene                               templates;    ///< never searched, never awake
    static void changeScene();                               ///< the one that is due
    static void clearScene(Scene& scene);
    static void wakeScene(Scene& scene);

    static std::vector<Object*> objects;                     ///< by the low part of their id
    static size_t               living;
    static double               gameTime;
};
