// One press does what its words say, and only that, where the real town offers several things at once.
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/ui/images.hpp"
#include "talk/chat_hp_ui.hpp"
#include "talk/shopping_trigger.hpp"
#include "tests/answer.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_prompts.hpp"
#include "town/town_talk.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/household.hpp"
#include "zones/item_obj_make_trigger.hpp"
#include "zones/rides.hpp"
#include "zones/switch_select_trigger.hpp"

namespace {
// A Driver with the moves these tests repeat. The tests ask reads() before act(), because the
// press itself can change what is offered.
struct Hand : Driver {
    /// From that place, with that thing straight ahead.
    void face(const Object& thing, Vec3 from) {
        // The angle is 0 along z and 90 along x, in degrees: a thing one metre off in x gives
        // atan2(1, 0) = 1.5708, times 57.29578 = 90. Height is taken out first, so a thing on a
        // shelf does not matter.
        Vec3 way = flat(thing.position() - from);
        stand(from, std::atan2(way.x, way.z) * 57.29578f);
    }
    // The time after the press lets what it began take hold before the test looks.
    void act() {
        press("E", .1f);
        run(.4f);
    }
    // Counts sphere colliders whose name begins with "Ball". Things in town may bear such a name
    // too, so the tests compare with an earlier count and not with a fixed number.
    int balls() {
        int all = 0;
        for (auto& one : World::all<SphereCollider>()) all += one->name().find("Ball") == 0;
        return all;
    }
};
}

// Each vehicle is set right before the cannon, so the same key could both get off and fire. While
// one rides, getting off must win.
TEST(ActionButton, WhoRidesGetsOffBesideASwitch) {
    Hand  it;
    auto& cannon = *World::find("Ball cannon");
    for (auto& one : World::all<VehicleBaseController>(true)) {
        if (one->name() != "Segway" && one->name() != "BabyCar" && one->name() != "Jitensya") continue;
        std::string name = one->name();
        one->object()->setPose(cannon.position() + Vec3{0, 0, -.6f}, {});
        it.stand(one->object()->toWorld({-.8f, 0, -.6f}), 90);
        // Up to three tries, each .3 metres farther back, at z -.5, -.8 and -1.1 of the vehicle.
        // The loop ends as soon as one rides, as another press would get off again.
        for (int i = 0; i < 3 && !TownVehicles::now().m_VehicleBase; i++) it.stand(one->object()->toWorld({-.5f, 0, -.5f - .3f * static_cast<float>(i)}), 60), it.act();
        ASSERT_EQ(TownVehicles::now().m_VehicleBase, one) << name;
        it.run(.3f);
        // Counted only now, since a press meant for getting on may have fired the cannon.
        int before = it.balls();
        EXPECT_EQ(it.reads(), name == "BabyCar" ? "Action:Let go" : "Action:Get off") << name;
        it.act();
        EXPECT_FALSE(TownVehicles::now().m_VehicleBase) << name;
        EXPECT_EQ(it.balls(), before) << name << ": the cannon has fired";
        // Taken away at once, so that it is not in the way when the next one is put in the same
        // place.
        one->object()->destroyNow();
        if (name == "Jitensya") break;
    }
}

// The copy stands 3.6 metres to the side. One goes from the first car nearly to the middle, at
// 1.75, and back; the offer to get in must outlast leaving the neighbour.
TEST(ActionButton, BetweenTwoCarsOneGetsIntoTheOtherAfterOneIsLeft) {
    Hand  it;
    auto  beside = World::find("CompactCar (White")->get<VehicleController>()->object();
    auto  other = copy(beside, beside->parent());
    other->setPose(beside->toWorld({3.6f, 0, 0}), beside->rotation());
    it.run(1);
    for (float to : {1.1f, 1.75f, 1.1f}) it.stand(beside->toWorld({to, .02f, .3f}), 0);
    EXPECT_EQ(it.reads(), "Action:Get in");
    it.act();
    EXPECT_TRUE(it.drives());
}

