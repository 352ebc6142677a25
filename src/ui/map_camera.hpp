#pragma once
#include "events/open_hours.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class Canvas;

/// A camera high above the player, and the marks that float between it and the people they stand for.
class TownMap : public Component {
public:
    static inline List<Ref<Object>> Goals;             ///< where a game sends the player

    Ref<Object> MarkEnemy, MarkGreen, MarkHeart, MarkGoal, MarkParent, MapCanvas;
    List<Ref<Object>> EnemyMarks, BestFriendMarks, GoalMarks;
    int MarkCount = 0;                                 ///< that the last pool needed

protected:
    void close();
    void placeCamera();
    void markAttackers();
    void markGoals();

    /// One mark over each; who is gone has none, and marks too many go too.
    void mark(List<Ref<Object>>& marks, const List<Ref<Object>>& people, const Ref<Object>& sign);
};

/// A name on the map. What has hours stands there only then: it is on now.
class MapName : public Component {
public:
    Vec3        At;                                    ///< in the town
    OpenHours   Hours;
    Ref<Object> Event;                                 ///< or those of an event
    bool        SchoolDays = false;                    ///< not on Sundays
    bool        OwnSeat = false;                       ///< over the player's place in their classroom, wherever that is
    bool        OwnClub = false;                       ///< over that of their club

    bool isOn() const;
    Vec3 place() const;
};

/// The map that the player opens: time stands still, and so do its marks. It shows the whole quarter that one is in.
class MapCamera : public TownMap {
public:
    static inline Ref<MapCamera> Instance;

    Ref<Object> MarkEnemyRunaway, Names, You;          ///< all the names, and what stands beside the player's mark
    List<Ref<Object>> RunawayMarks;

    void Show(bool on);

    void onWake() override { Instance = this; close(); }

private:
    void cover(bool on);
    void showQuarter();
    void writeNames();
    void markEnemies();
    std::vector<Ref<Canvas>> covered_;
};

/// A small one in the corner while a mission runs: time goes on, and the marks with it.
class MapCameraEvent : public TownMap {
public:
    static inline Ref<MapCameraEvent> Instance;

    int RefreshPhase = 0;                              ///< it is laid out anew on every second frame

    void Show(bool on);

    void onWake() override { Instance = this; close(); }
    void onLateStep() override;
};
