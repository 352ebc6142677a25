#include "platform/sight/layers.hpp"
#include "shapes/town_pictures.hpp"

#include <gtest/gtest.h>

// Grey layers multiply the colour below them by twice their value: off the middle, the whole town would get darker or lighter.
TEST(TownPictures, GreyLayersKeepTheColourAndCutOutsAreCut) {
    constexpr size_t area = size_t{TownPictures::LayerSize} * TownPictures::LayerSize;
    Pixels           all = TownPictures::layers();
    ASSERT_EQ(all.bytes.size(), 4 * area * static_cast<size_t>(Layer::Count));
    auto mean = [&](Layer layer, int channel) {
        double sum = 0;
        for (size_t i = 0; i < area; i++) sum += all.bytes[(static_cast<size_t>(layer) * area + i) * 4 + channel];
        return sum / area / 255;
    };
    for (Layer layer : {Layer::Plain, Layer::Tile, Layer::Brick, Layer::Boards, Layer::Plaster, Layer::Asphalt, Layer::Grass, Layer::Paving, Layer::Plank})
        EXPECT_NEAR(mean(layer, 1), .5, .05) << static_cast<int>(layer);
    for (Layer layer : {Layer::Leaf, Layer::Bloom, Layer::Pine, Layer::Flower}) {
        EXPECT_GT(mean(layer, 3), .2) << static_cast<int>(layer);
        EXPECT_LT(mean(layer, 3), .8) << static_cast<int>(layer);
    }
}
