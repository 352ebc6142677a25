#pragma once
#include "platform/maths.hpp"

/// What a vertex' `layer` shows: a picture of the town's texture array, or one of the two special ways behind them.
/// Grey pictures multiply the vertex colour by twice their value, the others by their own colour.
enum class Layer {
    Plain, Tile, Brick, Boards, Plaster, Asphalt, Grass, Paving,   ///< grey
    Leaf, Bloom, Pine,                                             ///< cut out where alpha is below .45; Bloom is coloured
    Plank,                                                         ///< grey
    Window, Shop,                                                  ///< four pictures each; below full alpha: glass, lit inside
    Signs,                                                         ///< four a layer, 16 in all
    Notices = 18, Blackboard, Banners,
    Ripples,                                                       ///< grey
    Uprights, MoreUprights,
    Lamp,                                                          ///< shines by itself
    Petals, Flower, RoadMarks,                                     ///< cut out
    Plates, MorePlates,                                            ///< sixteen names of places each

    Count,                                                         ///< pictures in the array
    Shine = Count,                                                 ///< no picture: plain colour that mirrors the sky
    Text,                                                          ///< u, v lie in the page of texts
    Water,                                                         ///< no picture: waves that mirror the sky
    HourHand, MinuteHand,                                          ///< of a clock: u, v are metres from its middle
    Thin,                                                          ///< plain poles and wires, u is half as thick as they are; never thinner than a point of the picture
};

/// Vertices of that `height` lie in rooms, where light comes from lamps and windows. What stands outdoors counts as no higher than the other.
constexpr float InRooms = 100, HighestOutdoors = 40;

/// Added to a vertex' layer: it hangs loose, stirs in the wind and lets light through.
constexpr float Loose = .25f;

constexpr bool isGrey(Layer l) { return l <= Layer::Leaf || l == Layer::Pine || l == Layer::Plank || l == Layer::Ripples; }

/// Sand has the grain of roads, but is yellow.
constexpr bool isSand(Layer layer, Colour paint) { return layer == Layer::Asphalt && paint.r > paint.b * 1.2f; }

/// The lamp level from which there is light behind a window; 1 stays dark.
inline float litFrom(Vec3 window) {
    float dice = diceAt(window);
    return dice < .62f ? .05f + dice * 1.35f : 1;
}

/// How far a picture reaches before it begins anew.
constexpr float tileMetres(Layer layer) {
    switch (layer) {
    case Layer::Plain: case Layer::Plaster: return 4;
    case Layer::Asphalt: return 6;
    case Layer::Grass: return 3;
    default: return 2;
    }
}
