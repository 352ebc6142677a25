/*
 * Drives the talk screen and the choice box from the player's side. A test fills in the status
 * fields, opens the page, writes the option into ChoiceSentakusi by hand and steps frames until it
 * is taken up. Status has to be set before opening, since the buttons and likings are checked
 * straight after ShowTalk. An open page holds the time scale at 0, so these tests count frames and
 * not seconds. The locker test opens no page: it places two bodies in the hall and looks at whom
 * GiveChara names.
 */
#include "combat/respawner.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "talk/chat_event.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/talk_manager.hpp"
#include "tests/town/player_half.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

struct Talk : PlayerHalf {
    // The 7 matters: the player's own liking for this partner is looked up in slot 7 further down.
    Ref<Object>      partner = body("Mio", 7);
    Ref<TalkManager> menu = town.add<TalkManager>("TalkManager");

    explicit Talk(int liking) {
        with(&TownTalk::m_CanvasTalk)->setActive(false);
        with(&TownMenus::m_CanvasUserController);
        partner->add<CharacterAI>();
        // Likings are kept by the number of the one who is liked, so slot 3 belongs to the player,
        // whose ID becomes 3 below.
        partner->get<CharacterStatus>()->Likability[3] = static_cast<int16_t>(liking);
        TownPlayer::now().m_CharacterStatus->ID = 3;
        TownPlayer::now().m_CharacterStatus->GiveChara = partner;
    }
    void choose(int option) {
        TownTalk::now().ShowTalk();
        TownTalk::now().ChoiceSentakusi = option;
        town.frames(1);
    }
};

TEST(Talk, PausesUntilAnOptionIsChosen) {
    // Whatever the number, 0 included, one frame must close the page and give back both the time
    // and the controls.
    for (int option : {0, 1, 5, 13}) {
        Talk talk(0);
        TownTalk::now().ShowTalk();
        EXPECT_EQ(Time::scale(), 0);
        EXPECT_TRUE(TownTalk::now().m_CanvasTalk->active() && !TownMenus::now().m_CanvasUserController->active());
        TownTalk::now().ChoiceSentakusi = option;
        talk.town.frames(1);
        EXPECT_EQ(Time::scale(), 1) << option;
        EXPECT_TRUE(!TownTalk::now().m_CanvasTalk->active() && TownMenus::now().m_CanvasUserController->active()) << option;
        EXPECT_FALSE(TownTalk::now().isWaitingSentaku) << option;
    }
}

TEST(Talk, NobodyIsStoppedInABlink) {
    for (int frames : {1, 4}) {
        Talk talk(0);
        auto bones = talk.partner->add<Animator>();
        bones->play("OverRide.EyeBlink");
        talk.town.frames(frames);
        // No frame follows before the check, so ShowTalk itself has to bring the blink to its end,
        // however far it had got.
        TownTalk::now().ShowTalk();
        EXPECT_GE(bones->current(Animator::OverRide).time, 1) << frames;
    }
}

TEST(Talk, StrangersWithoutAPlaceInTheRosterAreLikedByNobody) {
    for (int id : {-1, 150, 9999}) {
        // The 50 stays in slot 3. Once the ID is changed it must not count for the player any
        // more, nor may the lookup go astray.
        Talk talk(50);
        TownPlayer::now().m_CharacterStatus->ID = id;
        auto edit = talk.menu->CharaEditButton = makeObject("Edit");
        TownTalk::now().ShowTalk();
        EXPECT_FALSE(edit->active()) << id;
    }
}

TEST(Talk, NobodyTakesTheHandOfAGrownUpTheyHardlyKnow) {
    // At 36 a liking of 0 is too little and 40 is enough; at 16 even 0 will do.
    struct { int age, liking; bool offered; } const cases[] = {{16, 0, true}, {36, 0, false}, {36, 40, true}};
    for (auto [age, liking, offered] : cases) {
        Talk talk(liking);
        auto hands = makeObject("Hold hands", TownTalk::now().m_CanvasTalk);
        talk.partner->get<CharacterStatus>()->Age = age;
        TownTalk::now().ShowTalk();
        // The button's own switch is read, so the state of the canvas above it cannot blur the
        // answer.
        EXPECT_EQ(hands->activeSelf(), offered) << age << ", " << liking;
    }
}

TEST(Talk, FriendshipIsAnswered) {
    // A liking of 40 lifts the player's 5 to 40, while 29 leaves it at 5. A player who already has
    // 35 keeps it and is not raised to 40.
    struct { int theirs, mine, after; } cases[] = {{40, 5, 40}, {29, 5, 5}, {40, 35, 35}};
    for (auto [theirs, mine, after] : cases) {
        Talk talk(theirs);
        TownPlayer::now().m_CharacterStatus->Likability[7] = static_cast<int16_t>(mine);
        TownTalk::now().ShowTalk();
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Likability[7], after) << theirs;
    }
}

TEST(Talk, NobodyIsMetThroughTheShoeLockers) {
    Driver it;
    auto&  hall = *World::find("School_Lockers");
    it.stand(hall.position(), hall.angles().y);
    auto&  mate = it.takeFriend(hall.toWorld({1, 0, 1}));
    auto   mind = mate.get<CharacterAI>();
    // With walking, path finding and the mind itself off, the mate stays where the cases put it.
    mind->StopMove(true);
    mind->NavMeshOFF();
    mind->setEnabled(false);
    mate.get<CapsuleCollider>()->setEnabled(true);     // as people in sight are
    // Both pairs are 1.2 m apart, so only what stands between them can make the difference.
    struct { float from, to; bool meets; } cases[] = {{0, 1.2f, true}, {1.35f, 2.55f, false}};         // metres along the hall: before them, and on either side
    for (auto [from, to, meets] : cases) {
        mate.get<RigidbodyCharacterController>()->SetPosition(hall.toWorld({1, 0, to}));
        it.stand(hall.toWorld({1, 0, from}), hall.angles().y);
        it.run(1);
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->GiveChara == &mate, meets) << from;
        // A mate pushed away would also go unmet; this makes sure that it still stands where it
        // was put.
        EXPECT_LT(distance(mate.position(), hall.toWorld({1, 0, to})), .4f);
    }
}

TEST(Choices, RevivalCostsWhatThePlayerHas) {
    // The price is 9000: having exactly that much pays and leaves 0, one less leaves the money
    // untouched, and options 2 and 0 take nothing.
    struct { int money, option, left; } cases[] = {{9000, 1, 0}, {8999, 1, 8999}, {9000, 2, 9000}, {9000, 0, 9000}};
    for (auto [money, option, left] : cases) {
        PlayerHalf play;
        auto asker = play.town.add<SentakuManager>();
        auto controls = play.with(&TownMenus::m_CanvasUserController);
        TownPlayer::now().m_CharacterStatus->Money = money;
        asker->SentakuKingaku = 9000;
        asker->ShowSentaku(SentakuKind::IsyaFukkatu, "Doctor", {"OK", "Cancel"}, PlayerHalf::body("Doctor"));
        play.town.frames(2);
        EXPECT_EQ(Time::scale(), 0);
        TownTalk::now().ChoiceSentakusi = option;
        play.town.frames(2);
        EXPECT_EQ(TownPlayer::now().m_CharacterStatus->Money, left) << money << " " << option;
        EXPECT_TRUE(controls->active() && Time::scale() == 1);
        // The asker has to switch itself off after a refusal and after too little money just as
        // after a sale.
        EXPECT_FALSE(asker->enabled());
    }
}
