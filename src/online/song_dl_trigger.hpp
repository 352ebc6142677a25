#pragma once
#include "platform/component.hpp"
#include "platform/sound.hpp"

#include <string>
#include <vector>

/// A microphone stand's songs. All are on this machine.
class SongDLTrigger : public Component {
public:
    struct SongData {
        std::string title;                             ///< key of its label
        ClipRef     aclip;
    };
    std::vector<SongData> songDataGirl, songDataBoy;

    std::vector<std::string> GetSongDataTitles(int character) const;
    void StartDownload(int character, int song);       ///< the show begins; below 0 nobody wants one

private:
    const std::vector<SongData>& SongsFor(int character) const;
};
