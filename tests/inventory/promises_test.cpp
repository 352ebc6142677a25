/*
 * Plays the town as its different characters and checks that goods, meals, a priest's help, toys,
 * clothes and outfit abilities have the effect they are offered for. Each test builds its own
 * Played, which loads the town, sets the clock and then moves the player, hands over money or
 * things and reads the state afterwards. Menus are answered by writing a number counted from 1
 * into ChoiceSentakusi and letting frames pass, so a choice has to come after its list is shown.
 * Effects are mostly judged by comparison: a known poor state or a usual value is set up first,
 * and the result must differ from it.
 */
#include "combat/item.hpp"
#include "combat/projectile.hpp"
#include "combat/weapon_manager.hpp"
#include "inventory/goods.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_pickup.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/material_manager.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/unlock_markers.hpp"
#include "looks/wear_list.hpp"
#include "music/dance_trigger.hpp"
#include "npc/character_ai.hpp"
#include "online/adverts.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/enum_members.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touch_controls.hpp"
#include "shapes/person_objects.hpp"
#include "talk/cafe_order.hpp"
#include "talk/eat_trigger.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/talk_manager.hpp"
#include "tests/test_world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_hours.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"

#include <map>
#include <set>

namespace {
// The characters are numbered 0 to 3; the loops and the turns taken at the tables go by this.
constexpr int Playable = 4;

/// The town before lunch, as whoever one likes to be.
struct Played : TestWorld {
    TownPlayer&   player;
    // The IDs passerBy has already handed out. It is not emptied while a town lasts, so each call
    // uses up one person.
    std::set<int> came;

