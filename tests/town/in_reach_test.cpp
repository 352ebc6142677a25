// What lies before the player, and what the buttons do with it.
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "events/festival.hpp"
#include "events/gang_dungeon.hpp"
#include "inventory/item_sub.hpp"
#include "looks/wardrobe_zones.hpp"
#include "npc/character_ai.hpp"
#include "online/download_asset_trigger.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/ui/controls.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "town/town_warps.hpp"
#include "zones/elevator.hpp"
#include "zones/household.hpp"
#include "zones/item_obj_make_trigger.hpp"
#include "zones/park.hpp"

namespace {
// Puts things and people next to the player in a small made-up town, presses the buttons and
// checks what comes of it. InReach supplies the prompt and the helpers: a test offers a thing as a
// zone would, lets a frame pass, presses Action and then reads the prompt's words, the box, the
// money or the question that is asked. A thing that is still on offer is withdrawn or destroyed
// before the next case, so that the cases do not mix. The last tests use the same town for the
// player's clone and for warps.
constexpr const char* Girl = "CharaPlayerGirl/vovuziItokoBody(Player";

struct InReach : SmallTown {
    explicit InReach(const std::string& body = "") : SmallTown("", body) {
        TownPrompts::now().AbilityIndicatorShare = makeObject("Prompt");
        makeObject("Words", TownPrompts::now().AbilityIndicatorShare)->add<Text>();
        // Starts hidden, so a prompt that shows up later was put there by an offer.
        TownPrompts::now().AbilityIndicatorShare->setActive(false);
    }
    // A hidden prompt counts as empty, whatever words are still in it.
    std::string prompt() const {
        return TownPrompts::now().AbilityIndicatorShare->active() ? TownPrompts::now().AbilityIndicatorShare->inChildren<Text>()->text : "";
    }
    /// As a zone does when the player comes into it.
    void offer(Component& by, ActionDeed deed, ActionSwitchType kind = ActionSwitchType::SpeedChange) {
        TownPrompts::now().Offer({&by, player, deed, kind});
        // The prompt is read right after this call, so the town gets a frame in which to take up
        // the offer.
        frames(1);
    }
    // Lays the thing at the player's own position and offers it at once, so a test can press
    // Action next.
    Ref<ItemSub> lies(const char* name) {
        auto thing = add<ItemSub>(name, player->position());
        thing->Name = name;
        thing->object()->add<SphereCollider>();
        offer(*thing, ActionDeed::GetItem);
        return thing;
    }
    /// Somebody with life in them, a step ahead.
    Ref<Object> ahead(float metres) {
        auto one = add<Health>("Mio", player->position() + player->forward() * metres);
        one->object()->setLayer("Player");
        one->object()->setTag("Character 1");
        one->object()->add<CharacterAI>();
        // With radius 0.5 around a height of 0.8, the ball reaches from 0.3 to 1.3 above the feet.
        auto ball = one->object()->add<SphereCollider>();
        ball->setRadius(.5f);
        ball->setCenter({0, .8f, 0});
        return one->object();
    }
};
}

TEST(InReach, WhatIsPickedUpLivesOnInTheBox) {
    InReach town;
    auto&   box = town.player->get<CharacterStatus>()->items;
    auto    cake = town.lies("Strawberry cake");
    EXPECT_FALSE(town.prompt().empty());
    town.press("Action");
    town.frames(2);
    ASSERT_EQ(box.size(), 1);
    // The box holds the very object that lay there. It is switched off and not destroyed, which is
    // why it can live on.
    EXPECT_EQ(box[0], cake);
    EXPECT_FALSE(cake->object()->active());
    EXPECT_EQ(town.prompt(), "");

    while (box.size() < 10) box.add(cake);
    // The box is full by now, with the same cake in it ten times, so the tea finds no place.
    auto tenth = town.lies("Milk tea");
    town.press("Action");
    town.frames(2);
    EXPECT_TRUE(tenth->object()->active());            // no room: it stays where it lies

    // No frame passes between the end of the balloon and the button, so the press itself has to
    // cope with an offer whose thing is gone.
    town.lies("Balloon")->object()->destroyNow();
    town.press("Action");
    EXPECT_FALSE(TownPrompts::now().Action_GetItemON);
}

