#pragma once
#include "platform/component.hpp"

/// The UFO that roams the town at night.
class UFOManager : public Component {
public:
    static inline Ref<UFOManager> Instance;

    void CharacterBeginCheck();
    void CharacterHide();

    void onWake() override { Instance = this; }
};

/// The invasion that the player calls.
class UFOMissionManager : public Component {
public:
    static inline Ref<UFOMissionManager> Instance;

    void EventStart(int level);
    void HideInvoke();

    void onWake() override { Instance = this; }
};

/// How the invaders move and fight.
class UFO_AI : public Component {
public:
    void Damage();
};
