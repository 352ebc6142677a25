#include "looks/unlock_markers.hpp"

#include "platform/enum_members.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "save/setting_manager.hpp"
#include "town/town_outfits.hpp"

static const RegisterMembers<UnlockType, UnlockType::Ears> unlockTypes;
static const Register<VisibleObjOnUnlockCloth> outfits("VisibleObjOnUnlockCloth", [](Fields<VisibleObjOnUnlockCloth>& it) {
    it.field("LockNums", &VisibleObjOnUnlockCloth::LockNums);
    it.handler("DelayedCheck", &VisibleObjOnUnlockCloth::DelayedCheck);
});
static const Register<VisibleObjUnlock> things("VisibleObjUnlock", [](Fields<VisibleObjUnlock>& it) {
    it.field("unlockType", &VisibleObjUnlock::unlockType);
    it.field("num", &VisibleObjUnlock::num);
});

using Settings = SettingManager;

static bool isLocked(const std::vector<bool>& locks, int item) { return item < 0 || static_cast<size_t>(item) >= locks.size() || locks[static_cast<size_t>(item)]; }

// ---- There once the outfit is ----

void VisibleObjOnUnlockCloth::onStart() { later("DelayedCheck", 2); }

bool VisibleObjOnUnlockCloth::Check() const {
    const std::vector<bool>* ofBody[] = {&Settings::LockClothingBoy, &Settings::LockClothingGirl, &Settings::LockClothingChildBoy, &Settings::LockClothingChildGirl};
    bool open = false;
    for (size_t i = 0; i < LockNums.size(); i++) {
        if (LockNums[i] == -1) continue;
        if (i >= std::size(ofBody)) return open;
        if (isLocked(*ofBody[i], LockNums[i])) return false;
        open = true;
    }
    return open;
}

void VisibleObjOnUnlockCloth::CheckStart(bool registers) {
    bool open = Check();
    if (auto town = TownOutfits::here(); town && registers && !open) {
        auto& waiting = town->visibleObjOnUnlockCloth;
        std::erase_if(waiting, [](auto& one) { return !one; });
        waiting.push_back(this);
    }
    object()->setActive(open);
}

// ---- There while something is locked ----

void VisibleObjUnlock::onStep() {
    Check();
    setEnabled(false);
}

void VisibleObjUnlock::Check() {
    logInformation("Unlock A " + enumName(unlockType) + " num " + std::to_string(num));
    const std::vector<bool>* locks = nullptr;
    switch (unlockType) {
    case UnlockType::None: return object()->setActive(false);
    case UnlockType::Mask: locks = &Settings::LockMask; break;
    case UnlockType::Glasses: locks = &Settings::LockGlasses; break;
    case UnlockType::HairAcce: locks = &Settings::LockHairAcce; break;
    case UnlockType::Wings: locks = &Settings::LockWings; break;
    case UnlockType::Tail: locks = &Settings::LockTail; break;
    case UnlockType::EquipItem: locks = &Settings::LockEquipItem; break;
    default: return;
    }
    object()->setActive(isLocked(*locks, num));
}
