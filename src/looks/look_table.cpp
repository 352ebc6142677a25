#include "looks/look_table.hpp"

#include "core/table_text_loader.hpp"

#include <stdexcept>

const std::vector<std::string>& LookTable::texts() const {
    if (!texts_.empty()) return texts_;
    static const auto rows = TableTextLoader::LoadTabRows("looks/wardrobe").value();
    texts_.resize(static_cast<size_t>(size_));
    for (auto& row : rows) {
        if (row[0] != kind_) continue;
        int number = std::stoi(row.at(1));
        if (number < size_) texts_[static_cast<size_t>(number)] = row.at(column_ == Paths ? 2 : 3);
        else if (column_ == Paths) throw std::runtime_error(std::string("looks/wardrobe: there is no room for ") + kind_ + " " + row[1]);
    }
    return texts_;
}

const std::string& LookTable::operator[](int number) const {
    static const std::string none;
    return number < 0 || number >= size_ ? none : texts()[static_cast<size_t>(number)];
}

int LookTable::find(const std::string& part) const {
    for (int i = 0; i < size_; i++)
        if (texts()[static_cast<size_t>(i)].find(part) != std::string::npos) return i;
    return -1;
}

int LookTable::clamped(int number) const { return (*this)[number].empty() ? 0 : number; }
