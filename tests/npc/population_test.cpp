// The school's people: how many are about, who wakes again, who is phoned.
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/respawner.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/mob_people_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/navigation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "tests/events/visit.hpp"
#include "tests/people/person.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "traffic/police_manager.hpp"

namespace {
/// A school whose seats are all taken, and a clock to turn.
struct School : TestWorld {
    // The base class is built before the members, so the town already exists when these are added
    // to it.
    Ref<SystemManager>   clock = clockOnly(*this);
    Ref<SettingManager>  settings = add<SettingManager>("SettingManager");
    Ref<SaveGameManager> saves = add<SaveGameManager>("SaveGameManager");
    Ref<StudentManager>  people = add<StudentManager>("StudentManager");

    School() {
        people->textNumberOfStudents = add<Text>("Count");
        // Six classes of 16 make 96 places, and all are filled, so nothing that walks the lists
        // meets a gap.
        for (int id = 1; id <= 96; id++) *place(id) = person("Pupil", id)->object();
    }
    // Just a status with an ID, enough to be counted; pupil() makes one with a mind and a way to
    // wake up.
    Ref<CharacterStatus> person(const char* name, int id) {
        auto who = add<CharacterStatus>(name);
        who->ID = id;
        return who;
    }
    Ref<Object>* place(int id) {
        // IDs begin at 1 and run through the classes in this order: 17 is the first of the second
        // class, (17 - 1) / 16 = 1 and the rest 0, and 96 is the last of the sixth.
        std::vector<Ref<Object>>* classes[] = {&people->Students1_1, &people->Students1_2, &people->Students2_1,
                                               &people->Students2_2, &people->Students3_1, &people->Students3_2};
        // Returns the slot and not the person, so that a caller can put somebody else in it.
        return &(*classes[(id - 1) / 16])[static_cast<size_t>((id - 1) % 16)];
    }
    /// Somebody who can be knocked out and gets up again.
    Ref<CharacterAI> pupil(int id) {
        auto body = somebody(id)->object();
        body->get<CharacterStatus>()->ClassRoom = StudentManager::GetClassroomFromID(id);
        body->add<CharacterRespawner>();
        (*place(id))->destroyNow();
        *place(id) = body;
        // The parts get two frames to start, and the wake-up time is set after them, so nothing
        // they do at the start can change it.
        frames(2);
        auto mind = body->get<CharacterAI>();
        mind->WakeupTime = 25'320;                     // 7:02
        return mind;
    }
    // Hours are decimal and the clock counts seconds: 7.1 becomes 25,560, which is 7:06 and so
    // four minutes past the wake-up time in pupil().
    void at(int day, float hour) {
        TownHours::now().day = day;
        TownHours::now().GameTime = hour * 3600;
    }
};
}

TEST(Density, EachLevelLeavesMorePupilsAtHome) {
    School it;
    struct { StudentDensity level; int all; } cases[] = {
        {StudentDensity::Max, 76}, {StudentDensity::Many, 65}, {StudentDensity::Normal, 55},
        {StudentDensity::Few, 43}, {StudentDensity::VeryLittle, 30},
    };
    // The same school goes down level by level, so each count also depends on the change from the
    // level before.
    for (auto [level, all] : cases) EXPECT_EQ(it.people->SetNumberOfStudents(level, true), all);
    EXPECT_EQ(it.people->HowManyStudent(), 30);
    // One step up from VeryLittle is Few, hence 43.
    it.settings->NumberOfStudents = StudentDensity::VeryLittle;
    it.people->StudentsPlus();
    EXPECT_EQ(it.people->textNumberOfStudents->text, "(43)");
    EXPECT_TRUE((*it.place(65 + 4))->active());
    EXPECT_FALSE((*it.place(65 + 9))->active());       // gone at every level
    // One step leads from Many to Max, and the second finds nothing above and changes nothing.
    it.settings->NumberOfStudents = StudentDensity::Many;
    it.people->StudentsPlus();
    it.people->StudentsPlus();
    EXPECT_EQ(it.people->textNumberOfStudents->text, "Max(76)");
}

