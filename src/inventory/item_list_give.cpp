// A thing goes from one person to another: who wants it, who has room, and what it does between the two.
#include "inventory/item_list_manager.hpp"

#include "core/localize.hpp"
#include "inventory/goods.hpp"
#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"
#include "talk/talk_manager.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_player.hpp"

static void say(const CharacterStatus& who, const std::string& line) {
    if (who.m_ChatEvent) who.m_ChatEvent->Chat(line, 4, -1, 0, true);
}

static void shakeHead(const CharacterStatus& who, const std::string& line) {
    say(who, line);
    if (who.m_Controller) who.m_Controller->play({.upper = "talk_deney", .once = true});
    if (who.m_CharacterAI) who.m_CharacterAI->DanceRotateRestartInvoke();
}

static bool isMeal(ItemType type) { return type == ItemType::Medicine || type == ItemType::Eat || type == ItemType::Drink; }

// A kind that is not named here counts as a present, so a new one that nobody should accept has to
// be added.
static bool isNoPresent(ItemType type) {
    switch (type) {
    case ItemType::LandMine: case ItemType::RollingPlate: case ItemType::BigFaceMist: case ItemType::SmallMist:
    case ItemType::FireWorks: case ItemType::CalmdownMist: case ItemType::DanceMist: return true;
    default: return false;
    }
}

/// From bag to bag: the thing is in exactly one of them, whatever goes wrong between.
static bool handOver(Ref<ItemSub> item, CharacterStatus& from, CharacterStatus& to) {
    auto& mine = from.items.items();
    int   place = from.items.indexOf(item);
    if (place < 0 || to.ID == -1) return false;
    // Removed before it is added, so that it is never in both lists. The place is remembered so
    // that takeBack restores the giver's order as well.
    mine.erase(mine.begin() + place);
    auto takeBack = [&] { mine.insert(mine.begin() + place, item); };
    try {
        if (to.AddItem(item)) return true;
    } catch (...) {
        // AddItem may throw after it has stored the thing; giving it back then would leave it in
        // both lists.
        if (!to.items.holds(item)) takeBack();
        throw;
    }
    takeBack();
    return false;
}

static int likingFor(const ItemSub& item, const CharacterStatus& receiver, int bonus) {
    if (item.type == ItemType::Medicine) return 1;
    // Whole numbers throughout: value 1020 and bonus 5 give 1025 / 50 = 20, and a bouquet for Sex
    // 1 makes that 20 + 2 = 22. Above 50 the growth is flattened: value 10000 gives 200, which
    // becomes 200 / 50 + 50 = 54.
    int liking = (bonus + item.value) / 50;
    if (receiver.Sex == 1 && item.type == ItemType::Bouquet) liking += liking / 10;
    return liking > 50 ? liking / 50 + 50 : liking;
}

static void face(const CharacterStatus& who, const CharacterStatus& other) {
    Quat look = Quat::looking(flat(other.object()->position() - who.object()->position()));
    if (who.m_Controller) who.m_Controller->SetRotation(look);
    else who.object()->setRotation(look);
}

static void calmDown(CharacterAI& mind, int liking) {
    mind.isDucking = false;
    mind.ChangeMoveMode(MoveMode::Idle, true, true);
    mind.nextMoveMode = MoveMode::Idle;
    mind.nextActionMode = ActionMode::None;
    bool angry = mind.isMoveMode == MoveMode::Chase || mind.isMoveMode == MoveMode::Attack;
    if (angry && liking > 0) mind.ChangeMoveMode(MoveMode::Idle, true, true);
}

