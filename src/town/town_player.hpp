#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/town_side.hpp"

#include <array>
#include <vector>

class AnimatorMonitor;
class CharacterAI;
class CharacterStatus;
class Fly;
class HealthMonitor;
class Inventory;
class Object;
class Ride;
class RigidbodyCharacterController;
class Sit;
class SkinnedShape;
class Sleep;

/// The body that the player steers, and how it hands over to another one.
class TownPlayer : public TownSide<TownPlayer> {
public:
    static inline bool SwimModeNow = false, DiveModeNow = false, SwimModeCancel = false;

    Ref<Object>                       m_Character, m_Charactertransform;
    Ref<CharacterStatus>              m_CharacterStatus;
    Ref<CharacterAI>                  m_CharacterAI;
    Ref<RigidbodyCharacterController> m_CharacterController;
    Ref<Inventory>                    m_CharacterInventory;
    Ref<AnimatorMonitor>              m_CharacterAnimatorMonitor;
    Ref<Fly>   m_Fly;
    Ref<Sleep> m_Sleep;
    Ref<Sit>   m_Sit;
    Ref<Ride>  m_Ride;
    int  m_CharaNum = 1;                               ///< 0 the boy, 1 the girl, then the other playable ones
    std::vector<Ref<Object>> ChangeCharacter;          ///< the playable bodies; entries may be empty
    std::vector<int>         pid;                      ///< their roster ids, -1 for none
    Ref<Object> BunshinObj, BlobShadow;
    Ref<HealthMonitor> m_HealthMonitor;
    std::array<Ref<Object>, 2> CanvasMark_MySeat;
    bool  ChangeCharaAION = true, isCharacterSitting = false, isCharacterSat = false;
    Vec3  cPos;                                        ///< the player's position, taken this frame
    float Mx = 0, My = 0, Mz = 0;

    void ChangeSelectCharacter(int index, bool full);
    void SwitchPlayerCharacter(int index);
    void DelBunshin();
    void SkinnedMeshRendererVisible(bool on);
    void CharacterUnVisible(Ref<Object> character);
    void UnequipPlayerItem();
    Ref<Object> GetCharacterObjFromID(int id);
    static bool Steers(const Object& body);            ///< who is played now
    static bool CanSteer(const Object& body);          ///< and who can be
    int   GetPlayerNum(Ref<Object> character);         ///< 5 for none
    int   GetPlayerNum();
    void  RespawnPlayer();
    float GetDistancePlayer(Vec3 point) const;         ///< squared metres
    bool  InSusiya() const;
    void  MarkOwnSeat();                               ///< over the desk, until its owner sits there

    void  FindBodyParts();
    void  MakeClone();

protected:
    void SwimCancelCheck();

    // Steps that run later by name
    void PlayerLookAtIKOff();
    void CarriedAnimatorOff();
    void CarriedAnimatorRebind();

private:
    void LeaveBody(Object& old, Ref<Object> next);
    void TakeBody(Object& body);
    void LookRoundAfterChange();
    void PickUpCarriedAgain();
    bool PlaysWithPoses() const;
};
