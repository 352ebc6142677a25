// What the player carries: used, given away, thrown out, and never lost or doubled.
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "people/abilities/dance_generic.hpp"
#include "tests/town/small_town.hpp"
#include "things/thing_picture.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

namespace {
// Each test puts things into the player's bag, picks an action on the item page and checks where
// the thing ends up. Carried sets up the player, a classmate 1.2 m in front who is the one to be
// given things, and the page; pocket fills a bag, choose opens the page and answers it, and owners
// counts the bags that hold a thing. The page stops the clock while it is open, so answers are
// waited for in frames, while eating and handing over need run once time goes on.
constexpr const char* Girl = "CharaPlayerGirl/vovuziItokoBody(Player";

struct Carried : SmallTown {
    Ref<CharacterStatus> me, friendly;
    ItemListManager&     page;

    // The reference needs a page to refer to, so the initialiser first copies one into the world,
    // lets a frame pass for Instance to be set and only then takes it. The base class is ready by
    // then, which is why frames can be called here.
    Carried() : SmallTown("", Girl), page((copy(Resources::object("Interface/Items")), frames(1), *ItemListManager::Instance)) {
        ground();
        me = player->get<CharacterStatus>();
        TownPlayer::now().m_CharacterStatus = me;
        me->Hungry = 40;
        auto other = copy(Resources::object(Girl), player->position() + player->forward() * 1.2f, Quat{});
        other->setName("Classmate");
        friendly = other->get<CharacterStatus>();
        friendly->ID = 9;
        friendly->Hungry = 40;
        me->GiveChara = other;
        run(.5f);
    }
    Ref<ItemSub> pocket(ItemType type, DeskObjType kind, int value, Ref<CharacterStatus> owner = {}) {
        auto item = add<ItemSub>(enumName(kind));
        // A thing in a bag is not seen in the world, so its object is put to sleep.
        item->object()->setActive(false);
        item->Name = enumName(kind);
        item->type = type;
        item->objType = kind;
        item->value = value;
        (owner ? owner : me)->items.add(item);
        return item;
    }
    // option counts from 1 in the order of the bag. With lunch, tea, balloon and key, 1 is the
    // lunch; once lunch and tea are used up, the key is 2.
    void choose(ItemAction action, int option) {
        page.ShowCharacterItem(action, true);
        frames(2);
        EXPECT_EQ(Time::scale(), 0);
        // The rows must show the same things in the same order as the bag, or an answer would pick
        // something other than what is seen.
        for (int i = 0; i < me->items.size(); i++) EXPECT_EQ(page.Rows->children()[static_cast<size_t>(i)]->inChildren<ThingPicture>(true)->kind, me->items[i]->objType);
        page.itemAction = action;
        // The answer is set directly instead of tapped, and the page takes it up in the next
        // frames.
        TownTalk::now().ChoiceSentakusi = option;
        frames(2);
    }
    /// How many bags hold it.
    int owners(const Ref<ItemSub>& item) const { return me->items.holds(item) + friendly->items.holds(item); }
};
}

TEST(CarriedThings, OneTapUsesThem) {
    Carried town;
    auto&   hands = *town.me->object();
    auto    lunch = town.pocket(ItemType::Eat, DeskObjType::Bentou, 480), tea = town.pocket(ItemType::Drink, DeskObjType::Greentea, 130);
    auto    balloon = town.pocket(ItemType::Balloon, DeskObjType::BalloonHeart, 300), key = town.pocket(ItemType::Key, DeskObjType::Book, 100);
    // Counts what hangs on the player's body, which is separate from the bag: a meal leaves the
    // bag at once but is seen in hand until it is eaten.
    auto    held = [&](DeskObjType kind) {
        return std::ranges::count_if(hands.allInChildren<ItemSub>(true), [&](auto& one) { return one->objType == kind; });
    };

    town.choose(ItemAction::Use, 1);
    EXPECT_FALSE(town.page.object()->active());
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_EQ(held(DeskObjType::Bentou), 1);
    // The lunch brings a second thing into the hands, and both have to be gone at the end.
    EXPECT_EQ(held(DeskObjType::Hasi), 1);
    EXPECT_FALSE(town.me->items.holds(lunch));
    EXPECT_LT(town.me->Hungry, 40);
    town.run(4);
    EXPECT_EQ(held(DeskObjType::Bentou) + held(DeskObjType::Hasi), 0) << "the meal is over";

    auto& health = *town.me->m_Health;
    tea->Recovery = 20;
    health.m_CurrentHealth = 30;
    town.choose(ItemAction::Use, 1);
    // 30 and the tea's Recovery of 20.
    EXPECT_EQ(health.m_CurrentHealth, 50);
    EXPECT_EQ(held(DeskObjType::Greentea), 1);
    town.run(4);
    EXPECT_EQ(held(DeskObjType::Greentea), 0);
    EXPECT_FALSE(town.me->items.holds(tea));

    // A balloon is not used up: it stays in the bag, so option 1 finds it again the second time.
    for (int i = 0; i < 2; i++) town.choose(ItemAction::Use, 1);
    EXPECT_EQ(held(DeskObjType::BalloonHeart), 1) << "the second takes the first one's place";
    EXPECT_TRUE(town.me->items.holds(balloon));
    town.choose(ItemAction::Use, 2);
    EXPECT_FALSE(town.me->items.holds(key));

    town.pocket(ItemType::Bouquet, DeskObjType::FlowerPink, 1000);
    // The key has gone, so the bouquet has moved up to second place behind the balloon.
    town.choose(ItemAction::Use, 2);
    town.run(1);
    auto flowers = World::first<ItemGetTrigger>();
    ASSERT_TRUE(flowers && flowers->object()->get<ItemSub>()->objType == DeskObjType::FlowerPink) << "who lays them down can take them up again";
    EXPECT_TRUE(flowers->Indicator);
}

