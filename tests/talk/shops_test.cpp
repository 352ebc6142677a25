/*
 * Plays a customer in the running town: who serves where, what a purchase brings and costs, and
 * when a sale has to be refused. The Shopping fixture loads the town, sets its clock, fills the
 * purse and puts the player at a counter. Standing there lets TownTalk pick up m_ShoppingTrigger,
 * through which the page of goods is opened; at a table that happens after sitDownAt. From there
 * buy takes one order from the open page to the closed one, and the tests compare purse, bag,
 * dishes and clerks before and after. Town time has to run between a change and its check, because
 * the town reacts while it runs.
 */
#include "combat/item.hpp"
#include "combat/weapon_manager.hpp"
#include "core/localize.hpp"
#include "core/string_split.hpp"
#include "core/table_text_loader.hpp"
#include "inventory/goods.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_pickup.hpp"
#include "inventory/item_sub.hpp"
#include "looks/look_data.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/widget.hpp"
#include "player/camera_controller.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_hp_ui.hpp"
#include "talk/chat_manager.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/facing.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/susiya_manager.hpp"
#include "tests/answer.hpp"
#include "tests/test_world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

namespace {
// Counters come before tables, so a name found in both folders means the counter. Callers go
// straight on with the result, so the name has to exist in one of the two.
Ref<Object> counter(const char* name) {
    auto here = World::find("Counters")->find(name);
    return here ? here : World::find("Tables")->find(name);
}

// A label without a yen sign counts as free, which lets buy treat an answer that sells nothing
// like a sale for 0.
int priceOn(const std::string& label) {
    const std::string yen = "￥";
    auto at = label.find(yen);
    // The sign takes several bytes, so its whole length is skipped. std::stoi then reads digits up
    // to the first other character: "￥480" gives 480. With no digit behind the sign it throws.
    return at == label.npos ? 0 : std::stoi(label.substr(at + yen.size()));
}

/// The town before lunch, with the player at one of its counters.
struct Shopping {
    TestWorld          town;
    Ref<CharacterStatus> me;

    // Hours may be fractions: 11 becomes 39,600 seconds, and 20.9 is six minutes before nine in
    // the evening.
    explicit Shopping(const char* shop, float hour = 11) {
        Scenes::load("Hollowmere");
        town.run(.5f);
        TownHours::now().GameTime = hour * 3600;
        // The clock has jumped, so the town gets twenty seconds to follow before anybody is asked
        // for anything.
        town.run(20);
        me = TownPlayer::now().m_CharacterStatus;
        // Many checks below subtract from this round sum, so a change here has to be made there as
        // well.
        me->Money = 10'000;
        standAt(counter(shop)->position() - Up * .8f);
    }
    // The second that passes lets the town notice the new place; tests read m_ShoppingTrigger
    // right after this call.
    void standAt(Vec3 at) {
        TownPlayer::now().m_Character->get<RigidbodyCharacterController>()->SetPosition(at);
        town.run(1);
    }
    /// On the free seat nearest to the middle of those tables.
    Ref<SitObject> sitDownAt(const char* tables) {
        Ref<SitObject> seat;
        // Distances are compared squared, so 100 means that seats ten units away or further are
        // not considered.
        float nearest = 100;
        Vec3  middle = counter(tables)->position();
        for (auto& one : World::all<SitObject>()) {
            Vec3 way = one->object()->position() - middle;
            // CanSit passes over seats that cannot be taken, so a nearer one in use does not hide
            // a free one behind it.
            if (dot(way, way) < nearest && one->CanSit()) nearest = dot(way, way), seat = one;
        }
        if (!seat) return {};
        standAt(seat->object()->position() + Up * .1f);
        auto sit = TownPlayer::now().m_Character->get<Sit>();
        // The seat has to be set before the ability starts, since the ability takes it from there.
        sit->m_SitObject = seat;
        sit->StartAbility();
        town.run(3);
        // Empty both when no seat was found and when the player is not sitting after three
        // seconds, so callers need a single check.
        return sit->IsActive() ? seat : Ref<SitObject>();
    }
    // Both signs are needed: the panel is shown and the town stands still while one chooses.
    bool open() const { return Time::scale() == 0 && ShoppingSentakuManager::Instance->object()->active(); }
    /// What stands on the button, for which one taps it. Nothing costs more or less.
    void buy(int option) {
        // The trigger must be set when this is called, so the player has to stand or sit where
        // somebody serves.
        ShoppingSentakuManager::Instance->setEnabled(false);               // as a talk leaves it
        TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
        town.frames(1);
        // A failed ASSERT leaves this helper but not the test that called it, which goes on with
        // its own checks.
        ASSERT_TRUE(open());
        auto button = answerNumber(option);
        // The label is read before the tap, because the page is closed afterwards.
        auto label = button ? button->object()->inChildren<Text>()->text : "";
        int  before = me->Money;
        tapAnswer(option);
        town.frames(2);
        // A refused sale is as good as a paid one here; what is ruled out is any other sum. Tests
        // that care which of the two happened check the purse themselves.
        EXPECT_TRUE(me->Money == before || me->Money == before - priceOn(label)) << label << " costs " << before - me->Money;
        EXPECT_FALSE(ShoppingSentakuManager::Instance->object()->active());
        // A page that closed without starting time again would leave the town frozen.
        EXPECT_EQ(Time::scale(), 1);
    }
};
}

