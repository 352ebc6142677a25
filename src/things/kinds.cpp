/*
 * Finds the template path for a kind of thing. Named kinds get "Obj/" and their name unless
 * kinds.tsv says otherwise; kindLookingLike() adds kinds from data, and pathOf() looks among those
 * first, answering with an empty path for a kind it does not know.
 */
#include "things/kinds.hpp"

#include "inventory/goods.hpp"
#include "platform/content/records.hpp"

#include <unordered_map>

namespace {
struct KindOfThing {
    std::string name, path;
};
const RegisterRecord<KindOfThing> row([](Fields<KindOfThing>& it) {
    it.field("name", &KindOfThing::name);
    it.field("path", &KindOfThing::path);
});

using Paths = std::unordered_map<DeskObjType, std::string>;

Paths& ofGoods() {
    static Paths paths;
    return paths;
}

Paths allPaths() {
    Paths paths;
    for (auto& [name, kind] : EnumNames<DeskObjType>::all()) paths[kind] = "Obj/" + name;
    recordsIn<KindOfThing>("things/kinds.tsv", 1, [&](KindOfThing& it) { paths[enumNamed<DeskObjType>(it.name)] = it.path; });
    return paths;
}

const ReadAtStart table([] { pathOf(DeskObjType::None); });
}

const std::string& pathOf(DeskObjType kind) {
    static const Paths       known = allPaths();
    static const std::string none;
    Good::all();                                       // some have kinds of their own
    for (auto* paths : {&std::as_const(ofGoods()), &known})
        if (auto path = paths->find(kind); path != paths->end()) return path->second;
    return none;
}

DeskObjType kindLookingLike(const std::string& path, const std::string& name) {
    constexpr uint32_t afterAll = 10'000, many = 1'000'000'000;
    uint32_t number = 2'166'136'261;                   // from its letters alone: layouts save it
    for (char letter : name) number = (number ^ static_cast<uint8_t>(letter)) * 16'777'619;
    // Numbers run from 10,000 to 1,000,009,999. Renaming a kind changes its number, and with it
    // what saved layouts refer to.
    auto  kind = static_cast<DeskObjType>(afterAll + number % many);
    auto& names = EnumNames<DeskObjType>::all();
    // Two names can come to the same number, so both are checked before anything is written.
    if (std::ranges::any_of(names, [&](auto& one) { return one.first == name || one.second == kind; }))
        throw std::invalid_argument("there is a kind of thing called \"" + name + "\" already");
    names.emplace_back(name, kind);
    ofGoods()[kind] = path;
    return kind;
}
