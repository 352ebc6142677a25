#pragma once
#include "platform/component.hpp"

/// Basketball, and the ball for whoever dribbles.
class BasketManager : public Component {
public:
    static inline Ref<BasketManager> Instance;

    Ref<Object> BasketBall;

    Ref<Object> Add(Ref<Object> parent);

    void onWake() override { Instance = this; }
};
