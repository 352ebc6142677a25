#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "characters/hand_ik_manager.hpp"
#include "characters/yure_manager.hpp"
#include "combat/ragdoll_generater.hpp"
#include "combat/weapon_manager.hpp"
#include "core/show_error.hpp"
#include "look/chara_make_dummy.hpp"
#include "look/markers.hpp"
#include "maker/chara_make_manager.hpp"
#include "npc/character_ai.hpp"
#include "online/download_mesh_script.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "player/camera_controller.hpp"
#include "player/carry.hpp"
#include "player/fly.hpp"
#include "player/health.hpp"
#include "player/sit.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "talk/talk_manager.hpp"
#include "vehicles/riding_abilities.hpp"

// An outfit is a whole body. The new one stands before anything is taken from the old one, so that a missing outfit
// changes nothing.

template<class T> static void quit(Object& body) {
    if (auto ability = body.get<T>(); ability && ability->IsActive()) ability->StopAbility(true);
}
static bool holds(const std::string& text, const std::string& part) { return !part.empty() && text.find(part) != std::string::npos; }
static std::string without(std::string text, const std::string& part) {
    if (auto at = text.find(part); !part.empty() && at != text.npos) text.erase(at, part.size());
    return text;
}

/// The playable bodies and nothing else: names may come from a save file.
static bool isOutfit(const std::string& path) {
    auto& folders = SystemManager::PlayerBodyFolders;
    bool  known = path.starts_with("Character/") || std::any_of(folders.begin(), folders.end(), [&](auto& folder) { return path.starts_with(folder); });
    return known && path.find("..") == path.npos && path.find('\\') == path.npos;
}

/// Outfits come with a face of their own: whoever is known keeps theirs.
static std::string asWornBy(const Ref<CharacterStatus>& who, const std::string& path) {
    std::string own = who && who->ID > 0 ? "Cast/" + std::to_string(who->ID) + "/" + path : "";
    return !own.empty() && Resources::exists(own) ? own : path;
}

std::string SystemManager::OutfitPath(const Object& body, bool resetNames) {
    auto& folder = PlayerBodyFolders[m_CharaNum];
    auto& own = m_CharacterFileName[m_CharaNum];
    auto  worn = without(body.name(), "(Clone)");
    auto  asked = m_CharaNum < ClothObjFileName.size() ? ClothObjFileName[m_CharaNum] : folder + worn;
    RestoreChangeCloth = !resetNames && holds(body.name(), without(asked, folder));
    if (own.empty()) own = worn;
    if (resetNames) {
        ClothObjFileName = List<std::string>(5);
        asked = folder + worn;
        if (m_CharaNum < ClothObjFileName.size()) ClothObjFileName[m_CharaNum] = asked;
    }
    if (RestoreChangeCloth) asked = (holds(own, "Boku_Body") ? PlayerBodyFolders[0] : folder) + own;
    return asked;
}