/// A word of at least three letters that both have; letters of these names take three bytes each.
static bool shareAWord(const std::string& one, const std::string& other) {
    // Nine bytes are three letters, and steps of three keep the window on whole letters: a name of
    // five letters has 15 bytes and is tried at 0, 3 and 6. Adding 9 to i, rather than taking 9
    // from the size, keeps names shorter than that from wrapping round to a huge number.
    for (size_t i = 0; i + 9 <= one.size(); i += 3)
        if (other.find(one.substr(i, 9)) != other.npos) return true;
    return false;
}

/// "Fresh takoyaki!"
TEST(Shops, PraiseTheirOwnGoods) {
    struct Stall { std::string name, greeting, goods; };
    TestWorld town;
    town.add<Localize>();
    // shareAWord counts on three bytes a letter, so the goods have to be looked up in Japanese.
    Localize::CurrentLanguageKey = LanguageKey::Japanese;
    auto clerks = TableTextLoader::LoadTabRows("town/people/clerks").value(), counters = TableTextLoader::LoadTabRows("town/counters").value();
    std::vector<Stall> stalls;
    for (auto& counter : counters)
        for (auto& clerk : clerks) {
            // Rows with too few columns are passed over before their cells are read. The slash in
            // front of the clerk's name asks for a whole last part of the path, so a name that
            // merely ends like another does not match.
            if (counter.size() < 4 || clerk.size() < 9 || clerk[0].empty() || !counter[2].ends_with('/' + clerk[0])) continue;
            stalls.push_back({counter[0], clerk[8], ""});
            // The words of all goods are joined into one string, so one search covers the whole
            // stall.
            for (auto& good : StringSplit::Split(counter[3], "|")) stalls.back().goods += Localize::FindKey(Good::named(good)->word);
        }
    // The language is shared by the whole program, so it goes back before any later test reads a
    // text.
    Localize::CurrentLanguageKey = LanguageKey::English;
    int praised = 0;
    for (auto& stall : stalls) {
        // A greeting that names nobody's goods, such as a plain welcome, says nothing about the
        // stall and is not judged.
        if (std::ranges::none_of(stalls, [&](auto& other) { return shareAWord(stall.greeting, other.goods); })) continue;
        praised++;
        EXPECT_TRUE(shareAWord(stall.greeting, stall.goods)) << stall.name << " sells no " << stall.greeting;
    }
    // Without a least number the test would also pass if the tables matched no clerk to a counter,
    // or no greeting to any goods.
    EXPECT_GE(praised, 4);
}

