/*
 * Tests how CharacterBaseManager moves a person from one body into another. ChangeCloth leaves the
 * new body in NewCloth of the old one's CharacterAI, and the person's ID, likings, face, bag, size
 * and charms have to go along. The old body vanishes within the next frames, unless it is the
 * first one, which is kept and can be handed back to ChangeCloth as its third argument. NewCloth
 * is therefore read before any frame passes.
 */
#include "looks/character_base_manager.hpp"
#include "looks/markers.hpp"
#include "npc/student_manager.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "player/controller_handler.hpp"
#include "tests/people/person.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"

TEST(Wardrobe, HasABodyForEveryPlaceOfItsLists) {
    TestWorld town;
    town.add<CharacterBaseManager>();
    using Wardrobe = CharacterBaseManager;
    EXPECT_EQ(Wardrobe::ClothTypeMobBoy.size(), 83u);
    EXPECT_EQ(Wardrobe::ClothTypeMobGirl.size(), 82u);
    for (auto cloth : Wardrobe::ClothTypeMobBoy) EXPECT_TRUE(Resources::exists(Wardrobe::OutfitPath(cloth, 0))) << enumName(cloth);
    // Reserved72 is the one place in the girls' list that may have no body.
    for (auto cloth : Wardrobe::ClothTypeMobGirl) EXPECT_TRUE(cloth == ClothType::Reserved72 || Resources::exists(Wardrobe::OutfitPath(cloth, 1))) << enumName(cloth);
    EXPECT_EQ(Wardrobe::OutfitPath(ClothType::Soccer, 0), "");
}

TEST(Wardrobe, SomebodyElseInsideTheSameClothesStaysTheSamePerson) {
    TestWorld town;
    auto      wardrobe = town.add<CharacterBaseManager>();
    auto      girl = town.make<CharacterStatus>("Cast/4", {3, 0, 5});
    town.frames(2);
    // A mark by which she can be recognised in the new body.
    girl->Likability[7] = 33;
    Ref<Object> before = girl->object();
    auto face = girl->m_SkinnedMeshRendererFace;

    // A change that is refused must leave the old body as it was, ready for the next one.
    EXPECT_FALSE(wardrobe->ChangeCloth(before, ClothType::Soccer, {}, false, false, true, true));
    EXPECT_TRUE(before->active());

    ASSERT_TRUE(wardrobe->ChangeCloth(before, ClothType::Gym, {}, false, false, true, true));
    Ref<Object> after = girl->m_CharacterAI->NewCloth;
    ASSERT_TRUE(after);
    auto she = after->get<CharacterStatus>();
    EXPECT_EQ(she->ID, 4);
    EXPECT_EQ(she->Likability[7], 33);
    EXPECT_EQ(she->m_SkinnedMeshRendererFace, face) << "the face went along";
    EXPECT_TRUE(face->object()->isBelow(after.get()));
    // The old body is destroyed a little after the change, and a reference to it then counts as
    // empty.
    town.run(0.1f);
    EXPECT_FALSE(before) << "the empty body is gone";
    EXPECT_NEAR(after->position().x, 3, 0.1f);
}

namespace {
/// Mio, who came in her own clothes and changes them.
struct Changing {
    TestWorld                 town;
    Ref<CharacterBaseManager> wardrobe = town.add<CharacterBaseManager>();
    Ref<Object>               own = town.make<CharacterStatus>("Cast/4", {3, 0, 5})->object();

