#include "events/school_events.hpp"
#include "inventory/item_sub.hpp"
#include "looks/character_base_manager.hpp"
#include "looks/markers.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "tests/people/person.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_player.hpp"

namespace {
/// A pupil on a chair, in a world where things can be made.
struct Classroom {
    TestWorld town;
    Ref<CharacterStatus> pupil;
    Ref<CharacterAI>     mind;
    Ref<SitObject>       seat;

    Classroom() {
        town.add<DeskObjManager>("Catalogue");
        town.ground();
        pupil = town.make<CharacterStatus>("Cast/4");
        mind = pupil->m_CharacterAI;
        town.frames(1);
        mind->m_CharacterStatus = pupil;
        mind->m_RigidbodyCC = pupil->m_Controller;
        mind->m_Sit = pupil->object()->get<Sit>();
        seat = town.add<SitObject>("Seat", {0, 0, 1});
        mind->m_Sit->SetSitObject(seat);
        mind->m_SittingSeat = seat;
    }
};

int holds(const Ref<Object>& hand, DeskObjType kind) {
    int count = 0;
    for (auto& item : hand->allInChildren<ItemSub>()) count += item->objType == kind && !item->object()->dying();
    return count;
}
}

TEST(Actions, PutThingsInHandsAndOnTheDeskAndTakeThemAwayAgain) {
    struct { ActionMode action; const char* upper; std::vector<DeskObjType> right, left, desk; } cases[] = {
        {ActionMode::SitNote, "desk_write", {DeskObjType::Enpitu}, {}, {DeskObjType::Note}},
        {ActionMode::Eat02, "eat02", {DeskObjType::Knife}, {DeskObjType::ForkLeft}, {}},
        {ActionMode::Danberu, "danberu", {DeskObjType::Danberu}, {DeskObjType::Danberu}, {}},
        {ActionMode::Cha_Drink, "sado_otoko", {DeskObjType::Cha_Maze}, {}, {DeskObjType::Cha_Yunomi}},
        {ActionMode::ReadBook, "sado_otoko", {}, {}, {DeskObjType::Book}},                     // whatever came before
    };
    Classroom room;
    for (auto& [action, upper, right, left, desk] : cases) {
        SCOPED_TRACE(enumName(action));
        room.mind->isActionMode = action;
        room.mind->ActionCheck(action, true);
        EXPECT_EQ(room.mind->isActionMode, ActionMode::None);
        EXPECT_EQ(room.pupil->object()->get<GenericAnime>()->GetUpperState(), upper);
        for (auto kind : right) EXPECT_EQ(holds(room.pupil->HandRtrm, kind), 1);
        for (auto kind : left) EXPECT_EQ(holds(room.pupil->HandLtrm, kind), 1);
        for (auto kind : desk) EXPECT_EQ(holds(room.seat->object(), kind), 1);
        room.mind->WillDestroyObjReset();
        room.town.frames(1);
        EXPECT_FALSE(room.pupil->HandRtrm->inChildren<ItemSub>(true));
        EXPECT_FALSE(room.seat->object()->inChildren<ItemSub>(true));
    }
}

TEST(Actions, NobodyEatsTheWrapping) {
    using enum DeskObjType;
    Classroom room;
    int       meals = 0;
    for (int day = 0; day < 12; day++) {
        room.mind->isActionMode = ActionMode::SitEatRandom;
        room.mind->ActionCheck(ActionMode::SitEatRandom, true);
        for (auto& place : {room.pupil->HandRtrm, room.pupil->HandLtrm, Ref<Object>(room.seat->object())})
            for (auto& food : place->allInChildren<ItemSub>()) {
                if (!food->CoverObj || (food->objType != Onigiri && food->objType != Sandwich && food->objType != YakisobaPan && food->objType != Bentou)) continue;
                EXPECT_FALSE(food->CoverObj->activeSelf()) << enumName(food->objType);
                meals++;
            }
        room.mind->WillDestroyObjReset();
        room.town.frames(1);
    }
    EXPECT_GT(meals, 2);
}

