#pragma once
#include <string>
#include <vector>

/// What there is to wear of one kind, by number: a column of content/looks/wardrobe.tsv. Empty where there is nothing.
class LookTable {
public:
    enum Column { Paths, Names };
    LookTable(const char* kind, Column column) : kind_(kind), column_(column) {}

    const std::string& operator[](int number) const;   ///< empty outside too
    int  size() const { return static_cast<int>(texts().size()); }
    int  find(const std::string& part) const;          ///< the first whose text has it, -1 for none
    int  clamped(int number) const;                    ///< 0 if there is nothing of that number

private:
    const std::vector<std::string>& texts() const;     // read at the first question

    const char* kind_;
    Column      column_;
    mutable std::vector<std::string> texts_;
};