TEST(InReach, TheShrineTakesAHundredYen) {
    InReach town(Girl);
    auto&   money = town.player->get<CharacterStatus>()->Money;
    auto    box = town.add<SaisenTrigger>();
    // Tries both sides of the price: with 99 there is no prompt and the money stays, with 100
    // there is one and nothing is left.
    for (auto [had, left] : {std::pair(99, 99), std::pair(100, 0)}) {
        money = had;
        town.offer(*box, ActionDeed::Saisen);
        EXPECT_EQ(town.prompt().empty(), had < 100);
        town.press("Action");
        EXPECT_EQ(money, left);
    }
}

TEST(InReach, APrayerGuardsOneForTheDay) {
    InReach town(Girl);
    auto    who = town.player->get<CharacterStatus>();
    auto    box = town.add<SaisenTrigger>();
    // Enough for two offerings. The second one is paid for too, although it brings no protection,
    // so the money ends at 0.
    who->Money = 200;
    auto pray = [&] {
        // Cleared before each prayer, so that what is left of the first charm cannot pass for a
        // second.
        who->TimeCharmBarrier = 0;
        town.offer(*box, ActionDeed::Saisen);
        town.press("Action");
        town.run(8);
        return who->TimeCharmBarrier > 0;
    };
    EXPECT_TRUE(pray());
    EXPECT_FALSE(pray());                              // once a day
    EXPECT_EQ(who->Money, 0);
}

TEST(InReach, EachOfferReadsAsWhatItDoes) {
    InReach town;
    town.add<Localize>();
    town.player->get<CharacterStatus>()->Money = 1000;
    struct { ActionDeed deed; Ref<Component> thing; const char* says; } offers[] = {
        {ActionDeed::Saisen, town.add<SaisenTrigger>(), "Action: Make an offering"}, {ActionDeed::ChangeCloth, town.add<ChangeClothTrigger>(), "Action: Change clothes"}, {ActionDeed::GetItem, town.add<ItemSub>(), "Action: Pick up"}};
    for (auto& [deed, thing, says] : offers) {
        thing->object()->setPosition(town.player->position());
        town.offer(*thing, deed);
        EXPECT_EQ(town.prompt(), says);
        // Taken back, so that the next prompt comes from the next offer alone.
        TownPrompts::now().Withdraw(*thing);
    }
}

TEST(InReach, SwitchesAskWhatTheyAreFor) {
    InReach town;
    using Kind = ActionSwitchType;
    auto gate = town.add<EventWarpTrigger>();
    gate->Debug = true;
    // Pairs each kind of switch with the question it must open. Syogatsu and SwingSpeed use the
    // same type of trigger, which shows that the kind decides and not the component.
    struct { Kind kind; Ref<Component> thing; SentakuKind asks; } cases[] = {
        {Kind::SpeedChange, town.add<YuenchiSwitchSpeedTrigger>(), SentakuKind::SpeedUpDown}, {Kind::Illumi, town.add<IlumiSwitchTrigger>(), SentakuKind::Illumination},
        {Kind::EVcall, town.add<EVdoor>(), SentakuKind::EVcall}, {Kind::Danro, town.add<DanroActionTrigger>(), SentakuKind::Danro},
        {Kind::BotangumiDungeonEnter, gate, SentakuKind::BotangumiEnter},
        {Kind::Syogatsu, town.add<SwitchSelectTrigger>(), SentakuKind::JinjaSyogatsuMatsuri}, {Kind::SwingSpeed, town.add<SwitchSelectTrigger>(), SentakuKind::SwingSpeed},
        {Kind::DownloadAsset, town.add<DownloadAssetTrigger>(), SentakuKind::DownloadAsset}, {Kind::ItemObjMake, town.add<ItemObjMakeTrigger>(), SentakuKind::ItemObjMake},
    };
    for (auto& it : cases) {
        town.offer(*it.thing, ActionDeed::Switch, it.kind);
        EXPECT_FALSE(town.prompt().empty()) << int(it.kind);
        town.press("Action");
        EXPECT_TRUE(TownTalk::now().isWaitingSentaku) << int(it.kind);
        EXPECT_EQ(SentakuManager::Instance->sentaku, it.asks) << int(it.kind);
        // Closes the question before the next case; otherwise isWaitingSentaku could still be true
        // from this one and prove nothing.
        TownTalk::now().HideSentakusi();
        TownPrompts::now().Withdraw(*it.thing);
    }
    auto curtain = town.add<CurtainOpen>();
    // Here the press works on the curtain itself. The first one is expected to leave it closed and
    // the second to open it again, so it starts open.
    for (bool open : {false, true}) {
        town.offer(*curtain, ActionDeed::Switch, Kind::CurtainOpen);
        town.press("Action");
        EXPECT_EQ(curtain->Open, open);
    }
}