TEST(Density, SavingMemoryForgetsThoseOfTheLevelsBefore) {
    School it;
    it.settings->NumberOfStudents = StudentDensity::Normal;
    // A destroyed pupil leaves a slot that reads as false, one who is only switched off still
    // reads as true, and so the checks below tell them apart.
    it.people->DestroyHiddenStudents();
    EXPECT_FALSE(*it.place(17 + 4));                   // the fullest level
    EXPECT_FALSE(*it.place(17 + 2));                   // the next one
    EXPECT_TRUE(*it.place(17 + 0));                    // its own level: only asleep
    EXPECT_TRUE(*it.place(49 + 14));                   // behind an empty cell
}

TEST(WakeUp, WhoFellWakesOnTheNextMorningThatComes) {
    struct { float fell; int day; float hour; bool awake; } cases[] = {
        {6, 3, 7, false}, {6, 3, 7.1f, true}, {8, 3, 23, false}, {8, 4, 7, false}, {8, 4, 7.1f, true},
    };
    for (auto [fell, day, hour, awake] : cases) {
        School it;
        auto who = it.pupil(7);
        who->WakeupPos = {5, 0, 5};
        // The hour of the fall has to be set before AddWakeUpObj. Fallen at 6, they wake the same
        // day after 7:02; fallen at 8, not even 23:00 will do, and they wait for the next morning.
        it.at(3, fell);
        it.people->AddWakeUpObj(who);
        who->object()->setActive(false);
        it.at(day, hour);
        it.frames(2);
        EXPECT_EQ(who->object()->active(), awake) << fell << " " << day << " " << hour;
        // Waking also moves them: they lie at the origin until then, about 7 away from the wake-up
        // place.
        EXPECT_EQ(distance(who->object()->position(), {5, 0, 5}) < .1f, awake);
    }
}

TEST(WakeUp, IsAwaitedByWhoeverIsKnockedOut) {
    School it;
    auto   who = it.make<CharacterAI>("Cast/12");
    it.run(.1f);
    who->m_Health->Damage(1000, {}, {});
    // Nobody calls AddWakeUpObj here; the knockout alone must put them on the list.
    EXPECT_TRUE(it.people->WakeUp.holds(who));
}

TEST(WakeUp, OneAfterTheOtherAndNobodyWhomThePlayerLeftOut) {
    School it;
    // 15 is the one whom the chosen number of pupils leaves out.
    auto first = it.pupil(1), second = it.pupil(2), leftOut = it.pupil(15);
    it.at(0, 22);
    for (auto& who : {first, second, leftOut}) {
        it.people->AddWakeUpObj(who);
        who->object()->setActive(false);
    }
    it.at(1, 8);
    it.frames(1);
    // One frame wakes the first alone; the second follows within half a second, so the whole
    // school does not get up at once.
    EXPECT_TRUE(first->object()->active());
    EXPECT_FALSE(second->object()->active());
    it.run(.5f);
    EXPECT_TRUE(second->object()->active());
    EXPECT_FALSE(leftOut->object()->active());
    // The one left out is taken off the list too and not kept waiting.
    EXPECT_TRUE(it.people->WakeUp.empty());
}

TEST(WakeUp, WhoStayedUpBeginsTheDayWithTheOthers) {
    School it;
    auto owl = it.pupil(1), friendly = it.pupil(2);
    for (auto& who : {owl, friendly}) {
        // A timetable with one entry, which the plain pupils of this school lack, so the count
        // below is about these two.
        auto day = who->object()->add<CharacterAI_Time>();
        day->nextMove.add(std::make_shared<NextMove>());
        who->WakeupPos = {5, 0, 5};
    }
    friendly->DefendHuman = true;                      // out with the player
    // The clock is seen on both sides of five, with a frame at each, so that the change between
    // them can be noticed.
    it.at(0, 4);
    it.frames(1);
    it.at(0, 5.1f);
    it.frames(1);
    // The owl is on the list although it was never knocked out; the one who defends the player is
    // not.
    EXPECT_EQ(it.people->WakeUp.size(), 1);
    it.at(0, 7.1f);
    it.run(.5f);
    EXPECT_LT(distance(owl->object()->position(), {5, 0, 5}), .1f);
    // It stays where it was, as the morning must not pull it away from the player.
    EXPECT_LT(distance(friendly->object()->position(), {}), .1f);
}