    // The comma expression fixes the order: the scene is loaded and has run thirty frames before
    // TownPlayer::now() is asked, and the reference is bound to that last value.
    Played() : TestWorld(), player((Scenes::load("Hollowmere"), frames(30), TownPlayer::now())) {
        // The clock counts seconds, so eleven o'clock is 39600. The charm check further down
        // compares with the same number.
        TownHours::now().GameTime = 11 * 3600;
        run(20);                                       // the clerks stand at their counters
    }
    // Switches only when somebody else is being played, then ends whatever the body is doing. The
    // ASSERT leaves this method alone, so after a failure the calling test still runs on.
    void play(int chara) {
        if (player.m_CharaNum != chara) player.ChangeSelectCharacter(chara, true);
        run(.5f);
        ASSERT_EQ(player.m_CharaNum, chara);
        player.m_CharacterController->TryStopAllAbilities(true);
    }
    CharacterStatus& me() { return *player.m_CharacterStatus; }
    // The half second lets the zones at the new place notice the player; tests read prompts and
    // shop triggers straight after this call.
    void standAt(Vec3 at) {
        player.m_Character->get<RigidbodyCharacterController>()->SetPosition(at);
        run(.5f);
    }
    // The list needs a slot for the current character's number, and only that slot is filled. The
    // change takes time, so this waits up to ten seconds until the worn look carries the new name.
    void wear(const std::string& outfit) {
        TownOutfits::now().ClothObjFileName = List<std::string>(5);
        TownOutfits::now().ClothObjFileName[player.m_CharaNum] = outfit;
        TownOutfits::now().ChangeClothPlayer(player.m_Character, false, true, {});
        ASSERT_TRUE(runUntil([&] { return player.m_Character->get<PersonLooks>()->look.outfit == outfit; }, 10));
        run(.5f);
    }
    /// What lies in a hand, on the head or on the ground before one.
    Ref<Object> seen(DeskObjType kind) {
        Ref<Object> nearest;                           // others hold theirs
        float       away = 3;
        // The limit starts at 3 and shrinks with each nearer match, so the last one kept is the
        // nearest. With none of that kind closer than 3, the result stays empty.
        for (auto& one : World::all<ItemSub>())
            if (float to = distance(one->object()->position(), player.m_Character->position()); one->objType == kind && to < away) nearest = one->object(), away = to;
        return nearest;
    }
    /// Weak, hungry and in a bad mood: whatever helps is felt.
    void use(Ref<ItemSub> thing) {
        // The values set here are the ones works compares with: health above 50, hunger below 50,
        // mood above -9. Change them in both places or not at all.
        me().Hungry = 50;
        me().isMood = -9;
        me().m_Health->SetHealthAmount(50);
        // The bag is emptied first so that the thing is its only entry and choice 1 can mean
        // nothing else.
        me().items.clear();
        me().items.add(thing);
        ItemListManager::Instance->ShowCharacterItem(ItemAction::Use, true);
        TownTalk::now().ChoiceSentakusi = 1;
        frames(3);
    }
    /// Somebody of the school comes by, whoever has not been there yet.
    CharacterStatus& passerBy(Vec3 at) {
        for (auto& mind : World::all<CharacterAI>()) {
            auto who = mind->m_CharacterStatus;
            // The insertion comes last on purpose: a person is noted as used only after passing
            // the other conditions, and one who was used before is skipped.
            if (!who || who->ID < 1 || who->ID > 96 || mind->isPlayerChara || !who->m_Health->IsAlive() || !came.insert(who->ID).second) continue;
            // The low mood gives a calming mist something to change, since works waits for exactly
            // 0.
            who->isMood = -9;
            who->m_Controller->TryStopAllAbilities(true);              // up from their desk
            run(.1f);
            who->m_Controller->SetPosition(at);
            return *who;
        }
        // A reference has to be returned, so running out of people ends the test with an
        // exception.
        throw std::runtime_error("nobody is left");
    }
    /// Anywhere, or over that place.
    bool goOff(const char* place = nullptr) {
        constexpr float near = 100;
        // Remembers the particles that exist at the call. Only fireworks that appear afterwards
        // count, so one left from an earlier purchase cannot pass for this one.
        auto before = World::all<Particles>();
        // Height is left out of the distance, as fireworks burst far above their place. The
        // place's first child is the point measured from, so a place must have one.
        auto isThere = [&](const Particles& one) { return !place || distance(flat(one.object()->position()), flat(World::find(place)->child(0)->position())) < near; };
        auto isNew = [&](auto& one) { return contains(one->effect, "FireWorks") && isThere(*one) && std::ranges::find(before, one) == before.end(); };
        return runUntil([&] { return std::ranges::any_of(World::all<Particles>(), isNew); }, 7);
    }
    /// Used a moment ago, it does what it is sold for.
    bool works(const ItemSub& good) {
        auto thing = seen(good.objType);
        // Read before any more time runs, so the gain is the one from the use itself and not from
        // waiting.
        bool stronger = me().m_Health->m_CurrentHealth > 50;
        switch (good.type) {
        case ItemType::Eat: {
            // Food served on a dish or beyond that in the Served order must hang below the left
            // hand, other food below the right.
            bool served = Good::of(good.objType)->served >= Served::OnDish;            // it lies in the left hand
            return thing && stronger && me().Hungry < 50 && me().isMood > -9 && thing->isBelow((served ? me().HandLtrm : me().HandRtrm).get());
        }
        case ItemType::Drink: return thing && stronger;
        case ItemType::Medicine: {
            run(4.5f);                                 // it has been drunk
            // Two things must hold: the medicine is gone, and the generic animation runs for the
            // confusion medicine and for no other kind.
            return !seen(good.objType) && player.m_CharacterController->m_GenericAnime->IsActive() == (good.objType == DeskObjType::ConfusionMedicine);
        }
        case ItemType::Balloon: return thing && thing->isBelow(me().HandRtrm.get());
        case ItemType::Mask: return thing && thing->isBelow(me().Headtrm.get());
        case ItemType::Bouquet: return thing && thing->get<ItemGetTrigger>();
        case ItemType::FireWorks: return thing && goOff();
        case ItemType::DanceMist: return thing && World::first<DanceTrigger>();
        case ItemType::RollingPlate: return bool(thing);
        // Kinds without a case here go on to the part below, where somebody else has to feel the
        // effect.
        default: break;
        }
        if (good.type == ItemType::LandMine && World::first<Explosion>()) return true;         // the counter left no room
        if (!thing) return false;
        // The guest is set down just above the thing, after it has been found, because the effect
        // is looked for on them.
        auto& guest = passerBy(thing->position() + Up * .1f);
        switch (good.type) {
        case ItemType::SmallMist: return runUntil([&] { return guest.isSmall; }, 3);
        case ItemType::BigFaceMist: return runUntil([&] { return guest.isBigFace1; }, 3);
        case ItemType::CalmdownMist: return runUntil([&] { return guest.isMood == 0; }, 3);
        case ItemType::LandMine: return runUntil([&] { return bool(World::first<Explosion>()); }, 3);
        // A kind with no case in either switch ends here as false, so a newly added kind fails the
        // test until its effect is described.
        default: return false;
        }
    }
};
}

