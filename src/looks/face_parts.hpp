#pragma once
#include "platform/component.hpp"

#include <vector>

class Animator;
class CharacterAI;
class CharacterStatus;
class Renderer;
class RigidbodyCharacterController;

/// Tells which face this is.
class FaceNum : public Component {
public:
    int  num = 0;
    bool Dummy = false;                                ///< a stand-in, gone in the maker

    void onWake() override;
    void onEnable() override;
};

/// Blinks once when it starts: what is shown hides for a moment, and the other way round.
class MeshBlink : public Component {
public:
    std::vector<Ref<Renderer>> renderers;

    void onStart() override;
    void BlinkBack();

private:
    void flip();
};

/// Wakes somebody up when the face comes into view.
class IsRenderedFace : public Component {
public:
    Ref<Animator>         animator;
    Ref<CharacterAI>      ai;
    Ref<RigidbodyCharacterController> controller;
    Ref<Object>           hips;

    void onWake() override;
    void onSeen() override;
};
