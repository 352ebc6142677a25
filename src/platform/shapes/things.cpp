/*
 * Looks up a thing's part by name, first match or null; the lookups in Things find nothing and
 * list no paths.
 */
#include "platform/shapes/things.hpp"

const Thing::Part* Thing::part(std::string_view name) const {
    auto it = std::find_if(parts.begin(), parts.end(), [&](const Part& p) { return p.name == name; });
    return it == parts.end() ? nullptr : &*it;
}

const Thing* Things::find(const std::string&) { return nullptr; }
const Thing* Things::find(const std::string&, std::span<const Colour>) { return nullptr; }
std::vector<std::string> Things::paths() { return {}; }
