#pragma once
#include "platform/object.hpp"

#include <functional>

/// The world's frame, in this order: input and its handlers; physics steps; frame steps; delayed calls;
/// routines; animation; late steps; seen and unseen; picture; destruction; a scene change if one is due.
class World {
public:
    /// One frame of that many real seconds. Headless, this is what moves all clocks.
    static void frame(float realSeconds);
    /// Only the frame's steps, and only the release of what was destroyed: for measuring.
    static void frameSteps();
    static void freeMemory();
    /// Drops every scene and object; what statics refer to reads as none.
    static void clear();
    /// Without a window all clocks move with the frames, so that the same seed gives the same day.
    static bool headless();
    static void setHeadless(bool on);

    /// What joins the frame at its fixed places: input, animation, sight, sound, picture, …
    enum class Stage { Input, BeforePhysics, Physics, AfterPhysics, Animation, Sight, Sound, Picture };
    static void join(Stage stage, std::function<void(float seconds)> work);

    // Finding things, across all loaded scenes, in a stable order; templates are never found
    static Ref<Object> find(const std::string& nameOrPath);          ///< active ones only
    static std::vector<Ref<Object>> findTagged(const std::string& tag);
    static std::vector<Ref<Object>> inLayer(int layer);              ///< inactive ones too
    template<class T> static Ref<T> first(bool inactive = false);
    template<class T> static std::vector<Ref<T>> all(bool inactive = false);
    static std::vector<Ref<Object>> roots();                         ///< of all scenes, kept objects last
    static size_t      objectCount();                                ///< living, templates left out

    /// Watched objects whose pose changed since the list was last emptied, each once, some perhaps gone.
    static std::vector<Ref<Object>>& moved();
    static bool  inPhysicsStep();
    static int   physicsSteps();                                     ///< done so far
    static float smoothing();                                        ///< share of the next physics step that has passed
    /// Runs a callback with its own guard: a failure is logged with object and component and ends only this call.
    template<class Call> static bool guard(const Component& who, const char* what, Call&& call);
};

/// Game time stands still at scale 0; the real clock goes on.
struct Time {
    static float  step();                      ///< game seconds of this frame; the physics step's length inside one
    static float  realStep();
    static double now();                       ///< game seconds since the program began
    static double real();                      ///< real seconds; headless they move with the frames
    static int    frame();
    static float  scale();
    static void   setScale(float scale);
    static float  physicsStep();               ///< 0.02 unless set
    static void   setPhysicsStep(float seconds);
    static int    wantedRate();                ///< frames a second, 30 unless set
    static void   setWantedRate(int rate);
};

/// The one source of chance: the same seed gives the same day.
struct Chance {
    static void  seed(uint64_t seed);
    static float range(float low, float high);             ///< both may come
    static int   range(int low, int high);                 ///< high never comes
    static float value() { return range(0.f, 1.f); }
};

/// Layers by name, as content/layers.json lists them.
int         layerNamed(const std::string& name);           ///< -1 if unknown
std::string layerName(int layer);
uint32_t    layerMask(std::initializer_list<const char*> names);

#include "platform/world.inl"
