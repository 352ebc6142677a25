// A faulty row stops the start, also in tables that are needed only hours later.
#include "tests/own_content.hpp"
#include "tests/test_world.hpp"

#include <sys/wait.h>
#include <unistd.h>

/// In a process that has read nothing yet.
static bool startTells(const std::string& table, const std::string& row) {
    if (fork() == 0) {
        bool told = false;
        {
            TestWorld  town;
            OwnContent content;
            std::ofstream(std::filesystem::path(CONTENT_FOLDER) / table, std::ios::app) << row << '\n';
            auto start = Scenes::load("Empty");
            town.frames(2);
            told = start->failure().find(table) != std::string::npos;
        }
        _exit(told ? 0 : 1);
    }
    int status = 0;
    wait(&status);
    return status == 0;
}

TEST(Tables, TellTheirFaultsBeforeTheFirstScene) {
    std::pair<const char*, const char*> wrong[] = {
        {"town/company.tsv", "Picnic\tmoon\t\t10:00-11:00\t\t221\t0 0"},
        {"town/company.tsv", "Two\ttown\t\t10:00-11:00\t\t221\t0 0\n\t\t\t\t\t223\t.5 0"},
        {"shows/SongTimeline1.tsv", "first.1.1\tLa la"},
        {"looks/held.tsv", "\t\t\t\ttop\tnear"},
        {"looks/worn.tsv", "Crown\t\t\t\that\thigh"},
        {"looks/equip_rules.tsv", "Elbow\tSentai"},
        {"looks/wardrobe.tsv", "hair accessory\t1\tObj/Crown2\tPaper crown"},
        {"people/wardrobe_places.tsv", "Gym\tNobody"},
        {"people/view_boxes.txt", "School everywhere"},
        {"interface/keys.txt", "N"},
        {"Text/SmallTalk.tsv", "Nobody has written this"},
        {"motions/pose-catalogue.tsv", "1\tNo such motion\tA\tB\tC"},
        {"timetables/density.tsv", "1-1\t3"},
    };
    for (auto& [table, row] : wrong) EXPECT_TRUE(startTells(table, row)) << table;
}
