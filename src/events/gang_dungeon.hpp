#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class BotangumiDungeonEventTrigger;

/// Who comes in the gang's hideout.
enum class DungeonEnemy { Worker, RocketMember, Boss, KatanaMember, TireRobot, SpecialBoss };

/// The building over the gang's tower. It stands only while the player is inside.
class BotangumiDungeonManager : public Component {
public:
    static inline Ref<BotangumiDungeonManager> Instance;

    List<Ref<Object>> SpawnedEnemies, Bosses;          ///< no bosses: none is alive
    Ref<Object>       BotangumiInsideObj;
    std::string       InteriorPath = "Building/Botangumi/botangumiinside";
    Ref<BotangumiDungeonEventTrigger> momoTrigger;     ///< sends help while a boss stands
    int               SpawnSerial = 0;
    bool              CarsWereShown = true;            ///< when the player went in

    void MakeBuilding();
    void ResetBuilding();
    void CarONOFF(bool show);
    void MakeMob(const Object& point, DungeonEnemy kind);
    void DestroyMob();
    bool CheckAllBossDefeat() const;
    int  CheckAllEnemiesDefeat();                      ///< how many still stand
    void BossReinforceCheck();
    void RestoreBattleMusic();
    void BossBeaten();

    void onWake() override { Instance = this; }
};

enum class DungeonStage {
    Event1_MakeSagyoin, Event2_ObjON, Event3_FireON, Event4_MakeKumiinRocket, Event5_MakeKumiinKatana, Event6_MakeTire, Event7_MakeKumityo,
    Event8_MakeKumityoSP, Event9, Event10, Event11
};

/// A stage of the hideout: something happens when the player gets there.
class BotangumiDungeonEventTrigger : public Component {
public:
    DungeonStage             eventType = DungeonStage::Event1_MakeSagyoin;
    std::vector<Ref<Object>> TargetObj, TargetTrm;     ///< what appears; where somebody does
    std::vector<std::string> MesString;                ///< notices
    bool SwitchON = false, AnyNumberOfTimes = false;   ///< it has happened; it may happen again
    bool AddToManager = false;                         ///< sends help for the boss

    void MakeMobRoutine();

    void onWake() override;
    void onTriggerEnter(const Contact& guest) override;

private:
    Routine MakeMob(DungeonEnemy kind);
    void    show(const char* sound);
};

enum class EventWarpType { BotangumiDungeonEnter, BotangumiDungeonExit1, BotangumiDungeonExit2 };

/// Into the hideout or out of it, by the action button.
class EventWarpTrigger : public Component {
public:
    EventWarpType etype = EventWarpType::BotangumiDungeonEnter;
    bool          Debug = false;                       ///< open from the beginning

    void onStart() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;
};

/// Where the camera leaves the hideout for good.
class BotangumiInsideExitTrigger : public Component {
public:
    void onTriggerLeave(const Contact& guest) override;
};
