/*
 * Follows what an animator keeps and reports besides the pose: events from clips, states by name,
 * exchanged clips and the numbers that steer a mix. A listening component on the body's object
 * writes down each event as text, so the order, count and arguments can be compared at once. The
 * other tests ask the animator itself for its state, time, numbers and pace.
 */
#include "platform/log.hpp"
#include "tests/platform/animated_body.hpp"

struct EventsHeard : Component {
    std::vector<std::string> all;
    Ref<Animator>            plays;
    void onEatEnd(int n) { all.push_back("EatEnd " + std::to_string(n)); }
    // Can start another state while the animator is still giving out events, which the animator
    // has to withstand.
    void onChat() { all.push_back("Chat"); if (plays) plays->play("Move.Idle"); }
    void onEnd(int n) { all.push_back("End " + std::to_string(n)); }
};
// Clips name their events in text, and these names lead to the methods. OnGenericAnimeEnd is not
// in any clip here; the animator sends it when a state ends.
static const Register<EventsHeard> heard("EventsHeard", [](Fields<EventsHeard>& it) {
    it.handler("OnTestEatEnd", &EventsHeard::onEatEnd);
    it.handler("OnTestChat", &EventsHeard::onChat);
    it.handler("OnGenericAnimeEnd", &EventsHeard::onEnd);
});

// One event lies at the very end of the loop, where it could easily be lost or told twice as the
// clip starts over.
static const char* const meal = "clip \"Meal\" seconds 0.5 loop layers upper\nevent 0.2 OnTestChat\nevent 0.5 OnTestEatEnd 7\nkey 0 Head 1 0 0";

TEST(AnimationEvents, ComeOnceInEachPass) {
    TestWorld town;
    auto body = makeBody(town);
    auto ears = body->object()->add<EventsHeard>();
    ears->setEnabled(false);                               // events reach it all the same
    body->replaceClip("Meal", clipFrom(meal));

    for (int layer : {Animator::Base, Animator::UpperBody}) body->play("Meal", layer);
    // Two passes of .5 s with a little over, so that the mark at 1.0 s is surely passed.
    town.run(1.01f);
    EXPECT_EQ(ears->all, (std::vector<std::string>{"Chat", "EatEnd 7", "Chat", "EatEnd 7"})) << "two layers are one meal";

    ears->all.clear();
    body->play("", Animator::UpperBody);
    // Starts at .25 s, past the mark at .2, and .2 s later is at .45, short of the one at .5. The
    // old pass fading out does cross .2 in that time, but a state being left must stay silent.
    body->play("Meal", Animator::Base, .2f, .5f);
    town.run(.2f);
    EXPECT_TRUE(ears->all.empty()) << "it starts behind the first mark, and what is left says nothing";

    body->play("Meal");
    ears->plays = body;                                    // a handler may play something else
    town.run(2);
    // The first Chat switches to Move.Idle, so Meal never gets to its EatEnd, nor to a second
    // pass.
    EXPECT_EQ(ears->all, std::vector<std::string>{"Chat"});
    EXPECT_TRUE(body->is("Move.Idle"));

    body->play("Meal");
    town.frames(1);
    body->setEnabled(false);
    town.run(1);
    EXPECT_EQ(ears->all.size(), 1u) << "switched off, it stands still";
    body->setEnabled(true);
    town.run(.3f);
    EXPECT_EQ(ears->all.size(), 2u) << "and goes on from there";
}

TEST(AnimationStates, OneThatNobodyHasMadeStillEnds) {
    TestWorld town;
    auto body = makeBody(town);
    auto ears = body->object()->add<EventsHeard>();
    body->play("Move.Walk", Animator::Base, 0);
    body->update(.3f);
    Vec3 hand = body->bone(Bone::RightHand)->position();

    for (int times : {1, 2}) {
        // An unknown name becomes the current state all the same and sends its end within 3 s, so
        // code that waits for the end is not stuck. The pose of the walk stays, and only the first
        // of the two plays is logged.
        body->play("Juggling on a Unicycle");
        town.run(3);
        EXPECT_EQ(ears->all.size(), static_cast<size_t>(times));
        EXPECT_EQ(ears->all.back(), "End 0");
        EXPECT_LT(distance(body->bone(Bone::RightHand)->position(), hand), 1e-4f) << "the pose stays";
        EXPECT_EQ(body->current().name, "Juggling on a Unicycle");
    }
    EXPECT_EQ(timesLogged("Juggling"), 1);
    EXPECT_FALSE(body->hasState("Juggling on a Unicycle"));
}

