#pragma once
#include "people/abilities/ability.hpp"

#include <vector>

class Sit;
class SleepObject;

/// Lies down in a bed that nobody else has.
class Sleep : public Ability {
public:
    Ref<SleepObject> m_SleepObject, m_SleepEventObject;
    Ref<Object>      SleepChara;                       ///< a baby to be put to bed
    std::vector<std::string> AnimeName{"bed_01"};      ///< taken in turn
    int              AnimeNum = 0;
    std::string      isAnimeName;
    float            Zure = 0;                         ///< metres to the side
    bool             FallON = false, CIK_ON = false;
    Ref<Sit>         m_Sit;

    void SetSleepObject(Ref<SleepObject> sleepObj);
    void ShowMark() const;                             ///< over the head, as long as it sleeps and the player wants to see it

    std::string Prompt() const override { return m_Active ? "Action:Wake up" : "Action:Sleep"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& bed) override;
    bool        CanStartAbility() override;
    bool        CanHaveItemEquipped() const override { return false; }
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override;
    bool        Move() override { return false; }

    void onWake() override;

private:
    Ref<SleepObject> BedToTake() const;
    bool IsPlainAnimal() const;
    void PutToBed(Object& baby);
    void InPosition();
    void MeetBed(bool on);
    void DefenderSleepInvoke();
    friend struct SleepRegistration;
    Vec3 stoodAt_;                                     // before it lay down
};
