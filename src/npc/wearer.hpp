#pragma once
#include "npc/companion.hpp"

enum class ClothType;

/// What somebody has on. Every outfit is a body of its own, and the own one waits until it is wanted back.
class Wearer : public Companion {
public:
    bool        isClothChanged = false;
    ClothType   isClothType{};
    Ref<Object> RestoreCloth, NewCloth;                ///< the body to change back to, the body moved to

    bool ChangeCloth(ClothType cloth, bool stopMoving, bool sayRefusal, bool flagA, bool flagB);
    void ChangeClothStart(ClothType cloth);
    bool ResetCloth(bool stopFirst, bool flagB);
    bool CanResetCloth() const;
};