TEST(CarriedThings, GoFromHandToHand) {
    // The Onigiri cases mark the edge of hunger: at 7 it is refused, at 8 taken. liking is the
    // total afterwards, so the potion goes from 1 to 2. Where before is left out it is 0, and then
    // the potion is refused.
    struct { ItemType type; DeskObjType kind; int value, hunger; bool accepted; int liking, before = 0; } cases[] = {
        {ItemType::Eat, DeskObjType::Onigiri, 100, 40, true, 2},        {ItemType::Eat, DeskObjType::Onigiri, 100, 7, false, 0},
        {ItemType::Eat, DeskObjType::Onigiri, 100, 8, true, 2},         {ItemType::Medicine, DeskObjType::FriendshipPotion, 1200, 40, true, 2, 1},
        {ItemType::Medicine, DeskObjType::FriendshipPotion, 1200, 40, false, 0},
        {ItemType::Bouquet, DeskObjType::FlowerPink, 1000, 0, true, 22}, {ItemType::Mask, DeskObjType::MaskCat, 3000, 0, true, 51},
        {ItemType::SmallMist, DeskObjType::SmallMist, 1500, 40, false, 0},
    };
    for (auto& it : cases) {
        SCOPED_TRACE(enumName(it.kind) + std::to_string(it.hunger));
        Carried town;
        town.friendly->Hungry = it.hunger;
        town.friendly->AddLike(town.me->ID, it.before);        // who does not like the giver takes no potions
        auto item = town.pocket(it.type, it.kind, it.value);
        town.choose(ItemAction::Give, 1);
        // Taken or refused, exactly one bag holds it: neither lost nor doubled.
        EXPECT_EQ(town.owners(item), 1);
        EXPECT_EQ(town.friendly->items.holds(item), it.accepted);
        EXPECT_EQ(town.friendly->Likes(town.me->ID), it.liking);
        if (!it.accepted) continue;
        Ref<Object> present = town.me->GiveItem->object();
        EXPECT_EQ(present->parent(), town.me->HandRtrm) << "seen in the giver's hand";
        Vec3 way = flat(town.friendly->object()->position() - town.me->object()->position());
        // A dot product above 0.9 means within about 26 degrees, so giver and receiver have turned
        // to face each other.
        EXPECT_GT(dot(town.me->object()->forward(), normalised(way)), .9f);
        EXPECT_GT(dot(town.friendly->object()->forward(), normalised(-way)), .9f);
        // Changes whom the player is facing in the middle of the handing over. The present must
        // still reach the classmate, so the receiver may not be looked up again at the end.
        town.me->GiveChara = town.add<CharacterStatus>("Somebody who steps nearer")->object();
        town.run(1.6f);
        EXPECT_EQ(present->parent(), town.friendly->HandRtrm);
        town.run(8);
        EXPECT_EQ(bool(present), it.type == ItemType::Bouquet) << "flowers stay in hand";
        // Even flowers are put away in the end, here 64.6 s after the change of hands was watched
        // from.
        town.run(55);
        EXPECT_FALSE(present);
    }
}

TEST(CarriedThings, StayWithTheirOwnerWhenTheOtherHasNoRoom) {
    Carried town;
    auto    item = town.pocket(ItemType::Eat, DeskObjType::Onigiri, 100);
    // Fills the classmate's share of lunches, so that the gift is turned down for lack of room and
    // not of hunger, which is still 40.
    for (int i = 0; i < 2; i++) town.pocket(ItemType::Eat, DeskObjType::Sandwich, 100, town.friendly);
    town.choose(ItemAction::Give, 1);
    EXPECT_TRUE(town.me->items.holds(item)) << "two lunches are enough";
    town.friendly->items.clear();
    // Now there is room again, so the ID of -1 is all that can stand in the way.
    town.friendly->ID = -1;
    town.choose(ItemAction::Give, 1);
    EXPECT_EQ(town.owners(item), 1);
    EXPECT_TRUE(town.me->items.holds(item));
}

TEST(CarriedThings, AreThrownOutOneByOneWhileTimeStandsStill) {
    Carried town;
    auto    first = town.pocket(ItemType::Eat, DeskObjType::Onigiri, 100);
    town.pocket(ItemType::Eat, DeskObjType::Sandwich, 100);
    town.choose(ItemAction::Dispose, 1);
    EXPECT_FALSE(town.me->items.holds(first));
    // With a sandwich left the page stays open and the clock stays stopped, so the next answer is
    // given without calling choose again.
    EXPECT_TRUE(town.page.object()->active());
    EXPECT_EQ(Time::scale(), 0);
    // 1 once more, because the sandwich has moved up to first place.
    TownTalk::now().ChoiceSentakusi = 1;
    town.frames(2);
    EXPECT_TRUE(town.me->items.empty());
    EXPECT_FALSE(town.page.object()->active());
    EXPECT_EQ(Time::scale(), 1);

    // Asking for the page with an empty bag must not stop the clock, since there would be no row
    // to tap to start it again.
    town.page.ShowCharacterItem(ItemAction::Use, true);
    EXPECT_FALSE(town.page.object()->active()) << "there is nothing to show";
    EXPECT_EQ(Time::scale(), 1);
}
