/*
 * Runs the synthesiser as a program of its own on small texts and compares what it prints and
 * lists with what a writer of music should see. Each case goes through play, which builds a
 * folder, starts the program, gathers its messages and its list of sounds into one string and
 * clears the folder away. The tests then look for a piece of that string, so other output around
 * it does no harm. The folder is named after the process, so calls within one process must follow
 * one another.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

static const char* instruments = "flute: from C4\n    sine\nkick:\n    sine 60 env .001 .1\nsinger:\n    saw vowel\n";

/// Plays a text and returns what the synthesiser says about it, then its list.
static std::string play(const std::string& music) {
    fs::path folder = fs::temp_directory_path() / ("synth_test_" + std::to_string(getpid()));
    fs::create_directories(folder);
    // Each of these streams is a temporary that closes at the end of its statement, so the files
    // are fully written before the program starts.
    for (const char* text : {"effects.txt", "voices.txt", "loops.txt"}) std::ofstream(folder / text) << "# nothing\n";
    std::ofstream(folder / "music.txt") << instruments << music;

    // SYNTH is a macro that must be a string literal, as it is joined to its neighbours. The cache
    // is put inside the folder, so that it vanishes with it and no run finds results of an earlier
    // one. Errors are sent the way of ordinary output, since popen reads just that.
    std::string command = "XDG_CACHE_HOME=" + (folder / "cache").string() + " " SYNTH " " + folder.string() + " " +
                          (folder / "clips").string() + " 2>&1";
    std::string said;
    FILE*       out = popen(command.c_str(), "r");
    // A line longer than the buffer arrives in pieces and is joined again here.
    for (char part[256]; fgets(part, sizeof part, out);) said += part;
    pclose(out);
    std::ifstream list(folder / "clips/sounds.tsv");
    // If the program gave up before writing its list, this adds nothing and the messages stand
    // alone.
    said.append(std::istreambuf_iterator<char>(list), {});
    fs::remove_all(folder);
    return said;
}

TEST(Synth, NamesTheLineThatMakesNoSense) {
    struct { const char* text; const char* said; } cases[] = {
        {"pop: .2\n    sinus 440\n", "music.txt, line 8: there is no wave or speaker 'sinus'"},
        {"pop: .2\n    sine 440 wobble 3\n", "line 8: 'wobble' means nothing here"},
        {"pop: .2\n    sine 440 env .1\n", "line 8: the line ends where the time to fall should stand"},
        {"pop: .2\n    sine 440 600@.2 900@.1\n", "line 8: a moving number must move on in time"},
        {"pop: .2\n    sine nan\n", "line 8: 'nan' means nothing here"},
        {"pop: .2 echo .1 1\n    sine\n", "line 7: an echo must be softer than what it answers"},
        {"pop: .2\npop: .3\n    sine\n", "line 8: there is another 'pop'"},
        {"pop: .2\n", "line 7: 'pop' has nothing to play"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        fluet C5\n", "line 10: there is no instrument 'fluet'"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        flute C5 H5\n", "line 10: 'H5' is no note"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        flute (C5 D5\n", "line 10: the line ends where a note should stand"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        flute *\n", "line 10: there is no chord yet to take '*' from"},
        {"hum: 120 bpm 4/4 C major\n    form A B\n    part A\n        flute C5\n", "line 7: its form asks for part 'B', which is missing"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        singer C5 D5\n        words ra\n", "line 10: there are more notes than words"},
        {"hum: 120 bpm 4/4 C major\n    form A\n    part A\n        singer C5 D5\n", "line 10: this instrument needs words to sing"},
    };
    // The second play runs only if the check fails, to show everything that was said.
    for (auto [text, said] : cases) EXPECT_NE(play(text).find(said), std::string::npos) << text << play(text);
}

// The columns after the name and 'music' are seconds, whether it loops and the number of channels.
// At 120 bpm a 4/4 bar takes 2 seconds, so three bars played twice make 12. At 60 bpm a 3/4 bar
// takes 3, and C5 with two repeated bars makes 9. A rest of 30 turns 2 into 32, and B, cut to 2
// beats, adds 2 seconds to the 4 of A.
TEST(Synth, ATuneLastsAsLongAsItsForm) {
    struct { const char* text; const char* listed; } cases[] = {
        {"hum: 120 bpm 4/4 C major\n    form A A\n    part A\n        flute C5 | D5 | E5\n", "hum\tmusic\t12\t1\t2"},
        {"hum: 60 bpm 3/4 C major once mono\n    form A\n    part A\n        flute C5 | %2\n        kick x\n", "hum\tmusic\t9\t0\t1"},
        {"hum: 120 bpm 4/4 C major rest 30\n    form A\n    part A\n        flute C5\n", "hum\tmusic\t32\t1\t2"},
        {"hum: 60 bpm 4/4 C major\n    form A B\n    part A\n        flute C5\n    part B like A beats 2\n", "hum\tmusic\t6\t1\t2"},
    };
    for (auto [text, listed] : cases) EXPECT_NE(play(text).find(listed), std::string::npos) << text << play(text);
}
