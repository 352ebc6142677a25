/*
 * Registers UnLockItemShopping and ties its two fields to the names used for them.
 */
#include "inventory/unlock_item_shopping.hpp"

#include "save/unlock_type.hpp"

static const Register<UnLockItemShopping> type("UnLockItemShopping", [](Fields<UnLockItemShopping>& it) {
    it.field("unlockType", &UnLockItemShopping::unlockType);
    it.field("UnlockNum", &UnLockItemShopping::UnlockNum);
});
