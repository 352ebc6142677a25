#include "town/town_outfits.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/weapon_manager.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/chara_make_dummy.hpp"
#include "looks/chosen_look.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_manager.hpp"
#include "npc/character_ai.hpp"
#include "online/download_mesh_script.hpp"
#include "people/abilities/ability.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "people/person_bodies.hpp"
#include "platform/contains.hpp"
#include "platform/per_scene.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "player/camera_controller.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/person_tables.hpp"
#include "talk/talk_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_camera.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "ui/show_error.hpp"

// An outfit is a whole body. The new one stands before anything is taken from the old one, so that a missing outfit
// changes nothing.

static const EndsWithScene swaying(TownOutfits::YureManagers, TownOutfits::SpringManagers, TownOutfits::ClothRegistry);

static bool holds(const std::string& text, const std::string& part) { return !part.empty() && contains(text, part); }
static std::string without(std::string text, const std::string& part) {
    if (auto at = text.find(part); !part.empty() && at != text.npos) text.erase(at, part.size());
    return text;
}

/// The playable bodies and nothing else: names may come from a save file.
static bool isOutfit(const std::string& path) {
    auto& folders = TownOutfits::PlayerBodyFolders;
    bool  known = path.starts_with("Character/") || std::any_of(folders.begin(), folders.end(), [&](auto& folder) { return path.starts_with(folder); });
    return known && !contains(path, "..") && path.find('\\') == path.npos;
}

/// Outfits come with a face of their own: whoever puts them on keeps theirs, and hair, height and all the rest.
static std::optional<PersonLook> asWornBy(const Object& who, int chara, const std::string& path) {
    auto looks = who.get<PersonLooks>();
    if (!looks || !tailor::Tables::read().outfits.contains(path)) return {};
    auto       status = who.get<CharacterStatus>();
    PersonLook look = inOutfit(looks->wanted(), path, status ? status->ID : -1);
    look.colours = LookData::OutfitColors(chara, path);
    return look;
}

/// Costumes for all lie with the boys'.
static const std::string& folderOf(const std::string& outfit, int chara) {
    auto& folders = TownOutfits::PlayerBodyFolders;
    return at(folders, tailor::Tables::read().outfits.contains(folders[0] + outfit) ? 0 : chara);
}

std::string TownOutfits::OutfitPath(const Object& body, bool resetNames) {
    auto& player = TownPlayer::now();
    auto  worn = without(body.name(), "(Clone)");
    auto& folder = folderOf(worn, player.m_CharaNum);
    auto& own = m_CharacterFileName[player.m_CharaNum];
    auto  asked = player.m_CharaNum < ClothObjFileName.size() ? ClothObjFileName[player.m_CharaNum] : folder + worn;
    RestoreChangeCloth = !resetNames && holds(body.name(), without(asked, folder));
    if (own.empty()) own = worn;
    if (resetNames) {
        ClothObjFileName = List<std::string>(5);
        asked = folder + worn;
        if (player.m_CharaNum < ClothObjFileName.size()) ClothObjFileName[player.m_CharaNum] = asked;
    }
    if (RestoreChangeCloth) asked = folderOf(own, player.m_CharaNum) + own;
    return asked;
}

