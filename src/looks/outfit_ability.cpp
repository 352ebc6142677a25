#include "looks/outfit_ability.hpp"

#include "core/string_split.hpp"
#include "platform/contains.hpp"
#include "platform/content/table.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/person_body.hpp"

#include <algorithm>

static const RegisterMembers<OutfitAbility::Effect, OutfitAbility::HidesHair> effects;

static std::vector<OutfitAbility> readAbilities() {
    std::vector<OutfitAbility> abilities;
    const Table table = Table::plain(CONTENT_FOLDER "/looks/abilities.tsv");
    for (auto& row : table.rows) {
        auto cell = [&](const char* column) { return row.cells[table.column(column)]; };
        try {
            abilities.push_back({cell("note"), cell("says"), enumNamed<OutfitAbility::Effect>(cell("does")), std::stof(cell("by")),
                                 StringSplit::Split(cell("outfits"), "|")});
        } catch (const std::exception& problem) { table.fail(row, problem.what()); }
    }
    return abilities;
}

const std::vector<OutfitAbility>& OutfitAbility::all() {
    static const auto abilities = readAbilities();
    return abilities;
}

bool OutfitAbility::isOf(const std::string& outfit) const {
    return std::ranges::any_of(outfits, [&](auto& part) { return contains(outfit, part); });
}

float OutfitAbility::of(const std::string& outfit, Effect effect) {
    for (auto& one : all())
        if (one.does == effect && one.isOf(outfit)) return one.by;
    return 0;
}

static float ofClothes(const Object& who, OutfitAbility::Effect effect) {
    auto looks = who.get<PersonLooks>();
    return looks ? OutfitAbility::of(looks->look.outfit, effect) : 0;
}

float OutfitAbility::of(const Object& who, Effect effect) { return who.tag() == "Player" ? ofClothes(who, effect) : 0; }
bool  OutfitAbility::worn(const Object& who, Effect effect) { return ofClothes(who, effect) > 0; }