TEST(PocketMoney, IsToppedUpButNotBeyondItsCap) {
    School it;
    // 49,800 is filled up by 200 to the cap of 50,000, 60,000 is over the cap and not cut down,
    // and 1,000 grows by 5,500.
    struct { int id, before, after; } cases[] = {{7, 49'800, 50'000}, {8, 60'000, 60'000}, {6, 1'000, 6'500}};
    for (auto [id, before, after] : cases) it.pupil(id)->object()->get<CharacterStatus>()->Money = before;
    it.people->MoneyRecovery();
    for (auto [id, before, after] : cases) EXPECT_EQ((*it.place(id))->get<CharacterStatus>()->Money, after) << id;
}

TEST(Phone, AFriendInBedComesAndStaysUp) {
    School it;
    it.ground();
    TownCamera::now().mainCamera = it.add<Camera>("Camera", {0, 1, 0});
    TownPlayer::now().m_Character = makeObject("Player");
    auto who = it.pupil(7);
    // Status and AI have to know each other in both directions, and the status needs its
    // IsRendered, before anybody is phoned.
    who->m_CharacterStatus = who->object()->get<CharacterStatus>();
    who->m_CharacterStatus->m_CharacterAI = who;
    who->m_CharacterStatus->m_IsRendered = who->object()->add<IsRendered>();

    it.see(who->object(), true);
    // In view first: a friend on screen must not vanish from there and turn up elsewhere.
    who->m_CharacterStatus->m_IsRendered->isRendered = true;
    it.people->CallFriend(7);
    EXPECT_LT(distance(who->object()->position(), {}), .1f);           // seen just now: no answer

    it.at(0, 22);
    // In bed means on the list and switched off; the call has to undo both.
    it.people->AddWakeUpObj(who);
    who->object()->setActive(false);
    it.people->CallFriend(7);
    EXPECT_TRUE(who->object()->active());
    // The camera stands at {0, 1, 0} and looks along z, so two steps back is out of its sight.
    EXPECT_LT(distance(who->object()->position(), {0, 1, -2}), .1f);   // behind the camera
    // Still on the list, they would be taken off to their wake-up place in the morning.
    EXPECT_TRUE(it.people->WakeUp.empty());
}

TEST(LoadedCrowd, IsKnownByItsName) {
    School it;
    auto dancer = makeObject("Dancer");
    it.people->AddLoadedMob(dancer);
    it.people->AddLoadedMob(makeObject("Dancer2"));
    // "Dancer2" contains the name "Dancer" and counts as known already, so there is one entry and
    // not two.
    EXPECT_EQ(it.people->LoadedMob.size(), 1);
    EXPECT_TRUE(it.people->CheckLoadedMob("Matsuri/Dancer"));
    dancer->destroyNow();
    // Nothing is removed by hand: a destroyed one has to stop counting by itself.
    EXPECT_FALSE(it.people->CheckLoadedMob("Matsuri/Dancer"));
}

