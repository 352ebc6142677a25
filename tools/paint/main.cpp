// Paints what covers the town, and its clouds, packed as graphics chips take it:  paint FOLDER
#include "platform/sight/layers.hpp"
#include "platform/sight/packed_picture.hpp"
#include "shapes/town_pictures.hpp"

#include <cstdio>
#include <exception>

int main(int count, char** words) {
    if (count != 2) return std::puts("paint FOLDER"), 1;
    try {
        std::filesystem::path folder = words[1];
        std::filesystem::create_directories(folder);
        PackedPicture::pack(TownPictures::layers(), static_cast<int>(Layer::Count), PackedPicture::Squares).save(folder / "layers");
        PackedPicture::pack(TownPictures::clouds(), 1, PackedPicture::RedAndAlpha).save(folder / "clouds");
    } catch (const std::exception& failure) {
        return std::fprintf(stderr, "%s\n", failure.what()), 1;
    }
}
