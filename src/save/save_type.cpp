/*
 * Writes and reads texts with their length in front, seven bits to a byte, lowest first, and
 * checks every claimed size against the bytes left.
 */
#include "save/save_type.hpp"

int64_t takeTextLength(std::string_view& bytes) {
    int64_t length = 0;
    // Five groups at most; a sixth, or an early end, gives -1.
    for (int shift = 0; shift < 35 && !bytes.empty(); shift += 7) {
        auto group = uint8_t(bytes[0]);
        bytes.remove_prefix(1);
        length |= int64_t(group & 127) << shift;
        if (group < 128) return length;
    }
    return -1;
}

void BodyWriter::text(std::string_view text) {
    size_t length = text.size();
    // A length of 300 becomes the bytes 172 and 2.
    for (; length > 127; length >>= 7) bytes += char(length | 128);
    bytes += char(length);
    bytes += text;
}

std::string_view BodyReader::take(size_t size) {
    if (size > bytes.size()) throw InvalidData("A value ends too early");
    std::string_view taken = bytes.substr(0, size);
    bytes.remove_prefix(size);
    return taken;
}

void BodyReader::text(std::string& text) {
    int64_t length = takeTextLength(bytes);
    if (length < 0) throw InvalidData("A text without a length");
    text = take(size_t(length));
}

size_t BodyReader::count() {
    int32_t count;
    number(count);
    // Each item takes at least one byte, so a larger count must be false.
    if (count < 0 || size_t(count) > left())
        throw InvalidData("A list of " + std::to_string(count) + " items in " + std::to_string(left()) + " bytes");
    return size_t(count);
}
