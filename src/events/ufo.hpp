#pragma once
#include "events/mission.hpp"
#include "events/ufo_waves.hpp"
#include "platform/component.hpp"
#include "platform/list.hpp"

class Health;

/// Something hovers over the town from eight in the evening until three.
class UFOManager : public Component {
public:
    static inline Ref<UFOManager> Instance;

    Ref<Object>              UFOObj;
    std::vector<Ref<Object>> UFO_RandomPoint;          ///< where it appears and flies
    bool Showed = false, GameClear = false;            ///< it is out; it was defeated this night

    void CharacterBeginCheck();
    void CharacterHide();

    void onWake() override { Instance = this; }
    void onStart() override;
    void Watch();

private:
    void CharacterShow();
};

/// The invasion that the player calls. Whoever has won one is offered the next, with more and stranger guests.
class UFOMissionManager : public Component {
public:
    static inline Ref<UFOMissionManager> Instance;

    std::vector<Ref<Object>> EventPoints;              ///< where each level's first enemy appears
    List<Ref<Object>>        Enemies;                  ///< whose defeat wins the mission
    List<Ref<Object>>        Makers;                   ///< all others that belong to it
    int  Level = 1;
    bool missionCleared = false;

    void Ask(bool octopuses);                          ///< whether to begin one, or to give up the one that runs
    void Answer(int option, bool octopuses);
    bool MayAsk(bool octopuses) const;                 ///< nothing runs, or one of them
    void EventStart(int level);
    void MakeEnemy();
    bool ClearCheck();
    void HideMakers();
    void HideInvoke();                                 ///< it is over, however it ended

    Ref<Object>               GetEnemyObj(UFOEnemyKind kind);
    const std::vector<Waves>& GetWaves(UFOWaveKind kind) const;
    void                      Joined(Ref<Object> enemy, const Object& caller, bool again);       ///< somebody called it, perhaps again and again

    void onWake() override { Instance = this; }
    void onLateStep() override;                        ///< an arrow over the player leads to whom to beat next

private:
    void count(const Ref<Object>& enemy);
    void OneLess();
    friend struct UFOMissionRegistration;

    Ref<Object> first_;                                // with which the invasion began
    int  coming_ = 0, beaten_ = 0;                     // all that its programme calls, and it; those who have had enough
    bool givesUp_ = false;                             // if she says yes
    mission::WayTo way_;
};
