#include "combat/barrier_script.hpp"
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/magic_item.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "looks/markers.hpp"
#include "looks/now_chara_making.hpp"
#include "looks/outfit_ability.hpp"
#include "music/guests.hpp"
#include "npc/ai_manager.hpp"
#include "npc/body_parts.hpp"
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/ways.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/bone_script_animation.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/nav_mesh_agent_bridge.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "talk/chat_event.hpp"
#include "town/roster.hpp"
#include "town/town_player.hpp"

// How a character wakes, begins, is switched off and on, and how another body or a preset hands its behaviour on.

constexpr int Pupils = 96;

void CharacterAI::onWake() {
    m_Rigidbody = object()->get<Body>();
    m_IsRendered = object()->inChildren<IsRendered>(true);
    if (NowCharaMaking::Instance) {
        if (m_Rigidbody) m_Rigidbody->setKinematic(true);
        enable(m_IsRendered, false);
        return setEnabled(false);
    }
    auto find = [this]<class Part>(Ref<Part>& part) { part = object()->get<Part>(); };
    find(m_Inventory);
    find(m_CharacterIK);
    find(m_AIAgent);
    find(m_AnimatorMonitor);
    find(m_Sit);
    find(m_Sleep);
    find(m_CharacterAI_Time);
    find(m_CharacterStatus);
    find(m_SplineMove);
    find(m_Agent);
    find(m_Animator);
    find(m_LookAtIK);
    find(m_IKBridge);
    find(m_BoneScriptAnimation);
    find(m_chatEvent);
    find(m_Health);
    find(m_RigidbodyCC);
    find(m_CapsuleCollider);
    find(m_RagdollGenerater);
    find(m_GenericAnime);
    find(m_Fall);
    isPlayerChara = object()->get<PlayerInput>().alive();
    MoveModeOriginal = isMoveMode;
    isDucking = false;
    SightMask = layerMask({"Default", "Ground", "Building", "Room", "Tree", "Road", "Fence", "Stairs", "Vehicle", "Furniture", "PropsHitCamera", "MovingPlatform"});
    if (m_LookAtIK) m_LookAtIK->clampHead = 0.5f;
    if (m_CharacterStatus && m_CharacterStatus->MySeat) MySeatObj = m_CharacterStatus->MySeat;
    if (int number = m_CharacterStatus ? m_CharacterStatus->ID : -1; number >= 0 && number <= Pupils) idSpeed = ChairManager::GetID(number);
    if (isMoveMode != MoveMode::Chase) LoopControlON();
    settleCarrier(*this);
}

/// Pupils walk up to 0.16 faster than their template, no two neighbours quite alike.
void CharacterAI::onStart() {
    constexpr int classSize = 16;
    StartMethod();
    if (TownPlayer::Steers(*object())) {               // also in new clothes: it has no will of its own
        setEnabled(false);
        enable(m_LookAtIK, false);
    }
    int number = m_CharacterStatus ? m_CharacterStatus->ID : -1;
    if (number < 0 || number > Pupils) return;
    int room = (std::max(number, 1) - 1) / classSize + 1;
    OwnPace = 0.01f * static_cast<float>(number / room);
    Speed += OwnPace;
}

/// Animals and old models call them otherwise.
static Ref<Object> firstOf(const Object& body, std::initializer_list<const char*> names) {
    for (const char* name : names)
        if (auto part = body.find(name)) return part;
    return {};
}

void CharacterAI::StartMethod() {
    constexpr float wakesAt = 7 * 3600;
    if (LoadAItype_OnStart != SpecialAI::None && AIManager::Instance) DeepCopy(AIManager::Instance->GetAI(LoadAItype_OnStart));
    LoopCntMax = Roster::MaxCharacter;
    Mesh = firstOf(*object(), {"Mesh", "Model", "Kitten_LOD3", "dog02", "Blitz", "sheepbaby", "Cow", "pig", "chicken", "cow"});
    Root = firstOf(*object(), {"root", "altrig:Hips", "PelvisRoot", "sdef:Hips", "Arm_Cat/Base/root_bone", "Bip001", "rig", "sheepbaby_Pelvis",
                               "chicken_", "Arm_cow", "Bip01"});
    if (m_Animator) ChestTrm = m_Animator->bone(ChestBone);
    if (auto bag = object()->inChildren<Kaban>(true)) KabanTrm = bag->object();
    if (!isAttacker()) MoveModeOriginal = isMoveMode;  // its first fight may have begun already
    if (m_CharacterStatus && m_CharacterStatus->HomePoint) WakeupPos = m_CharacterStatus->HomePoint->position();
    if (WakeupPos == Vec3{}) WakeupPos = object()->position();
    WakeupTime = wakesAt + static_cast<float>(Chance::range(0, 300));
    if (MobAItimeLoad && m_CharacterAI_Time) m_CharacterAI_Time->Next(std::exchange(SkipStart, false), false);
}