void SystemManager::ChangeClothPlayer(Ref<Object> wearer, bool resetNames, bool updateFileName, Ref<Object> readyBody) {
    if (!m_Character) return;
    if (readyBody && (wearer != m_Character || at(NewClothBodies, m_CharaNum) != readyBody)) return readyBody->destroy();      // too late
    auto refuse = [&](const std::string& reason) { ShowError("ChangeClothPlayer" + m_Character->name(), reason); };
    if (m_CharaNum < 0 || m_CharaNum >= static_cast<int>(PlayerBodyFolders.size())) return refuse("This character has no other outfits.");

    std::string path = OutfitPath(*m_Character, resetNames);
    if (!readyBody) {
        auto outfit = isOutfit(path) ? Resources::object(asWornBy(m_CharacterStatus, path)) : Ref<Object>();
        if (!outfit) return refuse("There is no outfit " + path);
        readyBody = copy(outfit, m_Character->position(), m_Character->rotation());
        if (auto looks = readyBody->inChildren<DownloadMeshScript>(true)) {
            at(NewClothBodies, m_CharaNum) = readyBody;
            readyBody->setActive(false);
            return looks->StartLoadAssetMesh(m_Character);
        }
    }
    readyBody->setPose(m_Character->position(), m_Character->rotation());
    readyBody->setActive(true);
    Ref<Object> old = m_Character;
    try {
        EmptyHands(*old);
    } catch (const std::exception& failure) {          // the old body is still whole
        readyBody->destroy();
        return refuse(failure.what());
    }
    if (updateFileName) RememberOutfit(path);
    NewClothBodies[m_CharaNum] = readyBody;
    auto swap = old->get<CharaMakeDummy>();
    if (!swap) {
        swap = old->add<CharaMakeDummy>();
        swap->setEnabled(false);
    }
    if (auto saves = SaveGameManager::Instance; saves && m_CharacterInventory) saves->CheckHasWeapon(m_CharacterInventory, m_CharaNum);
    std::string name = path.substr(path.rfind('/') + 1);               // tells witches from ninjas
    swap->ChangeStart(readyBody);
    m_Character = m_Charactertransform = readyBody;
    readyBody->setName(holds(name, "(Player") ? name : name + "(Player");
    try {
        MoveInto(*readyBody, *old);
    } catch (const std::exception& failure) {          // the new one is whole, though others may not know it yet
        refuse(failure.what());
    }
    ChangeSelectCharacter(m_CharaNum, false);
    if (auto saves = SaveGameManager::Instance) saves->WeaponReflectAfter(0.01f);      // it owns what the old one did

    later("UnequipPlayerItem", 0.011f);
    later("MemoryFreeInvoke", 0.011f);
    if (VisibleObjChangeCloth) VisibleObjChangeCloth->setActive(!RestoreChangeCloth);
    if (resetNames) {
        CameraStateReset();
        if (m_CameraController) m_CameraController->ImmediatePosition();
    }
}

void SystemManager::RememberOutfit(const std::string& path) {
    auto name = without(without(without(path, PlayerBodyFolders[0]), PlayerBodyFolders[m_CharaNum]), "Character/");
    m_CharacterFileName[m_CharaNum] = name;
    int number = CharaMakeManager::GetClothNum_FromClothName(m_CharaNum, without(name, "(Player"));
    if (number >= 0) at(CharaMakeManager::ClothNum, m_CharaNum) = number;
}

/// What the old body does and holds ends here.
void SystemManager::EmptyHands(Object& old) {
    if (SettingManager::Instance && !SettingManager::Instance->ReleaseMaterialCostume)
        for (auto& keeper : old.allInChildren<AutoDestroyMaterials>(true)) keeper->DestroyON = false;
    if (auto hands = HandIKManager::Instance; hands && hands->HoldHands_MoveTarget) hands->EndHoldHands();
    quit<Fly>(old);
    quit<DriveOmbraVehicle>(old);
    quit<RideBike>(old);
    if (m_CharacterStatus && old.inChildren<Kaban>(true)) m_CharacterStatus->Put(false);
    quit<Carry>(old);

    auto editor = CanvasCharaEditManager::Instance;
    for (auto& prop : old.allInChildren<ItemEquipPosemode>(true)) {
        if (!prop->ByProps || !editor) continue;
        editor->SetParentPropsParent(prop->object());
        for (auto& collider : prop->object()->allInChildren<Collider>(true)) {
            collider->setEnabled(true);
            if (auto mass = collider->isTrigger() ? Ref<Body>() : collider->object()->inParents<Body>(true)) mass->setKinematic(false);
        }
    }
}

