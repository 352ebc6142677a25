#pragma once
#include <string>
#include <vector>

class Object;

/// What an outfit makes of whoever wears it, and the maker's note of it: a row of content/looks/abilities.tsv.
struct OutfitAbility {
    enum Effect { HitsHarder, Pirouette, ShootsHarder, ChangesSize, RepairsCars, IsBaby, IsOfficer, IsNinja, RidesABroom, NeedsNoPack, ForRunning, ForBallet,
                  ForSwimming, TurnsOn, IsCostume, HidesHair };

    std::string              note, says;
    Effect                   does;
    float                    by;
    std::vector<std::string> outfits;                  ///< parts of their names

    bool isOf(const std::string& outfit) const;

    static const std::vector<OutfitAbility>& all();
    static float of(const std::string& outfit, Effect effect);         ///< how strong it is, 0 for outfits without it
    /// As it is now, for the player alone: people of the town are as strong in any clothes as their tasks need them.
    static float of(const Object& who, Effect effect);
    static bool  worn(const Object& who, Effect effect);               ///< by anybody, whatever they are called
};
