/*
 * Reads the goods table once and answers searches in it by name or by kind. The first call of
 * all() fills a constant vector, so the pointers that the searches return stay good while the
 * program runs. Rows are tried in order, and the first match wins.
 */
#include "inventory/goods.hpp"

#include "core/needs_text.hpp"
#include "inventory/rounds.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"
#include "shapes/things.hpp"
#include "things/kinds.hpp"

static const RegisterMembers<Served> servings;
static const RegisterMembers<Taste>  tastes;
static const RegisterRecord<Good> row([](Fields<Good>& it) {
    it.field("name", &Good::name);
    it.field("looks", &Good::looks);
    it.field("type", &Good::type);
    it.field("price", &Good::price);
    it.field("health", &Good::health);
    it.field("amount", &Good::amount);
    it.field("eaten", &Good::eaten);
    it.field("does", &Good::does);
    it.field("served", &Good::served);
    it.field("tastes", &Good::tastes);
    it.field("warns", &Good::warns);
});
static const ReadAtStart table([] { Good::all(); });

bool Good::isCarried() const { return type != ItemType::None && type != ItemType::Charm && !isAmmunition(type); }

const std::vector<Good>& Good::all() {
    static const auto goods = recordsIn<Good>("things/goods.tsv", 1, [](Good& it) {
        // A slash or colon marks a path of its own, whose row takes its name as word. Other looks
        // must name a DeskObjType and are the word themselves.
        bool own = it.looks.find_first_of("/:") != it.looks.npos;
        if (!it.looks.empty()) it.kind = own ? kindLookingLike(Things::described(it.looks), it.name) : enumNamed<DeskObjType>(it.looks);
        it.word = own || it.looks.empty() ? it.name : it.looks;
        needsText(WordTable::Word, it.word);
        if (!it.warns.empty()) needsText(WordTable::Chat, it.warns);
    });
    return goods;
}

template<class Is> static const Good* first(Is is) {
    auto& all = Good::all();
    auto  found = std::ranges::find_if(all, is);
    return found == all.end() ? nullptr : &*found;
}

const Good* Good::named(const std::string& name) { return first([&](auto& it) { return it.name == name; }); }

const std::vector<std::string>& Good::allKnown(const std::vector<std::string>& names) {
    // Stops at the first unknown name. The result is the caller's own list, not a copy, so it
    // lives no longer than that.
    for (auto& name : names)
        if (!named(name)) throw std::invalid_argument("things/goods.tsv has no \"" + name + "\"");
    return names;
}

// None is answered before the search, because rows without looks keep that kind and the first of
// them would match.
const Good* Good::of(DeskObjType kind) { return kind == DeskObjType::None ? nullptr : first([&](auto& it) { return it.kind == kind; }); }