TEST(Actions, NobodyTakesTheirPencilToBed) {
    Classroom room;
    auto act = [&](ActionMode action) {
        room.mind->isActionMode = action;
        room.mind->ActionCheck(action, true);
    };
    act(ActionMode::SitNote);
    EXPECT_EQ(holds(room.pupil->HandRtrm, DeskObjType::Enpitu), 1);
    act(ActionMode::SleepDiss);
    EXPECT_FALSE(room.pupil->object()->activeSelf()) << "away until morning";
    room.pupil->object()->setActive(true);
    EXPECT_EQ(holds(room.pupil->HandRtrm, DeskObjType::Enpitu), 0);
}

TEST(Actions, TurnUntilTheHeadingIsExact) {
    for (float from : {0.f, 3.f, 91.7f, 359.9f}) {
        Classroom room;
        room.mind->Agent_Target = makeObject("Target");
        room.mind->Agent_Target->setAngles({0, 90, 0});
        room.pupil->object()->setAngles({0, from, 0});
        room.mind->isActionMode = ActionMode::RotateToTargetRotation;
        int steps = 0;
        while (room.mind->isActionMode != ActionMode::None && steps++ < 80) room.mind->ActionCheck(room.mind->isActionMode, true);
        EXPECT_LT(steps, 74) << from;
        EXPECT_NEAR(room.pupil->object()->angles().y, 90, 0.1f) << from;
    }
}

TEST(Actions, WipeWhatWasWritten) {
    Classroom room;
    auto boards = room.town.add<SchoolItagakiManager>("Boards");
    boards->Itagaki_Eigo = makeObject("English");
    auto holder = makeObject("Writing", boards->Itagaki_Eigo);
    auto line = copy(Resources::object("Chalk/Eigo_1"), holder);
    room.mind->ActionCheck(ActionMode::ItagakiRemoveKokugo, true);
    EXPECT_TRUE(line->active());
    room.mind->ActionCheck(ActionMode::ItagakiRemoveAll, true);
    EXPECT_FALSE(line->active());
    line->setActive(true);                             // the next lesson writes on the same board
    EXPECT_TRUE(line->active());
}

TEST(Actions, NeedNothingThatTheTimetableLeftOut) {
    Classroom room;
    room.mind->AItitle = "Nothing to win";
    room.mind->m_Sit->StartAbility();
    room.town.run(1);
    ASSERT_TRUE(room.mind->m_Sit->IsActive());
    for (auto action : {ActionMode::ObjVisible, ActionMode::CheckTrophy, ActionMode::SetTargetPlayer, ActionMode::LookAtPlayer, ActionMode::RotateToTarget, ActionMode::GetSchool}) {
        room.mind->isActionMode = action;
        room.mind->ActionCheck(action, true);
        EXPECT_EQ(room.mind->isActionMode, ActionMode::None) << enumName(action) << " would never end";
        EXPECT_TRUE(room.mind->m_Sit->IsActive()) << enumName(action);
    }
}

TEST(Meals, FromTheBagUseTheRightHands) {
    struct { DeskObjType food, rightHand; bool left; const char *upper, *arm; } cases[] = {
        {DeskObjType::Onigiri, DeskObjType::Onigiri, false, "", "eat_stand"},
        {DeskObjType::Matsuri_Ringoame, DeskObjType::Matsuri_Ringoame, false, "", "eat stand_Oden"},
        {DeskObjType::Matsuri_Kori_Melon, DeskObjType::Spoon, true, "eat_bento", "eat_bento"},
        {DeskObjType::Bentou, DeskObjType::Hasi, true, "eat_bento", "eat_bento"},
    };
    for (auto& [food, rightHand, left, upper, arm] : cases) {
        SCOPED_TRACE(enumName(food));
        Classroom room;
        auto item = room.town.add<ItemSub>("Food");
        item->objType = food;
        item->value = 30;
        room.pupil->Hungry = 10;
        room.pupil->AddItem(item);
        room.mind->Eat(-1);
        EXPECT_EQ(holds(room.pupil->HandLtrm, food), left);
        EXPECT_EQ(holds(room.pupil->HandRtrm, rightHand), 1);
        auto anime = room.pupil->object()->get<GenericAnime>();
        EXPECT_EQ(anime->GetUpperState(), upper);
        EXPECT_EQ(anime->m_RightArmStateName, arm);
        EXPECT_EQ(room.pupil->Hungry, 9);
        EXPECT_TRUE(room.pupil->items.empty());
        EXPECT_FLOAT_EQ(room.mind->StopTalkWait, 3);
    }
}

