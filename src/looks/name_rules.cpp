/*
 * Answers which rows of a table fit an outfit, by looking for the row's parts within the outfit's
 * name. The table is loaded at the first question and kept in the object.
 */
#include "looks/name_rules.hpp"

#include "core/string_split.hpp"
#include "platform/content/table.hpp"

#include <algorithm>

const std::vector<NameRules::Row>& NameRules::rows() const {
    if (!rows_.empty()) return rows_;
    Table::plain(CONTENT_FOLDER "/" + std::string(table_) + ".tsv").each(1, [&](auto& row) { rows_.push_back({row[0], StringSplit::Split(row[1], "|")}); });
    return rows_;
}

std::vector<std::string> NameRules::rowsFor(const std::string& outfit) const {
    std::vector<std::string> found;
    // One matching part is enough, upper and lower case count, and the names come back in table
    // order.
    for (auto& row : rows())
        if (std::ranges::any_of(row.parts, [&](auto& part) { return outfit.find(part) != outfit.npos; })) found.push_back(row.name);
    return found;
}

bool NameRules::holds(const std::string& row, const std::string& outfit) const { return std::ranges::count(rowsFor(outfit), row) > 0; }
