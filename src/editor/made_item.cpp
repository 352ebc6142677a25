#include "editor/made_item.hpp"

#include "core/table_text_loader.hpp"
#include "platform/registry.hpp"
#include "platform/value.hpp"

#include <stdexcept>
#include <unordered_map>

static MadeItem::Hand handNamed(const std::string& name) {
    if (name == "left") return MadeItem::Left;
    if (name == "right") return MadeItem::Right;
    if (name.empty()) return MadeItem::Any;
    throw std::invalid_argument("\"" + name + "\" is no hand");
}

static std::unordered_map<int, MadeItem> readItems() {
    std::unordered_map<int, MadeItem> items;
    auto rows = TableTextLoader::LoadRecords("interface/items/made").value();
    for (auto& row : rows) {
        try {
            MadeItem item{toInt(row[0]), enumNamed<DeskObjType>(row[1]), handNamed(row[2]), row[3]};
            if (!items.emplace(item.number, item).second) throw std::invalid_argument("this number is taken");
        } catch (const std::exception& reason) {
            throw std::runtime_error("content/interface/items/made.tsv, " + row[0] + ": " + reason.what());
        }
    }
    return items;
}

const MadeItem* MadeItem::of(int number) {
    static const auto items = readItems();
    auto found = items.find(number);
    return found == items.end() ? nullptr : &found->second;
}
