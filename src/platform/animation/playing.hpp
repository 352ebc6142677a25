#pragma once
#include "platform/animation/clip.hpp"
#include "platform/picture.hpp"

#include <array>
#include <map>

/// A pose under way to the bones: by slot, with how much of it counts.
struct Posed {
    Quat  turn;
    Vec3  place, size = Ones;
    float weight = 0;
};
Posed between(const Posed& a, const Posed& b, float share);
using Pose = std::vector<Posed>;

/// The bones of one body and where they stood before any clip moved them. Clips name bones by number, poses list them by slot.
struct BodyBones {
    struct Slot {
        Ref<Object> object;
        Vec3        restAt, restSize;
        Quat        before, after;             ///< a clip's turn goes between: roles count from the body's axes, others from their rest
        uint8_t     layers;                    ///< a bit for each that moves it
        bool        role;
        bool        sized = false;             ///< a clip has given it a size of its own
    };
    std::vector<Slot> slots;
    std::vector<int>  slotOf;                            ///< by number; -1 where the body lacks the bone
    std::vector<std::pair<Ref<Object>, int>> followers;  ///< finger tips and thumbs take the turn of a slot

    bool  bound() const { return !slotOf.empty(); }
    void  bind(Object& body, std::vector<Animator::Rest>& rest);
    void  standUp();                                     ///< an animal's bones take what people do
    const Slot* slot(int number) const;
    float hipsHeight() const;                            ///< standing; 0 without hips
};

/// The named shapes of a body's meshes: its face, and skirts that lie round the thighs of who sits.
class BodyShapes {
public:
    void  find(Object& body);
    bool  seen() const;                        ///< by any camera, or nothing to see
    bool  stale() const;                       ///< clothes or hair have changed
    float weight(int number) const;            ///< by the numbers that clips use
    void  set(int number, float weight);
    void  seat(const BodyBones& bones);

private:
    struct Mesh {
        Ref<SkinnedShape> shape;
        MeshRef           known;
        std::vector<int>  indexOf;             // by number; -1 where the mesh lacks it
        int               skirt;
    };
    std::vector<Ref<Renderer>> looks_;
    std::vector<Mesh>          meshes_;
};

/// A motion under way in a layer.
struct MotionRun {
    std::string                 name;          ///< as it was asked for
    MotionRef                   motion;
    double                      time = 0;      ///< in clip lengths
    double                      seconds = 0;   ///< for what stands in a mix: it does not keep step
    std::array<const float*, 3> numbers{};
    std::vector<float>          weights;       ///< of the motion's parts
    std::vector<float>          face;          ///< how far each shape was from the clip's first weight when it began
    std::vector<float>          shown;         ///< and what was last written: code may set shapes that stand still

    void  weigh();                             ///< the parts, by the numbers
    void  advance(float seconds);
    float length() const;                      ///< seconds for one round
    Vec3  pace() const;
    float turn() const;
    const AnimationClip& leading() const;      ///< the part that counts most: its events are raised
    bool  over() const { return !leading().loops && time > 1; }
    float clipSeconds(const AnimationClip& clip) const;      ///< where in that part it is
    void  sample(const BodyBones& bones, int layer, Pose& to) const;
    void  takeFace(const BodyShapes& shapes);
    void  moveFace(BodyShapes& shapes, float share);
};

struct AnimationLayer {
    MotionRun now, before;                     ///< before: what is being left
    Pose      still;                           ///< stands in for a blend that was broken off, and under a state nobody has made
    bool      frozen = false;                  ///< `before` shows `still`
    float     blended = 1, blendSeconds = 0, weight = 1;

    bool playing() const { return now.motion || blended < 1; }
    void play(MotionRun next, float blendSeconds, const BodyBones& bones, int layer);
    void advance(float seconds);
    void sample(const BodyBones& bones, int layer, Pose& to) const;
};

struct Animator::Playing {
    struct Number {
        float value = 0, speed = 0;
    };

    std::string                             skeleton = "human";
    BodyBones                               bones;
    std::array<AnimationLayer, Layers>      layers;
    std::map<std::string, Number>           numbers;
    std::map<std::string, AnimationClipRef> slots;
    Pose                                    below;       ///< what lies under all layers
    BodyShapes                              shapes;
    int                                     posedIn = -1;        ///< frame
    Vec3                                    rootStep;
    Quat                                    rootTurn;

    MotionRef motionFor(const std::string& state, int layer) const;      ///< what stands in a slot goes first; none if unknown
    MotionRun run(const std::string& state, MotionRef motion, double startTime);
    void      bind(Animator& body);                      ///< if it is not yet
    void      walk(Animator& body, float seconds);
    void      pose();
    std::vector<AnimationClip::Event> passed(const std::array<double, Layers>& timesBefore) const;
};
