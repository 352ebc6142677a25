/*
 * Moves a person from one body into another. ChangeCloth makes a new body or takes a kept one,
 * then runs the parts of Swap in a fixed order. Swap holds both bodies and what is in transit
 * between them, such as face, pupil and bag, so later parts lean on what earlier ones filled in.
 * The old body is switched off, and destroyed only if its name contains "Clone". A frame later a
 * routine settles the pupils once more.
 */
#include "looks/character_base_manager.hpp"
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/wearing.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/ik.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "player/controller_handler.hpp"
#include "save/save_game_manager.hpp"
#include "shapes/person_tables.hpp"
#include "talk/chat_event.hpp"
#include "town/added_abilities.hpp"
#include "town/body_kinds.hpp"
#include "town/town_outfits.hpp"
#include "town/town_popularity.hpp"
#include "ui/show_error.hpp"
#include "zones/household.hpp"

// Whoever changes clothes leaves one body and goes on in another: with the same face, mind, friends and bag.

namespace {
// The second name is tried only when the first is missing; no home gives no pupil.
Ref<Object> pupilIn(Ref<Object> home) {
    auto pupil = home ? home->find("pupil") : nullptr;
    return pupil || !home ? pupil : home->find("pupil (1)");
}

/// Puts what bends with the old bones onto those of the new body.
void rebind(Object& part, Ref<Object> body) {
    for (auto& shape : part.allInChildren<SkinnedShape>(true)) {
        shape->root = body;
        shape->rebind();
    }
}

/// Under a hood, a helmet or a wig only what the outfit leaves of the hair is seen.
bool coversHair(const std::string& outfit) {
    auto& outfits = tailor::Tables::read().outfits;
    auto  found = outfits.find(outfit);
    // An outfit the table doesn't know counts as leaving the hair in sight.
    return found != outfits.end() && std::ranges::any_of(found->second.pieces, [](auto& piece) {
        return piece.shape == "hair" || piece.shape == "wig" || piece.shape == "hood";
    });
}

std::string usualOutfit(const CharacterStatus& who) {
    auto& cast = tailor::Tables::read().cast;
    auto  found = cast.find(who.ID);
    return found == cast.end() ? "" : found->second.outfit;
}

// Marks hair lent by an outfit, so that changeHair can remove it at the next change without
// touching the person's own.
constexpr const char* OutfitsHair = "hair of the outfit";

// A kept body may already have the part; asking first keeps it from getting a second one.
template<class T> Ref<T> getOrAdd(Object& body) {
    auto part = body.get<T>();
    return part ? part : body.add<T>();
}
}

/// One change of clothes, part by part. What is done stays done when something is missing on the way;
/// the number of the part then stands in the dialog.
struct CharacterBaseManager::Swap {
    Ref<Object> from, to;                                  // `to` from the start when it returns to a kept body
    ClothType   cloth;
    bool        returns, stopMoving, copyHideDistance, linkNewBody, placeAfterSwap;

    // These read `from`, which therefore has to stay declared above them; ChangeCloth turns away a
    // null chara before it makes a Swap.
    Ref<CharacterStatus>  old = from->get<CharacterStatus>(), who{};
    Ref<CharacterAI>      oldMind = from->get<CharacterAI>(), mind{};
    Ref<CharacterAI_Time> oldDay = from->get<CharacterAI_Time>(), day{};
    // In transit between the bodies. Only head is certain once the parts run: a child's face may
    // be missing, and anybody's pupil or bag.
    Ref<Object> head{}, face{}, pupil{}, bag{};
    Vec3 bagAt{}, bagSize{}, place{};
    Quat bagTurn{};

    void findHead();
    void undressHead();
    void wakeBody();
    void copyRecord();
    void takeBag();
    void copyDay();
    void copyVoice();
    void fitBody();
    void seatFace();
    void changeHair(Ref<Object> newFace);
    void copyClub();
    void copyHealth();
    void leaveBody();
    void tellCompanions();
    void lookOn();
    void bindRagdoll();
    void comeHome();
    void wearBag();
    void fitExtras();
    void tellRoster();
    void goOn();
    void rename();
    void tellFriends();
};

