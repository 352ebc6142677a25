#pragma once
#include "people/mouth_kana.hpp"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class LiveMusicManager;

/// What happens on stage during a song, and at which beat: a table of content/shows.
struct SongTimeline {
    struct Cue {
        int bar = 0, beat = 0, quarter = 0;
        std::string                                         line;      ///< of the words, as key of its translations
        std::vector<MouthKana>                              mouth;     ///< one for each quarter of a beat
        std::vector<std::function<void(LiveMusicManager&)>> actions;
    };
    std::vector<Cue> cues;

    /// Kept once read. None for a song that is only played. What makes no sense throws with file and line.
    static const SongTimeline* of(const std::string& song);
};
