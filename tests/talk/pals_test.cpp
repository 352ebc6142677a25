/*
 * Puts the player on the street with one person at a time, works the talk menu by its tiles and
 * checks what comes of it in bodies, clothes, purse and likings. Pals loads the town and keeps the
 * player, meet brings somebody within reach, and choose opens the talk and taps. A pal has to be
 * set before choose unless somebody else is named. Time is run between the steps, because
 * gestures, hugs and held hands need a while before they can be measured.
 */
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/change_cloth_canvas_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/waiting.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "people/status_manager.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "talk/chat_event.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "talk/talk_manager.hpp"
#include "tests/answer.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"
#include "town/town_talk.hpp"

namespace {
/// The player on the street before the school, with somebody who likes them.
struct Pals {
    TestWorld          town;
    Ref<Object>        me, pal;

    Pals() {
        Scenes::load("Hollowmere");
        town.run(.5f);
        me = TownPlayer::now().m_Character;
    }
    // Switches the former pal off, then looks for the name among all people, also those switched
    // off. The loop does not stop at a match, so the last one counts, and the name has to exist.
    // Each meeting adds 10 to the liking.
    void meet(const char* who) {
        if (pal) pal->setActive(false);
        for (auto& one : World::all<CharacterStatus>(true))
            if (one->name().find(who) != std::string::npos) pal = one->object();
        pal->setActive(true);
        pal->get<CharacterStatus>()->AddLike(TownPlayer::now().m_CharacterStatus->ID, 10);
        town.run(.5f);
        pal->get<RigidbodyCharacterController>()->SetPosition(me->position() + me->forward() * .9f);
    }
    // GiveChara says whom the talk is with, so it is set before ShowTalk. The two frames let the
    // tapped tile take effect.
    void choose(const char* tile, Ref<Object> whom = {}) {
        TownPlayer::now().m_CharacterStatus->GiveChara = whom ? whom : pal;
        TownTalk::now().ShowTalk();
        tapInTalk(tile);
        town.frames(2);
    }
    Vec3 of(const Ref<Object>& who, Bone bone) const { return who->get<Animator>()->bone(bone)->position(); }
};
}

TEST(Pals, AreMadeWithinFiveMinutesByKindWords) {
    Pals two;
    two.meet("Haruto Kuwabara");
    auto them = two.pal->get<CharacterStatus>();
    // Takes back the 10 that meet has given, so that the kind words alone have to make the
    // friendship.
    them->AddLike(TownPlayer::now().m_CharacterStatus->ID, -10);
    them->isPersonality = Personality::Futu;
    float seconds = 0;
    // Each round counts as 4 seconds, so there are at most 300 / 4 = 75 of them. The loop ends
    // early once the liking reaches that of a friend.
    for (; seconds < 300 && them->Likes(TownPlayer::now().m_CharacterStatus->ID) < TownPopularity::LikeFriend; seconds += 4) {
        ASSERT_LT(distance(two.pal->position(), two.me->position()), 3) << "who is spoken to stays for more";
        two.choose("Chat");
        tapAnswer(1);                                      // the first is always a kind one
        two.town.run(4);
    }
    EXPECT_LT(seconds, 300);
    two.town.run(15);
    EXPECT_GT(distance(two.pal->position(), two.me->position()), 3) << "school does not wait";
}

TEST(Pals, GreetAsBeforeOnceTheyHaveForgivenInAnyClothes) {
    Pals two;
    TownHours::now().GameTime = 11 * 3600;                 // sports
    two.town.run(20);
    // The pal is looked up only now, after the time to change, because other clothes mean another
    // body. The name stays part of the new one's.
    for (auto& one : World::all<CharacterStatus>())
        if (one->name().find("Haruto Kuwabara") != std::string::npos) two.pal = one->object();
    ASSERT_NE(two.pal->name().find("Jaji"), std::string::npos) << "not dressed for it";
    auto them = two.pal->get<CharacterStatus>();
    auto speech = two.pal->get<ChatEvent>();
    auto greeting = speech->str_Aisatu;
    ASSERT_NE(greeting, "");
    speech->OnDamage(two.me, 3, 0);
    EXPECT_NE(speech->str_Aisatu, greeting) << "still cries";
    // Two apologies have to lift the liking back to 0 after the blow, and with that the old
    // greeting returns in place of the cry.
    for (int i = 0; i < 2; i++) two.choose("Apologize");
    EXPECT_EQ(them->Likes(TownPlayer::now().m_CharacterStatus->ID), 0);
    EXPECT_EQ(speech->str_Aisatu, greeting);
}

