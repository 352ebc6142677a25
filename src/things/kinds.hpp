#pragma once
#include "things/desk_obj_type.hpp"

#include <string>

/// The template of a kind of thing. Most are called as their kind; content/things/kinds.tsv has the others.
const std::string& pathOf(DeskObjType kind);

/// A kind that only data know, by its name. It keeps its number whatever comes before or after it.
DeskObjType kindLookingLike(const std::string& path, const std::string& name);
