#pragma once
#include "platform/sight/mesh_pile.hpp"
#include "shapes/placing.hpp"
#include "shapes/solids.hpp"
#include "shapes/thing_text.hpp"

class TextPage;

/// How fine a thing is built.
struct Finish {
    float size = 1;                    ///< its longest side in centimetres; smaller shapes in it get fewer corners
    float detail = 1;                  ///< below 1 when the first try was over budget
    bool  far = false;
};

/// The shape that a line describes, as it lies before it is turned and placed. `unit` is how much its thing is stretched, `stands` whether nobody sees its underside.
Solid shapeOf(const ThingLine& it, const Finish& finish, float unit, bool stands, const TextPage& page);
bool  tooSmall(const ThingLine& it, const Finish& finish, float unit);   ///< to be seen from afar
bool  isLeg(const ThingLine& it, float unit, float foot);   ///< holds up the rest, `foot` centimetres over the thing's ground
float thinness(const ThingLine& it, const Finish& finish, float unit);   ///< half as thick as a pole is, in centimetres; 0 if it is none

/// Colours and paint of one shape.
struct Look {
    Colour  low, high;                 ///< from its underside to its top
    Layer   layer = Layer::Plain;
    Surface surface = Surface::Solid;
    float   tile = 0;                  ///< metres that a repeating picture covers; 0 if it shows once
    Vec2    from, to{1, 1};            ///< the part of the picture that shows
    bool    loose = false;             ///< stirs in the wind
    float   thin = 0;                  ///< metres: half as thick as a pole is
};
Look lookOf(const ThingLine& it, const std::vector<Colour>& tints, const TextPage& page);
Look heartOf(Look crown);              ///< of the ball inside a crown of leaves

/// Adds the shape to a thing's mesh, from centimetres to metres. `ground` is the mesh's own height over the thing's ground.
void paint(MeshPile& into, const Solid& solid, const Placing& place, Look look, float ground);

/// Texts are written as one stands before a thing: their x is to the thing's own left.
inline const Placing town = Placing::scaled({-.01f, .01f, .01f});