TEST(InReach, ASwitchSpeaksThePlayersLanguage) {
    InReach town;
    auto menu = town.add<SentakusiCommandManager>();
    TownTalk::now().m_CanvasCommand = menu->object();
    // The menu gets four buttons with a text below each. The test fills just Sentakusi;
    // SentakusiText, which is read further down, is left to the menu.
    for (int i = 0; i < 4; i++) {
        menu->Sentakusi.push_back(makeObject("Answer", menu->object())->add<Button>());
        makeObject("Words", menu->Sentakusi.back()->object())->add<Text>();
    }
    town.add<Localize>();
    Localize::CurrentLanguageKey = LanguageKey::Japanese;
    struct { ActionSwitchType kind; Ref<Component> thing; const char* second; } cases[] = {
        {ActionSwitchType::SpeedChange, town.add<YuenchiSwitchSpeedTrigger>(), "おそくする"}, {ActionSwitchType::EVcall, town.add<EVdoor>(), "いいえ"},
        {ActionSwitchType::Illumi, town.add<IlumiSwitchTrigger>(), "OFF"},
    };
    for (auto& it : cases) {
        town.offer(*it.thing, ActionDeed::Switch, it.kind);
        town.press("Action");
        // Index 1 is the second answer, whose words differ from case to case, so an answer left
        // over from the case before would be noticed.
        EXPECT_EQ(menu->SentakusiText[1]->text, it.second);
        TownTalk::now().HideSentakusi();
        TownPrompts::now().Withdraw(*it.thing);
    }
    // The language is static and outlives this town, so it is set back for the tests that follow.
    Localize::CurrentLanguageKey = LanguageKey::English;
}

TEST(InReach, AnOfferEndsWithWhatItIsFor) {
    using Kind = ActionSwitchType;
    InReach town;
    // Each of these kinds is offered by a component that does not belong to it. The prompt has to
    // stay empty instead of promising something that Action could not do.
    for (auto kind : {Kind::SpeedChange, Kind::Botangumi_1F_Laser, Kind::DoorOpen, Kind::Hikidasi, Kind::RideHeli, Kind::Pole, Kind::Drumset, Kind::Ukiwa}) {
        auto other = town.add<EventWarpTrigger>();
        town.offer(*other, ActionDeed::Switch, kind);
        EXPECT_EQ(town.prompt(), "") << int(kind) << ": there is nothing of that kind";
        other->object()->destroyNow();
    }
    auto lever = town.add<YuenchiSwitchSpeedTrigger>(), next = town.add<YuenchiSwitchSpeedTrigger>();
    town.offer(*lever, ActionDeed::Switch);
    town.offer(*next, ActionDeed::Switch);
    // Both levers are on offer when the first is destroyed, and the second has to keep the switch
    // on. Once that one is gone too, Action must find nothing.
    for (auto& one : {lever, next}) {
        EXPECT_TRUE(TownPrompts::now().Action_SwitchSelectON);
        one->object()->destroyNow();
        town.frames(1);
    }
    town.press("Action");
    EXPECT_EQ(town.prompt(), "");
    EXPECT_FALSE(TownTalk::now().isWaitingSentaku);
}

