#pragma once
#include "platform/component.hpp"

#include <vector>

class SwitchSelectTrigger;

/// The cooking class and its anglerfish.
class KateikaManager : public Component {
public:
    static inline Ref<KateikaManager> Instance;

    std::vector<Ref<Object>> Ankous, KnifeFork, Hashi, Spoons;
    bool AnkouCooked = false, AnkouClearFlag = false;

    void AnkouCookSet();
    void AnkouLifeReset();
    bool CheckClear(Ref<Object> creature);

    void onWake() override { Instance = this; }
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

/// Objects that several events need.
class EventObjManager : public Component {
public:
    static inline Ref<EventObjManager> Instance;

    Ref<Object>              ZeimuKakusiLight;
    Ref<SwitchSelectTrigger> ZeimuKakusiSwitchTrigger;

    void onWake() override { Instance = this; }
};
