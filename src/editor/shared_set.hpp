#pragma once
#include <cstdint>
#include <optional>
#include <string>

/// A layout as the server lists it, or as a bookmark remembers it.
struct SharedSet {
    static constexpr int LongestTitle = 64, LongestName = 40;          ///< letters; nobody's are longer

    int64_t     pid = 0;
    std::string title, name;                           ///< of the layout, of who built it; nobody's name: it is the player's own
    int         ver = 0;                               ///< which game it needs
    bool        canedit = false;
    std::string date, PropsCnt, pop, filename;
    bool        openlist = false;                      ///< everybody sees it in the list

    /// A row of the server's answer; none if it does not read.
    static std::optional<SharedSet> read(const std::string& row);
};

/// A layout's number, as people read it.
std::string inFours(int64_t number);
