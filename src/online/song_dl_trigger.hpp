#pragma once
#include "platform/component.hpp"

#include <string>
#include <vector>

/// A microphone stand's songs.
class SongDLTrigger : public Component {
public:
    std::vector<std::string> GetSongDataTitles(int character) const;
};