void TownOutfits::ChangeClothPlayer(Ref<Object> wearer, bool resetNames, bool updateFileName, Ref<Object> readyBody) {
    auto& player = TownPlayer::now();
    auto& prompts = TownPrompts::now();
    auto& view = TownCamera::now();
    if (!player.m_Character) return;
    if (readyBody && (wearer != player.m_Character || at(NewClothBodies, player.m_CharaNum) != readyBody)) return readyBody->destroy();      // too late
    auto refuse = [&](const std::string& reason) { ShowError("ChangeClothPlayer" + player.m_Character->name(), reason); };
    if (player.m_CharaNum < 0 || player.m_CharaNum >= static_cast<int>(PlayerBodyFolders.size())) return refuse("This character has no other outfits.");

    std::string path = OutfitPath(*player.m_Character, resetNames);
    if (!readyBody) {
        auto look = isOutfit(path) ? asWornBy(*player.m_Character, player.m_CharaNum, path) : std::nullopt;
        auto outfit = isOutfit(path) && !look ? Resources::object(path) : Ref<Object>();
        if (!outfit && !look) return refuse("There is no outfit " + path);
        hub().stop(waitsForClothes_);
        if (look && !isMade(makePersonLater(*look))) {
            waitsForClothes_ = hub().start(ChangeWhenSewn(*look, wearer, resetNames, updateFileName));
            return;
        }
        Vec3 place = player.m_Character->position();
        Quat turn = player.m_Character->rotation();
        readyBody = look ? makeSomebody(*look, place, turn, true) : copy(outfit, place, turn);
        if (auto looks = readyBody->inChildren<DownloadMeshScript>(true)) {
            at(NewClothBodies, player.m_CharaNum) = readyBody;
            readyBody->setActive(false);
            return looks->StartLoadAssetMesh(player.m_Character);
        }
    }
    Ref<Object> old = player.m_Character, leftThere = prompts.VisibleObjChangeCloth;          // zones meet the new body anew
    try {
        EmptyHands(*old);
    } catch (const std::exception& failure) {          // the old body is still whole
        readyBody->destroy();
        return refuse(failure.what());
    }
    readyBody->setPose(old->position(), old->rotation());              // it may have got up or off
    readyBody->setActive(true);
    NewClothBodies[player.m_CharaNum] = readyBody;
    auto swap = old->get<CharaMakeDummy>();
    if (!swap) {
        swap = old->add<CharaMakeDummy>();
        swap->setEnabled(false);
        swap->CharaNum = player.m_CharaNum;
    }
    if (auto saves = SaveGameManager::Instance; saves && player.m_CharacterInventory) saves->CheckHasWeapon(player.m_CharacterInventory, player.m_CharaNum);
    std::string name = path.substr(path.rfind('/') + 1);               // tells witches from ninjas
    if (!swap->ChangeStart(readyBody)) return;
    if (updateFileName) RememberOutfit(path);
    player.m_Character = player.m_Charactertransform = readyBody;
    readyBody->setName(holds(name, "(Player") ? name : name + "(Player");
    try {
        MoveInto(*readyBody, *old);
    } catch (const std::exception& failure) {          // the new one is whole, though others may not know it yet
        refuse(failure.what());
    }
    player.ChangeSelectCharacter(player.m_CharaNum, false);
    if (auto saves = SaveGameManager::Instance) saves->WeaponReflectAfter(0.01f);      // it owns what the old one did

    hub().later("UnequipPlayerItem", 0.011f);
    hub().later("MemoryFreeInvoke", 0.011f);
    if (leftThere) leftThere->setActive(!RestoreChangeCloth);
    if (resetNames && view.m_CameraController) view.m_CameraController->ImmediatePosition();
}

void TownOutfits::ChangeClothPlayerLater() { ChangeClothPlayer(TownPlayer::now().m_Character, false, false, {}); }

/// Other processor cores sew, so that the picture does not stop.
Routine TownOutfits::ChangeWhenSewn(PersonLook look, Ref<Object> wearer, bool resetNames, bool updateFileName) {
    auto clothes = makePersonLater(look);
    while (!isMade(clothes) || knockedOut(wearer)) co_await nextFrame();           // a new body would not get up again
    waitsForClothes_ = {};
    if (wearer == TownPlayer::now().m_Character) ChangeClothPlayer(wearer, resetNames, updateFileName, {});
}

void TownOutfits::RememberOutfit(const std::string& path) {
    auto& player = TownPlayer::now();
    auto name = without(without(without(path, PlayerBodyFolders[0]), PlayerBodyFolders[player.m_CharaNum]), "Character/");
    m_CharacterFileName[player.m_CharaNum] = name;
    int number = LookData::GetClothNum_FromClothName(player.m_CharaNum, without(name, "(Player"));
    if (number >= 0) at(LookData::ClothNum, player.m_CharaNum) = number;
}

