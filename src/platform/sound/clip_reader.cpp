#include "platform/sound/clip_reader.hpp"

#include "platform/log.hpp"

ClipReader::ClipReader(const Clip& clip, float fromSecond) : channels_(clip.channels) {
    std::string path = clip.file.empty() ? BUILT_FOLDER "/sounds/" + clip.name + ".ogg" : clip.file;
    open_ = ov_fopen(path.c_str(), &file_) == 0;
    if (!open_) logOnce("Cannot play " + path);
    if (open_ && fromSecond > 0) ov_pcm_seek(&file_, static_cast<ogg_int64_t>(fromSecond * Rate));
}

bool ClipReader::measure(Clip& clip) {
    ClipReader reader(clip, 0);
    vorbis_info* info = reader.open_ ? ov_info(&reader.file_, -1) : nullptr;
    if (!info || info->rate != Rate || info->channels > 2) return false;
    clip.channels = info->channels;
    clip.seconds = static_cast<float>(ov_time_total(&reader.file_, -1));
    return clip.seconds > 0;
}

ClipReader::~ClipReader() {
    if (open_) ov_clear(&file_);
}

std::vector<int16_t> ClipReader::read(float seconds) {
    std::vector<int16_t> samples(open_ ? static_cast<size_t>(seconds * Rate) * channels_ : 0);
    size_t               bytes = 0, room = samples.size() * sizeof(int16_t);
    while (bytes < room) {
        int  section = 0;
        long got = ov_read(&file_, reinterpret_cast<char*>(samples.data()) + bytes, static_cast<int>(room - bytes), 0, 2, 1, &section);
        if (got <= 0) break;
        bytes += static_cast<size_t>(got);
    }
    samples.resize(bytes / sizeof(int16_t));
    return samples;
}

void ClipReader::rewind() {
    if (open_) ov_pcm_seek(&file_, 0);
}
