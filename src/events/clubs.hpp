#pragma once
#include "platform/component.hpp"

// Where clubs do what they do.

/// Basketball, and the ball for whoever dribbles.
class BasketManager : public Component {
public:
    static inline Ref<BasketManager> Instance;

    Ref<Object> BasketBall, RandomPoint1, RandomPoint2, ShootPoint1, ShootPoint2;

    Ref<Object> Add(Ref<Object> parent);

    void onWake() override { Instance = this; }
};

class BalletManager : public Component {
public:
    static inline Ref<BalletManager> Instance;

    Ref<Object> RandomPoint1, RandomPoint2;

    void onWake() override { Instance = this; }
};

/// Gymnastics in a group.
class KumitaisouManager : public Component {
public:
    static inline Ref<KumitaisouManager> Instance;

    Ref<Object> RandomPoint1, RandomPoint2;

    void onWake() override { Instance = this; }
};
