#include "combat/item.hpp"
#include "combat/projectile.hpp"
#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "looks/look_data.hpp"
#include "looks/outfit_ability.hpp"
#include "looks/unlock_markers.hpp"
#include "looks/wear_list.hpp"
#include "online/adverts.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/enum_members.hpp"
#include "platform/person_body.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "talk/shopping_trigger.hpp"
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
constexpr int Playable = 4;

/// The town before lunch, as whoever one likes to be.
struct Played : TestWorld {
    TownPlayer& player;

    Played() : TestWorld(), player((Scenes::load("Hollowmere"), frames(30), TownPlayer::now())) {
        TownHours::now().GameTime = 11 * 3600;
        run(20);                                       // the clerks stand at their counters
    }
    void play(int chara) {
        if (player.m_CharaNum != chara) player.ChangeSelectCharacter(chara, true);
        run(.5f);
        ASSERT_EQ(player.m_CharaNum, chara);
        player.m_CharacterController->TryStopAllAbilities(true);       // up from their desk
    }
    CharacterStatus& me() { return *player.m_CharacterStatus; }
    void standAt(Vec3 at) {
        player.m_Character->get<RigidbodyCharacterController>()->SetPosition(at);
        run(.5f);
    }
    void wear(const std::string& outfit) {
        TownOutfits::now().ClothObjFileName = List<std::string>(5);
        TownOutfits::now().ClothObjFileName[player.m_CharaNum] = outfit;
        TownOutfits::now().ChangeClothPlayer(player.m_Character, false, true, {});
        ASSERT_TRUE(runUntil([&] { return player.m_Character->get<PersonLooks>()->look.outfit == outfit; }, 10));
        run(.5f);
    }
    /// It lies in a hand, on the head or on the ground before one, its magic works, or it has burst.
    bool isSeen(DeskObjType kind) {
        if (me().TimeCharmON || me().AutoRecoverON || World::first<Explosion>()) return true;
        auto at = player.m_Character->position();
        return std::ranges::any_of(World::all<ItemSub>(), [&](auto& one) { return one->objType == kind && distance(one->object()->position(), at) < 3; });
    }
    void use(Ref<ItemSub> thing) {
        me().items.clear();
        me().items.add(thing);
        ItemListManager::Instance->ShowCharacterItem(ItemAction::Use, true);
        TownTalk::now().ChoiceSentakusi = 1;
        frames(3);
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
            ASSERT_EQ(TownTalk::now().m_ShoppingTrigger, shop) << counter->name();
            for (int i = 0; i < shop->itemsub.size(); i++) {
                auto good = shop->itemsub[i];
                SCOPED_TRACE(good->name() + " for " + std::to_string(chara));
                town.me().items.clear();
                town.me().Money = good->value;
                town.me().TimeCharmON = town.me().AutoRecoverON = false;
                ShoppingSentakuManager::Instance->setEnabled(false);   // as a talk leaves it
                shop->ShoppingCanvasShow();
                town.frames(1);
                TownTalk::now().ChoiceSentakusi = i + 1;
                town.frames(2);
                EXPECT_EQ(town.me().Money, 0);
                if (!town.me().items.empty()) town.use(town.me().items[0]);
                EXPECT_TRUE(town.isSeen(good->objType) || good->name().ends_with("_Fireworks"));
            }
        }
    }
    std::set<DeskObjType> found;
    for (auto& pickup : World::all<ItemGetTrigger>(true)) {
        auto item = pickup->object()->get<ItemSub>();
        if (!item || item->type == ItemType::None || !found.insert(item->objType).second) continue;
        town.me().TimeCharmON = town.me().AutoRecoverON = false;
        town.use(item);
        EXPECT_TRUE(town.isSeen(item->objType)) << pickup->name();
    }
    EXPECT_GT(found.size(), 3u);
}

TEST(Promises, EachToyAndThePrizeOfTheTowerLieInAnyPlayersHand) {
    Played town;
    auto   types = WeaponManager::Instance;
    TrophyManager::Instance->MissionClear(TrophyID::BotangumiInside);
    town.run(5);
    for (int chara = 0; chara < Playable; chara++) {
        town.play(chara);
        auto bag = town.player.m_Character->get<Inventory>();
        EXPECT_GT(bag->GetItemCount(types->BeamLauncher), 0) << "won by " << chara;
        for (auto& toy : {types->Katana, types->Pistol, types->Shotgun, types->AssaultRifle, types->SniperRifle, types->RocketLauncher, types->BeamLauncher}) {
            bag->PickupItem(toy->m_ID, 1, true, true);
            town.frames(2);
            auto held = bag->GetCurrentItem(Inventory::Kind::Primary);
            ASSERT_TRUE(held) << toy->name();
            EXPECT_EQ(held->m_ItemType, toy) << chara;
            EXPECT_TRUE(held->object()->active() && held->object()->inChildren<Shape>()) << toy->name();
        }
    }
}

