#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

/// What files held when they were written, many in one: a table of names, then their contents.
struct FileCopy {
    int64_t     time = 0;                              ///< nanoseconds; of two copies the later one counts
    bool        removed = false;
    std::string bytes;
    uint32_t    sum = 0;                               ///< of the contents: tells whether a file still is as it was
    bool        sound = true;                          ///< the bytes can be used

    static FileCopy of(const std::optional<std::string>& bytes, int64_t time);         ///< none: removed
    bool            is(std::string_view found) const;
};
using FileCopies = std::map<std::string, FileCopy, std::less<>>;

std::string               packed(const FileCopies& copies);
/// None if the table itself is damaged.
std::optional<FileCopies> unpacked(std::string_view bytes);