TEST(Promises, WhateverIsSoldOrFoundCanBeUsedByWhomeverOnePlays) {
    Played town;
    for (int chara = 0; chara < Playable; chara++) {
        town.play(chara);
        for (auto& counter : World::find("Counters")->children()) {
            auto shop = counter->get<ShoppingTrigger>();
            if (counter->name() == "Suiren-gumi gear") continue;       // rounds, for who has a toy
            town.standAt(counter->position() - Up * .8f);
            // Stops the test if the player stands at the wrong counter, since the purchases below
            // would then say nothing about this shop.
            ASSERT_EQ(TownTalk::now().m_ShoppingTrigger, shop) << counter->name();
            for (int i = 0; i < shop->itemsub.size(); i++) {
                auto good = shop->itemsub[i];
                SCOPED_TRACE(good->name() + " for " + std::to_string(chara));
                town.me().items.clear();
                // The purse holds exactly the price, so a remainder of 0 shows that the full price
                // was taken.
                town.me().Money = good->value;
                ShoppingSentakuManager::Instance->setEnabled(false);   // as a talk leaves it
                shop->ShoppingCanvasShow();
                town.frames(1);
                // Entries are counted from 1, goods from 0: the good at index 2 is choice 3.
                TownTalk::now().ChoiceSentakusi = i + 1;
                town.frames(2);
                EXPECT_EQ(town.me().Money, 0);
                if (good->type == ItemType::Charm) {
                    auto& me = town.me();
                    // A charm is not taken from the bag but works through a time kept on the
                    // character. Each kind has its own field, and it must lie beyond 39600, the
                    // clock at the start; the last branch covers the likability charm.
                    EXPECT_GT(good->objType == DeskObjType::Charm_RecoverUp    ? me.TimeCharmRecoverUp
                              : good->objType == DeskObjType::Charm_DamageDown ? me.TimeCharmDamageDown
                                                                               : me.TimeCharmLikabilityUp, 11 * 3600);
                    // The damage charm's time is compared whichever charm was bought, so a blow
                    // may not change it in any of these cases.
                    int lasts = me.TimeCharmDamageDown;
                    me.m_Health->Damage(3, {}, {}, 0, {}, {});
                    EXPECT_EQ(me.TimeCharmDamageDown, lasts) << "blows wear no charm out, nor do they feed it";
                } else if (good->name().ends_with("_Fireworks")) {
                    // The fireworks must go off near their own place: a name starting with Matsuri
                    // belongs to the festival, the others to the castle.
                    EXPECT_TRUE(town.goOff(good->name().starts_with("Matsuri") ? "Festival fireworks" : "Castle fireworks"));
                } else {
                    ASSERT_FALSE(town.me().items.empty());
                    town.use(town.me().items[0]);
                    EXPECT_TRUE(town.works(*good));
                }
            }
        }
    }
    // Each kind found lying about is tried once, by the last character played above. The insertion
    // is the last condition, so skipped kinds are not counted.
    std::set<DeskObjType> found;
    for (auto& pickup : World::all<ItemGetTrigger>(true)) {
        auto item = pickup->object()->get<ItemSub>();
        if (!item || item->type == ItemType::None || item->type == ItemType::Kaban || !found.insert(item->objType).second) continue;
        town.use(item);
        EXPECT_TRUE(town.works(*item)) << pickup->name();
    }
    // At least four different kinds must have been tried; otherwise a town with nothing lying
    // about would pass unnoticed.
    EXPECT_GT(found.size(), 3u);
}

