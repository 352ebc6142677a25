/*
 * Moves a person from one body into another when clothes change, and keeps the rest of the game
 * pointing at the body in use. ChangeCloth finds or copies the new body; moveInto carries over the
 * state and, through moveFace, the face; finish then repoints companions, friends, roster and
 * save. The old body is switched off or destroyed last, because all these steps still read from
 * it. A body tagged as the player's is also queued, and ChangeToNPCInvoke turns it into an
 * ordinary one later.
 */
#include "characters/character_base_manager.hpp"

#include "characters/character_status.hpp"
#include "core/localize.hpp"
#include "core/show_error.hpp"
#include "core/string_split.hpp"
#include "core/system_manager.hpp"
#include "look/markers.hpp"
#include "maker/chara_make_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/is_rendered.hpp"
#include "npc/student_manager.hpp"
#include "platform/ik.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "player/character_health.hpp"
#include "player/controller_handler.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/sit.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_event.hpp"

// Whoever changes clothes leaves one body and goes on in another: with the same face, mind, friends and bag.

namespace {
// The paths of the bodies for one ClothType. An empty path means that there is none for that sex.
struct Outfit { std::string girl, boy; };

std::vector<std::vector<std::string>> rows(const std::string& table) {
    std::vector<std::vector<std::string>> rows;
    for (auto& line : StringSplit::Split(Resources::text(table), "\n"))
        if (!line.empty()) rows.push_back(StringSplit::Split(line, "\t"));
    if (!rows.empty()) rows.erase(rows.begin());       // the names of the columns
    return rows;
}

std::map<ClothType, Outfit> readOutfits() {
    std::map<ClothType, Outfit> outfits;
    for (auto& row : rows("people/wardrobe")) outfits[enumNamed<ClothType>(row.at(0))] = {row.at(1), row.at(2)};
    return outfits;
}

bool contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

void replaceAll(std::string& text, const std::string& old, const std::string& by) {
    // The search goes on behind the inserted text, so a replacement that contains the old word is
    // not replaced again and the loop ends.
    for (size_t at = 0; (at = text.find(old, at)) != text.npos; at += by.size()) text.replace(at, old.size(), by);
}
}

void CharacterBaseManager::onWake() {
    Instance = this;
    // Lists that are already filled stay as they are.
    if (!ClothTypeMobBoy.empty()) return;
    for (auto& row : rows("people/wardrobe_places")) {
        // The girls' column may have gaps, and a gap adds nothing to the girls' list. After one,
        // the same index no longer means the same row in both lists.
        if (!row.at(0).empty()) ClothTypeMobGirl.push_back(enumNamed<ClothType>(row[0]));
        ClothTypeMobBoy.push_back(enumNamed<ClothType>(row.at(1)));
    }
}

// Sex 0 gets the boy's path, any other value the girl's. Clothes missing from the table give an
// empty path, which newBody takes as no body.
std::string CharacterBaseManager::OutfitPath(ClothType cloth, int sex) {
    static const auto outfits = readOutfits();
    auto found = outfits.find(cloth);
    return found == outfits.end() ? "" : sex == 0 ? found->second.boy : found->second.girl;
}

/// People of the cast get the body cut to their own measure.
Ref<Object> CharacterBaseManager::newBody(const CharacterStatus& who, ClothType cloth) {
    std::string path = OutfitPath(cloth, who.Sex);
    if (path.empty()) return {};
    std::string own = "Cast/" + std::to_string(who.ID) + "/" + path;
    // A reference, so whichever template is found is kept under the person's own path, even the
    // common one, and the next change finds it at once. If neither is found the entry stays empty
    // and is tried again next time.
    auto& outfit = templates_[own];
    if (!outfit && who.ID > 0) outfit = Resources::object(own);
    if (!outfit) outfit = Resources::object(path);
    return outfit ? copy(outfit, who.object()->position(), who.object()->rotation()) : nullptr;
}

