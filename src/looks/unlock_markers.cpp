/*
 * Switches objects on or off by what the lock tables say. VisibleObjOnUnlockCloth asks some time
 * after its start, and while hidden it waits in a list of TownOutfits to be asked again.
 * VisibleObjUnlock asks once in its first step and then rests.
 */
#include "looks/unlock_markers.hpp"

#include "platform/enum_members.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/lock_table.hpp"
#include "town/town_outfits.hpp"

static const RegisterMembers<UnlockType> unlockTypes;
static const Register<VisibleObjOnUnlockCloth> outfits("VisibleObjOnUnlockCloth", [](Fields<VisibleObjOnUnlockCloth>& it) {
    it.field("LockNums", &VisibleObjOnUnlockCloth::LockNums);
    it.handler("DelayedCheck", &VisibleObjOnUnlockCloth::DelayedCheck);
});
static const Register<VisibleObjUnlock> things("VisibleObjUnlock", [](Fields<VisibleObjUnlock>& it) {
    it.field("unlockType", &VisibleObjUnlock::unlockType);
    it.field("num", &VisibleObjUnlock::num);
});

// A number outside the table counts as locked.
static bool isLocked(const std::vector<bool>& locks, int item) { return item < 0 || static_cast<size_t>(item) >= locks.size() || locks[static_cast<size_t>(item)]; }

// ---- There once the outfit is ----

void VisibleObjOnUnlockCloth::onStart() { later("DelayedCheck", 2); }

// All outfits named must be unlocked: {3, 7} needs both, {3, -1} just the first body's 3, and {-1,
// -1} stays hidden. The place in the list is the body's number for its table.
bool VisibleObjOnUnlockCloth::Check() const {
    bool open = false;
    for (size_t i = 0; i < LockNums.size(); i++) {
        if (LockNums[i] == -1) continue;
        auto locks = lockTable(UnlockType::Cloth, static_cast<int>(i));
        if (!locks) return open;
        if (isLocked(*locks, LockNums[i])) return false;
        open = true;
    }
    return open;
}

void VisibleObjOnUnlockCloth::CheckStart(bool registers) {
    bool open = Check();
    if (auto town = TownOutfits::here(); town && registers && !open) {
        auto& waiting = town->visibleObjOnUnlockCloth;
        // Those that are gone meanwhile are dropped before this one joins.
        std::erase_if(waiting, [](auto& one) { return !one; });
        waiting.push_back(this);
    }
    object()->setActive(open);
}

// ---- There while something is locked ----

void VisibleObjUnlock::onStep() {
    Check();
    // One look is enough; it looks again if it is enabled anew.
    setEnabled(false);
}

void VisibleObjUnlock::Check() {
    logInformation("Unlock A " + enumName(unlockType) + " num " + std::to_string(num));
    bool ofBodies = unlockType == UnlockType::Cloth || unlockType == UnlockType::Hair;         // the wardrobe marks those
    auto locks = ofBodies ? nullptr : lockTable(unlockType);
    if (unlockType == UnlockType::None) return object()->setActive(false);
    // Without a table, as for clothes and hair, the object stays as it is.
    if (!locks) return;
    object()->setActive(isLocked(*locks, num));
}