// Every refusal comes before or from handOver, so the thing stays with the giver unless the
// transfer succeeds; likings, mood and the hand clip follow after it. step counts along so that
// act can tell in its message how far this got. The body must have a CharacterStatus, and
// m_CharacterStatus must be set, because both are used without a check.
void ItemListManager::give(Ref<ItemSub> item, Object& body) {
    step = Giving;
    auto& giver = *m_CharacterStatus;
    auto& receiver = *body.get<CharacterStatus>();
    if (auto animal = body.get<DanceGeneric>(); animal && !animal->CheckHumanoid()) return animal->Naku(DancePose::Stand1);
    if (isNoPresent(item->type)) return shakeHead(receiver, Localize::FindChat("いらない。"));
    // The warning is spoken even if the receiver then declines, which happens when their liking
    // for the giver is below 1.
    if (auto good = Good::of(item->objType); good && !good->warns.empty()) {           // nobody is changed without knowing
        say(giver, Localize::FindChat(good->warns));
        if (receiver.Likes(giver.ID) < 1) return shakeHead(receiver, Localize::FindChat("No, thank you!"));
    }
    if (isMeal(item->type) && receiver.Hungry <= 7) return shakeHead(receiver, Localize::FindChat(receiver.Sex == 0 ? "ハラいっぱいだ！" : "おなかいっぱい！"));
    bool playable = TownPlayer::CanSteer(body);
    // Whoever the player cannot steer takes nothing more once they have two things and the first
    // is food. The size is tested first, so items[0] exists.
    bool hasLunch = !playable && receiver.items.size() >= 2 && receiver.items[0]->type == ItemType::Eat;
    step++;
    // hasLunch stands first so that handOver is not even tried and nothing moves.
    if (hasLunch || !handOver(item, giver, receiver)) return say(receiver, Localize::FindKey("Items are full."));

    step++;                                            // seen in the hand until the other takes it
    if (giver.m_Controller) giver.m_Controller->play({.upper = "Give01", .rightArm = "Give01"});
    auto present = DeskObjManager::Instance->GetObj(giver.HandRtrm, item->objType, true, giver.Sex);
    // This is the thing shown in the hand, not the one given, which has been in the receiver's
    // list since handOver. The cleanup below spares it by this pointer.
    giver.GiveItem = present->get<ItemSub>();
    giver.PresentFor = &body;
    giver.SetDeleteItem(present);                      // in case the clip is broken off
    face(giver, receiver);
    auto seat = body.get<Sit>();
    // An active Sit keeps its direction, so nobody is turned round on a seat.
    if (seat && !seat->IsActive()) face(receiver, giver);

    step++;
    auto mind = receiver.m_CharacterAI;
    if (mind) {
        mind->StopTalkWait = 3;
        mind->EatFlag = true;
    }
    // A hungrier receiver values a meal more: Hungry 8 adds 8 / 2 = 4 to the value before the
    // division by 50. Medicine still gives a liking of 1, but its bonus counts for the mood.
    int bonus = isMeal(item->type) && receiver.Hungry >= 1 ? receiver.Hungry / 2 : 0;
    int liking = likingFor(*item, receiver, bonus);
    // Must come before likes is read below: the present itself can lift the liking to 1 and so
    // earn the thanks.
    receiver.AddLike(giver.ID, liking);
    giver.AddLike(receiver.ID, liking);
    receiver.AddMood((bonus + item->value) / 50);
    step++;
    bool likes = receiver.Likes(giver.ID) >= 1;
    say(receiver, likes ? Localize::FindKey("Thank you!") : Localize::FindChat("こんな物で ごまかされないぞ！"));
    if (mind) calmDown(*mind, receiver.Likes(giver.ID));

    step++;
    // handOver has already removed the given thing, so a match here is a further one of the same
    // kind. Then the copies on the giver's body stay; otherwise they are destroyed.
    bool another = std::ranges::any_of(giver.items, [&](auto& one) { return one && one->objType == item->objType; });
    for (auto& copy : giver.object()->allInChildren<ItemSub>(true))
        if (!another && copy->objType == item->objType && copy != giver.GiveItem) copy->object()->destroy();
    if (auto talk = TalkManager::Instance) {
        talk->ClothReset(giver.object());
        talk->ClothReset(&body);
    }
}
