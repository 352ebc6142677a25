#pragma once
#include "platform/component.hpp"

class CharacterStatus;

/// The foot that kicks.
class KickAttackHitCollider : public Component {
public:
    Ref<CharacterStatus> m_CharacterStatus;
};

/// Knows which enemies the player touches.
class EnemyHitTrigger : public Component {
public:
    bool Enter = false, FriendTarget = false;
    int  hits = 0;

    void DeleteHitEnemy(int index);
    void DeleteAll();
};
