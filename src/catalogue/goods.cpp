/*
 * Reads the table of goods at first use and answers from that one list, so pointers from of() stay
 * good for the rest of the run.
 */
#include "catalogue/goods.hpp"

#include "core/table_text_loader.hpp"
#include "platform/registry.hpp"

#include <stdexcept>

const std::vector<Good>& Good::all() {
    static const auto goods = [] {
        std::vector<Good> all;
        auto rows = TableTextLoader::LoadTabRows("things/goods").value();
        for (size_t i = 1; i < rows.size(); i++) {
            // A row may end early: missing cells read as empty, and empty numbers as 0.
            auto cell = [&](size_t at) { return at < rows[i].size() ? rows[i][at] : std::string(); };
            auto number = [&](size_t at) { return cell(at).empty() ? 0 : std::stoi(cell(at)); };
            try {
                Good good{cell(0), "", enumNamed<DeskObjType>(cell(1)), enumNamed<ItemType>(cell(2)), number(3), number(4), number(5), GenericActionType::None};
                // A good without a kind goes by its own name.
                good.word = good.kind == DeskObjType::None ? good.name : cell(1);
                if (!cell(6).empty()) good.eaten = enumNamed<GenericActionType>(cell(6));
                all.push_back(std::move(good));
            } catch (const std::exception& reason) {
                throw std::runtime_error("content/things/goods.tsv, " + cell(0) + ": " + reason.what());
            }
        }
        return all;
    }();
    return goods;
}

const Good* Good::of(DeskObjType kind) {
    // Several goods may have no kind, so None must not find the first of them.
    if (kind == DeskObjType::None) return nullptr;
    for (auto& good : all())
        if (good.kind == kind) return &good;
    return nullptr;
}
