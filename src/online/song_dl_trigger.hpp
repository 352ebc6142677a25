#pragma once
#include "platform/component.hpp"
#include "platform/sound.hpp"

#include <string>
#include <vector>

/// A microphone stand's songs: what is not here yet is fetched first.
class SongDLTrigger : public Component {
public:
    struct SongData {
        std::string title;                             ///< key of its label
        ClipRef     aclip;
        std::string path;                              ///< where it comes from if it is not here
    };
    std::string           key;                         ///< remembered once a song has come
    std::vector<SongData> songDataGirl, songDataBoy;

    std::vector<std::string> GetSongDataTitles(int character);
    void StartDownload(int character, int song);       ///< the show begins; below 0 nobody wants one

private:
    std::vector<SongData>& SongsFor(int character);
    Routine                LoadAssets(int character, int song);
};
