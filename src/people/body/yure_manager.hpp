#pragma once
#include "platform/component.hpp"
#include "platform/ik.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

class IsRendered;
class RigidbodyCharacterController;
class YureManager;

/// A bone that sways: its tip lags behind, springs back and sags.
class YureBone : public Component {
public:
    Ref<Object> child;                                 ///< the next bone
    float radius = 0.05f, stiffnessForce = 0.01f, dragForce = 0.4f;
    Vec3  springForce{0, -0.0001f, 0};
    bool  TouchPlayer = false;                         ///< a kite's: the player pushes it away
    Vec3  outwards;                                    ///< hair's: away from the head, in whose axes
    float give = 0;                                    ///< how far it stands off the head, and may fall towards it; 1 is level

    Vec3  restAxis, currTipPos, prevTipPos;
    float springLength = 0;
    Quat  restLocalRotation;
    bool  nearPlayer = false;

    void Refresh();                                    ///< measures the bone anew
    void Reset();
    void Sway(YureManager& manager);

    void onWake() override;
    void onStart() override;

private:
    void keepLength();
    void lieOn(YureManager& manager);
    void fly(YureManager& manager);
};

/// A ball that no tip enters.
class YureCollider : public Component {
public:
    float radius = 0.5f;
};

/// Moves all swaying bones of a model, after its animation.
class YureManager : public Component {
public:
    List<Ref<YureBone>>     yureBones;
    List<Ref<YureCollider>> yureColliders;
    bool ON = true, isKite = false, isSkirt = false;
    bool isPlayer = true;                              ///< the player's switch for swaying hair works on it
    bool UpdateOnIsRendered = false;
    Ref<IsRendered> isRendered;
    Ref<RigidbodyCharacterController> rigidbodyCC;

    void StopYure(bool disable);
    bool CheckDisable() const;                         ///< false once a bone is gone
    void RefreshAll();                                 ///< after its size was changed
    void RefreshBones();
    const List<Ref<YureCollider>>& GetColliders() const { return yureColliders; }
    Vec3 Wind();                                       ///< that reaches whoever wears it

    void onWake() override;
    void onStart() override;
    void onLateStep() override;

private:
    void hang();
    bool wasSeen_ = false, inRoom_ = false;
    int  looksUp_ = 0;                                 ///< frame
};

/// Hair and ribbons that hang on a chain of springs.
class SpringManager : public SpringChain {
public:
    void StopYure(bool disable);
    bool CheckDisable() const { return complete(); }

    void onStart() override;
};