// False means the change was refused before anything was taken off. After a failure shown in the
// dialog the answer is still true, as the bodies may be half exchanged by then.
bool CharacterBaseManager::ChangeCloth(Ref<Object> chara, ClothType cloth, Ref<Object> restoreBody, bool stopMoving, bool copyHideDistance,
                                       bool linkNewBody, bool placeAfterSwap) {
    if (!chara || (restoreBody && restoreBody->name() == chara->name())) return false;
    Swap swap{chara, restoreBody, cloth, restoreBody.alive(), stopMoving, copyHideDistance, linkNewBody, placeAfterSwap};
    // Shown in the dialog as Debugpos: 0 is the search for the head, 1 the making of the body and
    // the undressing, and a failure in takeBag shows 5.
    int step = 0;
    try {
        swap.findHead();
        if (!swap.head) {
            logError("ChangeCloth Headtrm==null gobj.name=" + chara->name());
            return false;
        }
        if (!swap.oldMind->Root) return false;
        bool child = swap.old->isChild;
        // A face may be missing only on a child who goes back to a kept body or puts on
        // ChildGirlDress. Everybody else is refused, and an ID from 0 to 96 gets its body switched
        // off as well.
        if (!swap.face && !(child && (restoreBody || cloth == ClothType::ChildGirlDress))) {
            if (swap.old->ID >= 0 && swap.old->ID <= 96) chara->setActive(false);
            return false;
        }

        step = 1;
        if (swap.returns) swap.to->get<CharacterAI>()->RestoreCloth = {};
        else swap.to = newBody(*swap.old, cloth);
        if (!swap.to) {
            logError(chara->name() + " RestoreObj= cloth=" + enumName(cloth));
            return false;                              // nothing has been taken off yet
        }
        swap.undressHead();
        if (swap.to->tag() == "Player") {
            swap.to->setTag("Character 1");
            PendingNpcBodies.push_back(swap.to);
            later("ChangeToNPCInvoke", 1);
        }

        // The order counts; the numbers are only labels. wakeBody fills who, mind and day for all
        // that follow. takeBag must free the bag before lookOn may destroy the old body,
        // bindRagdoll must provide the RagdollGenerater that wearBag reads, and comeHome must
        // settle the plain name before rename adds to it.
        const struct { int step; void (Swap::*part)(); } parts[] = {
            {2, &Swap::wakeBody}, {3, &Swap::copyRecord}, {5, &Swap::takeBag}, {6, &Swap::copyDay}, {7, &Swap::copyVoice}, {8, &Swap::fitBody},
            {10, &Swap::copyClub}, {12, &Swap::copyHealth}, {13, &Swap::leaveBody}, {15, &Swap::tellCompanions}, {17, &Swap::lookOn},
            {18, &Swap::bindRagdoll}, {19, &Swap::comeHome}, {20, &Swap::wearBag}, {21, &Swap::fitExtras}, {221, &Swap::tellRoster},
            {222, &Swap::goOn}, {223, &Swap::rename}, {23, &Swap::tellFriends}};
        for (auto& [number, part] : parts) {
            step = number;
            (swap.*part)();
        }
        if (auto touch = swap.to->get<PlayerInput>()) touch->destroyNow();
        Dressing::ChangeHairColorSyujutsu(swap.to);
        FixPupilNextFrame(swap.to);
    } catch (const std::exception& failure) {
        ShowError(" ChangeClothNPC", std::string(failure.what()) + " Debugpos" + std::to_string(step));
        // On the way to a new body the old one is hidden even after a failure, or the same person
        // could stand there twice. On a return to a kept body it is left as it is.
        if (swap.to && !swap.returns) chara->setActive(false);
    }
    return true;
}

// ---- Out of the old clothes ----

void CharacterBaseManager::Swap::findHead() {
    // Body, Root and animator are switched on here, and this method doesn't set them back. The
    // head is the animator's own Head bone, or the fixed path when there is no animator or no such
    // bone.
    from->setActive(true);
    if (oldMind->Root) oldMind->Root->setActive(true);
    auto animator = from->get<Animator>();
    if (animator) animator->setEnabled(true);
    auto bone = animator ? animator->bone(Bone::Head) : nullptr;
    head = bone ? bone : from->find("root/center/groove/upper body/upper body2/neck/head/face");
    face = head ? head->find("face") : nullptr;
}

