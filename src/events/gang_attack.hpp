#pragma once
#include "platform/component.hpp"

#include <vector>

/// The Botan-gumi's showdown round its tower: members shoot from everywhere, and the boss stands on top.
class BuildingBreakManager : public Component {
public:
    static inline Ref<BuildingBreakManager> Instance;

    std::vector<Ref<Object>> BotangumiPoints, BotangumiAddPoints;      ///< where the first ones stand, and those who come to help
    Ref<Object>              KumityouMomoPoints, KumityoObj;           ///< the boss's place; the boss
    Ref<Object>              DefendPoint;              ///< where they go back to when a chase is over
    std::vector<Ref<Object>> gangMobs;
    int  BotangumiCnt = 0, maxGangMembers = 20;        ///< how many have come, and how many there are
    bool gangShown = false;

    void BotangumiVisible();                           ///< it begins, once
    void StartEvent(const Object& point, bool sniper, int kind);       ///< somebody comes because a building broke
    bool BossIsBeaten() const;
    void SpawnBoss();
    void BossOnTowerNotice();
    void BotangumiAddInvoke();
    void BossBeaten();
    void EndAttack();
    void Watch();                                      ///< whether the player has given up

    void onWake() override { Instance = this; }
    void onStart() override;

private:
    Ref<Object> MakeMob(const char* who, const Object& point, bool sniper = true);
};

/// Whoever comes here starts it.
class Event_BotangumiAtackStart : public Component {
public:
    void AttackStart(int);

    void onTriggerEnter(const Contact& guest) override;
};