TEST(ActionButton, ARoomWithBookAndCurtainGivesWhatOneFaces) {
    Hand  it;
    auto& books = *World::find("Books at home");
    auto  curtains = World::all<CurtainOpen>(true);
    // The curtain nearest to the books. The list is kept in a variable because min_element gives
    // no usable iterator into a temporary one, and it must not be empty, as the result is
    // dereferenced at once.
    auto  curtain = *std::ranges::min_element(curtains, {}, [&](auto& one) { return distance(one->object()->position(), books.position()); });
    auto  action = it.body().get<GenericAction>();
    // Halfway between the two and level with the books, so that neither is nearer and only the
    // direction one faces can decide.
    Vec3  between = (books.position() + curtain->object()->position()) * .5f;
    between.y = books.position().y;

    it.face(books, between);
    EXPECT_EQ(it.reads(), "Action:Read a book");
    // Remembered instead of assumed, as the curtain may be open or shut at the start.
    bool open = curtain->Open;
    it.act();
    EXPECT_TRUE(action->IsActive());
    EXPECT_EQ(curtain->Open, open) << "nobody has touched it";
    EXPECT_EQ(it.reads(), "Action:Stop");
    it.act();
    EXPECT_FALSE(action->IsActive());

    // The same spot as before, only turned round. Reading was ended first, for while it lasts the
    // key means "Stop".
    it.face(*curtain->object(), between);
    EXPECT_EQ(it.reads(), "Action:Curtain");
    it.act();
    EXPECT_NE(curtain->Open, open);
    EXPECT_FALSE(action->IsActive()) << "nobody reads";

    it.face(books, between);
    EXPECT_EQ(it.reads(), "Action:Read a book") << "as often as one likes";

    // Bed and curtain both lie in reach here, and the bed must win.
    it.stand({21.2f, .1f, -105}, 180);
    EXPECT_EQ(it.reads(), "Action:Sleep") << "at the foot of the bed, with a curtain beside one";
}

// At each place exactly one of three abilities may grow. One that fell would pass as not grown.
TEST(ActionButton, WhatOnePractisesIsWhatGrows) {
    Hand  it;
    auto& me = *it.body().get<CharacterStatus>();
    // The last column points to a member, so one loop can check whichever ability belongs to the
    // place.
    struct { const char *place, *words; float CharacterStatus::*grows; } const places[] = {
        {"Dumbbells at home", "Action:Dumbbell", &CharacterStatus::ArmStrength}, {"Books at home", "Action:Read a book", &CharacterStatus::Intelligence},
        {"Squats beside the track", "Action: Squat", &CharacterStatus::LegStrength}};
    for (auto& [place, words, grows] : places) {
        // The first array keeps copies, the second points at the living values, in the same order.
        // At the books, index 1 must have risen while 0 and 2 must not.
        float before[] = {me.ArmStrength, me.Intelligence, me.LegStrength}, *now[] = {&me.ArmStrength, &me.Intelligence, &me.LegStrength};
        it.stand(World::find(place)->position(), 0);
        EXPECT_EQ(it.reads(), words);
        it.act();
        for (int i = 0; i < 3; i++) EXPECT_EQ(*now[i] > before[i], now[i] == &(me.*grows)) << place << " " << i;
        // Ends the exercise, so that the next place begins with free hands.
        it.act();
    }
}

TEST(ActionButton, WhomOneCarriesIsPutDownWhereNothingElseIsOffered) {
    Hand  it;
    auto& cannon = *World::find("Ball cannon");
    // A spot where nothing offers itself, which leaves setting down as the one thing the button
    // can mean.
    Vec3  free = World::find("Warp_School")->position();
    it.stand(free, 0);
    auto& mate = it.takeFriend(free + Forward);
    auto  arms = it.body().get<Carry>();
    // StartAbility is not told whom to carry, so that has to be set before.
    arms->m_CarryObject = &mate;
    arms->StartAbility();
    // What a place offers goes before setting down: the cannon gets the press and the friend stays
    // in the arms.
    it.stand(cannon.position() + Vec3{0, 0, -.8f}, 0);
    EXPECT_EQ(it.reads(), "Action:Bound ball");
    it.act();
    EXPECT_TRUE(mate.isBelow(&it.body()));

    it.stand(free, 0);
    EXPECT_EQ(it.reads(), "Action:Set down");
    it.act();
    EXPECT_FALSE(arms->IsActive());
    EXPECT_FALSE(mate.isBelow(&it.body()));
    // Set down on the same floor, within 20 centimetres, and not left hanging at the height of the
    // arms.
    EXPECT_LT(std::abs(mate.position().y - it.body().position().y), .2f);
    it.expectFree("after that");
}

