/*
 * Looks up what an outfit does for its wearer in a table that is read once and then shared. An
 * outfit belongs to a row if its name contains one of the row's parts; the queries by object take
 * that name from the wearer's PersonLooks.
 */
#include "looks/outfit_ability.hpp"

#include "platform/contains.hpp"
#include "platform/content/records.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "shapes/person_objects.hpp"

#include <algorithm>

static const RegisterMembers<OutfitAbility::Effect> effects;
static const RegisterRecord<OutfitAbility> row([](Fields<OutfitAbility>& it) {
    it.field("note", &OutfitAbility::note);
    it.field("says", &OutfitAbility::says);
    it.field("does", &OutfitAbility::does);
    it.field("by", &OutfitAbility::by);
    it.field("outfits", &OutfitAbility::outfits);
});
static const ReadAtStart table([] { OutfitAbility::all(); });


const std::vector<OutfitAbility>& OutfitAbility::all() {
    static const auto abilities = recordsIn<OutfitAbility>("looks/abilities.tsv", 0);
    return abilities;
}

bool OutfitAbility::isOf(const std::string& outfit) const {
    return std::ranges::any_of(outfits, [&](auto& part) { return contains(outfit, part); });
}

float OutfitAbility::of(const std::string& outfit, Effect effect) {
    // The first fitting row decides and strengths are not summed, so the order of rows in the
    // table matters.
    for (auto& one : all())
        if (one.does == effect && one.isOf(outfit)) return one.by;
    return 0;
}

// Somebody without PersonLooks has strength 0, the same as an outfit without the effect.
static float ofClothes(const Object& who, OutfitAbility::Effect effect) {
    auto looks = who.get<PersonLooks>();
    return looks ? OutfitAbility::of(looks->look.outfit, effect) : 0;
}

float OutfitAbility::of(const Object& who, Effect effect) { return who.tag() == "Player" ? ofClothes(who, effect) : 0; }
// A row whose strength is 0 or less counts as not worn.
bool  OutfitAbility::worn(const Object& who, Effect effect) { return ofClothes(who, effect) > 0; }
