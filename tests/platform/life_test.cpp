/*
 * Pins down when hooks run, what a reference reads after its object has gone, what a copy takes
 * along and how events, trees and time behave. The test components write lines into the shared
 * story or count their calls; a test changes the town, lets frames pass and compares the exact
 * order. Within a frame, new components start before any steps, and destroy() takes effect at the
 * end, while destroyNow() counts at once. Handlers are called by name, which is why components
 * with handlers are registered first.
 */
#include "platform/events.hpp"
#include "platform/stillness.hpp"
#include "tests/test_world.hpp"

// The rules that everything in the game rests on: life, order and guards of objects and components.

static std::vector<std::string> story;
// Lines are only ever added at the end, so their order is the order of the calls.
static void tell(const std::string& line) { story.push_back(line); }
using Story = std::vector<std::string>;

// Puts each of its hooks into the story under the name of its object, so one list shows how
// several objects take turns.
class Teller : public Component {
public:
    std::string Says;
    void onWake() override { tell(name() + " wakes"); }
    void onEnable() override { tell(name() + " on"); }
    void onStart() override { tell(name() + " starts"); }
    void onStep() override { tell(name() + " steps"); }
    void onDisable() override { tell(name() + " off"); }
    void onDestroy() override { tell(name() + " ends"); }
    void Hear() { tell(name() + " hears"); }
};
// Makes the field and the handler known by name: later, send and listen find Hear through the text
// "Hear".
static const Register<Teller> teller("Teller", [](Fields<Teller>& it) {
    it.field("Says", &Teller::Says);
    it.handler("Hear", &Teller::Hear);
});

class Life : public testing::Test {
protected:
    // The story outlives a single test and has to be emptied; the town is made anew for each one.
    void SetUp() override { story.clear(); }
    TestWorld town;
};

TEST_F(Life, AReferenceReadsAsNoneOnceItsThingIsGone) {
    auto lamp = makeObject("Lamp");
    auto bulb = makeObject("Bulb", lamp);
    auto part = bulb->add<Teller>();
    // A reference to the base type in a container has to go out just like the one to Teller.
    std::vector<Ref<Component>> list{part};
    lamp->destroy();
    EXPECT_TRUE(part);                                   // until the end of the frame all is as it was
    EXPECT_EQ(World::find("Lamp"), lamp);
    town.frames(1);
    EXPECT_FALSE(lamp);
    EXPECT_FALSE(bulb);
    EXPECT_FALSE(list[0]);
    EXPECT_EQ(part, nullptr);
    EXPECT_THROW(part->object(), MissingReference);
    // If the memory is used again, the old reference must not come back to life and point to the
    // new object.
    auto next = makeObject("Next");                      // may live where the lamp did
    EXPECT_FALSE(lamp);
    EXPECT_NE(lamp, next);
}

TEST_F(Life, AllWakeBeforeAnyStartsAndStartComesBeforeTheFirstStep) {
    auto house = makeObject("House");
    // Nothing wakes in an inactive tree, so both components can be added before the first hook
    // runs.
    house->setActive(false);
    house->add<Teller>();
    auto door = makeObject("Door", house);
    door->add<Teller>()->setEnabled(false);
    EXPECT_EQ(story, Story{});
    house->setActive(true);                              // also a switched-off component wakes, but it does not start
    EXPECT_EQ(story, (Story{"House wakes", "Door wakes", "House on"}));
    story.clear();
    town.frames(1);
    EXPECT_EQ(story, (Story{"House starts", "House steps"}));
    story.clear();
    door->get<Teller>()->setEnabled(true);
    town.frames(1);
    // "Door on" comes at once from setEnabled. In the frame the door starts before the house
    // steps, though the house comes first.
    EXPECT_EQ(story, (Story{"Door on", "Door starts", "House steps", "Door steps"}));
}