bool CharacterBaseManager::ChangeCloth(Ref<Object> chara, ClothType cloth, Ref<Object> restoreBody, bool stopMoving, bool copyHideDistance,
                                       bool linkNewBody, bool placeAfterSwap) {
    // The body already worn cannot be put on again; the two are compared by name.
    if (!chara || (restoreBody && restoreBody->name() == chara->name())) return false;
    auto old = chara->get<CharacterStatus>();
    auto mind = chara->get<CharacterAI>();
    auto animator = chara->get<Animator>();
    auto head = animator ? animator->bone(HeadBone) : nullptr;
    if (!old || !mind || !head) {
        logError("ChangeCloth Headtrm==null gobj.name=" + chara->name());
        return false;
    }
    auto body = restoreBody ? restoreBody : newBody(*old, cloth);
    if (!body) {                                       // before anything is taken off
        logError(chara->name() + " RestoreObj= cloth=" + enumName(cloth));
        return false;
    }
    try {
        CharaMakeManager::DestroyColorInfoAccesorry(chara);
        moveInto(body, *old, *mind, copyHideDistance);
        // After moveInto, whose DeepCopy writes to this same component.
        if (restoreBody) body->get<CharacterAI>()->RestoreCloth = {};
        if (linkNewBody) mind->NewCloth = body;
        finish(body, *old, cloth, restoreBody != nullptr, stopMoving);
        if (placeAfterSwap) body->get<CharacterStatus>()->SetPosH(chara->position());
    } catch (const std::exception& failure) {
        ShowError(" ChangeClothNPC", failure.what());
        // Only a body copied in this call is destroyed; one that was handed in stays.
        if (!restoreBody) body->destroy();             // the old one goes on
        chara->setActive(true);
        return false;
    }
    chara->setActive(false);
    // A body whose name lacks "Clone" is only switched off and stays in the world.
    if (contains(chara->name(), "Clone")) {
        old->DefaultPoint = {};
        old->LoadStatusOnInstantiate = false;          // its values live on
        chara->destroy();
    }
    return true;
}

/// The person: values, mind, voice, health and face.
void CharacterBaseManager::moveInto(Ref<Object> body, CharacterStatus& old, CharacterAI& mind, bool copyHideDistance) {
    auto chara = old.object();
    auto who = body->get<CharacterStatus>();
    body->setActive(true);
    if (body->tag() == "Player") {
        body->setTag("Character 1");
        // One body is queued for each call asked for, and each ChangeToNPCInvoke takes one body
        // off again, so the two lines belong together.
        PendingNpcBodies.push_back(body);
        later("ChangeToNPCInvoke", 1);
    }
    body->setPose(chara->position(), chara->rotation());
    who->DeepCopy(Ref<CharacterStatus>(&old), true, false, true, copyHideDistance, true);
    body->get<CharacterAI>()->DeepCopy(Ref<CharacterAI>(&mind));
    if (auto voice = body->get<ChatEvent>(); voice && old.m_ChatEvent) voice->DeepCopy(old.m_ChatEvent);

    if (auto day = chara->get<CharacterAI_Time>()) {
        auto next = body->get<CharacterAI_Time>();
        if (!next) next = body->add<CharacterAI_Time>();
        if (contains(body->name(), "Clone")) next->SetNextMove(day->GetNextMove());
        else next->CopyCompleted(day->GetNextMove());
        next->NowState = day->NowState;
        // The component may have been added just now, so the mind has to be told of it.
        body->get<CharacterAI>()->m_CharacterAI_Time = next;
    }
    auto health = body->get<Health>(), before = chara->get<Health>();
    if (health && before) {
        health->m_MaxHealth = before->m_MaxHealth;
        health->m_MaxShield = before->m_MaxShield;
        health->m_CurrentShield = before->m_CurrentShield;
        health->m_CurrentHealth = before->m_CurrentHealth;
    }
    if (auto sit = body->get<Sit>(), sat = chara->get<Sit>(); sit && sat) sit->SetHeight(sat->HeightOriginal, true);
    body->setLocalScale(Ones * who->OriginalSize);
    moveFace(body, chara);
    // The bag keeps its pose relative to the chest, not its place in the world, and so sits on the
    // new body as it did on the old.
    if (auto bag = chara->inChildren<Kaban>(true))
        if (auto chest = who->GetChestTrm()) bag->object()->setParent(chest, Object::Keep::Local);
}

/// Face, hair and pupils travel with the person, and bend with the new bones.
void CharacterBaseManager::moveFace(Ref<Object> body, Ref<Object> chara) {
    auto from = chara->get<Animator>()->bone(HeadBone), to = body->get<Animator>()->bone(HeadBone);
    // The place is a path below the head, or empty for the head itself. If the old head lacks the
    // part or the new one lacks the place, nothing moves and the new body keeps its own.
    auto move = [&](const std::string& place, const char* part) {
        auto oldHome = place.empty() ? from : from->find(place), home = place.empty() ? to : to->find(place);
        auto moved = oldHome ? oldHome->find(part) : nullptr;
        if (!moved || !home) return;
        // Gone at once, or the new home would have two children of the same name and find() could
        // return the wrong one.
        if (auto own = home->find(part)) own->destroyNow();
        moved->setParent(home, Object::Keep::Local);
        for (auto& shape : moved->allInChildren<SkinnedShape>(true)) {
            // Until it gets the new root and is bound again, the shape still belongs to the old
            // body's bones.
            shape->root = body;
            shape->rebind();
        }
    };
    move("", "face");
    move("eyes", "pupil");
    // After both moves, so that the status deals with the face that has moved in and not with the
    // one just destroyed.
    body->get<CharacterStatus>()->GetShape();
    body->get<CharacterStatus>()->SetShapeResetFalse();
}

