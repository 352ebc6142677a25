#include "inventory/goods.hpp"

#include "core/table_text_loader.hpp"
#include "platform/registry.hpp"

#include <stdexcept>

const std::vector<Good>& Good::all() {
    static const auto goods = [] {
        std::vector<Good> all;
        auto rows = TableTextLoader::LoadRecords("things/goods").value();
        for (auto& row : rows) {
            auto number = [&](size_t at) { return row[at].empty() ? 0 : std::stoi(row[at]); };
            try {
                Good good{row[0], "", enumNamed<DeskObjType>(row[1]), enumNamed<ItemType>(row[2]), number(3), number(4), number(5), GenericActionType::None};
                good.word = good.kind == DeskObjType::None ? good.name : row[1];
                if (!row[6].empty()) good.eaten = enumNamed<GenericActionType>(row[6]);
                all.push_back(std::move(good));
            } catch (const std::exception& reason) {
                throw std::runtime_error("content/things/goods.tsv, " + row[0] + ": " + reason.what());
            }
        }
        return all;
    }();
    return goods;
}

const Good* Good::of(DeskObjType kind) {
    if (kind == DeskObjType::None) return nullptr;
    for (auto& good : all())
        if (good.kind == kind) return &good;
    return nullptr;
}
