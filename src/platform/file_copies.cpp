/*
 * Packs files into one text: a checksum of eight digits, the length of the table, the table, then
 * the contents in the order of its rows. Reading takes pieces off the front of a view, so the
 * calls must follow that layout. unpacked compares the sum before it reads on, while latestIn
 * skips the sum and reads the table alone.
 */
#include "platform/file_copies.hpp"

#include <charconv>

#include <zlib.h>

namespace {
constexpr size_t SumSize = 8;

std::string sumOf(std::string_view bytes) {
    char digits[SumSize + 1];
    std::snprintf(digits, sizeof digits, "%08lx", crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
    return digits;
}

// A length beyond the end gives just what is left, so a damaged number cannot lead outside the
// text.
std::string_view take(std::string_view& text, size_t length) {
    auto front = text.substr(0, length);
    text.remove_prefix(front.size());
    return front;
}

// A number and the sign after it.
int64_t takeNumber(std::string_view& text) {
    int64_t number = 0;
    auto    end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    // At least one character goes even where no digit stands, so loops over a damaged table still
    // end.
    take(text, size_t(end - text.data()) + 1);
    return number;
}

std::string_view takeTable(std::string_view& text) {
    auto length = size_t(takeNumber(text));
    return take(text, length);
}

struct Row {
    int64_t          time, size;                       // -1: removed
    std::string_view name;
};

Row takeRow(std::string_view& table) {
    int64_t time = takeNumber(table), size = takeNumber(table);
    // The name comes last in its row and reaches to the line break, so it may contain spaces.
    Row     row{time, size, take(table, std::min(table.find('\n'), table.size()))};
    take(table, 1);
    return row;
}
}

std::string packed(const FileCopies& copies) {
    std::string table;
    size_t      size = 0;
    for (auto& [name, copy] : copies) {
        table += std::to_string(copy.time) + " " + (copy.bytes ? std::to_string(copy.bytes->size()) : "-1") + " " + name + "\n";
        size += copy.bytes ? copy.bytes->size() : 0;
    }
    // Eight spaces keep the place of the sum, which covers all that follows. A file "a" of time 5
    // that holds "hi" has the row "5 2 a" and its line break, 6 bytes, so the text after the sum
    // is 6, a line break, the row, then "hi".
    std::string text(SumSize, ' ');
    text += std::to_string(table.size()) + "\n" + table;
    text.reserve(text.size() + size);
    for (auto& [name, copy] : copies)
        if (copy.bytes) text += *copy.bytes;
    return text.replace(0, SumSize, sumOf(std::string_view(text).substr(SumSize)));
}

std::optional<FileCopies> unpacked(std::string_view text) {
    std::string_view sum = take(text, SumSize);
    if (sum != sumOf(text))
        return {};
    FileCopies copies;
    for (auto table = takeTable(text); !table.empty();) {
        Row row = takeRow(table);
        copies.emplace(row.name, FileCopy{row.time, row.size < 0 ? std::nullopt : std::optional<std::string>(take(text, size_t(row.size)))});
    }
    return copies;
}

int64_t latestIn(std::string_view text) {
    int64_t time = -1;
    take(text, SumSize);
    for (auto table = takeTable(text); !table.empty();) time = std::max(time, takeRow(table).time);
    return time;
}
