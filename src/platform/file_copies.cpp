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

std::string_view take(std::string_view& text, size_t length) {
    auto front = text.substr(0, length);
    text.remove_prefix(front.size());
    return front;
}

// A number and the sign after it.
int64_t takeNumber(std::string_view& text) {
    int64_t number = 0;
    auto    end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    take(text, size_t(end - text.data()) + 1);
    return number;
}
}

std::string packed(const FileCopies& copies) {
    std::string table, contents;
    for (auto& [name, copy] : copies) {
        table += std::to_string(copy.time) + " " + (copy.bytes ? std::to_string(copy.bytes->size()) : "-1") + " " + name + "\n";
        contents += copy.bytes.value_or("");
    }
    std::string text = std::to_string(table.size()) + "\n" + table + contents;
    return sumOf(text) + text;
}

std::optional<FileCopies> unpacked(std::string_view text) {
    std::string_view sum = take(text, SumSize);
    if (sum != sumOf(text))
        return {};
    auto             length = size_t(takeNumber(text));
    std::string_view table = take(text, length);
    FileCopies       copies;
    while (!table.empty()) {
        FileCopy copy{takeNumber(table), {}};
        if (int64_t size = takeNumber(table); size >= 0) copy.bytes = take(text, size_t(size));
        copies.emplace(take(table, std::min(table.find('\n'), table.size())), std::move(copy));
        take(table, 1);
    }
    return copies;
}
