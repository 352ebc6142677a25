/*
 * Translates between layer names and numbers, and joins several layers into one bit mask. All of
 * it rests on one list, read from the content folder at first use and kept from then on.
 */
#include "platform/world.hpp"

#include <fstream>

// content/layers.txt has a name a line; the line's place is the layer's number.
static const std::vector<std::string>& names() {
    static const std::vector<std::string> all = [] {
        std::vector<std::string> lines;
        std::ifstream file(CONTENT_FOLDER "/layers.txt");
        for (std::string line; std::getline(file, line);) lines.push_back(line);
        // One line for each bit of the 32-bit mask. A file that cannot be opened gives no lines
        // and ends here too.
        if (lines.size() != 32) throw std::runtime_error("content/layers.txt must have 32 lines");
        return lines;
    }();
    return all;
}

int layerNamed(const std::string& name) {
    auto found = std::find(names().begin(), names().end(), name);
    // An empty name would otherwise match the first blank line. Of equal names the first counts.
    return found == names().end() || name.empty() ? -1 : static_cast<int>(found - names().begin());
}

std::string layerName(int layer) { return at(names(), layer); }

uint32_t layerMask(std::initializer_list<const char*> wanted) {
    uint32_t mask = 0;
    for (const char* name : wanted) {
        int layer = layerNamed(name);
        if (layer < 0) throw std::invalid_argument(std::string("there is no layer \"") + name + "\"");
        // Layers 0 and 3 give 1 | 8 = 9.
        mask |= 1u << layer;
    }
    return mask;
}
