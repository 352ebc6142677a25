#pragma once
#include "platform/component.hpp"

#include <vector>

/// Remembers which things lying about in the world were taken.
class PickupItemActiveManager : public Component {
public:
    static inline Ref<PickupItemActiveManager> Instance;

    std::vector<Ref<Object>> Items;
    std::vector<bool>        ItemFlag;                 ///< true: taken

    void Save();
    bool Load();
    void CheckItemVisible();

    void onWake() override { Instance = this; }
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

    void onWake() override { Instance = this; }
};
