/*
 * Declares the components that set characters up at the start. Their flags and lists are filled in
 * from outside, parts are looked up on waking, and the first steps act on them.
 */
#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

class Animator;
class Body;
class CapsuleCollider;
class CharacterAI;
class IsRendered;
class RigidbodyCharacterController;

/// Brings its people into the scene, one a frame.
class CharacterActiveManager : public Component {
public:
    // Activated in this order; empty entries are allowed.
    std::vector<Ref<Object>> ActiveCharacters;

    void onWake() override;
    void onStep() override;

private:
    // Index of the entry to activate next. It never goes back, so the list is worked through once.
    size_t next_ = 0;
};

/// Holds a character still from its first frame on.
class CharacterFreezeOnStart : public Component {
public:
    bool RigidbodyFreeze = true, AnimatorOFF = true, RigidbodyCCOFF = true, AIOFF = true;
    bool ColliderONAfterStart = false, IsRenderOFF = false, MeshON = false, GenericAnimeON = false, CharacterIK_OFF = false,
         MaxFriction = false;
    std::string GenericAnimeBase, GenericAnimeUpper;

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    void IsRenderOFFInvoke();
    void ColliderONInvoke();
    friend struct CharacterSetupRegistration;

    // Looked up in onWake. A character may lack some of these parts, so each use tests for null
    // first.
    Ref<Animator>        animator_;
    Ref<Body>            body_;
    Ref<RigidbodyCharacterController> motor_;
    Ref<CharacterAI>     behaviour_;
    Ref<IsRendered>      seen_;
    Ref<CapsuleCollider> capsule_;
};

/// Hides its object in its first frame.
class CharacterUnActiveOnStart : public Component {
public:
    bool Hidden = false;

    void onStep() override;
};
