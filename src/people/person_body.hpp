/*
 * Holds what the person classes share about a body: references to its parts, the bones to ask for
 * and flags for its kind. findParts fills many of the references from the same object, while
 * others come from a setter or from the face code. References can be null, so test them before
 * use.
 */
#pragma once
#include "people/person_record.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"

class Body;
class CapsuleCollider;
class CharacterAI;
class ChatEvent;
class DamageVisualization;
class Health;
class IsRendered;
class LookAtIK;
class MaterialChangeColorInfo;
class MeleeWeapon;
class NavAgent;
class RagdollGenerater;
class RigidbodyCharacterController;

/// Somebody's record on a body, with the way to each of its parts.
class PersonBody : public Component, public PersonRecord {
public:
    // ---- Its parts: found when it wakes ----
    Ref<Object> HandRtrm, HandLtrm, Headtrm, Chesttrm, LowerBodytrm, eyes, eyeR;
    // The Animator is asked for these in place of fixed bones, so a body with another skeleton has
    // to name its own before findParts runs.
    Bone        HeadBone = Bone::Head, RightHandBone = Bone::RightHand, LeftHandBone = Bone::LeftHand;
    Ref<Animator>        m_Animator;
    Ref<Body>            m_Rigidbody;
    Ref<CapsuleCollider> m_CapsuleCollider;
    Ref<NavAgent>        m_Agent;
    Ref<Health>          m_Health;
    // Comes through SetIsRendered, not findParts; until then seen() is false.
    Ref<IsRendered>      m_IsRendered;
    Ref<CharacterAI>     m_CharacterAI;
    Ref<ChatEvent>       m_ChatEvent;
    Ref<LookAtIK>        m_LookAtSolver;
    Ref<RigidbodyCharacterController> m_Controller;
    Ref<MeleeWeapon>             m_KatanaWeapon, m_MeleeWeapon, m_MeleeWeaponImpact;
    Ref<DamageVisualization>     m_DamageVisualization;
    Ref<MaterialChangeColorInfo> m_ColorInfo;

    Ref<Object> GetChestTrm();
    Ref<Object> GetLowerBodyTrm();
    void        SetIsRendered(Ref<IsRendered> component) { m_IsRendered = component; }
    void        ShowBodyAcce(int show);

    // ---- What kind of body its template is ----
    bool isCatB = false, isCat = false, isDog = false, isChild = false, isHorse = false, isPig = false, isCow = false, isChicken = false,
         isSheepBaby = false, isTeddy = false, isBaby = false, isInfant = false, isPregnant = false, isAnimal = false,
         isMotionDrivenChara = false;
    bool beChild = false;                              ///< it was given a child's proportions
    bool Muteki = false;                               ///< nothing hurts it
    bool AnimatorOFF_OnUnvisible = true, AnimatorCull_OnUnvisible = true;

    // Does nothing on a body without Health.
    void SetMuteki(bool on);

protected:
    // Derives isAnimal from the kind flags, so these have to be set first.
    void findParts();
    bool alive() const;
    bool seen() const;
};
