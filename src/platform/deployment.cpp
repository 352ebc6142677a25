/*
 * Looks a name up in the environment at each call, then in the lines of services.txt, which are
 * read once, when the environment first has no answer.
 */
#include "platform/deployment.hpp"

#include <cstdlib>
#include <fstream>
#include <map>

static std::map<std::string, std::string> written() {
    std::map<std::string, std::string> all;
    std::ifstream file(CONTENT_FOLDER "/services.txt");
    for (std::string line; std::getline(file, line);) {
        size_t gap = line.find(' ');
        if (line.starts_with('#') || gap == line.npos) continue;
        // The value starts after the first run of spaces and may hold more; a name without one is
        // left out.
        size_t value = line.find_first_not_of(' ', gap);
        if (value != line.npos) all[line.substr(0, gap)] = line.substr(value);
    }
    return all;
}

std::string deployment(const std::string& name) {
    std::string variable = "HOLLOWMERE_";
    for (char letter : name) variable += static_cast<char>(std::toupper(letter));
    if (const char* value = std::getenv(variable.c_str())) return value;
    static const auto all = written();
    auto found = all.find(name);
    return found == all.end() ? "" : found->second;
}