/// What the old body does and holds ends here.
void TownOutfits::EmptyHands(Object& old) {
    if (SettingManager::Instance && !SettingManager::Instance->ReleaseMaterialCostume)
        for (auto& keeper : old.allInChildren<AutoDestroyMaterials>(true)) keeper->DestroyON = false;
    if (auto hands = HandIKManager::Instance; hands && hands->HoldHands_MoveTarget) hands->EndHoldHands();
    for (auto& one : old.all<Ability>())
        if (one->IsActive()) one->StopAbility(true);
    if (TownPlayer::now().m_CharacterStatus && old.inChildren<Kaban>(true)) TownPlayer::now().m_CharacterStatus->Put(false);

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
void TownOutfits::MoveInto(Object& body, Object& old) {
    auto& player = TownPlayer::now();
    auto& music = TownMusic::now();
    auto before = old.get<CharacterStatus>();
    player.FindBodyParts();
    if (player.m_CharacterStatus && before) {
        player.m_CharacterStatus->DeepCopy(before, true, false, true, true, true);
        player.m_CharacterStatus->GetShape();          // the face is the new body's own
    }
    if (auto mind = player.m_CharacterAI) {
        if (!mind->Root) mind->StartMethod();
        mind->DeepCopy(old.get<CharacterAI>());
    }

    auto health = body.get<Health>(), healthBefore = old.get<Health>();
    if (health && healthBefore) {
        health->m_MaxHealth = healthBefore->m_MaxHealth;
        health->m_MaxShield = healthBefore->m_MaxShield;
        health->m_CurrentShield = healthBefore->m_CurrentShield;
        health->SetHealthAmount(healthBefore->m_CurrentHealth);
    }
    if (player.m_CharacterStatus)
        for (auto& companion : player.m_CharacterStatus->DefenderChara)
            if (auto ai = companion ? companion->get<CharacterAI>() : Ref<CharacterAI>()) {
                ai->DefendCharacter = &body;
                if (ai->isMoveMode == MoveMode::Chase || ai->isMoveMode == MoveMode::Defend) ai->Agent_Target = &body;
            }
    if (auto leader = player.m_CharacterAI && player.m_CharacterAI->DefendHuman ? player.m_CharacterAI->DefendCharacter : Ref<Object>())
        if (auto status = leader->get<CharacterStatus>())
            for (auto& companion : status->DefenderChara)
                if (!companion || companion == &old) {
                    companion = &body;
                    break;
                }
    for (auto& attacker : music.BattleObj[player.m_CharaNum].Objects)
        if (auto ai = attacker ? attacker->get<CharacterAI>() : Ref<CharacterAI>()) {
            ai->AttackerReset(false);
            ai->SetAttacker0(&body);
            if (ai->isMoveMode == MoveMode::Chase || ai->isMoveMode == MoveMode::Attack) ai->ChangeMoveMode(MoveMode::Chase, true, true);
        }
    music.BattleCntAdd(&body, false);

    if (!body.get<AutoDestroyMaterials>()) body.add<AutoDestroyMaterials>();
    Dressing::ChangeHairColorSyujutsu(&body);
    if (auto weapons = WeaponManager::Instance; weapons && SettingManager::Instance && SettingManager::Instance->FunnyMode)
        weapons->ChangeFunnyModeWeapon(true, &body);
    if (auto materials = MaterialManager::Instance) materials->OutlineAgain();
    if (auto talk = TalkManager::Instance) talk->ClothReset(&body);
    if (auto saves = SaveGameManager::Instance; saves && player.m_CharacterStatus) saves->ChangeMobSaveStatus(player.m_CharacterStatus);
}

// ---- Hair and cloth that sway ----

template<class Manager> static void sway(const Ref<Manager>& hair, bool on) {
    if (!hair) return;
    if (on) hair->setEnabled(true);
    else if (hair->CheckDisable()) hair->StopYure(true);
}

void TownOutfits::HairPhysicsONOFF(bool on, bool playerOnly) {
    auto& player = TownPlayer::now();
    on = on && SettingManager::Instance && SettingManager::Instance->HairPhysics;
    if (player.m_Character) {
        for (auto& hair : player.m_Character->allInChildren<YureManager>(true)) sway(hair, on);
        for (auto& hair : player.m_Character->allInChildren<SpringManager>(true)) sway(hair, on);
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

void TownOutfits::ChangeBodySize(Ref<Object> character, BodySizeKind) {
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
    float head = girl && !who->isChild && BodyKinds::isFaceModel(character) ? 1.2f : 1.5f;
    character->setLocalScale({small.x * 1.1f, small.y, small.z});
    if (bones->Head_T) bones->Head_T->setLocalScale(bones->Head_T->localScale() * head);
    scale({bones->FootL_T, bones->FootR_T}, {1.1f, 1.1f, 1.1f});
    if (who->Sex == 1) scale({bones->ShoulderL_T, bones->ShoulderR_T}, {1, 0.9f, 1});
    if (sit) sit->SetHeight(CharacterHeightTypeID::Small1, false);     // a child's seat, not the cat butler's
}

void TownOutfits::BlobShadowONOFF(bool on) {
    auto& player = TownPlayer::now();
    if (player.BlobShadow && player.m_Character && player.BlobShadow->isBelow(player.m_Character.get())) player.BlobShadow->setActive(on);
}
