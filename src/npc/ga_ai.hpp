#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>
#include <vector>

class Body;
class Health;
class ShopDestroyTrigger;

/// The moths that haunt the convenience store in the late afternoon, and where they settle.
class GaAI_GotoPoints : public Component {
public:
    static inline Ref<GaAI_GotoPoints> Instance;

    Ref<Object> GaObj, GaParentTrm, Clerk;             ///< the first moth, which the others copy; whose store it is
    std::vector<Ref<Object>> PosTen, PosKabe1, PosKabe2, PosKabe3;     ///< below the ceiling, on the walls
    std::vector<Ref<ShopDestroyTrigger>> mShopDestroyTrigger;
    List<Ref<Health>> m_Health;
    List<Ref<Object>> GaObjs;
    int  Max = 10;
    bool GameClear = false, Showed = false;
    std::string AisatuBU;

    void CharacterBeginCheck();
    void CharacterShow();
    void CharacterHide();
    void AisatuRestore();
    Ref<Object> CeilingPoint() const;
    Ref<Object> WallPoint() const;

    void onWake() override { Instance = this; }
    void onStep() override;

private:
    Routine show();
    void    callOff(bool on);
    void    thank();
    RoutineHandle showing_;
};

/// A moth: it flutters about below the ceiling and rests on the walls.
class GaAI_Conveni : public Component {
public:
    enum class MoveMode { Stop, TakeOff, Fly, Landing, Die, None };

    Ref<Object>  WingObj, LegObj;                      ///< a wing at either side; legs, drawn in while it flies
    MoveMode     isMoveMode = MoveMode::Stop, NextMoveMode = MoveMode::None;
    float        speed = 1;                            ///< share of its way that it covers in a second
    Ref<Object>  GotoPos;
    float        WingAnime = 0;                        ///< 0 to 100
    bool         WingOpening = true, DieStarted = false;
    float        DecideTimer = 0, DecideOffset = 0;
    Ref<Health>  m_Health;
    Ref<Body>    m_Rigidbody;

    void Reset();
    void RigidbodyON();
    void DamageFall(float amount, Ref<Object> attacker);                ///< hears of each hit

    void onWake() override;
    void onStep() override;

private:
    void decide();
    void fly();
    void fall();
    void flap(float rate);
    void showWings();
};
