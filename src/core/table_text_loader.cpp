#include "core/table_text_loader.hpp"

#include "core/string_split.hpp"
#include "platform/log.hpp"
#include "platform/resources.hpp"

TableTextLoader::Table TableTextLoader::SharedRows;

// A line ends at a line feed, a carriage return or both together.
static std::vector<std::string> linesOf(const std::string& text) {
    std::vector<std::string> lines;
    for (size_t from = 0; from < text.size();) {
        size_t to = std::min(text.find_first_of("\r\n", from), text.size());
        lines.push_back(text.substr(from, to - from));
        from = to + (text.compare(to, 2, "\r\n") == 0 ? 2 : 1);
    }
    return lines;
}

static TableTextLoader::Table tabRows(const std::string& text) {
    TableTextLoader::Table rows;
    for (auto& line : linesOf(text)) rows.push_back(StringSplit::Split(line, "\t"));
    return rows;
}

static std::optional<std::string> textAt(const std::string& path) {
    if (Resources::hasText(path)) return Resources::text(path);
    logError("LocalizeData LoadLoop Error " + path);
    return std::nullopt;
}

std::optional<TableTextLoader::Table> TableTextLoader::LoadCommaRows(const std::string& path, const std::string* given) {
    auto text = given ? std::optional(*given) : textAt(path);
    if (!text) return std::nullopt;
    Table rows;
    for (auto& line : linesOf(*text)) {
        auto halves = StringSplit::Split(line, "\",\"");
        std::string joined = halves[0];
        for (size_t i = 1; i < halves.size(); i++) joined += "，" + halves[i];
        rows.push_back(StringSplit::Split(joined, ","));
    }
    return rows;
}

std::optional<TableTextLoader::Table> TableTextLoader::LoadTabRows(const std::string& path, const std::string* given) {
    auto text = given ? std::optional(*given) : textAt(path);
    if (!text) return std::nullopt;
    return tabRows(*text);
}

std::optional<TableTextLoader::Table> TableTextLoader::LoadRecords(const std::string& path) {
    auto rows = LoadTabRows(path);
    if (!rows || rows->empty()) return rows;
    size_t width = rows->front().size();
    rows->erase(rows->begin());
    for (auto& row : *rows)
        if (row.size() < width) row.resize(width);
    return rows;
}

void TableTextLoader::LoadTabRowsShared(const std::string& path) {
    auto text = textAt(path);
    if (!text) return;
    auto rows = tabRows(*text);
    SharedRows.insert(SharedRows.end(), rows.begin(), rows.end());
}