class Worker : public Component {
public:
    int steps = 0, rounds = 0, heard = 0;
    void onPhysicsStep() override { steps++; }
    void onStep() override { steps++; }
    void onLateStep() override { steps++; }
    void Hear() { heard++; }
    Routine walk() {
        // rounds goes up each time the routine is resumed, so it counts the frames in which it
        // went on.
        for (;; rounds++) co_await nextFrame();
    }
};
static const Register<Worker> worker("Worker", [](Fields<Worker>& it) { it.handler("Hear", &Worker::Hear); });

TEST_F(Life, SwitchedOffItTakesNoStepsAndMissesNothingElse) {
    auto one = town.add<Worker>("Bell");
    one->object()->events().listen("Rung", one, "Hear");
    one->start(one->walk());
    town.frames(1);
    one->setEnabled(false);
    // The counters begin anew once it is off, so what they show later happened in that state.
    one->steps = one->rounds = 0;
    one->later("Hear", 0);
    one->object()->send("Hear");
    one->object()->events().raise("Rung");
    town.frames(4);
    EXPECT_EQ(one->steps, 0);
    // One call each from later, send and the event.
    EXPECT_EQ(one->heard, 3);
    // The routine went on in each of the four frames.
    EXPECT_EQ(one->rounds, 4);
}

TEST_F(Life, HooksOfDestructionSeeTheWholeTree) {
    struct Saver : Component {
        void onDestroy() override {
            tell(name() + " has " + std::to_string(object()->childCount()));
            // Takes the cat, and its tail with it, out of the tree that is being destroyed.
            if (auto child = object()->find("Cat")) child->setParent({});
            // Added in the middle of the destruction, Dust has to end together with the house and
            // not stay behind.
            makeObject("Dust", object())->add<Teller>();
        }
    };
    auto house = makeObject("House");
    house->add<Saver>();
    auto cat = makeObject("Cat", house);
    cat->add<Teller>();
    makeObject("Tail", cat)->add<Teller>();
    town.frames(1);
    size_t before = World::objectCount();
    story.clear();
    house->destroy();
    // Asking twice must not end anything twice.
    house->destroy();
    town.frames(1);
    EXPECT_EQ(story.at(2), "Cat off");
    EXPECT_TRUE(cat);                                    // moved out in a hook: it survives and goes on
    EXPECT_EQ(std::count(story.begin(), story.end(), "Dust ends"), 1);
    // House is gone, Cat and Tail live on, and Dust came and went: one object less than before.
    EXPECT_EQ(World::objectCount(), before - 1);
    story.clear();
    town.frames(1);
    // They just go on stepping; neither wakes nor starts a second time.
    EXPECT_EQ(story, (Story{"Cat steps", "Tail steps"}));
}

TEST_F(Life, AMethodMayDestroyItsOwnObjectAtOnce) {
    struct Bubble : Component {
        int popped = 0;
        void onStep() override {
            // The reference has to read as none right after destroyNow, while the member below can
            // still be written.
            Ref<Component> self = this;
            object()->destroyNow();
            popped++;                                    // the memory stays until the end of the frame
            tell(self ? "alive" : "gone");
        }
    };
    town.add<Bubble>();
    town.frames(1);
    EXPECT_EQ(story, Story{"gone"});
}

TEST_F(Life, WhatIsMadeDuringAWalkStepsInTheNextOne) {
    struct Maker : Component {
        Ref<Object> victim;
        void onStep() override {
            if (!victim) return;
            makeObject("Made")->add<Teller>();
            // The maker stands before the victim in the walk, so the victim goes before its turn
            // and never steps in this frame.
            victim->destroyNow();
        }
    };
    auto maker = town.add<Maker>();
    auto victim = town.add<Teller>("Victim");
    // Lets both start first; with no victim set, the maker does nothing yet.
    town.frames(1);
    story.clear();
    maker->victim = victim->object();
    town.frames(1);
    // Made wakes at once and starts in the same frame, but its first step comes in the next one.
    EXPECT_EQ(story, (Story{"Made wakes", "Made on", "Victim off", "Victim ends", "Made starts"}));
    town.frames(1);
    EXPECT_EQ(story.back(), "Made steps");
}

