#pragma once
#include "platform/registry.hpp"

class CharacterStatus;
struct Good;

/// What a thing does to whoever uses it: a word in the column "does" of content/things/goods.tsv, and a function in deeds.cpp,
/// whose table has them all. False if it could do nothing; then nobody pays for it.
using Deed = bool (*)(CharacterStatus& who, const Good& good);

template<> struct FieldKind<Deed> {
    static void read(Deed& to, FieldReader& from);     ///< by its word
    static void copy(Deed& to, const Deed& original, const CopyMap&) { to = original; }
};
