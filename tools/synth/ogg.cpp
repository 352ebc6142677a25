#include "ogg.hpp"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

static void write(std::ofstream& out, const ogg_page& page) {
    out.write(reinterpret_cast<const char*>(page.header), page.header_len);
    out.write(reinterpret_cast<const char*>(page.body), page.body_len);
}

void writeOgg(const std::filesystem::path& file, const std::vector<Samples>& sides) {
    std::ofstream out(file, std::ios::binary);

    vorbis_info      info;
    vorbis_comment   comment;
    vorbis_dsp_state coder;
    vorbis_block     block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, long(sides.size()), long(Rate), .4f)) throw std::runtime_error("the Vorbis coder does not take this sound");
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&coder, &info);
    vorbis_block_init(&coder, &block);
    ogg_stream_init(&stream, 1);

    // The three headers stand in pages of their own.
    ogg_packet packets[3];
    ogg_page   page;
    vorbis_analysis_headerout(&coder, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    while (ogg_stream_flush(&stream, &page)) write(out, page);

    size_t total = sides[0].size();
    for (size_t done = 0; !ogg_stream_eos(&stream);) {
        size_t  count = std::min<size_t>(1024, total - done);       // nothing more ends the stream
        float** room = vorbis_analysis_buffer(&coder, 1024);
        for (size_t side = 0; side < sides.size(); ++side) std::copy_n(sides[side].begin() + done, count, room[side]);
        vorbis_analysis_wrote(&coder, int(count));
        done += count;
        while (vorbis_analysis_blockout(&coder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&coder, &packet);) ogg_stream_packetin(&stream, &packet);
            while (ogg_stream_pageout(&stream, &page)) write(out, page);
        }
    }

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&coder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    out.close();
    if (!out) throw std::runtime_error("cannot write " + file.string());
}