TEST(Promises, WhateverIsUnlockedIsWornFromThenOnByWhomeverOnePlays) {
    Played town;
    auto&  wardrobe = *ChangeClothCanvasManager::Instance;
    auto   tap = [&](int number) {
        town.run(.5f);
        wardrobe.Press(number);
        town.run(.3f);
    };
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
            wardrobe.Cate = part;
            wardrobe.Show(true);
            constexpr int wish = 5;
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
    for (bool small : {true, false}) {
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
        for (bool worn : {true, false}) {
            town.frames(2);
            TownOutfits::now().ChangeClothPlayer(town.player.m_Character, false, false, {});
            EXPECT_TRUE(town.runUntil([&] { return (outfit() != own) == worn; }, 10)) << chara;
            town.run(.5f);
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
    for (auto& hidden : TownOutfits::now().visibleObjOnUnlockCloth) hidden->CheckStart(false);
    EXPECT_TRUE(hers->active());
}

// ---- What the maker says of outfits ----

namespace {
/// Somebody made of straw.
Ref<Health> strawman(Vec3 at) {
    auto made = makeObject("Strawman");
    made->setPosition(at);
    made->add<CapsuleCollider>()->setHeight(1.8f);
    made->get<CapsuleCollider>()->setCenter(Up * .9f);
    made->get<CapsuleCollider>()->setRadius(.25f);
    auto health = made->add<Health>();
    health->m_MaxHealth = health->m_CurrentHealth = 1000;
    return health;
}

/// What blows take from who stands there, a metre ahead or behind.
float blows(Played& town, float ahead, int strokes) {
    auto& me = *town.player.m_Character;
    for (auto& one : World::all<Health>())                 // nobody else is meant
        if (one->object() != &me && distance(one->object()->position(), me.position()) < 5) one->object()->setActive(false);
    auto  them = strawman(me.position() + me.forward() * ahead);
    auto  fist = me.get<Inventory>()->GetCurrentItem(Inventory::Kind::Primary);
    for (int i = 0; i < strokes; i++) {
        them->object()->setPosition(me.position() + me.forward() * ahead);     // each blow takes one a little ahead
        fist->TryUse();
        town.run(i == 2 ? 1.6f : .7f);
    }
    float lost = 1000 - them->m_CurrentHealth;
    them->object()->destroyNow();
    return lost;
}

bool isShown(const std::vector<Ref<Object>>& buttons) { return std::ranges::any_of(buttons, [](auto& one) { return one && one->activeSelf(); }); }

float measure(Played& town, OutfitAbility::Effect effect) {
    auto body = town.player.m_Character;
    auto bag = body->get<Inventory>();
    auto pistol = WeaponManager::Instance->Pistol;
    bag->UnequipCurrentItem();
    switch (effect) {
    case OutfitAbility::HitsHarder: return blows(town, .9f, 1);
    case OutfitAbility::Pirouette: return blows(town, -.9f, 3);
    case OutfitAbility::ShootsHarder: {
        bag->PickupItem(pistol->m_ID, 1, true, true);
        bag->PickupItem(WeaponManager::Instance->PistolBullet->m_ID, 5, false, true);
        town.run(.6f);
        EXPECT_TRUE(bag->GetCurrentItem(Inventory::Kind::Primary)->TryUse());
        float strongest = 0;
        for (auto& shot : World::all<Projectile>()) strongest = std::max(strongest, shot->m_DamageAmount);
        town.run(5);                                   // it is gone
        return strongest;
    }
    case OutfitAbility::ChangesSize: return isShown(TownButtons::now().TouchRig_ChangeSizes);
    case OutfitAbility::RepairsCars: {
        TownButtons::now().TouchRig_ChangeButtonVisible_Car();
        bool there = isShown(TownButtons::now().TouchRig_ButtonRepairs);
        TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
        return there;
    }
    case OutfitAbility::IsBaby: {
        auto  health = body->get<CharacterHealth>();
        float before = health->m_CurrentHealth;
        health->Damage(30, body->position(), {});
        float left = health->m_CurrentHealth - before;
        health->SetHealthAmount(health->m_MaxHealth);
        return left;
    }
    default: return 0;                                 // nothing that is promised
    }
    return 0;
}
}

TEST(Promises, EachNoteOfAnOutfitIsTrueAsLongAsItIsWorn) {
    Played town;
    for (int chara : {0, 1}) {
        town.play(chara);
        town.standAt({-97, 7.8f, chara ? -128.f : -116.f});        // out of each other's way
        float height = town.player.m_Character->get<CapsuleCollider>()->height();
        auto  pyjamas = (*LookData::ClothStr(chara))[8];
        for (auto& ability : OutfitAbility::all()) {
            if (ability.note.empty()) continue;
            auto& outfits = *LookData::ClothStr(chara);
            int   number = 0;
            while (number < outfits.size() && !ability.isOf(outfits[number])) number++;
            if (number == outfits.size()) continue;    // Alice is a girl's
            SCOPED_TRACE(ability.note + " in " + outfits[number]);
            town.wear(pyjamas);
            float usual = measure(town, ability.does);
            town.wear(outfits[number]);
            EXPECT_GT(measure(town, ability.does), usual);
            EXPECT_EQ(town.player.m_Character->get<CapsuleCollider>()->height() < 1, ability.does == OutfitAbility::IsBaby);
            town.wear(pyjamas);
            EXPECT_EQ(measure(town, ability.does), usual) << "it goes with the clothes";
            EXPECT_EQ(town.player.m_Character->get<CapsuleCollider>()->height(), height);
        }
    }
}
