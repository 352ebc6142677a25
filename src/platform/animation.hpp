#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <map>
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
Bone               boneNamed(const std::string& name);   ///< throws if unknown

/// Keys by role, played on everybody, with events at marked times. Files: content/motions/*.txt.
class AnimationClip;
using AnimationClipRef = std::shared_ptr<const AnimationClip>;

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

    float Speed = 1;
    bool  RootMotion = false, UpdateWhenUnseen = false;

    /// "Sit.Movement" in any layer; a first word that names a layer means it: "OverRide.Smile".
    /// A state that nobody has made yet leaves the pose, warns once, and still raises the end events.
    void  play(const std::string& state, int layer = Base, float blendSeconds = 0.2f, float startTime = 0);
    State current(int layer = Base) const;
    State next(int layer = Base) const;        ///< the one being blended to; no name if none
    bool  blending(int layer = Base) const;
    bool  is(const std::string& state, int layer = Base) const;
    static bool hasState(const std::string& state);

    float layerWeight(int layer) const;
    void  setLayerWeight(int layer, float weight);

    void  setFloat(const std::string& name, float value, float dampSeconds = 0);
    void  setInt(const std::string& name, int value);
    void  setBool(const std::string& name, bool value);
    void  setTrigger(const std::string& name);
    float getFloat(const std::string& name) const;
    int   getInt(const std::string& name) const;
    bool  getBool(const std::string& name) const;

    /// Puts a clip into a named slot: states that play the slot play the clip.
    void  replaceClip(const std::string& slot, AnimationClipRef clip);
    AnimationClipRef clipIn(const std::string& slot) const;

    Ref<Object> bone(Bone role) const;         ///< none where the body lacks it
    bool  isHuman() const;
    void  rebind();                            ///< after the tree of bones has changed
    void  setSkeleton(const std::string& kind);   ///< "human", "dog", …: which roles the bones take
    const std::string& skeleton() const;
    Vec3  rootStep() const;                    ///< how far the clip moved in this frame, where RootMotion is on
    Quat  rootTurn() const;
    void  update(float seconds);               ///< at once, apart from the frame
    void  restPose();

    void onWake() override;
    void onDestroy() override;
    Animator();
    ~Animator() override;

private:
    friend struct AnimationParts;
    struct Playing;
    std::unique_ptr<Playing> playing_;
};
