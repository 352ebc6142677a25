#pragma once
#include "platform/component.hpp"

#include <vector>

/// Remembers which things lying about in the world were taken. They are what stands below it, unless a scene says otherwise;
/// saved games rely on their order.
class PickupItemActiveManager : public Component {
public:
    static inline Ref<PickupItemActiveManager> Instance;

    std::vector<Ref<Object>> Items;
    std::vector<bool>        ItemFlag;                 ///< true: taken

    void Save();
    bool Load();
    void CheckItemVisible();

    void onWake() override;
    void onStep() override;
};

/// The same for money.
class MoneyActiveManager : public Component {
public:
    static inline Ref<MoneyActiveManager> Instance;

    std::vector<Ref<Object>> Moneys;
    std::vector<bool>        MoneyFlag;

    void Save();
    bool Load();
    void CheckMoneyVisible();

    void onWake() override;
    void onStep() override;
};

/// A place where money waits for whoever gets there, the first time more than later.
class MoneyActiveTrigger : public Component {
public:
    Ref<Object> MoneyObj, MoneyObjAfter;
    bool        CarOnly = false, GotFlag = false;

    void onTriggerEnter(const Contact& visitor) override;
};