TEST(ActionButton, OfTwoZonesTheOtherStaysWhenOneIsLeft) {
    Hand  it;
    auto& cannon = *World::find("Ball cannon");
    auto& balls = *World::find("Big balls");
    // The two zones now lie 1.4 metres apart. The spot at .7 is midway, half a metre before both,
    // so again only facing decides.
    balls.setPosition(cannon.position() + Vec3{1.4f, 0, 0});
    auto lies = balls.find("Balls");
    Vec3 between = cannon.position() + Vec3{.7f, 0, -.5f};
    it.face(balls, between);
    EXPECT_EQ(it.reads(), "Action:Bound ball ON,OFF");
    int before = it.balls();
    // The first press brings the balls out and the second puts them away. Neither may reach the
    // cannon, which the count shows.
    it.act();
    EXPECT_TRUE(lies->active());
    it.act();
    EXPECT_FALSE(lies->active());
    EXPECT_EQ(it.balls(), before) << "the cannon has fired";
    it.face(cannon, between);
    EXPECT_EQ(it.reads(), "Action:Bound ball");
    // The other zone is pulled away while one stands still. Its going must not take the cannon's
    // offer along, so the next press fires, which makes three balls.
    balls.setPosition({0, 0, 0});
    it.run(.3f);
    it.act();
    EXPECT_EQ(it.balls(), before + 3);
    EXPECT_FALSE(lies->active());
    // Six metres off nothing is in reach, and the words must be gone too.
    it.stand(cannon.position() + Vec3{0, 0, -6}, 0);
    EXPECT_EQ(it.reads(), "");
}

// The same answer lays seven things out, clears them and lays them out again. The 0 in the middle
// shows that the lever also empties its list, so that the third round ends at 7 and not at 14.
TEST(ActionButton, ALeverInTheParkLaysOutAPicnicAndClearsItAway) {
    Hand it;
    auto lever = World::first<ItemObjMakeTrigger>();
    it.face(*lever->object(), lever->object()->toWorld({0, .1f, -.8f}));
    for (int things : {7, 0, 7}) {
        TouchControls::keyDown("E");
        it.frames(2);                                  // the clock stands still until one has chosen
        TouchControls::keyUp("E");
        ASSERT_TRUE(TownTalk::now().isWaitingSentaku) << it.reads();
        tapAnswer(1);
        it.frames(10);
        it.run(1);
        EXPECT_EQ(lever->makedObjs.size(), things);
    }
}

TEST(ActionButton, CarriesWhoeverGaveUpAndSetsAnybodyDown) {
    Hand  it;
    it.stand({81, .1f, 0}, 0);
    auto& mate = it.takeFriend({81, .1f, 1});
    auto& arms = *it.body().get<Carry>();
    // Counts the buttons for changing the way of carrying that are showing: one while somebody is
    // carried, otherwise none.
    auto  waysToCarry = [] { return std::ranges::count_if(TownButtons::now().TouchRig_CarryChanges, [](auto& one) { return one->activeSelf(); }); };
    mate.get<CharacterStatus>()->Likability[8] = 60;
    // ShowTalk is not told with whom, so the partner is set first.
    TownPlayer::now().m_CharacterStatus->GiveChara = &mate;
    TownTalk::now().ShowTalk();
    it.frames(2);
    // Above .9 means that she looks at the player to within about 26 degrees.
    EXPECT_GT(dot(mate.forward(), normalised(flat(it.body().position() - mate.position()))), .9f) << "she talks to somebody else";
    tapInTalk("Carry");
    it.run(1);
    ASSERT_TRUE(mate.isBelow(&it.body()));
    for (int way : {0, 1}) {                           // the same key: in the arms, and on the back again
        it.press("Y", .1f);
        EXPECT_EQ(arms.AnimeNum, way);
        it.run(.5f);
        EXPECT_EQ(waysToCarry(), 1);
        EXPECT_EQ(mate.get<Animator>()->current(Animator::Base).name, way ? "Move.CarriedOnShoulder" : "Move.CarriedOnArms");
        // Another motion is forced on her while she is carried. Half a second later the carried
        // one must be back, or she would stand upright in the middle of her carrier.
        mate.get<RigidbodyCharacterController>()->play(Motion::whole("banzai"));
        it.run(.5f);
        EXPECT_EQ(mate.get<Animator>()->current(Animator::Base).name, way ? "Move.CarriedOnShoulder" : "Move.CarriedOnArms") << "she stands inside her carrier";
    }
    EXPECT_EQ(it.reads(), "Action:Set down");
    it.act();
    EXPECT_FALSE(mate.isBelow(&it.body()));
    // Measured in the carrier's own space, where a positive z lies before the chest.
    EXPECT_GT(it.body().toLocal(mate.position()).z, .3f) << "she is set down behind a back";
    EXPECT_EQ(waysToCarry(), 0) << "nobody is carried";

    // Far more harm than she can bear, then four seconds to fall. From there the button alone
    // picks her up, without the talk that was needed before.
    mate.get<Health>()->Damage(1e5f, {}, {});
    it.run(4);
    it.face(mate, mate.position() - Forward);
    it.press("W", .05f);                               // whoever stops looks at what lies there
    it.run(.3f);
    EXPECT_EQ(it.reads(), "Action:Carry");
    it.act();
    EXPECT_TRUE(mate.isBelow(&it.body()));
    // The expected words go through Localize as well, so the check compares with the text as it is
    // shown and not with the English key.
    EXPECT_TRUE(std::ranges::any_of(TownTalk::now().ChatBubbles, [&](auto& bubble) { return bubble->m_Character == &mate && bubble->ChatText->text == Localize::FindChat("Yes, carry me!"); })) << "says something else";
    it.act();
    EXPECT_FALSE(mate.isBelow(&it.body()));
}

