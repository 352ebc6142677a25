/*
 * Writes small rule tables into a file and checks the Fit that comes out, first for rows that
 * build on each other, then for a table changed while in use.
 */
#include "things/fitting_rules.hpp"

#include "platform/files.hpp"
#include "tests/test_world.hpp"

#include <fstream>

TEST(FittingRules, LaterOnesGoOnFromWhatEarlierOnesSaid) {
    TestWorld town;
    auto path = files::folder() / "rules.tsv";
    auto write = [&](const char* lines) { std::ofstream(path) << "thing\twho\tby\tat\tturn\tsize\n" << lines; };
    // For Cap, +0 1 0 turns 1 2 3 into 1 3 3 and *2 doubles the size; the last row then halves the
    // height to 1, except for a child.
    write("*\t\that\t1 2 3\t\t\n"
          "# a remark\n"
          "Cap*|*Ears\t\t\t+0 1 0\t0 90 0\t*2\n"
          "Cap\t!child|baby\t\t\t\t*1 .5 1\n");
    FittingRules rules(std::filesystem::relative(path, CONTENT_FOLDER).replace_extension().string());
    struct { const char* thing; FittingRules::Words who; Vec3 at, size; } cases[] = {
        {"Scarf", {"girl"}, {1, 2, 3}, {1, 1, 1}},
        {"Cap", {"girl"}, {1, 3, 3}, {2, 1, 2}},
        {"Cap", {"girl", "child"}, {1, 3, 3}, {2, 2, 2}},
        {"Cat Ears", {"boy"}, {1, 3, 3}, {2, 2, 2}},
    };
    for (auto& [thing, who, at, size] : cases) {
        Fit fit = rules.fit({{"thing", {thing}}, {"who", who}});
        EXPECT_EQ(fit.at, at) << thing;
        EXPECT_EQ(fit.size, size) << thing;
        EXPECT_EQ(fit.by, "hat");
    }

    // A slip of the pen while somebody tunes: what held before holds on, and the next good table counts.
    write("*\t\t\t1 2\t\t\n");
    // The file time is pushed ahead, further on the second time, so that writes in quick
    // succession still count as changes.
    last_write_time(path, std::filesystem::file_time_type::clock::now() + std::chrono::seconds(5));
    EXPECT_EQ(rules.fit({{"thing", {"Scarf"}}}).at, (Vec3{1, 2, 3}));
    EXPECT_NE(town.logged().find("rules.tsv:2"), std::string::npos);
    write("*\t\t\t7\t\t\n");
    last_write_time(path, std::filesystem::file_time_type::clock::now() + std::chrono::seconds(9));
    // A single number fills all three axes.
    EXPECT_EQ(rules.fit({{"thing", {"Scarf"}}}).at, (Vec3{7, 7, 7}));
}
