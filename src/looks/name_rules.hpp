#pragma once
#include <string>
#include <vector>

/// Outfits are told apart by parts of their names: a table gives each of its rows a list of them.
class NameRules {
public:
    explicit NameRules(const char* table) : table_(table) {}

    bool                     holds(const std::string& row, const std::string& outfit) const;
    std::vector<std::string> rowsFor(const std::string& outfit) const;

private:
    struct Row {
        std::string              name;
        std::vector<std::string> parts;
    };
    const std::vector<Row>& rows() const;              // read at the first question

    const char*              table_;
    mutable std::vector<Row> rows_;
};