    Changing() {
        // The name makes the difference: this body outlives the change, while the one in the test
        // above keeps the name it was made with and is destroyed.
        own->setName("Mio");                           // not made for a change of clothes
        town.frames(2);
    }
    // Changes into a newly made body, since no old one is handed over, and returns it.
    Ref<Object> into(ClothType cloth, Ref<Object> from) {
        EXPECT_TRUE(wardrobe->ChangeCloth(from, cloth, {}, false, false, true, true));
        // Has to be read before the frames below, in which the old body may be destroyed together
        // with its CharacterAI.
        Ref<Object> now = from->get<CharacterAI>()->NewCloth;
        town.frames(2);
        return now;
    }
    /// Which hair is seen, by its mesh.
    static const Mesh* hairOf(Ref<Object> body) {
        // Hair hangs below the face as several children, and the first that is active counts. With
        // none active the answer is null.
        for (auto& hair : body->get<CharacterStatus>()->m_SkinnedMeshRendererFace->object()->children())
            if (hair->active()) return hair->get<SkinnedShape>()->mesh.get();
        return nullptr;
    }
};
}

TEST(Wardrobe, TheFirstClothesWaitForTheWayBack) {
    Changing mio;
    Ref<Object> bag = mio.own->inChildren<Kaban>(true)->object();
    auto hair = Changing::hairOf(mio.own);
    auto gym = mio.into(ClothType::Gym, mio.own);
    auto costume = mio.into(ClothType::KigurumiDog, gym);
    // The person's name travels inside the name of the costume, between two marks, and is bare
    // again once she is back in her own clothes.
    EXPECT_TRUE(costume->name().ends_with("_name1_Mio_name2")) << costume->name();
    EXPECT_FALSE(gym) << "nobody needs it any more";
    EXPECT_NE(Changing::hairOf(costume), hair) << "a hood leaves only the fringe";
    EXPECT_TRUE(bag->isBelow(costume.get()));

    // Hands over the kept body instead of having one made. Hair and bag have to be on it again,
    // and the costume is gone.
    ASSERT_TRUE(mio.wardrobe->ChangeCloth(costume, ClothType::SeihukuB, mio.own, false, false, false, true));
    mio.town.frames(2);
    EXPECT_TRUE(mio.own->active() && !costume);
    EXPECT_EQ(mio.own->name(), "Mio");
    EXPECT_EQ(Changing::hairOf(mio.own), hair);
    EXPECT_TRUE(bag->isBelow(mio.own.get()));
}

TEST(Wardrobe, WhoIsTinyOrGiantStaysSo) {
    Changing mio;
    auto size = [](Ref<Object> body) { return body->localScale().y; };
    auto who = mio.own->get<CharacterStatus>();
    who->ChangeSizeSmall();
    // Shrinking to a fifth takes time, so the size is read after 0.9 seconds.
    mio.town.run(0.9f);
    EXPECT_NEAR(size(mio.own), 0.2f, 0.001f);

    auto gym = mio.into(ClothType::Gym, mio.own);
    who = gym->get<CharacterStatus>();
    EXPECT_TRUE(who->isSmall);
    EXPECT_NEAR(size(gym), 0.2f, 0.001f);
    who->ChangeSizeBig(false);
    mio.town.run(0.1f);
    // The change comes 0.1 seconds into growing. The new body has to finish that growth and end at
    // exactly 1.
    auto costume = mio.into(ClothType::KigurumiDog, gym);              // while she grows
    mio.town.run(0.5f);
    EXPECT_FLOAT_EQ(size(costume), 1);

    ASSERT_TRUE(mio.wardrobe->ChangeCloth(costume, ClothType::SeihukuB, mio.own, false, false, false, true));
    // Her own body was left at 0.2. It must take the size of the costume, 1, at once, for no frame
    // passes before this check.
    EXPECT_FLOAT_EQ(size(mio.own), 1) << "tiny when she left it";
    EXPECT_FALSE(mio.own->get<CharacterStatus>()->isSmall);
}

TEST(Wardrobe, AnOutfitThatIsNotThereChangesNothing) {
    Changing    mio;
    // The eyes are watched because they move with the person: a refused change must not have taken
    // them from their place already.
    Ref<Object> pupil = mio.own->get<CharacterStatus>()->m_SkinnedMeshRendererEyes->object();
    Ref<Object> eyes = pupil->parent();
    EXPECT_FALSE(mio.wardrobe->ChangeCloth(mio.own, ClothType::Reserved72, {}, false, false, true, true));
    EXPECT_EQ(pupil->parent(), eyes);
}

