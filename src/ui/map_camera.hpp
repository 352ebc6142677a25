#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

/// The map from above, with friends and attackers marked.
class MapCamera : public Component {
public:
    static inline Ref<MapCamera> Instance;

    Ref<Object> MarkEnemy, MarkEnemyRunaway, MarkGreen, MarkHeart, MarkParent, MapCanvas;
    List<Ref<Object>> EnemyMarks, RunawayMarks, BestFriendMarks;
    int MarkCount = 0;

    void Show(bool on);

    void onWake() override { Instance = this; }
};

/// The same while a mission runs: time goes on, and the marks with it.
class MapCameraEvent : public Component {
public:
    static inline Ref<MapCameraEvent> Instance;

    void Show(bool on);

    void onWake() override { Instance = this; }
};