TEST_F(Life, AFailureEndsOnlyItsOwnCall) {
    struct Clumsy : Component {
        Ref<Object> Missing;
        // Missing is empty, so each step throws. The exception ends this call alone: Calm steps in
        // both frames, and the log names the object at fault.
        void onStep() override { Missing->setActive(true); }
    };
    town.add<Clumsy>("Clumsy");
    town.add<Teller>("Calm");
    town.frames(2);
    EXPECT_EQ(std::count(story.begin(), story.end(), "Calm steps"), 2);
    EXPECT_NE(town.logged().find("Clumsy"), std::string::npos);
    EXPECT_NE(town.logged().find("a reference to a Object is missing"), std::string::npos);
}

TEST_F(Life, AnInactiveTreeRestsButItsDelayedCallsGoOn) {
    auto house = makeObject("House");
    auto bell = makeObject("Bell", house);
    auto part = bell->add<Teller>();
    town.frames(1);
    part->later("Hear", .1f);
    house->setActive(false);
    EXPECT_FALSE(bell->active());
    // activeSelf is the object's own switch, active also counts those above it, and here only the
    // house is off.
    EXPECT_TRUE(bell->activeSelf());
    story.clear();
    town.run(.2f);
    EXPECT_EQ(story, Story{"Bell hears"});
    house->setActive(true);
    town.frames(1);
    // Coming back it is switched on and steps, but does not wake or start again.
    EXPECT_EQ(story, (Story{"Bell hears", "Bell on", "Bell steps"}));
}

// ---- Copies ----

class Door : public Component {
public:
    // Handle and Bell will point into the copied tree and Street out of it, so a copy has to
    // redirect the first two and keep the third.
    Ref<Object>         Handle;
    Ref<Teller>         Bell;
    Ref<Object>         Street;
    std::vector<int>    Visits;
    List<int>           Shared{1, 2};
    int                 opened = 0;                      // not registered: a copy starts anew
    Ref<Object>         WokenNear;
    // Remembers what Handle was at that moment, to show whether the fields are filled before a
    // copy wakes.
    void onWake() override { WokenNear = Handle; }
    void Knock() { opened++; }
};
// What is listed here goes into a copy; opened and WokenNear are left out.
static const Register<Door> door("Door", [](Fields<Door>& it) {
    it.field("Handle", &Door::Handle);
    it.field("Bell", &Door::Bell);
    it.field("Street", &Door::Street);
    it.field("Visits", &Door::Visits);
    it.field("Shared", &Door::Shared);
    it.handler("Knock", &Door::Knock);
});

TEST_F(Life, ACopyPointsIntoItselfAndStartsAnew) {
    auto street = makeObject("Street");
    auto first = town.add<Door>("Door", {1, 2, 3});
    auto handle = makeObject("Handle", first->object());
    handle->setActive(false);
    first->Handle = handle;
    first->Bell = handle->add<Teller>();
    first->Street = street;
    first->Visits = {4, 5};
    first->opened = 3;
    // Still pending when the copy is made, so it would show if calls were copied too.
    first->later("Knock", 0);

    auto second = copy(Ref<Object>(first->object()))->get<Door>();
    EXPECT_EQ(second->name(), "Door(Clone)");
    EXPECT_EQ(second->object()->position(), (Vec3{1, 2, 3}));
    EXPECT_EQ(second->Handle, second->object()->find("Handle"));
    EXPECT_FALSE(second->Handle->activeSelf());
    EXPECT_EQ(second->Bell, second->Handle->get<Teller>());
    EXPECT_EQ(second->WokenNear, second->Handle);        // fields are there when it wakes
    EXPECT_EQ(second->Street, street);
    EXPECT_EQ(second->Visits, first->Visits);
    // A List shares its elements when it is assigned; a copied component gets a list of its own
    // with the same values.
    EXPECT_FALSE(second->Shared.sharesWith(first->Shared));
    EXPECT_EQ(second->Shared[1], 2);
    EXPECT_EQ(second->opened, 0);
    town.frames(2);
    EXPECT_EQ(second->opened, 0);                        // no call runs on in the copy
    // The 3 set above and the one delayed knock.
    EXPECT_EQ(first->opened, 4);
}

