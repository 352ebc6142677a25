#pragma once
#include "shapes/person_clothes.hpp"

namespace tailor {

/// How one row of faces.tsv differs from the usual face; all are shares of it, angles apart.
struct FaceStyle {
    float wide = 1, tall = 1;          ///< eyes
    float slant = 0;                   ///< outer corners of the eyes, up above 0
    float brow = 1, browSlant = 0;
    float iris = 1, mouth = 1, jaw = 1;
};

/// A strand, a bun, a tail: rows of hair.tsv.
using Locks = Pieces;

/// Bare and whole, since hair may be taken off; the scalp has the hair's colour. `forehead` is high and free.
Model makeHead(const Figure& figure, const FaceStyle& face, Colour skin, Colour scalp, bool forehead);
/// Takes away what nobody sees under hair.
Model underHair(Model& head, const Figure& figure, bool forehead);
void  addEars(Model& head, const Figure& figure, Colour skin);

/// The face is a picture dropped onto the head; every expression is the same picture with other numbers.
struct FacePicture { Model face, pupils; };
FacePicture drawFace(const Model& head, const Figure& figure, const FaceStyle& style, const PersonLook& look);
/// What is left of it from 12 m on, or from 40 m on: standing off the head, so that nothing flickers.
Model       drawFarFace(const Model& head, const Figure& figure, const FaceStyle& style, const PersonLook& look, bool tiny);

/// With an opening for the face.
void addHood(Model& head, const Figure& figure, const Piece& hood);

void growHair(Model& out, const Model& head, const Figure& figure, const Locks& locks, Colour colour);

}
