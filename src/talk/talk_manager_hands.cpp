/*
 * Brings a partner to the player's side, either hand in hand or with an arm around the shoulder.
 * Both ways turn down a partner whose liking is below 1 or who is riding, then disarm the two
 * bodies, rest their IK and put the partner in place. Holding hands takes two steps: HoldHands
 * frees the hand and schedules HoldHandsInvoke, which hangs the partner on an anchor under the
 * player and leaves the old sizes in the shared HandIKManager. Hug does its work in one call and
 * leaves the motion to SideHug.
 */
#include "combat/hit_triggers.hpp"
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/side_hug.hpp"
#include "talk/talk_manager.hpp"
#include "town/body_kinds.hpp"
#include "vehicles/place_beside.hpp"

// Two pals: side by side with an arm around the other's shoulder, or hand in hand. Then the friend hangs on a place beside the
// player and steps along.

/// How far beside the player the friend walks. Later lines know better.
static float besidePlayer(const CharacterStatus& player, const CharacterStatus& mate) {
    // The assignments overwrite one another, from the general case to the special one. A grown-up
    // player of Sex 0 with a child keeps 0.56, while a child with a cat butler passes through 0.7
    // and ends at 0.5. Cows, horses and big pigs come last and win over the rest.
    Ref<Object> me = player.object(), you = mate.object();
    bool  cat = BodyKinds::isCatButler(me), otherCat = BodyKinds::isCatButler(you);
    bool  small = cat || BodyKinds::isChild(me), otherSmall = otherCat || BodyKinds::isChild(you);
    float x = player.Sex == 0 && otherSmall ? 0.56f : 0.55f;
    if (cat || otherCat) x = 0.7f;
    if (small && otherSmall) x = otherCat ? 0.5f : cat ? 0.7f : 0.4f;
    if (mate.isCow || mate.isHorse) x = cat ? 0.9f : 0.8f;
    if (mate.isPig && you->scale().y >= 1.5f) x = 0.7f;
    return x;
}

/// A held weapon or a kicking foot hurts nobody meanwhile.
static void disarm(Object& who) {
    // Weapon colliders become triggers, so they no longer push against a body. Feet lose just
    // their solid colliders; those that were triggers already stay on.
    for (auto& weapon : who.allInChildren<MeleeWeapon>(true))
        for (auto& collider : weapon->object()->all<Collider>()) collider->setTrigger(true);
    for (auto& foot : who.allInChildren<KickAttackHitCollider>(true))
        for (auto& collider : foot->object()->all<Collider>())
            if (!collider->isTrigger()) collider->setEnabled(false);
}

template<class T> static void rest(Object& who) {
    if (auto part = who.get<T>()) part->setEnabled(false);
}

/// Back to that size in the world, whatever it hangs on now.
static void keepSize(Object& thing, Vec3 size) {
    Vec3 now = thing.scale(), own = thing.localScale();
    thing.setLocalScale(own + (size - now) * own);
}

/// Another friend has their place beside the player now: whoever was at the player's hand steps to the other side.
static void letGoOfHands(Object& player, const Object& next) {
    auto hands = HandIKManager::Instance;
    auto arm = hands ? hands->HandsTarget->leftHandChar : nullptr;
    auto before = arm ? arm->object() : nullptr;
    if (!before) return;
    hands->EndHoldHands();
    auto mind = before->get<CharacterAI>();
    // A friend who is about to be placed by the caller stays put; somebody else is moved to the
    // player's left.
    if (!mind || before == &next) return;
    before->setPosition(player.position() - player.right());
    place(*mind, placeBeside(*before, player), player.rotation());
}

/// Arms that let go are free a moment later.
void TalkManager::HoldHands() {
    if (PartnerObj && m_CharacterStatus) letGoOfHands(*m_CharacterStatus->object(), *PartnerObj);
    later("HoldHandsInvoke", 0.01f);
}

