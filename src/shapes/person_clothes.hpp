#pragma once
#include "shapes/person_figure.hpp"

namespace tailor {

/// One shape of an outfit, as a row of garments.tsv has it: what it is, its colours, its numbers.
struct Piece {
    struct Dye {
        std::string word;                                  ///< the outfit's own for this colour; none: always the same
        float       shade = 1;
    };

    std::string                  shape;
    Colour                       colour, other;
    Dye                          dye, otherDye;
    std::map<std::string, float> numbers;
    std::string                  slot, thing;              ///< of worn things: "hat", "Obj/Crown1"; of a wig its hairstyle

    float operator()(const char* number, float otherwise = 0) const {
        auto it = numbers.find(number);
        return it == numbers.end() ? otherwise : it->second;
    }
};
using Pieces = std::vector<Piece>;

/// Calls `with` for each piece of this shape, in the order they are put on.
template <class Call>
void each(const Pieces& pieces, std::string_view shape, Call with) {
    for (const Piece& piece : pieces)
        if (piece.shape == shape) with(piece);
}

/// The dressed body without its head: clothes are wider, coloured rings of the same skin, so nothing can poke through.
void sewBody(Model& body, const Figure& figure, const Pieces& outfit, Colour skin);
void addHands(Model& body, const Figure& figure, bool right, Model::Ring wrist, Colour skin);
void addShoe(Model& body, const Figure& figure, bool right, const Piece& shoe, Colour skin);
/// Collars, belts, and the flat drawings: lapels, ties, buttons, pockets, prints.
void trim(Model& body, const Figure& figure, const Pieces& outfit);
/// Patterns that run on over a finished skirt.
void print(Model& skirt, const Figure& figure, const Pieces& outfit);
/// Skirts, coat tails, gowns and aprons, with shapes for sitting and swaying.
void hangSkirts(Model& skirt, const Figure& figure, const Pieces& outfit);

}