TEST(Pals, OfferWhatTheyCanDo) {
    // An answer of 0 means that no question is asked. Healing costs 3500 - 3000 = 500 left, but
    // nothing when the energy is already 1, and Nagomi Yasuda takes no money. The job pays 200 on
    // the first answer, 10 + 200 = 210, and nothing on the second.
    struct { const char *who, *caption; int answer, money, left; float energy = .5f; } const services[] = {
        {"Kenzo Hariu", "HEAL ￥3000", 0, 3500, 500}, {"Kenzo Hariu", "HEAL ￥3000", 0, 3500, 3500, 1}, {"Nagomi Yasuda", "HEAL", 0, 0, 0},
        {"Tetsuo Nejime", "Part time job", 1, 10, 210}, {"Tetsuo Nejime", "Part time job", 2, 10, 10}};
    Pals two;
    auto& me = *TownPlayer::now().m_CharacterStatus;
    auto  health = two.me->get<Health>();
    for (auto& [who, caption, answer, money, left, energy] : services) {
        SCOPED_TRACE(who);
        two.meet(who);
        two.town.run(1);
        // Money and health are set before the talk opens and after the last service has changed
        // them, so each row stands on its own.
        me.Money = money;
        health->SetHealthAmount(health->m_MaxHealth * energy);
        two.choose("Other");
        EXPECT_EQ(TalkManager::Instance->OtherText->text, caption);
        if (answer) {
            EXPECT_EQ(World::all<SentakusiCommandManager>()[0]->GetTitle(), Localize::FindChat("店番、たのんでいい？")) << "no service, no word of adverts";
            tapAnswer(answer);
        }
        two.town.frames(3);
        EXPECT_EQ(me.Money, left);
        // Health is full after both kinds of healing, also where there was nothing to heal. The
        // job leaves it at half.
        EXPECT_EQ(health->m_CurrentHealth == health->m_MaxHealth, answer == 0);
        // The talk must not leave the game slowed or stopped.
        EXPECT_EQ(Time::scale(), 1);
    }
}

TEST(Pals, PutAnArmAroundEachOther) {
    Pals two;
    for (auto* who : {"Haruto Kuwabara", "GirlChild1"}) {
        two.meet(who);
        two.choose("Hug");
        two.town.run(1.2f);
        // The pal's place as seen from the player, with x to the side: standing side by side means
        // .30 to .44 here, whatever way the two face in the town.
        Vec3 to = two.me->toLocal(two.pal->position());
        EXPECT_NEAR(to.x, 0.37f, 0.07f) << who;
        EXPECT_LT(distance(two.of(two.me, Bone::RightHand), two.of(two.pal, Bone::Neck)), 0.3f) << who;
        two.town.run(2);
        auto one = two.me->get<CapsuleCollider>(), other = two.pal->get<CapsuleCollider>();
        // The two bodies may pass through each other during the hug. That has to end on both
        // sides, so both colliders are asked.
        EXPECT_TRUE(two.town.runUntil([&] { return !one->ignores(*other) && !other->ignores(*one); }, 5)) << "they walk through each other";
    }
}

TEST(Pals, WalkHandInHandWhateverTheirSize) {
    Pals two;
    for (auto* who : {"Hina Tsuruga", "GirlChild1", "Haruto Kuwabara", "nekoSituji"}) {
        two.meet(who);
        two.choose("Hold hands");
        two.town.run(1);
        // Hands meet at the palms and not at the wrists. The palm is taken .06 along the wrist's
        // own x axis, to the plus side for the right hand and to the minus side for the left.
        auto palm = [&](const Ref<Object>& body, Bone hand, float side) {
            auto wrist = body->get<Animator>()->bone(hand);
            return wrist->position() + wrist->rotation() * Vec3{side * 0.06f, 0, 0};
        };
        EXPECT_LT(distance(palm(two.me, Bone::RightHand, 1), palm(two.pal, Bone::LeftHand, -1)), 0.05f) << who;
        EXPECT_LT(two.of(two.me, Bone::RightHand).y, two.of(two.me, Bone::RightArm).y - 0.2f) << who << ": the arm hangs";
        // Let go before the next round, as meet switches this pal off and the hand must not stay
        // bound to them.
        HandIKManager::Instance->EndHoldHands();
    }
}