TEST_F(Life, ArraysSayWhatIsOutside) {
    // Assigning a List gives a second handle on the same elements, so the 7 written through one is
    // read through the other.
    List<int> three{1, 2, 3}, same = three;
    same[0] = 7;
    EXPECT_EQ(three[0], 7);
    EXPECT_THROW(three[3], std::out_of_range);
    EXPECT_THROW(three[-1], std::out_of_range);
    // The whole text has to be a number; digits at the beginning are not enough.
    EXPECT_THROW(toInt("12x"), std::invalid_argument);
    EXPECT_EQ(toFloat("+1.5"), 1.5f);
}

// ---- The tree ----

TEST_F(Life, ANewParentKeepsTheWorldPoseUnlessToldOtherwise) {
    auto cart = makeObject("Cart");
    cart->setPosition({10, 0, 0});
    cart->setAngles({0, 90, 0});
    cart->setLocalScale({2, 2, 2});
    auto box = makeObject("Box");
    box->setPosition({10, 0, 4});
    box->setParent(cart);
    EXPECT_LT(distance(box->position(), {10, 0, 4}), 1e-4f);
    // Turned by 90 degrees, the cart has its -x along the world's +z. The distance of 4 is halved
    // by its scale of 2, which gives -2.
    EXPECT_LT(distance(box->localPosition(), {-2, 0, 0}), 1e-4f);
    EXPECT_LT(distance(box->scale(), Ones), 1e-4f);
    cart->move({0, 1, 0});
    EXPECT_LT(distance(box->position(), {10, 1, 4}), 1e-4f);
    // Keep::Local holds on to the numbers and not the place: the local -2 now counts from the
    // world's origin.
    box->setParent({}, Object::Keep::Local);
    EXPECT_LT(distance(box->position(), {-2, 0, 0}), 1e-4f);
    EXPECT_THROW(cart->setParent(cart), std::invalid_argument);
}

TEST_F(Life, ComponentsAreFoundNearestFirstAndByTheirBase) {
    // Never registered and known only by its own type, yet a search for Teller has to find it.
    struct LoudTeller : Teller {};
    auto top = makeObject("Top");
    auto middle = makeObject("Middle", top);
    auto low = makeObject("Low", middle);
    auto far = top->add<Teller>();
    auto near = low->add<LoudTeller>();
    EXPECT_EQ(low->inParents<Teller>(), near);
    EXPECT_EQ(middle->inParents<Teller>(), far);
    EXPECT_EQ(top->allInChildren<Teller>().size(), 2u);
    EXPECT_FALSE(top->inChildren<Door>());
    low->setActive(false);
    EXPECT_FALSE(middle->inChildren<Teller>());
    EXPECT_EQ(middle->inChildren<Teller>(true), near);
    // find follows a path of names step by step and looks only at direct children, so "Low" alone
    // is not found from the top.
    EXPECT_EQ(top->find("Middle/Low"), low);
    EXPECT_FALSE(top->find("Low"));
}

TEST_F(Life, AnEventCountsAListenerOnceAndEndsWithIt) {
    struct Ear : Component {
        int heard = 0;
        std::string word;
        void Hear(int times, std::string what) { heard += times; word = what; }
    };
    static const Register<Ear> ear("Ear", [](Fields<Ear>& it) { it.handler("Hear", &Ear::Hear); });
    auto gate = makeObject("Gate");
    auto one = town.add<Ear>("One"), two = town.add<Ear>("Two");
    // The same listener twice counts once, or the 2 below would be a 4.
    for (int twice = 0; twice < 2; twice++) gate->events().listen("Opened", one, "Hear");
    gate->events().listen("Opened", two, "Hear");
    // Hear takes two values and three are sent: the one too many is dropped.
    gate->events().raise("Opened", {2, std::string("wide"), true});
    EXPECT_EQ(one->heard, 2);
    EXPECT_EQ(one->word, "wide");
    two->object()->destroyNow();
    gate->events().ignore("Opened", one, "Hear");
    // One listener is gone and the other has been taken off, so nobody hears this and the count
    // stays at 2.
    gate->events().raise("Opened", {2, std::string("wide")});
    EXPECT_EQ(one->heard, 2);
    // An unknown handler is refused when listening, not only when the event is raised.
    EXPECT_THROW(gate->events().listen("Opened", one, "Listen"), std::invalid_argument);
}

