#pragma once
#include "platform/component.hpp"

enum class UnlockType;

/// What buying the thing it sits on unlocks.
class UnLockItemShopping : public Component {
public:
    UnlockType unlockType{7};                          ///< held items
    int        UnlockNum = 0;
};
