#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>

class CharacterAI;
class RigidbodyCharacterController;

/// Plays a state from the start, and again whenever told to.
class SimpleAnimeTestAnimator : public Component {
public:
    std::string state;
    bool        Change = false;

    void onStart() override;
    void onStep() override;
};

/// Lets its character play a state or a generic ability.
class AnimeGenericPlayTest : public Component {
public:
    bool        GenericAnime = false, ReplayON = false;
    std::string GenericName;

    void onStart() override;
    void onStep() override;

private:
    void play();
    Ref<RigidbodyCharacterController> motor_;
};

class AnimePlayFromTheMiddle : public Component {
public:
    std::string AnimeState;
    float       NormalizedTime = 0;

    void onStart() override;
};

/// Starts the scene that it is part of, each time from the same place.
class AnimeStartParent : public Component {
public:
    std::string stateName;
    Vec3 startPosition;
    Quat startRotation;
    bool started = false;

    void AnimeStart();
};

/// Begins as soon as somebody looks, unless the character has a quarrel to settle.
class GenericAnimeStartOnEnable : public Component {
public:
    std::string BaseAnimeName, UpperAnimeName;
    bool        Blush = false, DestroyOnStart = true;

    void StartAnime();

    void onSeen() override;
};

/// Dances while somebody looks.
class TestTeddyDanceGenericStart : public Component {
public:
    void StartDance();

    void onSeen() override;
    void onUnseen() override;
};