void CharacterBaseManager::Swap::undressHead() {
    if (auto info = from->inChildren<MaterialChangeColorInfo>(true); info && info->HairAcce) info->HairAcce->setActive(false);
    Dressing::VisibleHairSentai(from, true, old->Sex);
    Dressing::DestroyColorInfoAccesorry(from);
    if (old->beChild && TownOutfits::here()) TownOutfits::now().ChangeBodySize(from, TownOutfits::BodySizeKind::Child);
    pupil = face ? pupilIn(head->find("eyes")) : nullptr;
    if (!pupil) return;
    // seatFace carries only the face across, so a pupil left among the eyes would stay behind with
    // the old body. Zero pose and unit scale clear the offset it had there.
    pupil->setParent(face, Object::Keep::Local);
    pupil->setLocalPose({}, {});
    pupil->setLocalScale(Ones);
}

// ---- Into the new ones ----

void CharacterBaseManager::Swap::wakeBody() {
    to->setActive(true);
    who = to->get<CharacterStatus>();
    mind = to->get<CharacterAI>();
    // Clears the ID the body came with, before copyRecord writes the old status over this one.
    if (who) who->ID = -1;
    day = getOrAdd<CharacterAI_Time>(*to);
    // Mind, day and set point at one another, so these links are made by hand to the new body's
    // own components, not to those of the old body.
    mind->m_CharacterAI_Time = day;
    if (auto set = from->get<CharacterAI_Set>()) {
        auto own = getOrAdd<CharacterAI_Set>(*to);
        own->AItime = set->AItime;
        day->m_CharacterAI_Set = own;
    }
}

void CharacterBaseManager::Swap::copyRecord() {
    who->DeepCopy(old, true, false, true, copyHideDistance, true);
    // A mind without Root is started before the copy, not after it, so that nothing set up at the
    // start can replace copied values.
    if (!mind->Root) mind->StartMethod();
    mind->DeepCopy(oldMind);
    // Leaves a way from the old mind to the body that took its place.
    if (linkNewBody) oldMind->NewCloth = to;
    if (auto way = from->get<GotoSchoolAIset>()) getOrAdd<GotoSchoolAIset>(*to)->GotoSchoolAI = way->GotoSchoolAI;
}

void CharacterBaseManager::Swap::takeBag() {
    auto marker = from->inChildren<Kaban>(true);
    if (!marker) return;
    bag = marker->object();
    // Read while the bag still hangs on the old body: these are local values, and wearBag uses the
    // same ones on the new back.
    bagAt = bag->localPosition();
    bagTurn = bag->localRotation();
    bagSize = bag->localScale();
    bag->setParent({});
}

void CharacterBaseManager::Swap::copyDay() {
    if (!oldDay) return;
    if (returns) day->CopyCompleted(oldDay->GetNextMove());
    else day->SetNextMove(oldDay->GetNextMove());
    day->NowState = oldDay->NowState;
}

void CharacterBaseManager::Swap::copyVoice() {
    to->get<ChatEvent>()->DeepCopy(from->get<ChatEvent>());
    // Not only the voice: here the new body also takes the old one's place and direction.
    to->setPose(from->position(), from->rotation());
    to->get<CharacterHealth>()->SetDamageSound(from->get<CharacterHealth>()->GetDamageSound());
    to->get<Die>()->m_DieSound = from->get<Die>()->m_DieSound;
}

void CharacterBaseManager::Swap::fitBody() {
    // A baby sits at the CatButler height. Others take over the old height, unless the old body
    // was a baby's, whose height wouldn't fit them.
    if (auto sit = to->get<Sit>(), sat = from->get<Sit>(); sit && sat) {
        if (who->isBaby) sit->SetHeight(CharacterHeightTypeID::CatButler, false);
        else if (!old->isBaby) sit->SetHeight(sat->HeightOriginal, true);
    }
    bool tall = cloth == ClothType::BaseBall || cloth == ClothType::Rikujo;
    // Two outfits stand 4 percent taller: an OriginalSize of 0.95 becomes 0.988 in BaseBall or
    // Rikujo and stays 0.95 in the rest.
    to->setLocalScale(Ones * (who->OriginalSize * (tall ? 1.04f : 1)));
    // Without a face to bring along, the new head keeps what it has.
    if (face) seatFace();
    takeAlong(*from, *to);
    takeAlong(*to, *to);                                   // what came with the face
}

