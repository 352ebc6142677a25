/*
 * Reads a text file row by row and passes on each useful one with its place; skipped rows count
 * too, so numbers match the file.
 */
#include "platform/ui/rows.hpp"

#include <fstream>
#include <stdexcept>

void eachRow(const std::string& path, const std::function<void(std::istringstream&, const std::string&)>& read) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("Cannot read " + path);
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        number++;
        if (line.empty() || line[0] == '#') continue;
        std::istringstream row(line);
        read(row, path + ", row " + std::to_string(number));
    }
}