TEST(Things, AreWornAndTakenOffByName) {
    Classroom room;
    room.mind->MakeObjHandR("TeaCup");
    room.mind->MakeObjHandR("TeaCup");
    room.mind->MakeObjHandL("TeaCup");
    room.mind->MakeObjHandR("No such thing");
    room.mind->MakeObjChest("Crown1");
    room.pupil->object()->inChildren<ItemEquipChest>()->object()->setParent(room.pupil->object());    // slipped from the chest
    EXPECT_EQ(holds(room.pupil->HandRtrm, DeskObjType::TeaCup), 2);
    room.mind->DestroyObjHandR("TeaCup");
    room.mind->DestroyObjChest("Crown1");
    room.town.frames(1);
    EXPECT_EQ(holds(room.pupil->HandRtrm, DeskObjType::TeaCup), 0);
    EXPECT_EQ(holds(room.pupil->HandLtrm, DeskObjType::TeaCup), 1);
    EXPECT_FALSE(room.pupil->object()->inChildren<ItemEquipChest>(true));
}

TEST(Things, MoveToWhereTheyAreTaken) {
    Classroom room;
    auto tray = makeObject("Tray");
    tray->setPosition({5, 1, 5});
    room.mind->SadouObjMake();
    room.mind->ChangeWillDestroyObjParent("Cha_Yunomi", tray);
    auto bowl = tray->inChildren<ItemSub>();
    ASSERT_TRUE(bowl);
    EXPECT_LT(distance(bowl->object()->position(), tray->position()), 0.001f);
}

TEST(Search, FindsTheFreeSeatNearestToThePlayer) {
    Classroom room;
    clockOnly(room.town);
    TownPlayer::now().m_Character = TownPlayer::now().m_Charactertransform = makeObject("Player");
    TownPlayer::now().m_Character->setPosition({4, 0, 0});
    TownPlayer::now().cPos = {4, 0, 0};
    auto seatAt = [&](const char* name, Vec3 at) {
        auto seat = makeObject(name);
        seat->setPosition(at);
        seat->setLayer("Sit");
        seat->add<BoxCollider>()->setTrigger(true);
        return seat->add<SitObject>();
    };
    auto taken = seatAt("Taken", {3.5f, 0, 0}), near = seatAt("Near", {3, 0, 0});
    seatAt("Far", {1, 0, 0});
    seatAt("Upstairs", {4, 2, 0});
    room.town.frames(1);
    taken->GetSitPosition({}, true, false);
    EXPECT_EQ(room.mind->SitSearchCol({}, 5, "Sit"), near);
}

TEST(Outfits, StayOnWhenTheOwnBodyCannotComeBack) {
    TestWorld town;
    auto who = somebody(8, "In gym clothes"), own = somebody(8, "In uniform");
    auto mind = who->object()->get<CharacterAI>();
    mind->RestoreCloth = own->object();
    mind->isClothChanged = true;
    EXPECT_FALSE(mind->ResetCloth(false, true));       // bodies without a head cannot be changed
    EXPECT_TRUE(who->object()->active());
    EXPECT_TRUE(mind->CanResetCloth());
    EXPECT_TRUE(mind->isClothChanged);
}

TEST(Outfits, LeaveTheSchoolBagBehindUntilTheUniformIsBack) {
    TestWorld town;
    town.add<CharacterBaseManager>("Wardrobe");
    town.ground();
    auto pupil = town.make<CharacterStatus>("Cast/4");
    town.run(0.2f);
    Ref<Object> uniform = pupil->object();
    uniform->setName("Mio");                           // copies of outfits go with them
    Ref<Object> bag = uniform->inChildren<Kaban>()->object();
    pupil->m_CharacterAI->ActionCheck(ActionMode::ChangeGym, true);
    town.run(0.2f);
    EXPECT_FALSE(uniform->active());
    EXPECT_FALSE(bag->active());

    Ref<CharacterAI> inGym;
    for (auto& one : World::all<CharacterAI>())
        if (one->RestoreCloth == uniform) inGym = one;
    ASSERT_TRUE(inGym);
    inGym->ActionCheck(ActionMode::ChangeSchoolWear1, true);
    town.run(0.2f);
    EXPECT_TRUE(uniform->active());
    EXPECT_TRUE(bag->active() && bag->isBelow(uniform.get()));
    EXPECT_TRUE(uniform->get<Animator>()->is("Move.Movement"));
}
