/*
 * Checks how people come into touch: a talk with somebody in bed, and friends who hold hands. Some
 * tests call the trigger or HandIKManager directly, others go through the talk menu or a whole
 * visit to the town. Holding hands hangs the partner below the leader in the tree of objects, so
 * the tests ask isBelow or parent to see whether two are joined. Parting has to undo that link and
 * also give the partner back their own way of moving.
 */
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/seat_triggers.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "platform/physics.hpp"
#include "tests/events/visit.hpp"
#include "tests/people/person.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

TEST(Beds, OfferATalkWithWhoLiesThere) {
    TestWorld town;
    clockOnly(town);
    auto& buttons = TownButtons::now();
    buttons.TouchRig_ButtonTalk = makeObject("Talk");
    // Switched off beforehand, so that finding it on later proves that the trigger did it.
    buttons.TouchRig_ButtonTalk->setActive(false);
    auto player = somebody(8), sleeper = somebody(9);
    player->object()->setTag("Player");
    player->object()->add<Sleep>();
    auto bed = town.add<SleepObject>("Bed");
    auto trigger = bed->object()->add<SleepTrigger>();
    bed->SleepHuman = sleeper->object();

    // The contact is filled in by hand and passed to both handlers, so neither physics nor a frame
    // is needed for arriving and leaving.
    Contact arrival;
    arrival.other = player->object()->add<CapsuleCollider>();
    arrival.otherObject = player->object();
    trigger->onTriggerEnter(arrival);
    EXPECT_EQ(player->GiveChara, sleeper->object());
    EXPECT_TRUE(buttons.TouchRig_ButtonTalk->active());
    EXPECT_FLOAT_EQ(TownTalk::now().TalkButtonGrace, 2.5f);

    trigger->onTriggerLeave(arrival);
    EXPECT_FALSE(player->GiveChara);
    EXPECT_FALSE(buttons.TouchRig_ButtonTalk->active()) << "nobody is left to talk to";
}

TEST(Hands, MeetBetweenTwoFriendsAtTheHeightOfTheirHips) {
    TestWorld town;
    town.ground();
    auto hands = town.add<HandIKManager>("Hands");
    auto leader = town.make<CharacterStatus>("Cast/1"), partner = town.make<CharacterStatus>("Cast/4", {0.55f, 0, 0});
    town.frames(5);
    hands->SetHoldHands(leader->object(), partner->object());
    town.frames(5);
    Vec3 one = leader->HandRtrm->position(), other = partner->HandLtrm->position();
    EXPECT_LT(distance(one, other), 0.15f);
    EXPECT_NEAR(one.y, leader->GetLowerBodyTrm()->position().y, 0.15f);
    // The two stand 0.55 apart, so the middle is at about 0.27. The tolerance of 0.12 keeps the
    // hands between the bodies, and rules out that one arm does all the reaching.
    EXPECT_NEAR(one.x, 0.27f, 0.12f);
}

TEST(Hands, AreTakenFromTheTalkMenu) {
    TestWorld town;
    town.managers();
    town.ground();
    clockOnly(town);
    auto player = town.make<CharacterStatus>("Cast/8/CharaPlayerGirl/vovuziItokoBody(Player"), mio = town.make<CharacterStatus>("Cast/4", {0, 0, 1});
    town.frames(5);
    TownTalk::now().m_CanvasTalk = makeObject("Talk");
    TownPlayer::now().m_CharacterStatus = player;
    player->GiveChara = mio->object();
    // The menu is shown anew before each choice, as an earlier one may have closed it. The ten
    // frames give the choice time to be carried out.
    auto choose = [&](int option) {
        TownTalk::now().m_CanvasTalk->setActive(true);
        TownTalk::now().ChoiceSentakusi = option;
        town.frames(10);
    };
    constexpr int holdHands = 14;
    choose(holdHands);
    EXPECT_FALSE(mio->object()->isBelow(player->object())) << "strangers do not";
    // Likability is indexed by the other person's ID, here the player's 8. Nothing else changes
    // between the two choices, so it is the liking that turns a refusal into a yes.
    mio->Likability[8] = 30;
    choose(holdHands);
    EXPECT_TRUE(mio->object()->isBelow(player->object()));
    EXPECT_LT(distance(player->HandRtrm->position(), mio->HandLtrm->position()), 0.15f);
    HandIKManager::Instance->EndHoldHands();
    town.frames(2);
    EXPECT_FALSE(mio->object()->isBelow(player->object()));
    EXPECT_TRUE(mio->m_CharacterAI->enabled());
    EXPECT_FALSE(mio->object()->get<HoldHandsMobMove>()) << "her feet still go with the other's";
}

TEST(Hands, PartWhenTheFriendStaysBehind) {
    TestWorld town;
    auto      hands = town.add<HandIKManager>("Hands");
    auto      leader = town.make<CharacterStatus>("Cast/4"), partner = town.make<CharacterStatus>("Cast/2", {0.6f, 0, 0});
    town.frames(1);
    hands->SetHoldHands(leader->object(), partner->object());
    town.frames(2);
    EXPECT_TRUE(hands->HandsTarget->object()->active());
    // From 0.6 to 3.4 metres in one jump is farther than arms reach, and two frames must be enough
    // to notice it. The target is switched off and also forgets whom it held.
    partner->object()->setPosition({3.4f, 0, 0});
    town.frames(2);
    EXPECT_FALSE(hands->HandsTarget->object()->active());
    EXPECT_FALSE(hands->HandsTarget->leftHandChar);
}

TEST(Hands, PartWhenOneGoesOnAsTheOther) {
    Visit town;
    auto& player = TownPlayer::now();
    // Both are fetched before the change of character, because afterwards the player's fields may
    // name somebody else.
    auto  boy = player.ChangeCharacter[0], girl = player.m_Character;
    town.go({81, .1f, 10}, 16, .5f);
    // Without this liking the boy could refuse, and the test would end at the assertion below
    // before it reached the change of character.
    boy->get<CharacterStatus>()->Likability[player.m_CharacterStatus->ID] = 50;
    town.ask(boy, "Hold hands");
    ASSERT_TRUE(boy->isBelow(girl.get()));
    // The player goes on as the boy, who was the one being led. Were he still below the girl, each
    // of her steps would move him too.
    player.ChangeSelectCharacter(0, true);
    town.run(1);
    EXPECT_FALSE(boy->parent()) << "she would pull him along";
    EXPECT_FALSE(girl->get<CharacterAI>()->isHoldHands);
}
