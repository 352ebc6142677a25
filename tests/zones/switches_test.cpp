/*
 * Has a player walk up to household things and public switches, press the action button and see
 * what opens, burns, sounds or loads. Presser supplies the moves: goTo to get near, press to act
 * and let .8 s pass, choose to act and answer the question that comes up. The things under test
 * are made singly in a small town, and what became of them is mostly read from their own fields.
 */
#include "effects/anime_rotate.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "talk/sentaku_manager.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_music.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "zones/door_open.hpp"
#include "zones/household.hpp"
#include "zones/switch_select_trigger.hpp"

/// The player, who walks up to things and presses the action button.
struct Presser : SmallTown {
    Presser() : SmallTown("", "CharaPlayerGirl/vovuziItokoBody(Player") {
        ground();
        if (!SentakuManager::Instance) add<SentakuManager>();
    }
    void goTo(Vec3 at) {
        player->setPosition(at);
        run(0.2f);
    }
    void press() {
        // Presser::press hides the inherited one, which is therefore named in full wherever the .8
        // s must not pass.
        SmallTown::press("Action");
        run(0.8f);
    }
    void choose(int option) {
        SmallTown::press("Action");            // the clock stands still until one has chosen
        // The answer is set after the press that raises the question, and the wait is counted in
        // frames because seconds do not pass meanwhile.
        TownTalk::now().ChoiceSentakusi = option;
        frames(10);
    }
};

TEST(Switches, DrawersOpenOneAfterTheOther) {
    Presser it;
    auto chest = it.make<HikidasiOpen>("Obj/Tansu1");
    it.goTo({0, 0, 0.9f});
    std::string seen;
    for (int i = 0; i < 4; i++) {
        it.press();
        // One mark for each drawer, an o when it stands out by more than .4. The first press opens
        // drawer 1, the second shuts it, the third opens drawer 2 and the fourth shuts that.
        for (auto& one : chest->HikidasiTrm) seen += one->localPosition().z > 0.4f ? 'o' : '-';
        seen += ' ';
    }
    EXPECT_EQ(seen, "o---- ----- -o--- ----- ");
    it.goTo({0, 0, 9});
    EXPECT_FALSE(TownPrompts::now().Action_SwitchSelectON);
}

TEST(Switches, DoorsAndDrawersAreHeardToOpenAndToShut) {
    Presser it;
    auto door = it.make<DoorOpen>("Door/Any");
    auto chest = it.make<HikidasiOpen>("Obj/Tansu1");
    it.goTo({0, 0, 5});
    for (bool slides : {true, false})
        for (bool opens : {true, false}) {
            it.run(2);                                 // it is quiet again
            // The same call opens and shuts the chest, so opening has to come first in the loop.
            if (slides) chest->ActionStart();
            else opens ? door->OpenStart({}, true) : door->DoorClose();
            it.frames(2);
            std::string heard;
            for (auto& one : World::all<SoundSource>())
                if (one->playing() && one->clip->kind != "music") heard += one->clip->name;
            // Silence has to be ruled out here, because an empty string has no Close in it and
            // would pass for opening below.
            EXPECT_NE(heard, "") << slides << opens;
            EXPECT_EQ(heard.find("Close") == heard.npos, opens) << heard;
        }
}

TEST(Switches, ACurtainIsDrawnAndTurnsBackWhenOnePressesAgain) {
    Presser it;
    auto curtain = it.make<CurtainOpen>("Obj/Obj_CurtainL");
    it.goTo({0, 0, 0.6f});
    it.press();
    it.run(1);
    EXPECT_FLOAT_EQ(curtain->ChangeTrm->localScale().x, 6);
    // Pressed without the .8 s, to catch the curtain on its way: after .4 s it is between 2 and 5
    // wide, and the next press must send it back to 6.
    it.SmallTown::press("Action");
    it.run(0.4f);
    float half = curtain->ChangeTrm->localScale().x;
    EXPECT_LT(half, 5);
    EXPECT_GT(half, 2);
    it.press();
    it.run(1);
    EXPECT_FLOAT_EQ(curtain->ChangeTrm->localScale().x, 6);
}

