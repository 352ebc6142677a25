#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

/// What a file held when it was written, or that it was removed.
struct FileCopy {
    int64_t                    time = 0;               ///< of two copies the later one counts
    std::optional<std::string> bytes;
};
using FileCopies = std::map<std::string, FileCopy, std::less<>>;

/// Many copies in one text: a table of their names, then what they hold.
std::string               packed(const FileCopies& copies);
/// None if anything in it is damaged.
std::optional<FileCopies> unpacked(std::string_view text);
/// The time of its last copy as its table has it, damaged or not; -1 without any.
int64_t                   latestIn(std::string_view text);