TEST_F(Life, ListenersComeAndGoWhileAnEventRuns) {
    struct Guest : Component {
        std::function<void()> then;
        void Hear() {
            tell(name());
            if (then) then();
        }
    };
    static const Register<Guest> guest("Guest", [](Fields<Guest>& it) { it.handler("Hear", &Guest::Hear); });
    auto gate = makeObject("Gate");
    auto first = town.add<Guest>("First"), second = town.add<Guest>("Second"), third = town.add<Guest>("Third"), late = town.add<Guest>("Late");
    for (auto& one : {first, second, third}) gate->events().listen("Opened", one, "Hear");
    // Runs in the middle of the event: takes off a listener still to come, adds a new one and then
    // throws.
    first->then = [&] {
        gate->events().ignore("Opened", second, "Hear");
        gate->events().listen("Opened", late, "Hear");
        throw std::runtime_error("and falls over");      // which is nobody else's fault
    };
    gate->events().raise("Opened");
    // Second is left out at once, Late has to wait for the next event, and Third is reached in
    // spite of the exception.
    EXPECT_EQ(story, (Story{"First", "Third"}));
    first->then = nullptr;
    gate->events().raise("Opened");
    EXPECT_EQ(story.back(), "Late");
}

// ---- Memory ----

TEST_F(Life, MemoryStandsStillHoweverMuchComesAndGoes) {
    auto person = makeObject("Person");
    for (int i = 0; i < 10; i++) makeObject("Bone", person)->add<Door>();
    auto round = [&](int copies, int scenes) {
        for (int i = 0; i < copies; i++) {
            copy(person)->destroy();
            // Destroyed copies are freed at the end of a frame, so at most about a hundred are
            // waiting at a time.
            if (i % 100 == 0) town.frames(1);
        }
        for (int i = 0; i < scenes; i++) {
            Scenes::load("Empty");
            town.frames(1);
        }
    };
    // Without this, the first scene to load would take the person away, and there would be nothing
    // left to copy.
    Scenes::keep(person);
    // A first round lets caches and pools grow to their usual size before anything is measured.
    round(2000, 100);
    size_t objects = World::objectCount();
    size_t bytes = bytesInUse();
    round(10'000, 300);
    EXPECT_EQ(World::objectCount(), objects);
    // 10,000 copies may leave 100,000 bytes, ten for each; a leak of one object per copy would go
    // far beyond that.
    EXPECT_LT(bytesInUse(), bytes + 100'000);
}

TEST_F(Life, TimeCanStandStillForOneAndGoOnForTheOthers) {
    auto house = makeObject("House"), guest = makeObject("Guest", house), passer = makeObject("Passer");
    auto inside = guest->add<Teller>();
    passer->add<Teller>();
    town.frames(2);
    inside->later("Hear", 0);
    // Set on the house, it has to hold for the guest inside as well, while the passer goes on.
    setStill(*house, true);
    story.clear();
    town.frames(2);
    EXPECT_EQ(story, (Story{"Passer steps", "Passer steps"}));
    setStill(*house, false);
    story.clear();
    town.frames(1);
    // The call was due at once but waited with its object; it comes now, after the steps.
    EXPECT_EQ(story, (Story{"Guest steps", "Passer steps", "Guest hears"}));       // nothing was forgotten
}
