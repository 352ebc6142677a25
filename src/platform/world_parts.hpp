#pragma once
#include "platform/scenes.hpp"
#include "platform/world.hpp"

#include <map>

/// What the world's own source files share. Nobody else includes this.
struct WorldParts {
    // Which components take which steps, and who waits for its start
    enum Walk { PhysicsWalk, StepWalk, LateWalk };
    static bool startNext();                                 ///< false when nobody waits
    static void runStarts() { while (startNext()) {} }
    static void walk(Walk kind);
    static void joinSteps(Component& component);
    static void leaveSteps(Component& component);

    // Life of objects and components
    /// Tells all below these objects whether they are on now, one component at a time. All of a tree wakes before any of
    /// it is enabled, so that hooks find each other awake.
    class Refresh {
    public:
        explicit Refresh(std::span<Object* const> tops);
        bool step();                                         ///< false when all have been told

    private:
        static void wake(const Ref<Component>& one);
        static void turn(const Ref<Component>& one);
        std::vector<Ref<Component>> concerned_;
        size_t                      woken_ = 0, turned_ = 0;
    };
    static Object* makeObject(std::string name);
    static void    refreshActivity(Object& top) { Object* one = &top; for (Refresh all({&one, 1}); all.step();) {} }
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
    static bool sceneWakes();                                ///< a large one takes several frames for it
    static void clearScene(Scene& scene);

    static std::vector<Object*> objects;                     ///< by the low part of their id
    static double               gameTime;
};
