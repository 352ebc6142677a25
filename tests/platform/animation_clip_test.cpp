/*
 * Checks the curve between keys against values worked out by hand, then the complaints of the
 * motion reader. The curve tests build a Track directly and ask it for values at given times. The
 * reader test sends faulty texts through clipFrom and looks for a piece of the message in the
 * error thrown.
 */
#include "tests/platform/animated_body.hpp"

#include <fstream>

// The curve as content/motions/README.md gives it, worked out by hand.
TEST(AnimationCurve, RestsAtTurningPointsAndFlowsThroughTheOthers) {
    // The flag on the key at 4 s makes the stretch after it straight: a quarter of the way from 60
    // to 70 is 62.5, where a smooth curve would differ.
    Track once({{0, {0, 0, 0}}, {1, {10, 10, 0}}, {3, {50, 0, 0}}, {4, {60, 5, 0}, true}, {5, {70, 0, 0}}});
    struct { float at; Vec3 value; const char* why; } cases[]{
        {-1, {0, 0, 0}, "as in the first key before it"},
        {9, {70, 0, 0}, "as in the last key after it"},
        // Slope at 1 s: straight ones 10 and 20 over 1 and 2 s make (2 * 10 + 1 * 20) / 3 = 13.333; y turns there: 0.
        {.5f, {5 - 13.3333f / 8, 5, 0}, "ends are level"},
        // At 3 s: 20 and 10 over 2 and 1 s make (1 * 20 + 2 * 10) / 3 = 13.333 again.
        {2, {30, 5, 0}, "even in the middle"},
        {4.5f, {65, 2.5f, 0}, "a straight line"},
        {4.25f, {62.5f, 3.75f, 0}, "a straight line"},
    };
    for (auto& [at, value, why] : cases) EXPECT_LT(distance(once.at(at), value), 1e-3f) << why << " at " << at << ": " << once.at(at).x << " " << once.at(at).y;

    // The straight slopes beside 1 s are 1 and 99. Their mean of 50 would throw the curve far out
    // of the range 0 to 1, so it is held to 3 * 1; half way that leaves .5 - 3 / 8 = .125.
    Track steep({{0, {0, 0, 0}}, {1, {1, 0, 0}}, {2, {100, 0, 0}}});
    EXPECT_NEAR(steep.at(.5f).x, .5f - 3 / 8.f, 1e-4f) << "at most three times the smaller slope";
    for (float t = 0; t <= 1; t += .05f) EXPECT_TRUE(steep.at(t).x >= 0 && steep.at(t).x <= 1) << "never overshoots: " << t;
}

TEST(AnimationCurve, ALoopFlowsThroughItsEnds) {
    std::vector<Track::Key> keys{{0, {0, 0, 0}}, {1, {10, 0, 0}}, {3, {-10, 0, 0}}, {4, {0, 0, 0}}};
    // The last stretch rises by 10 a second and so does the first, so the ring passes its seam at
    // slope 10 and has about .1 after .01 s. Without the loop the end is level and the value is
    // still about .003.
    Track once(keys), ring(keys, true);
    EXPECT_NEAR(ring.at(.01f).x, .1f, .003f);
    EXPECT_NEAR(once.at(.01f).x, 0, .003f);
}

TEST(AnimationClips, BadTextIsToldWithItsLine) {
    const std::string clip = "clip \"Nod\" seconds 2 once layers face\n";
    struct { std::string text, complaint; } cases[]{
        {"key 0 Head 1 2 3", "test:1: a clip or a mix comes first"},
        {"clip Nod seconds 2 once layers face", "test:1: its name in quotes"},
        {"clip \"Nod seconds 2", "test:1: a quote is not closed"},
        {"clip \"Nod\" seconds 0 once layers face", "takes time"},
        {"clip \"Nod\" seconds 2 layers face", "\"once\" or \"loop\""},
        {"clip \"Nod\" seconds 2 once layers left foot", "no layer \"left foot\""},
        {clip + "key 0 Haed 1 2 3", "test:2: there is no bone or shape \"Haed\""},
        {clip + "key 0 Head 1 2", "Head takes 3 numbers"},
        {clip + "key 0 Head 1 2 3 Head 1 2 3", "Head stands twice"},
        {clip + "key 1 Head 1 2 3\nkey 1 Neck 1 2 3", "test:3: keys stand in order"},
        {clip + "key 2.1 Head 1 2 3", "outside the clip"},
        {clip + "key 0 LeftFingers 2", "from 0 to 1"},
        {clip + "event 3 Done", "outside the clip"},
        {clip + "event 1 Done 0 0", "\"0\" is not understood"},
        {clip + "hold Pocket \"a cup\"", "no bone \"Pocket\""},
        {clip + clip, "two motions \"Nod\""},
        {clip + "dance", "\"dance\" is not understood"},
        {clip + "mix \"Both\" by \"Speed\"\nat 0 \"Shake\"", "test:3: there is no clip \"Shake\""},
    };
    // The reader has to throw a std::runtime_error; another type would leave the loop and end the
    // test. A text that is accepted is only noted as a failure, and the remaining cases still run.
    for (auto& [text, complaint] : cases)
        try {
            clipFrom(text);
            ADD_FAILURE() << "nobody complained about: " << text;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what() << "\n" << text;
        }
}