/// The new body is the same person: those who fought, followed or guarded the old one go on with it.
void SystemManager::MoveInto(Object& body, Object& old) {
    auto before = old.get<CharacterStatus>();
    FindBodyParts();
    if (m_CharacterStatus && before) m_CharacterStatus->DeepCopy(before, true, false, true, true, true);

    auto health = body.get<Health>(), healthBefore = old.get<Health>();
    if (health && healthBefore) {
        health->m_CurrentShield = healthBefore->m_CurrentShield;
        health->m_CurrentHealth = healthBefore->m_CurrentHealth;
    }
    if (m_CharacterStatus)
        for (auto& companion : m_CharacterStatus->DefenderChara)
            if (auto ai = companion ? companion->get<CharacterAI>() : Ref<CharacterAI>()) {
                ai->DefendCharacter = &body;
                if (ai->isMoveMode == MoveMode::Chase || ai->isMoveMode == MoveMode::Defend) ai->Agent_Target = &body;
            }
    if (auto leader = m_CharacterAI && m_CharacterAI->DefendHuman ? m_CharacterAI->DefendCharacter : Ref<Object>())
        if (auto status = leader->get<CharacterStatus>())
            for (auto& companion : status->DefenderChara)
                if (!companion || companion == &old) {
                    companion = &body;
                    break;
                }
    for (auto& attacker : BattleObj[m_CharaNum].Objects)
        if (auto ai = attacker ? attacker->get<CharacterAI>() : Ref<CharacterAI>()) {
            ai->AttackerReset(false);
            ai->SetAttacker0(&body);
            if (ai->isMoveMode == MoveMode::Chase || ai->isMoveMode == MoveMode::Attack) ai->ChangeMoveMode(MoveMode::Chase, true, true);
        }
    BattleCntAdd(&body, false);

    CharaMakeManager::ChangeHairColorSyujutsu(&body);
    if (auto weapons = WeaponManager::Instance; weapons && SettingManager::Instance && SettingManager::Instance->FunnyMode)
        weapons->ChangeFunnyModeWeapon(true, &body);
    if (auto talk = TalkManager::Instance) talk->ClothReset(&body);
    if (auto saves = SaveGameManager::Instance; saves && m_CharacterStatus) saves->ChangeMobSaveStatus(m_CharacterStatus);
}

// ---- Hair and cloth that sway ----

template<class Manager> static void sway(const Ref<Manager>& hair, bool on) {
    if (!hair) return;
    if (on) hair->setEnabled(true);
    else if (hair->CheckDisable()) hair->StopYure(true);
}

void SystemManager::HairPhysicsONOFF(bool on, bool playerOnly) {
    on = on && SettingManager::Instance && SettingManager::Instance->HairPhysics;
    if (m_Character) {
        for (auto& hair : m_Character->allInChildren<YureManager>(true)) sway(hair, on);
        for (auto& hair : m_Character->allInChildren<SpringManager>(true)) sway(hair, on);
    }
    if (playerOnly) return;
    for (auto& hair : YureManagers) sway(hair, on);
    for (auto& hair : SpringManagers) sway(hair, on);
}

// ---- Small for a while ----

static void scale(std::initializer_list<Ref<Object>> bones, Vec3 size) {
    for (auto& bone : bones)
        if (bone) bone->setLocalScale(size);
}

void SystemManager::ChangeBodySize(Ref<Object> character, BodySizeKind) {
    auto bones = character ? character->get<RagdollGenerater>() : Ref<RagdollGenerater>();
    auto who = character ? character->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (!bones || !who) return;
    quit<Carry>(*character);
    if (auto hands = HandIKManager::Instance;
        hands && hands->HoldHands_MoveTarget && SettingManager::Instance && SettingManager::Instance->ActionHoldHandsEnd)
        hands->EndHoldHands();

    auto sit = character->get<Sit>();
    who->beChild = !who->beChild;
    if (sit) sit->SetSmall(who->beChild);
    if (!who->beChild) {
        float own = who->OriginalSize;
        character->setLocalScale({own, own, own});
        scale({bones->Head_T, bones->FootL_T, bones->FootR_T, bones->HandL_T, bones->HandR_T, bones->ShoulderL_T, bones->ShoulderR_T}, {1, 1, 1});
        return;
    }
    bool  girl = who->Sex != 0;
    Vec3  small = character->localScale() * (girl ? 0.7f : 0.65f);
    float head = girl && !who->isChild && isFaceModel(character) ? 1.2f : 1.5f;
    character->setLocalScale({small.x * 1.1f, small.y, small.z});
    if (bones->Head_T) bones->Head_T->setLocalScale(bones->Head_T->localScale() * head);
    scale({bones->FootL_T, bones->FootR_T}, {1.1f, 1.1f, 1.1f});
    if (who->Sex == 1) scale({bones->ShoulderL_T, bones->ShoulderR_T}, {1, 0.9f, 1});
    if (sit) sit->SetHeight(CharacterHeightTypeID::Small1, false);     // a child's seat, not the cat butler's
}

void SystemManager::BlobShadowONOFF(bool on) {
    if (BlobShadow && m_Character && BlobShadow->isBelow(m_Character.get())) BlobShadow->setActive(on);
}
