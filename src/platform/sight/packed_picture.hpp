#pragma once
#include "platform/sight/pixels.hpp"

#include <filesystem>
#include <optional>

/// A picture as the graphics chip keeps it, with all its smaller versions.
struct PackedPicture {
    enum Way : uint32_t {
        Squares,                                         ///< of four by four pixels in 16 bytes: a quarter of the room, and every phone reads it
        RedAndAlpha,                                     ///< only these two, in as many bytes: each as fine as alpha is in the others
    };
    Way                               way = Squares;
    uint32_t                          width = 0, height = 0, layers = 0;
    std::vector<std::vector<uint8_t>> levels;            ///< each half as wide and high as the one before, down to one pixel

    /// Layers lie below one another in the pixels.
    static PackedPicture                pack(const Pixels& all, int layers, Way way);
    void                                save(const std::filesystem::path& file) const;
    static std::optional<PackedPicture> load(const std::filesystem::path& file);

    uint32_t widthOf(size_t level) const { return std::max(width >> level, 1u); }
    uint32_t heightOf(size_t level) const { return std::max(height >> level, 1u); }
};

/// Half as wide and high.
Pixels halved(const Pixels& from);