TEST(Promises, MealsStrengthenWhoeverOrdersThemAtTheLastTable) {
    Played town;
    int    chara = 0;                                  // they take turns
    for (auto& tables : World::find("Tables")->children()) {
        SCOPED_TRACE(tables->name() + " for " + std::to_string(chara));
        town.play(chara);
        auto sit = town.player.m_Character->get<Sit>();
        auto action = town.player.m_Character->get<GenericAction>();
        auto card = tables->get<CafeOrder>();
        auto seats = World::all<SitObject>();
        // Seats that are taken or belong to another card score 0, the rest their distance from the
        // tables' position. The maximum is thus the farthest free seat, the hardest one to serve.
        auto away = [&](const Ref<SitObject>& one) { return one->CanSit() && CafeOrder::At(*one->object()) == card ? distance(one->object()->position(), tables->position()) : 0; };
        auto seat = *std::ranges::max_element(seats, {}, away);
        town.standAt(seat->object()->position() + Up * .1f);
        // The seat is handed to the ability directly, so no prompt or key press is involved in
        // sitting down.
        sit->m_SitObject = seat;
        sit->StartAbility();
        town.run(3);
        // The trigger becomes this table's only when somebody has come to serve, and the way may
        // be long, hence up to a minute.
        ASSERT_TRUE(town.runUntil([&] { return TownTalk::now().m_ShoppingTrigger == tables->get<ShoppingTrigger>(); }, 60)) << "nobody serves there";
        // For characters 0, 1, 2 and 3 this gives dishes 0, 1, 2 and 0.
        int  option = chara % 3;                       // the sushi chef has three dishes, besides his surprise
        auto dish = card->itemsub[option];
        town.me().Money = dish->value;
        // Low health leaves room for the gain; at full health a meal could not show its effect.
        town.me().m_Health->SetHealthAmount(20);
        TownTalk::now().m_ShoppingTrigger->ShoppingCanvasShow();
        town.frames(1);
        TownTalk::now().ChoiceSentakusi = option + 1;
        EXPECT_TRUE(town.runUntil([&] { return bool(action->DisableObject); }, 6));
        EXPECT_EQ(town.me().Money, 0);
        // Read after the dish has arrived, so what happened during the wait is not counted. No
        // time runs between StartAbility and the check, so the gain must come at once.
        float before = town.me().m_Health->m_CurrentHealth;
        action->StartAbility();
        EXPECT_GT(town.me().m_Health->m_CurrentHealth, before) << dish->name();
        sit->StopAbility(true);
        town.run(1);
        // After character 3 the turn goes back to 0.
        chara = (chara + 1) % Playable;
    }
}

TEST(Promises, ThePriestHelpsEverybodyUpWhoeverAsksHim) {
    Played town;
    auto   minds = World::all<CharacterAI>(true);
    auto   priest = (*std::ranges::find_if(minds, [](auto& one) { return one->m_CharacterStatus && one->m_CharacterStatus->ID == 126; }))->object();
    for (int chara = 0; chara < Playable; chara++) {
        SCOPED_TRACE(chara);
        town.play(chara);
        town.standAt(priest->position() + priest->forward());
        // The comparison serves as an index: playing 0 picks entry 1, playing anyone else picks
        // entry 0, so the friend is never the one being played.
        auto& friendly = *town.player.ChangeCharacter[chara == 0]->get<CharacterStatus>();
        auto& stranger = town.passerBy(priest->position() - priest->forward() * 2);
        town.run(.5f);
        for (auto* one : {&friendly, &stranger}) one->m_Health->Damage(5000, {}, {});
        town.run(2);
        // Both must be down before the priest is asked, or their being alive afterwards would
        // prove nothing.
        EXPECT_FALSE(friendly.m_Health->IsAlive() || stranger.m_Health->IsAlive());

        town.me().Money = 5000;
        // The partner has to be set before ShowTalk, which is given no argument to say who is
        // being spoken to.
        town.me().GiveChara = priest;
        TownTalk::now().ShowTalk();
        EXPECT_TRUE(TalkManager::Instance->OtherButton->active());
        for (int answer : {9, 1}) {                    // what only he does, and "OK"
            TownTalk::now().ChoiceSentakusi = answer;
            // Each answer gets its own frames, so the first is taken up before the second
            // overwrites it.
            town.frames(3);
        }
        town.run(2);
        EXPECT_EQ(town.me().Money, 0);
        EXPECT_TRUE(friendly.m_Health->IsAlive() && stranger.m_Health->IsAlive());
    }
}