void CharacterAI::onDisable() { Disabled = true; }

void CharacterAI::onEnable() {
    if (m_IsRendered && m_IsRendered->isDancing && !m_IsRendered->enabled()) leaveDance(*this);
    if (isPlayerChara || !Disabled || isFallen(*this)) return;
    bool onItsWay = Patrol && !PatrolEnd && isPatroled >= 0 && isPatroled < PatrolPoint.size();
    if (onItsWay && isPatrolMode == PatrolMode::NavMesh) NavMeshStart(PatrolPoint[isPatroled]);
    SitRestore();
    bool swan = OutfitAbility::worn(*object(), OutfitAbility::TurnsOn);
    if (isActionMode != ActionMode::DanceRotate || !swan || !m_RigidbodyCC) return;
    m_RigidbodyCC->setEnabled(true);
    enable(m_Animator, true);
    Plays = m_RigidbodyCC->play(Motion::whole("DanceRotate"));
}

// ---- Another body goes on where this one was ----

/// The leader's companions line up behind the new body.
static void takePlaceAmongFollowers(CharacterAI& who, const Ref<CharacterAI>& before) {
    auto leader = who.DefendCharacter ? who.DefendCharacter->get<CharacterAI>() : nullptr;
    if (who.isMoveMode != MoveMode::Defend || !leader || !who.Agent_Target) return;
    if (int place = leader->Followers.indexOf(before); place >= 0) leader->Followers[place] = &who;
    const std::string& tag = who.Agent_Target->tag();
    leader->FollowerCheck(tag == "Player" || tag == "Character 1");
}

void CharacterAI::DeepCopy(Ref<CharacterAI> other) {
    if (!other) return;
    const CharacterAI& from = *other;
    auto take = [&](auto... field) { ((this->*field = from.*field), ...); };
    using C = CharacterAI;
    take(&C::isRoom, &C::AItitle, &C::isPurposeMode, &C::PurposeModeOriginal, &C::isMoveMode, &C::nextMoveMode, &C::nextTarget, &C::nextPurposeMode,
         &C::AttackWait, &C::isActionMode, &C::nextActionMode, &C::SitEventObj, &C::SleepEventObj);
    take(&C::DefendHuman, &C::DefendCharacter, &C::DefendPoint, &C::DefendReturned);
    take(&C::Patrol, &C::PatrolLoop, &C::isPatrolMode, &C::isPatroled, &C::PatrolWait, &C::PatrolEnd);
    PatrolPoint = from.PatrolPoint.copy();     // it changes its way without touching the other's
    take(&C::m_SplineMove, &C::PlayAnimeStateName);
    if (m_Health && from.m_Health) m_Health->DeepCopy(from.m_Health);
    take(&C::isClothChanged, &C::NowPlace, &C::waitcnt, &C::Agent_Target);
    takePlaceAmongFollowers(*this, other);

    take(&C::LastDestination, &C::m_Attacker, &C::AttackTime, &C::StuckCheckPos, &C::StuckCheckTimer, &C::Speed, &C::SpeedBackup, &C::CompliteNext,
         &C::chatstr, &C::chatDistance, &C::NavReturned, &C::EntryObjects, &C::MoveComplite, &C::ChatCnt, &C::ActionWaitTime, &C::LoopCnt,
         &C::loopWait, &C::MySeatObj, &C::RestoreCloth, &C::VisibleAlways, &C::idSpeed, &C::isPlayerChara, &C::WaitMode, &C::SkipStart,
         &C::LoopControl, &C::m_SittingSeat, &C::SitFlag);
    LoopCntMax = Roster::MaxCharacter;
    LoopControlBai = LoopControl ? LoopPeriod : 1;
}

// ---- What it can fight and heal with ----

void Fighter::CheckWeapons() {
    if (!m_Inventory) return;
    std::vector<Ref<HeldItemType>> types;
    m_Inventory->GetAvailableItems(types);
    bool armed = m_Inventory->GetCurrentItem(Inventory::Kind::Primary).alive();
    HasWeapon = HasWeapon || armed || !types.empty();  // fists too
    for (auto& type : types) {
        auto item = m_Inventory->GetItem(type);
        if (!item) continue;
        if (item->weaponType == WeaponType::Barrier && !HasBarrierItem) {
            auto spell = item->object()->get<MagicItem>();
            HasBarrierItem = true;
            m_Barrier = item;
            m_BarrierScript = spell ? spell->BarrierObj : nullptr;
        }
        HasHealItem |= item->weaponType == WeaponType::Heal;
    }
    if (!armed && m_CharacterStatus && m_CharacterStatus->m_MeleeWeapon) MeleeWeaponFlag = true;
    WeaponChecked = true;
}