/// Everybody who knew the old body knows the new one.
void CharacterBaseManager::finish(Ref<Object> body, CharacterStatus& old, ClothType cloth, bool restored, bool stopMoving) {
    auto chara = old.object();
    auto who = body->get<CharacterStatus>();
    auto mind = body->get<CharacterAI>();
    for (auto& companion : who->DefenderChara) {
        auto follower = companion ? companion->get<CharacterAI>() : nullptr;
        if (!follower) continue;
        follower->DefendCharacter = body;
        // Companions in other modes keep the target they have; only those who chase or defend are
        // sent after the new body.
        if (follower->isMoveMode == MoveMode::Chase || follower->isMoveMode == MoveMode::Defend) follower->Agent_Target = body;
    }
    // The other direction: if this person follows somebody, the leader's list must name the new
    // body.
    if (auto leader = mind->DefendHuman && mind->DefendCharacter ? mind->DefendCharacter->get<CharacterStatus>() : nullptr)
        for (auto& companion : leader->DefenderChara)
            if (companion == chara) companion = body;

    if (auto looks = body->get<LookAtIK>(), looked = chara->get<LookAtIK>(); looks && looked) looks->target = looked->target;
    if (auto input = body->get<ControllerHandler>()) input->setEnabled(false);
    std::string name = body->name();
    replaceAll(name, "(Player", "");
    if (!restored) {
        // The person's own name travels between "_name1_" and "_name2". From Yuki, a body named
        // Body becomes "Body_name1_Yuki_name2"; at the next change that tail is taken over as it
        // is, so names do not pile up. A restored body keeps its own name.
        auto first = chara->name().find("_name1_");
        name += first != std::string::npos ? chara->name().substr(first) : "_name1_" + chara->name() + "_name2";
        mind->isClothChanged = true;
    }
    body->setName(name);
    if (who->DefaultParent) body->setParent(who->DefaultParent);
    mind->isClothType = cloth;
    // Clothes changed in the middle of a chase, an attack or a defence do not stop the person.
    bool busy = mind->isMoveMode == MoveMode::Chase || mind->isMoveMode == MoveMode::Attack || mind->isMoveMode == MoveMode::Defend;
    if (stopMoving && !busy) mind->StopMove(true);

    ReplaceRosterEntry(who);
    if (SaveGameManager::Instance) SaveGameManager::Instance->ChangeMobSaveStatus(who);
    if (auto town = SystemManager::Instance)
        for (auto& friends : town->BestFriendObj)
            for (auto& one : friends.Objects)
                if (one == chara) one = body;
}

void CharacterBaseManager::ReplaceHideDistanceChara(Ref<CharacterStatus> oldStatus, Ref<CharacterStatus> newStatus) {
    if (!SystemManager::Instance) return;
    for (auto& hidden : SystemManager::Instance->HideDistanceCharas)
        if (hidden == oldStatus) hidden = newStatus;
}