/// Face, hair and pupils travel with the person, and bend with the new bones.
void CharacterBaseManager::Swap::seatFace() {
    auto newHead = to->get<Animator>()->bone(Bone::Head);
    auto own = newHead->find("face");
    // The new body's own face has to last until changeHair has taken the hair from it; only then
    // may it go.
    changeHair(own);
    if (own) own->destroyNow();
    // Set before the face moves, and kept by Keep::Local. Babies and infants keep the scale the
    // face already has.
    if (!who->isBaby && !who->isInfant) face->setLocalScale(Ones * who->OriginalFaceSize);
    face->setParent(newHead, Object::Keep::Local);
    bool boy = who->Sex == 0;
    // These two outfits have fixed offsets along y. For the rest SetFacePos goes by the body's
    // name, which at this point is still the one from before comeHome and rename.
    if (cloth == ClothType::BaseBall) face->setLocalPosition({0, boy ? -0.05f : -0.0062f, 0});
    else if (cloth == ClothType::Rikujo) face->setLocalPosition({0, boy ? -0.016f : 0, 0});
    else Dressing::SetFacePos(face, to->name(), who->Sex, Dressing::GetFaceType(who));
    face->setLocalRotation({});

    if (pupil) {
        auto eyes = newHead->find("eyes");
        // The new body's pupil goes first, so that the eyes don't end up with two. A baby's
        // travelling pupil stays on the face.
        if (auto own = pupilIn(eyes)) own->destroyNow();
        if (eyes && !who->isBaby) {
            // fixPupil reads this depth again a frame later and decides by it where the pupil
            // belongs, so the values here and the limits there have to be changed together.
            float back = boy || OutfitAbility::worn(*to, OutfitAbility::IsCostume) ? -0.04f : -0.04944f;
            eyes->setLocalPose({0, eyes->localPosition().y, back}, {});
            pupil->setParent(eyes);
        }
    }
    // Face and hair must already hang under the new head, as rebind finds the shapes by going
    // through its children.
    rebind(*newHead, to);
    who->GetShape();
}

void CharacterBaseManager::Swap::changeHair(Ref<Object> newFace) {
    if (auto worn = face->find(OutfitsHair)) worn->destroyNow();
    // Either the new outfit or the person's usual one can hide the hair. On a return to a kept
    // body nothing is covered, and the person's own hair shows again.
    bool covered = !returns && (coversHair(OutfitPath(cloth, who->Sex)) || coversHair(usualOutfit(*who)));
    for (auto& hair : face->children())
        if (hair != pupil) hair->setActive(!covered);
    // The first child of the new body's face is taken as the outfit's hair. It is moved over to
    // the travelling face, because seatFace destroys the one it came on.
    auto fresh = covered && newFace && newFace->childCount() ? newFace->child(0) : nullptr;
    if (!fresh) return;
    fresh->setName(OutfitsHair);
    fresh->setParent(face, Object::Keep::Local);
}

void CharacterBaseManager::Swap::copyClub() {
    if (auto chair = from->get<ChairSelect>()) getOrAdd<ChairSelect>(*to)->ClubChair = chair->ClubChair;
    // Added only where the new body has none; an existing Generic keeps its own state name.
    // AddAbility can fail, hence the second look before the name is set.
    if (auto generic = from->get<Generic>(); generic && !to->get<Generic>()) {
        auto added = AddedAbilities::AddAbility(to->get<RigidbodyCharacterController>(), "Generic", "", AbilityStartType::Manual, AbilityStopType::Automatic);
        if (auto own = added ? to->get<Generic>() : nullptr) own->SetStateName(generic->GetStateName());
    }
    if (auto view = to->inChildren<IsRendered>(true)) view->AnimatorStop = true;
}

void CharacterBaseManager::Swap::copyHealth() {
    auto health = to->get<Health>(), before = from->get<Health>();
    // A change of clothes neither heals nor hurts: 30 of 100 stays 30 of 100, and the same goes
    // for the shield.
    health->m_MaxHealth = before->m_MaxHealth;
    health->m_MaxShield = before->m_MaxShield;
    health->m_CurrentShield = before->m_CurrentShield;
    health->m_CurrentHealth = before->m_CurrentHealth;
}

