#pragma once
#include "npc/fighter.hpp"

class VehicleBaseController;

/// Whom somebody follows, and who follows it.
class Companion : public Fighter {
public:
    // ---- Its leader ----
    bool        DefendHuman = false, DefendReturned = false;   ///< it follows somebody; it fights for them
    Ref<Object> DefendCharacter, DefendPoint;
    bool        isHoldHands = false;
    float       FollowBeginDistance = 50;              ///< squared; a sitting companion gets up beyond it
    bool        DebugTalk = false;                     ///< says aloud what it is about

    // What the leader began and it does as well, as soon as it can
    bool isDefendCharaDrive = false, isDefendCharaSit = false, isDefendCharaSleep = false, isDefendCharaOrder = false,
         isDefendCharaEat = false, isDefendCharaRide = false, isDefendCharaVehicle = false;

    void DefendStart(Ref<Object> leader, bool standUp, bool takeFollowSlot);
    bool PassDefendToMount(Ref<Object> leader);
    void CallFriends(Ref<Object> attacker);            ///< those at its side defend it
    Ref<VehicleBaseController> SearchVehicleCol(Vec3 point, float radius);     ///< a free one, the nearest to the player

    // ---- Who follows it ----
    List<Ref<CharacterAI>> Followers;
    List<Ref<Object>>      OtherTrm;                   ///< places beside this leader

    void FollowerCheck(bool chain);

protected:
    void UpdateDefend();
    void UpdateFollow();                               ///< a step of its way after whoever it is after
};
