#include "core/localize.hpp"
#include "looks/character_base_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/school_bag.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"

// Changing clothes. Every outfit is a body of its own; the own one waits until it is wanted back.

static void letGoOfHands(const Wearer& who) {
    if (who.isHoldHands && HandIKManager::Instance) HandIKManager::Instance->EndHoldHands();
}

/// The first change of several remembers the own body.
static bool wear(Wearer& who, ClothType cloth, bool stopMoving, bool copyHideDistance, bool linkNewBody) {
    bool first = !who.RestoreCloth;
    if (first) who.RestoreCloth = who.object();
    auto wardrobe = CharacterBaseManager::Instance;
    bool changed = wardrobe && wardrobe->ChangeCloth(who.object(), cloth, {}, stopMoving, copyHideDistance, linkNewBody, true);
    if (changed) who.isClothChanged = true;
    else if (first) who.RestoreCloth = {};
    return changed;
}

bool Wearer::ChangeCloth(ClothType cloth, bool stopMoving, bool sayRefusal, bool flagA, bool flagB) {
    letGoOfHands(*this);
    if (isClothType == cloth) return false;
    if (stopMoving) StopMove(false);
    if (wear(*this, cloth, stopMoving, flagA, flagB) || !sayRefusal) return true;
    if (m_chatEvent) m_chatEvent->Chat(Localize::FindChat("着替えたくない。"));
    return false;
}

void Wearer::ChangeClothStart(ClothType cloth) { wear(*this, cloth, false, false, false); }

bool Wearer::CanResetCloth() const { return RestoreCloth != nullptr; }

/// Only once the own body has taken over does this one go.
bool Wearer::ResetCloth(bool stopFirst, bool flagB) {
    if (!RestoreCloth) return false;
    letGoOfHands(*this);
    auto own = RestoreCloth;
    if (own->name() == object()->name()) {
        RestoreCloth = {};
        return false;
    }
    if (stopFirst) StopMove(false);
    auto wardrobe = CharacterBaseManager::Instance;
    if (!wardrobe || !wardrobe->ChangeCloth(object(), ClothType::SeihukuB, own, stopFirst, false, flagB, true)) return false;
    isClothChanged = false;
    auto other = own->get<CharacterAI>();
    other->Plays.end();                                // it was about to dance when it changed
    other->isClothChanged = false;
    if (other->KabanTrm && !other->KabanTrm->activeSelf()) wearSchoolBag(*other->KabanTrm, other->ChestTrm);
    RestoreCloth = {};
    object()->setActive(false);
    return true;
}