void CharacterBaseManager::Swap::leaveBody() {
    if (auto motor = from->get<RigidbodyCharacterController>()) motor->TryStopAllAbilities(true);
    // Noted for tellRoster, which runs after lookOn may have destroyed the old body.
    place = from->position();
    from->setActive(false);
    who->SetShapeReset();
}

// ---- Everybody who knew the old body knows the new one ----

void CharacterBaseManager::Swap::tellCompanions() {
    // Works both ways: those who defend this person now defend the new body, and below, whoever
    // this person defends gets the new body in their list.
    for (auto& companion : who->DefenderChara) {
        auto follower = companion ? companion->get<CharacterAI>() : nullptr;
        if (!follower) continue;
        follower->DefendCharacter = to;
        // Only who is chasing or defending walks after the person; in other modes the target may
        // be something else and is left alone.
        if (follower->isMoveMode == MoveMode::Chase || follower->isMoveMode == MoveMode::Defend) follower->Agent_Target = to;
    }
    auto leader = mind->DefendHuman && mind->DefendCharacter ? mind->DefendCharacter->get<CharacterStatus>() : nullptr;
    if (!leader) return;
    // One slot is taken, the first that is empty or bears the old body's name; the break keeps the
    // person from filling several.
    for (auto& companion : leader->DefenderChara)
        if (!companion || companion->name() == from->name()) {
            companion = to;
            break;
        }
}

void CharacterBaseManager::Swap::lookOn() {
    mind->later("SitRestoreInvoke", 0.2f);
    if (auto looks = to->get<LookAtIK>(), looked = from->get<LookAtIK>(); looks && looked) {
        looks->target = looked->target;
        // Without a living target the looking is switched off.
        looks->setEnabled(looks->target.alive());
    }
    // wearBag and rename still read the old body after this, so it has to stay readable until the
    // parts have run; destroyNow() would be too early here.
    if (!contains(from->name(), "Clone")) return;
    old->DefaultPoint = {};
    old->LoadStatusOnInstantiate = false;                  // its values live on
    from->destroy();
}

void CharacterBaseManager::Swap::bindRagdoll() {
    auto limp = getOrAdd<RagdollGenerater>(*to);
    auto kinds = RagdollManager::Instance;
    // A kept body that already has its copy keeps it. Without a manager, or with a Sex other than
    // 0 and 1, there is nothing to choose from.
    if (limp->RagdollCopy || !kinds || who->Sex < 0 || who->Sex > 1) return;
    bool other = BodyKinds::isAltRigModel(to);
    limp->RagdollCopy = who->Sex == 0 ? (other ? kinds->RagdollBoyAltRig : kinds->RagdollBoy) : other ? kinds->RagdollGirlAltRig : kinds->RagdollGirl;
}

void CharacterBaseManager::Swap::comeHome() {
    if (auto input = to->get<ControllerHandler>()) input->setEnabled(false);
    to->setName(OrdinaryName(to->name()));
    to->setActive(true);
    to->setParent(who->DefaultParent);
}

void CharacterBaseManager::Swap::wearBag() {
    // Same arguments as in copyRecord: the status is written once more over what the parts between
    // have changed. Alter both calls together.
    who->DeepCopy(old, true, false, true, copyHideDistance, true);
    if (!bag) return;
    auto limp = to->get<RagdollGenerater>();
    // The bag hangs on the first of these that exists: chest, upper body, then what the status
    // names. RagdollSetFromType is tried before falling back.
    if (!limp->Chest_T) limp->RagdollSetFromType();
    auto back = limp->Chest_T ? limp->Chest_T : limp->UpperBody_T ? limp->UpperBody_T : who->GetChestTrm();
    bag->setParent(back, Object::Keep::Local);
    bag->setLocalPose(bagAt, bagTurn);
    bag->setLocalScale(bagSize);
}

void CharacterBaseManager::Swap::fitExtras() {
    mind->isClothType = cloth;
    auto info = to->inChildren<MaterialChangeColorInfo>(true);
    if (!info) return;
    if (info->HairAcce || info->BodyAcce || info->Mask || info->Ears)
        Dressing::SetClothOptionPos(to, who->Sex, Dressing::GetFaceType(who));
}