TEST(Wardrobe, ACharmEndsInAnyClothes) {
    Changing mio;
    clockOnly(mio.town);
    auto     gym = mio.into(ClothType::Gym, mio.own);
    gym->get<CharacterStatus>()->TimeCharmStart(CharmType::LikabilityUp, 100);
    ASSERT_TRUE(mio.wardrobe->ChangeCloth(gym, ClothType::SeihukuB, mio.own, false, false, false, true));
    auto who = mio.own->get<CharacterStatus>();
    EXPECT_TRUE(who->TimeCharmON);
    // The charm was started for 100 in the gym clothes, so 101 later it is over, though she wears
    // others by now.
    TownHours::now().GameTime += 101;
    // The frame count is set by hand and runs through 0 to 30, so that work given to one
    // particular count gets its turn.
    for (int frame = 0; frame < 31; frame++) {
        FrameSlots::FrameCnt = frame;
        mio.town.frames(1);
    }
    EXPECT_FALSE(who->TimeCharmON);
}

TEST(Wardrobe, TellsHowFarItCameWhenSomethingIsMissing) {
    Changing mio;
    auto     hollow = mio.town.make<CharacterStatus>("Cast/4")->object();
    // Removes a part that the change needs, so that it fails midway.
    hollow->get<CharacterHealth>()->destroyNow();
    hollow->setName("Hollow");
    // The answer is true all the same. The trouble shows in the log, whose mark tells how far the
    // change came.
    EXPECT_TRUE(mio.wardrobe->ChangeCloth(mio.own, ClothType::Gym, hollow, false, false, true, true));
    EXPECT_NE(mio.town.logged().find("Error ChangeClothNPC"), std::string::npos);
    EXPECT_NE(mio.town.logged().find("Debugpos7"), std::string::npos);
}

TEST(Wardrobe, PutsTheNewBodyWhereTheOldOneIsLookedFor) {
    TestWorld town;
    clockOnly(town);
    auto      wardrobe = town.add<CharacterBaseManager>();
    auto      school = town.add<StudentManager>();
    auto      who = somebody(0);
    // Pairs an ID with the place where that person is looked for. ID 4, for example, belongs in
    // Students1_1 at index 3. The places are functions, so that each is read after the
    // replacement.
    struct { int id; std::function<Ref<Object>()> place; } cases[] = {
        {4, [&] { return school->Students1_1[3]; }},      {96, [&] { return school->Students3_2[15]; }},
        {101, [&] { return TownPlayer::now().ChangeCharacter[3]; }},  {113, [&] { return school->Teacher_Eigo; }},
        {135, [&] { return school->Polices[0]; }},        {148, [&] { return school->Clerks[5]; }},
    };
    // One and the same person takes on the IDs in turn, so every row has to put this body into
    // another list.
    for (auto& [id, place] : cases) {
        who->ID = id;
        wardrobe->ReplaceRosterEntry(who);
        EXPECT_EQ(place(), who->object()) << id;
    }
}

TEST(Wardrobe, ABodyMadeForThePlayerBecomesAnOrdinaryOne) {
    TestWorld town;
    auto      body = town.make<CharacterStatus>("CharaPlayerGirl/vovuziItokoBody(Player")->object();
    town.frames(1);
    ASSERT_TRUE(body->get<PlayerInput>());
    CharacterBaseManager::ChangeToNPC(body);
    // The input is taken away altogether, while the controller stays on the body, switched off. No
    // frame passes, so all this holds as soon as ChangeToNPC returns.
    EXPECT_FALSE(body->get<PlayerInput>());
    EXPECT_FALSE(body->get<ControllerHandler>()->enabled());
    EXPECT_TRUE(body->get<NavAgent>()->enabled());
    EXPECT_TRUE(body->name().starts_with("MobGirlBody")) << body->name();
}
