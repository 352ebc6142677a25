#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "zones/switch_select_trigger.hpp"

#include <vector>

class Body;
class Health;
class SwitchSelectTrigger;

/// The cooking class, its cutlery and its anglerfish, who have other plans.
class KateikaManager : public Component {
public:
    static inline Ref<KateikaManager> Instance;

    std::vector<Ref<Object>> Ankous, KnifeFork, Hashi, Spoons;
    bool AnkouCooked = false;                          ///< the class itself has put the fish back: their end counts for nobody
    bool AnkouClearFlag = false;                       ///< all were beaten since then

    void AnkouCookSet();                               ///< ready for the pot, each on its board
    void AnkouLifeReset();                             ///< alive again
    bool CheckClear(Ref<Object> creature);
    void KnifeForkVisible(bool on);
    void HashiVisible(bool on);
    void SpoonVisible(bool on);
    void LetEat();                                     ///< everybody who sits in its room

    void onWake() override { Instance = this; }
    void onStart() override;

private:
    struct Board {
        Ref<Object> board;
        Vec3        at;
    };
    std::vector<Board> boards_;                        // whose fish it is, in their order
};

/// What stands on the blackboards.
class SchoolItagakiManager : public Component {
public:
    static inline Ref<SchoolItagakiManager> Instance;

    Ref<Object> Itagaki_Sugaku, Itagaki_Eigo, Itagaki_Kokugo;
    std::vector<Ref<Object>> ItagakiPos;               ///< where teachers write: two columns, three rows

    void ResetKokugo();
    void ResetEigo();
    void ResetSugaku();
    void ResetAll();

    void onWake() override { Instance = this; }
};

/// A field of prank mines.
class JiraiEventManager : public Component {
public:
    static inline Ref<JiraiEventManager> Instance;

    std::vector<Ref<Object>> Jirais1;

    void CheckTrophy();

    void onWake() override { Instance = this; }
};

/// On each mine: tells when it is gone.
class JiraiEventCheck : public Component {
public:
    void onDisable() override;
};

/// The archery target reacts once.
class KyudoMatoTrigger : public Component {
public:
    void onTriggerEnter(const Contact& arrow) override;
};

/// Here the player can lift weights.
class DanbelTrigger : public ActionTrigger {
public:
    DanbelTrigger() { atype = GenericActionType::Danberu; }
};

/// Objects that several events need.
class EventObjManager : public Component {
public:
    static inline Ref<EventObjManager> Instance;

    Ref<Object>              ZeimuKakusiLight;
    Ref<SwitchSelectTrigger> ZeimuKakusiSwitchTrigger;

    void onWake() override { Instance = this; }
};