TEST(Pals, LetGoOfOneBeforeTheyTurnToAnother) {
    for (auto* next : {"Hug", "Hold hands"}) {
        Pals two;
        two.meet("GirlChild1");
        // Empties pal, so that the next meet does not switch the child off. The child has to stay
        // in the town, or the checks on where they end up would mean nothing.
        auto  child = std::exchange(two.pal, nullptr);
        // Noted before the hands are joined, to compare once the child has been let go.
        float room = child->get<CapsuleCollider>()->radius();
        two.choose("Hold hands", child);
        two.town.run(1);
        ASSERT_TRUE(child->isBelow(two.me.get()));
        two.meet("Haruto Kuwabara");
        two.choose(next);
        two.town.run(1.2f);
        EXPECT_FALSE(child->isBelow(two.me.get()));
        EXPECT_EQ(child->get<CapsuleCollider>()->radius(), room) << "as wide as before";
        EXPECT_GT(distance(child->position(), two.pal->position()), .35f) << "nobody stands inside another";
        // meet puts the new pal .9 away, so less than .8 shows that he has really come closer.
        EXPECT_LT(distance(two.me->position(), two.pal->position()), .8f);
    }
}

TEST(Pals, DoWhatIsWrittenOnEachButtonOfATalk) {
    Pals two;
    two.meet("Haruto Kuwabara");
    auto& player = *TownPlayer::now().m_CharacterStatus;
    auto& him = *two.pal->get<CharacterStatus>();
    auto& mind = *two.pal->get<CharacterAI>();
    him.AddLike(player.ID, 60);
    player.items.add(ItemManager::Instance->Named({"Onigiri"})[0]);
    auto   waves = [](const Ref<Object>& who) { return who->get<Animator>()->current(Animator::UpperBody).name; };
    // The order counts: Wait here follows a Come along, and the second Come along has to end the
    // waiting. Each check is called after the tap and looks at the state then.
    struct { const char* button; std::function<bool()> happens; } const talks[] = {
        {"Greet", [&] { return waves(two.pal) == "greet_02" && waves(two.me) == "greet_02"; }},
        {"Come along", [&] { return player.DefenderChara.holds(two.pal) && !waits(mind); }},
        {"Wait here", [&] { return waits(mind); }},
        {"Come along", [&] { return !waits(mind); }},
        {"Goodbye", [&] { return waves(two.me) == "byebye"; }},
        {"Carry", [&] { return two.pal->isBelow(two.me.get()); }},
        {"Status", [&] { return StatusManager::Instance->object()->active() && StatusManager::Instance->textName->text == StatusManager::GetName(&him); }},
        {"Give", [&] { return ItemListManager::Instance->object()->active() && ItemListManager::Instance->itemAction == ItemAction::Give; }},
        {"Change clothes", [&] { return ChangeClothCanvasManager::Instance->object()->active() && ChangeClothCanvasManager::Instance->MobObj == two.pal && ChangeClothCanvasManager::Instance->WearerKind == him.Sex; }},
        {"Edit", [&] { return CanvasCharaEditManager::isActive && CanvasCharaEditManager::Instance->EditChara == two.pal; }},
    };
    for (auto& [button, happens] : talks) {
        int liked = him.Likes(player.ID);
        two.choose(button);
        two.town.frames(30);
        EXPECT_TRUE(happens()) << button;
        EXPECT_GE(him.Likes(player.ID), liked) << button << " hurts nobody";
        // Four seconds let a gesture run out. A page that has stopped the time is not waited for,
        // but closed below.
        if (Time::scale() > 0) two.town.run(4);
        // Somebody carried hangs below the player and has to be set down before the next talk.
        if (two.pal->isBelow(two.me.get())) two.me->get<RigidbodyCharacterController>()->TryStopAllAbilities(true);
        // Closes whichever page the button has opened by its own Close, so that the next talk
        // starts from an empty screen.
        for (auto& page : World::find("/Screens")->children())
            if (page->activeSelf() && page->find("Page/Paper/Close")) page->find("Page/Paper/Close")->get<Button>()->click();
        two.town.frames(3);
        TownMenus::now().SettingBack();
        two.town.run(1);
        EXPECT_FALSE(two.me->get<LookAtIK>()->enabled()) << "she stares on after " << button;
        // Back to where meet had put him, as being carried or coming along may have moved either
        // of them.
        two.pal->get<RigidbodyCharacterController>()->SetPosition(two.me->position() + two.me->forward() * .9f);
    }
}
