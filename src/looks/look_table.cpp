#include "looks/look_table.hpp"

#include "core/table_text_loader.hpp"

#include <algorithm>

const std::vector<std::string>& LookTable::texts() const {
    if (!texts_.empty()) return texts_;
    static const auto rows = TableTextLoader::LoadTabRows("looks/wardrobe").value();
    for (auto& row : rows) {
        if (row[0] != kind_) continue;
        auto number = static_cast<size_t>(std::stoi(row.at(1)));
        texts_.resize(std::max(texts_.size(), number + 1));
        texts_[number] = row.at(column_ == Paths ? 2 : 3);
    }
    return texts_;
}

const std::string& LookTable::operator[](int number) const {
    static const std::string none;
    return number < 0 || number >= size() ? none : texts()[static_cast<size_t>(number)];
}

int LookTable::find(const std::string& part) const {
    for (int i = 0; i < size(); i++)
        if (texts()[static_cast<size_t>(i)].find(part) != std::string::npos) return i;
    return -1;
}

int LookTable::clamped(int number) const { return (*this)[number].empty() ? 0 : number; }
