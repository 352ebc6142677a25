#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

/// Writes with Noto's bold Japanese letters.
class Lettering {
public:
    enum Face { Sans, Serif };
    /// What the ink covers, trimmed to it.
    struct Ink {
        int                  left = 0, up = 0;           ///< of its upper left corner from where the line starts
        int                  width = 0, height = 0;
        std::vector<uint8_t> cover;
    };

    explicit Lettering(Face face = Sans);
    ~Lettering();
    Lettering(const Lettering&) = delete;

    Ink   write(std::string_view text, float pixels);    ///< one line, letters that high
    Ink   measure(std::string_view text, float pixels);  ///< the same without cover

private:
    struct FT_LibraryRec_* library_ = nullptr;
    struct FT_FaceRec_*    face_ = nullptr;
};
