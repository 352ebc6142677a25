#pragma once
#include "platform/maths.hpp"
#include "shapes/town_pictures.hpp"

#include <map>
#include <set>
#include <string>

/// One picture with every text that stands on a thing.
class TextPage {
public:
    struct Place {
        Vec2  low, high;               ///< u, v of its upper left and lower right corner
        float shape;                   ///< width to height
    };

    explicit TextPage(const std::set<std::string>& texts);

    const Place& find(const std::string& text) const { return places_.at(text); }
    Pixels       paint() const;

private:
    std::map<std::string, Place> places_;
    float                        letters_ = 0;           ///< pixels high
};