// Called by name from HoldHands, so the string there must follow any renaming. Liking and riding
// are tested before either body is touched, so a refusal leaves both as they were.
void TalkManager::HoldHandsInvoke() {
    auto hands = HandIKManager::Instance;
    if (!hands || !PartnerStatus || !m_CharacterStatus) return;
    auto& partner = *PartnerObj;
    auto& player = *m_CharacterStatus->object();
    auto  ai = partner.get<CharacterAI>();
    auto  speech = partner.get<ChatEvent>();
    auto  say = [&](const std::string& line) {
        if (speech) speech->Chat(Localize::FindChat(line), 4);
    };
    if (Liking() < 1) return say(ChatRandomKidding());
    if (ai->isRiding) return say("No, Thank you.");
    // An animal that is not humanoid changes shape and comes along. In Hug the same animal answers
    // with Naku and nothing more happens.
    if (auto animal = partner.get<DanceGeneric>(); animal && PartnerStatus->isAnimal && !animal->CheckHumanoid()) animal->ChangeHumanoid();
    if (SettingManager::Instance && SettingManager::Instance->ChatGreeting) say("OK.");
    StandUp(PartnerStatus);
    for (auto* one : {&partner, &player}) {
        disarm(*one);
        rest<CharacterIK>(*one);
        rest<LookAtIK>(*one);
    }
    partner.get<RigidbodyCharacterController>()->endMotion();          // a free hand does not stretch or wave for good
    hands->SetHoldHands(&player, &partner);

    // The anchor is a child of the player, so whatever hangs on it follows the player's steps and
    // turns without any path finding.
    auto anchor = hands->HoldHands_MoveTarget;
    anchor->setParent(&player, Object::Keep::Local);
    keepSize(*anchor, Ones);
    anchor->setLocalPose({besidePlayer(*m_CharacterStatus, *PartnerStatus), 0, 0}, {});
    // Both sizes are read while the partner still has its old parent. The world size is what
    // keepSize aims for after the change of parent below.
    hands->scaleBU = partner.localScale();
    hands->scaleLossyBU = partner.scale();

    // From here on the anchor decides where the partner stands. The AI and its navmesh are
    // switched off so that they do not steer the same body.
    ai->ResetAI(true);
    ai->NavMeshOFF();
    ai->SetStopDistance(0.65f);
    ai->setEnabled(false);
    ai->isHoldHands = true;
    if (auto mind = player.get<CharacterAI>()) mind->isHoldHands = true;
    holdBody(partner, hands->object(), {.pushed = false});
    // The radius is noted in the manager before it is overwritten, as the narrow capsule keeps no
    // trace of it.
    if (auto capsule = partner.get<CapsuleCollider>()) {
        hands->widthBU = capsule->radius();
        capsule->setRadius(0.1f);
    }
    // A zero local pose puts the partner exactly on the anchor, at the besidePlayer distance and
    // facing the way the player faces.
    partner.setParent(anchor, Object::Keep::Local);
    partner.setLocalPose({}, {});
    keepSize(partner, hands->scaleLossyBU);

    auto steps = partner.get<HoldHandsMobMove>();
    if (!steps) steps = partner.add<HoldHandsMobMove>();
    steps->SetTarget(&player);
}

// ---- An arm around the shoulder ----

void TalkManager::Hug() {
    auto& partner = *PartnerObj;
    auto& player = *m_CharacterStatus->object();
    auto  settings = SettingManager::Instance;
    auto  speech = partner.get<ChatEvent>();
    auto  say = [&](const std::string& line, float seconds = -1) {
        if (speech) speech->Chat(Localize::FindChat(line), 4, seconds);
    };
    auto ai = partner.get<CharacterAI>();
    int  liking = Liking();
    if (liking <= 0) return say(ChatRandomKidding());
    // Both lines are refusals: a liking of 21 gets the first, 20 the second.
    if (ai->isRiding) return say(liking > 20 ? "When we are close..." : "No, Thank you.");
    if (auto animal = partner.get<DanceGeneric>(); animal && PartnerStatus->isAnimal && !animal->CheckHumanoid())
        return animal->Naku(DancePose::Stand1);
    GetoffPartner();
    if (!settings || settings->ChatGreeting) say("OK.", 1.2f);

    auto embrace = [&](Object& who) {
        disarm(who);
        rest<CharacterIK>(who);
        rest<LookAtIK>(who);
        if (auto mind = who.get<CharacterAI>()) mind->StopMove(true);
    };
    StandUp(m_CharacterStatus);
    StandUp(PartnerStatus);
    // Hands are freed before the partner is placed. Naming the partner as the next friend keeps
    // them from being sent to the left side first.
    letGoOfHands(player, partner);
    ai->NavMeshOFF();
    float apart = SideHug::Apart(player, partner) + (settings ? settings->HugDistance : 0);
    // The offset turns with the player, but only its x and z are used: the partner keeps their own
    // height.
    Vec3  beside = player.position() + player.rotation() * Vec3{apart, 0, 0};
    place(*ai, {beside.x, partner.position().y, beside.z}, player.rotation());
    embrace(player);
    embrace(partner);
    SideHug::Start(player, partner);
    PauseInput(SideHug::Lasts);
    ai->StopTalkWait = 10;                             // until its motion has ended
    // Refusals have returned by now, so liking grows by 1 on both sides only when the hug has
    // started.
    PartnerStatus->AddLike(m_CharacterStatus->ID, 1);
    m_CharacterStatus->AddLike(PartnerStatus->ID, 1);
}
