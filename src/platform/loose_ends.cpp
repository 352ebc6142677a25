#include "platform/loose_ends.hpp"

#include "platform/log.hpp"

#include <fstream>
#include <set>

static std::set<std::string> waitingNames() {
    std::set<std::string> names;
    std::ifstream file(CONTENT_FOLDER "/waiting.tsv");
    for (std::string line; std::getline(file, line);) names.insert(line.substr(0, line.rfind('\t')));
    return names;
}

void leadsNowhere(const std::string& kind, const std::string& name) {
    static const auto waiting = waitingNames();
    if (!waiting.contains(kind + "\t" + name)) logOnce("The " + kind + " \"" + name + "\" leads nowhere: nobody handles it");
}
