#pragma once
#include "platform/sight/layers.hpp"
#include "shapes/canvas.hpp"

/// Paints the layers of the town's texture array.
namespace painter {

constexpr int size = TownPictures::LayerSize;

Canvas ground(Layer layer);            ///< what covers walls, roofs and streets
Canvas plants(Layer layer);
Canvas windows();                      ///< clear glass mirrors the sky and may be lit behind
Canvas shops();
Canvas signs(int first);               ///< four name boards from content/town/signs.txt, from the given one on
Canvas plates(int first);              ///< sixteen names of places from the same file
int    plateNamed(const std::string& letters);   ///< its number; -1 if no line of the file has these letters
Canvas uprights(int first);            ///< four signs to be read downwards
Canvas notices();                      ///< clock, drinks machine, bus stop, notice board
Canvas blackboard();                   ///< and four sheets of writing below
Canvas roadMarks();

}