void CharacterBaseManager::Swap::tellRoster() {
    if (placeAfterSwap) who->SetPosH(place);
    if (!returns) mind->isClothChanged = true;
    // Runs before rename, so roster and save are handed the body under its plain name.
    ReplaceRosterEntry(who);
    if (SaveGameManager::Instance) SaveGameManager::Instance->ChangeMobSaveStatus(who);
}

void CharacterBaseManager::Swap::goOn() {
    // Whoever chases, attacks or defends carries on in the new clothes. The others walk to their
    // current patrol point if its number lies within the list, or else stop and stand up.
    if (!stopMoving || mind->isMoveMode == MoveMode::Chase || mind->isMoveMode == MoveMode::Attack ||
        mind->isMoveMode == MoveMode::Defend) return;
    if (mind->Patrol && mind->isPatroled >= 0 && mind->isPatroled < mind->PatrolPoint.size()) {
        mind->isPatrolMode = PatrolMode::NavMesh;
        mind->NavMeshStart(mind->PatrolPoint[mind->isPatroled]);
    }
    mind->StopMove(true);
    auto motor = to->get<RigidbodyCharacterController>();
    if (auto sit = to->get<Sit>(); sit && motor) motor->TryStopAbility(sit);
}

/// A body remembers the first one its person had, however often the clothes change.
void CharacterBaseManager::Swap::rename() {
    if (!returns) {
        // Example: "Suit" put on by "Guest" becomes "Suit_name1_Guest_name2". Changing from that
        // into "Coat" copies everything from "_name1_" on and gives "Coat_name1_Guest_name2", so
        // the endings don't pile up.
        size_t first = from->name().find("_name1_");
        to->setName(to->name() + (first != std::string::npos ? from->name().substr(first) : "_name1_" + from->name() + "_name2"));
    }
    // A body must not name itself as the one to go back to. Compared by name, as in ChangeCloth.
    if (mind->RestoreCloth && mind->RestoreCloth->name() == to->name()) mind->RestoreCloth = {};
    auto animator = to->get<Animator>();
    animator->rebind();
    bool played = animator->enabled();
    // Switched on just for PlayDefaultStates; afterwards the animator is as it was before.
    animator->setEnabled(true);
    if (auto monitor = to->get<AnimatorMonitor>()) monitor->PlayDefaultStates();  // it may walk again
    animator->setEnabled(played);
}

void CharacterBaseManager::Swap::tellFriends() {
    auto town = TownPopularity::here();
    if (!town) return;
    // Friends are matched by Name, since the entries still point at the old body.
    for (auto& friends : town->BestFriendObj)
        for (auto& one : friends.Objects)
            if (auto known = one ? one->get<CharacterStatus>() : nullptr; known && known->Name == who->Name) one = to;
}

// ---- A frame later the pupils sit right ----

void CharacterBaseManager::FixPupilNextFrame(Ref<Object> body) { start(fixPupil(body)); }

Routine CharacterBaseManager::fixPupil(Ref<Object> body) {
    co_await nextFrame();
    // The body may be gone after the wait, so everything is looked up afresh.
    auto who = body ? body->get<CharacterStatus>() : nullptr;
    auto head = who ? who->Headtrm : nullptr;
    if (!head) co_return;
    auto face = head->find("face");
    if (!face) face = head->find("face (1)");
    auto eyes = head->find("eyes");
    auto pupil = pupilIn(face);
    if (!pupil) pupil = pupilIn(eyes);
    if (!face || !eyes || !pupil) co_return;

    // Placed on the face first, at zero, and moved on to the eyes only if it doesn't belong there.
    pupil->setParent(face);
    pupil->setLocalPose({}, {});
    pupil->setLocalScale(Ones);
    eyes->setLocalRotation({});
    float back = eyes->localPosition().z;
    // With the depths from seatFace: -0.04 for Sex 1 in a costume is above -0.047, so faces 1 and
    // 2 keep the pupil on the face; -0.04944 is not, so it goes to the eyes. For Sex 0, -0.04 is
    // below -0.035 and it goes to the eyes too.
    bool  onFace = who->Sex == 1 ? (who->FaceNum == 1 || who->FaceNum == 2) && back > -0.047f : who->Sex == 0 && who->FaceNum == 1 && back > -0.035f;
    if (!onFace) pupil->setParent(eyes);
}