TEST(Shops, AreAllServedInTheMorning) {
    Shopping street("Convenience store");
    // Keyed by the clerk: a second place with the same clerk fails to enter, and the entry already
    // there tells which place had them first.
    std::map<const Object*, std::string> serves;
    for (const char* folder : {"Counters", "Tables"})
        for (auto& place : World::find(folder)->children()) {
            auto shop = place->get<ShoppingTrigger>();
            auto table = place->get<CafeOrder>();
            // Where there is a CafeOrder its goods are the ones on the page, otherwise those of
            // the ShoppingTrigger.
            auto& goods = table ? table->itemsub : shop->itemsub;
            EXPECT_TRUE(shop->ShopCharacter) << place->name();
            EXPECT_TRUE(shop->IsServed()) << place->name();
            auto [other, isNew] = serves.emplace(shop->ShopCharacter.get(), place->name());
            EXPECT_TRUE(isNew) << place->name() << " has the clerk of " << other->second;
            auto clerk = shop->ShopCharacter->get<ChatEvent>();
            EXPECT_TRUE(clerk->ShopMember && clerk->str_Thankyou != "" && clerk->DefaultAisatu != "") << place->name();
            EXPECT_GT(goods.size(), 2) << place->name();
            EXPECT_LE(goods.size(), 12) << place->name() << ": the page has twelve tiles";
            for (auto& good : goods) {
                EXPECT_NE(Localize::FindKey(good->Name), "") << good->name();
                // The end of a good's object name has to agree with the shape it takes on a desk;
                // goods without such a shape are exempt.
                EXPECT_TRUE(good->objType == DeskObjType::None || good->name().ends_with(enumName(good->objType))) << good->name() << " looks like " << enumName(good->objType);
            }
            // Tables are done here, as the rest is about talking to a clerk while standing at the
            // counter.
            if (table) continue;
            street.standAt(place->position() - Up * .8f);
            // Turning to the clerk and waiting comes first, because GiveChara is found while the
            // town runs.
            face(*street.me->object(), *shop->ShopCharacter);
            street.town.run(.5f);
            EXPECT_EQ(street.me->GiveChara, shop->ShopCharacter) << place->name() << ": one can talk over a counter";
        }
}