TEST(Promises, EachToyAndThePrizeOfTheTowerLieInAnyPlayersHand) {
    Played town;
    auto   types = WeaponManager::Instance;
    auto   pickups = World::all<ItemPickup>(true);
    auto   lying = (*std::ranges::find_if(pickups, [](auto& one) { return one->Shoots(); }))->object()->inChildren<Shape>(true);
    // Keeps the mesh from before the colour change, so the test can show both that pink replaces
    // it and that the reset brings back the very same one.
    auto   own = lying->mesh;
    MaterialManager::Instance->SetWeaponPink();
    EXPECT_NE(lying->mesh, own) << "whoever wants them pink finds them pink";
    MaterialManager::Instance->ResetWeaponColor();
    EXPECT_EQ(lying->mesh, own);
    // The mission is cleared once, before the loop, so every character played afterwards must own
    // the prize without winning it again.
    TrophyManager::Instance->MissionClear(TrophyID::BotangumiInside);
    town.run(5);
    for (int chara = 0; chara < Playable; chara++) {
        town.play(chara);
        auto bag = town.player.m_Character->get<Inventory>();
        EXPECT_GT(bag->GetItemCount(types->BeamLauncher), 0) << "won by " << chara;
        for (auto& toy : {types->Katana, types->Pistol, types->Shotgun, types->AssaultRifle, types->SniperRifle, types->RocketLauncher, types->BeamLauncher}) {
            // Picking a toy up must also put it in the hand: the checks below want the current
            // item to be this type, active and with a shape to see.
            bag->PickupItem(toy->m_ID, 1, true, true);
            town.frames(2);
            auto held = bag->GetCurrentItem(Inventory::Kind::Primary);
            ASSERT_TRUE(held) << toy->name();
            EXPECT_EQ(held->m_ItemType, toy) << chara;
            EXPECT_TRUE(held->object()->active() && held->object()->inChildren<Shape>()) << toy->name();
        }
        // Empties the hand, so that an item held at the end can only come from the choice in the
        // list.
        bag->UnequipCurrentItem();
        town.run(.5f);
        TouchControls::keyDown("Tab");                 // the list has room for all of them
        town.frames(1);
        TouchControls::keyUp("Tab");
        auto& list = TownTalk::now().m_CanvasCommand->inChildren<SentakusiCommandManager>(true)->Sentakusi;
        // Seven toys were picked up, so seven rows must be active. Choice 7 then takes the last of
        // them, where a list that is too short would fail.
        EXPECT_EQ(std::ranges::count_if(list, [](auto& row) { return row->object()->active(); }), 7) << chara;
        TownTalk::now().ChoiceSentakusi = 7;
        town.frames(3);
        EXPECT_TRUE(bag->GetCurrentItem(Inventory::Kind::Primary)) << chara;
    }
}

TEST(Promises, WhateverIsUnlockedIsWornFromThenOnByWhomeverOnePlays) {
    Played town;
    auto&  wardrobe = *ChangeClothCanvasManager::Instance;
    // Time passes on both sides of the press: half a second for the wardrobe to be ready, and a
    // little for the choice to show.
    auto   tap = [&](int number) {
        town.run(.5f);
        wardrobe.Press(number);
        town.run(.3f);
    };
    // Sums up the appearance as one string. Outfit and hair are read by name, while glasses, masks
    // and the like are noticed through the names of the renderers on the body.
    auto looks = [&] {
        auto&       look = town.player.m_Character->get<PersonLooks>()->wanted();
        std::string all = look.outfit + look.hair;
        for (auto& one : town.player.m_Character->allInChildren<Renderer>(false)) all += one->name();
        return all;
    };
    for (int chara = 0; chara < Playable; chara++) {
        town.play(chara);
        for (auto part : {EditType::Hair, EditType::Glasses, EditType::HairAcce, EditType::Mask, EditType::Cloth}) {
            SCOPED_TRACE(enumName(part) + " for " + std::to_string(chara));
            // The category is chosen before Show, so the wardrobe opens on the right part.
            wardrobe.Cate = part;
            wardrobe.Show(true);
            constexpr int wish = 5;
            // Taken anew for each part, because choices made for earlier parts stay on the body.
            auto before = looks();
            tap(wish);                                 // without a video service nothing stays locked
            town.run(.5f);
            EXPECT_FALSE(isLocked(part, chara, wish));
            EXPECT_NE(looks(), before);
            wardrobe.object()->setActive(false);
        }
    }
}