TEST(InReach, WhoStandsAheadCanBeTalkedTo) {
    InReach town;
    auto& choices = TownTalk::now();
    auto& buttons = TownButtons::now();
    town.player->add<Health>();
    buttons.TouchRig_ButtonTalk = makeObject("Talk");
    buttons.TouchRig_ButtonTalk->setActive(false);
    choices.m_CanvasTalk = makeObject("Talk page");
    choices.m_CanvasTalk->setActive(false);
    town.press("Talk");                                // nobody is there, whatever button is left over
    EXPECT_FALSE(choices.m_CanvasTalk->active());

    auto mio = town.ahead(1.2f);
    // She is not offered by hand as the things are: the town has to notice her by itself within
    // these frames.
    town.frames(11);
    EXPECT_TRUE(buttons.TouchRig_ButtonTalk->active());
    EXPECT_EQ(TownPlayer::now().m_CharacterStatus->GiveChara, mio);
    town.press("Talk");
    EXPECT_TRUE(choices.m_CanvasTalk->active());
    EXPECT_EQ(Time::scale(), 0);
    // The open page has stopped time, so it is closed and the waiting flag cleared before the town
    // runs on.
    choices.HideTalk();
    choices.isWaitingSentaku = false;

    // She is now 5 m to the side. The button stays for at least 0.3 seconds, so that a thumb
    // already on its way still finds it, and has to be gone after 1.3.
    mio->setPosition(mio->position() + Right * 5);
    town.run(.3f);
    EXPECT_TRUE(buttons.TouchRig_ButtonTalk->active()) << "gone under the thumb";
    town.run(1);
    EXPECT_FALSE(buttons.TouchRig_ButtonTalk->active());
    mio->add<CharacterStatus>();
    // That is 0.4 to the right and 0.8 behind the player, about 0.9 m away, where looking straight
    // ahead would not find her.
    mio->setPosition(town.player->toWorld({.4f, 0, -.8f}));
    town.run(.3f);
    EXPECT_TRUE(buttons.TouchRig_ButtonTalk->active()) << "shoulder to shoulder one can talk";
}

TEST(Clone, IsNobodyAndGoesAgain) {
    InReach town(Girl);
    town.player->get<CharacterStatus>()->Money = 700;
    // The same button makes the clone and, pressed again below, takes it away.
    town.press("Bunshin");
    auto clone = TownPlayer::now().BunshinObj;
    ASSERT_TRUE(clone);
    EXPECT_EQ(clone->tag(), "Bunshin");
    EXPECT_EQ(clone->get<CharacterStatus>()->ID, -1);
    EXPECT_EQ(clone->get<CharacterStatus>()->Money, 0);
    EXPECT_EQ(town.player->get<CharacterStatus>()->Money, 700);
    // The clone has a tag of its own, so a search for "Player" still finds one object.
    EXPECT_EQ(World::findTagged("Player").size(), 1u);
    town.press("Bunshin");
    town.frames(1);
    // The reference turns false once its object is destroyed, which gets a frame to happen.
    EXPECT_FALSE(clone);
}

TEST(Warp, BringsThePlayerAndTheCamera) {
    InReach town(Girl);
    auto    beach = makeObject("Warp_Beach");
    beach->setPosition({300, 2, 40});
    beach->setAngles({0, 90, 0});
    auto boat = makeObject("Boat");
    // The player starts as a child of the boat and, if the body can fly, in the air. The warp has
    // to undo the first, or the boat would carry the player along later.
    town.player->setParent(boat);
    if (auto fly = town.player->get<Fly>()) town.player->get<RigidbodyCharacterController>()->TryStartAbility(fly);
    town.press("Bunshin");
    TownWarps::now().Warp(beach);
    EXPECT_FALSE(town.player->parent());
    EXPECT_LT(length(town.player->position() - beach->position()), .1f);
    EXPECT_LT(length(TownPlayer::now().BunshinObj->position() - beach->position()), .5f);
    // The camera has to jump along within the same call, as no frame has passed yet.
    EXPECT_LT(length(TownCamera::now().mainCamera->object()->position() - beach->position()), 10);
    EXPECT_NEAR(town.player->angles().y, 90, 1);
    town.frames(10);
    // The height is left out: the beach is a bare object here, with no ground to stand on.
    EXPECT_LT(length(flat(town.player->position() - beach->position())), 1);
}
