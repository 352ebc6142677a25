#pragma once
#include "people/abilities/ability.hpp"
#include "people/abilities/character_height_type.hpp"
#include "platform/list.hpp"

class SitObject;

/// Sits down on seats of all kinds, and gets up again with everything as it was.
class Sit : public Ability {
public:
    using CharacterHeightTypeID = ::CharacterHeightTypeID;

    CharacterHeightTypeID CharacterHeightType = CharacterHeightTypeID::Middle2, CharacterHeightOriginal = CharacterHeightTypeID::Middle2,
                          HeightOriginal = CharacterHeightTypeID::Middle2;
    uint32_t       m_SitLayer = 0;                     ///< none: the layer "Sit"
    float          m_MountDistance = 1, m_MinMoveToTargetSpeed = 1;
    Ref<SitObject> m_SitObject, m_SitEventObject;
    int            Sitting = -1;                       ///< the chair that it took
    int            m_RideID = 0;                       ///< 1 once it sits
    bool           isSat = false, SatOnFlag = false, FallON = false, CIK_ON = false;
    Ref<Object>    ParentBU, DisableObject;
    Vec3           Cscale;

    void SetSitObject(Ref<SitObject> sitObj);
    void SetHeight(CharacterHeightTypeID tID, bool ChangeOriginal);
    void SetSmall(bool on);
    void AddTorque(float t);

    std::string Prompt() const override { return m_Active ? "Action:Get up" : "Action:Sit"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& seat) override;
    bool        CanStartAbility() override;
    bool        CanHaveItemEquipped() const override { return false; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override;

    void onWake() override;

private:
    Ref<SitObject> SeatAhead() const;
    Ref<SitObject> SeatToTake() const;
    void ChangeSeat();
    void PlayerSitsDown(SitObject& seat);
    void ServeDish(SitObject& seat);
    void OtherSitsDown(SitObject& seat);
    void FriendsSitToo(SitObject& seat);
    void InPosition();
    void PlaceAnimal(const SitObject& seat);
    void PutBagDown(SitObject& seat);
    void PlayerGetsUp(SitObject& seat);
    void RestoreBody(const SitObject& seat);
    void StepAway();
    Routine Rise(Vec3 to);
    void LeaveParent();
    void MeetSeat(const SitObject& seat, bool on);
    void MeetSeatAgain();
    void AnimeOFFInvoke();
    void isSatON();
    void isSatON_Mob();
    void SetParentNull();
    friend struct SitRegistration;

    Ref<SitObject> seat_, left_;                       // on which it sits, whatever it is offered next; which it may still stand in
    Ref<Object>    place_;                             // on its seat
    RoutineHandle  rising_;
    float          size_ = 1;                          // in which it sat last
    bool           stickRested_ = false;               // since it sat down: who still walks did not mean to leave
};