TEST(Shops, AtStandsOneServesOneself) {
    Shopping street("Convenience store");
    for (auto& stand : World::find("Stands")->children()) {
        // Diagonally beside the stand and not on it, since its middle is taken up by the stand
        // itself.
        street.standAt(stand->position() + Vec3{1.2f, -.8f, 1.2f});
        EXPECT_EQ(TownTalk::now().m_ShoppingTrigger, stand->get<ShoppingTrigger>()) << stand->name();
    }
    // Bought at the last stand of the loop, where the player still is. Its prices are not known
    // here, so it is enough that money was spent.
    street.buy(1);
    EXPECT_LT(street.me->Money, 10'000);
}

TEST(Shops, HandOverFirstAndArePaidThen) {
    Shopping store("Convenience store");
    ASSERT_TRUE(TownTalk::now().m_ShoppingTrigger);
    // The player may own something from the start, so the counts below are relative to this one.
    int had = store.me->items.size();
    store.buy(1);
    EXPECT_EQ(store.me->items.size(), had + 1);
    EXPECT_EQ(store.me->Money, 10'000 - 110);

    store.buy(0);                                          // only looking
    EXPECT_EQ(store.me->Money, 10'000 - 110);

    // One yen less than the price of 110, the nearest case that must fail.
    store.me->Money = 109;
    store.buy(1);
    EXPECT_EQ(store.me->items.size(), had + 1) << "bought without money";
    EXPECT_EQ(store.me->Money, 109);

    store.me->Money = 10'000;
    // The bag holds ten and had + 1 are in it, so 9 - had more fit, while the loop taps 11 - had
    // times. The last two orders meet a full bag and must cost nothing. With an empty bag at the
    // start that makes nine paid sales, and 10,000 - 990 = 9,010 is left.
    for (int i = store.me->items.size(); i < 12; i++) store.buy(1);
    EXPECT_EQ(store.me->items.size(), 10);
    EXPECT_EQ(store.me->Money, 10'000 - 110 * (9 - had)) << "paid for what found no room";

    auto clerk = TownTalk::now().m_ShoppingTrigger->ShopCharacter;
    // With the clerk switched off the counter must let go of the player, although the player has
    // not moved.
    clerk->setActive(false);
    store.town.run(.5f);
    EXPECT_FALSE(TownTalk::now().m_ShoppingTrigger) << "nobody serves";
}

// Buys the goods of the counters one by one, with a purse that holds exactly the price.
TEST(Shops, SellOverTheCounterWhatOneTakesAlong) {
    Shopping street("Convenience store");
    for (auto& place : World::find("Counters")->children()) {
        auto shop = place->get<ShoppingTrigger>();
        if (place->name() == "Suiren-gumi gear") continue;                 // rounds, for who has a weapon
        street.standAt(place->position() - Up * .8f);
        ASSERT_EQ(TownTalk::now().m_ShoppingTrigger, shop) << place->name();
        for (int i = 0; i < shop->itemsub.size(); i++) {
            auto good = shop->itemsub[i];
            // These do not end up in the bag, so the checks on its contents would fail for them.
            if (good->type == ItemType::Charm || good->name().ends_with("_Fireworks")) continue;       // works at once
            // Emptied each time, so that the bag cannot fill up and the first item is the one just
            // bought.
            street.me->items.clear();
            street.me->Money = good->value;
            // Answer 0 buys nothing, so the good at index i stands at answer i + 1.
            street.buy(i + 1);
            ASSERT_EQ(street.me->items.size(), 1) << good->name();
            EXPECT_EQ(street.me->items[0]->objType, good->objType) << good->name();
            // Nothing left proves that the price taken is the good's value, neither more nor less.
            EXPECT_EQ(street.me->Money, 0) << good->name();
        }
    }
    street.standAt(Vec3{30, .2f, -100});
    EXPECT_FALSE(TownButtons::now().TouchRig_ButtonBuy->activeSelf()) << "nobody sells anything here";
    // Masks do not go into the bag; what a sale changes is their lock. The second check makes sure
    // that the purchases did not open the other mask too.
    EXPECT_FALSE(LookData::GetisLockMask(LookData::MaskResStrs.find("MaskFox"))) << "to wear from now on";
    EXPECT_TRUE(LookData::GetisLockMask(LookData::MaskResStrs.find("MaskTengu")));
}

TEST(Shops, SellRoundsOnlyForWeaponsOneHas) {
    Shopping dealer("Suiren-gumi gear");
    auto bag = TownPlayer::now().m_Character->get<Inventory>();
    ASSERT_TRUE(TownTalk::now().m_ShoppingTrigger);
    // Opened directly, because buy insists on a page that opens, and here it must stay shut.
    TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
    EXPECT_FALSE(dealer.open()) << "nothing fits bare hands";
    EXPECT_EQ(Time::scale(), 1);

    auto pistol = WeaponManager::Instance->Pistol;
    EXPECT_FALSE(StudentManager::Instance->WeaponShopCheck()) << "nobody needs the dealer";
    auto toy = copy(Resources::object("Pickup/Weapon"), TownPlayer::now().m_Character->position(), Quat{});
    // Five rounds come with the pistol; the sums below start from them.
    toy->get<ItemPickup>()->m_ItemList = {{pistol, 1}, {WeaponManager::Instance->PistolBullet, 5}};
    // Two things have to happen within two seconds: the pickup is taken, and the dealer's counter
    // serves the player again.
    EXPECT_TRUE(dealer.town.runUntil([&] { return !toy->active() && TownTalk::now().m_ShoppingTrigger; }, 2));
    EXPECT_TRUE(World::find("/People/Clerks/Weapon dealer")) << "comes for who has one";
    dealer.buy(1);
    // One purchase brings 24 rounds for 600, on top of the five found: 29.
    EXPECT_EQ(bag->GetItemCount(WeaponManager::Instance->PistolBullet), 5 + 24);
    EXPECT_EQ(dealer.me->Money, 10'000 - 600);
    // The second good is for a weapon the player lacks. The page opens, but the order must leave
    // the purse as it was.
    dealer.buy(2);
    EXPECT_EQ(dealer.me->Money, 10'000 - 600) << "paid for rounds that fit nothing";

    auto shown = [&] {
        // Two frames let the display follow the bag before it is read.
        dealer.town.frames(2);
        auto count = World::find("/Play/Held/Plate/Count");
        // A display that cannot be found reads as "nothing", so bare hands can be compared like
        // any count.
        return count ? count->get<Text>()->text : "nothing";
    };
    EXPECT_EQ(shown(), "29") << "whoever finds one tries it";
    bag->UnequipCurrentItem();
    EXPECT_EQ(shown(), "nothing") << "bare hands";
    bag->EquipItem(pistol);
    EXPECT_EQ(shown(), "29");
    auto gun = bag->GetCurrentItem(Inventory::Kind::Primary);
    EXPECT_TRUE(gun->TryUse());
    // One use takes one round off the count, 29 to 28.
    EXPECT_EQ(shown(), "28");
    bag->SetItemCount(WeaponManager::Instance->PistolBullet, 0, 0);
    // The wait rules out that the gun refuses merely because it was used a moment ago.
    dealer.town.run(1);
    EXPECT_FALSE(gun->TryUse());
}

TEST(Shops, ServeWhoSitsAtATable) {
    // Each price is that of the first dish, the one ordered with answer 1 below.
    struct { const char* name; int price; } const houses[] = {{"Café", 480}, {"Castle inn", 400}, {"Park diner", 1100}, {"Lake hotel", 600},
                                                              {"Eel restaurant", 3200}, {"Steak house", 3800}};
    Shopping round("Café");
    for (auto& [name, price] : houses) {
        SCOPED_TRACE(name);
        round.standAt(counter(name)->position());
        EXPECT_FALSE(TownTalk::now().m_ShoppingTrigger) << "one orders sitting";
        auto seat = round.sitDownAt(name);
        ASSERT_TRUE(seat);
        // Somebody may have to walk over first, hence up to a minute.
        ASSERT_TRUE(round.town.runUntil([&] { return bool(TownTalk::now().m_ShoppingTrigger); }, 60)) << "nobody comes to the table";
        round.me->Money = price;
        round.buy(1);
        EXPECT_EQ(round.me->Money, 0);
        auto dish = seat->object()->inChildren<EatTrigger>(true);
        ASSERT_TRUE(dish) << "nothing on the table";
        // Measured from the seat, so the same limits hold whichever way it faces: z points to the
        // front, and 1.2 keeps the dish within reach.
        Vec3 at = seat->object()->toLocal(dish->object()->position());
        EXPECT_GT(at.z, 0.2f) << "not before the guest";
        EXPECT_LT(length(at), 1.2f);

        // With an untouched dish on the table no page may open, so buy cannot be used for this.
        TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
        round.town.frames(1);
        EXPECT_FALSE(round.open()) << "one eats first what is there";
        auto action = TownPlayer::now().m_Character->get<GenericAction>();
        EXPECT_EQ(action->DisableObject, dish->object());
        action->StartAbility();
        round.town.run(1);
        EXPECT_TRUE(action->IsActive());
        EXPECT_TRUE(round.me->HandRtrm->inChildren<ItemSub>()) << "eats out of an empty hand";
        // Once the meal has begun, a second order is allowed. It has to remove the first dish and
        // end the eating.
        round.me->Money = price;
        round.buy(1);
        round.town.run(.5f);
        EXPECT_FALSE(dish) << "the first is cleared away";
        // The old reference is empty now, so the new dish has to be looked up.
        dish = seat->object()->inChildren<EatTrigger>(true);
        EXPECT_FALSE(action->IsActive());
        action->StartAbility();                        // a tap that would only end the first meal cost the second
        round.town.run(1);
        EXPECT_TRUE(action->IsActive() && dish);
        // Getting up has to end the meal too, and take the dish and the trigger with it.
        TownPlayer::now().m_Character->get<Sit>()->StopAbility(true);
        round.town.run(2);
        EXPECT_FALSE(action->IsActive()) << "nobody eats on the way home";
        EXPECT_FALSE(dish) << "eaten";
        EXPECT_FALSE(TownTalk::now().m_ShoppingTrigger);
    }
}

TEST(Shops, GreetTheirGuestsOnEachVisitAndAskThemAtTheTable) {
    Shopping round("Café");
    // Gives the words of the first bubble that belongs to the clerk, or an empty string if the
    // clerk has none.
    auto said = [](const Ref<Object>& clerk) {
        for (auto& bubble : TownTalk::now().ChatBubbles)
            if (bubble->m_Character == clerk) return bubble->ChatText->text;
        return std::string();
    };
    for (const char* name : {"Café", "Castle inn", "Park diner", "Lake hotel", "Eel restaurant", "Steak house", "Sushi shop"}) {
        SCOPED_TRACE(name);
        auto clerk = counter(name)->get<ShoppingTrigger>()->ShopCharacter;
        auto voice = clerk->get<ChatEvent>();
        for (int visit = 0; visit < 5; visit++) {
            // Far off for fifteen seconds, so that coming back counts as another visit.
            round.standAt(counter(name)->position() + Vec3{30, 5, 0});
            round.town.run(15);
            // Wipes the last words. Otherwise the greeting of an earlier visit could pass for a
            // new one.
            voice->Chat("");
            round.standAt(counter(name)->position());
            // First to the tables and then right in front of the clerk, who may stand elsewhere in
            // the room.
            round.standAt(clerk->position() + clerk->forward() * 1.2f);
            EXPECT_NE(said(clerk), "") << "visit " << visit;
        }
        ASSERT_TRUE(round.sitDownAt(name));
        // Sitting down has to replace the greeting with this clerk's own question for seated
        // guests.
        EXPECT_EQ(said(clerk), Localize::FindChat(voice->str_SitNearTalk)) << length(clerk->position() - counter(name)->position());
        // Getting up frees the player for the next house.
        TownPlayer::now().m_Character->get<Sit>()->StopAbility(true);
        round.town.run(1);
    }
}

TEST(Shops, ServeTheFriendWhoCameAlong) {
    Shopping cafe("Café");
    auto  mate = World::find("Mami Hanamura");
    mate->get<CharacterAI>()->DefendStart(TownPlayer::now().m_Character, true, true);
    // Placed beside the player, so that the way to the café does not depend on where the friend
    // was.
    mate->get<RigidbodyCharacterController>()->SetPosition(TownPlayer::now().m_Character->position() + Vec3{1, 0, 0});
    cafe.town.run(1);
    ASSERT_TRUE(cafe.sitDownAt("Café"));
    auto seat = mate->get<Sit>();
    // Both are asked for: the ability has started, and the friend has arrived on the seat.
    ASSERT_TRUE(cafe.town.runUntil([&] { return seat->isSat && seat->IsActive(); }, 20)) << "the friend sits, too";
    cafe.buy(1);
    // What the friend gets is either set down at the seat or held in the hand, so one of the two
    // is enough.
    EXPECT_TRUE(cafe.town.runUntil([&] { return seat->DisableObject || mate->get<CharacterAI>()->GetWillDestroyObj(); }, 10)) << "and has a dish, or a glass in hand";
    EXPECT_EQ(cafe.me->Money, 10'000 - 480) << "friends pay for themselves";
    auto mine = TownPlayer::now().m_Character->get<Sit>()->m_SitObject->object()->inChildren<EatTrigger>(true);
    EXPECT_TRUE(mine && TownPlayer::now().m_Character->get<GenericAction>()->DisableObject == mine->object()) << "each eats their own";
    // Kept while the friend still sits, because the check at the end comes after the seat was
    // left.
    Ref<Object> table = seat->m_SitObject->object();
    // Counts as eating while the upper body plays an animation with "eat" in its name or something
    // is still in the hand.
    auto eats = [&] { return mate->get<Animator>()->current(Animator::UpperBody).name.find("eat") != std::string::npos || mate->get<CharacterAI>()->GetWillDestroyObj(); };
    EXPECT_TRUE(cafe.town.runUntil([&] { return !eats(); }, 40)) << "has had enough some day";
    TownPlayer::now().m_Character->get<Sit>()->StopAbility(true);
    // The friend follows the player, so leaving is what makes them get up.
    cafe.standAt(counter("Café")->position() + Vec3{30, 5, 0});
    ASSERT_TRUE(cafe.town.runUntil([&] { return !seat->IsActive(); }, 10));
    cafe.town.run(1);
    EXPECT_FALSE(table->inChildren<EatTrigger>(true)) << "the table is cleared";
}

// Every row lets half a second pass after the tap, then something happens. The undisturbed order
// costs 2,000 of 10,000; the others must take nothing, leave no meal and still let the player eat
// later.
TEST(Shops, TakeNoMoneyForSushiThatNobodyServes) {
    Shopping shop("Sushi shop");
    auto& player = TownPlayer::now();
    auto  chef = counter("Sushi shop")->get<CafeOrder>()->ShopCharacter;
    // The undisturbed order comes first, as it needs the board that a later row destroys.
    struct { const char* what; std::function<void()> happens; int left; } const orders[] = {
        {"all is well", [] {}, 8000},
        {"the guest gets up", [&] { player.m_Character->get<Sit>()->StopAbility(true); }, 10'000},
        {"the chef runs", [&] { chef->setActive(false); }, 10'000},
        {"the plate falls", [] { SusiyaManager::Instance->SusiSetAll->destroy(); }, 10'000},
        {"the purse is stolen", [&] { shop.me->Money = 5; }, 5}};
    for (auto& [what, happens, left] : orders) {
        SCOPED_TRACE(what);
        // An earlier row may have switched the chef off.
        chef->setActive(true);
        auto seat = shop.sitDownAt("Sushi shop");
        ASSERT_TRUE(seat);
        shop.me->Money = 10'000;
        TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
        EXPECT_EQ(priceOn(answerNumber(2)->object()->inChildren<Text>()->text), 2000);
        tapAnswer(2);
        shop.town.run(.5f);
        happens();
        shop.town.run(1);
        auto& board = SusiyaManager::Instance->SusiSetAll;
        bool  served = left == 8000;
        // One and a half seconds after the tap the board may be there, but not yet the sushi.
        // Because served is asked first, a destroyed board is not looked into.
        EXPECT_FALSE(served && board->find("Susi1")->active()) << "the board comes first";
        shop.town.run(4);
        EXPECT_EQ(shop.me->Money, left);
        EXPECT_EQ(bool(seat->object()->inChildren<EatTrigger>(true)), served);
        EXPECT_EQ(player.m_Character->get<GenericAction>()->type == GenericActionType::EatSushi, served);
        // Serving involves the eating ability, so a broken-off order must not leave it switched
        // off.
        EXPECT_TRUE(player.m_Character->get<GenericAction>()->enabled()) << "one could never eat again";
        EXPECT_EQ(Time::scale(), 1);
        if (served) {
            ASSERT_TRUE(board->find("Susi1")->active());
            player.m_Character->get<GenericAction>()->StartAbility();
            shop.town.run(5);
            EXPECT_FALSE(board->find("Susi1")->active()) << "eaten";
            // Five seconds are enough for the first piece but not for the last, so pieces go one
            // at a time.
            EXPECT_TRUE(board->find("Susi5")->active());
        }
        player.m_Character->get<Sit>()->StopAbility(true);
        shop.town.run(2);
        // Camera and subtitle are lent to the serving; both have to be given back however the
        // order ended.
        EXPECT_TRUE(TownCamera::now().m_CameraController->enabled()) << "it still looks at the plate";
        EXPECT_LT(ChatManager::Instance->Jimaku->get<Place>()->at.y, -400) << "the chef's words stay";
    }
}

TEST(Shops, TooMuchWasabiEndsInTableBanging) {
    Shopping shop("Sushi shop");
    ASSERT_TRUE(shop.sitDownAt("Sushi shop"));
    TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
    // The answer is set directly instead of tapped, and six seconds cover the serving.
    TownTalk::now().ChoiceSentakusi = 5;
    shop.town.run(6);
    auto me = TownPlayer::now().m_Character;
    auto does = [&] { return me->get<GenericAnime>()->GetUpperState(); };
    // Started once; the second piece has to follow by itself.
    me->get<GenericAction>()->StartAbility();
    for (const char* piece : {"the first", "the second"}) {
        EXPECT_TRUE(shop.town.runUntil([&] { return does() == "Fist.HeadButt"; }, 20)) << piece;
        EXPECT_TRUE(shop.town.runUntil([&] { return does() == "TukueBanban"; }, 20)) << piece;
        // Read once the banging has begun, so the drop in mood has to come after it.
        int mood = shop.me->isMood;
        EXPECT_TRUE(shop.town.runUntil([&] { return shop.me->isMood < mood; }, 20)) << piece;
    }
    // The event is raised by hand, without a meal, to show that the reaction depends on what was
    // eaten.
    shop.me->Event_EatType = SushiPlate::SakanaHone;
    shop.me->OnAnimeEat();
    EXPECT_EQ(does(), "Agony") << "a bone is no wasabi";
}

TEST(Shops, CloseAtNightAndKnowTheirGuestsUntilTheDoor) {
    // Six minutes before nine, close to closing time but with room for the seconds the fixture
    // lets pass.
    Shopping street("Convenience store", 20.9f);
    auto closed = World::find("Sushi closed");
    EXPECT_FALSE(closed) << "open until nine";
    auto door = World::first<SusiyaManager>()->DoorTrigger;
    EXPECT_TRUE(door->enabled()) << "an open shop has an open door";
    TownHours::now().GameTime = 21.1f * 3600;
    street.town.run(3);
    EXPECT_TRUE(World::find("Sushi closed"));
    EXPECT_FALSE(door->enabled()) << "nobody walks into a closed shop";

    // The store is still serving after nine, or there would be no trigger to take the clerk from.
    auto clerk = TownTalk::now().m_ShoppingTrigger->ShopCharacter->get<ChatEvent>();
    // Set by hand, so the checks are about when it is forgotten, not how it is learned.
    clerk->isSaw = true;
    street.standAt(Vec3{-8, .1f, -14});
    EXPECT_TRUE(clerk->isSaw) << "still in the shop";
    // Passing the door is what clears it, so the next greeting is for a new guest.
    street.standAt(World::find("Shop doors")->find("Convenience store")->position() - Up);
    EXPECT_FALSE(clerk->isSaw) << "a new guest";

    int liked = street.me->ID;
    auto who = clerk->object()->get<CharacterStatus>();
    int before = who->Likes(liked);
    // The player is named as the one who does the damage, and the clerk's liking for the player's
    // ID falls by 100.
    World::find("Showcases")->find("Hot snacks")->get<Health>()->Damage(10, {}, {}, 0, street.me->object(), {});
    EXPECT_EQ(who->Likes(liked), before - 100);
}
