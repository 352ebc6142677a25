#include "shapes/town_pictures.hpp"

#include "shapes/painter.hpp"

#include <future>

static Canvas paint(Layer layer) {
    int number = static_cast<int>(layer);
    switch (layer) {
        case Layer::Leaf: case Layer::Bloom: case Layer::Pine: case Layer::Petals: case Layer::Flower: return painter::plants(layer);
        case Layer::Window: return painter::windows();
        case Layer::Shop: return painter::shops();
        case Layer::Notices: return painter::notices();
        case Layer::Blackboard: return painter::blackboard();
        case Layer::Banners: return painter::uprights(0);
        case Layer::Uprights: return painter::uprights(4);
        case Layer::MoreUprights: return painter::uprights(8);
        case Layer::Lamp: return Canvas(painter::size, painter::size, {1, 1, 1, .25f});
        case Layer::Plates: return painter::plates(0);
        case Layer::MorePlates: return painter::plates(16);
        case Layer::RoadMarks: return painter::roadMarks();
        default:
            if (layer >= Layer::Signs && layer < Layer::Notices) return painter::signs((number - static_cast<int>(Layer::Signs)) * 4);
            return painter::ground(layer);
    }
}

// Each layer on its own core: faster than reading them from a disk.
Pixels TownPictures::layers() {
    constexpr int    count = static_cast<int>(Layer::Count);
    constexpr size_t bytes = size_t{4} * LayerSize * LayerSize;
    Pixels all{LayerSize, LayerSize * count, std::vector<uint8_t>(bytes * count)};
    std::vector<std::future<void>> work;
    for (int i = 0; i < count; i++)
        work.push_back(std::async(std::launch::async, [&all, i] {
            Pixels layer = paint(static_cast<Layer>(i)).finished();
            std::copy(layer.bytes.begin(), layer.bytes.end(), all.bytes.begin() + static_cast<long>(bytes * i));
        }));
    for (auto& one : work) one.get();
    return all;
}
