/*
 * Packs and unpacks gzip data that lies wholly in memory. Both directions open a zlib stream, give
 * it to a unique_ptr that closes it even on a throw, and let one loop drive it to its end; only
 * the step and the limit differ.
 */
#include "platform/gzip.hpp"

#include <zlib.h>

namespace {
constexpr int GzipFormat = 16;   // zlib's way of asking for a gzip header

Bytef* raw(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

void expect(bool good, const char* problem) {
    if (!good) throw std::runtime_error(problem);
}

// Runs a stream to its end, a piece at a time.
template <class Step>
std::string run(z_stream& stream, std::string_view from, size_t most, Step step) {
    stream.next_in = raw(from);
    stream.avail_in = uInt(from.size());
    std::string to;
    char        piece[16'384];
    for (int state = Z_OK; state != Z_STREAM_END;) {
        // Length 0 keeps string_view from searching the unfilled buffer for a zero byte; only the
        // pointer counts.
        stream.next_out = raw({piece, 0});
        stream.avail_out = sizeof piece;
        state = step();
        // Data that breaks off early ends here too: without input inflate gets no further and
        // returns Z_BUF_ERROR, so the loop cannot hang.
        expect(state == Z_OK || state == Z_STREAM_END, "Damaged gzip data");
        to.append(piece, sizeof piece - stream.avail_out);
        // Checked after each piece, so the text outgrows the limit by 16,384 bytes at most before
        // this throws.
        expect(to.size() <= most, "Gzip data unpacks to more than is allowed");
    }
    return to;
}
}

std::string gzip(std::string_view bytes) {
    z_stream stream{};
    expect(deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + GzipFormat, 8, Z_DEFAULT_STRATEGY) == Z_OK, "No memory for gzip");
    std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, &deflateEnd);
    return run(stream, bytes, std::string::npos, [&] { return deflate(&stream, Z_FINISH); });
}

std::string gunzip(std::string_view packed, size_t most) {
    z_stream stream{};
    expect(inflateInit2(&stream, MAX_WBITS + GzipFormat) == Z_OK, "No memory for gzip");
    std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
    return run(stream, packed, most, [&] { return inflate(&stream, Z_NO_FLUSH); });
}
