#pragma once
#include "events/timed_event.hpp"
#include "people/character_health.hpp"

#include <vector>

class DoorOpen;
class PathMover;
class RideableObject;

// What each event does besides what all do. The central manager asks each once in a while.

/// The swan boats on the pond of the amusement park. They go round it slowly, with or without passengers.
class SwanManager : public Component {
public:
    static inline Ref<SwanManager> Instance;

    std::vector<Ref<Object>> SwanS;
    std::vector<Vec3>        Points;                   ///< their way, a closed line on the water

    void SwanShow();
    void SwanHide();                                   ///< those that nobody sits on

    void onWake() override { Instance = this; }
    void onStart() override;
    void onStep() override;

private:
    Routine        show();
    RoutineHandle  showing_;
    Ref<PathMover> way_;
    float          travelled_ = 0;
};

/// The riding club's horses. Whoever of the club sits on one rides a round; one that the player rides stays until they get off.
class RidingClubManager : public TimedEvent {
public:
    static inline Ref<RidingClubManager> Instance;

    std::vector<Vec3> Round;                           ///< their way, a closed line

    Ref<RideableObject> SearchHorse();                 ///< a free one, or none

    void onWake() override;
    void onStart() override;
    void onPhysicsStep() override;

protected:
    bool stays(const Object& horse) const override;

private:
    void lead(Object& horse, Object& rider, Vec3& at, Vec3 to);
    std::vector<Vec3> at_;                             // each horse, as its legs alone would carry it astray
    Ref<PathMover>    way_;
    float             travelled_ = 0;
};

/// Skeleton and statues of the school wake up for the night.
class HoneoManager : public TimedEvent {
public:
    static inline Ref<HoneoManager> Instance;

    Ref<Object>   DoorSyodouFuusa;                     ///< the seal before the statue hall's door
    Ref<DoorOpen> BronzeDoor;                          ///< that door

    HoneoManager() : TimedEvent(0) {}
    void FindDoor();
    void onWake() override;

protected:
    void open() override { seal(false); }
    void close() override { seal(true); }

private:
    void seal(bool on);
};

/// The heroes' show in the park, and the child who got lost in it.
class SentaiManager : public TimedEvent {
public:
    static inline Ref<SentaiManager> Instance;

    Ref<Object> RangerWhite() const;
    Ref<Object> RangerYellow() const;
    void EnemyChangeAttackMode();                      ///< heroes and villains forget the script

    void CharacterBeginCheck() override;
    void onWake() override;

protected:
    void open() override;                              ///< the stage is for those who play
    bool stays(const Object& one) const override;
};

/// The park's exit: whoever brings the lost child here has found it.
class SentaiMaigoExitTrigger : public Component {
public:
    void onTriggerEnter(const Contact& guest) override;
};

/// The wedding in the chapel.
class ChapelEventManager : public TimedEvent {
public:
    static inline Ref<ChapelEventManager> Instance;

    void ResetCharacter();                             ///< the couple back at their places, and cross

    ChapelEventManager() : TimedEvent(4) {}
    void onWake() override;

protected:
    void open() override;                              ///< nobody else stands before the altar
    bool stays(const Object& one) const override;

private:
    Ref<Object> couple(int which) const;
};

/// The chapel's bell hangs until it has had enough. The couple hears it.
class ChapelBellFallTriger : public CharacterHealth {
public:
    bool Fallen = false;

    using CharacterHealth::Damage;
    void Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) override;
    void onCollisionEnter(const Contact&) override;

private:
    void FallCheck();
};

/// The barbecue on the beach.
class BeachBBQManager : public TimedEvent {
public:
    static inline Ref<BeachBBQManager> Instance;

    std::vector<Ref<Object>> ParasolSet, KusiSet;      ///< stand at their places again at each party

    void onWake() override;

protected:
    void open() override;

private:
    struct Place { Ref<Object> thing; Vec3 at; Quat turn; };
    std::vector<Place> places_;
};

/// The skeletons in the canal: once made, they wait there until they are beaten.
class SuiroGaikotuManager : public TimedEvent {
public:
    static inline Ref<SuiroGaikotuManager> Instance;

    void CharacterBeginCheck() override;
    void onWake() override;

protected:
    void onWon() override { won_ = true; }

private:
    bool won_ = false;
};