TEST(Promises, TheParksChangeWhoeverLikesTo) {
    Played town;
    auto   outfit = [&] { return town.player.m_Character->get<PersonLooks>()->look.outfit; };
    auto   arch = World::find("Size arch")->position();
    // The arch works as a switch: the first pass makes the player small, the second brings the old
    // size back.
    for (bool small : {true, false}) {
        // Steps aside first, so that each pass enters the arch from outside instead of already
        // standing in it.
        town.standAt(arch + Vec3{3, .1f, 0});
        town.standAt(arch + Vec3{0, .1f, 0});
        EXPECT_EQ(town.me().beChild, small);
    }
    auto suit = World::find("Cat suit");
    for (int chara = 0; chara < Playable; chara++) {
        town.play(chara);
        town.standAt(suit->toWorld({0, .1f, .8f}));
        ASSERT_TRUE(TownPrompts::now().Action_ChangeClothON) << chara;
        auto own = outfit();
        // The same call is made twice. First the outfit must differ from the one noted as own,
        // then it must be that one again.
        for (bool worn : {true, false}) {
            town.frames(2);
            TownOutfits::now().ChangeClothPlayer(town.player.m_Character, false, false, {});
            EXPECT_TRUE(town.runUntil([&] { return (outfit() != own) == worn; }, 10)) << chara;
            town.run(.5f);
            // The player's own clothes are on show at the suit for as long as the suit is worn.
            EXPECT_EQ(suit->find("Own clothes")->active(), worn) << chara;
        }
        town.standAt(arch + Vec3{6, .1f, 0});
    }
    Ref<Object> hers;
    for (auto& hidden : TownOutfits::now().visibleObjOnUnlockCloth)
        if (hidden->name() == "Heroine suit") hers = hidden->object();
    ASSERT_TRUE(hers && !hers->active());
    EXPECT_TRUE(LookData::GetisLockCloth(1, 6));
    LookData::SetisLockCloth(1, 6, false);
    // Lifting the lock does not by itself show anything here; the hidden objects are asked to
    // check again, and only then is the suit expected.
    for (auto& hidden : TownOutfits::now().visibleObjOnUnlockCloth) hidden->CheckStart(false);
    EXPECT_TRUE(hers->active());
}

// ---- What the maker says of outfits ----

