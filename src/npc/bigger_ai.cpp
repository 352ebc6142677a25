#include "npc/bigger_ai.hpp"

#include "combat/condition.hpp"
#include "combat/weapons.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"

static const Register<BiggerAI> type("BiggerAI", [](Fields<BiggerAI>& it) { it.handler("LoopStart", &BiggerAI::LoopStart); });

void BiggerAI::onWake() {
    if (auto mind = object()->get<CharacterAI>()) mind->BiggerAIFlag = true;
    if (auto health = object()->get<CharacterHealth>()) health->SetBig(true);
}

void BiggerAI::onStart() {
    if (auto who = object()->get<CharacterStatus>()) who->OriginalSize = object()->localScale().y;
}

static void jump(Object& giant) {
    auto jump = giant.get<Jump>();
    auto fall = giant.get<Fall>();
    if (!jump || jump->IsActive() || (fall && fall->IsActive())) return;
    jump->StartAbility();
    if (auto mind = giant.get<CharacterAI>()) mind->NavMeshOFF();
}

static void fire(Object& giant) {
    auto weapon = giant.inChildren<ShootableWeapon>(true);
    if (!weapon) return;
    weapon->object()->setActive(true);
    weapon->TryUse();
}

void BiggerAI::LoopStart() {
    auto motor = object()->get<RigidbodyCharacterController>();
    if (!isLoop && motor) motor->endMotion();
    isLoop = true;
    if (knockedOut(*object())) return;
    if (!isFallen(*object())) {
        jump(*object());
        fire(*object());
    }
    later("LoopStart", 3);
}
