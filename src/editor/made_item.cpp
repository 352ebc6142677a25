/*
 * Turns an item's number into the row that describes it: the table is read once, keyed by number,
 * and kept for the whole run.
 */
#include "editor/made_item.hpp"

#include "inventory/goods.hpp"
#include "platform/content/records.hpp"

#include <unordered_map>

static const RegisterEnum<MadeItem::Hand> hands({{"left", MadeItem::Left}, {"right", MadeItem::Right}});
static const RegisterRecord<MadeItem> row([](Fields<MadeItem>& it) {
    it.field("number", &MadeItem::number);
    it.field("kind", &MadeItem::kind);
    it.field("hand", &MadeItem::hand);
    it.field("pose", &MadeItem::pose);
});
static const ReadAtStart table([] { MadeItem::of(0); });

const MadeItem* MadeItem::of(int number) {
    static const auto items = [] {
        // Comes before the rows are read, so that kinds which goods bring along are known by then.
        Good::all();                                   // some have kinds of their own
        std::unordered_map<int, MadeItem> all;
        // Of two rows with the same number, the later one wins.
        for (auto& item : recordsIn<MadeItem>("interface/items/made.tsv")) all[item.number] = item;
        return all;
    }();
    auto found = items.find(number);
    return found == items.end() ? nullptr : &found->second;
}