TEST(AnimationStates, AFirstWordMayNameTheLayer) {
    TestWorld town;
    auto body = makeBody(town);
    for (auto* state : {"OverRide.Smile", "Sit.Movement", "RightArm.mic", "Additive.Idle"}) {
        EXPECT_TRUE(body->hasState(state)) << state;
        // The layer passed is used only if the first word names none: OverRide.Smile goes to
        // OverRide, but Sit is no layer, so Sit.Movement stays on UpperBody.
        body->play(state, Animator::UpperBody, 0);
    }
    EXPECT_TRUE(body->is("OverRide.Smile", Animator::OverRide));
    EXPECT_TRUE(body->is("Sit.Movement", Animator::UpperBody));
    EXPECT_TRUE(body->is("RightArm.mic", Animator::RightArm));
    EXPECT_TRUE(body->is("Additive.Idle", Animator::Additive));
    EXPECT_THROW(body->play("mic", 8), std::out_of_range);
}

TEST(AnimationStates, AClipLoadedLaterTakesOverWithoutAJump) {
    TestWorld town;
    auto body = makeBody(town);
    auto nod = [](const char* degrees) { return clipFrom(std::string("clip \"Nod\" seconds 4 loop layers base\nkey 0 Head ") + degrees + " 0 0"); };
    body->play("Waltz", Animator::Base, 0);
    body->update(1);
    float time = body->current().time;

    // The state is Waltz, but its clip is filed under Waltz Empty, and it is this name that
    // replaceClip takes. The place in the state is kept although the length changes.
    body->replaceClip("Waltz Empty", nod("30"));
    EXPECT_FLOAT_EQ(body->current().time, time);
    // Shows the new clip without letting time pass; its single key gives 30 degrees at any moment.
    body->update(0);
    EXPECT_NEAR(angleBetween(body->bone(Bone::Head)->localRotation(), Quat{}), 30, .1f);
    EXPECT_EQ(body->current().length, 4);

    EXPECT_TRUE(body->clipIn("Waltz Empty"));
    body->replaceClip("Waltz Empty", nullptr);
    EXPECT_FALSE(body->clipIn("Waltz Empty"));
}

TEST(AnimationNumbers, DampedOnesArriveAndReadBack) {
    TestWorld town;
    auto body = makeBody(town);
    body->setFloat("Forward Input", 1, .1f);
    float first = body->getFloat("Forward Input"), last = first;
    EXPECT_TRUE(first == 0 || (first > 0 && first < 1));
    int steps = 0;
    // A damped number moves only when it is set again, so the call is repeated each frame. It must
    // reach exactly 1, not merely come near, or the loop runs to its limit of 100.
    for (; last != 1 && steps < 100; steps++) {
        town.frames(1);
        body->setFloat("Forward Input", 1, .1f);
        EXPECT_GE(body->getFloat("Forward Input"), last);
        last = body->getFloat("Forward Input");
    }
    EXPECT_EQ(last, 1);
    EXPECT_GT(steps, 3);
    // Without a damping time the value is taken at once. A number never set, like State below,
    // reads as 0.
    body->setFloat("Forward Input", .25f);
    EXPECT_EQ(body->getFloat("Forward Input"), .25f);
    EXPECT_EQ(body->getInt("State"), 0);
}

TEST(AnimationNumbers, StandBetweenTheClipsOfAMix) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Move.Movement", Animator::Base, 0);
    struct { float side, ahead; Vec3 pace; } cases[]{
        {0, 0, {0, 0, 0}}, {0, .5f, {0, 0, 1.18f}}, {0, 1, {0, 0, 3.48f}}, {0, -.5f, {0, 0, -.84f}}, {.5f, 0, {.84f, 0, 0}}, {-1, 0, {-.84f, 0, 0}},
    };
    for (auto& [side, ahead, pace] : cases) {
        // Both numbers are set in each row, since they would otherwise carry over from the last
        // one. The pace follows after a frame and is scaled to the body's hips: half ahead gives
        // 1.18 * .7614 / .83, about 1.08 m/s.
        body->setFloat("Horizontal Input", side);
        body->setFloat("Forward Input", ahead);
        town.frames(1);
        EXPECT_LT(distance(body->pace(), pace * (.7614f / .83f)), 1e-3f) << side << " " << ahead << ": " << body->pace().x << " " << body->pace().z;
    }
}
