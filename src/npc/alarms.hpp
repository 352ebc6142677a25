#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>

class CharacterAI;

/// A boss or a guard who calls the others when he is hit: his damage event names `AlertToObj`.
class AttackStartAlertOnDamage : public Component {
public:
    bool NotifyEnemiesAround = false;
    bool JustOnce = false, OnceFlag = false;           ///< only the first hit counts; it has come
    List<Ref<Object>> Objs;                            ///< sent after the attacker, once

    void AlertToObj();                
    void AlertObjs();
    void AlertCol(float radius, const std::string& layer);

    void onWake() override;

private:
    Ref<CharacterAI> boss_;
};

/// Whoever walks in forgets all fights.
class CalmdownTrigger : public Component {
public:
    void onTriggerEnter(const Contact& visitor) override;

    static void Calm(CharacterAI& who);
};
