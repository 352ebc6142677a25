#pragma once
#include "combat/barrier_script.hpp"
#include "platform/component.hpp"

#include <string>

class CharacterStatus;

enum class CoinAttackType { CoinGet, CoinThrow };

/// Hits that cost money: a coin rises over whoever is struck and flies to the one who struck.
class AttackCoin : public Component {
public:
    std::string CoinPath = "Item/Obj_CoinLowGet";

    void Attack(CoinAttackType kind, Ref<CharacterStatus> attacker, Ref<Object> source, Ref<CharacterStatus> target, float multiplier);
};

/// A coin on its way. It flies faster and faster.
class CoinGetAnime : public Component {
public:
    Ref<Object> charatrm;               ///< where it flies to
    float       speed = 0;
    bool        rotate = true;

    void DestroyObj();

    void onStart() override;
    void onStep() override;
};

/// A shield of coins.
class BarrierCoin : public BarrierScript {};
