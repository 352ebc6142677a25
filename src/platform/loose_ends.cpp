#include "platform/loose_ends.hpp"

#include "platform/content/table.hpp"
#include "platform/log.hpp"

#include <set>

static std::set<std::string> waitingNames() {
    std::set<std::string> names;
    for (auto& row : Table::plain(CONTENT_FOLDER "/waiting.tsv").rows) names.insert(row.cells[0] + "\t" + row.cells[1]);
    return names;
}

void leadsNowhere(const std::string& kind, const std::string& name) {
    static const auto waiting = waitingNames();
    if (!waiting.contains(kind + "\t" + name)) logOnce("The " + kind + " \"" + name + "\" leads nowhere: nobody handles it");
}
