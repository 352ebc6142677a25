#include "platform/file_copies.hpp"

#include <charconv>

#include <zlib.h>

namespace {
constexpr size_t SumSize = 8;

uint32_t sumOf(std::string_view bytes) { return uint32_t(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size())); }

std::string hex(uint32_t sum) {
    char digits[SumSize + 1];
    std::snprintf(digits, sizeof digits, "%08x", sum);
    return digits;
}

// Takes a number and what ends it off the front.
template <class Number> bool take(std::string_view& text, Number& number, char end, int base = 10) {
    auto [after, problem] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (problem != std::errc() || after == text.data() + text.size() || *after != end)
        return false;
    text.remove_prefix(size_t(after - text.data()) + 1);
    return true;
}
}

FileCopy FileCopy::of(const std::optional<std::string>& bytes, int64_t time) {
    return {time, !bytes, bytes.value_or(""), sumOf(bytes.value_or("")), true};
}

bool FileCopy::is(std::string_view found) const { return !removed && sumOf(found) == sum && (!sound || found == bytes); }

std::string packed(const FileCopies& copies) {
    std::string table, contents;
    for (auto& [name, copy] : copies) {
        table += std::to_string(copy.time) + " " + (copy.removed ? "-1" : std::to_string(copy.bytes.size())) + " " + hex(copy.sum) + " " + name + "\n";
        contents += copy.bytes;
    }
    return hex(sumOf(table)) + " " + std::to_string(table.size()) + "\n" + table + contents;
}

std::optional<FileCopies> unpacked(std::string_view bytes) {
    uint32_t sum = 0;
    size_t   length = 0;
    if (!take(bytes, sum, ' ', 16) || !take(bytes, length, '\n') || length > bytes.size() || sumOf(bytes.substr(0, length)) != sum)
        return {};
    std::string_view table = bytes.substr(0, length), contents = bytes.substr(length);
    FileCopies       copies;
    while (!table.empty()) {
        FileCopy copy;
        int64_t  size = 0;
        if (!take(table, copy.time, ' ') || !take(table, size, ' ') || !take(table, copy.sum, ' ', 16))
            return {};
        copy.removed = size < 0;
        copy.bytes = contents.substr(0, size_t(std::max<int64_t>(size, 0)));
        copy.sound = copy.removed || sumOf(copy.bytes) == copy.sum;
        contents.remove_prefix(copy.bytes.size());
        size_t end = table.find('\n');
        if (end == table.npos)
            return {};
        copies.emplace(table.substr(0, end), std::move(copy));
        table.remove_prefix(end + 1);
    }
    return copies;
}
