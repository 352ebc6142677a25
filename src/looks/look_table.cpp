/*
 * Answers what a number of some kind of wear is called or where it lies. The wardrobe file is read
 * and checked once for all, and each table copies its own column from the matching rows when first
 * asked. Later questions go to that copy.
 */
#include "looks/look_table.hpp"

#include "platform/content/records.hpp"
#include "shapes/things.hpp"

#include <algorithm>

namespace {
struct Wear {
    std::string kind, path, name;
    int         number = 0;
};
const RegisterRecord<Wear> row([](Fields<Wear>& it) {
    it.field("kind", &Wear::kind);
    it.field("number", &Wear::number);
    it.field("path", &Wear::path);
    it.field("name", &Wear::name);
});

const std::vector<std::string> kinds{"boy", "girl", "child boy", "child girl", "boy hair", "girl hair", "boy face", "girl face", "ears", "tail",
                                     "wings", "mask", "glasses", "hair accessory"};

const std::vector<std::string> things{"ears", "tail", "wings", "mask", "glasses", "hair accessory"};   // the others are bodies and hair

const std::vector<Wear>& wardrobe() {
    static const auto all = recordsIn<Wear>("looks/wardrobe.tsv", 2, [](Wear& it) {
        oneOf(it.kind, kinds);
        if (!it.path.empty() && std::ranges::find(things, it.kind) != things.end()) Things::described(it.path);
        // texts() uses the number as an unsigned index, where -1 would become enormous.
        if (it.number < 0) throw std::invalid_argument("numbers begin at 0");
    });
    return all;
}
const ReadAtStart table([] { wardrobe(); });
}

const std::vector<std::string>& LookTable::texts() const {
    if (!texts_.empty()) return texts_;
    for (auto& it : wardrobe()) {
        if (it.kind != kind_) continue;
        auto number = static_cast<size_t>(it.number);
        // Rows may come in any order and leave gaps: numbers 0 and 3 give four entries, with 1 and
        // 2 empty. Of two rows with the same number the later wins.
        texts_.resize(std::max(texts_.size(), number + 1));
        texts_[number] = column_ == Paths ? it.path : it.name;
    }
    return texts_;
}

const std::string& LookTable::operator[](int number) const {
    // Static, because a reference to it is returned.
    static const std::string none;
    return number < 0 || number >= size() ? none : texts()[static_cast<size_t>(number)];
}

int LookTable::find(const std::string& part) const {
    // Part of a text is enough, so "Hat1" also finds "Hat10" if that comes first.
    for (int i = 0; i < size(); i++)
        if (texts()[static_cast<size_t>(i)].find(part) != std::string::npos) return i;
    return -1;
}

int LookTable::clamped(int number) const { return (*this)[number].empty() ? 0 : number; }
