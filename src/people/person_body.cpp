/*
 * Collects the components and bones of a body and answers simple questions from them. findParts
 * fills most of the references that the other methods read; a part can be missing, so each method
 * tests for it before use. The chest and hip bones are looked up on first request and then kept.
 */
#include "people/person_body.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "looks/material_change_color_info.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/die.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"

void PersonBody::findParts() {
    // The kind flags must be set before this runs; isCatB alone does not make an animal.
    isAnimal = isCat || isDog || isHorse || isPig || isCow || isChicken || isSheepBaby;
    m_Health = object()->get<Health>();
    m_Animator = object()->get<Animator>();
    m_ChatEvent = object()->get<ChatEvent>();
    m_Agent = object()->get<NavAgent>();
    m_CharacterAI = object()->get<CharacterAI>();
    m_Controller = object()->get<RigidbodyCharacterController>();
    m_DamageVisualization = object()->get<DamageVisualization>();
    m_ColorInfo = object()->inChildren<MaterialChangeColorInfo>(true);
    if (m_Controller) isMotionDrivenChara = m_Controller->m_UseRootMotion;
    if (!m_Animator) return;
    HandRtrm = m_Animator->bone(RightHandBone);
    HandLtrm = m_Animator->bone(LeftHandBone);
}

// Without Health nobody counts as alive.
bool PersonBody::alive() const { return m_Health && !knockedOut(*object()); }
bool PersonBody::seen() const { return m_IsRendered && m_IsRendered->isRendered; }

void PersonBody::SetMuteki(bool on) {
    if (m_Health) m_Health->m_Invincible = on;
}

Ref<Object> PersonBody::GetChestTrm() {
    // From the top down: the first bone that the skeleton has is kept, and later turns skip the
    // lookup.
    for (Bone bone : {Bone::UpperChest, Bone::Chest, Bone::Spine})
        if (!Chesttrm && m_Animator) Chesttrm = m_Animator->bone(bone);
    return Chesttrm;
}

Ref<Object> PersonBody::GetLowerBodyTrm() {
    if (!LowerBodytrm && m_Animator) LowerBodytrm = m_Animator->bone(Bone::Hips);
    return LowerBodytrm;
}

void PersonBody::ShowBodyAcce(int show) {
    // 1 shows it, other numbers hide it.
    if (m_ColorInfo && m_ColorInfo->BodyAcce) m_ColorInfo->BodyAcce->setActive(show == 1);
}
