#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"

#include <string>

/// A hard thing that hurts whom it hits.
class ImpulseCollider : public Component {
public:
    bool        isWeapon = false, HitEffect = true, AttackerNull = false, TagCheck = false;
    Ref<Object> Originalobj;                           ///< who is blamed
    float       RagdollTime = 5;
    int         DamageNum = 20;
    std::string SoundName = "hit1";
    List<std::string> IgnoreTag;
};

/// The water jet under a fire engine.
class ImpulseTrigger : public Component {};

/// A building that falls apart when something heavy hits it.
class HouseBreak : public Component {};