TEST(Crowd, FollowsThePlayerFromAreaToArea) {
    TestWorld town;
    clockOnly(town);
    auto crowd = town.add<MobPeopleManager>("Crowd");
    std::vector<Ref<CharacterAI>> models;
    for (int i = 0; i < 3; i++) {
        auto mind = somebody(-1)->object()->get<CharacterAI>();
        crowd->Mobs.push_back(mind->object());
        auto model = somebody(-1)->object();
        model->setPosition({10.f * static_cast<float>(i), 0, 50});
        models.push_back(model->get<CharacterAI>());
    }
    // One model for each of the crowd, by index. The empty slot leaves the second without a place,
    // and PlacedFor[1] stays None.
    crowd->AI_Mizuumi = {models[0], nullptr, models[2]};
    auto post = somebody(-1)->object();
    post->setPosition({0, 0, 90});
    crowd->AI_MizuumiPolice = {post->get<CharacterAI>()};
    auto officer = town.add<PoliceManager>("Police")->PoliceManLive = somebody(-1)->object();
    town.frames(2);
    // Whoever fights is passed over by Check and stays at z = 0.
    crowd->Mobs[2]->get<CharacterAI>()->isMoveMode = MoveMode::Attack;
    TownPlaces::now().m_CharaPlace = CharaPlace::Mizuumi;
    // The player's area is set before Check, which reads it to choose the models.
    crowd->Check();
    town.run(.5f);
    EXPECT_EQ(crowd->Mobs[0]->position().z, 50);
    EXPECT_EQ(officer->position().z, 90);
    EXPECT_EQ(crowd->PlacedFor[1], CharaPlace::None);
    EXPECT_EQ(crowd->Mobs[2]->position().z, 0);        // busy

    crowd->Mobs[2]->get<CharacterAI>()->isMoveMode = MoveMode::None;
    // The area is still the same, but the third is free now and must catch up on the move it
    // missed.
    crowd->Check();
    town.run(.5f);
    EXPECT_EQ(crowd->Mobs[2]->position(), (Vec3{20, 0, 50}));
}

TEST(SmallChildren, AreInBedByHalfPastEightUnlessSomebodyPlaysThem) {
    Visit      it;
    auto&      player = TownPlayer::now();
    auto       little = player.ChangeCharacter[2];
    const Vec3 far{0, 0.1f, -60};
    // 20.4 is 20:24 and 20.6 is 20:36, six minutes on either side of half past eight.
    it.go(far, 20.4f);
    EXPECT_TRUE(little->active());
    it.go(far, 20.6f);
    EXPECT_FALSE(little->active());
    // Playing him brings him back even at night; as soon as another is chosen, the rule holds for
    // him again.
    player.ChangeSelectCharacter(2, true);
    it.run(2);
    EXPECT_TRUE(little->active()) << "one may still be him";
    player.ChangeSelectCharacter(3, true);
    it.run(2);
    EXPECT_FALSE(little->active()) << "he stays in the street beside her";
    player.ChangeSelectCharacter(1, true);
    it.go(far, 21);
    EXPECT_FALSE(little->active());
    TownHours::now().day++;
    it.go(far, 8);
    EXPECT_TRUE(it.runUntil([&] { return little->active(); }, 40)) << "the town wakes one by one";
}

TEST(SmallChildren, DoNotStandAtTheGateWhenAGameBeginsAtNight) {
    TestWorld town("21:30");
    town.lookWithCameras();
    Scenes::load("Hollowmere");
    town.run(2);
    // The one tagged Player is left out, since a small child may be played at any hour.
    for (auto& body : TownPlayer::now().ChangeCharacter)
        EXPECT_FALSE(body->active() && body->tag() != "Player" && FairPlay::isSmallChild(*body)) << body->name();
}

TEST(Clubs, HaveTheirMembersAlsoWhereAGameBeginsInTheAfternoon) {
    TestWorld town("16:00");
    Scenes::load("Hollowmere");
    town.run(12);                                      // class after class comes
    // Counted because the loop would also pass if not a single rider had come.
    int riders = 0;
    for (auto& who : World::all<CharacterAI>())
        if (who->m_CharacterStatus && who->m_CharacterStatus->JoinedClub == Club::Ride) {
            EXPECT_TRUE(who->AItitle.starts_with("Ride_")) << who->object()->name() << " " << who->AItitle;
            riders++;
        }
    EXPECT_EQ(riders, 3);
}