TEST(Switches, AFireIsLitAndPutOut) {
    Presser it;
    auto fireplace = it.make<DanroActionTrigger>("Room/Fireplace");
    it.goTo({0, 0, 1});
    it.choose(1);
    EXPECT_TRUE(fireplace->FireObj);
    it.goTo({0, 0, 9});
    it.goTo({0, 0, 1});
    it.choose(2);
    it.frames(40);
    EXPECT_FALSE(fireplace->FireObj);
}

TEST(Switches, TheShrineIsDecoratedForOneFeastAtATime) {
    Presser it;
    auto lever = it.make<SwitchSelectTrigger>("Town/Switch");
    lever->Atype = ActionSwitchType::Syogatsu;
    lever->ResourcePath = {"Obj/Obj_Gantan_Kadomatsu", "Obj/Obj_Yatai"};
    lever->Robjs.resize(2);
    it.goTo({0, 0, 1});
    auto stands = [&] { return std::string(lever->Robjs[0] ? "new year " : "") + (lever->Robjs[1] ? "summer" : ""); };
    // Summer comes first so that the new year has something to clear away. Option 3 at the end
    // empties both slots and stops the music.
    struct { int option; const char* then; bool music; } choices[] = {{2, "summer", true}, {1, "new year ", false}, {2, "summer", true}, {3, "", false}};
    for (auto& [option, then, music] : choices) {
        it.choose(option);
        EXPECT_EQ(stands(), then) << option;
        EXPECT_EQ(TownMusic::now().BGM_MatsuriON, music) << option;
    }
}

TEST(Switches, OnlyOneSetOfFestiveLightsShines) {
    Presser it;
    Ref<IlumiSwitchTrigger> sets[] = {it.add<IlumiSwitchTrigger>("Trees"), it.add<IlumiSwitchTrigger>("Bridge")};
    for (auto& one : sets) {
        one->rtype = ActionSwitchType::Illumi;
        one->ResourcePath = "Obj/Obj_Yatai";
        EXPECT_TRUE(one->GetObj());
    }
    it.frames(2);
    // GetObj succeeded for both, so lighting the later set must have put out the earlier one
    // within two frames.
    EXPECT_FALSE(sets[0]->Gobj) << "the other one still shines";
}

TEST(Switches, DinnerIsServedOnceAndClearedAway) {
    Presser it;
    auto lever = it.make<SwitchSelectTrigger>("Town/Switch");
    lever->Atype = ActionSwitchType::PalaceDinner;
    lever->AddScenes = {"PalaceDinner"};
    it.goTo({0, 0, 1});
    // The second press follows before any time to load is given; it must neither call the dinner
    // off nor clear it away.
    for (int impatient = 0; impatient < 2; impatient++) it.SmallTown::press("Action");
    it.run(2);
    EXPECT_TRUE(Scenes::isLoaded("PalaceDinner"));
    it.press();
    it.run(1);
    EXPECT_FALSE(Scenes::isLoaded("PalaceDinner"));
}

TEST(Switches, TheHeatedTablesBlanketLiftsForWhoeverSitsAtIt) {
    Presser it;
    auto table = it.make<KotatsuScript>("Obj/Obj_Kotatsu");
    auto sit = it.player->get<Sit>();
    sit->SetSitObject(table->object()->inChildren<SitObject>());
    it.goTo({0, 0, 1.2f});
    ASSERT_TRUE(it.player->get<RigidbodyCharacterController>()->TryStartAbility(sit));
    // Read at once, with no frame run in between: the blanket has to lift with the start itself,
    // and below to drop with the stop.
    EXPECT_GT(table->Futon->localScale().y, 1);
    it.run(2);
    sit->StopAbility();
    EXPECT_EQ(table->Futon->localScale().y, 1);
}
