#pragma once
#include "platform/component.hpp"
#include "save/unlock_type.hpp"

#include <vector>

/// Stands there only once its outfits are unlocked.
class VisibleObjOnUnlockCloth : public Component {
public:
    std::vector<int> LockNums{-1, -1};                 ///< an outfit of each playable body; -1 for none

    bool Check() const;
    void CheckStart(bool registers);                   ///< who stays hidden is asked again after each unlock
    void DelayedCheck() { CheckStart(true); }

    void onStart() override;
};

/// Shows that something is still locked.
class VisibleObjUnlock : public Component {
public:
    UnlockType            unlockType = UnlockType::EquipItem;
    int                   num = 0;

    void Check();

    void onStep() override;
};
