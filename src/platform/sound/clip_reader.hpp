#pragma once
#include "platform/sound.hpp"

#include <vorbis/vorbisfile.h>

/// Reads the samples of a clip from its file, from front to back.
class ClipReader {
public:
    static constexpr int Rate = 32'000;

    ClipReader(const Clip& clip, float fromSecond);     ///< a file that is missing is told once and reads as empty
    ClipReader(const ClipReader&) = delete;
    ~ClipReader();
    static bool measure(Clip& clip);                     ///< length and sides; false if its file is not for this game

    /// The next samples, all sides in turn; fewer only at the end.
    std::vector<int16_t> read(float seconds);
    void                 rewind();

private:
    OggVorbis_File file_{};
    int            channels_;
    bool           open_ = false;
};