// Walks past a thing again and again, each time four frames farther, and presses wherever words
// show. Whatever is read must then happen, at full and at half pace.
TEST(ActionButton, WhatOneReadsIsDoneHoweverFastOneGoesBy) {
    Hand  it;
    auto& car = *it.car->object();
    auto  wheel = World::find("Yuenchi_WheelDoor")->position();
    auto& sit = *it.body().get<Sit>();
    // The lowest gondola is the one that can be boarded from the ground.
    Ref<Object> gondola;
    for (auto& one : World::all<KanranSyaGondoraRigidPivot>())
        if (!gondola || one->object()->position().y < gondola->position().y) gondola = one->object();
    auto  bench = copy(Resources::object("School/Bench"), World::find("Warp_School")->position(), Quat{});
    struct { const char* what; Vec3 from, to; int until; } ways[] = {
        {"a car", car.toWorld({1.4f, 0, -4}), car.toWorld({1.4f, 0, 4}), 110},
        {"the big wheel", wheel + normalised(flat(wheel - gondola->position())), gondola->position(), 100},
        {"a bench", bench->toWorld({2.5f, .1f, .7f}), bench->toWorld({-2.5f, .1f, .7f}), 90},
    };
    constexpr int thumb = 12;                          // frames from reading to pressing: 0.4 seconds
    for (auto& way : ways)
        for (float pace : {1.f, .5f}) {
            TouchControls::setScale("Vertical", pace);
            int read = 0;
            // Each round starts anew at from, so the car with its 110 is tried after 4, 8 and so
            // on up to 108 frames.
            for (int frame = 4; frame < way.until; frame += 4) {
                Vec3 ahead = flat(way.to - way.from);
                it.stand(way.from, std::atan2(ahead.x, ahead.z) * 57.29578f);
                TouchControls::keyDown("W");
                it.frames(frame);
                if (!it.reads().empty()) {
                    read++;
                    // Frames that divide by 8 press as late as a thumb would, the others at once:
                    // words read in frame 8 are answered in frame 20, those of frame 12 in frame
                    // 12. W stays down meanwhile, so one walks on while deciding.
                    it.frames(frame % 8 ? 0 : thumb);
                    TouchControls::keyDown("E");
                    it.frames(2);
                    TouchControls::keyUp("E");
                    EXPECT_TRUE(it.drives() || sit.IsActive()) << way.what << " at pace " << pace << " in frame " << frame;
                }
                TouchControls::keyUp("W");
                // Gets the player off whatever was entered, so that the next round begins on foot.
                sit.m_Controller->TryStopAllAbilities(true);
                it.run(.2f);
            }
            // Without this the test would pass if no words ever showed, since nothing would be
            // pressed.
            EXPECT_GT(read, 4) << way.what;
        }
    // The scale is set for all of TouchControls and not for this world, so it has to be put back.
    // No ASSERT stands in the loops, so a failed check does not skip this line.
    TouchControls::setScale("Vertical", 1);
}

TEST(ActionButton, OpensTheShopThatLiesInReach) {
    Hand it;
    it.stand({75.5f, .1f, 101}, 0);
    // Stops here if the place no longer lies at a machine, so that a moved machine is not taken
    // for a dead button.
    ASSERT_TRUE(TownTalk::now().m_ShoppingTrigger) << "a vending machine in the school's hall";
    TouchControls::keyDown("E");
    it.frames(2);
    TouchControls::keyUp("E");
    EXPECT_TRUE(ShoppingSentakuManager::Instance->object()->active());
}