namespace {
/// Somebody made of straw.
Ref<Health> strawman(Vec3 at) {
    auto made = makeObject("Strawman");
    made->setPosition(at);
    // With a height of 1.8 and its centre at 0.9, the capsule reaches from 0 to 1.8, so the figure
    // stands with its feet at the object's position.
    made->add<CapsuleCollider>()->setHeight(1.8f);
    made->get<CapsuleCollider>()->setCenter(Up * .9f);
    made->get<CapsuleCollider>()->setRadius(.25f);
    auto health = made->add<Health>();
    // Far more health than a few blows should take, and a round number from which blows subtracts
    // what is left.
    health->m_MaxHealth = health->m_CurrentHealth = 1000;
    return health;
}

/// What blows take from who stands there, a metre ahead or behind.
float blows(Played& town, float ahead, int strokes) {
    auto& me = *town.player.m_Character;
    // Anyone else with health within 5 is switched off and stays so. The body itself is spared,
    // and a negative value for ahead puts the straw figure behind it.
    for (auto& one : World::all<Health>())                 // nobody else is meant
        if (one->object() != &me && distance(one->object()->position(), me.position()) < 5) one->object()->setActive(false);
    auto  them = strawman(me.position() + me.forward() * ahead);
    auto  fist = me.get<Inventory>()->GetCurrentItem(Inventory::Kind::Primary);
    for (int i = 0; i < strokes; i++) {
        them->object()->setPosition(me.position() + me.forward() * ahead);     // each blow takes one a little ahead
        fist->TryUse();
        // The third stroke gets more time than the others: three strokes take 0.7 + 0.7 + 1.6 = 3
        // seconds.
        town.run(i == 2 ? 1.6f : .7f);
    }
    float lost = 1000 - them->m_CurrentHealth;
    // Removed at once, so the next measurement does not meet two figures on one spot.
    them->object()->destroyNow();
    return lost;
}

// Empty entries are skipped, and a single shown button is enough.
bool isShown(const std::vector<Ref<Object>>& buttons) { return std::ranges::any_of(buttons, [](auto& one) { return one && one->activeSelf(); }); }

// Turns an ability into a number where more means better, so the test can compare all of them
// alike. Buttons give 1 when shown and 0 when not.
float measure(Played& town, OutfitAbility::Effect effect) {
    auto body = town.player.m_Character;
    auto bag = body->get<Inventory>();
    auto pistol = WeaponManager::Instance->Pistol;
    // Blows are struck with whatever is the current primary item, so a pistol from an earlier
    // measurement must be put away first.
    bag->UnequipCurrentItem();
    switch (effect) {
    case OutfitAbility::HitsHarder: return blows(town, .9f, 1);
    // The figure stands 0.9 behind, where strokes aimed forward take nothing; three strokes are
    // needed to bring out the turn.
    case OutfitAbility::Pirouette: return blows(town, -.9f, 3);
    case OutfitAbility::ShootsHarder: {
        bag->PickupItem(pistol->m_ID, 1, true, true);
        bag->PickupItem(WeaponManager::Instance->PistolBullet->m_ID, 5, false, true);
        town.run(.6f);
        EXPECT_TRUE(bag->GetCurrentItem(Inventory::Kind::Primary)->TryUse());
        float strongest = 0;
        // Looks at the shots still in flight, so the damage is read without needing a target.
        for (auto& shot : World::all<Projectile>()) strongest = std::max(strongest, shot->m_DamageAmount);
        town.run(5);                                   // it is gone
        return strongest;
    }
    case OutfitAbility::ChangesSize: return isShown(TownButtons::now().TouchRig_ChangeSizes);
    case OutfitAbility::RepairsCars: {
        // The repair buttons belong to the car controls, so these are switched on for the look and
        // the usual ones put back, on which the size buttons are judged.
        TownButtons::now().TouchRig_ChangeButtonVisible_Car();
        bool there = isShown(TownButtons::now().TouchRig_ButtonRepairs);
        TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
        return there;
    }
    case OutfitAbility::IsBaby: {
        auto  health = body->get<CharacterHealth>();
        float before = health->m_CurrentHealth;
        health->Damage(30, body->position(), {});
        // The result is negative, so a smaller loss counts as more: losing 10 gives -10, which is
        // greater than -30. Health is filled up afterwards so that the next measurement starts
        // from the same value.
        float left = health->m_CurrentHealth - before;
        health->SetHealthAmount(health->m_MaxHealth);
        return left;
    }
    // An ability that has a note but no case gives 0 in any clothes, and so fails the comparison
    // that wants more than usual.
    default: return 0;                                 // nothing that is promised
    }
    return 0;
}
}

TEST(Promises, EachNoteOfAnOutfitIsTrueAsLongAsItIsWorn) {
    Played town;
    for (int chara : {0, 1}) {
        town.play(chara);
        // The two places are 12 apart, farther than the 5 within which blows switches others off,
        // so neither character is lost to the other's measurements.
        town.standAt({-97, 7.8f, chara ? -128.f : -116.f});        // out of each other's way
        float height = town.player.m_Character->get<CapsuleCollider>()->height();
        // Outfit 8 is the baseline: it is worn before and after each special outfit.
        auto  pyjamas = (*LookData::ClothStr(chara))[8];
        for (auto& ability : OutfitAbility::all()) {
            if (ability.note.empty()) continue;
            auto& outfits = *LookData::ClothStr(chara);
            // Searches for the first outfit of this character that has the ability; reaching the
            // end of the list means there is none.
            int   number = 0;
            while (number < outfits.size() && !ability.isOf(outfits[number])) number++;
            if (number == outfits.size()) continue;    // Alice is a girl's
            SCOPED_TRACE(ability.note + " in " + outfits[number]);
            town.wear(pyjamas);
            float usual = measure(town, ability.does);
            town.wear(outfits[number]);
            EXPECT_GT(measure(town, ability.does), usual);
            // Being shorter than 1 must go with the baby outfit and with no other.
            EXPECT_EQ(town.player.m_Character->get<CapsuleCollider>()->height() < 1, ability.does == OutfitAbility::IsBaby);
            town.wear(pyjamas);
            // The comparison is exact, so measure must leave nothing behind that changes a second
            // run: the same clothes have to give the same number.
            EXPECT_EQ(measure(town, ability.does), usual) << "it goes with the clothes";
            EXPECT_EQ(town.player.m_Character->get<CapsuleCollider>()->height(), height);
        }
    }
}
