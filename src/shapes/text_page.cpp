/*
 * Packs a set of texts onto one picture page and paints them there. The constructor tries letter
 * sizes from large to small and keeps the places, as shares of the page, together with the size
 * that worked. Painting writes the same texts again at that size, so both must agree on it.
 */
#include "shapes/text_page.hpp"

#include "shapes/lettering.hpp"

static constexpr int wide = 2048, high = 1024, gap = 4;   // the gap keeps neighbours apart when seen small

// Rows of equally high letters; the letters shrink until all rows fit.
TextPage::TextPage(const std::set<std::string>& texts) {
    Lettering lettering;
    struct Box {
        std::string text;
        int         width, height;
    };
    for (letters_ = 128; letters_ > 8; letters_ *= .96f) {
        std::vector<Box> boxes;
        for (const std::string& text : texts) {
            auto ink = lettering.measure(text, letters_);
            // A text without ink, such as a blank, still gets one pixel, which keeps the ratio
            // below from dividing by zero.
            boxes.push_back({text, std::max(ink.width, 1), std::max(ink.height, 1)});
        }
        // Tallest first, so that rows waste little height.
        std::stable_sort(boxes.begin(), boxes.end(), [](const Box& a, const Box& b) { return a.height > b.height; });
        int x = gap, y = gap, row = 0;
        // Places from a larger try would spoil the count that tells whether this one got through.
        places_.clear();
        for (const Box& box : boxes) {
            if (x + box.width + gap > wide) {
                x = gap;
                y += row + gap;
                row = 0;
            }
            row = std::max(row, box.height);
            auto at = [](int x, int y) { return Vec2{static_cast<float>(x) / wide, static_cast<float>(y) / high}; };
            places_[box.text] = {at(x, y), at(x + box.width, y + box.height), static_cast<float>(box.width) / static_cast<float>(box.height)};
            x += box.width + gap;
            if (x > wide || y + row + gap > high) break;
        }
        if (places_.size() == texts.size() && y + row + gap <= high) return;
    }
    throw std::runtime_error("the texts on things do not fit on their page");
}

Pixels TextPage::paint() const {
    Pixels page{wide, high, std::vector<uint8_t>(size_t{4} * wide * high, 255)};
    // White all over but clear; the ink goes into the fourth byte only, so soft edges do not
    // darken.
    for (size_t i = 3; i < page.bytes.size(); i += 4) page.bytes[i] = 0;
    Lettering lettering;
    for (const auto& [text, place] : places_) {
        auto ink = lettering.write(text, letters_);
        auto left = static_cast<size_t>(std::lround(place.low.x * wide)), top = static_cast<size_t>(std::lround(place.low.y * high));
        for (size_t y = 0; y < static_cast<size_t>(ink.height); y++)
            for (size_t x = 0; x < static_cast<size_t>(ink.width); x++) page.bytes[((top + y) * wide + left + x) * 4 + 3] = ink.cover[y * ink.width + x];
    }
    return page;
}
