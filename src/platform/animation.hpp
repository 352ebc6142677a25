#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <memory>
#include <string>
#include <vector>

/// The humanoid roles that clips name. Each is an object in the body's tree.
enum class Bone : uint8_t {
    Hips, Spine, Chest, UpperChest, Neck, Head, LeftEye, RightEye,
    LeftShoulder, LeftArm, LeftForearm, LeftHand, RightShoulder, RightArm, RightForearm, RightHand,
    LeftThigh, LeftShin, LeftFoot, LeftToes, RightThigh, RightShin, RightFoot, RightToes,
    LeftFingers, RightFingers, Count
};
const std::string& boneName(Bone bone);

/// Keys by role, played on everybody, with events at marked times. Files: content/motions/*.txt.
class AnimationClip;
using AnimationClipRef = std::shared_ptr<const AnimationClip>;
template<> AnimationClipRef resourceAt<const AnimationClip>(const std::string& path);    ///< "Animations/Waltz"

/// Plays clips on a body in eight layers, blended state by state.
class Animator : public Component {
public:
    enum Layer { Base, UpperBody, LeftArm, RightArm, LeftHand, RightHand, Additive, OverRide, Layers };

    /// What a layer is in. `time` counts clip lengths and is not wrapped: 2.25 is in the third round.
    struct State {
        std::string name;                      ///< as it was asked for
        float       time = 0, length = 0;
        bool        loops = false;
    };

    float       Speed = 1;
    std::string DefaultState;                  ///< played when it wakes, and again after rebind()
    bool        RootMotion = false;            ///< walks its object along; else whoever moves it asks rootStep()
    bool        UpdateWhenUnseen = false;      ///< unseen bodies keep time and events, but no pose

    /// "Sit.Movement" in any layer; a first word that names a layer means it: "OverRide.Smile". No name empties the layer.
    /// A state that nobody has made yet leaves the pose, warns once, and still raises the end events.
    void  play(const std::string& state, int layer = Base, float blendSeconds = 0.2f, float startTime = 0);
    State current(int layer = Base) const;     ///< while it blends, still the one that is left
    State next(int layer = Base) const;        ///< the one being blended to; no name if none
    bool  blending(int layer = Base) const;
    bool  is(const std::string& state, int layer = Base) const;
    bool  hasState(const std::string& state) const;
    State beginning(const std::string& state, int layer = Base) const;   ///< how it would be played, whatever the layer shows

    float layerWeight(int layer) const;
    void  setLayerWeight(int layer, float weight);

    /// Damped values move on by each call. Where a state is called "Open=true" or "State=2", setting that plays it.
    void  setFloat(const std::string& name, float value, float dampSeconds = 0);
    void  setInt(const std::string& name, int value);
    void  setBool(const std::string& name, bool value);
    float getFloat(const std::string& name) const;       ///< 0 if never set
    int   getInt(const std::string& name) const;

    /// Puts a clip into a named slot: states that play the slot play the clip, from where they are.
    /// State "Dance" plays slot "Dance" or "Dance Empty". No clip empties it.
    void  replaceClip(const std::string& slot, AnimationClipRef clip);
    AnimationClipRef clipIn(const std::string& slot) const;

    Ref<Object> bone(Bone role);               ///< none where the body lacks it
    bool  isHuman();
    void  rebind();                            ///< after the tree of bones has changed; starts anew
    void  setSkeleton(const std::string& kind);   ///< whose states it plays: "human", "animal", …
    const std::string& skeleton() const;
    Vec3  rootStep() const;                    ///< how far the clip walked in this frame, in the world
    Quat  rootTurn() const;
    Vec3  pace() const;                        ///< metres a second, by the body's axes, at which the feet do not slide now
    void  update(float seconds);               ///< at once, apart from the frame
    void  restPose();
    bool  posed() const;                       ///< in this frame: only then IK may bend on

    void onWake() override;
    void onEnable() override;
    void onDisable() override;
    Animator();
    ~Animator() override;

    struct Playing;
    struct Rest {                              ///< where a bone stood before any clip moved it
        Ref<Object> bone;
        Vec3        at, size;
        Quat        turn;
    };
    std::vector<Rest> Rests;                   ///< filled by itself; copies of a moving body need it

private:
    std::unique_ptr<Playing> playing_;
};
