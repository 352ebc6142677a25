/*
 * Gathers the usual values of settings from the content tables into one map and hands out
 * references into it by name. The tables are read once, on the first call of allChosen; after that
 * the map is the state itself, and what one caller writes through a reference the next one reads.
 */
#include "save/chosen.hpp"

#include "platform/content/records.hpp"
#include "platform/content/table.hpp"

#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

static std::map<std::string, float> readUsual() {
    std::map<std::string, float> all;
    for (auto& file : fs::directory_iterator(CONTENT_FOLDER "/interface/settings")) {
        auto table = Table::read(file.path());
        for (size_t i = 0; i < table->columns.size(); i++)
            for (auto& row : table->rows)
                if (table->columns[i].ends_with(".usually") && !row.cells[i].empty())
                    try {
                        // std::stof throws invalid_argument or out_of_range, both of them
                        // logic_error, so a word in the cell ends in table->fail with its row. A
                        // name met twice keeps the value read last.
                        all[row.cells[table->column("name")]] = std::stof(row.cells[i]);
                    } catch (const std::logic_error&) { table->fail(row, "1 is on, 0 off, and \"" + row.cells[i] + "\" no number"); }
    }
    return all;
}

std::map<std::string, float>& allChosen() {
    static auto all = readUsual();
    return all;
}

static const ReadAtStart tables([] { allChosen(); });

// An unknown name throws instead of making an entry, as operator[] would. The reference stays
// good, since std::map does not move its nodes.
float& chosen(const std::string& setting) {
    auto found = allChosen().find(setting);
    if (found == allChosen().end()) throw std::invalid_argument("there is no setting \"" + setting + "\" with a usual value in " CONTENT_FOLDER "/interface/settings");
    return found->second;
}
