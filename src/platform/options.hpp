#pragma once
#include <cstdint>
#include <string>

/// What was asked for on the command line. The window uses its part, the game the rest.
struct Options {
    std::string picture;                       ///< file to draw into before the game ends
    std::string sound;                         ///< file that gets what is heard, in place of the loudspeaker
    float       seconds = 0;                   ///< until it ends; 0: until the player closes it
    std::string clock;                         ///< "18:00"
    std::string place;                         ///< a name, or a position "x,y,z"
    std::string look;                          ///< whom or what the picture is of: a number of the cast, a name, or a position
    std::string language;
    std::string scene;                         ///< to begin in; none: the title, or the town if anything is asked of it
    uint64_t    seed = 0;                      ///< 0: another one each time
    bool        headless = false;              ///< no renderer, as fast as it goes
    bool        mobile = false;                ///< drawn the way phones do it
    int         width = 1280, height = 720;

    float clockSeconds() const;                ///< since midnight; throws if that is no time

    static Options& given();
    /// Throws a readable text at words it does not know.
    void read(int count, char** words);
};