// Puts the person's body into the one place of the roster that belongs to the ID: a seat in a
// class, a numbered place in a list, a teacher's field or, failing these, MobResources. IDs below
// 1 have no place, and without a StudentManager nothing happens.
void CharacterBaseManager::ReplaceRosterEntry(Ref<CharacterStatus> status) {
    auto school = StudentManager::Instance;
    auto town = SystemManager::Instance;
    int  id = status->ID;
    if (!school || id < 1) return;
    Ref<Object> body = status->object();
    if (id <= 96) {
        std::vector<Ref<Object>>* classes[] = {&school->Students1_1, &school->Students1_2, &school->Students2_1,
                                               &school->Students2_2, &school->Students3_1, &school->Students3_2};
        // IDs count from 1, places from 0. With 16 to a class, which makes 96 in six classes, ID
        // 40 gives 39 / 16 = 2 and 39 % 16 = 7, so Students2_1[7]. Unlike put below, this does not
        // lengthen the list.
        at(*at(classes, (id - 1) / StudentManager::ClassSize), (id - 1) % StudentManager::ClassSize) = body;
        return;
    }
    // In these tables the first number is the ID and the second the index in the list: 101 goes to
    // ChangeCharacter[3].
    static const std::map<int, int> players{{100, 2}, {101, 3}, {144, 4}};
    static const std::map<int, int> clerks{{104, 13}, {128, 12}, {134, 11}, {138, 3}, {141, 7}, {142, 9}, {143, 6},
                                           {145, 2}, {146, 0}, {147, 1}, {148, 5}, {149, 8}};
    static const std::map<int, int> others{{105, 4}, {126, 8}, {127, 6}, {130, 0}, {131, 1}, {137, 7}, {140, 5}};
    static const std::map<int, int> police{{135, 0}, {136, 1}};
    static const std::map<int, Ref<Object> StudentManager::*> teachers{
        {111, &StudentManager::Teacher_Kyoto}, {112, &StudentManager::Teacher_Kokugo}, {113, &StudentManager::Teacher_Eigo},
        {114, &StudentManager::Teacher_Sugaku}, {115, &StudentManager::Teacher_Rika}, {116, &StudentManager::Teacher_Kateika},
        {118, &StudentManager::Teacher_PC}, {119, &StudentManager::Teacher_Ongaku}, {120, &StudentManager::Teacher_TaiikuMan1},
        {122, &StudentManager::Teacher_TaiikuWoMan1}, {124, &StudentManager::Teacher_Kokugo2}};
    // Gives false if the ID is not in the table, so that the next list can be tried. A short list
    // grows with empty places: ID 104 needs Clerks[13], so the list gets 14.
    auto put = [&](std::vector<Ref<Object>>& list, const std::map<int, int>& places) {
        auto place = places.find(id);
        if (place == places.end()) return false;
        if (static_cast<int>(list.size()) <= place->second) list.resize(static_cast<size_t>(place->second) + 1);
        list[static_cast<size_t>(place->second)] = body;
        return true;
    };
    // Without a town these IDs fall through to MobResources, as no other table has them.
    if (town && put(town->ChangeCharacter, players)) return;
    if (put(school->Clerks, clerks) || put(school->MobOthers, others) || put(school->Polices, police)) return;
    if (auto teacher = teachers.find(id); teacher != teachers.end()) {
        school.get()->*teacher->second = body;
        return;
    }
    // Found by ID, the old body's entry is overwritten, so a repeated change does not add the
    // person again.
    for (auto& one : school->MobResources)
        if (auto other = one ? one->get<CharacterStatus>() : nullptr; other && other->ID == id) {
            one = body;
            return;
        }
    school->MobResources.add(body);
}

// Gives the target's first skinned shape the source's meshes and shared data, then binds it to the
// target's bones and switches the source off. If either has no such shape, nothing changes and the
// source stays on.
void CharacterBaseManager::CopyBodyMesh(Ref<Object> target, Ref<Object> source) {
    auto to = target->inChildren<SkinnedShape>(), from = source->inChildren<SkinnedShape>();
    if (!to || !from) return;
    to->mesh = from->mesh;
    to->farMeshes = from->farMeshes;
    to->shared = from->shared;
    to->rebind();
    source->setActive(false);
}

// ---- Bodies made for the player become ordinary ones ----

void CharacterBaseManager::ChangeToNPCInvoke() {
    if (PendingNpcBodies.empty()) return;
    // The last one queued goes first; each body is treated alike, so the order does not matter.
    auto body = PendingNpcBodies.back();
    PendingNpcBodies.pop_back();
    if (body) ChangeToNPC(body);
}

// Takes the player's controls off the body and lets its own mind act. Parts that it lacks are
// passed over.
void CharacterBaseManager::ChangeToNPC(Ref<Object> body) {
    if (auto input = body->get<ControllerHandler>()) input->setEnabled(false);
    if (auto touch = body->get<PlayerInput>()) touch->destroyNow();
    if (auto mind = body->get<CharacterAI>()) mind->setEnabled(true);
    if (auto view = body->inChildren<IsRendered>(true)) view->AnimatorStop = true;
    std::string name = body->name();
    // Longer words come before the shorter ones they contain. With "Boku" first, "Boku_BodyOnly"
    // would end as "MobMan_BodyOnly" instead of "MobMan"; with "(Player" first, the space before
    // it would stay.
    for (auto& [old, by] : std::initializer_list<std::pair<const char*, const char*>>{
             {"vovuziItoko", "MobGirl"}, {"Boku_BodyOnly", "MobMan"}, {"Boku_Body", "MobMan"}, {"Boku", "MobMan"}, {" (Player", ""}, {"(Player", ""}})
        replaceAll(name, old, by);
    body->setName(name);
}
